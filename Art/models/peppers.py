"""The pepper folk: most of the common enemies."""
from kit import *

RED = ('crimson', 'chili')


@model(lambda: quadruped(height=.5, length=.72, width=.19, neck=.22, tail=.55), elite=True)
def spicy_dog(m):
    """Half hound, half chili, with a burning mane and an open maw."""
    spine = curve([(0, -.55, .62), (0, -.36, .6), (0, 0, .52), (0, .34, .5), (0, .58, .6), (0, .8, .82),
                   (.04, .86, 1.06), (.14, .8, 1.22)], 3)
    m.add(tube(spine, taper(spine, .12, .29, .24, .205, .14, .075, 0), 12, lambda a, t: 1 + .05 * cos(3 * a)),
          lambda p: mix(mix(*RED, (p.z - .25) * 2.2), 'flame', (p.z - .75) * 2.2 * (p.y > .3)),
          ['hips', 'chest', 'tail', 'tail2'], gloss=.55, glow=lambda p: (p.z - .85) * 3 * (p.y > .3))
    m.add(tube([(0, -.35, .62), (0, -.5, .74)], [.22, .2], 10), RED, ['chest', 'neck'], gloss=.5)
    m.add(tube([(0, -.36, .8), (0, -.46, .83), (0, -.62, .85), (0, -.8, .83), (0, -.97, .82), (0, -1.04, .8)],
               [.1, .2, .225, .18, .15, .07], 10, flat=.72), RED, 'head', gloss=.55)
    m.add(tube([(0, -.52, .64), (0, -.7, .58), (0, -.88, .54), (0, -.98, .545)], [.13, .15, .12, .05], 9, flat=.5),
          ('wine', 'crimson'), 'head')
    m.add(tube([(0, -.52, .72), (0, -.7, .675), (0, -.88, .635)], [.13, .125, .08], 8, flat=.55), ('lava', 'flame'),
          'head', glow=1)
    for y, x, long in ((-.99, .06, .12), (-.9, .115, .08), (-.8, .145, .08), (-.7, .165, .07)):
        m.both(spike((x, y, .755), (x, y - .01, .755 - long), .03), 'bone', 'head')
        m.both(spike((x * .85, y + .07, .555), (x * .85, y + .06, .555 + long * .8), .026), 'bone', 'head')
    m.both(slab([(-.085, 0), (.07, .075), (.075, .01), (0, -.025)], .05, .008), ('orange', 'flame'), 'head',
           (.165, -.74, .88), (0, 0, 62), glow=1)
    m.both(tube([(.05, -.94, .93), (.15, -.8, .95), (.2, -.62, .96)], [.02, .045, .03], 6), ('wine', 'crimson'), 'head')
    m.both(tube([(.1, -.46, .94), (.22, -.38, 1.04), (.27, -.24, 1.16)], [.07, .085, 0], 6, flat=.5), ('stalk', 'leaf'),
           'head')
    for i, (z, bone) in enumerate(((.96, 'head'), (.92, 'neck'), (.84, 'chest'), (.8, 'chest'), (.78, 'hips'),
                                   (.76, 'hips'))):
        y, tall = -.5 + i * .14, 1 - .1 * i
        m.add(tube([(0, y, z - .14), (0, y + .04, z + .04), (0, y + .16, z + .26 * tall)], [.06, .08 * tall, 0], 6),
              ('lava', 'flame'), bone, glow=1)
    for leg in ('fore', 'hind'):
        top, knee, foot = m.rig.head(leg + 'U'), m.rig.head(leg + 'D'), m.rig.tail(leg + 'D')
        limb(m, top + V((.02, 0, .02)), knee, .155, .085, RED, [leg + 'U', leg + 'D'], gloss=.5)
        limb(m, knee, foot, .08, .075, ('ink', 'crimson'), leg + 'D')
        paw(m, (foot.x, foot.y, 0), leg + 'D', .85)
    if m.elite:
        m.add(band(.24, -.05, .05, .04), ('brass', 'gold'), 'neck', (0, -.44, .68), (55, 0, 0), gloss=.8)


@model(lambda: humanoid(leg=.42, hip=.12, torso=.55, shoulder=.27, arm=.5, head=.5), elite=True)
def enigma(m):
    """A pepper under a hood of leaves, its face in the dark: only eyes and grin show."""
    skin = ('wine', 'chili')
    fruit(m, [(0, 0, .3), (0, -.01, .5), (0, -.01, .8), (0, 0, 1.1), (0, .02, 1.3)], [.16, .27, .29, .27, .14], skin,
          ['hips', 'spine', 'chest'], tip=2)
    hood = curve([(0, -.06, .98), (0, 0, 1.24), (0, .06, 1.5), (0, .2, 1.76), (0, .42, 1.84)], 3)
    m.add(tube(hood, taper(hood, .36, .37, .27, .13, 0), 14, lambda a, t: 1 + .05 * cos(7 * a)),
          lambda p: mix(mix('wine', 'crimson', (p.z - .9) * 1.6), 'flame', (p.z - 1.55) * 3), ['chest', 'head'],
          gloss=.3, glow=lambda p: (p.z - 1.6) * 3.5)
    m.add(ball(.29, 14, 9), 'ink', 'head', (0, -.17, 1.2), scale=(1, 1, .97))
    m.add(tube(curve([(-.25, -.24, 1.0), (-.32, -.25, 1.22), (-.2, -.25, 1.45), (0, -.24, 1.54), (.2, -.25, 1.45),
                      (.32, -.25, 1.22), (.25, -.24, 1.0), (0, -.33, .9), (-.25, -.24, 1.0)], 2), .055, 6),
          ('crimson', 'orange'), 'head')
    m.both(slab([(-.09, -.02), (-.075, .05), (.075, .1), (.085, .03), (.02, -.04)], .05, .01), ('orange', 'flame'),
           'head', (.11, -.435, 1.25), (-4, 0, 16), glow=1)
    for i in range(-3, 4):                                              # a stitched grin
        m.add(slab([(-.03, .035), (.03, .035), (0, -.05)], .04, 0), ('lava', 'flame'), 'head',
              (i * .055, -.445 + abs(i) * .02, 1.09 + abs(i) * .02), (0, 0, i * 8), glow=1)
    calyx(m, .93, .32, 9, 'chest', -1, .3)
    calyx(m, .56, .27, 6)
    claws(m, skin, .85, 1.15, cuff='gold' if m.elite else 'ink')
    if m.elite:
        m.add(band(.31, .62, .74, .05), ('brass', 'gold'), 'hips', gloss=.8)


@model(lambda: humanoid(leg=.36, hip=.26, torso=1.0, shoulder=.62, arm=.8, head=.4, motion=clips.slammer), elite=True)
def blaze_behemoth(m):
    """A bell pepper as wide as a door, with fists like anvils."""
    skin = ('wine', 'chili')
    fruit(m, [(0, 0, .3), (0, 0, .48), (0, 0, .9), (0, 0, 1.4), (0, 0, 1.78), (0, 0, 1.84)],
          [.24, .52, .64, .7, .54, .12], skin, ['hips', 'spine', 'chest'], 24, 4, .09, 2)
    face(m, .64, 1.15)
    calyx(m, 1.8, .4, 7, 'chest', -1, .1)
    stalk = curve([(0, 0, 1.78), (0, .03, 2.0), (.08, .06, 2.2)], 3)
    m.add(tube(stalk, taper(stalk, .14, .1, .11), 7), ('stalk', 'leaf'), 'chest')
    flame(m, (.08, .06, 2.14), .42, 'chest', 4)
    m.add(band(.54, .44, .58, .06, 20), 'gold' if m.elite else 'ink', 'hips', gloss=.8 if m.elite else 0)
    m.add(ball(.12, 8, 5), 'gold', 'hips', (0, -.62, .51), scale=(1, .5, 1), gloss=.8)
    claws(m, skin, 1.7, 2.3, cuff='gold' if m.elite else 'iron')
    for k in range(3):
        m.both(spike((.5 + .1 * k, .06, 1.66 - .14 * k), (.66 + .16 * k, .1, 2.0 - .22 * k), .09), ('crimson', 'flame'),
               'chest', glow=.4)


@model(lambda: humanoid(leg=.2, hip=.14, torso=.5, shoulder=.34, arm=.28, head=.3))
def flame_fiend(m):
    """A round habanero with a burning fuse: runs up and bursts."""
    skin = ('b02a0c', 'ff7a1a')
    fruit(m, [(0, 0, .17), (0, 0, .3), (0, 0, .55), (0, 0, .85), (0, 0, .98)], [.1, .36, .47, .4, .1], skin,
          ['hips', 'spine', 'chest'], 16, 5, .07, 2, glow=.12)
    face(m, .45, .6, grin=1.2)
    calyx(m, .95, .26, 6, 'chest', -1, .12)
    fuse = curve([(0, 0, .92), (.02, .03, 1.1), (.1, .05, 1.25), (.22, .04, 1.3)], 3)
    m.add(tube(fuse, taper(fuse, .07, .045, .045), 6), ('stalk', 'leaf'), ['chest', 'head'])
    flame(m, (.24, .04, 1.26), .42, 'head', 3, ('white', 'orange'))
    claws(m, skin, .85, .8)


@model(lambda: humanoid(leg=.6, hip=.1, torso=.6, shoulder=.3, arm=.42, head=.5, motion=clips.floater), elite=True)
def pepper_elemental(m):
    """A floating flame with a pepper's face; throws fire from the bowls of its hands."""
    body = curve([(0, .24, .12), (.05, .1, .34), (0, 0, .62), (0, -.02, 1.0), (0, .02, 1.34), (.05, .1, 1.66),
                  (-.04, .16, 1.95)], 3)
    m.add(tube(body, taper(body, 0, .13, .3, .35, .27, .15, 0), 14, lambda a, t: 1 + .08 * cos(5 * a + t * 5)),
          lambda p: mix(mix('wine', 'ff4a12', (p.z - .1) * 1.1), 'orange', (p.z - 1.25) * 1.6),
          ['hips', 'spine', 'chest', 'head'],
          glow=lambda p: .12 + max(0, p.z - 1.2))
    face(m, .34, .98, -.01)
    for i in range(7):
        a, tall = 2 * pi * i / 7, .5 + .14 * (i % 2)
        x, y = cos(a), sin(a)
        m.add(tube([(x * .24, y * .24, 1.2), (x * .4, y * .4, 1.42), (x * .33, y * .33, 1.3 + tall)], [.1, .1, 0], 6),
              ('ff9a1f', 'c81e0a'), 'chest', glow=.6)
    claws(m, ('crimson', 'lava'), .8, .9, legs=False, cuff='gold' if m.elite else 'ink')
    for side in ('L', 'R'):
        flame(m, m.rig.head('hand.' + side) + V((0, -.06, -.02)), .42, 'hand.' + side, 3, seed=4)
    if m.elite:
        m.add(band(.3, .56, .66, .05), GOLD, 'hips', gloss=.8)
    m.clips['Charge'] = clips.Clip(.6, lambda t: {**clips.RAISED, 'at:hips': (0, 0, .03 * sin(8 * pi * t))})


def rammer(hip):
    """Lowers its horns, paws the ground, then shoots forward."""
    low = {'hips': (20, 0, 0), 'spine': (24, 0, 0), 'chest': (26, 0, 0), 'head': (10, 0, 0),
           **clips.pair('arm', 50, -20),
           **clips.pair('fore', -40), 'at:hips': (0, .1, -hip * .2), 'thigh.L': (-50, 0, 0), 'shin.L': (70, 0, 0),
           'thigh.R': (20, 0, 0), 'shin.R': (30, 0, 0)}

    def paw_ground(t):
        s = sin(4 * pi * t)
        return clips.plus(low, {'thigh.R': (24 * s, 0, 0), 'at:hips': (.01 * sin(16 * pi * t), .04 * s, 0)})

    def dash(t):
        s = sin(2 * pi * t)
        return clips.plus(low, {'thigh.L': (50 * s, 0, 0), 'thigh.R': (-50 * s, 0, 0),
                                'at:hips': (0, -.2, .05 * abs(s)),
                                **clips.pair('arm', 20)})
    return {**clips.enemy(hip), 'Charge': clips.Clip(.8, paw_ground), 'Dash': clips.Clip(.4, dash)}


@model(lambda: humanoid(leg=.7, hip=.26, torso=1.15, shoulder=.56, arm=1.0, head=.9, motion=rammer), elite=True)
def pepper_titan(m):
    """A long cayenne, 3 m tall, that rams with black horns."""
    skin = ('5a1020', 'd42a22')
    fruit(m, [(0, .02, .62), (0, 0, .95), (0, -.04, 1.5), (0, -.04, 2.05), (0, .08, 2.55), (0, .36, 2.95),
              (0, .8, 3.1)],
          [.26, .5, .56, .52, .38, .2, 0], skin, ['hips', 'spine', 'chest', 'head'], 16, tip=.76)
    face(m, .52, 1.78, -.05)
    calyx(m, .78, .5, 8)
    horn = curve([(.3, -.05, 2.3), (.68, -.1, 2.42), (.92, -.42, 2.5), (.86, -.86, 2.72)], 3)
    m.both(tube(horn, [r * (1 if i % 2 else .9) for i, r in enumerate(taper(horn, .2, .18, .12, 0))], 9),
           lambda p: mix('ink', 'flame', (-p.y - .5) * 3), 'chest', glow=lambda p: (-p.y - .55) * 3, gloss=.4)
    for k in range(4):
        m.add(spike((0, .42 - .05 * k, 1.3 + .33 * k), (0, .78, 1.5 + .36 * k), .12), ('lava', 'flame'),
              'chest' if k else 'spine',
              glow=.8)
    m.add(band(.47, .92, 1.08, .07, 18), 'gold' if m.elite else 'ink', 'hips', gloss=.8 if m.elite else 0)
    claws(m, skin, 1.75, 1.7, cuff='gold' if m.elite else 'iron')


def rooted():
    """Grows, sways, rears up and whips down in front of it."""
    points = [(0, 0, i * .5) for i in range(7)]

    def bent(*angles):
        return {f'b{i + 1}': (a, 0, 0) for i, a in enumerate(angles)}

    def sway(t):
        return {f'b{i}': (5 * sin(2 * pi * t - i * .7) + 2 * i - 4, 7 * cos(2 * pi * t - i * .6),
                          0) for i in range(1, 7)}
    back, lash = bent(-12, -16, -18, -16, -14, -20), bent(24, 24, 20, 14, 6, -10)
    gone = {'at:b1': (0, 0, -3.3), 'size:b1': (.6, .6, 1)}
    rig = chain(*points)
    rig.clips = {'Idle': clips.Clip(1.6, sway), 'Run': clips.Clip(1.6, sway),
                 'Spawn': clips.Clip(.6, clips.keyed((0, gone), (.7, {'at:b1': (0, 0, .15)}), (1, sway(0)))),
                 'Charge': clips.Clip(.5, lambda t: clips.plus(back, {'b1': (0, 3 * sin(14 * pi * t), 0)})),
                 'Attack': clips.Clip(.5, clips.keyed((0, back), (.3, lash), (.65, lash), (1, sway(0)))),
                 'Hit': clips.Clip(.3, clips.keyed((0, sway(0)), (.3, bent(-8, -8, -8, -8, -8, -8)), (1, sway(0)))),
                 'Dead': clips.Clip(.7, clips.keyed((0, sway(0)), (.4, back), (1, {**lash, **gone})))}
    return rig


@model(rooted)
def chili_tentacle(m):
    """A chili that grows out of the ground and whips down."""
    path = curve([(0, 0, -.2), (0, 0, .5), (0, 0, 1.2), (0, -.02, 2.0), (0, -.1, 2.7), (0, -.34, 3.05)], 4)
    bones = [f'b{i}' for i in range(1, 7)]
    m.add(tube(path, taper(path, .34, .31, .27, .21, .13, 0), 12, lambda a, t: 1 + .06 * cos(3 * a)),
          lambda p: mix(mix('wine', 'chili', p.z * .6), 'flame', (p.z - 2.1) * 1.1), bones, gloss=.55,
          glow=lambda p: (p.z - 2.3) * 1.4)
    for i in range(7):                                                  # rows of suckers on the side that strikes
        z = .5 + i * .32
        m.both(ball(.075 - .006 * i, 7, 4), ('lava', 'flame'), bones, (.1 - .008 * i, -.27 + .021 * i, z),
               scale=(1, .6, 1), glow=.7)
    calyx(m, .1, .4, 8, 'root', -1, .06)
    for i in range(8):
        a = 2 * pi * i / 8
        m.add(lathe([(.16, 0), (.15, .1), (.06, .2), (0, .2)], 5), ('ink', 'basalt'), 'root',
              (cos(a) * .52, sin(a) * .52, -.03),
              (0, 0, i * 50))


def genie(hip):
    """The chili spirit: the names of its own moves, and the common ones."""
    left = {**clips.BLOW}
    right = {**clips.WIND_UP, 'at:hips': (0, .1, .1)}
    mirrored = {bone.replace('.L', '.?').replace('.R', '.L').replace('.?', '.R'): (x, -y, -z)
                for bone, (x, y, z) in left.items()}
    call = {**clips.RAISED, 'at:hips': (0, 0, .25)}
    hands = {**clips.pair('arm', -75, 18), **clips.pair('fore', -40, 0, 10), 'chest': (-8, 0, 0)}
    still = clips.STAND

    def whirl(t):
        a = sin(4 * pi * t)
        return {**clips.pair('arm', -70, -10), 'arm.L': (-70, -20, 40 * a), 'arm.R': (-70, 20, 40 * a),
                'chest': (16, 0, 50 * a),
                'spine': (10, 0, 20 * a), 'at:hips': (0, -.1, .08 * abs(a))}
    common = clips.floater(hip)
    return {**common,
            'MOVE001_CS': clips.Clip(1, clips.keyed((0, still), (.18, right), (.32, left), (.5, left), (.66, mirrored),
                                                    (.8, mirrored),
                                                    (1, still))),
            'MOVE002_CS': clips.Clip(1.5, clips.keyed((0, still), (.3, hands), (.62, hands), (.72, left), (.85, left),
                                                      (1, still))),
            'MOVE003_CS': clips.Clip(1.5, clips.keyed((0, still), (.4, call), (.6, call), (.72, clips.SLAM),
                                                      (.85, clips.SLAM), (1, still))),
            'MOVE004_CS_CHARGE': clips.Clip(.8, whirl),
            'Overloaded': clips.Clip(1.6, lambda t: {**clips.SLAM, 'head': (20, 0, 6 * sin(2 * pi * t)),
                                                     'at:hips': (0, 0, -.15 + .03 * sin(4 * pi * t))})}


@model(lambda: humanoid(leg=1.0, hip=.2, torso=1.5, shoulder=.95, arm=1.5, head=1.0, motion=genie))
def chili_spirit(m):
    """A mini-boss of 4 m: a genie of smoke and chili with arms like tree trunks."""
    skin = ('wine', 'e22c1a')
    fruit(m, [(.35, .75, .1), (.1, .4, .3), (0, .1, .8), (0, -.02, 1.5), (0, 0, 2.2), (0, .05, 2.75), (0, .25, 3.4),
              (0, .7, 3.85), (0, 1.2, 3.8)],
          [0, .2, .45, .72, .86, .74, .42, .2, 0], skin, ['hips', 'spine', 'chest', 'head'], 20, tip=.8)
    face(m, .82, 2.15, -.02)
    calyx(m, 2.95, .62, 9, 'chest', -1, .28)
    for i in range(9):                                                  # a collar of flames
        a = 2 * pi * i / 9
        m.add(tube([(cos(a) * .5, sin(a) * .5, 2.75), (cos(a) * .95, sin(a) * .95, 3.0),
                    (cos(a) * .9, sin(a) * .9, 3.5)], [.2, .2, 0], 6),
              ('flame', 'd0240c'), 'chest', glow=.75)
    m.add(band(.72, 1.15, 1.35, .08, 20), GOLD, 'spine', gloss=.8)
    m.add(ball(.16, 9, 6), 'flame', 'spine', (0, -.8, 1.25), glow=1)
    claws(m, skin, 2.7, 3.2, legs=False, cuff='gold')
    m.both(tube(curve([(.5, -.1, 2.75), (.95, -.2, 3.0), (1.1, -.5, 3.5)], 3), [.2, .2, .18, .15, .11, .06, 0], 8),
           lambda p: mix('ink', 'flame', (p.z - 3.0) * 2), 'chest', glow=lambda p: (p.z - 3.1) * 2)
