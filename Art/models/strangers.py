"""Those who belong to nobody: the running treasure chest, the egg, the tamer and the straw dummy."""
from pickups import coffer
from kit import *


def chest_on_legs():
    """A lid, two legs, and a bag of tricks."""
    bones = {'root': ((0, 0, 0), (0, 0, .15), None), 'body': ((0, 0, .32), (0, 0, .8), 'root'),
             'b1': ((0, .34, .82), (0, .34, 1.3), 'body')}
    for side, s in (('.L', 1), ('.R', -1)):
        bones['thigh' + side] = ((s * .26, 0, .36), (s * .28, -.02, .18), 'body')
        bones['foot' + side] = ((s * .28, -.02, .18), (s * .28, -.1, .02), 'thigh' + side)

    def scamper(swing, gape):
        def pose(t):
            s, c = sin(2 * pi * t), cos(2 * pi * t)
            return {'thigh.L': (-swing * s, 0, 0), 'thigh.R': (swing * s, 0, 0), 'foot.L': (swing * max(0, c), 0, 0),
                    'foot.R': (swing * max(0, -c), 0, 0),
                    'at:body': (0, 0, .06 * abs(c)), 'body': (6, 7 * s, 0), 'b1': (-gape * abs(s), 0, 0)}
        return pose

    def breathe(t):
        return {'b1': (-5 - 5 * sin(2 * pi * t), 0, 0), 'body': (0, 2 * sin(2 * pi * t), 0)}

    def shrink(size, height, turn=0.0):
        return {'size:root': (size, size, size), 'at:root': (0, 0, height), 'root': (0, 0, turn)}
    clip, keyed = clips.Clip, clips.keyed
    return Rig(bones, {
        'Idle': clip(1.2, breathe), 'Walk': clip(.5, scamper(30, 10)), 'Run': clip(.34, scamper(52, 24)),
        'Spawn': clip(1, keyed((0, shrink(.01, 2.5)), (.45, shrink(1, 0)), (.55, {'size:body': (1.2, 1.2, .7)}),
                               (.7, {'b1': (-80, 0, 0)}), (1, breathe(0)))),
        'Teleporting': clip(.6, lambda t: {'body': (0, 9 * sin(8 * pi * t), 0),
                                           'b1': (-30 - 20 * sin(4 * pi * t), 0, 0),
                                           'at:body': (0, 0, .1 * abs(sin(4 * pi * t)))}),
        'Despawn': clip(.7, keyed((0, breathe(0)), (.3, {'size:body': (1.2, 1.2, .7)}), (1, shrink(.01, 2.2, 540)))),
        'Hit': clip(.3, keyed((0, breathe(0)), (.3, {'size:body': (1.15, 1.15, .75), 'b1': (-50, 0, 0)}),
                              (1, breathe(0)))),
        'Dead': clip(.9, keyed((0, breathe(0)), (.3, {'at:body': (0, 0, .4), 'b1': (-120, 0, 0)}),
                               (.7, {'at:body': (0, 0, -.3), 'b1': (-130, 0, 0), **clips.pair('thigh', 0, 80)}),
                               (1, {'at:body': (0, 0, -.3), 'b1': (-125, 0, 0), **clips.pair('thigh', 0, 80)})))})


@model(chest_on_legs)
def treasure_box(m):
    """A chest with teeth that runs away from whoever wants its gold."""
    coffer(m, ('wine', 'chili'), GOLD, 'flame', bone='body', lift=.32)
    for i in range(7):
        x = -.42 + i * .14
        m.add(spike((x, -.33, .8), (x, -.37, .94), .045, 4), 'bone', 'body')
        m.add(spike((x + .07, -.36, .87), (x + .07, -.39, .75), .04, 4), 'bone', 'b1')
    m.both(ball(.1, 10, 6), ('orange', 'flame'), 'b1', (.24, -.3, 1.12), scale=(1, .7, 1.1), glow=.9)
    m.both(ball(.04, 7, 5), 'ink', 'b1', (.23, -.37, 1.12), scale=(.8, .6, 1.5))
    m.add(tube(curve([(0, -.2, .84), (.05, -.45, .86), (.08, -.6, .72), (.06, -.64, .56)], 3),
               [.07, .09, .09, .09, .08, .08, .07, .06, .05, .02], 7), ('wine', 'lava'), 'body')
    m.both(tube([(.26, 0, .4), (.28, -.02, .18)], [.1, .07], 7), ('hide', 'leather'), 'thigh')
    m.both(tube([(.28, .06, .05), (.28, -.06, .07), (.28, -.2, .05)], [.05, .1, .06], 8, flat=.75), GOLD, 'foot',
           gloss=.7)


def rocking():
    rig = chain((0, 0, 0), (0, 0, 1))

    def shake(t, much):
        return {'b1': (much * .5 * sin(6 * pi * t), much * sin(4 * pi * t), 0)}
    rig.clips = {'Idle': clips.Clip(2, lambda t: shake(t, 2 if t > .6 else 0)),
                 'Hit': clips.Clip(.3, lambda t: shake(t, 9 * (1 - t))),
                 'Cracking': clips.Clip(.5, lambda t: {**shake(t, 8), **clips.swelled('b1', .06 * sin(8 * pi * t))}),
                 'Dead': clips.Clip(.25, clips.keyed((0, {}), (.6, clips.swelled('b1', .3)),
                                                     (1, {'size:b1': (.01, .01, .01)})))}
    return rig


@model(rocking)
def egg(m):
    """Something is in it, and nobody knows what. Its cracks glow."""
    profile = [(0, .12), (.2, .14), (.36, .3), (.42, .55), (.38, .85), (.27, 1.12), (.13, 1.29), (0, 1.34)]
    m.add(lathe(profile, 18), lambda p: mix('crimson', 'f0784a', (p.z - .1) * .9), 'b1', gloss=.5)
    for i in range(15):
        a, z = i * 2.4, .3 + .058 * i
        r = .42 - max(0, z - .55) ** 1.6 * .42 - max(0, .5 - z) * .25
        m.add(ball(.05 + .025 * (i % 3), 7, 4), ('wine', 'crimson'), 'b1', (cos(a) * r, sin(a) * r, z),
              scale=(.8, .8, 1))
    for a0, z0 in ((-1.9, .62), (-.9, .8), (.7, .55), (2.2, .7)):
        path = [(cos(a0 + k * .13) * (.435 - max(0, z0 + d - .55) * .2),
                 sin(a0 + k * .13) * (.435 - max(0, z0 + d - .55) * .2), z0 + d)
                for k, d in enumerate((0, .12, .04, .2, .13))]
        m.add(tube(path, .02, 4), 'flame', 'b1', glow=1)
    for i in range(11):                                                 # a nest of black stone
        a = 2 * pi * i / 11
        m.add(tube([(cos(a) * .3, sin(a) * .3, 0), (cos(a) * .48, sin(a) * .48, .1),
                    (cos(a + .5) * .56, sin(a + .5) * .56, .26)], [.08, .075, 0], 5),
              ('ink', 'basalt'), 'root')


def caster(hip):
    """A staff that calls: ATK_1 summons, ATK_2 casts."""
    call = {'arm.R': (-165, 0, 0), 'fore.R': (-10, 0, 0), 'prop.R': (90, 0, 0), 'arm.L': (-140, 20, 0),
            'fore.L': (-20, 0, 0), 'chest': (-12, 0, 0), 'head': (-14, 0, 0),
            'at:hips': (0, 0, .06)}
    cast = {'arm.R': (-84, 10, 0), 'fore.R': (0, 0, 0), 'prop.R': (0, 0, 0), 'chest': (16, 0, 22), 'spine': (8, 0, 0),
            'head': (-8, 0, -20), 'arm.L': (24, 20, 0),
            'at:hips': (0, -.08, 0)}
    keyed, stand = clips.keyed, clips.STAND
    summon = clips.Clip(1, keyed((0, stand), (.3, call), (.7, clips.plus(call, {'at:hips': (0, 0, .05)})), (1, stand)))
    return {**clips.floater(hip), 'Summon': summon,
            'Attack': clips.Clip(.8, keyed((0, stand), (.3, clips.WIND_UP), (.5, cast), (.75, cast), (1, stand)))}


@model(lambda: humanoid(leg=.5, hip=.13, torso=.68, shoulder=.33, arm=.56, head=.5, motion=caster))
def hot_of_tamer(m):
    """The tamer of hounds: a robe of pepper skins, a horned mask, a staff with a caged fire."""
    m.add(lathe([(.5, .04), (.52, .1), (.36, .5), (.27, .82), (.33, 1.05), (.25, 1.2), (.1, 1.26)], 16, .5),
          lambda p: mix('wine', 'd8301c', (p.z - .1) * .9), ['hips', 'spine', 'chest'], scale=(1, .85, 1), gloss=.2)
    m.add(band(.5, .05, .13, .03, 16), GOLD, 'hips', scale=(1, .85, 1), gloss=.7)
    m.add(band(.27, .74, .86, .05, 14), 'ink', 'spine', scale=(1, .85, 1))
    for i in range(5):
        a = -pi / 2 + (i - 2) * .55
        m.add(tube([(cos(a) * .33, sin(a) * .28, .76), (cos(a) * .36, sin(a) * .31, .62),
                    (cos(a) * .38, sin(a) * .33, .46)], [.03, .05, 0], 6),
              ('chili', 'flame') if i % 2 else ('stalk', 'leaf'), 'hips', gloss=.5)
    H = V((0, -.03, 1.44))
    m.add(ball(.26, 12, 8), 'ink', 'head', H)
    m.add(slab([(-.2, .1), (0, .18), (.2, .1), (.17, -.12), (.06, -.28), (-.06, -.28), (-.17, -.12)], .1, .03),
          ('fur', 'bone'), 'head', H + V((0, -.28, 0)))
    m.both(slab([(-.06, -.02), (-.04, .035), (.06, .07), (.06, .0)], .06, .008), ('orange', 'flame'), 'head',
           H + V((.09, -.325, .03)), glow=1)
    for x in (-.06, 0, .06):
        m.add(box(.022, .05, .1, 0), 'ink', 'head', H + V((x, -.322, -.17)))
    horn = curve([(.16, 0, .1), (.34, .04, .22), (.4, 0, .46), (.3, -.06, .62)], 3)
    m.both(tube(horn, taper(horn, .08, .07, .05, 0), 8), lambda p: mix('ink', 'lava', (p.z - .25) * 2.6), 'head', H,
           glow=lambda p: (p.z - .4) * 3)
    cowl = curve([H + V((0, 0, -.1)), H + V((0, .08, .08)), H + V((0, .2, .3)), H + V((0, .42, .3))], 3)
    m.add(tube(cowl, taper(cowl, .3, .31, .2, 0), 12), ('wine', 'crimson'), 'head')
    calyx(m, 1.1, .34, 9, 'chest', -1, .14)
    claws(m, ('wine', 'crimson'), .95, .85, legs=False, cuff='gold')
    grip = m.rig.head('prop.R')
    m.add(tube([grip + V((0, .8, 0)), grip + V((0, -.8, 0))], .034, 7), ('hide', 'wood'), 'prop.R')
    for a in (0, 1.57, 3.14, 4.71):
        rib = curve([grip + V((0, -.76, 0)), grip + V((cos(a) * .17, -.92, sin(a) * .17)),
                     grip + V((cos(a) * .13, -1.12, sin(a) * .13)), grip + V((0, -1.2, 0))], 2)
        m.add(tube(rib, .022, 5), GOLD, 'prop.R', gloss=.8)
    m.add(ball(.11, 9, 6), ('lava', 'flame'), 'prop.R', grip + V((0, -.98, 0)), glow=1)


def wobbling():
    rig = chain((0, 0, 0), (0, 0, 1.6))
    rig.clips = {'Idle': clips.Clip(2, lambda t: {'b1': (0, sin(2 * pi * t), 0)}),
                 'Hit': clips.Clip(.6, lambda t: {'b1': (-26 * sin(5 * pi * t) * (1 - t) ** 2,
                                                         6 * sin(4 * pi * t) * (1 - t), 0)}),
                 'Dead': clips.Clip(.6, clips.keyed((0, {}), (.8, {'b1': (-88, 0, 0), 'at:b1': (0, 0, .2)}),
                                                    (1, {'b1': (-84, 0, 0), 'at:b1': (0, 0, .2)})))}
    return rig


@model(wobbling)
def dummy(m):
    """Straw on a post, with a painted target."""
    straw = ('brass', 'f0cf7a')
    m.add(lathe([(.4, 0), (.38, .1), (.14, .16), (0, .18)], 8), ('basalt', 'slate'), 'root')
    m.add(tube([(0, 0, .1), (0, 0, 1.7)], .06, 7), ('hide', 'wood'), 'b1')
    m.add(tube([(-.62, 0, 1.12), (.62, 0, 1.12)], .05, 7), ('hide', 'wood'), 'b1')
    m.add(lathe([(.0, .48), (.26, .5), (.32, .8), (.34, 1.1), (.2, 1.28), (0, 1.32)], 10), straw, 'b1')
    m.both(tube([(.3, 0, 1.12), (.58, 0, 1.12)], [.12, .14], 8), straw, 'b1')
    m.add(ball(.23, 10, 7), straw, 'b1', (0, 0, 1.5))
    for z, r in ((.62, .3), (1.2, .27)):
        m.add(band(r, z, z + .05, .03, 10), 'leather', 'b1')
    for r, y, color in ((.2, -.33, 'white'), (.14, -.345, 'navy'), (.07, -.36, 'gold')):
        m.add(lathe([(0, -.015), (r, -.015), (r, .015), (0, .015)], 14), color, 'b1', (0, y, .92), (90, 0, 0))
    m.both(box(.1, .03, .03, 0), 'ink', 'b1', (.08, -.225, 1.54), (0, 45, 0))
    m.both(box(.1, .03, .03, 0), 'ink', 'b1', (.08, -.225, 1.54), (0, -45, 0))
