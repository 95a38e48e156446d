"""Makes models for content/meshes/ in a common style, with a dozen calls.

    from shapes import *
    m = Model("Region/Stool", "A stool.")
    m.box(0, .5, 0, .6, .1, .6, WOOD)
    m.write()

x goes right, y up, and the front faces -z, towards the camera. The position of a part is the middle of its lower side.
Faces that nobody sees, such as undersides, are left out by default. write() prints the number of triangles, and
complains if there are too many.
"""
import contextlib, json, math, os, random, re

MESHES = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/meshes")

# Both sides.
SKIN, PALE, TAN, DARK = (.87, .64, .47), (.93, .74, .59), (.66, .45, .31), (.47, .31, .22)
HAIR, GREY, EYE = (.27, .18, .13), (.86, .85, .82), (.13, .11, .11)
STONE, EARTH, DRY, GOLD, LAMP = (.6, .58, .54), (.7, .59, .41), (.53, .6, .33), (.95, .72, .3), (1, .82, .42, 0)
LEAF, GRASS, DEEP = (.36, .58, .28), (.45, .6, .3), (.2, .42, .26)
# The Tehlani: warm, round, made of wood and cloth.
WOOD, BEAM, PLANK, ROPE = (.6, .43, .27), (.4, .27, .17), (.72, .56, .36), (.8, .68, .45)
PLASTER, CREAM, THATCH, BRICK, TEAL = (.9, .83, .68), (.95, .9, .77), (.82, .67, .38), (.72, .3, .19), (.2, .48, .48)
PANE = (.72, .53, .3, 0)
# The Kovant: cool, square, made of salvage.
STEEL, PLATE, METAL, IRON = (.36, .4, .44), (.56, .6, .62), (.68, .69, .67), (.23, .25, .28)
RUST, COPPER, RED, CANVAS = (.6, .37, .22), (.74, .45, .27), (.8, .2, .13), (.71, .66, .52)
GLASS = (.5, .72, .74, .45)
HOUSE = (1, 1, 1, 2)  # the owner's color, with the material Battle/Fighter


def shade(color, factor):
    return tuple(min(1, c * factor) for c in color[:3]) + tuple(color[3:])


def mix(a, b, fraction):
    return tuple(x + (y - x) * fraction for x, y in zip(a[:3], b[:3]))


def read(name):
    """Returns the parts of a written mesh."""
    with open(os.path.join(MESHES, name + ".json"), encoding="utf-8") as file:
        return json.loads(re.sub(r"(?m)(^|\s)//.*$", "", file.read()))


class Model:
    def __init__(self, name, about, seed=1, most=400):
        self.name, self.about, self.most = name, about, most
        self.random, self.shapes, self.frames, self.triangles = random.Random(seed), [], [lambda p: p], 0
        self.hem = None

    # --- The basis of all shapes: rings of points, connected to a body. A ring of one point is a tip.
    def loft(self, rings, color, low=False, high=True):
        """color: one, or a list with one for each step between two rings. low, high: whether the ends are closed."""
        steps = len(rings) - 1
        colors = color if isinstance(color, list) else [color] * steps
        faces = []
        for i in range(steps):
            a, b = rings[i], rings[i + 1]
            n = max(len(a), len(b))
            for k in range(n):
                j = (k + 1) % n
                quad = [a[k % len(a)], b[k % len(b)], b[j % len(b)], a[j % len(a)]]
                quad = [p for q, p in enumerate(quad) if p != quad[q - 1]]
                if len(quad) == 4 and not self._level(quad):
                    faces += [(quad[:3], colors[i]), ([quad[0]] + quad[2:], colors[i])]
                elif len(quad) > 2:
                    faces.append((quad, colors[i]))
        ends = [(list(rings[0]), colors[0], low), (rings[-1][::-1], colors[-1], high)]
        volume = sum(self._volume(f) for f, _ in faces) + sum(self._volume(f) for f, _, _ in ends if len(f) > 2)
        faces += [(f, c) for f, c, shown in ends if shown and len(f) > 2]
        self._add([(f if volume > 0 else f[::-1], c) for f, c in faces])

    def sheet(self, points, color, back=None):
        """A flat surface that is visible from both sides: cloth, a wing, a leaf."""
        self._add([(points, color), (points[::-1], back or shade(color, .88))])

    @contextlib.contextmanager
    def cloth(self, a, b):
        """Fastens everything made inside between a and b, and lets it flutter."""
        self.hem = [[round(v, 3) + 0. for v in self.frames[-1](p)] for p in (a, b)]
        yield
        self.hem = None

    # --- Bodies
    def box(self, x, y, z, w, h, d, color, top=1, turn=0, tilt=0, roll=0, low=False):
        """A box that stands on y. top: the size of its upper end as a factor, one number or (width, depth)."""
        tw, td = top if isinstance(top, tuple) else (top, top)
        ring = lambda w, d, y: [(-w / 2, y, -d / 2), (w / 2, y, -d / 2), (w / 2, y, d / 2), (-w / 2, y, d / 2)]
        with self.at(x, y, z, turn, tilt=tilt, roll=roll):
            self.loft([ring(w, d, 0), ring(w * tw, d * td, h)], color, low=low or bool(tilt or roll))

    def turned(self, x, y, z, profile, color, sides=8, deep=1, turn=0, tilt=0, roll=0, low=False, wild=0):
        """A shape as from a lathe. profile: (height, width) or (height, width, color above it); width 0 is a tip. deep:
        its depth for a width of 1. wild: how irregular it is, for things that have grown."""
        rings, colors = [], []
        for step, (h, w, *own) in enumerate(profile):
            colors.append(own[0] if own else colors[-1] if colors else color)
            if not w:
                rings.append([(0, h, 0)])
                continue
            ring = []
            for k in range(sides):
                t = 2 * math.pi * (k + .5 - sides / 4 + (.5 * (step % 2) if wild else 0)) / sides  # flat side in front
                r = w / 2 * (1 + self.random.uniform(-wild, wild))
                ring.append((r * math.cos(t), h + (self.random.uniform(-wild, wild) * w * .3 if wild else 0),
                    r * deep * math.sin(t)))
            rings.append(ring)
        with self.at(x, y, z, turn, tilt=tilt, roll=roll):
            self.loft(rings, colors[:-1], low=low or bool(tilt or roll))

    def dish(self, x, y, z, w, tilt=-58):
        """A satellite dish: a rim, a hollow, and a red tip in front of it."""
        with self.at(x, y, z, tilt=tilt):
            self.turned(0, 0, 0, [(0, w * .2, CREAM), (w * .2, w, shade(CREAM, .8)), (w * .1, 0)], CREAM, sides=8, low=True)
            self.bar((0, w * .08, 0), (0, w * .5, 0), w * .06, STEEL, sides=3, caps=False)
            self.turned(0, w * .46, 0, [(0, w * .16), (w * .14, 0)], RED, sides=5, low=True)

    def bar(self, a, b, width, color, end=1, sides=4, caps=True):
        """Connects two points: posts, limbs, ropes, pipes. end: the thickness at the second point, as a factor."""
        d = [q - p for p, q in zip(a, b)]
        length = math.sqrt(sum(v * v for v in d))
        d = [v / length for v in d]
        side = (1, 0, 0) if abs(d[0]) < .8 else (0, 0, 1)
        u = self._unit(self._cross(d, side))
        v = self._cross(d, u)
        def ring(at, w):
            w *= .5 * (1.414 if sides == 4 else 1)
            return [tuple(at[i] + w * (math.cos(t) * u[i] + math.sin(t) * v[i]) for i in range(3))
                    for t in (2 * math.pi * (k + .5) / sides for k in range(sides))]
        self.loft([ring(a, width), ring(b, width * end) if end else [tuple(b)]], color, low=caps, high=caps)

    def pipe(self, points, width, color, sides=6):
        """A pipe through all points, with a collar at each bend."""
        for a, b in zip(points, points[1:]):
            self.bar(a, b, width, color, sides=sides, caps=False)
        for p in points[1:-1]:
            self.turned(p[0], p[1] - width * .65, p[2], [(0, width * 1.1), (width * .3, width * 1.4),
                (width, width * 1.4), (width * 1.3, width * 1.1)], shade(color, .8), sides=sides)

    def hull(self, x, y, z, w, l, profile, color, rise=.3):
        """A boat with its bow towards -z. profile: (height, width, length, color above it), with width and length as
        factors; it ends inside, on the floor. rise: how much higher bow and stern are than the middle."""
        line = [(0, -.5), (.27, -.33), (.44, -.12), (.5, .14), (.43, .38), (.3, .5)]
        line += [(-a, b) for a, b in line[:0:-1]]
        rings, colors = [], []
        for h, fraction, length, *own in profile:
            colors.append(own[0] if own else colors[-1] if colors else color)
            rings.append([(a * w * fraction, h + rise * (1.5 if b < 0 else .8) * (2 * b) ** 2 * min(1, fraction),
                b * l * length) for a, b in line])
        with self.at(x, y, z):
            self.loft(rings, colors[:-1])

    def sail(self, x, y, z, w, h, colors, belly=.5, top=.86, turn=0):
        """A sail that hangs from a yard at y, and is blown towards -z. colors: of its rows, from the top."""
        n = len(colors)
        def at(i, k):
            down, side = i / n, 2 * k / 3 - 1
            across = side / 2 * w * (top + (1 - top) * down)
            return (across, -h * down + .12 * h * down * (1 - side ** 2),
                    -belly * math.sin(math.pi * (.12 + .8 * down)) * (1 - .55 * side ** 2))
        with self.at(x, y, z, turn):
            for i, c in enumerate(colors):
                for k in range(3):
                    self.sheet([at(i + 1, k), at(i, k), at(i, k + 1), at(i + 1, k + 1)], c)

    def crown(self, x, y, z, w, h, color, sides=7):
        """The crown of a tree, dark below and light above."""
        self.turned(x, y, z, [(0, w * .6, shade(color, 1.2)), (h * .4, w, color),
            (h * .78, w * .68, shade(color, 1.1)), (h, 0)], color,
                    sides=sides, wild=.09, turn=self.random.randrange(360), low=y > 4)

    def rock(self, x, y, z, w, h, color=STONE):
        self.turned(x, y, z, [(0, w), (h * .6, w * .8), (h, w * .4)], color, sides=6, wild=.14,
            turn=self.random.randrange(360))

    def yard(self, w, d, color=EARTH, x=0, z=0, rim=True):
        """The bare ground below a building, with a rim of dry grass."""
        stray = [self.random.uniform(.9, 1.06) for _ in range(14)]
        for k, y, c in ((1.12, .02, DRY), (1, .04, color))[not rim:]:
            ring = []
            for i in range(14):
                t = -2 * math.pi * i / 14
                e = max(abs(math.cos(t)), abs(math.sin(t))) ** .55
                ring.append((x + w / 2 * math.cos(t) / e * stray[i] * k, y, z + d / 2 * math.sin(t) / e * stray[i] * k))
            self._add([(ring, c)])

    # --- Roofs and walls, made of rows
    def roof(self, x, y, z, w, d, h, color, rows=4, over=.45, turn=0, wall=PLASTER, odd=2, end=BEAM):
        """A gable roof of boards or plates over w by d. Each row has an edge and some odd pieces. The ridge runs along
        x."""
        slope = math.atan2(h, d / 2)
        run = d / 2 + over
        drop = over * math.tan(slope)
        length = math.hypot(run, h + drop)
        step = length / rows
        with self.at(x, y, z, turn):
            for side in (0, 180):
                with self.at(turn=side):
                    for i in range(rows):
                        t = i / rows
                        c = shade(color, (.87 if i % 2 else .98) + .07 * t)
                        with self.at(0, -drop + (h + drop) * t, -run * (1 - t), tilt=97 - math.degrees(slope)):
                            self.box(0, 0, 0, w + 2 * over - (.12 if i % 2 else 0), step * 1.17, .16, c, low=True)
                            for _ in range(odd if i else 0):
                                self.box(self.random.uniform(-w / 2, w / 2), .02, -.03, self.random.uniform(.5, .95),
                                    step * 1.14, .16, shade(color, self.random.choice((.78, .86, 1.13))), low=True)
                    for e in (-1, 1):
                        self.bar((e * (w / 2 + over * .8), -drop - .05, -run), (e * (w / 2 + over * .8), h - .05, 0),
                            .17, end)
            self.box(0, h + .04, 0, w + 2 * over + .2, .22, .34, shade(color, .7))
            for e in (-1, 1):
                gable = [(e * w / 2, 0, -d / 2), (e * w / 2, h, 0), (e * w / 2, 0, d / 2)]
                self._add([(gable[::-1] if e < 0 else gable, wall)])

    def cone(self, x, y, z, w, h, color, sides=10, rows=4):
        """A round roof of rings. Each ring overlaps the one below it."""
        for i in range(rows):
            k, n = w * (1 - i / (rows + .3)), w * (1 - (i + 1) / (rows + .3))
            self.turned(x, y + h * i / rows, z, [(0, k), (h / rows * 1.06, n * .92 if i < rows - 1 else 0)],
                shade(color, .9 + .05 * i + .04 * (i % 2)), sides=sides, turn=180 / sides * (i % 2), low=i == 0)

    def vault(self, x, y, z, w, d, h, color=PLATE, rows=6, over=.2, turn=0, wall=METAL, odd=3, rib=STEEL):
        """A half cylinder of plates, as on houses of the Kovant. Its ridge runs along x."""
        arc = [(-(d / 2) * math.cos(math.pi * i / rows),
            h * math.sin(math.pi * i / rows) ** .85) for i in range(rows + 1)]
        with self.at(x, y, z, turn):
            for i, (a, b) in enumerate(zip(arc, arc[1:])):
                lean = math.degrees(math.atan2(b[1] - a[1], b[0] - a[0]))
                length = math.dist(a, b)
                with self.at(0, a[1], a[0], tilt=90 - lean):
                    n = max(2, round(w / 2.2))
                    cut = [-w / 2 - over + (w + 2 * over) * (k + (.25 if i % 2 and 0 < k < n else 0)) / n for k in range(n + 1)]
                    special = set(self.random.sample(range(n),
                        min(n, 1))) if odd and self.random.random() < odd / rows else ()
                    for k in range(n):
                        c = shade(mix(color, RUST, .75),
                            self.random.uniform(.95, 1.1)) if k in special else shade(color, self.random.choice((.9,
                            .97, 1.04)))
                        self.box((cut[k] + cut[k + 1]) / 2, -.03, (i + k) % 2 * .04, cut[k + 1] - cut[k] - .05,
                            length * 1.04, .14, c, low=True)
            for e in (-1, 1):
                end = [(e * w / 2, 0, d / 2)] + [(e * w / 2, p[1], p[0]) for p in arc[::-1]][1:]
                self._add([(end[::-1] if e > 0 else end, wall)])
                for a, b in zip(arc, arc[1:]):
                    self.bar((e * (w / 2 + over), a[1], a[0]), (e * (w / 2 + over), b[1], b[0]), .24, rib, caps=False)

    def plates(self, x, y, z, w, h, color=PLATE, rows=2, side=0, odd=.2):
        """The front of a wall of plates, some of them rusty. side: its direction in degrees about y."""
        n = max(1, round(w / 1.3))
        with self.at(x, y, z, side):
            for r in range(rows):
                for k in range(n):
                    rusty = self.random.random() < odd
                    c = mix(color, RUST, self.random.uniform(.45, .85)) if rusty else shade(color,
                        self.random.choice((.9, .97, 1.04)))
                    self.box(-w / 2 + w * (k + .5) / n, h * r / rows + .03, 0, w / n - .07, h / rows - .07,
                        .1 + .05 * ((r + k) % 2), c)

    # --- Common objects
    def crate(self, x, y, z, k=1, turn=0, color=WOOD, band=BEAM):
        with self.at(x, y, z, turn, k):
            self.box(0, 0, 0, .82, .8, .82, color)
            self.box(0, .05, 0, .9, .13, .9, band)
            self.box(0, .63, 0, .9, .13, .9, band)

    def barrel(self, x, y, z, k=1, color=(.58, .4, .24), band=(.33, .33, .34)):
        with self.at(x, y, z, 0, k):
            self.turned(0, 0, 0, [(0, .62), (.2, .72, band), (.3, .76, color), (.6, .76, band), (.7, .72, color),
                (.9, .62)], color)

    def sack(self, x, y, z, k=1, color=(.82, .74, .56)):
        with self.at(x, y, z, self.random.randrange(90), k):
            self.turned(0, 0, 0, [(0, .6), (.3, .68), (.56, .2, shade(color, .8)), (.72, .34)], color, sides=6)

    def lantern(self, x, y, z, k=1, roof=BEAM):
        """A lantern that hangs or stands. Its light is Props/LampLight in the template."""
        with self.at(x, y, z, 0, k):
            self.turned(0, 0, 0, [(0, .3, roof), (.08, .34, LAMP), (.44, .4, roof), (.46, .58), (.7, 0)], roof,
                sides=6, low=True)

    def flag(self, x, y, z, h, color, pole=BEAM, w=.9):
        self.bar((x, y, z), (x, y + h, z), .1, pole, sides=5)
        with self.cloth((x, y, z), (x, y + h, z)):
            self.sheet([(x, y + h - .08, z), (x + w, y + h - .22, z - .1), (x + w * .72, y + h - .42, z),
                (x + w, y + h - .68, z - .1), (x, y + h - .72, z)], color)

    # --- People, 1.6 high without a hat. Their legs are separate meshes (People/TehlaniLegs, People/KovantLegs).
    def person(self, coat, skin=SKIN, sleeve=None, belt=BEAM, hem=0, hands=((-.4, .62, -.06), (.4, .62, -.06)),
               hair=HAIR, wide=1, sides=8, brow=None, mood=0):
        """hem: the length of a robe below the hips, up to .58. sides: 6 for people who are only seen from afar. brow:
        the color of the eyebrows, for faces that are seen up close. mood: how stern they are, from -2 to 2. hands:
        their positions; None leaves an arm out, which can then be a separate, swinging mesh."""
        sleeve = sleeve or coat
        if hem:
            robe = [(0, (.58 + hem * .4) * max(wide, 1)), (hem, .56 * wide), (hem + .1, .47 * wide)]
            self.turned(0, .6 - hem, 0, robe, shade(coat, .92), deep=.86, low=True, sides=sides)
        trunk = [(0, .5 * wide, coat), (.1, .46 * wide, belt), (.18, .47 * wide, coat), (.46, .6 * wide), (.6, .4)]
        self.turned(0, .56, 0, trunk + [(.66, .2)] * (sides > 6), coat, deep=.7, low=not hem, sides=sides)
        self.turned(0, 1.17, 0, [(0, .24), (.07, .36), (.26, .41), (.36, .36)], skin, sides=sides, deep=.95)
        if hair:
            self.turned(0, 1.36, .035, [(-.14, .36), (0, .45), (.14, .41), (.22, .2)], hair, sides=sides, deep=.92)
        def patch(color, *corners, z=-.2):
            self._add([([(a, b, z) for a, b in corners], color)])
        for x in (-.08, .08):
            patch(EYE, (x - .03, 1.33), (x - .03, 1.405), (x + .03, 1.405), (x + .03, 1.33), z=-.203 if brow else -.2)
            if brow:
                patch(CREAM, (x - .052, 1.34), (x - .052, 1.395), (x + .052, 1.395), (x + .052, 1.34))
                inner, outer = 1.42 - .008 * mood, 1.42 + .008 * mood
                a, b = (outer, inner) if x < 0 else (inner, outer)
                patch(brow, (x - .065, a), (x - .065, a + .034), (x + .065, b + .034), (x + .065, b), z=-.206)
        if brow:
            patch(shade(skin, .62), (-.055, 1.222), (-.05, 1.24), (.05, 1.24), (.055, 1.222))
        if sides > 6:
            self.box(0, 1.27, -.2, .07, .09, .07, shade(skin, .92), top=(.6, .3))
        for e, hand in zip((-1, 1), hands):
            if not hand:
                continue
            shoulder = (e * .27 * wide, 1.08, 0)
            elbow = [(a + b) / 2 + more for a, b, more in zip(shoulder, hand, (e * .07, -.05, .07))]
            self.bar(shoulder, elbow, .17, sleeve)
            self.bar(elbow, hand, .16, sleeve, end=.9)
            way = self._unit([b - a for a, b in zip(elbow, hand)])
            self.bar(hand, [h + .13 * v for h, v in zip(hand, way)], .13, skin)

    # --- Coordinate systems
    @contextlib.contextmanager
    def at(self, x=0, y=0, z=0, turn=0, size=1, tilt=0, roll=0):
        """Moves, scales and rotates everything made inside: turn is about y, tilt about x (upper end backwards), roll
        about z."""
        a, b, c = (math.radians(v) for v in (turn, tilt, roll))
        outer = self.frames[-1]
        def inner(p):
            px, py, pz = (v * size for v in p)
            px, py = px * math.cos(c) - py * math.sin(c), px * math.sin(c) + py * math.cos(c)
            py, pz = py * math.cos(b) - pz * math.sin(b), py * math.sin(b) + pz * math.cos(b)
            px, pz = px * math.cos(a) + pz * math.sin(a), -px * math.sin(a) + pz * math.cos(a)
            return outer((px + x, py + y, pz + z))
        self.frames.append(inner)
        try:
            yield self
        finally:
            self.frames.pop()

    def write(self):
        if self.triangles > self.most:
            print("TOO MANY", end=" ")
        path = os.path.join(MESHES, self.name + ".json")
        os.makedirs(os.path.dirname(path), exist_ok=True)
        with open(path, "w") as out:
            out.write("// %s\n[ %s ]\n" % (self.about,
                ",\n  ".join(json.dumps(s, separators=(",", ":")) for s in self.shapes)))
        print("%-28s %5d triangles" % (self.name, self.triangles))

    # --- Implementation
    def _add(self, faces):
        groups = {}
        for points, color in faces:
            groups.setdefault(tuple(round(c, 3) for c in color), []).append(points)
        for color, group in groups.items():
            known, numbered = {}, []
            for points in group:
                placed = [tuple(round(v, 3) + 0. for v in self.frames[-1](p)) for p in points]
                face = [known.setdefault(p, len(known)) for p in placed]
                face = [n for i, n in enumerate(face) if n != face[i - 1]]
                if len(face) > 2:
                    numbered.append(self._begin(face, list(known)))
                    self.triangles += len(face) - 2
            if not numbered:
                continue
            last = self.shapes[-1] if self.shapes else None
            if last and last["color"] == list(color) and last.get("hem") == self.hem:  # one entry for neighbors of one color
                first = len(last["points"])
                last["points"] += [list(p) for p in known]
                last["faces"] += [[n + first for n in f] for f in numbered]
            else:
                self.shapes.append({"shape": "Faces", "color": list(color), "points": [list(p) for p in known],
                    "faces": numbered, **({"hem": self.hem} if self.hem else {})})

    def _begin(self, face, points):
        """The game takes the direction of a face from its first three corners, which must not lie in a dent."""
        corner = lambda i: [points[face[(i + k) % len(face)]] for k in range(3)]
        normals = [self._cross([a - b for a, b in zip(q, p)], [a - b for a, b in zip(r, p)]) for p, q,
            r in map(corner, range(len(face)))]
        whole = [sum(n[i] for n in normals) for i in range(3)]
        best = max(range(len(face)), key=lambda i: sum(a * b for a, b in zip(normals[i], whole)))
        return face[best:] + face[:best]

    @staticmethod
    def _cross(a, b):
        return [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]]
    @staticmethod
    def _unit(a):
        n = math.sqrt(sum(v * v for v in a)) or 1
        return [v / n for v in a]
    def _volume(self, f):
        return sum(sum(p * q for p, q in zip(f[0], self._cross(f[i], f[i + 1]))) for i in range(1, len(f) - 1))
    def _level(self, q):
        n = self._cross([a - b for a, b in zip(q[1], q[0])], [a - b for a, b in zip(q[2], q[0])])
        return abs(sum(a * (b - c) for a, b, c in zip(self._unit(n), q[3], q[0]))) < .02 * math.dist(q[0], q[2])
