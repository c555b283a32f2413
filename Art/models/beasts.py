"""Animals of the burning realm: bear and goat."""
from kit import *

EMBER = ('3a1220', '8a1c22')


def embers(m, spots, bone, colors=('lava', 'flame')):
    """Cracks of light: (from, to) on the hide."""
    for a, b in spots:
        m.both(tube([a, (V(a) + V(b)) / 2 + V((.03, 0, .02)), b], [.008, .03, .008], 4), colors, bone, glow=1)


def stances(hip):
    """The bear's two moods, and claws that rake."""
    wild = {**clips.pair('arm', -150, -25), **clips.pair('fore', -20), 'chest': (-16, 0, 0), 'head': (-18, 0, 0),
            'spine': (-8, 0, 0)}
    guard = {'arm.L': (-70, 16, 0), 'arm.R': (-70, -16, 0), 'fore.L': (-60, 0, -60), 'fore.R': (-60, 0, 60),
             'chest': (16, 0, 0),
             'spine': (12, 0, 0), 'head': (-10, 0, 0), **clips.pair('thigh', -26), **clips.pair('shin', 40),
             'at:hips': (0, 0, -.09)}

    def held(pose):
        return clips.Clip(1.2, clips.keyed((0, clips.STAND), (.25, pose), (.75, clips.plus(pose, {'head': (6, 0, 8)})),
                                           (1, clips.STAND)))
    return {**clips.slammer(hip), 'Aggressive': held(wild), 'Defensive': held(guard)}


@model(lambda: humanoid(leg=.5, hip=.24, torso=.95, shoulder=.58, arm=.8, head=.5, motion=stances), elite=True)
def bjorn_flame(m):
    """A bear of coal and embers that switches between rage and stone."""
    m.add(lathe([(0, .42), (.34, .45), (.5, .6), (.56, .85), (.58, 1.15), (.5, 1.4), (.34, 1.55), (0, 1.62)], 16),
          lambda p: mix(*EMBER, (p.z - .5) * 1.1), ['hips', 'spine', 'chest'], scale=(1, .85, 1))
    m.add(ball(.36, 12, 8), ('lava', 'orange'), 'spine', (0, -.24, .88), scale=(1, .8, 1.1), glow=.55)
    # shaggy, tipped with fire
    for ring, (z, r, count) in enumerate(((1.5, .4, 10), (1.3, .54, 12), (1.05, .58, 12))):
        for i in range(count):
            a = 2 * pi * (i + .5 * ring) / count
            x, y = cos(a), sin(a)
            if y < -.55 and ring:
                continue
            m.add(tube([(x * r * .7, y * r * .62, z + .08), (x * r * 1.02, y * r * .9, z),
                        (x * r * 1.22, y * r * 1.1, z - .26)], [.1, .13, 0], 5),
                  lambda p: mix(EMBER[1], 'lava', (z - p.z) * 4 - .2), 'chest' if ring < 2 else 'spine',
                  glow=lambda p: (z - .1 - p.z) * 3)
    H = V((0, -.16, 1.72))
    m.add(ball(.33, 14, 9), EMBER, 'head', H, scale=(1.08, 1, .95))
    m.add(tube([H + V((0, -.2, -.03)), H + V((0, -.42, -.07)), H + V((0, -.54, -.07))], [.2, .17, .1], 10, flat=.8),
          EMBER, 'head')
    m.add(ball(.07, 8, 5), 'ink', 'head', H + V((0, -.56, .0)), scale=(1.3, .8, .9))
    m.add(slab([(-.13, .03), (.13, .03), (.08, -.08), (-.08, -.08)], .2, .01), ('flame', 'lava'), 'head',
          H + V((0, -.42, -.16)), glow=1)
    for x in (-.1, -.04, .04, .1):
        m.add(spike(H + V((x, -.52 + abs(x), -.11)), H + V((x, -.53 + abs(x), -.22)), .025, 4), 'bone', 'head')
    m.both(slab([(-.08, -.02), (-.05, .04), (.07, .08), (.07, .01)], .05, .008), ('orange', 'flame'), 'head',
           H + V((.15, -.29, .08)), (0, 0, 22), glow=1)
    m.both(ball(.12, 9, 6), EMBER, 'head', H + V((.28, .04, .26)), scale=(1, .6, 1))
    m.both(ball(.065, 7, 5), 'lava', 'head', H + V((.28, -.03, .26)), scale=(1, .5, 1), glow=.6)
    flame(m, H + V((0, .06, .24)), .5, 'head', 5)
    claws(m, EMBER, 1.85, 1.8, cuff='gold' if m.elite else 'iron')
    embers(m, (((.5, -.2, 1.2), (.42, -.36, 1.0)), ((.52, -.1, .8), (.4, -.34, .66))), 'chest')
    if m.elite:
        m.add(band(.5, .52, .64, .06, 18), GOLD, 'hips', scale=(1, .87, 1), gloss=.8)


@model(lambda: quadruped(height=.78, length=.8, width=.18, neck=.42, tail=.3), elite=True)
def tanngrisnirpep(m):
    """A burning goat with a chili for a beard; the ground burns behind it."""
    body = curve([(0, .5, .82), (0, .3, .84), (0, 0, .8), (0, -.3, .84), (0, -.46, .94)], 3)
    m.add(tube(body, taper(body, .14, .28, .3, .27, .16), 12), ('crimson', 'e8401c'), ['hips', 'chest'])
    for i in range(34):                                                 # a fleece of flames
        a, y = i * 2.4, -.38 + .88 * (i / 34)
        up = abs(cos(a)) * .9 + .1
        x, z = sin(a) * .27, .82 + up * .25
        m.add(tube([(x * .7, y, z - .12), (x * 1.15, y + .03, z + .03), (x * 1.2, y + .13, z + .17)], [.09, .085, 0],
                   5), ('ffb030', 'd0240c'),
              'chest' if y < 0 else 'hips', glow=.55)
    neck = curve([(0, -.36, .92), (0, -.52, 1.1), (0, -.66, 1.26)], 3)
    m.add(tube(neck, taper(neck, .2, .15, .13), 9), ('crimson', 'e8401c'), ['chest', 'neck'])
    H = V((0, -.7, 1.3))
    m.add(tube([H + V((0, .1, .04)), H, H + V((0, -.2, -.08)), H + V((0, -.34, -.16))], [.09, .15, .11, .065], 9),
          ('crimson', 'chili'), 'head')
    m.both(slab([(-.05, -.01), (.05, .05), (.06, .0), (0, -.03)], .04, .005), ('orange', 'flame'), 'head',
           H + V((.115, -.12, .0)), (0, 0, 60), glow=1)
    horn = curve([(.06, .02, .1), (.12, .12, .32), (.2, .36, .38), (.28, .52, .2), (.32, .46, .02)], 3)
    m.both(tube(horn, [r * (1 if i % 2 else .85) for i, r in enumerate(taper(horn, .075, .075, .05, 0))], 8),
           lambda p: mix('ink', 'gold' if m.elite else 'fur', p.y * 1.5), 'head', H, gloss=.4)
    m.both(tube([(.08, .05, .06), (.22, .08, .08), (.32, .12, .0)], [.03, .055, 0], 5, flat=.4), ('crimson', 'chili'),
           'head', H)
    beard = curve([H + V((0, -.24, -.18)), H + V((0, -.27, -.34)), H + V((0, -.18, -.5))], 3)
    m.rig.bones['beard'] = (beard[0], beard[-1], 'head')
    m.add(tube(beard, taper(beard, .06, .055, 0), 7), lambda p: mix('flame', 'chili', (p.z - H.z + .5) * 3), 'beard',
          glow=.4)
    flame(m, (0, .5, .86), .5, 'tail', 4)
    for leg in ('fore', 'hind'):
        top, knee, foot = m.rig.head(leg + 'U'), m.rig.head(leg + 'D'), m.rig.tail(leg + 'D')
        limb(m, top, knee, .13, .06, ('crimson', 'e8401c'), [leg + 'U', leg + 'D'])
        limb(m, knee, foot, .055, .045, ('ink', 'crimson'), leg + 'D')
        m.both(lathe([(.075, 0), (.07, .05), (.045, .1), (0, .1)], 7), ('flame', 'lava'), leg + 'D',
               (foot.x, foot.y, 0), glow=.9)
    if m.elite:
        m.add(band(.155, -.04, .04, .04), GOLD, 'neck', (0, -.53, 1.1), (45, 0, 0), gloss=.8)
