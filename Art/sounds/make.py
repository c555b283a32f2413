"""make.py [names]: renders the effects named, or all, into Content/sounds/effects, and measures their loudness."""
import os
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor
from fnmatch import fnmatchcase
from importlib import import_module

import numpy as np
from scipy import signal

from sound import RATE, seed

HERE = os.path.dirname(os.path.abspath(__file__))
OUT = HERE + '/../../Content/sounds/effects'
FAMILIES = ('weapons', 'beings', 'gods', 'world', 'interface')
CUES = {name: recipe for family in FAMILIES for name, recipe in import_module('cues.' + family).CUES.items()}
LEVEL, ECHO = -16, .1               # of recipes that say nothing else


def hall(seconds=1.5, early=.012):
    """The answer of a stone hall, for two ears."""
    n = round(seconds * RATE)
    tail = np.random.default_rng(3).standard_normal((n, 2)) * (10 ** (-3 * np.arange(n) / n))[:, None]
    tail[:round(early * RATE)] = 0
    tail = signal.sosfilt(signal.butter(1, [180, 5200], 'band', fs=RATE, output='sos'), tail, axis=0)
    return tail / np.sqrt((tail ** 2).sum(0))


def loudest(data):
    """The loudest 0.4 seconds in LUFS (ITU-R BS.1770)."""
    def shelf(frequency, gain, q):
        a, w = 10 ** (gain / 40), 2 * np.pi * frequency / RATE
        alpha, c = np.sin(w) / (2 * q), np.cos(w)
        r = 2 * np.sqrt(a) * alpha
        b = a * np.array([a + 1 + (a - 1) * c + r, -2 * (a - 1 + (a + 1) * c), a + 1 + (a - 1) * c - r])
        return b, np.array([a + 1 - (a - 1) * c + r, 2 * (a - 1 - (a + 1) * c), a + 1 - (a - 1) * c - r])

    def high(frequency, q):
        w = 2 * np.pi * frequency / RATE
        alpha, c = np.sin(w) / (2 * q), np.cos(w)
        return np.array([(1 + c) / 2, -1 - c, (1 + c) / 2]), np.array([1 + alpha, -2 * c, 1 - alpha])
    x = data if data.ndim == 2 else np.stack([data, data], 1)          # a lone voice is heard in both ears
    for b, a in (shelf(1681.97, 3.9998, .7072), high(38.135, .5003)):
        x = signal.lfilter(b / a[0], a / a[0], x, axis=0)
    window = round(.4 * RATE)
    power = np.cumsum(np.concatenate([np.zeros(1), (x ** 2).sum(1), np.zeros(window)]))
    return -.691 + 10 * np.log10(max((power[window:] - power[:-window]).max() / window, 1e-12))


def finished(name):
    """The cue as numbers, at its loudness; interface cues have two channels."""
    seed(name)
    sound = CUES[name]()
    level = LEVEL if sound.level is None else sound.level
    echo = ECHO if sound.echo is None else sound.echo
    wide = name.startswith('UI_')
    data = signal.sosfilt(signal.butter(2, 30, 'high', fs=RATE, output='sos'), sound.data) if not sound.loops else sound.data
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


def write(path, data, quality):
    """An ogg file with a fixed serial number, so that a rebuild gives the same bytes."""
    os.makedirs(os.path.dirname(path), exist_ok=True)
    raw = (np.clip(data, -1, 1) * 32767).astype('<i2').tobytes()
    subprocess.run(['oggenc', '-Q', '-r', '-R', str(RATE), '-C', str(1 if data.ndim == 1 else 2), '-q', str(quality),
                    '--serial', '1', '-o', path, '-'], input=raw, check=True)


def make(name):
    data = finished(name)
    write(f'{OUT}/{name}.ogg', data, 3)
    return name, len(data) / RATE, loudest(data), 20 * np.log10(abs(data).max())


def main(*patterns):
    names = [n for n in CUES if not patterns or any(fnmatchcase(n, p) for p in patterns)]
    if not names:
        sys.exit(f'No effect is called {" or ".join(patterns)}.')
    with ProcessPoolExecutor(3) as pool:
        for name, seconds, level, peak in pool.map(make, names):
            print(f'{name:52}{seconds:6.2f} s{level:7.1f} LUFS{peak:7.1f} dB')


if __name__ == '__main__':
    main(*sys.argv[1:])
