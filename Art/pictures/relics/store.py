"""What the shop of the menus shows."""
from bench import *             # noqa: F403


@relic('Fertilizer', turn=(0, 0, -16), size=.92)
def fertilizer(r):
    """An open sack of good soil: a sprout grows out of it, and the chili that it was lies beside."""
    r.put(lathe([(0, 0), (.5, 0), (.64, .1), (.7, .34), (.64, .62), (.5, .82), (.46, .9), (.54, 1.0), (.6, 1.04), (.54, 1.03),
                 (.47, .96), (0, .94)], 18), 'hide')
    r.put(tube([(.49 * cos(a / 3), .49 * sin(a / 3), .87) for a in range(20)], .035, 7), 'cord')
    r.put(lathe([(.5, .94), (.42, 1.06), (.24, 1.16), (0, 1.2)], 12), lambda p: mix('ink', 'leather', (p.z - .9) * 2.4))
    for i in range(7):
        r.put(ball(.055 + .015 * (i % 3), 7, 5), ('ink', 'leather'), (.36 * cos(i * 2.4), .36 * sin(i * 2.4), 1.05 + .05 * (i % 2)))
    r.put(tube(curve([(0, 0, 1.12), (.03, 0, 1.4), (-.02, -.02, 1.62)], 5), .04, 8),
          ('stalk', 'leaf'))
    r.leaf((-.02, -.03, 1.58), 52, .62, lean=-14)
    r.leaf((-.02, -.03, 1.58), -52, .62, lean=-14)
    r.leaf((-.02, 0, 1.6), 4, .36)
    r.mark('fehu', (0, -.7, .48), 2.1, 'leaf', wide=.04)
    chili = curve([(-1.08, -.3, .3), (-.96, -.42, .16), (-.7, -.55, .12), (-.45, -.7, .1), (-.22, -.86, .16)], 5)
    r.put(tube(chili, taper(chili, .1, .15, .14, .09, .01), 12), 'red')
    r.put(tube(curve([(-1.08, -.3, .3), (-1.14, -.26, .42), (-1.24, -.24, .48)], 4), .035, 7), ('stalk', 'leaf'))
