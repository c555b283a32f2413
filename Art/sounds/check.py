#!/usr/bin/python3 -B
"""check.py: listens to every finished sound and names what is too loud, too soft, clipped or clicks where it loops."""
import sys
from concurrent.futures import ProcessPoolExecutor
from glob import glob

import numpy as np

from desk import loudest, overall
from make import LEVEL, played
from sheet import FOLDER, read

QUIET, LOUD, MUSIC = -40, -10.5, (-22, -15.5)


def seam(data):
    """The step from the end to the start, against the steepest that a blow makes elsewhere."""
    return abs(data[0] - data[-1]) / max(abs(np.diff(data)).max(), 1e-4)


def faults(path):
    name, data = path.rsplit('/', 1)[1][:-4], read(path)
    found = []
    if '/music/' in path:
        level, loops = overall(data), name != 'UI_CUTSCENE_BOSS'
        if not MUSIC[0] <= level <= MUSIC[1]:
            found.append(f'{level:.1f} LUFS in all')
    else:
        sound = played(name)
        level, loops = loudest(data), sound.loops
        wanted = LEVEL if sound.level is None else sound.level
        if abs(level - wanted) > 2 or not QUIET <= level <= LOUD:
            found.append(f'{level:.1f} LUFS, wanted {wanted}')
    if abs(data).max() > .99:
        found.append('clipped')
    if loops and seam(data) > 1.5:
        found.append(f'clicks where it loops ({seam(data):.1f})')
    return [f'{name}: {f}' for f in found]


def main():
    paths = sorted(glob(FOLDER + '/*/*.ogg'))
    with ProcessPoolExecutor(3) as pool:
        found = sum(pool.map(faults, paths, chunksize=8), [])
    print(*found, f'{len(paths)} sounds, {len(found)} faults', sep='\n')
    sys.exit(bool(found))


if __name__ == '__main__':
    main()
