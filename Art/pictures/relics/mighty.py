"""Run items of the fourth tier and the cursed ones: gifts of gods, and what they should not have made."""
from bench import *
from plain import feather


@relic('T4001', turn=(0, 6, 0), size=.82)
def apple_of_youth(r):
    outline = [(p.x, p.z) for p in curve([(0, 0, -.37), (.14, 0, -.42), (.28, 0, -.38), (.42, 0, -.16), (.47, 0, .1),
                                          (.4, 0, .32), (.24, 0, .4), (.1, 0, .35), (0, 0, .25)], 3)]
    r.put(lathe([(max(0, x), z) for x, z in outline], 26),
          lambda p: mix(mix('brass', 'gold', (p.z + .5) * 1.3), 'white', (p.z - .1) * .9), gloss=.75)
    r.put(tube(curve([(0, 0, .28), (.02, 0, .45), (.1, 0, .6)], 3), taper(range(7), .03, .026, .045), 7), 'wood')
    r.leaf((.05, -.02, .44), 62, .42)
    r.mark('ansuz', (0, -.46, -.02), 1.25, 'white')


@relic('T4002', size=.86)
def undying_ember(r):
    r.put(lathe([(0, -.55), (.26, -.53), (.1, -.42), (.12, -.34), (.36, -.16), (.42, .04), (.36, .05), (.3, -.08)], 20),
          'bronze')
    for i in range(9):
        a, out = i * 2.4, .09 * sqrt(i)
        r.put(ball(.13, 8, 6), 'ember' if i % 2 else 'black', (cos(a) * out, sin(a) * out, .02), (i * 40, i * 25, 0),
              glow=.6 * (i % 2))
    flame(r, (0, 0, .04), .78, None, 6, ('white', 'ff7a1f'), 3)
    r.knobs(1, 0, 'ember', .05, (0, -.38, -.08))


@relic('T4003', turn=(0, 30, 0), size=.9)
def healers_wrath(r):
    r.rod((0, 0, -.95), (0, 0, .3), .05)
    r.grip(-.5, -.1, .05, 'teal')
    for side in (-1, 1):
        arm = curve([(0, 0, .2), (side * .3, 0, .34), (side * .3, 0, .7), (side * .08, 0, .92)], 5)
        r.put(tube(arm, taper(arm, .05, .05, .035, 0), 8), 'wood')
        r.leaf((side * .24, -.02, .28), side * 100, .26)
    r.put(lathe([(0, -.24), (.15, -.06), (.13, .12), (0, .3)], 8), lambda p: mix('1f8a4a', 'd8ffb0', p.z * 1.6 + .5),
          (0, 0, .56), gloss=.8, glow=.55)
    for turn in (0, 90):
        r.put(box(.07, .03, .24, .01), 'white', (0, -.16, .56), (0, turn, 0), glow=1)


@relic('T4004', turn=(8, 0, 0), size=.84)
def battle_mead(r):
    r.put(lathe([(0, -.46), (.36, -.46), (.33, -.1), (.35, .32), (.31, .32), (.3, .2)], 14, .5), 'wood')
    for z in (-.36, .2):
        r.put(band(.325, z - .05, z + .05, .04, 22), 'gold')
    r.hoop(.22, .055, 'wood', (.42, 0, -.06), arc=(-100, 100))
    for x, y, z, size in ((0, 0, .36, .22), (-.2, -.1, .36, .15), (.18, -.12, .37, .16), (.05, -.22, .33, .13),
                          (-.1, -.27, .28, .11), (-.18, .12, .4, .14), (.2, .1, .38, .12)):
        r.put(ball(size, 11, 8), 'white', (x, y, z))
    r.put(lathe([(.06, -.2), (.07, .0), (.09, .12)], 8), 'white', (-.1, -.33, .16))
    for side in (-1, 1):
        r.put(box(.05, .04, .4, .01), 'steel', (0, -.36, -.1), (0, side * 42, 0))
        r.put(slab([(-.02, .08), (.13, .06), (.16, .22), (-.02, .2)], .05, .01), 'steel', (0, -.37, -.1),
              (0, side * 42, 0), (side, 1, 1))


@relic('T4005', size=.88)
def all_seeing_eye(r):
    lid = [(-.62, 0), (-.3, .26), (0, .34), (.3, .26), (.62, 0), (.3, -.26), (0, -.34), (-.3, -.26)]
    r.put(slab(lid, .14, .03), 'gold')
    r.put(slab([(x * .8, z * .78) for x, z in lid], .18, .02), 'white')
    r.front([(0, 0), (.22, 0), (.2, .06), (0, .1)], lambda p: mix('navy', 'rune', sqrt(p.x ** 2 + p.y ** 2) * 4.5),
            (0, -.08, 0), 24, glow=.5)
    r.front([(0, 0), (.09, 0), (.07, .03), (0, .04)], 'ink', (0, -.18, 0), 16)
    r.put(ball(.04, 8, 6), 'white', (-.07, -.22, .08), glow=1)
    for i in range(7):
        a = pi * (i + .5) / 7
        r.put(spike((cos(a) * .5, 0, .06 + sin(a) * .28), (cos(a) * .76, 0, .06 + sin(a) * .6), .05, 6), 'gold')
    r.put(lathe([(0, -.18), (.07, -.08), (.05, .04), (0, .16)], 10), 'ice', (0, -.05, -.56))


@relic('T4006', turn=(0, 0, -18), size=.86)
def dripping_ring(r):
    r.hoop(.36, .09, at=(0, 0, .16))
    for i in range(8):
        a = 2 * pi * i / 8
        r.put(ball(.05, 8, 6), ('flame', 'white'), (cos(a) * .36, -.085, .16 + sin(a) * .36), scale=(1, .5, 1))
    r.put(lathe([(.1, .16), (.06, 0), (.03, -.1)], 10), 'gold', (0, 0, -.32))
    for x, z, size in ((0, -.58, .12), (-.26, -.5, .085), (.24, -.44, .07)):
        r.hoop(size, size * .34, at=(x, -.06, z), steps=20)


@relic('T4007', turn=(0, -24, 0), size=.88)
def horn_shard(r):
    bend = curve([(.1, 0, -.45), (.16, 0, -.1), (.06, 0, .3), (-.22, 0, .68)], 6)
    r.put(tube(bend, taper(bend, .26, .24, .17, 0), 14, lambda a, t: 1 + .14 * sin(a * 3 + 1) * (t < .06)),
          lambda p: mix('6a4a8a', 'white', p.z * .9 + .45), gloss=.5)
    r.put(tube(bend[5:8], .262, 16), 'gold')
    r.put(tube(bend[11:13], .215, 16), 'gold')
    for k in range(7):
        a = k * .9
        r.put(spike((.1 + cos(a) * .17, sin(a) * .17, -.44), (.1 + cos(a) * .24, sin(a) * .2, -.62 - .08 * (k % 3)),
                    .06, 4), 'bone')
    r.mark('raido', (.14, -.29, -.02), .9)


@relic('T4008', size=.88)
def split_arrowhead(r):
    for side in (-1, 1):
        outline = [(0, -.28), (.03, .1), (-.02, .3), (.06, .72), (.42, -.12), (.16, -.06), (.14, -.5), (.04, -.56)]
        r.put(slab(outline, .11, .035), lambda p: mix('iron', 'e6f6ff', .2 + p.x * 2.2), (side * .06, 0, 0),
              (0, side * 12, 0), (side, 1, 1), gloss=.7)
        r.put(band(.03, -.02, .02, .03, 8), 'gold', (side * .2, 0, -.4), (0, side * 12, 0))
    for z, turn in ((.36, 10), (.06, -12), (-.2, 8)):
        r.put(slab([(0, .17), (.04, 0), (0, -.17), (-.04, 0)], .03, 0), 'rune', (0, -.03, z), (0, turn, 0), glow=1)


@relic('T4009', turn=(0, 26, 0), size=.9)
def feather_of_return(r):
    feather(r, 'ff9a2a', 'fff0a0', .45, .2)
    r.hoop(.09, .03, at=(-.05, -.02, -.5))
    r.knobs(1, 0, 'teal', .05, (-.05, -.1, -.42))


@relic('T4010', turn=(0, 36, 0), size=.92)
def oath_of_one_blade(r):
    r.blade(1.1, .12)
    r.hilt(0, .26, .3)
    wound = [(.17 * cos(i * .6), .1 * sin(i * .6), .1 + i * .028) for i in range(24)]
    r.put(tube(wound, .045, 6, flat=.5), lambda p: mix('7a4bc2', 'd7b0ff', .5 + p.y * 4))
    r.put(slab([(0, 0), (.34, .08), (.28, -.06), (.38, -.16), (.02, -.14)], .03, .005), 'violet', (.14, -.08, .72))
    r.front([(0, 0), (.1, 0), (.09, .04), (0, .05)], 'gold', (0, -.09, .42), 12)


def scabbard(r, top=.1, high=.95):
    r.put(slab([(-.15, 0), (.15, 0), (.12, -high), (0, -high - .14), (-.12, -high)], .13, .04), ('1f5a3a', '5fae6a'),
          (0, 0, top))
    for z, wide in ((0, .17), (-.4, .16), (-high + .06, .14)):
        r.put(box(wide * 2, .17, .1, .03), 'gold', (0, 0, top + z))


@relic('T4023', turn=(0, 34, 0), size=.92)
def sheath_of_freyr(r):
    scabbard(r, .62, 1.2)
    for z, turn in ((.4, 30), (.3, -30), (-.04, 30), (-.14, -30)):
        r.leaf((0, -.08, z), turn, .2, 'gold')
    r.cord([(.12, -.02, .58), (.42, 0, .5), (.46, 0, .1), (.14, -.02, .18)], .035, 'leather')


@relic('T4024', turn=(0, 36, 0), size=.94)
def sword_of_freyr(r):
    r.blade(1.2, .14, material='gold', edge='white')
    r.put(slab([(-.04, .05), (.04, .05), (0, 1.0)], .13, .002), 'white', glow=1)
    r.hilt(0, .24, .32)
    for side in (-1, 1):
        r.leaf((side * .08, -.05, .02), side * 52, .34)
    r.gem(.08, 'leaf', (0, -.08, 0))


# ---- cursed -----------------------------------------------------------------------------------------------------------

@relic('T5001', turn=(10, 0, 0), size=.86)
def cursed_crown(r):
    r.put(band(.42, -.3, -.08, .05, 24), ('3a2a1a', 'b98a3a'), gloss=.7)
    for i in range(8):
        a = 2 * pi * i / 8 - pi / 2
        x, y = cos(a) * .45, sin(a) * .45
        r.put(tube(curve([(x, y, -.12), (x * 1.1, y * 1.1, .16), (x * .95, y * .95, .46 if i % 2 == 0 else .28)], 4),
                   taper(range(9), .09, .06, 0), 7), ('5a3a1a', 'd8a648'), gloss=.7)
    r.gem(.1, '9adf3a', (0, -.47, -.18))
    for side in (-1, 1):
        r.put(ball(.05, 8, 6), 'violet', (side * .32, -.36, -.19))
        r.put(lathe([(0, -.16), (.05, -.05), (.035, .05), (0, .1)], 8), ('3f6a1a', 'b8ef5a'), (side * .2, -.45, -.42),
              gloss=.8, glow=.5)


@relic('T5002', turn=(0, 0, -14), size=.88)
def hungry_idol(r):
    r.put(box(.66, .5, 1.1, .1, .86), ('2f2a22', '8f7a5a'))
    r.put(slab([(-.26, .1), (.26, .1), (.22, -.16), (-.22, -.16)], .06, .02), 'ink', (0, -.26, -.2))
    for i in range(5):
        r.put(spike((-.2 + i * .1, -.29, -.1), (-.2 + i * .1, -.3, -.21), .045, 4), 'bone')
        r.put(spike((-.18 + i * .09, -.29, -.36), (-.18 + i * .09, -.3, -.26), .04, 4), 'bone')
    for side in (-1, 1):
        r.put(slab([(-.1, -.05), (.1, .03), (.08, .1), (-.08, .07)], .08, .01), 'b8ef5a', (side * .15, -.26, .2),
              scale=(side, 1, 1), glow=1)
        r.put(tube(curve([(side * .3, 0, .44), (side * .5, 0, .52), (side * .48, 0, .78)], 4),
                   taper(range(9), .1, .08, 0), 8), 'bone')
        r.put(box(.14, .2, .3, .05), ('2f2a22', '8f7a5a'), (side * .37, -.1, -.3))
    r.put(box(.8, .62, .14, .04), 'stone', (0, 0, -.58))


@relic('T5003', turn=(0, 16, 0), size=.88)
def cracked_hourglass(r):
    r.put(lathe([(.3, -.46), (.32, -.3), (.2, -.1), (.05, 0), (.2, .1), (.32, .3), (.3, .46)], 20),
          lambda p: mix('b8ef5a', '6f9a2a', abs(p.z) * 2) if p.z < -.16 or .08 < p.z < .2 else mix('ice', 'white', .4),
          gloss=.7, glow=lambda p: .4 if p.z < -.16 else 0)
    for z in (-.54, .54):
        r.put(lathe([(0, -.07), (.42, -.07), (.44, 0), (.42, .07), (0, .07)], 8), 'bronze', (0, 0, z))
    for i in range(4):
        a = pi / 4 + i * pi / 2
        r.rod((cos(a) * .37, sin(a) * .37, -.5), (cos(a) * .37, sin(a) * .37, .5), .035, 'wood')
    for line in ([(-.14, -.34, .38), (-.04, -.32, .28), (-.1, -.3, .2), (.04, -.24, .12)],
                 [(-.04, -.32, .28), (.12, -.31, .3)]):
        r.put(tube(line, .016, 5), 'ink')


@relic('T5004', size=.88)
def serpent_tongue(r):
    body = curve([(.5, .2, -.52), (.1, .1, -.6), (-.36, 0, -.42), (-.3, 0, -.1), (.06, 0, .02), (.1, 0, .3)], 5)
    r.put(tube(body, taper(body, .04, .12, .15, .15, .14, .15), 12),
          lambda p: mix('244a2c', '9ac83a', .5 + .5 * sin(p.x * 22 + p.z * 10)))
    r.put(ball(.22, 14, 9), ('3f7a2c', 'a8d84a'), (.06, -.08, .4), scale=(1.1, 1.35, .8))
    for side in (-1, 1):
        r.put(ball(.06, 9, 7), 'flame', (.06 + side * .16, -.24, .48), glow=.9)
        r.put(box(.02, .03, .09, 0), 'ink', (.06 + side * .17, -.3, .48))
        r.put(spike((.06 + side * .09, -.34, .32), (.06 + side * .08, -.36, .18), .035), 'white')
        r.put(tube(curve([(.06, -.34, .3), (.06, -.44, .06), (.06 + side * .1, -.46, -.08),
                          (.06 + side * .2, -.46, -.12)], 4), taper(range(13), .03, .03, .02, 0), 6),
                          ('b3203a', 'ff5a7a'), glow=.3)


@relic('T5005', turn=(0, -10, 0), size=.86)
def blood_price(r):
    r.coin(.44, (0, 0, -.12), (0, 0, -14), 'gebo')
    r.blade(.62, .09, (0, 0, 0))
    for x, z, long in ((-.2, -.44, .26), (.04, -.54, .36), (.24, -.4, .18)):
        r.put(lathe([(0, -long), (.055, -long + .08), (.03, -.02), (0, .08)], 9), ('9a1838', 'ff5a72'), (x, -.12, z),
              gloss=.8)
    r.put(slab([(-.42, .1), (-.2, .04), (0, .09), (.2, .02), (.42, .1), (.34, .28), (0, .42), (-.34, .28)], .04, .01),
          ('9a1838', 'd8344a'), (0, -.09, -.18), (0, 180, -14), (.95, 1, .9), gloss=.7)


@relic('T5006', turn=(0, 12, 0), size=.86)
def plague_bell(r):
    r.put(lathe([(.46, -.4), (.44, -.32), (.32, -.1), (.28, .2), (.2, .34), (0, .4)], 22),
          lambda p: mix('3a5a3a', 'c9a04a', .5 + .4 * sin(p.x * 9 + p.z * 7)), gloss=.6)
    for z, wide in ((-.36, .44), (.14, .285)):
        r.put(band(wide, z - .035, z + .035, .04, 22), 'bronze')
    r.put(ball(.12, 10, 8), 'iron', (.05, -.05, -.48))
    r.hoop(.12, .045, 'bronze', (0, 0, .5))
    r.skull((0, -.32, -.06), .52, 'bone', 'b8ef5a', 1)
    for x, z, size in ((-.5, .3, .1), (-.62, .48, .07), (.52, .26, .08), (.6, .46, .11)):
        r.put(ball(size, 9, 7), ('4f7a1a', 'b8ef5a'), (x, 0, z), glow=.4)
