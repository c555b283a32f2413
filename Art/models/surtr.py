"""The last fight: the fire giant and his horse. Both stand on one spot; his mounted clips lift him into the saddle."""
from kit import *
from surtr_moves import giant_clips, horse_clips

PLATE, FLESH = ('basalt', 'ash'), ('5a1420', 'a3122a')
FIRE = ('ffb030', 'c8260a')
@model(lambda: humanoid(leg=.62, hip=.2, torso=.72, shoulder=.46, arm=.66, head=.42, motion=giant_clips), size=2.1)
def surtr(m):
    """Basalt plates over ember flesh, a beard and a crown of flame, black horns, a burning sword."""
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    hip, knee, ankle = (m.rig.head(b) for b in ('thigh', 'shin', 'foot'))
    along = (wrist - elbow).normalized()
    m.add(lathe([(0, .58), (.24, .6), (.3, .72), (.33, .9), (.42, 1.1), (.42, 1.24), (.3, 1.36), (.14, 1.42)], 14),
          lambda p: mix('lava', 'crimson', (p.z - .6) * 1.2), ['hips', 'spine', 'chest'], scale=(1, .78, 1), glow=.55)
    # light shines between the plates
    for z, r, count, bone in ((.72, .315, 7, 'hips'), (.93, .36, 7, 'spine'), (1.15, .44, 8, 'chest')):
        for i in range(count):
            a = 2 * pi * (i + (.5 if bone == 'spine' else 0)) / count
            w = r * pi / count * .86
            m.add(slab([(-w, -.085), (w, -.085), (w * 1.04, .07), (w * .4, .105), (-w * .5, .1), (-w * 1.04, .06)], .09,
                       .02), PLATE, bone,
                  (cos(a) * r, sin(a) * r * .78, z), (6, 0, degrees(a) + 90))
    m.both(lathe([(.25, -.04), (.27, .02), (.22, .12), (.12, .18), (0, .2)], 9), PLATE, 'arm',
           shoulder + V((.04, 0, .05)), (0, 34, 0))
    for k in range(3):
        m.both(spike((0, 0, 0), (.05, 0, .3 - .05 * k), .065), ('lava', 'flame'), 'arm',
               shoulder + V((.02 + .09 * k, .02, .2 - .07 * k)),
               (0, 15 + 18 * k, 0), glow=1)
    limb(m, shoulder, elbow, .15, .12, FLESH, ['arm', 'fore'], 9, 3, .03, glow=.15)
    limb(m, elbow, wrist, .13, .12, FLESH, 'fore', 9, 3, .03, glow=.15)
    m.both(tube([elbow + along * .08, elbow + along * .12, wrist - along * .03, wrist], [.13, .17, .165, .13], 8),
           PLATE, 'fore')
    m.both(tube([wrist - along * .06, wrist - along * .02], .18, 8), GOLD, 'fore', gloss=.8)
    palm = wrist + along * .11
    m.both(ball(.16, 9, 6), FLESH, 'hand', palm, scale=(.95, 1.1, .95))
    m.both(tube([palm + V(p) for p in ((0, -.09, .03), (-.03, -.19, .05), (-.1, -.2, .045))], [.068, .063, .048], 6),
           FLESH, 'hand')
    limb(m, hip, knee, .18, .14, ('hide', 'ink'), 'thigh', 9)
    limb(m, knee, ankle, .15, .13, PLATE, 'shin', 8)
    m.both(lathe([(.15, 0), (.18, .04), (.15, .08)], 8), GOLD, 'shin', knee + V((0, 0, -.06)), gloss=.8)
    m.both(tube([(0, .12, .09), (0, -.02, .11), (0, -.2, .09), (0, -.3, .07)], [.08, .15, .14, .07], 9, flat=.8), PLATE,
           'foot', (ankle.x, 0, 0))
    m.add(band(.33, .62, .74, .04), GOLD, 'hips', scale=(1, .8, 1), gloss=.8)
    for i in range(10):
        a = 2 * pi * (i + .5) / 10
        x, y = cos(a), sin(a)
        m.add(slab([(-.11, 0), (.11, 0), (.13, -.26), (0, -.34), (-.13, -.26)], .04, .01),
              ('crimson', 'wine') if i % 2 else ('wine', 'ink'),
              'hips' if abs(x) < .45 else ['hips', 'thigh.L' if x > 0 else 'thigh.R'], (x * .32, y * .27, .65),
              (16 * y, -16 * x, degrees(a) + 90))
    giant_head(m, V((0, -.06, 1.6)))
    burning_sword(m, m.rig.head('prop.R'))


def giant_head(m, H):
    m.add(ball(.22, 12, 8), FLESH, 'head', H, scale=(1, .95, 1.1), glow=.1)
    m.add(slab([(-.2, 0), (.2, 0), (.15, .08), (-.15, .08)], .1, .02), PLATE, 'head', H + V((0, -.19, .045)))
    m.both(ball(.04, 7, 5), ('flame', 'white'), 'head', H + V((.085, -.2, .015)), scale=(1.3, .7, .7), glow=1)
    m.add(ball(.05, 7, 5), 'crimson', 'head', H + V((0, -.23, -.04)))
    for x, long, y in ((0, .62, -.2), (.1, .52, -.18), (-.1, .52, -.18), (.18, .4, -.1), (-.18, .4, -.1)):
        lock = curve([H + V(p) for p in ((x * .8, y + .05, -.03), (x * 1.25, y - .06, -.16),
                                         (x * 1.1, y - .1, -long * .6), (x * .5 + .03, y - .04, -long))], 3)
        m.add(tube(lock, taper(lock, .05, .11, .1, 0), 7), lambda p: mix('flame', 'c8260a', (H.z - p.z - .12) * 2.6),
              'head', glow=.8)
    for i in range(9):
        a = pi * i / 8
        m.add(tube([H + V(p) for p in ((cos(a) * .15, .02 + sin(a) * .12, .1), (cos(a) * .2, .08 + sin(a) * .2, .3),
                                       (cos(a) * .14, .2 + sin(a) * .25, .52 + .06 * (i % 2)))], [.08, .085, 0], 6),
              FIRE, 'head', glow=.8)
    m.add(band(.215, .1, .18, .03, 12), GOLD, 'head', H, gloss=.8)
    horn = curve([(.2, 0, .14), (.36, -.02, .16), (.5, -.08, .32), (.48, -.16, .56)], 3)
    m.both(tube(horn, taper(horn, .085, .08, .06, 0), 8), lambda p: mix('ink', 'flame', (p.z - .25) * 3), 'head', H,
           glow=lambda p: (p.z - .35) * 3)


def burning_sword(m, grip, bone='prop.R'):
    """Lies along its bone, towards -y."""
    def at(y, z=0.0):
        return grip + V((0, -y, z))
    m.add(tube([at(-.22), at(.2)], .04, 7), ('hide', 'leather'), bone)
    m.add(box(.1, .09, .5, .025), GOLD, bone, at(.22), gloss=.8)
    m.add(ball(.07, 8, 5), 'gold', bone, at(-.25), gloss=.8)
    m.add(tube([at(.25), at(.5), at(1.4), at(1.62), at(1.95)], [.09, .13, .16, .17, 0], 4, flat=.28), ('ink', 'basalt'),
          bone)
    m.add(tube([at(.28), at(1.5), at(1.8)], [.06, .08, 0], 4, flat=.75), ('lava', 'flame'), bone, glow=1)
    for i in range(7):
        y, side = .4 + i * .2, 1 if i % 2 else -1
        m.add(tube([at(y, side * .08), at(y + .16, side * .2), at(y + .38, side * .17)], [.06, .055, 0], 5),
              ('lava', 'flame'), bone, glow=1)


@model(lambda: quadruped(height=1.15, length=1.25, width=.25, neck=.85, tail=.75, motion=horse_clips), size=2.1)
def surtr_horse(m):
    """Coal with cracks of ember, a mane and a tail of fire."""
    coal, back = ('basalt', 'slate'), 1.15
    nape = m.rig.head('head')
    body = curve([(0, .68, back + .02), (0, .45, back + .05), (0, 0, back - .03), (0, -.45, back + .02),
                  (0, -.68, back + .16)], 4)
    m.add(tube(body, taper(body, .12, .35, .33, .36, .2), 12), lambda p: mix('5a2030', 'slate', (p.z - .8) * 1.8),
          ['hips', 'chest'])
    neck = curve([(0, -.5, back + .05), (0, -.72, back + .32), nape + V((0, .06, -.04)), nape + V((0, -.06, .06))], 3)
    m.add(tube(neck, taper(neck, .28, .23, .18, .1), 10), coal, ['chest', 'neck', 'head'])
    m.add(tube([nape + V(p) for p in ((0, .1, .03), (0, -.05, .02), (0, -.3, -.12), (0, -.55, -.27), (0, -.64, -.31))],
               [.1, .17, .145, .105, .06], 9, flat=.95), coal, 'head')
    m.add(slab([(-.085, .1), (.085, .1), (.06, -.32), (0, -.38), (-.06, -.32)], .05, .015), GOLD, 'head',
          nape + V((0, -.27, .08)), (-58, 0, 0), gloss=.8)
    m.add(spike(nape + V((0, -.14, .15)), nape + V((0, -.34, .42)), .055, 6), ('lava', 'flame'), 'head', glow=1)
    m.both(ball(.04, 7, 5), ('flame', 'white'), 'head', nape + V((.125, -.2, 0)), scale=(.6, 1.4, .8), glow=1)
    m.both(tube([(0, 0, 0), (.03, .02, .2)], [.055, 0], 5, flat=.6), coal, 'head', nape + V((.09, .05, .14)))
    m.both(ball(.025, 6, 4), 'lava', 'head', nape + V((.06, -.62, -.27)), glow=1)
    for i in range(11):
        t = i / 10
        root, tall, side = V((0, -.42, back + .36)).lerp(nape + V((0, .02, .18)), t), .75 + .5 * sin(t * pi), (-1) ** i
        m.add(tube([root + V((0, 0, -.1)), root + V((.05 * side, .14, .16 * tall)),
                    root + V((.03 * side, .42 * tall, .24 * tall))], [.1, .105, 0], 6),
              FIRE, ['neck', 'chest'] if t < .85 else 'head', glow=.8)
    tail = curve([(0, .6, back + .08), (0, .85, back + .16), (0, 1.1, back - .1), (.05, 1.3, back - .45),
                  (0, 1.55, back - .55)], 3)
    m.add(tube(tail, taper(tail, .08, .17, .2, .15, 0), 8), lambda p: mix('flame', 'c8260a', (p.y - .75) * 1.5),
          ['hips', 'tail', 'tail2'], glow=.8)
    for x, y, long, turn in ((.3, -.3, .3, 30), (.32, .1, .34, -25), (.28, .4, .26, 40), (.27, -.05, .2, 70)):
        m.both(box(.05, long, .022, 0), 'lava', 'chest' if y < 0 else 'hips', (x + .018, y, back + .02), (turn, 0, 0),
               glow=1)
    m.add(lathe([(.345, -.22), (.37, -.2), (.37, .2), (.345, .22)], 14), ('wine', 'crimson'), 'chest',
          (0, -.05, back - .005), (90, 0, 0))
    saddle = curve([(0, -.3, back + .45), (0, -.12, back + .37), (0, .12, back + .37), (0, .3, back + .48)], 2)
    m.add(tube(saddle, taper(saddle, .08, .21, .08), 8, flat=.4), ('hide', 'leather'), 'chest')
    for leg in ('fore', 'hind'):
        top, knee, foot = m.rig.head(leg + 'U'), m.rig.head(leg + 'D'), m.rig.tail(leg + 'D')
        limb(m, top + V((-.03, 0, .05)), knee, .2 if leg == 'hind' else .17, .095, coal, [leg + 'U', leg + 'D'])
        limb(m, knee, foot + V((0, 0, .04)), .09, .07, coal, leg + 'D')
        m.both(lathe([(.13, 0), (.12, .07), (.085, .13), (0, .14)], 8), ('flame', 'lava'), leg + 'D',
               (foot.x, foot.y - .02, 0), glow=1)
        for k in range(4):
            a = k * 1.6
            m.both(tube([(cos(a) * .08, sin(a) * .08, .08), (cos(a) * .15, sin(a) * .15 + .06, .2),
                         (cos(a) * .12, sin(a) * .12 + .18, .36)], [.05, .05, 0], 5),
                   FIRE, leg + 'D', (foot.x, foot.y, 0), glow=.8)
