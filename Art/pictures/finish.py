"""Finishes photographs of models: richer colour, an ink edge, a painted ground."""
import numpy as np
from PIL import Image, ImageDraw
from scipy import ndimage

from colors import mix, rgb


def load(path):
    return np.asarray(Image.open(path).convert('RGBA')) / 255


def image(pixels):
    return Image.fromarray((np.clip(pixels, 0, 1) * 255 + .5).astype('uint8'), 'RGBA')


def vivid(pixels, rich=1.22, bright=1.16, gamma=.86):
    color = pixels[..., :3] ** gamma * bright
    grey = color.mean(-1, keepdims=True)
    return np.dstack([np.clip(grey + (color - grey) * rich, 0, 1), pixels[..., 3]])


def over(below, top):
    cover = top[..., 3:]
    alpha = cover + below[..., 3:] * (1 - cover)
    color = top[..., :3] * cover + below[..., :3] * below[..., 3:] * (1 - cover)
    return np.dstack([color / np.maximum(alpha, 1e-6), alpha])


def flat(shape, color, alpha=1.0):
    """One colour, as thick as alpha says."""
    return np.dstack([np.ones((*shape, 3)) * rgb(color), np.broadcast_to(alpha, shape)])


def edged(pixels, width, color='ink'):
    far = ndimage.distance_transform_edt(pixels[..., 3] < .5)
    return over(flat(far.shape, color, np.clip(width + .5 - far, 0, 1)), pixels)


def fitted(pixels, size, part):
    """Cuts off the empty border and puts the thing in the middle of a square, of which it fills a part."""
    rows, columns = np.where(pixels[..., 3] > .02)
    thing = image(pixels[rows.min():rows.max() + 1, columns.min():columns.max() + 1])
    scale = size * part / max(thing.size)
    thing = thing.resize([max(1, round(side * scale)) for side in thing.size], Image.LANCZOS)
    out = Image.new('RGBA', (size, size))
    out.paste(thing, ((size - thing.width) // 2, (size - thing.height) // 2))
    return np.asarray(out) / 255


def icon(photo, part=.8, size=160, ink=10):
    """A thing without a ground, as slots and cards show it."""
    return image(edged(fitted(vivid(load(photo)), 512, part), ink)).resize((size, size), Image.LANCZOS)


def cutout(photo, size):
    """As photographed, so that the pictures of a movement fit each other."""
    return image(edged(vivid(load(photo)), 6)).resize((size, size), Image.LANCZOS)


def few_colors(picture, count=256):
    """A palette makes full pictures a third of the size."""
    return picture.convert('RGB').quantize(count, method=Image.LIBIMAGEQUANT)


def stage(width, height, inner, outer, low=.62, sparks=70, floor=True):
    """A painted ground: a glow with rays, rising sparks and, for whole figures, a floor."""
    y, x = np.mgrid[0:height, 0:width]
    x, y = (x - width * .5) / width, (y - height * (1 - low)) / width
    far, turn = np.hypot(x, y), np.arctan2(y, x)
    near = np.clip(1 - far * 1.35, 0, 1)[..., None]
    rays = (np.sin(turn * 14 + .5) > .1)[..., None] * .1 * np.clip(far * 3, 0, 1)[..., None]
    out = np.array(rgb(outer)) * (1 - near) + np.array(rgb(inner)) * (near + rays)
    out += embers(x, y, sparks)
    if floor:
        top = height * .89
        rows = np.mgrid[0:height, 0:width][0]
        ground = np.clip((rows - top) / 6, 0, 1)[..., None]
        shade = np.clip(np.hypot(x / .36, (rows - height * .935) / width / .07), 0, 1)[..., None] * .75 + .25
        out = out * (1 - ground) + (np.array(rgb('basalt')) * .8 + np.array(rgb(inner)) * .18) * shade * ground
    return np.dstack([out, np.ones((height, width))])


def embers(x, y, count, large=.007):
    """Sparks in the air; x and y run over the picture, which is 1 wide."""
    out, dice = np.zeros((*x.shape, 3)), np.random.default_rng(4)
    for _ in range(count):
        u, v, size = dice.uniform(-.5, .5), dice.uniform(y.min(), y.max()), dice.uniform(.002, large)
        out += np.exp(-((x - u) ** 2 + (y - v) ** 2) / size ** 2)[..., None] * np.array(rgb('flame')) * .8
    return out


def portrait(photo, inner, outer, size=192):
    """A head before its glow."""
    head = edged(vivid(load(photo), 1.2, 1.22, .8), 5)
    side = head.shape[0]
    return few_colors(image(over(stage(side, side, inner, outer, .58, 30, False),
                                 head)).resize((size, size), Image.LANCZOS))


def poster(photo, inner, outer, size=(480, 760), halo=False):
    """A whole figure, or a large weapon, on its stage. A god stands before a ring of light."""
    figure = vivid(load(photo), 1.2, 1.2, .82)
    high, wide = figure.shape[:2]
    ground = stage(wide, high, inner, outer)
    if halo:
        y, x = np.mgrid[0:high, 0:wide]
        far = np.hypot(x - wide * .5, y - high * .34) / wide
        ring = np.exp(-((far - .43) / .008) ** 2) * .75 + np.exp(-((far - .43) / .05) ** 2) * .25 + (far < .43) * .14
        ground = over(ground, flat(far.shape, mix(inner, 'white', .6), np.clip(ring, 0, 1)))
    return few_colors(image(over(ground, edged(figure, wide / 150))).resize(size, Image.LANCZOS))


def levels(picture, count=7):
    """A weapon's icon with one rune stone for each augment it carries."""
    for level in range(count + 1):
        out = picture.copy()
        pen, x = ImageDraw.Draw(out), picture.width / 2 - (level - 1) * 9
        for i in range(level):
            for size, color in ((9, 'ink'), (6, 'rune')):
                corners = [(x + i * 18 + size * a, picture.height - 11 + size * b) for a, b in ((0, -1), (1, 0), (0, 1), (-1, 0))]
                pen.polygon(corners, tuple(round(c * 255) for c in rgb(color)) + (255,))
        yield level, out


def comic(photo, glow, dark, size=None, speed_lines=False):
    """A printed page: a sunburst for a sky, rich tones, a glow round the fire, dots in the shadows."""
    scene = load(photo)
    high, wide = scene.shape[:2]
    y, x = np.mgrid[0:high, 0:wide]
    far, turn = np.hypot(x - wide * .5, y - high * .62) / wide, np.arctan2(y - high * .62, x - wide * .5)
    near = np.clip(1 - far * 1.5, 0, 1)[..., None]
    sky = (np.array(rgb(dark)) * (1 - near)
           + np.array(rgb(glow)) * near) * (1 - .16 * (np.sin(turn * 26) > 0)[..., None])
    page = over(np.dstack([sky, np.ones((high, wide))]), vivid(scene, 1.25, 1.15, .85))[..., :3]
    hot = np.clip((scene[..., 0] - .85) * 6, 0, 1) * np.clip((.45 - scene[..., 2]) * 4, 0, 1) * scene[..., 3]
    bloom = ndimage.gaussian_filter(hot, wide / 70)[..., None] * np.array(rgb('lava')) * .75
    page = 1 - (1 - page) * (1 - bloom)
    if speed_lines:
        rays = np.random.default_rng(3).uniform(0, 1, 361)
        place = (turn / np.pi + 1) * 180
        thick = np.clip(far - .3 - .3 * rays[place.astype(int)], 0, 1) * 2.2 * (rays[::-1][place.astype(int)] > .55)
        line = np.clip((thick - abs(place % 1 - .5)) * 8, 0, 1)[..., None] * .5
        page = page * (1 - line) + np.array(rgb('bone')) * line
    raster = 7.0
    u, v = (x + y) / 1.414 / raster, (x - y) / 1.414 / raster
    dot = np.hypot(u - np.round(u), v - np.round(v))
    ink = np.clip((np.clip(.42 - page.mean(-1), 0, .42) * 1.35 - dot) * raster * .8, 0, 1)[..., None] * .45
    page = page * (1 - ink) + np.array(rgb('ink')) * ink + embers((x - wide / 2) / wide, y / wide, 60, .004)
    out = image(np.dstack([page * .97 + np.array([1, .97, .88]) * .03, np.ones((high, wide))]))
    return few_colors(out.resize(size, Image.LANCZOS) if size else out)
