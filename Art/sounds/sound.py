"""A sound is numbers with verbs: a + b mixes, a * .5 is softer, a >> .1 starts later, a | b plays b after a."""
import numpy as np
from scipy import signal

RATE = 48000          # as the game mixes
dice = np.random.default_rng(1)         # set anew for each cue, so that a rebuild gives the same bytes


def seed(name):
    number = sum(place * byte for place, byte in enumerate(name.encode(), start=1))
    dice.bit_generator.state = np.random.default_rng(number).bit_generator.state


class Sound:
    def __init__(self, data, level=None, echo=None, loops=False):
        self.data = np.asarray(data, float)
        self.level, self.echo, self.loops = level, echo, loops

    @property
    def seconds(self):
        return len(self.data) / RATE

    # ---- mixing ---------------------------------------------------------------------------------------------------

    def __add__(self, other):
        out = np.zeros(max(len(self.data), len(other.data)))
        out[:len(self.data)] += self.data
        out[:len(other.data)] += other.data
        return Sound(out)

    def __mul__(self, gain):
        return Sound(self.data * gain)

    def __rshift__(self, seconds):
        return Sound(np.concatenate([np.zeros(round(seconds * RATE)), self.data]))

    def __or__(self, other):
        return Sound(np.concatenate([self.data, other.data]))

    # ---- shaping --------------------------------------------------------------------------------------------------

    def low(self, hertz):
        return self._filter(hertz, 'low')

    def high(self, hertz):
        return self._filter(hertz, 'high')

    def band(self, low, high):
        return self._filter([low, high], 'band')

    def _filter(self, hertz, kind):
        return Sound(signal.sosfilt(signal.butter(2, hertz, kind, fs=RATE, output='sos'), self.data))

    def drive(self, much):
        """Warmer and denser; first brought to full height."""
        return Sound(np.tanh(self.data / max(abs(self.data).max(), 1e-9) * much) / np.tanh(much))

    def pitch(self, factor):
        """Higher and shorter, or lower and longer."""
        places = np.arange(0, len(self.data) - 1, factor)
        return Sound(np.interp(places, np.arange(len(self.data)), self.data))

    def shape(self, *points):
        """A loudness curve through (seconds, loudness)."""
        return Sound(self.data * np.interp(np.arange(len(self.data)) / RATE, *zip(*points)))

    def fade(self, start=0.0, end=0.0):
        return self.shape(*dict([(0, 0 if start else 1), (start, 1), (max(start, self.seconds - end), 1),
                                 (self.seconds, 0 if end else 1)]).items())

    def back(self):
        return Sound(self.data[::-1]).fade(0, .012)

    def swell(self, power=2.0):
        """Rises all the way to its end."""
        return Sound(self.data * np.linspace(0, 1, len(self.data)) ** power).fade(0, .012)

    def tremble(self, hertz, depth=.5):
        return Sound(self.data * (1 - depth / 2
                                  + depth / 2 * np.sin(2 * np.pi * hertz * np.arange(len(self.data)) / RATE)))

    def cut(self, seconds, end=.02):
        return Sound(self.data[:round(seconds * RATE)]).fade(0, end)

    # ---- how it goes into the game --------------------------------------------------------------------------------

    def at(self, level):
        """The loudest moment in LUFS."""
        return Sound(self.data, level, self.echo, self.loops)

    def room(self, echo):
        """How much of the hall answers."""
        return Sound(self.data, self.level, echo, self.loops)

    def loop(self, blend=.3):
        """The end melts into the start, so that it can go round for ever; beats that end in silence need no blend."""
        n = round(blend * RATE)
        if not n:
            return Sound(self.data, self.level, 0, True)
        up = np.sin(np.linspace(0, np.pi / 2, n))
        out = self.data[n:].copy()
        out[-n:] = out[-n:] * up[::-1] + self.data[:n] * up
        return Sound(out, self.level, 0, True)


# ---- sources --------------------------------------------------------------------------------------------------------

def clock(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def glide(seconds, *steps):
    """Pitches in hertz, spread evenly over the time; a step may be (place from 0 to 1, hertz)."""
    places = [s if isinstance(s, tuple) else (i / max(1, len(steps) - 1), s) for i, s in enumerate(steps)]
    return np.exp(np.interp(clock(seconds) / seconds, [p for p, _ in places], np.log([h for _, h in places])))


def dying(seconds, ring, attack=.001):
    """Falls by 60 decibels within `ring` seconds."""
    t = clock(seconds)
    return np.minimum(1, t / attack) * 10 ** (-3 * t / ring)


def noise(seconds):
    return Sound(dice.standard_normal(round(seconds * RATE)))


def tone(seconds, *pitches, wave='sine', attack=.01, ring=None):
    place = np.cumsum(glide(seconds, *pitches)) / RATE
    data = dict(sine=lambda: np.sin(2 * np.pi * place), saw=lambda: 2 * (place % 1) - 1,
                square=lambda: np.sign(np.sin(2 * np.pi * place)), triangle=lambda: 4 * abs(place % 1 - .5) - 1)[wave]()
    return Sound(data * dying(seconds, ring or seconds * 2, attack))


def sweep(source, pitches, sharp=2.0, low=False):
    """A filter that moves along the pitches (an array from glide)."""
    g = np.tan(np.pi * np.clip(pitches, 20, RATE * .45) / RATE)[:len(source.data)]
    k = 1 / sharp
    a1 = 1 / (1 + g * (g + k))
    a2 = g * a1
    a3 = g * a2
    a = b = 0.0
    out = []
    for v, x1, x2, x3 in zip(source.data.tolist(), a1.tolist(), a2.tolist(), a3.tolist()):
        v3 = v - b
        v1 = x1 * a + x2 * v3
        v2 = b + x2 * a + x3 * v3
        a, b = 2 * v1 - a, 2 * v2 - b
        out.append(v2 if low else v1 * k)
    return Sound(out)


BODIES = dict(      # overtones of a struck thing
    bar=(1, 2.32, 3.87, 5.11, 7.4), bell=(.5, 1, 1.19, 1.5, 2, 2.74, 3.76), wood=(1, 2.7, 4.1),
    glass=(1, 2.76, 5.4, 8.9),
    anvil=(1, 1.71, 2.43, 3.3, 4.77), coin=(1, 1.47, 2.09, 2.56, 3.9), skin=(1, 1.59, 2.14, 2.3, 2.65),
    shell=(1, 1.83, 2.9, 4.3))


def ring(hertz, seconds=.5, body='bar'):
    """A struck body; its high overtones die first."""
    long = seconds * 1.25
    return Sound(sum(np.sin(2 * np.pi * hertz * k * clock(long)
                            + i) * dying(long, seconds / (1 + i * .35)) / (1 + i * .5)
                     for i, k in enumerate(BODIES[body]) if hertz * k < 16000))


# ---- what the recipes are made of -----------------------------------------------------------------------------------

def thump(hertz=60, seconds=.4, fall=3.0):
    """A heavy body that lands."""
    return tone(seconds, (0, hertz * fall), (.12, hertz * 1.25), (1, hertz * .75), attack=.001, ring=seconds * .9)


def knock(hertz=400, seconds=.12):
    return ring(hertz, seconds, 'wood') + noise(.02).band(hertz, min(hertz * 8, 16000)).fade(0, .018) * .7


def crack(seconds=.05, hertz=1800):
    return noise(seconds).high(hertz).fade(0, seconds * .95)


def dust(seconds=.5, low=500, high=2600):
    return Sound(noise(seconds).band(low, high).data * dying(seconds, seconds * .6, .004))


def whoosh(seconds=.4, low=400, high=2400, sharp=2.2, late=.35):
    """Something swings by."""
    body = sweep(noise(seconds), glide(seconds, (0, low), (late, high), (1, low * 1.3)), sharp)
    return body.shape((0, 0), (seconds * late * .6, .35), (seconds * late, 1), (seconds * (late + .25), .45),
                      (seconds, 0)) * 2


def hit(hertz=80, hard=1.0):
    """A blow: body, knock and dust."""
    return (thump(hertz, .4) + noise(.12).band(160, 700).fade(0, .11) * 1.3 * hard + crack(.04) * .6 * hard
            + dust(.25) * .25).drive(1.6)


def fire(seconds=1.0, low=260, high=1500):
    """A flame that bursts and dies down, with crackle."""
    body = sweep(noise(seconds), glide(seconds, (0, low), (.07, high), (.35, high * .5), (1, low)), .9, low=True)
    body = body.shape((0, 0), (.03, 1), (seconds * .18, .7), (seconds * .5, .3), (seconds, 0))
    flicker = 1 + 3 * noise(seconds).low(22).data
    return Sound(body.data * flicker) + crackle(seconds) * .4


def crackle(seconds=1.0, many=30, hertz=1500):
    return scatter(lambda: crack(.012, hertz), many * seconds, seconds)


def scatter(make, count, seconds, early=1.3, spread=.25):
    """A small sound many times at random moments and pitches; early above 1 crowds them at the start."""
    out = Sound(np.zeros(round(seconds * RATE)))
    grain = [make().data for _ in range(4)]
    for _ in range(round(count)):
        data = Sound(grain[dice.integers(4)]).pitch(2 ** dice.uniform(-spread, spread)).data
        start = int(dice.uniform(0, 1) ** early * max(1, len(out.data) - len(data)))
        part = out.data[start:start + len(data)]
        part += data[:len(part)] * dice.uniform(.3, 1)
    return out


def ice(seconds=.6, hertz=2400, many=14):
    """Ice or glass that bursts."""
    return (scatter(lambda: ring(hertz, .18, 'glass'), many, seconds, 2, .6) * .5 + crack(.06, 3000)
            + dust(seconds, 3000, 9000) * .3)


def spark(seconds=.3, hertz=90):
    """An arc of lightning."""
    buzz = tone(seconds, hertz, hertz * 1.4, hertz * .8, wave='saw', ring=seconds * 3).high(700)
    gate = np.repeat(dice.random(round(seconds * 120) + 1) > .45, RATE // 120 + 1)[:len(buzz.data)]
    return (Sound(buzz.data * gate) * .8 + Sound(noise(seconds).high(2500).data * gate) * .6).fade(.002, seconds * .7)


def bubble(hertz=300, seconds=.06):
    return tone(seconds, hertz, hertz * 2.6, attack=.004).fade(.008, seconds * .5)


def slime(seconds=.4, many=10):
    """Wet: bubbles and a slap."""
    smear = sweep(noise(seconds), glide(seconds, 1500, 420, 1100, 260), 5).fade(.01, seconds * .7)
    return scatter(lambda: bubble(280), many, seconds, 1) * .5 + smear * 2.2 + thump(70, .2) * .8


def water(seconds=1.0, low=300, high=1800):
    """Pours and rushes."""
    body = sweep(noise(seconds), glide(seconds, low, high, low * 1.5), 1.2, low=True).fade(seconds * .25, seconds * .5)
    return body + scatter(lambda: bubble(500, .05), 26 * seconds, seconds, 1, .8) * .25


def wind(seconds=1.0, low=300, high=900, sharp=5):
    wander = low * (high / low) ** (.5
                                    + .5 * np.sin(2 * np.pi * np.linspace(0, max(1, round(seconds)),
                                                                          round(seconds * RATE))))
    return sweep(noise(seconds), wander, sharp) * 2


def rumble(seconds=1.0, hertz=90):
    return noise(seconds).low(hertz).fade(seconds * .15, seconds * .6) * 6


def voice(seconds, *pitches, vowel='a', rough=.4, breath=.3):
    """A throat: growls, grunts, shrieks and roars, by pitch."""
    shake = 1 + rough * .12 * noise(seconds).low(14).data * 14
    place = np.cumsum(glide(seconds, *pitches) * shake) / RATE
    source = Sound(2 * (place % 1) - 1) + Sound((2 * (place * .5 % 1) - 1) * rough) + noise(seconds) * breath
    source = Sound(source.data * (1 + rough * np.sin(2 * np.pi * 27 * clock(seconds))))
    mouths = dict(a=(730, 1190, 2550), o=(480, 860, 2400), u=(330, 800, 2200), i=(300, 2200, 2950),
                  e=(520, 1800, 2500))[vowel]
    out = sum((sweep(source, glide(seconds, m * .7, m, m * .8), 5) * g for m, g in zip(mouths, (2.4, 1.8, 1))),
              Sound([0]))
    return (out + source.low(220) * .25).fade(seconds * .08, seconds * .45)


def horn(note, seconds=1.0, bright=1.0):
    """A blown horn; notes as in music: 'D3'."""
    t, f = clock(seconds), hertz_of(note)
    swell = np.minimum(1, t / .09) * np.minimum(1, (seconds - t) / (seconds * .35))
    wobble = 1 + .004 * np.sin(2 * np.pi * 5 * t) * np.minimum(1, t)
    place = 2 * np.pi * np.cumsum(f * wobble) / RATE
    return Sound(sum(np.sin(place * k) * swell ** (1 + k * .3 / bright) / k ** .9 for k in range(1, 14)) * .4)


def choir(notes, seconds=2.0, vowel='a'):
    out = Sound(np.zeros(round(seconds * RATE)))
    for note in notes.split():
        for off in (-.004, 0, .005):
            out += tone(seconds, hertz_of(note) * (1 + off), hertz_of(note) * (1 - off), wave='saw', ring=seconds * 9)
    mouths = dict(a=(730, 1190, 2550), o=(480, 860, 2400), u=(330, 700, 2200))[vowel]
    return sum((sweep(out, np.full(len(out.data), float(m)), 6) * g for m, g in zip(mouths, (2, 1.2, .5))),
               out.low(400) * .2).fade(seconds * .2, seconds * .5)


def chime(notes, gap=.085, seconds=1.0, body='glass'):
    """Struck notes one after the other: 'D5 A5 D6'."""
    out = Sound([0])
    for i, note in enumerate(notes.split()):
        f = hertz_of(note)
        out += (ring(f, seconds, body) * .5 + tone(seconds, f, ring=seconds) * .5) >> i * gap
    return out


def coin(hertz=1900, seconds=.45):
    return ring(hertz, seconds, 'coin') * .6 + crack(.008, 5000) * .5


def creak(seconds=.6, low=50, high=140):
    """Wood that bends: a rope of small clicks."""
    place = np.cumsum(glide(seconds, low, high, low * 1.3) * (1 + .3 * noise(seconds).low(20).data * 8)) / RATE
    clicks = Sound((np.diff(np.floor(place), prepend=0) > 0) * 1.0)
    return sum((sweep(clicks, np.full(len(clicks.data), float(f)), 9) for f in (620, 1150, 1900)),
               Sound([0])).fade(.05, seconds * .3) * 4


def step(hertz=110, seconds=.16):
    return thump(hertz, seconds, 1.8) + dust(.1, 400, 2500) * .4


def hertz_of(note):
    letters = dict(C=0, D=2, E=4, F=5, G=7, A=9, B=11)
    key = letters[note[0]] + ('#' in note) - ('b' in note) + 12 * (int(note[-1]) + 1)
    return 440 * 2 ** ((key - 69) / 12)
