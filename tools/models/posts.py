"""Structures of alliances around sacred sites: war camps with their guns, and the signs of a site that is held."""
from shapes import *

# --- A war camp of the Tehlani, on one hex. Its gun faces the site, towards +z, and its gate faces away from it.
m = Model("Sites/TehlaniWarCamp", "A war camp of the Tehlani: a ring of stakes, round tents, a drum and a fire.", 41,
    most=1200)
for i in range(18):
    if i in (4, 5):  # the gate
        continue
    t = 2 * math.pi * i / 18 + .17 + math.pi
    r = 6.5 + m.random.uniform(-.15, .15)
    h = 2.3 + .5 * (i * 7 % 3)
    m.turned(r * math.cos(t), -.1, r * math.sin(t), [(0, .82), (h, .74), (h + .7, 0)],
        shade((WOOD, PLANK, BEAM)[i * 5 % 3], .98), sides=5, turn=31 * i)
for i in range(7):
    a, b = (2 * math.pi * (k + .4) / 9 + .2 for k in (i + 1, i + 2))
    m.bar((6.2 * math.cos(a), 1.5, 6.2 * math.sin(a)), (6.2 * math.cos(b), 1.5, 6.2 * math.sin(b)), .22, ROPE, sides=3)
for x, z, w, h, c in ((-2.7, -.3, 5, 3.3, BRICK), (2.9, -1, 3.9, 2.6, TEAL)):
    m.turned(x, 0, z, [(0, w * .86), (1.3, w * .8)], PLASTER, sides=10)
    m.cone(x, 1.25, z, w * 1.08, h, c, rows=3)
    m.bar((x, 1.2 + h, z), (x, 2.7 + h, z), .1, BEAM, sides=4)
    m.turned(x, 2.6 + h, z, [(0, .1), (.2, .44), (.5, .1)], GOLD, sides=6, low=True)
    m.box(x, 0, z - w * .42, 1.1, 1.25, .16, BEAM, top=.8)
    m.lantern(x + .9, 1.25, z - w * .47, 1)
m.turned(.2, 0, -3.7, [(0, 1.6, STONE), (.3, 1.3)], STONE, sides=7)
m.turned(.2, .25, -3.7, [(0, .9), (.7, .55), (1.3, 0)], (1, .66, .24, 0), sides=5, wild=.1)
m.turned(3.6, 0, -4, [(0, 1.2, BRICK), (.9, 1.4, CREAM), (1, 1.35)], BRICK, sides=8)
m.sack(-3.6, 0, -3.7, 1.3)
m.sack(-2.8, 0, -4.2, 1.1, shade(TEAL, 1.3))
m.crate(-4.4, 0, -2.8, 1.2, 20)
m.write()

m = Model("Sites/TehlaniBow", "A large bow on its post, which faces +z.", 42, most=300)
m.turned(0, -2.6, 0, [(0, 1.9, STONE), (.5, 1.6, WOOD), (2.2, 1.1)], WOOD, sides=8)
m.box(0, -.4, .3, 1.1, .5, 5, PLANK, low=True)
m.box(0, -.2, 2.5, 1.4, .5, .7, BEAM, low=True)
for e in (-1, 1):
    m.bar((e * .4, .1, 2.6), (e * 2.3, .3, 2.1), .5, BRICK, end=.8, sides=5)
    m.bar((e * 2.3, .3, 2.1), (e * 3.7, .35, .9), .4, BRICK, end=.5, sides=5)
    m.turned(e * 3.7, .2, .9, [(0, .3), (.35, .3)], GOLD, sides=5, low=True)
    m.bar((e * 3.65, .35, .9), (0, .35, -.9), .08, CREAM, sides=3)
m.write()
m = Model("Sites/TehlaniBolt", "The bolt of the bow with its slide, which draws back. Its head glows.", 43, most=80)
m.bar((0, .3, -1.4), (0, .3, 2.6), .26, PLANK, sides=5)
m.turned(0, .3, 2.5, [(0, .5), (.5, .7), (1.1, 0)], (1, .62, .24, 0), sides=6, tilt=-90)
m.box(0, 0, -1.3, .8, .5, .7, BEAM, low=True)
m.write()

# --- The gun of the Kovant, on a turret
m = Model("Sites/KovantGun", "A gun with two barrels on a turret, which faces +z.", 44, most=360)
m.turned(0, -2.4, 0, [(0, 2.8, IRON), (.6, 2.6, STEEL), (1.6, 2.1, RUST), (1.9, 2.4)], STEEL, sides=8)
m.box(0, -.5, -.3, 2.3, 1.5, 2.6, PLATE, top=(.8, .76), low=True)
m.box(0, .95, -.4, 1.2, .25, 1.2, RED, low=True)
for e in (-1, 1):
    m.bar((e * .62, .25, .7), (e * .62, .5, 3.7), .5, STEEL, sides=6)
    m.turned(e * .62, .46, 3.4, [(0, .7, RED), (.5, .74)], RED, sides=6, tilt=-86, low=True)
    m.box(e * 1.25, -.3, -.2, .3, .9, 1.7, RUST, low=True)
m.bar((.7, 1, -1.2), (.7, 2.6, -1.2), .1, METAL, sides=4)
m.turned(.7, 2.6, -1.2, [(0, .1), (.2, .4), (.5, .1)], (.95, .3, .18, 0), sides=6, low=True)
m.write()

# --- A camp under construction
m = Model("Sites/CampScaffold", "Poles, planks and ropes around a camp under construction.", 45, most=420)
for i in range(8):
    t = 2 * math.pi * (i + .5) / 8
    c, s = math.cos(t), math.sin(t)
    m.bar((7.4 * c, -.1, 7.4 * s), (7.1 * c, 5.6 + .5 * (i % 2), 7.1 * s), .26, PLANK, sides=4)
    u = 2 * math.pi * (i + 1.5) / 8
    if i % 4 != 1:
        m.bar((7.2 * c, 3.1, 7.2 * s), (7.2 * math.cos(u), 3.1, 7.2 * math.sin(u)), .2, WOOD, sides=4)
        m.bar((7.1 * c, 5, 7.1 * s), (7.2 * math.cos(u), 3.2, 7.2 * math.sin(u)), .16, ROPE, sides=3)
        v = (t + u) / 2
        m.box(6.7 * math.cos(v), 3.2, 6.7 * math.sin(v), 5, .16, 1.1, PLANK, turn=90 - math.degrees(v), low=True)
m.box(4.2, 0, -5.4, 1.9, .5, 1, PLANK, turn=30)
m.box(4.1, .5, -5.3, 1.8, .4, .9, WOOD, turn=50)
m.write()

# --- Signs that a camp supports its site. They fade in.
m = Model("Sites/Pennant", "A pole with a ribbon and a light, which shines by day too.", 46, most=90)
m.bar((0, 0, 0), (0, 6.6, 0), .22, PLANK, sides=5)
m.turned(0, 6.4, 0, [(0, .3), (.45, 1.05), (1.2, 0)], (.62, 1, .86, 0), sides=6, low=True)
m.sheet([(0, 6.2, 0), (1.1, 5.7, .1), (.75, 4.6, .25), (1.3, 3.4, .2), (.2, 3.8, 0)], (.4, .9, .78, .3))
m.write()
m = Model("Sites/Signal", "A mast of the Kovant with a burning lamp.", 47, most=120)
m.bar((0, 0, 0), (0, 6.2, 0), .34, STEEL, end=.6)
for h in (1.6, 3.4):
    m.box(0, h, 0, .9, .22, .9, RUST, low=True)
m.turned(0, 6, 0, [(0, .9, IRON), (.25, 1, (1, .66, .26, 0)), (1.1, .9, RED), (1.5, .2)], RED, sides=6, low=True)
m.write()

# --- Banners around a site, in the color of its owner
m = Model("Sites/Banners", "Six banners around a site, in the color of its alliance.", 48, most=320)
for i in range(6):
    t = 2 * math.pi * i / 6
    with m.at(12.2 * math.cos(t), 0, 12.2 * math.sin(t)):
        with m.cloth((-1.35, 7.4, 0), (1.35, 7.4, 0)):
            m.sheet([(-1.35, 7.4, 0), (1.35, 7.4, 0), (1.3, 3.2, -.25), (0, 2.2, -.3), (-1.3, 3.2, -.25)], (1, .99, .97))
        m.turned(0, 7.5, 0, [(0, .5), (.4, .85), (1, 0)], (1, .99, .97), sides=5, low=True)
m.write()
m = Model("Sites/BannerPoles", "The poles of the banners around a site.", 49, most=200)
for i in range(6):
    t = 2 * math.pi * i / 6
    with m.at(12.2 * math.cos(t), 0, 12.2 * math.sin(t)):
        m.bar((0, -.1, .12), (0, 7.6, .12), .3, BEAM, sides=4)
        m.bar((-1.6, 7.35, .05), (1.6, 7.35, .05), .22, BEAM, sides=4)
m.write()

# --- The ring of stones at the foot of the tree, which remains after the tree has burnt
m = Model("Sites/TreeRing", "Stones with lights around the tree, and a ring of moss.", 50, most=260)
m.turned(0, -.1, 0, [(.16, 23, (.44, .6, .34)), (.2, 21, (.4, .57, .36)), (.22, 12)], GRASS, sides=12)
for i in range(6):
    t = 2 * math.pi * (i + .5) / 6
    x, z = 9.2 * math.cos(t), 9.2 * math.sin(t)
    m.box(x, 0, z, 1.1, 2.5 + .5 * (i % 2), .8, STONE, top=.75, turn=-math.degrees(t) + 90)
    m.box(x * 1.045, 1.3, z * 1.045, .5, .7, .16, (.45, .95, .85, 0), turn=-math.degrees(t) + 90)
m.write()

m = Model("Sites/Shell", "A shell of the Kovant gun, which glows.", 52, most=60)
m.turned(0, -.75, 0, [(0, .6), (.35, 1.4), (1.1, 1.4), (1.5, .6)], (1, .74, .36, 0), sides=6, low=True)
m.write()
