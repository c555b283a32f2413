"""What the player collects. Gold, blue and orchid, never red."""
from kit import *


@model(ground=False, shade=.2, size=1.25)
def coin(m):
    m.add(lathe([(0, -.035), (.17, -.035), (.2, -.02), (.2, .02), (.17, .035), (0, .035)], 14), GOLD, at=(0, 0, .25),
          rot=(90, 0, 0), gloss=.9)
    for turn in (0, 180):
        rune(m, 'fehu', (0, .022 if turn else -.022, .14), .85, turn, color='brass')


@model(ground=False, shade=.1, smooth=5, size=1.15)
def exp_shard(m):
    """Experience: a star, in a colour that neither ice nor any decoration has. It leans back, to be seen from above."""
    points = [(sin(pi * i / 5) * (.125 if i % 2 else .27), cos(pi * i / 5) * (.125 if i % 2 else .27)) for i in range(10)]
    m.add(slab(points, .09, .035), ('9a30e8', 'cf62f5'), at=(0, 0, .25), rot=(-60, 0, 0), gloss=.9, glow=.3)


@model(ground=False, size=1.5)
def herb(m):
    """The healing herb: silver-blue leaves round a white bloom, tied with gold."""
    for i in range(7):
        a = 2 * pi * i / 7
        x, y = cos(a), sin(a)
        m.add(tube([(x * .02, y * .02, .08), (x * .13, y * .13, .26), (x * .2, y * .2, .4 + .05 * (i % 2)),
                    (x * .28, y * .28, .5)],
                   [.02, .06, .05, 0], 5, flat=.4), ('dark teal', 'teal') if i % 2 else ('teal', 'ice'))
    m.add(tube([(0, 0, 0), (0, 0, .45)], .022, 6), ('dark teal', 'teal'))
    m.add(band(.035, .07, .12, .03, 9), GOLD, gloss=.8)
    for i in range(6):
        a = 2 * pi * i / 6
        m.add(tube([(0, 0, .44), (cos(a) * .08, sin(a) * .08, .5), (cos(a) * .12, sin(a) * .12, .6)], [.02, .045, 0],
                   5),
              ('ice', 'white'), glow=.35)
    m.add(ball(.045, 7, 5), 'gold', at=(0, 0, .53), glow=.4)


def lid():
    """Idle is shut, Open lifts the lid, Opened keeps it."""
    rig = chain((0, .34, .5), (0, .34, 1.0))

    def turned(angle):
        return {'b1': (-angle, 0, 0)}
    rig.clips = {'Idle': clips.Clip(.1, lambda t: {}), 'Opened': clips.Clip(.1, lambda t: turned(100)),
                 'Shake': clips.Clip(.4, lambda t: {'root': (0, 4 * sin(t * 6 * pi), 0),
                                                    'b1': (-8 * abs(sin(t * 6 * pi)), 0, 0)}),
                 'Open': clips.Clip(.5, clips.keyed((0, {}), (.2, turned(-3)), (.7, turned(112)), (1, turned(100))))}
    return rig


def coffer(m, wood, metal, stone, legs=False, bone='root', lift=0.0):
    """A box 1.1 m wide with a rounded lid on the bone b1."""
    up = V((0, 0, lift))
    m.add(box(1.1, .7, .5, .04), wood, bone, up + V((0, 0, .27)))
    m.add(box(.98, .58, .06, .01), 'ink', bone, up + V((0, 0, .5)))
    dice = random.Random(1)
    for _ in range(22):
        m.add(lathe([(0, -.015), (.08, -.015), (.08, .015), (0, .015)], 7), 'gold', bone,
              up + V((dice.uniform(-.4, .4), dice.uniform(-.24, .24), .5 + dice.uniform(0, .05))),
              (dice.uniform(-30, 30), dice.uniform(-30, 30), 0), gloss=.9, glow=.12)
    arch = [(-.35, .02), (.35, .02), (.33, .2), (.2, .32), (0, .36), (-.2, .32), (-.33, .2)]
    m.add(slab(arch, 1.1, .03), wood, 'b1', up + V((0, 0, .51)), (0, 0, 90))
    for x in (-.42, 0, .42):
        m.add(box(.1, .75, .55, .02), metal, bone, up + V((x, 0, .275)), gloss=.8)
        m.add(slab([(a * 1.09, b * 1.09) for a, b in arch], .1, .02), metal, 'b1', up + V((x, 0, .51)), (0, 0, 90),
              gloss=.8)
    m.add(box(.24, .08, .26, .03), metal, 'b1', up + V((0, -.4, .56)), gloss=.8)
    m.add(lathe([(0, -.04), (.06, 0), (0, .04)], 6), stone, 'b1', up + V((0, -.45, .56)), (90, 0, 0), glow=.9)


@model(lid)
def chest(m):
    """The plain chest: wood and iron."""
    coffer(m, ('hide', 'wood'), STEEL, 'rune')


@model(lid)
def chest_gold(m):
    """The rich chest: blue lacquer and gold."""
    coffer(m, ('navy', 'blue'), GOLD, 'white')
