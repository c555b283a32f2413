"""What the gods lend: helpers that come when a prayer is heard, and the small things of their fates."""
from kit import *


def growing():
    """A tree that shoots up (Start), strikes with its boughs at every beat (Attack) and withers (End)."""
    rig = chain((0, 0, 0), (0, 0, 1.5), (0, 0, 3))

    def sway(t):
        return {'b1': (1.5 * sin(2 * pi * t), 1.5 * cos(2 * pi * t), 0),
                'b2': (2.5 * sin(2 * pi * t), 2 * cos(2 * pi * t), 0)}
    seed = {'size:b1': (.02, .02, .02)}
    beat = {'size:b2': (1.14, 1.14, .94), 'b2': (0, 0, 12)}
    rig.clips = {'Idle': clips.Clip(2, sway),
                 'Start': clips.Clip(.7, clips.keyed((0, seed), (.7, {'size:b1': (1.08, 1.08, 1.15)}), (1, sway(0)))),
                 'Attack': clips.Clip(.5, clips.keyed((0, sway(0)), (.3, beat), (1, sway(0)))),
                 'End': clips.Clip(1.1, clips.keyed((0, sway(0)), (.3, {'size:b1': (1.06, 1.06, 1.06)}), (1, seed)))}
    return rig


@model(growing)
def yggdrasil_tree(m):
    """Eir's tree: silver bark, crowns of light green and a ring of roots."""
    bark = ('8a7f86', 'e6dfd2')
    trunk = curve([(0, 0, -.05), (.08, 0, .7), (-.06, .04, 1.4), (.03, 0, 2.1)], 3)
    m.add(tube(trunk, taper(trunk, .42, .25, .2, .15), 9, lambda a, t: 1 + .1 * cos(4 * a)), bark, ['b1', 'b2'])
    for i in range(7):
        a = 2 * pi * i / 7
        root = curve([(cos(a) * .22, sin(a) * .22, .4), (cos(a) * .62, sin(a) * .62, .12),
                      (cos(a + .3) * 1.1, sin(a + .3) * 1.1, -.05)], 2)
        m.add(tube(root, taper(root, .16, .11, .02), 6), bark, 'b1')
    for x, y, z, r in ((0, 0, 2.75, .72), (.62, .1, 2.25, .5), (-.6, .16, 2.35, .52), (.1, -.6, 2.25, .48),
                       (-.1, .62, 2.3, .48), (.05, 0, 3.25, .42)):
        m.add(tube([(0, 0, 1.7), (x * .8, y * .8, z - .1)], [.12, .05], 6), bark, 'b2')
        m.add(ball(r, 9, 6), lambda p: mix('1f5a3a', '8fe39a', (p.z / r + 1) * .5), 'b2', (x, y, z),
              (x * 40, y * 40, 0), glow=.06)
    for i in range(14):
        a, z = i * 2.4, 2.1 + .1 * i
        m.add(ball(.055, 6, 4), ('9df2a6', 'white'), 'b2', (cos(a) * .75, sin(a) * .75, min(z, 3.2)), glow=1)


@model(ground=False)
def tree_seed(m):
    """Flies to where the tree will grow."""
    m.add(tube([(0, .2, 0), (0, .05, 0), (0, -.1, 0), (0, -.22, 0)], [.02, .11, .1, 0], 8), ('2e7a47', '9df2a6'),
          glow=.6)
    m.both(tube([(.02, .12, 0), (.16, .22, .05), (.26, .42, .08)], [.02, .06, 0], 5, flat=.3), ('9df2a6', 'white'),
           glow=.5)


def swimming():
    points = [(0, -.7, 0), (0, -.1, 0), (0, .5, 0), (0, 1.0, 0)]

    def swim(t):
        return {f'b{i}': (13 * sin(2 * pi * t - i * 1.1), 0, 0) for i in range(1, 4)}
    rig = chain(*points)
    rig.clips = {'Idle': clips.Clip(.8, swim), 'Run': clips.Clip(.5, swim)}
    return rig


@model(swimming, ground=False)
def golden_dolphin(m):
    """Njord's dolphin, cast in gold."""
    body = curve([(0, -1.08, -.04), (0, -.82, 0), (0, -.55, .05), (0, -.1, .08), (0, .45, .02), (0, .95, -.02)], 3)
    m.add(tube(body, taper(body, .035, .09, .25, .31, .2, .06), 12), lambda p: mix('fff0c0', 'gold', (p.z + .2) * 2.4),
          ['b1', 'b2', 'b3'], gloss=.9, glow=.18)
    m.add(tube([(0, -.15, .3), (0, .1, .5), (0, .34, .62)], [.12, .09, 0], 6, flat=2.4), GOLD, 'b2', gloss=.9)
    m.both(tube([(.2, -.28, -.05), (.45, -.1, -.16), (.62, .14, -.2)], [.1, .1, 0], 6, flat=.3), GOLD, 'b1', gloss=.9)
    m.both(tube([(0, .88, 0), (.22, 1.08, 0), (.42, 1.3, 0)], [.07, .13, 0], 6, flat=.35), GOLD, 'b3', gloss=.9)
    m.both(ball(.035, 7, 5), 'navy', 'b1', (.17, -.66, .1))


def rising():
    """Sea folk: come out of a whirl (Start), throw (Attack) and sink (End)."""
    rig = humanoid(leg=.5, hip=.1, torso=.6, shoulder=.3, arm=.5, head=.5, motion=clips.floater)
    deep = {'at:root': (0, 0, -2.4), 'root': (0, 0, -360)}
    up = rig.clips['Idle'].pose(0)
    rig.clips = {'Idle': rig.clips['Idle'], 'Attack': clips.Clip(.5, rig.clips['Attack'].pose),
                 'Start': clips.Clip(1.5, clips.keyed((0, deep), (.7, {**up, **clips.RAISED, 'at:root': (0, 0, .3)}),
                                                      (1, up))),
                 'End': clips.Clip(1.2, clips.keyed((0, up), (.25, {**up, 'at:root': (0, 0, .25)}), (1, deep)))}
    return rig


def sea_body(m, light_color='8fe8ff'):
    wave = ('1a3d75', '4c94db')
    body = curve([(0, .1, -.3), (0, .05, .1), (0, 0, .5), (0, -.02, .85), (0, 0, 1.1)], 3)
    m.add(tube(body, taper(body, .5, .3, .2, .27, .16), 14, lambda a, t: 1 + .08 * cos(5 * a + t * 9)),
          lambda p: mix(wave[0], wave[1], p.z * .9), ['root', 'hips', 'spine', 'chest'], gloss=.8, glow=.12)
    for k, (z, r) in enumerate(((.02, .52), (.2, .42))):
        for i in range(9):
            a = 2 * pi * (i + .5 * k) / 9
            m.add(tube([(cos(a) * r, sin(a) * r, z - .12), (cos(a) * r * 1.2, sin(a) * r * 1.2, z + .08),
                        (cos(a) * r * 1.02, sin(a) * r * 1.02, z + .2)],
                       [.11, .09, 0], 5), (wave[1], 'white'), 'root', glow=.2)
    m.add(ball(.24, 12, 8), (wave[1], light_color), 'head', (0, -.03, 1.32), gloss=.8, glow=.2)
    m.both(ball(.045, 7, 5), 'white', 'head', (.09, -.245, 1.34), scale=(1, .6, .7), glow=1)
    claws(m, (wave[1], light_color), .95, .9, legs=False, cuff='gold')
    return wave


@model(rising, ground=False)
def sea_spirit(m):
    """A spirit of Aegir's debt: drowned, cheerful, and it throws well."""
    wave = sea_body(m)
    for i in range(5):
        fin = -.2 + .1 * i
        m.add(tube([(0, .05 + fin * .3, 1.45), (0, .2 + fin * .5, 1.62), (0, .38 + fin, 1.72 - .06 * i)], [.05, .05, 0],
                   5), (wave[1], 'white'), 'head', glow=.3)
    beard = curve([(0, -.22, 1.24), (0, -.26, 1.08), (.04, -.18, .9)], 3)
    m.add(tube(beard, taper(beard, .1, .09, 0), 7), (wave[1], 'white'), 'head')


@model(rising, ground=False, size=2.2)
def sea_spirit_boss(m):
    """The one that collects: crowned, with a trident."""
    wave = sea_body(m, 'b8f4ff')
    m.add(band(.235, 1.4, 1.48, .035, 14), GOLD, 'head', (0, -.03, 0), gloss=.8)
    for i in range(7):
        a = 2 * pi * i / 7 - pi / 2
        m.add(spike((cos(a) * .25, sin(a) * .25 - .03, 1.47), (cos(a) * .32, sin(a) * .32 - .03, 1.72), .04), GOLD,
              'head', gloss=.8)
    for x, long in ((0, .55), (.1, .42), (-.1, .42)):
        lock = curve([(x, -.2, 1.24), (x * 1.5, -.28, 1.04), (x * 1.1, -.2, 1.24 - long)], 3)
        m.add(tube(lock, taper(lock, .09, .1, 0), 7), (wave[1], 'white'), 'head')
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, .6, 0)), grip + V((0, -.8, 0))], .03, 7), GOLD, 'prop.R', gloss=.8)
    for x in (-.14, 0, .14):
        m.add(tube([grip + V((x * .4, -.72, 0)), grip + V((x, -.88, 0)), grip + V((x, -1.2, 0))], [.03, .035, 0], 6),
              GOLD, 'prop.R', gloss=.8)


# ---- Frigg's slot machine ----------------------------------------------------------------------

SYMBOLS = ('teal', 'rune', 'leaf', 'gold', 'blue', 'violet')           # experience, damage, stats, coins, shield, item


@model(ground=False)
def slot_machine(m):
    """The frame. Three reels (slot_reel) fit into it at x = -0.5, 0 and 0.5, 0.62 high."""
    m.add(box(1.9, .5, .22, .04), ('94406b', 'ff9ec7'), at=(0, .05, .1))
    m.add(box(1.9, .5, .22, .04), ('94406b', 'ff9ec7'), at=(0, .05, 1.14))
    for x in (-.86, .86):
        m.add(box(.18, .5, .84, .03), GOLD, at=(x, .05, .62), gloss=.8)
    for x in (-.25, .25):
        m.add(box(.05, .3, .84, .01), GOLD, at=(x, .1, .62), gloss=.8)
    m.add(box(1.6, .05, .84, 0), 'ink', at=(0, .28, .62))
    for i, x in enumerate((-.7, -.35, 0, .35, .7)):
        m.add(spike((x, .05, 1.22), (x * 1.1, .05, 1.5 + .12 * (i == 2)), .09), GOLD, gloss=.8)
        m.add(ball(.05, 7, 5), 'white', at=(x, -.22, 1.14), glow=1)
    m.add(tube([(1.0, .05, .5), (1.12, .05, .62), (1.14, .05, .98)], [.05, .035, .03], 6), STEEL, gloss=.7)
    m.add(ball(.08, 9, 6), ('94406b', 'ff9ec7'), at=(1.14, .05, 1.02), gloss=.8)


@model(ground=False, smooth=15)
def slot_reel(m):
    """Six faces; a sixth of a turn about x shows the next, in the order of SYMBOLS."""
    m.add(lathe([(0, -.2), (.4, -.2), (.4, .2), (0, .2)], 6), 'white', rot=(0, 90, 0))
    for i, (color, name) in enumerate(zip(SYMBOLS, ('ansuz', 'kaunan', 'algiz', 'fehu', 'tiwaz', 'gebo'))):
        a = radians(i * 60)
        start = len(m.points)
        m.add(box(.34, .02, .36, .005), dark(color, .25), at=(0, -.352, 0))
        rune(m, name, (0, -.375, -.13), 1, color='white', wide=.035)
        for k in range(start, len(m.points)):
            m.points[k] = Matrix.Rotation(a, 3, 'X') @ m.points[k]


# ---- small gifts -------------------------------------------------------------------------------

def dart(m, colors, long=1.0):
    path = curve([(0, -.3 * long, 0), (0, -.12, 0), (0, .1, 0), (0, .6 * long, 0)], 3)
    m.add(tube(path, taper(path, 0, .09, .06, 0), 7), lambda p: mix(*colors, p.y * 2), glow=1)
    for turn in (0, 120, 240):
        a = radians(turn)
        m.add(tube([(cos(a) * .04, .0, sin(a) * .04), (cos(a) * .16, .16, sin(a) * .16),
                    (cos(a) * .1, .42, sin(a) * .1)], [.02, .04, 0], 4), colors[1], glow=.7)


@model(ground=False)
def light_dart(m):
    """Forseti's verdict."""
    dart(m, ('white', 'gold'), 1.3)


@model(ground=False)
def wisdom_dart(m):
    """Mimir's thought."""
    dart(m, ('white', '73b2ff'))


@model(ground=False)
def rose_spark(m):
    """Frigg's spark."""
    dart(m, ('white', 'ff9ec7'), .8)


@model(ground=False)
def chain_blade(m):
    """Vidar's blade spins on its chain, flat over the ground."""
    for i in range(4):
        a = radians(90 * i)
        outline = [(.1, -.07), (.42, -.13), (.62, .02), (.4, .05), (.12, .07)]
        turned = [(x * cos(a) - y * sin(a), x * sin(a) + y * cos(a)) for x, y in outline]
        m.add(slab(turned, .06, .015), ('iron', 'white'), rot=(90, 0, 0), gloss=.8)
    m.add(band(.09, -.05, .05, .06, 12), ('7a2924', 'd8684a'), gloss=.7)
    for i in range(5):
        m.add(lathe([(.03, -.012), (.05, -.012), (.05, .012), (.03, .012), (.03, -.012)], 8), GOLD,
              at=(0, .16 + i * .075, .02), rot=(90 if i % 2 else 0, 0, 0), gloss=.8)
