"""The first cinematic: the old world, the flood, things adrift, and the last continent; and the airships that burn the
sacred tree."""
from shapes import *

# The old world: tall and pale, with slate roofs. Neither side builds like that any more.
WALL, SLATE, WARM = (.84, .8, .72), (.3, .37, .47), (1, .8, .42)


def patch(m, points, across, color):
    """A surface over a grid of points, in facets, visible from above. color(x, y, z) returns the color at the middle of
    each facet."""
    faces = []
    for i in range(len(points) - 1):
        for k in range(across - 1):
            a, b, c, d = points[i][k], points[i + 1][k], points[i + 1][k + 1], points[i][k + 1]
            for corner in (((a, b, c), (a, c, d)) if (i + k) % 2 else ((a, b, d), (b, c, d))):
                middle = [sum(p[j] for p in corner) / 3 for j in range(3)]
                faces.append((list(corner), color(*middle)))
    m._add(faces)


def house(m, x, y, z, w, d, h, turn, lit):
    wall, roof = shade(WALL, m.random.uniform(.86, 1.08)), shade(m.random.choice((SLATE, SLATE, (.5, .3, .27))), m.random.uniform(.9, 1.15))
    with m.at(x, y, z, turn):
        m.box(0, -3, 0, w, h + 3, d, wall)
        rise, a, b = w * .75, w / 2 + .25, d / 2 + .25  # the gable faces the front
        m._add([([(-w / 2, h, -d / 2), (0, h + rise * .93, -d / 2), (w / 2, h, -d / 2)], wall)])
        m._add([([(-a, h - .3, -b), (-a, h - .3, b), (0, h + rise, b), (0, h + rise, -b)], roof),
                ([(a, h - .3, b), (a, h - .3, -b), (0, h + rise, -b), (0, h + rise, b)], shade(roof, .85))])
        for i in range(2):
            for k in range(max(1, int(h / 2.4))):
                if m.random.random() < lit:
                    px, py = (i - .5) * w * .46, h - 1.7 - 2.3 * k
                    pane = [(px - .34, py), (px - .34, py + 1.1), (px + .34, py + 1.1), (px + .34, py)]
                    with lights.at(x, y, z, turn):
                        lights._add([([(a, b, -d / 2 - .05) for a, b in pane], WARM)])
        if m.random.random() < .5:
            m.box(w * .24, h + rise * .3, d * .2, .7, rise * .9, .7, shade(wall, .8))


lights = Model("Cinematics/Scenery/OldTownLights", "The lit windows of the old town in the evening, and the face of its clock.", most=400)
m = Model("Cinematics/Scenery/OldTown", "A town of the old world on its hill, with a tower that is visible from everywhere.", 21, most=2400)
m.turned(0, -3, 0, [(0, 92, (.42, .45, .44)), (5, 76, (.47, .51, .42)), (9, 56, (.5, .55, .42)), (14, 36), (18, 20), (20, 12)], STONE, sides=12, wild=.05)
for n, r, y, h, lit in ((15, 33, 2.5, 5, .7), (12, 24, 6.5, 6.4, .75), (8, 15.5, 11, 7.4, .8), (5, 8.5, 15, 8.5, .8)):
    for i in range(n):
        t = -math.pi / 2 + (i + .5 - n / 2) * 2 * math.pi * .62 / n  # the houses behind the hill are never visible
        t += m.random.uniform(-.05, .05)
        house(m, r * math.cos(t), y, r * math.sin(t), m.random.uniform(3.6, 4.8), 4.6, h * m.random.uniform(.8, 1.25), -90 - math.degrees(t), lit)
# The tower, with its clock, its bell, and a light for ships.
m.box(0, 12, 0, 6, 24, 6, shade(WALL, .96), top=.86)
m.box(0, 35.6, 0, 6.4, 1, 6.4, shade(WALL, .8))
for turn in (0, 90, -90):
    with m.at(0, 32.6, 0, turn):
        m.turned(0, 0, -2.75, [(0, 4.1, BEAM), (.25, 3.7, CREAM), (.3, 3.5)], BEAM, sides=12, tilt=-90, low=True)
        m.bar((0, 0, -3.1), (0, 1.35, -3.1), .24, EYE)
        m.bar((0, 0, -3.1), (.8, -.5, -3.1), .24, EYE)
for x in (-2.4, 2.4):
    for z in (-2.4, 2.4):
        m.bar((x, 36.5, z), (x, 40, z), .6, WALL)
m.turned(0, 37, 0, [(0, 2.2), (.5, 1.9), (1.6, 1.2), (2, .3)], GOLD, sides=8)
m.turned(0, 39.8, 0, [(0, 8.4), (1.6, 6), (7.5, .5), (8, 0)], SLATE, sides=8, low=True)
lights.turned(0, 47.3, 0, [(0, .3), (.6, 1.3), (1.3, 0)], WARM, sides=6)
m.write()
lights.write()

# --- The flood: a wall of water whose crest leans forward. The level crest, the stripes that run up the front and the
# foam that falls from the lip distinguish it from mountains.
m = Model("Cinematics/Scenery/Wave", "The flood: a wall of water with foam on its crest.", 22, most=2400)
rows = ((-30, 0), (-20, 2.4), (-12, 5.5), (-6.5, 10.5), (-4, 16), (-5, 21.5), (-10, 26), (-17, 28.6), (-15, 31), (0, 30.4), (70, -2))  # z and height
n, step = 65, 10
left = -(n - 1) / 2 * step
deep, light, foam = (.08, .24, .33), (.2, .6, .62), (.94, .98, .97)


def swell(i):
    return 1 + .035 * math.sin(i * .31) + .015 * math.sin(i * .83 + 1)


def front(i):
    return 9 * math.sin(i * .27) + (.7 if i % 2 else -.7)  # folds


def lean(i, y):  # the stripes slant to alternating sides
    return max(0, 27 - y) * (.45 * math.sin(i * .23) + .2)


def water(x, y, z):
    return shade(foam, m.random.choice((1, .95))) if y > 28.2 * swell((x - left) / step) else mix(deep, light, min(1, max(0, y / 27)) ** 1.5)


points = [[(left + i * step + lean(i, y), y * swell(i), z + front(i)) for i in range(n)] for z, y in rows]
patch(m, points, n, water)
for i in range(n - 1):  # streaks of foam that rise with the water, on some of the folds
    if m.random.random() < .4:
        low, fraction = m.random.choice((3, 4)), m.random.uniform(.25, .6)
        for k in range(low, 6):
            a, b, c, d = points[k][i], points[k + 1][i], points[k + 1][i + 1], points[k][i + 1]
            near = [[p[0], p[1], p[2] - .25] for p in (a, b, *([u + (v - u) * fraction for u, v in zip(p, q)] for p, q in ((b, c), (a, d))))]
            m._add([(near, mix(light, foam, .12 + .1 * (k - low)))])
spray = []
for i in range(2 * n - 2):  # a fringe of foam, wholly in front of the lip, and spray above it
    x, at = left + (i + .5) * step / 2, (i + .5) / 2
    y, z, r, long = 29.8 * swell(at), front(at) - 19.4, m.random.uniform(3.2, 4.8), m.random.uniform(1.6, 3)
    spray.append(([(x - r, y, z), (x + r, y, z), (x + r * .8, y - long * .7, z - .3), (x, y - long, z - .5), (x - r * .8, y - long * .7, z - .3)], shade(foam, (.93, 1)[i % 2])))
    px, py, r = x + m.random.uniform(-3, 3), 31.4 * swell(at) + 6 * m.random.random() ** 2, m.random.uniform(.4, .9)
    spray.append(([(px - r, py, z), (px, py + r * 1.1, z), (px + r, py - r * .4, z)], foam))
for i in range(2 * n - 2):  # foam at the foot
    x, z, r, h = left + (i + .5) * step / 2 + lean(i / 2, 0), front(i / 2) - 31 - i % 2, m.random.uniform(4, 7), m.random.uniform(1.6, 3.8)
    spray.append(([(x - r, 0, z), (x - r * .8, h * .6, z), (x - r * .25, h, z), (x + r * .6, h * .85, z), (x + r, 0, z)],
                  shade(foam, (.9, .98)[i % 2])))
m._add(spray)
m.write()

# --- Things adrift
m = Model("Cinematics/Raft", "A raft of a door on barrels, with a chair and a lantern.", 23, most=520)
for x in (-1, 1):
    with m.at(x, -.3, -1.1, tilt=90):
        m.barrel(0, 0, 0, 2.4)
for i in range(4):
    m.box((i - 1.5) * .8, .42, 0, .76, .16, 3.4, shade((.34, .52, .5), (.95, 1.05, .9, 1.02)[i]))
for z in (-1.1, 1.1):
    m.box(0, .56, z, 3.1, .1, .3, BEAM)
m.turned(1.1, .6, .1, [(0, .3), (.2, .2)], GOLD, sides=6)
m.bar((-1.2, .5, 1.2), (-1.15, 3.3, 1.2), .14, BEAM)
m.bar((-1.15, 3.2, 1.2), (-.5, 3.3, 1.1), .1, BEAM)
m.lantern(-.5, 2.5, 1.1, 1.1)
m.write()

m = Model("Cinematics/RoofAdrift", "A roof adrift without its house, with its chimney.", 24, most=520)
m.roof(0, -.5, 0, 6, 4.6, 2.6, SLATE, rows=4, wall=WALL, odd=1)
m.box(1.7, .6, -.5, .9, 2.5, .9, (.56, .34, .28))
m.box(1.7, 3, -.5, 1.15, .25, 1.15, STONE)
m.write()

m = Model("Cinematics/Flotsam", "Crates, barrels, a wardrobe and planks on the water.", 25, most=640)
for x, z, turn, roll in ((-3.4, .6, 20, 12), (2.8, -1.6, 60, -16), (4.6, 1.8, 10, 8)):
    with m.at(x, -.45, z, turn, roll=roll):
        m.crate(0, 0, 0, 1.5)
for x, z, turn in ((-.6, -2, 70), (1.2, 2.2, 20)):
    with m.at(x, -.15, z, turn, tilt=90):
        m.barrel(0, 0, 0, 1.4)
with m.at(-.6, -.4, .6, -25, tilt=80):  # the wardrobe floats on its back
    m.box(0, 0, 0, 2, 3.4, 1, (.55, .3, .2))
    m.box(-.48, .25, -.52, .86, 2.9, .08, (.66, .4, .26))
    m.box(.48, .25, -.52, .86, 2.9, .08, (.66, .4, .26))
for x, z, turn in ((-6, -1.4, 15), (6.4, -.6, -30), (.4, 4.4, 65)):
    m.box(x, -.06, z, 3.4, .16, .5, PLANK, turn=turn)
m.write()

m = Model("Cinematics/Wake", "Foam on both sides of a ship under way. Its bow looks to -z.", 28, most=60)
for e in (-1, 1):
    for z, x, long, wide in ((-7.4, .5, 6, .7), (-2.6, 2.6, 7, .9), (3, 3.4, 9, 1.1), (11, 3.8, 12, .8)):
        blade = [(x * e, .07, z), ((x + wide + long * .16) * e, .07, z + long * .6), ((x + long * .22) * e, .07, z + long), ((x + long * .07) * e, .07, z + long * .5)]
        m._add([(blade if e < 0 else blade[::-1], (.92, .97, .96))])
m.write()

# --- Birds: body and wing. The origin of the wing is its joint.
m = Model("Cinematics/Bird", "A white bird, from beak to tail.", 26, most=60)
m.turned(0, 0, -.95, [(0, 0, GOLD), (.3, .13, CREAM), (.5, .34, (.95, .95, .92)), (1, .46), (1.6, .3), (2, .12)], CREAM, sides=5, tilt=90)
m.sheet([(-.1, 0, .9), (.1, 0, .9), (.4, .05, 1.6), (-.4, .05, 1.6)], (.86, .88, .88))
m.write()
m = Model("Cinematics/BirdWing", "The right wing of a white bird; the left one is mirrored.", most=20)
m.sheet([(0, .05, -.4), (1.2, .16, -.55), (1.2, .1, .1), (0, 0, .4)], (.95, .95, .92))
m.sheet([(1.2, .16, -.55), (2.5, -.05, .15), (1.2, .1, .1)], (.35, .4, .46))
m.write()

# --- The last continent: a beach, woods, mountains with snow.
m = Model("Cinematics/Scenery/Continent", "The last continent as it comes out of the mist. Its front is the shore.", 27, most=2400)
n, deep_rows = 44, 15
peaks = [(-150, 92, 62, 46), (-92, 120, 84, 52), (-30, 105, 70, 44), (18, 128, 112, 60), (78, 108, 78, 48), (132, 100, 60, 50), (190, 110, 48, 50), (-205, 105, 44, 50)]


def ground(x, z):
    shore = 14 * math.sin(x * .021) + 8 * math.sin(x * .06 + 2)
    inland = z - shore
    y = -3 + 6 * min(1, max(0, inland / 22)) + 9 * min(1, max(0, (inland - 20) / 50))
    edge = min(1, max(0, (232 - abs(x)) / 50))
    for px, pz, h, w in peaks:
        far = math.hypot(x - px, (z - pz) * 1.1) / w
        if far < 1:
            y += h * (1 - far) ** 1.25
    return y * edge - 4 * (1 - edge)


points = []
for k in range(deep_rows):
    z = -8 + k * 11
    points.append([((i - (n - 1) / 2) * 11 + m.random.uniform(-3, 3), z + m.random.uniform(-3, 3)) for i in range(n)])
points = [[(x, ground(x, z) + m.random.uniform(-.12, .12) * max(0, ground(x, z) - 6) ** .8, z) for x, z in row] for row in points]


def land(x, y, z):
    if y < 2.6:
        return shade((.93, .87, .66), m.random.choice((.95, 1, 1.03)))
    if y > 58:
        return shade((.95, .97, 1), m.random.choice((.94, 1)))
    if y > 32:
        return shade((.52, .54, .56), m.random.uniform(.88, 1.1))
    return shade(mix((.45, .63, .31), (.2, .42, .27), min(1, (y - 2) / 20)), m.random.uniform(.92, 1.08))


patch(m, points, n, land)
for _ in range(230):
    x, z = m.random.uniform(-205, 205), m.random.uniform(18, 80)
    y = ground(x, z)
    if 3.4 < y < 30:
        h = m.random.uniform(6, 10)
        m.turned(x, y - 1, z, [(0, h * .6), (h, 0)], shade((.2, .43, .27), m.random.uniform(.85, 1.3)), sides=5)
m.write()

# --- The attackers of the sacred tree: an airship of the Kovant with its racks, and its rockets.
m = Model("Cinematics/Gunship", "An airship of the Kovant: a patched balloon, a hull below it, rockets on both sides.", 29, most=850)
m.turned(0, 3.1, 5.6, [(0, .5, RUST), (1.2, 2.3, CANVAS), (3.4, 3.5, RED), (4.4, 3.7, CANVAS), (7.6, 3.5, shade(CANVAS, .9)), (9.8, 2.2, IRON), (11.2, .5)],
         CANVAS, sides=10, tilt=-90, low=True)
for e in (-1, 1):
    m.sheet([(e * .6, 3.1, 4.2), (e * 3, 3.5, 5.4), (e * 3, 3.5, 6.9), (e * .4, 3.1, 6)], RED)
    m.bar((e * 1.1, 1.7, -2.2), (e * .9, .4, -2.2), .1, IRON, sides=3)
    m.bar((e * 1.1, 1.7, 2.4), (e * .9, .4, 2.4), .1, IRON, sides=3)
    m.bar((e * .9, .1, .4), (e * 3.1, .9, .4), .26, STEEL)  # a beam that carries a rotor
    m.turned(e * 3.1, .5, .4, [(0, .7), (.5, .8, RED), (.7, .5)], IRON, sides=7, low=True)
    m.box(e * 1.5, -.75, -1, .9, .7, 2.6, PLATE if e > 0 else RUST, low=True)
    for k in (-.22, .22):
        m.turned(e * 1.5 + k, -.4, -2.2, [(0, .3, RED), (.4, .3), (.75, 0)], RED, sides=5, tilt=-90)
m.sheet([(0, 3.9, 4.4), (0, 6.2, 5.8), (0, 6, 7), (0, 3.5, 6.1)], RED)
m.hull(0, -1.2, 0, 2.6, 7.6, [(0, .3, .7, IRON), (.7, .85, .92, shade(PLATE, .95)), (1.3, 1, 1, RED), (1.55, 1, 1, STEEL), (1.6, .8, .85)], PLATE, rise=.25)
m.box(0, .3, 1.4, 1.5, 1, 2, METAL)
m.box(0, .6, .36, 1.2, .5, .08, GLASS)
m.turned(0, -.1, -3.7, [(0, .5, IRON), (.2, .75, LAMP), (.3, .6)], IRON, sides=7, tilt=-80, low=True)
m.write()

m = Model("Cinematics/Rocket", "A rocket of the Kovant. Its tip looks along z.", 30, most=60)
m.turned(0, 0, -.8, [(0, .24, METAL), (1.1, .28, RED), (1.7, 0)], METAL, sides=5, tilt=90, low=True)
for t in (90, 210, 330):
    x, y = math.cos(math.radians(t)), math.sin(math.radians(t))
    m.sheet([(x * .1, y * .1, -.2), (x * .45, y * .45, -.85), (x * .1, y * .1, -.75)], RED)
m.write()
