"""Fire, sparks and flying stones for the sets of scenes.py. Each function returns a model in its place."""
from bench import *


def blaze(x, y, height):
    """A fire on the ground."""
    fire, dice = Relic('blaze'), random.Random(round(x * 10))
    for i in range(-2, 3):
        tall = height * (1 - .22 * abs(i)) * dice.uniform(.85, 1.1)
        root = (x + i * height * .15, y + dice.uniform(-.4, .4), -.1)
        tongue(fire, root, (i * height * .06, 0, tall), tall * .16, curl=(tall * .07 * (-1) ** i, 0, 0), glow=.5)
    return fire


def burst(at, size):
    """Sparks that fly up from a blow."""
    sparks, dice = Relic('burst'), random.Random(3)
    for i in range(5):
        angle = radians(20 + 35 * i)
        way = V((cos(angle), 0, sin(angle))) * size * dice.uniform(.7, 1.5)
        sparks.put(tube([V(at) + way * part for part in (.5, 1.1, 1.4)], [0, size * .15, 0], 4), 'flame', glow=1)
    return sparks


def debris(at, spread, count):
    """Stones and embers in the air."""
    stones, dice = Relic('debris'), random.Random(count)
    for i in range(count):
        offset = V((dice.uniform(-1, 1), dice.uniform(-.3, .3), dice.uniform(-.3, .3))) * spread
        size, is_ember = dice.uniform(.08, .24), i % 2 == 0
        stones.put(ball(size * (.5 if is_ember else 1), 5, 3), 'lava' if is_ember else 'stone', V(at) + offset,
                   (i * 50, i * 31, 0), glow=.8 if is_ember else 0)
    return stones


def slash(middle, radius, start, end):
    """The blue trail of the hero's swing: a crescent that faces the viewer, between two angles."""
    trail = Relic('slash')

    def at(u, t):
        angle = radians(start + (end - start) * t)
        far = radius * (1 + .11 * u * sin(pi * t ** 1.6) + .002 * u)
        return V(middle) + V((cos(angle) * far, 0, sin(angle) * far))
    trail.put(sheet(3, 24, at), lambda p: mix('navy', '3fb8f0', ((p - V(middle)).length / radius - .9) * 6), glow=.5)
    return trail
