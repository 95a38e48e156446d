"""The mounts that carry commanders over the map: a beast of the Tehlani and a walker of the Kovant. Their riders are
those of commanders.py, three times as large. The parts in the owner's color are a separate mesh."""
from shapes import *

HIDE, CLOTH = (.56, .53, .46), (.78, .75, .69)
LEGS = [(x, z) for x in (-1.5, 1.5) for z in (-2, 2)]


# --- A beast with long legs, tusks and large ears. Its feet are at 0, its saddle at 5.8.
def beast(m):
    m.turned(0, 4.15, -2.7, [(0, 2.2, shade(HIDE, 1.06)), (1.1, 3.5, HIDE), (3.4, 3.9, shade(HIDE, .95)), (5.2, 3.2), (6, 1.4)],
             HIDE, sides=8, deep=.86, tilt=90)
    m.turned(0, 4.7, -2.5, [(0, 2.1, shade(HIDE, 1.06)), (1.3, 2.5, HIDE), (2.5, 1.7), (2.9, .7)], HIDE, sides=8, tilt=-78)
    trunk = [(0, 4.4, -4.9), (0, 3.2, -5.7), (0, 2.0, -5.6), (0, 1.3, -6.1)]
    for (a, b), w in zip(zip(trunk, trunk[1:]), (1.1, .85, .65)):
        m.bar(a, b, w, shade(HIDE, .9), end=.8, sides=5)
    for e in (-1, 1):
        m.bar((e * .65, 3.9, -4.7), (e * 1.0, 3.0, -6.0), .36, CREAM, end=.8)
        m.bar((e * 1.0, 3.0, -6.0), (e * .85, 3.4, -7.0), .28, CREAM, end=0)
        m.sheet([(e * .95, 5.7, -3.4), (e * 2.9, 6.0, -3.1), (e * 3.1, 4.4, -3.0), (e * 2.0, 3.3, -3.2), (e * 1.0, 4.0, -3.6)][::-e],
                shade(HIDE, 1.12), shade(HIDE, .85))
        m.box(e * .95, 5.0, -4.45, .16, .34, .34, EYE)
    m.bar((0, 4.9, 3.0), (0, 3.2, 3.9), .26, shade(HIDE, .8), end=.7)
    m.box(0, 6.02, 1.75, 2.3, 1.5, .4, BEAM, top=(.8, 1), tilt=12)  # the saddle
    m.box(0, 6.0, .2, 1.7, .36, 2.9, WOOD, top=.9)
    m.bar((0, 5.9, -1.4), (0, 7.2, -1.7), .42, BEAM, sides=5)
    m.bar((0, 7.1, -1.75), (0, 8.3, -2.6), .16, BEAM)  # a lantern in front
    m.lantern(0, 7.1, -2.75, 1.7)
    for e in (-1, 1):
        m.turned(e * 2.0, 4.5, 2.0, [(0, 1.0), (1.2, 1.15, BRICK), (1.35, .7)], THATCH, sides=6)


def beast_leg(m, x=0, z=0, y=0):
    m.turned(x, y - 3.45, z, [(0, 1.65, CREAM), (.3, 1.6, shade(HIDE, .86)), (1.7, 1.25), (3.6, 1.5)], HIDE, sides=6)


m = Model("World/Tehlani/BeastLeg", "A leg of the beast, from the hip.", most=60)
beast_leg(m)
m.write()
m = Model("World/Tehlani/BeastBody", "A beast that carries a commander.", most=560)
beast(m)
m.write()
m = Model("World/Tehlani/Beast", "The beast while it stands.", most=760)
beast(m)
for x, z in LEGS:
    beast_leg(m, x, z, 3.3)
m.write()
m = Model("World/Tehlani/BeastCloth", "The blanket of the beast, and the flag behind its saddle.", most=140)
for a, b in ((-1.7, -.2), (-.2, 1.3), (1.3, 2.6)):  # over the back and down both sides
    arc = [(2.3, 2.9), (2.35, 4.7), (1.4, 6.0), (0, 6.16)]
    rings = [(x, y) for x, y in arc] + [(-x, y) for x, y in arc[2::-1]]
    for (x1, y1), (x2, y2) in zip(rings, rings[1:]):
        m._add([([(x1, y1, a), (x2, y2, a), (x2, y2, b), (x1, y1, b)], shade(CLOTH, 1.1 if a == -.2 else 1))])
m.bar((0, 6.4, 2.2), (0, 12, 2.9), .2, BEAM)
with m.cloth((0, 9.7, 2.6), (0, 12, 2.9)):
    m.sheet([(0, 12, 2.9), (0, 9.7, 2.6), (.3, 10.2, 5.4), (0, 11, 4.4), (-.3, 11.8, 5.6)], CLOTH)
m.write()
m = Model("World/Tehlani/BeastLoad", "The load that the beast carries home.", most=160)
m.crate(-1.75, 5.2, 2.8, 1.6)
m.crate(1.75, 5.2, 2.8, 1.5, color=BRICK)
m.sack(0, 5.7, 3.0, 2.4, THATCH)
m.write()


# --- A walker of salvage with an open seat. Its feet are also at 0.
def walker(m):
    m.turned(0, 4.9, 0, [(0, 3.2, IRON), (.5, 4.4, PLATE), (1.5, 4.7, shade(PLATE, 1.1)), (1.9, 3.6)], PLATE, sides=8, deep=1.3, low=True)
    m.box(0, 5.35, -3.2, 2.5, 1.25, 1.3, METAL, top=(.86, .7))
    m.box(0, 5.7, -3.86, 1.9, .4, .16, (1, .36, .22, 0))
    m.box(0, 6.6, .3, 1.7, .6, 2.2, RUST, top=.94)  # the seat
    m.box(0, 6.8, 1.5, 2.3, 2.0, .36, shade(RUST, .85), top=(.8, 1), tilt=12)
    m.bar((0, 6.6, -1.5), (0, 7.8, -1.9), .3, IRON)
    m.turned(0, 7.7, -1.95, [(0, 1.3), (.16, 1.3)], COPPER, sides=8, tilt=-30, low=True)  # the steering wheel
    for e in (-1, 1):
        m.turned(e * 1.3, 6.1, 2.2, [(0, .9, COPPER), (1.5, .9, IRON), (1.7, .6)], COPPER, sides=7)
        m.bar((e * 1.3, 7.6, 2.3), (e * 1.5, 9.2, 2.7), .34, IRON, sides=6)
        m.bar((e * 1.6, 6.2, -2.2), (e * 1.6, 7.2, -2.5), .16, IRON)
        m.box(e * 1.6, 7.1, -2.5, .5, .5, .4, LAMP)


def walker_leg(m, x=0, z=0, y=0, side=1):
    m.bar((x, y, z), (x + side * 2.1, y - 1.9, z), .85, STEEL, end=.8)
    m.turned(x + side * 2.05, y - 2.45, z, [(0, 1.0), (1.0, 1.0)], RUST, sides=6, low=True)
    m.bar((x + side * 2.1, y - 2.0, z), (x + side * 2.4, y - 5.4, z), .7, PLATE, end=.75)
    m.box(x + side * 2.4, y - 5.8, z, 1.6, .5, 1.6, IRON, top=.7)


m = Model("World/Kovant/WalkerLeg", "A leg of the walker, from the hip to the right.", most=80)
walker_leg(m)
m.write()
m = Model("World/Kovant/WalkerBody", "A walker that carries a commander.", most=560)
walker(m)
m.write()
m = Model("World/Kovant/Walker", "The walker while it stands.", most=760)
walker(m)
for x, z in LEGS:
    walker_leg(m, x * 1.07, z * 1.1, 5.8, 1 if x > 0 else -1)
m.write()
m = Model("World/Kovant/WalkerPaint", "The painted plates of the walker, and its flag.", most=140)
for e in (-1, 1):
    m.box(e * 2.3, 5.2, .2, .36, 1.5, 3.6, CLOTH, top=(1, .8), roll=e * 6)
    m.box(e * 1.35, 6.76, .3, .95, .24, 3.2, shade(CLOTH, 1.1), low=True)
m.box(0, 6.62, -2.3, 2.5, .2, 1.3, CLOTH, tilt=-14)
m.bar((0, 7.6, 1.9), (0, 12, 2.5), .16, IRON)
with m.cloth((0, 10, 2.25), (0, 12, 2.5)):
    m.sheet([(0, 12, 2.5), (0, 10, 2.25), (0, 10.2, 5.2), (0, 11.8, 5.2)], CLOTH)
m.write()
m = Model("World/Kovant/WalkerLoad", "The load that the walker carries home.", most=160)
m.crate(-1.6, 6.6, 3.2, 1.5, color=METAL, band=IRON)
m.crate(1.6, 6.6, 3.2, 1.5, color=RED, band=IRON)
m.barrel(0, 6.4, 3.6, 1.6, RUST, IRON)
m.write()
