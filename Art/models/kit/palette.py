"""The game's colours. Every model takes them from here and from nowhere else."""

PALETTE = dict(
    ink='1b1424', basalt='3b3547', slate='565068', ash='8b8499', snow='e9eef5', ice='8fd0ee',
    iron='7f8ca3', steel='b9c6d8', gold='f2b33d', brass='b06d1f',
    leather='7a4a2e', hide='4b2c22', wood='9a6238', fur='a58a72', pelt='6b5548', bone='efe0bd', white='fff6dc',
    skin='f0b48c', tan='cf8560', ginger='e06a26', rust='9c3a1a',
    blue='2f78c4', navy='1c3f7a', teal='24a79a', violet='7a4bc2', rune='5fe3ff',
    chili='ee3a1c', crimson='a3122a', wine='7d1024', lava='ff5a12', orange='ff8a1f', flame='ffd24a',
    leaf='5fae3a', stalk='2d6a34')


def rgb(color):
    """A name of the palette, 'rrggbb', or 'dark <name>' as three numbers from 0 to 1."""
    if not isinstance(color, str):
        return tuple(color)
    if color.startswith('dark '):
        return mix(color[5:], 'ink', .45)
    digits = PALETTE.get(color, color)
    return tuple(int(digits[i:i + 2], 16) / 255 for i in (0, 2, 4))


def mix(a, b, part):
    part = max(0, min(1, part))
    return tuple(x + (y - x) * part for x, y in zip(rgb(a), rgb(b)))


def dark(color, part=.45):
    return mix(color, 'ink', part)


def light(color, part=.3):
    return mix(color, 'white', part)


def royal(color):
    """What an elite wears: red skin turns to deep crimson, all else stays."""
    red, green, blue = rgb(color)
    return mix(color, '70052e', .62) if red > .3 and green < .55 * red and blue < .6 * red else rgb(color)


def shades(color):
    """The usual gradient of cloth: darker below."""
    return dark(color, .4), color


STEEL, GOLD = ('iron', 'steel'), ('brass', 'gold')
