"""The land under the run map: a ridge of basalt columns between two seas of lava. It repeats from top to bottom."""
import math

import numpy as np
from scipy.spatial import Voronoi

from colors import mix
from svg import circle, fade, halo, path, polygon, rect, render

WIDTH, HEIGHT = 2560, 1024
COLUMNS, ROWS = 32, 16
RIDGE = 640     # from the middle to the shore; the chambers stand within 520
SQUASH = .8     # cells are seen from the front, a little


def ground():
    dice = np.random.default_rng(8)
    body = rect(0, 0, WIDTH, HEIGHT, fill='#sea')
    pieces = []
    for corners in cells(dice):
        pieces.append((corners, dice.random(3)))
    # Three copies, back to front, so that what crosses the upper edge comes in again at the lower one.
    copies = [(corners + (0, shift), luck) for corners, luck in pieces for shift in (-HEIGHT, 0, HEIGHT)]
    for corners, luck in sorted(copies, key=lambda piece: piece[0][:, 1].mean()):
        if -120 < corners[:, 1].mean() < HEIGHT + 160:
            body += stone(corners, luck)
    middle = ((0, '5a1420'), (.08, 'b8301a'), (.17, 'f0641a'), (.235, 'ffb030'), (.27, 'ff6a1a'), (.31, '7a1c22'), (.36, 'ink'))
    sea = fade('sea', *middle, *[(1 - place, color) for place, color in reversed(middle)], across=True)
    return render(WIDTH, HEIGHT, body, sea + halo('spark', (0, 'fff3b0'), (1, 'flame', 0)), scale=.75)


def cells(dice):
    """Irregular hexagons that fill one tile."""
    step = np.array((WIDTH / COLUMNS, HEIGHT / ROWS))
    seeds = np.array([(x + y % 2 / 2, y) for x in range(-2, COLUMNS + 2) for y in range(ROWS)]) * step
    seeds += dice.uniform(-20, 20, seeds.shape)
    around = np.concatenate([seeds, seeds - (0, HEIGHT), seeds + (0, HEIGHT)])
    mesh = Voronoi(around / (1, SQUASH))
    regions = [mesh.regions[mesh.point_region[i]] for i, seed in enumerate(seeds) if -60 < seed[0] < WIDTH + 60]
    return [mesh.vertices[region] * (1, SQUASH) for region in regions if -1 not in region]


def stone(corners, luck):
    """A column of the ridge or of the far shore, or crust that drifts on the lava."""
    x, y = corners.mean(0)
    wave = y / HEIGHT * 2 * math.pi + (1.7 if x > WIDTH / 2 else 0)
    beyond = abs(x - WIDTH / 2) - RIDGE - 46 * math.sin(wave) - 24 * math.sin(3 * wave + 1)
    if beyond < 0:
        heat = max(0, 1 + beyond / 230)
        return column(corners, 7 + heat * (10 + 44 * luck[0]), heat, luck[1], .95 - .05 * heat)
    if beyond > 250:
        heat = max(.15, 1 - (beyond - 250) / 260)
        return column(corners, 16 + 56 * luck[0], heat, luck[1], .92)
    if luck[2] < .16:
        return column(corners, 8 + 22 * luck[0], 1, luck[1], .45 + .25 * luck[1])
    centre = corners.mean(0)
    crust = path(polygon(centre + (corners - centre) * (.62 + .26 * luck[0])), 'c8321a', 'c8321a', 8, f'opacity="{.15 + .45 * luck[1]:.2f}"')
    return crust + (circle(x, y, 9, '#spark') if luck[2] > .8 else '')


def column(corners, height, heat, tone, size):
    """Heat is how much of the lava's light falls on it."""
    centre = corners.mean(0)
    foot = centre + (corners - centre) * size
    top = foot - (0, height)
    face = mix(mix('2a2140', '3d3156', tone), '70465a', heat * .6)
    sides = ''
    for i in range(len(foot)):
        a, b = foot[i - 1], foot[i]
        if (a[1] + b[1]) / 2 < centre[1] - 8:
            continue
        faces_lava = ((a[0] + b[0]) / 2 > centre[0]) == (WIDTH / 2 < centre[0] < WIDTH / 2 + RIDGE + 160 or centre[0] < WIDTH / 2 - RIDGE - 160)
        shade = mix('1f182e', 'e0561e', heat * heat * (.85 if faces_lava else .3))
        sides += path(polygon(np.array([a, b, top[i], top[i - 1]])), shade, 'ink', 2)
    return sides + path(polygon(top), face, mix('ink', face, .45 * (1 - heat)), 2.5)
