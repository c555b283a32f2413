"""Small square flags for the ranking. Each is a line: stripes across (h) or upright (v) with colours and widths, then shapes."""
from colors import hexa
from svg import circle, path, polygon, rect, render, star

SIZE = 64
# stripes 'color*width'; then what lies on them: shape, colour, x, y, size
FLAGS = dict(
    ae='h 00732f ffffff 000000|bar ff0000', ar='h 74acdf ffffff 74acdf|disc f6b40e 32 32 7',
    at='h ed2939 ffffff ed2939',
    au='h 012169|union 0|star ffffff 46 44 9|star ffffff 16 48 7', bd='h 006a4e|disc f42a41 30 32 15',
    be='v 000000 fdda24 ef3340',
    bg='h ffffff 00966e d62612', br='h 009c3b|rhomb ffdf00 32 32 28|disc 002776 32 32 12', by='h ce1720*2 007c30',
    ca='v d80621 ffffff*2 d80621|star d80621 32 32 13', ch='h da291c|plus ffffff 32 32 20',
    cl='h ffffff d52b1e|box 0039a6 0 0 32|star ffffff 16 16 9',
    cn='h ee1c25|star ffff00 20 22 13|star ffff00 40 14 5|star ffff00 44 28 5', co='h ffcd00*2 003087 c8102e',
    cz='h ffffff d7141a|wedge 11457e',
    de='h 000000 dd0000 ffce00', dk='h c8102e|cross ffffff 12', ee='h 0072ce 000000 ffffff',
    eg='h ce1126 ffffff 000000|disc c09300 32 32 6',
    es='h aa151b f1bf00*2 aa151b', fi='h ffffff|cross 003580 14', fr='v 0055a4 ffffff ef4135', gb='union 1',
    gr='h 0d5eaf ffffff 0d5eaf ffffff 0d5eaf ffffff 0d5eaf|box 0d5eaf 0 0 37|plus ffffff 18 18 18',
    hk='h de2910|star ffffff 32 32 17', hu='h cd2a3e ffffff 436f4d', id='h ce1126 ffffff', ie='v 169b62 ffffff ff883e',
    il='h ffffff*2 0038b8 ffffff*5 0038b8 ffffff*2|star 0038b8 32 32 11',
    **{'in': 'h ff9933 ffffff 138808|ring 000080 32 32 8'}, it='v 009246 ffffff ce2b37',
    jp='h ffffff|disc bc002d 32 32 17', ke='h 000000*3 ffffff bb0000*3 ffffff 006600*3|disc bb0000 32 32 9',
    kh='h 032ea1 e00025*2 032ea1|box ffffff 23 24 18', kr='h ffffff|disc cd2e3a 32 32 15|half 0047a0 32 32 15',
    kz='h 00afca|disc fec50c 32 30 13', la='h ce1126 002868*2 ce1126|disc ffffff 32 32 12',
    lt='h fdb913 006a44 c1272d', lv='h 9e3039*2 ffffff 9e3039*2', ma='h c1272d|star 006233 32 32 15',
    mm='h fecb00 34b233 ea2839|star ffffff 32 34 19', mx='v 006847 ffffff ce1126|disc 8a5a2a 32 32 7',
    my='h cc0001 ffffff cc0001 ffffff cc0001 ffffff cc0001 ffffff|box 010066 0 0 36|moon ffcc00 15 18 10|star ffcc00 25 18 7', ng='v 008751 ffffff 008751', nl='h ae1c28 ffffff 21468b',
    no='h ba0c2f|cross ffffff 16|cross 00205b 8', nz='h 012169|union 0|star cc142b 46 26 6|star cc142b 46 48 7',
    pe='v d91023 ffffff d91023', ph='h 0038a8 ce1126|wedge ffffff|star fcd116 11 32 8',
    pk='v ffffff 01411c*3|moon ffffff 38 32 14|star ffffff 46 25 6', pl='h ffffff dc143c',
    pt='v 006600*2 ff0000*3|disc ffcc00 26 32 10', ro='v 002b7f fcd116 ce1126', rs='h c6363c 0c4076 ffffff',
    ru='h ffffff 0039a6 d52b1e', sa='h 006c35|bar2 ffffff', se='h 006aa7|cross fecc00 12',
    sg='h ed2939 ffffff|moon ffffff 16 16 11', sk='h ffffff 0b4ea2 ee1c25|disc ffffff 20 34 11|plus ee1c25 20 34 12',
    th='h a51931 f4f5f8 2d2a4a*2 f4f5f8 a51931', tr='h e30a17|moon ffffff 26 32 16|star ffffff 44 32 7',
    tw='h fe0000|box 000095 0 0 34|disc ffffff 17 17 9', ua='h 005bbb ffd500',
    us='h b22234 ffffff b22234 ffffff b22234 ffffff b22234|box 3c3b6e 0 0 37|star ffffff 10 10 6|star ffffff 27 10 6|star ffffff 18 19 6|star ffffff 10 28 6|star ffffff 27 28 6',
    vn='h da251d|star ffff00 32 32 18', za='h de3831 002395|side 007a4d ffffff',
    default='h 565068|disc 8b8499 32 32 17|ring 3b3547 32 32 9')


def build():
    return {'SpriteSheet_NationFlag_Square_' + code: lambda look=look: flag(look) for code, look in FLAGS.items()}


def flag(look):
    cloth = ''.join(part(*words.split()) for words in look.split('|'))
    frame = f'<clipPath id="c"><rect x="4" y="4" width="{SIZE}" height="{SIZE}" rx="9"/></clipPath>'
    return render(72, 72,
                  rect(1, 1, 70, 70, 12) + f'<g clip-path="url(#c)"><g transform="translate(4 4)">{cloth}</g></g>',
                  frame)


def part(kind, *words):
    if kind in 'hv':
        return stripes(kind, words)
    if kind == 'union':
        return union(SIZE if words[0] == '1' else SIZE / 2)
    color, *numbers = words
    return SHAPES[kind](color, *map(float, numbers[:3])) if kind != 'side' else side(color, words[1])


def stripes(way, words):
    colors = [(w.split('*') + ['1'])[:2] for w in words]
    step, at, out = SIZE / sum(int(n) for _, n in colors), 0, ''
    for color, count in colors:
        wide = step * int(count) + .4
        out += rect(at, 0, wide, SIZE, fill=color) if way == 'v' else rect(0, at, SIZE, wide, fill=color)
        at += step * int(count)
    return out


def cross(color, wide, *_):
    """Nordic: its upright stands left of the middle."""
    return rect(24 - wide / 2, 0, wide, SIZE, fill=color) + rect(0, 32 - wide / 2, SIZE, wide, fill=color)


def union(size):
    k = size / 64
    lines = [('M0 0L64 64M64 0L0 64', 'ffffff', 13), ('M0 0L64 64M64 0L0 64', 'c8102e', 5),
             ('M32 0V64M0 32H64', 'ffffff', 20), ('M32 0V64M0 32H64', 'c8102e', 11)]
    return (f'<svg x="0" y="0" width="{size}" height="{size}" viewBox="0 0 64 64">' + rect(0, 0, 64, 64, fill='012169')
            + ''.join(path(d, 'none', color, width) for d, color, width in lines) + '</svg>') if k else ''


def side(green, white):
    return path('M0 -6L34 32L0 70M30 32H70', 'none', white, 20) + path('M0 -6L34 32L0 70M30 32H70', 'none', green, 12)


def moon(color, x, y, r):
    tips = f'{x + r * .6} {y - r * .8}', f'{x + r * .6} {y + r * .8}'
    return path(f'M{tips[0]}A{r} {r} 0 1 0 {tips[1]}A{r * .82} {r * .82} 0 1 1 {tips[0]}Z', color)


def half(color, x, y, r):
    """The lower half of a disc of two halves that flow into each other."""
    small = f'{r / 2} {r / 2}'
    return path(f'M{x - r} {y}A{r} {r} 0 0 0 {x + r} {y}A{small} 0 0 0 {x} {y}A{small} 0 0 1 {x - r} {y}Z', color)


def plus(color, x, y, r):
    return (rect(x - r, y - r * .32, 2 * r, r * .64, fill=color)
            + rect(x - r * .32, y - r, r * .64, 2 * r, fill=color))


SHAPES = dict(
    disc=lambda c, x, y, r: circle(x, y, r, c),
    ring=lambda c, x, y, r: circle(x, y, r, 'none', f'stroke="{hexa(c)}" stroke-width="3"'),
    star=lambda c, x, y, r: path(star(5, r, r * .4, x, y), c),
    box=lambda c, x, y, r: rect(x, y, r, r, fill=c),
    rhomb=lambda c, x, y, r: path(polygon([(x - r, y), (x, y - r * .8), (x + r, y), (x, y + r * .8)]), c),
    wedge=lambda c, *_: path('M0 0L30 32L0 64Z', c),
    bar=lambda c, *_: rect(0, 0, 17, SIZE, fill=c),
    bar2=lambda c, *_: rect(14, 40, 36, 4, fill=c) + rect(14, 22, 36, 9, 3, c),
    cross=cross, half=half, moon=moon, plus=plus)
