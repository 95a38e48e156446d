"""Houses of the Tehlani, each with a shape that is easy to recognize from afar: the old tree over the hall, a reed
arch, a larder on stilts, a pool, a rack of driftwood, a ring of spears, a hut below a shell."""
from shapes import *

REED, STRAW, MUD = (.72, .66, .38), (.87, .71, .42), (.62, .5, .35)
WATER, MILK = (.27, .6, .64), (.42, .74, .68)
DRIFT, BLEACH = (.74, .69, .6), (.84, .8, .71)
ROSE, SHELL = (.9, .62, .56), (.95, .87, .78)
CROWN = (.76, .63, .27)


def lamp(m, x, z, h=2.1):
    m.bar((x, 0, z), (x, h, z), .17, BEAM)
    m.lantern(x, h - .06, z, 1)


# ---- The tree of the hall, a part of TehlaniCommons
m = Model("Region/TehlaniTree", "The oldest tree above the flood, which the hall was built around.", 401, most=700)
BARK = (.47, .33, .22)
m.turned(1.9, 3, 1.3, [(0, 2.6), (4.6, 2.1), (6.6, 2.6)], BARK, sides=8, wild=.04)
for a, b, w in (((2.6, 6.8, 1.2), (5.4, 9.6, .4), .9), ((1.2, 6.9, 1.2), (-1.6, 9.8, .6), .9), ((1.9, 8, 1), (1.6, 10, -1), .8),
    ((-4.6, 3.4, .6), (-6.2, 6, .2), .8), ((-4.7, 3.2, 0), (-6.1, -.1, -2.6), .9), ((4.7, 3, .2), (6.1, -.1, -2.2), 1), ((4.7, 2.4, 2.6), (6.2, -.1, 2.8), .9),
    ((-4.7, 2.6, 2.4), (-6.2, -.1, 3.2), .8)):  # branches above, and roots that reach out of the walls
    m.bar(a, b, w, BARK, end=.5, sides=5, caps=False)
for x, y, z, w, h, k in ((2, 9.6, 1.2, 6, 3.7, 1), (5, 8.8, .6, 3.9, 2.9, .92), (-1.3, 9, .8, 4.3, 3, 1.05), (1.4, 8.9, -.8, 3.6, 2.5, 1.1),
    (3.7, 9.5, -.4, 3, 2.3, 1.02), (-6, 5.6, .1, 2.6, 2, .95)):
    m.crown(x, y, z, w, h, shade(CROWN, k) + (.72,), 7)  # it glows a little at night, to stand out from the roof
for x, y, z in ((-2.4, 7.4, -1.1), (.1, 7.2, -2.2), (3, 7.1, -2), (5.6, 7.2, -.8)):
    m.bar((x, y + .6, z), (x, y + 2.2, z + .2), .05, ROPE, sides=3, caps=False)
    m.lantern(x, y, z, 1.25, TEAL)
m.write()


# ---- Quarters
m = Model("Region/TehlaniLodge", "A long house of reed: one arch after the other, as high as a boat is long.", 402, most=900)
m.yard(6.5, 6.4)
m.box(0, 0, .5, 5, .4, 5.2, STONE)
m.vault(0, .4, .6, 4.7, 4.5, 4.3, STRAW, rows=7, over=.1, turn=90, wall=REED, odd=0, rib=BEAM)
for z in (-1.2, .6, 2.4):  # bundles of reed
    for i in range(7):
        a, b = (math.pi * (i + k) / 7 for k in (0, 1))
        m.bar((-2.36 * math.cos(a), .4 + 4.42 * math.sin(a) ** .85, z), (-2.36 * math.cos(b), .4 + 4.42 * math.sin(b) ** .85, z), .34,
            shade(REED, .86), caps=False)
for x, h in ((-1.45, 2.9), (1.45, 2.9), (-.72, 3.9), (.72, 3.9)):
    m.turned(x, .4, -1.86, [(0, .42), (h * .9, .3), (h, .1)], shade(STRAW, .95), sides=6)
m.box(0, .4, -1.85, 1.15, 1.9, .14, TEAL)
m.box(0, 2.45, -1.85, 1, .7, .12, PANE)
m.box(0, 0, -2.4, 1.7, .22, .8, STONE)
lamp(m, 1.2, -2.7)
m.barrel(-2.3, 0, -2.2, .9)
m.turned(2.4, 0, -2.1, [(0, .6), (.4, .8, LEAF), (.8, .2)], BRICK, sides=6)
m.turned(0, 4.75, -1.6, [(0, .5), (.3, .7), (1, 0)], BRICK, sides=5)
m.write()


# ---- The storehouse
m = Model("Region/TehlaniStore", "A larder on stilts, with hams, nets and baskets below its floor.", 403, most=1100)
m.yard(6.3, 6.2)
for a in (-1.75, 1.75):
    for b in (-1.1, 2.1):
        m.box(a * 1.1, 0, b, .7, .35, .7, STONE)
        m.bar((a * 1.1, .2, b), (a * .95, 3, b), .34, BEAM)
m.bar((-1.9, .6, 2.1), (1.75, 2.8, 2.1), .16, WOOD)
m.box(0, 2.9, .5, 4.6, .26, 4.2, PLANK, low=True)
m.box(0, 3.16, .5, 3.6, 1.55, 3.2, PLASTER, top=1.08)
for a in (-1.85, 1.85):
    m.bar((a * .98, 3.1, -1.1), (a * 1.05, 4.75, -1.2), .2, BEAM)
m.box(0, 3.2, -1.16, 1, 1.35, .14, BRICK)
m.box(-1.2, 3.75, -1.16, .55, .55, .12, PANE)
m.box(1.2, 3.75, -1.16, .55, .55, .12, PANE)
with m.at(0, 4.65, .5):  # a steep hipped roof
    for i in range(4):
        k, n = 1 - i / 4.3, 1 - (i + 1) / 4.3
        m.box(0, i * .82, 0, 5.3 * k, .86, 5 * k, shade(STRAW, .92 + .05 * i), top=(n / k * 1.05, n / k * 1.05), low=i == 0)
    m.turned(0, 3.2, 0, [(0, .5), (.25, .7, TEAL), (.9, 0)], TEAL, sides=5)
for i in range(7):  # the ladder
    m.box(0, .3 + i * .4, -2.5 + i * .17, 1, .09, .2, PLANK, low=True)
for a in (-.52, .52):
    m.bar((a, 0, -2.6), (a, 3.1, -1.3), .12, WOOD)
for x, z, c, k in ((-1.2, -.9, (.78, .38, .3), 1), (1.15, -.9, (.9, .58, .2), 1.1), (-.9, .4, (.56, .7, .32), 1), (.9, .6, (.78, .38, .3), 1),
    (-1.3, 1.3, (.9, .58, .2), 1), (.2, 1.4, (.93, .82, .5), .9)):
    m.bar((x, 2.1, z), (x, 2.95, z), .05, ROPE, sides=3, caps=False)
    m.turned(x, 1.4, z, [(0, .2 * k), (.25, .62 * k), (.55, .5 * k), (.8, .1)], c, sides=6, low=True)
m.crate(2.3, 0, -1.9, .95, 14)
m.sack(1.5, 0, -2.3, .9)
lamp(m, -2.4, -2.3)
m.write()


# ---- The house of rest
m = Model("Region/TehlaniRest", "A pool of warm water, in front of a round roof on posts.", 404, most=1100)
m.yard(8, 6)
ring = [(-(3.1 + .25 * (k % 2)) * math.cos(math.pi * 2 * k / 12), -(1.75 + .12 * (k % 3)) * math.sin(math.pi * 2 * k / 12)) for k in range(12)]
for k, (x, z) in enumerate(ring):  # stones around
    m.box(x * 1.05 - .1, 0, z * 1.05 - .7, 1.35, .34 + .1 * (k % 2), .7, shade((.84, .81, .73), (.93, 1, .88)[k % 3]), top=.8,
        turn=-90 - 360 * k / 12 if k % 3 else -360 * k / 12 + 90)
m._add([([(x - .1, .2, z - .7) for x, z in ring][::-1], MILK), ([(x * .62, .22, z * .58 - .6) for x, z in ring][::-1], WATER)])
for x, z in ((-1.7, -.3), (1.6, -1.2), (.5, -.1)):
    m.turned(x, .23, z, [(0, .75), (.05, .75)], (.56, .7, .32), sides=7)
m.turned(1.65, .28, -1.2, [(0, .2), (.24, .44), (.32, 0)], (.95, .74, .8), sides=5)
for x in (-2.9, -1, 1, 2.9):  # the roof
    m.bar((x, 0, 1.3 if abs(x) > 2 else .95), (x, 2.9, 1.3 if abs(x) > 2 else .95), .24, BEAM)
m.box(0, 0, 2.3, 6, 2.6, .3, PLASTER)
for x in (-2, 0, 2):
    m.box(x, 0, 1.9, 1.3, .5, .9, PLANK)
    m.box(x, .5, 1.9, 1.2, .16, .8, ((.86, .42, .42), CREAM, GOLD)[int(x / 2) + 1])
with m.at(0, 2.75, 1.75):
    for i in range(4):
        k, n = 1 - i / 4.6, 1 - (i + 1) / 4.6
        m.turned(0, .58 * i, 0, [(0, 7.6 * k), (.62, 7.6 * n * 1.04)], shade(TEAL, .94 + .07 * i), sides=10, deep=.46, low=i == 0)
    m.turned(0, 2.25, 0, [(0, .5), (.28, .75), (1, 0)], GOLD, sides=6)
lamp(m, 1.9, -2.75, 1.7)
lamp(m, -3.3, -2.3, 1.7)
m.write()


# ---- The wood gatherers
m = Model("Region/TehlaniWood", "A rack for drying driftwood, and an upturned trunk with its roots.", 405, most=900)
m.yard(6.3, 6.2)
for x in (-2.6, -.2, 1.6):  # the rack
    m.bar((x, 0, .1), (x, 3.7, 1.4), .26, BEAM)
    m.bar((x, 0, 2.7), (x, 3.7, 1.4), .26, BEAM)
m.bar((-3, 3.6, 1.4), (2, 3.6, 1.4), .3, BEAM)
m.bar((-2.9, 1.5, .55), (1.9, 1.5, .55), .18, WOOD)
for i in range(8):  # bleached wood that leans on the rack
    x, lean = -2.5 + i * .53, m.random.uniform(-.3, .3)
    m.bar((x, .1, -.45 - .1 * (i % 2)), (x + lean, 3.5 + m.random.uniform(0, 1), 1.1), .4 + .08 * (i % 3), shade((DRIFT, BLEACH)[i % 2], m.random.uniform(.93, 1.05)),
        end=.55, sides=5)
for i in range(6):
    x = -2.3 + i * .7
    m.bar((x, .1, 3), (x + .2, 3.9, 1.6), .4, shade(DRIFT, m.random.uniform(.9, 1.04)), end=.6, sides=5, caps=False)
with m.at(-.5, 3.9, 1.4):  # the trunk on top
    m.bar((-2.5, 0, 0), (2.1, .35, 0), .85, BLEACH, end=.7, sides=7)
    for a, b, c in ((-3.6, 1.5, -.5), (-3.8, .3, .6), (-3.2, 1.7, .7), (-3.7, -.3, -.7)):
        m.bar((-2.3, .05, 0), (a, b, c), .36, DRIFT, end=.3, sides=5)
    m.bar((.8, .3, 0), (1.7, 1.7, -.4), .3, DRIFT, end=.3, sides=5)
m.turned(-1.6, 0, -1.9, [(0, 1), (.6, .9, PLANK), (.62, .7)], (.5, .36, .23), sides=8)  # a chopping block with its axe
m.bar((-1.5, .6, -1.9), (-.8, 1.5, -2), .1, PLANK)
m.box(-1.6, .55, -1.9, .5, .34, .1, (.6, .62, .63), turn=10)
lamp(m, .5, -.9, 2)
m.barrel(-2.7, 0, -.9, .8)
m.write()


# ---- The training yard
m = Model("Region/TehlaniYard", "A ring of water and spears, and a war tent with red stripes.", 406, most=1500)
m.yard(10.2, 7.9)
with m.at(2, 0, -.5):
    m.turned(0, 0, 0, [(0, 5.8, STONE), (.3, 5.6), (.32, 5, WATER), (.2, 4.9)], STONE, sides=12)
    m.turned(0, .1, 0, [(0, 3.6, MUD), (.32, 3.4, (.85, .74, .52)), (.34, 3)], MUD, sides=10)
    for i in range(11):  # spears around, open to the front
        t = math.radians(-60 + 300 * i / 10)
        x, z = 2.95 * math.cos(t), 2.95 * math.sin(t)
        h = 3.3 + .5 * (i % 2)
        m.bar((x, 0, z), (x * 1.08, h, z * 1.08), .12, BEAM, sides=4, caps=False)
        m.turned(x * 1.08, h, z * 1.08, [(0, .1), (.2, .32), (.8, 0)], (.8, .8, .76), sides=4)
        if i % 2 == 0:
            m.sheet([(x * 1.07, h - .1, z * 1.07), (x * 1.07 + .85, h - .35, z * 1.07 - .1), (x * 1.07, h - .75, z * 1.07)], (BRICK, GOLD)[i % 4 > 0])
    m.bar((-.5, .4, .3), (-.5, 2.1, .3), .2, BEAM)  # a straw dummy
    m.turned(-.5, 1, .3, [(0, .5), (.5, .75), (.85, .4), (1, .5), (1.35, .2)], STRAW, sides=6)
    m.bar((-1.2, 1.65, .3), (.2, 1.65, .3), .14, BEAM)
    m.box(.2, .2, -2.7, 1.1, .16, 1.5, PLANK, low=True)
with m.at(-2.9, 0, 1.2):
    m.turned(0, 0, 0, [(0, 4), (1.9, 3.9)], CREAM, sides=10)
    for i in range(10):
        a, b = (math.radians(36 * (i + k) + 18) for k in (0, 1))
        p, q = ((2.25 * math.cos(v), 1.85, 2.25 * math.sin(v)) for v in (a, b))
        u, v = ((.35 * math.cos(w), 4.3, .35 * math.sin(w)) for w in (a, b))
        m._add([([p, u, v, q], (BRICK, CREAM)[i % 2])])
        m._add([([p, q, (q[0] * 1.01, 1.45, q[2] * 1.01), (p[0] * 1.01, 1.45, p[2] * 1.01)], (CREAM, BRICK)[i % 2])])
    m.flag(0, 4.2, 0, 2.1, BRICK, w=1.3)
    m.box(0, 0, -2, 1.3, 1.7, .12, (.4, .25, .18))
    m.sheet([(-.65, 1.7, -2.12), (-.1, 1.7, -2.12), (-.65, .1, -2.3)][::-1], BRICK)
for i in range(4):  # shields and spears that lean on a rail
    x = -4.4 + i * .8
    m.turned(x, .75, -1.85, [(0, .7), (.1, .5)], (TEAL, BRICK, GOLD, TEAL)[i], sides=8, tilt=-78, low=True)
m.bar((-4.8, .9, -1.7), (-1.6, .9, -1.7), .12, WOOD)
for x in (-4.8, -1.6):
    m.bar((x, 0, -1.7), (x, 1, -1.7), .14, BEAM)
lamp(m, -.9, -3.2)
m.write()


# ---- The charm maker
m = Model("Region/TehlaniCharm", "A hut below the shell of a huge animal, with charms on strings.", 407, most=1500)
m.yard(8.4, 8.2)
m.turned(-.2, 0, 1.1, [(0, 5), (.45, 4.8, PLASTER), (2.2, 4.5)], STONE, sides=10)
for i in range(5):
    t = math.radians(-150 + 30 * i)
    m.bar((-.2 + 2.38 * math.cos(t), .4, 1.1 + 2.38 * math.sin(t)), (-.2 + 2.3 * math.cos(t), 2.3, 1.1 + 2.3 * math.sin(t)), .2, BEAM, caps=False)
turns, at = 26, []  # the shell: rings along a spiral that rises and narrows
for i in range(turns):
    t = i / (turns - 1)
    a, r, w = math.radians(-100 + 820 * t), 1.55 * (1 - t) ** 1.1, 2.3 * (1 - t) ** .8 + .16
    at.append((-.2 + r * math.cos(a), 2.9 + 3.9 * t ** .92, 1.1 + r * math.sin(a), w, a))
rings = []
for i, (x, y, z, w, a) in enumerate(at):
    out, ring = (math.cos(a), math.sin(a)), []
    for k in range(7):
        b = 2 * math.pi * k / 7
        ring.append((x + out[0] * w * .72 * math.cos(b), y + w * .56 * math.sin(b), z + out[1] * w * .72 * math.cos(b)))
    rings.append(ring)
rings.append([(at[-1][0], at[-1][1] + .7, at[-1][2])])
m.loft(rings, [(SHELL, shade(ROSE, 1.04), SHELL, mix(SHELL, ROSE, .5))[i % 4] for i in range(len(rings) - 1)], low=True)
with m.at(-.2, 0, -1.25):
    m.box(0, 0, -.2, 1.9, .25, 1, STONE)
    m.box(0, .25, 0, 1.3, 1.8, .3, BEAM)
    m.box(0, .3, -.18, 1, 1.65, .1, (.5, .32, .5))
    m.box(0, .8, -.25, .26, .26, .06, GOLD)
for t in (-35, -145):
    a = math.radians(t)
    m.turned(-.2 + 2.36 * math.cos(a), 1, 1.1 + 2.36 * math.sin(a), [(0, .6), (.4, .7), (.75, .2)], PANE, sides=6)
m.bar((2.9, 0, .6), (3.1, 5, .2), .2, BEAM)  # a crook with charms
m.bar((3.1, 4.95, .2), (2.2, 5.7, -.9), .16, BEAM)
m.bar((2.2, 5.7, -.9), (1.9, 5.2, -2), .13, BEAM)
for x, y, z, c in ((3.05, 3.4, -.3, TEAL), (2.6, 3.7, -.6, ROSE), (2.2, 3.2, -1, GOLD), (1.95, 3.6, -1.9, TEAL)):
    m.bar((x, y + .5, z), (x, 5.4, z), .04, ROPE, sides=3, caps=False)
    m.turned(x, y - .3, z, [(0, .08), (.25, .56), (.5, .62), (.8, .1)], c, sides=5, low=True)
    m.sheet([(x - .06, y - .3, z), (x + .1, y - .3, z), (x + .2, y - 1.1, z - .1), (x - .12, y - 1, z - .1)], CREAM)
m.box(-2.6, 0, -2, 2, .75, .8, WOOD)  # a table with shells
m.box(-2.6, .75, -2, 2.2, .1, 1, PLANK)
for x, c in ((-3.3, ROSE), (-2.8, SHELL), (-2.3, TEAL), (-1.9, GOLD)):
    m.turned(x, .85, -2.05, [(0, .4), (.15, .42), (.4, 0)], c, sides=5)
m.turned(1.5, 0, -2.3, [(0, .7), (.25, 1.15), (.55, 1.2, (.3, .75, .62, .3)), (.5, .9)], (.3, .3, .34), sides=8)
for x, z, c in ((-3.5, -.6, (.62, .45, .7)), (3.3, -1.6, (.95, .82, .35)), (-3.6, 1.9, (.86, .42, .42)), (3.2, 2.3, (.62, .45, .7))):
    m.turned(x, 0, z, [(0, .7, LEAF), (.4, .95, c), (.7, .2)], LEAF, sides=6)
lamp(m, .2 + 1, -3.4, 1.9)
m.write()
