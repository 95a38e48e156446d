"""The battlefields: the valley, the two bases, and those of camps, sites and the campaign. Towers, rocks, streams and
fords are where the maps of the simulation have them; most other things stand beyond x 40 or z 24."""
from shapes import *

TOWERS = ((-34, 0, 5.4), (-24, -10, 4), (-24, 10, 4), (34, 0, 5.4), (24, -10, 4), (24, 10, 4))
GREEN = {"wood": (.2, .34, .21), "rim": (.3, .46, .25), "meadow": (.42, .56, .28), "earth": (.62, .55, .36),
    "rock": (.5, .46, .4), "leaf": ((.2, .44, .24), (.26, .51, .27), (.31, .55, .27)), "fir": ((.15, .35, .23), (.2, .43, .25))}
DUSTY = {"wood": (.34, .29, .23), "rim": (.5, .41, .3), "meadow": (.62, .52, .39), "earth": (.74, .64, .5),
    "rock": (.56, .44, .35), "leaf": ((.33, .42, .22), (.41, .47, .24), (.47, .5, .27)), "fir": ((.22, .35, .23), (.27, .4, .26))}
NOTHING, FREE, FORD, WATER, ROCK, BESIDE = "001", "002", "102", "008", "020", "080"  # map cells of the simulation
MAPS = os.path.join(os.path.dirname(MESHES), "rules/combat/maps")
MAP = """// %s tools/models/battlefields.py makes it.
// GridData: one string for each row, three hexadecimal digits for each cell of one meter. 002 is walkable ground, 102 a
// lane, 008 water, 020 rock, 080 the unwalkable margin around obstacles, and 001 the outer edge.
{
  "Map": {
    "SceneName": "map_%s_scn", "BattleLineTemplate": "ent_neu_battleLine_01_pre",
    "EdgeLengthX": 80, "EdgeLengthZ": 48, "AirHeight": 4, "GridWidth": 82, "GridHeight": 50, "OffsetX": -40.5,
    "OffsetZ": -24.5, "Precision": 1, "Digits": 3,
    "GridData": [
%s
    ]
  },
  "Objects": [],
  "VisualObjects": []
}
"""
STEP = .0105  # height between layers on the ground, which prevents z-fighting


class Field(Model):
    def __init__(self, name, about, seed, tones):
        super().__init__("Battle/" + name, about, seed, most=14000)
        self.tones, self.placed, self.stands, self._glow = tones, [], [], None

    def put(self, mesh, x, z, size, color=None, turn=None, y=0):
        turn = self.random.randrange(360) if turn is None else turn
        size = size if isinstance(size, tuple) else (size,) * 3
        self.placed.append({"mesh": mesh, "pos": [round(v, 2) for v in (x, y, z)], "rot": [0, turn, 0],
            "scale": [round(v, 2) for v in size], **({"color": [round(v, 3) for v in color]} if color else {})})

    # --- The ground, from the lowest layer up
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
        self.floor()

    def floor(self):
        t, net = self.tones, {}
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
        for _ in range(2):  # smoother with each pass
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
        for k, (width, fraction) in enumerate(((4.6, .3), (2.9, .62))):
            for line in lines:
                self.way(line, width, .05 + STEP * k, mix(t["meadow"], t["earth"], fraction))

    def towers(self, more=()):
        for x, z, r in TOWERS + tuple(more):
            self.patch(x, z, r * 1.16, r * 1.16, .075, mix(self.tones["meadow"], self.tones["earth"], .45), 10)
            self.patch(x, z, r, r, .085, self.tones["earth"], 10)

    def rocks(self, x, z):
        self.patch(x, z, 3.4, 2.7, .085, mix(self.tones["meadow"], self.tones["rock"], .6), 9)
        for a, b, size in ((-1.7, .5, 3.9), (-.3, -.7, 4.4), (.5, .8, 4.7), (1.6, -.2, 3.7), (-.7, 1.1, 3.2)):
            self.put("Models/Rock", x + a, z + b, (size, size * 1.2, size), mix((1.12, 1.08, 1), shade(self.tones["rock"], 2.1), .4))

    # --- Surroundings
    def cliff(self, line, h, top, far, tint=1):
        """A wall along the line, which runs from left to right as seen from the field, and the ground above it up to
        the line `far`."""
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
        """Places trees on top of a cliff, at a distance of `off` from its edge."""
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

    @property
    def glow(self):
        """The glowing parts: a separate mesh with the material World/Marker."""
        if not self._glow:
            self._glow = Field(self.name.split("/")[1] + "Glow", "Glowing parts. " + self.about, 1, self.tones)
        return self._glow

    def pool(self, x, z, rx, rz, color, fraction, y=.24):
        """A spot of light on the ground. `fraction` is how much of its color the middle takes; many thin disks hide the
        edges."""
        n = min(12, 4 + round(rx))
        for i in range(n):
            k = 1 - i / (n + .5)
            self.glow.patch(x, z, rx * k, rz * k, y + .002 * i, color + (round(1 - (1 - fraction) ** (1 / n), 3),), 8 + n // 2, 0)

    def write(self):
        self.shapes += self.placed
        super().write()
        if self._glow:
            self._glow.write()

    # --- Map for the simulation
    def stand(self, x, z, rx, rz=None, turn=0, kind=ROCK):
        """Marks an area where nobody can walk."""
        a, rz = math.radians(turn), rz or rx
        c, s = math.cos(a), math.sin(a)
        self.stands.append((lambda px, pz: math.hypot(((px - x) * c - (pz - z) * s) / (rx + .3), ((px - x) * s + (pz - z) * c) / (rz + .3)) < 1, kind))

    def write_map(self, about):
        """Writes the simulation's map of this field, for the scene of the same name in content/templates/Scenes."""
        name, rows = self.name.split("/")[1], []
        at = lambda x, z: next((kind for holds, kind in self.stands if holds(x, z)), FREE)
        for r in range(50):
            row = []
            for c in range(82):
                x, z = c - 40.5, r - 24.5
                edge = min(c, r, 81 - c, 49 - r)
                beside = [at(x + i, z + k) for i in (-1, 0, 1) for k in (-1, 0, 1)]
                # The same as GridGenerationUtil::CreateBufferNodes, so fords lose their edges, too.
                row.append(NOTHING if edge == 0 else at(x, z) if at(x, z) not in (FREE, FORD)
                    else BESIDE if edge == 1 or ROCK in beside or WATER in beside else at(x, z))
            rows.append('      "%s"' % "".join(row))
        with open(os.path.join(MAPS, name + ".json"), "w") as out:
            out.write(MAP % (about, name.lower(), ",\n".join(rows)))


def turned_lines(*lines):
    """Rotates the lines by half a circle, for a field that looks the same from both sides."""
    return [[(-x, -z) for x, z in line] for line in lines]


# --- The valley: cliffs on both sides, a gorge for the stream, a pass at either end. It looks the same from both sides.
f = Field("Valley", "The ground of a battle in the valley: a stream with three fords divides it.", 71, GREEN)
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


# --- Battles between two squads: three lanes side by side, with a ring of old stones in the middle. It looks the same
# from both sides.
f = Field("StoneRing", "The ground of a battle between two squads: rocks divide it into three lanes.", 74, GREEN)
f.meadow()
outer = [(-34, 0), (-31, 8), (-24, 13), (-12, 15.5), (0, 16), (12, 15.5), (24, 13), (31, 8), (34, 0)]
f.ways([outer, [(x, -z) for x, z in outer], [(-34, 0), (-12, 0), (0, 0), (12, 0), (34, 0)], [(0, -16), (0, 0), (0, 16)],
    [(34, 0), (46, 1.5), (64, 0), (100, 1)], [(-100, -1), (-64, 0), (-46, -1.5), (-34, 0)]])
f.towers()
paved = mix(STONE, GREEN["earth"], .35)
for k, (r, color) in enumerate(((7.2, mix(GREEN["meadow"], GREEN["earth"], .6)), (6.4, shade(paved, .86)), (5.2, paved),
        (3.4, shade(paved, .8)), (2.6, shade(paved, 1.1)))):
    f.patch(0, 0, r, r, .1 + STEP * k, color, 20, .02)
for i in range(12):  # sunk into the ground, as armies walk over them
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


# --- The bases: the field is in front of a wall, and the town behind it.
def base(name, about, seed, tones, houses, dress):
    f = Field(name, about, seed, tones)
    f.meadow()
    dress(f)
    f.patch(60, 0, 19, 27, .045, mix(tones["meadow"], tones["earth"], .5), 22, .05, 3)
    f.patch(60, 0, 17, 25, .06, shade(tones["earth"], 1.06), 22, .04, 3)
    lines = [[(-34, 0), (-30, 7), (-24, 10), (-10, 9), (3, 6.6), (14, 6), (24, 10), (30, 7), (34, 0)]]
    f.ways(lines + [[(x, -z) for x, z in lines[0]], [(34, 0), (44, 0), (60, 0)]])
    f.towers(((14, -6, 3), (14, 6, 3)))
    rocks = Field(name.replace("Base", "Rocks"), "The obstacles on the battlefield of a base, in a separate mesh: the rest is mirrored for the defender.", seed + 100, tones)
    for x, z in ((-12, -19.5), (12, 19.5)):
        rocks.rocks(x, z)
    rocks.write()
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
        f.put(mesh, x, z, size, turn=turn)  # attackers only have a camp
        f.put(mesh + "Cloth", x, z, size, (1.1, .98, .76), turn)
    f.put("Region/Logs", -43.5, 12.5, 1.3, turn=30)
    f.put("Region/Crate", -44, -10, 1.5, turn=20)
    f.flowers(26)
    return f

def crops(f):
    """Fields of crops, flat enough to fight on, and as muted as the grass around them."""
    grass, earth = f.tones["meadow"], mix(f.tones["meadow"], f.tones["earth"], .6)
    for x, z, w, d, kind in ((-24, 19, 17, 8, 0), (-4, 20.4, 16, 7.4, 1), (30, 19.6, 13, 7.6, 0), (-27, -19, 14, 7.6, 1), (6, -19.4, 19, 8, 0), (28.5, -19, 16, 8, 2)):
        f.patch(x, z, w / 2 + 1.5, d / 2 + 1.3, .04 + STEP, mix(grass, earth, .45), 18, .05, 5)
        f.patch(x, z, w / 2 + .7, d / 2 + .6, .04 + 2 * STEP, earth, 18, .04, 6)
        plant = mix(((.72, .62, .32), (.3, .48, .26), (.72, .5, .64))[kind], grass, .25)
        n = round(d / 1.3)
        for i in range(n):
            y = z - d / 2 + d * (i + .5) / n
            ends = [x + e * (w / 2 - f.random.uniform(0, 1.4)) for e in (-1, 1)]
            while ends[0] < ends[1] - 1:  # bush by bush, with a few gaps
                to = min(ends[0] + f.random.uniform(2.2, 4.4), ends[1])
                a, b, k, h = ends[0], to, f.random.uniform(.3, .42), .04 + 3 * STEP
                f._add([([(a, h, y), (a + .5, h, y + k), (b - .5, h, y + k), (b, h, y), (b - .5, h, y - k), (a + .5, h, y - k)],
                    shade(plant, f.random.uniform(.94, 1.06)))])
                ends[0] = to + f.random.choice((.1, .1, .9))
    for x, z in ((-13.5, 25.6), (5.5, 25.8), (21, 25.6), (-30, -29.5), (-14, -30), (22, -30)):  # sheaves beside them
        for k in range(2):
            f.turned(x + 1.8 * k, 0, z + .5 * k, [(0, 1.6), (1.2, .7, (.92, .78, .4)), (2, 1.4)], (.84, .68, .32), sides=5)


def slabs(f):
    """Old and new plates, half sunk into the ground, with a rim of dirt and oil between them. There are more of them
    near the gate."""
    for i in range(12):
        for k in range(8):
            x, z = -37 + 6.9 * i + (k % 2) * 1.6, -22.6 + 6.5 * k
            if (abs(x) / 45) ** 5 + (abs(z) / 26) ** 5 < .8 and f.random.random() < .12 + .6 * (i / 11) ** 1.5:
                c = mix(mix((.55, .53, .5), (.66, .46, .33), f.random.choice((0, .1, .2, .7))), f.tones["meadow"], .5)
                f.patch(x, z, 3.4, 3.2, .042, shade(f.tones["meadow"], .86), 12, .05, 6)
                f.patch(x, z, 2.9, 2.7, .046, c, 12, .03, 9)
                for e in (-1, 1):  # a seam with rivets
                    f._add([([(x - 2.3, .049, z + e * 1.9 - .07), (x - 2.3, .049, z + e * 1.9 + .07), (x + 2.3, .049, z + e * 1.9 + .07), (x + 2.3, .049, z + e * 1.9 - .07)], shade(c, .88))])
    for _ in range(9):
        f.patch(f.random.uniform(-36, 30), f.random.uniform(-22, 22), f.random.uniform(1.6, 3), f.random.uniform(1, 2), .049, (.36, .33, .34), 9, .16)
    for x in (-34, -22, -9, 6, 20, 33):  # chimneys on the ridge, and a pipe below it
        f.turned(x, 2.4, 31.5, [(0, 2.4), (f.random.uniform(5, 8), 1.7, RED), (8.6, 1.8), (8.8, 1.2, IRON), (8.7, .8)], PLATE, sides=8)
    f.pipe([(-44, 1.2, 26.6), (-30, 1.2, 28), (0, 1.2, 27.6), (40, 1.2, 27.8)], 1.1, COPPER)


wall = [(41, -25), (42.3, -20), (43, -14), (43.2, -9), (43.2, -4.2)]
f = base("TehlaniBase", "The ground of a battle at a base of the Tehlani, whose houses stand behind it.", 72, GREEN,
    (("Region/TehlaniCommons", 51.5, 9, .8, 32), ("Region/TehlaniLodge", 47.5, 19.5, .85, 30), ("Region/TehlaniStore", 56, 21, .85, 15),
    ("Region/TehlaniRest", 49.5, -9, .85, 42), ("Region/TehlaniWood", 47.5, -17.5, .85, 35)), crops)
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
    ("Region/KovantRest", 49.5, -9, .85, 42), ("Region/KovantWood", 47.5, -17.5, .85, 35)), slabs)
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


# --- Fields of camps, sites and the campaign. Every player has their own side on the left, because the field is rotated
# for the second player. So everybody looks from the south, and tall objects stand in the north.
CAMP = ((45.6, 9.5, .95, 205), (46.4, -8.5, .85, 165), (42.4, 21.5, .8, 230))  # x, z, size, turn
def camp(f, people):
    """The tents of the opponents, beside the field."""
    for i, (x, z, size, turn) in enumerate(CAMP):
        f.put("World/%s/Tent" % people, x, z, size, turn=turn)
        f.put("World/%s/Tent%s" % (people, "Cloth" if people == "Tehlani" else "Roof"), x, z, size,
            ((.86, .36, .26), (.9, .74, .5), (.74, .3, .26))[i % 3], turn)


def ring(f, n, rx, rz, stray=0, power=3, begin=0, end=2 * math.pi):
    """Yields n positions along the outline of the field."""
    for i in range(n):
        t = begin + (end - begin) * (i + .5) / n
        c, s = math.cos(t), math.sin(t)
        k = (abs(c) ** power + abs(s) ** power) ** (-1 / power) * (1 + f.random.uniform(-stray, stray))
        yield rx * k * c, rz * k * s


def old_tree(f, x, z, w, h, bark, leaf=None, roots=5):
    """A tree so large that only its foot is visible."""
    lean = f.random.uniform(-.06, .06) * h
    f.turned(x, -.1, z, [(0, w * 1.75), (w * .3, w * 1.25), (w, w), (h * .6, w * .86)], bark, sides=9, wild=.06)
    f.bar((x, h * .55, z), (x + lean, h, z), w * .86, shade(bark, 1.08), end=.8, sides=7, caps=False)
    for i in range(roots):
        t = 2 * math.pi * (i + f.random.uniform(-.2, .2)) / roots
        c, s = math.cos(t), math.sin(t)
        f.bar((x + c * w * .4, w * .55, z + s * w * .4), (x + c * w * 1.6, -.1, z + s * w * 1.6), w * .42, shade(bark, .92), end=.4, sides=5, caps=False)
    for _ in range(3 if leaf else 0):
        f.put("World/Trees/Crown", x + f.random.uniform(-1, 1) * w, z + f.random.uniform(-1, 1) * w, (w * 2.6, w * 1.9, w * 2.6),
            f.random.choice(leaf), y=h * f.random.uniform(.8, 1))


# Clearing between old trees, with leaves on the ground and a large stump.
WILD = {"wood": (.1, .21, .18), "rim": (.17, .33, .22), "meadow": (.36, .53, .25), "earth": (.64, .55, .37), "rock": (.42, .46, .4),
    "leaf": ((.12, .33, .24), (.16, .4, .26), (.2, .44, .25)), "fir": ((.1, .26, .2), (.13, .32, .22))}
BARK = (.43, .29, .21)
f = Field("Clearing", "The ground of a battle in the woods: a clearing between old trees.", 81, WILD)
f.meadow()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (-10, 11), (0, 10), (10, 11), (24, 10), (30, 7), (34, 0)],
    [(-34, 0), (-30, -7), (-24, -10), (-10, -11), (0, -10), (10, -11), (24, -10), (30, -7), (34, 0)]])
f.towers()
for i in range(26):  # single fallen leaves, as larger patches look like stains
    x, z, color = f.random.uniform(-42, 42), f.random.uniform(-23, 23), f.random.choice(((.66, .54, .22), (.7, .44, .2), (.46, .6, .28)))
    for _ in range(7):
        a, b, size = x + f.random.gauss(0, 1.5), z + f.random.gauss(0, 1), f.random.uniform(.24, .42)
        f.patch(a, b, size, size * .7, .046, shade(color, f.random.choice((.9, 1, 1.1))), 4, .3)
f.patch(0, 0, 6.6, 5.6, .09, (.33, .44, .25), 14, .08)
f.stand(0, 0, 4.2)
f.turned(0, 0, 0, [(0, 9.6), (.9, 7.4), (2.6, 6.6, (.78, .62, .4)), (2.62, 5.6)], BARK, sides=11, wild=.05)
for k, r in enumerate((2.1, 1.3, .6)):
    f.patch(0, 0, r, r, 2.72 + .03 * k, ((.66, .49, .3), (.78, .62, .4), (.6, .43, .26))[k], 10)
for i in range(6):
    t = math.pi * i / 3 + .3
    f.bar((3 * math.cos(t), .9, 3 * math.sin(t)), (6 * math.cos(t), -.1, 5.6 * math.sin(t)), 1.5, shade(BARK, .9), end=.4, sides=5, caps=False)
for e in (-1, 1):
    for x, z, turn in ((-11, 16.5, 14), (12, 17.5, -12)):
        f.patch(e * x, e * z, 6.4, 2.6, .088, (.33, .44, .25), 10)
        f.stand(e * x, e * z, 4.9, 1.2, turn)
        with f.at(e * x, 0, e * z, turn + (180 if e < 0 else 0)):
            f.bar((-4.9, .95, 0), (4.9, .8, 0), 2.1, BARK, end=.84, sides=8)
            f.bar((-4.92, .95, 0), (-5, .95, 0), 1.5, (.8, .64, .42), sides=8)
            f.bar((1.5, 1, 0), (2.7, 3.1, -1), .6, BARK, end=.5, sides=5)
            for k in (-2.6, .2, 3.2):
                f.put("World/Trees/Crown", *[round(v, 2) for v in f.frames[-1]((k, 0, .3))[::2]], (.85, .4, .7), (.3, .55, .25), y=1.35)
for x, z in ring(f, 15, 53, 34.5, .05, 3, .1, math.pi - .1):
    old_tree(f, x, z, f.random.uniform(3.4, 5.4), f.random.uniform(18, 26), shade(BARK, f.random.uniform(.85, 1.15)))
for x, z in ring(f, 17, 66, 46, .06, 3, .05, math.pi - .05):
    old_tree(f, x, z, f.random.uniform(3.5, 5), 26, shade(BARK, .6), roots=0)
for e in (-1, 1):
    for x, z, w in ((53.5, -3, 3.8), (57, -15, 4.4), (55, -29, 3.6), (54, -43, 3.4)):
        old_tree(f, e * x, z, w, 13, BARK, WILD["leaf"] if e < 0 or z < -35 else None)
for x, z, size in ((-44, -31, 4.4), (-38, -36, 5.4), (-29, -38.5, 4), (44, -32, 4), (37, -37, 5.2), (29, -39, 3.8), (-50, -25, 3.6), (51, -24, 3.4)):
    f.put("World/Trees/Crown", x, z, (size, size * .7, size), f.random.choice(WILD["leaf"]))  # thickets
for x, z, r in ((-38, 12, 3.4), (-27, -17, 4.6), (-12, 5, 3), (-4, 19, 3.6), (8, -8, 4), (17, 4, 3), (29, 16, 4.4), (37, -9, 3.6), (22, -20, 3.2), (-30, 21, 3)):
    f.pool(x, z, r * 1.5, r, (1, .95, .6), .26, .12)  # sunlight through the trees
for x, z, w in ((-36, 27, 4), (-25, 29, 2.6), (-9, 30, 4.4), (13, 30, 3), (27, 29, 4.6), (38, 26, 3), (-47, 10, 3.4), (46, 12, 3.4)):
    f.glow.sheet([(x - w / 2, .3, z), (x + w / 2, .3, z), (x + 12 + w / 3, 24, z + 5), (x + 12 - w / 3, 24, z + 5)], (1, .93, .6, .2))
for i, (x, z) in enumerate(ring(f, 46, 47.5, 29, .07)):  # ferns and mushrooms
    if i % 5:
        for _ in range(i % 3):
            size = f.random.uniform(.9, 2.1)
            f.put("World/Trees/Crown", x + f.random.uniform(-2, 2), z + f.random.uniform(-1.4, 1), (size, size * .6, size), f.random.choice(WILD["leaf"]))
    else:
        for k in range(3):
            a, b, h = x + k * .9 - 1, z - .5 * (k % 2), f.random.uniform(.7, 1.3)
            f.turned(a, 0, b, [(0, .3), (h, .26, (.85, .36, .2)), (h + .02, 1.1), (h + .5, .5), (h + .6, 0)], CREAM, sides=6)
camp(f, "Tehlani")
f.write()
f.write_map("A clearing where raiders camp, with a stump and fallen trees.")


# Burnt ground behind a palisade, in front of a raiders' tower.
ASH = {"wood": (.3, .25, .21), "rim": (.47, .37, .26), "meadow": (.52, .49, .46), "earth": (.74, .64, .5), "rock": (.36, .33, .33),
    "leaf": ((.5, .42, .24), (.56, .45, .24)), "fir": ((.27, .24, .2), (.33, .27, .2))}
COAL = (.2, .17, .17)
f = Field("Palisade", "The ground of a battle for a raiders' tower: burnt, and fenced with stakes.", 82, ASH)
f.meadow()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (0, 11), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (0, -11), (24, -10),
    (30, -7), (34, 0)], [(34, 0), (46, 1), (70, 2)], [(-34, 0), (-46, -1), (-70, -2)]])
f.towers()
for i in range(30):  # scorched, and still glowing
    x, z = f.random.uniform(-41, 41), f.random.uniform(-22, 22)
    r = f.random.uniform(1.4, 3.6)
    f.patch(x, z, r, r * .7, .042 + .0003 * i, f.random.choice(((.29, .27, .28), (.33, .31, .32), (.5, .45, .38))), 8, .2)
    if i % 3 == 0:
        for k in range(4):
            a, b = x + f.random.uniform(-r, r) * .7, z + f.random.uniform(-r, r) * .5
            f.glow.patch(a, b, f.random.uniform(.2, .5), .22, .12, (1, .5, .2, .9), 5, .2)
f.patch(0, 0, 6.6, 5.8, .088, COAL, 14, .08)
f.stand(0, 0, 3.9)
f.glow.patch(0, 0, 9.5, 8.2, .2, (1, .42, .1, .16), 14, .04)
f.glow.patch(0, 0, 6.2, 5.4, .22, (1, .5, .14, .28), 12, .05)
for i in range(11):  # a fire of whole trunks
    t = 2 * math.pi * i / 11
    f.bar((3.9 * math.cos(t), 0, 3.9 * math.sin(t)), (.5 * math.cos(t), f.random.uniform(4.2, 5.6), .5 * math.sin(t)), .75, shade(COAL, f.random.choice((1, 1.5, 2))), end=.7, sides=5)
for x, z, h, w, c in ((0, 0, 7.4, 3.4, (1, .48, .18, 1)), (-1.1, -.9, 5.4, 2.2, (1, .62, .16, 1)), (1.2, -.8, 4.9, 2, (1, .62, .16, 1)), (0, -1.5, 3.9, 1.7, (1, .85, .4, 1))):
    f.glow.turned(x, .4, z, [(0, w * .7), (h * .25, w), (h * .6, w * .55), (h, 0)], c, sides=6, wild=.07)
def stakes(f, line, high=(3, 4.2), step=1.15, wide=1.02):
    for (ax, az), (bx, bz) in zip(line, line[1:]):
        n = max(1, round(math.hypot(bx - ax, bz - az) / step))
        for i in range(n):
            x, z, h = ax + (bx - ax) * i / n, az + (bz - az) * i / n, f.random.uniform(*high)
            c = shade(f.random.choice(((.52, .36, .24), (.45, .31, .22), (.3, .23, .2))), f.random.uniform(.9, 1.1))
            f.turned(x + f.random.uniform(-.12, .12), -.1, z, [(0, wide), (h - .9, wide * .9, (.78, .6, .4)), (h, 0)], c, sides=5)
for e in (-1, 1):
    for x, z, turn in ((-11, 16.5, 8), (12, 18, -8)):
        f.stand(e * x, e * z, 4.3, 1.1, turn)
        f.patch(e * x, e * z, 5.6, 2.2, .088, COAL, 10)
        a, b = math.cos(math.radians(turn)) * 4.2, -math.sin(math.radians(turn)) * 4.2
        stakes(f, [(e * x - a, e * z - b), (e * x + a, e * z + b)], (2, 3.4))
        f.bar((e * x - a, 1.2, e * z - b - .6), (e * x + a, 1.2, e * z + b - .6), .35, ROPE, caps=False)
north = [(x, z) for x, z in ring(f, 40, 49.5, 30.5, .008, 3.2, -.35, math.pi + .35)]
for part in (north[:2], north[5:18], north[21:35], north[38:]):
    stakes(f, part, (4.6, 6))
for k in (5, 17, 21, 34):  # towers of logs beside the gaps in the fence
    x, z = north[k]
    for a in (-1.5, 1.5):
        for b in (-1.5, 1.5):
            f.bar((x + a * 1.2, 0, z + b * 1.2), (x + a, 7.6, z + b), .6, (.4, .28, .2), sides=5, caps=False)
    f.box(x, 6.2, z, 4.6, .5, 4.6, (.62, .45, .3), low=True)
    f.turned(x, 8, z, [(0, 6.2), (2.8, 0)], (.62, .2, .14), sides=4, low=True)
    for a in (-2.2, 2.2):
        f.sheet([(x + a - .7, 6.2, z - 2.45), (x + a + .7, 6.2, z - 2.45), (x + a + .6, 3.4, z - 2.6), (x + a, 2.7, z - 2.6), (x + a - .6, 3.4, z - 2.6)][::-1], (.74, .2, .13))
for i, (x, z) in enumerate(list(ring(f, 46, 62, 41, .1, 3)) + list(ring(f, 22, 52, 33, .05, 3, math.pi + .2, 2 * math.pi - .2))):  # burnt woods
    h = f.random.uniform(4, 9) * (.55 if z < 0 else 1)
    lean = f.random.uniform(-.8, .8)
    f.turned(x, -.1, z, [(0, 1.6), (.6, 1)], COAL, sides=6)
    f.bar((x, 0, z), (x + lean, h, z), 1, shade(COAL, f.random.choice((1, 1.25))), end=.35, sides=5, caps=False)
    f.bar((x + lean * .5, h * .5, z), (x + lean * .5 + f.random.choice((-1.8, 1.8)), h * .74, z + .4), .4, COAL, end=.3, sides=4, caps=False)
camp(f, "Tehlani")
f.write()
f.write_map("The ground before a raiders' tower, with a fire and a broken fence.")


def reeds(f, x, z, n=5, high=(2.6, 4.4), color=(.66, .66, .3)):
    for i in range(n):
        a, b, h = x + f.random.uniform(-1.2, 1.2), z + f.random.uniform(-.8, .8), f.random.uniform(*high)
        lean, c = f.random.uniform(-.5, .5), shade(color, f.random.uniform(.82, 1.12))
        f.sheet([(a - .26, 0, b), (a + .26, 0, b), (a + lean, h, b)], c)
        if i % 2 == 0:
            f.turned(a + lean * .8, h * .8, b, [(0, .42), (1, .38), (1.2, 0)], (.45, .28, .17), sides=3)


# Marsh with reeds, which a river with fords divides.
MARSH = {"wood": (.2, .47, .5, .5), "rim": (.79, .73, .5), "meadow": (.55, .62, .32), "earth": (.78, .7, .48), "rock": (.55, .56, .5),
    "leaf": ((.4, .56, .3), (.5, .62, .3), (.58, .66, .32)), "fir": ((.3, .46, .3), (.36, .52, .32))}
f = Field("ReedFord", "The ground of a battle in a marsh: a broad river with three fords divides it.", 83, MARSH)
f._add([([(-170, 0, -130), (-170, 0, 130), (170, 0, 130), (170, 0, -130)], MARSH["wood"])])
for k, (rx, rz, color) in enumerate(((58, 36, (.28, .57, .56, .5)), (54, 33, (.4, .68, .63, .5)), (50.6, 30.4, (.62, .8, .72, .7)),
        (49.4, 29.4, (.86, .79, .56)), (47.5, 28, (.7, .7, .4)))):
    f.patch(0, 0, rx, rz, .008 + .006 * k, color, 40, .025, 3)
f.floor()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (0, 11), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (0, -11), (24, -10),
    (30, -7), (34, 0)], [(-34, 0), (34, 0)]])
f.towers()
flow = lambda z: 2.4 * math.sin(math.pi * z / 23)
for k, (width, color) in enumerate(((14.5, (.86, .79, .56)), (12.6, (.62, .8, .72, .7)), (11.4, (.4, .68, .63, .5)), (7.4, (.2, .5, .54, .5)))):
    banks = [[(flow(z) + e * width / 2 + math.sin(z * 1.3 + e + k) * .35, .1 + STEP * k, z) for e in (-1, 1)] for z in [s * far for s, far in ((-1, (29, 30.2, 32.6, 36)[k]),)] + list(range(-27, 28, 3)) + [(29, 30.2, 32.6, 36)[k]]]
    f._add([([a[1], a[0], b[0], b[1]], color) for a, b in zip(banks, banks[1:])])
FORDS = (-11, 0, 11)
f.stands.append((lambda x, z: abs(x - flow(z)) < 5.7 and any(abs(z - at) < 3.6 for at in FORDS), FORD))
f.stands.append((lambda x, z: abs(x - flow(z)) < 5.4, WATER))
for z in FORDS:  # planks on sand
    f.patch(flow(z), z, 7.6, 3.5, .1 + STEP * 4, (.62, .8, .72, .7), 12, .05, 3)
    f.patch(flow(z), z, 7.4, 2.9, .1 + STEP * 5, (.84, .76, .53), 12, .05, 3)
    for i in range(9):
        x = flow(z) - 5.6 + 1.4 * i
        f._add([([(x - .56, .18, z - 1.9 + (i % 2) * .3), (x - .56, .18, z + 1.7 + (i % 2) * .3), (x + .56, .18, z + 1.8), (x + .56, .18, z - 1.8)], shade((.66, .49, .31), f.random.choice((.9, 1, 1.1))))])
for e in (-1, 1):
    for z in (-22, -16.5, -5.6, 5.4, 16.5, 22):
        for k in (0, 1.4):
            reeds(f, flow(z + k) + e * 6.4, z + k, 4, (1.8, 3))
    for x, z, turn in ((-17, 18.5, 30), (20, 17, 80)):
        f.stand(e * x, e * z, 2.7, 2)
        f.patch(e * x, e * z, 4, 3, .09, (.74, .76, .42), 10)
        f.put("Models/Rock", e * x - .8, e * z, (7, 7, 6), (1.05, 1.05, .95))
        f.put("Models/Rock", e * x + 1.6, e * z - .5, (5.4, 5, 5), (1.05, 1.05, .95))
        reeds(f, e * x + 1.5, e * z + 1.5, 4)
for x, z in list(ring(f, 64, 51.5, 31.5, .05)) + list(ring(f, 44, 60, 40, .06, 3, 0, math.pi)):
    reeds(f, x, z, f.random.choice((5, 6, 7)), (2.8, 5.2) if z > 0 else (1.8, 3.2))
for x, z in ring(f, 30, 60, 38, .12):  # leaves and lilies on the water
    f.patch(x, z, 1.6, 1.2, .06, (.36, .58, .32), 8)
    if z < 0 or abs(x) > 40:
        f.patch(x + 1.8, z - .8, 1.1, .8, .06, (.42, .64, .34), 7)
        f.turned(x, .06, z, [(0, .5), (.5, 1.1), (.3, 0)], (.96, .72, .76), sides=6)
for x, z, turn in ((-38, 37, 20), (41, 36.5, -25)):  # huts on stilts, and boats
    with f.at(x, 0, z, turn):
        for a in (-2.6, 2.6):
            for b in (-2, 2):
                f.bar((a, -.2, b), (a, 3, b), .45, BEAM, caps=False)
        f.box(0, 2.6, 0, 7, .4, 5.6, PLANK, low=True)
        f.box(0, 3, .4, 4.6, 2.6, 3.4, PLASTER)
        f.roof(0, 5.4, .4, 5, 4, 2.2, THATCH, rows=3)
for x, z, turn in ((-20, 36, 70), (19, 35.5, 110), (56, -9, 20), (-57, -12, -15)):
    with f.at(x, 0, z, turn):
        f.hull(0, .1, 0, 2.6, 7, [(0, .6, .8, WOOD), (.8, 1, 1, BEAM), (.85, .86, .92, PLANK), (.35, .6, .8)], WOOD)
camp(f, "Kovant")
f.write()
f.write_map("A marsh with raiders, and a river with three fords.")


# Island that floats above the clouds, which are visible through a hole in the middle.
SKY = {"wood": (.72, .86, .92), "rim": (.5, .72, .5), "meadow": (.47, .72, .52), "earth": (.86, .84, .72), "rock": (.66, .62, .68),
    "leaf": ((.95, .66, .5), (.96, .74, .5), (.9, .56, .5)), "fir": ((.3, .6, .55), (.36, .66, .56))}
def drifting(f, x, y, z, rx, rz, deep, n=14, top=None, power=2, stray=.08):
    """A floating island: the top, and the rock below it, which ends in points."""
    rim = []
    for i in range(n):
        t = 2 * math.pi * i / n
        c, s = math.cos(t), math.sin(t)
        k = (abs(c) ** power + abs(s) ** power) ** (-1 / power) * (1 + f.random.uniform(-stray, stray))
        rim.append((rx * k * c, rz * k * s))
    level = lambda fraction, h, wild: [(x + a * fraction, y + h * (1 + f.random.uniform(-wild, wild)), z + b * fraction) for a, b in rim]
    f.loft([level(.2, -deep, .2), level(.7, -deep * .66, .2), level(.97, -deep * .32, .2), level(1.01, -deep * .07, 0), level(1, 0, 0)],
        [shade(SKY["rock"], .7), shade(SKY["rock"], .86), SKY["rock"], (.86, .76, .58)], high=False)
    f._add([([(x, y, z), (x + a[0], y, z + a[1]), (x + b[0], y, z + b[1])][::-1], top or SKY["rim"]) for a, b in zip(rim, rim[1:] + rim[:1])])
    return [(x + a, z + b) for a, b in rim]
f = Field("SkyIsle", "The ground of a battle on an island that floats above the clouds.", 84, SKY)
rim = drifting(f, 0, .02, 0, 49, 29.6, 26, 44, (.62, .78, .52), 3.2, .03)
f.floor()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (0, 10.5), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (0, -10.5), (24, -10),
    (30, -7), (34, 0)]])
f.towers()
f.patch(0, 0, 8.2, 6.8, .088, (.86, .84, .72), 16, .05)
f.patch(0, 0, 7.1, 5.8, .1, (.5, .46, .54), 14, .05)
f.patch(0, -.5, 6.6, 4.9, .11, (.4, .38, .48), 14, .04)
f.patch(0, -1.5, 6, 3.9, .12, (.8, .9, .95), 14, .04)
f.patch(.4, -1.9, 4.6, 2.8, .13, (.93, .97, 1), 12, .08)
f.stand(0, 0, 6.4, 5.2, kind=WATER)
for e in (-1, 1):
    for x, z in ((-13, 17.5), (13, 18)):  # crystals
        f.stand(e * x, e * z, 3, 2.3)
        f.patch(e * x, e * z, 4.2, 3.2, .088, (.7, .78, .78), 10)
        for a, b, h, lean in ((0, 0, 5.4, 0), (-1.5, .4, 3.6, -24), (1.6, .2, 3.9, 22), (.6, -1.2, 2.8, 10), (-.8, -1.1, 2.3, -14)):
            f.turned(e * x + a, 0, e * z + b, [(0, 1.3), (h * .75, 1.6, (.62, .9, .95)), (h, 0)], (.4, .74, .86), sides=6, roll=-lean)
for x, z in ring(f, 24, 45.5, 27, .03):
    if abs(x) < 39 and z < 0:
        f.put(("Region/Flowers", "Region/Tuft")[int(x) % 2], x, z, 3)
    elif z > 8 or f.random.random() < .5:
        f.tree(x, z, f.random.uniform(1.3, 2.1), fir=False)
for x, y, z, rx, rz, deep in ((-66, -7, 26, 11, 8, 14), (-30, -5, 47, 12, 7, 13), (7, -14, 60, 15, 8, 15), (36, -3, 45, 9, 6, 11), (68, -9, 22, 12, 9, 16),
        (-61, -16, -24, 9, 7, 12), (62, -14, -30, 10, 7, 13), (-48, -24, -46, 8, 6, 10), (47, -25, -50, 7, 5, 9)):
    drifting(f, x, y, z, rx, rz, deep, 10)
    f.patch(x, z, rx * .84, rz * .8, y + .04, SKY["meadow"], 10)
    for _ in range(4):
        f.tree(x + f.random.uniform(-.5, .5) * rx, z + f.random.uniform(-.45, .45) * rz, f.random.uniform(1, 1.7), y=y + .05, fir=False)
for x, z, w in ((-33, -27.6, 4), (35, -27.4, 4.6)):  # waterfalls at the edge of the island
    f.patch(x, z + 2.4, w * .9, 2.8, .1, (.55, .84, .9), 10)
    f.sheet([(x - w / 2, .12, z - .6), (x + w / 2, .12, z - .6), (x + w * .55, -9, z - 2.6), (x - w * .55, -9, z - 2.6)], (.72, .92, .97))
    f.sheet([(x - w * .55, -9, z - 2.6), (x + w * .55, -9, z - 2.6), (x + w * .4, -24, z - 3), (x - w * .4, -24, z - 3)], (.88, .97, 1))
for x, y, z, size in ((-38, -14, -40, 5), (-12, -20, -52, 6), (20, -17, -47, 5.4), (44, -12, -38, 4.6), (-68, -10, -6, 5), (70, -12, -8, 5.6), (-52, -16, 44, 6),
        (-10, -12, 52, 5), (20, -10, 50, 4.6), (54, -14, 46, 6), (-84, -20, 30, 7), (86, -20, 34, 7), (-64, -26, -52, 7), (66, -28, -56, 7)):
    for a, b, k in ((0, 0, 1), (-1.1, .2, .7), (1.15, .1, .76), (.4, -.5, .6), (-2, .1, .42), (2.1, .2, .4)):  # clouds
        f.put("World/Trees/Crown", x + a * size, z + b * size, (size * k * 1.3, size * k * .62, size * k), (3.2, 2.2, 3.4), y=y)
for a, b in (((-36, .4, 25), (-32, -4.6, 41.6)), ((33, .4, 26), (35, -2.6, 40))):  # bridges of rope
    for i in range(9):
        x, y, z = mix(a, b, i / 8)
        f.box(x, y - 1.6 * math.sin(math.pi * i / 8), z, 2.6, .2, 1.3, PLANK, low=True)
f.write()
f.write_map("An island in the mist, with a hole in the middle and crystals.")


# Islets at dusk, between the lamps of the campaign.
DUSK = {"wood": (.2, .34, .47, .5), "rim": (.72, .64, .47), "meadow": (.34, .68, .44), "earth": (.74, .68, .5), "rock": (.5, .47, .5),
    "leaf": ((.3, .43, .28), (.4, .5, .28)), "fir": ((.16, .28, .26), (.2, .34, .28))}
f = Field("Lamps", "The ground of a battle at dusk: two islets between lamps, and a dam that joins them.", 85, DUSK)
f._add([([(-170, 0, -130), (-170, 0, 130), (170, 0, 130), (170, 0, -130)], DUSK["wood"])])
for k, (rx, rz, color) in enumerate(((56, 35, (.3, .42, .54, .5)), (52.4, 32, (.42, .54, .6, .5)), (49.8, 29.8, (.66, .68, .66, .7)), (48.8, 28.8, DUSK["rim"]),
        (47.4, 27.6, (.44, .66, .44)))):
    f.patch(0, 0, rx, rz, .008 + .006 * k, color, 40, .02, 3)
f.floor()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (-10, 8), (10, 8), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (-10, -8), (10, -8),
    (24, -10), (30, -7), (34, 0)]])
f.towers()
for e in (-1, 1):  # bays that almost meet
    for k, (rx, rz, color) in enumerate(((9.6, 15.4, DUSK["rim"]), (8.6, 14.4, (.66, .68, .66, .7)), (7.8, 13.6, (.42, .54, .6, .5)), (5.8, 11.6, (.3, .42, .54, .5)),
            (3.6, 9.5, DUSK["wood"]))):
        shore = (28.9, 29.9, 32.2, 35.2, 60)[k]  # each tone blends into the one around the island
        line = [(rx * math.sin(t) * (1 + .02 * math.sin(5 * t)), 28 - rz * math.cos(t)) for t in (math.pi * (i / 14 - .5) for i in range(15))]
        line = [(line[0][0] * 1.04, shore)] + line + [(line[-1][0] * 1.04, shore)]
        f._add([([(a[0], .1 + STEP * k, e * a[1]), (b[0], .1 + STEP * k, e * b[1]), (0, .1 + STEP * k, e * shore)][::-e], color)
            for a, b in zip(line, line[1:])])
    f.stand(0, e * 28, 8, 13.6, kind=WATER)
def lamp(f, x, z, h=7.5, arm=2.6, r=5.6):
    """A lamp as on the campaign map: a light that hangs from a post with an arm."""
    f.turned(x, 0, z, [(0, 1.5), (.5, 1.1)], STONE, sides=6)
    f.bar((x, 0, z), (x, h, z), .52, BEAM, sides=5)
    f.bar((x - arm * .2, h - .3, z), (x + arm * 1.15, h - .3, z), .42, BEAM, sides=4)
    f.bar((x, h - 1.9, z), (x + arm * .55, h - .4, z), .3, BEAM, sides=4, caps=False)
    f.turned(x + arm, h - 3, z, [(0, 1.1), (.2, 1.3), (1.5, 1.5, BEAM), (1.6, 2), (2.4, 0)], (1, .86, .5), sides=6, low=True)
    f.glow.turned(x + arm, h - 2.85, z, [(0, 1.4), (1.3, 1.64)], (1, .86, .46, 1), sides=6)
    f.glow.turned(x + arm, h - 4, z, [(0, 1.4), (1.7, 4.4), (3.4, 1.4)], (1, .76, .36, .16), sides=10)
    f.pool(x + arm, z, r * 1.15, r, (1, .74, .36), .46)
f.stand(0, 0, 2.2)
f.patch(0, 0, 5, 4.4, .088, shade(STONE, .8), 12, .04)
f.patch(0, 0, 4.1, 3.6, .1, STONE, 12, .04)
f.turned(0, .1, 0, [(0, 4.2), (.9, 3.8), (.95, 2.4), (4.6, 1.7), (4.7, 2.6), (5.1, 2.6)], (.62, .58, .56), sides=8)
f.turned(0, 5.2, 0, [(0, 1.7), (1.9, 2.1, BEAM), (2, 3), (3.5, 0)], (1, .86, .5), sides=8)
f.glow.turned(0, 5.3, 0, [(0, 1.95), (1.7, 2.3)], (1, .88, .5, 1), sides=8)
f.glow.turned(0, 3.8, 0, [(0, 2.4), (2.4, 7), (4.8, 2.4)], (1, .76, .36, .16), sides=12)
f.pool(0, 0, 12, 10.4, (1, .74, .36), .4)
for x, z, arm in ((-15, 17, 2.6), (15, 17, -2.6), (-43, 14, -2.6), (43, 14, 2.6), (-15, -18.5, 2.6), (15, -18.5, -2.6), (-44, -14, -2.6), (44, -14, 2.6)):
    lamp(f, x, z, arm=arm)
for e in (-1, 1):
    for x in (-15, 15):
        f.stand(x, e * 17.7, 1.6, 1.9)
for i, (x, z) in enumerate(list(ring(f, 22, 62, 42, .08)) + [(-3, 21), (2.5, 25), (.5, -21), (-2.5, -25)]):  # lights that float on the water
    f.box(x, .06, z, 1.5, .28, 1.5, (.62, .4, .26), turn=i * 25)
    f.glow.turned(x, .4, z, [(0, .8), (.9, .95), (1.1, .5)], (1, .8, .42, 1), sides=5)
    f.pool(x, z, 3, 2.3, (1, .68, .38), .34)
for x, z in ring(f, 30, 52.4, 31.8, .03):
    if f.random.random() < .6:
        reeds(f, x, z, 5, (1.8, 3.2), (.36, .42, .3))
for i in range(46):  # reflections of the evening light
    x, z = f.random.uniform(-74, 74), f.random.choice((f.random.uniform(33, 58), f.random.uniform(-48, -33)))
    w = f.random.uniform(1.6, 5)
    f.glow._add([([(x - w, .3, z), (x, .3, z + .16), (x + w, .3, z), (x, .3, z - .16)], (1, .66, .48, .5 if x > -10 else .25))])
for x, z, turn in ((-24, 35, 64), (26, 36, 118), (57, 0, 8), (-57, -3, -12)):
    with f.at(x, 0, z, turn):
        f.hull(0, .1, 0, 2.8, 7.6, [(0, .6, .8, (.5, .3, .2)), (.8, 1, 1, BEAM), (.85, .86, .92, WOOD), (.35, .6, .8)], WOOD)
for x, z, rx, rz in ((-58, 52, 18, 5), (-8, 56, 15, 5), (50, 53, 17, 5)):  # distant islets, already dark
    f.patch(x, z, rx + 1.6, rz + 1.2, .07, (.6, .5, .44), 14)
    f.patch(x, z, rx, rz, .09, (.32, .38, .3), 14)
    for _ in range(9):
        f.tree(x + f.random.uniform(-.7, .7) * rx, z + f.random.uniform(-.4, .6) * rz, f.random.uniform(1.3, 2.1), fir=True)
f.write()
f.write_map("A battlefield of the campaign: two islets, a dam and a great lamp.")


# Salt flats with shipwrecks.
WHITE = {"wood": (.62, .8, .8), "rim": (.8, .74, .72), "meadow": (.76, .73, .7), "earth": (.62, .52, .44), "rock": (.72, .7, .74),
    "leaf": ((.8, .46, .4), (.86, .56, .46)), "fir": ((.5, .5, .5), (.6, .6, .6))}
f = Field("SaltFlats", "The ground of a battle on flats of salt, among the wrecks of ships.", 86, WHITE)
f._add([([(-170, 0, -130), (-170, 0, 130), (170, 0, 130), (170, 0, -130)], (.88, .85, .82))])
for i in range(-5, 6):  # evaporation ponds, which turn red
    for k in range(-3, 5):
        x, z = i * 24 + (k % 2) * 9, k * 17 + 3
        far = min(1, max(0, math.hypot(x / 1.5, z) - 26) / 40)
        c = mix((.93, .76, .7), (.76, .4, .42), far * f.random.uniform(.7, 1.1)) if f.random.random() < .85 else (.9, .84, .8)
        corners = [(x + a + f.random.uniform(-1, 1), .01, z + b + f.random.uniform(-.7, .7)) for a, b in ((-11.2, -7.8), (-11.2, 7.8), (11.2, 7.8), (11.2, -7.8))]
        f._add([(corners, c + (.5,))])
for k, (rx, rz, color) in enumerate(((53, 32, (.93, .91, .88)), (50, 29.6, (.84, .8, .76)))):
    f.patch(0, 0, rx, rz, .02 + .006 * k, color, 40, .03, 3)
f.floor()
for i in range(70):  # plates of cracked salt
    x, z, r = f.random.uniform(-41, 41), f.random.uniform(-23, 23), f.random.uniform(2, 3.6)
    f.patch(x, z, r, r * .86, .042 + .0003 * i, shade(WHITE["meadow"], f.random.choice((.92, .96, 1.06, 1.14))), 6, .12)
f.ways([[(-34, 0), (-30, 7), (-24, 10), (0, 11), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (0, -11), (24, -10),
    (30, -7), (34, 0)]])
f.towers()
def wreck(f, x, z, l, w, turn, tilt=0):
    """The ribs of a ship, and some of its planks."""
    with f.at(x, 0, z, turn):
        f.bar((0, .2, -l / 2), (0, .2, l / 2), .6, (.4, .28, .22))
        f.bar((0, .2, -l / 2), (0, w * .75, -l / 2 - w * .3), .6, (.45, .32, .24), end=.7)
        n = round(l / 1.7)
        for i in range(n):
            b, k = -l / 2 + l * (i + .5) / n, math.sin(math.pi * (i + 1.2) / (n + 1.6)) ** .6
            for e in (-1, 1):
                h = w * .62 * f.random.uniform(.75, 1.1)
                c = shade((.52, .38, .29), f.random.uniform(.85, 1.15))
                f.bar((0, .2, b), (e * w * .42 * k, h * .45, b), .42, c, sides=4, caps=False)
                f.bar((e * w * .42 * k, h * .45, b), (e * w * .5 * k, h, b), .4, c, end=.7, sides=4)
        for e, h in ((-1, .26), (1, .2), (-1, .4)):
            f.bar((e * w * .42, w * h, -l * .3), (e * w * .43, w * h, l * .34), .5, (.6, .45, .34), caps=False)
f.patch(0, 0, 7, 6, .088, (.62, .82, .82), 14, .05)
f.patch(0, 0, 6, 5, .1, (.46, .74, .78), 14, .05)
f.stand(0, 0, 5.2, 4.4)
wreck(f, 0, 0, 10, 6, 62)
for e in (-1, 1):
    for x, z in ((-13, 17.5), (14, 18)):
        f.stand(e * x, e * z, 3.4, 2.4)
        f.patch(e * x, e * z, 4.8, 3.4, .088, (.96, .95, .93), 10)
        for a, b, w, h in ((0, .3, 4.2, 3.4), (-2.5, -.3, 2.8, 2.1), (2.5, -.5, 3, 2.3)):  # salt in heaps
            f.turned(e * x + a, 0, e * z + b, [(0, w), (h * .4, w * .62, (.97, .95, .94)), (h, 0)], (.9, .86, .86), sides=8, wild=.04)
wreck(f, -31, 33.5, 24, 10, 80)
wreck(f, 32, 34, 20, 9, 106)
wreck(f, 57, -6, 15, 7, 20)
wreck(f, -56, -14, 13, 6, -25)
for x, z in ((0, 35), (10, 37), (-8, 38), (52, 24), (-54, 22), (-47, -30), (48, -30)):
    f.turned(x, 0, z, [(0, 5.4), (1.8, 3.4, (.97, .95, .94)), (4.2, 0)], (.9, .86, .86), sides=8, wild=.04)
for x, z in ring(f, 26, 52, 31.4, .05):  # red samphire, and poles
    f.put("World/Trees/Crown", x, z, (1.6, .6, 1.4), f.random.choice(WHITE["leaf"]))
for i, (x, z) in enumerate(ring(f, 10, 50, 30, 0, 3, .15, math.pi - .15)):
    f.bar((x, 0, z), (x + .4, 5.4, z), .35, (.5, .38, .3))
    f.sheet([(x + .3, 5.2, z), (x + 2.9, 4.7, z - .2), (x + .3, 3.8, z)], ((.2, .5, .56), (.8, .36, .26))[i % 2])
f.write()
f.write_map("The salt flats of Saltreach, with a wreck and heaps of salt.")


# Scrapyard of the Kovant.
YARD = {"wood": (.36, .31, .29), "rim": (.5, .41, .34), "meadow": (.55, .59, .62), "earth": (.68, .52, .38), "rock": (.5, .5, .53),
    "leaf": ((.42, .47, .3), (.5, .5, .32)), "fir": ((.3, .38, .3), (.34, .42, .32))}
f = Field("ScrapYard", "The ground of a battle in a yard of salvage.", 87, YARD)
f.meadow()
for i in range(13):  # the ground is covered with plates, except for a few gaps
    for k in range(8):
        x, z = -41 + 6.9 * i + (k % 2) * 1.6, -22.6 + 6.5 * k
        if (abs(x) / 45) ** 5 + (abs(z) / 26) ** 5 > .8:
            continue
        kind = f.random.random()
        c = (.6, .47, .37) if kind < .13 else mix((.55, .6, .64), RUST, .35) if kind < .24 else shade((.56, .61, .65), f.random.choice((.93, .98, 1.02, 1.07)))
        f._add([([(x - 3.3, .046, z - 3.1), (x - 3.3, .046, z + 3.1), (x + 3.3, .046, z + 3.1), (x + 3.3, .046, z - 3.1)], c)])
stripe = [(.9, .7, .24), (.25, .25, .28)]
for e in (-1, 1):  # paths, marked in yellow
    for x in range(-20, 21, 4):
        f._add([([(x - 1.2, .06, e * 10 - .28), (x - 1.2, .06, e * 10 + .28), (x + 1.2, .06, e * 10 + .28), (x + 1.2, .06, e * 10 - .28)], stripe[0])])
f.towers()
f.stand(0, 0, 4.6)
f.patch(0, 0, 6.4, 5.6, .088, (.34, .33, .35), 16, .02)
for i in range(10):  # a cogwheel of a large machine
    t = 2 * math.pi * i / 10
    with f.at(0, 0, 0, -math.degrees(t)):
        f.box(4.3, 0, 0, 1.9, 1.7, 1.5, shade(RUST, 1.05), top=.86)
f.turned(0, 0, 0, [(0, 8.2), (1.8, 8, (.68, .44, .28)), (1.82, 5.4, (.5, .32, .22)), (1.2, 5, (.68, .44, .28)), (1.22, 2.8), (2.7, 2.6, IRON), (2.72, 1.2)], RUST, sides=12)
def heap(f, x, z, n, r, h):
    """A heap of rust and earth, with recognizable scrap on top."""
    f.turned(x, -.1, z, [(0, 2.3 * r), (h * .4, 1.5 * r, (.5, .4, .35)), (h * .8, .5 * r)], (.44, .35, .31), sides=8, wild=.07)
    for i in range(n):
        t, k = f.random.uniform(0, 2 * math.pi), f.random.uniform(.2, .95)
        a, b, y = x + r * k * math.cos(t), z + r * k * math.sin(t), h * .8 * (1 - k) + .2
        c = f.random.choice((PLATE, PLATE, METAL, RUST, mix(METAL, RUST, .5), COPPER, (.34, .5, .55)))
        turn, tilt = f.random.randrange(360), f.random.uniform(-40, 40)
        kind = i % 5
        if kind == 0:  # a wheel
            f.turned(a, y, b, [(0, 3), (.7, 3), (.72, 1.6, IRON), (.3, 1.3)], c, sides=9, turn=turn, tilt=tilt + 40)
        elif kind == 1:  # a tank
            f.turned(a, y, b, [(0, 1.2), (.4, 2), (3.2, 2), (3.6, 1.2)], c, sides=7, turn=turn, tilt=70)
        elif kind == 2:  # a beam
            f.bar((a, y - .5, b), (a + f.random.uniform(-3, 3), y + f.random.uniform(2, 3.6), b + f.random.uniform(-2, 2)), .55, c)
        else:
            f.box(a, y - .3, b, f.random.uniform(2, 3.6), f.random.uniform(.3, 1.6), f.random.uniform(1.4, 2.4), c, turn=turn, tilt=tilt)
def container(f, x, z, turn, c, y=0, l=8.4):
    with f.at(x, y, z, turn):
        f.box(0, 0, 0, l, 3, 3.2, c)
        for i in range(6):
            f.box(-l / 2 + l * (i + .5) / 6, .2, 0, .45, 2.7, 3.5, shade(c, .84))
        f.box(0, 2.98, 0, l + .1, .16, 3.3, shade(c, 1.14))
for e in (-1, 1):
    for x, z, turn, c in ((-12, 17.5, 6, (.74, .32, .2)), (13, 17.5, -8, (.3, .52, .57))):
        f.stand(e * x, e * z, 4.7, 2.1, turn)
        f.patch(e * x, e * z, 6, 3.2, .088, (.4, .37, .36), 10)
        container(f, e * x, e * z, turn, c)
for x, z in ring(f, 19, 55, 35.5, .05, 3, .1, math.pi - .1):
    heap(f, x, z, 6, 4.6, 6)
for x, z in ((51, -6), (55, -19), (-52, -8), (-55, -20), (45, -33), (-44, -34), (57, 4), (-58, 5)):
    heap(f, x, z, 6, 4, 4.6)
for x, z, turn, c, y in ((-20, 33.5, 4, (.86, .62, .26), 0), (-19, 33.7, -3, (.3, .52, .57), 3.1), (-9.8, 34, 0, (.74, .32, .2), 0), (20, 33.5, -5, (.56, .6, .62), 0),
        (20.5, 33.6, 4, (.74, .32, .2), 3.1), (29.5, 33, 3, (.3, .52, .57), 0)):
    container(f, x, z, turn, c, y)
for x, e in ((-41, 1), (42, -1)):  # cranes
    f.box(x, 0, 33, 4.4, 1.6, 4.4, IRON)
    for a in (-1.2, 1.2):
        f.bar((x + a, 1.6, 33), (x + a * .7, 15, 33), .55, (.9, .64, .22))
    for i in range(5):
        f.bar((x - 1.1 * (-1) ** i, 2 + 2.5 * i, 33), (x + 1.1 * (-1) ** i, 4.5 + 2.5 * i, 33), .3, (.9, .64, .22), caps=False)
    f.bar((x - e * 5, 14.4, 33), (x + e * 17, 15.4, 30), .9, (.9, .64, .22))
    f.box(x - e * 5, 13, 33, 2.6, 2.4, 2.6, IRON)
    f.bar((x + e * 15, 15.2, 30.4), (x + e * 15, 7.2, 30.4), .16, IRON)
    f.turned(x + e * 15, 5.8, 30.4, [(0, 3.2), (1, 3), (1.5, .8)], RED, sides=8, low=True)
f.pipe([(-70, 1.6, 29.5), (-49, 1.6, 29.5), (-44, 1.6, 29.9), (-27, 1.6, 29.9)], 1.5, PLATE)
f.pipe([(70, 1.6, 29.5), (49, 1.6, 29.5), (44, 1.6, 29.9), (34, 1.6, 29.9)], 1.5, COPPER)
for x, z in ring(f, 20, 48, 29, .03, 3, math.pi, 2 * math.pi):
    if f.random.random() < .5:
        f.barrel(x, 0, z, 1.7, f.random.choice((RED, (.3, .52, .57), PLATE, (.86, .62, .26))))
    else:
        f.put("Region/Tuft", x, z, 3)
camp(f, "Kovant")
f.write()
f.write_map("A yard of the Kovant raiders, with a cogwheel and old ship holds.")


# Ground below a sacred tree, whose roots reach around the field.
GROVE = {"wood": (.2, .34, .42), "rim": (.32, .5, .5), "meadow": (.5, .68, .56), "earth": (.84, .78, .68), "rock": (.66, .68, .72),
    "leaf": ((.92, .55, .66), (.96, .66, .72), (.86, .46, .6)), "fir": ((.2, .4, .42), (.26, .46, .46))}
PALE_BARK = (.5, .47, .42)
f = Field("Roots", "The ground of a battle at a sacred site, between the roots of its tree.", 88, GROVE)
f.meadow()
f.ways([[(-34, 0), (-30, 7), (-24, 10), (0, 10.5), (24, 10), (30, 7), (34, 0)], [(-34, 0), (-30, -7), (-24, -10), (0, -10.5), (24, -10),
    (30, -7), (34, 0)]])
f.towers()
for i in range(44):  # petals
    x, z = f.random.uniform(-43, 43), f.random.uniform(-24, 24)
    f.patch(x, z, f.random.uniform(.5, 2.2), f.random.uniform(.3, 1.2), .042 + .0002 * i, f.random.choice(((.94, .72, .76), (.9, .62, .7), (.97, .82, .82))), 6, .25)
f.turned(0, -.1, 48, [(0, 38), (2.5, 29, shade(PALE_BARK, 1.05)), (7, 24, shade(PALE_BARK, .95)), (14, 21), (30, 19)], PALE_BARK, sides=13, wild=.03)
for e in (-1, 1):  # a door into the tree
    f.bar((e * 3.4, 0, 30), (e * 2.5, 6.4, 31.5), 1.5, shade(PALE_BARK, .8), sides=6)
    f.bar((e * 2.7, 6.2, 31.4), (0, 8.2, 31.8), 1.4, shade(PALE_BARK, .8), sides=6)
f._add([([(-3, 0, 30.4), (-2.4, 6.2, 31.6), (0, 7.8, 31.9), (2.4, 6.2, 31.6), (3, 0, 30.4)], (.2, .4, .44))])
f.glow._add([([(-2.4, .2, 30.2), (-1.9, 5.6, 31.3), (0, 6.9, 31.6), (1.9, 5.6, 31.3), (2.4, .2, 30.2)], (.62, 1, .9, .85))])
for fraction, a in ((1, .14), (.6, .2)):
    f.glow.patch(0, 28.4, 8 * fraction, 3.6 * fraction, .3 + a, (.6, 1, .9, a), 12, .03)
def root(f, line, w, end=.35):
    """A root along the ground, thinner towards its end."""
    for _ in range(2):
        line = [line[0]] + [mix(a, b, s) for a, b in zip(line, line[1:]) for s in (.25, .75)] + [line[-1]]
    rings = []
    for i, p in enumerate(line):
        a, b = line[max(i - 1, 0)], line[min(i + 1, len(line) - 1)]
        l, k = math.hypot(b[0] - a[0], b[2] - a[2]) or 1, w / 2 * (1 - (1 - end) * i / (len(line) - 1)) * (.94, 1.05)[i % 2]
        nx, nz = -(b[2] - a[2]) / l * k, (b[0] - a[0]) / l * k
        rings.append([(p[0] + nx * math.cos(t), p[1] + k * math.sin(t), p[2] + nz * math.cos(t)) for t in (2 * math.pi * s / 8 for s in range(8))])
    f.loft(rings, [shade(PALE_BARK, (.93, 1.03)[i % 2]) for i in range(len(rings) - 1)], low=True)
    for x, y, z in map(f.frames[-1], line[3:-3:4]):
        f.put("World/Trees/Crown", x, z, (w * .36, w * .2, w * .3), f.random.choice(((.4, .66, .5), (.46, .7, .5))), y=y + w * .22)
for e in (-1, 1):
    root(f, [(e * 9, 5, 42), (e * 20, 4, 36), (e * 34, 1.6, 34), (e * 48, 1.4, 29), (e * 54, 1, 14), (e * 51, .8, 0), (e * 55, .5, -14)], 5.4)
    root(f, [(e * 8, 3, 40), (e * 12, 2.6, 33), (e * 21, 1.2, 30.5), (e * 27, .5, 30)], 3.6)
    root(f, [(e * 13, 6, 46), (e * 34, 4, 43), (e * 56, 2, 37), (e * 72, 1, 30)], 5.2)
    root(f, [(e * 75, 2, -22), (e * 58, 2.2, -30), (e * 44, 1.4, -31.5), (e * 33, .3, -34)], 3.8)
    for x, z, turn in ((-12, 17.5, 12), (13, 18, -14)):  # roots that rise out of the ground
        f.stand(e * x, e * z, 5, 1.5, turn)
        f.patch(e * x, e * z, 6.4, 2.8, .088, (.4, .58, .5), 10)
        with f.at(e * x, 0, e * z, turn + (180 if e < 0 else 0)):
            root(f, [(-5.4, -.6, .4), (-3, 1.7, 0), (0, 2.2, -.2), (3, 1.5, .2), (5.4, -.6, 0)], 2, .8)
f.stand(0, 0, 5, 4.2, kind=WATER)
for k, (r, color) in enumerate(((7, (.84, .8, .72)), (6, (.62, .86, .84, .7)), (5.2, (.34, .72, .76, .5)), (3.4, (.2, .56, .68, .5)))):
    f.patch(0, 0, r, r * .84, .088 + STEP * k, color, 16, .03)
f.glow.patch(0, 0, 9.4, 8, .2, (.6, 1, .9, .14), 16, .02)
f.glow.patch(0, 0, 3, 2.4, .24, (.8, 1, .95, .3), 12, .04)
for i in range(8):
    t = 2 * math.pi * (i + .5) / 8
    f.turned(7.2 * math.cos(t), 0, 6.1 * math.sin(t), [(0, 1.3), (1.5, 1), (1.9, .6)], (.8, .8, .8), sides=5, wild=.06)
for x, z in ring(f, 30, 49, 30, .04):  # blossoms, and insects around them
    if abs(x) > 31 or z < 0:
        for k in range(f.random.choice((0, 1, 3))):
            size = f.random.uniform(.9, 2.4)
            f.put("World/Trees/Crown", x + f.random.uniform(-2.4, 2.4), z + f.random.uniform(-1.6, 1.2), (size, size * .8, size), f.random.choice(GROVE["leaf"]))
for x, z in ring(f, 12, 64, 44, .08, 3, 0, math.pi):
    f.tree(x, z, f.random.uniform(1.8, 2.6), fir=False)
for x, z in ((48, -36), (57, -27), (64, -38), (-47, -37), (-57, -28), (-64, -37)):
    f.tree(x, z, f.random.uniform(1.6, 2.4), fir=False)
for i in range(60):
    x, z = f.random.uniform(-50, 50), f.random.uniform(-30, 34)
    r = f.random.uniform(.12, .3)
    f.glow.turned(x, f.random.uniform(.6, 4), z, [(0, 0), (r, 2 * r), (2 * r, 0)], (.85, 1, .8, .9), sides=4)
f.write()
f.write_map("The ground at a sacred site, with its spring and its tree's roots.")
