"""The large drawn pieces: the game's name, banners of a result, medals, and what the map and the ranking show."""
import numpy as np

import runmap
from colors import ART, hexa
from glyphs import draw
from svg import circle, fade, group, halo, knot, letters, path, plait, polygon, rect, render, star

TITLE = ART + '/../Content/fonts/title.ttf'
FLAME = 'M0 0c-22 -22 -6 -40 2 -62c6 18 26 30 14 62z'
FIRE = fade('fire', (0, 'flame'), (1, 'lava'))
GOLD = fade('gold', (0, 'fff3b0'), (.38, 'flame'), (.5, 'gold'), (.52, 'd98f22'), (1, 'brass'))


def build():
    made = dict(logo=logo, scroll=scroll, sold_out=sold_out, chains=chains, map_ground=runmap.ground, path_line=path_line,
                path_glow=path_glow)
    made |= {f'banner_{name}': lambda look=look: banner(*look) for name, look in BANNERS.items()}
    made |= {f'challenge_{name}': lambda look=look: seal(*look) for name, look in CHALLENGE.items()}
    made |= {f'difficulty_{name}': lambda look=look: shield(*look) for name, look in DIFFICULTIES.items()}
    made |= {f'record_{name}': lambda look=look: medal(*look) for name, look in RECORDS.items()}
    made |= {f'rank_{place}': lambda place=place, colors=colors: rank(place, *colors) for place, colors in RANKS.items()}
    made |= {f'node_{name}': lambda look=look: node(*look) for name, look in NODES.items()}
    made |= {f'SpriteSheet_Platform_{name}': lambda d=d: render(72, 72,
                                                                group(path(d, 'ink', 'ink', 7)
                                                                      + path(d, 'snow', more='fill-rule="evenodd"'),
                                                                      (4, 4)))
             for name, d in PLATFORMS.items()}
    return made


def logo():
    """Carved gold on ink, a plait beneath it."""
    def word(dy, fill, more=''):
        return letters('Kelvara', TITLE, 236, 480, 226 + dy, fill, more=more, spacing=3)
    outline = 'stroke="{}" stroke-width="{}" stroke-linejoin="round"'
    x = np.linspace(250, 710, 300)
    swing = 9 * np.cos((x - 250) / 460 * 2 * np.pi * 9)
    band = plait([(np.stack([x, 280 + side * swing], 1), False) for side in (1, -1)], 8)
    return render(960, 320, word(9, 'ink', outline.format(hexa('ink'), 26))
                  + word(0, 'ink', outline.format(hexa('ink'), 26))
                  + word(4, '8a4f12', outline.format(hexa('8a4f12'), 9))
                  + word(0, 'brass', outline.format(hexa('brass'), 7))
                  + word(0, '#gold') + band
                  + group(knot(15, 6), (226, 280)) + group(knot(15, 6), (734, 280))
                  + path('M30 280L190 274V286Z', 'brass') + path('M930 280L770 274V286Z', 'brass'), GOLD)


# ---- banners ----------------------------------------------------------------------------------------------------------

BANNERS = dict(victory=('crown', 'flame', '2fa89a', '0f3f48'), defeat=('skull', 'snow', '7a2a4a', '2a0f24'),
               fallen=('skull', 'ink', 'efe0bd', 'bfa37c'), escape=('evasion', 'ice', '3f74b8', '14284e'),
               challenge=('scroll', 'bone', '7a5bb8', '2a1a4a'))


def banner(sign, color, light, dark):
    """Space for a title between two tails; the sign sits on top in a golden ring."""
    left = 'M10 92H170V188H10L44 140Z'
    right = 'M890 92H730V188H890L856 140Z'
    cloth = 'M110 66C300 54 600 54 790 66V178C600 166 300 166 110 178Z'
    edge = 'M124 80C304 69 596 69 776 80M124 164C304 153 596 153 776 164'
    return render(900, 210, path(left, '#tail', 'ink', 8) + path(right, '#tail', 'ink', 8)
                  + path('M110 178L170 188V166Z', 'ink') + path('M790 178L730 188V166Z', 'ink')
                  + path(cloth, '#cloth', 'ink', 8) + path(edge, 'none', 'gold', 3, 'opacity=".8"')
                  + circle(450, 50, 46) + circle(450, 50, 41, '#gold') + circle(450, 50, 33) + circle(450, 50, 31, dark)
                  + draw(sign, color, (427, 27), .72),
                  fade('cloth', (0, light), (1, dark)) + fade('tail', (0, dark), (1, 'ink')) + GOLD)


def scroll():
    """Parchment for announcements: the middle stretches."""
    return render(320, 120, rect(20, 14, 280, 92, 4, '#paper', f'stroke="{hexa("ink")}" stroke-width="6"')
                  + path('M34 30H286M34 90H286', 'none', 'a5855a', 2.5, 'opacity=".6"')
                  + ''.join(rect(x, 4, 30, 112, 13, '#roll', f'stroke="{hexa("ink")}" stroke-width="6"')
                            + rect(x + 8, 12, 5, 96, 2, 'fff6dc', 'opacity=".6"')
                            for x in (5, 285)),
                  fade('paper', (0, 'f5e8c8'), (1, 'd9bd86')) + fade('roll', (0, 'e0c48c'), (1, 'a5855a'), across=True))


def sold_out():
    """A stamp across a sold card."""
    return render(256, 256, group(circle(128, 128, 104, 'none', f'stroke="{hexa("ink")}" stroke-width="18"')
                                  + circle(128, 128, 104, 'none', f'stroke="{hexa("8b8499")}" stroke-width="9"')
                                  + draw('forbidden', 'ash', (52, 52), 2.38), turn=-14, middle=(128, 128)))


CHALLENGE = dict(default=('hourglass', 'bone', '6a5f86', '2a2138'), passed=('check', 'b8ffd8', '2fa07a', '0f3a34'),
                 failed=('cross', 'ffc0b0', 'b8404a', '3a0f1e'))


def seal(sign, color, light, dark):
    return render(96, 96, path(star(10, 46, 40, 48, 49), 'ink') + path(star(10, 41, 36, 48, 48), '#g')
                  + circle(48, 48, 29, dark, f'stroke="{hexa("ink")}" stroke-width="3"')
                  + draw(sign, color, (27, 27), .66),
                  fade('g', (0, light), (1, dark)))


# ---- medals and shields -----------------------------------------------------------------------------------------------

DIFFICULTIES = dict(Normal=('sprout', '6fc28a', '1f5a4a', 1), Hard=('crossed', 'e0a84a', '5a3410', 2),
                    Hell=('flame', 'f0703a', '6a1420', 3),
                    Ragnarok=('skull', 'd03a4a', '2a0814', 4), Ranking=('crown', '9380f1', '2a1f5c', 0))


def shield(sign, light, dark, flames):
    """One more flame burns over the rim with each step."""
    fire = ''.join(group(path(FLAME, '#fire', 'ink', 6),
                         (160 + (i - (flames - 1) / 2) * 58 - 8, 66 + abs(i - (flames - 1) / 2) * 12))
                   for i in range(flames))
    body = 'M160 40L286 78V176C286 250 226 296 160 326C94 296 34 250 34 176V78Z'
    inner = 'M160 66L262 96V176C262 236 212 274 160 300C108 274 58 236 58 176V96Z'
    return render(320, 340, fire + path(body, '#gold', 'ink', 10) + path(inner, '#g', 'ink', 7)
                  + draw(sign, 'white', (90, 110), 2.2), fade('g', (0, light), (1, dark)) + FIRE + GOLD)


RECORDS = dict(endlessDuration=('clock', '4f78c8', '16244a'), killCount=('skull', 'b8404a', '3a0f1e'),
               damageTaken=('heart', '2fa07a', '0f3a34'),
               coinEarned=('sack', 'c9902a', '4a2a10'))


def medal(sign, light, dark):
    return render(192, 192, circle(96, 98, 92, more='opacity=".7"') + circle(96, 94, 91) + circle(96, 94, 85, '#gold')
                  + circle(96, 94, 72)
                  + circle(96, 94, 68, '#g') + draw(sign, 'white', (50, 48), 1.44),
                  halo('g', (0, light), (1, dark), y=.4, radius=.7) + GOLD)


RANKS = {1: ('fff0b0', 'c47a1c', 'I'), 2: ('ffffff', '7f8ca3', 'II'), 3: ('f0b48c', '8a4a22', 'III')}


def rank(place, light, dark, numeral):
    bars = ''.join(rect(48 - len(numeral) * 6 + i * 12 + 2.5, 32, 7, 30, 2, 'ink') for i in range(len(numeral)))
    return render(96, 96, path('M22 4H42L54 34H30ZM74 4H54L42 34H66Z', '3f74b8', 'ink', 5) + circle(48, 50, 37)
                  + circle(48, 49, 33, '#g')
                  + circle(48, 49, 25, 'none', f'stroke="{hexa(dark)}" stroke-width="3"') + group(bars, (0, 2)),
                  fade('g', (0, light), (1, dark)))


# ---- the run's map ----------------------------------------------------------------------------------------------------

NODES = dict(default=('a09ab2', 7, 1), passed=('gold', 9, 1), selected=('rune', 11, 1), disabled=('4a4458', 7, .8),
             glow=('flame', 26, .45))


def node(color, width, alpha):
    """Frames round a chamber's medal."""
    if width > 20:
        return render(240, 240, circle(120, 120, 118, '#g'),
                      halo('g', (.6, color, 0), (.76, color, alpha), (1, color, 0)))
    return render(240, 240, path(star(8, 110, 101.6, 120, 119), 'none', 'ink', width + 7)
                  + path(star(8, 110, 101.6, 120, 119), 'none', color, width, f'opacity="{alpha}"'))


def path_line():
    return render(24, 64, rect(5, 0, 14, 64) + ''.join(rect(8, y + 4, 8, 24, 3, '6b6180') for y in (0, 32)))


def path_glow():
    """White, for the screen to tint."""
    return render(24, 64, rect(0, 0, 24, 64, fill='#g') + rect(8, 0, 8, 64, fill='ffffff'),
                  fade('g', (0, 'ffffff', 0), (.5, 'ffffff', .55), (1, 'ffffff', 0), across=True))


def chains():
    """Two chains across a locked thing."""
    out = ''
    for turn in (32, -32):
        links = ''
        for k in range(-6, 7):
            flat = k % 2
            ring = rect(-15 if flat else -7, -27, 30 if flat else 14, 54, 15 if flat else 7, 'none',
                        'stroke="{}" stroke-width="{}"')
            links += group(ring.format(hexa('ink'), 17) + ring.format(hexa('iron'), 9) + ring.format(hexa('steel'), 3),
                           (0, k * 36))
        out += group(links, (200, 200), turn=turn * 1.5)
    return render(400, 400, out + group(draw('lock', 'gold', (-45, -45), 1.4), (200, 200)))


PLATFORMS = dict(
    pc='M4 8H60V44H38V50H46V57H18V50H26V44H4Z M11 15V37H53V15Z',
    mobile='M16 2H48V62H16Z M22 10V50H42V10Z M29 53V58H35V53Z',
    controller='M16 16H48C58 16 62 34 62 46C62 54 54 56 48 50L42 43H22L16 50C10 56 2 54 2 46C2 34 6 16 16 16Z M17 23V27H13V32H17V36H22V32H26V27H22V23Z M46 23A4 4 0 1 0 46.1 23Z M40 30A4 4 0 1 0 40.1 30Z')
