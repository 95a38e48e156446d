"""The grounds of battles: the valley and the two bases.
Towers, rocks, stream and fords stand where the rules have them; all else lies outside of x 40 and z 24."""
from shapes import *

TOWERS = ((-34, 0, 5.4), (-24, -10, 4), (-24, 10, 4), (34, 0, 5.4), (24, -10, 4), (24, 10, 4))
GREEN = {"wood": (.2, .34, .21), "rim": (.3, .46, .25), "meadow": (.42, .56, .28), "earth": (.62, .55, .36),
    "rock": (.5, .46, .4), "leaf": ((.2, .44, .24), (.26, .51, .27), (.31, .55, .27)), "fir": ((.15, .35, .23), (.2, .43, .25))}
DUSTY = {"wood": (.31, .35, .22), "rim": (.42, .44, .27), "meadow": (.53, .55, .33), "earth": (.66, .59, .46),
    "rock": (.56, .44, .35), "leaf": ((.33, .42, .22), (.41, .47, .24), (.47, .5, .27)), "fir": ((.22, .35, .23), (.27, .4, .26))}
STEP = .0105  # between what lies on the ground, so that nothing flickers


class Field(Model):
    def __init__(self, name, about, seed, tones):
        super().__init__("Battle/" + name, about, seed, most=14000)
        self.tones, self.placed = tones, []

    def put(self, mesh, x, z, size, color=None, turn=None, y=0):
        turn = self.random.randrange(360) if turn is None else turn
        size = size if isinstance(size, tuple) else (size,) * 3
        self.placed.append({"mesh": mesh, "pos": [round(v, 2) for v in (x, y, z)], "rot": [0, turn, 0],
            "scale": [round(v, 2) for v in size], **({"color": [round(v, 3) for v in color]} if color else {})})

    # --- The ground, from below
    def patch(self, x, z, rx, rz, y, color, n=12, stray=.08, power=2):
        ring = []
        for i in range(n):
            c, s = math.cos(-2 * math.pi * i / n), math.sin(-2 * math.pi * i / n)
            k = (abs(c) ** power + abs(s) ** power) ** (-1 / power) * (1 + self.random.uniform(-stray, stray))
            ring.append((x + rx * k * c, y, z + rz * k * s))
        self._add([([(x, y, z), a, b], color) for a, b in zip(ring, ring[1:] + ring[:1])])

    def meadow(self):
        t = self.tones
        self._add([([(-170, 0, -130), (-170, 0, 130), (170, 0, 130), (170, 0, -130)], t["wood"])])
        self.patch(0, 0, 60, 37, .01, mix(t["wood"], t["rim"], .55), 36, .05, 3.2)
        self.patch(0, 0, 53, 32, .02, t["rim"], 36, .04, 3.2)
        self.patch(0, 0, 47.5, 28, .03, mix(t["rim"], t["meadow"], .65), 40, .03, 3.2)
        net = {}
        for i in range(14):  # large triangles that hardly differ, brighter in the middle
            for k in range(9):
                x = -45 + 90 * i / 13 + (self.random.uniform(-1.9, 1.9) if 0 < i < 13 else 0)
                z = -26 + 52 * k / 8 + (self.random.uniform(-1.7, 1.7) if 0 < k < 8 else 0)
                q = max(1, ((abs(x) / 45) ** 5 + (abs(z) / 26) ** 5) ** .2)
                net[i, k] = (x / q, .04, z / q)
        faces = []
        for i in range(13):
            for k in range(8):
                a, b, c, d = net[i, k], net[i, k + 1], net[i + 1, k + 1], net[i + 1, k]
                for f in ([a, b, c], [a, c, d]) if (i + k) % 2 else ([a, b, d], [b, c, d]):
                    near = 1 - min(1, math.hypot(sum(p[0] for p in f) / 138, sum(p[2] for p in f) / 81))
                    tone = .95 + .08 * near + self.random.choice((-.03, -.015, 0, .015, .03))
                    faces.append((f, shade(t["meadow"], round(tone, 2))))
        self._add(faces)

    def way(self, line, width, y, color):
        for _ in range(2):  # rounder each time
            line = [line[0]] + [mix(a, b, s) for a, b in zip(line, line[1:]) for s in (.25, .75)] + [line[-1]]
        sides = []
        for i, p in enumerate(line):
            a, b = line[max(i - 1, 0)], line[min(i + 1, len(line) - 1)]
            l, w = math.dist(a, b), width / 2 * (1 + self.random.uniform(-.14, .14))
            nx, nz = -(b[1] - a[1]) / l * w, (b[0] - a[0]) / l * w
            sides.append(((p[0] + nx, y, p[1] + nz), (p[0] - nx, y, p[1] - nz)))
        self._add([([b[1], a[1], a[0], b[0]], color) for a, b in zip(sides, sides[1:])])

    def ways(self, lines):
        t = self.tones
        for k, (width, share) in enumerate(((4.6, .3), (2.9, .62))):
            for line in lines:
                self.way(line, width, .05 + STEP * k, mix(t["meadow"], t["earth"], share))

    def towers(self, more=()):
        for x, z, r in TOWERS + tuple(more):
            self.patch(x, z, r * 1.16, r * 1.16, .075, mix(self.tones["meadow"], self.tones["earth"], .45), 10)
            self.patch(x, z, r, r, .085, self.tones["earth"], 10)

    def rocks(self, x, z):
        self.patch(x, z, 3.4, 2.7, .085, mix(self.tones["meadow"], self.tones["rock"], .6), 9)
        for a, b, size in ((-1.7, .5, 3.9), (-.3, -.7, 4.4), (.5, .8, 4.7), (1.6, -.2, 3.7), (-.7, 1.1, 3.2)):
            self.put("Models/Rock", x + a, z + b, (size, size * 1.2, size), mix((1.12, 1.08, 1), shade(self.tones["rock"], 2.1), .4))

    # --- Around it
    def cliff(self, line, h, top, far, tint=1):
        """A wall along the line, from left to right as one looks at it, and the ground above as far as the line far."""
        line = [(x + self.random.uniform(-.6, .6), z + self.random.uniform(-.6, .6)) for x, z in line]
        low, mid, high, lip = [], [], [], []
        for i, (x, z) in enumerate(line):
            a, b = line[max(i - 1, 0)], line[min(i + 1, len(line) - 1)]
            l = math.dist(a, b)
            nx, nz, up = -(b[1] - a[1]) / l, (b[0] - a[0]) / l, h * self.random.uniform(.86, 1.14)
            k, j = self.random.uniform(.2, .9), self.random.uniform(.45, .62)
            low.append((x, 0, z))
            mid.append((x + nx * k, up * j, z + nz * k))
            high.append((x + nx * 1.3, up, z + nz * 1.3))
            lip.append((x + nx * 3.5, up + .1, z + nz * 3.5))
        faces = []
        for lower, upper in ((low, mid), (mid, high)):
            for a, b, c, d in zip(lower, upper, upper[1:], lower[1:]):
                for f in ([a, b, c], [a, c, d]):
                    faces.append((f, shade(self.tones["rock"], self.random.choice((.88, .95, 1, 1.06)) * tint)))
        n = len(line) - 1
        outer = []
        for i in range(len(line)):
            p = i / n * (len(far) - 1)
            x, z = mix(far[int(p)], far[min(int(p) + 1, len(far) - 1)], p % 1)
            outer.append((x, h, z))
        faces += [([a, b, c, d], shade(top, 1.16)) for a, b, c, d in zip(high, lip, lip[1:], high[1:])]
        faces += [(f, top) for a, b, c, d in zip(lip, outer, outer[1:], lip[1:]) for f in ([a, b, c], [a, c, d])]
        self._add(faces)

    def tree(self, x, z, size, y=0, fir=None):
        if self.random.random() < .45 if fir is None else fir:
            self.put("World/Trees/Fir", x, z, (size * .95, size * 1.15, size * .95), self.random.choice(self.tones["fir"]), y=y)
        else:
            self.bar((x, y - .1, z), (x, y + size * 1.2, z), size * .36, (.42, .29, .18), sides=4, caps=False)
            self.put("World/Trees/Crown", x, z, (size * 1.45, size * 1.35, size * 1.45), self.random.choice(self.tones["leaf"]), y=y + size * .9)

    def trees(self, line, n, off, y, sizes, fir=None):
        """Behind a cliff, off its edge by so much."""
        for i in range(n):
            p = (i + self.random.uniform(.1, .9)) / n * (len(line) - 1)
            a, b = line[int(p)], line[int(p) + 1]
            x, z = mix(a, b, p % 1)
            l, o = math.dist(a, b), self.random.uniform(*off)
            self.tree(x - (b[1] - a[1]) / l * o, z + (b[0] - a[0]) / l * o, self.random.uniform(*sizes), y, fir)

    def foot(self, line):
        """Boulders and bushes below a cliff."""
        for (ax, az), (bx, bz) in zip(line, line[1:]):
            l, kind = math.hypot(bx - ax, bz - az), self.random.random()
            x, z = (ax + bx) / 2 + (bz - az) / l * 1.9, (az + bz) / 2 - (bx - ax) / l * 1.9
            if kind < .45:
                self.put("Models/Rock", x, z, self.random.uniform(2.2, 4.2), shade(self.tones["rock"], 2.2))
            elif kind < .85:
                self.put("World/Trees/Crown", x, z, (1.2, self.random.uniform(.7, 1.1), 1.3), self.random.choice(self.tones["leaf"]))

    def flowers(self, n=30):
        for i in range(n):
            t, k = self.random.uniform(0, 2 * math.pi), self.random.uniform(.93, 1.05)
            q = (abs(math.cos(t)) ** 4 + abs(math.sin(t)) ** 4) ** -.25 * k
            self.put(("Region/Flowers", "Region/Tuft")[i % 3 == 0], 44 * q * math.cos(t), 26 * q * math.sin(t), self.random.uniform(2.2, 3.4))

    def write(self):
        self.shapes += self.placed
        super().write()


def turned_lines(*lines):
    """The same lines from the other side, for a field that both players see as their own."""
    return [[(-x, -z) for x, z in line] for line in lines]


# --- The valley: cliffs on both sides, a gorge for the stream, a pass at either end. It is alike from both sides.
f = Field("Valley", "The ground of a battle in the valley: a stream parts it, and has three fords.", 71, GREEN)
f.meadow()
flow = lambda z: 1.3 * math.sin(math.pi * z / 20)
f.ways([[(-34, 0), (-30, 7), (-24, 10), (-10, 10.3), (1.3, 10), (12, 9.7), (24, 10), (30, 7), (34, 0)],
    [(34, 0), (30, -7), (24, -10), (10, -10.3), (-1.3, -10), (-12, -9.7), (-24, -10), (-30, -7), (-34, 0)],
    [(-24, -10), (-15, -6), (-7, -1.5), (0, 0), (7, 1.5), (15, 6), (24, 10)], [(34, 0), (46, 1.5), (64, 0), (100, 1)],
    [(-100, -1), (-64, 0), (-46, -1.5), (-34, 0)]])
f.towers()
for k, (width, color) in enumerate(((6.2, mix(GREEN["meadow"], GREEN["earth"], .4)), (4.9, (.8, .71, .5)),
        (3.9, (.3, .58, .62, .5)), (2.2, (.17, .46, .55, .5)))):
    banks = [[(flow(z) + e * width / 2 + math.sin(z * 1.7 + e + k) * .22, .1 + STEP * k, z) for e in (-1, 1)]
        for z in range(-130, 131, 4 if k else 5)]
    f._add([([a[1], a[0], b[0], b[1]], color) for a, b in zip(banks, banks[1:])])
for z in (-10, 0, 10):
    f.patch(flow(z), z, 3.6, 2.8, .1 + STEP * 4, (.8, .71, .5), 10)
    banks = [[(flow(z + d) + e * 1.95, .1 + STEP * 5, z + d) for e in (-1, 1)] for d in (-2.9, -1.5, 0, 1.5, 2.9)]
    f._add([([a[1], a[0], b[0], b[1]], (.5, .7, .66, .5)) for a, b in zip(banks, banks[1:])])
    for i in range(5):
        f.turned(flow(z) - 2.2 + 1.1 * i, .1, z + (.5, -.5)[i % 2], [(0, 1.15), (.16, .9)], (.66, .65, .6), sides=6, wild=.08)
for x, z in ((-13, 0), (13, 0), (-14, 20), (14, -20)):
    f.rocks(x, z)
for i in range(26):  # reeds and stones along the water
    z = f.random.uniform(13, 27) * (-1) ** i
    x = flow(z) + f.random.choice((-3, 3))
    f.put(("Region/Tuft", "Region/Tuft", "Models/Rock")[i % 3], x, z, (2.6, 2.2, 1.5)[i % 3])
right = [(7, 64), (6.5, 48), (6.8, 37), (9, 30.5), (14, 28.2), (21, 27.4), (28, 28.3), (35, 27.2), (42, 25.6), (48, 22), (53, 17),
    (59, 12.5), (68, 10.5), (84, 11), (110, 12)]
far = [(15, 80), (15.5, 54), (18, 42), (26, 38.5), (36, 37), (47, 36), (58, 31), (70, 24), (88, 22), (112, 24)]
left, far_left = ([(-x, z) for x, z in line[::-1]] for line in (right, far))
outside, outside_left = [(7, 130), (170, 130), (170, 12)], [(-170, 12), (-170, 130), (-7, 130)]
sides = [(right, outside, far), (left, outside_left, far_left)]
sides += [turned_lines(*lines) for lines in sides]
for near, end, second in sides:
    f.cliff(near, 2.7, GREEN["rim"], end)
    f.cliff(second, 6.2, (.24, .4, .25), end, .85)
    f.trees(near, 10, (2.6, 4), 2.6, (.7, 1.05))
    f.trees(near[3:], 8, (4.8, 8), 2.6, (.9, 1.35))
    f.trees(second, 12, (2, 6), 6.1, (1.4, 2), True)
    f.foot(near[2:-2])
f.flowers()
f.write()


# --- Where two squads meet: three ways side by side, with a ring of old stones in the middle. It is alike from both sides.
f = Field("StoneRing", "The ground of a battle between two squads: rocks part it into three ways.", 74, GREEN)
f.meadow()
outer = [(-34, 0), (-31, 8), (-24, 13), (-12, 15.5), (0, 16), (12, 15.5), (24, 13), (31, 8), (34, 0)]
f.ways([outer, [(x, -z) for x, z in outer], [(-34, 0), (-12, 0), (0, 0), (12, 0), (34, 0)], [(0, -16), (0, 0), (0, 16)],
    [(34, 0), (46, 1.5), (64, 0), (100, 1)], [(-100, -1), (-64, 0), (-46, -1.5), (-34, 0)]])
f.towers()
paved = mix(STONE, GREEN["earth"], .35)
for k, (r, color) in enumerate(((7.2, mix(GREEN["meadow"], GREEN["earth"], .6)), (6.4, shade(paved, .86)), (5.2, paved),
        (3.4, shade(paved, .8)), (2.6, shade(paved, 1.1)))):
    f.patch(0, 0, r, r, .1 + STEP * k, color, 20, .02)
for i in range(12):  # sunk into the ground: armies walk over them
    t = math.pi * i / 6
    f.turned(5.9 * math.cos(t), .1, 5.9 * math.sin(t), [(0, 1.05), (.3, .8)], shade(STONE, f.random.choice((.9, 1, 1.1))), sides=6, wild=.1)
for e in (-1, 1):
    for x, z in ((-13.5, 7), (-9, 7.6), (9, 7.6), (13.5, 7)):
        f.rocks(e * x, e * z)
right = [(0, 30.4), (9, 29.8), (16, 28.2), (23, 27.6), (29, 28.3), (35, 27.2), (42, 25.6), (48, 22), (53, 17), (59, 12.5), (68, 10.5),
    (84, 11), (110, 12)]
far = [(0, 41), (12, 40.5), (22, 39), (34, 38), (46, 36.5), (58, 31), (70, 24), (88, 22), (112, 24)]
line, second = ([(-x, z) for x, z in half[:0:-1]] + half for half in (right, far))
end = [(-170, 12), (-170, 130), (170, 130), (170, 12)]
for near, back, edge in ((line, second, end), turned_lines(line, second, end)):
    f.cliff(near, 2.7, GREEN["rim"], edge)
    f.cliff(back, 6.2, (.24, .4, .25), edge, .85)
    f.trees(near, 20, (2.6, 4), 2.6, (.7, 1.05))
    f.trees(near[2:-2], 16, (4.8, 8), 2.6, (.9, 1.35))
    f.trees(back, 24, (2, 6), 6.1, (1.4, 2), True)
    f.foot(near[3:-3])
f.flowers()
f.write()


# --- The bases: the field lies before a wall, and the town behind it.
def base(name, about, seed, tones, houses):
    f = Field(name, about, seed, tones)
    f.meadow()
    f.patch(60, 0, 19, 27, .045, mix(tones["meadow"], tones["earth"], .5), 22, .05, 3)
    f.patch(60, 0, 17, 25, .06, shade(tones["earth"], 1.06), 22, .04, 3)
    lines = [[(-34, 0), (-30, 7), (-24, 10), (-10, 9), (3, 6.6), (14, 6), (24, 10), (30, 7), (34, 0)]]
    f.ways(lines + [[(x, -z) for x, z in lines[0]], [(34, 0), (44, 0), (60, 0)]])
    f.towers(((14, -6, 3), (14, 6, 3)))
    for x, z in ((-12, -19.5), (12, 19.5)):
        f.rocks(x, z)
    line = [(-74, -14), (-66, -4), (-60, 5), (-56, 13), (-51, 20), (-45, 24), (-38, 26.6), (-30, 27.8), (-22, 27.2), (-14, 28.4),
        (-6, 28), (2, 27.4), (10, 28.4), (18, 27.4), (26, 28.2), (34, 27.8), (43, 29), (52, 30), (62, 29.5), (74, 27), (96, 24)]
    second = [(-90, 12), (-78, 24), (-64, 32), (-50, 36), (-38, 37), (-26, 38.5), (-14, 37), (-2, 39), (10, 37.5), (22, 38.5),
        (34, 37.5), (46, 39), (58, 39.5), (74, 37), (100, 34)]
    f.cliff(line, 2.7, tones["rim"], [(-170, -14), (-170, 130), (170, 130), (170, 24)])
    f.cliff(second, 6.5, mix(tones["wood"], tones["rim"], .4), [(-170, 12), (-170, 130), (170, 130), (170, 34)], .85)
    f.trees(line, 30, (2.4, 4), 2.6, (.9, 1.35))
    f.trees(line, 24, (4.8, 8.5), 2.6, (1.2, 1.7))
    f.trees(second, 26, (2, 6), 6.4, (1.5, 2.2), True)
    f.foot(line[3:-3])
    for side in (-1, 1):  # dark corners in front
        for _ in range(17):
            x, z = f.random.uniform(29, 60), f.random.uniform(-47, -30)
            if x > 40 or z < -33:
                f.tree(side * x, z, f.random.uniform(1.2, 2))
    for _ in range(10):
        f.tree(f.random.uniform(-66, -54), f.random.uniform(-28, 0), f.random.uniform(1.2, 1.9))
    for mesh, x, z, size, turn in houses:
        f.put(mesh, x, z, size, turn=turn)
    for mesh, x, z, size, turn in (("World/Tehlani/Tent", -47, 7.5, .95, 340), ("World/Tehlani/Tent", -48.5, -5.5, .8, 20)):
        f.put(mesh, x, z, size, turn=turn)  # whoever attacks has but a camp
        f.put(mesh + "Cloth", x, z, size, (1.1, .98, .76), turn)
    f.put("Region/Logs", -43.5, 12.5, 1.3, turn=30)
    f.put("Region/Crate", -44, -10, 1.5, turn=20)
    f.flowers(26)
    return f

wall = [(41, -25), (42.3, -20), (43, -14), (43.2, -9), (43.2, -4.2)]
f = base("TehlaniBase", "The ground of a battle at a base of the Tehlani, whose houses stand behind it.", 72, GREEN,
    (("Region/TehlaniCommons", 51.5, 9, .8, 32), ("Region/TehlaniLodge", 47.5, 19.5, .85, 30), ("Region/TehlaniStore", 56, 21, .85, 15),
    ("Region/TehlaniRest", 49.5, -9, .85, 42), ("Region/TehlaniWood", 47.5, -17.5, .85, 35)))
for e in (-1, 1):  # a palisade, higher at the gate
    for (ax, az), (bx, bz) in zip(wall, wall[1:]):
        n = round(math.hypot(bx - ax, bz - az) / .95)
        for i in range(n):
            x, z = ax + (bx - ax) * i / n, (az + (bz - az) * i / n) * e
            f.turned(x, 0, z, [(0, .9), (f.random.uniform(1.7, 2.2), .82), (2.7, 0)], shade(WOOD, f.random.choice((.88, 1, 1.1))), sides=5)
        f.bar((ax - .45, 1.35, az * e), (bx - .45, 1.35, bz * e), .2, ROPE, caps=False)
    f.bar((43.2, 0, e * 3.6), (43.2, 5, e * 3.6), .8, BEAM, sides=6)
    f.lantern(42.6, 2.6, e * 3.6, 1.6)
f.roof(43.2, 4.7, 0, 8.6, 1.8, .9, TEAL, rows=2, turn=90, odd=1)
f.write()

f = base("KovantBase", "The ground of a battle at a base of the Kovant, whose houses stand behind it.", 73, DUSTY,
    (("Region/KovantCommons", 51.5, 9, .8, 32), ("Region/KovantLodge", 47.5, 19.5, .85, 30), ("Region/KovantStore", 56, 21, .85, 15),
    ("Region/KovantRest", 49.5, -9, .85, 42), ("Region/KovantWood", 47.5, -17.5, .85, 35)))
for e in (-1, 1):  # plates, no two alike
    for (ax, az), (bx, bz) in zip(wall, wall[1:]):
        n = round(math.hypot(bx - ax, bz - az) / 1.7)
        turn = 90 + math.degrees(math.atan2(bx - ax, (bz - az) * e))
        for i in range(n):
            t = (i + .5) / n
            c = f.random.choice((METAL, shade(METAL, 1.15), mix(METAL, RUST, .7), CANVAS, PLATE))
            f.box(ax + (bx - ax) * t, 0, (az + (bz - az) * t) * e, 1.72, f.random.uniform(1.9, 2.6), .26, c, turn=turn)
        f.box(ax, 0, az * e, .5, 2.9, .5, IRON)
    f.box(43.2, 0, e * 4, 1.5, 4.6, 1.2, METAL, top=.85)
    f.box(43.2, 4.6, e * 4, 1.7, .3, 1.5, RUST)
    f.box(42.3, 2.9, e * 4, .4, .5, .6, LAMP)
f.box(43.2, 4, 0, .9, .8, 7.4, (.9, .6, .2), low=True)
for i in range(4):
    f.box(42.7, 4.02, -2.7 + i * 1.8, .12, .76, .7, IRON)
f.write()
