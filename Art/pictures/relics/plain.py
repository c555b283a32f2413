"""Run items of the first tier: what a farm, a market and a roadside give."""
from bench import *


@relic('T1001', turn=(0, 12, 0))
def healing_herb(r):
    r.cord([(0, 0, -.6), (.03, 0, -.2), (0, 0, .2), (.05, 0, .55)], .035, 'leaf')
    for z, turn, size in ((-.3, 62, .42), (-.22, -60, .42), (0, 55, .46), (.08, -52, .46), (.3, 35, .4), (.35, -32, .4),
                          (.5, 2, .36)):
        r.leaf((0, -.02, z), turn, size)
    for x, z in ((.1, -.1), (-.12, .2), (.12, .42)):
        r.put(ball(.06, 9, 6), ('gold', 'white'), (x, -.09, z), gloss=.5)
    r.put(band(.06, -.05, .05, .03, 10), 'teal', (0, 0, -.45))


@relic('T1002', turn=(0, 32, 0), size=.84)
def whetstone(r):
    r.put(box(.42, .24, 1.0, .05), ('slate', 'c4bdd0'))
    r.put(box(.43, .25, .3, .03), 'leather', (0, 0, -.36))
    for z in (-.46, -.26):
        r.put(box(.45, .27, .03, .01), 'gold', (0, 0, z))
    for x, z, long in ((-.1, .18, .5), (.02, .2, .42), (.12, .1, .3)):
        r.put(box(.025, .02, long, 0), 'white', (x, -.125, z), (0, 9, 0))
    for x, z, s in ((.36, .5, 1), (.5, .28, .6), (.3, .72, .5)):
        r.put(slab([(0, .14), (.03, .03), (.14, 0), (.03, -.03), (0, -.14), (-.03, -.03), (-.14, 0), (-.03, .03)], .03,
                   0),
              'flame', (x, -.1, z), scale=s, glow=1)


@relic('T1003', turn=(0, -14, -18))
def rune_chip(r):
    r.put(slab([(-.38, -.42), (.1, -.5), (.42, -.2), (.36, .3), (.12, .5), (-.1, .34), (-.34, .42), (-.44, 0)], .24,
               .05), 'stone')
    r.mark('fehu', (-.02, -.125, -.02), 2.5)
    r.put(slab([(0, 0), (.16, .05), (.1, .2), (-.04, .14)], .12, .02), 'stone', (.42, -.02, .42), (0, 20, 0))


@relic('T1004', size=.82)
def leather_vest(r):
    half = [(0, -.5), (.34, -.5), (.36, -.1), (.3, .12), (.42, .28), (.4, .48), (.2, .54), (.12, .34), (0, .2)]
    r.put(slab(half + [(-x, z) for x, z in half[-2:0:-1]], .3, .05), 'hide')
    r.put(box(.05, .32, .68, .01), 'leather', (0, 0, -.15))
    for z in (-.36, -.2, -.04, .1):
        r.put(box(.24, .34, .035, .01), 'bone', (0, 0, z), (0, 12, 0))
    r.put(box(.74, .34, .1, .02), 'leather', (0, 0, -.42))
    r.put(box(.15, .38, .14, .02), 'gold', (0, 0, -.42))
    for x in (-.3, .3):
        r.put(box(.2, .34, .1, .03), 'steel', (x, 0, .47), (0, x * 40, 0))


@relic('T1005', turn=(14, -16, 0), size=.84)
def oat_bread(r):
    r.put(ball(.5, 22, 12), lambda p: mix('a05a22', 'f0bd74', p.z * 1.8 + .35), scale=(1.25, .8, .72), gloss=.3)
    for x in (-.34, 0, .34):
        r.put(tube(curve([(x - .1, -.3, .12), (x, -.28, .27), (x + .12, -.1, .36)], 4),
                   taper(range(9), 0, .055, .055, 0), 7), ('bone', 'white'))
    for i in range(16):
        r.put(ball(.03, 6, 4), 'bone', (cos(i * 2.4) * .045 * i - .05, -.33 + .012 * i, .05 + .15 * sin(i * 1.7) * .9),
              (0, i * 40, 0), (1.6, .7, .8))


@relic('T1006', size=.82)
def bog_moss(r):
    r.put(ball(.5, 14, 8), 'stone', (0, 0, -.18), scale=(1.05, .7, .55))
    dice = random.Random(4)
    for i in range(26):
        a, out = i * 2.4, .09 * sqrt(i)
        r.put(ball(dice.uniform(.11, .17), 8, 6), 'moss',
              (cos(a) * out * 1.05, sin(a) * out * .7 - .05, .22 - out * out * .9), scale=(1, 1, .85))
    for x, z, lean in ((-.14, .3, -14), (.05, .36, 4), (.22, .26, 18)):
        r.put(tube([(0, 0, 0), (0, 0, .26)], .014, 5), 'leaf', (x, -.1, z), (0, lean, 0))
        r.put(ball(.05, 8, 6), ('gold', 'white'), (x + sin(radians(lean)) * .27, -.1, z + .27), gloss=.4)


@relic('T1007', turn=(0, 0, -22), size=.84)
def quick_boots(r):
    for side, y in ((-1, .14), (1, -.14)):
        x = side * .08
        r.put(tube([(x, y, .45), (x, y, .1), (x, y, -.12)], [.2, .17, .19], 14), 'leather')
        r.put(tube([(x + .06, y, -.16), (x - .16, y, -.17), (x - .38, y, -.2)], [.18, .17, .1], 12, flat=.8), 'hide')
        r.put(lathe([(.18, -.06), (.26, -.03), (.27, .06), (.2, .1)], 14), 'pale', (x, y, .45))
        r.put(box(.62, .3, .06, .02), 'ink', (x - .14, y, -.32))
        r.put(band(.175, -.03, .03, .035), 'gold', (x, y, .14))
        for k in range(3):
            r.leaf((x + .13, y - .12, .08 - k * .07), 58 + k * 22, .42 - k * .07, ('ice', 'snow'))


@relic('T1008', turn=(0, 24, 0), size=.86)
def hares_foot(r):
    r.put(tube(curve([(0, 0, .3), (0, 0, 0), (-.03, -.02, -.3), (-.08, -.04, -.5)], 4),
               taper(range(13), .15, .17, .2, .13), 14), ('white', 'fur'))
    for x in (-.16, -.02, .1):
        r.put(ball(.1, 10, 7), 'white', (x - .04, -.1, -.53), scale=(1, 1, 1.1))
    r.put(lathe([(.15, 0), (.2, .02), (.2, .1), (.13, .18), (0, .2)], 16), 'gold', (0, 0, .28))
    r.hoop(.1, .028, at=(0, 0, .58))
    r.cord([(0, 0, .66), (-.14, 0, .74), (-.08, 0, .86), (.1, 0, .84), (.06, 0, .7)], .02)
    r.gem(.06, 'teal', (0, -.19, .34))


def feather(r, low, high, glow=0, bend=.14):
    """A big curved feather, split here and there."""
    spine = curve([(-.06, 0, -.75), (0, 0, -.35), (bend * .6, 0, .2), (bend * 1.6, 0, .78)], 8)
    wide = taper(range(len(spine)), 0, .02, .26, .27, .2, 0)
    for side in (-1, 1):
        for k in range(4, len(spine) - 1):
            w = wide[k] * side * (1 if side > 0 else .8)
            notch = .5 if k in (11, 17) else 1
            p, q = spine[k], spine[k + 1]
            r.put(slab([(p.x, p.z), (p.x + w * notch, p.z + .1), (q.x + w * notch, q.z + .1), (q.x, q.z)], .035, .004),
                  lambda v: mix(low, high, (v.z + .6) / 1.3), glow=glow)
    r.put(tube(spine, taper(range(len(spine)), .028, .024, .014, .004), 6), ('white', 'bone'))


@relic('T1009', turn=(0, 26, 0), size=.88)
def raven_feather(r):
    feather(r, '2a2a48', '6f86c8')


@relic('T1010', turn=(0, -14, 0), size=.82)
def sinew_string(r):
    for i in range(7):
        r.hoop(.34 + .025 * (i % 3), .035, ('c9ac7c', 'white'), (.012 * i, -.06 + .03 * i, .01 * (i % 2)))
    r.cord([(.3, -.08, -.2), (.42, -.08, -.42), (.3, -.06, -.6), (.5, -.05, -.68)], .03, ('c9ac7c', 'white'))
    for x, z in ((0, .36), (0, -.36)):
        r.put(lathe([(.09, -.1), (.115, 0), (.09, .1)], 12), 'teal', (x, 0, z), (0, 90, 0))
    r.put(box(.09, .09, .28, .03), 'bone', (.5, -.05, -.7), (0, 70, 0))


@relic('T1011', turn=(0, 42, 0), size=.9)
def long_haft(r):
    r.put(tube(curve([(0, 0, -.95), (.02, 0, 0), (0, 0, .95)], 6), .07, 12), 'wood')
    for z in (-.95, .95):
        r.put(lathe([(.0, -.1), (.09, -.09), (.1, .09), (0, .1)], 12), 'steel', (0, 0, z))
    for z in (-.62, .62):
        r.put(band(.068, -.03, .03, .03, 12), 'gold', (0, 0, z))
    r.grip(-.34, .3, .07, rings=9)
    r.cord([(.06, -.06, -.36), (.26, -.08, -.5), (.2, -.08, -.72)], .022)


@relic('T1012', size=.84)
def bramble_cloak(r):
    def cloth(u, t):
        return u * (.18
                    + .4 * t ** .8), .1 - .16 * cos(u * 1.3) + .045 * cos(u * 11) * t, .5 - 1.05 * t + .06 * (1 - u * u)
    r.put(sheet(15, 10, cloth, .05), lambda p: mix('173d2b', '4f8f3c', p.z + .6))
    r.put(lathe([(.17, -.08), (.27, -.03), (.25, .07), (.15, .1)], 16), 'moss', (0, .02, .5))
    for points in ([(-.2, -.16, .42), (-.3, -.16, .05), (-.1, -.17, -.2), (-.34, -.15, -.46)],
                   [(.16, -.18, .4), (.1, -.2, .1), (.34, -.16, -.14), (.2, -.18, -.5)]):
        vine = curve(points, 5)
        r.put(tube(vine, .028, 7), 'wood')
        for k in range(1, len(vine) - 1, 2):
            side = 1 if k % 4 == 1 else -1
            r.put(spike(vine[k], vine[k] + V((.11 * side, -.06, .06)), .03), 'bone')
    r.gem(.08, 'leaf', (0, -.26, .47))


@relic('T1013', size=.84)
def coin_purse(r):
    r.put(lathe([(0, -.45), (.3, -.42), (.42, -.2), (.36, .08), (.14, .26), (.17, .36), (.25, .46)], 20), 'hide')
    r.put(band(.13, .2, .3, .05, 16), 'gold')
    r.cord([(.16, -.06, .25), (.3, -.14, .16), (.34, -.18, -.02)], .025)
    r.mark('fehu', (0, -.42, -.14), 1.35, 'gold')
    for x, y, z, turn in ((-.42, -.3, -.36, 24), (.42, -.32, -.34, -18), (.2, -.46, -.42, 4)):
        r.coin(.15, (x, y, z), (-20, 0, turn), None)


@relic('T1014', turn=(0, 10, -14), size=.84)
def saga_page(r):
    def page(u, t):
        return u * .38, .07 * sin(t * 5) + .05 * u * u, .5 - t + .02 * cos(u * 9) * (t > .95)
    r.put(sheet(9, 14, page, .03), lambda p: mix('d9bd86', 'white', .6 - abs(p.x) * 1.3))
    r.put(tube([(-.42, .04, .52), (.42, .04, .52)], .055, 10), 'paper')
    for row in range(5):
        for k, name in enumerate(('ansuz', 'raido', 'tiwaz', 'fehu')):
            if row or k < 2:
                r.mark(name if (row + k) % 2 else 'kaunan',
                       (-.22 + k * .15, -.03 + .07 * sin((.15 + row * .16) * 5), .34 - row * .17), .42, '5a3a1e',
                       wide=.05)
    r.front([(0, 0), (.1, 0), (.1, .05), (0, .07)], 'teal', (.26, -.08, -.42), 12)


@relic('T1015', turn=(0, -10, 0), size=.86)
def iron_hook(r):
    bend = curve([(.1, 0, .42), (.1, 0, .05), (.04, 0, -.28), (-.2, 0, -.42), (-.4, 0, -.24), (-.38, 0, .04)], 5)
    r.put(tube(bend, taper(bend, .06, .075, .085, .08, .06, 0), 10), 'iron')
    r.put(spike((-.38, 0, -.1), (-.2, 0, -.1), .05), 'iron')
    r.hoop(.11, .045, 'iron', (.1, 0, .52))
    for i in range(4):
        r.put(tube(curve([(.1, 0, .52), (.1 + .1 * cos(i * 1.6), .05 * sin(i * 1.6), .66), (.1 - .03 * i, 0, .9)], 4),
                   .035, 7), 'cord')
    r.put(band(.06, -.05, .05, .04, 12), 'gold', (.1, 0, .3))


@relic('T1016', turn=(0, 16, 0), size=.86)
def ember_shard(r):
    for x, z, lean, size in ((0, 0, 0, 1), (-.24, -.22, -24, .62), (.22, -.24, 22, .56), (.08, -.34, 48, .36)):
        r.put(lathe([(0, -.4), (.17, -.26), (.2, .2), (0, .68)], 6), lambda p: mix('7d1024', 'flame', p.z * 1.25 + .42),
              (x, 0, z), (0, lean, 0), size, gloss=.7, glow=lambda p: .35 + p.z * .8)
    r.put(ball(.3, 10, 6), 'black', (0, .02, -.42), scale=(1.2, .8, .45))


@relic('T1017', turn=(0, -12, -16), size=.82)
def market_token(r):
    r.front([(0, -.06), (.44, -.06), (.46, 0), (.44, .06), (0, .06)], 'wood', sides=8)
    r.front([(.36, .05), (.42, .08), (.46, .05)], 'gold', sides=8)
    r.mark('raido', (0, -.07, -.03), 1.9, 'gold')
    r.hoop(.07, .025, at=(0, -.02, .5))
    r.cord([(0, 0, .56), (-.2, 0, .68), (0, 0, .84), (.2, 0, .7), (.02, 0, .56)], .022)


@relic('T1018', size=.84)
def herb_pouch(r):
    for turn, size in ((-46, .5), (-22, .6), (4, .66), (28, .58), (50, .46)):
        r.leaf((turn / 300, .02, .2), turn, size)
    r.put(lathe([(0, -.48), (.3, -.45), (.4, -.22), (.34, .04), (.17, .2), (.2, .28), (.27, .34)], 18),
          ('3a4a2c', '93a86a'))
    r.put(band(.16, .15, .23, .05, 16), 'leather')
    r.leaf((0, -.42, -.36), 0, .36, 'bone', 8)
    for x, z in ((-.16, .5), (.22, .46)):
        r.put(ball(.055, 8, 6), 'violet', (x, -.08, z), gloss=.6)


@relic('T1019', turn=(0, 14, 0), size=.86)
def prayer_beads(r):
    for i in range(15):
        a = 2 * pi * (i + .5) / 15 - pi / 2
        r.put(ball(.085, 12, 8), 'bone' if i % 5 == 2 else 'ember', (cos(a) * .38, 0, .2 + sin(a) * .4), gloss=.7)
    r.rod((0, 0, -.18), (0, 0, -.36), .025, 'cord')
    r.front([(0, .05), (.17, .05), (.2, .02), (.2, 0)], 'gold', (0, -.02, -.5))
    r.gem(.11, 'rune', (0, -.07, -.5))


@relic('T1020', turn=(0, -20, 0), size=.86)
def whispering_shell(r):
    coil = [(cos(i * .36) * (.02 + i * .0105), -.2 + i * .005, sin(i * .36) * (.02 + i * .0105)) for i in range(38)]
    r.put(tube(coil, taper(coil, .03, .09, .15, .25), 12), lambda p: mix('c9788a', 'white', .5 + p.z * .9), gloss=.7)
    for radius in (.66, .8):
        r.hoop(radius, .022, 'rune', (0, -.1, 0), arc=(62, 122), glow=1)


@relic('T1021', turn=(0, 42, 0), size=.9)
def bodkin(r):
    r.put(lathe([(.05, -.1), (.13, .08), (0, .8)], 4, .5), ('iron', 'snow'), gloss=.8)
    r.rod((0, 0, -.6), (0, 0, -.05), .05, 'wood')
    r.grip(-.3, -.08, .055, 'cord', rings=4)
    for x, z in ((0, .34), (-.24, .27), (.24, .27)):
        r.hoop(.14, .03, 'gold', (x, 0, z), (55, 0, 0))


@relic('T1022', turn=(22, 0, 0), size=.84)
def war_paint(r):
    r.put(lathe([(0, 0), (.3, 0), (.5, .2), (.52, .4), (.44, .52), (.48, .58), (.4, .58), (0, .5)], 20), 'hide')
    r.put(lathe([(.42, .56), (.25, .6), (0, .62)], 20), ('blue', 'ice'), gloss=.8, glow=.15)
    for x, long in ((-.17, .26), (0, .36), (.17, .22)):
        r.put(tube(curve([(x, -.45, .58), (x, -.51, .44), (x, -.5, .58 - long)], 4), .045, 7), ('blue', 'ice'), gloss=.8)
    r.rod((.05, 0, .55), (.5, .1, 1.15), .045, 'bone')


@relic('T1023', turn=(0, -12, 0), size=.86)
def swift_laces(r):
    for side in (-1, 1):
        r.cord([(0, 0, .1), (side * .3, -.03, .4), (side * .56, 0, .3), (side * .42, .03, .06), (0, 0, .1)], .05, 'red')
        r.cord([(0, 0, .1), (side * .14, -.03, -.15), (side * .3, 0, -.36)], .05, 'red')
        r.put(ball(.075, 10, 7), 'gold', (side * .3, 0, -.36))
        r.leaf((side * .31, -.02, -.38), 180 - side * 28, .36, 'ice')
    r.put(ball(.11, 12, 8), 'gold', (0, -.04, .1))
