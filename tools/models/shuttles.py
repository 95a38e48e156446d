"""The shuttles that bring new commanders, their landing places, and the pictures that the Kovant's herald shows."""
from shapes import *

# --- Shuttles, on the ground. The gangplank is a separate mesh, which turns about its end at the deck.
m = Model("Mounts/TehlaniShuttle", "A boat below a striped balloon, with a lantern at each end.", 1, most=850)
m.hull(0, 0, 0, 3.1, 6.6, [(.1, .3, .5, BEAM), (.6, .8, .84, WOOD), (1.05, 1, 1, TEAL), (1.3, 1.05, 1.03, BEAM), (1.36, .94, .93, PLANK),
                           (.86, .9, .9, PLANK), (.84, .1, .1)], WOOD, rise=.4)
m.turned(0, 5.2, .1, [(0, 1.3, BRICK), (1, 3.7, CREAM), (2.1, 4.9, TEAL), (3.2, 4.7, CREAM), (4.2, 3.4, BRICK), (4.9, 1.6, GOLD), (5.2, 0)],
         BRICK, sides=10, low=True)
for x in (-1, 1):
    for z, top in ((-2, -.5), (0, 0), (2.1, .6)):
        m.bar((x * (1.25 if z else 1.5), 1.3, z), (x * (1.3 if z else 1.7), 6.1, top + .1), .07, ROPE, sides=3, caps=False)
m.turned(0, 3.1, .1, [(0, .55, STEEL), (.25, .8, (1, .7, .25, 0)), (.62, .3, (1, .86, .5, 0)), (1.2, 0)], STEEL, sides=6, low=True)  # burner
m.bar((0, .9, .1), (0, 3.2, .1), .16, BEAM, sides=4)
m.lantern(0, 1.9, -3.25, .9)
m.lantern(0, 1.55, 3.15, .9)
m.sheet([(0, 1.5, 3.2), (0, 3.1, 4.5), (0, .9, 5), (0, .5, 3.5)], BRICK)  # the rudder
m.crate(-.6, .86, 1.4, .8, 12, PLANK, TEAL)
m.sack(.55, .86, 1.5, .9)
m.write()

m = Model("Mounts/TehlaniGangplank", "The gangplank of a shuttle, lowered from the bow to the ground.", 2, most=60)
m.box(0, -.06, -1.4, .95, .1, 2.9, PLANK, low=True)
for z in (-.6, -1.3, -2, -2.6):
    m.box(0, .04, z, .95, .05, .1, BEAM)
m.write()

m = Model("Mounts/KovantShuttle", "A square barge of plates that hangs between two ducts; its rotors are separate meshes.", 3, most=850)
m.box(0, .35, .2, 2.7, .5, 5.6, STEEL, top=(1.1, 1.04), low=True)
m.box(0, .85, .7, 2.9, 1.7, 4.5, METAL, top=(.86, .94))
for side in (-90, 90):
    m.plates(1.47 if side < 0 else -1.47, .9, .7, 4.2, 1.5, PLATE, rows=2, side=side, odd=.3)
m.plates(0, .9, -1.58, 2.7, .55, PLATE, rows=1)
m.box(0, 1.5, -1.62, 2.1, .85, .16, GLASS)
m.box(0, 2.55, .9, 2.1, .35, 3.2, RUST, top=.8)
m.box(0, 2.85, 2.5, .2, 1.7, 1.1, RED, top=(1, .5))
m.lantern(0, 2.6, -1.1, .8, RED)
for x in (-1, 1):
    m.bar((x * 1.2, 2.3, .5), (x * 2.9, 2.7, .5), .34, STEEL)
    m.turned(x * 3.5, 2.45, .5, [(0, 2.5, IRON), (.12, 2.7, RED), (.5, 2.7, IRON), (.62, 2.5)], RED, sides=10, low=True)
    m.bar((x * 1.05, .4, -1.7), (x * 1.3, 0, -2.1), .2, IRON)
    m.bar((x * 1.05, .4, 2.4), (x * 1.3, 0, 2.8), .2, IRON)
m.write()

m = Model("Mounts/KovantGangplank", "The gangplank of a shuttle, lowered from the bow to the ground.", 4, most=60)
m.box(0, -.08, -.85, 1.7, .12, 1.8, STEEL, low=True)
for x in (-.7, .7):
    m.box(x, .04, -.85, .14, .05, 1.8, GOLD)
m.write()

# --- Landing places, on uneven sand
m = Model("Mounts/TehlaniShuttlePad", "A round deck of boards on the beach, with rope around it.", 5, most=420)
m.turned(0, -1.2, 0, [(0, 7, BEAM), (1.1, 7.3, PLANK), (1.22, 7.3, PLANK), (1.24, 5.2, shade(PLANK, .9)), (1.26, 2.4, BRICK), (1.27, 1.5)], BEAM, sides=12)
for k in range(8):
    t = math.radians(22.5 + 45 * k)
    if k not in (5, 6):  # open towards the sea, where the shuttle comes from
        m.bar((3.5 * math.cos(t), -.1, 3.5 * math.sin(t)), (3.5 * math.cos(t), 1, 3.5 * math.sin(t)), .2, BEAM, sides=5)
for k in (7, 0, 1, 2, 3):
    a, b = (math.radians(22.5 + 45 * (k + i)) for i in (0, 1))
    m.bar((3.5 * math.cos(a), .85, 3.5 * math.sin(a)), (3.5 * math.cos(b), .85, 3.5 * math.sin(b)), .07, ROPE, sides=3, caps=False)
m.lantern(3.5 * math.cos(math.radians(22.5)), 1, 3.5 * math.sin(math.radians(22.5)), .9)
m.lantern(3.5 * math.cos(math.radians(157.5)), 1, 3.5 * math.sin(math.radians(157.5)), .9)
m.write()

m = Model("Mounts/KovantShuttlePad", "A raft of plates on the beach, with tires around it, a lamp in each corner, and things that the last shuttle left behind.", 6, most=800)
m.box(0, -1.2, 0, 6.9, .6, 6.9, mix(RED, RUST, .6))  # red lead paint, up to the water line
m.box(0, -.6, 0, 7, .09, 7, CREAM)
m.box(0, -.51, 0, 6.9, .41, 6.9, shade(PLATE, .9))
m.plates(0, -.5, -3.45, 6.7, .4, PLATE, rows=1, odd=.35)  # towards the sea
for x in (-2.3, 0, 2.3):
    m.turned(x, -.42, -3.5, [(0, .95), (.26, .88), (.27, .46, CANVAS), (.28, .4)], IRON, sides=7, tilt=-90)
for x in range(3):
    for z in range(3):
        m.box(-2.1 + 2.1 * x, -.1, -2.1 + 2.1 * z, 2, .12, 2, RUST if (x, z) == (0, 2) else shade(PLATE, (.92, 1, 1.06)[(x + z) % 3]))
for k in range(4):  # boards along the edge, gray from salt
    with m.at(0, 0, 0, 90 * k):
        m.box(.17, -.1, -3.32, 6.7, .17, .34, shade(PLANK, (1, .9, .95, .86)[k]))
m.turned(0, .02, 0, [(0, 2.6, RED), (.03, 2.6, METAL), (.031, 1.9)], RED)
for x in (-3.3, 3.3):
    for z in (-3.3, 3.3):
        m.bar((x, -.1, z), (x, 1.1, z), .16, IRON)
        m.lantern(x, 1.05, z, .8, RED)
m.crate(2.45, .02, -1.5, 1.1, 14, (.85, .55, .25), IRON)
m.barrel(2.55, .02, -2.5, .8, TEAL, IRON)
m.turned(-2.5, .02, -2.6, [(0, .95), (.16, .9), (.17, .4)], ROPE)
m.write()

m = Model("Mounts/ShuttleBell", "The bell that sends the shuttle away.", 7, most=110)
m.bar((0, -.1, 0), (0, 2.3, 0), .18, BEAM)
m.bar((-.05, 2.2, 0), (.8, 2.2, 0), .14, BEAM)
m.turned(.65, 1.4, 0, [(0, .62), (.14, .46), (.5, .38), (.68, .12)], GOLD, sides=7, low=True)
m.bar((.65, 1.1, 0), (.65, 1.45, 0), .06, ROPE, sides=3)
m.write()

# --- The herald of the Kovant: a dish, and holograms above it
LIGHT = (.4, .86, .95, 0)
m = Model("Region/KovantDish", "A dish that projects holograms.", 8, most=140)
m.turned(0, 0, 0, [(0, 1.1, STEEL), (.22, .9, IRON), (.5, .5, METAL), (.62, 1.5, RED), (.74, 1.56, IRON), (.66, .4, LIGHT), (.67, .1)], STEEL, sides=10)
m.write()
m = Model("Region/GlowRing", "A ring of light.", 9, most=60)
corners = [(.5 * math.cos(math.radians(36 * k)), 0, .5 * math.sin(math.radians(36 * k))) for k in range(11)]
for a, b in zip(corners, corners[1:]):
    m.bar(a, b, .07, LIGHT, sides=3, caps=False)
m.write()
m = Model("Region/HoloResearch", "A flask of light.", 10, most=70)
m.turned(0, 0, 0, [(0, .5), (.22, .56), (.45, .18), (.75, .16), (.78, .26), (.82, .26)], LIGHT, sides=6, low=True)
m.write()
m = Model("Region/HoloMining", "A pick of light.", 11, most=40)
m.bar((0, 0, 0), (0, .85, 0), .08, LIGHT)
m.bar((0, .78, 0), (.45, .62, 0), .13, LIGHT, end=.2)
m.bar((0, .78, 0), (-.45, .62, 0), .13, LIGHT, end=.2)
m.write()
m = Model("Region/HoloMilitary", "A shield of light.", 12, most=40)
m.sheet([(-.34, .8, 0), (.34, .8, 0), (.34, .36, 0), (0, 0, 0), (-.34, .36, 0)], LIGHT)
m.bar((0, .14, .02), (0, .74, .02), .08, shade(LIGHT, .6))
m.write()
m = Model("Region/HoloCard", "A card of light.", 13, most=20)
m.sheet([(-.3, .8, 0), (.3, .8, 0), (.3, 0, 0), (-.3, 0, 0)], LIGHT)
m.write()
