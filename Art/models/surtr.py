"""The last boss: the fire giant and his horse. Both stand on one spot; his mounted clips lift him into the saddle."""
from kit import *
from surtr_moves import FALLEN, HIP, giant_clips, horse_clips

SIZE = 2.2
IRON = dict(color=('1b1420', '40343f'), gloss=.35)
GILT = dict(color=GOLD, gloss=.6)
FLESH = ('8a1024', 'e0321c')
SOOT = ('4d2630', '8f5450')
HORN = ('3a2430', 'fur', 'bone')


def giant_rig():
    rig = humanoid(leg=HIP, hip=.23, torso=.8, shoulder=.56, arm=.76, head=.45, motion=giant_clips)
    rig.bones['beard'] = ((0, -.42, 1.42), (0, -.52, .95), 'head')
    return rig


@model(giant_rig, size=SIZE, shade=.4)
def surtr(m):
    """Black iron and gold over red-hot skin, a beard of chilies, a burning crown and a sword as long as he is tall."""
    giant(m)
    start = len(m.points)
    burning_sword(m, 'prop.R')
    m.transform(start, at=m.rig.head('prop.R') + V((-.03, 0, -.03)), rot=(90, 90, 0))


@model(giant_rig, size=SIZE, shade=.4)
def surtr_fallen(m):
    """What is left after the fight: he lies on his chin with his fire gone out, and his sword sticks in the floor."""
    giant(m, burns=False)
    m.hold(FALLEN)
    m.colors = [mix(color, 'ash', .12 + .5 * glow) for color, glow in zip(m.colors, m.glow)]
    m.glow = [0] * len(m.glow)
    m.rig, m.clips, m.weights = None, {}, [{} for _ in m.points]
    start = len(m.points)
    burning_sword(m, None)
    m.transform(start, at=(-1.5, .5, 1.75), rot=(0, 168, 14))


def giant(m, burns=True):
    giant_trunk(m)
    giant_arms(m)
    giant_legs(m)
    start = len(m.points)
    giant_head(m, burns)
    m.transform(start, at=(0, -.15, 1.76), rot=(-6, 0, 0), scale=1.08)


def giant_trunk(m):
    trunk = ['hips', 'spine', 'chest']
    m.add(lathe([(0, .62), (.3, .66), (.36, .82), (.38, 1), (.48, 1.22), (.5, 1.38), (.36, 1.54), (.16, 1.62)], 14),
          lambda p: mix('lava', 'wine', (p.z - .9) * 2.6), trunk, scale=(1, .76, 1), glow=lambda p: (1.3 - p.z) * 1.6)
    for z, radius in ((.9, .375), (1.02, .405)):
        m.add(lathe([(radius - .02, z), (radius + .02, z + .01), (radius + .05, z + .085), (radius, z + .095)], 12, .5),
              bone='spine', scale=(1, .8, 1), **IRON)
    m.add(lathe([(.42, 1.14), (.49, 1.16), (.56, 1.32), (.52, 1.48), (.36, 1.58), (.2, 1.6)], 12, .5), bone='chest',
          scale=(1, .8, 1), **IRON)
    m.add(band(.475, 1.13, 1.19, .04, 12), bone='chest', rot=(0, 0, 15), scale=(1, .8, 1), **GILT)

    m.add(band(.37, .72, .88, .05, 14), ('hide', 'leather'), 'hips', scale=(1, .82, 1))
    buckle = dict(bone='hips', at=(0, -.35, .79), rot=(90, 0, 0))
    m.add(lathe([(.17, -.03), (.18, .03), (.14, .05), (.13, .02)], 8, .5), **buckle, **GILT)
    m.add(lathe([(.14, 0), (.13, .03), (0, .035)], 8, .5), 'ink', **buckle)
    flame_emblem(m, (0, -.38, .69), .21, ('orange', 'lava'), 'hips', glow=.9)
    cloth = [(-.17, 0), (.17, 0), (.19, -.4), (.1, -.34), (0, -.52), (-.1, -.34), (-.19, -.4)]
    m.add(slab(cloth, .04, .01), ('wine', 'crimson'), 'hips', (0, -.3, .74), (-12, 0, 0))
    for turn in (52, 96, 140):
        at = (sin(radians(turn)) * .37, -cos(radians(turn)) * .31, .76)
        tasset = [(-.13, 0), (.13, 0), (.15, -.25), (0, -.35), (-.15, -.25)]
        place = dict(bone=['hips', 'thigh'], at=at, rot=(-24, 0, turn))
        m.both(slab(tasset, .07, .02), **place, **IRON)
        m.both(slab([(x * 1.16, z * 1.12) for x, z in tasset], .03, 0), **place, **GILT)

    def cloak(u, t):
        torn = .2 * (round((u + 1) * 6) % 2) * t ** 6
        return u * (.42 + .3 * t), .42 + .22 * t - .2 * u * u + .05 * t * cos(u * 9.4), 1.54 - 1.3 * t + torn
    m.add(sheet(13, 8, cloak, .035), lambda p: mix(mix('crimson', 'wine', (1.5 - p.z) * 1.4), 'lava', (.6 - p.z) * 3),
          ['cape', 'cape2'], glow=lambda p: (.55 - p.z) * 2.4)
    collar = curve([(-.42, .2, 1.53), (-.25, .36, 1.56), (0, .42, 1.57), (.25, .36, 1.56), (.42, .2, 1.53)], 2)
    m.add(tube(collar, .055, 6), bone='chest', **GILT)


def giant_arms(m):
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    along = (wrist - elbow).normalized()
    limb(m, shoulder, elbow, .19, .14, FLESH, ['arm', 'fore'], 10, 4, .045, gloss=.3)
    limb(m, elbow, wrist, .15, .13, FLESH, 'fore', 10, 3, .02, gloss=.3)
    m.both(tube([elbow + along * .07, elbow + along * .09, wrist - along * .04, wrist], [.15, .22, .175, .14], 8),
           bone='fore', **IRON)
    for at, radius in ((elbow + along * .07, .235), (wrist - along * .07, .195)):
        m.both(tube([at, at + along * .045], radius, 8), bone='fore', **GILT)
    outward = V((.69, 0, .72))
    for step in (.16, .27):
        root = elbow + along * step + outward * .17
        m.both(spike(root, root + outward * .19 - along * .08, .055, 6), 'bone', 'fore')

    palm = wrist + along * .13
    m.both(box(.27, .3, .25, .07), FLESH, 'hand', palm, (0, 44, 0), gloss=.3)
    for y in (-.108, -.036, .036, .108):
        knuckle = palm + along * .11 + V((0, y, 0))
        finger = [knuckle + outward * .1 - along * .03, knuckle + outward * .06 + along * .06,
                  knuckle - outward * .08 + along * .06, knuckle - outward * .14 - along * .02]
        m.both(tube(finger, [.04, .048, .046, .036], 6), FLESH, 'hand', gloss=.3)
    m.both(tube([palm + V(p) for p in ((-.06, -.1, .02), (-.08, -.2, -.04), (-.02, -.2, -.13))], [.07, .06, .04], 6),
           FLESH, 'hand', gloss=.3)

    # Each shoulder has three overlapping plates with gold rims.
    for radius, offset, tilt in ((.24, (.2, 0, -.08), 58), (.28, (.13, 0, .01), 44), (.33, (.04, 0, .11), 26)):
        place = dict(bone='arm', at=shoulder + V(offset), rot=(0, tilt, 0), scale=radius)
        m.both(lathe([(.96, -.1), (1, .04), (.86, .36), (.5, .62), (0, .7)], 10), **place, **IRON)
        m.both(lathe([(.9, -.14), (1.07, -.12), (1.08, .04), (.96, .08)], 10), **place, **GILT)
    for y, long in ((0, 1), (-.19, .62), (.19, .62)):
        root = shoulder + V((.15, y, .28 - abs(y) * .35))
        path = curve([root, root + V((.15, y * .4, .12)) * long, root + V((.21, y * .5, .36)) * long], 2)
        m.both(tube(path, taper(path, .095 * long, .07 * long, 0), 6), ('fur', 'bone'), 'arm')


def giant_legs(m):
    hip, knee, ankle = (m.rig.head(b) for b in ('thigh', 'shin', 'foot'))
    limb(m, hip, knee, .21, .16, SOOT, 'thigh', 9, bulge=.02)
    m.both(lathe([(.17, .08), (.16, .16), (.2, .32), (.19, .42), (.1, .44)], 8, .5), bone='shin', at=(ankle.x, 0, 0), **IRON)
    m.both(band(.165, .13, .18, .03, 8), bone='shin', at=(ankle.x, 0, 0), rot=(0, 0, 22.5), **GILT)
    m.both(slab([(0, .16), (.13, .03), (.09, -.1), (0, -.15), (-.09, -.1), (-.13, .03)], .08, .025), bone='shin',
           at=knee + V((0, -.17, 0)), **GILT)
    m.both(spike(knee + V((0, -.19, 0)), knee + V((0, -.36, .08)), .055, 6), 'bone', 'shin')
    m.both(box(.35, .5, .17, .05, .8), bone='foot', at=(ankle.x, -.08, .085), **IRON)
    for x in (-.11, 0, .11):
        m.both(spike((x, -.28, .07), (x * 1.15, -.45, .02), .06, 5), 'bone', 'foot', (ankle.x, 0, 0))


def beard_chili(m, path, thick, both=True):
    """A glossy chili with its green cap at the start of the path and a glowing tip."""
    path = curve(path, 3)
    root, long = path[0], (path[-1] - path[0]).length

    def along(p):
        return (p - root).length / long
    put = m.both if both else m.add
    put(tube(path, taper(path, thick * .8, thick, thick * .72, 0), 8),
        lambda p: mix(mix('crimson', 'chili', along(p) * 3), 'ffb030', along(p) * 3.4 - 2.3), 'beard', gloss=.4,
        glow=lambda p: max(.12, along(p) * 3 - 2))
    way = (path[1] - root).normalized()
    put(tube([root - way * .035, root - way * .01, root + way * .035], [thick * .3, thick * .85, thick * 1.02], 10,
             lambda a, t: 1 + .16 * t * cos(5 * a)), ('leaf', 'stalk'), 'beard')


def giant_head(m, burns):
    """Built around the origin, the middle of the skull."""
    m.add(ball(.25, 14, 9), SOOT, 'head', scale=(1.02, .95, 1.08))
    m.add(box(.37, .32, .22, .06, 1.15), SOOT, 'head', (0, -.07, -.19))
    if burns:
        eye = [(-.062, -.022), (.02, -.036), (.066, -.004), (.08, .052)]
        place = dict(bone='head', rot=(0, 0, 24))
        m.both(slab([(x * 1.3, z * 1.4) for x, z in eye], .05, 0), 'ink', at=(.112, -.205, .025), **place)
        m.both(slab(eye, .05, 0), ('ffb030', 'fff0a0'), at=(.114, -.215, .025), glow=1, **place)
        m.both(ball(.02, 6, 4), '3a0610', 'head', (.122, -.24, .02), scale=(.7, .5, 1.4))
        brow = [(.015, -.25, .035), (.11, -.245, .078), (.21, -.17, .13), (.29, -.1, .2)]
    else:
        m.both(tube([(.05, -.24, .03), (.11, -.228, .005), (.18, -.185, .025)], [.008, .016, .008], 5), 'ink', 'head')
        brow = [(.02, -.24, .115), (.11, -.235, .1), (.21, -.17, .07), (.28, -.1, .02)]
    m.both(tube(brow, [.026, .04, .036, 0], 6), 'ink', 'head')
    m.add(tube([(0, -.23, .06), (0, -.29, -.02), (0, -.305, -.06), (0, -.28, -.09)], [.025, .04, .05, .02], 6), SOOT[1], 'head')
    m.both(ball(.034, 6, 4), SOOT[1], 'head', (.048, -.262, -.066))
    m.both(tube([(.08, -.225, -.045), (.17, -.18, -.04), (.24, -.08, .01)], [.015, .04, .02], 5), SOOT[1], 'head')

    mouth = [(-.125, .04), (0, .055), (.125, .04), (.11, -.06), (.05, -.09), (-.05, -.09), (-.11, -.06)]
    m.add(slab(mouth, .06, 0), ('ffb030', 'b0180a'), 'head', (0, -.222, -.175), glow=.9)
    for x, long in ((.022, .04), (.064, .045)):
        m.both(spike((x, -.262, -.122), (x, -.266, -.13 - long), .024, 4), 'white', 'head')
    m.both(tube([(.088, -.255, -.26), (.108, -.285, -.2), (.112, -.285, -.125)], [.032, .027, 0], 6), 'white', 'head')
    m.add(tube(curve([(-.15, -.22, -.17), (-.1, -.255, -.26), (0, -.27, -.28), (.1, -.255, -.26), (.15, -.22, -.17)], 2), .022, 5),
          'ink', 'head')
    moustache = curve([(.005, -.272, -.1), (.1, -.27, -.1), (.19, -.25, -.15), (.25, -.26, -.26), (.33, -.27, -.28)], 2)
    m.both(tube(moustache, taper(moustache, .02, .036, .04, .025, 0), 6), 'ink', 'head')

    beard = len(m.points)
    beard_chili(m, [(0, -.25, -.33), (0, -.33, -.46), (.02, -.35, -.62), (-.05, -.39, -.8)], .085, both=False)
    beard_chili(m, [(.115, -.22, -.31), (.15, -.3, -.43), (.15, -.32, -.57), (.2, -.35, -.7)], .074)
    beard_chili(m, [(.2, -.15, -.24), (.27, -.22, -.35), (.29, -.26, -.47), (.36, -.28, -.56)], .068)
    beard_chili(m, [(.24, -.06, -.1), (.32, -.1, -.18), (.37, -.15, -.28), (.45, -.17, -.32)], .06)
    if not burns:
        # The beard lies spread out on the floor in front of his chin.
        m.points[beard:] = [p + V((0, 1, -.85)) * min(0, p.z + .3) for p in m.points[beard:]]

    m.add(lathe([(.265, .1), (.27, .17), (.22, .27), (0, .31)], 12), bone='head', at=(0, .02, 0), **IRON)
    m.add(band(.255, .145, .215, .04, 12), bone='head', at=(0, .015, 0), **GILT)
    for i in range(8):
        tall = .26 if i == 0 else .16
        turn = i * 45
        at = (sin(radians(turn)) * .275, .015 - cos(radians(turn)) * .275, .19)
        m.add(slab([(-.075, 0), (0, -.07 if i == 0 else 0.001), (.075, 0), (0, tall)], .04, .008), bone='head', at=at,
              rot=(10, 0, turn), **GILT)
    m.add(ball(.04, 6, 4), 'lava', 'head', (0, -.29, .21), scale=(.9, .6, 1.4), glow=1)
    if burns:
        burning_hair(m)

    horn = curve([(.22, .03, .13), (.42, .06, .15), (.6, .02, .3), (.62, -.08, .54), (.5, -.18, .74)], 3)
    ridged = [radius * (1.07 if i % 2 else .97) for i, radius in enumerate(taper(horn, .11, .115, .095, .06, 0))]
    m.both(tube(horn, ridged, 9), lambda p: mix(mix(*HORN[:2], (p.x + p.z - .45) * 2.6), HORN[2], (p.z - .3) * 3), 'head')
    m.both(tube([(.27, .04, .13), (.33, .05, .135)], .135, 9), bone='head', **GILT)


def burning_hair(m):
    tongue(m, (0, .02, .22), (0, .16, .72), .17, 'head', curl=(.06, 0, 0), flat=.8)
    for x, y, tall in ((.12, -.07, .42), (.15, .08, .55), (.09, .19, .44)):
        tongue(m, (x, y, .22), (x * .7, .14 + y, tall), .1, 'head', curl=(.04, 0, 0), both=True, flat=.8)
    for x, z in ((.07, .1), (.19, .02), (.08, -.08)):
        tongue(m, (x, .18, z), (x, .4, .12), .1, 'head', curl=(0, 0, -.05), both=True)


def burning_sword(m, bone):
    """Built upright around its grip: a black blade with a barbed, red-hot edge."""
    m.add(tube([(0, 0, -.3), (0, 0, .2)], .048, 7), ('hide', 'leather'), bone)
    m.add(lathe([(0, -.46), (.095, -.36), (.05, -.27)], 6), bone=bone, **GILT)
    guard = [(0, .15), (.16, .19), (.33, .2), (.44, .42), (.3, .32), (.14, .32), (0, .42)]
    m.add(slab(mirrored(guard), .15, .025), bone=bone, **GILT)
    m.add(ball(.07, 6, 4), 'lava', bone, (0, 0, .28), scale=(.9, 1.5, 1.2), glow=1)

    edge = [(0, .3), (.15, .3), (.21, .46), (.16, .56), (.17, .8), (.235, .98), (.18, 1.03), (.19, 1.3), (.26, 1.5), (.2, 1.55),
            (.21, 1.76), (.13, 2.02), (0, 2.26)]
    m.add(slab(mirrored(edge), .05, 0), lambda p: mix('ff4a10', 'ff9a24', (p.z - .5) * .6), bone, glow=.7)
    core = [(0, .3), (.095, .3), (.1, .8), (.125, 1.5), (.125, 1.74), (0, 2.04)]
    m.add(slab(mirrored(core), .12, .03), ('ink', '43303f'), bone, gloss=.3)
    m.add(slab(mirrored([(0, .42), (.022, .5), (.032, 1.62), (0, 1.82)]), .135, 0), ('chili', 'lava'), bone, glow=.7)


def mirrored(half):
    """A whole outline from its right half, which starts and ends on the middle line."""
    return half + [(-x, z) for x, z in reversed(half[1:-1])]


# ---- the horse ---------------------------------------------------------------------------------

BACK = 1.12         # the height of the horse's spine
COAL = ('2a1a26', '5c3f4c')


def horse_rig():
    return quadruped(height=BACK, length=1.45, width=.28, neck=.92, tail=.75, motion=horse_clips)


@model(horse_rig, size=SIZE, shade=.4)
def surtr_horse(m):
    """A heavy black warhorse in its master's armour and colours, with a mane, a tail and fetlocks of fire."""
    horse_body(m)
    horse_legs(m)
    horse_harness(m)
    start = len(m.points)
    horse_head(m)
    m.transform(start, at=m.rig.head('head') + V((0, -.02, -.02)), rot=(32, 0, 0), scale=1.15)


def horse_body(m):
    nape = m.rig.head('head')
    body = curve([(0, .98, BACK + .08), (0, .66, BACK + .08), (0, .1, BACK), (0, -.55, BACK + .03), (0, -1.02, BACK + .1)], 4)
    m.add(tube(body, taper(body, .16, .42, .39, .46, .2), 12), COAL, ['hips', 'chest'], gloss=.2)
    neck = curve([(0, -.66, BACK + .08), (0, -.88, BACK + .44), nape + V((0, .18, -.02)), nape + V((0, -.04, 0))], 3)
    m.add(tube(neck, taper(neck, .38, .3, .22, .17), 10, flat=.9), COAL, ['chest', 'neck', 'head'], gloss=.2)
    crack = [(1, -.84, 1.3), (1, -.95, 1.44), (1, -.92, 1.53), (1, -1.04, 1.64), (1, -1.06, 1.75)]
    inlay(m, crack, .018, 'lava', ['chest', 'neck'], towards=(-1, 0, 0), both=True, glow=1)
    for i in range(8):
        t = i / 7
        root = curve([(0, -.56, BACK + .5), (0, -.78, BACK + .76), nape + V((0, .12, .18))], 7)[i * 2]
        side = (-1) ** i
        way = V((.14 * side, .3, .2 + .22 * t))
        tongue(m, root - V((0, 0, .06)), way, .11, ['neck', 'chest'] if t < .8 else 'head', curl=(0, .03, -.05), flat=.8)
    for x, rise, long in ((0, .34, 1.05), (.16, .05, .95), (-.16, .1, .9), (.06, -.3, .8), (-.05, -.5, .55)):
        tongue(m, (0, .92, BACK + .22), (x * 1.6, long, rise), .15, ['tail', 'tail2'], curl=(0, 0, .14), flat=.8)


def horse_legs(m):
    for leg in ('fore', 'hind'):
        top, knee, foot = m.rig.head(leg + 'U'), m.rig.head(leg + 'D'), m.rig.tail(leg + 'D')
        is_hind = leg == 'hind'
        hock = knee + V((0, .14 if is_hind else -.02, 0))
        muscle = curve([top + V((-.06, 0, .3)), top + V((0, -.02, 0)), top.lerp(hock, .55) + V((0, -.07 if is_hind else 0, 0)), hock], 3)
        m.both(tube(muscle, taper(muscle, .14, .31 if is_hind else .25, .18, .1), 9), COAL, leg + 'U', gloss=.2)
        m.both(ball(.125, 8, 5), COAL[0], leg + 'D', hock)
        m.both(tube([hock, hock.lerp(foot, .5), foot + V((0, 0, .1)), foot], [.1, .085, .125, .12], 8), COAL, leg + 'D')
        m.both(slab([(0, .15), (.1, .02), (0, -.2), (-.1, .02)], .07, .02), bone=leg + 'D', at=hock + V((0, -.11, 0)), **GILT)
        m.both(lathe([(0, .02), (.185, .02), (.17, .1), (.13, .19), (0, .2)], 9), bone=leg + 'D', at=(foot.x, foot.y - .03, 0), **IRON)
        m.both(band(.16, 0, .05, .04, 9), 'lava', leg + 'D', (foot.x, foot.y - .03, 0), glow=1)
        for x, y, tall in ((.1, .03, .28), (-.1, .03, .24), (0, .11, .36)):
            tongue(m, (foot.x + x, foot.y + y, .14), (x * .6, .2, tall), .07, leg + 'D', curl=(0, .04, -.02), both=True)


def horse_harness(m):
    def blanket(extra):
        def at(u, t):
            a = (t - .5) * 2 * (1.62 + extra)
            point = .17 * (1 - round((u + 1) * 3) % 2) * (abs(t - .5) > .49)
            radius = .475 - extra * .25
            return sin(a) * radius * 1.06, .06 + u * (.42 + extra * .5), BACK + .02 + cos(a) * radius - (.16 + point) * (abs(t - .5) * 2) ** 6
        points, faces = sheet(7, 13, at, 0)
        inside = len(points) // 2
        points[inside:] = [p.lerp(V((0, p.y, BACK)), .03) for p in points[inside:]]
        return points, faces
    m.add(blanket(0), ('crimson', 'd8281e'), ['chest', 'hips'])
    m.add(blanket(.09), bone=['chest', 'hips'], **GILT)
    for side in (-1, 1):
        flame_emblem(m, (side * .5, .2, BACK - .17), .3, GOLD, ['chest', 'hips'], (0, 0, 90 * side), gloss=.6)
    saddle = curve([(0, -.44, BACK + .66), (0, -.3, BACK + .5), (0, .22, BACK + .49), (0, .44, BACK + .7)], 3)
    m.add(tube(saddle, taper(saddle, .1, .25, .25, .14), 8, flat=.3), ('hide', 'leather'), 'chest')
    for i in range(3):
        place = dict(bone='hips', at=(0, .6 + i * .13, BACK + .3 - i * .06), rot=(-14 - i * 16, 0, 0), scale=(.42 - i * .06, .24, .36))
        m.add(lathe([(1, 0), (.86, .36), (.5, .62), (0, .7)], 10), **place, **IRON)
        m.add(band(.98, -.05, .08, .09, 10), **place, **GILT)

    strap = curve([(-.44, -.42, BACK + .28), (-.4, -.86, BACK + .2), (0, -1.12, BACK + .1), (.4, -.86, BACK + .2), (.44, -.42, BACK + .28)], 3)
    m.add(tube(strap, .06, 6), ('wine', 'crimson'), 'chest')
    plate = mirrored([(0, .26), (.26, .2), (.29, -.04), (0, -.36)])
    m.add(slab([(x * 1.15, z * 1.15) for x, z in plate], .06, .01), bone='chest', at=(0, -1.1, BACK + .05), **GILT)
    m.add(slab(plate, .1, .03), bone='chest', at=(0, -1.13, BACK + .05), **IRON)
    flame_emblem(m, (0, -1.18, BACK - .14), .36, ('orange', 'lava'), 'chest', glow=.9)
    bit = m.rig.head('head') + V((.14, -.4, -.36))
    m.both(tube(curve([bit, (.3, -1.2, BACK + .34), (.33, -.8, BACK + .42), (.12, -.46, BACK + .68)], 3), .02, 5), 'crimson',
           ['head', 'neck', 'chest'])


def horse_head(m):
    """Built around the origin, with the muzzle towards -y."""
    skull = curve([(0, .14, .02), (0, -.05, .02), (0, -.3, 0), (0, -.52, -.01), (0, -.64, -.03)], 2)
    m.add(tube(skull, taper(skull, .1, .185, .125, .12, .075), 10), COAL, 'head', gloss=.2)
    m.both(ball(.13, 8, 6), COAL, 'head', (.08, -.06, -.09), scale=(.8, 1.25, 1.1), gloss=.2)
    m.add(tube([(0, -.1, -.14), (0, -.32, -.19), (0, -.52, -.25), (0, -.57, -.26)], [.1, .075, .075, .04], 8), COAL, 'head')
    m.add(tube([(0, -.16, -.1), (0, -.36, -.12), (0, -.5, -.15)], [.07, .07, .03], 6), 'lava', 'head', glow=1)
    for y, long in ((-.58, .1), (-.5, .07), (-.42, .06)):
        m.both(spike((.07, y, -.08), (.07, y, -.1 - long), .024, 4), 'white', 'head')
        m.both(spike((.05, y + .05, -.2), (.055, y + .04, -.2 + long * .7), .02, 4), 'white', 'head')
    m.both(ball(.036, 6, 4), 'lava', 'head', (.068, -.605, .025), scale=(.8, 1.2, 1), glow=1)
    eye = [(-.075, -.02), (.01, -.035), (.07, .04)]
    m.both(slab(eye, .05, 0), ('ffb030', 'fff0a0'), 'head', (.155, -.16, .05), (0, 0, 72), glow=1)
    m.both(tube([(.11, -.27, .06), (.165, -.16, .1), (.17, -.04, .15)], [.015, .032, .012], 5), 'ink', 'head')

    face_plate = mirrored([(0, .12), (.13, .04), (.09, -.22), (.07, -.46), (0, -.54)])
    m.add(slab([(x * 1.25, z * 1.06) for x, z in face_plate], .04, .008), bone='head', at=(0, -.04, .172), rot=(-82, 0, 0), **GILT)
    m.add(slab(face_plate, .07, .02), bone='head', at=(0, -.04, .185), rot=(-82, 0, 0), **IRON)
    m.add(band(.122, -.025, .025, .02, 10), 'crimson', 'head', (0, -.38, -.005), (90, 0, 0))
    m.both(ball(.04, 6, 4), bone='head', at=(.125, -.38, -.06), **GILT)
    horn = curve([(.1, .02, .12), (.24, .1, .2), (.33, .02, .3), (.3, -.2, .38)], 3)
    m.both(tube(horn, taper(horn, .06, .06, .042, 0), 7), ('fur', 'bone'), 'head')
    m.both(tube([(.08, .1, .12), (.11, .2, .22), (.11, .3, .3)], [.04, .055, 0], 5, flat=.5), COAL, 'head')
