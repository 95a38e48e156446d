"""The research hall of the Kovant; and for both sides, the barrels that players fill for their scholars, and the places
around these."""
from shapes import *

BLUE, INK, SAND = (.33, .5, .55), (.17, .36, .56), (.78, .7, .5)


def post(m, x, z, h=2.2):
    m.box(x, 0, z, .5, .2, .5, IRON)
    m.bar((x, 0, z), (x, h, z), .16, STEEL)
    m.bar((x, h, z), (x, h + .1, z - .5), .14, STEEL)
    m.box(x, h - .16, z - .52, .44, .22, .5, LAMP, low=True)
    m.box(x, h + .05, z - .52, .56, .1, .62, RUST, low=True)


# --- Barrels. The building's model has open, empty barrels; these parts go on or into them.
HIGH, WIDE = 1.25, .86
PLACES = ((-1.75, -2.0), (0, -2.45), (1.75, -2.0))  # for both sides


def barrel(m, x, z, color, band):
    with m.at(x, .04, z, size=1):
        m.turned(0, 0, 0, [(0, WIDE, band), (.16, WIDE * 1.07, color), (HIGH * .5, WIDE * 1.2, color),
            (HIGH - .18, WIDE * 1.06, band), (HIGH, WIDE, band), (HIGH, WIDE * .8, shade(color, .55)), (.35, WIDE * .7)],
            color, sides=8)


def parts(side, lid, band, mark, full):
    m = Model("Region/%sOrderLocked" % side, "A sealed lid on a barrel: nobody accepts goods now.", most=80)
    m.turned(0, HIGH, 0, [(0, WIDE * 1.08), (.14, WIDE * 1.08), (.2, WIDE * .8)], lid, sides=8, low=True)
    m.box(0, HIGH + .1, 0, WIDE * 1.15, .12, .16, band, turn=45)
    m.box(0, HIGH + .1, 0, WIDE * 1.15, .12, .16, band, turn=-45)
    m.turned(0, HIGH + .18, 0, [(0, .36), (.12, .3)], RED, sides=6)
    m.write()
    m = Model("Region/%sOrderFill" % side, "An arrow above a barrel: the player has the goods for it.", most=80)
    with m.at(0, HIGH + .35, 0, tilt=-25):  # an arrow that points down
        m.sheet([(0, 0, 0), (-.52, .6, 0), (.52, .6, 0)], mark, mark)
        m.sheet([(-.2, .6, 0), (-.2, 1.25, 0), (.2, 1.25, 0), (.2, .6, 0)], mark, mark)
    m.turned(0, HIGH, 0, [(0, WIDE * 1.1), (.1, WIDE * 1.1), (.1, WIDE * .9)], mark, sides=8)
    m.write()
    m = Model("Region/%sOrderFull" % side, "The goods in a full barrel, heaped up.", 3, most=120)
    m.turned(0, HIGH - .12, 0, [(0, WIDE * .86, full[0]), (.2, WIDE * .78, full[0]), (.36, WIDE * .3)], full[0], sides=8)
    for i, c in enumerate(full[1:]):
        with m.at(.2 * math.cos(2.1 * i), HIGH + .08, .2 * math.sin(2.1 * i), 50 * i):
            m.turned(0, 0, 0, [(0, .2), (.14, .32), (.3, .12)], c, sides=5)
    m.write()


parts("Tehlani", WOOD, BEAM, (1, .85, .4, 0), (LEAF, GOLD, BRICK, (.45, .78, .9)))
parts("Kovant", PLATE, IRON, (1, .85, .4, 0), ((.45, .78, .9), GOLD, RED, CREAM))

m = Model("Region/PostEye", "The eye of a carved post, which turns about its origin.", 70, most=12)
m.box(0, -.05, -.34, .09, .1, .06, EYE)
m.write()

# --- The Tehlani: a place for songs, with three carved posts, a fire and three barrels.
m = Model("Region/TehlaniLoreOrder", "A place for songs: a fire between three carved posts, and three barrels.", 71, most=1500)
m.yard(6.4, 6.2)
m.turned(0, 0, .3, [(0, 4.6, STONE), (.18, 4.5, SAND), (.2, 1.2)], STONE, sides=10)
for i in range(10):  # a ring of stones
    t = 2 * math.pi * (i + .5) / 10
    if math.sin(t) > -.6:
        m.rock(2.35 * math.cos(t), 0, .3 + 2.35 * math.sin(t), .5, .34, shade(STONE, (1, 1.12, .9)[i % 3]))
for x, z, h, c, turn in ((-2.1, 1.7, 4, BRICK, 25), (0, 2.5, 5.2, TEAL, 0), (2.1, 1.7, 3.6, GOLD, -25)):
    with m.at(x, 0, z, turn):
        m.turned(0, 0, 0, [(0, 1.2, STONE), (.25, 1.1)], STONE, sides=6)
        m.box(0, .2, 0, .78, h - .2, .78, shade(BEAM, 1.2), top=.9)
        m.box(0, h * .52, 0, .9, .62, .9, c)  # a painted band, and a face
        for e in (-1, 1):
            m.box(e * .19, h * .74, -.38, .2, .2, .12, CREAM)
            m.sheet([(e * .36, h * .78, 0), (e * 1.05, h * .9, .1), (e * .95, h * .68, .05), (e * .36, h * .62, 0)], c)
        m.box(0, h * .66, -.5, .2, .14, .3, GOLD, top=(1, .5))  # a beak
        m.cone(0, h, 0, 1.5, .95, c, sides=6, rows=2)
        m.turned(0, h + .85, 0, [(0, .16), (.16, .32), (.5, 0)], GOLD, sides=5)
for i in range(5):  # the fire
    t = 2 * math.pi * i / 5
    m.bar((.55 * math.cos(t), .2, .3 + .55 * math.sin(t)), (.08 * math.cos(t), .75, .3 + .08 * math.sin(t)), .2, BEAM, sides=5)
m.turned(0, .3, .3, [(0, .5, (1, .5, .16, 0)), (.4, .66, (1, .62, .2, 0)), (.9, .34, (1, .8, .36, 0)), (1.4, 0)], LAMP, sides=6)
for i, (x, z) in enumerate(PLACES):
    barrel(m, x, z, shade(WOOD, (1, .92, 1.05)[i]), BEAM)
m.bar((-2.6, 0, -.6), (-2.6, 2.1, -.6), .14, BEAM, sides=5)
m.lantern(-2.6, 2.0, -.6, .9)
m.write()

m = Model("People/Singer", "A singer who also dances, with a crown of feathers.", 74, most=260)
m.person(BRICK, TAN, belt=GOLD, hem=.3, wide=1.05, hands=(None, None), sides=6)
m.turned(0, 1.06, 0, [(0, .62, GOLD), (.08, .56, TEAL), (.2, .3)], TEAL, deep=.85, sides=6)
m.turned(0, 1.5, 0, [(0, .47), (.1, .49)], GOLD, sides=7)
for i, c in enumerate((TEAL, BRICK, GOLD, BRICK, TEAL)):
    a = math.radians(-50 + 25 * i)
    x, y = math.sin(a), math.cos(a)
    m.sheet([(.18 * x - .06 * y, 1.5 + .1 * y, .06), (.42 * x - .1 * y, 1.56 + .42 * y, .1), (.56 * x, 1.56 + .62 * y, .14),
        (.42 * x + .1 * y, 1.56 + .42 * y, .1), (.18 * x + .06 * y, 1.5 + .1 * y, .06)], c)
m.write()

# --- The Kovant: a shed for samples, with a rusty roof, a shelf full of colors and three drums.
m = Model("Region/KovantLoreOrder", "A shed for samples: a shelf full of colors, and three barrels.", 72, most=1500)
m.yard(6.4, 6.2, (.62, .57, .48))
for i in range(4):
    for j in range(2):
        m.box(-2.1 + 1.4 * i, .05, -2.5 + 1.4 * j, 1.3, .08, 1.3, shade((.56, .57, .56), (1, .93, 1.05)[(i + 2 * j) % 3]))
m.box(0, 0, 1.2, 5.4, .3, 3, STEEL)
for x in (-2.45, 2.45):
    m.box(x, .3, 1.2, .3, 2.5, 2.7, METAL)
    m.plates(x + (.17 if x > 0 else -.17), .3, 1.2, 2.6, 2.4, METAL, rows=2, side=-90 if x > 0 else 90, odd=.3)
m.box(0, .3, 2.5, 4.8, 3, .2, STEEL)
m.box(0, .3, .2, 4.7, .95, .6, RUST)  # the counter
m.box(0, 1.25, .1, 4.9, .12, .9, PLATE, low=True)
for row, y in enumerate((1.9, 2.65)):  # shelves and their contents
    m.box(0, y - .1, 1.1, 4.7, .1, .7, IRON, low=True)
    for i in range(7):
        c = ((.95, .35, .28), (.5, .85, .95), GOLD, (.52, .8, .42), (.78, .55, .95), (.95, .6, .25))[(i + 3 * row) % 6]
        m.turned(-1.95 + i * .65, y, 1.05, [(0, .4), (.36, .4, CREAM), (.42, .2), (.5, .2)], c + (.45,), sides=5)
with m.at(0, 3.35, 1.0, tilt=12):  # the roof rises to the front
    m.box(0, 0, 0, 6, .16, 4.4, IRON, low=True)
    for i in range(7):
        m.box(-2.55 + i * .85, .14, 0, .8, .12, 4.5, mix(RUST, COPPER, (0, .5, .8, .3)[i % 4]), low=True)
m.turned(1.9, 3.5, 2, [(0, .7, STEEL), (1.3, .6, RED), (1.7, .6, IRON), (1.9, .8)], STEEL, sides=7)
with m.at(-1.4, 3.6, 2.1):  # a glass bulb with a boiling liquid
    m.turned(0, 0, 0, [(0, 1, IRON), (.25, .9, (.5, .9, .7, .2)), (.7, 1.35, (.5, .9, .7, .2)), (1.2, .95, GLASS), (1.5, .45, IRON),
        (1.7, .5)], IRON, sides=8)
m.pipe([(-1.4, 5.2, 2.1), (-1.4, 5.6, 2.1), (.5, 5.6, 2.1), (.5, 3.6, 2.1)], .2, COPPER)
for i, (x, z) in enumerate(PLACES):
    barrel(m, x, z, ((.8, .35, .26), (.86, .62, .25), BLUE)[i], IRON)
    m.box(x, .5, z - .52, .4, .34, .06, CREAM)
post(m, -2.8, -1.2, 2.1)
m.write()

# --- The research hall of the Kovant, where ships are drawn in full size on the floor.
m = Model("Region/KovantLore", "A loft where ships are drawn on the floor: a sawtooth roof, and a plan in white on blue.", 73, most=1900)
m.yard(8.5, 8.3, (.62, .57, .48))
with m.at(0, 0, 1.75):
    m.box(0, 0, 0, 7.6, .5, 4.3, STEEL)
    m.plates(0, .2, -2.1, 7.4, 1.3, METAL, rows=1, odd=.25)
    m.box(0, .5, 0, 7.4, 2.3, 4.1, METAL)
    m.plates(3.74, .3, 0, 4, 2.3, METAL, rows=2, side=-90, odd=.25)
    m.plates(-3.74, .3, 0, 4, 2.3, METAL, rows=2, side=90, odd=.25)
    m.box(0, 1.5, -2.08, 6.4, 1.15, .12, IRON)
    for i in range(5):
        m.box(-2.5 + i * 1.25, 1.58, -2.15, 1.1, .98, .08, (.6, .86, .9, .3))
    m.box(0, 2.75, 0, 7.8, .2, 4.5, IRON, low=True)
    for i in range(3):  # the sawtooth roof: vertical glass, slanted rust
        x = -2.5 + 2.5 * i
        back, front = 2.05, -2.05
        m.loft([[(x - 1.25, 2.95, front), (x - 1.25, 4.9, front), (x + 1.25, 2.95, front)],
            [(x - 1.25, 2.95, back), (x - 1.25, 4.9, back), (x + 1.25, 2.95, back)]], shade(METAL, .96), low=True)
        m.box(x - 1.29, 3.1, 0, .1, 1.55, 3.7, (.6, .86, .9, .3))
        for z in (-1, 0, 1):
            m.box(x - 1.33, 3.05, z * 1.2, .1, 1.7, .1, IRON)
        with m.at(x + .02, 3.98, 0, roll=-38):
            for k in range(4):
                m.box(0, .02, -1.65 + 1.1 * k, 3.35, .14, 1.04, mix(RUST, COPPER, (0, .55, .25, .8)[(k + i) % 4]), low=True)
    m.turned(3.1, 2.8, 1.3, [(0, .8, STEEL), (2.9, .65, BLUE), (3.4, .65, IRON), (3.7, .95)], STEEL, sides=8)
# the floor, and the ship on it
m.box(0, .03, -2.35, 7, .14, 3.3, IRON)
m.box(0, .17, -2.35, 6.7, .05, 3, INK)
for i in range(1, 6):
    m.box(-3.35 + 6.7 * i / 6, .215, -2.35, .04, .02, 3, shade(INK, 1.4))
for i in range(1, 3):
    m.box(0, .215, -3.85 + i, 6.7, .02, .04, shade(INK, 1.4))
WHITE = (.93, .96, .97)
side = [(-2.9, 0), (-2.2, .62), (-1, .92), (.6, .9), (1.9, .58), (2.95, 0)]
for e in (-1, 1):
    for (x1, z1), (x2, z2) in zip(side, side[1:]):
        m.bar((x1, .26, -2.35 + e * z1), (x2, .26, -2.35 + e * z2), .12, WHITE, caps=False)
m.bar((-2.9, .26, -2.35), (2.95, .26, -2.35), .08, WHITE, caps=False)
for x, w in side[1:-1]:
    m.bar((x, .26, -2.35 - w), (x, .26, -2.35 + w), .08, WHITE, caps=False)
with m.at(-3.2, .2, -3.3, 24):  # a pair of compasses, as tall as a person
    m.bar((-.55, 0, 0), (0, 2.3, 0), .14, GOLD)
    m.bar((.55, 0, 0), (0, 2.3, 0), .14, GOLD)
    m.turned(0, 2.2, 0, [(0, .2), (.12, .4), (.3, .3), (.55, .1)], GOLD, sides=6)
    m.bar((-.33, 1, 0), (.33, 1, 0), .07, GOLD)
m.crate(3.7, .05, -.45, .8, 14, RUST, IRON)
for i in range(3):  # rolls of plans
    m.bar((3.1 + .3 * i, .2, -.9), (3.3 + .3 * i, 1.5 - .2 * i, -.62), .22, (CREAM, BLUE, CREAM)[i], sides=6)
post(m, 3.6, -3.7, 2.3)
post(m, -3.7, -.7, 2.1)
m.write()

# --- Kilns of both sides: the part that turns while they work
m = Model("Region/KilnWheel", "A potter's wheel with a pot.", 75, most=120)
m.turned(0, 0, 0, [(0, .5, BEAM), (.42, .4, STONE), (.46, 1.1, shade(STONE, .85)), (.58, 1.1)], BEAM, sides=8)
m.turned(0, .58, 0, [(0, .36, (.72, .42, .27)), (.24, .66), (.46, .5), (.6, .34), (.7, .44)], (.76, .47, .3), sides=6)
m.box(.3, .8, -.02, .1, .14, .1, CREAM)
m.write()
