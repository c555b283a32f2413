"""What enemies throw: red and hot, and all of it flies towards -y."""
from kit import *

flying = model(ground=False, size=1.5)


@flying
def fireball(m):
    """A glowing seed with tongues of flame that reach round it from behind."""
    m.add(ball(.19, 12, 8), ('lava', 'flame'), glow=.9)
    for i in range(9):
        a, length = i * 2.4, .42 + .4 * (i * .618 % 1)
        path = [(.12, -.16), (.2, -.04), (.19, .14), (.13, .14 + length * .5), (.03, .14 + length)]
        m.add(tube([(cos(a + y) * out, y, sin(a + y) * out) for out, y in path], [0, .08, .1, .065, 0], 7),
              lambda p: mix('flame', 'crimson', (p.y + .14) * 1.6), glow=.6)


@flying
def ember(m):
    """A small hot seed."""
    m.add(tube([(0, .34, 0), (0, .1, 0), (0, -.08, 0), (0, -.2, 0)], [0, .09, .12, 0], 7),
          lambda p: mix('flame', 'chili', p.y * 3), glow=1)


@flying
def knife(m):
    """The cherries' throwing knife."""
    m.add(tube([(0, .3, 0), (0, .08, 0)], .035, 6), ('ink', 'crimson'))
    m.add(slab([(-.1, .04), (.1, .04), (.05, 0), (-.05, 0)], .06, .01), GOLD, rot=(90, 0, 0), at=(0, .08, 0), gloss=.8)
    m.add(tube([(0, .06, 0), (0, -.1, 0), (0, -.32, 0), (0, -.56, 0)], [.06, .085, .07, 0], 4, flat=.35),
          ('iron', 'white'), gloss=.8)
    m.add(tube([(0, .02, 0), (0, -.4, 0)], [.03, .005], 4), ('lava', 'flame'), glow=1)


@flying
def mage_bolt(m):
    """The tamer's bolt: a burning skull of a pepper."""
    m.add(ball(.17, 10, 7), ('wine', 'chili'), gloss=.5)
    m.both(ball(.045, 7, 5), 'flame', at=(.07, -.14, .04), glow=1)
    m.add(slab([(-.07, .02), (.07, .02), (0, -.06)], .05, 0), 'flame', at=(0, -.15, -.05), glow=1)
    for i in range(5):
        a = 2 * pi * i / 5
        m.add(spike((cos(a) * .1, .06, sin(a) * .1), (cos(a) * .14, .55, sin(a) * .14), .08), ('lava', 'flame'),
              glow=.9)


@flying
def burning_fur(m):
    """A tuft from the goat's fleece."""
    for i in range(9):
        a, out = i * 2.4, .04 * sqrt(i)
        m.add(tube([(cos(a) * out, -.25, sin(a) * out), (cos(a) * out * 2.4, 0, sin(a) * out * 2.4),
                    (cos(a) * out * 3, .3, sin(a) * out * 3)], [.03, .07, 0], 5),
              ('e03a14', 'ffb030'), glow=.7)


def crescent(m, wide, upright):
    """A sickle of fire, its back to the front."""
    outer = [(cos(a) * wide, sin(a) * wide) for a in (radians(195 + i * 15) for i in range(11))]
    inner = [(cos(a) * wide * .9, sin(a) * wide * .5 - wide * .05) for a in (radians(335 - i * 14) for i in range(10))]
    m.add(slab(outer + inner, .14, .03), lambda p: mix('flame', 'c8260a', (p.z + wide) * 1.6 / wide),
          rot=(-90, 90 if upright else 0, 0), glow=.85)


@flying
def fire_crescent(m):
    """Surtr's spin sends these along the ground."""
    crescent(m, 1.3, False)


@flying
def fire_slash(m):
    """The upright slash that Surtr throws."""
    crescent(m, 1.8, True)
