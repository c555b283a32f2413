"""Draws the finished models of Content/models on one page, lit as in the game. Needs numpy and PIL, no Blender.

sheet.py page.png [names]            each model close up and, beside it, as the game's camera shows it
sheet.py page.png --clips name ...   every clip of these models at six moments"""
import struct
import sys
from math import cos, radians, sin
from pathlib import Path

import numpy as np
from PIL import Image, ImageDraw, ImageFilter, ImageFont

MODELS = Path(__file__).parents[2] / 'Content' / 'models'
SUN, SKY, GROUND = np.array([1.55, 1.18, .9]), np.array([.34, .33, .62]), np.array([.42, .17, .15])
FLOOR = (52, 42, 74)
SMOOTH = 2                      # drawn so many times larger, then shrunk


class Model:
    def __init__(self, path):
        data = path.read_bytes()
        magic, vertices, indices, joints, clips, frames, self.height, self.radius = struct.unpack_from('<4s5i2f', data)
        if magic != b'MDL1':
            sys.exit(f'{path} is not a model')
        at = 32
        v = np.frombuffer(data, np.uint8, vertices * 28, at).reshape(-1, 28)
        at += vertices * 28
        self.points = v[:, :12].copy().view('<f4')
        self.normals = v[:, 12:15].view(np.int8) / 127
        self.lava, self.gloss = v[:, 15] > 60, v[:, 19].view(np.int8) / 127
        self.colors, self.glow = v[:, 20:23] / 255, v[:, 23] / 255
        self.skin = v[:, 24:27]
        self.triangles = np.frombuffer(data, '<u2', indices, at).reshape(-1, 3).astype(int)
        at += indices * 2
        self.joints, self.clips = [], {}
        for _ in range(joints):
            name, at = self._text(data, at)
            self.joints.append(name)
        at += joints * 64
        for _ in range(clips):
            name, at = self._text(data, at)
            self.clips[name] = struct.unpack_from('<fii', data, at)
            at += 12
        self.frames = np.frombuffer(data, '<f2', frames * joints * 12, at).reshape(frames, joints, 3, 4).astype(float)

    @staticmethod
    def _text(data, at):
        end = at + 1 + data[at]
        return data[at + 1:end].decode(), end

    def posed(self, clip=None, moment=0.0):
        if clip not in self.clips:
            return self.points, self.normals
        _, first, count = self.clips[clip]
        matrices = self.frames[first + round(moment * (count - 1))]
        part = self.skin[:, 2, None, None] / 255
        m = matrices[self.skin[:, 0]] * part + matrices[self.skin[:, 1]] * (1 - part)
        normals = np.einsum('nij,nj->ni', m[:, :, :3], self.normals)
        return (np.einsum('nij,nj->ni', m[:, :, :3], self.points) + m[:, :, 3],
                normals / np.maximum(np.linalg.norm(normals, axis=1, keepdims=True), 1e-6))


def picture(model, size, span=None, turn=25, pitch=12, clip='Idle', moment=0.0):
    """The model in a square of `size` pixels that is `span` metres wide, or just wide enough."""
    points, normals = model.posed(clip, moment)
    size *= SMOOTH
    t, p = radians(turn), radians(pitch)
    right = np.array([-cos(t), 0, sin(t)])
    back = np.array([sin(t) * cos(p), sin(p), cos(t) * cos(p)])           # from the model to the camera
    up = np.cross(right, back)
    across, high = points @ right, points @ up
    span = span or max(np.ptp(across), np.ptp(high)) * 1.12
    centre = right * (across.max() + across.min()) / 2 + up * (high.max() + high.min()) / 2
    around = (points - centre) * size / span
    screen = np.column_stack([around @ right + size / 2, size / 2 - around @ up, -(around @ back)])
    owner, weights = rasterise(screen, model.triangles, size)
    image = np.empty((size * size, 3))
    image[:] = np.array(FLOOR) / 255
    seen = owner >= 0
    corners, weights = model.triangles[owner[seen]], weights[seen]

    def spread(values):
        return np.einsum('nc,nc...->n...', weights, values[corners])
    n = spread(normals)
    n /= np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-6)
    image[seen] = shaded(n, spread(model.colors), spread(model.glow), spread(model.gloss), back, right, up,
                         spread(model.lava.astype(float)))
    depth = np.full(size * size, 1e9)
    depth[seen] = spread(screen[:, 2])
    image = image.reshape(size, size, 3)
    ink(image, depth.reshape(size, size), size / span)
    result = Image.fromarray((np.clip(image, 0, 1) * 255).astype(np.uint8))
    shine = np.zeros((size * size, 3))
    shine[seen] = spread(model.colors) * spread(model.glow)[:, None] ** 2
    halo = Image.fromarray((shine.reshape(size, size, 3) * 255).astype(np.uint8)).filter(
        ImageFilter.GaussianBlur(size / 40))
    result = Image.fromarray(np.minimum(np.asarray(result).astype(int) + np.asarray(halo) * 6 // 10, 255).astype(
        np.uint8))
    return result.resize((size // SMOOTH,) * 2, Image.LANCZOS)


def shaded(n, color, glow, gloss, back, right, up, lava):
    """The renderer's two toon steps, sky and ground light, shine and glow."""
    sun = -right * .45 + up * .62 + back * .64
    sun /= np.linalg.norm(sun)
    color = color ** 2.2

    def step(low, high, x):
        x = np.clip((x - low) / (high - low), 0, 1)
        return (x * x * (3 - 2 * x))[:, None]
    facing = n @ sun
    light = GROUND + (SKY - GROUND) * (n[:, 1:2] * .5 + .5) + SUN * (.6 * step(0, .14, facing) + .4 * step(.4, .72,
                                                                                                          facing))
    out = color * light * (1 - .75 * glow[:, None])
    half = (sun + back) / np.linalg.norm(sun + back)
    shine = n @ half
    out += gloss[:, None] * SUN * (.2 * step(.93, .96, shine) + .07 * step(.75, .95, shine)) * (.35 + color)
    rim = (1 - np.clip(n @ back, 0, 1)) ** 3 * (.3 + .7 * np.clip(n[:, 1], 0, 1))
    out += rim[:, None] * SKY * 1.9 * (.22 + color) + color * glow[:, None] * 1.45
    out = np.where(lava[:, None] > .5, np.array([1.4, .3, .03]), out)
    out = np.clip(out * (2.51 * out + .03) / (out * (2.43 * out + .59) + .14), 0, 1)       # as the game's last pass
    return out ** (1 / 2.2)


def ink(image, depth, scale):
    """Dark lines where the depth jumps."""
    near = depth.copy()
    for axis in (0, 1):
        for shift in (-1, 1):
            near = np.minimum(near, np.roll(depth, shift, axis))
    line = depth - near > .12 * scale
    image[line] = np.array([27, 20, 36]) / 255


def rasterise(screen, triangles, size, chunk=2_000_000):
    """For each pixel the nearest triangle (or -1) and the weights of its corners."""
    a, b, c = (screen[triangles[:, i]] for i in range(3))
    area = (b[:, 0] - a[:, 0]) * (c[:, 1] - a[:, 1]) - (b[:, 1] - a[:, 1]) * (c[:, 0] - a[:, 0])
    low = np.floor(np.minimum(np.minimum(a, b), c)[:, :2]).astype(int)
    wide = (np.ceil(np.maximum(np.maximum(a, b), c)[:, :2]).astype(int) - low).max(1) + 1
    level = np.ceil(np.log2(np.maximum(wide, 2))).astype(int)
    found = []
    for k in np.unique(level):
        side = 2 ** k
        x, y = np.meshgrid(np.arange(side), np.arange(side))
        x, y = x.ravel()[None], y.ravel()[None]
        members = np.nonzero((level == k) & (area < -1e-9))[0]
        for start in range(0, len(members), max(1, chunk // side ** 2)):
            t = members[start:start + max(1, chunk // side ** 2)]
            px, py = low[t, 0, None] + x, low[t, 1, None] + y
            dx, dy = px + .5 - a[t, 0, None], py + .5 - a[t, 1, None]
            e1, e2 = b[t] - a[t], c[t] - a[t]
            v = (dx * e2[:, 1, None] - dy * e2[:, 0, None]) / area[t, None]
            w = (dy * e1[:, 0, None] - dx * e1[:, 1, None]) / area[t, None]
            inside = (v >= 0) & (w >= 0) & (v + w <= 1) & (px >= 0) & (py >= 0) & (px < size) & (py < size)
            i, _ = np.nonzero(inside)
            v, w = v[inside], w[inside]
            z = a[t[i], 2] * (1 - v - w) + b[t[i], 2] * v + c[t[i], 2] * w
            found.append(np.column_stack([py[inside] * size + px[inside], z, t[i], v, w]))
    owner, weights = np.full(size * size, -1), np.zeros((size * size, 3))
    if found:
        found = np.concatenate(found)
        found = found[np.lexsort((found[:, 1], found[:, 0]))]
        pixel, first = np.unique(found[:, 0].astype(int), return_index=True)
        owner[pixel] = found[first, 2]
        v, w = found[first, 3], found[first, 4]
        weights[pixel] = np.column_stack([1 - v - w, v, w])
    return owner, weights


def page(cells, columns, path):
    """cells: (picture, label)."""
    columns = min(columns, len(cells))
    wide, high = cells[0][0].size
    out = Image.new('RGB', (columns * wide, -(-len(cells) // columns) * high), FLOOR)
    draw, font = ImageDraw.Draw(out), ImageFont.load_default()
    for i, (cell, label) in enumerate(cells):
        at = i % columns * wide, i // columns * high
        out.paste(cell, at)
        draw.text((at[0] + 6, at[1] + high - 14), label, (239, 224, 189), font)
    out.save(path)


def close_and_small(model, size=230, margin=110):
    """Close up; and in the corner as seen from above in play, where 1.65 m are 60 pixels
    (large things are shrunk)."""
    cell = Image.new('RGB', (size + margin, size), FLOOR)
    cell.paste(picture(model, size), (0, 0))
    points, _ = model.posed('Idle')
    metres = np.linalg.norm(np.ptp(points, axis=0)) * 1.05
    small = picture(model, min(margin, max(8, round(60 / 1.65 * metres))), metres, 25, 55)
    cell.paste(small, (size + (margin - small.width) // 2, (size - small.height) // 2))
    return cell


def main(path, *names):
    clips = '--clips' in names
    names = [n for n in names if n != '--clips'] or sorted(p.stem for p in MODELS.glob('*.mdl'))
    models = {name: Model(MODELS / (name + '.mdl')) for name in names}
    if clips:
        page([(picture(m, 150, max(m.height, m.radius) * 1.9, 35, 25, clip, k / 5), f'{name} {clip}')
              for name, m in models.items() for clip in m.clips for k in range(6)], 12, path)
    else:
        page([(close_and_small(m), name) for name, m in models.items()], 6, path)


if __name__ == '__main__':
    main(*sys.argv[1:])
