"""sheet.py page.png [names]: shows finished pictures on one page, items on the plates of their tiers."""
import sys
from fnmatch import fnmatchcase
from pathlib import Path

from PIL import Image, ImageDraw, ImageFont

PICTURES = Path(__file__).resolve().parents[2] / 'Content/pictures'
TIERS = dict(zip('123456', ('common', 'rare', 'epic', 'mythic', 'cursed', 'elixir')))
CELL, COLUMNS = 120, 16


def cell(path):
    picture = Image.open(path).convert('RGBA')
    out = Image.new('RGBA', (CELL, CELL))
    if path.name.startswith('Icon_T'):
        plate = Image.open(PICTURES / f'interface/slot_{TIERS[path.name[6]]}.png').resize((CELL, CELL), Image.LANCZOS)
        out.alpha_composite(plate)
        picture = picture.resize((CELL * 9 // 10,) * 2, Image.LANCZOS)
    picture.thumbnail((CELL, CELL), Image.LANCZOS)
    out.alpha_composite(picture, ((CELL - picture.width) // 2, (CELL - picture.height) // 2))
    return out


def main(page, *patterns):
    paths = [p for p in sorted(PICTURES.glob('*/*.png')) if any(fnmatchcase(p.stem, n) for n in patterns or ['*'])]
    columns = min(COLUMNS, len(paths))
    out = Image.new('RGB', (columns * (CELL + 4), -(-len(paths) // columns) * (CELL + 16)), (43, 36, 54))
    pen, font = ImageDraw.Draw(out), ImageFont.load_default()
    for i, path in enumerate(paths):
        at = i % columns * (CELL + 4) + 2, i // columns * (CELL + 16) + 2
        picture = cell(path)
        out.paste(picture, at, picture)
        pen.text((at[0], at[1] + CELL), path.stem[:19], (196, 189, 208), font)
    out.save(page)


if __name__ == '__main__':
    main(*sys.argv[1:])
