"""Covers for troops in battles. The troops stand on the floor inside, at a height of .35, and look over the rim."""
from shapes import *

m = Model("Battle/TehlaniCover", "A stockade of the Tehlani: stakes around a floor of planks, bound with cloth.", 71, most=560)
m.turned(0, 0, 0, [(0, 3.5, BEAM), (.95, 3.5, PLANK), (.95, 3.05, WOOD), (.35, 3)], BEAM, sides=12)
for i in range(12):
    t = 2 * math.pi * i / 12
    x, z = 1.74 * math.cos(t), 1.74 * math.sin(t)
    m.turned(x, 0, z, [(0, .42), (1.15 + .22 * (i % 2), .36), (1.62 + .22 * (i % 2), 0)], (WOOD, PLANK, (.66, .49, .32))[i % 3], sides=5)
for i in range(4):
    t = 2 * math.pi * (i + .5) / 4
    with m.at(1.98 * math.cos(t), 0, 1.98 * math.sin(t), turn=90 - math.degrees(t)):
        m.sheet([(-.62, 1.12, 0), (.62, 1.12, 0), (.52, .3, .1), (0, .12, .12), (-.52, .3, .1)], HOUSE)
m.write()

m = Model("Battle/KovantCover", "A redoubt of the Kovant: plates of ships around a floor of steel, with sacks on the rim.", 72, most=560)
m.turned(0, 0, 0, [(0, 3.5, STEEL), (.95, 3.3, METAL), (.95, 2.95, STEEL), (.35, 2.95)], STEEL, sides=8)
for i in range(8):
    t = 2 * math.pi * i / 8
    with m.at(1.66 * math.cos(t), 0, 1.66 * math.sin(t), turn=90 - math.degrees(t)):
        m.box(0, 0, 0, 1.34, 1.12 + .25 * (i % 2), .16, (PLATE, mix(PLATE, RUST, .7), METAL, HOUSE)[i % 4], tilt=-6)
        if i % 2 == 0:
            m.turned(-.1, 1.06, .05, [(0, .7), (.22, .74), (.34, .5)], CANVAS, sides=6, deep=.55)
m.write()

m = Model("Battle/DownArrow", "An arrow that points down at a cover for troops.", 73, most=20)
m.box(0, 1.1, 0, .55, 1.2, .3, (1, 1, 1), low=True)
m.turned(0, 0, 0, [(0, 0), (1.1, 1.9)], (1, 1, 1), sides=4, deep=.35, turn=45)
m.write()

# --- Disguises that move along with the troops below them
m = Model("Battle/Reeds", "A tuft of reeds as a disguise for troops.", 74, most=170)
m.turned(0, 0, 0, [(0, 1.5), (.5, 1.7, LEAF), (.95, 1.1, GRASS), (1.25, 0)], DEEP, sides=7, wild=.1)
for i in range(7):
    t = 2 * math.pi * i / 7
    x, z = .5 * math.cos(t), .5 * math.sin(t)
    m.bar((x, .6, z), (x * 1.8, 1.75 + .2 * (i % 2), z * 1.8), .13, (LEAF, DRY)[i % 2], end=0, caps=False)
m.write()

m = Model("Battle/Tarp", "A tarp as a disguise for troops.", 75, most=110)
m.turned(0, .05, 0, [(0, 1.7), (.55, 1.5, CANVAS), (1.05, 1.05, shade(CANVAS, 1.08)), (1.35, .45)], shade(CANVAS, .85), sides=7, wild=.07)
m.bar((-.74, .62, -.1), (.74, .62, .1), .1, ROPE, caps=False)
m.sheet([(-.3, 1.02, -.56), (.25, 1.05, -.56), (.28, .62, -.74), (-.24, .6, -.74)], RUST)
m.write()
