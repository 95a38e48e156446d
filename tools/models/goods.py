"""Pictures of goods, each drawn from a small model: a single object, as large as possible."""
from drawing import draw, mesh
from shapes import *

ORANGE, PLUM, BRASS, INK = (.92, .52, .2), (.62, .3, .48), (.9, .66, .28), (.2, .22, .26)


def ring(m, x, y, z, r, thick, color, sides=14, flat=False, high=1):
    """A loop of rope or wire, upright or flat."""
    def across(i):
        t = 2 * math.pi * i / sides
        for k in range(4):
            a = math.pi / 2 * k
            reach, off = r + thick / 2 * math.cos(a), thick / 2 * high * math.sin(a)
            yield (x + reach * math.cos(t), y + off, z + reach * math.sin(t)) if flat else (x + reach * math.cos(t), y + reach * math.sin(t), z + off)
    for i in range(sides):
        m.loft([list(across(i)), list(across(i + 1))], shade(color, .92 if i % 2 else 1.05), high=False)


def tubers():
    m = Model("", "", 2)
    for x, z, lean, c, k in ((-.42, .1, 16, PLUM, 1), (.4, .16, -20, ORANGE, .95), (0, -.3, 2, (.9, .74, .46), 1.06)):
        with m.at(x, 0, z, size=k, roll=lean):
            m.turned(0, 0, 0, [(0, 0), (.16, .3), (.5, .62, shade(c, 1.1)), (.86, .58), (1.02, .24)], c, sides=7, wild=.05, low=True)
            for e in (-1, 0, 1):
                m.sheet([(e * .04, .98, 0), (e * .26 - .09, 1.3, .02), (e * .34, 1.62, .04), (e * .26 + .09, 1.3, .02)], shade(LEAF, 1.15 if e else 1.3))
    return m, 12, 14


def tins():
    m = Model("", "", 3)
    for x, y, z, c in ((-.5, 0, .2, TEAL), (.52, 0, .2, ORANGE), (0, .86, .16, RED)):
        m.turned(x, y, z, [(0, .94, METAL), (.08, .9, c), (.7, .9, METAL), (.76, .94), (.8, .94), (.801, .8)], METAL, sides=12, low=True)
        m.box(x - .02, y + .24, z - .47, .4, .28, .03, CREAM)
    m.turned(0, 1.7, .16, [(0, .22), (.05, .22)], (.9, .9, .88), sides=8)
    return m, 16, 24


def cord():
    m = Model("", "", 4)
    for i in range(4):
        ring(m, 0, i * .24, 0, .66 - .03 * (i % 2), .3, (.85, .66, .38), flat=True)
    m.bar((.55, .84, -.3), (.95, .5, -.5), .2, (.85, .66, .38), sides=6)
    m.bar((.95, .5, -.5), (1.0, .1, -.62), .2, (.85, .66, .38), sides=6)
    m.turned(1.0, -.12, -.62, [(0, .34), (.22, .16)], THATCH, sides=6, low=True)
    return m, 18, 34


def rivets():
    m = Model("", "", 5)
    for x, y, z, lean in ((-.62, .1, .2, 18), (.62, .1, .2, -18), (0, 0, -.4, 0)):
        with m.at(x, y, z, roll=lean):
            m.turned(0, 0, 0, [(0, .3, shade(BRASS, .7)), (.06, .4, shade(BRASS, .8)), (.8, .4, shade(BRASS, .66)), (.801, .92, shade(BRASS, .9)), (.94, .94, BRASS), (1.1, .74, shade(BRASS, 1.12)), (1.18, .4)], BRASS, sides=10, low=True)
    return m, 14, 26


def whistle():
    m = Model("", "", 6)
    with m.at(0, 0, 0, roll=-16):
        m.turned(0, .5, -.3, [(0, 1), (.04, 1.06, BRASS), (.56, 1.06, shade(BRASS, 1.1)), (.6, 1, shade(BRASS, .85)), (.605, .5)], shade(BRASS, .9), sides=12, tilt=90, low=True)
        m.turned(0, .5, -.34, [(0, .5), (.04, .5)], shade(BRASS, .7), sides=10, tilt=90, low=True)
        m.box(.78, .7, 0, 1.2, .3, .46, BRASS)
        m.box(.36, .99, 0, .24, .04, .36, INK)
        m.box(1.34, .66, 0, .14, .38, .54, shade(BRASS, .75))
        ring(m, -.62, .62, 0, .17, .09, METAL, sides=9)
        for a, b in (((-.74, .7, 0), (-1.0, .3, 0)), ((-1.0, .3, 0), (-.84, -.2, 0)), ((-.84, -.2, 0), (-.5, -.42, 0))):
            m.bar(a, b, .12, RED)
    return m, 18, 10


def charm():
    m = Model("", "", 7)
    for e in (-1, 1):
        m.bar((e * .16, 1.0, 0), (e * .5, 1.5, 0), .09, BRICK)
        m.bar((e * .5, 1.5, 0), (e * .24, 1.95, 0), .09, BRICK)
        m.turned(e * .44, 1.28, 0, [(0, .1), (.1, .22), (.2, .1)], GOLD, sides=6)
    m.bar((-.24, 1.95, 0), (.24, 1.95, 0), .09, BRICK)
    fan = [(math.sin(math.radians(t)), math.cos(math.radians(t))) for t in range(-75, 76, 25)]  # a shell
    for i, ((ax, ay), (bx, by)) in enumerate(zip(fan, fan[1:])):
        mid = ((ax + bx) * .5, (ay + by) * .5)
        for p, q, c in (((ax, ay), mid, 1.05), (mid, (bx, by), .88)):
            m._add([([(0, 1.08, -.05), (q[0] * .82, 1.08 - q[1] * 1.02, -.16 if q == mid else -.02), (p[0] * .82, 1.08 - p[1] * 1.02, -.16 if p == mid else -.02)],
                     shade((.36, .78, .76), c))])
    m.turned(0, .98, -.12, [(0, .2), (.1, .3), (.22, .14)], CREAM, sides=7)
    for x, c in ((-.4, CREAM), (0, BRICK), (.4, CREAM)):
        m.sheet([(x * .8, .16 + abs(x) * .3, .02), (x - .13, -.18 + abs(x) * .3, .02), (x, -.56 + abs(x) * .4, .02), (x + .13, -.18 + abs(x) * .3, .02)], c)
    return m, 0, 4


def hourglass(frame, sand, size=1):
    m = Model("", "", 8)
    glass = (.74, .93, .95)
    for y in (0, 1.6):
        m.turned(0, y, 0, [(0, 1.1, shade(frame, .6)), (.06, 1.14, frame), (.18, 1.06)], frame, sides=10, low=True)
    m.turned(0, .18, 0, [(0, .78, sand), (.3, .72, glass), (.66, .16, glass), (.76, .16, sand), (1.1, .7, glass), (1.42, .78)], glass, sides=10)
    for t in (40, 140) + ((220, 320) if size > 1 else ()):
        m.bar((.5 * math.cos(math.radians(t)), .1, .5 * math.sin(math.radians(t))), (.5 * math.cos(math.radians(t)), 1.66, .5 * math.sin(math.radians(t))), .11, shade(frame, .7))
    if size > 1:
        m.turned(0, 1.78, 0, [(0, .5), (.1, .56), (.22, .3), (.4, 0)], RED, sides=8)
    return m, 16, 16


# --- Sand that speeds up builders, and water that heals: from a pinch to as much as one can carry
SAND, WATER = (1, .78, .34), (.4, .86, .92)


def heap(m, y, width, high, color=SAND):
    m.turned(0, y, 0, [(0, width), (high * .5, width * .62), (high, 0)], color, sides=9)
    return m


def trowel(m, x, y, z):
    m.bar((x, y, z), (x + .22, y + .5, z), .1, METAL)
    m.bar((x + .2, y + .46, z), (x + .42, y + .96, z), .2, RED, sides=6)


def sand_pinch():
    m = heap(Model("", "", 10), .12, 1.0, .6)
    m.sheet([(-1.0, .1, 0), (-.4, .08, -.62), (.5, .08, -.6), (1.1, .2, 0), (.5, .08, .6), (-.4, .08, .62)], LEAF)
    return m, 14, 26


def sand_pouch():
    m = Model("", "", 11)
    m.turned(0, 0, 0, [(0, 1.0), (.5, 1.3, BRICK), (.95, .9, GOLD), (1.03, .86, BRICK), (1.2, 1.16), (1.21, .96)], BRICK, sides=9, low=True)
    return heap(m, 1.16, .94, .4), 14, 26


def sand_bucket():
    m = Model("", "", 12)
    m.turned(0, 0, 0, [(0, .9, WOOD), (.2, .98, METAL), (.34, 1.04, WOOD), (.9, 1.26, METAL), (1.1, 1.32), (1.11, 1.14)], WOOD, sides=10, low=True)
    trowel(heap(m, 1.06, 1.12, .5), .1, 1.3, -.1)
    return m, 14, 24


def sand_cart():
    m = Model("", "", 13)
    m.box(0, .5, 0, 1.9, .7, 1.2, PLANK, top=1.15)
    m.box(0, 1.14, 0, 2.25, .12, 1.46, BEAM)
    heap(m, 1.24, 1.5, .7)
    trowel(m, .2, 1.6, -.2)
    m.bar((.9, .66, -.3), (1.8, .9, -.3), .14, BEAM)
    m.turned(-.3, .5, -.72, [(0, 1.0, BEAM), (.12, 1.0, WOOD), (.14, .78)], WOOD, sides=10, tilt=-90, low=True)
    m.turned(-.3, .5, -.84, [(0, .3), (.08, .26)], METAL, sides=8, tilt=-90, low=True)
    return m, 16, 18


def water_cup():
    m = Model("", "", 14)
    m.turned(0, 0, 0, [(0, .7, CREAM), (.16, .9, TEAL), (.3, .98, CREAM), (.8, 1.16), (.81, .98, WATER), (.82, .96)], CREAM, sides=10, low=True)
    ring(m, .7, .44, 0, .26, .14, CREAM, sides=9)
    return m, 14, 30


def water_flask():
    m = Model("", "", 15)
    m.turned(0, 0, 0, [(0, .8, WATER), (.2, 1.16), (.7, 1.1, (.75, .95, .97)), (1.1, .4), (1.4, .36, WOOD), (1.42, .3), (1.66, .34)], WATER, sides=10, low=True)
    m.turned(0, 1.2, 0, [(0, .46), (.1, .46)], BRICK, sides=9, low=True)
    return m, 14, 14


def water_barrel():
    m = Model("", "", 16)
    m.turned(0, 0, 0, [(0, 1.1, METAL), (.16, 1.2, WOOD), (.5, 1.34, WOOD), (1.0, 1.34, METAL), (1.16, 1.28, WOOD), (1.5, 1.14), (1.501, .96, WATER), (1.502, .94)], WOOD, sides=10, low=True)
    m.bar((.2, 1.5, -.1), (.5, 2.0, -.1), .09, BEAM)
    return m, 14, 26


# --- Other helpful things
def bellows():
    m = Model("", "", 17)
    for y, c in ((-.1, WOOD), (.62, PLANK)):
        with m.at(0, y, 0, roll=-10 if y < 0 else 12):
            m.loft([[(-.95, h, -.1), (-.6, h, -.62), (.2, h, -.66), (1.0, h, -.16), (1.0, h, .16), (.2, h, .66), (-.6, h, .62), (-.95, h, .1)] for h in (0, .14)], c, low=True)
    m.box(-.18, .04, 0, 1.0, .66, 1.0, BRICK, top=(.92, .96), roll=2)
    m.bar((.9, .36, 0), (1.6, .36, 0), .26, GOLD, end=.5, sides=7)
    m.bar((-.9, .05, 0), (-1.45, .16, 0), .2, BEAM)
    m.bar((-.9, .5, 0), (-1.42, .34 + .3, 0), .2, BEAM)
    return m, 20, 20


def idea():
    m = Model("", "", 18)
    m.turned(0, .5, 0, [(0, .46), (.2, .6), (.6, 1.14), (.95, 1.2), (1.3, .84), (1.46, .3)], (1, .88, .45, 0), sides=10, low=True)
    m.turned(0, 0, 0, [(0, .24, IRON), (.1, .46, METAL), (.24, .5, STEEL), (.36, .46, METAL), (.54, .52)], METAL, sides=9, low=True)
    for t in (-70, -35, 0, 35, 70):
        x, y = math.sin(math.radians(t)), math.cos(math.radians(t))
        m.bar((x * .86, 1.35 + y * .86, 0), (x * 1.12, 1.35 + y * 1.12, 0), .12, (1, .95, .7, 0))
    return m, 10, 6


def windsock():
    m = Model("", "", 19)
    m.bar((-.9, -.2, 0), (-.9, 2.1, 0), .14, BEAM, sides=6)
    for i, (a, b) in enumerate(((0, .5), (.5, 1.0), (1.0, 1.5), (1.5, 1.95))):
        m.bar((-.86 + a, 1.75 - a * .1, 0), (-.86 + b, 1.75 - b * .1 - .04 * i, 0), .84 - a * .24, CREAM if i % 2 else RED, end=.87, sides=9)
    return m, 14, 4


def panpipe():
    m = Model("", "", 20)
    for i in range(7):
        m.turned(-.9 + .3 * i, 1.8 - (1.7 - .17 * i), 0, [(0, .28, shade(THATCH, .9 + .05 * (i % 2))), (1.7 - .17 * i, .28), (1.705 - .17 * i, .16)], (.35, .24, .14), sides=7, low=True)
    for y, w in ((1.34, 2.16), (1.06, 2.16)):
        m.box(0, y, -.02, w, .13, .36, BRICK)
    return m, 12, 16


def gull():
    white, grey = (.96, .97, .97), (.62, .7, .78)
    m = Model("", "", 21)
    m.bar((-.7, .2, 0), (.1, .5, 0), .34, white, end=1.5, sides=7)
    m.bar((.1, .5, 0), (.66, .8, 0), .5, white, end=.74, sides=7)
    m.turned(.74, .66, 0, [(0, .28), (.16, .42), (.36, .24)], white, sides=7)
    m.bar((.9, .84, 0), (1.3, .78, 0), .14, ORANGE, end=.3)
    m.box(.82, .86, -.2, .08, .08, .04, EYE)
    m.sheet([(-.1, .62, .1), (.4, .72, .1), (.1, 1.5, .3), (-.5, 2.0, .4), (-.5, 1.3, .3)], white, grey)
    m.sheet([(-.1, .5, -.22), (.4, .6, -.2), (.0, 1.0, -.9), (-.9, 1.34, -1.3), (-.6, .8, -.8)], grey, white)
    m.sheet([(-.6, .26, 0), (-1.2, .3, -.2), (-1.3, .14, .1), (-1.1, .1, .2)], grey)
    m.box(.02, .04, -.12, .34, .24, .06, CREAM)
    m.box(.02, .12, -.16, .1, .09, .03, RED)
    return m, -14, 8


def paper(m, w, h, color=(.96, .89, .7)):
    """An upright sheet, rolled at both ends."""
    m.box(0, .1, 0, w, h - .2, .04, color)
    for y in (0, h):
        m.bar((-w / 2 - .06, y, -.02), (w / 2 + .06, y, -.02), .24, shade(color, .92), sides=8)
        for e in (-1, 1):
            m.bar((e * (w / 2 + .06), y, -.02), (e * (w / 2 + .18), y, -.02), .15, BEAM, sides=6)


def chart():
    m = Model("", "", 22)
    paper(m, 1.8, 1.5)
    m._add([([(-.7, .4, -.03), (-.8, .9, -.03), (-.3, 1.2, -.03), (-.05, .9, -.03), (-.25, .45, -.03)], (.5, .75, .45)), ([(.2, .3, -.03), (.15, .7, -.03), (.6, .75, -.03), (.7, .4, -.03)], (.5, .75, .45))])
    for a, b in (((.26, .84), (.64, 1.22)), ((.64, .84), (.26, 1.22))):
        m.bar((a[0], a[1], -.05), (b[0], b[1], -.05), .11, RED)
    return m, 14, 10


def letter():
    m = Model("", "", 23)
    with m.at(0, 0, 0, roll=-8):
        m.box(0, 0, 0, 1.9, 1.3, .08, CREAM)
        m._add([([(-.95, 1.3, -.05), (.95, 1.3, -.05), (0, .52, -.07)], shade(CREAM, .86))])
        m.turned(0, .58, -.06, [(0, .5), (.08, .44)], RED, sides=9, tilt=-90, low=True)
    return m, 14, 10


def anchor():
    m = Model("", "", 24)
    m.bar((0, .1, 0), (0, 1.6, 0), .2, STEEL)
    m.bar((-.5, 1.36, 0), (.5, 1.36, 0), .17, METAL)
    ring(m, 0, 1.78, 0, .2, .13, METAL, sides=9)
    for e in (-1, 1):
        m.bar((0, .1, 0), (e * .56, .28, 0), .22, STEEL)
        m.bar((e * .54, .26, 0), (e * .84, .78, 0), .2, STEEL, end=.6)
        m.sheet([(e * .56, .66, -.05), (e * 1.08, .6, -.05), (e * .9, 1.02, -.05)], METAL)
    m.bar((.05, 1.92, -.06), (.5, 2.16, -.06), .16, ROPE, sides=6)
    m.bar((.5, 2.16, -.06), (.84, 1.92, -.06), .16, ROPE, end=1.5, sides=6)
    return m, 14, 6


def hammer(m, x=0, y=0, z=0, k=1):
    with m.at(x, y, z, size=k, roll=-32):
        m.bar((0, -.8, 0), (0, .7, 0), .18, WOOD, sides=6)
        m.box(0, .6, 0, 1.0, .44, .42, METAL)
        m.box(-.5, .56, 0, .14, .52, .5, STEEL)


def contract(*things):
    m = Model("", "", 25)
    paper(m, 1.4, 1.7)
    for i in range(3):
        m.box(-.1 + .05 * i, 1.3 - i * .26, -.03, 1.0 - .1 * i, .08, .02, (.6, .48, .36))
    for thing in things:
        thing(m)
    return m, 14, 8


def banner(x, color):
    def add(m):
        m.bar((x, -.1, -.4), (x, 1.3, -.4), .1, BEAM)
        m.sheet([(x, 1.3, -.42), (x + .74, 1.2, -.42), (x + .5, .98, -.42), (x + .74, .72, -.42), (x, .74, -.42)], color)
    return add


def anvil():
    m = Model("", "", 26)
    m.box(0, 0, 0, 1.1, .24, .8, STEEL, top=.8)
    m.box(0, .24, 0, .5, .3, .5, STEEL)
    m.box(.05, .52, 0, 1.4, .36, .66, METAL)
    m.bar((-.6, .72, 0), (-1.2, .8, 0), .32, METAL, end=.2)
    hammer(m, .35, 1.5, -.1, .8)
    for x, y in ((-.5, 1.2), (-.72, 1.5), (-.28, 1.56)):
        m.turned(x, y, -.1, [(0, 0), (.1, .16), (.2, 0)], (1, .8, .35, 0), sides=4)
    return m, 14, 14


def sacks():
    m = Model("", "", 27)
    for x, z, k, c in ((-.5, .2, 1.5, (.85, .75, .52)), (.55, .25, 1.35, (.75, .64, .44)), (.05, -.5, 1.2, (.92, .82, .6))):
        m.turned(x, 0, z, [(0, .56 * k), (.3 * k, .72 * k), (.62 * k, .3 * k, BRICK), (.68 * k, .28 * k, c), (.86 * k, .48 * k)], c, sides=8)
    return m, 14, 14


def scales():
    m = Model("", "", 66)
    m.turned(0, -.1, 0, [(0, 1.1, WOOD), (.16, 1.0), (.22, .36, BRASS)], WOOD, sides=10, low=True)
    m.bar((0, .1, 0), (0, 1.7, 0), .2, BRASS)
    m.turned(0, 1.62, 0, [(0, .2), (.16, .4), (.32, .14)], GOLD, sides=8)
    m.bar((-.82, 1.72, -.04), (.82, 1.46, -.04), .18, BRASS)
    for x, y in ((-.82, 1.72), (.82, 1.46)):
        for e in (-1, 1):
            m.bar((x, y, -.04), (x + e * .5, y - .8, -.04), .08, ROPE)
        m.turned(x, y - 1.06, -.04, [(0, .5, shade(BRASS, .8)), (.26, 1.2, BRASS), (.27, 1.04, shade(BRASS, .7))], BRASS, sides=10, low=True)
    for i in range(3):
        m.turned(.82 + .04 * (i % 2), .64 + i * .15, -.06, [(0, .62), (.12, .62)], shade(GOLD, 1.08 if i % 2 else .9), sides=9)
    m.turned(-.82, .88, -.06, [(0, .6), (.24, .8, PLUM), (.5, .36)], PLUM, sides=7)
    return m, 10, 14


def bed():
    m = Model("", "", 67)
    for x, high in ((-1.2, 1.3), (1.2, .8)):
        m.box(x, 0, 0, .16, high, 1.36, WOOD)
    m.box(0, .2, 0, 2.4, .2, 1.24, BEAM)
    m.box(0, .4, 0, 2.26, .26, 1.2, CREAM)
    m.box(.36, .44, 0, 1.56, .34, 1.34, TEAL)
    m.box(-.34, .46, 0, .3, .36, 1.36, CREAM)
    m.box(-.82, .64, 0, .56, .3, .98, (.98, .97, .94), top=.74)
    return m, 34, 24


def balm():
    m = Model("", "", 28)
    m.turned(0, 0, 0, [(0, 1.0, BRICK), (.2, 1.2, (.85, .5, .3)), (.34, 1.26, BRICK), (.8, 1.1, CREAM), (.9, 1.2), (1.0, 1.16), (1.001, .96, (.55, .9, .62)), (1.2, .5)], (.55, .9, .62), sides=10, low=True)
    m.sheet([(.1, 1.1, -.1), (.4, 1.5, -.1), (.8, 1.7, -.1), (.5, 1.2, -.1)], LEAF)
    return m, 14, 24


def biscuit():
    m = Model("", "", 29)
    for x, y, z, c in ((.3, .1, .2, (.8, .58, .3)), (-.2, 0, -.1, (.93, .74, .44))):
        with m.at(x, y, z, tilt=-78, roll=6):
            m.turned(0, 0, 0, [(0, 1.5, shade(c, .8)), (.2, 1.56, c), (.26, 1.46)], c, sides=12, low=True)
            for i in range(7):
                r = .42 if i else 0
                m.turned(r * math.cos(i * 1.047), .26, r * math.sin(i * 1.047), [(0, .14), (.01, .12)], (.55, .36, .18), sides=6)
    return m, 10, 0


def pig():
    pink = (.93, .62, .58)
    m = Model("", "", 30)
    m.bar((-.8, .75, .1), (.35, .75, 0), 1.0, pink, end=1.04, sides=8)
    m.turned(.45, .74, 0, [(0, .9), (.4, .7), (.56, .4), (.7, .4)], pink, sides=8, roll=-90, turn=0, low=True)
    m.box(1.18, .6, 0, .06, .3, .32, shade(pink, .8))
    for x in (-.6, .2):
        for z in (-.28, .3):
            m.box(x, -.02, z, .24, .4, .22, shade(pink, .88))
    for z in (-.3, .3):
        m.sheet([(.5, 1.1, z), (.74, 1.42, z * 1.2), (.78, 1.04, z)], shade(pink, .82))
        m.box(.86, .92, z * .98, .1, .1, .06, EYE)
    m.bar((-.84, .95, .1), (-1.1, 1.2, .1), .1, pink)
    return m, 34, 10


def hook():
    m = Model("", "", 31)
    m.bar((-.9, -.3, 0), (.5, 1.5, 0), .17, WOOD, sides=6)
    points = [(.45, 1.44), (.75, 1.84), (1.1, 1.9), (1.26, 1.6), (1.1, 1.3)]
    for (ax, ay), (bx, by) in zip(points, points[1:]):
        m.bar((ax, ay, 0), (bx, by, 0), .18, METAL, sides=6)
    m.bar((1.12, 1.34, 0), (.9, 1.2, 0), .18, METAL, end=0, sides=6)
    m.bar((.3, 1.24, 0), (.48, 1.48, 0), .28, RED, sides=7)
    return m, 10, 6


def bell():
    m = Model("", "", 32)
    m.turned(0, 0, 0, [(0, 1.7, shade(BRASS, .8)), (.14, 1.6, BRASS), (1.1, 1.4, BRASS), (1.5, .9, METAL), (1.62, .4)], BRASS, sides=10, low=True)
    for x, z in ((-.08, -.74), (.66, -.4)):
        m.turned(x, .76, z, [(0, .56, STEEL), (.08, .52, WATER), (.085, .36)], STEEL, sides=8, tilt=-90, turn=-x * 60, low=True)
    ring(m, 0, 1.76, 0, .18, .12, METAL, sides=8)
    return m, 14, 10


def gloves():
    m = Model("", "", 33)
    for x, turn, c in ((-.5, -8, (.82, .52, .26)), (.5, 10, (.92, .62, .32))):
        with m.at(x, 0, .1 * (x > 0), roll=turn):
            m.turned(0, 0, 0, [(0, .66, RED), (.22, .62, c), (.3, .56), (.8, .74), (.95, .68)], c, sides=7, deep=.6, low=True)
            for i in range(3):
                m.bar((-.21 + .21 * i, .88, 0), (-.26 + .26 * i, 1.42 - .07 * abs(i - 1), 0), .2, c, sides=6)
            side = 1 if x < 0 else -1
            m.bar((side * .26, .5, 0), (side * .56, .9, 0), .2, c, sides=6)
    return m, 12, 8


def lute():
    m = Model("", "", 34)
    with m.at(0, 0, 0, roll=-32):
        m.turned(0, 0, 0, [(0, 1.5, WOOD), (.3, 1.36, (.9, .7, .42)), (.34, 1.24)], WOOD, sides=10, tilt=-90, low=True)
        m.turned(0, .1, -.34, [(0, .46, BEAM), (.02, .42)], BEAM, sides=9, tilt=-90, low=True)
        m.bar((0, .5, -.24), (0, 1.9, -.24), .24, BEAM)
        m.box(0, 1.86, -.2, .36, .4, .14, BRICK)
        for x in (-.06, .06):
            m.bar((x, -.5, -.4), (x, 1.9, -.4), .03, CREAM, sides=3)
    return m, 12, 6


def winch():
    m = Model("", "", 35)
    for x in (-.8, .8):
        m.box(x, 0, 0, .2, 1.3, .8, STEEL, top=(1, .5))
    m.box(0, -.12, 0, 2.0, .18, 1.0, RUST)
    m.turned(-.7, .86, 0, [(0, .96, METAL), (.1, .7, ROPE), (.4, .78), (.7, .7), (1.0, .76, METAL), (1.3, .96), (1.4, .9)], METAL, sides=10, roll=-90, low=True)
    m.bar((.8, .86, 0), (1.16, .86, 0), .14, METAL)
    m.bar((1.14, .86, 0), (1.14, 1.5, -.1), .14, METAL)
    m.bar((1.12, 1.48, -.1), (1.5, 1.48, -.1), .2, RED, sides=6)
    m.turned(.1, -.1, -.6, [(0, .5), (.12, .6, (.62, .86, .36)), (.3, .2)], INK, sides=7)
    return m, 18, 12


def concertina():
    m = Model("", "", 36)
    with m.at(0, 0, 0, roll=-90):
        steps = [(0, 1.5, BRASS), (.1, 1.56, RUST), (.42, 1.5, CREAM)]
        for i in range(4):
            steps += [(.54 + .24 * i, 1.14, RED if i % 2 else CREAM), (.66 + .24 * i, 1.44, CREAM if i % 2 else RED)]
        m.turned(0, -1.0, 0, steps + [(1.5, 1.5, RUST), (1.82, 1.56, BRASS), (1.92, 1.5)], RUST, sides=6, low=True)
    return m, 28, 14


def nose():
    return mesh("People/HoundHead"), -38, 6


def seal():
    m = Model("", "", 37)
    for e in (-1, 1):
        m.sheet([(e * .1, .7, .1), (e * .5, .6, .1), (e * .74, -.7, .1), (e * .5, -.5, .1), (e * .24, -.74, .1)], GOLD)
    m.turned(0, .9, 0, [(0, 1.6, shade(RED, .85)), (.16, 1.5, RED), (.22, 1.2)], RED, sides=12, tilt=-90, low=True, wild=.02)
    for a, b in (((0, .4), (0, 1.3)), ((-.25, 1.12), (.25, 1.12)), ((0, .42), (-.36, .66)), ((0, .42), (.36, .66))):
        m.bar((a[0], a[1], -.27), (b[0], b[1], -.27), .13, (1, .62, .5))
    return m, 10, 4


def chest_of(fill):
    """A crate with its contents on top."""
    m = Model("", "", 9)
    m.box(0, 0, 0, 1.9, .9, 1.3, PLANK)
    for y in (.04, .62):
        m.box(0, y, 0, 2.0, .22, 1.4, BEAM)
    for e in (-1, 1):
        m.box(e * .9, 0, -.66, .2, .9, .14, BEAM)
    fill(m)
    return m, 20, 22


def logs(m):
    for x, y, z in ((-.5, 1.05, 0), (0, 1.05, 0), (.5, 1.05, 0), (-.25, 1.45, 0), (.25, 1.45, 0)):
        m.bar((x, y, -.66), (x, y, .6), .46, (.66, .42, .25), sides=8)
        m.bar((x, y, -.68), (x, y, -.66), .36, (.93, .76, .5), sides=8)


def plates(m):
    for i, c in enumerate((PLATE, RUST, METAL, PLATE)):
        m.box(.05 * (i % 2), .9 + i * .2, 0, 1.5 - .1 * i, .15, .95, c, turn=(-6, 5, -3, 9)[i])


def coins(m):
    for x, z, n in ((-.55, .1, 4), (.05, .2, 6), (.58, .05, 3), (-.2, -.32, 3), (.36, -.34, 2)):
        for i in range(n):
            m.turned(x + .03 * (i % 2), .88 + i * .13, z, [(0, .5), (.09, .5)], shade(GOLD, 1.05 if i % 2 else .88), sides=9)


def shell():
    m = Model("", "", 38)
    for i in range(7):
        t = math.radians(-66 + 22 * i)
        tip = (1.3 * math.sin(t), .2 + 1.3 * math.cos(t), .12 * abs(i - 3))
        m.bar((.2 * math.sin(t), .2, 0), tip, .14, ((.95, .6, .5), (.98, .84, .74))[i % 2], end=3.8, sides=6)
    m.box(0, -.14, -.05, .62, .36, .26, (.86, .48, .4), top=.6, low=True)
    return m, 8, 0


def boat_chest():
    m = Model("", "", 39)
    m.box(0, 0, 0, 1.9, .86, 1.2, (.26, .5, .66))
    for a, b in ((0, 40), (40, 90), (90, 140), (140, 180)):  # the lid
        p, q = ((-.6 * math.cos(math.radians(t)), .88 + .5 * math.sin(math.radians(t))) for t in (a, b))
        m._add([([(-.95, p[1], p[0]), (-.95, q[1], q[0]), (.95, q[1], q[0]), (.95, p[1], p[0])], shade((.3, .56, .72), 1.1))])
        for e in (-.62, .62):
            m.bar((e, p[1], p[0]), (e, q[1], q[0]), .2, ROPE)
    for e in (-.62, .62):
        m.box(e, 0, -.62, .2, .88, .1, ROPE)
    for e in (-1, 1):
        m._add([([(e * .95, .88 + .5 * math.sin(math.radians(t)), -.6 * math.cos(math.radians(t))) for t in (0, 40, 90, 140, 180)][::e], (.26, .5, .66))])
    m.turned(0, .78, -.64, [(0, .5, GOLD), (.1, .42)], GOLD, sides=8, tilt=-90, low=True)
    return m, 24, 16


def garland():
    m = Model("", "", 61)
    for i in range(10):  # leaves show between the flowers
        t = 2 * math.pi * i / 10
        a, b = ((r * math.cos(t + d), r * math.sin(t + d), .1) for r, d in ((.6, -.12), (1.2, .12)))
        c, d = ((r * math.cos(t + d), r * math.sin(t + d), .1) for r, d in ((.9, -.34), (.9, .34)))
        m._add([([a, c, b, d], shade(LEAF, 1.2 if i % 2 else .95)), ([a, d, b, c], shade(LEAF, 1.2 if i % 2 else .95))])
    for i in range(10):
        t = 2 * math.pi * (i + .5) / 10
        c = (RED, (.98, .78, .3), (.93, .5, .62), (.96, .93, .84))[(0, 1, 2, 3, 1)[i % 5]]
        with m.at(.86 * math.cos(t), .86 * math.sin(t), -.1, tilt=-90, size=1.15 if i % 2 else .95):
            m.turned(0, 0, 0, [(0, .2, shade(c, .8)), (.1, .52, c), (.16, .3, shade(c, 1.12)), (.12, .2)], c, sides=6, low=True)
            m.turned(0, .12, 0, [(0, .2), (.1, .1)], GOLD if c != (.98, .78, .3) else BRICK, sides=5)
    return m, 0, 0


def incense():
    m = Model("", "", 62)
    m.turned(0, 0, 0, [(0, .7, shade(BRASS, .7)), (.1, .5), (.22, .5, shade(BRASS, .85)), (.5, 1.3, BRASS), (.74, 1.46, shade(BRASS, 1.12)), (.82, 1.36, INK), (.78, 1.1)], BRASS, sides=12, low=True)
    for x, z, h in ((-.3, .1, .7), (.04, -.1, .95), (.34, .12, .62)):
        m.bar((x, .76, z), (x * 1.3, .76 + h, z), .09, BRICK)
        m.turned(x * 1.3, .74 + h, z, [(0, .12), (.1, .16), (.2, 0)], ORANGE, sides=5)
    smoke = (.86, .92, .93)
    for a, b, c in ((.05, 1.9, .34), (.22, 2.14, .42), (.02, 2.42, .5)):
        m.turned(a, b, .1, [(0, c * .5), (c * .35, c), (c * .8, c * .45)], smoke, sides=7, low=True)
    return m, 14, 16


def lantern_row():
    m = Model("", "", 63)
    hang = [(-1.3, 1.5, 0), (-.86, 1.16, 0), (0, .94, 0), (.86, 1.16, 0), (1.3, 1.5, 0)]
    for a, b in zip(hang, hang[1:]):
        m.bar(a, b, .1, (.85, .66, .38))
    for (x, y, z), c in zip(hang[1:4], (TEAL, RED, ORANGE)):
        m.turned(x, y - 1.04, z, [(0, .26, GOLD), (.06, .4, c), (.3, .76, shade(c, 1.15)), (.6, .76, c), (.84, .4, GOLD), (.92, .26)], c, sides=8, low=True)
        m.bar((x, y - .14, z), (x, y, z), .08, GOLD)
        m.bar((x, y - 1.04, z), (x, y - 1.34, z), .1, GOLD)
    return m, 0, 6


def fog_bell():
    m = Model("", "", 65)
    m.turned(0, 0, 0, [(0, 1.5, shade(BRASS, .8)), (.1, 1.56, BRASS), (.3, 1.2, shade(BRASS, 1.12)), (.42, 1.12, BRASS), (1.0, .92), (1.24, .6, shade(BRASS, 1.12)), (1.34, .2)], BRASS, sides=12, low=True)
    m.turned(0, -.24, 0, [(0, .2), (.12, .34), (.26, .2)], INK, sides=7)
    ring(m, 0, 1.46, 0, .14, .1, STEEL, sides=8)
    m.bar((-.9, 1.72, 0), (.9, 1.72, 0), .22, RUST)
    m.bar((0, -.2, -.1), (.16, -.72, -.1), .07, ROPE)
    m.turned(.16, -.9, -.1, [(0, .1), (.1, .22), (.2, .1)], RED, sides=6)
    return m, 16, 6


def beacon():
    m = Model("", "", 64)
    for t in (30, 150, 270):
        x, z = math.cos(math.radians(t)), math.sin(math.radians(t))
        m.bar((x * .8, 0, z * .8), (x * .16, 1.3, z * .16), .14, STEEL)
    ring(m, 0, .5, 0, .56, .1, RUST, sides=9, flat=True)
    m.turned(0, 1.2, 0, [(0, .5, RED), (.12, .8, METAL), (.22, .74, (1, .86, .42)), (.5, .96, (1, .94, .66)), (.78, .74, RED), (.84, .94, shade(RED, .85)), (1.1, .2)], RED, sides=10, low=True)
    for e in (-1, 1):  # its beams
        for r, y in ((0, 0), (.34, .3), (-.34, -.3)):
            m.bar((e * .72, 1.7 + y * .6, 0), (e * 1.22, 1.7 + y * 1.7, 0), .12, (1, .8, .34))
    return m, 10, 10


GOODS = {
    "garland": garland, "incense": incense, "lanternRow": lantern_row, "beacon": beacon, "fogBell": fog_bell,  # for sacred sites
    "shell": shell, "boatChest": boat_chest,
    "hourglassSmall": lambda: hourglass(WOOD, WATER), "hourglassGreat": lambda: hourglass(GOLD, SAND, 2),
    "sandPinch": sand_pinch, "sandPouch": sand_pouch, "sandBucket": sand_bucket, "sandCart": sand_cart,
    "waterCup": water_cup, "waterFlask": water_flask, "waterBarrel": water_barrel, "bellows": bellows, "idea": idea,
    "windsock": windsock, "panpipe": panpipe, "gull": gull, "chart": chart, "letter": letter, "anchor": anchor,
    "contractBuilder": lambda: contract(lambda m: hammer(m, .5, .5, -.4, .7)), "contractArmy": lambda: contract(banner(.1, RED)),
    "contractArmies": lambda: contract(banner(-.5, (.3, .6, .85)), banner(.3, RED)),
    "anvil": anvil, "sacks": sacks, "scales": scales, "bed": bed, "balm": balm, "biscuit": biscuit, "pig": pig, "hook": hook, "bell": bell,
    "gloves": gloves, "lute": lute, "winch": winch, "concertina": concertina, "nose": nose, "seal": seal,
    "packWood": lambda: chest_of(logs), "packMetal": lambda: chest_of(plates), "packCoins": lambda: chest_of(coins),
    "tubers": tubers, "tins": tins, "cord": cord, "rivets": rivets, "whistle": whistle, "charm": charm}



def empty_post():
    """A post without a defender: a guard's stool, lantern and hat."""
    m = Model("", "", seed=4)
    for a in (40, 160, 280):
        x, z = .42 * math.cos(math.radians(a)), .42 * math.sin(math.radians(a))
        m.bar((x * 1.25, 0, z * 1.25), (x * .8, .78, z * .8), .13, BEAM)
    m.turned(0, .74, 0, [(0, 1.15), (.16, 1.2)], PLANK, sides=9)
    m.turned(0, .9, 0, [(0, 1.25, shade(THATCH, .9)), (.16, .8, THATCH), (.5, 0)], THATCH, sides=9, low=True)
    m.lantern(.95, 0, -.35, 1.1)
    return m


if __name__ == "__main__":
    for name, make in GOODS.items():
        model, turn, tilt = make()
        draw(f"icn_{name}_01", [model], size=48, turn=turn, tilt=tilt)
    draw("sql_undefended_01", [empty_post()], size=96, turn=20, tilt=18)
