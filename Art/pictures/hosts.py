"""The three prophets and the smith. They appear only in pictures, so they are not among the game's models."""
from people import *


def standing(body, stance, **limbs):
    """A rig with a single pose."""
    def make_rig():
        rig = body()
        pose = rig.aimed(stance, **limbs)
        rig.clips = {'Idle': Clip(1, lambda t: pose)}
        return rig
    return make_rig


def wrinkles(m, *lines):
    for line in lines:
        inlay(m, [on_head(x, -1, z) for x, z in line], .005, 'tan', 'head', both=True)


@model(standing(woman, {'chest': (6, 0, 0), 'head': (-4, 7, 0)}, arm_R=(-.8, -.3, -.5), fore_R=(-.5, -.7, .5), prop_R=(-.05, 0, 1),
                arm_L=(.7, -.5, -.5), fore_L=(.4, -.8, .45)), size=1.4)
def volva(m):
    """The old seeress: a hood, grey braids, a staff with a crescent, and a raven on her shoulder."""
    skirt(m, 'navy', GOLD, hem=.02, wide=.38)
    bodice(m, 'blue')
    slim_arms(m, ('navy', 'blue'), ('ash', 'snow'))
    womans_face(m, 'snow', 'rune', lips='9a5a6a', stern=1.2, smile=1.2, skin='e0a888')
    wrinkles(m, [(.045, -.07), (.08, -.1), (.092, -.14)], [(.06, -.05), (.11, -.062), (.16, -.04)])
    m.add(tube([on_head(0, -.22, 0), on_head(0, -.29, -.05), on_head(0, -.285, -.09)], [.018, .032, .012], 6), 'e0a888', 'head')
    inlay(m, [on_head(0, -1, z) for z in (.1, .13, .16)], .014, 'rune', 'head', glow=.8)
    parted_hair(m, ('ash', 'snow'), long=0, braids=True)
    open_hood(m, '2c4f9a', 'gold', ((0, .2, .42), (.05, .3, .62)))
    stole(m, ('basalt', 'ash'))
    cape(m, 'navy', long=1, wide=.3)
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, .85, 0)), grip + V((0, -.5, 0))], .026, 7), ('hide', 'wood'), 'prop.R')
    crescent = [grip + V((sin(a) * .14, -.64 + cos(a) * .14, 0)) for a in (radians(d) for d in range(-140, 141, 20))]
    m.add(tube(crescent, taper(crescent, .004, .04, .004), 6), bone='prop.R', **GILT)
    m.add(ball(.07, 8, 6), 'rune', 'prop.R', grip + V((0, -.66, 0)), glow=.9)
    tongue(m, m.rig.tail('hand.L'), (.12, -.2, -.1), .06, 'hand.L', (.02, 0, 0), ('white', 'rune', 'blue'), flat=1)

    start, black = len(m.points), ('ink', '3a4468')
    m.add(tube([(.2, 0, -.1), (.06, 0, .02), (-.03, 0, .12), (-.05, 0, .2)], [.02, .09, .085, .04], 8), black, 'chest', gloss=.3)
    m.add(ball(.066, 8, 6), black, 'chest', (-.06, 0, .24), gloss=.3)
    m.add(spike((-.1, -.01, .24), (-.22, -.04, .21), .03), 'gold', 'chest')
    m.add(ball(.016, 6, 4), 'rune', 'chest', (-.075, -.058, .255), glow=1)
    m.transform(start, at=(.45, -.02, 1.04))


@model(standing(person, {'chest': (-8, 0, 0), 'head': (-6, -8, -8)}, arm_R=(-1, -.2, -.2), fore_R=(-.7, -.4, .7),
                arm_L=(.7, -.4, -.6), fore_L=(.2, -1, .1)), size=1.4)
def skald(m):
    """The singer: a feathered cap, a curled moustache, an open mouth and a lyre."""
    legs(m)
    torso(m, 'violet', 1.05, skirt=GOLD)
    arms(m, shades('snow'), thick=.9)
    face_of(m, 'brass', eyes='navy', stern=-1.2, nose=1.05)
    blond = ('c88428', 'f7d98a')
    hair(m, blond, .3)
    m.add(ball(.06, 10, 6), '5a1428', 'head', on_head(0, -.19, -.15), scale=(.95, .55, .95))
    m.add(ball(.032, 8, 5), 'e0708a', 'head', on_head(0, -.2, -.178), scale=(1.1, .6, .6))
    curl = curve([(.01, -.265, -.09), (.1, -.255, -.11), (.2, -.22, -.09), (.23, -.22, -.02), (.18, -.23, 0)], 3)
    m.both(tube(curl, taper(curl, .022, .034, .02, .005), 6), blond, 'head', HEAD)
    m.add(spike(on_head(0, -.14, -.22), on_head(0, -.28, -.36), .05, 7), blond, 'head')
    cap = dict(bone='head', at=on_head(0, .02, .17), rot=(-8, 10, 0))
    m.add(lathe([(.25, 0), (.35, .08), (.3, .16), (0, .21)], 14), shades('teal'), **cap)
    m.add(band(.25, -.02, .045, .035), **cap, **GILT)
    tongue(m, on_head(-.22, -.12, .26), (-.26, .05, .3), .08, 'head', (.03, 0, .05), ('ice', 'white', 'white'), flat=.3, glow=.1)
    stole(m, ('pelt', 'bone'))
    cape(m, 'teal', wide=.32, trim='gold')

    start = len(m.points)
    side = curve([(0, 0, 0), (.15, 0, .06), (.19, 0, .24), (.13, 0, .44), (.2, 0, .58)], 3)
    m.both(tube(side, taper(side, .065, .055, .035, .03), 7), ('leather', 'gold'), 'chest', gloss=.3)
    m.add(tube([(-.17, 0, .48), (.17, 0, .48)], .022, 6), 'gold', 'chest')
    for x in (-.075, -.025, .025, .075):
        m.add(tube([(x, 0, .04), (x, 0, .48)], .008, 4), 'white', 'chest', glow=.5)
    m.transform(start, at=(.5, -.4, .76), rot=(0, 14, -10))
    for x, z, turn in ((.88, 1.42, 14), (.6, 1.58, -8), (-.95, 1.42, -16)):
        start = len(m.points)
        m.add(ball(.045, 8, 5), 'flame', 'root', scale=(1.2, .5, .9), glow=.7)
        m.add(tube([(.045, 0, 0), (.045, 0, .15), (.045, 0, .17), (.11, 0, .11)], .013, 4), 'flame', 'root', glow=.7)
        m.transform(start, at=(x, -.3, z), rot=(0, turn, 0))


@model(standing(person, {}), size=1.4)
def talking_head(m):
    """The head without a body: bald, with an eye patch and a bandaged neck, on a cushion."""
    skin = ('8a9a78', 'c8d4a8')
    m.add(ball(.245, 14, 9), skin, 'head', HEAD, scale=(1, .95, 1.06))
    mouth(m, '3a2430', smile=1.1, wide=.1, thick=.016, height=-.15)
    inlay(m, [on_head(.23 * x, -1, .085 - .12 * x) for x in (-.75, -.5, -.25, 0, .25, .5, .75, .95)], .012, 'hide', 'head')
    m.add(ball(.062, 9, 5), 'hide', 'head', on_head(.098, -.212, .03), (0, 0, 22), scale=(1, .4, 1))
    m.add(ball(.048, 9, 6), 'white', 'head', on_head(-.095, -.21, .035), scale=(1.1, .55, 1.05), glow=.15)
    m.add(ball(.024, 7, 5), 'ink', 'head', on_head(-.088, -.233, .035), scale=(1, .5, 1.15))
    m.add(tube([on_head(*p) for p in ((-.03, -.225, .1), (-.1, -.2, .145), (-.18, -.15, .11))], [.016, .026, .01], 6), 'rust', 'head')
    m.add(ball(.055, 9, 6), skin[0], 'head', on_head(0, -.26, -.04), scale=(1, 1, 1.15))
    m.both(ball(.055, 7, 5), skin, 'head', on_head(.25, -.02, 0), scale=(.6, .9, 1.3))
    m.add(band(.04, -.008, .008, .016, 10), bone='head', at=on_head(-.275, -.04, -.1), rot=(90, 0, 0), **GILT)
    whisker = curve([(.01, -.26, -.095), (.11, -.24, -.1), (.19, -.21, -.17), (.22, -.25, -.32)], 3)
    m.both(tube(whisker, taper(whisker, .022, .04, .036, 0), 7), ('rust', 'ginger'), 'head', HEAD)
    tongue(m, on_head(0, -.15, -.21), (0, -.22, -.16), .065, 'head', (.01, 0, 0), ('ginger', 'ginger', 'rust'), flat=1, glow=0)
    tongue(m, on_head(0, 0, .24), (.05, 0, .13), .035, 'head', (.03, 0, 0), ('rust', 'ginger', 'ginger'), flat=1, glow=0)
    for z, tilt in ((-.27, 5), (-.32, -5)):
        m.add(band(.13, -.035, .035, .03), ('fur', 'bone'), 'head', on_head(0, .02, z), (0, tilt, 0))
    m.add(box(.66, .6, .15, .065), shades('violet'), 'root', on_head(0, 0, -.42))
    m.both(lathe([(.04, -.14), (.03, -.03), (0, .02)], 7), bone='root', at=on_head(.33, -.3, -.42), **GILT)
    m.transform(0, at=V((0, 0, .49 * 1.25)) - HEAD * 1.25, scale=1.25)


@model(standing(person, {**pair('thigh', 0, -9), 'chest': (2, 0, -8), 'head': (0, 0, 4)}, arm_R=(-1, -.1, -.1), fore_R=(-.45, -.3, .9),
                prop_R=(-.35, 0, 1), arm_L=(.7, -.4, -.6), fore_L=(0, -1, -.1)), size=1.4)
def smith(m):
    """A dwarf with bare arms, a leather apron and a brown beard, who lifts his hammer."""
    legs(m)
    torso(m, 'blue', 1.25, 'none')
    m.add(slab([(-.24, .84), (.24, .84), (.34, .62), (.32, .22), (-.32, .22), (-.34, .62)], .05, .015), ('hide', 'leather'), ['hips', 'chest'],
          (0, -.325, 0))
    arms(m, SKIN, thick=1.35)
    face_of(m, 'ink', stern=.8, nose=1.4)
    start = len(m.points)
    beard(m, ('4a2418', '9c5028'), 1.1)
    m.points[start:] = [p + V((0, min(0, p.z - 1.15) * .5, 0)) for p in m.points[start:]]
    m.both(ball(.055, 7, 5), SKIN, 'head', on_head(.25, -.02, 0), scale=(.6, .9, 1.3))
    m.add(band(.205, .135, .195, .025), shades('teal'), 'head', HEAD)
    tongue(m, on_head(.2, .08, .16), (.2, .04, -.08), .045, 'head', (0, 0, .03), ('teal',) * 3, glow=0)
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, .16, 0)), grip + V((0, -.36, 0))], .032, 7), ('hide', 'wood'), 'prop.R')
    m.add(box(.38, .19, .19, .03), STEEL, 'prop.R', grip + V((0, -.34, 0)), gloss=.4)
    m.add(box(.1, .21, .21, .015), bone='prop.R', at=grip + V((0, -.34, 0)), **GILT)
