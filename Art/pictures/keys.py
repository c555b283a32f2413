"""Keys, mouse and gamepads. Names are the family and the control: key_Space, mouse_LeftButton, xbox_ButtonSouth."""
from string import ascii_uppercase

from colors import hexa
from svg import circle, fade, group, letters, path, rect, render

FONT = '/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf'
SHADES = fade('bone', (0, 'white'), (1, 'bone')) + fade('dark', (0, 'slate'), (1, 'basalt'))

KEYS = {**{c: c for c in ascii_uppercase}, 'Comma': ',', 'Period': '.', 'Quote': "'",     # other keyboards have other letters
        'Number1': '1', 'Number2': '2', 'Space': 'Space', 'Enter': 'Enter', 'Escape': 'Esc', 'Tab': 'Tab', 'Shift': 'Shift'}
ARROWS = dict(UpArrow=0, RightArrow=90, DownArrow=180, LeftArrow=270)
HEAD = 'M48 22L68 46H55V66H41V46H28Z'

GREEN, RED, BLUE, YELLOW, PINK, TEAL = '6fc24a', 'ef5d4a', '4f9fe8', 'f2b33d', 'e58fc0', '5fd0b8'
XBOX = dict(ButtonSouth=('A', GREEN), ButtonEast=('B', RED), ButtonWest=('X', BLUE), ButtonNorth=('Y', YELLOW))
PS4 = dict(ButtonSouth=('M33 30L63 60M63 30L33 60', '8fb4f0'), ButtonEast=('M48 29A16 16 0 1 0 48.1 29Z', RED),
           ButtonWest=('M33 30H63V60H33Z', PINK), ButtonNorth=('M48 26L66 58H30Z', TEAL))
SHOULDERS = dict(xbox=dict(LeftShoulder='LB', RightShoulder='RB', LeftTrigger='LT', RightTrigger='RT'),
                 ps4=dict(LeftShoulder='L1', RightShoulder='R1', LeftTrigger='L2', RightTrigger='R2'))
MENU = dict(xbox=dict(ButtonStart='M34 34H62M34 45H62M34 56H62', ButtonSelect='M32 32H54V48H32ZM42 42H64V58H42Z'),
            ps4=dict(ButtonStart='M34 34H62M34 45H62M34 56H62', ButtonSelect='M48 60V32M36 42L48 30L60 42'))


def build():
    made = {f'key_{name}': lambda text=text: key(text) for name, text in KEYS.items()}
    made |= {f'key_{name}': lambda turn=turn: key('', group(path(HEAD, 'ink'), turn=turn, middle=(48, 44)))
             for name, turn in ARROWS.items()}
    for name in ('LeftButton', 'MiddleButton', 'RightButton', 'Scroll'):
        made['mouse_' + name] = lambda name=name: mouse(name)
    for name, (letter, color) in XBOX.items():
        made['xbox_'
             + name] = lambda letter=letter, color=color: button(letters(letter, FONT, 42, 48, 60, color), color)
    for name, (lines, color) in PS4.items():
        made['ps4_' + name] = lambda lines=lines, color=color: button(
            path(lines, 'none', color, 6, 'stroke-linecap="round"'), color)
    for pad in ('xbox', 'ps4'):
        for name, text in SHOULDERS[pad].items():
            made[f'{pad}_{name}'] = lambda text=text, deep='Trigger' in name: shoulder(text, deep)
        for name, lines in MENU[pad].items():
            made[f'{pad}_{name}'] = lambda lines=lines: button(path(lines, 'none', 'snow', 5, 'stroke-linecap="round"'))
        for name, turn in dict(Up=0, Right=90, Down=180, Left=270).items():
            made[f'{pad}_Dpad{name}'] = lambda turn=turn: cross(turn)
        for side in ('Left', 'Right'):
            for name, turn in dict(Up=0, Down=180).items():
                made[f'{pad}_{side}Stick{name}'] = lambda side=side, turn=turn: stick(side[0], turn)
    return made


def raised(shape, top):
    """Any shape as a key: ink edge, dark side, bright top. `shape(fill, line width)` draws it."""
    return (group(shape('ink', 7), (0, 5)) + shape('ink', 7)
            + group(shape('slate' if top == '#bone' else 'basalt', 0), (0, 4))
            + shape(top, 0))


def block(x, y, width, height, radius):
    return lambda fill, line: rect(x, y, width, height, radius, fill,
                                   f'stroke="{hexa("ink")}" stroke-width="{line}"' * bool(line))


def key(text, extra=''):
    short = len(text) < 2
    width = 96 if short else 46 + len(text) * 24
    label = letters(text, FONT, 44 if short else 36, width / 2, 61 if short else 57, 'ink') if text else ''
    return render(width, 96, raised(block(14, 11, width - 28, 66, 13), '#bone') + label + extra, SHADES)


def mouse(part):
    lit = dict(LeftButton='M47 7.5V40H22V32A25 25 0 0 1 47 7.5Z',
               RightButton='M49 7.5V40H74V32A25 25 0 0 0 49 7.5Z').get(part)
    wheel = 'teal' if part in ('MiddleButton', 'Scroll') else 'ink'
    body = raised(block(22, 7, 52, 74, 25), '#bone') + (path(lit, 'teal') if lit else '')
    body += path('M48 7V40M22 40H74', 'none', 'ink', 3.5) + rect(41, 15, 14, 22, 7) + rect(43.5, 18, 9, 16, 4.5, wheel)
    if part == 'Scroll':
        body += path('M48 46L56 55H40ZM48 76L56 67H40Z', 'ink')
    return render(96, 96, body, SHADES)


def button(mark, color='ash'):
    def top(fill, line):
        return circle(48, 45, 34, fill, f'stroke="{hexa("ink")}" stroke-width="{line}"' * bool(line))
    return render(96, 96, raised(top, '#dark') + circle(48, 45, 30, 'none',
                                                        f'stroke="{hexa(color)}" stroke-width="3.5"') + mark,
                  SHADES)


def shoulder(text, deep):
    """Shoulder buttons are flat bars, triggers are taller with a round back."""
    d = 'M14 76V40C14 20 30 10 56 10S98 20 98 40V76Z' if deep else 'M12 72V44C12 28 24 20 40 20H72C88 20 100 28 100 44V72Z'

    def top(fill, line):
        return path(d, fill, 'ink' if line else None, line)
    return render(112, 96, raised(top, '#dark') + letters(text, FONT, 36, 56, 61, 'snow'), SHADES)


def cross(turn):
    d = 'M36 12H60V33H81V57H60V78H36V57H15V33H36Z'

    def top(fill, line):
        return path(d, fill, 'ink' if line else None, line)
    return render(96, 96, raised(top, '#dark') + group(path('M48 15L58 31H38Z', 'flame'), turn=turn, middle=(48, 45)),
                  SHADES)


def stick(side, turn):
    mark = letters(side, FONT, 34, 48, 57, 'snow')
    arrow = group(path('M48 1L60 15H36Z', 'flame', 'ink', 4), turn=turn, middle=(48, 45))

    def top(fill, line):
        return circle(48, 45, 27, fill, f'stroke="{hexa("ink")}" stroke-width="{line}"' * bool(line))
    return render(96, 96, raised(top, '#dark') + circle(48, 45, 21, 'none', f'stroke="{hexa("ash")}" stroke-width="3"')
                  + mark
                  + arrow, SHADES)
