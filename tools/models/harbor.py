"""Boats and flying mounts of both sides, their landing places, the trading posts, and the crates for orders."""
from shapes import *

# --- A flying mount, modeled in flight. Clips fold its wings.
m = Model("Mounts/SkyreaverBody", "A skyreaver: trunk, tail, legs and saddle. Head and wings are separate meshes.",
    1, most=420)
m.turned(0, 0, -1.15, [(0, .5, CREAM), (.3, .95, TEAL), (1, 1.18, TEAL), (1.9, .9, shade(TEAL, .86)), (2.6, .4)], TEAL,
    sides=8, deep=.92, tilt=90)
m.turned(0, -.16, -1.12, [(0, .5), (.5, .9), (1.2, .95), (1.9, .4)], CREAM, sides=7, deep=.8, tilt=90)  # belly
for i, a in enumerate((-34, -17, 0, 17, 34)):  # tail
    with m.at(0, .02 + .05 * (i % 2), 1.2, a):
        m.sheet([(-.12, 0, 0), (-.24, -.02, 1.5), (0, -.02, 1.95 - abs(a) / 60), (.24, -.02, 1.5), (.12, 0, 0)],
            (TEAL, GOLD, BRICK, GOLD, TEAL)[i])
for e in (-1, 1):
    m.bar((e * .3, -.3, .2), (e * .36, -.9, .3), .28, CREAM, end=.5, sides=5)
    m.bar((e * .36, -.88, .3), (e * .36, -1.3, .1), .12, GOLD, sides=5)
    for t in (-.14, .14, 0):
        m.bar((e * .36 + t, -1.28, .12), (e * .36 + t * 2, -1.36, -.24 if t else .4), .1, GOLD, end=.3)
m.box(0, .5, -.2, .82, .16, 1.15, BRICK, top=(.86, .94))
m.box(0, .62, .3, .66, .42, .16, BEAM, tilt=14)
m.box(0, .62, -.66, .3, .26, .14, GOLD)
for e in (-1, 1):
    m.box(e * .62, .02, -.1, .14, .6, .7, GOLD, roll=e * -14)
    m.box(e * .68, -.2, -.1, .12, .26, .5, BRICK, roll=e * -10)
m.write()

m = Model("Mounts/SkyreaverHead", "The neck and head of a skyreaver, from the shoulders.", 2, most=220)
m.turned(0, -.1, .1, [(0, .72, TEAL), (.5, .56, CREAM), (.95, .46, TEAL), (1.05, .6), (1.35, .62), (1.6, .34)], TEAL,
    sides=8, tilt=-38)
with m.at(0, 1.0, -.86):
    m.bar((0, .02, -.12), (0, -.08, -.72), .36, GOLD, end=.55, sides=6)
    m.bar((0, -.04, -.7), (0, -.42, -.86), .22, shade(GOLD, .85), end=0, sides=5)
    for e in (-1, 1):
        m.box(e * .26, .06, -.16, .06, .13, .13, EYE)
        m.box(e * .24, .2, -.2, .12, .06, .34, CREAM, tilt=10)
    for i, c in enumerate((BRICK, GOLD, BRICK)):
        m.sheet([(-.1 + .1 * i, .24, .05), (-.34 + .34 * i, .5 + .1 * (i == 1), .95 + .2 * (i == 1)),
            (.02 + .04 * i, .18, .3)], c)
m.write()

m = Model("Mounts/SkyreaverWing", "The right wing of a skyreaver, from the shoulder to the elbow.", 3, most=80)
for i in range(5):
    x = .1 + i * .48
    m.sheet([(x - .08, -.03, -.2), (x + .5, -.03, -.3), (x + .46, -.08, 1.3 + .05 * i), (x + .16, -.08, 1.5 + .05 * i),
        (x - .06, -.08, 1.3 + .05 * i)], CREAM if i % 2 else shade(CREAM, .9))
for i in range(4):
    x = .0 + i * .6
    m.sheet([(x, .05, -.35), (x + .64, .05, -.42), (x + .6, .0, .6), (x + .3, 0, .75), (x, .0, .6)],
        shade(TEAL, (1, 1.14)[i % 2]))
m.bar((0, .03, -.3), (2.5, .06, -.5), .3, TEAL, end=.6, sides=5)
m.write()

m = Model("Mounts/SkyreaverTip", "The right wing of a skyreaver, from the elbow.", 4, most=80)
for i in range(6):
    with m.at(.02, -.03 - .012 * i, -.1, 8 - i * 15):
        l = 2.9 - .2 * i
        m.sheet([(0, 0, -.16), (l * .8, 0, -.2), (l, -.02, .04), (l * .8, 0, .2), (0, 0, .16)],
            (GOLD, BRICK, CREAM, CREAM, shade(CREAM, .9), CREAM)[i])
for i in range(3):
    with m.at(0, .05, -.12, -i * 22):
        m.sheet([(0, 0, -.2), (1.2, 0, -.18), (1.4, 0, 0), (1.2, 0, .2), (0, 0, .2)], shade(TEAL, (1, 1.14, 1)[i]))
m.bar((0, .05, -.2), (1.5, .05, -.2), .2, TEAL, end=.4, sides=5)
m.write()

m = Model("Mounts/TehlaniPerch", "The perch of a skyreaver, with a ladder, a nest of cloth and a lantern.", 5, most=540)
m.turned(0, 0, 0, [(0, 2.4), (.2, 2.3), (.35, 1.6)], STONE, sides=7, wild=.05)
m.turned(0, .2, 0, [(0, .95), (.5, .66), (2, .5, BRICK), (2.25, .5, shade(BEAM, 1.15)), (3.3, .56)], shade(BEAM, 1.15),
    sides=7)
m.bar((-2.1, 3.35, 0), (2.1, 3.35, 0), .42, WOOD, sides=6)
m.bar((-1.7, 3.3, 0), (0, 2.1, 0), .22, BEAM)
m.bar((1.7, 3.3, 0), (0, 2.1, 0), .22, BEAM)
for e in (-1, 1):
    m.turned(e * 1.2, 3.1, 0, [(0, .54), (.5, .54)], ROPE, sides=6, roll=0)
    m.turned(e * 2.15, 3.35, 0, [(0, .3), (.2, .5), (.34, .1)], GOLD, sides=6, roll=-90 * e, low=True)
m.bar((-2, 3.2, 0), (-2, 2.7, 0), .04, ROPE)
m.lantern(-2, 2.05, 0, .9)
with m.cloth((1.45, 3.15, -.24), (2, 3.15, -.24)):
    m.sheet([(1.45, 3.15, -.24), (2, 3.15, -.24), (2, 1.9, -.3), (1.72, 1.6, -.3), (1.45, 1.9, -.3)], BRICK)
for e in (-1, 1):
    m.bar((e * .3, 0, -1.5), (e * .3, 3.2, -.45), .1, PLANK)
for i in range(6):
    m.bar((-.34, .45 + i * .46, -1.36 + i * .15), (.34, .45 + i * .46, -1.36 + i * .15), .08, PLANK)
m.barrel(1.3, .05, .8, .8)
m.sack(-1.3, .05, .7, .9)
m.write()

m = Model("Mounts/TehlaniPerchSite", "The site of a future perch: the stones, two posts, and building material on the ground.", 30,
    most=260)
m.turned(0, 0, 0, [(0, 2.4), (.2, 2.3), (.35, 1.6)], STONE, sides=7, wild=.05)
m.turned(0, .2, 0, [(0, .95), (.5, .66), (1.1, .6)], shade(BEAM, 1.15), sides=7)
m.bar((-1.5, .14, -1.5), (1.5, .2, -1.1), .3, WOOD, sides=6)
m.bar((-1.1, .45, -1.2), (1.2, .38, -1.5), .22, PLANK)
m.sack(1.3, .05, .7, .9)
m.barrel(-1.4, .05, .5, .7)
m.write()

m = Model("Mounts/KovantPerch", "The landing place of a thrumbird: a mast with a disk of plates, a ladder and tanks.", 31, most=420)
m.turned(0, 0, 0, [(0, 2.5), (.3, 2.2)], STEEL, sides=8)
m.turned(0, .3, 0, [(0, .8), (1.9, .6, IRON), (2.1, 1.9)], STEEL, sides=8)
m.turned(0, 2.4, 0, [(0, 4.2, PLATE), (.22, 4.4, METAL), (.22, 3.3, shade(PLATE, .92)), (.24, 1.1, RUST)], PLATE, sides=8,
    low=True)
for e in (-1, 1):
    m.bar((e * .3, 0, -1.7), (e * .3, 2.5, -1.55), .08, RUST)
    m.bar((e * 1.6, .3, .2), (e * .3, 1.6, .1), .14, IRON)
for i in range(5):
    m.bar((-.3, .4 + i * .42, -1.68), (.3, .4 + i * .42, -1.68), .07, METAL)
m.turned(1.3, .1, -.9, [(0, .6), (.9, .6, STEEL), (1, .3)], RED, sides=7)
m.write()
m = Model("Mounts/KovantPerchLights", "The lamps and the flag of a thrumbird's landing place that is in use.", 32, most=260)
for k in range(8):
    t = math.pi / 4 * (k + .5)
    m.box(2.02 * math.cos(t), 2.62, 2.02 * math.sin(t), .2, .16, .2, LAMP, top=.7)
m.flag(1.75, 2.6, 1.1, 1.7, RED, pole=STEEL)
m.write()

# --- A flying machine, modeled on the ground. Its rotors turn about y.
m = Model("Mounts/ThrumbirdBody", "A thrumbird: a seat in a cage of pipes, a tank, a tail with a red fin, and skids.", 33,
    most=520)
m.turned(0, .1, -1.3, [(0, .3, GLASS), (.3, .8, GLASS), (.8, 1.02, PLATE), (1.9, .92, shade(PLATE, .9)), (2.5, .4)], PLATE,
    sides=8, deep=.9, tilt=90)
m.box(0, .42, -.1, .8, .3, 1.1, RUST, top=(.8, .9))
m.turned(0, .62, .3, [(0, .56), (.62, .5), (.7, .2)], (.9, .5, .18), sides=7)
m.bar((0, .2, 1.0), (0, .5, 2.9), .26, STEEL, end=.6, sides=6)
m.sheet([(0, .4, 2.3), (0, 1.35, 2.75), (0, 1.3, 3.15), (0, .42, 3.1)], RED)
m.box(0, .48, 2.75, 1.5, .06, .36, PLATE)
for e in (-1, 1):
    m.bar((e * .3, .3, -.2), (e * 2.0, .75, -.2), .2, STEEL, end=.8, sides=6)
    m.turned(e * 2.0, .55, -.2, [(0, .34), (.4, .3)], IRON, sides=7, low=True)
    m.bar((e * .5, -.78, -1.1), (e * .5, -.78, 1.1), .11, RUST)
    for z in (-.6, .6):
        m.bar((e * .3, -.1, z), (e * .5, -.76, z), .09, METAL)
m.box(0, -.12, -1.36, .26, .18, .1, LAMP)
m.write()
m = Model("Mounts/ThrumbirdRotor", "One of the two rotors of a thrumbird, with three blades.", 34, most=60)
m.turned(0, 0, 0, [(0, .22), (.14, .1)], IRON, sides=6)
for a in (0, 120, 240):
    with m.at(0, .07, 0, a):
        m.sheet([(.08, 0, -.1), (1.35, .03, -.15), (1.4, 0, .12), (.08, -.02, .1)], (METAL, METAL, (.95, .6, .2))[a // 120])
m.write()

# --- Boats
m = Model("Boats/RowingBoat", "A rowing boat. Its oars and crates are separate meshes.", 6, most=260)
m.hull(0, -.25, 0, 1.7, 4.6, [(0, .45, .7, BEAM), (.25, .8, .88, BRICK), (.5, .95, .97, CREAM), (.62, 1, 1, PLANK),
    (.7, 1, 1.01, PLANK), (.7, .86, .92, shade(WOOD, .85)), (.28, .7, .8)], WOOD, rise=.22)
for z in (-.95, .2, 1.35):
    m.box(0, .28, z, 1.3, .08, .34, PLANK)
for e in (-1, 1):
    m.box(e * .82, .44, .5, .1, .2, .12, BEAM)
m.bar((0, .5, -2.2), (0, 1.15, -2.5), .12, BEAM)
m.lantern(0, .72, -2.72, .7)
m.write()
m = Model("Boats/Oar", "The right oar of a rowing boat, from the rim. It dips when it turns about z, and sweeps about y.", most=40)
m.bar((-.75, .12, 0), (1.55, -.3, 0), .07, PLANK, sides=5)
m.sheet([(1.45, -.26, -.07), (2.2, -.42, -.17), (2.25, -.43, .17), (1.45, -.26, .07)], BRICK)
m.write()

# --- Orders of boats, in the window of the trading post: an open crate, the goods in it, and the lid of the packed
# crate. The crate is 1 wide.
def open_crate(m, wall, band, floor):
    m.box(0, 0, 0, .96, .06, .96, floor)
    for turn in (0, 90, 180, 270):
        with m.at(turn=turn):
            for row in range(3):
                m.box(0, .02 + row * .22, -.47, .98, .2, .06, shade(wall, (.92, 1, 1.08)[row]), low=True)
            for e in (-1, 1):
                m.box(e * .45, 0, -.5, .12, .72, .07, band)

m = Model("Boats/TehlaniCrate", "An open crate of boards.", 11, most=300)
open_crate(m, PLANK, BEAM, shade(WOOD, .7))
m.write()
m = Model("Boats/TehlaniCrateReady", "The goods for a crate of the Tehlani: sacks and a jar.", 12, most=220)
m.sack(-.2, .1, .14, .75)
m.sack(.2, .1, .2, .7, CREAM)
m.turned(.08, .1, -.18, [(0, .24), (.2, .42), (.42, .4), (.52, .22), (.62, .26, TEAL), (.7, .26)], BRICK, sides=8)
m.write()
m = Model("Boats/TehlaniCrateFull", "The lid of a Tehlani crate, tied and sealed.", 13, most=200)
m.box(0, .68, 0, 1.1, .1, 1.1, WOOD, low=True)
for x in (-.32, 0, .32):
    m.box(x, .77, 0, .28, .03, 1.04, PLANK)
m.box(0, .78, 0, .09, .06, 1.14, ROPE)
m.box(0, .78, 0, 1.14, .06, .09, ROPE)
for e in (-1, 1):
    m.box(0, .1, e * .53, .09, .7, .05, ROPE)
m.turned(0, .83, 0, [(0, .34), (.05, .3)], LEAF, sides=8)
m.write()
m = Model("Boats/KovantCrate", "An open crate of plates.", 14, most=300)
open_crate(m, PLATE, STEEL, IRON)
m.write()
m = Model("Boats/KovantCrateReady", "The goods for a crate of the Kovant: drums and a coil.", 15, most=240)
m.turned(-.2, .08, .16, [(0, .34), (.2, .38, COPPER), (.26, .38, RUST), (.58, .34)], RUST, sides=8)
m.turned(.2, .08, .2, [(0, .34), (.2, .38, METAL), (.26, .38, RED), (.5, .34)], RED, sides=8)
m.turned(.06, .3, -.2, [(0, .44), (.08, .44, COPPER), (.28, .4, STEEL), (.36, .44)], STEEL, sides=8)
m.write()
m = Model("Boats/KovantCrateFull", "The lid of a Kovant crate, bolted and stamped.", 16, most=200)
m.box(0, .68, 0, 1.1, .1, 1.1, STEEL, low=True)
m.box(0, .77, 0, .9, .05, .9, METAL)
for e in (-1, 1):
    m.box(e * .34, .8, 0, .1, .05, 1.14, IRON)
    for f in (-1, 1):
        m.turned(e * .34, .84, f * .36, [(0, .12), (.04, .1)], COPPER, sides=6)
m.box(0, .82, 0, .36, .03, .26, LEAF)
m.write()

# --- Orders in a boat: a crate for each, a sign that the player has the goods for it, and its lid.
def order_crate(m, wall, inside):
    m.box(0, 0, 0, .62, .42, .62, wall)
    m.box(0, .41, 0, .48, .02, .48, inside)

def pennant(m, color):
    m.bar((.24, .4, .24), (.24, 1.5, .24), .06, BEAM, sides=3)
    m.sheet([(.24, 1.5, .24), (.24, 1.08, .24), (.86, 1.29, .24)], color)

m = Model("Boats/TehlaniOrder", "A crate for an order, still empty.", 20, most=40)
order_crate(m, WOOD, shade(BEAM, .7))
m.write()
m = Model("Boats/TehlaniOrderFill", "A golden pennant: the player has the goods for this crate.", 21, most=40)
pennant(m, GOLD)
m.write()
m = Model("Boats/TehlaniOrderFull", "The lid of the crate, tied, and a green pennant.", 22, most=60)
m.box(0, .4, 0, .7, .1, .7, PLANK, low=True)
m.box(0, .48, 0, .14, .04, .72, TEAL)
pennant(m, LEAF)
m.write()
m = Model("Boats/KovantOrder", "A crate for an order, still empty.", 23, most=40)
order_crate(m, PLATE, IRON)
m.write()
m = Model("Boats/KovantOrderFill", "A golden pennant: the player has the goods for this crate.", 24, most=40)
pennant(m, GOLD)
m.write()
m = Model("Boats/KovantOrderFull", "The lid of the crate, bolted, and a green pennant.", 25, most=60)
m.box(0, .4, 0, .7, .1, .7, METAL, low=True)
m.box(0, .48, 0, .72, .04, .14, RUST)
pennant(m, LEAF)
m.write()

m = Model("Boats/KovantBarge", "A barge of plates on two drums, with fenders and a lamp.", 26, most=420)
for e in (-1, 1):
    m.turned(e * .58, 0, -2.3, [(0, .2, RED), (.35, .62, STEEL), (1.3, .62, shade(STEEL, 1.1)), (2.6, .62, STEEL),
        (3.9, .62, RUST), (4.5, .4)], STEEL, sides=8, tilt=90, low=True)
for i in range(5):
    m.box(0, .14, -1.72 + i * .86, 1.62, .1, .82, shade(PLATE, (1, .93, 1.05, .96, 1)[i]), low=True)
for e in (-1, 1):
    m.box(e * .84, .2, 0, .1, .36, 4.3, RUST if e < 0 else METAL)
    m.box(e * .84, .55, .1, .14, .14, .3, IRON)
m.box(0, .2, -2.1, 1.7, .42, .1, RED)
m.box(0, .2, 2.1, 1.7, .42, .1, METAL)
m.box(0, .24, -.35, 1.3, .14, .4, COPPER)
m.bar((0, .4, -2.14), (0, 1.3, -2.4), .1, STEEL)
m.lantern(0, .92, -2.5, .7)
m.write()

m = Model("Boats/Ferry", "A broad ferry: a striped awning, benches, and a mast for the bell.", 27, most=500)
m.hull(0, -.35, 0, 2.6, 6.6, [(0, .5, .74, BEAM), (.3, .86, .9, TEAL), (.58, .97, .98, CREAM), (.7, 1.01, 1, PLANK),
    (.8, 1.01, 1.01, PLANK), (.8, .9, .94, shade(WOOD, .85)), (.32, .78, .84)], WOOD, rise=.26)
for z in (-1.5, -.5, .5):  # benches along both sides of the aisle
    for e in (-1, 1):
        m.box(e * .62, .3, z, .8, .1, .42, PLANK)
for e in (-1, 1):
    for z in (-1.95, .95):
        m.bar((e * 1.02, .3, z), (e * 1.02, 2.1, z), .1, BEAM, sides=4)
for i in range(6):  # the awning, which sags between its posts
    a, b = -2.2 + i * .57, -2.2 + (i + 1) * .57
    for e in (-1, 1):
        m.sheet([(0, 2.62, a), (0, 2.62, b), (e * 1.35, 2.02, b), (e * 1.35, 2.02, a)], (GOLD, CREAM)[i % 2])
m.bar((0, 2.6, -2.3), (0, 2.6, 1.32), .1, BEAM, sides=4)
m.bar((0, .4, -2.7), (0, 3.3, -2.7), .13, BEAM, sides=5)
m.bar((0, 3.16, -2.62), (0, 3.16, -3.3), .09, BEAM, sides=4)
m.sheet([(0, 3.3, -2.7), (0, 2.94, -2.7), (0, 3.1, -1.8)], BRICK)
m.crate(-.3, .1, 2.7, .55, 12)
m.sack(.4, .1, 2.5, .6)
m.bar((0, .7, 3.15), (0, 1.35, 3.4), .1, BEAM)
m.lantern(0, 1.3, 3.42, .7)
m.write()
m = Model("Boats/Bell", "The bell of the ferry. It swings about its upper end.", 28, most=80)
m.turned(0, -.5, 0, [(0, .5), (.08, .42), (.3, .3), (.44, .16), (.5, .08)], GOLD, sides=7, low=True)
m.bar((0, -.46, 0), (0, -.62, 0), .1, IRON, sides=4)
m.write()

m = Model("Boats/TehlaniShip", "A ship for long journeys: two masts, a deckhouse at the stern, lanterns.", 8, most=1500)
m.hull(0, -.9, 0, 4.8, 15, [(0, .35, .72, shade(BEAM, .8)), (.75, .78, .86, BEAM), (1.3, .94, .94, (.56, .36, .22)),
    (1.75, 1, .98, TEAL), (2.05, 1.03, 1, PLANK), (2.3, 1.04, 1.02, BEAM), (2.36, .96, .95, shade(WOOD, .9)), (1.75,
    .94, .93, PLANK), (1.74, .1, .1)], WOOD, rise=.75)
m.hull(0, .9, 3.0, 4.1, 7.4, [(0, .9, .9), (.1, .9, .9)], PLANK, rise=0)
m.box(0, 1.0, 5.0, 3.6, 1.8, 3.2, PLASTER, top=(1.05, 1.04))
m.roof(0, 2.8, 5, 3.3, 3.7, 1.15, BRICK, rows=3, over=.35, turn=90, odd=1)
for x in (-.95, .95):
    m.box(x, 1.65, 3.36, .7, .75, .1, BEAM)
    m.box(x, 1.73, 3.32, .52, .58, .1, PANE)
m.box(0, 1, 3.34, .7, 1.35, .12, BEAM)
for e in (-1, 1):
    for z in (4.2, 5.4):
        m.box(e * 1.86, 1.75, z, .1, .62, .6, PANE)
    for z in (-3.6, -1.9, -.2, 1.5):
        m.box(e * 2.36 * (1 - (z / 11) ** 2), .62 + .9 * (z / 7.5) ** 2, z, .14, .36, .36, GOLD, turn=0)
m.bar((0, 2.3, -7.2), (0, 4.1, -10.4), .26, BEAM, end=.5, sides=6)  # the bowsprit, and the golden head of a bird
m.bar((0, 1.2, -6.5), (0, 2.5, -8.1), .6, GOLD, end=.8, sides=6)
m.box(0, 2.3, -8.25, .5, .5, .7, GOLD, low=True, tilt=8)
m.bar((0, 2.55, -8.55), (0, 2.3, -9.2), .3, BRICK, end=.1, sides=5)
for z, h, w, k in ((-2.8, 10.5, 5.4, 1), (1.6, 12.4, 6.2, 1.12)):
    m.bar((0, .6, z), (0, h, z), .38, BEAM, end=.45, sides=7)
    with m.at(0, 0, z, 26):  # braced, so that the sails also show from the side
        m.bar((-w / 2, h - 2.3, -.2), (w / 2, h - 2.3, -.2), .18, WOOD, sides=5)
        m.bar((-w * .56, 3.5, -.2), (w * .56, 3.5, -.2), .18, WOOD, sides=5)
        m.sail(0, h - 2.35, -.25, w * 1.08, h - 5.9, [CREAM, TEAL if k > 1 else CREAM, TEAL, CREAM, shade(CREAM, .96)],
            belly=1.5)
    m.turned(0, h - 1.5, z, [(0, .6), (.12, 1), (.62, 1.1), (.64, .9)], WOOD, sides=7, low=True)
    m.sheet([(.08, h + .6, z), (1.9, h + .3, z + .2), (.08, h, z)], BRICK)
    m.bar((0, h, z), (0, h + .7, z), .1, GOLD)
    for e in (-1, 1):
        m.bar((e * 2.2, 1.5, z + .7), (0, h - 1.6, z), .06, ROPE, sides=3, caps=False)
        m.bar((e * 2.2, 1.5, z + 1.5), (0, h - 1.6, z), .06, ROPE, sides=3, caps=False)
m.sheet([(0, 8, -3.3), (0, 4.2, -10), (1.1, 3.7, -4.6)], (.93, .46, .32), (.93, .46, .32))
m.lantern(0, 3.9, 6.8, 1.3)
m.lantern(-1.9, 2.6, 3.3, .9)
m.lantern(1.9, 2.6, 3.3, .9)
m.crate(-1, .95, .2, 1, 10)
m.barrel(1.1, .95, -.3, .9)
m.crate(.2, .95, -4.2, .9, 30, PLANK, BRICK)
m.sack(-1, .95, -1.1, 1)
m.write()

m = Model("Boats/KovantShip", "A steamer of plates for long journeys: a paddle wheel on each side, funnels, a crane and crates.", 31, most=1500)
m.hull(0, -.9, 0, 4.8, 15, [(0, .4, .76, IRON), (.7, .82, .88, RUST), (1.15, .95, .95, shade(PLATE, .92)),
    (1.75, 1, .98, RED), (2.05, 1.03, 1, METAL), (2.3, 1.04, 1.02, STEEL), (2.36, .96, .95, IRON),
    (1.75, .94, .93, shade(PLATE, 1.06)), (1.74, .1, .1)], PLATE, rise=.55)
for e in (-1, 1):  # paddle wheels below their covers
    with m.at(e * 2.75, .7, .6, roll=90):
        m.turned(0, -.5, 0, [(0, 3.3, IRON), (.18, 3.3, STEEL), (.82, 3.3, IRON), (1, 3.3)], STEEL, sides=10, low=True)
        m.turned(0, -.62, 0, [(0, .9, RED), (1.24, .9)], RED, sides=6, low=True)
    m.box(e * 2.75, 1.55, .6, 1.25, .95, 3.5, RUST if e > 0 else PLATE, top=(1, .66))
    m.bar((e * 2.35, 1.2, -1.6), (e * 2.35, 2.1, -4.6), .12, STEEL)
with m.at(0, .85, 2.6):  # the deckhouse, with the helmsman on top
    m.box(0, 0, 0, 3.5, 1.7, 4.6, METAL)
    m.plates(0, 0, -2.34, 3.4, 1.65, shade(PLATE, 1.1), rows=2, odd=.3)
    for e in (-1, 1):
        for z in (-1.3, 0, 1.3):
            m.box(e * 1.76, .65, z, .1, .6, .8, GLASS)
    m.box(0, 1.7, 0, 3.9, .16, 5, STEEL)
    m.box(0, 1.86, -1.2, 2.3, 1.3, 1.7, CANVAS)
    m.box(0, 2.3, -2.08, 1.9, .6, .08, GLASS)
    m.vault(0, 3.16, -1.2, 2.5, 2.1, .55, RUST, rows=3, odd=1)
    for z, h in ((.75, 3.9), (2, 3.3)):
        m.turned(0, 1.8, z, [(0, 1.15, STEEL), (h * .62, 1, RED), (h * .82, .98, IRON), (h * .9, 1.2), (h, 1.15)], STEEL,
            sides=8)
m.bar((0, .6, -2.2), (0, 8.2, -2.2), .4, STEEL, end=.6, sides=6)  # a mast for lifting crates
m.bar((0, 2.4, -2.4), (0, 5.6, -7), .24, RED, end=.7)
m.bar((0, 7.7, -2.2), (0, 5.5, -6.9), .07, IRON, sides=3, caps=False)
m.bar((0, 5.5, -6.9), (0, 3.3, -6.9), .06, IRON, sides=3, caps=False)
m.crate(0, 2.5, -6.9, 1, 20, RUST, IRON)
for e in (-1, 1):
    m.bar((e * 2.2, 1.4, -1.2), (0, 7.4, -2.2), .06, IRON, sides=3, caps=False)
with m.cloth((0, 7.1, -2.2), (0, 8.1, -2.2)):
    m.sheet([(0, 8.1, -2.2), (0, 7.1, -2.2), (2.3, 6.9, -1.9), (1.7, 7.5, -2), (2.3, 8, -1.9)], RED)
m.box(0, 1.4, -7.1, 1.3, .9, 1.1, GOLD, top=.6, low=True)
m.crate(-1, .85, -4.2, 1.1, 8, PLATE, STEEL)
m.crate(.9, .85, -3.7, 1.2, 30, (.9, .5, .18), IRON)
m.barrel(-.9, .85, -2.9, .9, (.33, .5, .55), IRON)
m.barrel(.4, .85, -5.2, .9, RUST, IRON)
m.lantern(0, 1.9, 6.9, 1.3, RED)
m.lantern(-1.8, 2.7, .2, .9, IRON)
m.lantern(1.8, 2.7, .2, .9, IRON)
m.write()

# --- The trading post of the Tehlani, at the shore
m = Model("Region/TehlaniOrder",
    "A trading post on piles, with a crane, a striped awning and goods. Its jetty is a separate mesh.", 9, most=1800)
for x in (-3.8, -1.3, 1.3, 3.8):
    for z in (-2.9, 1.7):
        m.bar((x, -2.4, z), (x, .35, z), .34, BEAM, sides=6)
for i in range(9):
    m.box(-3.75 + i * .94, .22, -.6, .88, .16, 5.6, shade(PLANK, (1, .92, .97)[i % 3]), low=True)
with m.at(-.9, .38, .9):
    m.box(0, 0, 0, 5.3, .35, 3.3, STONE)
    m.box(0, .35, 0, 5, 2.5, 3, PLASTER)
    for x in (-2.5, -.6, 2.5):
        m.box(x, .35, -1.5, .22, 2.5, .2, BEAM)
    for x in (-2.5, 2.5):
        m.box(x, .35, 1.5, .22, 2.5, .2, BEAM)
    m.box(0, 2.68, 0, 5.2, .22, 3.2, BEAM)
    m.roof(0, 2.85, 0, 5, 3, 2.1, TEAL, rows=5, odd=3)
    m.box(-1.55, .35, -1.54, 1, 1.85, .12, BEAM)
    m.box(-1.55, .35, -1.6, .78, 1.68, .1, shade(BEAM, .75))
    # the counter
    m.box(1, 1.05, -1.54, 2.5, 1.2, .12, BEAM)
    m.box(1, 1.15, -1.6, 2.3, 1, .1, PANE)
    m.box(1, .95, -1.85, 2.7, .12, .6, WOOD, low=True)
    # awning
    for i in range(6):
        m.box(-.25 + i * .5, 1.95, -2.0, .5, 1.25, .09, (CREAM, BRICK)[i % 2], tilt=58, low=True)
    for x in (-.45, 2.45):
        m.bar((x, 0, -2.45), (x, 2, -2.45), .1, WOOD)
    for i, c in enumerate((GOLD, LEAF, BRICK, GOLD)):
        m.turned(.2 + i * .52, 1.07, -1.85, [(0, .34), (.16, .42), (.3, .14)], c, sides=6)
    m.box(1.7, 4.0, .5, .7, 1.6, .7, STONE)
    m.box(1.7, 5.55, .5, .9, .18, .9, shade(STONE, .75))
with m.at(3.3, .38, .4, -38):  # the crane
    m.turned(0, 0, 0, [(0, 1.1), (.25, 1)], STONE, sides=8)
    m.bar((0, .2, 0), (0, 3.9, 0), .34, BEAM, sides=6)
    m.bar((0, 3.7, .9), (0, 4.7, -3), .26, WOOD)
    m.bar((0, 1.8, 0), (0, 4.2, -1.2), .16, WOOD)
    m.box(0, 3.2, .9, .6, .6, .5, STONE)
    m.bar((0, 4.65, -2.9), (0, 2.4, -2.9), .05, ROPE)
    m.sack(0, 1.7, -2.9, 1.1)
    m.turned(.18, 1.2, -.1, [(0, .8), (.16, .8)], GOLD, sides=8, roll=-90, low=True)
m.crate(-3.6, .38, -2.1, 1, 8)
m.crate(-2.7, .38, -2.5, .85, 30, PLANK, BRICK)
m.crate(-3.5, 1.16, -2.15, .75, 25, PLANK, TEAL)
m.barrel(-3.9, .38, -.9)
m.barrel(1, .38, -2.7, .9)
m.barrel(1.75, .38, -2.9, .8)
m.sack(-1.7, .38, -2.7, .9)
m.lantern(-4.2, 2.3, -3.2, 1.1)
m.bar((-4.2, .3, -3.2), (-4.2, 2.3, -3.2), .16, BEAM, sides=5)
m.flag(-3.6, 3, 1.1, 3.4, BRICK, w=1.3)
m.write()
m = Model("Region/TehlaniOrderJetty", "The jetty for the boats of the trading post. It leads to the south.", 10, most=540)
for i in range(12):
    m.box(0, .2, -.4 - i * .8, 1.9 + (i % 3 == 0) * .12, .14, .74, shade(PLANK, (1, .9, .96, 1.04)[i % 4]), low=True)
for i in range(4):
    for e in (-1, 1):
        m.bar((e * 1, -2.6, -.8 - i * 2.7), (e * 1, .75, -.8 - i * 2.7), .26, BEAM, sides=6)
        m.turned(e, .5, -.8 - i * 2.7, [(0, .36), (.16, .36)], ROPE, sides=6)
m.lantern(-1, .78, -8.9, 1)
m.lantern(1, .78, -3.5, 1)
m.write()

m = Model("Region/TehlaniOrderSite", "The site of a future trading post: its piles, a few boards, and a sign.", 27, most=700)
for x in (-3.8, -1.3, 1.3, 3.8):
    for z in (-2.9, 1.7):
        m.bar((x, -2.4, z), (x, .35, z), .34, BEAM, sides=6)
for i in range(9):
    if i not in (2, 5, 6):
        m.box(-3.75 + i * .94, .22, -.6, .88, .16, 5.6 if i % 4 else 3.9, shade(PLANK, (1, .92, .97)[i % 3]), low=True)
for i in range(4):
    m.box(2.4 + .05 * i, .38 + .16 * i, .6, .8, .14, 3.6 - .3 * i, shade(PLANK, (1, .9, .96, 1.04)[i]), turn=4 * i - 6)
m.crate(-3.3, .38, 1, 1, 8)
m.barrel(-2.3, .38, 1.3, .9)
for x in (-.9, .9):
    m.bar((x - .4, .3, -.4), (x - .4, 2.9, -.4), .18, BEAM)
m.box(-.4, 1.7, -.52, 2.5, 1.1, .14, CREAM)
m.box(-.4, 2.85, -.5, 2.9, .16, .5, BRICK, low=True)
m.turned(-.4, 1.85, -.62, [(0, .5), (.04, .5)], GOLD, sides=8, tilt=-90, low=True)
m.write()

# --- The trading post of the Kovant
def pier_piles(m):
    for x in (-3.8, -1.3, 1.3, 3.8):
        for z in (-2.9, 1.7):
            m.bar((x, -2.4, z), (x, .3, z), .4, STEEL, sides=4)
            m.box(x, -.5, z, .6, .2, .6, RUST, low=True)

m = Model("Region/KovantOrder",
    "A trading post of plates on piles: half a container for an office, a crane with a hook, drums and crates.", 28, most=1800)
pier_piles(m)
for i in range(5):
    for k in range(3):
        rusty = (i + 2 * k) % 5 == 0
        m.box(-3.4 + i * 1.7, .2, -2.5 + k * 1.9, 1.62, .18, 1.82,
            mix(PLATE, RUST, .7) if rusty else shade(PLATE, (1, .93, 1.05)[(i + k) % 3]), low=True)
with m.at(-1.1, .38, .9):
    m.box(0, 0, 0, 4.9, .4, 3, IRON)
    m.box(0, .4, 0, 4.7, 2.4, 2.8, METAL)
    m.plates(0, .35, -1.44, 4.6, 2.3, shade(PLATE, 1.08), rows=2, odd=.25)
    m.plates(2.4, .35, 0, 2.7, 2.3, METAL, rows=2, side=-90)
    m.vault(0, 2.8, 0, 4.9, 3.1, 1.3, RUST, rows=5, odd=3)
    m.box(-1.5, .4, -1.58, 1.1, 1.8, .14, IRON)
    m.box(-1.5, .45, -1.66, .9, 1.64, .1, COPPER)
    m.box(.9, 1.15, -1.56, 2.2, 1.05, .14, IRON)  # the counter
    m.box(.9, 1.22, -1.62, 2, .9, .1, GLASS)
    m.box(.9, 1, -1.9, 2.5, .12, .7, STEEL, low=True)
    for i in range(4):
        m.box(.06 + i * .56, 2.3, -2.05, .54, .08, 1.2, (RED, CANVAS)[i % 2], tilt=16, low=True)
    for x in (-.2, 2):
        m.bar((x, 0, -2.5), (x, 2.2, -2.5), .1, STEEL)
    m.turned(-1.6, 3.6, .4, [(0, .6, STEEL), (1.4, .5, RED), (1.7, .5, IRON), (1.85, .7), (2, .5)], STEEL, sides=8)
with m.at(3.2, .38, .3, -38):  # the crane
    m.box(0, 0, 0, 1.5, .5, 1.5, IRON)
    m.box(0, .5, 0, 1.1, 1.3, 1.2, GOLD)
    m.box(0, 1, -.62, .8, .6, .06, GLASS)
    for x in (-.3, .3):
        m.bar((x, 1.7, .5), (x * .4, 5, -3.1), .16, RED)
    for i in range(4):
        m.bar((-.28 + i * .04, 2.4 + i * .7, -.3 - i * .72), (.28 - i * .04, 2.7 + i * .7, -.6 - i * .72), .1, RED)
    m.box(0, 1.3, .95, 1, .7, .6, STEEL)
    m.bar((0, 4.95, -3), (0, 2.7, -3), .05, IRON)
    m.crate(0, 1.8, -3, .9, 20, RUST, IRON)
m.crate(-3.6, .38, -2.2, 1.05, 8, RUST, IRON)
m.crate(-2.6, .38, -2.6, .85, 30, PLATE, STEEL)
m.crate(-3.5, 1.24, -2.2, .75, 25, (.9, .5, .18), IRON)
m.barrel(1.2, .38, -2.7, .95, RUST, IRON)
m.barrel(2, .38, -2.9, .85, (.33, .5, .55), IRON)
m.barrel(-3.9, .38, -.8, .95, PLATE, RED)
m.bar((-4.2, .3, -3.2), (-4.2, 3, -3.2), .16, STEEL)
m.lantern(-4.2, 2.5, -3.35, 1.1)
m.flag(-3.5, 3, 1.6, 3.2, RED, w=1.3)
m.write()
m = Model("Region/KovantOrderJetty", "The jetty for the boats of the trading post: gratings between piles with tires. It leads to the south.", 29, most=560)
for i in range(6):
    m.box(0, .2, -.8 - i * 1.6, 1.95, .16, 1.52, mix(PLATE, RUST, .7) if i == 3 else shade(PLATE, (1, .92, 1.05)[i % 3]),
        low=True)
for i in range(4):
    for e in (-1, 1):
        m.bar((e * 1.05, -2.6, -.8 - i * 2.7), (e * 1.05, .75, -.8 - i * 2.7), .28, STEEL)
        m.turned(e * 1.2, .02, -.8 - i * 2.7, [(0, .6), (.2, .6)], IRON, sides=8, roll=-90 * e, low=True)
m.lantern(-1.05, .78, -8.9, 1)
m.lantern(1.05, .78, -3.5, 1)
m.write()
m = Model("Region/KovantOrderSite", "The site of a future trading post: its piles, a few plates, and a sign.", 30, most=700)
pier_piles(m)
for i in range(5):
    for k in range(3):
        if (i * 3 + k) % 4:
            m.box(-3.4 + i * 1.7, .2, -2.5 + k * 1.9, 1.62, .18, 1.82, shade(PLATE, (1, .93, 1.05)[(i + k) % 3]), low=True)
for i in range(4):
    m.box(2.5 + .05 * i, .4 + .14 * i, .8, 1.2, .12, 2.8 - .2 * i, (METAL, RUST, PLATE, METAL)[i], turn=5 * i - 6)
m.barrel(-3, .38, 1.2, .95, RUST, IRON)
m.crate(-3.4, .38, -.4, 1, 8, PLATE, STEEL)
for x in (-1.3, .5):
    m.bar((x, .3, -.4), (x, 2.9, -.4), .18, STEEL)
m.box(-.4, 1.7, -.52, 2.5, 1.1, .14, CANVAS)
m.box(-.4, 2.85, -.5, 2.7, .14, .4, RED, low=True)
m.turned(-.4, 1.85, -.62, [(0, .5), (.04, .5)], GOLD, sides=8, tilt=-90, low=True)
m.write()
