"""Marks the places in Chinese and Japanese texts where a line may end."""
import re

import icu

MARK = '\u200b'
INSERTED = re.compile(r'<[^<>]*>|\{[^{}]*\}|%[a-z]+%')
HIRAGANA, KATAKANA, HAN = '\u3041-\u309f', '\u30a1-\u30ff', '\u3005\u4e00-\u9fff'
LETTER, OTHER = f'[{HIRAGANA}{KATAKANA}{HAN}]', f'[^{HIRAGANA}{KATAKANA}{HAN}]'


class EastAsianWords:
    """Finds words with ICU's dictionary. The names of the game and `whole_words` stay whole too."""

    def __init__(self, language, tables, whole_words):
        self.is_japanese = language == 'ja'
        if self.is_japanese:
            self.breakers = [icu.BreakIterator.createLineInstance(icu.Locale('ja@lw=phrase'))]
        else:
            make = icu.BreakIterator.createLineInstance, icu.BreakIterator.createWordInstance
            self.breakers = [breaker(icu.Locale(language)) for breaker in make]
        names = {text for table in tables for text in table.values() if re.fullmatch(LETTER + '{2,5}', text)}
        self.whole = [(word, f'{MARK}?'.join(word)) for word in sorted(names) + whole_words if re.search(LETTER, word)]

    def segment(self, text):
        ends = set(range(1, len(text)))
        for breaker in self.breakers:
            breaker.setText(text)
            ends &= set(breaker)
        for inserted in INSERTED.finditer(text):
            ends -= set(range(inserted.start() + 1, inserted.end()))
        marked = self.mend(''.join(MARK + letter if at in ends else letter for at, letter in enumerate(text)))
        return marked + MARK if text[-1:] == '、' else marked       # the separator of lists

    def mend(self, text):
        """Takes out the marks where a reader expects no break."""
        for word, pattern in self.whole:
            if word[0] in text:
                text = re.sub(pattern, word, text)

        def join(before, after):
            nonlocal text
            text = re.sub(f'({before}){MARK}(?={after})', r'\1', text)

        join(r'\s|<(?:color|size|b)[^<>]*>', '')
        join('', r'\s|</')
        join('', r'\+(?:<|%|[0-9.]+%?(?!\d|%|' + MARK + r'?\{))')     # "+10" stays with its stat, but a formula has breaks
        join(r'\+', '')
        # A number stays with what it counts, and a word of one letter with the number behind it.
        join('[0-9A-Za-z>～]|%[a-z]+%', f'{LETTER}|～|%')
        join(f'(?:^|{OTHER}){LETTER}', '[0-9<%]')
        if self.is_japanese:    # a compound of kanji stays whole, and a word keeps its ending
            join(f'[{HAN}]', f'[{HAN}]')
            join(f'[{HAN}{KATAKANA}}}%）」]', f'[{HIRAGANA}]')
            join('', 'て|さい|しょう|なくな|すく|たまえ')
            join('[てで]', 'いる|いた|いく|おり|おる|くる|きた|ある|あり')
            join('[おご]', f'[{HAN}]')
            join(f'[{KATAKANA}}}]', '[中後時度品人石目]')
            join(f'(?:^|{OTHER})[{HAN}]', f'[{KATAKANA}]')
        else:
            # The dictionary cuts the words that it lacks into letters.
            single = f'{LETTER}(?!{LETTER})'
            text = re.sub(f'(?<!{LETTER}){single}(?:{MARK}{single}){{1,3}}(?!{MARK}{single})', lambda found: found[0].replace(MARK, ''), text)
            join('', f'[的了着著过過吗嗎吧呢们們者家师師器度率量于於](?!{LETTER})')
        # A last line of a single letter looks lost.
        return re.sub(f'{MARK}(?={LETTER}[。！？…）」]*(?:\n|$))', '', text)
