"""make.py [names]: plays the pieces named, or all, into Content/sounds/music."""
import os
import sys
import time
from fnmatch import fnmatchcase

import band
from desk import overall, write
from pieces import PIECES

OUT = os.path.dirname(os.path.abspath(__file__)) + '/../../Content/sounds/music'


def main(*patterns):
    names = [n for n in PIECES if not patterns or any(fnmatchcase(n, p) for p in patterns)]
    if not names:
        sys.exit(f'No piece is called {" or ".join(patterns)}.')
    for name in names:
        start = time.time()
        data = band.render(PIECES[name]())
        write(f'{OUT}/{name}.ogg', data, 2)
        print(f'{name:30}{len(data) / band.RATE:6.1f} s{overall(data):7.1f} LUFS, made in {time.time() - start:.0f} s',
              flush=True)


if __name__ == '__main__':
    main(*sys.argv[1:])
