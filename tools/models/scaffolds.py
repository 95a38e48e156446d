"""Scaffolds for both sides, around a building under construction.
They are made for 12 by 12, and the game scales them to the building; the front stays open."""
from shapes import *


def scaffold(m, pole, lash, boards, cloth, thick, wild):
    """Poles, two levels of boards and their coverings. cloth: colors of the sheets at the back."""
    stray = lambda: m.random.uniform(-wild, wild)
    around = [(-5.6, -5.6), (-5.6, -1.9), (-5.6, 1.9), (-5.6, 5.6), (-1.9, 5.6), (1.9, 5.6), (5.6, 5.6), (5.6, 1.9),
        (5.6, -1.9), (5.6, -5.6)]
    for x, z in around:
        h = 6.2 + m.random.uniform(0, 1) * (wild > 0)
        m.bar((x, 0, z), (x + stray(), h, z + stray()), thick, shade(pole, m.random.choice((.92, 1, 1.06))), end=.85, sides=5)
        for y in (2.7, 5.5):
            m.box(x, y - .1, z, thick * 1.7, .3, thick * 1.7, lash)
    for y in (2.7, 5.5):
        for (ax, az), (bx, bz) in zip(around, around[1:]):
            out = lambda v, more: v + math.copysign(more, v) if abs(v) > 5 else v
            m.bar((out(ax, .12), y + stray(), out(az, .12)), (out(bx, .12), y + stray(), out(bz, .12)), thick * .75, pole)
            # two boards side by side, slightly different
            dx, dz = bx - ax, bz - az
            length, turn = math.hypot(dx, dz), -math.degrees(math.atan2(dz, dx))
            if y > 3 and m.random.random() < .3:
                continue
            for k in (.1, .64):
                m.box((ax + bx) / 2 + dz / length * k, y + .12, (az + bz) / 2 - dx / length * k,
                    length + m.random.uniform(-.3, .35), .12, .5, shade(boards, m.random.choice((.88, .97, 1.05))), turn=turn)
    for (ax, az), (bx, bz) in ((around[0], around[1]), (around[5], around[6]), (around[8], around[7])):
        m.bar((ax * 1.02, .2, az * 1.02), (bx * 1.02, 5.4, bz * 1.02), thick * .6, pole, sides=4)
    for i, c in enumerate(cloth):  # sheets against dust; some do not reach the ground
        x, low = -5.4 + i * 3.6, (3, 1.6, 2.9)[i % 3]
        top = [(x + k * 1.75, 5.6 - .22 * (k == 1), 5.95) for k in range(3)]
        for k in (0, 1):
            (a, b), foot = top[k:k + 2], low + .3 * k
            m.sheet([a, b, (b[0], foot + .2, 6.1 + .25 * (1 - k)), (a[0], foot, 6.1 + .25 * k)], shade(c, 1 - .08 * k))


def ladder(m, x, z, h, color):
    for e in (-.32, .32):
        m.bar((x + e, 0, z - 1), (x + e, h, z), .14, color, sides=4)
    for i in range(1, 7):
        m.box(x, h * i / 7, z - 1 + i / 7, .62, .1, .1, shade(color, .85), low=True)


m = Model("Region/TehlaniScaffold", "Poles, boards and cloth around a building under construction, with a hoist; the front stays open.",
    41, most=1500)
scaffold(m, (.72, .56, .33), ROPE, PLANK, (CREAM, TEAL, CREAM), .26, .12)
ladder(m, -4.6, -4.4, 2.9, WOOD)
m.bar((5.2, 0, 4.9), (5, 9.2, 4.6), .36, WOOD, end=.8, sides=6)  # the hoist
m.bar((5.4, 8, 5), (1.5, 9.4, .8), .26, PLANK, sides=5)
m.bar((5, 6.2, 4.6), (3.2, 8.7, 2.6), .18, BEAM)
m.bar((1.6, 9.3, .9), (1.6, 5.6, .9), .07, ROPE, sides=3)
m.turned(1.6, 9, .9, [(0, .5), (.2, .5)], BEAM, sides=7, low=True)
for i in range(3):
    m.box(1.6, 4.8 + .26 * i, .9, 2.3 - .3 * i, .24, .8, shade(WOOD, (.9, 1.05, .97)[i]), turn=12, low=i == 0)
for i in range(9):  # bricks and logs at the foot
    m.box(4.1 + .62 * (i % 3) + .1 * (i // 3), .32 * (i // 3), -5.3, .56, .3, .9, shade(BRICK, (.92, 1.08, 1)[i % 3]))
m.sack(-3.3, 0, -5.4, 1.1)
m.sack(-2.5, 0, -5.6, .95)
m.barrel(-4.6, 0, -5.9, 1)
m.flag(-5.6, 6.4, 5.6, 2.2, GOLD, w=1.5)
m.write()

m = Model("Region/KovantScaffold", "Pipes and plates around a building under construction, with a crane; the front stays open.", 42, most=1550)
scaffold(m, METAL, (.9, .5, .18), PLATE, ((.9, .5, .18), CANVAS, (.9, .5, .18)), .2, 0)
ladder(m, -4.6, -4.4, 2.9, GOLD)
with m.at(4.7, 0, 4.7):  # the crane: four legs with cross braces, a cabin, a boom
    for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1)):
        m.bar((a * .5, 0, b * .5), (a * .4, 8.4, b * .4), .16, GOLD)
    for i in range(5):
        k = 1 if i % 2 else -1
        m.bar((-.48 * k, .4 + i * 1.6, -.5), (.46 * k, 2 + i * 1.6, -.46), .1, GOLD, caps=False)
        m.bar((-.5, .4 + i * 1.6, -.48 * k), (-.46, 2 + i * 1.6, .46 * k), .1, GOLD, caps=False)
    m.box(0, 8.3, 0, 1.3, .2, 1.3, IRON, low=True)
    with m.at(0, 8.5, 0, 40):
        m.box(0, 0, -.2, 1.1, 1, 1.1, CREAM)
        m.box(0, .3, -.78, .9, .5, .1, GLASS)
        m.box(0, 1, -.2, 1.3, .16, 1.4, RED, low=True)
        for x in (-.3, .3):
            m.bar((x, 1.35, 2.2), (x, 1.35, -6.4), .15, GOLD)
        m.bar((0, 1.95, 1), (0, 1.85, -5.6), .13, GOLD)
        for i in range(6):
            m.bar((0, 1.9, -i + .6), ((-.3, .3)[i % 2], 1.35, -i - .1), .08, GOLD, sides=3, caps=False)
        m.box(0, .75, 2, 1, .8, .8, IRON, low=True)
        m.bar((0, 1.3, -5.2), (0, -2.4, -5.2), .07, IRON, sides=3)
        m.box(0, -2.7, -5.2, .34, .34, .34, RED, low=True)
        for i in range(3):
            m.box(.05 * i, -3.3 + .2 * i, -5.2, 2.2, .16, 1.5, (PLATE, RUST, METAL)[i], turn=6 * i, low=True)
for i in range(4):
    m.box(4.4, .2 * i, -5.3, 2.2, .18, 1.3, (PLATE, METAL, RUST, STEEL)[i], turn=5 * i - 8)
m.crate(-3.3, 0, -5.4, 1.1, 12, RUST, IRON)
m.barrel(-4.6, 0, -5.8, 1, PLATE, RED)
m.box(-2.1, 0, -5.6, 1, .9, .16, (.93, .68, .2), tilt=12)
m.write()
