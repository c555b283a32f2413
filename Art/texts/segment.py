#!/usr/bin/python3 -B
"""segment.py [--remove] [LANGUAGE...]: writes U+200B between the words of the Thai, Burmese, Chinese and Japanese texts, so that
the game can break lines without a dictionary. Running it twice changes nothing. --remove takes the marks out, which makes editing
easier."""
import json
import re
import sys
from pathlib import Path

import icu

from east_asian import MARK, EastAsianWords

TEXTS = Path(__file__).resolve().parents[2] / 'Content/texts'
UNSPACED = re.compile('[\u0e00-\u0e7f\u1000-\u109f]+')
WHOLE_WORDS = [line for line in Path(__file__).with_name('whole-words.txt').read_text('utf-8').splitlines() if line[0] != '#']


def mend_breaks(text):
    """Takes out the marks that the dictionary puts where a reader expects no break."""
    for word in WHOLE_WORDS:
        # The match must not begin after a leading Thai vowel, nor end before a vowel or tone mark.
        pattern = '(?<![\u0e40-\u0e44])' + f'{MARK}?'.join(word) + '(?![\u0e30-\u0e3a\u0e47-\u0e4e\u102b-\u103e])'
        is_thai = word < '\u1000'
        text = re.sub(pattern, lambda found: MARK + word + MARK if is_thai and MARK in found[0] else word, text)
    # A Burmese line begins neither with the end of a syllable, nor with punctuation, nor with a sentence's last particle.
    text = re.sub(MARK + '(?=[\u1000-\u1021]\u1037?[\u103a\u1039]|[\u102b-\u103e\u104a\u104b\u104f\u104d])', '', text)
    text = re.sub(MARK + f'(?=(?:သည်|တယ်|မည်|မယ်|ဘူး|ပြီ|ပါ|စေ|(?:မ{MARK}?)?လား)[၊။])', '', text)
    # A particle stays with the word before it, and the prefixes of one letter with their verb.
    text = re.sub(MARK + f'(?=(?:ကို|က|ရဲ့|နဲ့|နှင့်|သို့|သော်လည်း|လျှင်|ပြီး|တိုင်း|ဖြင့်|သော|သည့်|များ(?:ကို|က|သည်|ထံ)?)(?:[ {MARK}၊။]|$))', '', text)
    text = re.sub(f'(?<=[ {MARK}][မအ]){MARK}', '', text)
    # "One" and "two" stay with what they count.
    text = re.sub(f'(တစ်|နှစ်){MARK}', r'\1', text)
    text = re.sub(MARK + '+', MARK, text)
    return re.sub('(?<![\u0e00-\u0e7f\u1000-\u109f}])' + MARK + '|' + MARK + '(?![\u0e00-\u0e7f\u1000-\u109f{])', '', text)


def segment(text, breaker):
    def split(run):
        breaker.setText(run[0])
        ends = list(breaker)
        return MARK.join(run[0][start:end] for start, end in zip([0] + ends, ends))

    text = UNSPACED.sub(split, text)
    # An inserted name or keyword is a word of its own.
    text = re.sub('(?<=[\u0e00-\u0e7f\u1000-\u109f])(?=\\{)', MARK, text)
    return re.sub('(?<=\\})(?=[\u0e00-\u0e7f\u1000-\u1049\u104c-\u109f])', MARK, text)


def main(arguments):
    for language in [a for a in arguments if a != '--remove'] or ['th', 'my', 'ja', 'zh', 'zh-TW']:
        paths = sorted((TEXTS / language).glob('*.json'))
        tables = [json.loads(path.read_text('utf-8').replace(MARK, '')) for path in paths]
        if language in ('th', 'my'):
            breaker = icu.BreakIterator.createLineInstance(icu.Locale(language))
            mark = lambda text: mend_breaks(segment(text, breaker))
        else:
            mark = EastAsianWords(language, tables, WHOLE_WORDS).segment
        for path, table in zip(paths, tables):
            if '--remove' not in arguments:
                table = {key: mark(text) for key, text in table.items()}
            path.write_text(json.dumps(table, ensure_ascii=False, indent=2) + '\n', 'utf-8')


if __name__ == '__main__':
    main(sys.argv[1:])
