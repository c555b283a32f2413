"""What earlier guests left behind: pieces that give each chamber a story of its own."""
from realm import *

BONE, WOOD = ('fur', 'bone'), ('hide', 'wood')


@model(smooth=8)
def rune_crystals(m):
    """Blue crystals that sing when the gods are near."""
    rubble(m, 7, .8, .16, 5, inner=.3)
    for i in range(9):
        a, out, tall = i * 2.4, .05 + .075 * i, 1.7 - .16 * i
        x, y = cos(a), sin(a)
        base, tip = V((x * out, y * out, -.05)), V((x * (out + .35), y * (out + .35), tall))
        m.add(tube([base, base.lerp(tip, .2), base.lerp(tip, .7), tip], [.1, .2 - .012 * i, .16 - .01 * i, 0], 6),
              ('navy', 'rune'), gloss=.9, glow=.4)


@model(smooth=25)
def dragon_skull(m):
    """3 m from the horns to the snout, half sunk in ash."""
    m.add(ball(.75, 14, 9), BONE, at=(0, .3, .55), scale=(1, 1.15, .85))
    m.add(tube([(0, -.2, .55), (0, -.9, .45), (0, -1.6, .32), (0, -1.9, .25)], [.55, .42, .33, .16], 10, flat=.75),
          BONE)
    m.both(ball(.24, 10, 7), 'ink', at=(.47, -.22, .72), scale=(.7, 1.2, .9))
    m.both(ball(.07, 7, 5), 'ink', at=(.14, -1.8, .42))
    for i in range(6):
        y = -.75 - i * .2
        m.both(spike((.36 - .03 * i, y, .25), (.38 - .03 * i, y - .03, -.08), .07), 'white')
    horn = curve([(.5, .7, .9), (.95, 1.1, 1.2), (1.25, 1.7, 1.15), (1.2, 2.2, 1.5)], 3)
    m.both(tube(horn, [r * (1 if i % 2 else .88) for i, r in enumerate(taper(horn, .2, .17, .11, 0))], 8),
           lambda p: mix('bone', 'pelt', p.y * .6))
    for i in range(4):
        m.add(spike((0, .2 + i * .25, 1.1 - .1 * i), (0, .5 + i * .28, 1.5 - .18 * i), .11), BONE)


@model(smooth=20)
def stone_arch(m):
    """Walk through: 2.4 m wide inside."""
    for side in (-1, 1):
        block(m, (1.0, 1.2, .35), (side * 1.7, 0, .17), PALE)
        for z in range(4):
            block(m, (.78, .9, .62), (side * 1.7, 0, .64 + z * .62), (mix('ink', 'basalt', .7), 'slate'),
                  (0, 0, z * 3 * side))
    for i in range(9):
        a = pi * (i + .5) / 9
        if i == 6:
            continue                                                    # one stone has fallen
        m.add(box(.62, .86, .66, .05), PALE if i == 4 else STONE, at=(cos(a) * 1.68, 0, 2.85 + sin(a) * 1.25),
              rot=(0, 90 - degrees(a), 0))
    block(m, (.62, .8, .6), (-.6, -.85, .26), STONE, (12, 8, 30))
    rune(m, 'dagaz', (0, -.46, 3.95), 1.3)


@model(smooth=30)
def ship_wreck(m):
    """The bow of a longship, charred."""
    keel = curve([(0, 1.6, .1), (0, .6, .02), (0, -.6, .1), (0, -1.35, .7), (0, -1.6, 1.7), (0, -1.35, 2.3),
                  (0, -1.0, 2.2)], 3)
    m.add(tube(keel, taper(keel, .12, .14, .13, .12, .05), 7), ('ink', 'hide'))
    m.add(ball(.16, 8, 5), ('hide', 'wood'), at=(0, -1.0, 2.18))
    for row in range(5):
        z, wide = .22 + row * .2, .35 + .2 * row
        plank = curve([(wide, 1.6 - .25 * (row % 2), z), (wide * 1.05, .5, z - .02), (wide * .8, -.5, z + .04),
                       (.08, -1.32 + .02 * row, z + .5)], 3)
        m.both(tube(plank, .1, 4, flat=.5), ('ink', 'hide') if row % 2 else ('ink', 'wood'))
    for y in (1.2, .5, -.2):
        m.both(tube(curve([(.05, y, .15), (.6, y, .3), (1.15, y, 1.15), (1.12, y, 1.5)], 2), .06, 5),
               ('ink', 'leather'))
    for y, color in ((.95, 'blue'), (.2, 'teal')):
        m.both(lathe([(0, .1), (.1, .09), (.3, .03), (.33, 0), (0, 0)], 12), ('navy', color), at=(1.22, y, 1.05),
               rot=(0, 78, 0))
        m.both(ball(.07, 7, 5), 'gold', at=(1.33, y, 1.08), gloss=.8)


@model(smooth=25)
def weapon_rack(m):
    """Spears and shields of those who did not come back."""
    for x in (-.8, .8):
        block(m, (.12, .12, 1.3), (x, 0, .65), WOOD, bevel=.02)
        block(m, (.14, .7, .1), (x, 0, .05), WOOD, bevel=.02)
    for z in (.45, 1.1):
        block(m, (1.8, .1, .1), (0, 0, z), WOOD, bevel=.02)
    for i, lean in enumerate((-4, 3, -2, 6)):
        x = -.6 + i * .4
        m.add(tube([(x, -.12, .05), (x + lean * .015, .1, 1.9)], .025, 6), WOOD)
        m.add(tube([(x + lean * .015, .1, 1.85), (x + lean * .016, .11, 1.95), (x + lean * .019, .13, 2.3)],
                   [.03, .07, 0], 4,
                   flat=.5), STEEL, gloss=.7)
    for x, color in ((-.4, 'blue'), (.42, 'violet')):
        m.add(lathe([(0, .1), (.12, .09), (.36, .03), (.4, 0), (0, 0)], 14), (dark(color), color), at=(x, -.2, .55),
              rot=(80, 0, 0))
        m.add(ball(.08, 8, 5), 'gold', at=(x, -.3, .57), gloss=.8)


@model(smooth=25)
def cage(m):
    """Hangs from a crooked post; the door is open."""
    post = curve([(0, .5, 0), (0, .55, 1.6), (0, .4, 2.8), (0, -.3, 3.1)], 3)
    m.add(tube(post, taper(post, .13, .1, .07), 7), WOOD)
    m.add(lathe([(.4, 0), (.36, .14), (.14, .2), (0, .2)], 8), STONE, at=(0, .5, 0))
    for z in range(5):
        m.add(lathe([(.03, -.012), (.05, -.012), (.05, .012), (.03, .012), (.03, -.012)], 7), ('ink', 'iron'),
              at=(0, -.3, 3.0 - z * .09), rot=(90, 0, 90 if z % 2 else 0), gloss=.5)
    for i in range(10):
        a = 2 * pi * i / 10
        if i in (7, 8):
            continue
        bar = curve([(cos(a) * .42, -.3 + sin(a) * .42, 1.4), (cos(a) * .44, -.3 + sin(a) * .44, 2.1), (0, -.3, 2.58)],
                    3)
        m.add(tube(bar, .025, 5), ('ink', 'iron'), gloss=.5)
    for z in (1.38, 2.1):
        m.add(band(.42, z, z + .07, .04, 12), ('ink', 'iron'), at=(0, -.3, 0), gloss=.5)
    m.add(lathe([(0, 1.36), (.44, 1.36), (.44, 1.42), (0, 1.42)], 12), WOOD, at=(0, -.3, 0))


@model(smooth=20)
def fire_vent(m):
    """A small chimney of stone that breathes fire."""
    m.add(lathe([(1.0, 0), (.8, .3), (.5, .75), (.38, 1.05), (.26, 1.08), (.2, .9), (0, .85)], 9),
          lambda p: mix('lava', mix('ink', 'slate', p.z * .9), hypot(p.x, p.y) * 3.6 - .3 if p.z > .8 else 1),
          glow=lambda p: 1 if hypot(p.x, p.y) < .22 else 0)
    for a in (.3, 1.9, 3.3, 4.9):
        m.add(tube([(cos(a) * .41, sin(a) * .41, 1.0), (cos(a + .2) * .62, sin(a + .2) * .62, .6),
                    (cos(a) * .92, sin(a) * .92, .14)],
                   [.03, .05, .02], 4), 'lava', glow=.9)
    flame(m, (0, 0, .9), .7, seed=7)


@model(smooth=20)
def bridge(m):
    """4 m of planks between stone heads, along y."""
    for i in range(10):
        y = -1.8 + i * .4
        m.add(box(2.2, .36, .12, .02), ('hide', 'wood'), at=(0, y, -.06 - .05 * cos(y)), rot=(0, (i % 3 - 1) * 1.5, 0))
    for side in (-1, 1):
        for y in (-1.9, 1.9):
            block(m, (.36, .36, 1.2), (side * 1.2, y, .5), PALE)
            m.add(ball(.19, 8, 5), GOLD, at=(side * 1.2, y, 1.2), gloss=.8)
        rope = curve([(side * 1.2, -1.9, .95), (side * 1.22, 0, .6), (side * 1.2, 1.9, .95)], 6)
        m.add(tube(rope, .045, 6), ('leather', 'fur'))


@model(smooth=25)
def altar(m):
    """A flat stone with candles and a bowl, for a prayer on the way."""
    block(m, (1.7, .9, .3), (0, 0, .15))
    block(m, (1.3, .6, .5), (0, 0, .52), PALE)
    block(m, (1.8, .95, .2), (0, 0, .86), PALE)
    m.add(sheet(5, 7, lambda u, t: (u * .3, -.5 + .1 * min(1, t * 3) * -1 if t > .35 else .4 - t * 2.6,
                                    .985 - max(0, t - .35) * .9)),
          ('navy', 'blue'))
    for x, tall in ((-.7, .26), (-.52, .16), (.58, .2), (.74, .3)):
        m.add(lathe([(.05, 0), (.045, tall), (0, tall)], 8), ('fur', 'white'), at=(x, .1, .96))
        m.add(tube([(x, .1, .96 + tall), (x, .1, 1.03 + tall), (x, .1, 1.12 + tall)], [.015, .028, 0], 5),
              ('flame', 'white'), glow=1)
    m.add(lathe([(.06, 0), (.05, .05), (.2, .16), (.22, .2), (.17, .2), (0, .1)], 12), GOLD, at=(0, .12, .96), gloss=.8)
    rune(m, 'gebo', (0, -.33, .4), 1)


@model(ground=False, smooth=25)
def ember_caps(m):
    """Mushrooms that live on warmth."""
    for i in range(8):
        a, out, tall = i * 2.4, .1 * sqrt(i) * 1.6, .42 - .035 * i
        x, y = cos(a) * out, sin(a) * out
        m.add(tube([(x, y, 0), (x * 1.1, y * 1.1, tall)], [.04, .03], 6), ('pelt', 'bone'))
        m.add(lathe([(0, -.01), (.13, -.03), (.14, 0), (.08, .09), (0, .11)], 9), ('dark violet', 'violet'),
              at=(x * 1.1, y * 1.1, tall),
              scale=.7 + tall)
        m.add(ball(.02, 5, 3), 'gold', at=(x * 1.1 + .05, y * 1.1 - .05, tall + .07), glow=.8)
