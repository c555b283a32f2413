"""Small square flags for the leaderboard: one for each code in Content/flags, from the npm package flag-icons."""
import functools
import io
import json
import os
import subprocess
import tempfile
import threading

from PIL import Image

from colors import ART
from svg import circle, rect, render

SIZE, BORDER = 64, 4
PACKAGE = 'flag-icons@7.6.0'
STORE = os.path.join(tempfile.gettempdir(), 'kelvara-flags')     # outside the repository
installing = threading.Lock()


def build():
    with open(f'{ART}/../Content/flags/flags.json', encoding='utf-8') as table:
        codes = json.load(table)['default']['codes']
    return {'SpriteSheet_NationFlag_Square_' + code: functools.partial(flag, code) for code in codes}


def flag(code):
    """The cloth with round corners in a dark frame."""
    whole = SIZE + 2 * BORDER
    picture = render(whole, whole, rect(1, 1, whole - 2, whole - 2, 12))
    cloth = Image.new('RGBA', (SIZE, SIZE), '#565068')       # shows behind a flag that is not a rectangle
    cloth.alpha_composite(placeholder() if code == 'default' else national(code))
    picture.paste(cloth, (BORDER, BORDER), render(SIZE, SIZE, rect(0, 0, SIZE, SIZE, 9)).getchannel('A'))
    return picture


def placeholder():
    ring = circle(32, 32, 9, 'none', 'stroke="#3b3547" stroke-width="3"')
    return render(SIZE, SIZE, circle(32, 32, 17, '8b8499') + ring)


def national(code):
    """Drawn large and scaled down, so that stripes meet without seams."""
    large = str(SIZE * 4)
    png = subprocess.run(['rsvg-convert', '-w', large, '-h', large, f'{package()}/flags/1x1/{code}.svg'],
                         capture_output=True, check=True)
    return Image.open(io.BytesIO(png.stdout)).convert('RGBA').resize((SIZE, SIZE), Image.LANCZOS)


def package():
    folder = f'{STORE}/node_modules/flag-icons'
    with installing:
        if not os.path.isdir(folder):
            os.makedirs(STORE, exist_ok=True)
            subprocess.run(['npm', 'i', '--prefix', STORE, '--no-package-lock', '--no-audit', '--no-fund', PACKAGE],
                           check=True, stdout=subprocess.DEVNULL)
    return folder
