"""The town of the Kovant: rows of plates, pipes, rust, crates and lights."""
from shapes import *

GRAVEL, AMBER = (.62, .57, .48), (.9, .58, .2)


def floor(m, x, z, w, d, y=.05):
    """Single iron plates on the ground, with gaps."""
    n, k = round(w / 1.7), round(d / 1.7)
    for i in range(n):
        for j in range(k):
            if (i in (0, n - 1) and j in (0, k - 1)) or m.random.random() < .06:
                continue
            rusty = m.random.random() < .14
            m.box(x - w / 2 + w * (i + .5) / n, y, z - d / 2 + d * (j + .5) / k, w / n - .08, .1, d / k - .08,
                mix(PLATE, RUST, .7) if rusty else shade((.56, .57, .56), m.random.choice((.9, .96, 1.03))))


def post(m, x, z, h=2.6, y=0):
    """A lamp; its light is Props/LampLight in the template."""
    m.box(x, y, z, .5, .2, .5, IRON)
    m.bar((x, y, z), (x, y + h, z), .16, STEEL)
    m.bar((x, y + h, z), (x, y + h + .1, z - .6), .14, STEEL)
    m.box(x, y + h - .16, z - .62, .44, .22, .5, LAMP, low=True)
    m.box(x, y + h + .05, z - .62, .56, .1, .62, RUST, low=True)


def window(m, x, y, z, w, h, bars=2):
    m.box(x, y - .1, z, w + .26, h + .2, .16, IRON)
    m.box(x, y, z - .06, w, h, .12, GLASS)
    for i in range(bars):
        m.box(x - w / 2 + w * (i + 1) / (bars + 1), y, z - .11, .09, h, .08, IRON)


m = Model("Region/KovantCommons",
    "The hall of an outpost: half a ship's hull, with a bridge on top, chimneys and an antenna.", 21, most=2800)
m.yard(12.8, 12.4, GRAVEL, rim=False)
floor(m, 0, -3.6, 9.6, 4.2)
m.box(0, 0, 1.3, 9.6, 1.1, 6.6, STEEL)
m.plates(0, .1, -2.02, 9.4, 2.3, METAL, rows=2, odd=.22)
m.box(0, 1.1, 1.3, 9.3, 1.4, 6.3, METAL)
m.plates(4.72, .1, 1.3, 6.2, 2.2, METAL, rows=2, side=-90)
m.plates(-4.72, .1, 1.3, 6.2, 2.2, METAL, rows=2, side=90)
m.vault(0, 2.4, 1.3, 9.6, 6.9, 3.3, (.47, .63, .7), rows=7, odd=3)
for x, w in ((-4.55, 1.3), (2.55, 4.9)):  # the keel of the hull is the ridge of the roof
    m.box(x, 5.6, 1.3, w, .75, .34, RUST, top=(1, .7))
    m.box(x, 6.25, 1.3, w + .1, .16, .44, GOLD)
with m.at(5.2, 4, 1.3):  # the propeller, still in place
    m.bar((-.3, 0, 0), (.75, 0, 0), .5, IRON, sides=6)
    m.turned(.5, 0, 0, [(0, .8), (.4, .7), (.75, .1)], GOLD, sides=7, roll=-90, low=True)
    for t in (0, 90, 180, 270):
        with m.at(.62, 0, 0, tilt=t + 20):
            m.sheet([(-.08, .25, -.12), (-.22, 1.1, -.62), (0, 1.75, -.35), (.22, 1.55, .4), (.1, .25, .14)], (.93, .68, .25), (.8, .55, .2))
m.box(0, 2.3, -2.2, 9.9, .3, .45, RUST)  # the gutter
with m.at(-1.9, 5.1, 1.3):  # the bridge
    m.box(0, -.6, 0, 3.9, 1.1, 3.3, STEEL)
    m.box(0, .5, 0, 3.7, 1.5, 3.1, CREAM, top=(1.06, 1.1))
    m.box(0, .95, -1.62, 3.3, .75, .2, GLASS, tilt=-5)
    for x in (-1.1, 0, 1.1):
        m.box(x, .9, -1.74, .12, .86, .1, IRON, tilt=-5)
    for e in (-1, 1):
        m.box(e * 1.92, .95, -.2, .1, .72, 2, GLASS)
    m.box(0, 2, 0, 4.5, .25, 4, RUST, low=True)
    m.box(0, 2.25, 0, 3.9, .14, 3.3, shade(PLATE, 1.06))
    m.box(-1, 2.38, .6, 1.1, .5, 1, METAL)
    m.box(1, 2.38, -.5, 1.2, .12, 1.2, RED)
    m.box(0, .35, -1.75, 4.2, .14, .7, IRON, low=True)
    for x in (-2, -.7, .7, 2):
        m.bar((x, .4, -2.02), (x, .95, -2.02), .07, GOLD)
    m.bar((-2.05, .95, -2.02), (2.05, .95, -2.02), .08, GOLD)
for x, z, h, w in ((2.4, 2.6, 9.2, .95), (3.7, 2.4, 8, .75)):
    m.turned(x, 3.5, z, [(0, w * 1.3, IRON), (.5, w * 1.25, STEEL), (1, w, RUST), (h - 5.2, w, RED),
        (h - 4.6, w, IRON), (h - 4.2, w * 1.2), (h - 4, w)], RUST, sides=8)
m.bar((.9, 5.4, 3), (.9, 10.6, 3), .16, METAL)
m.bar((.2, 9.3, 3), (1.6, 9.3, 3), .09, METAL)
m.turned(.9, 10.5, 3, [(0, .3), (.2, .55), (.55, .2)], (.95, .3, .18, 0), sides=6, low=True)
m.dish(.9, 8.2, 2.6, 1.6)
m.pipe([(4.95, .2, -.9), (4.95, 3.3, -.9), (4.95, 3.3, 2.6), (3.9, 4.6, 2.6)], .4, COPPER)
m.pipe([(-5, 0, 3.2), (-5, 2.9, 3.2), (-5, 2.9, 0), (-5, .3, 0)], .34, RUST)
# the door
m.box(0, .1, -2.35, 2.9, 2.6, .7, STEEL)
m.box(0, .15, -2.72, 2.1, 2.1, .1, IRON)
for e in (-1, 1):
    m.box(e * .52, .15, -2.78, .96, 2.02, .08, RUST)
    m.box(e * .52, 1.1, -2.84, .7, .3, .05, GOLD)
m.box(0, 2.7, -2.8, 3.5, .16, 1.7, RED, tilt=8, low=True)
m.box(0, 2.35, -2.8, 1, .25, .16, LAMP)
window(m, -3.2, 1.25, -2.2, 1.9, .7)
window(m, 3.2, 1.25, -2.2, 1.9, .7)
m.crate(-4.5, .1, -3.3, 1.25, 6, RUST, IRON)
m.crate(-3.2, .1, -3.5, 1.05, 24, PLATE, STEEL)
m.crate(-4.4, 1.12, -3.3, .95, 30, (.9, .5, .18), IRON)
m.barrel(3.6, .1, -3.2, 1.1, RUST, IRON)
m.barrel(4.5, .1, -3.2, 1.1, (.33, .5, .55), IRON)
m.barrel(4.1, .1, -4, .95, PLATE, RED)
post(m, -5, -5, 3)
post(m, 5, -5, 3)
m.write()

m = Model("Region/KovantWood", "A winch that hauls scrap out of the sea: a drum, a jib, and a propeller on its hook.", 22, most=1500)
m.yard(6.5, 6.3, GRAVEL)
floor(m, .3, -1.2, 5, 3.2)
m.box(-.9, 0, 1.2, 3.5, .5, 2.7, STEEL)
for e in (-1, 1):
    m.box(-.9 + e * 1.45, .5, 1.1, .3, 1.7, 1.3, AMBER, top=(1, .5))
    m.turned(-.9 + e * 1.25, 1.75, 1.1, [(0, 2.5), (.16, 2.5)], RED, sides=10, roll=-90 * e, low=True)
    m.bar((-.9 + e * 1.6, .2, 2.5), (-.9, 6.4, -.9), .34, AMBER)  # the jib
    m.bar((-.9 + e * .98, 2.6, 1.15), (-.9, 4.5, .1), .16, IRON, caps=False)
for i in range(5):  # rope on the drum
    m.turned(-2.05 + i * .46, 1.75, 1.1, [(0, 1.75), (.23, 1.85), (.46, 1.75)], (COPPER, shade(COPPER, 1.14))[i % 2], sides=8, roll=-90, low=True)
m.turned(-1.15, 6.35, -1, [(0, .9), (.2, 1), (.5, .9)], IRON, sides=8, roll=-90, low=True)
m.bar((-.9, 2.5, .6), (-.9, 6.6, -.6), .07, IRON, sides=3, caps=False)
m.bar((-.9, 6.3, -1.4), (-.9, 4.4, -1.4), .07, IRON, sides=3, caps=False)
m.turned(-.9, 4, -1.4, [(0, .3), (.2, .5), (.45, .2)], RED, sides=6, low=True)
for t in (0, 90, 180, 270):  # a ship's propeller
    with m.at(-.9, 3.2, -1.4, turn=14, roll=t + 30):
        m.sheet([(-.14, .2, .06), (-.6, 1, .2), (0, 1.25, 0), (.5, .95, -.2), (.14, .2, -.06)], GOLD, shade(GOLD, .8))
m.turned(-.9, 3.2, -1.65, [(0, .5), (.5, .4)], COPPER, sides=6, tilt=90, low=True)
m.turned(1.9, 0, 1.5, [(0, 1.9, IRON), (.4, 1.8, RUST), (1, 1.8, PLATE), (1.2, 1.8, RUST), (2, 1.7, IRON), (2.4, .9)],
    RUST, sides=8)
m.turned(1.9, 2.3, 1.5, [(0, .75, STEEL), (1.7, .65, RED), (2.1, .65, IRON), (2.3, .85), (2.5, .7)], STEEL, sides=8)
m.pipe([(1.9, 1.5, .6), (1.9, 1.5, .1), (.6, 1.5, .4)], .3, COPPER)
for i in range(4):  # scrap from the sea
    m.box(1.9 + .1 * (i % 2), .1 + i * .2, -1.2, 1.9, .14, 1.2, (RUST, PLATE, (.33, .5, .55), METAL)[i], turn=9 * i - 12)
m.turned(2.6, .1, -2.4, [(0, .9), (.35, .9)], IRON, sides=8)
m.turned(1.7, .1, -2.5, [(0, 1), (.3, .7), (.6, .2)], RUST, sides=6, wild=.14)
m.barrel(-2.7, .1, -2.5, .8, PLATE, RED)
post(m, .9, -2.5, 2)
m.write()

m = Model("Region/KovantYard", "A training yard: a workshop, a crane, targets of scrap.", 23, most=1900)
m.yard(10.2, 7.9, GRAVEL)
floor(m, -2.4, -1.7, 4.6, 2.8)
with m.at(-2.4, 0, 1.9):
    m.box(0, 0, 0, 4.8, .9, 3, STEEL)
    m.plates(0, .1, -1.48, 4.7, 1.7, METAL, rows=1, odd=.3)
    m.vault(0, .9, 0, 4.9, 3.1, 2.6, (.62, .6, .5), rows=6, odd=2, wall=METAL)
    m.box(0, .1, -1.75, 2.2, 2, .6, IRON)
    m.box(0, 2.1, -1.95, 2.7, .16, 1.2, RED, tilt=8, low=True)
    m.box(-.55, .1, -2.08, 1, 1.9, .08, RUST)
    m.box(.55, .6, -2.06, 1, .9, .06, (1, .7, .3, .1))
    m.turned(1.6, 2.6, .5, [(0, .7, STEEL), (1.6, .6, IRON), (1.9, .8)], STEEL, sides=8)
for x in (1, 2.7, 4.3):  # targets
    m.box(x, 0, 2.3, .9, .15, .7, IRON)
    m.bar((x, 0, 2.3), (x, 1.2, 2.3), .2, STEEL)
    m.box(x, 1, 2.2, 1.1, 1.1, .16, CREAM, top=.9)
    m.box(x, 1.25, 2.12, .6, .6, .1, RED)
    m.box(x, 1.42, 2.06, .24, .26, .06, GOLD)
    m.turned(x, 2.05, 2.2, [(0, .5), (.3, .5), (.45, .3)], RUST, sides=7)
with m.at(3.3, 0, -.7, 20):  # a gun under repair
    m.turned(0, 0, 0, [(0, 2.4), (.3, 2.3), (.5, 1.4)], STEEL, sides=8)
    m.box(0, .5, 0, 1.2, 1, 1.5, (.9, .5, .18), top=.85)
    m.bar((0, 1.05, -.6), (0, 1.35, -2.3), .4, STEEL, sides=6)
    m.bar((0, 1.3, -2), (0, 1.38, -2.4), .55, RED, sides=6)
m.bar((.7, 0, .4), (.7, 4.6, .4), .3, RUST)
m.bar((.7, 4.5, .4), (3.6, 4.5, -.4), .26, RUST)
m.bar((.7, 3.2, .4), (1.9, 4.4, .07), .15, IRON)
m.bar((3.3, 4.4, -.3), (3.3, 2.6, -.3), .05, IRON)
m.box(3.3, 2.3, -.3, .3, .3, .3, GOLD, low=True)
m.box(.4, 4.1, .5, .7, .8, .7, IRON, low=True)
for x1, z1, x2, z2 in ((-4.8, -3.4, -1.4, -3.6), (1.4, -3.6, 4.8, -3.3), (4.9, -3.3, 5, .9), (-4.9, -3.4, -5, -.3)):
    n = max(1, round(math.hypot(x2 - x1, z2 - z1) / 1.6))
    turn = -math.degrees(math.atan2(z2 - z1, x2 - x1))
    for i in range(n):
        t = (i + .5) / n
        m.box(x1 + (x2 - x1) * t, 0, z1 + (z2 - z1) * t, 1.5, .75 + .2 * (i % 2), .14,
            (PLATE, RUST, METAL, STEEL)[(i + n) % 4], turn=turn, tilt=3)
        m.box(x1 + (x2 - x1) * i / n, 0, z1 + (z2 - z1) * i / n, .18, 1.15, .18, IRON, turn=turn)
m.crate(-4.4, .1, -.8, 1, 12, RUST, IRON)
m.crate(-4.4, .1, -1.9, .85, 40, PLATE, RED)
m.barrel(-.3, 0, 3, .9, PLATE, RED)
m.barrel(.3, 0, 2.4, .85, RUST, IRON)
post(m, 0, -3.1, 2.3)
m.write()

m = Model("Region/KovantRest",
    "A house for the wounded: a tank on its side, with a white band and a red cross.", 24, most=1100)
m.yard(8, 6, GRAVEL)
floor(m, 0, -1.9, 5, 1.7)
m.box(0, 0, .7, 6.7, .7, 3.9, STEEL)
m.vault(0, .7, .7, 6.6, 3.8, 2.9, (.8, .81, .78), rows=6, odd=1, rib=(.33, .5, .55), wall=CREAM)
m.box(0, 0, -1.4, 1.9, 2.2, .9, CREAM)
m.box(0, .1, -1.9, 1.2, 1.8, .1, (.33, .5, .55))
m.box(0, 2.2, -1.6, 2.3, .16, 1.5, (.33, .5, .55), tilt=6, low=True)
with m.at(1.9, 3.28, -.28, tilt=71):
    m.box(0, 0, -.06, .34, 1.06, .3, RED, low=True)
    m.box(0, .36, -.06, 1.06, .34, .31, RED, low=True)
for x in (-2.2,):
    window(m, x, 1.1, -1.22, 1.2, .7)
m.turned(-2.4, 3.3, 1, [(0, .7, STEEL), (.9, .6, IRON), (1.1, .9), (1.3, .3)], STEEL, sides=7)
m.pipe([(3.55, .2, .2), (3.55, 1.9, .2), (3.55, 1.9, 2), (2.9, 2.5, 2)], .3, COPPER)
m.box(-3, 0, -2.2, 1.7, .4, .6, STEEL)
m.box(-3, .4, -2.2, 1.6, .14, .56, CREAM)
m.crate(3.2, 0, -1.9, .9, 10, CREAM, RED)
m.barrel(2.5, 0, -2.2, .8, (.33, .5, .55), CREAM)
post(m, 1.5, -2.4, 2)
m.write()

m = Model("Region/KovantTotem", "A beacon: a lamp of glass on a mast that leans, held by ropes.", 25, most=500)
m.yard(4, 4, GRAVEL)
m.turned(0, 0, .2, [(0, 3, STEEL), (.35, 2.8, RUST), (.5, 1.5, IRON), (1.2, 1.1)], STEEL, sides=8)
m.bar((0, .9, .3), (.15, 4.2, .1), .62, PLATE, end=.6, sides=6)
m.turned(.15, 4, .1, [(0, .7, RUST), (.25, 1.2), (.4, 1.2)], RUST, sides=8, low=True)
m.turned(.15, 4.4, .1, [(0, .7), (.5, 1.15), (1, .7), (1.2, .2)], (.5, .82, .86, .1), sides=8)
for i in range(3):
    with m.at(.15, 0, .1, 120 * i + 60):
        m.bar((0, 4.2, -.5), (0, .1, -1.75), .06, IRON, sides=3)
        m.box(0, 0, -1.75, .35, .3, .35, STEEL)
        m.bar((0, 4.3, -.6), (0, 5.5, -.5), .08, IRON)
m.crate(1.2, 0, -1.2, .6, 20, RUST, IRON)
m.write()

m = Model("Region/KovantStore", "A storehouse: containers, one on the other, and a crane on rails.", 26, most=1300)
m.yard(6.4, 6.2, GRAVEL)
floor(m, 0, -1.7, 5, 1.8)
def container(x, y, z, w, color, turn=0):
    with m.at(x, y, z, turn):
        m.box(0, 0, 0, w, 1.6, 1.7, color)
        m.box(0, 1.5, 0, w + .1, .16, 1.8, shade(color, .75))
        m.box(0, 0, 0, w + .1, .14, 1.8, shade(color, .75))
        for i in range(round(w / .45)):
            m.box(-w / 2 + .3 + i * .45, .16, -.86, .2, 1.3, .08, shade(color, 1.12))
        for i in range(round(w / .9)):
            m.box(-w / 2 + .45 + i * .9, 1.64, 0, .3, .07, 1.5, shade(color, 1.12))
container(-.9, 0, 1.6, 4, (.33, .5, .55))
container(-.9, 1.66, 1.7, 3.9, RUST, 4)
container(1.9, 0, .7, 3.3, (.86, .56, .22), 90)
container(-1.3, 0, -.3, 3, PLATE, -3)
for e in (-1, 1):
    m.bar((e * 2.9, 0, 2.5), (e * 2.9, 5, 2.5), .26, STEEL)
    m.bar((e * 2.9, 4.9, 2.7), (e * 2.9, 4.9, -.9), .24, RUST)
    m.bar((e * 2.9, 2.8, 2.5), (e * 2.9, 4.8, .8), .14, IRON)
m.box(0, 4.95, -.2, 6.2, .3, .5, RED)
m.box(.8, 4.6, -.2, .9, .5, .8, GOLD, low=True)
m.bar((.8, 4.6, -.2), (.8, 2.9, -.2), .06, IRON)
m.crate(.8, 2.1, -.2, .95, 20, METAL, RED)
m.crate(-2.4, .1, -2.1, .95, 8, RUST, IRON)
m.crate(-1.4, .1, -2.3, .8, 30, PLATE, STEEL)
m.barrel(2.5, .1, -2.2, .9, PLATE, RED)
post(m, .4, -2.5, 2.1)
m.write()

m = Model("Region/KovantLodge", "Quarters: two round tanks with bunks, stairs, and a line of washing.", 27, most=1500)
m.yard(6.4, 6.4, GRAVEL)
floor(m, 0, -1.8, 4.6, 1.8)
m.box(-.3, 0, .8, 4.9, .5, 3, STEEL)
m.plates(-.3, .2, -.72, 4.7, 1.7, CREAM, rows=1, odd=.25)
m.box(-.3, .5, .8, 4.7, 1.6, 2.8, METAL)
m.box(-.3, 2.05, .8, 5.1, .18, 3.3, IRON, low=True)
m.vault(-.7, 2.2, 1, 4, 2.7, 2, (.8, .55, .33), rows=5, odd=2, wall=METAL)
window(m, -1.5, 1, -.84, 1.2, .6, 1)
m.box(.7, .2, -.86, .95, 1.6, .1, RUST)
m.box(.7, 1.85, -1.1, 1.3, .12, .9, RED, tilt=8, low=True)
m.box(-1.4, 2.6, -.42, .9, .6, .1, GLASS)
for i in range(6):
    m.box(2.5, .3 + i * .33, -1.5 + i * .4, .9, .1, .42, PLATE, low=True)
m.bar((2.95, .2, -1.7), (2.95, 2.3, .8), .1, GOLD)
m.turned(-2, 3.6, 1.4, [(0, .6, STEEL), (.9, .5, IRON), (1.1, .8), (1.3, .3)], STEEL, sides=7)
m.bar((-2.8, 0, -2.5), (-2.8, 1.9, -2.5), .1, IRON)
m.bar((-.4, 0, -2.7), (-.4, 1.9, -2.7), .1, IRON)
m.bar((-2.8, 1.85, -2.5), (-.4, 1.85, -2.7), .04, ROPE, sides=3)
for i, c in enumerate((CREAM, (.9, .5, .18), (.33, .5, .55), CREAM)):
    m.sheet([(-2.6 + i * .55, 1.85, -2.52 - i * .04), (-2.15 + i * .55, 1.85, -2.56 - i * .04),
        (-2.15 + i * .55, 1.2, -2.6 - i * .04), (-2.6 + i * .55, 1.15, -2.56 - i * .04)], c)
m.barrel(1.7, .1, -2.4, .85, RUST, IRON)
post(m, .5, -2.6, 2)
m.write()


# The gate: two towers, and the parts between them. All five meshes have the same origin.
def hazard(m, x, y, z, w, h, n):
    """Diagonal stripes, which mark moving parts."""
    m.box(x, y, z, w, h, .1, (.93, .68, .2))
    for i in range(n):
        a = x - w / 2 + w * (i + .25) / n
        m._add([([(a, y, z - .065), (a + h * .5, y + h, z - .065), (a + h * .5 + w / n * .45, y + h, z - .065),
            (a + w / n * .45, y, z - .065)], IRON)])

m = Model("Region/KovantGate", "The towers of an outpost's gate: a lookout with a searchlight, and a lower one.", 28, most=1300)
m.yard(8.6, 4.9, GRAVEL)
for e, h, roof in ((-1, 4.3, (.8, .55, .33)), (1, 3.5, (.33, .5, .55))):
    x = e * 2.95
    m.box(x, 0, 0, 2.6, .8, 3, STEEL, top=.93)
    m.box(x, .8, 0, 2.1, h - .8, 2.5, METAL)
    m.plates(x, .8, -1.3, 2.1, h - .8, METAL, rows=2, odd=.3)
    m.plates(x + e * 1.1, .8, 0, 2.4, h - .8, METAL, rows=2, side=-90 * e, odd=.3)
    for k in (-1, 1):
        m.bar((x + k * 1.08, .5, -1.35), (x + k * 1.08, h, -1.35), .2, RUST)
    m.box(x, h, 0, 2.7, .2, 3.1, IRON, low=True)  # the room on top is wider
    m.box(x, h + .2, 0, 2.3, 1.15, 2.7, CREAM, top=1.06)
    m.box(x, h + .55, -1.38, 1.9, .55, .12, GLASS)
    m.box(x + e * 1.18, h + .55, 0, .12, .55, 1.9, GLASS)
    for k in (-.32, .32):
        m.box(x + k, h + .5, -1.44, .1, .65, .08, IRON)
    m.box(x, h + 1.35, 0, 3, .2, 3.4, shade(roof, .75), low=True)
    m.box(x, h + 1.55, 0, 2.8, .3, 3.2, roof, top=(.7, .7))
    m.box(x, 1.55, -1.62, .5, .35, .4, LAMP, low=True)
    m.box(x, 1.9, -1.62, .64, .1, .56, RUST, low=True)
with m.at(-2.95, 6.15, -.3, 24):  # the searchlight
    m.turned(0, 0, 0, [(0, .9, IRON), (.25, .5), (.5, .4)], STEEL, sides=6)
    m.turned(0, .85, .45, [(0, .6, STEEL), (.25, .95, GOLD), (.8, 1.1, (1, .9, .6, 0)), (.82, .9)], STEEL, tilt=-82)
m.pipe([(4.2, 0, .9), (4.2, 2.9, .9), (3.9, 2.9, .9)], .3, COPPER)
m.crate(-3.7, .04, -2.1, .8, 12, RUST, IRON)
m.barrel(3.7, .04, -2, .8, RUST, IRON)
m.barrel(2.9, .04, -2.2, .7, PLATE, RED)
m.write()

m = Model("Region/KovantGateWhole", "The intact parts between the towers of the gate: a bridge of girders with a signal, and doors.", 29, most=500)
for z in (-.75, .75):
    m.box(0, 3, z, 4.2, .22, .24, RUST, low=True)
    m.box(0, 4.1, z, 4.2, .22, .24, RUST, low=True)
    for i in range(4):
        up = i % 2
        m.bar((-2 + i, 3.15 + up, z), (-1 + i, 4.15 - up, z), .15, STEEL, caps=False)
m.box(0, 4.3, 0, 4.1, .12, 1.7, shade(PLATE, 1.04), low=True)
hazard(m, 0, 3.36, -.95, 3.6, .62, 6)
m.turned(0, 4.4, 0, [(0, .8, IRON), (.3, .6, (.95, .3, .18, 0)), (.75, .6, IRON), (.9, .75), (1.05, .2)], IRON, sides=7)
for e in (-1, 1):  # both doors are open
    with m.at(e * 1.82, .05, -1, e * 62):
        m.box(0, 0, 0, 1.75, 2.85, .16, STEEL)
        for k in range(3):
            m.box(-.56 + k * .56, .12, 0, .46, 2.6, .28, (PLATE, mix(PLATE, RUST, .6), METAL)[(k + e) % 3])
        m.box(0, 1.1, 0, 1.8, .22, .34, (.93, .68, .2), low=True)
m.write()

m = Model("Region/KovantGateBroken", "The parts between the towers of the gate after an attack: the bridge and a door have fallen.", 30, most=400)
with m.at(-.35, 1.65, 0, roll=-38):
    for z in (-.7, .7):
        m.box(0, -.5, z, 4.1, .2, .22, RUST, low=True)
        m.box(0, .5, z, 3.4, .2, .22, RUST, low=True)
        for i in range(3):
            up = i % 2
            m.bar((-1.7 + i * 1.1, -.4 + up, z), (-.6 + i * 1.1, .6 - up, z), .14, STEEL, caps=False)
    m.box(0, .68, 0, 3, .1, 1.5, shade(PLATE, .8), low=True)
with m.at(1, .12, -1.5, 24, tilt=83):
    m.box(0, -1.2, 0, 1.75, 2.6, .16, STEEL, low=True)
    for k in range(3):
        m.box(-.56 + k * .56, -1.1, 0, .46, 2.3, .28, (PLATE, RUST, METAL)[k], low=True)
for x, z, w, c in ((-1.4, -1.5, .9, RUST), (-.5, -2, .6, IRON), (1.3, .9, .8, PLATE), (-.9, 1.3, .7, STEEL)):
    m.box(x, 0, z, w, .3, w * .7, c, top=.8, turn=x * 70, roll=9)
m.turned(-2, 0, -2.1, [(0, .7, IRON), (.25, .6, (1, .5, .15, 0)), (.55, 0)], IRON, sides=6)
m.write()

POLE = ((2.95, 5.3, .5), (2.95, 9, .5))
m = Model("Region/KovantGateFlag", "The flag of a gate with a defender.", 31, most=100)
m.bar(*POLE, .15, STEEL, sides=5)
m.turned(2.95, 8.95, .5, [(0, .15), (.15, .34), (.3, 0)], GOLD, sides=6, low=True)
for i, c in enumerate((RED, CREAM, RED)):  # three rows, bent by the wind
    y = 8.85 - i * .42
    with m.cloth((3, 0, .5), (3, 8, .5)):
        m.sheet([(3, y, .5), (3.8, y - .06, .28), (3.8, y - .48, .28), (3, y - .42, .5)], c)
        m.sheet([(3.8, y - .06, .28), (4.75 - .2 * (i == 1), y, .52), (4.75 - .2 * (i == 1), y - .42, .52),
            (3.8, y - .48, .28)], shade(c, .9))
m.write()

m = Model("Region/KovantGateFlagDown", "The flag of a gate whose defender cannot fight.", 32, most=100)
m.bar(*POLE, .15, STEEL, sides=5)
m.turned(2.95, 8.95, .5, [(0, .15), (.15, .34), (.3, 0)], GOLD, sides=6, low=True)
m.turned(3.1, 5.75, .45, [(0, .2), (.5, .55), (1.4, .3), (1.6, .1)], (.55, .5, .47), sides=5, deep=.5, low=True)
m.write()

m = Model("Region/KovantFood", "A still: a kettle of copper with a bent neck, a barrel in which it drips, and the glasshouse that feeds it.", 33, most=1500)
m.yard(6.5, 6.4, GRAVEL)
for i in range(3):  # one plate for each crate of the harvest
    m.box(-1.7 + 1.7 * i, .05, -2, 1.6, .1, 1.5, shade((.56, .57, .56), (.9, 1.03, .96)[i]))
PANES = (.6, .82, .74, .5)
m.box(-.6, 0, 1.05, 4.5, .7, 3, STEEL)
m.box(-.6, .7, 1.05, 4.3, .3, 2.8, RUST)
m.vault(-.6, .95, 1.05, 4.2, 2.7, 1.9, PANES, rows=6, odd=0, rib=CREAM, wall=PANES)
for x in (-1.3, .1):
    for i in range(6):  # ribs over the glass
        a, b = (math.pi * (i + k) / 6 for k in (0, 1))
        m.bar((x, .98 + 1.93 * math.sin(a) ** .85, 1.05 - 1.47 * math.cos(a)),
            (x, .98 + 1.93 * math.sin(b) ** .85, 1.05 - 1.47 * math.cos(b)), .14, CREAM, caps=False)
m.box(-.6, 2.85, 1.05, 4.7, .16, .3, CREAM, low=True)
m.box(-.6, 0, -.55, 1.2, 1.75, .5, CREAM)  # the door
m.box(-.6, .1, -.83, .8, 1.5, .08, (.33, .5, .55))
m.box(-.6, 1.75, -.75, 1.6, .12, 1, RED, tilt=8, low=True)
for x, w, c in ((-2.15, 1.5, LEAF), (.85, 1.3, (.55, .68, .3))):  # troughs
    m.box(x, 0, -.85, w, .42, .72, RUST)
    m.box(x, .42, -.85, w - .14, .05, .58, (.36, .25, .17))
    for i in range(3):
        m.turned(x - w / 2 + w * (i + .5) / 3, .42, -.85, [(0, .3, shade(c, .85)), (.22, .5, c), (.45, .12)], c,
            sides=5, wild=.06)
m.turned(2.2, 0, 1.3, [(0, 2.5, shade(RUST, .9)), (1, 2.3, IRON), (1.15, 2.5, COPPER), (1.5, 2.9), (2.4, 2.8, shade(COPPER, 1.12)), (3.3, 1.7),
    (3.9, .8), (4.5, .7)], RUST, sides=9)  # the kettle above its fire
m.box(2.2, .12, .1, .9, .6, .14, (1, .58, .2, 0))
m.pipe([(2.2, 4.3, 1.3), (2.2, 5, 1), (2.2, 4.9, 0), (2.4, 3.2, -.7), (2.5, 1.2, -.85)], .5, shade(COPPER, 1.12))
m.turned(2.5, 0, -.85, [(0, 1.3, IRON), (.15, 1.45, (.33, .5, .55)), (1.3, 1.4)], IRON, sides=8)
post(m, -2.8, -2.7, 2)
m.write()

m = Model("Region/KovantKiln", "A smelter: a bottle of iron and brick full of fire, a shed, and a bench with a great coil.", 34, most=1900)
m.yard(8.4, 8.2, GRAVEL)
floor(m, .2, -2.2, 6.8, 3)
CLAY = (.76, .45, .28)
m.turned(-1.3, 0, 1.3, [(0, 4.9, STEEL), (.6, 4.8, IRON), (.7, 4.5, CLAY), (1.5, 4.45, shade(CLAY, .9)), (2.3, 4.2, IRON),
    (2.5, 4.15, CLAY), (3.3, 3.5, shade(CLAY, .92)), (4.1, 2.6, IRON), (4.3, 2.45, shade(CLAY, 1.06)), (5.2, 1.75, STEEL),
    (5.9, 1.6, RED), (6.4, 1.5, IRON), (6.7, 1.85), (7.1, 1.75, (1, .55, .2, 0)), (7.12, 1.2)], CLAY, sides=10)
for k in range(9):  # single odd bricks
    with m.at(-1.3, 0, 1.3, 36 * k + 18):
        m.box(0, .85 + .8 * (k % 2), -2.13, .8, .55, .16, shade(CLAY, (.8, 1.14, .88)[k % 3]), tilt=2)
with m.at(-1.3, 0, -1.1):  # the opening of the furnace
    m.box(0, 0, .2, 2.5, 2.1, 1.1, IRON, top=(.85, .9))
    m.box(0, .45, -.37, 1.5, 1.05, .14, (1, .58, .2, 0), top=(.8, 1))
    m.box(0, .55, -.43, .8, .6, .12, (1, .85, .45, 0), top=(.8, 1))
    m.box(0, 2, .1, 2.9, .2, 1.6, RED, tilt=8, low=True)
    m.box(0, .05, -.85, 1.4, .3, 1, STEEL)
    m.box(0, .35, -.85, 1, .04, .9, (1, .6, .25, .05))
with m.at(2.35, 0, 1.4):  # the shed
    for a in (-1.15, 1.15):
        for b in (-1.3, 1.3):
            m.bar((a, 0, b), (a, 2.4, b), .2, RUST)
    m.plates(0, .1, 1.3, 2.3, 2, METAL, rows=2, odd=.3)
    m.roof(0, 2.35, 0, 2.7, 2.8, .8, (.6, .66, .7), rows=3, over=.3, turn=90, wall=METAL, odd=2, end=IRON)
    m.box(0, 0, -.2, 1.2, .8, .9, IRON, top=.8)
    m.box(0, .8, -.2, 1.4, .25, .7, STEEL)
    m.turned(0, 1.05, -.2, [(0, .5), (.3, .5)], (1, .5, .18, .1), sides=6)
m.pipe([(.6, 2.4, 2), (1.2, 2.4, 2.9), (2.4, 2.4, 3.4), (2.4, .2, 3.4)], .42, COPPER)
m.box(1.9, 0, -1.5, 3, .8, 1.8, IRON, top=.94)  # the bench, and a coil as large as a front door
m.box(1.9, .8, -1.5, 3.3, .18, 2, PLANK)
m.turned(1.9, .98, -1.5, [(0, .8), (3, .7), (3.3, 1)], STEEL, sides=6)
for i in range(6):
    m.turned(1.9, 1.02 + i * .48, -1.5, [(0, 1.5), (.1, 1.9), (.26, 1.9), (.36, 1.5)], (COPPER, shade(COPPER, 1.2))[i % 2], sides=8)
for e in (-1, 1):  # rails, and a cart full of ore
    m.box(.9 + e * .38, .16, -2.95, .1, .1, 1.6, IRON)
with m.at(.9, .24, -3):
    for a, b in ((-1, -1), (1, -1), (-1, 1), (1, 1)):
        m.turned(a * .38 + a * .06, .2, b * .36, [(0, .42), (.1, .42)], IRON, sides=6, roll=-90 * a)
    m.box(0, .25, 0, .85, .7, 1.2, (.9, .5, .18), top=1.25)
    m.turned(0, .85, 0, [(0, 1), (.3, .6), (.4, .2)], (.3, .29, .31), sides=6, wild=.12)
m.turned(-3, 0, -2.3, [(0, 1.5), (.4, 1.1), (.8, .3)], (.27, .27, .3), sides=7, wild=.12)
m.crate(3.1, .1, -2.3, .95, 12, RUST, IRON)
m.crate(3.2, .1, -1.2, .8, 34, PLATE, STEEL)
m.barrel(2.3, .1, -3.1, .85, PLATE, RED)
post(m, -3.3, -3.4, 2.3)
m.write()

m = Model("Region/KovantTool", "A tool room: a tool box as large as a house, with its trays out, a handle, and a spanner.", 35, most=1900)
m.yard(8.4, 8.2, GRAVEL)
floor(m, 0, -2.4, 6.4, 2.6)
CASE = (.3, .52, .66)
m.box(0, 0, 1, 6.4, .5, 3.9, STEEL)
m.box(0, .5, 1, 6, 2.5, 3.5, CASE)
for e in (-1, 1):
    m.box(e * 2.92, .5, -.8, .34, 2.5, .2, METAL)
    m.bar((e * 2.1, 2.6, 1), (e * 2.1, 6.1, 1), .3, METAL)
    with m.at(0, 3.1, 1, roll=0):  # trays that swing out
        m.box(0, .2, e * 1.9, 6.1, .7, 1.5, shade(CASE, 1.14), low=True)
        m.box(0, .92, e * 1.9, 5.7, .02, 1.15, IRON)
        for x in (-2.6, 2.6):
            m.bar((x, -.6, e * 1.2), (x, .4, e * 2.1), .16, METAL)
m.bar((-2.3, 6.1, 1), (2.3, 6.1, 1), .56, (.9, .58, .2), sides=6)
for x, c, k in ((-2.2, RED, 1), (-1.5, GOLD, .8), (-.7, RED, .9), (.3, COPPER, 1), (1.2, GOLD, 1), (2, RED, .8)):  # tools
    m.bar((x - .35, 4.15, -1.15), (x + .2, 4.2, -.8), .26, c, sides=6)
    m.bar((x + .2, 4.2, -.8), (x + .6 * k, 4.22, -.55), .12, METAL)
with m.at(2.5, 3.4, 2.3, turn=-14, roll=-10):  # the spanner, which is visible from afar
    m.box(0, 0, 0, .75, 4.2, .34, METAL)
    m.turned(0, 4.9, -.2, [(0, 1.9), (.42, 1.9)], METAL, sides=8, tilt=90, low=True)
    m.box(0, 5.05, 0, .78, 1.1, .5, IRON, low=True)
with m.at(-2.4, 3.4, 2.5, turn=10, roll=12):  # a hammer
    m.bar((0, 0, 0), (0, 3.4, 0), .36, WOOD, sides=6)
    m.box(0, 3.1, 0, 2, .85, .8, STEEL, low=True)
    m.box(-1.1, 3.02, 0, .4, 1, .95, IRON, low=True)
m.box(0, .2, -.9, 1.9, 2.2, .3, STEEL)  # the door
m.box(-.45, .25, -1.1, .85, 2, .08, RUST)
m.box(.45, .25, -1.1, .85, 2, .08, shade(RUST, 1.12))
m.box(0, 2.45, -1.35, 2.5, .14, 1.2, RED, tilt=8, low=True)
for e in (-1, 1):
    window(m, e * 2, 1.5, -.86, 1.1, .7, 1)
with m.at(-2.4, 0, -2.5):  # a vice on a bench
    m.box(0, 0, 0, 2, .8, .9, RUST)
    m.box(0, .8, 0, 2.2, .12, 1.1, PLATE)
    m.box(-.3, .92, 0, .5, .55, .6, (.33, .5, .55))
    m.box(.35, .92, 0, .3, .55, .6, (.33, .5, .55))
    m.bar((-.9, 1.2, 0), (.9, 1.2, 0), .12, METAL)
with m.at(2.3, 0, -2.6, -12):  # a rack with a numbered slot for each tool
    for x in (-1, 1):
        m.bar((x, 0, 0), (x, 2.1, 0), .14, STEEL)
    m.box(0, .9, 0, 2, 1.1, .1, CREAM, low=True)
    for i in range(5):
        m.box(-.78 + i * .39, 1.05, -.09, .14, .5 + .25 * (i % 2), .08, (IRON, RED, COPPER)[i % 3], low=True)
m.barrel(3.3, 0, -.9, .9, PLATE, RED)
m.crate(-3.4, 0, -.9, .9, 12, (.9, .58, .2), IRON)
post(m, 0, -3.6, 2.4)
m.write()
