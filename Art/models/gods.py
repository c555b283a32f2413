"""The eight gods, as the showroom and their portraits show them, in the colours of their entries in Content/gods."""
from people import *


def god():
    """A person who never fights: stands and poses."""
    rig = person()
    rig.clips = {name: rig.clips[name] for name in ('Idle', 'Pose01', 'Pose02', 'Pose03')}
    return rig


def staff(m, low=.75, high=.95, color=('hide', 'wood')):
    """In the right hand, upright while the arm hangs. Returns its upper end."""
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, low, 0)), grip + V((0, -high, 0))], .032, 7), color, 'prop.R')
    return grip + V((0, -high, 0))


@model(god, size=1.6)
def g01(m):
    """Forseti, the judge: white and gold, with scales for a crown and an axe of light."""
    legs(m, cuff=GOLD)
    torso(m, 'e9dcb8', 1.02, 'none')
    robe(m, 'e9dcb8')
    m.add(slab([(-.09, .0), (.09, 0), (.09, -.85), (0, -.92), (-.09, -.85)], .03, .01), GOLD, ['chest', 'hips'],
          (0, -.35, 1.02), (9, 0, 0), gloss=.6)
    arms(m, shades('e9dcb8'), rings=GOLD)
    shoulder_plate(m, GOLD, ('fur', 'bone'), both=True, size=.95)
    face_of(m, 'brass', stern=.6)
    beard(m, ('brass', 'f7d98a'), 1.05)
    hair(m, ('brass', 'f7d98a'), .3)
    m.add(band(.262, .1, .19, .04), bone='head', at=HEAD, **GILT)
    m.add(spike(on_head(0, -.02, .25), on_head(0, -.02, .62), .045, 6), bone='head', **GILT)
    m.add(tube([on_head(-.44, -.02, .5), on_head(0, -.02, .55), on_head(.44, -.02, .5)], [.02, .032, .02], 6),
          bone='head', **GILT)
    for x in (-.42, .42):
        m.add(tube([on_head(x, -.02, .5), on_head(x, -.02, .34)], .008, 4), 'gold', 'head')
        m.add(lathe([(0, -.05), (.1, -.03), (.13, .03), (.11, .03), (0, -.01)], 12), bone='head',
              at=on_head(x, -.02, .32), **GILT)
    top = staff(m, color=GOLD)
    for side in (-1, 1):
        blade = [(0, -.12), (side * .2, -.24), (side * .27, 0), (side * .2, .24), (0, .12)]
        m.add(slab(blade, .05, .012), ('gold', 'white'), 'prop.R', top + V((0, .16, 0)), (90, 0, 0), glow=.35, gloss=.8)
    cape(m, 'gold', lining='brass')


@model(god, size=1.6)
def g02(m):
    """Mimir, who knows: a deep blue hood, a beard like a spring, a drop of the well before him."""
    blue = '4a86e0'
    legs(m)
    torso(m, blue, .98, 'none')
    robe(m, blue)
    arms(m, shades(blue))
    face_of(m, 'snow', eyes='rune', stern=-.3, nose=1.25)
    beard(m, ('73b2ff', 'e6f2ff'), 1.7, braids=False)
    hood(m, '334c9e', ((0, .22, .3), (0, .4, .14)), trim=('brass', 'gold'))
    m.add(ball(.05, 10, 6), ('rune', 'white'), 'head', on_head(0, -.26, .16), scale=(1.4, .5, .8), glow=1)
    palm = m.rig.tail('hand.L')
    drop = curve([(0, 0, -.14), (0, 0, -.06), (0, 0, .08), (0, 0, .26)], 3)
    m.add(tube([palm + V((0, -.1, .24)) + p for p in drop], taper(drop, 0, .13, .1, 0), 10), ('blue', 'rune'), 'hand.L',
          glow=.7, gloss=.9)
    for i, name in enumerate(('ansuz', 'gebo', 'raido')):
        rune(m, name, (-.17 + i * .17, -.355, .2), .75, bone='hips', tilt=10, color='73b2ff')
    mantle(m, ('334c9e', blue), ('ash', 'snow'))
    cape(m, '334c9e', lining='navy')


@model(god, size=1.6)
def g03(m):
    """Frigg, the weaver: rose and pearl, a high cap, a distaff and a falcon's cloak."""
    rose = 'ff9ec7'
    legs(m)
    torso(m, rose, .86, 'none')
    robe(m, rose, hem=.05, wide=.4)
    arms(m, shades(rose), thick=.85, bracer=('94406b', 'd0709c'))
    face_of(m, 'brass', eyes='94406b', stern=-.4, nose=.65)
    hair(m, ('brass', 'f7d98a'), .5)
    m.add(lathe([(.275, .1), (.29, .16), (.22, .42), (.25, .56), (.1, .6), (0, .58)], 12), ('94406b', 'white'), 'head',
          HEAD, scale=(1, 1, 1))
    m.add(band(.27, .1, .18, .035), bone='head', at=HEAD, **GILT)
    studs(m, 8, .31, on_head(0, 0, .14), 'white', 'head', .03, glow=.3)
    top = staff(m, .7, .8)
    wool = curve([top + V((0, .1, 0)), top + V((0, -.1, 0)), top + V((0, -.34, 0))], 4)
    m.add(tube(wool, taper(wool, .05, .16, .02), 10), (rose, 'white'), 'prop.R', glow=.15)
    for k in range(5):
        m.add(band(.13 - .02 * abs(k - 1.5), -.008, .008, .02, 10), 'gold', 'prop.R', top + V((0, .04 - .07 * k, 0)),
              (90, 0, 0), glow=.4)
    for row, (z, long, out) in enumerate(((1.02, .34, .3), (.86, .42, .36), (.68, .5, .4))):
        for i in range(8):
            a = pi * (i + .5) / 8
            m.add(slab([(-.05, 0), (.05, 0), (.08, -long * .55), (0, -long), (-.08, -long * .55)], .025, .008),
                  ('94406b', 'f2d6e2') if (i + row) % 2 else ('fur', 'white'),
                  ['cape'] if not row else ['cape', 'cape2'],
                  (cos(a) * out, sin(a) * out + .02, z), (16, 0, degrees(a) + 90))


@model(god, size=1.6)
def g04(m):
    """Eir, the healer: leaves in her hair and a bough of the world tree that blooms."""
    green = '6fd27c'
    legs(m)
    torso(m, 'e6efe0', .86, 'none')
    robe(m, 'e6efe0', ('2e7a47', green))
    m.add(lathe([(.24, .62), (.285, .6), (.3, .36), (.27, .3)], 14), ('2e7a47', green), 'hips', scale=(1, .9, 1))
    arms(m, shades('e6efe0'), thick=.85, bracer=('2e7a47', green))
    face_of(m, 'wood', eyes='2e7a47', stern=-.4, nose=.65)
    hair(m, ('hide', 'wood'), .5)
    for i in range(11):
        a = 2 * pi * i / 11
        root = on_head(cos(a) * .26, sin(a) * .25, .14)
        m.add(tube([root, root + V((cos(a) * .1, sin(a) * .1, .12)), root + V((cos(a) * .14, sin(a) * .14, .27))],
                   [.03, .06, 0], 5, flat=.4),
              ('2e7a47', green), 'head')
    for a in (-2.2, -1.57, -.94):
        m.add(ball(.045, 7, 5), ('ff9ec7', 'white'), 'head', on_head(cos(a) * .3, sin(a) * .29, .18))
    top = staff(m)
    for i in range(9):
        a, y = i * 2.4, -.3 + .05 * i
        root = top + V((0, .3 - .07 * i, 0))
        m.add(tube([root, root + V((cos(a) * .14, -.1, sin(a) * .14)), root + V((cos(a) * .22, -.26, sin(a) * .22))],
                   [.02, .055, 0], 5, flat=.4),
              ('2e7a47', '9df2a6'), 'prop.R', glow=.25)
    m.add(ball(.08, 9, 6), ('9df2a6', 'white'), 'prop.R', top + V((0, -.1, 0)), glow=.9)
    cape(m, '2e7a47', wide=.24, lining='173d24')


@model(god, size=1.6)
def g05(m):
    """Hodr, the blind archer: a band over his eyes, winter colours, an arrow of mistletoe."""
    dusk = '4c3880'
    legs(m, ('ink', 'slate'), ('4c3880', 'ad8cf2'), ('ink', 'basalt'))
    torso(m, dusk, .94, ('ink', 'slate'))
    arms(m, shades(dusk), thick=.95, bracer=('ink', 'slate'))
    face_of(m, 'ink', skin=('ash', 'e6dcec'), nose=.85)
    hair(m, ('ink', dusk), .6)
    m.add(band(.25, -.025, .1, .03, 18), ('6a4fb0', 'ad8cf2'), 'head', on_head(0, -.012, 0))
    for side in (-1, 1):
        m.add(tube([on_head(side * .05, .26, .04), on_head(side * .16, .42, -.06), on_head(side * .12, .6, -.24)],
                   [.03, .055, .02], 5, flat=.3),
              ('ad8cf2', 'white'), ['head', 'cape'])
    top = staff(m, .55, .7, ('2d6a34', '8fbf8a'))
    m.add(tube([top + V((0, .04, 0)), top + V((0, -.1, 0)), top + V((0, -.4, 0))], [.03, .1, 0], 4, flat=.5),
          ('ad8cf2', 'white'), 'prop.R', glow=.5)
    for i in range(4):
        m.add(ball(.04, 7, 5), 'white', 'prop.R', top + V((.07 * (-1) ** i, .14 + .06 * i, 0)), glow=.3)
    mantle(m, ('ink', dusk), ('ash', 'e6dcec'), .95)
    cape(m, dusk, lining='ink', ragged=.1)


@model(god, size=1.65)
def g06(m):
    """Vidar, the silent: copper and iron, a scarf before his mouth and one boot that can tread down a wolf's jaw."""
    copper = 'd8684a'
    legs(m, ('ink', 'iron'), ('7a2924', copper), ('hide', 'leather'))
    foot = m.rig.head('foot.R')
    m.add(tube([(0, .16, .13), (0, .04, .16), (0, -.18, .15), (0, -.34, .11), (0, -.4, .09)], [.1, .19, .21, .17, .08],
               10, flat=.8), STEEL, 'foot.R',
          (foot.x, 0, 0), gloss=.7)
    m.add(lathe([(.15, .1), (.2, .16), (.215, .34), (.17, .4)], 10), STEEL, 'shin.R', (foot.x, 0, 0), gloss=.7)
    m.add(band(.2, .3, .37, .03, 10), bone='shin.R', at=(foot.x, 0, 0), **GILT)
    torso(m, '7a2924', 1.12, ('7a2924', copper), ('basalt', 'iron'))
    arms(m, SKIN, thick=1.2)
    shoulder_plate(m, ('7a2924', copper), both=True, size=1.1)
    face_of(m, 'hide', stern=1.3, nose=1.05)
    m.add(tube(curve([(-.23, -.12, -.1), (-.1, -.27, -.13), (.1, -.27, -.13), (.23, -.12, -.1)], 3), .095, 8),
          ('7a2924', copper), 'head', HEAD)
    hair(m, ('ink', 'hide'), .35, fringe=False)
    m.add(ball(.255, 12, 7), ('ink', 'hide'), 'head', on_head(0, .05, .06))
    m.add(band(.25, .09, .16, .035), STEEL, 'head', HEAD, gloss=.7)
    m.both(tube(curve([(.23, -.05, .13), (.38, -.08, .2), (.42, -.2, .36)], 3), [.06, .06, .055, .05, .04, .025, 0], 7),
           STEEL, 'head', HEAD, gloss=.7)
    cape(m, '7a2924', wide=.32, lining='ink')


@model(god, size=1.6)
def g07(m):
    """Njord of the harbours: a ship's prow on his brow, a net for a cape, an oar."""
    sea = '46c8cc'
    legs(m, cuff=('246b80', sea), trousers=('246b80', sea))
    torso(m, '246b80', 1.06, ('fur', 'bone'), ('246b80', sea))
    arms(m, SKIN, thick=1.1)
    face_of(m, 'ash', nose=1.15, stern=.3)
    beard(m, ('59e0e0', 'white'), 1.2)
    hair(m, ('59e0e0', 'white'), .35)
    m.add(lathe([(.265, .1), (.3, .2), (.32, .31), (.27, .32), (0, .33)], 14), ('hide', 'wood'), 'head', HEAD,
          scale=(1, 1.1, 1))
    for z in (.13, .19):
        m.add(band(.275, z, z + .02, .02, 14), 'gold', 'head', HEAD, scale=(1, 1.1, 1))
    for y, tall in ((-1, .62), (1, .5)):
        prow = curve([(0, y * .26, .16), (0, y * .42, .3), (0, y * .42, .48), (0, y * .3, tall)], 3)
        m.add(tube(prow, taper(prow, .07, .055, .06, .035), 7), ('hide', 'wood'), 'head', HEAD)
        m.add(ball(.05, 8, 5), 'gold', 'head', on_head(0, y * .27, tall), gloss=.8)
    m.add(tube([on_head(0, 0, .24), on_head(0, 0, .8)], .018, 5), 'wood', 'head')
    m.add(sheet(5, 5, lambda u, t: (u * .2, -.03 - .07 * cos(u * 1.5) * sin(t * 3), 2.05 - t * .34)), (sea, 'white'),
          'head')
    top = staff(m)
    m.add(slab([(-.04, .0), (.04, 0), (.11, .2), (.1, .5), (0, .56), (-.1, .5), (-.11, .2)], .04, .012),
          ('wood', 'bone'), 'prop.R', top, (90, 0, 0))
    cape(m, '246b80', lining='navy', ragged=.08)
    for i in range(-3, 4):
        m.add(tube(curve([(i * .075, .27, 1.0), (i * .1, .37, .6), (i * .12, .43, .22)], 2), .012, 4), 'bone',
              ['cape', 'cape2'])


@model(god, size=1.75)
def g08(m):
    """Aegir, the brewer of the deep: a beard of waves, a crown of coral and a horn that is never empty."""
    deep, wave = '1a3d75', '4c94db'
    legs(m, ('ink', deep), (wave, 'white'), (deep, wave))
    torso(m, deep, 1.3, (wave, 'white'))
    arms(m, ('3a7aa8', '8fc4dc'), ('3a7aa8', '8fc4dc'), thick=1.35, bracer=(deep, wave))
    face_of(m, 'white', skin=('3a7aa8', '8fc4dc'), nose=1.35, stern=-.2)
    for x, long, y in ((0, .72, -.2), (.12, .62, -.18), (-.12, .62, -.18), (.22, .46, -.09), (-.22, .46, -.09)):
        lock = curve([on_head(x * .8, y + .05, -.06), on_head(x * 1.2, y - .05, -.2),
                      on_head(x * 1.5 + .05, y - .06, -long * .6),
                      on_head(x * 1.2 - .08, y - .08, -long * .85), on_head(x * 1.3 + .04, y - .16, -long)], 3)
        m.add(tube(lock, taper(lock, .06, .13, .12, .08, 0), 8),
              lambda p: mix(wave, 'white', .3 + .7 * sin(p.z * 22) ** 2), 'head')
    m.both(tube(curve([(0, -.02, 0), (.1, -.04, -.03), (.2, .04, -.07), (.28, .06, .02)], 2),
                [.045, .055, .055, .045, .03, .015, .004], 7), (wave, 'white'),
           'head', on_head(0, -.25, -.09))
    hair(m, (deep, wave), .45)
    m.add(band(.27, .1, .18, .035), bone='head', at=HEAD, **GILT)
    for i in range(9):
        a = 2 * pi * i / 9 - pi / 2
        x, y, tall = cos(a), sin(a), .3 + .12 * (i % 2)
        twig = [on_head(x * .27, y * .27, .16), on_head(x * .33, y * .33, .16 + tall * .5),
                on_head(x * .4, y * .4, .16 + tall)]
        m.add(tube(twig, [.05, .04, .012], 6), ('ff9ec7', 'white'), 'head')
        m.add(tube([twig[1], twig[1] + V((y * .1, -x * .1, .12))], [.03, .006], 5), ('ff9ec7', 'white'), 'head')
    grip = m.rig.head('prop.R')
    horn = curve([grip + V(p) for p in ((0, .42, -.1), (0, .22, -.14), (0, -.05, -.04), (0, -.2, .18), (0, -.24, .38))],
                 3)
    m.add(tube(horn, taper(horn, .015, .07, .12, .17), 10), lambda p: mix('hide', 'bone', (grip.y + .4 - p.y) * 1.6),
          'prop.R', gloss=.4)
    m.add(ball(.17, 10, 6), ('flame', 'white'), 'prop.R', grip + V((0, -.24, .38)), scale=(1, 1, .5), glow=.3)
    mantle(m, (deep, wave), (wave, 'white'), 1.25)
    cape(m, wave, wide=.36, lining=deep)
