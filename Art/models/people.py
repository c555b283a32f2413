"""What the players' characters are made of: a sturdy little Norse body, faces, beards, mantles and helmets.
Measures are those of person(): 1.5 m to the crown, the head a third of it."""
from kit import *

HEAD = V((0, -.02, 1.27))           # the middle of the skull; its radius is .245
SKIN = ('tan', 'skin')
GILT = dict(color=GOLD, gloss=.8)


def person():
    return humanoid(leg=.46, hip=.15, torso=.56, shoulder=.33, arm=.46, head=.5, motion=clips.player)


def woman():
    """As tall as person(), with narrower shoulders."""
    return humanoid(leg=.46, hip=.115, torso=.56, shoulder=.245, arm=.46, head=.5, motion=clips.player)


def on_head(x, y, z):
    return HEAD + V((x, y, z))


def legs(m, boots=('hide', 'leather'), cuff=('pelt', 'fur'), trousers=('hide', 'wood'), thick=1.0):
    hip, knee, ankle = (m.rig.head(b) for b in ('thigh', 'shin', 'foot'))
    limb(m, hip, knee, .135 * thick, .12 * thick, trousers, ['thigh', 'shin'])
    limb(m, knee + V((0, 0, .02)), ankle, .115 * thick, .12 * thick, boots, 'shin')
    m.both(lathe([(.1, 0), (.165, .02), (.175, .065), (.13, .1)], 10), cuff, 'shin', knee + V((0, 0, -.05)), scale=thick)
    m.both(tube([(0, .1, .075), (0, .03, .085), (0, -.1, .08), (0, -.2, .065), (0, -.25, .05)],
                [.06, .115, .125, .105, .05], 10, flat=.78), boots, 'foot', (ankle.x, ankle.y, 0), scale=thick)


def torso(m, cloth, stout=1.0, skirt=None, panels=None):
    """A barrel chest, a belt and a skirt of panels: every other one in the colour `skirt`, the rest in `panels`."""
    wide = (stout, .82 * stout, 1)
    m.add(lathe([(0, .44), (.2, .46), (.265, .54), (.29, .68), (.325, .82), (.32, .93), (.25, 1.02), (.12, 1.07)], 14),
          shades(cloth), ['hips', 'spine', 'chest'], scale=wide)
    for i in range(10) if skirt != 'none' else ():
        a = 2 * pi * (i + .5) / 10
        x, y = cos(a), sin(a)
        bone = 'hips' if abs(x) < .45 else ['hips', 'thigh.L' if x > 0 else 'thigh.R']
        m.add(slab([(-.095, 0), (.095, 0), (.115, -.2), (0, -.245), (-.115, -.2)], .04, .01),
              (panels or shades(cloth)) if i % 2 else (skirt or ('brass', cloth)), bone,
              (x * .27 * stout, y * .225 * stout, .585),
              (14 * y if abs(y) > .3 else 0, -14 * x, degrees(a) + 90), (stout, 1, 1))
    m.add(band(.275, .56, .65, .04), 'hide', 'hips', scale=(stout, .84 * stout, 1))
    m.add(lathe([(0, -.035), (.07, -.03), (.085, 0), (.05, .02), (0, .03)], 8), 'gold', 'hips',
          (0, -.275 * stout, .605), (90, 0, 0), gloss=.8)


def bodice(m, cloth, belt=GOLD, brooches=True):
    """A woman's upper body: a narrow waist, and two oval brooches with a string of beads between them."""
    profile = [(0, .48), (.2, .5), (.185, .6), (.16, .68), (.185, .76), (.22, .85), (.215, .93), (.15, 1), (.07, 1.03)]
    points, faces = lathe(profile, 14)
    for p in points:
        p.y *= .8 + (.26 * max(0, 1 - abs(p.z - .85) * 8) if p.y < 0 else 0)
    m.add((points, faces), shades(cloth), ['hips', 'spine', 'chest'])
    m.add(tube([(0, -.01, .98), (0, -.02, 1.1)], .07, 8), SKIN[0], 'chest')
    m.add(band(.165, .635, .7, .025), belt, 'hips', scale=(1, .84, 1), gloss=.5)
    if brooches:
        m.both(ball(.036, 8, 5), bone='chest', at=(.115, -.17, .925), rot=(-24, 0, 20), scale=(1, .6, 1.35), **GILT)
        for i in range(-2, 3):
            m.add(ball(.02, 6, 4), 'rune' if i % 2 == 0 else 'white', 'chest', (i * .038, -.238 + .007 * i * i, .845 + .011 * i * i))


def skirt(m, cloth, trim, hem=.3, wide=.3):
    """A pleated skirt from a woman's waist down to `hem`."""
    def pleats(a, t):
        return 1 + .07 * t * cos(8 * a)
    heights = [.66, .56, (.56 + hem) / 2, hem + .05]
    m.add(tube([(0, 0, z) for z in heights], [.17, .225, (.225 + wide) / 2, wide], 16, pleats, flat=.9), shades(cloth), 'hips')
    m.add(tube([(0, 0, hem + .06), (0, 0, hem)], [wide + .005, wide + .02], 16, lambda a, t: pleats(a, 1), flat=.9), trim, 'hips')


def robe(m, cloth, trim=('brass', 'gold'), hem=.04, wide=.36):
    """A long skirt to the ground that hides the legs."""
    m.add(lathe([(.2, .62), (.29, .56), (wide * .92, hem + .24), (wide, hem + .03), (wide - .03, hem), (.1, hem + .1)],
                16),
          shades(cloth), 'hips', scale=(1, .9, 1))
    m.add(band(wide - .015, hem, hem + .06, .03, 16), trim, 'hips', scale=(1, .9, 1), gloss=.6)


def stitched_runes(m, names, height, size, bone='hips', color='rune', apart=.15):
    """A row of runes that lies on the front of the cloth, however it is curved."""
    for i, name in enumerate(names):
        middle = (i - (len(names) - 1) / 2) * apart
        for x0, z0, x1, z1 in RUNES[name]:
            ends = V((middle + x0 * size, -1, height + z0 * size)), V((middle + x1 * size, -1, height + z1 * size))
            inlay(m, [ends[0].lerp(ends[1], part) for part in (0, .05, .5, .95, 1)], .011, color, bone, glow=.7)


def stole(m, color=('ash', 'snow')):
    """A roll of fur behind the neck and over the shoulders. It is open in front, where it would look like a beard."""
    path = curve([(-.25, -.08, .95), (-.25, .04, 1), (-.14, .17, 1.02), (0, .21, 1.02), (.14, .17, 1.02), (.25, .04, 1),
                  (.25, -.08, .95)], 3)
    m.add(tube(path, [.02] + [.085 if i % 2 else .07 for i in range(len(path) - 2)] + [.02], 7), color, 'chest')


def mantle(m, low=('pelt', 'fur'), high=('fur', 'bone'), stout=1.0):
    """Two rings of fur tufts round the shoulders."""
    for radius, count, z, long, color in ((.27, 15, 1.0, .2, low), (.2, 12, 1.05, .19, high)):
        for i in range(count):
            a = 2 * pi * (i + .5 * (count % 2)) / count
            x, y = cos(a) * stout, sin(a) * stout
            m.add(tube([(x * radius * .55, y * radius * .5, z + .03), (x * radius * 1.1, y * radius * .95, z + .015),
                        (x * (radius + long * .62), y * (radius + long * .5) * .92, z - long * .72)],
                       [.055, .085, .012], 6), color, 'chest')


def arms(m, sleeve, skin=SKIN, bracer=('hide', 'leather'), rings=('brass', 'gold'), thick=1.0):
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    along = (wrist - elbow).normalized()
    limb(m, shoulder, elbow, .135 * thick, .105 * thick, sleeve, ['arm', 'fore'], 9, 4, .02)
    limb(m, elbow, wrist, .095 * thick, .085 * thick, skin, 'fore', 9, 4, .012)
    if bracer:
        m.both(tube([elbow + along * .06, elbow + along * .09, wrist - along * .02, wrist],
                    [.1 * thick, .125 * thick, .115 * thick, .1 * thick], 9), bracer, 'fore')
        for at, radius in ((elbow + along * .1, .135), (wrist - along * .05, .126)):
            m.both(tube([at, at + along * .025], radius * thick, 9), rings, 'fore', gloss=.7)
    hand(m, skin, 1.05 * thick)


def hand(m, skin, size=1.0):
    wrist, tip = m.rig.head('hand'), m.rig.tail('hand')
    palm = wrist + (tip - wrist).normalized() * .075 * size
    m.both(ball(.105 * size, 9, 6), skin, 'hand', palm, scale=(.95, 1.1, .95))
    thumb = [(0, -.06, .02), (-.02, -.125, .035), (-.07, -.13, .03)]
    m.both(tube([palm + V(p) * size for p in thumb], [.045 * size, .042 * size, .032 * size], 6), skin, 'hand')


def slim_arms(m, sleeve, bracer=('hide', 'leather')):
    shoulder, elbow, wrist = (m.rig.head(b) for b in ('arm', 'fore', 'hand'))
    along = (wrist - elbow).normalized()
    limb(m, shoulder, elbow, .08, .06, sleeve, ['arm', 'fore'], 8, 3, .008)
    limb(m, elbow, wrist, .058, .048, SKIN, 'fore', 8, 2)
    m.both(tube([elbow + along * .07, wrist - along * .02], [.078, .062], 8), bracer, 'fore')
    m.both(tube([wrist - along * .035, wrist - along * .005], .07, 8), bone='fore', **GILT)
    hand(m, SKIN, .7)


def shoulder_plate(m, color=('iron', 'steel'), trim=('brass', 'gold'), both=False, size=1.0):
    place = dict(bone='arm' if both else 'arm.L', at=m.rig.head('arm') + V((.035, 0, .04)), rot=(0, 38, 0),
                 scale=size)
    put = m.both if both else m.add
    put(lathe([(.205, -.03), (.215, 0), (.19, .07), (.12, .13), (.045, .155), (.03, .2), (0, .21)], 12), color,
        gloss=.7, **place)
    put(lathe([(.2, -.035), (.23, -.03), (.23, 0), (.2, .01)], 12), trim, gloss=.8, **place)


def face_of(m, brows='rust', skin=SKIN, eyes='ink', stern=1.0, nose=1.0):
    m.add(ball(.245, 14, 9), skin, 'head', HEAD, scale=(1, .95, 1.02))
    m.add(ball(.056 * nose, 9, 6), skin[0], 'head', on_head(0, -.25 - .022 * nose, -.035), scale=(1.1, 1, 1))
    m.both(ball(.07, 8, 6), skin, 'head', on_head(.125, -.185, -.035), scale=(1, .7, .8))
    m.both(ball(.036, 8, 6), 'white', 'head', on_head(.092, -.216, .04), scale=(1.25, .6, 1.15))
    m.both(ball(.022, 7, 5), eyes, 'head', on_head(.086, -.237, .04), scale=(1, .6, 1.2))
    m.both(tube([(.03, 0, -.012 * stern), (.085, -.01, .004), (.15, .045, -.004)], [.018, .022, .01], 6), brows, 'head',
           on_head(0, -.24, .075))


def mouth(m, color='hide', smile=1.0, wide=.06, thick=.012, height=-.125):
    """A line on the face; a negative smile turns its corners down."""
    inlay(m, [on_head(x * wide, -1, height + .02 * smile * x * x) for x in (-1, -.5, 0, .5, 1)], thick, color, 'head')


def womans_face(m, brows, eyes, lips='c8506a', stern=0.0, smile=1.0, skin='skin'):
    """A pointed chin, large eyes with lashes, a small nose and a mouth."""
    def blush(p):
        return mix(light(skin, .12), 'f08a80', .55 - (p - V((.15 if p.x > 0 else -.15, -.18, -.08))).length * 6)
    skull = [(0, -.245), (.07, -.232), (.14, -.19), (.2, -.12), (.232, -.05), (.243, .03), (.232, .11), (.19, .18), (.11, .23), (0, .25)]
    m.add(lathe(skull, 18, .5), blush, 'head', HEAD, scale=(1, .95, 1), glow=.08)
    mouth(m, lips, smile, wide=.052, thick=.014, height=-.13)
    inlay(m, [on_head(x, -1, z) for x, z in ((.045, .088 - .02 * stern), (.085, .104), (.125, .106 + .008 * stern), (.16, .088 + .016 * stern))],
          .011, brows, 'head', both=True)
    m.add(ball(.02, 7, 5), mix(skin, 'tan', .35), 'head', on_head(0, -.222, -.058), scale=(1, 1, 1.1), glow=.08)
    facing = dict(bone='head', rot=(0, 0, 22))
    m.both(ball(.05, 10, 6), 'white', at=on_head(.096, -.2, .008), scale=(1.08, .4, .95), glow=.15, **facing)
    m.both(ball(.034, 9, 5), (light(eyes, .25), dark(eyes, .3)), at=on_head(.092, -.214, .008), scale=(1, .4, 1.2), **facing)
    m.both(ball(.018, 7, 4), 'ink', at=on_head(.093, -.223, .01), scale=(1, .4, 1.2), **facing)
    m.add(ball(.009, 5, 3), 'white', 'head', on_head(-.104, -.228, .026), glow=.6)
    m.add(ball(.009, 5, 3), 'white', 'head', on_head(.082, -.235, .026), glow=.6)
    lash = [(.042, -.226, .018 - .006 * stern), (.07, -.226, .048 - .008 * stern), (.115, -.21, .053), (.15, -.188, .034), (.178, -.176, .05)]
    m.both(tube(lash, [.004, .01, .013, .012, 0], 5), 'ink', 'head', HEAD)


def parted_hair(m, color, long=.5, braids=False):
    """Parted in the middle, with locks or braids in front of the shoulders."""
    m.add(ball(.268, 12, 7), color, 'head', on_head(0, .06, .045), scale=(1, .95, 1))
    fringe = curve([(0, -.13, .245), (.09, -.185, .195), (.19, -.14, .115), (.245, -.06, -.02), (.24, -.03, -.14)], 2)
    m.both(tube(fringe, taper(fringe, .04, .066, .06, .04), 7), color, 'head', HEAD)
    if long:
        fall = curve([on_head(0, .12, .1), on_head(0, .2, -.1), on_head(0, .27, -long * .7), on_head(0, .3, -long)], 3)
        m.add(tube(fall, taper(fall, .14, .26, .24, .06), 10, flat=.55), color, 'head')
    lock = curve([(.23, -.03, -.08), (.235, -.09, -.22), (.21, -.17, -.36), (.2, -.2, -.54)], 4 if braids else 2)
    if braids:
        m.both(tube(lock, [.052 if i % 2 else .036 for i in range(len(lock) - 1)] + [.005], 7), color, 'head', HEAD)
        m.both(ball(.042, 7, 4), bone='head', at=HEAD + lock[-3], **GILT)
    else:
        m.both(tube(lock, taper(lock, .05, .06, .045, 0), 7), color, 'head', HEAD)


def beard(m, color=('rust', 'ginger'), long=1.0, braids=True, moustache=True):
    """One big wedge, a moustache and two braids with gold rings. It swings on a joint of its own, except below a bare head."""
    loose = 'head'
    if 'chest' in m.rig.bones:
        m.rig.bones['beard'] = (on_head(0, -.17, -.13), on_head(0, -.22, -.13 - .42 * long), 'head')
        loose = ['head', 'beard']
    for x, z, tall, r, y in ((0, -.16, .4, .115, -.19), (.1, -.15, .33, .1, -.165), (-.1, -.15, .33, .1, -.165),
                             (.19, -.1, .26, .08, -.07), (-.19, -.1, .26, .08, -.07)):
        lock = curve([on_head(x * .9, y + .06, z + .1), on_head(x * 1.05, y - .03, z - .02),
                      on_head(x * .9, y - .045, z - tall * .5 * long), on_head(x * .45, y, z - tall * long)], 3)
        m.add(tube(lock, taper(lock, r * .4, r, r * .9, 0), 8), color, loose)
    if moustache:
        lip = curve([(0, -.01, -.01), (.07, -.02, -.035), (.15, .04, -.09), (.19, .07, -.17)], 2)
        m.both(tube(lip, [.034, .046, .05, .044, .034, .022, .004], 7), (color[1], light(color[1], .25)), 'head',
               on_head(0, -.262, -.095))
    if braids:
        braid = curve([(.19, -.1, -.1), (.22, -.19, -.22), (.18, -.25, -.36), (.16, -.24, -.48)], 3)
        m.both(tube(braid, [.05, .045, .055, .042, .052, .04, .048, .036, .04, .01], 7), color, loose, HEAD)
        m.both(lathe([(.04, -.015), (.052, 0), (.04, .015)], 8), 'gold', loose, on_head(.165, -.245, -.44), gloss=.8)


def hair(m, color, long=.25, fringe=True):
    """Falls down the neck; with a fringe it also frames the face."""
    for turn in (-76, -38, 0, 38, 76):
        out = V((sin(radians(turn)), cos(radians(turn)), 0))
        low = long * (1.15 - abs(turn) / 220)
        lock = curve([HEAD + out * far + V((0, 0, z)) for far, z in ((.14, .13), (.205, 0), (.225, -low * .55), (.28, -low))], 2)
        m.add(tube(lock, taper(lock, .07, .1, .085, 0), 6), color, 'head')
    if fringe:
        m.add(ball(.27, 12, 7), color, 'head', on_head(0, .055, .05), scale=(1, .95, 1))
        side = curve([(.13, -.2, .17), (.235, -.12, .05), (.25, -.08, -.12), (.22, -.1, -.26)], 2)
        m.both(tube(side, taper(side, .05, .075, .02), 7), color, 'head', HEAD)


def plait(m, path, color, thick=.06):
    """A braid that swings with the cape; knotted every hand's breadth."""
    path = curve(path, 4)
    last = len(path) - 1
    radii = [thick * (1 - .35 * i / last) * (1 if i % 2 else .74) for i in range(last)] + [.005]
    m.add(tube(path, radii, 7), color, ['head', 'cape', 'cape2'])
    m.add(ball(thick * .8, 8, 5), 'gold', 'cape2', path[-3], gloss=.8)


def helmet(m, metal=('iron', 'steel'), trim=('brass', 'gold'), nose=True):
    m.add(lathe([(.262, .07), (.272, .12), (.255, .2), (.2, .28), (.11, .335), (.035, .355), (.03, .4), (0, .42)], 14),
          metal, 'head', HEAD, scale=(1, 1, .97), gloss=.75)
    m.add(lathe([(.255, .085), (.285, .09), (.288, .14), (.262, .15)], 14), trim, 'head', HEAD, gloss=.8)
    ridge = curve([(0, -.283, .1), (0, -.25, .235), (0, -.12, .335), (0, .05, .345), (0, .2, .26), (0, .28, .1)], 2)
    m.add(tube(ridge, .024, 6), trim, 'head', HEAD, gloss=.8)
    if nose:
        m.add(slab([(-.03, .1), (.03, .1), (.036, .03), (0, 0), (-.036, .03)], .03, .008), trim, 'head',
              on_head(0, -.29, 0), (-4, 0, 0), gloss=.8)


def hood(m, color, point=((0, .2, .34), (0, .42, .3)), wide=.3, trim=None):
    """A cloth hood round the face, drawn out into a point behind."""
    path = curve([on_head(0, -.1, 0), on_head(0, .02, .06), *(on_head(*p) for p in point)], 4)
    m.add(tube(path, taper(path, wide * .98, wide, wide * .72, 0), 14), shades(color), 'head')
    rim = curve([(-.22, -.2, -.2), (-.285, -.19, .05), (-.17, -.2, .26), (0, -.2, .31), (.17, -.2, .26),
                 (.285, -.19, .05), (.22, -.2, -.2)], 3)
    m.add(tube(rim, .045, 7), trim or color, 'head', HEAD)


def open_hood(m, color, trim, point=((0, .26, .3), (0, .46, .2))):
    """A hood that sits far back, so that face and hair catch the light."""
    path = curve([on_head(0, -.03, .02), on_head(0, .1, .06), *(on_head(*p) for p in point)], 4)
    m.add(tube(path, taper(path, .31, .31, .21, 0), 14), shades(color), 'head')
    rim = curve([(-.2, -.04, -.24), (-.31, -.05, 0), (-.21, -.1, .25), (0, -.15, .33), (.21, -.1, .25), (.31, -.05, 0),
                 (.2, -.04, -.24)], 3)
    m.add(tube(rim, .034, 6), trim, 'head', HEAD)


def pelt_hood(m, color, ears, snout=.2, eyes='gold'):
    """A beast's head worn as a hood, its snout over the brow. ears: (x, z, size, sharpness)."""
    m.add(ball(.31, 14, 9), color, 'head', on_head(0, .06, .1), scale=(1, 1, .95))
    m.add(tube([on_head(0, -.08, .27), on_head(0, -.28, .3), on_head(0, -.28 - snout, .28)], [.21, .165, .1], 10,
               flat=.65),
          color, 'head')
    m.add(ball(.05, 8, 5), 'ink', 'head', on_head(0, -.32 - snout, .32), scale=(1.3, .8, .9))
    m.both(ball(.038, 7, 5), eyes, 'head', on_head(.125, -.24, .4), scale=(1.2, .8, .7), glow=.3)
    for x in (.06, .13):
        m.both(spike((0, 0, 0), (0, -.01, -.075), .025), 'bone', 'head', on_head(x, -.25 - snout + x * 1.2, .225))
    x, z, size, sharp = ears
    ear = [(-.1, 0), (.1, 0), (.07, .13), (0, .2 * sharp), (-.07, .13)]
    m.both(slab([(a * size, b * size) for a, b in ear], .09, .03), color, 'head', on_head(x, .04, z), (8, 24, 0))
    m.both(slab([(a * size * .55, b * size * .6 + .02) for a, b in ear], .03, .01), ('tan', 'skin'), 'head',
           on_head(x, -.015, z), (8, 24, 0))
