"""Melon, cherry and pear: fruit that fights with tricks."""
from kit import *


def jumper(hip):
    """Squats, leaps, hangs in the air and comes down flat."""
    def squashed(amount, height=0.0):
        return {**clips.swelled('hips', amount), 'at:hips': (0, 0, height),
                **clips.pair('arm', 0, -40 if amount > 0 else 20)}
    return {**clips.floater(hip), 'Charge': clips.Clip(.5, lambda t: squashed(-.25 + .04 * sin(12 * pi * t), -.1)),
            'Jump': clips.Clip(.6, clips.keyed((0, squashed(-.25)), (.3, squashed(.25, .2)), (1, squashed(.12, .1)))),
            'Attack': clips.Clip(.5, clips.keyed((0, squashed(.15, .1)), (.25, squashed(-.38, -.15)),
                                                 (.6, squashed(.12)), (1, {})))}


@model(lambda: humanoid(leg=.42, hip=.2, torso=.75, shoulder=.58, arm=.42, head=.3, motion=jumper))
def firemelon_specter(m):
    """A ghost in a melon's rind: lava runs in its stripes and a bite is missing at the top."""
    def rind(p):
        stripe = cos(atan2(p.y, p.x) * 8 + sin(p.z * 14) * .5)
        return mix('lava', 'flame', (p.z - .6) * .8) if stripe > .72 else mix('wine', '3a2a22', .5 + stripe * .5)

    def burning(p):
        return .85 if cos(atan2(p.y, p.x) * 8 + sin(p.z * 14) * .5) > .72 else 0
    m.add(lathe([(.0, .3), (.3, .34), (.52, .52), (.62, .8), (.6, 1.05), (.5, 1.24), (.42, 1.32), (.36, 1.26)], 40),
          rind,
          ['hips', 'spine', 'chest'], glow=burning, gloss=.5)
    m.add(lathe([(.44, 1.24), (.36, 1.3), (.2, 1.36), (0, 1.38)], 14), ('crimson', 'ff4a2a'), 'chest', glow=.35)
    for i in range(7):
        a = i * 2.4
        m.add(ball(.035, 6, 4), 'ink', 'chest', (cos(a) * .07 * sqrt(i + 1), sin(a) * .07 * sqrt(i + 1),
                                                 1.375 - .012 * i), scale=(.7, 1, .8))
    m.add(ball(.5, 14, 8), ('crimson', 'chili'), 'chest', (0, -.13, .82), scale=(1, 1, .84), gloss=.4)
    face(m, .58, .84, -.05)
    for i in range(5):                                                  # tatters of smoke below
        a = 2 * pi * i / 5
        x, y = cos(a) * .3, sin(a) * .3
        tail = curve([(x, y, .42), (x * 1.1, y * 1.1 + .04, .2), (x * .7, y * .7 + .16, .03)], 2)
        m.add(tube(tail, taper(tail, .17, .11, 0), 7), ('ink', 'wine'), 'hips')
    flame(m, (0, .05, 1.34), .45, 'chest', 3)
    claws(m, ('wine', 'crimson'), .95, 1.1, legs=False, cuff='ink')


def spinner(hip):
    def spin(t):
        return {'root': (0, 0, 720 * t), **clips.pair('arm', 0, -50), **clips.pair('fore', 0), 'at:hips': (0, 0, .08),
                **clips.pair('thigh', 0, -14), 'spine': (6, 0, 0)}
    thrown = {**clips.pair('arm', 0, -62), **clips.pair('fore', 0), 'chest': (-10, 0, 0), 'at:hips': (0, 0, -.08),
              **clips.pair('thigh', -20, -16), **clips.pair('shin', 40)}
    return {**clips.enemy(hip), 'Spin': clips.Clip(.5, spin),
            'Attack': clips.Clip(.5, clips.keyed((0, spin(0)), (.25, thrown), (.7, thrown), (1, clips.STAND)))}


@model(lambda: humanoid(leg=.46, hip=.11, torso=.42, shoulder=.24, arm=.46, head=.5, motion=spinner), elite=True)
def cherry_assassin(m):
    """Two cherries on one stalk share a body in black wraps and eight knives."""
    wrap = ('ink', 'slate')
    m.add(lathe([(0, .4), (.15, .42), (.17, .55), (.2, .72), (.16, .86), (.08, .92)], 10), wrap,
          ['hips', 'spine', 'chest'])
    m.add(band(.165, .5, .57, .03, 10), 'gold' if m.elite else 'chili', 'hips', gloss=.6 if m.elite else .2)
    for side, z, skin in ((1, 1.12, ('wine', 'd4182a')), (-1, 1.2, ('crimson', 'chili'))):
        centre = V((side * .2, -.02, z))
        m.add(ball(.235, 14, 9), skin, 'head', centre, scale=(1, 1, .95), gloss=.75)
        start = len(m.points)
        face(m, .232, z - .01, 0, 'head', .7)
        m.move(start, (side * .2, -.02, 0))
        m.add(band(.225, -.015, .075, .02, 14), wrap, 'head', centre + V((0, 0, .1)), (8, side * 4, 0))
        stalk = curve([centre + V((0, .02, .2)), (side * .2, .06, z + .4), (side * .06, .12, 1.72)], 3)
        m.add(tube(stalk, taper(stalk, .03, .022, .028), 6), ('stalk', 'leaf'), 'head')
    m.add(tube([(0, .1, 1.7), (.16, .16, 1.8), (.34, .22, 1.74), (.5, .26, 1.6)], [.03, .1, .09, 0], 6, flat=.3),
          ('stalk', 'leaf'), 'head')
    flame(m, (0, .12, 1.7), .26, 'head', 3)
    for i, side in enumerate((-1, 1)):                                  # the band's loose ends
        m.add(tube([(0, .16, 1.12), (side * .08, .34, 1.1 - .06 * i), (side * .05, .58, .98 - .1 * i)],
                   [.03, .045, .02], 5, flat=.3),
              'chili', ['head', 'cape'])
    claws(m, wrap, .72, .75, cuff='gold' if m.elite else 'chili')
    for side in ('L', 'R'):
        grip = m.rig.head('prop.' + side)
        m.add(tube([grip + V((0, .1, 0)), grip + V((0, -.06, 0))], .024, 6), ('hide', 'leather'), 'prop.' + side)
        blade = [grip + V((0, y, z)) for y, z in ((-.06, 0), (-.2, -.01), (-.36, -.02), (-.52, .03))]
        m.add(tube(blade, [.05, .06, .05, 0], 4, flat=.35), ('iron', 'white'), 'prop.' + side, gloss=.8)


def roller(hip):
    """Trembles while it heats up, then rolls and bounces."""
    def hot(t):
        return {**clips.swelled('hips', -.1 - .12 * t), 'at:hips': (.02 * sin(20 * pi * t), 0, 0),
                **clips.pair('arm', 0, 20)}

    def roll(t):
        tucked = {**clips.pair('arm', -90, 10), **clips.pair('fore', -80), **clips.pair('thigh', -100),
                  **clips.pair('shin', 100)}
        return {**tucked, 'hips': (360 * t, 0, 0), 'at:hips': (0, 0, .16 + .06 * sin(2 * pi * t))}
    return {**clips.enemy(hip), 'Charge': clips.Clip(1, hot), 'Dash': clips.Clip(.36, roll),
            'Bounce': clips.Clip(.25, clips.keyed((0, clips.swelled('hips', -.3)), (.5, clips.swelled('hips', .2)),
                                                  (1, {})))}


@model(lambda: humanoid(leg=.26, hip=.17, torso=.72, shoulder=.4, arm=.4, head=.4, motion=roller), elite=True)
def ember_pear(m):
    """A pear that heats up, rolls off and bounces from wall to wall."""
    skin = ('crimson', 'ff5a16')
    fruit(m, [(0, 0, .2), (0, 0, .34), (0, 0, .62), (0, 0, .92), (0, .02, 1.2), (0, .04, 1.4), (0, .05, 1.46)],
          [.16, .46, .56, .42, .27, .2, .04], skin, ['hips', 'spine', 'chest', 'head'], 18, 4, .03, 2,
          glow=lambda p: (p.z - 1.1) * .6)
    face(m, .54, .62)
    stalk = curve([(0, .05, 1.42), (.03, .06, 1.58), (.12, .08, 1.72)], 3)
    m.add(tube(stalk, taper(stalk, .055, .04, .05), 6), ('hide', 'wood'), 'head')
    for side in (-1, 1):
        m.add(tube([(0, .05, 1.5), (side * .14, .04, 1.62), (side * .34, .02, 1.6), (side * .46, 0, 1.48)],
                   [.03, .1, .085, 0], 6, flat=.3),
              ('stalk', 'leaf'), 'head')
    flame(m, (.12, .08, 1.7), .32, 'head', 3)
    for i in range(12):                                                 # freckles of ember
        a, z = i * 2.4, .36 + .07 * i
        r = .56 - max(0, z - .62) * .52
        m.add(ball(.028, 5, 3), 'flame', 'hips' if z < .5 else 'spine', (cos(a) * r, sin(a) * r, z), glow=1)
    if m.elite:
        m.add(band(.27, 1.1, 1.2, .05, 14), GOLD, 'chest', gloss=.8)
    claws(m, skin, .95, .95, cuff='gold' if m.elite else 'ink')
