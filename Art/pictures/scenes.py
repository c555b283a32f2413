"""blender -b -P scenes.py -- <folder> <names>: builds sets from the game's models and photographs them."""
import random
import sys
from math import cos, sin
from pathlib import Path
from typing import NamedTuple

import bpy

sys.path.insert(0, str(Path(__file__).parent))
from studio import cast, place, posed, shoot, shoot_from, studio    # noqa: E402
from bench import Matrix, Relic, V, curve, mix                      # noqa: E402
from scene_effects import blaze, burst, debris, slash               # noqa: E402
import hosts                                                        # noqa: E402, F401


class Actor(NamedTuple):
    """A model on the set. A turn of 0 faces the viewer, 90 looks to the right. For `pose` and `aim` see posed()."""
    model: str
    x: float
    y: float
    turn: float
    size: float = 1
    clip: str = 'Idle'
    moment: float = 0
    weapon: str = None
    z: float = 0
    lean: float = 0
    pose: dict = None
    aim: dict = None


def ground(wide=26, deep=22, near=-5, cracks=(), seed=5):
    """Broken basalt plates; the joints near a crack glow."""
    floor, dice, step = Relic('ground'), random.Random(seed), 1.15
    floor.put(([V((-wide, near, -.2)), V((wide, near, -.2)), V((wide, near + deep, -.2)), V((-wide, near + deep, -.2))],
               [[0, 1, 2, 3]]), 'lava' if cracks else 'ink', glow=1 if cracks else 0)
    columns, rows = round(wide / step), round(deep / step)
    corner = {(i, j): V((i * step - wide / 2 + dice.uniform(-.3, .3), near + j * step + dice.uniform(-.3, .3), 0))
              for i in range(columns + 1) for j in range(rows + 1)}
    lines = [curve(c, 6) for c in cracks]
    for i in range(columns):
        for j in range(rows):
            plate = [corner[i, j], corner[i + 1, j], corner[i + 1, j + 1], corner[i, j + 1]]
            middle = sum(plate, V((0, 0, 0))) / 4
            high, shade = dice.uniform(-.03, .03), dice.uniform(0, .6)

            def gap(p):
                away = min(((p - q).length for line in lines for q in line), default=9)
                return .03 + max(0, .3 - .3 * away)
            rim = [p + (middle - p).normalized() * gap(p) for p in plate]
            top = [p + (middle - p).normalized() * .05 + V((0, 0, high)) for p in rim]
            floor.put((rim + [p - V((0, 0, .3)) for p in rim] + top,
                       [[8, 9, 10, 11]] + [[k, (k + 1) % 4, 8 + (k + 1) % 4, 8 + k] for k in range(4)]
                       + [[4 + k, 4 + (k + 1) % 4, (k + 1) % 4, k] for k in range(4)]),
                      lambda p, shade=shade: mix(mix('basalt', 'slate', shade), 'lava',
                                                 .8 if p.z < -.2 and lines else 0))
    return floor


def coins(count, x, y, spread=.5, seed=2):
    heap, dice = Relic('coins'), random.Random(seed)
    for i in range(count):
        a, out = i * 2.4, spread * (i / count) ** .5
        heap.coin(.11, (x + cos(a) * out, y + sin(a) * out * .7, .06 + .3 * max(0, 1 - out / spread)),
                  (dice.uniform(-80, -30), dice.uniform(-40, 40), dice.uniform(0, 360)), None)
    return heap


def columns(*places):
    return [(('basalt_columns', 'basalt_low', 'basalt_wide')[i % 3], x, y, 47 * i, size)
            for i, (x, y, size) in enumerate(places)]


BACK = columns((-6.5, 7, 1.7), (-3.6, 9, 1.5), (6.6, 7.5, 1.8), (3.4, 9.5, 1.4), (0, 12, 1.6), (-9.5, 10, 2),
               (10, 11, 2))
CRACK = [(-1.2, -2, 0), (-.6, 0, 0), (.5, 1.4, 0), (.2, 3, 0), (1.2, 6, 0)]

# actors: Actors, or their first fields as plain tuples. sky: the colours of its glow and its dark. effects: see scene_effects.py.
# Either eye (middle of the picture, metres across, tilt) or camera (where it stands, what it looks at, lens, roll).
HAMMER_UP = dict(arm_R=(-.9, .1, .5), fore_R=(-.3, -.1, 1), prop_R=(-.35, .45, 1))
SCENES = dict(
    loading_01=dict(eye=((.1, 0, 1.36), 6.4, 3), sky=('orange', 'wine'), cracks=[CRACK], actors=[
        Actor('pc001', -.95, .1, 48, 1, 'Attack', .3, 'w001', aim=HAMMER_UP), ('spicy_dog', 1.15, .3, -52, 1.05, 'Attack', .62),
        ('spicy_dog', 2.5, 1.7, -40, 1, 'Run', .3), ('enigma', .9, 2.8, -15, 1, 'Walk', .3), *BACK,
        ('brazier', -3.2, 2.6, 0, 1)]),
    loading_02=dict(eye=((.2, 0, 1.4), 6.6, 4), sky=('5fa8d8', '1b1f4a'), cracks=[], actors=[
        ('pc003', -1.3, .2, 34, 1.05, 'Pose01', .2), ('prophet_bowl', .35, .5, 0, 1),
        ('pc016', 1.95, .3, -38, 1, 'Pose03', .2),
        ('rune_stone', -3.1, 2.4, 20, 1.3), ('rune_stone', 3.5, 2.6, -24, 1.4), ('prophet_seat', .3, 3.6, 0, 1.15),
        Actor('volva', .3, 2.5, 0, 1.05, z=.4), *BACK]),
    loading_03=dict(eye=((-.05, 0, 1.6), 8, 2), sky=('ff7a2a', '5a0d1c'), cracks=[CRACK], actors=[
        Actor('pc004', -.55, .5, 46, 1.05, 'Attack', .28, 'w001', aim=HAMMER_UP),
        ('blaze_behemoth', 1.85, .45, -44, 1.0, 'Attack', .4), ('flame_fiend', 3.4, 1.8, -34, 1, 'Run', .2),
        Actor('pc002', -2.75, -.2, 40, .95, 'Run', .25, 'w002',
              aim=dict(arm_R=(-.8, 0, -.6), fore_R=(-.6, -.7, 0), prop_R=(-.1, -.1, 1))), *BACK]),
    loading_04=dict(eye=((.1, 0, 1.4), 6.8, 4), sky=('e08a3a', '2a1a2c'), cracks=[], actors=[
        ('anvil', -.1, -.3, 20, 1), ('smith', -.75, .6, 20, 1), ('forge', 1.2, 3.4, -14, 1), ('tool_rack', -3.9, 3.4, 24, 1.1),
        ('pc018', 1.8, .3, -34, 1, 'Pose03', .2), ('pc013', -2.75, 1.1, 34, 1, 'Pose02', .2), ('barrel', 3.5, 1.5, 0, 1), *BACK],
        effects=[burst((-.15, -.4, 1), .3)]),
    loading_05=dict(eye=((-.1, 0, 1.4), 7.2, 5), sky=('f2c04f', '46235a'), cracks=[], coins=(46, .2, .1), actors=[
        ('pc007', -1.6, .3, 66, 1.02, 'Run', .2), ('treasure_box', 1.3, .2, 30, 1.3, 'Run', .3),
        ('pc006', -3.0, 1.7, 50, 1, 'Dance', .12), ('chest_gold', 3.2, 1.9, -30, 1.1),
        ('jar', -.3, 2.3, 0, 1.1), ('jar_tall', .5, 2.7, 40, 1.1), ('crate', 2.0, 3.1, 20, 1.1), *BACK]),
    loading_06=dict(camera=((0, -9.5, 1.3), (0, 2, 2.7), 28), sky=('ff5a12', '3f0a18'),
                    cracks=[CRACK, [(-4, 1, 0), (-2, 2, 0), (-1.2, 4, 0)], [(4, .6, 0), (2.6, 2, 0), (2.2, 4, 0)]],
                    actors=[
        ('surtr', .5, 3.4, -6, 1.05, 'Idle', .1), ('pc001', -2.9, -1.6, 145, 1, 'Idle', 0, 'w001'),
        ('pc015', 2.3, -1, 205, 1, 'Idle', .3), ('pc002', 3.6, -1.8, 220, 1, 'Idle', .6), *BACK]))
SCENES |= dict(     # what waits in a chamber, for the map and the way there
    chamber_normal=dict(eye=((0, 0, .95), 5.4, 6), sky=('7b6fa0', '1f1833'), cracks=[CRACK], actors=[
        ('spicy_dog', -1.2, .6, 24, 1, 'Idle', .2), ('enigma', .9, .9, -14, 1, 'Idle', .1), *BACK]),
    chamber_contest=dict(eye=((0, 0, 1.2), 6, 5), sky=('d99a2b', '3a1f10'), cracks=[], actors=[
        ('banner', -2.3, 2.4, 14, 1.1), ('banner', 2.3, 2.4, -14, 1.1), ('cherry_assassin', -.9, .7, 20, 1, 'Idle', .2),
        ('ember_pear', 1, .7, -20, 1, 'Idle', .2), *BACK]),
    chamber_horde=dict(eye=((0, 0, 1.1), 6, 8), sky=('d0572f', '3f1420'), cracks=[CRACK], actors=[
        *((('spicy_dog', 'enigma', 'flame_fiend', 'blaze_behemoth')[(i + j) % 4], -2.6 + i * 1.3 + .5 * (j % 2),
           .2 + j * 1.5, 9 * (2 - i), 1, 'Run', .13 * i) for j in range(4) for i in range(5)), *BACK]),
    chamber_prophet=dict(eye=((0, 0, 1.35), 5.6, 5), sky=('3f9fb5', '14203f'), cracks=[], actors=[
        ('prophet_seat', 0, 2.9, 0, 1.15), ('prophet_bowl', 0, 0, 0, .8), ('volva', 0, 1, 0, 1.15), ('rune_stone', -2.6, 1.6, 22, 1.2),
        ('rune_stone', 2.6, 1.6, -22, 1.2), *BACK]),
    chamber_blacksmith=dict(eye=((0, 0, 1.35), 5.6, 5), sky=('c98a4a', '2a1a2c'), cracks=[], actors=[
        ('forge', 1, 3.2, 0, 1.05), ('anvil', 0, 0, 20, 1), ('smith', -.6, .9, 14, 1), ('tool_rack', -2.7, 1.8, 26, 1.1),
        ('barrel', 2.3, 1.0, 0, 1.05), *BACK]),
    chamber_random=dict(eye=((0, 0, 1.75), 7, 3), sky=('8a5bd0', '1f1440'), cracks=[], actors=[
        ('gate', 0, 3, 0, 1.05), ('torch', -2.7, 1.6, 0, 1.2), ('torch', 2.7, 1.6, 0, 1.2),
        ('pillar_broken', -3.9, 3.4, 20, 1), *BACK]),
    chamber_miniboss=dict(eye=((0, 0, 2.0), 7.4, 1), sky=('d8453a', '4a0f22'), cracks=[CRACK],
                          actors=[('chili_spirit', 0, 1.2, -8, 1, 'Idle', .2), *BACK]),
    chamber_boss=dict(eye=((0, 0, 3.3), 8.6, -2), sky=('ff6a2a', '4a0a18'), cracks=[CRACK],
                      actors=[('surtr', 0, 1.6, -10, 1, 'Idle', .1), *BACK]),
    chamber_endless=dict(eye=((0, 0, 1.7), 8, 6), sky=('4f78c8', '141a3c'), cracks=[], actors=[
        *((('pillar', 'pillar_broken')[(i + j) % 3 == 0], x, 1 + j * 4.2, 0, 1)
          for j in range(5) for i, x in enumerate((-3.2, 3.2))),
        ('rune_stone', 0, 14, 0, 1.6)]))


def prophet(sky, *actors):
    """The prophet's seat, with one of the prophets before it."""
    return dict(camera=((0, -8, 1.9), (0, 1, 1.7), 47), sky=sky, cracks=[], actors=[
        *actors, ('prophet_seat', 0, 3, 0, 1.05), ('rune_stone', -2.7, 2.4, 22, 1.35), ('rune_stone', 2.7, 2.4, -22, 1.35),
        ('torch', -1.85, 2, 0, 1), ('torch', 1.85, 2, 0, 1), *BACK])


SCENES |= dict(     # the hosts of the quiet chambers, as their screens show them
    host_volva=prophet(('3f9fb5', '14203f'), ('volva', 0, .9, -6, 1.08), ('prophet_bowl', 0, -.1, 0, 1)),
    host_skald=prophet(('e8a838', '3a1a4c'), ('skald', 0, .6, 10, 1.05)),
    host_head=prophet(('8a5bd0', '1a1438'), Actor('talking_head', 0, 0, -8, 1.1, z=.98), ('prophet_bowl', 0, 0, 0, 1)),
    host_smith=dict(camera=((1.95, -14, 2), (1.95, 1, 1.8), 54), sky=('c9702a', '2a1a2c'), cracks=[], actors=[
        ('smith', -1.1, .5, 14, 1.05), ('anvil', -.1, -.3, 14, 1.25), ('forge', 5.8, 2.6, -20, 1), ('tool_rack', -3.2, 2.4, 20, 1.3),
        *BACK], effects=[burst((-.1, -.5, 1.2), .3)]))

HALL = columns((-13, 13, 2.6), (-8, 17, 2.2), (13, 13, 2.8), (8, 18, 2.2), (0, 22, 2.4), (-19, 15, 3), (19, 16, 3))
WIDE_CRACKS = [CRACK, [(-8, 1, 0), (-4, 2.5, 0), (-2, 6, 0)], [(8, -1, 0), (4.6, 2, 0), (4, 7, 0)]]
BRACED = {'thigh.L': (-34, -12, 0), 'shin.L': (30, 0, 0), 'thigh.R': (26, 12, 0), 'shin.R': (8, 0, 0), 'at:hips': (0, 0, -.04),
          'cape': (44, 0, 0), 'cape2': (26, 0, 14)}
SCENES |= dict(     # the comic before the last fight
    # The hero walks into the hall, where Surtr waits on his throne.
    comic_01=dict(camera=((.4, -8.6, 1.3), (.2, 8, 3.9), 24), sky=('e8602a', '2a0f1c'), cracks=WIDE_CRACKS, haze=11, actors=[
        ('boss_throne', 1.6, 9.4, -8, 1.75),
        Actor('surtr', 1.5, 8.7, -12, 1.1, z=1.95, pose={'thigh.L': (-80, 0, 22), 'thigh.R': (-80, 0, -22), 'shin.L': (76, 0, 0),
              'shin.R': (76, 0, 0), 'chest': (12, 0, 0)},
              aim=dict(arm_R=(-.8, -.4, -.2), fore_R=(-.5, -.7, .4), prop_R=(-.55, 0, 1, -60), arm_L=(.7, -.3, -.6), fore_L=(.1, -1, -.1))),
        Actor('pc001', -2.5, -2.7, 150, 1, 'Walk', .2, 'w001', pose={'cape': (14, 0, 14), 'cape2': (16, 0, 20), 'head': (-12, 0, -12)},
              aim=dict(arm_R=(-.7, 0, -.7), fore_R=(-.7, -.6, -.1), prop_R=(-.5, -.3, 1))),
        ('pillar', -10.5, 8, 0, 2.2), ('pillar', 11.6, 8, 0, 2.2), ('brazier', -3.6, 6.4, 0, 1.9), ('brazier', 6.4, 5.6, 0, 1.9),
        ('spicy_dog', 3.6, .4, -50, 1.2, 'Charge', .2), ('enigma', 5.8, 2, -40, 1.2), ('flame_fiend', -6.2, 3, 40, 1.3), *HALL],
        effects=[blaze(-3.4, 12, 6), blaze(7, 12, 6.5)]),
    # He roars into the hero's face, and the hero stands firm.
    comic_02=dict(camera=((0, -7.4, 1.5), (0, 0, 2.2), 25, -4), sky=('ff7a2a', '4a0a18'), cracks=WIDE_CRACKS, speed_lines=True, actors=[
        Actor('surtr', 2.75, 2, -52, 1.12, z=-.5, pose={'hips': (16, 0, 0), 'spine': (16, 0, 0), 'chest': (16, 0, 0), 'head': (-36, 0, 12),
              'thigh.L': (-60, -10, 0), 'shin.L': (70, 0, 0), 'thigh.R': (-60, 10, 0), 'shin.R': (70, 0, 0), 'size:head': (1.15,) * 3},
              aim=dict(arm_R=(-.9, 0, -.2), fore_R=(-.6, -.6, -.3), prop_R=(-.2, -.5, 1, -20), arm_L=(.7, 0, -.7), fore_L=(.1, -.6, -.8))),
        Actor('pc001', -1.6, -1.2, 62, 1, 'Idle', 0, 'w001', pose={**BRACED, 'chest': (8, 0, 0), 'head': (-18, 0, 6)},
              aim=dict(arm_R=(-.8, .4, -.4), fore_R=(-.8, .2, .1), prop_R=(-.1, .3, 1), arm_L=(.4, -.8, -.2), fore_L=(0, -.7, .7))),
        *HALL], effects=[debris((-1.2, 0, .9), 2.6, 16), blaze(-5, 6, 3.4), blaze(7, 7, 5)]),
    # He charges on his horse, and the hero dashes aside.
    comic_03=dict(camera=((-.5, -12.5, 1.6), (-.3, 0, 3.75), 22.5, 5), sky=('ff5a12', '3f0a18'), cracks=WIDE_CRACKS, speed_lines=True, actors=[
        Actor('surtr_horse', -1.7, 2.2, 62, 1, 'Move1', .45, pose={'neck': (10, 0, -10), 'head': (4, 0, -14)}),
        Actor('surtr', -1.7, 2.2, 62, 1, 'IDLE_ST01', pose={'hips': (-6, 0, 0), 'at:hips': (0, .36, 1.36), 'chest': (10, 0, -18),
              'head': (10, 0, -6), 'cape': (44, 0, 0)},
              aim=dict(arm_R=(-1, .2, .1), fore_R=(-.7, .2, .6), prop_R=(-.7, .8, -.05, -70))),
        Actor('pc001', 3.1, -4.6, 58, 1.05, 'Dash', .5, 'w001', z=.8, pose={'head': (-44, 0, -24), 'cape': (14, 0, 0)},
              aim=dict(prop_R=(-.3, .7, .6))),
        *HALL], effects=[debris((1.4, -.5, 1), 2.8, 22), blaze(-6.6, 4.4, 3.4), blaze(-8.6, 6, 4.6), blaze(-4.6, 1.2, 1.6), blaze(8, 8, 4)]),
    # The hero leaps at him with the hammer raised.
    comic_04=dict(camera=((0, -10.5, 2), (0, 0, 3.7), 26, -7), sky=('ffb030', '7d1024'), cracks=WIDE_CRACKS, speed_lines=True, actors=[
        Actor('surtr', 3.1, 1.4, -48, 1.08, pose={**BRACED, 'chest': (-4, 0, 0), 'head': (-4, 0, 6)},
              aim=dict(arm_R=(-.5, -.8, -.3), fore_R=(.1, -1, -.1), prop_R=(.25, -.3, 1, -40), arm_L=(1, .2, -.3), fore_L=(.6, -.5, .5))),
        Actor('pc001', -2.35, -2.2, 62, 1.05, 'Dash', .5, 'w001', z=2.2, lean=-10,
              pose={'spine': (0, 0, 0), 'chest': (0, 0, 10), 'head': (-8, 0, -14), 'cape': (50, 0, 0)},
              aim=dict(arm_R=(-.9, .3, .5), fore_R=(-.4, .2, 1), prop_R=(-.3, .7, .8), arm_L=(.5, -.8, 0), fore_L=(.3, -1, .2))),
        ('spicy_dog', -4.6, 2.6, 40, 1.2, 'Attack', .6), ('spicy_dog', -1.8, 4, 20, 1.2, 'Run', .5), *HALL],
        effects=[slash((-1.9, -1.2, 2.9), 2.3, 200, 60), debris((0, 0, 1.4), 4, 20), blaze(7.4, 5, 5), blaze(-8, 7, 4)]))

SIZES = dict(loading=(1400, 710), chamber=(480, 271), comic=(1600, 810), host=(1200, 380))      # by the first word of a name


def size_of(name):
    return (1240, 252) if name == 'host_smith' else SIZES[name.split('_')[0]]


def build(path, name):
    scene = SCENES[name]
    wide, high = size_of(name)
    sharper = 1.75 if wide < 1000 else 1.3
    studio(round(wide * sharper), round(high * sharper), 16, ink=3.4)
    is_hall = name.startswith('comic')
    place(ground(48, 34, -10, scene['cracks']) if is_hall else ground(cracks=scene['cracks']))
    if 'coins' in scene:
        place(coins(*scene['coins'], spread=1.3))
    for effect in scene.get('effects', ()):
        place(effect)
    for fields in scene['actors']:
        actor = Actor(*fields)
        figure = posed(actor.model, actor.clip, actor.moment, actor.pose, actor.aim)
        # Far things take on the colour of the sky, so that the figures stand out.
        haze = min(.7, max(0, actor.y - scene.get('haze', 4.5)) * .16)
        figure.colors = [mix(color, scene['sky'][1], haze) for color in figure.colors]
        thing = place(figure, (actor.lean, 0, actor.turn), (actor.x, actor.y, actor.z))
        thing.scale = (actor.size,) * 3
        bpy.context.view_layer.update()
        if actor.weapon:
            # The weapon follows the hand, but is turned about its shaft to show its broad side.
            grip = thing.matrix_world @ figure.grip
            shaft = grip.col[2].xyz.normalized()
            across = V((0, 1, 0)).cross(shaft).normalized()
            facing = Matrix((across, shaft.cross(across), shaft)).transposed().to_4x4()
            place(posed(actor.weapon)).matrix_world = Matrix.Translation(grip.translation) @ facing
    if 'camera' in scene:
        shoot_from(path, *scene['camera'])
    else:
        shoot(path, (), *scene['eye'], lens=34)


def main(folder, *names):
    cast()
    for name in SCENES if folder == 'list' else names:
        if folder != 'list':
            build(f'{folder}/{name}.png', name)
        print('made', name, *SCENES[name]['sky'], *size_of(name), 'speed_lines' if SCENES[name].get('speed_lines') else '')


if __name__ == '__main__':
    main(*sys.argv[sys.argv.index('--') + 1:])
