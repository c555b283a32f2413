"""Frames, plates, bars and the other flat pieces that screens are built of. White ones are tinted by the screens."""
import numpy as np
from PIL import Image
from scipy import ndimage

from colors import TIERS, hexa
from svg import circle, fade, group, halo, knot, path, plait, polygon, rect, render, star

PIECES = {}


def piece(make):
    PIECES[make.__name__] = make
    return make


def stud(x, y, color='gold'):
    return path(f'M{x} {y - 7}l7 7l-7 7l-7 -7z', color, 'ink', 2.5)


# ---- plain shapes to tint ---------------------------------------------------------------------------------------------

@piece
def white():
    return render(8, 8, rect(0, 0, 8, 8, fill='ffffff'))


@piece
def row():
    return render(64, 32, rect(0, 0, 64, 32, 6, 'ffffff'))


@piece
def disc():
    return render(192, 192, circle(96, 96, 94, 'ffffff'))


@piece
def glow():
    return render(128, 128, circle(64, 64, 64, '#g'),
                  halo('g', *((place, 'ffffff', alpha) for place, alpha in ((0, 1), (.35, .55), (.7, .14), (1, 0)))))


@piece
def vignette():
    return render(256, 144, rect(0, 0, 256, 144, fill='#g'),
                  halo('g', (.55, 'ffffff', 0), (1, 'ffffff', 1), radius=.62))


@piece
def edge_glow():
    """As a vignette, but it leaves more of the middle free."""
    return render(256, 144, rect(0, 0, 256, 144, fill='#g'),
                  halo('g', (.68, 'ffffff', 0), (.85, 'ffffff', .3), (1, 'ffffff', .9), radius=.68))


def hurt(depth, seed, wide=512, high=288):
    """A soft wash that bleeds in from the edges like wet paint, deepest in the corners. `depth` is a share of the picture."""
    dice = np.random.default_rng(seed)

    def clouds(size):
        noise = ndimage.gaussian_filter(dice.normal(size=(high, wide)), size)
        return noise / noise.std()
    y, x = np.mgrid[-1:1:high * 1j, -1:1:wide * 1j]
    outward = (abs(x) ** 4 + abs(y) ** 4) ** .25
    wash = (outward - 1 + depth) / depth + clouds(26) * .11 + clouds(7) * .035
    alpha = np.clip(wash / 1.3, 0, 1) ** 1.7
    white = np.full((high, wide), 255, 'uint8')
    return Image.fromarray(np.dstack([white, white, white, (alpha * 255).astype('uint8')]), 'RGBA')


for name, look in dict(hurt_1=(.26, 1), hurt_2=(.26, 2), hurt_heavy=(.46, 3)).items():
    PIECES[name] = lambda look=look: hurt(*look)


@piece
def fade_up():
    return render(8, 64, rect(0, 0, 8, 64, fill='#g'), fade('g', (0, 'ffffff', 0), (1, 'ffffff', 1)))


@piece
def fill():
    return render(32, 32, rect(0, 0, 32, 32, fill='#g'),
                  fade('g', (0, 'ffffff'), (.42, 'e4e4e4'), (.46, 'bdbdbd'), (1, '8c8c8c')))


@piece
def orb():
    return render(192, 192, circle(96, 96, 95, '#g'), halo('g', (0, 'ffffff'), (1, '5a5a66'), y=.36, radius=.68))


@piece
def tab():
    return render(96, 64, path('M2 64V18L18 2H78L94 18V64Z', 'ink') + path('M6 64V20L20 6H76L90 20V64Z', 'ffffff'))


# ---- panels and buttons -----------------------------------------------------------------------------------------------

@piece
def panel():
    """256 px with 80 px corners; the 96 px between them hold two turns of the plait, so that the edge repeats."""
    size, middle, swing = 256, 27, 8.5
    inner = (middle + 19, middle + 19, size - 2 * middle - 38, size - 2 * middle - 38, 4)
    x = 16 + np.linspace(0, 1, 193) * (size - 32)
    turn = np.cos(2 * np.pi * (x - 80) / 48) * swing
    edge = plait([(np.stack([x, middle + side * turn], 1), False) for side in (1, -1)], 7.5)
    boss = (rect(-29, -29, 58, 58, 12) + rect(-26, -26, 52, 52, 10, '#gold')
            + rect(-22, -22, 44, 44, 7, '2a2138', f'stroke="{hexa("ink")}" stroke-width="2"') + knot(12.6, 5))
    body = (rect(5, 5, size - 10, size - 10, 14) + rect(9, 9, size - 18, size - 18, 11, '#stone')
            + rect(*inner, '241c30', f'stroke="{hexa("ink")}" stroke-width="5"')
            + rect(*inner, 'none', f'stroke="{hexa("brass")}" stroke-width="1.6"')
            + ''.join(group(edge, turn=side, middle=(size / 2, size / 2)) for side in (0, 90, 180, 270))
            + ''.join(group(boss, (x, y)) for x in (36, size - 36) for y in (36, size - 36)))
    return render(size, size, body, fade('stone', (0, 'slate'), (1, 'basalt'))
                  + fade('gold', (0, 'flame'), (.5, 'gold'), (1, 'brass')))


def plate(top, bottom, rim_top, rim_bottom, shine=True):
    """A button's plate: 96 px with 28 px corners."""
    return render(96, 96, rect(3, 7, 90, 88, 16, more='opacity=".75"') + rect(2, 2, 92, 88, 16)
                  + rect(6, 6, 84, 80, 13, '#rim') + rect(10, 10, 76, 72, 10) + rect(12, 12, 72, 68, 8, '#body')
                  + rect(13, 13, 70, 26, 7, 'ffffff', 'opacity=".10"') * shine,
                  fade('body', (0, top), (1, bottom)) + fade('rim', (0, rim_top), (1, rim_bottom)))


@piece
def button():
    return plate('6a5f86', '3b3152', 'gold', 'brass')


@piece
def button_gold():
    return plate('ffd24a', 'c47a1c', 'fff0b0', '8a4f12')


@piece
def button_dark():
    return plate('3a3148', '282036', '6b6180', '463d58', shine=False)


@piece
def select():
    ring = [('rune', 9, .35), ('ffffff', 4, 1), ('rune', 2.5, 1)]
    return render(96, 96, ''.join(rect(5, 5, 86, 86, 20, 'none', f'stroke="{hexa(color)}" stroke-width="{width}" '
                                       f'opacity="{alpha}"') for color, width, alpha in ring))


def nicked(out, cut, size=128):
    """A square whose corners are cut off."""
    a, b = out, size - out
    return polygon([(a + cut, a), (b - cut, a), (b, a + cut), (b, b - cut), (b - cut, b), (a + cut, b), (a, b - cut),
                    (a, a + cut)])


def studs(color='gold'):
    return ''.join(stud(x, y, color) for x in (15, 113) for y in (15, 113))


@piece
def card():
    return render(128, 128, path(nicked(2, 16), 'ink') + path(nicked(6, 15), '#rim') + path(nicked(9, 14), 'ink')
                  + path(nicked(11, 13), '#body') + path(nicked(17, 11), 'none', 'brass', 1.3, 'opacity=".55"')
                  + studs(), fade('body', (0, '3a2f4c'), (1, '251d33')) + fade('rim', (0, 'a09ab2'), (1, '5c5470')))


@piece
def card_hot():
    return render(128, 128, path(nicked(4, 15), 'none', 'flame', 8, 'opacity=".35"')
                  + path(nicked(6, 15), 'none', 'flame', 4.5) + studs('white'))


@piece
def card_rim():
    """The edge of a card alone, to lie over a picture and be tinted."""
    return render(128, 128, path(nicked(7.5, 14.5), 'none', 'ink', 11) + path(nicked(7.5, 14.5), 'none', 'ffffff', 4.5) + studs('white'))


@piece
def rays():
    """Beams of light from the middle, to turn behind a reward."""
    beams = ''.join(f'<path d="M256 256L230 0H282Z" transform="rotate({i * 22.5} 256 256)"/>' for i in range(16))
    light = halo('light', (0, 'ffffff'), (.5, 'ffffff', .5), (1, 'ffffff', 0))
    return render(512, 512, circle(256, 256, 256, '#light', 'clip-path="url(#beams)"'), light + f'<clipPath id="beams">{beams}</clipPath>', scale=1.5)


@piece
def well():
    return render(64, 64, rect(1, 1, 62, 62, 9, more='opacity=".85"')
                  + rect(1.5, 1.5, 61, 61, 9, 'none', 'stroke="#6b6180" stroke-width="1.5" opacity=".6"'))


@piece
def header():
    return render(64, 96, rect(0, 0, 64, 88, fill='#g') + rect(0, 82, 64, 6) + rect(0, 83.5, 64, 2.5, fill='gold'),
                  fade('g', (0, '2c2340'), (1, 'ink')))


@piece
def divider():
    return render(512, 40, path('M4 20L210 16.5V23.5Z', 'brass') + path('M508 20L302 16.5V23.5Z', 'brass')
                  + stud(224, 20) + stud(288, 20) + group(knot(10, 4.4), (256, 20)))


@piece
def ribbon():
    return render(256, 64, path('M4 6H252L236 32L252 58H4L20 32Z', 'ink')
                  + path('M12 11H243L230 32L243 53H12L25 32Z', '#g')
                  + path('M16 15H238M16 49H238', 'none', 'flame', 1.5, 'opacity=".6"'),
                  fade('g', (0, 'a83260'), (1, '5c1b46')))


# ---- slots, one for each tier -----------------------------------------------------------------------------------------

@piece
def slot():
    return render(160, 160, rect(3, 3, 154, 154, 24) + rect(8, 8, 144, 144, 20, '4a4160')
                  + rect(14, 14, 132, 132, 15, '#g'), fade('g', (0, '1d1628'), (1, '2c2340')))


def tier_slot(inner, outer, edge):
    return render(160, 160, rect(3, 3, 154, 154, 24) + rect(8, 8, 144, 144, 20, '#edge') + rect(15, 15, 130, 130, 14)
                  + rect(18, 18, 124, 124, 12, '#body'),
                  halo('body', (0, inner), (1, outer), y=.4, radius=.7) + fade('edge', (0, edge), (1, outer)))


for tier, colors in TIERS.items():
    PIECES['slot_' + tier] = lambda colors=colors: tier_slot(*colors)


# ---- bars and small controls ------------------------------------------------------------------------------------------

@piece
def bar():
    return render(64, 40, rect(0, 1, 64, 39, 9) + rect(2.5, 3, 59, 33, 7.5, '#g') + rect(5.5, 6, 53, 27, 5),
                  fade('g', (0, 'gold'), (1, 'brass')))


@piece
def bar_thin():
    return render(48, 24, rect(0, 0, 48, 24, 7) + rect(2.5, 2.5, 43, 19, 5, '4a4160') + rect(4.5, 4.5, 39, 15, 3.5))


@piece
def ring():
    rivets = ''.join(group(circle(128, 14.5, 9) + circle(128, 14.5, 6, 'flame'), turn=a, middle=(128, 128))
                     for a in range(0, 360, 45))
    return render(256, 256, circle(128, 128, 114, 'none', f'stroke="{hexa("ink")}" stroke-width="24"')
                  + circle(128, 128, 113.5, 'none', 'stroke="url(#g)" stroke-width="15"') + rivets,
                  fade('g', (0, 'flame'), (.5, 'gold'), (1, 'brass')))


@piece
def check_off():
    return render(64, 64, rect(4, 4, 56, 56, 12) + rect(8, 8, 48, 48, 9, 'ash') + rect(12, 12, 40, 40, 6))


@piece
def knob():
    return render(24, 48, rect(0, 0, 24, 48, 10) + rect(4, 4, 16, 40, 7, '#g'), fade('g', (0, 'gold'), (1, 'brass')))


@piece
def coin():
    mark = path('M33 22V50M33 24L44 33M33 33L42 40', 'none', '6a3a10', 5, 'stroke-linecap="round"')
    return render(72, 72, circle(36, 38, 33) + circle(36, 35, 32) + circle(36, 35, 28, '#rim')
                  + circle(36, 35, 21, 'brass') + circle(36, 36, 20, '#face') + mark,
                  fade('rim', (0, 'fff0b0'), (1, 'brass')) + fade('face', (0, 'gold'), (1, 'flame')))


def exp():
    """The star that enemies drop."""
    outline = star(5, 32, 16, x=36, y=39)
    return render(72, 72, path(outline, 'ink', 'ink', 7) + path(outline, '#orchid') + path(star(5, 15, 7.5, x=36, y=38), 'f0c0ff'),
                  fade('orchid', (0, 'e08aff'), (1, '9a30e8')))


@piece
def dash_charge():
    facets = [('M36 8L60 25L36 36Z', 'ice'), ('M36 8L12 25L36 36Z', 'white'), ('M12 25L36 36L21 61Z', '3f8fd8'),
              ('M60 25L36 36L51 61Z', '2a5fae'), ('M36 36L51 61H21Z', 'navy')]
    return render(72, 72, path('M36 3L66 24L54 66H18L6 24Z', 'ink', 'ink', 4)
                  + ''.join(path(d, color) for d, color in facets))
