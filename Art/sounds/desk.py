"""The mixing desk: the hall's answer, loudness as ears feel it, and files."""
import os
import subprocess

import numpy as np
from scipy import signal

from sound import RATE


def hall(seconds=1.5, early=.012):
    """The answer of a stone hall, for two ears."""
    n = round(seconds * RATE)
    tail = np.random.default_rng(3).standard_normal((n, 2)) * (10 ** (-3 * np.arange(n) / n))[:, None]
    tail[:round(early * RATE)] = 0
    tail = signal.sosfilt(signal.butter(1, [180, 5200], 'band', fs=RATE, output='sos'), tail, axis=0)
    return tail / np.sqrt((tail ** 2).sum(0))


def powers(data, step=.1):
    """The power of each 0.4 seconds, weighted as in ITU-R BS.1770."""
    def part(frequency, q):
        w = 2 * np.pi * frequency / RATE
        return np.sin(w) / (2 * q), np.cos(w)
    alpha, c = part(1681.97, .7072)
    a = 10 ** (3.9998 / 40)
    r = 2 * np.sqrt(a) * alpha
    shelf = (a * np.array([a + 1 + (a - 1) * c + r, -2 * (a - 1 + (a + 1) * c), a + 1 + (a - 1) * c - r]),
             np.array([a + 1 - (a - 1) * c + r, 2 * (a - 1 - (a + 1) * c), a + 1 - (a - 1) * c - r]))
    alpha, c = part(38.135, .5003)
    high = np.array([(1 + c) / 2, -1 - c, (1 + c) / 2]), np.array([1 + alpha, -2 * c, 1 - alpha])
    x = data if data.ndim == 2 else np.stack([data, data], 1)          # a lone voice is heard in both ears
    for b, a in (shelf, high):
        x = signal.lfilter(b, a, x, axis=0)
    window = round(.4 * RATE)
    total = np.cumsum(np.concatenate([np.zeros(1), (x ** 2).sum(1), np.zeros(window)]))
    return ((total[window:] - total[:-window]) / window)[::round(step * RATE)]


def decibels(power):
    return -.691 + 10 * np.log10(np.maximum(power, 1e-12))


def loudest(data):
    """The loudest 0.4 seconds in LUFS."""
    return decibels(powers(data, .005).max())


def overall(data):
    """The whole piece in LUFS, without its pauses."""
    p = powers(data)
    p = p[decibels(p) > -70]
    return decibels(p[decibels(p) > decibels(p.mean()) - 10].mean())


def write(path, data, quality):
    """An ogg file with a fixed serial number, so that a rebuild gives the same bytes."""
    os.makedirs(os.path.dirname(path), exist_ok=True)
    raw = (np.clip(data, -1, 1) * 32767).astype('<i2').tobytes()
    subprocess.run(['oggenc', '-Q', '-r', '-R', str(RATE), '-C', str(1 if data.ndim == 1 else 2), '-q', str(quality),
                    '--serial', '1', '-o', path, '-'], input=raw, check=True)
