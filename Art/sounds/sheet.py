#!/usr/bin/python3 -B
"""sheet.py page.png [names]: shows effects on one page, time to the right, pitch upwards, loudness as brightness. The mark
under each shows its height over time: a blow must begin at once, a loop must end as it starts."""
import subprocess
import sys
from fnmatch import fnmatchcase
from glob import glob

import numpy as np
from PIL import Image, ImageDraw, ImageFont
from scipy import signal

RATE = 48000
FOLDER = __file__.rsplit('/', 1)[0] + '/../../Content/sounds'
HEAT = np.array([[27, 20, 36], [90, 40, 120], [220, 70, 60], [255, 190, 80], [255, 250, 225]])
WIDE, HIGH, COLUMNS, PER_SECOND = 190, 76, 10, 90


def read(path):
    raw = subprocess.run(['ffmpeg', '-v', 'quiet', '-i', path, '-ac', '1', '-ar', str(RATE), '-f', 's16le', '-'],
                         capture_output=True, check=True).stdout
    return np.frombuffer(raw, '<i2') / 32768


def cell(data):
    data = data[:WIDE * RATE // PER_SECOND]
    pitches, _, power = signal.spectrogram(np.pad(data, 512), RATE, nperseg=1024, noverlap=1024 - RATE // PER_SECOND)
    rows = np.searchsorted(pitches, np.geomspace(60, 15000, HIGH)[::-1]).clip(0, len(pitches) - 1)
    heat = np.clip((10 * np.log10(power[rows] + 1e-12) + 95) / 60, 0, 1) * (len(HEAT) - 1)
    low = np.minimum(heat.astype(int), len(HEAT) - 2)
    colors = HEAT[low] + (HEAT[low + 1] - HEAT[low]) * (heat - low)[..., None]
    out = Image.new('RGB', (WIDE, HIGH + 30), (43, 36, 54))
    out.paste(Image.fromarray(colors.astype('uint8')), (0, 0))
    pen = ImageDraw.Draw(out)
    for x, part in enumerate(np.array_split(data, max(1, len(data) * PER_SECOND // RATE))):
        tall = abs(part).max() * 9
        pen.line((x, HIGH + 9 - tall, x, HIGH + 9 + tall), fill=(143, 208, 238))
    return out


def main(page, *patterns):
    paths = [p for p in sorted(glob(FOLDER + '/*/*.ogg'))
             if any(fnmatchcase(p.rsplit('/', 1)[1][:-4], n) for n in patterns or ['*'])]
    out = Image.new('RGB', (WIDE * COLUMNS + 10, -(-len(paths) // COLUMNS) * (HIGH + 32)), (27, 20, 36))
    pen, font = ImageDraw.Draw(out), ImageFont.load_default()
    for i, path in enumerate(paths):
        at = i % COLUMNS * (WIDE + 1), i // COLUMNS * (HIGH + 32)
        out.paste(cell(read(path)), at)
        pen.text((at[0] + 2, at[1] + HIGH + 18), path.rsplit('/', 1)[1][:-4].replace('SFX_', '')[:30], (239, 224, 189),
                 font)
    out.save(page)


if __name__ == '__main__':
    main(*sys.argv[1:])
