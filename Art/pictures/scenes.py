"""blender -b -P scenes.py -- <folder> <names>: builds sets from the game's models and photographs them."""
import random
import sys
from math import cos, sin
from pathlib import Path

import bpy

sys.path.insert(0, str(Path(__file__).parent))
from studio import cast, place, posed, shoot, studio    # noqa: E402
from bench import Relic, V, curve, mix                  # noqa: E402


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

# what stands where: model, x, y, turn, size, clip, moment, weapon in hand. A turn of 0 faces the viewer, 90 looks to the right.
# eye: middle of the picture, metres across, tilt of the camera. sky: glow and dark.
SCENES = dict(
    loading_01=dict(eye=((.1, 0, 1.06), 5.7, 3), sky=('orange', 'wine'), cracks=[CRACK], actors=[
        ('pc001', -1.25, .1, 48, 1, 'Attack', .3, 'w001'), ('spicy_dog', 1.15, .3, -52, 1.05, 'Attack', .62),
        ('spicy_dog', 2.5, 1.7, -40, 1, 'Run', .3), ('enigma', .9, 2.8, -15, 1, 'Walk', .3), *BACK,
        ('brazier', -3.2, 2.6, 0, 1)]),
    loading_02=dict(eye=((0, 0, 1.33), 6.8, 4), sky=('5fa8d8', '1b1f4a'), cracks=[], actors=[
        ('pc003', -1.3, .2, 34, 1.05, 'Pose01', .2), ('prophet_bowl', .35, .5, 0, 1),
        ('pc016', 1.95, .3, -38, 1, 'Pose03', .2),
        ('rune_stone', -3.1, 2.4, 20, 1.3), ('rune_stone', 3.5, 2.6, -24, 1.4), ('prophet_seat', .3, 3.6, 0, 1.15),
        *BACK]),
    loading_03=dict(eye=((.15, 0, 1.38), 7.1, 2), sky=('ff7a2a', '5a0d1c'), cracks=[CRACK], actors=[
        ('pc004', -1.35, 0, 56, 1.05, 'Attack', .28, 'w004'), ('blaze_behemoth', 1.35, .35, -44, 1.0, 'Attack', .4),
        ('flame_fiend', 3.1, 1.8, -34, 1, 'Run', .2),
        ('pc002', -2.9, 1.5, 60, .95, 'Attack', .3, 'w002'), *BACK]),
    loading_04=dict(eye=((.1, 0, 1.33), 6.8, 4), sky=('e08a3a', '2a1a2c'), cracks=[], actors=[
        ('anvil', .1, 0, 20, 1), ('pc013', -1.45, .25, 40, 1, 'Attack', .28, 'w001'), ('forge', 2.4, 2.0, -24, 1),
        ('tool_rack', -3.3, 2.6, 24, 1.1),
        ('pc018', 1.7, .5, -34, 1, 'Pose03', .2), ('barrel', -3.1, .9, 0, 1), *BACK]),
    loading_05=dict(eye=((.2, 0, 1.06), 6.3, 5), sky=('f2c04f', '46235a'), cracks=[], coins=(46, .2, .1), actors=[
        ('pc007', -1.6, .3, 66, 1.02, 'Run', .2), ('treasure_box', 1.3, .2, 30, 1.3, 'Run', .3),
        ('pc006', -3.0, 1.7, 50, 1, 'Dance', .12), ('chest_gold', 3.2, 1.9, -30, 1.1),
        ('jar', -.3, 2.3, 0, 1.1), ('jar_tall', .5, 2.7, 40, 1.1), ('crate', 2.0, 3.1, 20, 1.1), *BACK]),
    loading_06=dict(eye=((0, 0, 2.17), 10.1, -3), sky=('ff5a12', '3f0a18'),
                    cracks=[CRACK, [(-4, 1, 0), (-2, 2, 0), (-1.2, 4, 0)], [(4, .6, 0), (2.6, 2, 0), (2.2, 4, 0)]],
                    actors=[
        ('surtr', .5, 3.0, 0, 1, 'Idle', .1), ('pc001', -2.75, -1.0, 150, 1, 'Idle', 0),
        ('pc015', -1.35, -1.4, 165, 1, 'Idle', .3), ('pc005', 2.7, -1.2, 205, 1, 'Idle', .6), *BACK]),
    menu_background=dict(eye=((1.25, 0, 1.7), 9.4, 3), sky=('d8562a', '241430'),
                         cracks=[[(-7, 3, 0), (-3, 4, 0), (0, 6, 0), (4, 7, 0)],
                                 [(3.5, -2, 0), (4.6, 1, 0), (4.2, 4, 0)]], actors=[
        ('pc001', 1.0, .1, -24, 1.12, 'Pose02', .2), ('pc002', 2.45, 1.0, -30, 1.05, 'Pose03', .2),
        ('pc004', -.6, 1.2, -10, 1.05, 'Pose03', .4), ('brazier', -2.0, 2.2, 0, 1.15), ('brazier', 4.1, 2.4, 0, 1.15),
        ('gate', .8, 9.5, 0, 1.2), ('pillar', -3.6, 6, 0, 1.15), ('pillar', 5.2, 6, 0, 1.15),
        ('statue', -1.2, 5, 20, 1.1), ('rune_stone', -3.4, 2.6, 24, 1.2), ('statue', 7.4, 5, -20, 1.1),
        ('rune_stone', 6.2, 2.2, -24, 1.2), *BACK]))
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
        ('prophet_seat', 0, 2.4, 0, 1.15), ('prophet_bowl', 0, .4, 0, 1), ('rune_stone', -2.6, 1.6, 22, 1.2),
        ('rune_stone', 2.6, 1.6, -22, 1.2), *BACK]),
    chamber_blacksmith=dict(eye=((0, 0, 1.35), 5.6, 5), sky=('c98a4a', '2a1a2c'), cracks=[], actors=[
        ('forge', .2, 2.6, 0, 1.05), ('anvil', -.5, .3, 20, 1.1), ('tool_rack', -2.7, 1.8, 26, 1.1),
        ('barrel', 2.3, 1.0, 0, 1.05), *BACK]),
    chamber_random=dict(eye=((0, 0, 1.75), 7, 3), sky=('8a5bd0', '1f1440'), cracks=[], actors=[
        ('gate', 0, 3, 0, 1.05), ('torch', -2.7, 1.6, 0, 1.2), ('torch', 2.7, 1.6, 0, 1.2),
        ('pillar_broken', -3.9, 3.4, 20, 1), *BACK]),
    chamber_miniboss=dict(eye=((0, 0, 2.0), 7.4, 1), sky=('d8453a', '4a0f22'), cracks=[CRACK],
                          actors=[('chili_spirit', 0, 1.2, -8, 1, 'Idle', .2), *BACK]),
    chamber_boss=dict(eye=((0, 0, 2.5), 8.2, -2), sky=('ff6a2a', '4a0a18'), cracks=[CRACK],
                      actors=[('surtr', 0, 1.6, -10, 1, 'Idle', .1), *BACK]),
    chamber_endless=dict(eye=((0, 0, 1.7), 8, 6), sky=('4f78c8', '141a3c'), cracks=[], actors=[
        *((('pillar', 'pillar_broken')[(i + j) % 3 == 0], x, 1 + j * 4.2, 0, 1) for j in range(5) for i,
          x in enumerate((-3.2, 3.2))), ('rune_stone', 0, 14, 0, 1.6)]))
SCENES |= dict(     # how the lord of fire receives his guest, told in four panels
    comic_01=dict(eye=((0, 0, 2.3), 10.5, 4), sky=('d8562a', '2a0f1c'), cracks=[CRACK], actors=[
        ('boss_throne', 0, 5, 0, 1), ('pillar', -4.2, 2.5, 0, 1.1), ('pillar', 4.2, 2.5, 0, 1.1),
        ('brazier', -2.6, .6, 0, 1.2), ('brazier', 2.6, .6, 0, 1.2), *BACK]),
    comic_02=dict(eye=((.1, 0, 3.75), 4.9, -4), sky=('ff7a2a', '4a0a18'), cracks=[CRACK], actors=[
        ('surtr', 0, 0, -26, 1, 'Idle', .1), *BACK]),
    comic_03=dict(eye=((0, 0, 2.5), 11, 0), sky=('ff5a12', '3f0a18'), cracks=[CRACK], actors=[
        ('surtr_horse', .3, .8, 52, 1, 'Run', .3), *BACK]),
    comic_04=dict(eye=((.4, 0, 2.9), 11, -5), sky=('flame', '7d1024'), cracks=[CRACK], actors=[
        ('surtr', .2, .8, -12, 1, 'MOVE13_ST03', .35), ('spicy_dog', -3.1, .2, 40, 1.2, 'Run', .2),
        ('spicy_dog', 3.4, .4, -40, 1.2, 'Run', .5), *BACK]))
SIZES = dict(menu_background=(1600, 900), **{name: (840, 474) for name in SCENES if name.startswith('chamber_')})


def build(path, name):
    scene = SCENES[name]
    wide, high = SIZES.get(name, (1500, 760))
    studio(wide, high, 24, ink=3.6)
    place(ground(cracks=scene['cracks']))
    if 'coins' in scene:
        place(coins(*scene['coins'], spread=1.3))
    for model, x, y, turn, size, *clip in scene['actors']:
        figure = posed(model, *clip[:2])
        thing = place(figure, (0, 0, turn), (x, y, 0))
        thing.scale = (size,) * 3
        bpy.context.view_layer.update()
        for weapon in clip[2:]:
            place(posed(weapon)).matrix_world = thing.matrix_world @ figure.hold
    middle, span, pitch = scene['eye']
    shoot(path, (), middle, span, pitch, lens=34)


def main(folder, *names):
    cast()
    for name in SCENES if folder == 'list' else names:
        if folder != 'list':
            build(f'{folder}/{name}.png', name)
        print('made', name, *SCENES[name]['sky'])


if __name__ == '__main__':
    main(*sys.argv[sys.argv.index('--') + 1:])
