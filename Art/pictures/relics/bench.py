"""The workbench for things that are only modelled to be painted: materials and parts, so that a relic takes 5 to 10
lines. It looks at the viewer along y; x is right, z is up, and the studio fits it into its picture."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).parents[2] / 'models'))
from kit import *               # noqa: E402, F403
from kit.model import Model     # noqa: E402

RELICS = {}
MATERIALS = dict(       # colour at the foot and at the top, gloss
    gold=(('brass', 'gold'), .8), steel=(('iron', 'steel'), .7), iron=(('4a5468', 'iron'), .6),
    black=(('ink', 'slate'), .4), wood=(('hide', 'wood'), .1), leather=(('hide', 'leather'), .2),
    hide=(('leather', 'c98a56'), .1), bone=(('fur', 'bone'), .3), stone=(('basalt', 'ash'), 0),
    pale=(('ash', 'snow'), 0), cord=(('leather', 'c98a56'), 0), leaf=(('stalk', 'leaf'), .3),
    teal=(('134f5c', 'teal'), .3), blue=(('navy', 'blue'), .3), violet=(('3a2263', 'violet'), .3),
    ice=(('3f8fd8', 'e6f6ff'), .7), red=(('wine', 'd8344a'), .4), ember=(('chili', 'flame'), .4),
    paper=(('c9ac7c', 'bone'), 0),
    bronze=(('5a3a1e', 'c98a4a'), .7), moss=(('244a2c', '7fa648'), 0))


def relic(name, turn=(0, 0, 0), size=.8):
    """Marks a function that builds a relic. turn: degrees round x, y (as a clock's hand) and z; size: its share of the
    picture."""
    def enter(build):
        RELICS[name] = (build, turn, size)
        return build
    return enter


class Relic(Model):
    def __init__(self, name):
        super().__init__(name, ground=False, shade=.4)

    def put(self, shape, material, at=(0, 0, 0), rot=(0, 0, 0), scale=1, **look):
        color, gloss = MATERIALS.get(material, (material, 0)) if isinstance(material, str) else (material, 0)
        self.add(shape, color, None, at, rot, scale, **{'gloss': gloss, **look})

    def front(self, profile, material, at=(0, 0, 0), sides=24, tilt=0, **look):
        """A turned part that faces the viewer: (radius, how far it stands out)."""
        self.put(lathe(profile, sides, .5), material, at, (90, tilt, 0), **look)

    def rod(self, a, b, thick, material='wood', sides=10, **look):
        self.put(tube([a, b], thick, sides), material, **look)

    def cord(self, points, thick=.025, material='cord', **look):
        self.put(tube(curve(points, 5), thick, 7), material, **look)

    def hoop(self, radius, thick, material='gold', at=(0, 0, 0), rot=(0, 0, 0), arc=(0, 360), steps=36, **look):
        """A ring that faces the viewer, or a part of one from angle to angle."""
        low, high = arc
        angles = [radians(low + (high - low) * i / steps) for i in range(steps + 1)]
        self.put(tube([(radius * cos(a), 0, radius * sin(a)) for a in angles], thick, 10, cap=high - low < 360),
                 material,
                 at, rot, **look)

    def knobs(self, count, radius, material='gold', size=.035, at=(0, 0, 0), start=.5):
        """Studs in a ring that faces the viewer."""
        for i in range(count):
            a = 2 * pi * (i + start) / count
            self.put(ball(size, 8, 6), material, (at[0] + cos(a) * radius, at[1], at[2] + sin(a) * radius))

    def gem(self, radius, color, at=(0, 0, 0), sides=8):
        color = MATERIALS[color][0][1] if color in MATERIALS else color
        self.front([(radius, 0), (radius * .95, radius * .35), (radius * .5, radius * .7), (0, radius * .75)],
                   lambda p: mix(color, 'white', p.z / radius * .7), at, sides, gloss=.9, glow=.2)

    def leaf(self, at, turn, size=.3, material='leaf', lean=0):
        """A leaf that starts at a point; turn 0 points up, 90 to the right."""
        outline = [(0, 0), (.16, .2), (.2, .45), (.12, .75), (0, 1), (-.12, .75), (-.2, .45), (-.16, .2)]
        self.put(slab([(x * size, z * size) for x, z in outline], .05 * size, .02 * size), material, at,
                 (lean, turn, 0))
        self.put(tube([(0, -.04 * size, .05 * size), (0, -.04 * size, .85 * size)], [.03 * size, .005], 5),
                 lambda p: mix('stalk', 'leaf', .2), at, (lean, turn, 0))

    def mark(self, name, at=(0, 0, 0), size=1.0, color='rune', tilt=0, wide=.034):
        """A glowing rune, centred on a point of the front."""
        rune(self, name, (at[0], at[1], at[2] - .13 * size), size, 0, None, color, wide, tilt)

    def grip(self, low, high, thick, material='leather', rings=6):
        """Wound leather round an upright handle."""
        for i in range(rings):
            z = low + (high - low) * (i + .5) / rings
            high_half = (high - low) / rings * .62
            self.put(lathe([(thick * .9, -high_half), (thick * 1.35, 0), (thick * .9, high_half)], 10), material,
                     (0, 0, z),
                     (10, 0, 0))

    def blade(self, length, wide, at=(0, 0, 0), material='steel', thick=.07, edge='snow', point=.18):
        """An upright blade with a ridge and bright edges."""
        outline = [(-wide, 0), (wide, 0), (wide * .92, length * (1 - point)), (0, length),
                   (-wide * .92, length * (1 - point))]
        self.put(slab(outline, thick, thick * .4), lambda p: mix(MATERIALS[material][0][1], edge,
                                                                 abs(p.x) / wide * 1.3 - .4),
                 at, gloss=.7)
        self.put(slab([(-wide * .22, 0), (wide * .22, 0), (0, length * .8)], thick * 1.25, .006), material, at,
                 gloss=.7)

    def hilt(self, top=0, guard=.22, grip=.26, material='gold'):
        """A sword's guard, grip and pommel below a height."""
        self.put(box(guard * 2, .12, .07, .02), material, (0, 0, top))
        for side in (-1, 1):
            self.put(ball(.05, 8, 6), material, (side * guard, 0, top))
        self.rod((0, 0, top), (0, 0, top - grip), .035, 'leather')
        self.grip(top - grip, top - .03, .035)
        self.put(ball(.06, 10, 7), material, (0, 0, top - grip - .03))

    def flask(self, profile, liquid, stopper='wood', filled=.72):
        """A turned bottle: glass above, a glowing liquid below, a cork on top."""
        high = profile[-1][1]
        low = profile[0][1]
        self.put(lathe(profile, 22), lambda p: mix(dark(liquid, .25), light(liquid, .5),
                                                   (p.z - low) / (high - low) * 1.5 - .1)
                 if p.z < low + (high - low) * filled else mix(liquid, 'snow', .72), gloss=.8,
                 glow=lambda p: .22 if p.z < low + (high - low) * filled else 0)
        neck = profile[-1][0]
        self.put(lathe([(neck * .9, -.05), (neck * 1.35, -.03), (neck * 1.35, .03), (neck * .9, .05)], 16), 'gold',
                 (0, 0, high - .03))
        self.put(lathe([(0, 0), (neck * .95, .01), (neck * 1.1, .13), (0, .15)], 12), stopper, (0, 0, high))

    def coin(self, radius=.3, at=(0, 0, 0), rot=(0, 0, 0), rune_name='ansuz', material='gold'):
        start = len(self.points)
        self.front([(0, 0), (radius, 0), (radius, .05), (radius * .84, .05), (radius * .8, .025), (0, .025)], material)
        self.front([(radius * .82, .04), (radius * .98, .055)], ('flame', 'white'), gloss=.8)
        self.front([(0, .03), (radius * .8, .03)], 'f0b95a' if material == 'gold' else 'ash', gloss=.6)
        if rune_name:
            self.mark(rune_name, (0, -.03, 0), radius * 3.6, 'brass' if material == 'gold' else 'ink')
            for i in range(start, len(self.glow)):
                self.glow[i] = 0
        place = Matrix.Translation(at) @ Matrix.Rotation(radians(rot[2]), 4, 'Z') @ Matrix.Rotation(
            radians(rot[1]), 4, 'Y') @ Matrix.Rotation(radians(rot[0]), 4, 'X')
        for i in range(start, len(self.points)):
            self.points[i] = place @ self.points[i]

    def skull(self, at=(0, 0, 0), size=1.0, material='bone', eyes='ink', glow=0):
        def part(shape, color, place, scale=1, **look):
            scale = scale if hasattr(scale, '__len__') else (scale,) * 3
            self.put(shape, color, [a + p * size for a, p in zip(at, place)], scale=[s * size for s in scale], **look)
        part(ball(.34, 18, 12), material, (0, 0, .12), (1, .95, .95))
        part(box(.36, .3, .26, .06, 1.15), material, (0, -.08, -.2))
        for side in (-1, 1):
            part(ball(.105, 12, 8), eyes, (side * .14, -.27, .05), (1, .5, 1.1), glow=glow)
            part(ball(.08, 8, 6), material, (side * .27, -.14, -.06), (.8, 1, .7))
        part(slab([(-.045, -.05), (.045, -.05), (0, .07)], .05, .01), 'ink', (0, -.31, -.08))
        for i in range(4):
            part(box(.012, .05, .12, 0), 'ink', (-.105 + i * .07, -.225, -.25))
