"""The pieces of the burning realm: what stands, lies and breaks in its chambers. Cool stone; only danger is red."""
from kit import *

STONE, DARK_STONE, PALE = ('basalt', 'slate'), ('ink', 'basalt'), ('slate', 'ash')


def block(m, size, at, color=STONE, rot=(0, 0, 0), bevel=.05, **look):
    m.add(box(*size, bevel), color, at=at, rot=rot, **look)


def rubble(m, count, radius, size, seed=1, color=STONE, inner=0.0):
    dice = random.Random(seed)
    for _ in range(count):
        a, out, big = dice.uniform(0, 2 * pi), dice.uniform(inner, radius), size * dice.uniform(.5, 1.2)
        m.add(lathe([(big * .8, 0), (big, big * .5), (big * .6, big), (0, big * 1.05)], 6), color,
              at=(cos(a) * out, sin(a) * out, -.02), rot=(dice.uniform(-20, 20), dice.uniform(-20, 20),
                                                          dice.uniform(0, 60)))


# ---- stones that stand -------------------------------------------------------------------------

def columns(m, seed, wide, tall):
    """A clump of six-sided basalt, highest in the middle."""
    dice = random.Random(seed)
    for i in range(-4, 5):
        for j in range(-3, 4):
            away = hypot(i * .9, j * 1.1)
            if away > wide or dice.random() < .1:
                continue
            high = max(.18, tall - away * tall / wide * .8 + dice.uniform(-.17, .17) * tall)
            m.add(lathe([(.236, 0), (.236, high - .05), (.19, high), (0, high + .008)], 6),
                  lambda p: mix(mix('ink', 'slate', .25 + p.z / high * .55), 'ash', .35 if p.z > high - .03 else 0),
                  at=(i * .42, j * .485 + i % 2 * .2425, 0), rot=(dice.uniform(-2, 2), dice.uniform(-2, 2), 0))
    rubble(m, 5, 1.7, .12, seed, inner=1.4)


@model(smooth=20)
def basalt_columns(m):
    columns(m, 3, 2.5, 2.3)


@model(smooth=20)
def basalt_low(m):
    columns(m, 8, 2.2, .9)


@model(smooth=20)
def basalt_wide(m):
    columns(m, 11, 3.6, 2.0)


@model(smooth=25)
def rune_stone(m):
    """A leaning stone with three runes."""
    m.add(slab([(-.42, 0), (.44, 0), (.4, .9), (.3, 1.35), (.06, 1.62), (-.2, 1.5), (-.36, 1.05)], .34, .06), PALE,
          rot=(-4, 3, 0))
    m.add(lathe([(.62, 0), (.6, .1), (.45, .16), (0, .17)], 8), DARK_STONE, scale=(1, .7, 1))
    for i, name in enumerate(('raido', 'tiwaz', 'ansuz')):
        z = .32 + i * .35
        rune(m, name, (0, -.182 - .068 * z, z), tilt=-4)
    for x in (-.27, .27):
        m.add(box(.022, .05, .85, 0), 'rune', at=(x * .96, -.225, .72), rot=(-4, -2 if x > 0 else 2, 0), glow=1)


def shaft(m, height, broken=False):
    """A carved pillar with gold bands and a rune on each side."""
    block(m, (1.7, 1.7, .4), (0, 0, .2), bevel=.07)
    block(m, (1.4, 1.4, .3), (0, 0, .53), PALE, bevel=.06)
    top = [(.5, height + .02), (0, height + .03)] if not broken else [(.5, height), (.3, height - .12),
                                                                      (0, height + .1)]
    m.add(lathe([(.62, .6), (.56, .8), (.52, height - .4), (.56, height), *top], 8, .5),
          lambda p: mix('basalt', 'ash', p.z / 4), rot=(0, 0, 0))
    m.add(band(.56, .89, 1.01, .06, 8), GOLD, rot=(0, 0, 22.5), gloss=.8)
    if not broken:
        m.add(band(.54, height - .34, height - .22, .06, 8), GOLD, rot=(0, 0, 22.5), gloss=.8)
    for i, name in enumerate(('ansuz', 'gebo', 'raido', 'fehu')):
        a = radians(i * 90)
        rune(m, name, (sin(a) * .515, -cos(a) * .515, 1.25), min(2.4, (height - 1.3) * 2.4), i * 90, wide=.016)


@model(smooth=20)
def pillar(m):
    shaft(m, 3.0)
    block(m, (1.35, 1.35, .35), (0, 0, 3.2), PALE, bevel=.07)
    block(m, (1.05, 1.05, .25), (0, 0, 3.48), STONE, bevel=.06)


@model(smooth=20)
def pillar_broken(m):
    shaft(m, 1.75, broken=True)
    m.add(lathe([(0, -.5), (.5, -.48), (.52, .45), (.3, .5), (0, .4)], 8), PALE, at=(1.15, -.5, .42), rot=(90, 0, 35))
    rubble(m, 9, 1.7, .16, 4, PALE, .9)


@model(smooth=20)
def statue(m):
    """A stone warrior who leans on his sword."""
    block(m, (1.3, 1.3, .45), (0, 0, .22), bevel=.06)
    m.add(band(.5, .45, .55, .06, 8), GOLD, gloss=.8)
    m.add(lathe([(.4, .5), (.45, .7), (.3, 1.5), (.42, 1.95), (.3, 2.15), (0, 2.2)], 9), PALE, scale=(1, .75, 1))
    m.add(ball(.24, 9, 6), PALE, at=(0, -.05, 2.38))
    m.add(lathe([(.28, 2.4), (.26, 2.52), (.1, 2.7), (0, 2.74)], 9), STONE, at=(0, -.03, 0))
    m.add(tube([(0, -.26, 2.25), (0, -.32, 2.0), (0, -.28, 1.7)], [.12, .16, .02], 7), STONE)
    m.both(tube([(.42, 0, 1.95), (.48, -.12, 1.6), (.1, -.42, 1.45)], [.15, .12, .1], 7), PALE)
    m.both(tube(curve([(.22, 0, 2.5), (.4, 0, 2.56), (.46, -.04, 2.8)], 2), [.07, .07, .05, .03, 0], 6), STONE)
    m.add(box(.12, .06, .95, .02), ('slate', 'iron'), at=(0, -.44, .98), gloss=.4)
    m.add(box(.4, .08, .08, .02), GOLD, at=(0, -.44, 1.5), gloss=.8)


# ---- walls and ways ----------------------------------------------------------------------------

def courses(m, length, height, seed, thick=.8, gap=None):
    """Rows of cut stone along x."""
    dice = random.Random(seed)
    rows = round(height / .6)
    for row in range(rows):
        x = -length / 2
        while x < length / 2 - .05:
            wide = min(dice.uniform(.7, 1.15), length / 2 - x)
            if length / 2 - x - wide < .3:
                wide = length / 2 - x
            middle, z = x + wide / 2, row * .6 + .3
            x += wide
            if gap and gap(middle, z):
                continue
            tone = dice.uniform(0, .5)
            block(m, (wide - .03, thick * dice.uniform(.92, 1.04), .57), (middle, 0, z),
                  (mix('ink', 'basalt', .5 + tone), mix('basalt', 'slate', .3 + tone)), bevel=.045)


@model(smooth=20)
def wall(m):
    """4 m of wall with a ledge, 2.6 m high."""
    courses(m, 4, 2.4, 1)
    block(m, (4, 1.0, .22), (0, 0, 2.5), PALE)
    for x in (-1, 1):
        rune(m, 'gebo', (x, -.44, 1.3), 1.6, wide=.02, color='dark rune')


@model(smooth=20)
def wall_broken(m):
    courses(m, 4, 2.4, 6, gap=lambda x, z: z > 1.3 + abs(x - .4) * .55)
    rubble(m, 10, 1.5, .2, 3)


@model(smooth=20)
def wall_corner(m):
    for z in range(4):
        block(m, (1.15, 1.15, .58), (0, 0, z * .6 + .3), (mix('ink', 'basalt', .8), 'slate'), (0, 0, z % 2 * 1.5))
    block(m, (1.35, 1.35, .24), (0, 0, 2.52), PALE)
    m.add(lathe([(.3, 2.62), (.34, 2.8), (0, 3.3)], 4, .5), STONE)


@model(smooth=20)
def kerb(m):
    """4 m of low edge, for the side towards the camera."""
    courses(m, 4, .6, 9, .6)


def gateway(wing):
    """Two wings on hinges: the clips are Closed, Open (the way there) and Opened."""
    rig = chain()
    for side, s in (('.L', 1), ('.R', -1)):
        rig.bones['wing' + side] = ((s * 1.35, 0, 0), (s * 1.35, 0, 1), 'root')

    def turned(angle):
        return {'wing.L': (0, 0, angle), 'wing.R': (0, 0, -angle)}
    rig.clips = {'Idle': clips.Clip(.1, lambda t: {}), 'Opened': clips.Clip(.1, lambda t: turned(wing)),
                 'Open': clips.Clip(1.2, clips.keyed((0, {}), (.15, turned(-2)), (.85, turned(wing * 1.05)),
                                                     (1, turned(wing))))}
    return rig


@model(lambda: gateway(105), smooth=20)
def gate(m):
    """The way to the next chamber: iron wings between two dragon heads."""
    for side in (-1, 1):
        for z in range(5):
            block(m, (.85, .95, .62), (side * 1.85, 0, z * .62 + .31), (mix('ink', 'basalt', .7), 'slate'))
        neck = curve([(side * 1.85, 0, 3.1), (side * 1.8, -.1, 3.6), (side * 1.85, -.45, 3.95),
                      (side * 1.85, -.95, 3.8)], 3)
        m.add(tube(neck, taper(neck, .34, .26, .26, .08), 8), PALE)
        for i in range(4):
            m.add(spike(neck[1 + i * 2] + V((0, .15, .05)), neck[1 + i * 2] + V((0, .42, .25)), .09, 4), GOLD, gloss=.7)
        for x in (-.17, .17):
            m.add(ball(.06, 7, 5), 'rune', at=(side * 1.85 + x, -.55, 4.0), glow=1)
    arch = curve([(-1.85, 0, 3.0), (-1.1, 0, 3.5), (0, 0, 3.7), (1.1, 0, 3.5), (1.85, 0, 3.0)], 3)
    m.add(tube(arch, .26, 6), PALE)
    m.add(lathe([(0, -.12), (.34, -.1), (.38, 0), (.34, .1), (0, .12)], 8), GOLD, at=(0, -.1, 3.68), rot=(90, 0, 0),
          gloss=.8)
    rune(m, 'dagaz', (0, -.24, 3.5), 1.4)
    wing = [(.02, .06), (1.34, .06), (1.34, 2.85), (.7, 3.2), (.02, 3.32)]
    m.both(slab([(x, z) for x, z in wing], .14, .03), ('ink', 'iron'), 'wing', gloss=.4)
    for z in (.5, 1.55, 2.6):
        m.both(box(1.28, .2, .16, .02), GOLD, 'wing', (.68, 0, z), gloss=.8)
    for x in (.3, .7, 1.1):
        for z in (.5, 1.55, 2.6):
            m.both(ball(.055, 6, 4), STEEL, 'wing', (x, -.11, z), gloss=.8)
    m.both(tube(curve([(.12 + .11 * cos(a), -.13, 1.95 + .11 * sin(a)) for a in (0, 1.57, 3.14, 4.71, 6.28)], 2), .025,
                6),
           GOLD, 'wing', gloss=.8)


@model(smooth=20)
def cliff(m):
    """4 m of cliff that falls 6 m to the lava; its edge lies at the floor's height."""
    dice = random.Random(5)
    for i in range(-5, 5):
        for row in range(3):
            high = -row * .9 - dice.uniform(.02, .5)
            m.add(lathe([(.25, -6), (.25, high - .05), (.2, high), (0, high)], 6),
                  lambda p: mix('lava', mix('ink', 'slate', .6 + high * .12), (p.z + 6) * .7),
                  at=(i * .42 + .2, row * -.47 - i % 2 * .235, 0), glow=lambda p: (-5 - p.z) * .8)


@model(smooth=20)
def lava_edge(m):
    """4 m of broken rim with lava behind it (+y)."""
    dice = random.Random(2)
    m.add(([V((-2, .1, -.06)), V((2, .1, -.06)), V((2, 1.9, -.06)), V((-2, 1.9, -.06))], [[0, 1, 2, 3]]), 'lava',
          lava=True)
    for i in range(9):
        x, big = -1.8 + i * .45, dice.uniform(.24, .36)
        m.add(lathe([(big, -.25), (big, .02), (big * .7, .12 + dice.uniform(0, .12)), (0, .16)], 6),
              lambda p: mix('lava', 'basalt', .25 + (p.z + .12) * 6), at=(x, dice.uniform(-.05, .14), 0),
              rot=(0, 0, dice.uniform(0, 60)), glow=lambda p: .5 if p.z < -.2 else 0)


@model(smooth=20)
def lava_pool(m):
    """A round pool, 3 m wide, with a rim of stones."""
    m.add(lathe([(1.35, .03), (0, .03)], 20), 'lava', lava=True)
    for i in range(16):
        a = 2 * pi * i / 16
        big = .24 + .06 * sin(i * 2.6)
        m.add(lathe([(big, -.1), (big, .06), (big * .7, .15 + .05 * sin(i * 1.7)), (0, .18)], 6), DARK_STONE,
              at=(cos(a) * 1.42, sin(a) * 1.42, 0), rot=(0, 0, i * 37))


# ---- what lies on the floor --------------------------------------------------------------------

@model(ground=False, smooth=20)
def floor_rubble(m):
    rubble(m, 14, .9, .13, 6, STONE)


@model(ground=False, smooth=20)
def floor_seal(m):
    """A round inlay with eight runes, 4 m wide and a finger high."""
    m.add(lathe([(0, .035), (.6, .035), (.62, .02)], 24), STONE)
    for low, high, color in ((.64, .74, 'brass'), (.78, 1.5, 'basalt'), (1.54, 1.64, 'brass'), (1.68, 2.0, 'slate')):
        m.add(lathe([(low, .02), (low + .01, .04), (high - .01, .04), (high, .02)], 32), color,
              gloss=.4 if color == 'brass' else 0)
    for i, name in enumerate(RUNES_ROUND):
        a = 2 * pi * i / 8
        middle, turn = V((cos(a) * 1.14, sin(a) * 1.14, .043)), a - pi / 2
        for x0, z0, x1, z1 in RUNES[name]:
            stroke = V((x1 - x0, z1 - z0)) * 1.7
            x, y = (x0 + x1) / 2 * 1.7, ((z0 + z1) / 2 - .13) * 1.7
            m.add(box(.045, stroke.length + .03, .012, 0), 'dark rune',
                  at=middle + V((x * cos(turn) - y * sin(turn), x * sin(turn) + y * cos(turn), 0)),
                  rot=(0, 0, degrees(turn - atan2(stroke.x, stroke.y))), glow=.35)


RUNES_ROUND = ('fehu', 'raido', 'ansuz', 'gebo', 'tiwaz', 'kaunan', 'algiz', 'raido')


@model(ground=False, smooth=25)
def floor_bones(m):
    """What is left of somebody's herd."""
    m.add(ball(.17, 9, 6), ('fur', 'bone'), at=(0, -.2, .14), scale=(1, 1.1, .9))
    m.add(box(.16, .2, .1, .03), ('fur', 'bone'), at=(0, -.4, .08))
    m.both(ball(.05, 6, 4), 'ink', at=(.075, -.335, .17))
    m.both(tube(curve([(.12, -.14, .2), (.32, -.08, .24), (.4, -.22, .3)], 2), [.05, .045, .035, .02, 0], 6),
           ('fur', 'bone'))
    for i in range(4):
        m.both(tube(curve([(.02, .1 + i * .13, .2), (.24, .12 + i * .13, .24), (.28, .1 + i * .13, .0)], 2), .026, 5),
               ('fur', 'bone'))
    m.add(tube([(0, 0, .18), (0, .62, .14)], [.05, .03], 6), ('fur', 'bone'))


@model(ground=False, smooth=25)
def ember_moss(m):
    """Dry tufts that glow a little."""
    for i in range(16):
        a, out = i * 2.4, .05 * sqrt(i) * 2.2
        x, y = cos(a) * out, sin(a) * out
        m.add(tube([(x, y, 0), (x * 1.2, y * 1.2, .14), (x * 1.6, y * 1.6, .24 + .05 * (i % 3))], [.035, .03, 0], 4),
              lambda p: mix('hide', 'brass', p.z * 4), glow=.1)


@model(smooth=20)
def dead_tree(m):
    """A charred ash tree."""
    bark = ('ink', 'pelt')
    trunk = curve([(0, 0, 0), (.06, 0, .8), (-.08, .05, 1.6), (.1, 0, 2.4)], 3)
    m.add(tube(trunk, taper(trunk, .34, .2, .16, .06), 8), bark)
    for start, way in ((4, (.9, -.2, .75)), (5, (-.8, .2, .85)), (7, (.5, .45, .7)), (8, (-.45, -.3, .7))):
        a = trunk[start]
        branch = curve([a, a + V(way) * .5 + V((0, 0, -.08)), a + V(way), a + V(way) * 1.25 + V((0, 0, .3))], 2)
        m.add(tube(branch, taper(branch, .1, .06, 0), 6), bark)
    for i in range(5):
        a = i * 1.26
        m.add(tube([(cos(a) * .15, sin(a) * .15, .3), (cos(a) * .5, sin(a) * .5, .06),
                    (cos(a) * .8, sin(a) * .8, -.05)],
                   [.13, .09, .02], 6), bark)


# ---- fire and light ----------------------------------------------------------------------------

@model()
def brazier(m):
    """Three legs, an iron bowl and a fire."""
    for i in range(3):
        a = 2 * pi * i / 3 + .5
        x, y = cos(a), sin(a)
        leg = curve([(x * .42, y * .42, 0), (x * .26, y * .26, .32), (x * .2, y * .2, .6), (x * .36, y * .36, .86),
                     (x * .44, y * .44, .98)], 3)
        m.add(tube(leg, taper(leg, .05, .05, .05, .01), 6), ('ink', 'iron'), gloss=.4)
    m.add(lathe([(0, .55), (.2, .58), (.36, .74), (.4, .86), (.43, .86), (.43, .92), (.34, .92), (.3, .82), (0, .8)],
                12),
          ('basalt', 'iron'), gloss=.5)
    m.add(band(.41, .85, .91, .045, 12), GOLD, gloss=.8)
    for i in range(9):
        a, out = i * 2.4, .05 + .024 * i
        m.add(ball(.085, 6, 4), 'lava' if i % 2 else 'ink', at=(cos(a) * out, sin(a) * out, .86),
              rot=(i * 40, i * 20, 0),
              glow=i % 2)
    flame(m, (0, 0, .82), .75)


@model()
def torch(m):
    """Stands on the floor or leans on a wall."""
    m.add(lathe([(.24, 0), (.22, .08), (.08, .12), (.05, .2)], 8), ('ink', 'iron'), gloss=.4)
    m.add(tube([(0, 0, .15), (0, 0, 1.45)], .045, 7), ('hide', 'wood'))
    m.add(lathe([(.06, 1.3), (.15, 1.5), (.17, 1.6), (.1, 1.6), (0, 1.55)], 8), ('ink', 'iron'), gloss=.5)
    flame(m, (0, 0, 1.5), .55, seed=3)


@model(ground=False)
def banner(m):
    """Blue cloth on a pole with a crossbar."""
    m.add(lathe([(.26, 0), (.24, .1), (.06, .16)], 8), STONE)
    m.add(tube([(0, 0, .1), (0, 0, 2.9)], .04, 7), ('hide', 'wood'))
    m.add(tube([(-.6, 0, 2.65), (.6, 0, 2.65)], .03, 6), GOLD, gloss=.8)
    m.add(sheet(9, 9, lambda u, t: (u * .5, -.05 + .05 * sin(t * 6 + u * 2),
                                    2.62 - 1.5 * t - .28 * (1 - abs(u)) * (t > .9))),
          ('navy', 'blue'))
    flame_emblem(m, (0, -.13, 1.6), .62, GOLD, glow=.5)
    m.add(spike((0, 0, 2.88), (0, 0, 3.15), .07, 4), GOLD, gloss=.8)


# ---- what breaks, and what harms ---------------------------------------------------------------

JAR = [(0, 0), (.2, .01), (.31, .18), (.33, .36), (.26, .56), (.15, .66), (.15, .74), (.2, .78), (.17, .8), (.12, .74),
       (0, .7)]


@model()
def jar(m):
    m.add(lathe(JAR, 12), ('navy', 'blue'), gloss=.4)
    for z, r in ((.2, .315), (.5, .285)):
        m.add(band(r, z, z + .06, .02, 12), ('fur', 'bone'))
    for i in range(6):
        a = 2 * pi * i / 6
        m.add(box(.03, .03, .16, 0), 'bone', at=(cos(a) * .33, sin(a) * .33, .38),
              rot=(0, 30 if i % 2 else -30, degrees(a) + 90))


@model()
def jar_tall(m):
    m.add(lathe([(r * .9, z * 1.35) for r, z in JAR], 12), ('dark teal', 'teal'), gloss=.4)
    for z in (.36, .66):
        m.add(band(.28, z, z + .08, .025, 12), GOLD, gloss=.6)
    m.both(tube(curve([(.13, 0, .98), (.32, 0, .95), (.27, 0, .7)], 3), .03, 6), ('dark teal', 'teal'), gloss=.4)


def shards(m, colors, seed):
    dice = random.Random(seed)
    for i in range(11):
        a, out = i * 2.4, .12 + .06 * i
        piece = [(dice.uniform(.07, .15) * cos(b), dice.uniform(.07, .15) * sin(b)) for b in (0, 1.4, 2.9, 4.3)]
        m.add(slab(piece, .035, .008), colors, at=(cos(a) * out, sin(a) * out, .05),
              rot=(dice.uniform(50, 120), dice.uniform(-20, 20), dice.uniform(0, 360)))


@model(ground=False)
def jar_shards(m):
    shards(m, ('navy', 'blue'), 1)


@model(ground=False)
def crate_shards(m):
    dice = random.Random(4)
    for i in range(9):
        a, out = i * 2.4, .1 + .07 * i
        m.add(box(dice.uniform(.3, .6), .13, .05, .01), ('hide', 'wood'),
              at=(cos(a) * out, sin(a) * out, .05 + .02 * (i % 3)),
              rot=(dice.uniform(-10, 10), dice.uniform(-12, 12), dice.uniform(0, 180)))


@model()
def crate(m):
    m.add(box(.78, .78, .76, .02), ('ink', 'hide'), at=(0, 0, .4))
    for turn in range(4):
        a = radians(turn * 90)
        for i in range(4):
            place = V((-.3 + i * .2, -.4))
            m.add(box(.18, .05, .74, .012), ('leather', 'wood'), at=(place.x * cos(a) - place.y * sin(a),
                                                                    place.x * sin(a) + place.y * cos(a), .4),
                  rot=(0, 0, turn * 90))
    for z in (.07, .73):
        for turn in (0, 90):
            for side in (-1, 1):
                at = V((0, side * .42, z)) if turn == 0 else V((side * .42, 0, z))
                m.add(box(.92, .08, .13, .015), ('basalt', 'iron'), at=at, rot=(0, 0, turn), gloss=.5)
    for i in range(4):
        m.add(box(.18, .78, .04, .01), ('leather', 'wood'), at=(-.3 + i * .2, 0, .79))


@model()
def barrel(m):
    m.add(lathe([(0, .02), (.28, 0), (.36, .3), (.38, .5), (.36, .7), (.28, 1), (.24, .96), (0, .95)], 12),
          lambda p: mix('hide', 'wood', .4 + .6 * (round(atan2(p.y, p.x) * 6 / pi) % 2)))
    for z, r in ((.14, .315), (.8, .325)):
        m.add(band(r, z, z + .08, .025, 12), ('basalt', 'iron'), gloss=.5)


def springing():
    """Teeth that wait under the floor. Attack is the whole blow: out at once, back after 1.2 s."""
    rig = chain((0, 0, 0), (0, 0, 1))
    down, up = {'at:b1': (0, 0, -1.06)}, {'at:b1': (0, 0, 0)}
    rig.clips = {'Idle': clips.Clip(.1, lambda t: down), 'Out': clips.Clip(.1, lambda t: up),
                 'Ready': clips.Clip(.4, lambda t: {'at:b1': (.01 * sin(t * 40), 0, -.62)}),
                 'Attack': clips.Clip(1.6, clips.keyed((0, down), (.06, {'at:b1': (0, 0, .12)}), (.1, up), (.75, up),
                                                       (1, down)))}
    return rig


@model(springing, smooth=20)
def spikes(m):
    """A trap of 2 m by 2 m, with a red frame that warns from afar."""
    m.add(box(2, 2, .08, .02), ('ink', 'ink'), at=(0, 0, .02))
    for turn in (0, 90, 180, 270):
        a = radians(turn)
        m.add(box(2.1, .12, .12, .02), ('wine', 'crimson'), at=(sin(a), cos(a), .03), rot=(0, 0, -turn), glow=.25)
    for x in range(4):
        for y in range(4):
            at = V((-.72 + x * .48, -.72 + y * .48, .03))
            m.add(lathe([(.13, .03), (.16, .05), (.13, .06), (.1, .045), (0, .045)], 8), ('ink', 'iron'), at=at)
            m.add(lathe([(.085, -.3), (.09, .1), (.05, .6), (0, .95)], 6),
                  lambda p: mix('iron', 'crimson', (p.z - .55) * 3),
                  'b1', at=at, gloss=.7)


def dropping():
    """Falls for 2 s, lies, and crumbles into the ground."""
    rig = chain((0, 0, .7), (0, 0, 1.7))

    def fall(t):
        return {'at:b1': (0, 0, 24 * (1 - t ** 2)), 'b1': (200 * (1 - t), 120 * (1 - t), 0)}
    rig.clips = {'Idle': clips.Clip(.1, lambda t: {}), 'Fall': clips.Clip(2, fall),
                 'End': clips.Clip(.8, clips.keyed((0, {}), (.15, clips.swelled('b1', -.15)),
                                                   (1, {'at:b1': (0, 0, -1.6), 'size:b1': (.7, .7, .7)})))}
    return rig


def boulder(m, bone, at, cracked):
    """Glows below, where it hit; the cracked one glows all through."""
    at, dice = V(at), random.Random(9)
    m.add(ball(.68, 9, 6), lambda p: mix('lava', 'basalt', (p.z + .65) * (.9 if cracked else 1.7)), bone, at,
          glow=1 if cracked else lambda p: (-.2 - p.z) * 2)
    for i in range(12):
        a, b = i * 2.4, -1 + 2 * (i + .5) / 12
        out = V((cos(a) * sqrt(1 - b * b), sin(a) * sqrt(1 - b * b), b)) * (.62 if cracked else .52)
        m.add(ball(.27, 6, 4), ('basalt', 'slate') if b > -.2 or cracked else ('lava', 'ink'), bone, at + out,
              (i * 50, i * 30, 0),
              (1, dice.uniform(.8, 1.2), 1), glow=.5 if b < -.5 and not cracked else 0)


@model(dropping, smooth=20)
def falling_rock(m):
    boulder(m, 'b1', (0, 0, .7), False)


@model(dropping, smooth=20)
def falling_rock_cracked(m):
    boulder(m, 'b1', (0, 0, .7), True)


@model(ground=False, smooth=20)
def meteor(m):
    """The rock with its tail of fire."""
    m.add(ball(.5, 9, 6), ('lava', 'ink'), glow=lambda p: (.1 - p.z) * 1.5)
    for i in range(9):
        a, out = i * 2.4, .1 + .035 * i
        x, y = cos(a) * out, sin(a) * out
        m.add(tube([(x, y, 0), (x * 1.5, y * 1.5, .7), (x * .6, y * .6, 2.2 - .13 * i)], [.2, .2, 0], 6),
              lambda p: mix('flame', 'crimson', p.z * .7), glow=.9)
