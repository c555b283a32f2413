"""Clips: a length in seconds and a pose for each moment from 0 to 1. Sets of clips belong to a rig.

A pose turns bones by degrees about the character's own axes: +x tips the top forward (so a hanging limb goes forward
with -x), +z turns to the character's left; mirrored limbs take (x, -y, -z). 'at:bone' shifts, 'size:bone' scales."""
from math import cos, pi, sin
from typing import Callable, NamedTuple


class Clip(NamedTuple):
    seconds: float
    pose: Callable[[float], dict]
    grounded: bool = False      # lifted wherever it would sink into the floor


def keyed(*keys):
    """(moment, pose) pairs: eases from one pose to the next."""
    def pose(t):
        for (start, a), (end, b) in zip(keys, keys[1:]):
            if t <= end:
                part = (t - start) / (end - start)
                return blend(a, b, part * part * (3 - 2 * part))
        return keys[-1][1]
    return pose


def rest_of(bone):
    return (1, 1, 1) if bone.startswith('size:') else (0, 0, 0)


def blend(a, b, part):
    return {k: tuple(p + (q - p) * part for p, q in zip(a.get(k, rest_of(k)), b.get(k, rest_of(k))))
            for k in {**a, **b}}


def plus(a, b):
    return {k: tuple(p + q - r for p, q, r in zip(a.get(k, rest_of(k)), b.get(k, rest_of(k)), rest_of(k)))
            for k in {**a, **b}}


def pair(name, x=0, y=0, z=0):
    """The same turn for a limb and its mirror image."""
    return {name + '.L': (x, y, z), name + '.R': (x, -y, -z)}


def swelled(bone, amount):
    """Stretched upwards and thinner, or squashed when negative."""
    side = 1 - amount * .5
    return {'size:' + bone: (side, side, 1 + amount)}


# ---- two legs ----------------------------------------------------------------------------------

STAND = {**pair('arm', 0, 22), 'fore.L': (-25, 0, 0), 'fore.R': (-30, 0, 0), 'prop.R': (-35, 0, 0)}
WIND_UP = {'chest': (-12, 0, -34), 'spine': (-8, 0, -14), 'head': (8, 0, 34), 'arm.R': (-120, -8, 20),
           'fore.R': (-40, 0, 0), 'prop.R': (45, 0, 0), 'arm.L': (-35, 10, 0), 'fore.L': (-50, 0, 0),
           'thigh.L': (-28, 0, 0), 'shin.L': (25, 0, 0), 'thigh.R': (14, 0, 0), 'shin.R': (14, 0, 0),
           'at:hips': (0, .06, -.03), 'cape': (10, 0, 0)}
BLOW = {'chest': (26, 0, 32), 'spine': (16, 0, 12), 'head': (-18, 0, -26), 'arm.R': (-48, -12, 12),
        'fore.R': (-8, 0, 0), 'prop.R': (28, 0, 0), 'arm.L': (40, 10, 0), 'fore.L': (-30, 0, 0),
        'thigh.L': (-42, 0, 0), 'shin.L': (42, 0, 0), 'thigh.R': (26, 0, 0), 'shin.R': (14, 0, 0),
        'at:hips': (0, -.14, -.08), 'cape': (4, 0, 0), 'cape2': (25, 0, 0)}
REEL = {'chest': (-24, 0, 14), 'spine': (-12, 0, 0), 'head': (-16, 0, 0), **pair('arm', -30, -20),
        **pair('fore', -50), 'at:hips': (0, .1, -.02), 'thigh.R': (20, 0, 0), 'thigh.L': (-12, 0, 0)}
RAISED = {**pair('arm', -150, 10), **pair('fore', -25), 'chest': (-14, 0, 0), 'head': (-8, 0, 0),
          'spine': (-8, 0, 0)}
SLAM = {**pair('arm', -40, -6), **pair('fore', -10), 'chest': (38, 0, 0), 'spine': (26, 0, 0), 'head': (-30, 0, 0),
        'at:hips': (0, -.1, -.06), **pair('thigh', -22, 0), **pair('shin', 30)}


def idle(t):
    s, c = sin(2 * pi * t), cos(2 * pi * t)
    return plus(STAND, {
        'spine': (2 + 1.5 * s, 0, 0), 'chest': (1.5 * s, 0, 3), 'head': (-2 * s, 0, -3 + 4 * c),
        'at:hips': (0, 0, -.012 + .012 * s), 'cape': (3 * c, 0, 0), 'cape2': (4 * s, 0, 0), **pair('arm', 0, -3 * s),
        'thigh.L': (-3 - 2 * s, 0, 0), 'shin.L': (5 + 4 * s, 0, 0), 'thigh.R': (-2 * s, 0, 0),
        'shin.R': (2 + 4 * s, 0, 0)})


def gait(swing, bounce, lean, arms):
    """Walking and running: how far the legs swing, how high it bounces, how far it leans, how far the arms swing."""
    def pose(t):
        s, c = sin(2 * pi * t), cos(2 * pi * t)
        out = dict(STAND)
        for side, ahead, lift in (('.L', s, c), ('.R', -s, -c)):
            lift = max(0, lift)
            out['thigh' + side] = (-swing * ahead - 6 * lift, 0, 0)
            out['shin' + side] = (8 + swing * 1.5 * lift, 0, 0)
            out['foot' + side] = (swing * .3 * ahead, 0, 0)
            out['arm' + side] = (arms * ahead, 22 if side == '.L' else -22, 0)
            out['fore' + side] = (-35 - arms * .4 * abs(ahead), 0, 0)
        out['hips'], out['spine'] = (0, 4 * s, -7 * s), (lean * .5, 0, 0)
        out['chest'], out['head'] = (lean, -3 * s, 14 * s), (-lean * .7, 0, -7 * s)
        out['at:hips'] = (0, 0, bounce * abs(c) - bounce * .4)
        out['cape'] = (lean * -.2 + 4 + 5 * cos(4 * pi * t), 0, 7 * s)
        out['cape2'] = (6 + lean + 14 * sin(4 * pi * t), 8 * s, 10 * c)
        return out
    return pose


def lying(hip):
    return {'hips': (-84, 0, 8), 'at:hips': (0, .25, -hip + .12), **pair('arm', 0, -30), 'thigh.L': (-18, -14, 0),
            'thigh.R': (-6, 14, 0), 'shin.L': (26, 0, 0), 'shin.R': (10, 0, 0), 'head': (-8, 0, 24),
            'prop.R': (40, 0, 0)}


def falling(hip):
    down = lying(hip)
    return keyed((0, STAND), (.3, plus(REEL, {'hips': (-20, 0, 0)})), (.75, down),
                 (.85, plus(down, {'at:hips': (0, 0, .04)})), (1, down))


def walker(hip):
    return {'Idle': Clip(1.6, idle), 'Walk': Clip(.9, gait(26, .03, 4, 22)), 'Run': Clip(.56, gait(48, .07, 15, 44)),
            'Hit': Clip(.35, keyed((0, STAND), (.3, REEL), (1, STAND))), 'Dead': Clip(.9, falling(hip), True)}


def enemy(hip):
    """A foe on two legs: one arm strikes; 'Charge' crouches and trembles before a special attack."""
    crouch = {'chest': (18, 0, 0), 'spine': (14, 0, 0), 'head': (-14, 0, 0), **pair('arm', 35, -25),
              **pair('fore', -60), **pair('thigh', -30), **pair('shin', 48), 'at:hips': (0, .04, -hip * .18)}

    def charge(t):
        return plus(crouch, {'at:hips': (.015 * sin(12 * pi * t), 0, .01 * sin(16 * pi * t))})
    return {**walker(hip), 'Charge': Clip(.5, charge),
            'Attack': Clip(.6, keyed((0, STAND), (.32, WIND_UP), (.46, WIND_UP), (.6, BLOW), (.78, BLOW), (1, STAND)))}


def slammer(hip):
    """A brute: both fists come down."""
    return {**enemy(hip), 'Attack': Clip(.8, keyed((0, STAND), (.35, RAISED), (.5, RAISED), (.62, SLAM), (.8, SLAM),
                                                   (1, STAND)))}


def floater(hip):
    """Hovers: nothing walks, the body sways and leans into its way."""
    def hover(lean, height):
        def pose(t):
            s, c = sin(2 * pi * t), cos(2 * pi * t)
            return plus(STAND, {'at:hips': (0, 0, height * s), 'spine': (lean + 3 * c, 0, 0), 'chest': (lean, 0, 4 * s),
                                'hips': (lean * .5, 3 * c, 0), 'head': (-lean, 0, 0),
                                **pair('arm', 8 * c, -10 - 6 * s)})
        return pose
    throw = {**BLOW, 'at:hips': (0, -.1, .05)}
    ready = {**WIND_UP, 'at:hips': (0, .06, .1)}
    return {**enemy(hip), 'Idle': Clip(1.8, hover(0, .05)), 'Walk': Clip(1.2, hover(8, .05)),
            'Run': Clip(.9, hover(16, .07)),
            'Attack': Clip(.7, keyed((0, STAND), (.35, ready), (.5, ready), (.62, throw), (.8, throw), (1, STAND)))}


# ---- players -----------------------------------------------------------------------------------

FISTS_ON_HIPS = {**pair('arm', 8, -4), **pair('fore', -14, 92), 'chest': (-8, 0, 0), 'head': (-4, 0, 0)}
CHEER = {'arm.R': (-10, 92, 0), 'fore.R': (0, 22, 0), 'arm.L': (8, -4, 0), 'fore.L': (-14, 92, 0),
         'chest': (-8, 0, 10), 'head': (-12, 0, -8), 'spine': (-4, 0, 0)}
FOLDED = {**pair('arm', -18, 26), 'fore.L': (-66, 0, -104), 'fore.R': (-84, 0, 100), 'chest': (-5, 0, -8),
          'head': (6, 0, 14)}


def player(hip):
    """A player's character: its weapon floats beside it, so the empty hand only leads the blow."""
    dash = {'chest': (24, 0, 0), 'spine': (20, 0, 0), 'hips': (14, 0, 0), 'head': (-40, 0, 0), **pair('arm', 62, 8),
            **pair('fore', -14), 'thigh.L': (-62, 0, 0), 'shin.L': (56, 0, 0), 'thigh.R': (42, 0, 0),
            'shin.R': (34, 0, 0), 'at:hips': (0, -.05, -.06), 'cape': (4, 0, 0), 'cape2': (34, 0, 0)}

    def held(stance, sway):
        """A stance for the podium: breathes, and `sway` moves it along."""
        def pose(t):
            s, c = sin(2 * pi * t), cos(2 * pi * t)
            return plus(plus(stance, {'spine': (1.5 * s, 0, 0), 'cape': (3 * c, 0, 0), 'cape2': (4 * s, 0, 0)}),
                        {bone: tuple(x * s for x in turn) for bone, turn in sway.items()})
        return pose
    proud = {'thigh.L': (-4, -8, 0), 'thigh.R': (-4, 8, 0)}
    return {**walker(hip),
            'Dash': Clip(.2, keyed((0, plus(dash, {'at:hips': (0, 0, .03)})), (1, dash))),
            'Attack': Clip(.4, keyed((0, STAND), (.25, WIND_UP), (.5, BLOW), (.7, BLOW), (1, STAND))),
            'Pose01': Clip(1.6, held({**CHEER, **proud}, {'arm.R': (6, 0, 0), 'at:hips': (0, 0, .012)})),
            'Pose02': Clip(2, held({**FISTS_ON_HIPS, **proud}, {'head': (0, 0, 8)})),
            'Pose03': Clip(2.4, held({**FOLDED, **proud}, {'head': (3, 0, 0)}))}


def dance(t):
    """Claps and stamps from one foot to the other, arms flying out between the claps: two bars of four."""
    beat = 8 * pi * t
    s, c = sin(beat / 2), cos(beat / 2)
    clap = .5 + .5 * cos(beat)
    out = {**pair('arm', -22 - 34 * clap, -62 + 82 * clap, -28 * clap), **pair('fore', -30 * clap, -30 + 30 * clap,
                                                                               -92 * clap),
           'hips': (0, 9 * s, 22 * sin(2 * pi * t) + 10 * s), 'chest': (-6, -8 * s, -14 * s), 'head': (-4, 10 * s, 0),
           'at:hips': (.07 * s, 0, .06 * abs(c) - .03), 'cape': (14 + 10 * c, 0, 20 * s), 'cape2': (14, 0, 16 * c)}
    for side, lift in (('.L', max(0, s)), ('.R', max(0, -s))):
        out['thigh' + side], out['shin' + side] = (-55 * lift, 0, 0), (75 * lift, 0, 0)
    return out


# ---- four legs ---------------------------------------------------------------------------------

def trot(swing, bounce, gallop):
    def pose(t):
        out = {}
        for leg, phase in (('fore.L', 0), ('fore.R', .5 - gallop * .35), ('hind.L', .5), ('hind.R', 1 - gallop * .35)):
            a = 2 * pi * (t + phase)
            name, side = leg.split('.')
            out[f'{name}U.{side}'] = (-swing * sin(a), 0, 0)
            out[f'{name}D.{side}'] = ((1 if name == 'fore' else -1) * swing * 1.1 * max(0, cos(a)), 0, 0)
        s, c = sin(2 * pi * t), cos(2 * pi * t)
        return {**out, 'at:hips': (0, 0, bounce * abs(s)), 'hips': (5 * gallop * s, 0, 0),
                'chest': (-7 * gallop * s, 0, 0), 'neck': (6 * s, 0, 0), 'tail': (12 * s, 0, 10 * c),
                'tail2': (8, 0, 18 * s)}
    return pose


def beast(hip):
    def stand(t):
        s, c = sin(2 * pi * t), cos(2 * pi * t)
        return {'neck': (4 * s, 0, 0), 'head': (4 * c, 0, 5 * s), 'tail': (0, 0, 16 * s), 'tail2': (0, 0, 16 * c),
                'at:hips': (0, 0, -.01 + .01 * s)}
    coil = {'hips': (-10, 0, 0), 'chest': (6, 0, 0), 'neck': (24, 0, 0), 'head': (-25, 0, 0),
            'at:hips': (0, .16, -.08), **pair('foreU', 25), **pair('hindU', 22)}
    leap = {'hips': (-16, 0, 0), 'neck': (-16, 0, 0), 'head': (14, 0, 0), 'at:hips': (0, -.35, .16),
            'foreU.L': (-55, 0, 0), 'foreU.R': (-48, 0, 0), 'hindU.L': (38, 0, 0), 'hindU.R': (32, 0, 0)}
    fallen = {'hips': (0, 84, 0), 'at:hips': (0, 0, -hip + .12), 'foreU.L': (-25, 0, 0), 'hindU.L': (25, 0, 0),
              'neck': (20, 0, 0)}
    return {'Idle': Clip(1.4, stand), 'Walk': Clip(.8, trot(24, .02, 0)), 'Run': Clip(.46, trot(46, .1, 1)),
            'Charge': Clip(.5, lambda t: plus(coil, {'at:hips': (.015 * sin(12 * pi * t), 0, 0)})),
            'Attack': Clip(.6, keyed((0, {}), (.35, coil), (.45, coil), (.65, leap), (1, {}))),
            'Hit': Clip(.3, keyed((0, {}), (.3, coil), (1, {}))),
            'Dead': Clip(.8, keyed((0, {}), (.7, fallen), (1, fallen)), True)}
