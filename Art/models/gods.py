"""The eight gods, as the showroom and their portraits show them, in the colours of their entries in Content/gods."""
from people import *


UP = (0, 0, 1)
FEET_APART = {**pair('thigh', -4, -9), **pair('foot', 0, 9)}
HAND_ON_HIP = dict(arm_L=(1, .25, -.7), fore_L=(-.55, -.4, -.7))
STAFF_HELD = dict(arm_R=(-.5, -.3, -.8), fore_R=(-.2, -1, .2), prop_R=(-.04, 0, 1))


def god(body, stance, **limbs):
    """The rig of a god, who never fights. All clips are slight variations of one stance; `limbs` are aimed on top of it."""
    def make_rig():
        rig = body()
        pose = rig.aimed(stance, **limbs)

        def sway(seconds, **turns):
            def moment(t):
                s, c = sin(2 * pi * t), cos(2 * pi * t)
                breath = {'spine': (1.5 * s, 0, 0), 'cape': (3 * c, 0, 0), 'cape2': (5 * s, 0, 0)}
                return plus(plus(pose, breath), {bone: tuple(x * s for x in turn) for bone, turn in turns.items()})
            return Clip(seconds, moment)
        rig.clips = {'Idle': sway(2.4, head=(2, 0, 0)), 'Pose01': sway(4, head=(0, 0, 12)),
                     'Pose02': sway(4, chest=(0, 0, 9), head=(-4, 0, -5)), 'Pose03': sway(3, head=(5, 4, 0))}
        return rig
    return make_rig


def staff(m, low=.72, high=.85, color=('hide', 'wood')):
    """In the right hand, along the bone prop.R. Returns its upper end."""
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, low, 0)), grip + V((0, -high, 0))], .032, 7), color, 'prop.R')
    return grip + V((0, -high, 0))


@model(god(person, {'chest': (-6, 0, 6), 'head': (2, 0, -4)}, **STAFF_HELD, arm_L=(.5, -.5, -.6), fore_L=(.05, -.4, 1)), size=1.6)
def g01(m):
    """Forseti, the judge: white and gold, with scales for a crown and an axe of light."""
    torso(m, 'e9dcb8', 1.02, 'none')
    robe(m, 'e9dcb8')
    m.add(slab([(-.09, .0), (.09, 0), (.09, -.85), (0, -.92), (-.09, -.85)], .03, .01), GOLD, ['chest', 'hips'],
          (0, -.27, .98), (-5, 0, 0), gloss=.2)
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
    top = staff(m, high=.72, color=GOLD)
    for side in (-1, 1):
        blade = [(0, -.12), (side * .15, -.22), (side * .21, 0), (side * .15, .22), (0, .12)]
        m.add(slab(blade, .05, .012), ('gold', 'white'), 'prop.R', top + V((0, .16, 0)), (90, 0, 0), glow=.35, gloss=.8)
    cape(m, 'gold', lining='brass')


def floating_head():
    """Mimir's rig: one bone that rises and sinks over his well."""
    def hover(seconds, turn):
        return Clip(seconds, lambda t: {'head': tuple(x * sin(2 * pi * t) for x in turn), 'at:head': (0, 0, .025 * cos(2 * pi * t))})
    bones = {'root': ((0, 0, 0), (0, 0, .15), None), 'head': ((0, 0, 1.3), (0, 0, 1.8), 'root')}
    return Rig(bones, {'Idle': hover(2.6, (2, 0, 0)), 'Pose01': hover(4, (0, 0, 12)), 'Pose02': hover(4, (0, 5, 0)),
                       'Pose03': hover(3, (6, 0, 0))})


@model(floating_head, size=1.6)
def g02(m):
    """Mimir, who is only a head. He floats over the well of wisdom, and his beard runs into it like a spring."""
    water = ('4a86e0', 'e6f2ff')
    face_of(m, 'snow', eyes='2fa8e8', stern=-.6, nose=1.15)
    for z in (.135, .165):
        inlay(m, [on_head(x, -1, z - .3 * x * x) for x in (-.1, -.05, 0, .05, .1)], .005, 'tan', 'head')
    beard(m, water, long=.95, braids=False)
    m.both(ball(.05, 7, 5), SKIN, 'head', on_head(.245, -.02, 0), scale=(.6, .9, 1.3))
    for z, long in ((.1, .18), (.02, .2), (-.07, .17)):
        tongue(m, on_head(.17, .08, z), (long, .05, z * 1.6 + .03), .07, 'head', (0, 0, -.03), ('73b2ff', 'e6f2ff', 'white'), glow=.1,
               flat=1, both=True)
    m.add(ball(.22, 10, 6), water, 'head', on_head(0, .07, -.05))
    m.add(band(.185, .17, .215, .03), bone='head', at=HEAD, rot=(-6, 0, 0), **GILT)
    m.add(lathe([(0, -.05), (.04, 0), (0, .08)], 6), 'rune', 'head', on_head(0, -.21, .225), glow=1)
    m.transform(0, at=V((0, .1, 1.45)) - HEAD * 1.55, scale=1.55)

    for x, y in ((0, -.2), (.13, -.12), (-.13, -.12)):
        stream = curve([(x, y, .95), (x * .6 + .03, y + .02, .75), (x * .9 - .03, y + .06, .55), (x * 1.3, y + .08, .36)], 3)
        m.add(tube(stream, taper(stream, .05, .045, .03, .07), 7), ('rune', '4a86e0'), ['root', 'head'], glow=.45, gloss=.5)
    for row in range(2):
        for i in range(10):
            turn = 36 * i + 18 * row
            at = (sin(radians(turn)) * .44, -cos(radians(turn)) * .44, .09 + row * .17)
            m.add(box(.29, .16, .17, .025), ('slate', 'ash'), at=at, rot=(0, 0, turn))
    m.add(band(.42, .33, .41, .13, 20), **GILT)
    m.add(lathe([(.44, .38), (.2, .39), (0, .39)], 20), lambda p: mix('rune', 'blue', hypot(p.x, p.y) * 2), glow=.7)
    for x, z, name in ((-.46, .62, 'ansuz'), (.45, .7, 'raido')):
        rune(m, name, (x, -.1, z), .75)


@model(god(woman, {'hips': (0, 3, 0), 'chest': (-4, -5, 8), 'head': (2, 6, -6)}, **STAFF_HELD,
           arm_L=(.5, -.2, -.8), fore_L=(.45, -.7, .55)), size=1.6)
def g03(m):
    """Frigg, the queen who spins fate: rose and pearl, a crown and a veil, a distaff and a falcon's cloak."""
    rose = 'f47ab0'
    skirt(m, rose, GOLD, hem=.02, wide=.39)
    bodice(m, rose)
    slim_arms(m, ('f2d6e2', 'white'), ('94406b', 'd0709c'))
    womans_face(m, 'brass', '4a86e0', stern=-.2)
    parted_hair(m, ('e0a030', 'f7d98a'), long=0, braids=True)
    m.add(band(.215, .215, .275, .03), bone='head', at=on_head(0, .02, 0), **GILT)
    for i in range(-3, 4):
        tall, turn = .26 - .045 * abs(i), radians(i * 34)
        root, out = on_head(sin(turn) * .225, .02 - cos(turn) * .225, .25), V((sin(turn), -cos(turn), 0))
        m.add(slab([(-.06, 0), (.06, 0), (0, tall)], .03, .006), bone='head', at=root, rot=(12, 0, i * 34), **GILT)
        m.add(ball(.026, 6, 4), 'white', 'head', root + out * tall * .2 + V((0, 0, tall * .96)), glow=.3)
    m.add(ball(.035, 6, 4), 'e0408a', 'head', on_head(0, -.24, .29), scale=(1, .6, 1.4), glow=.4)
    veil = sheet(9, 6, lambda u, t: on_head(sin(u * 1.3) * (.24 + .22 * t ** .5), .08 + cos(u * 1.3) * (.18 + .16 * t ** .5), .26 - .75 * t))
    m.add(veil, ('e8b8d0', 'white'), 'head')
    m.add(ball(.075, 8, 6), ('gold', 'flame'), 'hand.L', m.rig.tail('hand.L') + V((.04, 0, -.02)), glow=.6)
    top = staff(m, high=.62)
    wool = curve([top + V((0, .1, 0)), top + V((0, -.1, 0)), top + V((0, -.34, 0))], 4)
    m.add(tube(wool, taper(wool, .04, .115, .02), 10), (rose, 'white'), 'prop.R', glow=.15)
    for k in range(5):
        m.add(band(.105 - .022 * abs(k - 2), -.008, .008, .02, 10), 'gold', 'prop.R', top + V((0, .04 - .07 * k, 0)),
              (90, 0, 0), glow=.4)
    for row, (z, long, out) in enumerate(((1.02, .34, .3), (.86, .42, .36), (.68, .5, .4))):
        for i in range(8):
            a = pi * (i + .5) / 8
            m.add(slab([(-.05, 0), (.05, 0), (.08, -long * .55), (0, -long), (-.08, -long * .55)], .025, .008),
                  ('94406b', 'f2d6e2') if (i + row) % 2 else ('fur', 'white'),
                  ['cape'] if not row else ['cape', 'cape2'],
                  (cos(a) * out, sin(a) * out + .02, z), (16, 0, degrees(a) + 90))


@model(god(woman, {'hips': (0, -3, 0), 'chest': (-2, 5, -6), 'head': (3, -8, 6)}, **STAFF_HELD,
           arm_L=(.5, -.3, -.8), fore_L=(-.1, -1, .35)), size=1.6)
def g04(m):
    """Eir, the healer: leaves in her hair and a bough of the world tree that blooms."""
    green = '6fd27c'
    skirt(m, 'e6efe0', ('2e7a47', green), hem=.02, wide=.35)
    for i in range(8):
        turn = 45 * i
        leaf = [(-.05, 0), (.05, 0), (.11, -.17), (0, -.38), (-.11, -.17)]
        m.add(slab(leaf, .025, .006), ('2e7a47', green), 'hips', (sin(radians(turn)) * .2, -cos(radians(turn)) * .18, .65), (-22, 0, turn))
    bodice(m, '4fb060', ('hide', 'leather'))
    slim_arms(m, shades('e6efe0'), ('2e7a47', green))
    womans_face(m, 'rust', '2e9a57', stern=-.6, smile=1.3)
    parted_hair(m, ('7a3a1e', 'c8703a'), long=.6)
    m.add(ball(.07, 8, 6), ('6fd27c', 'white'), 'hand.L', m.rig.tail('hand.L') + V((.05, 0, -.03)), glow=.7)
    for i in range(11):
        a = 2 * pi * i / 11
        root = on_head(cos(a) * .23, .02 + sin(a) * .22, .2)
        m.add(tube([root, root + V((cos(a) * .07, sin(a) * .07, .08)), root + V((cos(a) * .1, sin(a) * .1, .19))],
                   [.03, .06, 0], 5, flat=.4),
              ('2e7a47', green), 'head')
    for a in (-2.2, -1.57, -.94):
        m.add(ball(.045, 7, 5), ('ff9ec7', 'white'), 'head', on_head(cos(a) * .28, sin(a) * .27, .22))
    top = staff(m, high=.7)
    for i in range(9):
        a = i * 2.4
        root = top + V((0, .3 - .07 * i, 0))
        m.add(tube([root, root + V((cos(a) * .1, -.1, sin(a) * .1)), root + V((cos(a) * .16, -.24, sin(a) * .16))],
                   [.02, .055, 0], 5, flat=.4),
              ('2e7a47', '9df2a6'), 'prop.R', glow=.25)
    m.add(ball(.08, 9, 6), ('9df2a6', 'white'), 'prop.R', top + V((0, -.1, 0)), glow=.9)
    cape(m, '2e7a47', wide=.24, back=.2, lining='173d24')


@model(god(person, {**FEET_APART, 'chest': (4, 0, 16), 'head': (-6, 8, -14)}, **HAND_ON_HIP,
           arm_R=(-.6, -.5, -.3), fore_R=(0, -.6, .8), prop_R=(-.1, -.1, 1)), size=1.6)
def g05(m):
    """Hodr, the blind archer: a band over his eyes, a crown of icicles, an arrow of mistletoe."""
    dusk = '6a4fb0'
    legs(m, ('ink', 'slate'), ('4c3880', 'ad8cf2'), ('ink', 'basalt'))
    torso(m, dusk, .94, ('ink', 'slate'))
    arms(m, shades(dusk), thick=.95, bracer=('ink', 'slate'))
    m.add(ball(.245, 14, 9), SKIN, 'head', HEAD, scale=(1, .95, 1.02))
    mouth(m, smile=.8, height=-.105)
    m.add(ball(.04, 8, 5), 'tan', 'head', on_head(0, -.24, -.045))
    night = ('2a1c50', '4c3880')
    hair(m, night, .4)
    m.add(spike(on_head(0, -.15, -.19), on_head(0, -.27, -.4), .085, 7), night, 'head')
    m.add(band(.25, .16, .21, .03), STEEL, 'head', HEAD, gloss=.5)
    for i in range(-2, 3):
        root = on_head(sin(i * .55) * .26, -cos(i * .55) * .26, .19)
        m.add(spike(root, root + V((i * .04, 0, .34 - .08 * abs(i))), .05, 4), ('ad8cf2', 'white'), 'head', glow=.2)
    m.add(band(.235, -.015, .1, .025, 18), ('fur', 'bone'), 'head', HEAD)
    for side in (-1, 1):
        m.add(tube([on_head(side * .05, .26, .04), on_head(side * .16, .42, -.06), on_head(side * .12, .6, -.24)],
                   [.03, .055, .02], 5, flat=.3),
              ('ad8cf2', 'white'), ['head', 'cape'])
    top = staff(m, .45, .36, ('2d6a34', '8fbf8a'))
    m.add(tube([top + V((0, .04, 0)), top + V((0, -.1, 0)), top + V((0, -.4, 0))], [.03, .1, 0], 4, flat=.5),
          ('ad8cf2', 'white'), 'prop.R', glow=.5)
    for i in range(4):
        m.add(ball(.04, 7, 5), 'white', 'prop.R', top + V((.06 * (-1) ** i, .06 + .045 * i, 0)), glow=.3)
    shoulder_plate(m, both=True, size=.85)
    cape(m, dusk, lining='ink', ragged=.1)


@model(god(person, {'thigh.R': (-62, 8, -10), 'shin.R': (58, 0, 0), 'thigh.L': (4, -8, 0), 'foot.L': (-4, 8, 0), 'chest': (8, 0, 6),
                    'head': (-4, 0, -6)}, **HAND_ON_HIP, arm_R=(-.7, -.4, -.5), fore_R=(.25, -.6, .8)), size=1.65)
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
    # The stone under the boot.
    m.add(box(.5, .56, .16, .05, .85), ('basalt', 'slate'), 'root', (-.24, -.26, .07), (0, 0, -12))
    torso(m, '7a2924', 1.12, ('7a2924', copper), ('basalt', 'iron'))
    arms(m, SKIN, thick=1.2)
    shoulder_plate(m, ('7a2924', copper), both=True, size=1.1)
    face_of(m, 'hide', stern=1.3, nose=.6)
    m.add(lathe([(.2, -.27), (.27, -.2), (.275, -.1), (.262, -.02), (.2, -.01)], 12), ('2a2438', 'slate'), 'head', on_head(0, -.035, 0))
    m.add(slab([(-.2, 0), (.2, 0), (0, -.27)], .05, .015), ('2a2438', 'slate'), 'head', on_head(0, -.27, -.16), (-8, 0, 0))
    hair(m, ('ink', 'hide'), .35, fringe=False)
    m.add(ball(.255, 12, 7), ('ink', 'hide'), 'head', on_head(0, .05, .06))
    m.add(band(.25, .09, .16, .035), STEEL, 'head', HEAD, gloss=.7)
    m.both(tube(curve([(.23, -.05, .13), (.38, -.08, .2), (.42, -.2, .36)], 3), [.06, .06, .055, .05, .04, .025, 0], 7),
           STEEL, 'head', HEAD, gloss=.7)
    cape(m, '7a2924', wide=.32, lining='ink')


@model(god(person, {**FEET_APART, 'chest': (-8, 0, 8), 'head': (-2, -4, -4)}, **STAFF_HELD, **HAND_ON_HIP), size=1.6)
def g07(m):
    """Njord of the harbours: a longship for a hat, a net for a cape, an oar."""
    sea = '46c8cc'
    legs(m, cuff=('246b80', sea), trousers=('246b80', sea))
    torso(m, '246b80', 1.06, ('fur', 'bone'), ('246b80', sea))
    arms(m, SKIN, thick=1.1)
    face_of(m, 'ash', nose=1.15, stern=.3)
    beard(m, ('59e0e0', 'white'), 1.2)
    hair(m, ('59e0e0', 'white'), .35)
    m.add(lathe([(.255, .13), (.29, .2), (.3, .29), (.26, .3), (0, .31)], 14), ('hide', 'wood'), 'head', HEAD, scale=(1.15, 1, 1))
    for i, x in enumerate((-.2, -.07, .07, .2)):
        m.add(ball(.055, 8, 4), ('gold', sea)[i % 2], 'head', on_head(x, -.3 + x * x * 1.4, .25), (0, 0, x * 130), scale=(1, .35, 1))
    prow = curve([(.22, 0, .17), (.4, 0, .27), (.45, 0, .44), (.38, 0, .52)], 3)
    m.both(tube(prow, taper(prow, .1, .07, .045, .035), 7), ('hide', 'wood'), 'head', HEAD)
    m.both(ball(.055, 8, 5), bone='head', at=on_head(.37, 0, .52), **GILT)
    m.add(tube([on_head(0, 0, .24), on_head(0, 0, .72)], .018, 5), 'wood', 'head')
    for i in range(5):
        def stripe(u, t):
            x = (i - 2 + u * .5) * .09
            return on_head(x, -.03 - .09 * cos(x * 5) * sin(t * 3), .66 - t * .29)
        m.add(sheet(2, 5, stripe), (sea, 'white')[i % 2], 'head')
    top = staff(m, high=.55)
    m.add(slab([(-.04, .0), (.04, 0), (.11, .2), (.1, .5), (0, .56), (-.1, .5), (-.11, .2)], .04, .012),
          ('wood', 'bone'), 'prop.R', top, (90, 0, 0))
    cape(m, '246b80', lining='navy', ragged=.08)
    for i in range(-2, 3):
        inlay(m, [(i * (.08 + .006 * k), 1, .95 - .1 * k) for k in range(7)], .012, 'bone', ['cape', 'cape2'], towards=(0, -1, 0))


@model(god(person, {**FEET_APART, 'chest': (-10, 0, 8), 'head': (-2, 5, -8)}, **HAND_ON_HIP,
           arm_R=(-.7, -.6, -.1), fore_R=(0, -.5, .9), prop_R=(-.08, 0, 1)), size=1.75)
def g08(m):
    """Aegir, the brewer of the deep: a beard of waves, a crown of coral and a horn that is never empty."""
    deep, wave = '1a3d75', '4c94db'
    legs(m, ('ink', deep), (wave, 'white'), (deep, wave))
    torso(m, deep, 1.3, (wave, 'white'))
    arms(m, ('3a7aa8', '8fc4dc'), ('3a7aa8', '8fc4dc'), thick=1.35, bracer=(deep, wave))
    face_of(m, 'white', skin=('3a7aa8', '8fc4dc'), nose=1.35, stern=-.2)
    for x, long, y in ((0, .7, -.22), (.12, .6, -.19), (-.12, .6, -.19), (.22, .44, -.1), (-.22, .44, -.1)):
        tongue(m, on_head(x * .8, y + .02, -.1), (x * .7, -.2, .1 - long), .1, 'head', (.035, 0, 0), (wave, '9ad4f4', 'white'), flat=.9, glow=0)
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
    horn = curve([grip + V(p) for p in ((.14, .34, 0), (.02, .2, 0), (0, 0, 0), (-.03, -.2, 0), (-.03, -.34, 0))], 3)
    m.add(tube(horn, taper(horn, .015, .06, .1, .15), 10), lambda p: mix('hide', 'bone', (grip.y + .4 - p.y) * 1.6),
          'prop.R', gloss=.4)
    m.add(tube([horn[-2], horn[-1]], .16, 10), bone='prop.R', **GILT)
    for x, z in ((0, 0), (.08, .05), (-.08, .04), (.02, -.09), (-.07, -.06)):
        m.add(ball(.085, 7, 5), 'white', 'prop.R', horn[-1] + V((x, -.03, z)), glow=.2)
    shoulder_plate(m, ('d0709c', 'ffd0e0'), both=True)
    cape(m, wave, wide=.36, lining=deep)
