"""The rooms of the prophet and the smith, the boss hall, the showroom of the loadout."""
from realm import *


@model(smooth=25)
def anvil(m):
    block(m, (.8, .6, .5), (0, 0, .25), ('hide', 'wood'), bevel=.04)
    for z in (.1, .38):
        block(m, (.84, .64, .07), (0, 0, z), ('ink', 'iron'), bevel=.01, gloss=.5)
    block(m, (.5, .3, .22), (0, 0, .58), ('ink', 'iron'), bevel=.03, gloss=.5)
    m.add(box(.66, .34, .2, .03, 1.1), ('basalt', 'steel'), at=(0, 0, .78), gloss=.7)
    m.add(tube([(.3, 0, .8), (.5, 0, .82), (.78, 0, .86)], [.1, .085, 0], 8, flat=.9), ('basalt', 'steel'), gloss=.7)
    block(m, (.44, .1, .05), (-.05, -.05, .905), ('lava', 'flame'), (0, 0, 15), .01, glow=1)
    m.add(tube([(.3, .12, .9), (-.25, .3, .93)], .022, 6), ('hide', 'wood'))
    block(m, (.1, .2, .11), (.3, .11, .94), STEEL, (0, 0, -18), .02, gloss=.7)


@model(smooth=20)
def forge(m):
    """A hearth with a chimney; the fire looks towards -y."""
    block(m, (2.4, 1.6, .75), (0, 0, .37))
    for side in (-1, 1):
        for z in range(3):
            block(m, (.5, 1.4, .55), (side * .92, .05, 1.0 + z * .55), (mix('ink', 'basalt', .8), 'slate'))
    block(m, (2.5, 1.6, .35), (0, 0, 2.65), PALE)
    m.add(lathe([(1.1, 2.8), (.62, 3.5), (.58, 4.6), (.7, 4.65), (.7, 4.85), (.45, 4.85), (.4, 4.6)], 4, .5), STONE)
    block(m, (1.34, .5, 1.75), (0, .5, 1.6), ('ink', 'basalt'))
    for i in range(12):
        m.add(ball(.14, 6, 4), 'lava' if i % 3 else 'ink', at=(-.5 + .2 * (i % 6), -.35 + .3 * (i // 6), .78),
              rot=(i * 40, 0, 0),
              glow=.9 if i % 3 else 0)
    for x in (-.35, .05, .4):
        flame(m, (x, .05, .8), .95 - abs(x) * .5, seed=round(x * 9) + 9)
    m.add(band(.3, -.05, .05, .06, 8), GOLD, at=(0, -.8, 2.65), rot=(90, 0, 0), gloss=.8)
    rune(m, 'fehu', (0, -.84, 2.5), 1.1, color='gold')


@model(smooth=25)
def tool_rack(m):
    for x in (-.7, .7):
        block(m, (.12, .12, 1.7), (x, 0, .85), ('hide', 'wood'), bevel=.02)
        block(m, (.16, .7, .1), (x, 0, .05), ('hide', 'wood'), bevel=.02)
    for z in (.75, 1.5):
        block(m, (1.6, .08, .12), (0, 0, z), ('hide', 'wood'), bevel=.02)
    for i, tall in enumerate((.8, .95, .7, .9)):
        x = -.5 + i * .33
        m.add(tube([(x, -.09, 1.55 - tall), (x, -.09, 1.55)], .025, 6), ('hide', 'leather'))
        if i % 2:
            block(m, (.24, .12, .13), (x, -.09, 1.58), STEEL, bevel=.02, gloss=.7)
        else:
            m.add(slab([(0, 0), (.2, .08), (.22, -.18), (0, -.1)], .04, .01), STEEL, at=(x, -.09, 1.5), gloss=.7)


@model(smooth=20)
def prophet_seat(m):
    """A stone seat between two roots of the world tree, under a ring of runes."""
    m.add(lathe([(1.5, 0), (1.45, .16), (1.2, .2), (1.15, .36), (0, .38)], 10), STONE)
    block(m, (1.1, .9, .5), (0, .1, .6), PALE)
    m.add(slab([(-.6, .3), (.6, .3), (.62, 1.6), (.4, 2.15), (0, 2.4), (-.4, 2.15), (-.62, 1.6)], .28, .05), PALE,
          at=(0, .62, 0), rot=(-5, 0, 0))
    block(m, (.95, .75, .12), (0, .02, .9), shades('violet'), bevel=.04)
    for side in (-1, 1):
        root = curve([(side * 1.5, .5, 0), (side * 1.0, .75, .8), (side * 1.05, .7, 1.8), (side * .7, .55, 2.6),
                      (side * .25, .4, 2.85)], 3)
        m.add(tube(root, taper(root, .26, .19, .13, .02), 8), ('hide', 'fur'))
        m.add(tube(curve([root[6], root[6] + V((side * .35, -.1, .25)), root[6] + V((side * .3, -.2, .6))], 2),
                   [.1, .08, .06, .04, 0], 6),
              ('hide', 'fur'))
        block(m, (.18, .8, .16), (side * .55, .1, 1.12), GOLD, gloss=.7, bevel=.03)
    for i, name in enumerate(('ansuz', 'algiz', 'raido')):
        rune(m, name, (-.36 + i * .36, .41, 1.6 + .18 * (i == 1)), 1.1, tilt=-5)


@model(smooth=25)
def prophet_bowl(m):
    """A basin of seeing water."""
    m.add(lathe([(.5, 0), (.46, .12), (.2, .2), (.16, .6), (.3, .74), (.62, .92), (.7, 1.02), (.6, 1.04), (.5, .95)],
                12), STONE)
    m.add(band(.62, .93, 1.02, .07, 12), GOLD, gloss=.8)
    m.add(lathe([(.58, .97), (.3, .985), (0, .98)], 16), lambda p: mix('rune', 'blue', hypot(p.x, p.y) * 1.6), glow=.75,
          gloss=.9)
    for i, name in enumerate(('ansuz', 'raido', 'gebo', 'tiwaz')):
        a = radians(i * 90)
        rune(m, name, (sin(a) * .19, -cos(a) * .19, .24), 1, i * 90)


@model(smooth=20)
def boss_throne(m):
    """Black glass and gold, 5 m high."""
    for i, (wide, z) in enumerate(((4.4, .2), (3.5, .6), (2.7, 1.0))):
        block(m, (wide, wide * .8, .4), (0, 0, z), ('ink', mix('basalt', 'wine', .25)), bevel=.08)
        m.add(box(wide - .5, .05, .05, 0), 'lava', at=(0, -wide * .4 - .01, z - .05), glow=.9)
    block(m, (1.7, 1.3, .8), (0, .1, 1.5), ('ink', 'basalt'), bevel=.08)
    back = [(-1.0, 0), (1.0, 0), (1.15, 1.8), (.8, 2.5), (.5, 2.2), (0, 3.4), (-.5, 2.2), (-.8, 2.5), (-1.15, 1.8)]
    m.add(slab(back, .4, .08), lambda p: mix('ink', 'slate', p.z * .3), at=(0, .85, 1.3), rot=(-6, 0, 0), gloss=.5)
    for side in (-1, 1):
        block(m, (.4, 1.5, .35), (side * 1.0, .05, 2.1), GOLD, gloss=.8)
        m.add(ball(.26, 8, 6), ('basalt', 'slate'), at=(side * 1.0, -.75, 2.2))
        horn = curve([(side * 1.1, .9, 2.6), (side * 1.9, .8, 3.0), (side * 2.3, .5, 3.9), (side * 2.0, .2, 4.8)], 3)
        m.add(tube(horn, taper(horn, .3, .24, .15, 0), 8), lambda p: mix('ink', 'lava', (p.z - 3.9) * 1.1),
              glow=lambda p: (p.z - 4.2) * 1.4)
    flame_emblem(m, (0, .76, 2.55), 1.35, ('lava', 'chili'), rot=(-6, 0, 0), glow=.8)
    flame_emblem(m, (0, .72, 2.62), .7, ('flame', 'orange'), rot=(-6, 0, 0), glow=.8)


# ---- the showroom ------------------------------------------------------------------------------

def stand(m, radius, height, color):
    m.add(lathe([(radius * 1.2, 0), (radius * 1.17, height * .35), (radius * 1.05, height * .42),
                 (radius * 1.02, height * .9), (radius * .96, height), (0, height)], 16), STONE)
    m.add(band(radius * 1.0, height * .55, height * .72, .06, 16), GOLD, gloss=.8)
    m.add(lathe([(radius * .72, height - .01), (radius * .73, height + .015), (radius * .8, height + .015),
                 (radius * .81, height - .01)], 24), color, glow=.8)


@model(smooth=25)
def stand_character(m):
    stand(m, 1.0, .4, 'rune')


@model(smooth=25)
def stand_weapon(m):
    stand(m, .7, .8, 'gold')
    for side in (-1, 1):
        m.add(tube(curve([(side * .5, .1, .75), (side * .42, .1, 1.2), (side * .2, .05, 1.45)], 3),
                   [.07, .07, .065, .06, .05, .04, .02], 6),
              ('hide', 'wood'))


@model(smooth=25)
def stand_god(m):
    """A small altar with an arch of light."""
    stand(m, .85, .6, 'violet')
    arch = curve([(-.8, .45, .5), (-.85, .45, 1.6), (0, .45, 2.6), (.85, .45, 1.6), (.8, .45, .5)], 5)
    m.add(tube(arch, .1, 7), PALE)
    for i, name in enumerate(('fehu', 'ansuz', 'algiz', 'tiwaz', 'gebo')):
        at = arch[2 + i * 4]
        rune(m, name, at + V((0, -.11, -.1)), .85)
