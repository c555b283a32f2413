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
    m.add(ball(.27, 12, 8), 'ink', 'head', (0, -.12, 1.2), scale=(1, .95, .95))
    m.add(tube(curve([(-.25, -.24, 1.0), (-.3, -.25, 1.22), (-.17, -.24, 1.45), (0, -.22, 1.53), (.17, -.24, 1.45),
                      (.3, -.25, 1.22), (.25, -.24, 1.0), (0, -.33, .93), (-.25, -.24, 1.0)], 2), .05, 6),
          ('crimson', 'orange'), 'head')
    m.both(slab([(-.09, -.02), (-.075, .05), (.075, .1), (.085, .03), (.02, -.04)], .05, .01), ('orange', 'flame'),
           'head', (.105, -.37, 1.25), (-4, 0, 16), glow=1)
    for i in range(-3, 4):                                              # a stitched grin
        m.add(slab([(-.03, .035), (.03, .035), (0, -.05)], .04, 0), ('lava', 'flame'), 'head',
              (i * .052, -.395 + abs(i) * .013, 1.08 + abs(i) * .018), (0, 0, i * 8), glow=1)
    calyx(m, 1.03, .33, 9, 'chest', -1, .34)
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
    m.add(band(.6, .42, .56, .06, 20), 'gold' if m.elite else 'ink', 'hips', gloss=.8 if m.elite else 0)
    m.add(ball(.12, 8, 5), 'gold', 'hips', (0, -.67, .49), scale=(1, .5, 1), gloss=.8)
    claws(m, skin, 1.7, 2.3, cuff='gold' if m.elite else 'iron')
    for k in range(3):
        m.both(spike((.5 + .1 * k, .06, 1.66 - .14 * k), (.66 + .16 * k, .1, 2.0 - .22 * k), .09), ('crimson', 'flame'),
               'chest', glow=.4)


@model(lambda: humanoid(leg=.2, hip=.14, torso=.5, shoulder=.34, arm=.28, head=.3))
def flame_fiend(m):
    """A round habanero with a burning fuse: runs up and bursts."""
    skin = ('c8430f', 'orange')
    fruit(m, [(0, 0, .17), (0, 0, .3), (0, 0, .55), (0, 0, .85), (0, 0, .98)], [.1, .36, .47, .4, .1], skin,
          ['hips', 'spine', 'chest'], 16, 5, .07, 2, glow=.12)
    face(m, .45, .6, grin=1.2)
    calyx(m, .95, .26, 6, 'chest', -1, .12)
    fuse = curve([(0, 0, .92), (.02, .03, 1.1), (.1, .05, 1.25), (.22, .04, 1.3)], 3)
    m.add(tube(fuse, taper(fuse, .07, .045, .045), 6), ('stalk', 'leaf'), ['chest', 'head'])
    flame(m, (.24, .04, 1.26), .42, 'head', 3, ('white', 'orange'))
    claws(m, skin, .85, .8)
