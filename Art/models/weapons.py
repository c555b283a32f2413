"""The seven weapons: what floats beside the player (w001 and so on), what strikes and what flies.

A show model has its grip at the origin and its shaft upwards. Hammer and star strike towards +x, with the clips Idle
(on the way), Attack (0.35 s) and HideState; spears and all that flies point to -y."""
from kit import *

SHAFT = ('hide', 'wood')
FROST = ('blue', 'ice')
BLOOD = ('5a1466', 'd63ba0')           # a hero's blood is ruby and violet: red belongs to the enemies


SHOWN = dict(ground=False, size=1.5)        # floats beside a player of 2 m
STRIKES = dict(ground=False, size=1.6)
FLIES = dict(ground=False, size=1.4)


def striking():
    """A weapon that swings over its grip, from the far side down towards +x."""
    def swung(turn, size=1.0):
        return {'b1': (0, turn, 0), 'size:b1': (size, size, size)}
    rig = chain((0, 0, .25), (0, 0, 1.2))
    rig.clips = {
        'Idle': clips.Clip(.4, lambda t: swung(-75 + 6 * sin(2 * pi * t))),
        'Attack': clips.Clip(.35, clips.keyed((0, swung(-75)), (.25, swung(-100, 1.1)), (.6, swung(88, 1.15)),
                                              (.85, swung(82, 1.1)), (1, swung(84, .05)))),
        'HideState': clips.Clip(.1, lambda t: swung(84, .001))}
    return rig


def thrusting():
    """A spear that stretches in its thrust and fades into its tip at the end."""
    rig = chain((0, 0, 0), (0, -1, 0))
    rig.clips = {
        'Idle': clips.Clip(.4, lambda t: {'b1': (0, 30 * sin(2 * pi * t), 0)}),
        'Attack': clips.Clip(.2, lambda t: {'b1': (0, 360 * t, 0), 'size:b1': (1 - .2 * t, 1 + .35 * t, 1 - .2 * t)}),
        'End': clips.Clip(.2, lambda t: {'size:b1': (1 - .99 * t, 1 - .6 * t, 1 - .99 * t)}),
        'HideState': clips.Clip(.1, lambda t: {'size:b1': (.001, .001, .001)})}
    return rig


# ---- W001, the storm hammer --------------------------------------------------------------------

def hammer(m, bone=None, lift=0.0, size=1.0, metal=STEEL, mark='rune'):
    def put(shape, color, at=(0, 0, 0), rot=(0, 0, 0), **look):
        m.add(shape, color, bone, V(at) * size + V((0, 0, lift)), rot, size, **look)
    put(tube([(0, 0, -.16), (0, 0, .62)], .032, 8), SHAFT)
    for i in range(5):
        put(lathe([(.03, -.02), (.044, 0), (.03, .02)], 8), 'leather', (0, 0, -.1 + i * .045), (12, 0, 0))
    put(lathe([(0, -.05), (.05, -.03), (.055, 0), (.03, .03)], 8), GOLD, (0, 0, -.17), gloss=.8)
    put(box(.46, .23, .25, .045), metal, (0, 0, .66), gloss=.7)
    for side in (-1, 1):
        put(box(.075, .285, .305, .035), GOLD, (side * .185, 0, .66), gloss=.8)
        put(box(.07, .2, .22, .03), metal, (side * .25, 0, .66), gloss=.7)
        for x, z, turn, tall in ((0, .66, 0, .15), (.025, .69, 50, .1), (-.025, .63, 50, .1)):
            put(box(.026, .02, tall, 0), mark, (x, side * .115, z), (0, turn, 0), glow=1)
    put(lathe([(.05, .78), (.06, .8), (.025, .83), (0, .9)], 6), GOLD, gloss=.8)


@model(**SHOWN)
def w001(m):
    """Storm Hammer."""
    hammer(m)


@model(striking, **STRIKES)
def w001_strike(m):
    hammer(m, 'b1', .42, 1.5)


@model(striking, **STRIKES)
def w001_stomp(m):
    """The falling hammer: heavier, with teeth on its faces."""
    hammer(m, 'b1', .5, 2.1, ('basalt', 'iron'))
    for side in (-1, 1):
        for y in (-.13, .13):
            for z in (1.75, 2.02):
                m.add(spike((side * .58, y, z), (side * .78, y, z), .07, 4), GOLD, 'b1', gloss=.7)


@model(**FLIES)
def ice_fang(m):
    """Two jaws of ice that snap shut."""
    for turn in (0, 180):
        for i in range(5):
            x, tall = (i - 2) * .16, .62 - .1 * abs(i - 2)
            m.add(tube([(x, 0, -.05), (x * 1.1, -.05, tall * .5), (x * .8, .05, tall)], [.1, .075, 0], 5), FROST,
                  rot=(0, 0, turn), at=(0, .28 if turn else -.28, 0), glow=.25, gloss=.9)


@model(**FLIES)
def burning_star(m):
    """A falling star in white and gold."""
    m.add(ball(.2, 8, 6), ('gold', 'white'), glow=1)
    for i in range(10):
        a, b = i * 2.4, -1 + 2 * (i + .5) / 10
        out = V((cos(a) * sqrt(1 - b * b), sin(a) * sqrt(1 - b * b), b))
        m.add(spike(out * .15, out * .42, .09, 4), ('gold', 'flame'), glow=.8)
    for i in range(3):
        m.add(spike((0, .1, 0), (cos(i * 2.1) * .12, .95, sin(i * 2.1) * .12), .12, 5),
              lambda p: mix('white', 'blue', p.y), glow=.8)


# ---- W002, the ash spear and its eleven sisters ------------------------------------------------

def spear(m, blade=STEEL, glow=0.0, bone=None, cloth='blue', long=1.0, barbs=0):
    """Points to -y, its grip at the origin."""
    m.add(tube([(0, .62, 0), (0, -.66 * long, 0)], .03, 7), SHAFT, bone)
    m.add(tube([(0, -.6 * long, 0), (0, -.7 * long, 0)], .05, 7), GOLD, bone, gloss=.8)
    tip = curve([(0, -.68 * long, 0), (0, -.8 * long, 0), (0, -1.0 * long, 0), (0, -1.3 * long, 0)], 2)
    m.add(tube(tip, [.045, .1, .125, .12, .095, .05, 0], 4, flat=.35), blade, bone, gloss=.8, glow=glow)
    m.add(tube([(0, -.76 * long, 0), (0, -1.22 * long, 0)], [.05, .01], 4), light(blade[1], .5), bone, glow=glow)
    m.add(spike((0, .6, 0), (0, .8, 0), .045), GOLD, bone, gloss=.8)
    for side in (-1, 1):
        m.add(tube([(0, -.58, 0), (side * .09, -.46, .01), (side * .12, -.24, .02)], [.03, .055, .01], 5, flat=.4),
              shades(cloth),
              bone)
        for i in range(barbs):
            y = -.74 * long - i * .13
            m.add(tube([(side * .06, y, 0), (side * .19, y - .04, 0), (side * .23, y + .12, 0)], [.035, .03, 0], 4),
                  blade,
                  bone, glow=glow)


@model(**SHOWN)
def w002(m):
    """Ash Spear: upright, as it floats."""
    spear(m)
    m.points = [V((p.x, p.z, -p.y)) for p in m.points]


@model(thrusting, ground=False)
def w002_strike(m):
    spear(m, bone='b1', long=1.25)


def sister(number, blade, cloth, glow=.5, **shape):
    """The spear of an augment: w002a1 to w002a11."""
    def build(m):
        spear(m, blade, glow, 'b1', cloth, 1.25, **shape)
    build.__name__ = f'w002a{number}'
    model(thrusting, ground=False)(build)


sister(1, BLOOD, 'd63ba0', barbs=3)                                     # Blood Javelin
sister(2, ('gold', 'white'), 'gold')                                    # Golden Strike
sister(3, ('violet', 'b48cf0'), 'violet', barbs=1)                      # Conqueror
sister(4, ('rune', 'white'), 'rune', .9, barbs=2)                       # Storm Caller
sister(5, ('dark teal', 'teal'), 'teal', barbs=2)                       # Viper
sister(6, ('gold', 'flame'), 'gold', .8, barbs=1)                       # Ember
sister(7, ('blue', 'ice'), 'ice')                                       # Numbing
sister(8, ('steel', 'white'), 'snow', .2, barbs=1)                      # Guardian
sister(9, ('brass', 'fur'), 'wood', .1, barbs=1)                        # Quake
sister(10, ('basalt', 'steel'), 'navy', 0, barbs=3)                     # Giantbane
sister(11, ('ink', 'iron'), 'slate', 0, barbs=1)                        # Heavy


# ---- W003, frost shards ------------------------------------------------------------------------

def crystal(m, base, tip, thick, color=FROST, glow=.3, bone=None):
    base, tip = V(base), V(tip)
    m.add(tube([base, base.lerp(tip, .25), base.lerp(tip, .68), tip], [thick * .3, thick, thick * .8, 0], 6), color,
          bone,
          gloss=.9, glow=glow)


@model(**SHOWN, smooth=10)
def w003(m):
    """Frost Shards: a crown of ice round a rune."""
    for i in range(6):
        a = 2 * pi * i / 6
        x, y = cos(a), sin(a)
        crystal(m, (x * .16, y * .16, .08 + .05 * (i % 2)), (x * .34, y * .34, .62 - .16 * (i % 2)), .085)
    crystal(m, (0, 0, -.1), (0, 0, .8), .13, ('ice', 'white'), .45)
    m.add(band(.2, .1, .18, .04, 12), GOLD, gloss=.8)


@model(**FLIES, smooth=10)
def ice_shard(m):
    crystal(m, (0, .3, 0), (0, -.42, 0), .1)
    for x in (-.09, .09):
        crystal(m, (x * .5, .34, 0), (x * 1.6, -.02, .02), .05)


@model(**FLIES, smooth=10)
def freeze_shard(m):
    """The bigger shard that freezes."""
    crystal(m, (0, .42, 0), (0, -.62, 0), .17, ('ice', 'white'), .55)
    for i in range(5):
        a = 2 * pi * i / 5
        crystal(m, (cos(a) * .06, .4, sin(a) * .06), (cos(a) * .26, -.05, sin(a) * .26), .07)


@model(**FLIES, smooth=10)
def icicle(m):
    """Falls point first."""
    crystal(m, (0, 0, 1.1), (0, 0, 0), .2, ('white', 'blue'), .35)
    for i in range(4):
        crystal(m, (cos(i * 1.6) * .12, sin(i * 1.6) * .12, 1.15), (cos(i * 1.6) * .2, sin(i * 1.6) * .2, .55), .09)


# ---- W004, the blood star ----------------------------------------------------------------------

def star(m, at, size, bone=None):
    at = V(at)
    m.add(ball(.21 * size, 12, 8), BLOOD, bone, at, gloss=.9, glow=.35)
    for turn in ((0, 0, 0), (90, 0, 0), (0, 90, 0)):
        m.add(band(.2 * size, -.035 * size, .035 * size, .03 * size, 14), STEEL, bone, at, turn, gloss=.8)
    for i in range(14):
        a, b = i * 2.4, -1 + 2 * (i + .5) / 14
        out = V((cos(a) * sqrt(1 - b * b), sin(a) * sqrt(1 - b * b), b))
        m.add(spike(at + out * .18 * size, at + out * .4 * size, .055 * size, 5), STEEL, bone, gloss=.8)


def links(m, points, bone=None, size=1.0):
    for i, p in enumerate(points):
        m.add(lathe([(.03, -.012), (.05, -.012), (.05, .012), (.03, .012), (.03, -.012)], 8), GOLD, bone, p,
              (90 if i % 2 else 0, 0, 90 if i % 2 else 0), size, gloss=.8)


@model(**SHOWN)
def w004(m):
    """Blood Star: a morning star with a ruby heart."""
    m.add(tube([(0, 0, -.2), (0, 0, .42)], .034, 8), SHAFT)
    m.add(lathe([(.035, .4), (.06, .42), (.06, .48), (0, .52)], 8), GOLD, gloss=.8)
    m.add(lathe([(0, -.28), (.055, -.24), (.05, -.19), (.03, -.17)], 8), GOLD, gloss=.8)
    chain_way = curve([(0, 0, .5), (.1, 0, .64), (.26, 0, .66), (.36, 0, .54)], 2)
    links(m, chain_way)
    star(m, (.4, 0, .3), 1)


@model(striking, **STRIKES)
def w004_strike(m):
    links(m, [(0, 0, .3 + i * .075) for i in range(9)], 'b1', 1.5)
    star(m, (0, 0, 1.25), 1.6, 'b1')


@model(**FLIES, smooth=10)
def blood_spike(m):
    """Thorns of blood that burst out of the ground."""
    for i in range(9):
        a, out, tall = i * 2.4, .09 * i, 1.5 - .13 * i
        x, y = cos(a) * out, sin(a) * out
        m.add(tube([(x, y, -.1), (x * 1.2, y * 1.2, tall * .5), (x * 1.6, y * 1.6, tall)], [.14, .1, 0], 5), BLOOD,
              gloss=.9, glow=.3)


# ---- W008, the yew bow -------------------------------------------------------------------------

@model(**SHOWN)
def w008(m):
    """Yew Bow with a string of light."""
    half = curve([(0, -.02, .02), (0, -.1, .28), (0, -.02, .58), (0, .14, .76), (0, .1, .86)], 3)
    for side in (1, -1):
        path = [V((p.x, p.y, p.z * side)) for p in half]
        m.add(tube(path, taper(path, .045, .045, .03, .02), 7), lambda p: mix('wood', 'hide', abs(p.z) * 1.2))
        for k in (4, 8):
            m.add(tube([path[k], path[k + 1]], .05, 8), GOLD, gloss=.8)
        m.add(tube([path[-2], (0, .2, 0)], .008, 4), 'rune', glow=1)
    m.add(tube([(0, -.02, -.11), (0, -.02, .11)], .055, 8), 'leather')
    m.both(tube([(.02, -.03, .12), (.1, -.07, .26), (.04, -.03, .4)], [.02, .04, 0], 5, flat=.4), ('blue', 'snow'))
    m.points = [V((p.y, -p.x, p.z)) for p in m.points]                  # shows its curve to whoever looks at the player


def arrow(m, head=STEEL, feather=('blue', 'snow'), glow=0.0, size=1.0):
    m.add(tube([(0, .5 * size, 0), (0, -.5 * size, 0)], .02 * size, 6), SHAFT)
    m.add(tube([(0, -.44 * size, 0), (0, -.54 * size, 0), (0, -.78 * size, 0)], [.03 * size, .085 * size, 0], 4,
               flat=.5),
          head, gloss=.8, glow=glow)
    for i in range(3):
        a = 2 * pi * i / 3 + pi / 2
        m.add(slab([(0, .22), (.1, .3), (.1, .52), (0, .44)], .015, 0), feather, rot=(-90, degrees(a), 0), scale=size,
              glow=glow * .5)


@model(**FLIES)
def w008_arrow(m):
    arrow(m)


@model(**FLIES)
def stun_arrow(m):
    """Blunt and heavy, with a ring of gold."""
    arrow(m, GOLD, ('brass', 'gold'), .3, 1.3)
    m.add(band(.09, -.05, .05, .04, 10), GOLD, at=(0, -.5, 0), rot=(90, 0, 0), gloss=.8)


@model(**FLIES)
def gale_arrow(m):
    """An arrow of wind."""
    arrow(m, ('ice', 'white'), ('teal', 'snow'), .7, 1.3)
    twist = [(cos(i * .7) * (.1 + .012 * i), -.55 + i * .075, sin(i * .7) * (.1 + .012 * i)) for i in range(18)]
    m.add(tube(twist, taper(twist, 0, .035, 0), 5), ('teal', 'white'), glow=.6)


# ---- W011, the rune staff ----------------------------------------------------------------------

@model(**SHOWN)
def w011(m):
    """Rune Staff: roots that hold a blue star."""
    shaft = curve([(0, 0, -.45), (.02, 0, -.1), (-.02, 0, .25), (0, 0, .55)], 3)
    m.add(tube(shaft, taper(shaft, .025, .035, .045), 7), SHAFT)
    for i in range(4):
        a = 2 * pi * i / 4 + .4
        root = curve([(0, 0, .5), (cos(a) * .15, sin(a) * .15, .64), (cos(a) * .17, sin(a) * .17, .82),
                      (cos(a) * .04, sin(a) * .04, .98)], 2)
        m.add(tube(root, taper(root, .035, .035, .025, .004), 6), ('wood', 'bone'))
    m.add(ball(.1, 10, 7), ('blue', 'rune'), at=(0, 0, .76), glow=.95)
    for z in (-.05, .42):
        m.add(band(.035, z, z + .05, .025, 9), GOLD, gloss=.8)
    rune(m, 'kaunan', (0, -.045, .12), .6)


def bolt(m, colors, size=1.0):
    """A drop of light with a tail."""
    path = curve([(0, -.22, 0), (0, -.14, 0), (0, .05, 0), (0, .5, 0)], 3)
    m.add(tube([p * size for p in path], [r * size for r in taper(path, 0, .15, .1, 0)], 8),
          lambda p: mix(*colors, p.y / size * 2), glow=1)
    for i in range(3):
        a = 2 * pi * i / 3
        m.add(spike(V((cos(a) * .08, 0, sin(a) * .08)) * size, V((cos(a) * .2, .32, sin(a) * .2)) * size, .05 * size,
                    4),
              colors[1], glow=.9)


@model(**FLIES)
def staff_bolt(m):
    bolt(m, ('white', 'rune'))


@model(**FLIES)
def ice_bolt(m):
    bolt(m, ('white', 'ice'), .85)
    crystal(m, (0, .1, 0), (0, -.34, 0), .08, ('ice', 'white'), .6)


@model(**FLIES)
def orb(m):
    """The bomb that circles the player: a caged star."""
    m.add(ball(.17, 12, 8), ('violet', 'rune'), glow=.95)
    for turn in ((0, 0, 0), (90, 0, 0), (0, 90, 0)):
        m.add(band(.2, -.018, .018, .022, 16), GOLD, rot=turn, gloss=.8)


@model(**FLIES)
def mana_blade(m):
    """A blade of light without a hilt."""
    m.add(slab([(0, -.5), (.07, -.38), (.1, .1), (0, .62), (-.1, .1), (-.07, -.38)], .05, .02), ('blue', 'rune'),
          rot=(90, 0, 0), glow=.8)
    m.add(slab([(0, -.34), (.03, -.26), (.04, .1), (0, .44), (-.04, .1), (-.03, -.26)], .07, .01), 'white',
          rot=(90, 0, 0),
          glow=1)


@model(smooth=12)
def frozen_trap(m):
    """A ring of ice teeth round a rune."""
    m.add(lathe([(0, .02), (.42, .02), (.5, .08), (.56, 0)], 12), ('blue', 'ice'), glow=.2, gloss=.8)
    for i in range(8):
        a = 2 * pi * i / 8
        crystal(m, (cos(a) * .5, sin(a) * .5, 0), (cos(a) * .36, sin(a) * .36, .34), .07)
    m.add(lathe([(0, 0), (.12, .08), (0, .3)], 6), 'rune', glow=1)


# ---- W015, ward runes --------------------------------------------------------------------------

def ward(m, name, at, size=1.0, turn=0.0, color='rune'):
    """A small standing stone with a glowing rune on both sides."""
    at = V(at)
    m.add(slab([(-.13, -.2), (.13, -.2), (.16, .06), (.07, .24), (-.06, .25), (-.16, .08)], .09, .025),
          ('slate', 'ash'),
          None, at, (0, 0, turn), size)
    m.add(box(.24, .1, .035, .005), GOLD, None, at + V((0, 0, -.17 * size)), (0, 0, turn), size, gloss=.8)
    for side in (0, 180):
        a = radians(turn + side)
        rune(m, name, at + V((sin(a) * .035 * size, -cos(a) * .035 * size, -.12 * size)), size, turn + side,
             color=color)


@model(**SHOWN, smooth=20)
def w015(m):
    """Ward Runes: three stones round a spark."""
    for x, z, turn, name in ((-.32, .28, -24, 'algiz'), (0, .52, 0, 'tiwaz'), (.32, .34, 24, 'raido')):
        ward(m, name, (x, abs(x) * .4, z), 1, turn)
    m.add(ball(.07, 8, 6), ('blue', 'rune'), at=(0, .1, .14), glow=1)


def ward_stone(name, number, color='rune'):
    def build(m):
        ward(m, name, (0, 0, 0), 1.5, 0, color)
    build.__name__ = f'ward_stone_{number}'
    model(**FLIES, smooth=20)(build)


for number, name in enumerate(('algiz', 'tiwaz', 'raido', 'gebo'), 1):
    ward_stone(name, number)


# ---- what two characters bring along -----------------------------------------------------------

@model(**FLIES)
def spike_rocket(m):
    """Flies off the bastion's back."""
    m.add(tube([(0, .34, 0), (0, .3, 0), (0, -.1, 0), (0, -.45, 0)], [.06, .085, .1, 0], 7), STEEL, gloss=.8)
    m.add(band(.08, -.03, .03, .035, 8), GOLD, at=(0, .05, 0), rot=(90, 0, 0), gloss=.8)
    for i in range(3):
        m.add(slab([(.06, 0), (.2, .1), (.2, .24), (.06, .2)], .02, 0), ('navy', 'blue'), rot=(-90, i * 120, 0),
              at=(0, .14, 0))
    m.add(spike((0, .34, 0), (0, .8, 0), .07, 6), ('white', 'rune'), glow=1)


def lashing():
    points = [(0, -.55 * i, .9 - .05 * i) for i in range(7)]

    def lash(t):
        """A wave runs down the whip; it is out from 0.15 to 0.45 s."""
        out = {f'b{i}': (0, 0, 0) for i in range(1, 7)}
        reach = min(1, t * 5) * (1 if t < .7 else max(.01, 1 - (t - .7) * 4))
        for i in range(1, 7):
            wave = sin(2 * pi * (t * 2.2 - i * .14))
            out[f'b{i}'] = (10 * wave, 0, 34 * wave * (1 - t))
        return {**out, 'size:b1': (1, reach, 1)}
    rig = chain(*points)
    rig.clips = {'Attack': clips.Clip(.6, lash)}
    return rig


@model(lashing, ground=False)
def poison_whip(m):
    """The serpent's whip, with a snake's head at its end."""
    path = curve([(0, -.55 * i, .9 - .05 * i) for i in range(7)], 4)
    bones = [f'b{i}' for i in range(1, 7)]
    m.add(tube(path, [r * (1 if i % 2 else .8) for i, r in enumerate(taper(path, .05, .075, .07, .05))], 7),
          lambda p: mix('dark teal', 'teal', .5 + .5 * cos(p.y * 22)), bones, gloss=.5)
    m.add(tube([(0, -3.25, .6), (0, -3.4, .6), (0, -3.65, .58)], [.06, .13, .04], 8, flat=.6), ('dark teal', 'teal'),
          'b6',
          gloss=.5)
    m.both(ball(.035, 6, 4), 'rune', 'b6', (.08, -3.45, .66), glow=1)
    m.both(spike((.04, -3.6, .57), (.04, -3.66, .46), .02, 4), 'white', 'b6')
