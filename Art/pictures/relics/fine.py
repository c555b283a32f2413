"""Run items of the second and third tier: what hunters, skalds and giants leave behind."""
from bench import *


@relic('T2001', size=.86)
def bear_pelt(r):
    half = [(0, -.5), (.14, -.46), (.3, -.62), (.42, -.56), (.34, -.3), (.36, 0), (.58, .12), (.6, .26), (.3, .28),
            (.16, .36)]
    r.put(slab(half + [(-x, z) for x, z in half[:0:-1]], .12, .04), ('pelt', 'a5764a'))
    r.put(slab([(x * .68, z * .72 - .03) for x, z in half + [(-x, z) for x, z in half[:0:-1]]], .16, .02),
          ('hide', '8a5a38'))
    r.put(ball(.22, 14, 9), ('8a5a38', 'b98552'), (0, -.1, .46), scale=(1.1, 1, .95))
    r.put(ball(.12, 12, 8), 'bone', (0, -.27, .4), scale=(1, 1, .8))
    r.put(ball(.045, 8, 6), 'ink', (0, -.38, .44))
    for side in (-1, 1):
        r.put(ball(.08, 10, 7), 'pelt', (side * .2, -.06, .64), scale=(1, .6, 1))
        r.put(ball(.03, 7, 5), 'ink', (side * .09, -.3, .52))
        for k in range(3):
            r.put(spike((side * (.3 + k * .05), -.07, -.58), (side * (.31 + k * .055), -.1, -.68), .025), 'bone')


@relic('T2002', turn=(0, 0, -14), size=.84)
def hunters_mark(r):
    for radius, color, out in ((.48, 'wood', 0), (.38, 'bone', .03), (.27, 'teal', .05), (.15, 'bone', .07),
                               (.06, 'teal', .09)):
        r.front([(0, -.1), (radius, -.1), (radius, out), (0, out)], color, sides=28)
    r.rod((.04, -.1, .02), (.5, -.6, .42), .025, 'wood')
    for k in range(3):
        r.put(slab([(0, 0), (.09, .02), (.2, .16), (.1, .14)], .02, 0), 'snow', (.38, -.48, .31), (k * 120, -10, 30))
    r.knobs(4, .43, 'steel', .04, (0, -.03, 0))


@relic('T2003', turn=(0, -18, 0), size=.86)
def blood_fang(r):
    bend = curve([(0, 0, .35), (.05, 0, .05), (.02, 0, -.3), (-.2, 0, -.68)], 6)
    r.put(tube(bend, taper(bend, .2, .22, .15, 0), 16), lambda p: mix('b3203a', 'white', (p.z + .62) * 2.2), gloss=.5)
    r.put(lathe([(.17, -.05), (.25, -.02), (.25, .1), (.16, .22), (0, .25)], 16), 'gold', (0, 0, .34))
    r.knobs(1, 0, 'red', .06, (0, -.24, .38))
    r.hoop(.09, .028, at=(0, 0, .64))
    r.put(lathe([(0, -.08), (.06, -.03), (.045, .04), (0, .12)], 10), ('b3203a', 'ff8a9a'), (-.24, -.02, -.82),
          gloss=.8)


@relic('T2004', turn=(0, 0, -16), size=.86)
def standing_stone(r):
    r.put(slab([(-.32, -.6), (.34, -.6), (.3, .1), (.22, .46), (.04, .66), (-.16, .56), (-.28, .2)], .32, .06), 'stone')
    for k, name in enumerate(('tiwaz', 'algiz', 'ansuz')):
        r.mark(name, (0, -.17, .3 - k * .34), 1.05)
    r.put(ball(.3, 12, 7), 'moss', (0, -.05, -.62), scale=(1.7, 1.1, .4))
    for x, lean in ((-.44, -20), (-.36, 6), (.4, 16), (.48, 34)):
        r.put(spike((x, -.2, -.6), (x + lean / 200, -.22, -.3), .035), 'leaf')


@relic('T2005', turn=(0, -8, -18), size=.84)
def rune_of_the_royal(r):
    r.put(slab([(-.36, -.5), (.36, -.5), (.42, .3), (0, .56), (-.42, .3)], .18, .05), 'gold')
    r.put(slab([(-.27, -.41), (.27, -.41), (.32, .25), (0, .43), (-.32, .25)], .2, .01), ('3a2263', 'violet'))
    r.put(slab([(-.22, -.02), (-.22, .2), (-.1, .08), (0, .26), (.1, .08), (.22, .2), (.22, -.02)], .05, .01), 'flame',
          (0, -.12, .02), glow=.7)
    r.mark('fehu', (0, -.12, -.22), 1.05, 'flame')
    r.knobs(1, 0, 'teal', .07, (0, -.12, .46))


@relic('T2006', turn=(12, -10, 0), size=.84)
def war_drum(r):
    r.put(lathe([(0, -.4), (.36, -.4), (.44, -.1), (.44, .1), (.38, .36), (0, .36)], 22), 'teal')
    for z in (-.38, .34):
        r.put(band(.36, z - .05, z + .05, .06, 22), 'leather')
    r.put(lathe([(.37, .36), (.3, .42), (0, .43)], 22), ('bone', 'white'))
    for i in range(12):
        a, b = 2 * pi * i / 12, 2 * pi * (i + .5) / 12
        for p, q in ((a, b), (b, a + 2 * pi / 12)):
            up = p == a
            r.rod((cos(p) * .45, sin(p) * .45, -.34 if up else .3), (cos(q) * .45, sin(q) * .45, .3 if up else -.34),
                  .016, 'bone', 5)
    for side in (-1, 1):
        r.rod((side * .04, -.1, .48), (side * .52, -.2, .86), .035)
        r.put(ball(.085, 10, 7), 'bone', (side * .04, -.1, .5))


@relic('T2007', turn=(0, 14, 0), size=.82)
def scar_tissue(r):
    r.put(slab([(-.34, -.44), (.1, -.5), (.4, -.3), (.44, .18), (.26, .46), (-.14, .5), (-.42, .28), (-.46, -.12)], .16,
               .06), ('c47a58', 'f2bf98'))
    r.put(tube(curve([(-.2, -.1, .34), (-.06, -.1, .1), (.04, -.1, -.1), (.2, -.1, -.34)], 5),
               taper(range(16), .01, .06, .06, .01), 7), ('8a3048', 'd86a72'))
    for k in range(6):
        t = k / 5
        r.put(box(.24, .04, .035, .01), 'ink', (-.17 + t * .34, -.12, .27 - t * .54), (0, 33, 0))


@relic('T2008', size=.86)
def wolf_tooth(r):
    r.cord([(-.1, 0, .2), (-.42, 0, .42), (-.3, 0, .8), (.3, 0, .8), (.42, 0, .42), (.1, 0, .2)], .028, 'leather')
    for x, z, size in ((0, 0, 1), (-.32, .16, .6), (.32, .16, .6)):
        bend = curve([(0, 0, .18), (.02, 0, -.1), (-.02, 0, -.34), (-.1, 0, -.56)], 5)
        r.put(tube(bend, taper(bend, .12, .14, .1, 0), 12), ('white', 'bone') if x else 'white', (x, 0, z),
              (0, x * -40, 0), size, gloss=.4)
        r.put(band(.11, .1, .22, .035, 12), 'steel', (x, 0, z), scale=size)
    for side in (-1, 1):
        r.put(ball(.065, 9, 7), 'blue', (side * .17, 0, .24))


@relic('T2009', turn=(0, 0, 0), size=.84)
def gamblers_coin(r):
    r.coin(.42, (-.08, .05, .12), (0, -12, -22), 'gebo')
    r.put(box(.36, .36, .36, .06), 'bone', (.26, -.2, -.38), (18, 10, 32))
    spin = Matrix.Rotation(radians(32), 3, 'Z') @ Matrix.Rotation(radians(10), 3,
                                                                  'Y') @ Matrix.Rotation(radians(18), 3, 'X')
    for x, y, z in ((-.09, -.185, .09), (.09, -.185, -.09), (0, -.185, 0), (.185, -.09, .09), (.185, .09, -.09),
                    (-.09, 0, .185), (.09, 0, .185), (-.185, 0, 0)):
        r.put(ball(.034, 8, 6), 'ink', V((.26, -.2, -.38)) + spin @ V((x, y, z)))


@relic('T2010', turn=(0, 8, -10), size=.88)
def skalds_harp(r):
    for side in (-1, 1):
        arm = curve([(side * .12, 0, -.55), (side * .4, 0, -.3), (side * .34, 0, .1), (side * .46, 0, .56)], 5)
        r.put(tube(arm, taper(arm, .12, .09, .065, .08), 10), 'wood')
        r.put(ball(.1, 10, 7), 'gold', (side * .46, 0, .6))
    r.put(ball(.3, 16, 9), 'hide', (0, 0, -.5), scale=(1.25, .55, .75))
    r.rod((-.46, 0, .46), (.46, 0, .46), .055, 'gold')
    r.front([(0, 0), (.11, 0), (.12, .03), (.09, .04)], 'ink', (0, -.15, -.5), 16)
    for x in (-.2, -.1, 0, .1, .2):
        r.rod((x, -.05, .46), (x * .55, -.17, -.42), .012, 'white', 5, glow=.4)


def round_shield(r, one, two, rim='steel', boss='gold'):
    r.front([(0, -.06), (.5, -.04), (.5, .02), (0, .1)], lambda p: one if (atan2(p.y, p.x) * 4 / pi) % 2 < 1 else two,
            sides=32)
    r.front([(.46, -.07), (.55, -.05), (.55, .05), (.46, .07), (.46, -.07)], rim, sides=32)
    r.front([(.18, .04), (.18, .12), (.1, .22), (0, .25)], boss, sides=16)


@relic('T2011', turn=(0, 0, -26), size=.86)
def thorned_shield(r):
    round_shield(r, '3f7a4a', 'c9b78a', 'wood', 'iron')
    for i in range(12):
        a = 2 * pi * i / 12
        r.put(spike((cos(a) * .5, -.03, sin(a) * .5), (cos(a + .14) * .74, -.12, sin(a + .14) * .74), .055), 'bone')
    r.put(spike((0, -.2, 0), (0, -.46, 0), .09, 8), 'bone')


@relic('T2012', turn=(42, 0, -24), size=.84)
def spare_sandals(r):
    for side in (-1, 1):
        x = side * .27
        sole = [(-.14, -.5), (.14, -.5), (.18, -.2), (.13, .05), (.2, .32), (.1, .52), (-.1, .52), (-.2, .32),
                (-.13, .05), (-.18, -.2)]
        for z, size, color in ((0, 1, 'hide'), (.05, .9, 'hide')):
            r.put(slab([(a * size, b * size) for a, b in sole], .05, .015), ('leather', 'c98a56') if z else 'leather',
                  (x, 0, z), (-90, 0, 0))
        for y, high in ((.28, .18), (-.1, .2), (-.36, .26)):
            r.cord([(x - .18, y, .02), (x - .12, y, high), (x + .12, y, high), (x + .18, y, .02)], .04,
                   'teal' if y > 0 else 'leather')
        r.put(ball(.05, 8, 6), 'gold', (x, .28, .22))


@relic('T2013', turn=(0, 14, 0), size=.86)
def storm_vial(r):
    r.flask([(0, -.5), (.26, -.48), (.36, -.3), (.36, .1), (.14, .3), (.13, .46)], 'blue', 'leather', .6)
    r.put(slab([(.06, .3), (-.16, -.04), (-.03, -.04), (-.1, -.34), (.16, .06), (.03, .06)], .05, .005), 'flame',
          (0, -.37, -.08), glow=1)
    for x, z in ((-.2, .14), (0, .2), (.2, .12)):
        r.put(ball(.1, 9, 6), 'snow', (x, -.27, z), scale=(1.2, .6, .8))


@relic('T2014', turn=(12, 0, 0), size=.82)
def salve_jar(r):
    r.put(lathe([(0, -.36), (.3, -.36), (.44, -.14), (.42, .1), (.34, .2), (.37, .26)], 22), ('1c7a74', '8fe0d0'),
          gloss=.5)
    r.put(lathe([(.35, .2), (.3, .34), (.1, .44), (.04, .56), (0, .57)], 18), ('white', 'fff6dc'))
    for turn in (0, 90):
        r.put(box(.1, .04, .34, .015), 'white', (0, -.43, -.06), (0, turn, 0))
    r.put(lathe([(0, -.04), (.34, -.03), (.36, .03), (.1, .07), (.07, .13), (0, .14)], 18), 'wood', (.5, -.1, -.26),
          (0, 62, 0), .8)


@relic('T3001', turn=(12, -8, 0), size=.88)
def giants_belt(r):
    r.put(tube([(cos(a) * .56, sin(a) * .42, .04 * cos(a * 2)) for a in [2 * pi * i / 36 for i in range(37)]], .15, 10, flat=.42), 'leather')
    r.put(box(.42, .1, .42, .05), 'gold', (0, -.46, .02))
    r.put(box(.26, .12, .26, .02), 'ink', (0, -.47, .02))
    r.mark('dagaz', (0, -.53, .02), .9)
    for side in (-1, 1):
        for k in (1, 2):
            a = -pi / 2 + side * (.3 + k * .36)
            r.put(ball(.055, 8, 6), 'steel', (cos(a) * .66, sin(a) * .52, .03))


@relic('T3002', turn=(0, 18, -12), size=.84)
def oath_ring(r):
    for k in range(3):
        angles = [radians(-62 + 304 * i / 60) for i in range(61)]
        r.put(tube([((.42 + .045 * cos(i / 60 * 44 + k * 2.1)) * cos(a), .045 * sin(i / 60 * 44 + k * 2.1),
                     (.42 + .045 * cos(i / 60 * 44 + k * 2.1)) * sin(a))
                    for i, a in enumerate(angles)], .052, 8), 'gold' if k else 'bronze')
    for angle, turn in ((-62, 20), (242, -20)):
        x, z = cos(radians(angle)) * .42, sin(radians(angle)) * .42
        r.put(ball(.125, 12, 8), 'gold', (x, 0, z), (0, turn, 0), (1, 1, 1.15))
        for side in (-1, 1):
            r.put(ball(.03, 7, 5), 'rune', (x + side * .05, -.11, z + .03), glow=1)


def tome(r, cover, pages='bone', wide=.38, high=.5, deep=.2):
    r.put(box(wide * 2 - .06, deep - .03, high * 2 - .08, .01), pages, (.02, 0, 0))
    for y in (-deep / 2, deep / 2):
        r.put(box(wide * 2, .05, high * 2, .02), cover, (0, y, 0))
    r.put(tube([(-wide, 0, -high), (-wide, 0, high)], deep / 2 + .015, 10), cover)
    for x in (-1, 1):
        for z in (-1, 1):
            r.put(box(.15, .07, .15, .02), 'gold', (x * (wide - .07), -deep / 2, z * (high - .07)))


@relic('T3003', turn=(0, -10, 24), size=.86)
def grave_ledger(r):
    tome(r, ('ink', '4a3f66'))
    r.skull((0, -.14, .06), .55)
    r.mark('gebo', (0, -.14, -.32), .55)
    r.put(box(.16, .3, .08, .02), 'steel', (.36, 0, 0))


@relic('T3004', turn=(0, 10, 0), size=.86)
def dawn_horn(r):
    bend = curve([(-.62, 0, -.1), (-.3, 0, -.34), (.12, 0, -.3), (.42, 0, 0), (.52, 0, .42)], 6)
    r.put(tube(bend, taper(bend, .03, .08, .13, .18, .24), 16), lambda p: mix('8a5a38', 'bone', (p.x + .6) * 1.1),
          gloss=.35)
    for k, wide in ((8, .02), (16, .03)):
        r.put(tube(bend[k:k + 2], taper(bend, .03, .08, .13, .18, .24)[k] + wide, 16), 'gold')
    r.put(lathe([(.2, -.06), (.28, -.04), (.3, .05), (.22, .05), (.2, 0)], 18), 'gold', (.53, 0, .46), (0, 12, 0))
    r.cord([(-.32, -.02, -.26), (-.3, 0, .2), (.1, 0, .34), (.36, 0, .1)], .022, 'blue')
    for i in range(9):
        r.put(slab([(-.03, .24), (.03, .24), (0, .42 if i % 2 else .36)], .03, .003), 'flame', (-.28, -.02, .42),
              (0, i * 40, 0), .8, glow=1)
    r.front([(0, 0), (.15, 0), (.12, .06), (0, .08)], ('gold', 'white'), (-.28, 0, .42), 18, glow=.8)


@relic('T3005', turn=(0, 12, -28), size=.84)
def sages_ring(r):
    r.hoop(.36, .085)
    r.hoop(.36, .03, ('flame', 'white'), (0, -.075, 0))
    r.front([(.25, -.02), (.25, .05), (.2, .08)], 'gold', (0, -.05, .42), 8)
    r.gem(.22, 'blue', (0, -.1, .42))
    for x in (-.24, .24):
        r.put(ball(.055, 8, 6), 'gold', (x, -.06, .32))


@relic('T3006', turn=(0, 38, 0), size=.9)
def ritual_knife(r):
    outline = [(-.1, 0), (.1, 0), (.17, .3), (.14, .62), (-.02, .98), (-.04, .66), (-.13, .3)]
    r.put(slab(outline, .07, .025), lambda p: mix('b3203a', 'snow', .3 + p.x * 4), gloss=.7)
    r.mark('kaunan', (.02, -.04, .32), .9, 'ff5a6a')
    r.hilt(-.02, .17, .32)
    r.gem(.06, 'red', (0, -.06, -.02))


@relic('T3007', turn=(0, 0, -16), size=.84)
def sparking_skull(r):
    r.skull(eyes='rune', glow=1)
    for x, z, turn, size in ((-.46, .34, 40, .8), (.46, .38, -38, .9), (.5, -.16, -100, .6), (-.5, -.1, 96, .62)):
        spark = [(0, .24), (.045, .045), (.16, 0), (.045, -.045), (0, -.24), (-.045, -.045), (-.16, 0), (-.045, .045)]
        r.put(slab(spark, .05, .004), 'rune', (x, -.1, z), (0, turn, 0), size, glow=1)


@relic('T3008', turn=(0, -30, 0), size=.88)
def headsmans_chain(r):
    r.put(slab([(-.46, .1), (-.36, -.2), (0, -.32), (.36, -.2), (.46, .1), (.1, .05), (.08, .22), (-.08, .22),
                (-.1, .05)], .09, .03),
          lambda p: mix('iron', 'snow', .35 - p.z * 2.2), (0, 0, -.34), gloss=.7)
    for k in range(5):
        link = [(.1 * cos(a), 0, .15 * sin(a)) for a in [2 * pi * i / 16 for i in range(17)]]
        r.put(tube(link, .036, 8), 'steel' if k % 2 else 'iron', (0, 0, -.02 + k * .2), (0, 0, 90 if k % 2 else 10))


@relic('T3009', turn=(0, 40, 0), size=.92)
def giant_bane(r):
    r.blade(1.15, .17, thick=.09, edge='e6f6ff')
    for k, name in enumerate(('ansuz', 'kaunan', 'raido')):
        r.mark(name, (0, -.06, .2 + k * .26), .75)
    r.hilt(0, .32, .36)


@relic('T3010', turn=(10, 0, 0), size=.86)
def red_chalice(r):
    r.put(lathe([(0, -.55), (.3, -.54), (.28, -.48), (.08, -.4), (.07, -.2), (.12, -.12), (.34, .04), (.38, .36),
                 (.34, .36), (.3, .1)], 22), 'gold')
    r.put(lathe([(.33, .3), (.1, .33), (0, .33)], 20), ('9a1838', 'e04a60'), gloss=.8)
    r.put(lathe([(.09, -.33), (.14, -.3), (.09, -.26)], 14), 'gold')
    for i in range(6):
        a = -pi / 2 + (i - 2.5) * .5
        r.put(ball(.06, 9, 7), 'red' if i % 2 else 'violet', (cos(a) * .36, sin(a) * .36, .14))
    r.put(lathe([(0, -.1), (.06, -.03), (.04, .05), (0, .12)], 10), ('9a1838', 'ff8a9a'), (.31, -.24, .16), gloss=.8)


@relic('T3011', turn=(0, -16, -12), size=.86)
def lodestone(r):
    r.hoop(.34, .13, ('3a4258', '7f8ca3'), arc=(180, 360))
    for side in (-1, 1):
        r.put(tube([(side * .34, 0, 0), (side * .34, 0, .3)], .13, 12), ('3a4258', '7f8ca3'))
        r.put(tube([(side * .34, 0, .3), (side * .34, 0, .46)], .135, 12), 'rune', glow=.5)
    for x, z, turn in ((-.3, .68, 12), (-.08, .6, 60), (.14, .66, -48), (.36, .7, -6)):
        r.put(tube([(0, 0, -.14), (0, 0, .14)], .022, 6), 'steel', (x, -.06, z), (0, turn, 0))
        r.put(ball(.045, 7, 5), 'steel', V((x, -.06, z)) + V((sin(radians(turn)), 0, cos(radians(turn)))) * .14)


@relic('T3012', turn=(0, 16, -12), size=.88)
def spiked_mirror(r):
    r.hoop(.38, .06, 'iron')
    r.front([(0, -.02), (.36, -.02), (.36, .02), (0, .03)], lambda p: mix('3f8fd8', 'white', .35 + p.x * 1.1 - p.y),
            sides=28, gloss=.5)
    for i in range(10):
        a = pi / 2 + 2 * pi * (i + .5) / 10
        r.put(spike((cos(a) * .4, 0, sin(a) * .4), (cos(a) * .64, 0, sin(a) * .64), .06, 6), 'steel')
    r.rod((0, 0, -.42), (0, 0, -.92), .05, 'leather')
    r.grip(-.9, -.46, .05)
    r.put(ball(.08, 10, 7), 'iron', (0, 0, -.95))


@relic('T2015', turn=(18, 0, 0), size=.86)
def offering_bowl(r):
    r.put(lathe([(0, 0), (.28, 0), (.26, .05), (.12, .12), (.4, .24), (.58, .5), (.62, .54), (.54, .54), (0, .4)], 24), 'bronze')
    r.put(band(.58, .47, .55, .04, 24), 'gold')
    for x, high in ((-.2, .42), (.02, .72), (.22, .5)):
        flame = curve([(x, 0, .45), (x - .04, 0, .45 + high * .4), (x + .05, 0, .45 + high)], 5)
        r.put(tube(flame, taper(flame, .12, .17, .08, 0), 10), ('blue', 'rune'), glow=.8)


@relic('T2016', turn=(0, 10, -24), size=.9)
def bronze_lur(r):
    pipe = curve([(-.5, 0, -.6), (-.1, .1, -.62), (.3, .1, -.35), (.1, .1, -.02), (-.12, .1, .25), (.05, -.1, .5)], 6)
    r.put(tube(pipe, taper(pipe, .035, .055, .08, .12), 12), 'bronze')
    r.front([(.1, 0), (.32, .02), (.34, .05), (.12, .06), (.1, .02)], 'gold', (.05, -.16, .5))
    r.front([(0, .05), (.11, .05)], 'black', (.05, -.18, .5))
    r.knobs(8, .23, 'bronze', .045, (.05, -.22, .5))
    r.put(ball(.06, 9, 6), 'gold', (-.5, 0, -.6))


@relic('T2017', turn=(0, 30, 0), size=.9)
def mail_breaker(r):
    r.rod((0, 0, -.7), (0, 0, .55), .05, 'wood')
    r.grip(-.66, -.3, .05)
    r.put(box(.3, .2, .22, .03), 'iron', (.1, 0, .42))
    beak = curve([(-.04, 0, .42), (-.34, 0, .4), (-.66, 0, .2)], 5)
    r.put(tube(beak, taper(beak, .13, .09, 0), 4), ('steel', 'snow'), gloss=.8)
    r.put(box(.07, .24, .27, .02), 'gold', (0, 0, .42))
    r.put(spike((0, 0, .52), (0, 0, .8), .06, 4), 'steel')


@relic('T2018', turn=(0, -10, -12), size=.86)
def bitten_shield(r):
    angles = [radians(a) for a in range(85, 366, 14)]
    bite = [(.42, .06), (.44, .17), (.3, .14), (.33, .28), (.18, .27), (.23, .41), (.07, .42)]
    r.put(slab([(.58 * cos(a), .58 * sin(a)) for a in angles] + bite, .1, .015), 'red')
    r.hoop(.57, .05, 'iron', (0, -.03, 0), arc=(85, 365))
    for x in (-.3, -.1):
        r.put(box(.015, .11, .9, 0), 'ink', (x, 0, 0))
    r.put(ball(.16, 14, 8), 'steel', (0, -.05, 0), scale=(1, .7, 1))
    for x, z in ((.5, .4), (.36, .56)):
        r.put(slab([(0, 0), (.1, .02), (.04, .11)], .06, .01), 'wood', (x, 0, z))


@relic('T3013', turn=(14, 0, 0), size=.86)
def last_torc(r):
    for strand in (0, pi):
        twist = [(radians(-58 + 296 * i / 90), strand + i * .5) for i in range(91)]
        r.put(tube([((.5 + .04 * cos(t)) * cos(a), .04 * sin(t), (.5 + .04 * cos(t)) * sin(a)) for a, t in twist], .045, 8), 'gold')
    for side in (-1, 1):
        r.skull((side * .24, -.05, -.42), .5, 'bone', 'chili', 1)


@relic('T3014', turn=(0, 16, -14), size=.86)
def dragon_scale(r):
    half = [(0, -.62), (.26, -.34), (.44, .05), (.42, .36), (.24, .52), (0, .44)]
    outline = half + [(-x, z) for x, z in half[-2:0:-1]]
    r.put(slab(outline, .08, .03), 'gold')
    r.put(slab([(x * .86, z * .86) for x, z in outline], .18, .06), lambda p: mix('134f5c', '6fe0b0', p.z + .5), gloss=.9)
    r.put(slab([(0, -.46), (.06, .1), (0, .36), (-.06, .1)], .26, .02), ('teal', 'rune'), glow=.4)
    for x, z, turn in ((-.6, -.25, 50), (.62, -.2, -50)):
        r.put(slab([(x * .26, z * .26) for x, z in outline], .05, .015), 'teal', (x, 0, z), (0, turn, 0))
