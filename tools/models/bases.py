"""The bases on the map: small versions of the towns. Each house is a separate mesh, named after the class of
buildings that it stands for; the game shows those that the owner has built. Roofs keep their own colors. Flags,
strips of cloth and a band around the wall have the owner's color, in a separate mesh."""
from shapes import *

PAVED, MOSS = (.66, .64, .6), (.45, .57, .33)


class Base(Model):
    """own: the model of the parts in the owner's color."""
    def begin(self, own):
        self.own = own
        own.frames = self.frames  # the owner's parts move with the others
        return self

    def flat(self, x, z, w, d, color, y=.2, sides=10, turn=0):
        ring = [(x + w / 2 * math.cos(-2 * math.pi * (i + .5) / sides), y, z + d / 2 * math.sin(-2 * math.pi * (i + .5) / sides))
                for i in range(sides)]
        with self.at(turn=turn):
            self._add([(ring, color)])

    def gable(self, x, y, z, w, d, h, color, turn=0, rows=3, over=.35, wall=PLASTER):
        """A roof with rows of tiles, an odd one in each. The ridge runs along x."""
        drop = over * h / (d / 2)
        with self.at(x, y, z, turn):
            for e in (-1, 1):
                at = lambda k, s: (s * (w / 2 + over), -drop + (h + drop) * k, e * (d / 2 + over) * (1 - k))
                for i in range(rows):
                    a, b = i / rows, (i + 1) / rows
                    quad = [at(a, -1), at(b, -1), at(b, 1), at(a, 1)]
                    self._add([(quad if e < 0 else quad[::-1], shade(color, .9 + .09 * i - .05 * (i % 2)))])
                    if w > 4:
                        s = self.random.uniform(-.8, .5)
                        tile = [(p[0], p[1] + .05, p[2] + e * .03) for p in (at(a, s), at(b, s), at(b, s + .28), at(a, s + .28))]
                        self._add([(tile if e < 0 else tile[::-1], shade(color, self.random.choice((.8, 1.18))))])
                self._add([([(e * w / 2, 0, -d / 2), (e * w / 2, h, 0), (e * w / 2, 0, d / 2)][::-e], wall)])

    def runner(self, x, y, z, w, d, h, wide, over=.42):
        """Lays a strip of the owner's cloth over a roof of that size."""
        drop = over * h / (d / 2)
        for e in (-1, 1):
            quad = [(x - wide / 2, y - drop + .12, z + e * (d / 2 + over)), (x - wide / 2, y + h + .12, z),
                    (x + wide / 2, y + h + .12, z), (x + wide / 2, y - drop + .12, z + e * (d / 2 + over))]
            self.own._add([(quad if e < 0 else quad[::-1], (1, 1, 1))])

    def banner(self, x, y, z, h, w, color=BEAM):
        """A flag that also shows from above."""
        self.bar((x, y, z), (x, y + h, z), .2, color, caps=False)
        a, b, c = (x, y + h, z), (x + w * .55, y + h - .25, z - .2), (x + w, y + h + .05, z - .5)
        low = lambda p, k: (p[0], p[1] - k * .72, p[2] - k * .7)
        k = w * .55
        with self.own.cloth(a, low(a, k)):
            self.own.sheet([low(a, k), a, b, low(b, k)], (1, 1, 1))
            self.own.sheet([low(b, k), b, c, low(c, k * .6)], (.86, .86, .86))

    def wall(self, radius, high, colors, sides=12, top=.35, posts=None):
        """The wall around the base, open to the south, with a band of the owner's color along its edge."""
        for i in range(sides):
            if i == 0:
                continue
            a, b = ((2 * math.pi * (i + k) / sides - math.pi / 2) for k in (-.5, .5))
            at = lambda t, r, y: (r * math.cos(t), y, r * math.sin(t))
            c = colors[i % len(colors)]
            out, r = radius, radius - top
            outer = [at(a, out, 0), at(a, out, high), at(b, out, high), at(b, out, 0)]
            inner = [at(b, r, 0), at(b, r, high), at(a, r, high), at(a, r, 0)]
            self._add([(outer, c), (inner, shade(c, .9))])
            self.own._add([([at(a, r - .12, high), at(b, r - .12, high), at(b, out + .12, high), at(a, out + .12, high)], (1, 1, 1))])
            self.own._add([([at(a, out + .12, high - .5), at(a, out + .12, high), at(b, out + .12, high), at(b, out + .12, high - .5)], (.92, .92, .92))])
            if posts:
                self.box(*at(a, radius - .17, 0), .6, high + .55, .6, posts, turn=-math.degrees(a))


# The position of each building class around the hall, in degrees counterclockwise from the east. The south is free for
# the gate.
PLACES = {"tech": -45, "training": -9, "housing": 24, "buffactivator": 55, "crafting": 88, "storage": 120, "hospital": 151,
          "harvester": 183, "techOrder": 223}


def ground(m, radius, paved, color):
    """Lawns, a paved square, and a path to the gate."""
    m.flat(0, 0, 2 * radius - .8, 2 * radius - .8, MOSS, .14, sides=12)
    m._add([([(-1.3, .17, -radius - 1), (-1.3, .17, 0), (1.3, .17, 0), (1.3, .17, -radius - 1)], EARTH)])
    m.flat(0, -.6, *paved, color, .2)
    for angle in (8, 40, 103, 167, 201):  # trees along the wall, between the houses
        a = math.radians(angle)
        tree(m, (radius - 1.5) * math.cos(a), (radius - 1.5) * math.sin(a), 3 + angle % 3 * .4)


def house(m, kind, make):
    """Places a house and the path to it."""
    a = math.radians(PLACES[kind])
    x, z = 9.5 * math.cos(a), 9.5 * math.sin(a)
    with m.at(turn=math.degrees(math.atan2(-x, -z))):
        m._add([([(-.7, .19, -9), (-.7, .19, -6), (.7, .19, -6), (.7, .19, -9)], EARTH)])
    with m.at(x, .1, z, -8 * math.cos(a), 1.2):
        make(m)


def tree(m, x, z, h=3.4):
    m.turned(x, 0, z, [(0, h * .34, DEEP), (h * .45, h * .7, LEAF), (h, 0)], LEAF, sides=5, turn=x * 50)


# --- The Tehlani
def hut(m, w, d, h, roof, color, wall=PLASTER):
    m.box(0, 0, 0, w, h, d, wall)
    m.gable(0, h - .05, 0, w, d, roof, color, rows=2, wall=wall)
    m.box(-.2, 0, -d / 2 - .03, .8, 1.2, .08, LAMP[:3] + (.3,))


def rack(m):
    hut(m, 3.4, 2.5, 1.3, 1.4, THATCH, PLANK)
    m.crate(1.3, 0, -2, .9, 20)


def granary(m):
    m.turned(0, 0, 0, [(0, 1.9, BEAM), (.5, 2.7, PLANK), (1.7, 2.9, PLANK), (1.7, 3.9, shade(THATCH, .95)), (2.8, 2, shade(THATCH, 1.1)), (3.7, 0)], PLANK, sides=7)


def kiln(m):
    m.turned(0, 0, 0, [(0, 3, (.68, .4, .27)), (1.2, 2.7, (.77, .48, .32)), (2.4, 1.1, BEAM), (3.3, .9)], BRICK, sides=7)


def totem(m):
    m.turned(0, 0, 0, [(0, 3.2), (.35, 2.9)], STONE, sides=8)
    m.turned(0, .3, 0, [(0, 1, BRICK), (1.2, 1.3, GOLD), (1.7, .8, TEAL), (2.9, 1.3, GOLD), (3.4, .8, BRICK), (4.6, 0)], BRICK, sides=5)


def yard(m):
    m.flat(0, 0, 4.6, 3.6, EARTH, .12)
    m.turned(-1, 0, .7, [(0, 2.6, GOLD), (1.3, 1.9, CREAM), (2.6, 0)], GOLD, sides=6)
    for x, z in ((1, .9), (1.7, -.3)):  # targets for training
        m.bar((x, 0, z), (x, 1.3, z), .2, BEAM)
        m.box(x, .8, z, .9, .9, .2, THATCH)


def lore(m):
    m.turned(0, 0, 0, [(0, 3.3), (1.8, 3.3)], PLASTER, sides=8)
    m.turned(0, 1.7, 0, [(0, 4.3, shade(TEAL, .95)), (1.1, 2.9, shade(TEAL, 1.15)), (2.1, .7, GOLD), (2.8, 0)], TEAL, sides=8)


def pavilion(m):
    for x, z in ((-1, -1), (1, -1), (-1, 1), (1, 1)):
        m.bar((x, 0, z), (x, 1.6, z), .25, BEAM)
    m.turned(0, 1.5, 0, [(0, 3.6, GOLD), (.7, 2.4, shade(BRICK, 1.05)), (1.8, 0)], GOLD, sides=6)
    m.box(0, 0, 0, 1, .7, 1, STONE)


TEHLANI = {"harvester": rack, "hospital": lambda m: hut(m, 3.7, 2.6, 1.6, 1.6, TEAL), "storage": granary, "crafting": kiln,
           "buffactivator": totem, "housing": lambda m: hut(m, 3.2, 2.6, 1.7, 1.8, shade(BRICK, 1.1)), "training": yard,
           "tech": lore, "techOrder": pavilion}


def tehlani(m, level):
    radius = (11.4, 12.5, 13.5, 14.6, 15.6)[level - 1]
    size = (1, 1.05, 1.1, 1.17, 1.25)[level - 1]
    ground(m, radius, (13 * size, 11.6 * size), PAVED)
    with m.at(0, .1, .9, 0, size * 1.14):  # the hall
        m.box(0, 0, 0, 8, .5, 5.6, STONE)
        m.box(0, .4, 0, 7.5, 2.3, 5, PLASTER)
        m.gable(0, 2.6, 0, 7.5, 5, 3, BRICK, rows=4)
        for x in (-2.9, 2.2):
            m.runner(x, 2.6, 0, 7.5, 5, 3, 1.15)
        m.box(.1, .3, -2.9, 2.2, 1.9, 1.2, PLASTER)
        m.gable(.1, 2.1, -2.7, 2.4, 2.2, 1.5, BRICK, 90, rows=2)
        m.box(.1, .35, -3.52, 1.1, 1.5, .1, LAMP[:3] + (.25,))
        m.box(2.6, 0, 2.6, 2.5, 6.9, 2.5, PLASTER)  # its tower
        m.turned(2.6, 6.8, 2.6, [(0, 4.6, shade(BRICK, .95)), (1.5, 2.2, shade(BRICK, 1.12)), (3.1, 0)], BRICK, sides=4, turn=0)
        m.banner(2.6, 9.7, 2.6, 2.6, 4.4)
        m.box(2.6, 6.2, 1.32, 1.1, .8, .1, PANE)
        for x in (-3.74, 3.74):
            m.box(x, .4, -2.5, .26, 2.3, .26, BEAM)
        for x in (-2.2, 2.2):
            m.box(x, 1.2, -2.52, 1, .9, .1, PANE)
        m.box(-2.6, 5, 1.3, .8, 1.5, .8, STONE)
    m.wall(radius, 1.5 if level < 4 else 2.2, (WOOD, shade(WOOD, .85)) if level < 4 else (STONE, shade(STONE, 1.08)), posts=BEAM if level > 2 else None)
    for e in (-1, 1):  # the gate
        x, z = e * radius * .27, -radius * .97
        m.box(x, 0, z, .6 if level < 4 else 1.5, 2.9 if level < 4 else 3.2, .6 if level < 4 else 1.5, BEAM if level < 4 else STONE)
        if level < 4:
            m.box(x, 2.9, z, .8, .7, .8, LAMP)
        else:
            m.turned(x, 3.1, z, [(0, 2.9), (1.7, 0)], BRICK, sides=4)


# --- The Kovant
def barrel(m, w, d, h, roof, color, wall=METAL, odd=None):
    """A half cylinder of plates on a low wall."""
    m.box(0, 0, 0, w, h, d, wall)
    arc = [(-d / 2 * math.cos(math.pi * i / 4) * 1.06, h - .05 + roof * math.sin(math.pi * i / 4) ** .85) for i in range(5)]
    for i, (a, b) in enumerate(zip(arc, arc[1:])):
        cut = [-w / 2 - .2, w * (.12 if i % 2 else -.2), w / 2 + .2] if w > 5 else [-w / 2 - .2, w / 2 + .2]
        for k, (l, r) in enumerate(zip(cut, cut[1:])):
            c = odd if odd and (i + k) % 4 == 1 else shade(color, .93 + .06 * ((i + k) % 3))
            m._add([([(l, a[1], a[0]), (l, b[1], b[0]), (r, b[1], b[0]), (r, a[1], a[0])], c)])
    for e in (-1, 1):
        end = [(e * w / 2, y, z) for z, y in arc]
        m._add([(end if e > 0 else end[::-1], shade(wall, .95))])
    m.box(0, 0, -d / 2 - .03, 1, 1.2, .08, LAMP[:3] + (.3,))


def block(m, w, d, h, roof, wall=METAL):
    """A house with a flat, slanted roof."""
    m.box(0, 0, 0, w, h, d, wall)
    m.box(0, h, 0, w + .5, .25, d + .6, roof, tilt=7)
    m.box(.2, 0, -d / 2 - .03, .9, 1.2, .08, LAMP[:3] + (.3,))
    m.box(-w * .3, h + .1, d * .2, .5, 1, .5, IRON)


def scrap(m):
    block(m, 3.3, 2.5, 1.5, COPPER)
    m.crate(1.3, 0, -2, .9, 20, PLATE, STEEL)


def clinic(m):
    barrel(m, 4, 2.8, 1.2, 1.5, CREAM)
    m.box(0, 2.6, 0, .5, .15, 1.5, RED)
    m.box(0, 2.6, 0, 1.5, .16, .5, RED)


def containers(m):
    m.box(0, 0, .8, 3.8, 1.4, 1.4, RUST)
    m.box(.3, 0, -.8, 3.6, 1.4, 1.4, (.36, .52, .56))
    m.box(-.2, 1.4, .5, 3.6, 1.4, 1.4, PLATE, turn=6)


def furnace(m):
    m.turned(0, 0, 0, [(0, 3.1, COPPER), (1.1, 2.6, RUST), (2.8, 1.2, RED), (3.7, 1.1, IRON), (4.1, 1.1)], RUST, sides=7)


def beacon(m):
    m.turned(0, 0, 0, [(0, 2.8), (.7, 2.4)], STEEL, sides=6)
    m.bar((0, .6, 0), (0, 4.6, 0), .45, METAL, end=.6)
    m.box(0, 4.5, 0, .8, .7, .8, (1, .42, .25, 0))
    m.turned(0, 2.6, 0, [(0, .6), (.5, 2.2), (.7, 2.2)], RED, sides=6)


def drill_yard(m):
    m.flat(0, 0, 4.6, 3.6, EARTH, .12)
    for x in (-1.8, .4):
        m.bar((x, 0, .6), (x, 2.6, .6), .28, STEEL)
    m.bar((-2, 2.6, .6), (2.2, 2.6, .6), .32, RED)
    m.box(1.7, .9, .6, .8, 1, .8, RUST)
    m.box(-.7, 0, .6, 1.7, 1.5, 1.4, CANVAS)


def works(m):
    m.box(0, 0, 0, 4.6, 1.6, 2.8, METAL)
    for x in (-1.5, 0, 1.5):
        m._add([([(x - .75, 1.6, -1.6), (x - .75, 1.6, 1.6), (x + .7, 2.8, 1.6), (x + .7, 2.8, -1.6)], shade(RUST, .95)),
                ([(x + .7, 2.8, -1.6), (x + .7, 2.8, 1.6), (x + .75, 1.6, 1.6), (x + .75, 1.6, -1.6)], GLASS),
                ([(x - .75, 1.6, -1.5), (x + .7, 2.8, -1.5), (x + .75, 1.6, -1.5)], METAL)])


def dome(m):
    m.turned(0, 0, 0, [(0, 3.2, METAL), (.9, 3.2, GLASS), (1.9, 2.3, PLATE), (2.5, .8, COPPER), (3.2, .5)], METAL, sides=7)


KOVANT = {"harvester": scrap, "hospital": clinic, "storage": containers, "crafting": furnace, "buffactivator": beacon,
          "housing": lambda m: block(m, 3.1, 2.5, 1.9, RUST), "training": drill_yard, "tech": works, "techOrder": dome}


def kovant(m, level):
    radius = (11.4, 12.5, 13.5, 14.6, 15.6)[level - 1]
    size = (1, 1.05, 1.1, 1.17, 1.25)[level - 1]
    ground(m, radius, (13.4 * size, 11.8 * size), (.6, .6, .59))

    with m.at(0, 0, .9, 0, size * 1.1):  # the hall: half a ship's hull with its bridge on top
        barrel(m, 8.6, 6, 2.1, 2.8, PLATE, odd=(.62, .43, .3))
        with m.at(-1.7, 4.2, .2):
            m.box(0, 0, 0, 3.6, 2, 3, CREAM)
            m.box(0, .75, -1.53, 3.1, .75, .08, GLASS)
            m.box(0, 2, 0, 4.3, .25, 3.7, RUST)
            m.own.box(0, 2.25, 0, 3.7, .12, 3.1, (1, 1, 1))
        for x, h, w in ((2.3, 7.6, 1), (3.6, 6.4, .8)):
            m.turned(x, 2.9, 1.6, [(0, w, RED), (h - 3.6, w, IRON), (h - 2.9, w)], RED, sides=6)
        m.own.box(0, 2.15, -3.9, 4.2, .16, 2.2, (1, 1, 1), tilt=8)  # the canopy
        m.box(0, .1, -3.05, 2.3, 1.9, .2, LAMP[:3] + (.35,))
        m.banner(.7, 4.5, 1.9, 6.2, 4.2, METAL)
        for x in (-3.1, 3.1):
            m.box(x, 1, -3.03, 1.4, .7, .08, PANE)
        m.crate(-3.6, .1, -4.1, 1.2, 8, RUST, IRON)

    m.wall(radius, 1.6 if level < 4 else 2.3, (PLATE, mix(PLATE, RUST, .7), shade(METAL, .95)), sides=12, posts=STEEL if level > 2 else None)
    for e in (-1, 1):
        x, z = e * radius * .27, -radius * .97
        m.box(x, 0, z, .7 if level < 4 else 1.5, 3 if level < 4 else 3.8, .7 if level < 4 else 1.5, STEEL)
        m.box(x, 3 if level < 4 else 3.8, z, .7, .6, .7, (1, .42, .25, 0))


for people, make, part, houses in (("Tehlani", tehlani, "Cloth", TEHLANI), ("Kovant", kovant, "Roof", KOVANT)):
    for kind, build in houses.items():
        m = Base(f"World/{people}/Houses/{kind}", f"The houses of one building class on a base of the {people}.", most=130).begin(Model("", ""))
        house(m, kind, build)
        m.write()
    for level in range(1, 6):
        name, about = f"World/{people}/Base{level}", f"A base of the {people} whose hall is at level {level}"
        own = Model(name + part, about + ": the parts in its owner's color.", most=160)
        base = Base(name, about + ", without its houses.", seed=level, most=1000).begin(own)
        make(base, level)
        base.write()
        own.write()
