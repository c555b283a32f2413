"""The band: writes what a score says as MIDI, has fluidsynth play it, beats its own drums and mixes a seamless loop."""
import os
import struct
import subprocess
import sys
import tempfile
import wave
from concurrent.futures import ThreadPoolExecutor

import numpy as np
from scipy import signal

sys.path.append(os.path.dirname(os.path.abspath(__file__)) + '/../sounds')
import sound                                                # noqa: E402
from desk import hall, overall                              # noqa: E402
from sound import RATE, crack, noise, ring, tone             # noqa: E402

INSTRUMENTS = '/usr/share/sounds/sf3/MuseScore_General_Full.sf3'
PLAYERS = dict(     # number of the instrument, loudness in dB, place from left (-1) to right, share of the hall
    harp=(46, -23, .3, .6), lyre=(24, -22, .35, .4), dulcimer=(15, -24, -.35, .4), bells=(14, -28, .2, .9),
    cello=(42, -21, -.3, .3), bass=(43, -22, .1, .15), strings=(48, -25, -.2, .7), tremolo=(44, -27, -.1, .7),
    horn=(60, -18, .25, .5), horn2=(60, -22, -.35, .5), trombone=(57, -21, .4, .4), tuba=(58, -23, -.1, .3),
    brass=(61, -23, -.35, .5), choir=(52, -26, 0, .9), voices=(53, -25, .1, 1), fiddle=(110, -20, -.15, .5),
    fiddle2=(110, -24, .3, .5), flute=(73, -21, -.25, .8), pipe=(75, -22, .25, .8), oboe=(69, -21, .15, .7),
    organ=(20, -27, 0, .6), pluck=(106, -24, .4, .3), trumpet=(56, -22, .15, .5))

MODES = dict(                           # all upon D, so that the tuned effects fit every piece
    dorian=(2, 4, 5, 7, 9, 11, 12),     # no leading note, a bright sixth: the game's own colour
    dark=(2, 4, 5, 7, 9, 10, 12),       # B flat: crowds and bosses
    bright=(2, 4, 6, 7, 9, 11, 12))     # F sharp: play and triumph; it has no fifth upon F


def step_of(note):
    """D4 is 28; a letter names a step, and the mode its key."""
    return 'CDEFGAB'.index(note[0]) - 1 + 7 * int(note[1])


class Score:
    """Notes are (beat, beats, key, strength). `bars` says where a part plays: '0-8 12-16'. `drums` is the loudness of all
    drums together in dB; their own gains only weigh them against each other. `shine` lifts what lies above 2 kHz."""

    def __init__(self, bpm, chords, beats=4, level=-18, hall=2.2, loops=True, mode='dorian', drums=-17,
                 shine=1.1):
        self.bpm, self.bar_beats, self.level, self.hall, self.loops = bpm, beats, level, hall, loops
        self.drums, self.shine = drums, shine
        self.mode = MODES[mode]
        self.roots = ['DEFGABC'.index(c) - (7 if c in 'ABC' else 0) for c in chords.replace(' ', '')]
        self.bars = len(self.roots)
        self.beats = self.bars * beats
        self.parts, self.hits, self.extra = {}, [], []

    def degree(self, step, octave=0):
        """The key of a step of the mode; 0 is D, 7 the D above."""
        return self.mode[step % 7] + 12 * (octave + 1 + step // 7)

    def below(self, step, beat):
        """The nearest step from a third down that belongs to the chord of the moment."""
        root = self.roots[int(beat // self.bar_beats)]
        return next(s for s in (step - 2, step - 3, step - 4) if (s - root) % 7 in (0, 2, 4))

    def where(self, bars):
        spans = [part.split('-') for part in bars.split()] if bars else [(0, self.bars)]
        return [b for low, high in spans for b in range(int(low), int(high))]

    def add(self, player, notes):
        self.parts.setdefault(player, []).extend(notes)

    def tune(self, player, text, bar=0, strength=96, up=0, third=None):
        """'D4:1.5 E4:.5 F4:1 A4 | r:2 A4': a length holds until the next. up: steps of the mode; third names a player
        who joins below, in notes of the chord."""
        beat, length, notes = bar * self.bar_beats, 1, []
        for line in text.split('|'):
            start = beat
            for word in line.split():
                note, _, beats = word.partition(':')
                length = float(beats or length)
                if note != 'r':
                    notes.append((beat, length * .96, step_of(note) + up, strength + 6 * ((beat - start) % 2 == 0)))
                beat += length
            if abs(beat - start - self.bar_beats) > 1e-6:
                raise ValueError(f'A bar of {beat - start} beats: {line}')
        self.add(player, [(b, d, self.degree(s), v) for b, d, s, v in notes])
        if third:
            self.add(third, [(b, d, self.degree(self.below(s, b)), v - 12) for b, d, s, v in notes])

    def riff(self, player, steps, octave=2, bars='', strength=88, long=.85, strong=(0,)):
        """The same figure in every bar, upon that bar's chord: steps of the mode, '.' rests, '-' holds on."""
        steps = steps.split()
        size = self.bar_beats / len(steps)
        for bar in self.where(bars):
            notes = []
            for i, step in enumerate(steps):
                if step == '-' and notes:
                    notes[-1][1] += size
                elif step not in '.-':
                    notes.append([bar * self.bar_beats + i * size, size * long,
                                  self.degree(self.roots[bar] + int(step), octave),
                                  strength + (24 if i in strong else 0)])
            self.add(player, [tuple(n) for n in notes])

    def pad(self, player, steps='0 4', octave=3, bars='', strength=76):
        for bar in self.where(bars):
            self.add(player,
                     [(bar * self.bar_beats, self.bar_beats * .99, self.degree(self.roots[bar] + int(s), octave), strength)
                              for s in steps.split()])

    def drum(self, name, pattern, bars='', gain=1.0, place=0.0):
        """Four steps a beat; X is strong, x is soft."""
        steps = pattern.replace(' ', '')
        for bar in self.where(bars):
            for i, c in enumerate(steps):
                if c in 'Xx':
                    self.hits.append((bar * self.bar_beats + i / 4, name, gain * (1 if c == 'X' else .55), place))

    def air(self, make, level):
        """A bed of sound below the music: make(seconds) gives it."""
        self.extra.append((make, level))


# ---- drums ----------------------------------------------------------------------------------------------------------

def skin(low, high, seconds, click):
    return (tone(seconds, (0, high), (.06, low * 1.3), (1, low), attack=.001, ring=seconds * .8)
            + noise(.08).band(120, 1500).fade(0, .07) * click + crack(.02, 2200) * .5)


DRUMS = dict(
    big=lambda: skin(56, 150, 1.2, 1.0).drive(1.4), war=lambda: skin(46, 130, 1.5, 1.3).drive(1.8),
    felt=lambda: skin(50, 130, 1.4, .5).low(400), palm=lambda: skin(150, 290, .4, .8).low(800),     # calm: no click
    frame=lambda: skin(150, 290, .4, .8), tom=lambda: skin(96, 210, .5, .9), hand=lambda: skin(230, 380, .2, 1.1) * .8,
    shield=lambda: ring(410, .11, 'shell') * .8 + noise(.16).band(900, 5000).fade(0, .14) * .7,
    rattle=lambda: noise(.09).high(5200).fade(.003, .08) * .5, anvil=lambda: ring(1180, .9, 'anvil') * .6,
    clap=lambda: (noise(.03).band(700, 4500).fade(0, .02) | noise(.14).band(700, 4500).fade(0, .13)) * 1.2,
    bell=lambda: ring(587, 1.6, 'bell') * .5)


def drums(score):
    long = round(score.beats * 60 / score.bpm * RATE)
    out, dice = np.zeros((3 * long, 2)), np.random.default_rng(5)
    bank = {name: [DRUMS[name]().data for _ in range(4)] for name in dict.fromkeys(hit[1] for hit in score.hits)}
    for beat, name, gain, place in score.hits:
        data = placed(np.stack([bank[name][dice.integers(4)]] * 2, 1), place) * gain * dice.uniform(.9, 1.05)
        late = dice.normal(0, 130)
        for again in (0, 1):
            start = max(0, int((beat + again * score.beats) * 60 / score.bpm * RATE + late))
            out[start:start + len(data)] += data[:len(out) - start]
    return one_round(out, long, score.loops)


# ---- players --------------------------------------------------------------------------------------------------------

def one_round(data, long, loops, blend=2205):
    """A loop is the second of two rounds; its last 50 ms melt into what really came before its start."""
    if not loops:
        return data[:long]
    out = data[long:2 * long].copy()
    part = np.linspace(0, 1, blend)[:, None]
    out[-blend:] = out[-blend:] * (1 - part) + data[long - blend:long] * part
    return out


def midi(path, notes, program, score):
    """Played a little loosely, both rounds alike."""
    loose, events, pulse = np.random.default_rng(9).normal(0, 1, (len(notes), 2)), [], 480
    for again in (0, 1):
        for (beat, beats, pitch, strength), (late, strong) in zip(notes, loose):
            start = max(0, beat + again * score.beats + late * .008)
            events.append((int(start * pulse), 1, pitch, int(np.clip(strength + strong * 4, 12, 127))))
            events.append((int((start + beats) * pulse), 0, pitch, 0))

    def length(n):
        return bytes([*(0x80 | n >> s & 127 for s in (21, 14, 7) if n >> s), n & 127])
    track, last = b'\0\xff\x51\3' + struct.pack('>I', round(6e7 / score.bpm))[1:] + bytes([0, 0xc0, program]), 0
    for time, on, pitch, strength in sorted(events):
        track += length(time - last) + bytes([0x90 if on else 0x80, pitch, strength])
        last = time
    track += b'\0\xff\x2f\0'
    with open(path, 'wb') as file:
        file.write(b'MThd' + struct.pack('>IHHH', 6, 0, 1, pulse) + b'MTrk' + struct.pack('>I', len(track)) + track)


def perform(folder, player, score):
    program = PLAYERS[player][0]
    path = f'{folder}/{player}'
    midi(path + '.mid', score.parts[player], program, score)
    subprocess.run(['fluidsynth', '-ni', '-g', '.7', '-R', '0', '-C', '0', '-r', str(RATE),
                    '-o', 'synth.dynamic-sample-loading=1',         # loads this player's instrument alone
                    '-T', 'wav', '-F', path + '.wav', INSTRUMENTS, path + '.mid'], check=True, capture_output=True)
    with wave.open(path + '.wav') as file:
        data = np.frombuffer(file.readframes(file.getnframes()), '<i2').reshape(-1, 2) / 32768
    long = round(score.beats * 60 / score.bpm * RATE)
    return one_round(np.vstack([data, np.zeros((max(0, 2 * long - len(data)), 2))]), long, score.loops)


def placed(data, place):
    return data * np.array([np.cos((place + 1) * np.pi / 4), np.sin((place + 1) * np.pi / 4)]) * 1.414


def levelled(data, decibels):
    """Sets the loudness of the moments that sound."""
    blocks = np.sqrt((data[:len(data) // 2048 * 2048].reshape(-1, 4096) ** 2).mean(1))
    heard = blocks[blocks > blocks.max() * .1]
    return data * 10 ** (decibels / 20) / max(1e-6, np.sqrt((heard ** 2).mean()) if len(heard) else 1)


def mixed(score, folder):
    """The whole piece at its loudness."""
    sound.seed('band')
    with ThreadPoolExecutor(3) as pool:
        played = dict(zip(score.parts, pool.map(lambda p: perform(folder, p, score), score.parts)))
    stems = [(placed(levelled(data, PLAYERS[p][1]), PLAYERS[p][2]), PLAYERS[p][3]) for p, data in played.items()]
    if score.hits:
        stems.append((levelled(drums(score), score.drums), .2))
    seconds = score.beats * 60 / score.bpm
    for make, level in score.extra:
        bed = make(seconds + 1).loop(1).data[:round(seconds * RATE)]
        stems.append((levelled(np.stack([bed, np.roll(bed, RATE // 2)], 1), level), 0))
    long = min(len(data) for data, _ in stems)
    mix = sum(data[:long] for data, _ in stems)
    sent = sum(data[:long] * share for data, share in stems)
    answer = hall(score.hall, .02)
    wet = signal.fftconvolve(sent, answer, axes=0) * .55
    mix += wet[:long]
    if score.loops:
        mix[:len(wet) - long] += wet[long:]     # the hall's tail goes on at the start
    pitches = np.fft.rfftfreq(long, 1 / RATE)[:, None]
    air = ((pitches > 32) * (1 - .3 / (1 + (pitches / 120) ** 4))
           * (1 + score.shine / (1 + (2200 / np.maximum(pitches, 1)) ** 4)))
    mix = np.fft.irfft(np.fft.rfft(mix, axis=0) * air, long, axis=0)
    mix /= abs(mix).max()
    gain = 1.0
    for _ in range(5):
        out = np.tanh(mix * gain) * .86
        gain *= 10 ** ((score.level - overall(out)) / 20)
    if not score.loops:
        out[-RATE * 2:] *= np.linspace(1, 0, RATE * 2)[:, None] ** 2
    return out


def render(score):
    with tempfile.TemporaryDirectory() as folder:
        return mixed(score, folder)
