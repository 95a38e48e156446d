"""The bases on the map: small versions of the towns, with one more house or two at each level, on the same side of the
hall as in the town. Roofs keep their own colors. Flags, strips of cloth and a band around the wall have the owner's
color, in a separate mesh."""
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


def ground(m, radius, paved, color, houses):
    """Lawns, a paved square, and a path to the gate and to each house."""
    m.flat(0, 0, 2 * radius - .8, 2 * radius - .8, MOSS, .14, sides=12)
    for x, z in ((0, -radius - 1), *houses):
        far = math.hypot(x, z)
        with m.at(turn=math.degrees(math.atan2(-x, -z))):
            wide = 1.5 if x else 2.6
            m._add([([(-wide / 2, .17, -far), (-wide / 2, .17, 0), (wide / 2, .17, 0), (wide / 2, .17, -far)], EARTH)])
    m.flat(0, -.6, *paved, color, .2)


def tree(m, x, z, h=3.4):
    m.turned(x, 0, z, [(0, h * .34, DEEP), (h * .45, h * .7, LEAF), (h, 0)], LEAF, sides=5, turn=x * 50)


def garden(m, x, z, turn):
    with m.at(x, 0, z, turn):
        for i, c in enumerate(((.75, .62, .25), (.42, .57, .24), (.8, .68, .3), (.36, .52, .26))):
            m.box((i - 1.5) * .85, .1, 0, .72, .32, 2.9, c)


# --- The Tehlani
def tehlani(m, level):
    radius = (11.4, 12.5, 13.5, 14.6, 15.6)[level - 1]
    size = (1, 1.05, 1.1, 1.17, 1.25)[level - 1]
    ground(m, radius, (13 * size, 11.6 * size), PAVED, ((-radius + 4, .4), (-radius * .5 - .6, radius * .56),
        (radius - 4, 1.3), (radius * .54, -radius * .47))[:max(1, level)])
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

    def house(x, z, turn, w, d, h, roof, color, wall=PLASTER):
        with m.at(x, .1, z, turn, 1.28):
            m.box(0, 0, 0, w, h, d, wall)
            m.gable(0, h - .05, 0, w, d, roof, color, rows=2, wall=wall)
            m.box(-.2, 0, -d / 2 - .03, .8, 1.2, .08, LAMP[:3] + (.3,))
    house(-radius + 3.9, .4, 8, 3.4, 2.5, 1.3, 1.4, THATCH, PLANK)  # the wood rack
    m.crate(-radius + 3.4, .1, -2.4, 1.2, 20)
    if level == 1:
        garden(m, 7.9, -1.4, 12)
    if level >= 2:  # the infirmary
        house(-radius * .5 - .6, radius * .56, -6, 3.9, 2.7, 1.7, 1.6, TEAL)
        garden(m, -radius * .52, -radius * .55, 35)
    if level >= 3:  # the lodge, and the kiln
        house(radius - 3.7, 1.3, -5, 3.8, 2.7, 1.7, 1.6, shade(BRICK, 1.1))
        m.turned(-.9, .1, radius - 3.2, [(0, 3.3, (.68, .4, .27)), (1.3, 2.9, (.77, .48, .32)), (2.6, 1.2, BEAM), (3.5, 1)], BRICK, sides=7)
    if level >= 4:  # the hall of lore
        with m.at(radius * .55, .1, -radius * .46, 0, 1.25):
            m.turned(0, 0, 0, [(0, 3.5), (1.9, 3.5)], PLASTER, sides=8)
            m.turned(0, 1.8, 0, [(0, 4.5, shade(TEAL, .95)), (1.1, 3, shade(TEAL, 1.15)), (2.2, .7, GOLD), (2.9, 0)], TEAL, sides=8)
    if level >= 5:
        house(radius * .52, radius * .58, 14, 3.4, 2.5, 1.7, 1.5, THATCH)
        house(-radius * .33 - 2, -radius * .62, -16, 3.2, 2.4, 1.6, 1.5, shade(BRICK, 1.05))
    # trees where no house stands yet
    for x, z in ((radius * .62, radius * .5), (radius * .3, radius * .76), (radius * .74, radius * .26))[:4 - level if level < 3 else 1 if level < 5 else 0]:
        tree(m, x, z, 3.6 if x > z else 4.2)
    m.wall(radius, 1.5 if level < 4 else 2.2, (WOOD, shade(WOOD, .85)) if level < 4 else (STONE, shade(STONE, 1.08)), posts=BEAM if level > 2 else None)
    for e in (-1, 1):  # the gate
        x, z = e * radius * .27, -radius * .97
        m.box(x, 0, z, .6 if level < 4 else 1.5, 2.9 if level < 4 else 3.2, .6 if level < 4 else 1.5, BEAM if level < 4 else STONE)
        if level < 4:
            m.box(x, 2.9, z, .8, .7, .8, LAMP)
        else:
            m.turned(x, 3.1, z, [(0, 2.9), (1.7, 0)], BRICK, sides=4)


# --- The Kovant
def kovant(m, level):
    radius = (11.4, 12.5, 13.5, 14.6, 15.6)[level - 1]
    size = (1, 1.05, 1.1, 1.17, 1.25)[level - 1]
    ground(m, radius, (13.4 * size, 11.8 * size), (.6, .6, .59), ((-radius + 4, .4), (-radius * .5 - .6, radius * .56),
        (radius - 4, 1.3), (radius * .54, -radius * .47))[:max(1, level)])

    def barrel(x, z, w, d, h, roof, color, turn=0, wall=METAL, odd=None):
        """A half cylinder of plates on a low wall."""
        with m.at(x, .1, z, turn):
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

    with m.at(0, 0, .9, 0, size * 1.1):  # the hall: half a ship's hull with its bridge on top
        barrel(0, 0, 8.6, 6, 2.1, 2.8, PLATE, odd=(.62, .43, .3))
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

    def block(x, z, turn, w, d, h, roof, wall=METAL):
        """A house with a flat, slanted roof."""
        with m.at(x, .1, z, turn, 1.22):
            m.box(0, 0, 0, w, h, d, wall)
            m.box(0, h, 0, w + .5, .25, d + .6, roof, tilt=7)
            m.box(.2, 0, -d / 2 - .03, .9, 1.2, .08, LAMP[:3] + (.3,))
            m.box(-w * .3, h + .1, d * .2, .5, 1, .5, IRON)

    block(-radius + 3.8, .2, 8, 3.4, 2.6, 1.6, COPPER)  # the scrap yard
    m.crate(-radius + 3.4, .1, -2.6, 1.2, 20, PLATE, STEEL)
    if level == 1:
        m.crate(7.4, .1, -1.2, 1.7, 12, RUST, IRON)
        m.crate(8.6, .1, .8, 1.5, 40, (.85, .55, .25), IRON)
    if level >= 2:  # the infirmary
        barrel(-radius * .5 - .6, radius * .56, 4.8, 3.3, 1.4, 1.8, CREAM, -6)
        m.box(-radius * .5 - .6, 3.2, radius * .56, .6, .15, 1.8, RED)
        m.box(-radius * .5 - .6, 3.2, radius * .56, 1.8, .16, .6, RED)
    if level >= 3:  # the smithy, and the furnace
        block(radius - 3.8, 1.2, -5, 3.9, 2.8, 1.8, (.62, .61, .56))
        m.turned(-.7, .1, radius - 3.3, [(0, 3.6, COPPER), (1.2, 3, RUST), (3.2, 1.3, RED), (4.2, 1.2, IRON), (4.6, 1.2)], RUST, sides=7)
    if level >= 4:  # the works, with a sawtooth roof
        with m.at(radius * .55, .1, -radius * .46, -8, 1.2):
            m.box(0, 0, 0, 4.8, 1.7, 3, METAL)
            for x in (-1.6, 0, 1.6):
                m._add([([(x - .8, 1.7, -1.7), (x - .8, 1.7, 1.7), (x + .75, 3, 1.7), (x + .75, 3, -1.7)], shade(RUST, .95)),
                        ([(x + .75, 3, -1.7), (x + .75, 3, 1.7), (x + .8, 1.7, 1.7), (x + .8, 1.7, -1.7)], GLASS),
                        ([(x - .8, 1.7, -1.6), (x + .75, 3, -1.6), (x + .8, 1.7, -1.6)], METAL)])
    if level >= 5:
        block(radius * .52, radius * .58, 14, 3.5, 2.6, 1.8, RUST)
        block(-radius * .33 - 2, -radius * .62, -16, 3.2, 2.5, 1.7, COPPER)
    for x, z in ((radius * .62, radius * .5), (radius * .3, radius * .78))[:3 - level if level < 3 else 1 if level < 5 else 0]:
        tree(m, x, z, 4)
    m.wall(radius, 1.6 if level < 4 else 2.3, (PLATE, mix(PLATE, RUST, .7), shade(METAL, .95)), sides=12, posts=STEEL if level > 2 else None)
    for e in (-1, 1):
        x, z = e * radius * .27, -radius * .97
        m.box(x, 0, z, .7 if level < 4 else 1.5, 3 if level < 4 else 3.8, .7 if level < 4 else 1.5, STEEL)
        m.box(x, 3 if level < 4 else 3.8, z, .7, .6, .7, (1, .42, .25, 0))


for people, make, part in (("Tehlani", tehlani, "Cloth"), ("Kovant", kovant, "Roof")):
    for level in range(1, 6):
        name, about = f"World/{people}/Base{level}", f"A base of the {people} whose hall is at level {level}"
        own = Model(name + part, about + ": the parts in its owner's color.", most=160)
        base = Base(name, about + ".", seed=level, most=1000).begin(own)
        make(base, level)
        base.write()
        own.write()
