#!/usr/bin/python3 -B
"""segment.py [--remove] [th] [my]: writes U+200B between the words of the Thai and Burmese texts, so that the game can break
lines without a dictionary. Running it twice changes nothing. --remove takes the marks out, which makes editing easier."""
import json
import re
import sys
from pathlib import Path

import icu

TEXTS = Path(__file__).resolve().parents[2] / 'Content/texts'
MARK = '\u200b'
UNSPACED = re.compile('[\u0e00-\u0e7f\u1000-\u109f]+')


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
    for language in [a for a in arguments if a != '--remove'] or ['th', 'my']:
        breaker = icu.BreakIterator.createLineInstance(icu.Locale(language))
        for path in sorted((TEXTS / language).glob('*.json')):
            table = {key: text.replace(MARK, '') for key, text in json.loads(path.read_text('utf-8')).items()}
            if '--remove' not in arguments:
                table = {key: segment(text, breaker) for key, text in table.items()}
            path.write_text(json.dumps(table, ensure_ascii=False, indent=2) + '\n', 'utf-8')


if __name__ == '__main__':
    main(sys.argv[1:])
