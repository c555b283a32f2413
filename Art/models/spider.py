"""The spicy spider, a mini-boss on eight legs, and its web."""
from kit import *
from kit.clips import Clip, keyed, plus

SIDES = (('L', 1), ('R', -1))
# legs from the front, and how far they point ahead
PAIRS = (('a', 52), ('b', 18), ('c', -18), ('d', -50))
LEGS = [(name, side, s, angle) for name, angle in PAIRS for side, s in SIDES]


def spider_rig():
    """Each leg has an upper bone (aU.L) and a lower one (aD.L)."""
    bones = {'root': ((0, 0, 0), (0, 0, .15), None), 'hips': ((0, .1, 1.1), (0, -.5, 1.1), 'root'),
             'head': ((0, -.55, 1.05), (0, -1.1, 1.0), 'hips'), 'rear': ((0, .35, 1.15), (0, 1.4, 1.5), 'hips')}
    for name, side, s, angle in LEGS:
        out = V((s * cos(radians(angle)), -sin(radians(angle)), 0))
        hip, knee, foot = (out * far + V((0, -.05, high)) for far, high in ((.42, 1.05), (1.35, 1.95), (2.1, 0)))
        bones[f'{name}U.{side}'] = (hip, knee, 'hips')
        bones[f'{name}D.{side}'] = (knee, foot, f'{name}U.{side}')
    return Rig(bones, moves())


def legs(part, turn, only='abcd'):
    """The same turn for both sides of the legs named."""
    return {f'{name}{part}.{side}': (turn[0], s * turn[1], s * turn[2]) for name, side, s, _ in LEGS if name in only}


def step(t, swing, lift, lean=0.0):
    out = {'hips': (lean, 0, 3 * sin(2 * pi * t)), 'at:hips': (0, 0, .05 * sin(4 * pi * t)),
           'rear': (6 * sin(4 * pi * t), 0, 0)}
    for i, (name, side, s, _) in enumerate(LEGS):
        phase = 2 * pi * (t + (.5 if (i // 2 + i) % 2 else 0))
        out[f'{name}U.{side}'] = (0, -s * lift * max(0, cos(phase)), s * swing * sin(phase))
    return out


STAND = step(.25, 2, 0)
REARED = {'hips': (-30, 0, 0), 'at:hips': (0, .3, .35), 'head': (-10, 0, 0), **legs('U', (-55, -20, 14), 'a'),
          **legs('U', (-28, -12, 0), 'b'), **legs('D', (-20, 0, 0), 'a')}
STRIKE = {'hips': (22, 0, 0), 'at:hips': (0, -.55, -.25), 'head': (-26, 0, 0), **legs('U', (26, 0, -12), 'a')}
LOW = {'hips': (8, 0, 0), 'at:hips': (0, .15, -.4), 'rear': (-24, 0, 0), **legs('U', (0, -16, 0))}
SPIT = {**LOW, 'hips': (16, 0, 0), 'rear': (50, 0, 0)}
ON_ITS_BACK = {'hips': (0, 168, 0), 'at:hips': (0, 0, -.35), **legs('U', (0, 50, 0)), **legs('D', (0, 62, 0))}


def moves():
    """Named like the states of its animator."""
    def trembling(t):
        return plus(LOW, {'at:hips': (.02 * sin(12 * pi * t), 0, 0)})

    def chewing(t):
        return plus(STRIKE, {'head': (20 * sin(4 * pi * t), 0, 0)})

    def drumming(t):
        return plus(REARED, legs('D', (8 * sin(8 * pi * t), 0, 0), 'a'))

    def dazed(t):
        return plus(LOW, {'head': (18, 0, 8 * sin(2 * pi * t))})
    slam = plus(STRIKE, {'at:hips': (0, .4, -.2)})
    missed = plus(LOW, {'head': (20, 0, 18)})
    return {
        'Idle': Clip(1.6, lambda t: step(t, 2, 0)), 'Walk': Clip(.8, lambda t: step(t, 14, 14)),
        'Run': Clip(.42, lambda t: step(t, 22, 18, 4)), 'Hit': Clip(.3, keyed((0, STAND), (.3, LOW), (1, STAND))),
        'Dead': Clip(1.1, keyed((0, STAND), (.35, REARED), (.8, ON_ITS_BACK), (1, ON_ITS_BACK)), True),
        'MOVE001_SS': Clip(1, keyed((0, STAND), (.4, REARED), (.5, REARED), (.6, STRIKE), (.75, STRIKE), (1, STAND))),
        'MOVE002_SS_CHRGE': Clip(.6, trembling), 'MOVE002_SS_STAGE': Clip(.5, chewing),
        'MOVE002_SS_FAILED': Clip(1, keyed((0, STRIKE), (.5, missed), (1, STAND))),
        'MOVE003_SS': Clip(1.2, keyed((0, STAND), (.3, SPIT), (.8, SPIT), (1, STAND))),
        'MOVE004_SS_GHARGE': Clip(.7, drumming),
            'MOVE004_SS_STAGE': Clip(.5, keyed((0, REARED), (.4, slam), (1, REARED))),
        'Overloaded': Clip(1.8, dazed)}


@model(spider_rig)
def spicy_spider(m):
    """A mini-boss: a bell pepper on eight cayenne legs."""
    skin = ('wine', 'chili')
    rear = curve([(0, .2, 1.12), (0, .5, 1.25), (0, .95, 1.5), (0, 1.45, 1.72), (0, 1.72, 1.78)], 3)
    m.add(tube(rear, taper(rear, .2, .62, .82, .62, .12), 22, lambda a, t: 1 + .09 * cos(5 * a)), skin, ['rear'],
          gloss=.6)
    for i in range(7):
        a = 2 * pi * i / 7
        m.add(tube([(cos(a) * .1, 1.66, 1.78 + sin(a) * .1), (cos(a) * .36, 1.62, 1.78 + sin(a) * .36),
                    (cos(a) * .62, 1.4, 1.74 + sin(a) * .62)],
                   [.08, .14, 0], 5, flat=.4), ('stalk', 'leaf'), 'rear')
    m.add(tube([(0, 1.62, 1.78), (0, 1.95, 1.95), (.04, 2.1, 2.15)], [.13, .09, .1], 7), ('stalk', 'leaf'), 'rear')
    for z, y, size in ((2.3, .9, .17), (2.16, 1.25, .12), (2.2, .55, .12)):      # a warning on its back
        m.add(slab([(-size, 0), (0, size * 1.5), (size, 0), (0, -size * 1.5)], .08, .01), ('lava', 'flame'), 'rear',
              (0, y, z + .02), (-78, 0, 0), glow=1)
    m.add(ball(.46, 14, 9), skin, 'hips', (0, -.12, 1.08), scale=(1.1, 1.15, .8), gloss=.55)
    m.add(ball(.4, 14, 9), ('crimson', 'chili'), 'head', (0, -.72, 1.06), scale=(1.1, 1, .9), gloss=.55)
    for x, z, r in ((.13, 1.16, .085), (.28, 1.2, .06), (.12, 1.32, .05), (.34, 1.08, .045)):
        m.both(ball(r, 9, 6), ('orange', 'flame'), 'head', (x, -1.08 + x * .55 + (z - 1.16) * .5, z), glow=1)
    m.both(tube([(.14, -1.0, .92), (.2, -1.2, .82), (.1, -1.28, .55)], [.09, .085, 0], 6), ('ink', 'crimson'), 'head',
           gloss=.5)
    for x in (-.1, 0, .1):
        m.add(spike((x, -1.08, .92), (x, -1.12, .78), .035, 4), 'bone', 'head')
    for name, side, _, _ in LEGS:
        upper, lower = f'{name}U.{side}', f'{name}D.{side}'
        hip, knee, foot = m.rig.head(upper), m.rig.head(lower), m.rig.tail(lower)
        m.add(tube([hip, hip.lerp(knee, .3), knee], [.09, .15, .09], 8), skin, upper, gloss=.55)
        m.add(ball(.115, 8, 5), ('lava', 'flame'), lower, knee, glow=.7)
        shin = [knee, knee.lerp(foot, .3) + (knee - hip) * .08, foot]
        m.add(tube(shin, [.1, .12, 0], 7), lambda p: mix('ink', 'crimson', p.z * .8), lower, gloss=.5)


@model(ground=False)
def spider_web(m):
    """A sticky web on the ground, 3 m wide."""
    count = 9
    for i in range(count):
        a, b = 2 * pi * i / count, 2 * pi * (i + 1) / count
        m.add(tube([(0, 0, .06), (cos(a) * 1.55, sin(a) * 1.55, .03)], [.045, .025], 4), ('flame', 'bone'), glow=.3)
        for r in (.45, .85, 1.25):
            middle = (a + b) / 2
            m.add(tube([(cos(a) * r, sin(a) * r, .05), (cos(middle) * r * .82, sin(middle) * r * .82, .04),
                        (cos(b) * r, sin(b) * r, .05)], .02, 4),
                  ('orange', 'bone'), glow=.3)
