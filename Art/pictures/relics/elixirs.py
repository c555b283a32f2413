"""The seventeen elixirs: the bottle grows with the tier, liquid and sign tell what they raise."""
from bench import *

SHAPES = (
    [(0, -.42), (.26, -.4), (.36, -.22), (.33, 0), (.13, .16), (.12, .34)],                         # a round flask
    [(0, -.5), (.3, -.5), (.32, -.4), (.24, .04), (.12, .2), (.11, .4)],                            # a tall cone
    [(0, -.52), (.2, -.5), (.4, -.24), (.4, .0), (.2, .14), (.14, .24), (.13, .42)],                # a fat globe
    [(0, -.56), (.12, -.54), (.34, -.3), (.22, -.06), (.34, .14), (.14, .3), (.13, .46)])           # a double one

ELIXIRS = dict(     # tier, liquid, sign as strokes or the outline of a shape
    T6001=(0, '2fb89a', 'heart'), T6002=(0, 'f2a02a', 'sword'), T6003=(0, '4fb8ff', 'spark'),
    T6004=(0, '9aa8bd', 'shield'),
    T6005=(0, '6fd0e8', 'arrow'), T6006=(1, 'ffd24a', 'eye'), T6007=(1, 'f2a02a', 'arrow'), T6008=(1, 'e0405a', 'drop'),
    T6009=(1, '6fc24a', 'clover'), T6010=(2, '2fb89a', 'heart'), T6011=(2, 'f28a2a', 'sword'),
    T6012=(2, '4f8fff', 'spark'),
    T6013=(2, 'ffc02a', 'arrow'), T6014=(3, 'ff7a3a', 'burst'), T6015=(3, 'ffe08a', 'wing'),
    T6016=(3, '8a6aff', 'spark'),
    T6017=(3, 'ffd24a', 'eye'))

SIGNS = dict(
    heart=[(0, -.13), (.13, .02), (.12, .1), (.06, .13), (0, .08), (-.06, .13), (-.12, .1), (-.13, .02)],
    sword=[(0, .17), (.04, .1), (.03, -.04), (.1, -.04), (.1, -.08), (.03, -.08), (.03, -.16), (-.03, -.16),
           (-.03, -.08), (-.1, -.08), (-.1, -.04), (-.03, -.04), (-.04, .1)],
    spark=[(0, .16), (.035, .035), (.16, 0), (.035, -.035), (0, -.16), (-.035, -.035), (-.16, 0), (-.035, .035)],
    shield=[(0, .14), (.12, .1), (.11, -.04), (0, -.15), (-.11, -.04), (-.12, .1)],
    arrow=[(0, .15), (.13, .0), (.05, .0), (.05, -.14), (-.05, -.14), (-.05, .0), (-.13, .0)],
    eye=[(-.17, 0), (-.08, .08), (.08, .08), (.17, 0), (.08, -.08), (-.08, -.08)],
    drop=[(0, .16), (.1, -.02), (.08, -.12), (0, -.15), (-.08, -.12), (-.1, -.02)],
    clover=[(0, .02), (.12, .14), (.15, .02), (.15, -.08), (.03, -.03), (.03, -.16), (-.03, -.16), (-.03, -.03),
            (-.15, -.08), (-.15, .02), (-.12, .14)],
    burst=[(.16 * sin(i * pi / 8) * (1 if i % 2 else .55),
            .16 * cos(i * pi / 8) * (1 if i % 2 else .55)) for i in range(16)],
    wing=[(-.12, -.12), (-.13, .02), (-.02, .1), (.16, .14), (.12, .04), (.08, .02), (.06, -.06), (-.02, -.06)])


def elixir(tier, liquid, sign):
    def build(r):
        shape = SHAPES[tier]
        r.flask(shape, liquid, 'gold' if tier > 1 else 'wood')
        wide = max(radius for radius, _ in shape)
        z = -.2 if tier != 3 else -.3
        r.front([(0, -.03), (.2, -.03), (.21, 0), (.18, .02), (0, .02)], 'gold', (0, -wide - .0, z), 8)
        r.put(slab([(x * .95, y * .95) for x, y in SIGNS[sign]], .05, .004), 'ink', (0, -wide - .03, z))
        if tier == 3:
            for side in (-1, 1):
                r.put(tube(curve([(side * .14, 0, .34), (side * .46, 0, .3), (side * .42, 0, -.1), (side * .3, 0, -.2)],
                                 5), .035, 8), 'gold')
        if tier:
            r.put(band(wide * .98 if tier == 2 else .21, -.02, .02, .03, 20), 'gold', (0, 0, -.1 if tier == 2 else .1))
    return build


for name, look in ELIXIRS.items():
    relic(name, turn=(0, 12, 0), size=.8 + .03 * look[0])(elixir(*look))
