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
BURMESE_ENDINGS = '|'.join("""
    က ကဲ ကာ ကို ကြီး ကြ.{0,8} ကတည်းက ခင် ခံ.{0,8} ခွင့်.{0,5} ချက် ချင်း ချည်း ချင်.{0,5} ချိန်.{0,5} ခြင်း ခဲ့.{0,8} စ စီ.{0,5} စဉ် စရာ စေ.{0,8} ဆ ဆုံး တတ်.{0,8} တဲ့ တယ် တာ.{0,5} တို့.{0,2}
    တိုင်း.{0,2} တုန်း.{0,3} တော့.{0,8} တွင် တွင်း တွေ.{0,5} တောင် ထက် ထဲ.{0,2} ထား.{0,8} ထံ.{0,3} နဲ့ နိုင်.{0,8} နှင့် နှုန်း.{0,5} နေ.{0,8} ပါ.{0,8} ပဲ ပေမဲ့ ပေး.{0,8} ပြီ ပြီး.{0,4}
    ဖို့.{0,3} ဖူး.{0,8} ဖြင့် ဘူး ဘဲ မချင်း မည် မည့် မယ် မီ မဲ့ မလဲ မှ မှာ မှု.{0,3} မျှ များ.{0,5} မြောက်.{0,4} ရ ရန် ရင် ရင်း ရဲ့ ရသည် ရသော ရလျှင် ရတယ် ရမည် ရတိုင်း ရုံ.{0,5} ရှိ လဲ လည်း
    လာ.{0,8} လား လို့ လိုက်.{0,8} လိမ့်မယ် လုံး လေ လောက် လျှင် သမား သမျှ သလား သလို သည် သည့် သာ သား သို့ သူ သူကို သေး.{0,8} သော သော်လည်း သွား.{0,8} ဦး.{0,5} အောင်
""".split())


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
    # A particle or an ending stays with the word before it, and a prefix of one letter with the word behind it.
    for _ in range(2):                      # an ending may consist of two
        text = re.sub(f'{MARK}(?=(?:{BURMESE_ENDINGS})(?:[ {MARK}၊။)]|$))', '', text)
    text = re.sub(f'(?<![\u1000-\u109f])([မအ]){MARK}', r'\1', text)
    text = re.sub(f'([\u1000-\u109f]+){MARK}(?=\\1)', r'\1', text)       # a word that is said twice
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
            # Names with an icon stay on one line.
            if '--remove' not in arguments and path.stem not in ('stats', 'gameinfo'):
                table = {key: mark(text) for key, text in table.items()}
            path.write_text(json.dumps(table, ensure_ascii=False, indent=2) + '\n', 'utf-8')


if __name__ == '__main__':
    main(sys.argv[1:])
