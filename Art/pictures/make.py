"""make.py [names]: draws the pictures named, or all, into Content/pictures."""
import subprocess
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from fnmatch import fnmatchcase

import augments
import emblems
import finish
import flags
import interface
import keys
import signs
from colors import ART, STAGES
from svg import save

OUT = ART + '/../Content/pictures'
WORKERS = 3
LARGE = ('Fertilizer',)     # relics that a screen shows large
FLAT = dict(interface=interface.PIECES, keys=keys.build(), signs=signs.build(), augments=augments.build(),
            emblems=emblems.build(), flags=flags.build())


def blender(script, *words):
    """Runs a script in Blender and gives back what it printed after 'made '."""
    run = subprocess.run(['blender', '-b', '--python-exit-code', '1', '-P', f'{ART}/pictures/{script}', '--',
                          *map(str, words)], capture_output=True, text=True)
    if run.returncode:
        sys.exit(run.stdout[-3000:] + run.stderr[-3000:])
    return [line[5:].split() for line in run.stdout.splitlines() if line.startswith('made ')]


def relic(folder, name, part):
    yield f'items/Icon_{name}', finish.icon(f'{folder}/{name}.png', float(part), *((480, 6) if name in LARGE else ()))


def portrait(folder, name, kind):
    """Heads and posters of players and gods; icons and posters of weapons."""
    photo = f'{folder}/{name}.png'
    if kind == 'runner':
        yield f'interface/{name}', finish.cutout(photo, 96)
        return
    colors, size = STAGES[name], (480, 760) if kind == 'weapon' else (600, 950)
    if kind == 'weapon':
        icon = finish.icon(photo, .86)
        yield f'weapons/Icon_{name}_Show', icon
        for level, picture in finish.levels(icon):
            yield f'weapons/Icon_{name}_{level}', picture
    else:
        yield f'people/Icon_{name}', finish.portrait(photo, *colors)
    yield f'people/UI_image_{name}', finish.poster(f'{folder}/{name}_whole.png', *colors, size, halo=name.startswith('G'))


def scene(folder, name, glow, dark, wide, high, *effects):
    yield f'scenes/{name}', finish.comic(f'{folder}/{name}.png', glow, dark, (int(wide), int(high)), 'speed_lines' in effects)


# script: the names that stand for one of its photographs, and what becomes of each
PHOTOS = {'studio.py': ('Icon_{}', relic), 'portraits.py': ('{}|Icon_{}|UI_image_{}|Icon_{}_Show', portrait),
          'scenes.py': ('{}', scene)}


def flat(wanted):
    jobs = [(folder, name, draw) for folder, family in FLAT.items() for name, draw in family.items() if wanted(name)]
    with ThreadPoolExecutor(WORKERS) as pool:
        list(pool.map(lambda job: save(job[2](), f'{OUT}/{job[0]}/{job[1]}.png'), jobs))
    return len(jobs)


def photographed(script, wanted):
    called, develop = PHOTOS[script]
    names = [name for name, *_ in blender(script, 'list') if any(wanted(c.format(name)) for c in called.split('|'))]

    def work(some):
        with tempfile.TemporaryDirectory() as folder:
            for name, *look in blender(script, folder, *some) if some else ():
                for path, picture in develop(folder, name, *look):
                    save(picture, f'{OUT}/{path}.png')
    with ThreadPoolExecutor(WORKERS) as pool:
        list(pool.map(work, [names[i::WORKERS] for i in range(WORKERS)]))
    return len(names)


def main(*names):
    start = time.time()

    def wanted(name):
        return not names or any(fnmatchcase(name, pattern) for pattern in names)
    made = flat(wanted) + sum(photographed(script, wanted) for script in PHOTOS)
    if not made:
        sys.exit(f'No picture is called {" or ".join(names)}.')
    print(f'{made} pictures, {time.time() - start:.0f} s')


if __name__ == '__main__':
    main(*sys.argv[1:])
