"""The islands in the mist, the objects on them, and the six masters who rule them."""
from shapes import *

HEATH, AMBER, SLATE, MOSS = (.66, .6, .33), (.82, .5, .24), (.5, .5, .57), (.44, .5, .5)
GLOW = (.66, 1, .95, 0)  # the eyes of everybody who lives in the mist


# --- Islands, 20 wide and level within 8 of their middle, where their inhabitants live. Each tier has its own color,
# and a rim that is easy to recognize from above: round trees, amber ones, or bare ones between crystals.
def polar(a, d):
    return d * math.cos(math.radians(a)), d * math.sin(math.radians(a))


def tree(m, tier, a, d, k):
    x, z = polar(a, d)
    if tier == 1:
        m.turned(x, -.1, z, [(0, .5 * k), (1.6 * k, .34 * k)], BEAM, sides=4)
        m.crown(x, 1.1 * k, z, 2.9 * k, 2.9 * k, shade(DEEP, m.random.uniform(1.15, 1.5)), sides=6)
    elif tier == 2:
        m.turned(x, -.1, z, [(0, .5 * k), (1.4 * k, .4 * k)], BEAM, sides=4)
        c = shade(AMBER, m.random.uniform(.86, 1.1))
        m.turned(x, .9 * k, z, [(0, 2.5 * k, shade(c, .9)), (1.5 * k, 1.5 * k, shade(c, 1.1)), (3.4 * k, 0)], c, sides=6,
            wild=.06, low=True)
    else:
        top = (x + m.random.uniform(-.5, .5), 2.6 * k, z + m.random.uniform(-.5, .5))
        m.bar((x, -.1, z), top, .55 * k, GREY, end=.6, sides=4)
        for _ in range(3):
            t = m.random.uniform(0, 2 * math.pi)
            m.bar(top, (top[0] + 1.3 * k * math.cos(t), top[1] + 1.3 * k, top[2] + 1.3 * k * math.sin(t)), .3 * k, GREY,
                end=0, sides=3)


def crystal(m, a, d, k):
    x, z = polar(a, d)
    for i, s in enumerate((1, .62, .5)):
        m.turned(x + .5 * k * (i - 1), -.1, z + .4 * k * (i % 2), [(0, .8 * k * s), (1.9 * k * s, .95 * k * s, (.55, .9, .86, .3)),
            (2.8 * k * s, 0)], (.36, .74, .74, .5), sides=5, tilt=(i - 1) * 16, roll=(i - 1) * 14)


def adrift(m, tier):
    """Stones that float beside an island."""
    for a in (m.random.uniform(195, 240), m.random.uniform(300, 345)):
        x, z = polar(a, m.random.uniform(12.2, 14))
        w, y = m.random.uniform(1.2, 1.9), m.random.uniform(-2.6, -1)
        m.turned(x, y - w * 1.3, z, [(0, .1), (w * .9, w * .95, (GRASS, HEATH, MOSS)[tier - 1]), (w * 1.05, w * .7)], shade(STONE, .75), sides=5, wild=.1)


def island(tier, n, seed, about):
    m = Model("Islands/Island%d%d" % (tier, n), about, seed, most=640)
    r = m.random
    lobes, lean = (.05, .1, .08)[n - 1], r.uniform(0, 6)
    stray = [(1 + lobes * math.sin((n + 1) * 2 * math.pi * i / 14 + lean)) * r.uniform(.93, 1.05) for i in range(14)]
    ring = lambda w, y, k=0, up=0: [(w * f * math.cos(t), y + r.uniform(-up, up), w * f * math.sin(t)) for i,
        f in enumerate(stray) for t in [2 * math.pi * (i + k) / 14]]
    ground = (GRASS, HEATH, MOSS)[tier - 1]
    rock, soil = (STONE, shade(STONE, .95), SLATE)[tier - 1], ((.58, .45, .31), (.55, .4, .28), (.4, .38, .42))[tier - 1]
    deep = (1, 1.25, 1.6)[tier - 1]
    m.loft([[(.8, -8.5 * deep, .5)], ring(2.8, -6.2 * deep, 0, .7), ring(5.8, -3.9 * deep, .5, .7), ring(8.5, -1.8, 0, .4),
        ring(9.7, -.75), ring(10, -.1), ring(9.4, .16), ring(8.4, 0)], [shade(rock, .66), shade(rock, .76), shade(rock, .87),
        shade(rock, .98), soil, shade(ground, .93), shade(ground, 1.07)], high=False)
    # the ground, in differently colored facets
    outer, inner = ring(8.4, 0), ring(5.6, 0, .5)
    for i in range(14):
        j = (i + 1) % 14
        for face in ([outer[i], inner[i], outer[j]], [outer[j], inner[i], inner[j]]):
            m._add([(face, shade(ground, r.uniform(.9, 1.05)))])
        m._add([([inner[i], (0, 0, 0), inner[j]], ground)])
    m.turned(0, 0, 0, [(.02, 10), (.03, 0)], mix(EARTH, ground, .12 * tier), sides=11)
    return m


for n, about in enumerate(("A round island with a grove.", "A long island with a spring, whose water falls into the mist.",
                           "An island with an old gate."), 1):
    m = island(1, n, 60 + n, "The first tier, in green. " + about)
    for a, d, k in (((20, 8.7, 1), (42, 8.9, .7), (150, 8.8, 1.1), (172, 8.5, .7)), ((60, 8.6, 1), (130, 9, .8), (200, 8.7, 1)),
                    ((75, 8.6, .9), (150, 8.9, 1), (245, 8.8, .7)))[n - 1]:
        tree(m, 1, a, d, k)
    for a, k in ((100, 1), (330, 1.3), (215, .9)):
        m.rock(*(lambda p: (p[0], -.05, p[1]))(polar(a + 30 * n, 8.7)), 1.7 * k, 1.2 * k)
    adrift(m, 1)
    if n == 2:
        with m.at(turn=20):
            m.turned(0, 0, 8.6, [(.05, 3.4), (.2, 3.2, (.3, .62, .7)), (.21, 0)], STONE, sides=8)
            m.box(0, .12, 9.6, 1.5, .14, 1.8, (.34, .66, .74))
            m.box(0, -6.5, 10.45, 1.5, 6.7, .25, (.55, .8, .86), top=(.8, 1))
            m.box(.3, -6.2, 10.55, .4, 6.2, .25, (.85, .94, .96))
    if n == 3:
        for x in (-1.7, 1.7):
            m.box(x, -.1, 8.6, 1, 3.6, 1, STONE, top=.86)
        m.box(0, 3.4, 8.6, 5, .8, 1.2, shade(STONE, 1.1), turn=3, roll=2)
        m.crown(2.3, 3.9, 8.5, 1.2, .9, LEAF, sides=5)
    m.write()

for n, about in enumerate(("An island below two tall rocks.", "A long island with a row of trees.",
                           "An island with broken pillars."), 1):
    m = island(2, n, 70 + n, "The second tier, in amber. " + about)
    for a, d, k in (((30, 8.7, 1), (150, 8.8, 1.1), (215, 8.9, .8)), ((40, 8.7, .9), (65, 8.9, 1.1), (90, 8.8, .9), (115, 8.9, 1.1),
                    (230, 8.9, .7)), ((100, 8.8, 1.1), (200, 8.7, .8), (300, 8.9, .7)))[n - 1]:
        tree(m, 2, a, d, k)
    if n == 1:
        m.turned(-1.6, -.2, 8.9, [(0, 3), (2.4, 2.3), (4.2, 1.2), (4.7, .4)], STONE, sides=6, wild=.1)
        m.turned(1.1, -.2, 9, [(0, 2.2), (1.6, 1.6), (2.7, .5)], shade(STONE, .9), sides=6, wild=.1)
    if n == 3:
        for a, h in ((20, 2.9), (45, 1.6), (155, 2.3)):
            x, z = polar(a, 8.7)
            m.turned(x, -.1, z, [(0, 1.4), (.3, 1), (h, .9)], PLASTER, sides=7)
        m.turned(*(lambda p: (p[0], .35, p[1]))(polar(250, 8.6)), [(0, .9), (2.4, .9)], shade(PLASTER, .94), sides=7, tilt=90,
            turn=50, low=True)
    for a, k in ((335, 1.2), (178, 1), (270, .8)):
        m.rock(*(lambda p: (p[0], -.05, p[1]))(polar(a, 8.8)), 1.6 * k, 1.1 * k)
    adrift(m, 2)
    m.write()

for n, about in enumerate(("Crystals stand on its rim.", "Two horns of rock stand on it.", "Bare trees stand on it."), 1):
    m = island(3, n, 80 + n, "The third tier, in slate. " + about)
    for a, k in ((((50, 1.5), (140, 1.1), (260, 1))), ((100, 1), (300, .8)), ((20, .9), (190, 1.1)))[n - 1]:
        crystal(m, a, 8.7, k)
    for a, d, k in (((190, 8.8, .9),), ((200, 8.8, 1),), ((60, 8.7, 1.1), (85, 8.9, .8), (135, 8.7, 1.2), (250, 8.9, .8)))[n - 1]:
        tree(m, 3, a, d, k)
    if n == 2:
        for e in (-1, 1):
            m.loft([[(e * 3 + a * 1.3, -.2, 8.5 + b) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))],
                [(e * 3.2 + a * .8, 3, 8.7 + b * .7) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [(e * 1.7, 6, 8.2)]],
                [SLATE, shade(SLATE, 1.12)])
    for a, k in ((335, 1.2), (165, 1), (230, .9)):
        m.rock(*(lambda p: (p[0], -.05, p[1]))(polar(a, 8.8)), 1.5 * k, 1.3 * k, SLATE)
    adrift(m, 3)
    m.write()

# --- Vines between the islands. A vine is 1 long, along z, and sags a little.
m = Model("Islands/Vine", "A vine between two islands, 1 long: three strands with leaves.", 90, most=260)
sag = lambda t: -1.1 * math.sin(math.pi * t)
for k in range(3):
    way = [(.42 * math.cos(2.1 * k + 6 * t), sag(t) + .34 * math.sin(2.1 * k + 6 * t), t) for t in (0, .2, .4, .6, .8, 1)]
    for i, (a, b) in enumerate(zip(way, way[1:])):
        # a three-sided tube, because its length and width are scaled differently
        ends = [[(p[0] + .2 * math.cos(t), p[1] + .2 * math.sin(t), p[2]) for t in (1.6, 3.7, 5.8)] for p in (a, b)]
        m.loft(ends, shade((LEAF, DEEP, GRASS)[k], 1.15 if i % 2 else 1), high=False)
for i in range(9):
    t, e = .07 + .105 * i, (-1) ** i
    m.sheet([(e * .3, sag(t) + .3, t - .012), (e * .95, sag(t) + .75, t - .004), (e * 1.5, sag(t) + .5, t + .01),
        (e * .9, sag(t) + .25, t + .016)], shade(LEAF, 1.1 + .1 * (i % 3)))
m.write()

# --- Towers. Their lamps are dark until somebody lights them.
m = Model("Islands/TehlaniTower", "A watchtower of the Tehlani: a tall drum of stone below a teal hat.", 91, most=420)
m.turned(0, -.1, 0, [(0, 4.6, STONE), (.6, 4.3)], STONE, sides=8)
m.turned(0, .5, 0, [(0, 3.1, PLASTER), (2.4, 2.7, BEAM), (2.7, 2.7, PLASTER), (5, 2.3, BEAM), (5.3, 3.5, WOOD), (5.7, 3.6)],
    PLASTER, sides=8)
for i in range(4):
    with m.at(turn=90 * i + 45):
        m.bar((0, 6.1, -1.45), (0, 8, -1.35), .24, BEAM)
m.cone(0, 7.8, 0, 4.6, 2.3, TEAL, sides=8, rows=3)
m.turned(0, 9.9, 0, [(0, .3), (.3, .7), (.9, 0)], GOLD, sides=6, low=True)
m.box(0, .4, -1.5, 1.1, 1.7, .3, BEAM, top=.85)
for e in (-1, 1):
    m.sheet([(e * 1.25, 5.4, -1.3), (e * 1.25, 2.6, -1.5), (e * .75, 2.2, -1.6), (e * .3, 2.6, -1.6), (e * .3, 5.4, -1.4)], BRICK)
m.write()
m = Model("Islands/TowerLamp", "The lamp of a tower, 1 high: the light that drives the mist away.", 92, most=60)
m.turned(0, 0, 0, [(0, .7), (.25, 1, (1, .93, .62, 0)), (.75, 1), (1, .5)], (1, .85, .42, 0), sides=8, low=True)
m.write()
m = Model("Islands/TowerLight", "The light around the lamp of a tower: two beams.", 93, most=60)
for i in range(2):
    with m.at(turn=180 * i + 30):
        end = lambda z, k: [(-1.9 * k, -.7 * k, z), (1.9 * k, -.7 * k, z), (1.9 * k, .5 * k, z), (-1.9 * k, .5 * k, z)]
        for (z, k), (far, w), alpha in (((.8, .3), (4, .6), .5), ((4, .6), (8, 1), .3), ((8, 1), (13, 1.5), .14)):
            m.loft([end(z, k), end(far, w)], (1, .94, .68, alpha), high=False)
m.write()

# --- Goods around a chest
m = Model("Islands/TehlaniGoods", "Sacks, barrels and a mast with a pennant around a chest of the Tehlani.", 94, most=560)
for x, z, k in ((-3, 1.2, 1.9), (-3.9, -.4, 1.5), (-2.6, -1.5, 1.3)):
    m.sack(x, 0, z, k, (CREAM, (.82, .74, .56), shade(TEAL, 1.35))[int(k * 10) % 3])
m.barrel(3.1, 0, 1, 2)
m.barrel(4, 0, -.8, 1.6)
m.crate(2.7, 0, -2, 1.5, 20)
m.bar((0, -.1, 2.6), (0, 7, 2.6), .3, BEAM, sides=5)
with m.cloth((0, 4.8, 2.6), (0, 6.8, 2.6)):
    m.sheet([(0, 6.8, 2.6), (2.9, 6.2, 2.4), (2.2, 5.4, 2.4), (2.9, 4.4, 2.4), (0, 4.8, 2.6)], BRICK)
m.turned(0, 6.9, 2.6, [(0, .2), (.25, .55), (.7, 0)], GOLD, sides=6, low=True)
m.write()
m = Model("Islands/KovantGoods", "Barrels, crates and a crane around a chest of the Kovant.", 95, most=560)
for x, z, k, c in ((-3, 1.2, 1.9, RUST), (-4, -.5, 1.5, PLATE), (-2.7, -1.8, 1.3, METAL)):
    m.crate(x, 0, z, k, 30 * x, c, IRON)
m.barrel(3.1, 0, 1, 2, RUST, IRON)
m.barrel(4, 0, -.8, 1.6, PLATE, RED)
m.barrel(2.6, 0, -2, 1.4, RED, IRON)
m.bar((0, -.1, 2.6), (0, 6.4, 2.6), .5, STEEL, end=.8)
m.bar((-1.2, 6.1, 2.6), (3, 6.9, 2.2), .36, RED, end=.8)
m.bar((2.8, 6.8, 2.2), (2.8, 4.6, 2.2), .08, IRON, sides=3)
m.turned(2.8, 3.9, 2.2, [(0, .4), (.4, .7), (.8, .2)], IRON, sides=5, low=True)
m.write()

# --- Banners of three armies that stand together
for side, cloth, pole, top in (("Tehlani", BRICK, BEAM, GOLD), ("Kovant", RED, STEEL, RUST)):
    m = Model("Islands/%sBanner" % side, "The banner of three armies that stand together.", 96, most=200)
    m.turned(0, -.1, 0, [(0, 2.2), (.7, 1.6), (1, .9)], STONE if side == "Tehlani" else IRON, sides=7)
    m.bar((0, 0, 0), (0, 9.4, 0), .4, pole, end=.8, sides=5)
    m.bar((-1.9, 8.5, 0), (1.9, 8.5, 0), .26, pole)
    for i in range(3):
        x = -1.2 + 1.2 * i
        with m.cloth((-1.9, 8.5, 0), (1.9, 8.5, 0)):
            m.sheet([(x - .5, 8.4, -.1), (x + .5, 8.4, -.1), (x + .48, 5 + .7 * (i % 2), -.3), (x, 4.3 + .7 * (i % 2), -.35),
                (x - .48, 5 + .7 * (i % 2), -.3)], shade(cloth, (1, 1.15, .9)[i]))
    m.turned(0, 9.3, 0, [(0, .3), (.35, .85), (1, 0)], top, sides=6, low=True)
    m.write()

# --- The landing place
m = Model("Islands/Landing", "A landing place: a jetty over the edge, with two posts and a lamp.", 97, most=420)
m.box(0, .1, -6.5, 3, .3, 8, PLANK, low=True)
for i in range(5):
    m.box(0, .4, -3.4 - 1.6 * i, 3.3, .1, 1.2, (WOOD, PLANK)[i % 2])
for z in (-4, -9.6):
    for e in (-1, 1):
        m.bar((e * 1.7, -2.6, z), (e * 1.7, 1.7, z), .45, BEAM, sides=5)
m.bar((1.7, 1.5, -9.6), (1.7, 3.6, -9.6), .22, BEAM, sides=4)
m.lantern(1.7, 3.4, -9.6, 2)
m.bar((-1.7, 1.2, -4), (-1.7, .9, -9.6), .12, ROPE, sides=3)
m.crate(3, 0, -2, 1.5, 20)
m.barrel(-3, 0, -2.4, 1.5)
m.write()


# --- The masters of the mist, 10 high. Their headgear makes them easy to recognize from afar. The head is a separate
# mesh, whose joint is the neck.
def body(name, about, seed, most=700):
    return Model("Bosses/%sBody" % name, about, seed, most)


def head(name, about, seed, most=700):
    return Model("Bosses/%sHead" % name, about + " From the neck up.", seed, most)


def face(m, skin, wide=2.1, high=2.2, brow=None, mouth=True):
    m.turned(0, -.3, 0, [(0, wide * .76), (.5, wide), (high, wide * 1.04), (high + .3, wide * .8)], skin, sides=8)
    front = -wide * .48
    for e in (-1, 1):
        m.box(e * .52, 1.02, front, .74, .56, .22, EYE)
        m.box(e * .52, 1.1, front - .08, .54, .4, .2, GLOW)
        if brow:
            m.box(e * .54, 1.66, front - .06, .8, .2, .24, brow, roll=e * -9, low=True)
    m.box(0, .55, front - .08, .36, .75, .34, shade(skin, .9), top=(.6, .4))
    if mouth:
        m.box(0, .2, front - .02, .76, .14, .2, shade(skin, .5))


def arm(m, e, elbow, hand, sleeve, skin, thick=.95):
    m.bar((e * 1.5, 5.1, 0), (e * elbow[0], elbow[1], elbow[2]), thick, sleeve, sides=6)
    m.bar((e * elbow[0], elbow[1], elbow[2]), (e * hand[0], hand[1], hand[2]), thick * .9, sleeve, end=1.1, sides=6)
    m.turned(e * hand[0], hand[1] - .35, hand[2], [(0, .6), (.35, .85), (.75, .5)], skin, sides=6, low=True)


BLUE, WEED, CAP = (.26, .38, .58), (.37, .55, .28), (.85, .82, .68)
m = body("Grole", "A harbourmaster who has drowned: a blue coat with gold on the shoulders, and a boat hook.", 100)
m.turned(0, -.1, 0, [(0, 5), (1, 4.8, BLUE), (3.4, 3.6), (4.7, 3.2), (5.6, 1.5)], shade(BLUE, .85), sides=9)
for h in (1.4, 2.7, 4):
    m.turned(0, h, -1.72 - .12 * (3 - h), [(0, .3), (.16, .3)], GOLD, sides=5, tilt=-80, low=True)
arm(m, -1, (2.6, 3.6, -.3), (2.2, 2.4, -1.7), BLUE, (.56, .62, .58))
arm(m, 1, (2.8, 3.7, -.4), (3, 4.1, -1.9), BLUE, (.56, .62, .58))
for e in (-1, 1):
    m.box(e * 1.75, 5.1, 0, 1.9, .4, 1.9, GOLD, roll=e * -14, low=True)
    for k in range(4):
        m.box(e * (2.55 + .02 * k), 4.3, -.66 + .44 * k, .2, .9, .26, shade(GOLD, .85), low=True)
m.bar((3, -.1, -2), (3, 9, -1.9), .3, WOOD, sides=5)
m.bar((3, 8.8, -1.9), (3, 10.4, -1.9), .34, METAL, end=.2, sides=4)
m.bar((3, 9, -1.9), (4, 9.6, -1.9), .26, METAL, sides=4)
m.bar((4, 9.7, -1.9), (4.1, 8.6, -1.9), .24, METAL, end=.1, sides=4)
for x, z in ((-3.6, 1.6), (-4.3, -1), (3.6, 2.2)):  # the remains of his harbor
    m.bar((x, -.2, z), (x + .2, 2 + .5 * (z > 0), z), .8, BEAM, sides=6)
    m.turned(x + .1, 1.1, z, [(0, 1), (.3, 1)], ROPE, sides=6, low=True)
m.write()
m = head("Grole", "The head of Grole: a cap with a crab on it, and a beard of weed.", 101)
face(m, (.56, .62, .58), brow=WEED, mouth=False)
m.turned(0, -1.3, -.12, [(0, .5), (.6, 1.6), (1.5, 2.3)], WEED, sides=8, low=True)
for e in (-1, 1):
    m.bar((0, .5, -1.15), (e * 1, .05, -1.2), .42, shade(WEED, 1.25), sides=4)
    m.bar((e * 1, .1, -1.2), (e * 1.2, -1.2, -1.1), .36, shade(WEED, 1.1), end=.3, sides=4)
m.turned(0, 1.95, 0, [(0, 2.3, IRON), (.55, 2.3, (.6, .58, .5)), (1.2, 3.4, CAP), (1.5, 3.1), (1.6, 2.2)], IRON, sides=9, low=True)
m.box(0, 1.95, -1.3, 1.9, .14, .9, IRON, tilt=-12, low=True)
m.turned(0, 2.75, -1.35, [(0, .75), (.22, .6)], GOLD, sides=7, tilt=-66, low=True)
m.turned(0, 3.5, 0, [(0, 1.1), (.4, 1.7), (.8, .9)], RED, sides=7, deep=.7, low=True)
for e in (-1, 1):
    m.bar((e * .7, 3.9, -.1), (e * 1.45, 4.6, -.3), .28, shade(RED, .85), sides=4)
    m.turned(e * 1.5, 4.5, -.3, [(0, .4), (.4, .7), (.95, .2)], RED, sides=5, low=True)
    m.bar((e * .25, 4.2, -.3), (e * .25, 4.65, -.35), .16, EYE, sides=4)
    for k in (0, 1):
        m.bar((e * .7, 3.7, .1 + .3 * k), (e * 1.3, 3.5, .2 + .4 * k), .16, shade(RED, .8), sides=3)
m.write()

m = body("Pell", "A diver in canvas and copper, who leans on an anchor.", 102)
m.turned(0, -.1, 0, [(0, 5, IRON), (.6, 5, shade(CANVAS, .9)), (1.6, 4.9, CANVAS), (3.6, 4.2), (4.3, 4.3, COPPER), (4.8, 3.9),
    (5.5, 2.4)], IRON, sides=9)
for i in range(8):
    with m.at(turn=45 * i + 20):
        m.box(0, 4.55, -1.95, .34, .34, .3, GOLD, low=True)
arm(m, -1, (2.9, 3.4, -.2), (2.9, 2, -1.4), CANVAS, IRON, 1.25)
arm(m, 1, (3, 3.6, -.3), (3.3, 3.6, -1.9), CANVAS, IRON, 1.25)
m.bar((3.3, 1, -2.1), (3.3, 7.4, -2.1), .5, IRON, sides=5)  # the anchor
m.bar((2.1, 6.3, -2.1), (4.5, 6.3, -2.1), .42, IRON)
m.turned(3.3, 7.2, -2.25, [(0, 1.2), (.3, 1.2)], STEEL, sides=7, tilt=90, low=True)
for e in (-1, 1):
    m.bar((3.3, .5, -2.1), (3.3 + e * 1.7, 1.5, -2.1), .55, IRON, end=.8)
    m.bar((3.3 + e * 1.5, 1.2, -2.1), (3.3 + e * 2.1, 2.4, -2.1), .6, IRON, end=0)
m.box(0, 2.2, -2.1, 1.6, .2, .3, IRON, low=True)
m.write()
m = head("Pell", "The helmet of Pell, full of water, with a hose and a starfish.", 103)
m.turned(0, -.5, 0, [(0, 2.8, GOLD), (.3, 2.9, COPPER), (1, 3.9, shade(COPPER, 1.12)), (2.3, 3.9, COPPER), (3.4, 2.7, shade(COPPER, .9)),
    (3.8, 1.3, GOLD), (4.3, 1.5), (4.5, 1.1)], COPPER, sides=10, low=True)
m.turned(0, 1.1, -1.6, [(0, 2.9), (.45, 2.7), (.5, 2.2, (.25, .55, .6)), (.42, 0)], GOLD, sides=10, tilt=-90)
m.box(0, .35, -2.1, 1.1, 1.5, .14, (.56, .68, .58))
for e in (-1, 1):
    m.box(e * .28, 1.25, -2.2, .36, .34, .12, GLOW)
    m.turned(e * 1.6, 1.1, 0, [(0, 1.5), (.45, 1.3), (.46, .9, IRON), (.4, 0)], GOLD, sides=8, roll=-90 * e)
m.pipe([(2, 1.1, .3), (3.1, 1.4, .8), (3.3, 3.4, 1), (3.2, 4.6, 1)], .5, STEEL, sides=6)
for k in range(5):
    with m.at(-1, 2.85, -.9, tilt=-52, roll=72 * k):
        m.bar((0, 0, 0), (0, .85, 0), .4, (.9, .5, .36), end=0, sides=4)
m.write()

m = body("Osk", "A bellwright in a brown coat, with a hammer on his shoulder and two bells beside him.", 104)
COAT = (.66, .46, .3)
m.turned(0, -.1, 0, [(0, 4.8), (1, 4.6, COAT), (3.4, 3.5), (4.7, 3.2), (5.5, 1.5)], shade(COAT, .8), sides=9)
for k in range(4):
    m.turned(-1.3 + .85 * k, 3.9 - .75 * k, -1.68 - .16 * k, [(0, .8), (.2, .6), (.7, .3)], GOLD, sides=6, low=True)
arm(m, -1, (2.6, 3.6, -.3), (2.4, 2.6, -1.6), COAT, SKIN)
arm(m, 1, (2.8, 3.8, -.5), (2.4, 5, -1.7), COAT, SKIN)
m.bar((2.4, 3.6, -2.2), (2.6, 8.4, 0), .36, WOOD, sides=5)
with m.at(2.65, 8.7, .1, turn=20, tilt=24):
    m.box(0, -.8, 0, 3.2, 1.6, 1.6, STEEL, low=True)
    for e in (-1, 1):
        m.box(e * 1.8, -.95, 0, .5, 1.9, 1.9, METAL, low=True)
for e, h in ((-1, 6.4), (1, 4.6)):  # his bells hang from gallows
    x, z = e * 4.4, 1.8
    for a in (-1, 1):
        m.bar((x + a * 1.2, -.1, z), (x + a * .9, h, z), .34, BEAM)
    m.box(x, h, z, 2.8, .36, .5, BEAM, low=True)
    m.turned(x, h - 2.1, z, [(0, 1.9), (.3, 1.5), (1.3, 1), (1.9, .4)], shade(GOLD, .92), sides=8, low=True)
m.write()
m = head("Osk", "The head of Osk below a cracked bell, with a red beard.", 105)
face(m, SKIN, brow=None, mouth=False)
m.turned(0, -1.2, -.1, [(0, .6), (.6, 1.7), (1.5, 2.35)], BRICK, sides=8, low=True)
m.box(-.5, .3, -1.15, 1, .4, .4, shade(BRICK, 1.15), roll=-8, low=True)
m.box(.5, .3, -1.15, 1, .4, .4, shade(BRICK, 1.15), roll=8, low=True)
m.turned(0, 1.75, 0, [(0, 4.2, shade(GOLD, .9)), (.3, 4, GOLD), (1.2, 3.1, shade(GOLD, .8)), (1.4, 3.1, GOLD), (2.7, 2.6, shade(GOLD, 1.06)),
    (3.3, 1.7), (3.5, .9)], GOLD, sides=10, low=True)
for a, b in (((.1, 4.2, -1.36), (.45, 3.7, -1.5)), ((.45, 3.7, -1.5), (.05, 3.2, -1.6)), ((.05, 3.2, -1.6), (.3, 2.6, -1.8))):
    m.bar(a, b, .17, BEAM, sides=4)
m.pipe([(-.6, 5.1, 0), (-.6, 6, 0), (.6, 6, 0), (.6, 5.1, 0)], .3, IRON, sides=4)
m.write()

ROBE, LILAC = (.5, .4, .66), (.66, .54, .8)
m = body("Gloam", "An old woman in a lilac robe, who waters the mist.", 106)
m.turned(0, -.1, 0, [(0, 5.8), (.9, 5.5, GOLD), (1.2, 5.3, ROBE), (3.3, 3.7, GOLD), (3.55, 3.6, LILAC), (4.7, 2.9), (5.5, 1.4)],
    shade(ROBE, .85), sides=9)
arm(m, -1, (2.7, 3.6, -.4), (2.9, 3.2, -2), LILAC, TAN)
arm(m, 1, (2.5, 3.5, -.4), (2, 2.6, -1.8), LILAC, TAN)
with m.at(-3.1, 1.2, -2.4, 30):  # her watering can
    m.turned(0, 0, 0, [(0, 1.7), (1.5, 1.5), (1.6, 1.1)], COPPER, sides=7, low=True)
    m.bar((-.7, .4, 0), (-2.1, 1.8, 0), .4, COPPER, sides=5)
    m.turned(-2, 1.6, 0, [(0, .3), (.5, 1)], GOLD, sides=6, roll=50, low=True)
    m.pipe([(-.3, 1.5, 0), (-.3, 2.2, 0), (.6, 2.2, 0), (.6, 1.5, 0)], .2, BEAM, sides=4)
for x, z, k in ((3.6, 1.4, 1.5), (4.3, -.6, 1), (-3.9, 1.8, 1.8), (-4.6, .2, 1.1), (2.9, 2.8, .9)):
    m.turned(x, -.1, z, [(0, .5 * k), (1.1 * k, .4 * k)], CREAM, sides=5)
    m.turned(x, .9 * k, z, [(0, 1.6 * k), (.5 * k, 1.3 * k), (.95 * k, .3 * k)], LILAC, sides=7, low=True)
m.write()
m = head("Gloam", "The head of Gloam below a mushroom with white dots.", 107)
face(m, TAN, brow=GREY)
for e in (-1, 1):
    m.turned(e * 1.1, -1.3, .15, [(0, .3), (1, .9), (3.2, .9)], GREY, sides=5, low=True)
m.turned(0, 1.9, 0, [(0, 2, (.62, .58, .46)), (.1, 5, shade(LILAC, .76)), (.6, 5.4, LILAC), (1.5, 4.5, shade(LILAC, 1.08)), (2.3, 3, shade(LILAC, 1.14)),
    (2.8, 1)], LILAC, sides=10, low=True)
for a, t, k in ((250, .55, 1.2), (310, .8, .9), (195, .75, 1), (20, .6, 1.1), (90, .75, .9), (140, .4, .8)):
    x, z = polar(a, 2.55 * t)
    m.turned(x, 4.55 - 1.75 * t * t, z, [(0, k), (.25, .7 * k)], CREAM, sides=6, low=True)
m.write()

BOG = (.47, .56, .28)
m = body("Yorrin", "A man who has stood still for so long that moss and roots have grown over him.", 108, 780)
m.turned(0, -.2, 0, [(0, 6.6, shade(BOG, .9)), (1.2, 5.6, BOG), (3.2, 4.2, shade(BOG, 1.1)), (4.6, 3.6, WEED), (5.6, 1.7)], BOG, sides=9, wild=.04)
for i in range(7):
    t = 2 * math.pi * i / 7 + .4
    m.bar((2.3 * math.cos(t), 1.4, 2.3 * math.sin(t)), (4.6 * math.cos(t), -.2, 4.6 * math.sin(t)), .9, (.42, .33, .24), end=.3, sides=5)
arm(m, -1, (2.9, 3.4, -.2), (3.1, 1.7, -.8), shade(BOG, 1.05), (.46, .36, .28), 1.15)
arm(m, 1, (2.9, 3.4, -.2), (3.1, 1.7, -.8), shade(BOG, 1.05), (.46, .36, .28), 1.15)
for e in (-1, 1):
    for k in range(3):
        x, z = e * (1.5 + .55 * k), -.8 + .5 * k
        m.turned(x, 4.9 - .3 * k, z, [(0, .26), (.5, .24)], CREAM, sides=4)
        m.turned(x, 5.3 - .3 * k, z, [(0, 1), (.4, .6), (.5, .1)], BRICK, sides=6, low=True)
for x, z in ((-4.4, 2.3), (-3.6, 3), (4.2, 2.6), (4.8, 1.4)):
    m.bar((x, -.1, z), (x + .2, 3.6, z), .14, LEAF, sides=3)
    m.turned(x + .2, 3.3, z, [(0, .3), (.2, .46), (1.1, .4), (1.3, .1)], (.5, .3, .18), sides=5, low=True)
m.write()
m = head("Yorrin", "The head of Yorrin, with a heron in its nest.", 109)
face(m, (.46, .36, .28), brow=WEED)
for e in (-1, 1):
    m.box(e * 1.15, -.2, .1, .5, 2.3, 1.5, WEED, top=.8)
m.turned(0, 1.9, 0, [(0, 2, (.42, .32, .2)), (.6, 3.2, (.55, .42, .27)), (1.1, 3.7, (.45, .34, .22)), (.9, 2.6), (.75, 0)], BEAM, sides=9, wild=.05, low=True)
for i in range(8):
    t = 2 * math.pi * i / 8
    m.bar((1.75 * math.cos(t), 2.5 + .2 * (i % 3), 1.75 * math.sin(t)), (1.75 * math.cos(t + .9), 3 - .2 * (i % 2), 1.75 * math.sin(t + .9)), .22,
        (PLANK, WOOD, BEAM)[i % 3], sides=3)
for x in (-.9, -.4):
    m.turned(x, 2.7, -.5, [(0, .5), (.4, .55), (.9, 0)], (.72, .9, .88), sides=6)
HERON = (.45, .55, .66)
m.bar((.5, 2.7, .2), (.5, 4.4, .2), .16, GOLD, sides=4)
m.turned(.5, 4.2, -.1, [(0, .5), (.7, 1.1), (1.9, .9), (2.9, .1)], HERON, sides=6, tilt=62, low=True)
m.bar((.5, 4.7, -.5), (.5, 5.5, -1.1), .42, GREY, end=.7, sides=5)
m.bar((.5, 5.4, -1.1), (.5, 6.5, -.7), .32, CREAM, sides=5)
m.box(.5, 6.4, -.85, .5, .46, .9, CREAM, low=True)
m.bar((.5, 6.6, -1.2), (.5, 6.5, -2.6), .26, GOLD, end=.1, sides=4)
m.bar((.5, 6.8, -.6), (.5, 6.7, .5), .16, EYE, end=.2, sides=3)
m.write()

SEA = (.26, .6, .56)
m = body("Hollowreed", "A tall woman in a teal robe, who plays the flute among reeds.", 110, 780)
m.turned(0, -.1, 0, [(0, 5, LEAF), (.4, 4.9, SEA), (2.6, 3.2, shade(SEA, 1.12)), (4.1, 3.8, LEAF), (4.3, 3.7, SEA), (5.1, 2), (5.6, 1.2)], SEA, sides=9)
for h, c in ((5.3, GOLD), (5.55, BRICK), (5.8, GOLD)):
    m.turned(0, h, 0, [(0, 1.6), (.22, 1.6)], c, sides=8, low=True)
arm(m, -1, (2.5, 4.2, -1), (2, 5.2, -2.1), shade(SEA, .9), (.6, .42, .33), .8)
arm(m, 1, (2.4, 4.3, -1), (.7, 5.7, -1.9), shade(SEA, .9), (.6, .42, .33), .8)
m.bar((-3.7, 4.6, -2.5), (.9, 6.3, -1.9), .5, PLASTER, sides=6)
for t in (.1, .85):
    m.bar((-3.7 + 4.6 * t, 4.6 + 1.7 * t, -2.5 + .6 * t), (-3.4 + 4.6 * t, 4.72 + 1.7 * t, -2.46 + .6 * t), .64, BRICK, sides=6)
for i, (x, z) in enumerate(((-4, 2), (-3.2, 3), (-2.2, 3.5), (2.4, 3.5), (3.4, 2.8), (4.2, 1.7), (4.6, .4))):
    h = 4.6 + 1.3 * (i % 3)
    m.bar((x, -.1, z), (x * 1.06, h, z), .2, LEAF, sides=3)
    m.turned(x * 1.06, h - .3, z, [(0, .3), (.2, .56), (1.4, .5), (1.7, .1)], (.5, .3, .18), sides=5, low=True)
m.write()
m = head("Hollowreed", "The head of Hollowreed with a crown of reeds.", 111)
face(m, (.6, .42, .33), wide=1.9, brow=EYE)
for e in (-1, 1):
    m.turned(e * 1, -1, .25, [(0, .5), (1, 1), (3, .9)], (.27, .48, .26), sides=5, low=True)
m.turned(0, 1.9, 0, [(0, 2.3), (.35, 2.35)], BRICK, sides=8, low=True)
for i in range(11):
    t = 2 * math.pi * i / 11 + .14
    c, s = math.cos(t), math.sin(t)
    h = 3.4 + .8 * (i * 5 % 3)
    m.bar((.85 * c, 2.1, .85 * s), (1.7 * c, 2 + h, 1.7 * s), .5, shade(LEAF, 1 + .12 * (i % 3)), sides=5)
    if i % 3 == 0:
        m.bar((1.2 * c, 3.2, 1.2 * s), (1.55 * c, 2.6 + h * .7, 1.55 * s), .72, (.5, .3, .18), sides=5)
m.write()

# --- Balloons of the attackers
m = Model("Islands/TehlaniBalloon", "A balloon of striped cloth. Its ropes meet at its origin.", 120, most=260)
for i in range(10):
    a, b = (2 * math.pi * k / 10 for k in (i, i + 1))
    ring = lambda t, w, y: (w * math.cos(t), y, w * math.sin(t))
    rows = [(.9, 3.6), (2.9, 5.6), (3.3, 7.6), (2.4, 9.4), (0, 10.2)]
    for (w, y), (v, h) in zip(rows, rows[1:]):
        quad = [ring(a, w, y), ring(a, v, h), ring(b, v, h), ring(b, w, y)]
        m._add([(quad if v else quad[:3], (BRICK, CREAM)[i % 2])])
for i in range(4):
    with m.at(turn=90 * i + 45):
        m.bar((0, .2, -.3), (0, 3.7, -.85), .1, ROPE, sides=3)
m.write()
m = Model("Islands/KovantBalloon", "A balloon of patched canvas with two fins. Its ropes meet at its origin.", 121, most=260)
m.turned(0, 6.6, -4.4, [(0, .6, RUST), (.7, 2.4, CANVAS), (2.7, 4, shade(CANVAS, .92)), (5, 4.1, CANVAS), (7.4, 2.7, RUST), (8.6, .6)], RUST,
    sides=8, tilt=90, low=True)
for e in (-1, 1):
    m.bar((0, 6.6, 3.2), (e * 2.6, 6.6 + e * .8, 4.4), .3, RED, end=2.4)
    for z in (-1.4, 1.4):
        m.bar((e * .3, .2, z * .3), (e * 1.4, 5.2, z), .12, IRON, sides=3)
m.write()
m = Model("Islands/Brawl", "A cloud of dust around fighting people.", 122, most=440)
for i in range(7):
    t = 2 * math.pi * i / 6
    x, z = (2.4 * math.cos(t), 2.4 * math.sin(t)) if i < 6 else (0, 0)
    k = 2.6 + .6 * (i % 3)
    m.turned(x, .3 * (i % 3) + 1.2 * (i == 6), z, [(0, .7 * k, (.8, .74, .62)), (.35 * k, k, (.92, .88, .78)), (.7 * k, .66 * k), (.85 * k, .2 * k)],
        (.8, .74, .62), sides=6, wild=.06, low=True)
for i in range(4):
    t = 2 * math.pi * i / 4 + .5
    m.bar((1.6 * math.cos(t), 2, 1.6 * math.sin(t)), (4 * math.cos(t), 4 + .6 * (i % 2), 4 * math.sin(t)), .22, (METAL, WOOD)[i % 2], sides=4)
    m.turned(3.9 * math.cos(t), 3.9 + .6 * (i % 2), 3.9 * math.sin(t), [(0, .2), (.3, .7), (.8, 0)], (GOLD, STEEL)[i % 2], sides=5, low=True)
m.write()

# --- Marks on the map of the islands
m = Model("Islands/Reticle", "Four marks around a target, 21 from its middle.", 123, most=80)
for i in range(4):
    arc = [math.radians(90 * i + a) for a in (-26, -9, 9, 26)]
    for a, b in zip(arc, arc[1:]):
        m._add([([(r * math.sin(t), 0, r * math.cos(t)) for r, t in ((21, a), (21, b), (19, b), (19, a))], (1, .42, .3, .95))])
    with m.at(turn=90 * i):
        m._add([([(-3, 0, 18.2), (3, 0, 18.2), (0, 0, 14)], (1, .42, .3, .95))])
m.write()
m = Model("Islands/AttackRing", "The outline of all cells within two steps of one, if their corners are 2 from their middle.", 124, most=200)
cells = {(q, r) for q in range(-2, 3) for r in range(-2, 3) if abs(q + r) < 3}
for q, r in sorted(cells):
    x, z = 2 * math.sqrt(3) * (q + r / 2), 3 * r
    corner = lambda k, w: (x + w * math.sin(math.radians(60 * k)), 0, z + w * math.cos(math.radians(60 * k)))
    for k, side in enumerate(((0, 1), (1, 0), (1, -1), (0, -1), (-1, 0), (-1, 1))):
        if (q + side[0], r + side[1]) not in cells:
            ends = lambda w, o: tuple(a + o * (a - b) for a, b in zip(corner(k, w), corner(k + 1, w)))
            other = lambda w, o: tuple(b + o * (b - a) for a, b in zip(corner(k, w), corner(k + 1, w)))
            m._add([([ends(2, 0), other(2, 0), other(1.87, .035), ends(1.87, .035)], (1, 1, 1, .85))])
m.write()
