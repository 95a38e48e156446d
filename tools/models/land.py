"""The landscape of the map: hills, springs, ponds and ruins."""
from shapes import *

WATER, SHALLOW, FOAM, SAND = (.22, .55, .64, .5), (.42, .74, .72, .5), (.93, .97, .93, .7), (.76, .68, .48)
FERN, MOSS, OLD = (.46, .56, .3), (.4, .53, .28), (.66, .64, .58)


def patch(m, w, d, y, color, sides=12, wild=.1, x=0, z=0):
    ring = []
    for i in range(sides):
        t = -2 * math.pi * i / sides
        r = 1 + m.random.uniform(-wild, wild)
        ring.append((x + w / 2 * r * math.cos(t), y, z + d / 2 * r * math.sin(t)))
    m._add([(ring, color)])
    return ring


# The material gives a hill the color of the ground around it: the darker a face is here, the more it stands out.
m = Model("World/Land/Hill", "A hill in the meadows, as long as it is wide: each one on the map is turned and stretched.", 5, most=90)
rings = []
for i, (r, h) in enumerate(((12.4, -.15), (9.4, .6), (6.2, 1.9), (3, 2.8))):
    turn = .06 * i
    rings.append([(r * (1 + m.random.uniform(-.05, .05)) * math.cos(math.pi * k / 4 + turn), h,
                   r * .84 * (1 + m.random.uniform(-.05, .05)) * math.sin(math.pi * k / 4 + turn)) for k in range(8)])
for low, high, rise in zip(rings, rings[1:] + [[(.5, 3.2, 0)]], (.12, .45, .75, .95)):
    for i in range(8):
        k = (i + 1) % 8
        for face in ([low[i], high[i % len(high)], low[k]], [low[k], high[i % len(high)], high[k % len(high)]]):
            if len(set(face)) == 3:
                m._add([(face, shade((1, 1, 1), 1 - rise / 2 * m.random.uniform(.75, 1)))])
m.write()

m = Model("World/Nature/Bushes", "A tree on a meadow, bushes and a rock.", 6, most=100)


def bush(x, y, z, w, h, color, sides=5):
    patch(m, w * 1.15, w * .95, .02, (.29, .45, .23), 5, 0, x + w * .25, z + w * .12)  # instead of a shadow
    m.turned(x, y, z, [(0, w * .6), (h * .45, w, shade(color, 1.1)), (h, 0)], color, sides=sides, wild=.08)


m.bar((-2.2, 0, 1.6), (-2.2, 1.6, 1.6), .5, BEAM, sides=3, caps=False)
bush(-2.2, 1.1, 1.6, 3.3, 3.5, (.25, .5, .27), 6)
for x, z, w, color in ((.6, 2.6, 1.9, DEEP), (2.7, -1.4, 2.3, (.3, .54, .28)), (-3.9, -1.6, 1.5, (.3, .54, .28))):
    bush(x, -.1, z, w, w * .75, color)
m.turned(3.6, -.1, 1.2, [(0, 1.8), (1, .8)], OLD, sides=5, wild=.12)
m.write()

m = Model("World/Landmarks/Spring", "Rocks from which a river springs, to the south-west.", 8, most=330)
patch(m, 17, 15, .03, MOSS, 12)
for x, z, w, h in ((0, 2.4, 7, 8), (4.2, .4, 5.4, 5.6), (-3.8, 3.6, 5, 5.2), (2.2, -3.4, 3.6, 2.8), (-5.6, .4, 2.6, 2), (5.6, 4.4, 3.4, 3)):
    m.rock(x, -.2, z, w, h, shade(OLD, m.random.uniform(.9, 1.05)))
with m.at(0, 0, 0, 30):  # the waterfall, and the water that flows away
    for a, b, w, c in (((.2, 5.2, 1.4), (.2, 4.6, -1.6), 1.7, SHALLOW), ((.2, 4.6, -1.6), (.2, .2, -2.7), 2, FOAM),
                       ((.2, .12, -2.7), (.2, .1, -11), 4.2, SHALLOW)):
        m._add([([(a[0] - w / 2, a[1], a[2]), (a[0] + w / 2, a[1], a[2]), (b[0] + w / 2, b[1], b[2]), (b[0] - w / 2, b[1], b[2])], c)])
    patch(m, 5.6, 3.4, .14, FOAM, 8, .14, .2, -3.4)
for x, z, h in ((6.4, -2.4, 4), (-6.4, 4.6, 4.4), (3.2, 6.2, 4.8)):
    m.crown(x, 0, z, h * .8, h, DEEP, sides=5)
m.write()

m = Model("World/Landmarks/Ship", "A pond with a boat at a jetty.", 9, most=330)
patch(m, 17.4, 14.6, .03, FERN, 13)
patch(m, 15.4, 12.6, .05, SAND, 13, .06)
patch(m, 14, 11.2, .07, SHALLOW, 13, .06)
patch(m, 11, 8.4, .09, WATER, 11, .08)
with m.at(-.6, -.1, .4, 62):
    m.hull(0, 0, 0, 2.5, 6.4, [(.1, .7, .84, shade(WOOD, .8)), (.7, .95, .97, PLANK), (1.2, 1, 1, BEAM), (1.3, .84, .9, PLANK), (.75, .7, .8)], WOOD, rise=.7)
    m.bar((0, .5, -.4), (0, 6.4, -.4), .24, BEAM)
    m.bar((-1.7, 5.9, -.4), (1.7, 5.9, -.4), .16, BEAM)
    m.sheet([(-1.6, 5.8, -.5), (1.6, 5.8, -.5), (1.5, 2.4, -1.1), (-1.5, 2.4, -1.1)], CREAM)
m.box(4.2, .5, -1.9, 5, .2, 1.3, PLANK, turn=-14)
for x, z in ((2.2, -2.9), (2.5, -1.7), (4.6, -1.3)):
    m.box(x, 0, z, .26, 1.1, .26, BEAM)
for x, z in ((-5.6, 2.7), (-6.2, -1.4), (5.2, 3.4), (-3.1, -4.6), (1.2, 5.2)):  # reeds
    for k in range(3):
        a = m.random.uniform(0, 6)
        m.bar((x + math.cos(a) * .4, 0, z + math.sin(a) * .4), (x + math.cos(a) * .7, 1.7 + .4 * k, z + math.sin(a) * .7), .26, (.5, .62, .28), end=0, sides=3, caps=False)
m.rock(6.6, 0, 1.2, 1.7, 1)
m.rock(-4.4, 0, 4.6, 1.4, .8)
m.write()

m = Model("World/Landmarks/Temple", "The ruins of a temple after the flood.", 10, most=400)
patch(m, 17, 15.4, .03, MOSS, 13)
patch(m, 13.4, 12, .06, OLD, 9, .08)
m.box(0, 0, 1.4, 9, .7, 6.6, shade(OLD, .95))
for x, h in ((-3.6, 5.4), (-1.2, 5.4), (1.2, 3.2), (3.6, 4.6)):
    m.turned(x, .7, 3.6, [(0, 1.3), (.4, 1), (h - .3, .9), (h, 1.3)], OLD, sides=6)
m.box(-2.4, 6.1, 3.6, 4.2, .9, 1.4, shade(OLD, 1.06))
for x, h in ((-3.6, 3.6), (3.6, 1.5)):
    m.turned(x, .7, -.8, [(0, 1.3), (.4, 1), (h, .9)], OLD, sides=6)
m.turned(1.4, .6, -2.8, [(0, 1), (3.4, .9)], shade(OLD, .94), sides=6, tilt=84, turn=66)  # a fallen column
m.box(-1, 0, -4.4, 1.5, .7, 1.2, OLD, turn=24)
m.box(5.4, 0, -2, 1.3, .9, 1.1, shade(OLD, .92), turn=50)
m.crown(3.9, .3, 1.4, 3.2, 3.6, LEAF, sides=6)
m.crown(-5.8, 0, 2.4, 2.8, 3, DEEP, sides=6)
m.crown(-4.9, 0, -3.2, 1.7, 1.3, LEAF, sides=5)
m.write()

m = Model("World/Landmarks/Guardian", "The head of a stone giant, sunk into the meadow.", 11, most=300)
patch(m, 16, 14, .03, MOSS, 12)
with m.at(.4, -.6, .8, 18, tilt=-9, roll=7):
    m.turned(0, 0, 0, [(0, 6.4), (2.6, 6.9), (5.2, 6.2), (7, 4.6, MOSS), (7.7, 1.6)], OLD, sides=8, deep=.92)
    m.box(0, 4.3, -3, 5.6, .9, 1.1, shade(OLD, .88))  # brows
    m.box(0, 2, -3.2, 1.2, 2.6, 1.5, shade(OLD, 1.06), top=(.7, .5))
    for e in (-1, 1):
        m.box(e * 1.5, 3.3, -3.15, 1.3, .7, .3, (.3, .33, .32))
        m.box(e * 3.4, 2.2, -.2, .8, 2.6, 1.6, shade(OLD, .94))
    m.box(0, 1, -3.1, 2.6, .5, .4, shade(OLD, .75))
for x, z, w, h in ((-5, -2, 2.2, 1.5), (5.4, -2.6, 1.8, 1), (4.6, 3.6, 2.6, 1.8)):
    m.rock(x, 0, z, w, h, OLD)
m.crown(-4.6, 0, 3.6, 3.4, 3.8, DEEP, sides=6)
m.crown(2.4, 0, -4.6, 1.5, 1.1, LEAF, sides=5)
m.write()
