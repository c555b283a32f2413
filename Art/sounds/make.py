"""make.py [names]: renders the effects named, or all, into Content/sounds/effects, and measures their loudness."""
import json
import os
import sys
from concurrent.futures import ProcessPoolExecutor
from fnmatch import fnmatchcase
from glob import glob
from importlib import import_module

import numpy as np
from scipy import signal

from desk import hall, loudest, write
from sound import RATE, Sound, seed

HERE = os.path.dirname(os.path.abspath(__file__))
OUT = HERE + '/../../Content/sounds/effects'
FAMILIES = ('weapons', 'beings', 'gods', 'world', 'interface')
CUES = {name: recipe for family in FAMILIES for name, recipe in import_module('cues.' + family).CUES.items()}
LEVEL, ECHO = -16, .1               # of recipes that say nothing else
PITCHES = 1, .94, 1.07, .98, 1.03   # of the takes of one cue; each also has its own noise


def takes(name):
    """The files of a cue: as many as its event in Content/sounds asks for."""
    events = {k: v for path in glob(HERE + '/../../Content/sounds/*.json') for k, v in json.load(open(path)).items()}
    return [name] + [f'{name}_{i}' for i in range(2, events.get(name, {}).get('takes', 1) + 1)]


def played(file):
    """The raw sound of a file; SFX_TRAP_2 is the second take of SFX_TRAP."""
    seed(file)
    if file in CUES:
        return CUES[file]()
    name, take = file.rsplit('_', 1)
    sound = CUES[name]()
    return Sound(sound.pitch(PITCHES[(int(take) - 1) % len(PITCHES)]).data, sound.level, sound.echo, sound.loops)


def finished(name):
    """The cue as numbers, at its loudness; interface cues have two channels."""
    sound = played(name)
    level = LEVEL if sound.level is None else sound.level
    echo = ECHO if sound.echo is None else sound.echo
    wide = name.startswith('UI_')
    data = signal.sosfilt(signal.butter(2, 30, 'high', fs=RATE, output='sos'),
                          sound.data) if not sound.loops else sound.data
    data = data / abs(data).max()
    data = np.stack([data, data], 1) if wide else data[:, None]
    if echo:
        answer = hall()[:, :data.shape[1]]
        dry = data
        data = signal.fftconvolve(data, answer, axes=0) * echo
        data[:len(dry)] += dry
    if not sound.loops:
        heard = np.where(abs(data).max(1) > abs(data).max() * .003)[0][-1] + 1
        data = data[:heard]
        end = min(heard, 900)
        data[-end:] *= np.linspace(1, 0, end)[:, None]
    data = data if wide else data[:, 0]
    for _ in range(4):                          # what would be too high is pressed down softly, then measured again
        data = data * 10 ** ((level - loudest(data)) / 20)
        if abs(data).max() > .89:
            data = np.tanh(data / .89) * .89
    return data


def make(name):
    data = finished(name)
    write(f'{OUT}/{name}.ogg', data, 3)
    return name, len(data) / RATE, loudest(data), 20 * np.log10(abs(data).max())


def main(*patterns):
    names = [n for n in CUES if not patterns or any(fnmatchcase(n, p) for p in patterns)]
    if not names:
        sys.exit(f'No effect is called {" or ".join(patterns)}.')
    with ProcessPoolExecutor(3) as pool:
        for name, seconds, level, peak in pool.map(make, [file for name in names for file in takes(name)]):
            print(f'{name:52}{seconds:6.2f} s{level:7.1f} LUFS{peak:7.1f} dB')


if __name__ == '__main__':
    main(*sys.argv[1:])
