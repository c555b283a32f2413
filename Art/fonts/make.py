"""make.py <folder of npm's fonts> [names]: cuts each face to the letters that its language uses.

`title` and `text` serve all languages in Latin and Cyrillic letters. A language with letters of its own has a font
`text-<code>`, cut to what Content/texts/<code> says: run this again when texts change. A test finds missing letters.
Plain text has Noto's bold face already, so its black one serves as bold: each Noto font comes with a `-bold` one."""
import json
import sys
from pathlib import Path

from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont

ROOT = Path(__file__).resolve().parents[2]
NOTO, CJK = '/usr/share/fonts/truetype/noto/NotoSans', '/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc'
VOLLKORN = '/usr/share/fonts/truetype/vollkorn/Vollkorn-Black.ttf'


def letters(*spans):
    return ''.join(chr(c) for low, high in spans for c in range(low, high + 1))


ASCII = letters((32, 126))
LATIN = ASCII + letters((0xa0, 0x17f), (0x2010, 0x2027), (0x2030, 0x203a)) + 'ƠơƯư€™×№−\u202f' + letters((0x1ea0, 0x1ef9))
CYRILLIC = letters((0x400, 0x45f)) + 'Ґґ'

# name: source, number within a collection, letters that it has in any case; the language's own name is always there
FONTS = {
    'title': ('almendra', -1, LATIN), 'title-ru': (VOLLKORN, -1, CYRILLIC + ASCII), 'title-vi': (VOLLKORN, -1, LATIN),
    'text': (NOTO + '-Bold.ttf', -1, LATIN + CYRILLIC),
    'text-th': (NOTO + 'Thai-Bold.ttf', -1, letters((0xe01, 0xe3a), (0xe3f, 0xe5b))),
    'text-hi': (NOTO + 'Devanagari-Bold.ttf', -1, letters((0x900, 0x97f)) + '\u200c\u200d'),
    'text-my': (NOTO + 'Myanmar-Bold.ttf', -1, letters((0x1000, 0x109f))),
    'title-my': (NOTO + 'Myanmar-Bold.ttf', -1, letters((0x1000, 0x109f))),
    'text-ja': (CJK, 0, ASCII + letters((0x3000, 0x30ff), (0xff01, 0xff5e)) + '日本語'),
    'text-ko': (CJK, 1, ASCII + '한국어'), 'text-zh': (CJK, 2,
                                                    ASCII + letters((0x3000, 0x3011), (0xff01, 0xff5e)) + '简体中文'),
    'text-zh-TW': (CJK, 3, ASCII + letters((0x3000, 0x3011), (0xff01, 0xff5e)) + '繁體中文')}
ALPHABETS = {
    'text-th': 'Thai', 'text-hi': 'Hindi', 'text-my': 'Burmese', 'text-ja': 'Japanese', 'text-ko': 'Korean',
    'text-zh': 'ChineseSimplified', 'text-zh-TW': 'ChineseTraditional'}


def spoken(language):
    """Every letter in the texts of a language."""
    texts = (ROOT / 'Content/texts' / language).glob('*.json')
    return ''.join(''.join(json.loads(t.read_text('utf-8')).values()) for t in texts)


def languages_of(font):
    """The languages that use a font. `text` is the fallback of all of them."""
    rows = json.loads((ROOT / 'Content/fonts/languages.json').read_text('utf-8'))['default']['fonts']
    return [row['id'] for row in rows if font == 'text' or font in (row['h1'], row['h2'], row['c1'], row['c2'])]


def name_letters(font):
    """The letters that player names may use. `text` takes all that its face has; the others take their own script's."""
    alphabets = json.loads((ROOT / 'Content/names/letters.json').read_text('utf-8'))
    return ''.join(alphabets.values()) if font == 'text' else alphabets.get(ALPHABETS.get(font), '')


def fit_burmese(font, is_title):
    """Burmese letters reach far below the line. Smaller ones do not touch the next line, and raised titles not their ornament."""
    em = font['head'].unitsPerEm
    if is_title:
        for name in font.getGlyphOrder():
            glyph = font['glyf'][name]
            if glyph.numberOfContours > 0:
                glyph.coordinates.translate((0, em // 8))
    font['head'].unitsPerEm = round(em / .93)


def cut(name, source, number, wanted):
    font = TTFont(source, fontNumber=number, recalcTimestamp=False)
    options = Options()
    options.layout_features = ['*']
    options.hinting, options.desubroutinize, options.notdef_outline = False, True, True
    options.name_IDs = [0, 1, 2, 3, 4, 6, 13, 14]
    cutter = Subsetter(options)
    cutter.populate(text=wanted)
    cutter.subset(font)
    font.flavor = None
    if 'my' in name.split('-'):
        fit_burmese(font, is_title=name.startswith('title'))
    if 'hi' in name.split('-'):                     # a line without Latin digits is as high as one with them
        font['hhea'].ascent = round(1.07 * font['head'].unitsPerEm)
    for record in font['name'].names:               # the licence asks for another name once a font is changed
        if record.nameID in (1, 3, 4, 6):
            record.string = 'Kelvara-' + name if record.nameID in (3, 6) else 'Kelvara ' + name
    path = ROOT / 'Content/fonts' / (name + ('.otf' if 'CFF ' in font else '.ttf'))
    font.save(path)
    return len(font.getBestCmap()), path.stat().st_size // 1024


def main(npm, *names):
    for name in names or FONTS:
        source, number, wanted = FONTS[name]
        if source == 'almendra':
            source = f'{npm}/almendra/files/almendra-latin-700-normal.woff2'
        wanted += ''.join(map(spoken, languages_of(name)))
        wanted += name_letters(name)
        faces = {name: source}
        if name.startswith('text') or name == 'title-my':
            faces[name + '-bold'] = source.replace('-Bold.', '-Black.')
        for file, face in faces.items():
            count, size = cut(file, face, number, wanted)
            print(f'{file:16}{count:6} letters{size:6} KB')


if __name__ == '__main__':
    main(*sys.argv[1:])
