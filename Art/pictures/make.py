"""make.py [names]: draws the pictures named, or all, into Content/pictures."""
import sys
import time
from concurrent.futures import ThreadPoolExecutor
from fnmatch import fnmatchcase

import interface
import keys
import signs
from colors import ART
from svg import save

WORKERS = 3
FLAT = dict(interface=interface.PIECES, keys=keys.build(), signs=signs.build())    # folder: name -> what draws it


def flat(wanted):
    jobs = [(folder, name, draw) for folder, family in FLAT.items() for name, draw in family.items() if wanted(name)]
    with ThreadPoolExecutor(WORKERS) as pool:
        list(pool.map(lambda job: save(job[2](), f'{ART}/../Content/pictures/{job[0]}/{job[1]}.png'), jobs))
    return len(jobs)


def main(*names):
    start = time.time()

    def wanted(name):
        return not names or any(fnmatchcase(name, pattern) for pattern in names)
    made = flat(wanted)
    if not made:
        sys.exit(f'No picture is called {" or ".join(names)}.')
    print(f'{made} pictures, {time.time() - start:.0f} s')


if __name__ == '__main__':
    main(*sys.argv[1:])
