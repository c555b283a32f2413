"""The twelve playable characters: cool and golden, each with one mark that reads from above."""
from people import *

player = model(person, size=1.3)            # 2 m to the crown
heroine = model(woman, size=1.3)
BEAR = ('4a362b', '7a5840')


@player
def pc001(m):
    """The wanderer: horned helmet, ginger beard, teal cape."""
    legs(m)
    torso(m, 'blue')
    m.add(tube(curve([(.27, -.1, .93), (.1, -.275, .86), (-.12, -.285, .72), (-.25, -.17, .62)]), .038, 6, flat=1.3),
          'leather', ['chest', 'spine'])
    mantle(m)
    arms(m, shades('blue'))
    shoulder_plate(m)
    face_of(m)
    beard(m)
    hair(m, ('rust', 'ginger'), fringe=False)
    helmet(m)
    horn = curve([(.22, 0, .16), (.35, -.01, .17), (.46, -.03, .27), (.47, -.06, .43), (.41, -.08, .53)], 3)
    m.both(tube(horn, taper(horn, .085, .086, .075, .05, .003), 9),
           lambda p: mix('hide', 'bone', (abs(p.x) + p.z * .9 - .4) * 4.2), 'head', HEAD)
    m.both(tube([(.225, 0, .16), (.27, 0, .163)], [.104, .102], 9), bone='head', at=HEAD, **GILT)
    cape(m, 'teal', trim='gold')


@heroine
def pc002(m):
    """The hawk-eyed huntress: pointed hood, tall white feathers, quiver."""
    legs(m, cuff=('ash', 'snow'), trousers=('navy', 'blue'), thick=.72)
    bodice(m, 'teal', ('hide', 'leather'))
    skirt(m, 'teal', GOLD, hem=.38, wide=.28)
    slim_arms(m, ('ice', 'snow'))
    womans_face(m, 'wood', 'blue', stern=.7, smile=.7)
    parted_hair(m, ('e0a030', 'f7d98a'), long=0, braids=True)
    open_hood(m, 'teal', 'snow', ((0, .26, .3), (0, .5, .2), (0, .66, -.02)))
    for i, (x, long) in enumerate(((.2, .8), (.27, .66), (.32, .5))):
        m.add(slab([(0, 0), (.07, .14), (.09, long * .6), (.01, long), (-.07, long * .6), (-.055, .14)], .025, .006),
              lambda p: mix('snow', 'blue', (p.z - long * .7) * 6), 'head', on_head(x + .04, -.02 + .05 * i, .14),
              (-22 - 14 * i, 16 + 10 * i, 0))
    stole(m)
    m.add(tube([(-.2, .36, .55), (.14, .3, 1.12)], [.085, .1], 9), ('hide', 'leather'), 'chest')
    for i in range(5):
        m.add(box(.035, .07, .2, .01), ('snow', 'ice'), 'chest', (.1 + .035 * (i % 3), .27 + .05 * (i // 3), 1.22),
              (10, 30, i * 30))
    cape(m, 'snow', long=.7, wide=.23, back=.2, lining='ice', trim='teal')


@heroine
def pc003(m):
    """The seeress: antlers, a violet robe and runes that glow."""
    skirt(m, 'violet', GOLD, hem=.13, wide=.35)
    stitched_runes(m, ('ansuz', 'raido', 'fehu'), height=.25, size=.62, apart=.13)
    legs(m, ('dark violet', 'violet'), shades('violet'), shades('violet'), thick=.66)
    bodice(m, 'violet')
    slim_arms(m, shades('violet'), ('ash', 'snow'))
    womans_face(m, 'ash', 'violet', lips='a8508a', stern=-.3, smile=.5)
    parted_hair(m, ('b0a8d0', 'snow'), long=.6)
    m.add(band(.262, .165, .2, .025), bone='head', at=HEAD, **GILT)
    m.add(lathe([(0, -.06), (.04, 0), (0, .06)], 6), 'rune', 'head', on_head(0, -.29, .18), glow=1)
    beam = curve([(.12, .02, .2), (.24, .04, .38), (.42, .02, .52), (.46, -.04, .78)], 3)
    m.both(tube(beam, taper(beam, .05, .045, .035, .005), 7), ('fur', 'bone'), 'head', HEAD)
    for i, tip in ((3, (.2, -.1, .64)), (5, (.56, -.1, .56)), (7, (.34, -.06, .78))):
        m.both(tube([beam[i], (beam[i] + V(tip)) / 2 + V((.01, 0, 0)), tip], [.035, .028, .003], 6), ('fur', 'bone'),
               'head',
               HEAD)
    cape(m, 'violet', wide=.24, back=.2, lining='dark violet', trim='gold')


@player
def pc004(m):
    """The bear: as broad as tall, under a brown bear's hide."""
    legs(m, trousers=('navy', 'blue'))
    torso(m, 'blue', 1.28, skirt=('pelt', 'fur'))
    arms(m, SKIN, thick=1.35)
    m.both(band(.15, -.03, .03, .03, 10), bone='arm', at=m.rig.head('arm') + V((.09, 0, -.09)), rot=(0, 46, 0), **GILT)
    face_of(m, 'hide', nose=1.2)
    beard(m, ('hide', '7d4a2c'), 1.15)
    pelt_hood(m, BEAR, (.25, .24, 1.0, .85))
    mantle(m, BEAR, ('7a5840', 'fur'), 1.25)
    cape(m, BEAR[1], wide=.36, long=.8, lining='hide', ragged=.09)
    m.add(tube(curve([(-.26, -.26, 1.0), (-.1, -.4, .9), (.1, -.4, .9), (.26, -.26, 1.0)]), .03, 6), 'leather', 'chest')
    for x in (-.16, -.05, .05, .16):
        m.add(spike((x, -.41 + abs(x) * .3, .9), (x, -.45 + abs(x) * .3, .75), .035), 'bone', 'chest')


@heroine
def pc005(m):
    """The raven dancer: a beaked hood and a cloak of black feathers."""
    feather = (dark('navy', .6), dark('blue', .35))
    legs(m, cuff=('iron', 'steel'), trousers=('ink', 'basalt'), boots=('ink', 'slate'), thick=.72)
    bodice(m, 'blue', STEEL)
    skirt(m, 'navy', ('iron', 'steel'), hem=.36, wide=.29)
    slim_arms(m, ('navy', 'blue'), ('ink', 'slate'))
    womans_face(m, 'ink', 'teal', lips='7a3a78', stern=1, smile=.8)
    parted_hair(m, ('ink', 'slate'), long=0)
    open_hood(m, dark('blue', .4), dark('navy', .3), ((0, .24, .28), (0, .38, .1)))
    beak = curve([(0, -.08, .35), (0, -.24, .39), (0, -.4, .37), (0, -.5, .27)], 3)
    m.add(tube(beak, taper(beak, .11, .09, .055, 0), 8, flat=.8), ('brass', 'gold'), 'head', HEAD, gloss=.7)
    m.both(ball(.045, 8, 5), 'rune', 'head', on_head(.15, -.14, .33), glow=.9)
    for i in range(5):
        m.add(slab([(0, 0), (.06, .1), (.05, .28), (0, .36), (-.05, .28), (-.06, .1)], .025, .006), feather, 'head',
              on_head(-.16 + .08 * i, .08, .26), (-58, (i - 2) * 16, 0))
    for row, (z, count, long, out) in enumerate(((1.04, 9, .3, .3), (.92, 9, .42, .34), (.78, 8, .5, .38),
                                                 (.62, 7, .5, .41))):
        for i in range(count):
            a = pi * (i + .5) / count
            x, y = cos(a) * out * .85, sin(a) * out * .8
            m.add(slab([(-.05, 0), (.05, 0), (.085, -long * .55), (0, -long), (-.085, -long * .55)], .025, .008),
                  feather if (i + row) % 3 else (dark('navy', .5), 'blue'), ['cape'] if row < 2 else ['cape', 'cape2'],
                  (x, y + .02, z), (18, 0, degrees(a) + 90))


@player
def pc006(m):
    """The spectral warden: a pale ghost in a winged helmet who loves to dance."""
    ghost = (mix('teal', 'ice', .5), 'snow')
    m.clips['Dance'] = clips.Clip(3.2, clips.dance)
    torso(m, 'ice', .92, skirt=('teal', 'snow'))
    legs(m, ('teal', 'ice'), ('ice', 'snow'), ('teal', 'ice'))
    arms(m, ('teal', 'ice'), ghost, ('iron', 'steel'), thick=.9)
    shoulder_plate(m, both=True, size=.92)
    m.add(ball(.245, 14, 9), ghost, 'head', HEAD, glow=.25)
    m.both(ball(.05, 8, 6), 'rune', 'head', on_head(.095, -.215, .03), scale=(1.1, .5, .8), glow=1)
    m.add(tube(curve([(-.1, -.225, -.09), (0, -.245, -.12), (.1, -.225, -.09)]), .016, 5), 'teal', 'head', HEAD)
    helmet(m)
    for i in range(5):                                                  # wings, from the longest feather down
        long = .62 - .09 * i
        m.both(slab([(0, -.03), (.05, .03), (.075, long * .6), (.02, long), (-.04, long * .7), (-.045, .03)], .03,
                    .008),
               lambda p: mix('ice', 'white', p.z * 3), 'head', on_head(.265, -.03 + .05 * i, .15 - .02 * i),
               (-12 - 15 * i, 22 + 5 * i, 0), glow=.12)
    m.both(ball(.06, 8, 5), 'gold', 'head', on_head(.275, -.04, .15), gloss=.8)
    cape(m, 'ice', long=.9, lining='teal', ragged=.1)
    m.add(lathe([(0, -.05), (.05, 0), (0, .05)], 6), 'rune', 'chest', (0, -.29, .86), glow=1)


@player
def pc007(m):
    """The lucky gambler: a drooping golden cap with a coin, a round belly and a bulging purse."""
    legs(m, trousers=('dark violet', 'violet'))
    torso(m, 'violet', 1.14, skirt=('brass', 'gold'))
    arms(m, shades('violet'), thick=1.05)
    face_of(m, 'ash', stern=-.5, nose=1.45)
    beard(m, ('ash', 'snow'), .8, braids=False)
    top = curve([(0, 0, .1), (0, .02, .26), (.03, .08, .48), (.16, .16, .68), (.4, .18, .66), (.52, .16, .44)], 3)
    m.add(tube(top, taper(top, .285, .255, .18, .12, .07, .03), 12), lambda p: mix('brass', 'gold', .45 + .55 * sin(
        p.z * 26 + p.x * 14)), 'head', HEAD, gloss=.2)
    m.add(tube(curve([(.27 * cos(a * pi / 5), .27 * sin(a * pi / 5), .11) for a in range(11)], 2), .055, 7),
          ('ash', 'snow'), 'head', HEAD)
    m.add(lathe([(0, -.02), (.1, -.02), (.115, 0), (.1, .02), (0, .02)], 12), bone='head', at=on_head(.53, .14, .36),
          rot=(80, 20, 0), **GILT)
    m.add(ball(.12, 9, 6), ('hide', 'leather'), 'hips', (.3, -.16, .5), scale=(1, .9, 1.1))
    for i in range(5):
        m.add(lathe([(0, -.01), (.05, -.01), (.05, .01), (0, .01)], 8), 'gold', 'hips',
              (.27 + .03 * (i % 3), -.17 + .03 * (i // 3), .62 + .012 * i), (i * 35, 40 - i * 20, 0), gloss=.9)
    mantle(m, ('ash', 'snow'), ('snow', 'white'), 1.1)
    cape(m, 'gold', wide=.3, lining='brass')


@player
def pc011(m):
    """The king who rose again: a skull with cold fire in its eyes under a crown of bones."""
    bone = ('fur', 'bone')
    legs(m, ('basalt', 'iron'), ('iron', 'steel'), ('ink', 'navy'))
    torso(m, dark('navy', .2), .86, skirt=('iron', 'steel'))
    for z, wide in ((.94, .31), (.85, .3), (.76, .27)):
        rib = curve([(-wide * .9, -.06, z + .03), (-wide * .6, -.22, z), (0, -.29, z - .03), (wide * .6, -.22, z),
                     (wide * .9, -.06, z + .03)], 3)
        m.add(tube(rib, .03, 6), bone, 'chest')
    arms(m, ('iron', 'steel'), bone, ('basalt', 'iron'), thick=.8)
    shoulder_plate(m, ('basalt', 'iron'), both=True, size=.95)
    m.add(ball(.25, 14, 9), bone, 'head', on_head(0, 0, .03), scale=(1, .98, 1))
    m.add(box(.25, .18, .14, .03, 1.15), bone, 'head', on_head(0, -.13, -.2))
    m.both(ball(.07, 9, 6), 'ink', 'head', on_head(.1, -.2, .02), scale=(1, .55, 1))
    m.both(ball(.03, 8, 5), 'rune', 'head', on_head(.1, -.235, .015), glow=1)
    m.add(spike((0, -.245, -.1), (0, -.26, -.03), .03, 4), 'ink', 'head', HEAD)
    for x in (-.08, -.027, .027, .08):
        m.add(box(.045, .03, .06, .008), 'white', 'head', on_head(x, -.225, -.145))
    m.add(band(.255, .11, .19, .035), bone='head', at=HEAD, **GILT)
    for i in range(9):
        a = 2 * pi * i / 9 - pi / 2
        x, y, tall = cos(a), sin(a), .34 if i % 2 == 0 else .2
        m.add(tube([(x * .265, y * .265, .16), (x * .33, y * .33, .16 + tall * .6), (x * .32, y * .32, .18 + tall)],
                   [.045, .035, 0], 6), bone, 'head', HEAD)
        if i % 2 == 0:
            m.add(ball(.028, 6, 4), 'rune', 'head', on_head(x * .3, y * .3, .15), glow=1)
    cape(m, 'navy', long=.95, lining='ice', ragged=.16)


@player
def pc013(m):
    """The walking bastion: a steel bucket of a helmet and a rack of spikes on the back."""
    steel = ('iron', 'steel')
    legs(m, steel, ('brass', 'gold'), ('basalt', 'iron'))
    torso(m, 'iron', 1.12, skirt=('navy', 'blue'))
    m.add(lathe([(.25, .66), (.345, .78), (.35, .92), (.26, 1.04), (.1, 1.08)], 12), steel, ['spine', 'chest'],
          scale=(1.1, .95, 1), gloss=.75)
    rune(m, 'dagaz', (0, -.345, .76), .8, bone='chest', tilt=-2)
    arms(m, steel, steel, steel, thick=1.15)
    shoulder_plate(m, both=True, size=1.35)
    m.add(lathe([(.27, -.22), (.285, -.2), (.285, .17), (.25, .27), (.12, .31), (0, .32)], 8, .5), steel, 'head', HEAD,
          gloss=.75)
    m.add(band(.27, -.24, -.16, .04, 8), bone='head', at=HEAD, rot=(0, 0, 22.5), **GILT)
    m.add(box(.36, .1, .06, .01), 'ink', 'head', on_head(0, -.235, .05))
    m.both(box(.08, .05, .035, .005), 'rune', 'head', on_head(.085, -.28, .05), glow=1)
    m.add(box(.05, .05, .46, .01), bone='head', at=on_head(0, -.265, .02), **GILT)
    m.add(box(.62, .16, .5, .04), ('basalt', 'iron'), 'chest', (0, .36, .86), gloss=.5)
    for row in range(3):
        for x in (-.21, 0, .21):
            low = V((x, .4 + .03 * row, .74 + row * .16))
            m.add(tube([low, low + V((0, .1, .05))], [.085, .08], 8), ('hide', 'leather'), 'chest')
            m.add(spike(low + V((0, .08, .05)), low + V((x * .3, .34, .3)), .065, 6), steel, 'chest', gloss=.7)
    for x in (-.15, 0, .15):
        m.add(slab([(-.07, 0), (.07, 0), (.07, -.4), (0, -.46), (-.07, -.4)], .03, .008), ('navy', 'blue'),
              ['cape', 'cape2'], (x, .33, .62), (8, 0, 0))


@player
def pc015(m):
    """The wolf: a white wolf's hide, blue war paint and a tail that streams behind every dash."""
    fur = ('ash', 'snow')
    legs(m, cuff=fur, trousers=('navy', 'blue'))
    torso(m, 'skin', .98, fur, ('navy', 'blue'))
    m.both(tube(curve([(.08, -.27, .98), (.16, -.27, .86), (.1, -.28, .74)]), .024, 5), 'blue', 'chest')
    m.add(tube(curve([(.27, -.1, .95), (.1, -.275, .86), (-.12, -.285, .72), (-.25, -.17, .62)]), .03, 6, flat=1.3),
          'leather', ['chest', 'spine'])
    arms(m, SKIN, thick=1.05)
    face_of(m, 'basalt', nose=.9)
    m.both(tube([(.05, -.25, -.02), (.14, -.225, -.06)], [.02, .012], 5), 'blue', 'head', HEAD)
    beard(m, ('slate', 'ash'), .6, braids=False)
    pelt_hood(m, fur, (.19, .3, 1.05, 1.9), .24, 'ice')
    mantle(m, fur, ('snow', 'white'), 1.05)
    tail = curve([(0, .22, .58), (0, .46, .56), (0, .68, .4), (0, .86, .42), (0, 1.02, .6)], 3)
    m.add(tube(tail, taper(tail, .05, .12, .15, .11, 0), 9), lambda p: mix('white', 'ash', (1 - p.y) * 1.3),
          ['hips', 'cape2'])
    cape(m, 'snow', long=.55, wide=.26, lining='ash', ragged=.12)


@heroine
def pc016(m):
    """The serpent's daughter: a cobra's hood of teal scales and a long whip of hair."""
    scale = ('dark teal', 'teal')
    legs(m, ('dark violet', 'violet'), ('brass', 'gold'), ('dark teal', 'teal'), thick=.72)
    bodice(m, 'teal')
    skirt(m, 'violet', scale, hem=.37, wide=.28)
    slim_arms(m, SKIN, scale)
    womans_face(m, 'ink', '3fb060', lips='8a3a8a', stern=1, smile=1.3)
    parted_hair(m, (dark('violet', .7), dark('violet', .25)), long=0)
    fan = [(-.12, -.34), (-.36, -.18), (-.48, .08), (-.42, .32), (-.22, .46), (0, .5), (.22, .46), (.42, .32),
           (.48, .08),
           (.36, -.18), (.12, -.34)]
    m.add(slab(fan, .09, .03), lambda p: mix('dark teal', 'teal', .5 + .5 * cos(p.z * 34)), 'head',
          on_head(0, .16, .04),
          (-8, 0, 0), gloss=.4)
    m.both(ball(.1, 10, 6), ('brass', 'gold'), 'head', on_head(.36, .1, .16), scale=(.9, .35, 1.2), gloss=.6)
    m.both(ball(.055, 8, 5), 'violet', 'head', on_head(.36, .07, .16), scale=(.9, .35, 1.2))
    snake = curve([(0, .1, .46), (0, -.06, .54), (0, -.22, .5), (0, -.36, .42)], 3)
    m.add(tube(snake, taper(snake, .12, .11, .125, .05), 9, flat=.75), scale, 'head', HEAD, gloss=.5)
    m.both(ball(.026, 6, 4), 'gold', 'head', on_head(.075, -.27, .53), glow=.6)
    m.add(band(.262, .165, .2, .025), bone='head', at=HEAD, **GILT)
    plait(m, [on_head(0, .24, -.05), on_head(0, .34, -.4), on_head(.05, .44, -.72), on_head(.2, .58, -1.02),
              on_head(.36, .8, -1.1)], ('ink', 'violet'), .075)
    cape(m, 'violet', long=.6, wide=.22, back=.19, trim='gold')


@player
def pc018(m):
    """The ram: curled horns, a fleece, and a thorny shield slung on the back."""
    wool = ('ash', 'white')
    legs(m, cuff=wool, trousers=('basalt', 'slate'))
    torso(m, 'navy', 1.16, skirt=wool)
    arms(m, ('navy', 'blue'), thick=1.15)
    face_of(m, 'snow', nose=1.15)
    beard(m, ('ash', 'snow'), 1.1)
    helmet(m, ('basalt', 'iron'))
    curl = [(.2, .02, .2), (.32, .14, .3), (.44, .22, .18), (.47, .12, -.04), (.45, -.08, -.1), (.46, -.18, .04),
            (.5, -.1, .12)]
    curl = curve(curl, 3)
    m.both(tube(curl, [r * (1.12 if i % 2 else .95) for i, r in enumerate(taper(curl, .1, .1, .085, .06, .01))], 9),
           lambda p: mix('pelt', 'bone', p.x * 3 - .6), 'head', HEAD)
    for i in range(26):                                                 # fleece
        a, ring = i * 2.4, .3 + .05 * (i % 3)
        m.add(ball(.095, 7, 5), wool, 'chest', (cos(a) * ring, sin(a) * ring * .85, .99 + .04 * (i % 2)))
    back = dict(bone='chest', at=(0, .42, .78), rot=(-80, 0, 0))
    m.add(lathe([(0, .09), (.2, .07), (.38, 0), (.4, -.03), (.36, -.04), (0, -.03)], 16),
          lambda p: mix('navy', 'blue', .5 + .5 * (1 if sin(atan2(p.y, p.x) * 4) > 0 else -1)), **back)
    m.add(band(.37, -.04, .03, .05, 16), ('brass', 'gold'), gloss=.8, **back)
    m.add(ball(.1, 9, 5), ('iron', 'steel'), 'chest', (0, .5, .8), gloss=.7)
    for i in range(8):
        a = 2 * pi * i / 8
        root = V((cos(a) * .27, .46, .78 + sin(a) * .27))
        m.add(spike(root, root + V((cos(a) * .1, .24, sin(a) * .1 + .03)), .045), ('iron', 'steel'), 'chest', gloss=.7)
