"""The people who wait for a new player, detailed enough for close-ups, and the islet where they stand. Arms, legs and
what they hold are separate meshes."""
from shapes import *

# --- The Tehlani: a warrior with feathers, a painted shield and a spear.
m = Model("Cinematics/Warrior", "A warrior of the Tehlani, in teal and gold, with feathers.", 3, most=700)
m.person(TEAL, TAN, belt=GOLD, hem=.3, hands=(None, None), hair=HAIR, wide=1.12, brow=HAIR, mood=1)
for a, d in ((-.17, .5), (0, .58), (.17, .5)):  # a skirt of leaves
    m.sheet([(a - .1, .66, -.235), (a + .1, .66, -.235), (a + .07, d - .18, -.3), (a, d - .3, -.32), (a - .07, d - .18, -.3)],
            BRICK if a else GOLD)
m.turned(0, .98, 0, [(0, .72, shade(GOLD, .85)), (.05, .74, GOLD), (.17, .56, BRICK), (.24, .34)], GOLD, deep=.8, low=True)
for e in (-1, 1):  # shoulders of bark
    m.turned(e * .33, 1.03, 0, [(0, .36, BEAM), (.07, .38, WOOD), (.18, .16)], WOOD, sides=7, roll=-14 * e, low=True)
    m.box(e * .1, 1.29, -.205, .1, .035, .02, CREAM)  # paint on the cheeks
m.turned(0, 1.43, .01, [(0, .47, GOLD), (.08, .47)], GOLD, deep=.95, low=True)
m.turned(0, 1.44, -.23, [(0, .12), (.03, .06)], BRICK, sides=6, tilt=-90)
for i, (c, h) in enumerate(((TEAL, .3), (BRICK, .42), (GOLD, .52), (BRICK, .42), (TEAL, .3))):
    x = (i - 2) * .1
    m.sheet([(x * .8, 1.5, .06), (x * 1.7 - .07, 1.5 + h * .72, .14), (x * 2.1, 1.52 + h, .24), (x * 1.7 + .07, 1.5 + h * .72, .14)], c)
m.sheet([(-.28, 1.08, .2), (.28, 1.08, .2), (.36, .34, .42), (0, .22, .47), (-.36, .34, .42)], BRICK)  # a cape
m.write()

m = Model("Cinematics/WarriorArm", "An arm of the warrior, from the shoulder down.", most=80)
m.bar((0, 0, 0), (0, -.25, .03), .17, TAN, sides=5)
m.bar((0, -.25, .03), (0, -.45, -.05), .16, GOLD, end=.9, sides=5)
m.bar((0, -.45, -.05), (0, -.6, -.1), .14, TAN, sides=5)
m.write()

m = Model("Cinematics/Shield", "A round shield, painted with a sun. Its hand is behind its middle.", 2, most=240)
with m.at(0, 0, -.04, tilt=-90):
    m.turned(0, 0, 0, [(0, .98, BEAM), (.05, 1, CREAM), (.07, .86, TEAL), (.1, .6, GOLD), (.15, .26, BRICK), (.19, .1)],
             BEAM, sides=12, low=True)
    for i in range(6):
        t = math.pi * i / 3
        m.bar((.2 * math.cos(t), .105, .2 * math.sin(t)), (.37 * math.cos(t), .085, .37 * math.sin(t)), .06, GOLD, end=.2)
m.write()

m = Model("Cinematics/Spear", "A spear, held in its middle.", most=70)
m.bar((0, -.95, 0), (0, 1.05, 0), .055, WOOD, sides=5)
m.turned(0, 1.02, 0, [(0, .07, METAL), (.1, .2), (.42, 0)], METAL, sides=4, deep=.35)
m.sheet([(-.02, .98, .02), (-.2, .86, .04), (-.12, .66, .03), (-.01, .9, .02)], BRICK)
m.sheet([(.02, .96, .02), (.17, .8, .05), (.08, .62, .03), (.01, .88, .02)], TEAL)
m.write()

# --- The Kovant: a walking frame with its driver.
ORANGE = (.9, .5, .18)
m = Model("Cinematics/WalkerFrame", "A walking frame of the Kovant.", 5, most=700)
m.box(0, 1.12, .02, .84, .2, .7, IRON, top=(1.15, 1.1))
m.box(0, 1.3, .02, 1.1, .12, .86, RUST)
m.box(0, 1.34, -.42, 1.0, .44, .12, ORANGE, top=(.92, 1), tilt=8)  # holds the driver in
m.box(0, 1.42, -.5, .3, .3, .04, CREAM, tilt=8)
m.box(0, 1.5, -.53, .16, .14, .04, RED, tilt=8)
for e in (-1, 1):
    m.bar((e * .5, 1.4, -.38), (e * .56, 2.5, -.2), .08, ORANGE)  # the cage
    m.bar((e * .56, 2.5, -.2), (e * .5, 2.45, .42), .08, ORANGE)
    m.bar((e * .36, 1.76, -.42), (e * .36, 1.5, -.3), .05, IRON)  # levers
    m.turned(e * .36, 1.74, -.43, [(0, .1), (.09, .08)], RED, sides=5)
    m.turned(e * .66, 1.86, .05, [(0, .42, STEEL), (.12, .5, METAL), (.3, .42)], STEEL, roll=-90 * e, sides=8, low=True)
    m.turned(e * .5, 2.42, -.27, [(0, .2, IRON), (.1, .24, LAMP), (.13, .2)], IRON, sides=7, tilt=-90, low=True)
m.bar((-.58, 2.52, -.2), (.58, 2.52, -.2), .08, ORANGE)
m.turned(0, 1.3, .62, [(0, .6, IRON), (.1, .74, COPPER), (.5, .74, IRON), (.58, .76, COPPER), (.95, .7), (1.12, .36)],
         COPPER, sides=9)  # the boiler
m.pipe([(-.26, 2.2, .72), (-.26, 2.62, .72), (-.26, 2.95, .86)], .15, STEEL)
m.turned(.22, 2.3, .62, [(0, .16), (.3, .12, RED), (.36, .2)], METAL, sides=6)
m.write()

m = Model("Cinematics/Driver", "The driver of the walking frame, with goggles and a scarf, from the hips up.", 6, most=480)
m.person((.33, .42, .5), PALE, sleeve=CANVAS, belt=RUST, hands=((-.36, .74, -.34), (.36, .74, -.34)), hair=(.55, .3, .16))
m.turned(0, 1.06, 0, [(0, .46), (.08, .44), (.14, .26)], RED, deep=.85)  # a scarf
for e in (-1, 1):
    m.turned(e * .09, 1.37, -.2, [(0, .17, IRON), (.03, .16, (.6, .84, .88)), (.035, .12)], IRON, sides=7, tilt=-90, low=True)
m.turned(0, 1.47, .01, [(0, .46, IRON), (.05, .46, ORANGE), (.17, .36), (.22, .14)], ORANGE, low=True)
m.write()

m = Model("Cinematics/FrameLeg", "A leg of the frame, from the hip down.", most=170)
m.turned(0, -.12, 0, [(0, .3), (.24, .3)], STEEL, sides=8, roll=90, low=True)
m.bar((0, 0, 0), (0, -.5, -.2), .24, PLATE, end=.85)
m.bar((.1, -.06, .16), (.1, -.5, -.02), .09, METAL, sides=5)
m.turned(-.13, -.5, -.2, [(0, .26), (.26, .26)], RUST, sides=7, roll=-90, low=True)
m.bar((0, -.5, -.2), (0, -.98, .06), .2, STEEL, end=.8)
m.box(0, -1.14, -.06, .42, .16, .66, IRON, top=(.8, .8))
m.box(0, -1.03, -.3, .36, .08, .14, ORANGE)
m.write()

m = Model("Cinematics/FrameClaw", "The left arm of the frame, with a claw.", most=220)
m.bar((0, 0, 0), (.04, -.52, .1), .2, STEEL)
m.turned(-.1, -.54, .1, [(0, .3), (.24, .3)], RUST, sides=7, roll=-90, low=True)
m.bar((.04, -.52, .1), (.02, -.98, -.34), .3, ORANGE, end=.86)
m.turned(.02, -1.02, -.38, [(0, .36), (.12, .3)], IRON, sides=7, tilt=-46, low=True)
for t in (90, 210, 330):
    x, y = .15 * math.cos(math.radians(t)), .15 * math.sin(math.radians(t))
    m.bar((.02 + x, -1.04 + y * .7, -.4 + y * .7), (.02 + 2 * x, -1.18 + y * 1.3, -.58 + y * 1.3), .1, METAL)
    m.bar((.02 + 2 * x, -1.18 + y * 1.3, -.58 + y * 1.3), (.02 + x * .8, -1.36 + y * .4, -.72 + y * .4), .09, METAL, end=.4)
m.write()

m = Model("Cinematics/FrameHammer", "The right arm of the frame, with a hammer for rivets.", most=220)
m.bar((0, 0, 0), (-.04, -.52, .1), .2, STEEL)
m.turned(-.1, -.54, .1, [(0, .3), (.24, .3)], RUST, sides=7, roll=-90, low=True)
m.bar((-.04, -.52, .1), (-.02, -.98, -.34), .32, PLATE, end=.95)
m.bar((-.02, -.94, -.3), (-.02, -1.22, -.58), .42, RED, end=.9, sides=8)
m.bar((-.02, -1.22, -.58), (-.02, -1.36, -.72), .2, METAL, sides=6)
m.pipe([(.02, -.5, .3), (.02, -.86, .06), (.02, -1.0, -.14)], .09, COPPER, sides=5)
m.write()


# --- The islet where both sides meet, off every coast
def isle(m, w, d, sides, seed):
    """Sand around grass, in facets of slightly different colors. The middle is level, a little above the sea."""
    chance = random.Random(seed)
    reach = [1 + chance.uniform(-.16, .16) for _ in range(sides)]
    rings = []
    for fraction, y, stray in ((1.18, -2.2, 0), (1, -.02, .06), (.86, .42, .1), (.74, .52, .02), (.56, .6, 0), (.37, .6, 0), (.17, .6, 0), (0, .6, 0)):
        ring = []
        for i in range(sides if fraction else 1):
            t = 2 * math.pi * (i + chance.uniform(-.3, .3) * (fraction < .8)) / sides
            r = fraction * reach[i] * (1 + chance.uniform(-.05, .05) * (1 if fraction > .8 else 2.4))
            ring.append((w / 2 * r * math.cos(t), y + chance.uniform(-stray, stray), d / 2 * r * math.sin(t)))
        rings.append(ring)
    sand, green = (.93, .87, .66), (.41, .59, .29)
    faces = []
    for k, (a, b) in enumerate(zip(rings, rings[1:])):
        for i in range(sides):
            j, tone = (i + 1) % sides, chance.choice((.93, .97, 1, 1.04))
            for corner in ((a[i], b[i % len(b)], a[j]), (a[j], b[i % len(b)], b[j % len(b)])):
                if len(set(corner)) == 3:
                    faces.append((list(corner), shade(sand if k < 3 else green, tone)))
    m._add(faces)


m = Model("Cinematics/Islet", "An islet of sand and grass.", 7, most=460)
isle(m, 24, 15, 18, 4)
for x, z, w, h in ((-9.6, 1.5, 2.6, 1.7), (-8.2, 3, 1.8, 1.1), (9.4, 2.6, 2.9, 2.1), (7.9, 4.2, 1.7, 1), (10.4, .2, 1.5, .8), (-10.6, -.6, 1.2, .7)):
    m.rock(x, .2, z, w, h)
m.write()

# --- Name plates
m = Model("Cinematics/TehlaniPlate", "A name plate of the Tehlani: boards between posts, with leaves.", 8, most=260)
for i in range(3):
    m.box((-.03, .04, 0)[i], .1 + i * .34, 0, 3.1 - .08 * (i % 2), .33, .09, shade(PLANK, (.92, 1.04, .97)[i]))
for e in (-1, 1):
    m.bar((e * 1.42, -.5, .04), (e * 1.46, 1.36, .04), .15, BEAM, sides=6)
    m.turned(e * 1.46, 1.34, .04, [(0, .2, GOLD), (.09, .24), (.2, 0)], GOLD, sides=6)
    for k in range(3):
        m.sheet([(e * 1.5, 1.1 - k * .2, -.05), (e * (1.8 - k * .05), 1.22 - k * .24, -.1), (e * 1.86, 1.0 - k * .26, -.08), (e * 1.56, .98 - k * .2, -.05)], LEAF if k % 2 else DEEP)
m.write()

m = Model("Cinematics/KovantPlate", "A name plate of the Kovant: riveted steel on pipes, with a lamp.", 9, most=260)
m.box(0, .08, 0, 3.1, 1.04, .1, STEEL)
m.box(0, .14, -.04, 2.96, .92, .06, shade(STEEL, 1.12))
m.box(-1.3, .12, -.07, .3, .16, .04, RUST)
m.box(1.2, .9, -.07, .44, .2, .04, COPPER)
for x in (-1.42, -.72, 0, .72, 1.42):
    for y in (.13, 1.03):
        m.box(x, y, -.08, .07, .07, .04, METAL)
for e in (-1, 1):
    m.bar((e * 1.3, -.5, .08), (e * 1.3, 1.2, .08), .12, COPPER, sides=6)
m.bar((1.3, 1.18, .08), (1.3, 1.4, -.1), .1, COPPER, sides=6)
m.turned(1.3, 1.34, -.12, [(0, .16, IRON), (.08, .24, LAMP), (.13, .2)], IRON, sides=7, tilt=-70, low=True)
m.write()

m = Model("Cinematics/KovantCargo", "The cargo that the Kovant have unloaded.", 10, most=280)
m.crate(-.5, 0, .2, 1, 12, PLATE, RED)
m.crate(.5, 0, .3, .9, -10, RUST, IRON)
m.crate(-.1, .8, .25, .8, 30, METAL, STEEL)
m.barrel(1.3, 0, -.1, .9, ORANGE, IRON)
m.barrel(-1.35, 0, -.05, .8, RUST, IRON)
m.write()

m = Model("Cinematics/Sling", "Ropes for three crates, which hang 3 below the carrier.", most=60)
for x, z in ((-1.7, .3), (1.6, 0), (0, -2.3)):
    m.bar((0, 2.5, 0), (x, -.85, z), .16, BEAM, sides=3, caps=False)
m.write()

# --- Objects on the islet, and its surroundings
m = Model("Cinematics/Campfire", "A kettle over a fire, with a seat for each side: a log and a crate.", 11, most=460)
for i in range(8):
    t = math.pi * i / 4
    m.rock(.5 * math.cos(t), -.03, .5 * math.sin(t), m.random.uniform(.22, .3), .17)
for i in range(3):
    t = 2 * math.pi * i / 3 + .3
    m.bar((.42 * math.cos(t), .03, .42 * math.sin(t)), (0, .2, 0), .12, BEAM, sides=5)
    m.bar((.62 * math.cos(t), 0, .62 * math.sin(t)), (-.05 * math.cos(t), 1.5, -.05 * math.sin(t)), .06, WOOD, sides=4)
m.bar((0, 1.4, 0), (0, .94, 0), .03, IRON, sides=3)
m.turned(0, .6, 0, [(0, .26), (.1, .46), (.28, .5), (.34, .42, IRON), (.36, .5)], IRON, sides=8, low=True)
with m.at(-1.35, .12, -.1, 20):
    m.bar((-.1, .08, -.6), (.1, .1, .6), .36, WOOD, sides=7)
m.crate(1.3, 0, 0, .62, -15, PLATE, RED)
m.write()

m = Model("Cinematics/CampfireGlow", "The fire of the campfire, and its light on the grass.", 12, most=160)
for x, z, w, h, c in ((0, 0, .44, .62, (1, .55, .16, 1)), (.1, -.12, .26, .42, (1, .84, .4, 1)), (-.14, -.06, .24, .36, (1, .7, .26, 1))):
    m.turned(x, .1, z, [(0, w * .7), (h * .3, w), (h * .65, w * .5), (h, 0)], c, sides=6, wild=.08)
for fraction, a in ((1, .1), (.7, .12), (.42, .16)):
    m._add([([(2.5 * fraction * math.cos(-t * math.pi / 8), .03, 1.9 * fraction * math.sin(-t * math.pi / 8)) for t in range(16)], (1, .72, .34, a))])
m.write()

m = Model("Cinematics/Strand", "Grass and flowers on the islet, and flotsam on its sand.", 13, most=700)
def tuft(x, y, z, k, flower=None):
    for i in range(3):
        a, w = m.random.uniform(-.16, .16) * k, .05 * k
        h, lean = m.random.uniform(.2, .42) * k, m.random.uniform(-.12, .12) * k
        c = shade((.36, .56, .26), m.random.uniform(.85, 1.2))
        m._add([([(x + a - w, y, z), (x + a + lean, y + h, z + .04), (x + a + w, y, z)], c)])
    if flower:
        for i in range(3):
            a, h = m.random.uniform(-.2, .2) * k, m.random.uniform(.24, .42) * k
            m.turned(x + a, y + h, z - .05, [(0, .13 * k), (.07 * k, .05 * k)], flower, sides=4)
for i in range(34):
    x, z = m.random.uniform(-6, 6), m.random.uniform(-4, 3)
    if (x / 8.4) ** 2 + ((z + .2) / 5.2) ** 2 < 1 and abs(abs(x) - 2.7) > 1.1:
        tuft(x, .5, z, m.random.uniform(.7, 1.2), m.random.choice((None, None, None, BRICK, GOLD, CREAM, (.62, .45, .72))))
for x, z, c, k in ((-1.5, -4.72, (.9, .45, .3), .17), (1.35, -4.62, (.93, .62, .3), .13)):  # starfish
    points = []
    for i in range(10):
        t, r = -math.pi * i / 5 + k * 9, k * (1 if i % 2 else .42)
        points.append((x + r * math.cos(t), .44, z + r * math.sin(t)))
    m._add([([(x, .5, z), points[i], points[(i + 1) % 10]], shade(c, 1 if i % 2 else .9)) for i in range(10)])
with m.at(.3, .5, -4.66, 64, .8, 0, 78):  # a corked bottle in the sand
    m.turned(0, 0, 0, [(0, .17), (.3, .17), (.38, .07), (.5, .07, WOOD), (.55, .06)], (.35, .66, .56), sides=7, low=True)
for x, z in ((-2.1, -4.6), (2.2, -4.7), (-.5, -4.75)):
    m.turned(x, .4, z, [(0, .14), (.06, .1), (.1, 0)], CREAM, sides=6, wild=.1)
m.write()

m = Model("Cinematics/Scenery/Dawn", "The far coast of the last continent in the morning.", 14, most=800)
for side in (-1, 1):
    for i in range(7):
        x = side * (58 + i * 30 + m.random.uniform(-6, 6))
        h = m.random.uniform(.6, 1.1) * (12 + 3.2 * min(i, 6))
        m.turned(x, -2, 330 + m.random.uniform(-12, 12), [(0, h * 2.9, (.34, .46, .5)), (h * .36, h * 1.8, (.4, .47, .58)), (h * .75, h * .62, (.9, .86, .88)), (h, h * .1)],
                 (.4, .47, .58), sides=7, wild=.12, turn=m.random.randrange(360))
m.write()


class Clouds(Model):
    """Colors each face for a low sun, as the game's own light would add the haze of the coast."""
    def _add(self, faces):
        tones = []
        for points, _ in faces:
            a, b, c = points[:3]
            normal = self._unit(self._cross([q - p for p, q in zip(a, b)], [q - p for p, q in zip(a, c)]))
            light = max(0, -.5 * normal[0] + .75 * normal[1] - .35 * normal[2])
            tones.append((points, mix((.84, .78, .82), (1, .97, .92), round(min(1, light * 1.3), 1)) + (1,)))
        super()._add(tones)


m = Clouds("Cinematics/Scenery/DawnClouds", "Clouds in the morning.", 15, most=1800)
for x, y, w in ((-150, 62, 46), (-70, 84, 30), (64, 70, 34), (138, 88, 50), (190, 56, 36), (-210, 92, 40)):
    for i in range(5):
        t = (i - 2) / 2
        r = w * .42 * (1 - .55 * t * t) * m.random.uniform(.85, 1.15)
        m.turned(x + t * w, y + m.random.uniform(-1, 1), 380 + m.random.uniform(-8, 8),
                 [(-r * .16, r * 1.3), (0, r * 1.8), (r * .36, r * 1.4), (r * .62, r * .5)], CREAM, sides=7, wild=.06,
                 turn=m.random.randrange(360), low=True)
m.write()
