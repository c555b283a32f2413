"""The last fight: the fire giant, his horse and what he throws. Both stand on one spot: the giant's mounted clips lift him
into the saddle."""
from kit import *

PLATE, FLESH = ('basalt', 'ash'), ('5a1420', 'a3122a')
FIRE = ('ffb030', 'c8260a')
SADDLE = .98                                                            # how far the saddle lies above his hips on foot


def giant_clips(hip):
    """Named like the states of his animator. ST01 is mounted, ST02 fights with fists, ST03 with the burning sword."""
    clip, keyed, plus, pair = clips.Clip, clips.keyed, clips.plus, clips.pair
    fists = {'size:prop.R': (.01, .01, .01)}
    seat = {'thigh.L': (-62, -38, 0), 'thigh.R': (-62, 38, 0), **pair('shin', 70), 'at:hips': (0, 0, SADDLE), 'arm.L': (-30, 12, 0),
            'fore.L': (-45, 0, 0), 'arm.R': (-62, -34, 0), 'fore.R': (-42, 0, 0), 'prop.R': (28, 0, 0)}
    stand = {**clips.STAND, **pair('thigh', 0, -7)}
    bare = {**stand, **fists}

    def on_foot(pose, weapon=False):
        return {**pose, **({} if weapon else fists)}

    def swaying(pose, seconds, **sway):
        return clip(seconds, lambda t: plus(pose, {b.replace('_', '.'): tuple(x * sin(2 * pi * t) for x in turn) for b, turn in sway.items()}))

    def strike(seconds, base, *keys):
        """Poses with the moments they are reached, held a little, and back."""
        line = [(0, base)]
        for moment, pose in keys:
            line.append((moment / seconds, {**base, **pose}))
        return clip(seconds, keyed(*line, (1, base)))
    up, cut = {'chest': (-16, 0, -34), 'spine': (-10, 0, -12), 'arm.R': (-150, -6, 20), 'fore.R': (-30, 0, 0), 'prop.R': (30, 0, 0), 'head': (6, 0, 26)}, \
        {'chest': (30, 0, 34), 'spine': (18, 0, 12), 'arm.R': (-46, -10, 14), 'fore.R': (-8, 0, 0), 'prop.R': (20, 0, 0), 'head': (-20, 0, -24)}
    reared = {**up, 'hips': (-14, 0, 0), 'at:hips': (0, .3, SADDLE + .1)}                     # goes back with the rearing horse
    cross = {'chest': (14, 0, -44), 'spine': (8, 0, -16), 'arm.R': (-62, 34, -30), 'fore.R': (-10, 0, 0), 'prop.R': (10, 0, 0), 'head': (-6, 0, 36)}
    punch = {'arm.R': (-88, 16, 0), 'fore.R': (0, 0, 0), 'chest': (18, 0, 44), 'spine': (10, 0, 12), 'head': (-10, 0, -40), 'arm.L': (40, 14, 0),
             'fore.L': (-80, 0, 0), 'at:hips': (0, -.1, -.05)}
    other = {'arm.L': (-88, -16, 0), 'fore.L': (0, 0, 0), 'chest': (18, 0, -44), 'spine': (10, 0, -12), 'head': (-10, 0, 40), 'arm.R': (40, -14, 0),
             'fore.R': (-80, 0, 0), 'at:hips': (0, -.1, -.05)}
    crouch = {**pair('thigh', -66, -10), **pair('shin', 92), 'at:hips': (0, .08, -hip * .42), 'chest': (24, 0, 0), 'spine': (18, 0, 0),
              'head': (-26, 0, 0), **pair('arm', 30, -20), **pair('fore', -50)}
    high = {**clips.RAISED, **pair('thigh', -30), **pair('shin', 60), 'at:hips': (0, 0, .75)}
    slam = {**clips.SLAM, 'at:hips': (0, -.1, -hip * .3), **pair('thigh', -50, -10), **pair('shin', 70)}
    breathe_in = {'chest': (-26, 0, 0), 'spine': (-16, 0, 0), 'head': (-22, 0, 0), **pair('arm', 30, -34), **pair('fore', -40)}
    breath = {'chest': (18, 0, 0), 'spine': (16, 0, 0), 'head': (-12, 0, 0), **pair('arm', 46, -30), **pair('fore', -50), **pair('thigh', -14, -10),
              **pair('shin', 22)}
    roar = {'chest': (-30, 0, 0), 'spine': (-12, 0, 0), 'head': (-26, 0, 0), **pair('arm', -40, -52), **pair('fore', -40)}
    spent = {**pair('thigh', -80, -6), **pair('shin', 110), 'at:hips': (0, .05, -hip * .52), 'chest': (30, 0, 0), 'spine': (22, 0, 0), 'head': (16, 0, 0),
             **pair('arm', -14, 10), **pair('fore', -18)}
    dash = {'hips': (12, 0, 0), 'spine': (24, 0, 0), 'chest': (26, 0, 0), 'head': (-44, 0, 0), **pair('arm', -96, 4), **pair('fore', -20),
            'thigh.L': (-56, 0, 0), 'shin.L': (60, 0, 0), 'thigh.R': (36, 0, 0), 'shin.R': (30, 0, 0), 'at:hips': (0, -.1, -.1)}
    point = {'arm.R': (-100, -30, 0), 'fore.R': (0, 0, 0), 'chest': (-6, 0, 20), 'head': (-6, 0, -14), 'arm.L': (10, 14, 0), 'fore.L': (-60, 50, 0)}

    def run(weapon):
        step = clips.gait(40, .06, 14, 30)
        return clip(.7, lambda t: on_foot(step(t), weapon))

    def turn_back(weapon, side):
        """Steps backwards, over one shoulder or straight."""
        step = clips.gait(-26, .04, -6, 14)
        return clip(.8, lambda t: plus(on_foot(step(t), weapon), {'hips': (0, 0, 24 * side), 'head': (0, 0, -20 * side)}))

    def spin(t):
        return {**stand, 'root': (0, 0, 360 * t), 'arm.R': (-20, 58, 0), 'arm.L': (-20, -58, 0), **pair('fore', -4), 'prop.R': (0, 0, -70),
                'chest': (10, 0, 0), **pair('thigh', -16, -14), **pair('shin', 34), 'at:hips': (0, 0, -.08)}
    six = [(1.0, up)]
    for i in range(6):
        six += [(1.2 + i * .5, cut if i % 2 == 0 else cross), (1.42 + i * .5, up if i % 2 else {**cut, 'arm.R': (-70, 20, 0)})]
    rides = swaying(seat, .8, spine=(4, 0, 0), chest=(0, 0, 4), head=(-5, 0, 0), arm_R=(6, 0, 0))
    out = {
        'Idle': swaying(stand, 2, chest=(2, 0, 0), spine=(2, 0, 0), head=(0, 0, 6)), 'Run': run(True), 'Walk': clip(1.1, clips.gait(22, .03, 6, 14)),
        'IDLE_ST01': swaying(seat, 1.6, spine=(2, 0, 0), head=(0, 0, 8)), 'RUN_ST01': rides,
        'IDLE_ST02': swaying(bare, 2, chest=(2, 0, 0), spine=(2, 0, 0), head=(0, 0, 6)), 'RUN_ST02': run(False),
        'IDLE_ST03': swaying({**stand, 'chest': (12, 0, 0), 'head': (-10, 0, 0)}, 1.2, chest=(4, 0, 0), spine=(3, 0, 0), arm_R=(0, 4, 0)), 'RUN_ST03': run(True),
        'MOVE01_ST01': strike(1.63, seat, (.65, reared), (.9, reared), (1.0, cut), (1.3, cut)),
        'MOVE02_ST01': swaying({**seat, 'chest': (26, 0, 0), 'spine': (16, 0, 0), 'head': (-30, 0, 0), 'arm.R': (-84, 0, 0), 'fore.R': (0, 0, 0)}, .4, spine=(4, 0, 0)),
        'MOVE03_ST02': strike(2, bare, (.8, other), (1.0, punch), (1.3, punch), (1.5, other), (1.8, other)),
        'MOVE04_ST02': strike(1.8, bare, (.7, clips.RAISED), (1.1, clips.RAISED), (1.3, slam), (1.6, slam)),
        'MOVE05_ST02_IN': clip(1.2, keyed((0, bare), (.6, {**bare, **crouch}), (.8, {**bare, **crouch}), (1, {**dash, **fists}))),
        'MOVE05_ST02_OUT': clip(1, keyed((0, {**dash, **fists}), (.2, {**bare, **slam}), (.6, {**bare, **slam}), (1, bare))),
        'MOVE06_ST02': strike(4, bare, (.8, high), (1.0, slam), (1.5, high), (2.0, slam), (2.5, high), (3.0, slam), (3.5, slam)),
        'MOVE07_ST03': strike(1.8, stand, (.5, up), (.7, cut), (1.1, {**cross, 'arm.R': (-90, 40, -30)}), (1.4, cross), (1.6, cross)),
        'MOVE08_ST03': strike(2.75, stand, (.6, crouch), (1.0, crouch), (1.3, high), (1.6, high), (1.75, slam), (2.3, slam)),
        'MOVE09_ST03_IN': clip(1, keyed((0, stand), (.7, {**stand, **up}), (1, spin(0)))), 'MOVE09_ST03_SPIN': clip(.5, spin),
        'MOVE09_ST03_OUT': clip(1, keyed((0, spin(0)), (.4, {**stand, **spent}), (.6, {**stand, **spent}), (1, stand))),
        'MOVE10_ST03': strike(1.5, stand, (.4, point), (1.1, point)),
        'MOVE11_ST03_IN': clip(1.5, keyed((0, stand), (.6, {**stand, **breathe_in}), (.85, {**stand, **breathe_in}), (1, {**stand, **breath}))),
        'MOVE11_ST03_FIRE': swaying({**stand, **breath}, .5, head=(3, 0, 0), chest=(2, 0, 0)),
        'MOVE11_ST03_OUT': clip(1, keyed((0, {**stand, **breath}), (1, stand))),
        'MOVE12_ST03_IN': clip(3, lambda t: blended(stand, {**stand, **crouch}, min(1, t * 3), {'at:hips': (.02 * t * sin(90 * t), 0, 0)})),
        'MOVE12_ST03_OUT': clip(1, keyed((0, {**stand, **slam}), (.5, {**stand, **slam}), (1, stand))),
        'MOVE13_ST03': strike(4.4, stand, *six), 'MOVE14': strike(1.2, stand, (.25, breathe_in), (.4, roar), (1.0, roar)),
        'OVERLOAD_ST02': swaying({**bare, **spent}, 1.8, chest=(5, 0, 0), head=(4, 0, 0)),
        'OVERLOAD_ST03': swaying({**stand, **spent}, 1.8, chest=(5, 0, 0), head=(4, 0, 0)),
        'P1TOP2': clip(2.4, keyed((0, seat), (.3, {**seat, **roar, 'at:hips': (0, 0, SADDLE + .6)}), (.5, {**bare, **slam}), (.7, {**bare, **slam}), (.85, {**bare, **roar}), (1, bare))),
        'P2TOP3': clip(2.4, keyed((0, bare), (.3, {**bare, **spent}), (.5, {**bare, **crouch}), (.65, {**stand, **up}), (.85, {**stand, **roar}), (1, stand)))}
    for stage, weapon in (('ST02', False), ('ST03', True)):
        for name, side in (('F', 0), ('L', 1), ('R', -1)):
            out[f'RET_{stage}_{name}'] = turn_back(weapon, side)
    for name, side in (('F', 0), ('L', 1), ('R', -1)):
        out[f'RET_ST01_{name}'] = swaying({**seat, 'chest': (0, 0, 30 * side)}, .8, spine=(4, 0, 0))
    kneeling = {**stand, **spent}
    out['Hit'] = clip(.3, keyed((0, stand), (.3, plus(stand, {'chest': (-10, 0, 8)})), (1, stand)))
    out['Dead'] = clip(3.4, keyed((0, {**stand, **roar}), (.35, kneeling), (.6, kneeling), (.85, clips.lying(hip)), (1, clips.lying(hip))), True)
    return out


def blended(a, b, part, shake):
    return clips.plus(clips.blend(a, b, part), shake)


@model(lambda: humanoid(leg=.62, hip=.2, torso=.72, shoulder=.46, arm=.66, head=.42, motion=giant_clips), size=2.1)
def surtr(m):
    """Basalt plates over ember flesh, a beard and a crown of flame, black horns, a burning sword."""
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    hip, knee, ankle = (m.rig.head(b) for b in ('thigh', 'shin', 'foot'))
    along = (wrist - elbow).normalized()
    m.add(lathe([(0, .58), (.24, .6), (.3, .72), (.33, .9), (.42, 1.1), (.42, 1.24), (.3, 1.36), (.14, 1.42)], 14),
          lambda p: mix('lava', 'crimson', (p.z - .6) * 1.2), ['hips', 'spine', 'chest'], scale=(1, .78, 1), glow=.55)
    for z, r, count, bone in ((.72, .315, 7, 'hips'), (.93, .36, 7, 'spine'), (1.15, .44, 8, 'chest')):     # light shines between the plates
        for i in range(count):
            a = 2 * pi * (i + (.5 if bone == 'spine' else 0)) / count
            w = r * pi / count * .86
            m.add(slab([(-w, -.085), (w, -.085), (w * 1.04, .07), (w * .4, .105), (-w * .5, .1), (-w * 1.04, .06)], .09, .02), PLATE, bone,
                  (cos(a) * r, sin(a) * r * .78, z), (6, 0, degrees(a) + 90))
    m.both(lathe([(.25, -.04), (.27, .02), (.22, .12), (.12, .18), (0, .2)], 9), PLATE, 'arm', shoulder + V((.04, 0, .05)), (0, 34, 0))
    for k in range(3):
        m.both(spike((0, 0, 0), (.05, 0, .3 - .05 * k), .065), ('lava', 'flame'), 'arm', shoulder + V((.02 + .09 * k, .02, .2 - .07 * k)),
               (0, 15 + 18 * k, 0), glow=1)
    limb(m, shoulder, elbow, .15, .12, FLESH, ['arm', 'fore'], 9, 3, .03, glow=.15)
    limb(m, elbow, wrist, .13, .12, FLESH, 'fore', 9, 3, .03, glow=.15)
    m.both(tube([elbow + along * .08, elbow + along * .12, wrist - along * .03, wrist], [.13, .17, .165, .13], 8), PLATE, 'fore')
    m.both(tube([wrist - along * .06, wrist - along * .02], .18, 8), GOLD, 'fore', gloss=.8)
    palm = wrist + along * .11
    m.both(ball(.16, 9, 6), FLESH, 'hand', palm, scale=(.95, 1.1, .95))
    m.both(tube([palm + V(p) for p in ((0, -.09, .03), (-.03, -.19, .05), (-.1, -.2, .045))], [.068, .063, .048], 6), FLESH, 'hand')
    limb(m, hip, knee, .18, .14, ('hide', 'ink'), 'thigh', 9)
    limb(m, knee, ankle, .15, .13, PLATE, 'shin', 8)
    m.both(lathe([(.15, 0), (.18, .04), (.15, .08)], 8), GOLD, 'shin', knee + V((0, 0, -.06)), gloss=.8)
    m.both(tube([(0, .12, .09), (0, -.02, .11), (0, -.2, .09), (0, -.3, .07)], [.08, .15, .14, .07], 9, flat=.8), PLATE, 'foot', (ankle.x, 0, 0))
    m.add(band(.33, .62, .74, .04), GOLD, 'hips', scale=(1, .8, 1), gloss=.8)
    for i in range(10):
        a = 2 * pi * (i + .5) / 10
        x, y = cos(a), sin(a)
        m.add(slab([(-.11, 0), (.11, 0), (.13, -.26), (0, -.34), (-.13, -.26)], .04, .01), ('crimson', 'wine') if i % 2 else ('wine', 'ink'),
              'hips' if abs(x) < .45 else ['hips', 'thigh.L' if x > 0 else 'thigh.R'], (x * .32, y * .27, .65), (16 * y, -16 * x, degrees(a) + 90))
    giant_head(m, V((0, -.06, 1.6)))
    burning_sword(m, m.rig.head('prop.R'))


def giant_head(m, H):
    m.add(ball(.22, 12, 8), FLESH, 'head', H, scale=(1, .95, 1.1), glow=.1)
    m.add(slab([(-.2, 0), (.2, 0), (.15, .08), (-.15, .08)], .1, .02), PLATE, 'head', H + V((0, -.19, .045)))
    m.both(ball(.04, 7, 5), ('flame', 'white'), 'head', H + V((.085, -.2, .015)), scale=(1.3, .7, .7), glow=1)
    m.add(ball(.05, 7, 5), 'crimson', 'head', H + V((0, -.23, -.04)))
    for x, long, y in ((0, .62, -.2), (.1, .52, -.18), (-.1, .52, -.18), (.18, .4, -.1), (-.18, .4, -.1)):
        lock = curve([H + V(p) for p in ((x * .8, y + .05, -.03), (x * 1.25, y - .06, -.16), (x * 1.1, y - .1, -long * .6), (x * .5 + .03, y - .04, -long))], 3)
        m.add(tube(lock, taper(lock, .05, .11, .1, 0), 7), lambda p: mix('flame', 'c8260a', (H.z - p.z - .12) * 2.6), 'head', glow=.8)
    for i in range(9):
        a = pi * i / 8
        m.add(tube([H + V(p) for p in ((cos(a) * .15, .02 + sin(a) * .12, .1), (cos(a) * .2, .08 + sin(a) * .2, .3),
                                       (cos(a) * .14, .2 + sin(a) * .25, .52 + .06 * (i % 2)))], [.08, .085, 0], 6), FIRE, 'head', glow=.8)
    m.add(band(.215, .1, .18, .03, 12), GOLD, 'head', H, gloss=.8)
    horn = curve([(.2, 0, .14), (.36, -.02, .16), (.5, -.08, .32), (.48, -.16, .56)], 3)
    m.both(tube(horn, taper(horn, .085, .08, .06, 0), 8), lambda p: mix('ink', 'flame', (p.z - .25) * 3), 'head', H, glow=lambda p: (p.z - .35) * 3)


def burning_sword(m, grip, bone='prop.R'):
    """Lies along its bone, towards -y."""
    def at(y, z=0.0):
        return grip + V((0, -y, z))
    m.add(tube([at(-.22), at(.2)], .04, 7), ('hide', 'leather'), bone)
    m.add(box(.1, .09, .5, .025), GOLD, bone, at(.22), gloss=.8)
    m.add(ball(.07, 8, 5), 'gold', bone, at(-.25), gloss=.8)
    m.add(tube([at(.25), at(.5), at(1.4), at(1.62), at(1.95)], [.09, .13, .16, .17, 0], 4, flat=.28), ('ink', 'basalt'), bone)
    m.add(tube([at(.28), at(1.5), at(1.8)], [.06, .08, 0], 4, flat=.75), ('lava', 'flame'), bone, glow=1)
    for i in range(7):
        y, side = .4 + i * .2, 1 if i % 2 else -1
        m.add(tube([at(y, side * .08), at(y + .16, side * .2), at(y + .38, side * .17)], [.06, .055, 0], 5), ('lava', 'flame'), bone, glow=1)


def horse_clips(hip):
    base = clips.beast(hip)
    rear = {'hips': (-24, 0, 0), 'at:hips': (0, .1, .2), 'neck': (20, 0, 0), 'head': (16, 0, 0), 'foreU.L': (-50, 0, 0), 'foreU.R': (-34, 0, 0),
            'foreD.L': (80, 0, 0), 'foreD.R': (70, 0, 0), **clips.pair('hindU', 28)}
    stamp = {'hips': (7, 0, 0), 'at:hips': (0, 0, -.12), 'neck': (14, 0, 0), **clips.pair('foreU', -16), **clips.pair('foreD', 20)}
    gallop = clips.trot(54, .14, 1)
    return {**base, 'Run': clips.Clip(.5, clips.trot(46, .12, 1)), 'Retreat': clips.Clip(.8, clips.trot(-22, .03, 0)),
            'Move1': clips.Clip(1.63, clips.keyed((0, {}), (.4, rear), (.56, rear), (.62, stamp), (.8, stamp), (1, {}))),
            'Move2': clips.Clip(.4, lambda t: clips.plus(gallop(t), {'neck': (24, 0, 0), 'head': (10, 0, 0)})),
            'Phase': clips.Clip(2.4, clips.keyed((0, {}), (.3, rear), (.5, base['Dead'].pose(1)), (1, base['Dead'].pose(1))))}


@model(lambda: quadruped(height=1.15, length=1.25, width=.25, neck=.85, tail=.75, motion=horse_clips), size=2.1)
def surtr_horse(m):
    """Coal with cracks of ember, a mane and a tail of fire."""
    coal, back = ('basalt', 'slate'), 1.15
    nape = m.rig.head('head')
    body = curve([(0, .68, back + .02), (0, .45, back + .05), (0, 0, back - .03), (0, -.45, back + .02), (0, -.68, back + .16)], 4)
    m.add(tube(body, taper(body, .12, .35, .33, .36, .2), 12), lambda p: mix('5a2030', 'slate', (p.z - .8) * 1.8), ['hips', 'chest'])
    neck = curve([(0, -.5, back + .05), (0, -.72, back + .32), nape + V((0, .06, -.04)), nape + V((0, -.06, .06))], 3)
    m.add(tube(neck, taper(neck, .28, .23, .18, .1), 10), coal, ['chest', 'neck', 'head'])
    m.add(tube([nape + V(p) for p in ((0, .1, .03), (0, -.05, .02), (0, -.3, -.12), (0, -.55, -.27), (0, -.64, -.31))], [.1, .17, .145, .105, .06], 9, flat=.95), coal, 'head')
    m.add(slab([(-.085, .1), (.085, .1), (.06, -.32), (0, -.38), (-.06, -.32)], .05, .015), GOLD, 'head', nape + V((0, -.27, .08)), (-58, 0, 0), gloss=.8)
    m.add(spike(nape + V((0, -.14, .15)), nape + V((0, -.34, .42)), .055, 6), ('lava', 'flame'), 'head', glow=1)
    m.both(ball(.04, 7, 5), ('flame', 'white'), 'head', nape + V((.125, -.2, 0)), scale=(.6, 1.4, .8), glow=1)
    m.both(tube([(0, 0, 0), (.03, .02, .2)], [.055, 0], 5, flat=.6), coal, 'head', nape + V((.09, .05, .14)))
    m.both(ball(.025, 6, 4), 'lava', 'head', nape + V((.06, -.62, -.27)), glow=1)
    for i in range(11):
        t = i / 10
        root, tall, side = V((0, -.42, back + .36)).lerp(nape + V((0, .02, .18)), t), .75 + .5 * sin(t * pi), (-1) ** i
        m.add(tube([root + V((0, 0, -.1)), root + V((.05 * side, .14, .16 * tall)), root + V((.03 * side, .42 * tall, .24 * tall))], [.1, .105, 0], 6),
              FIRE, ['neck', 'chest'] if t < .85 else 'head', glow=.8)
    tail = curve([(0, .6, back + .08), (0, .85, back + .16), (0, 1.1, back - .1), (.05, 1.3, back - .45), (0, 1.55, back - .55)], 3)
    m.add(tube(tail, taper(tail, .08, .17, .2, .15, 0), 8), lambda p: mix('flame', 'c8260a', (p.y - .75) * 1.5), ['hips', 'tail', 'tail2'], glow=.8)
    for x, y, long, turn in ((.3, -.3, .3, 30), (.32, .1, .34, -25), (.28, .4, .26, 40), (.27, -.05, .2, 70)):
        m.both(box(.05, long, .022, 0), 'lava', 'chest' if y < 0 else 'hips', (x + .018, y, back + .02), (turn, 0, 0), glow=1)
    m.add(lathe([(.345, -.22), (.37, -.2), (.37, .2), (.345, .22)], 14), ('wine', 'crimson'), 'chest', (0, -.05, back - .005), (90, 0, 0))
    saddle = curve([(0, -.3, back + .45), (0, -.12, back + .37), (0, .12, back + .37), (0, .3, back + .48)], 2)
    m.add(tube(saddle, taper(saddle, .08, .21, .08), 8, flat=.4), ('hide', 'leather'), 'chest')
    for leg in ('fore', 'hind'):
        top, knee, foot = m.rig.head(leg + 'U'), m.rig.head(leg + 'D'), m.rig.tail(leg + 'D')
        limb(m, top + V((-.03, 0, .05)), knee, .2 if leg == 'hind' else .17, .095, coal, [leg + 'U', leg + 'D'])
        limb(m, knee, foot + V((0, 0, .04)), .09, .07, coal, leg + 'D')
        m.both(lathe([(.13, 0), (.12, .07), (.085, .13), (0, .14)], 8), ('flame', 'lava'), leg + 'D', (foot.x, foot.y - .02, 0), glow=1)
        for k in range(4):
            a = k * 1.6
            m.both(tube([(cos(a) * .08, sin(a) * .08, .08), (cos(a) * .15, sin(a) * .15 + .06, .2), (cos(a) * .12, sin(a) * .12 + .18, .36)], [.05, .05, 0], 5),
                   FIRE, leg + 'D', (foot.x, foot.y, 0), glow=.8)
