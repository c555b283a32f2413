"""How the fire giant and his horse move. His clips are named like the states of his animator: ST01 is mounted, ST02
fights with fists, ST03 with the burning sword."""
from kit.clips import *

SADDLE = 1.0        # how far the saddle lies above his hips on foot
HIP = .7

READY = {**STAND, **pair('arm', 0, 10), **pair('thigh', 0, -9), **pair('foot', 0, 9), 'prop.R': (-18, 0, -16)}
UNARMED = {**READY, 'size:prop.R': (.01, .01, .01)}
SEATED = {**pair('thigh', -34, -52), **pair('shin', 40, 34), 'cape': (34, 0, 0), 'cape2': (22, 0, 0),
          'at:hips': (0, 0, SADDLE), 'arm.L': (-30, 12, 0), 'fore.L': (-45, 0, 0),
          'arm.R': (-30, -4, 0), 'fore.R': (-50, 0, 0), 'prop.R': (10, 0, -24)}

SWORD_UP = {'chest': (-16, 0, -34), 'spine': (-10, 0, -12), 'head': (6, 0, 26), 'arm.R': (-150, -6, 20),
            'fore.R': (-30, 0, 0), 'prop.R': (30, 0, 0)}
REARED = {**SWORD_UP, 'hips': (-14, 0, 0), 'at:hips': (0, .3, SADDLE + .1)}       # goes back with the rearing horse
CUT = {'chest': (30, 0, 34), 'spine': (18, 0, 12), 'head': (-20, 0, -24), 'arm.R': (-46, -10, 14),
       'fore.R': (-8, 0, 0), 'prop.R': (20, 0, 0)}
CUT_BACK = {'chest': (14, 0, -44), 'spine': (8, 0, -16), 'head': (-6, 0, 36), 'arm.R': (-62, 34, -30),
            'fore.R': (-10, 0, 0), 'prop.R': (10, 0, 0)}
PUNCH = {'chest': (18, 0, 44), 'spine': (10, 0, 12), 'head': (-10, 0, -40), 'arm.R': (-88, 16, 0), 'fore.R': (0, 0, 0),
         'arm.L': (40, 14, 0), 'fore.L': (-80, 0, 0), 'at:hips': (0, -.1, -.05)}
LEFT_PUNCH = {'chest': (18, 0, -44), 'spine': (10, 0, -12), 'head': (-10, 0, 40), 'arm.L': (-88, -16, 0),
              'fore.L': (0, 0, 0), 'arm.R': (40, -14, 0), 'fore.R': (-80, 0, 0), 'at:hips': (0, -.1, -.05)}
CROUCH = {**pair('thigh', -66, -10), **pair('shin', 92), 'at:hips': (0, .08, -HIP * .42), 'chest': (24, 0, 0),
          'spine': (18, 0, 0), 'head': (-26, 0, 0), **pair('arm', 30, -20), **pair('fore', -50)}
IN_THE_AIR = {**RAISED, **pair('thigh', -30), **pair('shin', 60), 'at:hips': (0, 0, .75)}
LANDED = {**SLAM, 'at:hips': (0, -.1, -HIP * .3), **pair('thigh', -50, -10), **pair('shin', 70)}
BREATHE_IN = {'chest': (-26, 0, 0), 'spine': (-16, 0, 0), 'head': (-22, 0, 0), **pair('arm', 30, -34),
              **pair('fore', -40)}
BREATHE_FIRE = {'chest': (18, 0, 0), 'spine': (16, 0, 0), 'head': (-12, 0, 0), **pair('arm', 46, -30),
                **pair('fore', -50), **pair('thigh', -14, -10), **pair('shin', 22)}
ROAR = {'chest': (-30, 0, 0), 'spine': (-12, 0, 0), 'head': (-26, 0, 0), **pair('arm', -40, -52), **pair('fore', -40)}
SPENT = {**pair('thigh', -80, -6), **pair('shin', 110), 'at:hips': (0, .05, -HIP * .52), 'chest': (30, 0, 0),
         'spine': (22, 0, 0), 'head': (16, 0, 0), **pair('arm', -14, 10), **pair('fore', -18)}
FALLEN = {'hips': (86, 0, 0), 'at:hips': (0, .55, -HIP + .34), 'head': (-98, 0, 0), 'at:head': (0, -.02, .3),
          'arm.L': (-8, -62, 0), 'arm.R': (-8, 44, 0), 'fore.L': (0, -52, 0), 'fore.R': (0, 64, 0),
          **pair('thigh', 0, -18), 'shin.L': (50, 0, 0), 'cape': (-8, 0, 0), 'cape2': (-24, 0, 0), 'prop.R': (-90, 0, 0)}
DASH = {'hips': (12, 0, 0), 'spine': (24, 0, 0), 'chest': (26, 0, 0), 'head': (-44, 0, 0), **pair('arm', -96, 4),
        **pair('fore', -20), 'thigh.L': (-56, 0, 0), 'shin.L': (60, 0, 0), 'thigh.R': (36, 0, 0), 'shin.R': (30, 0, 0),
        'at:hips': (0, -.1, -.1)}
CALL = {'arm.R': (-100, -30, 0), 'fore.R': (0, 0, 0), 'chest': (-6, 0, 20), 'head': (-6, 0, -14), 'arm.L': (10, 14, 0),
        'fore.L': (-60, 50, 0)}


def swaying(pose, seconds, **sway):
    """A stance that moves a little; a bone's dot is written as an underscore."""
    def moment(t):
        return plus(pose, {bone.replace('_', '.'): tuple(x * sin(2 * pi * t) for x in turn)
                           for bone, turn in sway.items()})
    return Clip(seconds, moment)


def blow(seconds, stance, *keys):
    """From a stance through (second, pose) pairs and back into it."""
    return Clip(seconds, keyed((0, stance), *((second / seconds, {**stance, **pose}) for second, pose in keys),
                               (1, stance)))


def way(seconds, *poses):
    """From one pose to the next in equal steps; the first comes at 0, the last at 1."""
    return Clip(seconds, keyed(*((i / (len(poses) - 1), pose) for i, pose in enumerate(poses))))


def spin(t):
    return {**READY, 'root': (0, 0, 360 * t), 'arm.R': (-20, 58, 0), 'arm.L': (-20, -58, 0), **pair('fore', -4),
            'prop.R': (0, 0, -70), 'chest': (10, 0, 0), **pair('thigh', -16, -14), **pair('shin', 34),
            'at:hips': (0, 0, -.08)}


def gather(t):
    """Crouches and trembles ever more before the leap."""
    return plus(blend(READY, {**READY, **CROUCH}, min(1, t * 3)), {'at:hips': (.02 * t * sin(90 * t), 0, 0)})


def six_slashes():
    keys = [(1.0, SWORD_UP)]
    for i in range(6):
        even = i % 2 == 0
        keys += [(1.2 + i * .5, CUT if even else CUT_BACK),
                 (1.42 + i * .5, {**CUT, 'arm.R': (-70, 20, 0)} if even else SWORD_UP)]
    return keys


def retreats(stage, stance):
    """Steps back, straight or over one shoulder."""
    out = {}
    for name, side in (('F', 0), ('L', 1), ('R', -1)):
        def moment(t, side=side, step=gait(-26, .04, -6, 14)):
            return plus({**step(t), **hidden_sword(stance)}, {'hips': (0, 0, 24 * side), 'head': (0, 0, -20 * side)})
        out[f'RET_{stage}_{name}'] = Clip(.8, moment) if stance is not SEATED else \
            swaying({**SEATED, 'chest': (0, 0, 30 * side)}, .8, spine=(4, 0, 0))
    return out


def hidden_sword(stance):
    return {bone: size for bone, size in stance.items() if bone == 'size:prop.R'}


def running(stance, step=gait(40, .06, 14, 30)):
    return Clip(.7, lambda t: {**step(t), **hidden_sword(stance)})


def giant_clips(hip):
    breathing = dict(chest=(2, 0, 0), spine=(2, 0, 0), head=(0, 0, 6))
    charging = {**SEATED, 'chest': (26, 0, 0), 'spine': (16, 0, 0), 'head': (-30, 0, 0), 'arm.R': (-84, 0, 0),
                'fore.R': (0, 0, 0)}
    furious = {**READY, 'chest': (12, 0, 0), 'head': (-10, 0, 0)}
    spent, fire = {**READY, **SPENT}, {**READY, **BREATHE_FIRE}
    right, left = {**UNARMED, **PUNCH}, {**UNARMED, **LEFT_PUNCH}
    return {
        'Idle': swaying(READY, 2, **breathing), 'Walk': Clip(1.1, gait(22, .03, 6, 14)), 'Run': running(READY),
        'Hit': Clip(.3, keyed((0, READY), (.3, plus(READY, {'chest': (-10, 0, 8)})), (1, READY))),
        'Dead': Clip(2.7, keyed((0, {**READY, **ROAR}), (.25, {**READY, **ROAR}), (.5, spent), (.75, spent), (1, FALLEN))),

        'IDLE_ST01': swaying(SEATED, 1.6, spine=(2, 0, 0), head=(0, 0, 8)),
        'RUN_ST01': swaying(SEATED, .8, spine=(4, 0, 0), chest=(0, 0, 4), head=(-5, 0, 0), arm_R=(6, 0, 0)),
        'MOVE01_ST01': blow(1.63, SEATED, (.65, REARED), (.9, REARED), (1.0, CUT), (1.3, CUT)),
        'MOVE02_ST01': swaying(charging, .4, spine=(4, 0, 0)),
        **retreats('ST01', SEATED),
        'P1TOP2': way(2.4, SEATED, {**SEATED, **ROAR, 'at:hips': (0, 0, SADDLE + .6)}, {**UNARMED, **LANDED},
                      {**UNARMED, **LANDED}, {**UNARMED, **ROAR}, UNARMED),

        'IDLE_ST02': swaying(UNARMED, 2, **breathing), 'RUN_ST02': running(UNARMED),
        'MOVE03_ST02': way(1, right, right, left, left, UNARMED),       # his fists fly at 0 and .5 s
        'MOVE04_ST02': blow(1.8, UNARMED, (.7, RAISED), (1.1, RAISED), (1.3, LANDED), (1.6, LANDED)),
        'MOVE05_ST02_IN': blow(1.2, UNARMED, (.7, CROUCH), (1.0, CROUCH), (1.15, DASH), (1.19, DASH)),
        'MOVE05_ST02_DASH': swaying({**UNARMED, **DASH}, .3, chest=(3, 0, 0)),
        'MOVE05_ST02_OUT': way(1, {**UNARMED, **DASH}, {**UNARMED, **LANDED}, {**UNARMED, **LANDED}, UNARMED),
        'MOVE06_ST02': blow(4, UNARMED, (.8, IN_THE_AIR), (1.0, LANDED), (1.5, IN_THE_AIR), (2.0, LANDED),
                            (2.5, IN_THE_AIR), (3.0, LANDED), (3.5, LANDED)),
        'OVERLOAD_ST02': swaying({**UNARMED, **SPENT}, 1.8, chest=(5, 0, 0), head=(4, 0, 0)),
        **retreats('ST02', UNARMED),
        'P2TOP3': way(2.4, UNARMED, {**UNARMED, **SPENT}, {**UNARMED, **CROUCH}, {**READY, **SWORD_UP},
                      {**READY, **ROAR}, {**READY, **ROAR}, READY),

        'IDLE_ST03': swaying(furious, 1.2, chest=(4, 0, 0), spine=(3, 0, 0), arm_R=(0, 4, 0)),
        'RUN_ST03': running(READY),
        'MOVE07_ST03': blow(1.8, READY, (.5, SWORD_UP), (.7, CUT), (1.1, {**CUT_BACK, 'arm.R': (-90, 40, -30)}),
                            (1.4, CUT_BACK), (1.6, CUT_BACK)),
        'MOVE08_ST03': blow(2.75, READY, (.6, CROUCH), (1.0, CROUCH), (1.3, IN_THE_AIR), (1.6, IN_THE_AIR),
                            (1.75, LANDED), (2.3, LANDED)),
        'MOVE09_ST03_IN': way(1, READY, {**READY, **SWORD_UP}, spin(0)), 'MOVE09_ST03_SPIN': Clip(.5, spin),
        'MOVE09_ST03_OUT': way(1, spin(0), spent, spent, READY),
        'MOVE10_ST03': blow(1.5, READY, (.4, CALL), (1.1, CALL)),
        'MOVE11_ST03_IN': way(1.5, READY, {**READY, **BREATHE_IN}, {**READY, **BREATHE_IN}, fire),
        'MOVE11_ST03_FIRE': swaying(fire, .5, head=(3, 0, 0), chest=(2, 0, 0)), 'MOVE11_ST03_OUT': way(1, fire, READY),
        'MOVE12_ST03_IN': Clip(3, gather),
        'MOVE12_ST03_OUT': way(1, {**READY, **LANDED}, {**READY, **LANDED}, READY),
        'MOVE13_ST03': blow(4.4, READY, *six_slashes()),
        'MOVE14': blow(1.2, READY, (.25, BREATHE_IN), (.4, ROAR), (1.0, ROAR)),
        'OVERLOAD_ST03': swaying(spent, 1.8, chest=(5, 0, 0), head=(4, 0, 0)), **retreats('ST03', READY)}


def horse_clips(hip):
    base, gallop = beast(hip), trot(54, .14, 1)
    rear = {'hips': (-24, 0, 0), 'at:hips': (0, .1, .2), 'neck': (20, 0, 0), 'head': (16, 0, 0),
            'foreU.L': (-50, 0, 0), 'foreU.R': (-34, 0, 0), 'foreD.L': (80, 0, 0), 'foreD.R': (70, 0, 0),
            **pair('hindU', 28)}
    stamp = {'hips': (7, 0, 0), 'at:hips': (0, 0, -.12), 'neck': (14, 0, 0), **pair('foreU', -16), **pair('foreD', 20)}
    fallen = base['Dead'].pose(1)
    return {**base, 'Run': Clip(.5, trot(46, .12, 1)), 'Retreat': Clip(.8, trot(-22, .03, 0)),
            'Move1': Clip(1.63, keyed((0, {}), (.4, rear), (.56, rear), (.62, stamp), (.8, stamp), (1, {}))),
            'Move2': Clip(.4, lambda t: plus(gallop(t), {'neck': (24, 0, 0), 'head': (10, 0, 0)})),
            'Phase': Clip(2.4, keyed((0, {}), (.3, rear), (.5, fallen), (1, fallen)), True)}
