"""What many characters have: limbs and hands, fruit bodies, grinning faces, leaves, flames, capes."""
import random
from math import atan2, cos, degrees, pi, sin, sqrt

from mathutils import Vector as V
from mathutils.bvhtree import BVHTree

from .palette import dark, mix, rgb
from .shapes import ball, box, curve, lathe, sheet, slab, spike, taper, tube

FIRE = ('ffb030', 'ff5a12', 'c01c0e')       # the root, middle and tip of a flame


def limb(m, a, b, thick, thin, color, bones, sides=8, steps=3, bulge=0, **look):
    """A rounded limb from a to b, on both sides; its bones share the points."""
    a, b = V(a), V(b)
    along = (b - a).normalized()
    path = [a + (b - a) * i / steps for i in range(steps + 1)]
    radii = [thick + (thin - thick) * i / steps + bulge * sin(pi * i / steps) for i in range(steps + 1)]
    path = [a - along * thick * .6] + path + [b + along * thin * .6]
    m.both(tube(path, [thick * .55] + radii + [thin * .55], sides), color, bones, **look)


# ---- fruit and fire ----------------------------------------------------------------------------

def fruit(m, path, radii, skin, bones, sides=14, ribs=3, depth=.05, tip=.72, hot='flame', steps=3, **look):
    """A glossy fruit swept along a path; beyond `tip` (0 to 1 along it) it burns. skin: (start, end)."""
    path = curve(path, steps)
    last = len(path) - 1

    def along(p):
        return min(range(last + 1), key=lambda i: (path[i] - p).length) / last
    m.add(tube(path, taper(path, *radii), sides, lambda a, t: 1 + depth * cos(ribs * a + .6) * (1 - t * .6)),
          lambda p: mix(mix(*skin, along(p) * 1.9 + .1), hot, (along(p) - tip + .12) * 4), bones,
          **{'gloss': .55, 'glow': lambda p: (along(p) - tip) * 5, **look})


def face(m, radius, height, y=0, bone='chest', grin=1.0, eyes=('orange', 'flame'), x=0):
    """Glowing eyes under heavy brows and a grin of embers, on a fruit of that radius centred at that height."""
    s, start = radius / .37, len(m.points)

    def put(shape, color, at=(0, 0, 0), both=False, scale=(1, 1, 1), **look):
        (m.both if both else m.add)(shape, color, bone, (at[0] * s, at[1] * s + y, (at[2] - .85) * s + height),
                                    scale=[s * k for k in scale], **look)

    def front(x):
        return -.03 - sqrt(.335 ** 2 - x * x)

    def low(z):
        return .78 + (z - .78) * grin
    put(slab([(-.1, -.02), (-.085, .05), (.085, .125), (.095, .03), (.03, -.045)], .06, .01), eyes,
        (.13, front(.13), .965), True, rot=(-9, 0, 24), glow=1)
    put(ball(.026, 6, 4), 'ink', (.115, front(.115) - .035, .985), True, (.8, .6, 1.5))
    put(tube([(.015, -.375, .97), (.12, -.37, 1.045), (.27, -.24, 1.16)], [.045, .06, .012], 6), ('wine', 'crimson'),
        (0, 0, .02), True)
    put(slab([(-.22, .1 * grin), (-.12, .03), (0, .01), (.12, .03), (.22, .1 * grin), (.17, -.07 * grin),
              (.07, -.14 * grin), (-.07, -.14 * grin), (-.17, -.07 * grin)], .1, .012), ('flame', 'lava'),
        (0, -.345, .755), rot=(-2, 0, 0), glow=1)
    for lip in ([(-.27, -.25, .88), (-.13, -.375, .785), (0, -.405, .765), (.13, -.375, .785), (.27, -.25, .88)],
                [(-.27, -.25, .87), (-.17, -.36, low(.68)), (0, -.405, low(.605)), (.17, -.36, low(.68)),
                 (.27, -.25, .87)]):
        put(tube(curve(lip, 2), [.015, .03, .034, .036, .036, .036, .034, .03, .015], 5), 'wine')
    for side, long in ((-.15, 1.2), (-.05, .8), (.05, .8), (.15, 1.2)):
        out, root = abs(side), .775 + abs(side) * .15
        put(spike((side, -.4 + out * .25, root), (side * .97, -.42 + out * .25, root - .085 * long), .036 * long, 4),
            'bone')
    if x:
        m.move(start, (x, 0, 0))


def calyx(m, height, radius, leaves=7, bone='hips', up=-1, droop=.13, color=('leaf', 'stalk')):
    """A ring of leaves: a skirt that hangs (up=-1) or a crown that stands (up=1)."""
    for i in range(leaves):
        a = 2 * pi * (i + .5) / leaves
        x, y = cos(a) * radius, sin(a) * radius
        m.add(tube([(x * .45, y * .45, height), (x * .95, y * .95, height - .08 * up),
                    (x * 1.25, y * 1.25, height - .04 * up), (x * 1.5, y * 1.5, height + droop * up)],
                   [radius * .22, radius * .4, radius * .3, 0], 5, flat=.35),
              lambda p: mix(*color, sqrt(p.x ** 2 + p.y ** 2) / radius * .6 - .2), bone)


def claws(m, skin, thick=1.0, fist=1.0, legs=True, cuff='ink'):
    """Arms with claws and, if wanted, legs with toes, along the rig's bones."""
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    along = (wrist - elbow).normalized()
    limb(m, shoulder + V((-.02, 0, -.02)), elbow, .085 * thick, .07 * thick, skin, ['arm', 'fore'], 7, gloss=.5)
    limb(m, elbow, wrist, .075 * thick, .09 * thick, skin, ['fore', 'hand'], 7, gloss=.5)
    if cuff:
        m.both(tube([wrist - along * .09, wrist - along * .01], [.12 * thick, .135 * thick], 8), cuff, 'fore',
               gloss=0 if cuff == 'ink' else .7)
    m.both(ball(.115 * fist, 8, 5), skin, 'hand', wrist + along * .08, gloss=.5)
    for y in (-.07, 0, .07):
        m.both(tube([(0, y * fist, 0), (.04 * fist, y * 1.4 * fist, -.05 * fist), (.03 * fist, y * 1.5 * fist,
                                                                                  -.14 * fist)],
                    [.045 * fist, .04 * fist, 0], 5), ('flame', 'ink'), 'hand', wrist + along * (.08 + .05 * fist))
    if legs:
        hip, knee, ankle = (m.rig.head(b) for b in ('thigh', 'shin', 'foot'))
        limb(m, hip, knee, .11 * thick, .09 * thick, skin, ['thigh'], 7, gloss=.5)
        limb(m, knee, ankle, .09 * thick, .08 * thick, skin, ['shin'], 7, gloss=.5)
        paw(m, (ankle.x, ankle.y, 0), 'foot', thick)


def paw(m, at, bone, size=1.0, color=('ink', 'crimson')):
    x, y, z = at
    m.both(tube([(0, .08, .06), (0, -.02, .075), (0, -.15, .06), (0, -.2, .05)], [.05, .11, .11, .06], 8, flat=.75),
           color, bone, at, scale=size)
    for toe in (-.07, 0, .07):
        m.both(spike((0, 0, 0), (0, -.1, -.03), .036, 4), 'bone', bone,
               (x + toe * size, y + (-.18 + abs(toe) * .4) * size, z + .05 * size), scale=size)


def flame(m, at, size, bone=None, tongues=5, colors=('flame', 'lava'), seed=1):
    """A fire of several tongues, yellow at the root."""
    at, dice = V(at), random.Random(seed)
    for i in range(tongues):
        a, out = i * 2.4, (0 if i == 0 else .16 + .05 * dice.random()) * size
        x, y, tall = cos(a) * out, sin(a) * out, size * (1 if i == 0 else dice.uniform(.5, .75))
        path = curve([(x, y, 0), (x * 1.3, y * 1.3, .3 * tall), (x * .8 + .04 * tall, y * .8, .62 * tall),
                      (x * .6 - .04 * tall, y * .6, tall)], 3)
        m.add(tube([at + p for p in path], taper(path, .1 * tall, .18 * tall, .12 * tall, 0), 6),
              lambda p: mix(*colors, (p.z - at.z) / size * 1.5), bone, glow=1)


def tongue(m, root, way, thick, bone=None, curl=(0, 0, 0), colors=FIRE, flat=.6, glow=.6, both=False):
    """One S-shaped lick of flame from `root` to `root + way`; `curl` is how far it swings sideways."""
    root, way, curl = V(root), V(way), V(curl)
    path = curve([root, root + way * .33 + curl, root + way * .68 - curl * .5, root + way + curl * .7], 3)

    def color(p):
        along = (p - root).dot(way) / way.length_squared
        return mix(mix(colors[0], colors[1], along * 2.6), colors[2], along * 2.2 - 1)
    shape = tube(path, taper(path, thick * .55, thick, thick * .62, 0), 6, flat=flat)
    (m.both if both else m.add)(shape, color, bone, glow=glow)


def flame_emblem(m, at, size, color, bone=None, rot=(0, 0, 0), **look):
    """The badge of Muspelheim: a flat flame, `size` high, that stands on a point and faces -y."""
    outline = [(0, 0), (.2, .05), (.33, .22), (.33, .42), (.25, .66), (.17, .48), (.16, .72), (-.04, 1), (-.02, .78),
               (-.15, .56), (-.17, .42), (-.28, .6), (-.34, .36), (-.31, .18), (-.19, .05)]
    m.add(slab([(x * size, z * size) for x, z in outline], .05, 0), color, bone, at, rot, **look)


def inlay(m, line, thick, color, bone=None, towards=(0, 1, 0), both=False, **look):
    """Projects a line of points onto what the model has so far and draws it there: cracks, seams, lips."""
    towards, path = V(towards), []
    surface = BVHTree.FromPolygons(m.points, m.faces)
    for point in line:
        hit = surface.ray_cast(V(point), towards)[0]
        if hit is not None:
            path.append(hit)
    radii = [thick * .3] + [thick] * (len(path) - 2) + [thick * .3]
    (m.both if both else m.add)(tube(path, radii, 5), color, bone, **look)


# ---- runes and rings ---------------------------------------------------------------------------

# Extremists use the lightning-shaped S rune as a sign, so it is not in this table. They also use tiwaz and algiz:
# show those two only in a row with others.
RUNES = {       # strokes from (x, z) to (x, z) in a field 0.2 wide and 0.26 high
    'raido': [(-.05, 0, -.05, .26), (-.05, .26, .08, .17), (.08, .17, -.05, .1), (-.05, .1, .09, 0)],
    'tiwaz': [(0, 0, 0, .26), (0, .26, .1, .16), (0, .26, -.1, .16)],
    'ansuz': [(-.04, 0, -.04, .26), (-.04, .26, .08, .18), (-.04, .17, .08, .09)],
    'algiz': [(0, 0, 0, .26), (0, .12, .1, .25), (0, .12, -.1, .25)],
    'fehu': [(-.05, 0, -.05, .26), (-.05, .12, .07, .24), (-.05, .03, .07, .15)],
    'kaunan': [(.06, .24, -.06, .13), (-.06, .13, .06, .02)],
    'dagaz': [(-.1, .04, .1, .22), (.1, .04, -.1, .22), (-.1, .04, -.1, .22), (.1, .04, .1, .22)],
    'gebo': [(-.08, 0, .08, .26), (.08, 0, -.08, .26)]}


def rune(m, name, at, size=1.0, turn=0, bone=None, color='rune', wide=.03, tilt=0):
    """A glowing rune standing at a point, facing -y and turned round the z axis."""
    for x0, z0, x1, z1 in RUNES[name]:
        stroke = V((x1 - x0, 0, z1 - z0))
        middle = V(((x0 + x1) / 2, 0, (z0 + z1) / 2)) * size
        place = V((middle.x * cos(turn * pi / 180), middle.x * sin(turn * pi / 180), middle.z))
        m.add(box(wide * size, .05, stroke.length * size + wide * size * .6, 0), color, bone, V(at) + place,
              (tilt, degrees(atan2(stroke.x, stroke.z)), turn), glow=1)


def studs(m, count, radius, at, color, bone=None, size=.04, flat=1.0, **look):
    """Knobs in a ring round the z axis."""
    for i in range(count):
        a = 2 * pi * (i + .5) / count
        m.add(ball(size, 6, 4), color, bone, V(at) + V((cos(a) * radius, sin(a) * radius * flat, 0)), **look)


def cape(m, color, top=1.02, long=.84, wide=.27, back=.235, flare=.17, ragged=.045, lining=None, trim=None):
    """A cloth on the bones cape and cape2. It wraps round the shoulders and falls in folds that deepen towards the hem."""
    rows = (0, .1, .26, .46, .68, .88, .91, 1)

    def at(u, t):
        t = rows[round(t * (len(rows) - 1))]
        around, fold = u * (1.25 - .15 * t), cos(u * 3 * pi)
        spread = 1 + .2 * fold * t ** .7
        shoulder = min(1, .62 + t * 3.8)
        x = sin(around) * (wide + flare * t * .8) * spread * shoulder
        y = .04 + .03 * t + cos(around) * (back + .01 + .12 * t) * spread * shoulder
        return x, y, top + .03 - long * t * (1 - .14 * u * u) - ragged * fold * t ** 4

    def shade(p):
        down = (top - p.z) / long
        return mix(lining or dark(color, .25), color, .35 + down * 2)
    columns, start = 13, len(m.points)
    m.add(sheet(columns, len(rows), at), shade, ['cape', 'cape2'])
    for i in range(start, len(m.points)):
        row, column = divmod((i - start) % (columns * len(rows)), columns)
        if trim and row >= len(rows) - 2:
            m.colors[i] = rgb(trim)
        is_in_fold = column % 4 == 0
        if is_in_fold:
            m.colors[i] = dark(m.colors[i], .42 * min(1, rows[row] * 3))
