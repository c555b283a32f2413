"""Finishes photographs of models: richer colour, an ink edge, a painted ground."""
import numpy as np
from PIL import Image
from scipy import ndimage

from colors import rgb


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


def icon(photo, part=.8, size=160):
    """A thing without a ground, as slots and cards show it."""
    return image(edged(fitted(vivid(load(photo)), 512, part), 10)).resize((size, size), Image.LANCZOS)


def few_colors(picture, count=256):
    """A palette makes full pictures a third of the size."""
    return picture.convert('RGB').quantize(count, method=Image.MEDIANCUT, dither=Image.Dither.FLOYDSTEINBERG)
