"""make.py [names]: draws the pictures named, or all, into Content/pictures."""
import subprocess
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from fnmatch import fnmatchcase

import finish
import interface
import keys
import signs
from colors import ART
from svg import save

OUT = ART + '/../Content/pictures'
WORKERS = 3
FLAT = dict(interface=interface.PIECES, keys=keys.build(), signs=signs.build())    # folder: name -> what draws it


def flat(wanted):
    jobs = [(folder, name, draw) for folder, family in FLAT.items() for name, draw in family.items() if wanted(name)]
    with ThreadPoolExecutor(WORKERS) as pool:
        list(pool.map(lambda job: save(job[2](), f'{OUT}/{job[0]}/{job[1]}.png'), jobs))
    return len(jobs)


def blender(script, *words):
    """Runs a script in Blender and gives back what it printed after 'made '."""
    run = subprocess.run(['blender', '-b', '--python-exit-code', '1', '-P', f'{ART}/pictures/{script}', '--',
                          *map(str, words)], capture_output=True, text=True)
    if run.returncode:
        sys.exit(run.stdout[-3000:] + run.stderr[-3000:])
    return [line[5:].split() for line in run.stdout.splitlines() if line.startswith('made ')]


def relics(wanted):
    names = [name for (name,) in blender('studio.py', 'list') if wanted('Icon_' + name)]

    def photograph(some):
        with tempfile.TemporaryDirectory() as folder:
            for name, part in blender('studio.py', folder, 512, *some) if some else ():
                save(finish.icon(f'{folder}/{name}.png', float(part)), f'{OUT}/items/Icon_{name}.png')
    with ThreadPoolExecutor(WORKERS) as pool:
        list(pool.map(photograph, [names[i::WORKERS] for i in range(WORKERS)]))
    return len(names)


def main(*names):
    start = time.time()

    def wanted(name):
        return not names or any(fnmatchcase(name, pattern) for pattern in names)
    made = flat(wanted) + relics(wanted)
    if not made:
        sys.exit(f'No picture is called {" or ".join(names)}.')
    print(f'{made} pictures, {time.time() - start:.0f} s')


if __name__ == '__main__':
    main(*sys.argv[1:])
