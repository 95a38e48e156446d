"""Objects on the map and in the mist, the research hall of the Tehlani, and chests."""
from shapes import *

# --- The sacred tree, 24 high. Trunk, leaves and blossoms are separate meshes, because they grow and burn at different
# times.
BARK, CROWN, BLOOM = (.86, .81, .71), (.25, .62, .56), (.97, .74, .42)
m = Model("Sites/TreeTrunk", "The sacred tree of the Tehlani: roots, trunk and branches.", 1, most=900)
ring = lambda x, y, z, w, turn, n=9: [(x + w * (1 + .16 * (k % 3 == 0)) * math.cos(t), y,
    z + w * (1 + .16 * (k % 3 == 0)) * math.sin(t)) for k in range(n) for t in [2 * math.pi * k / n + turn]]
m.loft([ring(0, 0, 0, 3, 0), ring(0, 1.6, 0, 1.9, .2), ring(.3, 4.5, .1, 1.35, .5), ring(.1, 8, .4, 1.2, .9),
    ring(-.4, 11, .2, 1.5, 1.2), ring(-.3, 13, 0, .8, 1.4)], [shade(BARK, f) for f in (.8, .9, 1, .95, 1.04)])
for i in range(9):
    t = 2 * math.pi * (i + .3) / 9 + m.random.uniform(-.15, .15)
    l = m.random.uniform(5.2, 7.6)
    c, s = math.cos(t), math.sin(t)
    m.bar((c * 1.6, 1.5, s * 1.6), (c * l * .55, .5, s * l * .55), 1.15, shade(BARK, .88), end=.7, sides=5, caps=False)
    m.bar((c * l * .53, .55, s * l * .53), (math.cos(t + .2) * l, -.25, math.sin(t + .2) * l), .82, shade(BARK, .8),
        end=.2, sides=5, caps=False)
branches = [(0, 5.6, 11.5), (60, 6.4, 13.2), (118, 5.4, 11.8), (180, 6.2, 13), (238, 5.7, 11.2), (300, 6.2, 12.8),
    (30, 2.8, 17.5), (200, 3, 18)]
for a, l, h in branches:
    c, s = math.cos(math.radians(a)), math.sin(math.radians(a))
    m.bar((c * .4, 8.5 if h < 15 else 11.5, s * .4), (c * l * .6, h - 1.6, s * l * .6), 1.05, BARK, end=.65, sides=5)
    m.bar((c * l * .58, h - 1.7, s * l * .58), (c * l, h + 1, s * l), .7, shade(BARK, .94), end=.5, sides=5)
m.write()
m = Model("Sites/TreeLeaves", "The crown of the sacred tree, in three layers.", 2, most=900)
crowns = [(l * math.cos(math.radians(a)), h - .6, l * math.sin(math.radians(a)), 7.4, 4.6) for a, l, h in branches[:6]]
crowns += [(l * math.cos(math.radians(a)), h, l * math.sin(math.radians(a)), 7.6, 5) for a, l,
    h in ((30, 3.6, 15.6), (150, 3.4, 15.2), (270, 3.7, 15.8))] + [(.3, 18.4, .2, 7, 5.6)]
for i, (x, y, z, w, h) in enumerate(crowns):
    m.crown(x, y, z, w, h, shade(CROWN, (.93, 1, .9, 1.02, .95, .99, 1.1, 1.08, 1.12, 1.22)[i]), sides=8)
for i in range(9):
    t = 2 * math.pi * i / 9 + .2
    r = 6.6 + 1.6 * (i % 2)
    m.crown(r * math.cos(t), 10.5 + .7 * (i % 3), r * math.sin(t), 3, 1.9, shade(CROWN, .92), sides=6)
m.write()
m = Model("Sites/TreeBlossoms", "Blossoms in the crown of the sacred tree, and lanterns that hang from it. They shine at night.", 3,
    most=900)
for i, (x, y, z, w, h) in enumerate(crowns):
    for k in range(4):
        t = 2.4 * (i + k) + .5
        d = .5 * w * .74
        m.turned(x + d * math.cos(t), y + h * (.55 + .08 * (k % 2)), z + d * math.sin(t),
            [(0, .3), (.45, 1.1), (.85, 0)], (1, .9, .7,
            .35) if (i + k) % 3 else tuple(BLOOM) + (.35,), sides=4, wild=.1)
for i in range(7):
    t = 2 * math.pi * i / 7 + .3
    x, z = 6.9 * math.cos(t), 6.9 * math.sin(t)
    l = 2.2 + 1.3 * (i % 3)
    m.bar((x, 11.2, z), (x, 11 - l, z), .1, ROPE, sides=3, caps=False)
    m.lantern(x, 9.7 - l, z, 2.1)
m.write()

# --- The sacred site of the Kovant: a shaft with three arms that hold a burning core. The arms share one mesh.
m = Model("Sites/ShaftBase", "The shaft of the Kovant: a ring of plates around a pit, and pipes.", 4, most=1000)
m.turned(0, 0, 0, [(0, 17, STEEL), (.7, 16.4, PLATE), (.75, 12, IRON), (1.5, 11.4, STEEL), (1.55, 7.6, IRON),
    (.3, 6.8, (1, .5, .16, .2)), (.3, .4)], STEEL, sides=12)
for i in range(12):
    with m.at(turn=30 * i + 15):
        if i % 4:
            m.box(0, .74, -7.05, 2.5, .22, 1.7, shade((PLATE, METAL, RUST)[(i * 5) % 3], .98))
            m.box(0, 1.5, -4.75, 1.8, .3, .8, (RED, CREAM)[i % 2])
for i in range(3):
    with m.at(turn=120 * i + 60):
        m.pipe([(-.9, -.1, -9.3), (-.9, 1.7, -9.3), (-.9, 1.7, -5.6)], .7, RUST)
        m.pipe([(.2, -.1, -9.1), (.2, 1.3, -9.1), (.2, 1.3, -5.6)], .5, COPPER)
        m.turned(2.6, .7, -7, [(0, 1.9), (.3, 2), (2.2, 2), (2.6, 1.3)], METAL, sides=8)
        m.turned(2.6, 1.4, -7, [(0, 2.1), (.3, 2.1)], RED, sides=8)
m.write()
m = Model("Sites/ShaftArm", "One of the three arms of the shaft, from its foot. It reaches to the front, over the pit.", 5,
    most=420)
m.box(0, 0, 0, 3, 2.2, 3.4, STEEL, top=(.8, .75))
m.turned(-1.35, 2.2, 0, [(0, 2), (2.7, 2)], RUST, sides=8, roll=-90, low=True)
for e in (-1, 1):
    m.bar((e * .75, 2.2, 0), (e * .65, 11.4, 3.1), .7, PLATE, end=.85)
for i in range(4):
    m.box(0, 3.4 + i * 1.95, .72 + i * .66, 1.7, .42, .42, (RUST, STEEL)[i % 2], tilt=18, low=True)
# its piston
m.bar((0, 3, -1.2), (0, 8.6, 1.3), .5, METAL, sides=6)
m.bar((0, 3, -1.2), (0, 5.4, -.1), .8, IRON, sides=6)
m.turned(-1.15, 11.4, 3.1, [(0, 2.3), (2.3, 2.3)], COPPER, sides=8, roll=-90, low=True)
m.turned(-1.25, 11.4, 3.1, [(0, 1.1), (2.5, 1.1)], IRON, sides=6, roll=-90, low=True)
m.bar((0, 11.4, 3.1), (0, 18.4, -1.6), 1.35, PLATE, end=.7)
m.box(0, 13.6, 1.2, 1.6, 2, 1.7, RED, tilt=-34, low=True)
m.turned(-.75, 18.4, -1.6, [(0, 1.5), (1.5, 1.5)], RUST, sides=8, roll=-90, low=True)
m.bar((0, 18.4, -1.6), (0, 16.4, -4.4), .8, STEEL, end=.6)
m.bar((0, 16.4, -4.4), (0, 14.4, -4.9), .6, METAL, end=.1)
m.bar((0, 19, -1.6), (0, 22, -1.4), .14, METAL)
m.turned(0, 22, -1.4, [(0, .3), (.35, .7), (.8, .2)], (.95, .3, .18, 0), sides=6, low=True)
m.write()
m = Model("Sites/ShaftCore", "The core between the arms of the shaft. It turns.", 6, most=200)
m.turned(0, -2.4, 0, [(0, 0), (1.5, 2.6), (3.2, 2.9), (4.8, 0)], (1, .62, .22, 0), sides=6, wild=.05)
m.turned(0, -.35, 0, [(0, 4.1), (.7, 4.1), (.7, 3.4), (0, 3.4)], IRON, sides=12)
for i in range(4):
    with m.at(turn=90 * i):
        m.box(0, -.5, -2.1, .8, 1, .5, RUST, low=True)
m.write()

# --- A war camp of the Kovant, on one hex
m = Model("Sites/KovantWarCamp", "A war camp of the Kovant: walls of salvage, a watchtower, a tent and a gun.", 7,
    most=1300)
ringed = [(i, 60 * i / 2 + 15) for i in range(12)]
for i, a in ringed:
    # the entrance, to the south
    if i in (5, 6):
        continue
    with m.at(turn=a + 180):
        m.box(0, -.1, -6.9, 3.5, 1.5 + .5 * (i * 7 % 3), .35, (PLATE, RUST, STEEL, METAL)[i * 5 % 4], tilt=-7,
            turn=(i * 13) % 9 - 4)
        m.box(-1.2, 0, -6.6, .3, 2.6 - .4 * (i % 2), .35, IRON)
        m.box(.6, .4, -7.15, 1, .7, .1, (RED, RUST, CREAM)[i % 3], tilt=-7) if i % 3 == 0 else None
m.vault(2.4, 0, 1.6, 5, 4.2, 2.8, CANVAS, rows=6, turn=90, wall=shade(CANVAS, .85), odd=1, rib=RUST)
m.box(2.4, 0, -.95, 1.4, 1.9, .1, IRON)
with m.at(-3, 0, 2):  # the tower
    for a in (-1, 1):
        for b in (-1, 1):
            m.bar((a * 1.5, 0, b * 1.5), (a * 1.05, 5.6, b * 1.05), .28, STEEL)
    for h, w in ((1.8, 2.65), (3.7, 2.35)):
        m.box(0, h, 0, w, .2, w, RUST, low=True)
    m.box(0, 5.5, 0, 3.4, .25, 3.4, IRON, low=True)
    m.box(0, 5.75, -1.6, 3.4, .9, .16, PLATE)
    m.box(0, 5.75, 1.6, 3.4, .9, .16, RUST)
    for e in (-1, 1):
        m.box(e * 1.6, 5.75, 0, .16, .9, 3.2, METAL)
        m.bar((e * 1.4, 5.7, -1.4), (e * 1.4, 7.9, -1.4), .16, STEEL)
        m.bar((e * 1.4, 5.7, 1.4), (e * 1.4, 8.3, 1.4), .16, STEEL)
    m.box(0, 7.95, 0, 3.9, .18, 3.9, RED, tilt=6, low=True)
    m.box(0, 6.5, -1.3, .6, .6, .5, LAMP, low=True)
    m.bar((1.4, 8.2, 1.2), (1.4, 10.4, 1.2), .1, METAL)
    m.turned(1.4, 10.4, 1.2, [(0, .2), (.2, .42), (.45, .1)], (.95, .3, .18, 0), sides=6, low=True)
with m.at(-1.1, 0, -3, 24):
    m.turned(0, 0, 0, [(0, 2), (.5, 1.6), (.9, .9)], IRON, sides=8)
    m.box(0, .9, .1, 1.1, .9, 1.4, RUST, top=.85)
    m.bar((0, 1.4, -.4), (0, 1.75, -2.5), .36, STEEL, sides=6)
    m.turned(0, 1.64, -2.2, [(0, .5), (.35, .5)], RED, sides=6, tilt=-80, low=True)
m.crate(4.3, 0, -3, 1.3, 12, RUST, IRON)
m.crate(3, 0, -3.6, 1.1, 40, PLATE, STEEL)
m.crate(4.1, 1.05, -3.1, .95, 35, METAL, RED)
m.barrel(-4.4, 0, -2.6, 1.3, RUST, IRON)
m.barrel(-5.1, 0, -1.5, 1.2, PLATE, RED)
m.turned(1, 0, -4.6, [(0, 1.2), (.3, 1)], IRON, sides=6)
m.turned(1, .25, -4.6, [(0, .8), (.6, .5), (1.1, 0)], (1, .6, .2, 0), sides=5, wild=.1)
m.write()

# --- Mist over the posts of a closed site
m = Model("Sites/Mist", "Clouds in a ring.", 17, most=700)
for i in range(13):
    t = 2 * math.pi * i / 13
    r = 9 + 2.6 * (i % 2)
    k = m.random.uniform(3.2, 5.2)
    c = (.93, .96, .98)
    m.turned(r * math.cos(t), -5 - (i % 3), r * math.sin(t), [(0, k * 1.3, shade(c, .86)), (k * .2, k * 1.5, c),
        (k * .36, k * 1.05, (1, 1, 1)), (k * .44, 0)], c, sides=7, wild=.07, turn=50 * i)
m.write()

m = Model("Sites/KovantTower", "A signal tower on an island, which clears the mist around it.", 9, most=500)
m.turned(0, 0, 0, [(0, 3.6, STEEL), (.5, 3.4)], STEEL, sides=6)
m.turned(0, .5, 0, [(0, 2.5, RUST), (1.1, 2.2, PLATE), (2.3, 2, STEEL), (2.6, 1.9, METAL), (4.2, 1.6, IRON),
    (4.5, 2.6, PLATE), (4.8, 2.7)], PLATE, sides=6)
m.box(0, .5, -1.05, .8, 1.4, .3, IRON)
m.turned(0, 5.3, 0, [(0, 1.2, GLASS[:3] + (0,)), (1.1, 1.3, IRON), (1.15, 2, STEEL), (1.6, .8, RED), (1.9, .5)], IRON,
    sides=6)
for i in range(3):
    with m.at(turn=120 * i):
        m.bar((0, 1, -1.9), (0, 4.9, -1.15), .18, STEEL)
        m.box(0, 5.2, -1.25, 1.1, .7, .1, RUST)
m.bar((0, 7, 0), (0, 9, 0), .12, METAL)
m.bar((-.6, 8, 0), (.6, 8, 0), .08, METAL)
m.crate(2, 0, -1.4, 1, 20, RUST, IRON)
m.barrel(1.9, 0, -.2, .9, PLATE, RED)
m.write()

# --- A boss of the Kovant: a furnace that walks on four legs
m = Model("Bosses/FurnaceBody",
    "A walking furnace. Its legs and arms are separate meshes; its origin is at the hips.", 10, most=900)
m.turned(0, -.5, 0, [(0, 2.6, IRON), (.5, 3.6, RUST), (1.3, 4, PLATE), (1.55, 4.1, STEEL), (1.8, 4, PLATE),
    (3, 3.4, STEEL), (3.2, 3.4, RUST), (3.7, 2.5, IRON), (3.9, 1.4)], PLATE, sides=10, low=True)
with m.at(0, .5, -1.72):
    m.box(0, -.35, 0, 2.3, 1.6, .7, IRON, top=(.84, .8))
    m.box(0, -.1, -.3, 1.7, .95, .2, (1, .5, .14, 0), top=(.8, 1))
# teeth in front of the fire
for i in range(5):
    m.box(-.68 + .34 * i, .4, -2.14, .14, .98, .12, IRON)
for e in (-1, 1):
    m.turned(e * .72, 2.1, -1.62, [(0, .8), (.25, .7)], IRON, sides=8, tilt=-74, low=True)
    m.turned(e * .72, 2.12, -1.84, [(0, .5), (.1, .3)], (1, .82, .3, 0), sides=8, tilt=-74, low=True)
    m.box(e * .72, 2.45, -1.85, 1, .24, .4, RED, roll=e * 16, tilt=8)
for e in (-1, 1):
    m.pipe([(e * 1.2, 2.9, .5), (e * 1.75, 4, .7), (e * 1.75, 5.3, .7)], .62, STEEL)
    m.turned(e * 1.75, 5.2, .7, [(0, .7), (.2, .95, RED), (.5, .95, IRON), (.7, .8)], IRON, sides=8, low=True)
    m.turned(e * 1.95, 1.5, 0, [(0, 1.5), (.6, 1.1)], COPPER, sides=8, roll=-90 * e, low=True)
m.box(0, .3, 1.75, 1.8, 1.9, .9, RUST)
m.turned(0, 3.3, 0, [(0, .9), (.9, .7), (1.2, .1)], RED, sides=6)
m.plates(0, .95, 2.3, 1.6, 1.1, PLATE, side=180)
m.write()
m = Model("Bosses/FurnaceLeg", "One of the four legs of the furnace, from the hip; it reaches to the right.", 11, most=160)
m.turned(0, 0, 0, [(-.4, .9), (.4, .9)], IRON, sides=6, low=True)
m.bar((0, 0, 0), (1.6, .9, 0), .6, PLATE, end=.8)
m.turned(1.6, .9, -.45, [(0, .95), (.9, .95)], RUST, sides=6, tilt=90, low=True)
m.bar((1.6, .9, 0), (2.35, -1.6, 0), .62, STEEL, end=.7)
m.box(2.4, -2.1, 0, 1, .5, 1.2, IRON, top=.7)
m.box(1.95, -.6, 0, .75, .9, .7, RED, roll=16, low=True)
m.write()
m = Model("Bosses/FurnaceArm", "The right arm of the furnace with its claw, from the shoulder.", 12, most=200)
m.bar((0, 0, 0), (1.1, -.4, -.9), .55, STEEL)
m.turned(1.1, -.75, -.9, [(0, .8), (.7, .8)], COPPER, sides=6, low=True)
m.bar((1.1, -.4, -.9), (.8, .1, -2.6), .62, RUST, end=1.2)
for x, y in ((-.4, 0), (.4, .1), (0, .5)):
    m.bar((.8 + x * .6, .1 + y * .5, -2.5), (.8 + x * 1.6, .1 + y * 1.4, -3.2), .3, METAL)
    m.bar((.8 + x * 1.6, .1 + y * 1.4, -3.2), (.8 + x * .4, .05 + y * .5, -4), .28, METAL, end=.1)
m.write()

# --- The research hall
m = Model("Region/TehlaniLore", "A research hall: a round tower with a telescope, and a house full of scrolls.", 13,
    most=1700)
m.yard(9.4, 8)
m.turned(-1.4, 0, .6, [(0, 6), (.4, 5.9)], STONE, sides=10)
m.turned(-1.4, .4, .6, [(0, 5.1, PLASTER), (3.2, 4.9, BEAM), (3.4, 4.9, PLASTER), (4.9, 4.75)], PLASTER, sides=10)
for i in range(10):
    with m.at(-1.4, .4, .6, 36 * i + 18):
        m.box(0, 0, -2.5, .24, 4.9, .2, BEAM)
for i, a in enumerate((36, 72, 108, -36, -72, 0)):
    with m.at(-1.4, -1.5 * (a != 0), .6, a):
        m.box(0, 3.85, -2.36, .95, 1.2, .14, BEAM)
        m.box(0, 3.95, -2.41, .72, 1, .14, PANE)
        m.box(0, 3.75, -2.5, 1.1, .12, .3, WOOD)
m.cone(-1.4, 5.2, .6, 6.3, 3.6, TEAL, rows=4)
m.turned(-1.4, 8.2, .6, [(0, 1.5, GOLD), (.3, 1.5, shade(GOLD, .8)), (.4, 1)], GOLD, sides=8)
m.bar((-2.1, 8.5, 1), (.1, 10.1, -.5), .6, GOLD, end=1.25, sides=8)
m.bar((-.05, 9.99, -.4), (.1, 10.1, -.5), .86, shade(GOLD, .75), sides=8)
m.bar((-2.4, 8.28, 1.2), (-2.05, 8.53, .97), .34, BRICK, sides=6)
with m.at(2.5, 0, .9):
    m.box(0, 0, 0, 3.9, .45, 3.6, STONE)
    m.box(0, .45, 0, 3.6, 2.3, 3.3, PLASTER)
    m.roof(0, 2.75, 0, 3.6, 3.3, 2.1, BRICK, rows=4, odd=2)
for x in (.9, 4.2):
    m.box(x, .45, -.78, .22, 2.3, .2, BEAM)
m.box(2.5, 1.05, -.78, 2, 1.3, .12, BEAM)
m.box(2.5, 1.15, -.83, 1.8, 1.1, .12, PANE)
m.box(2.5, 1.66, -.88, 1.8, .09, .12, BEAM)
# books in the window
for i in range(7):
    m.box(1.78 + i * .24, 1.72, -.94, .16, .42 + .08 * (i % 2), .1, (BRICK, TEAL, GOLD, CREAM)[i % 4])
with m.at(-1.4, .4, -1.85):
    m.box(0, 0, -.1, 1.5, 2.3, .3, STONE)
    m.box(0, 0, -.2, 1.1, 1.9, .24, TEAL)
    m.box(0, .9, -.34, .9, .1, .06, GOLD)
    m.box(0, -.4, -.8, 2, .3, 1.2, STONE)
# the open book
with m.at(.9, 0, -3, 14):
    m.box(0, 0, 0, .7, 1, .5, STONE, top=.7)
    m.box(-.48, 1.1, -.05, .95, .12, 1.1, CREAM, roll=14, tilt=-24, low=True)
    m.box(.48, 1.1, -.05, .95, .12, 1.1, CREAM, roll=-14, tilt=-24, low=True)
    m.box(0, .98, 0, 1.7, .1, 1.05, BRICK, tilt=-24, low=True)
for x, z in ((-4.3, -1.7), (3.5, -2.2)):
    m.bar((x, 0, z), (x, 1.9, z), .18, BEAM, sides=5)
    m.lantern(x, 1.9, z, 1.1)
for i, c in enumerate((CREAM, CREAM, ROPE, CREAM)):
    m.bar((1.9 + i * .2, .12 + .18 * (i == 3), -1.6), (1.95 + i * .2, .12 + .18 * (i == 3), -2.5), .2, c, sides=6)
m.crown(-4.4, 0, 1, 1.5, 1.5, LEAF)
m.crown(4.7, 0, 2, 1.3, 1.2, LEAF)
m.crate(4.2, 0, -1.4, .9, 20, PLANK, TEAL)
m.write()

# --- Chests. The origin of the lid is its hinge: a clip turns it about x, by up to 105 degrees.
def chest(name, about, wood, band, lock, round_, seed):
    m = Model("Chests/" + name, about + " The lid is a separate mesh.", seed, most=260)
    m.loft([[(-.95, 0, -.6), (.95, 0, -.6), (.95, 0, .6), (-.95, 0, .6)],
        [(-1, .85, -.64), (1, .85, -.64), (1, .85, .64), (-1, .85, .64)], [(-.88, .85, -.52), (.88, .85, -.52),
        (.88, .85, .52), (-.88, .85, .52)], [(-.86, .5, -.5), (.86, .5, -.5), (.86, .5, .5), (-.86, .5,
        .5)]], [wood, band, shade(wood, .5)])
    for x in (-.72, .72):
        m.box(x, 0, 0, .22, .88, 1.34, band)
    m.box(0, 0, 0, 2.06, .14, 1.32, band)
    m.box(0, .42, -.66, .42, .44, .1, lock)
    m.box(0, .52, -.72, .12, .2, .05, EYE)
    for e in (-1, 1):
        m.pipe([(e * 1, .6, -.25), (e * 1.14, .5, -.25), (e * 1.14, .5, .25), (e * 1, .6, .25)], .07, lock, sides=4)
    m.write()
    m = Model("Chests/" + name + "Lid", "The lid of a chest, from the hinge.", seed, most=160)
    arc = [(0, .02)] + [(-.66 + .68 * math.cos(math.pi * i / 6),
        .66 * math.sin(math.pi * i / 6)) for i in range(7)] if round_ else [(.02, 0), (-.1, .34), (-.4, .5), (-.92, .5), (-1.22, .34), (-1.34, 0)]
    part = lambda x, w, k, c: m.loft([[(x + s * w / 2, y * k + (k > 1) * .015, -.64 + (z + .64) * k) for z,
        y in arc] for s in (-1, 1)], c, low=True)
    if round_:
        arc = arc[1:]
    part(0, 2, 1, wood)
    for x in (-.72, .72):
        part(x, .22, 1.06, band)
    for x in (-1, 1):
        part(x, .1, 1.04, band)
    m.box(0, -.14, -1.36, .36, .36, .1, lock)
    m.write()
chest("Tehlani", "A chest of the Tehlani.", (.62, .36, .2), GOLD, CREAM, True, 14)
chest("Kovant", "A chest of the Kovant.", PLATE, RUST, RED, False, 15)
m = Model("Chests/Treasure", "The shining contents of an open chest.", 16, most=300)
m.turned(0, .42, 0, [(0, 1.7, GOLD[:3] + (.45,)), (.3, 1.2, (1, .85, .42, .3)), (.52, .3)], GOLD, sides=9, deep=.58,
    wild=.06)
for i, c in enumerate(((.35, .8, .85, .4), (.9, .35, .42, .5), (.5, .85, .5, .5), (.35, .8, .85, .4))):
    m.turned(-.55 + i * .36, .66 + .14 * (i in (1, 2)), -.14 + .16 * (i % 2), [(0, .05), (.12, .26), (.2, .2)], c,
        sides=6, tilt=-20)
for i in range(5):
    m.turned(-.6 + i * .3, .72 + .08 * (i % 2), .1 - .12 * (i % 3), [(0, .22), (.05, .22)], (1, .8, .35, .5), sides=7,
        tilt=30 * (i % 3) - 30, roll=20)
m.write()


# --- Bare ground on the map. A rim of dry grass softens its edge.
def trodden(name, about, seed, radius, lobes, colors=((.47, .58, .3), (.7, .59, .4), (.64, .53, .35))):
    m = Model("World/" + name, about, seed, most=80)
    a, b, c = (m.random.uniform(0, 2 * math.pi) for _ in range(3))
    for fraction, y, color in zip((1.1, 1, .74), (.07, .085, .1), colors):
        ring = []
        for i in range(24):
            t = -2 * math.pi * i / 24
            r = radius * fraction * (1 + lobes * (.6 * math.sin(2 * t + a) + .5 * math.sin(3 * t + b) + .3 * math.sin(5 * t + c)))
            ring.append((r * math.cos(t), y, r * math.sin(t)))
        m._add([(ring, color)])
    m.write()


trodden("Dirt7", "Bare ground on seven hexes.", 31, 19, .05)
trodden("Dirt1", "Bare ground on one hex.", 32, 6.8, .07)
trodden("Scorch", "Ground that airships have fired on.", 33, 17, .12, ((.5, .49, .3), (.34, .29, .25), (.2, .18, .18)))

# A path to the front, slightly longer than one unit: the map stretches it to the nearest path, and its material draws
# it. Its height is between those of the rim and the earth of bare ground.
m = Model("World/Footpath", "A path across the meadows, from one object on the map to the next.", 33, most=30)
m._add([([(-2.6, .078, 0), (-2.6, .078, 1.35), (2.6, .078, 1.35), (2.6, .078, 0)], (1, 1, 1))])
m.write()
