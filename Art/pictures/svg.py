"""Flat pictures: helpers that write SVG, and the Norse plait that runs over and under itself."""
import io
import math
import os
import subprocess

import numpy as np
from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont
from PIL import Image

from colors import hexa

GOLD = ('brass', 'gold', 'flame')       # edge, body and shine of a strand


def render(width, height, body, defs='', scale=1):
    """Draws SVG elements and gives back the picture."""
    text = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'viewBox="0 0 {width} {height}"><defs>{defs}</defs>{body}</svg>')
    png = subprocess.run(['rsvg-convert', '-z', str(scale)], input=text.encode(), capture_output=True, check=True)
    return Image.open(io.BytesIO(png.stdout)).convert('RGBA')


def save(picture, path):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    picture.save(path, optimize=True)


# ---- elements -------------------------------------------------------------------------------------------------------

def rect(x, y, width, height, radius=0, fill='ink', more=''):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{paint(fill)}" {more}/>'


def circle(x, y, radius, fill='ink', more=''):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{paint(fill)}" {more}/>'


def path(d, fill='none', line=None, width=0, more=''):
    stroke = f'stroke="{paint(line)}" stroke-width="{width}" stroke-linejoin="round"' if line else ''
    return f'<path d="{d}" fill="{paint(fill)}" {stroke} {more}/>'


def group(body, move=(0, 0), turn=0, size=1, middle=(0, 0), more=''):
    return (f'<g transform="translate({move[0]} {move[1]}) rotate({turn} {middle[0]} {middle[1]}) scale({size})" '
            f'{more}>{body}</g>')


def paint(color):
    """A palette name, 'none', or '#id' for a gradient."""
    return color if color == 'none' else f'url({color})' if color[0] == '#' else hexa(color)


def fade(name, *stops, across=False):
    """A gradient from top to bottom (or left to right): stops are (place, colour) or (place, colour, opacity)."""
    end = 'x2="1" y2="0"' if across else 'x2="0" y2="1"'
    return f'<linearGradient id="{name}" x1="0" y1="0" {end}>{_stops(stops)}</linearGradient>'


def halo(name, *stops, x=.5, y=.5, radius=.5):
    return f'<radialGradient id="{name}" cx="{x}" cy="{y}" r="{radius}">{_stops(stops)}</radialGradient>'


def _stops(stops):
    return ''.join(f'<stop offset="{place}" stop-color="{hexa(color)}" stop-opacity="{alpha[0] if alpha else 1}"/>'
                   for place, color, *alpha in stops)


def polygon(points):
    return 'M' + 'L'.join(f'{x:.2f} {y:.2f}' for x, y in points) + 'Z'


def star(points, outer, inner, x=32, y=32, turn=0):
    """The outline of a star; with inner == outer it is a polygon of twice as many corners."""
    corners = []
    for i in range(points * 2):
        a = math.pi * i / points - math.pi / 2 + math.radians(turn)
        r = inner if i % 2 else outer
        corners.append((x + r * math.cos(a), y + r * math.sin(a)))
    return polygon(corners)


def letters(text, font, size, x, y, fill, anchor=.5, more='', spacing=0):
    """Text as outlines, so that no font of the machine is needed to show it."""
    face = TTFont(font)
    glyphs, names, scale = face.getGlyphSet(), face.getBestCmap(), size / face['head'].unitsPerEm
    wide = [glyphs[names[ord(c)]].width * scale + spacing for c in text]
    left, outline = x - (sum(wide) - spacing) * anchor, ''
    for c, step in zip(text, wide):
        pen = SVGPathPen(glyphs)
        glyphs[names[ord(c)]].draw(TransformPen(pen, (scale, 0, 0, -scale, left, y)))
        outline += pen.getCommands()
        left += step
    return f'<path d="{outline}" fill="{paint(fill)}" {more}/>'


# ---- plaits ---------------------------------------------------------------------------------------------------------

def plait(curves, width, colors=GOLD):
    """Curves are (points, closed). Finds every crossing and lays the strands over, under, over …"""
    crossings = _crossings(curves)
    over = _weave(curves, crossings)
    out = ''.join(_strand(_line(points, closed), width, colors, casing=True) for points, closed in curves)
    for n, ends in enumerate(crossings):
        curve, at = ends[over[n]]
        gap = _line(_piece(curves[curve], at, width * 1.05))
        out += path(gap, 'none', 'ink', round(width * 1.55, 2)) + _strand(
            _line(_piece(curves[curve], at, width * 1.35)), width, colors)
    return out


def knot(size, width, colors=('brass', 'gold', 'white')):
    """The four-looped knot that marks corners and dividers, round the origin."""
    a = np.linspace(0, 2 * np.pi, 400, endpoint=False)
    loops = np.stack([np.cos(a) + .62 * np.cos(3 * a), np.sin(a) - .62 * np.sin(3 * a)], 1)
    return plait([(loops * size, True)], width, colors)


def _line(points, closed=False):
    return 'M' + 'L'.join(f'{x:.2f} {y:.2f}' for x, y in points) + ('Z' if closed else '')


def _strand(d, width, colors, casing=False):
    layers = [('ink', 1.55, 1)] * casing + [(colors[0], 1, 1), (colors[1], .62, 1), (colors[2], .18, .8)]
    return ''.join(path(d, 'none', color, round(width * part, 2), f'stroke-linecap="butt" opacity="{opacity}"')
                   for color, part, opacity in layers)


def _crossings(curves):
    """For each crossing the two (curve, place along it)."""
    parts = []
    for k, (points, closed) in enumerate(curves):
        ring = np.vstack([points, points[:1]]) if closed else points
        parts += [(k, i, ring[i], ring[i + 1]) for i in range(len(ring) - 1)]
    start = np.array([p[2] for p in parts])
    way = np.array([p[3] - p[2] for p in parts])
    found = []
    for i in range(len(parts)):
        other, gap = way[i + 1:], start[i + 1:] - start[i]
        cross = way[i][0] * other[:, 1] - way[i][1] * other[:, 0]
        parallel = abs(cross) < 1e-9
        cross = np.where(parallel, 1, cross)
        t = (gap[:, 0] * other[:, 1] - gap[:, 1] * other[:, 0]) / cross
        u = (gap[:, 0] * way[i][1] - gap[:, 1] * way[i][0]) / cross
        for j in np.where((t >= 0) & (t < 1) & (u >= 0) & (u < 1) & ~parallel)[0]:
            a, b = parts[i], parts[i + 1 + j]
            apart = abs(a[1] - b[1])
            if a[0] != b[0] or min(apart, len(curves[a[0]][0]) - apart) > 2:
                found.append([(a[0], a[1] + t[j]), (b[0], b[1] + u[j])])
    return found


def _weave(curves, crossings):
    """Walks each strand and says for each crossing which end lies on top."""
    over, left = {}, list(range(len(curves)))
    along = {k: sorted((place, n, end) for n, ends in enumerate(crossings)
                       for end, (curve, place) in enumerate(ends) if curve == k) for k in left}
    while left:
        k = next((k for k in left if any(n in over for _, n, _ in along[k])), left[0])
        left.remove(k)
        shift = next((((over[n] == end) + i) % 2 for i, (_, n, end) in enumerate(along[k]) if n in over), 1)
        for i, (_, n, end) in enumerate(along[k]):
            over.setdefault(n, end if (i + shift) % 2 else 1 - end)
    return over


def _piece(curve, at, half):
    """The stretch of a curve that reaches `half` to both sides of a place on it."""
    points, closed = curve

    def corner(j):
        return points[j % len(points)] if closed else points[max(0, min(len(points) - 1, j))]
    i = int(at)
    middle = corner(i) + (corner(i + 1) - corner(i)) * (at - i)
    sides = []
    for step in (-1, 1):
        gone, here, j, side = 0, middle, i if step < 0 else i + 1, []
        while gone < half and abs(j - i) < 200:
            there = corner(j)
            far = np.hypot(*(there - here))
            j += step
            if far < 1e-9:
                gone += 1e-3
                continue
            if gone + far > half:
                there, far = here + (there - here) * (half - gone) / far, half - gone
            side.append(there)
            here, gone = there, gone + far
        sides.append(side)
    return sides[0][::-1] + [middle] + sides[1]
