"""blender -b -P portraits.py -- <folder> <names>: photographs heads (Icon_) and whole figures (UI_image_)."""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parent))
from studio import V, cast, place, posed, shoot, studio     # noqa: E402

POSES = dict(       # clip and moment of the large picture; what else: its turn to the side
    PC001=('Pose01', .2, -20), PC002=('Pose02', .2, 24), PC003=('Pose01', .2, -14), PC004=('Pose02', .2, -14),
    PC005=('Pose03', .2, 24), PC006=('Dance', .12, -8), PC007=('Pose02', .6, 20), PC011=('Pose03', .2, -26),
    PC013=('Pose02', .2, 16), PC015=('Pose01', .2, 26), PC016=('Pose02', .2, -28), PC018=('Pose03', .2, 18),
    **{f'G0{i}': ('Idle', .1, turn) for i, turn in enumerate((-6, -10, -8, -8, -10, -14, -6, -6), 1)})
WEAPONS = dict(     # how it is turned, and how much thicker than in the hand, so that long things read when small
    W001=((0, 32, 0), 1), W002=((0, 36, 0), 2), W003=((0, 0, 0), 1), W004=((0, 0, 14), 1), W008=((0, 24, 0), 1.3),
    W011=((0, 32, 20), 1.5), W015=((0, 0, -22), 1))

FLOOR = .93         # how far down a large picture the feet are
RUN = [f'UI_loadbar_{frame}' for frame in range(8)]


def head(path, name):
    studio(512, ink=4)
    turn = 24 if POSES[name][2] > 0 else -24
    figure = posed(name.lower(), pose=dict(head=(-4, 0, 0), chest=(0, 0, 0), hips=(0, 0, 0)))
    things = [place(figure, (0, 0, turn))]
    low = .86 * figure.size
    tall = min(1.9 * figure.size, max(p.z for p, w in zip(figure.points, figure.weights) if 'head' in w))
    shoot(path, things, (0, 0, (tall + low) / 2), max(tall - low, .9 * figure.size) * 1.06, 4)


def whole(path, name):
    """The figure fills the picture and stands on its painted floor. A god fills more of it than a hero."""
    clip, moment, turn = POSES[name]
    studio(900, 1425, 16, ink=5)
    figure = posed(name.lower(), clip, moment)
    things = [place(figure, (0, 0, turn))]
    tall = max(p.z for p in figure.points)
    across = [(things[0].matrix_world @ p).x for p in figure.points]
    left, right = min(across), max(across)
    is_god = name.startswith('G')
    span = max(tall * 1.13, (right - left) * (1.61 if is_god else 1.66))
    shoot(path, things, ((left + right) / 2, 0, span * (FLOOR - .5)), span, 4)


def weapon(path, name, large=False):
    studio(600 if large else 512, 950 if large else None, ink=4)
    model, (turn, thick) = posed(name.lower()), WEAPONS[name]
    model.points = [V((p.x * thick, p.y * thick, p.z)) for p in model.points]
    thing = place(model, turn)
    shoot(path, [thing], part=.78 if large else .93)


def runner(path, name):
    """A moment of the little run along the loading bar, seen from the side."""
    studio(288, ink=4)
    shoot(path, [place(posed('pc001', 'Run', RUN.index(name) / len(RUN)), (0, 0, 78))], (.12, 0, .98), 2.5, 4)


def main(folder, *names):
    cast()
    kinds = {**dict.fromkeys(POSES, 'figure'), **dict.fromkeys(WEAPONS, 'weapon'), **dict.fromkeys(RUN, 'runner')}
    for name in kinds if folder == 'list' else names:
        if folder != 'list':
            path = f'{folder}/{name}'
            if kinds[name] == 'figure':
                head(path + '.png', name)
                whole(path + '_whole.png', name)
            elif kinds[name] == 'weapon':
                weapon(path + '.png', name)
                weapon(path + '_whole.png', name, large=True)
            else:
                runner(path + '.png', name)
        print('made', name, kinds[name])


if __name__ == '__main__':
    main(*sys.argv[sys.argv.index('--') + 1:])
