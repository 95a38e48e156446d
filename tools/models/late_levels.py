"""Additions for the last two levels of a building: the same house, grown rich. Each mesh also contains the house of the
earlier levels, so that it takes one draw call. In the rules, "PrefabId" names the model of a level."""
from shapes import *

BLUE, BRASS = (.33, .5, .55), (.9, .66, .3)


class Late(Model):
    def __init__(self, side, house, seed, w, d):
        super().__init__("Region/%s%sLate" % (side, house), "A building in its last two levels.", seed, most=760)
        self.base, self.w, self.d, self.warm = "Region/%s%s" % (side, house), w, d, side == "Tehlani"

    def write(self):
        self.shapes.insert(0, {"mesh": self.base})
        super().write()

    # --- Both sides
    def border(self, gap=1.5):
        """A border around the yard, open in front of the door: white stones and flowers, or brass and lamps."""
        n = round((self.w + self.d) * 1.25)
        for i in range(n):
            t = 2 * math.pi * (i + .5) / n
            e = max(abs(math.cos(t)), abs(math.sin(t))) ** .55
            x, z = self.w / 2 * math.cos(t) / e * .99, self.d / 2 * math.sin(t) / e * .99
            if z < 0 and abs(x) < gap:
                continue
            turn = -math.degrees(t) + 90
            if self.warm and i % 3 == 2:
                c = ((.95, .82, .35), (.93, .93, .88), (.86, .42, .42))[i // 3 % 3]
                self.turned(x, 0, z, [(0, .5, LEAF), (.3, .66, c), (.5, .2)], LEAF, sides=5)
            elif self.warm:
                self.box(x, 0, z, .72, .3, .36, shade((.84, .81, .73), (.93, 1.04)[i % 2]), top=.85, turn=turn)
            elif i % 4 == 2:
                self.box(x, 0, z, .34, .42, .34, IRON, turn=turn)
                self.box(x, .42, z, .26, .16, .26, LAMP, turn=turn)
            else:
                self.box(x, 0, z, .78, .2, .3, (BRASS, PLATE, PLATE)[i % 3], turn=turn)

    def banner(self, x, z, h=3.9, y=0, turn=-25):
        cloth, hem = (TEAL, GOLD) if self.warm else (BLUE, CREAM)
        with self.at(x, y, z, turn):
            self.bar((0, 0, 0), (0, h, 0), .15, BEAM if self.warm else STEEL, sides=5)
            self.turned(0, h, 0, [(0, .12), (.14, .34), (.5, 0)], GOLD, sides=6, low=True)
            self.bar((-.1, h - .25, -.05), (1.05, h - .25, -.05), .1, GOLD, sides=4)
            with self.cloth((0, h - .25, -.05), (1, h - .25, -.05)):
                for a, b, c, bend in ((.3, 1.5, cloth, 0), (1.5, 1.8, hem, .16), (1.8, 2.15, cloth, .2)):
                    self.sheet([(.1, h - a, -.07 - bend), (1, h - a, -.07 - bend), (1, h - b, -.2 - bend), (.1, h - b, -.2 - bend)], c)

    # --- The Tehlani
    def ridge(self, x1, x2, y, z):
        """Gold at both ends of a ridge, and a golden line between them."""
        for x in (x1, x2):
            self.turned(x, y, z, [(0, .3), (.2, .55), (.42, .25), (.6, .36), (1.15, 0)], GOLD, sides=6)
        self.box((x1 + x2) / 2, y, z, x2 - x1, .16, .2, GOLD)

    def dormer(self, x, y, z, color, k=1):
        """A dormer window in the roof whose ridge is at y and z."""
        with self.at(x, y - 1.7 * k, z - 1.6 * k, size=k):
            self.box(0, 0, .8, 1.15, 1.05, 1.7, PLASTER)
            self.box(0, .2, -.07, .78, .76, .1, BEAM)
            self.box(0, .28, -.12, .58, .6, .08, PANE)
            self.roof(0, 1.02, .85, 1.9, 1.25, .62, color, rows=2, over=.16, turn=90, odd=0)

    # --- The Kovant
    def hoops(self, x, y, z, d, h, at, color=BRASS):
        """Brass bands over a vault that `shapes.vault` has made."""
        for e in at:
            for i in range(6):
                a, b = (math.pi * (i + k) / 6 for k in (0, 1))
                self.bar((x + e, y + (h + .12) * math.sin(a) ** .85, z - (d / 2 + .12) * math.cos(a)),
                    (x + e, y + (h + .12) * math.sin(b) ** .85, z - (d / 2 + .12) * math.cos(b)), .26, color, caps=False)

    def turret(self, x, y, z, k=1):
        """A glass lookout under a flat brass roof."""
        with self.at(x, y, z, size=k):
            self.box(0, -.5, 0, 1.6, .8, 1.4, STEEL)
            self.box(0, .3, 0, 1.4, .6, 1.2, GLASS)
            for e in (-.72, 0, .72):
                self.box(e, .3, -.6, .12, .6, .12, IRON)
            self.box(0, .9, 0, 2, .16, 1.8, shade(BRASS, .75), low=True)
            self.box(0, 1.06, 0, 1.8, .26, 1.6, BRASS, top=.7)
            self.bar((.5, 1.2, .4), (.5, 2.5, .4), .1, METAL)
            self.turned(.5, 2.45, .4, [(0, .2), (.15, .34), (.36, 0)], (.95, .3, .18, 0), sides=5, low=True)

    def bulbs(self, a, b, n=5):
        """A string of lamps from one point to another."""
        points = [tuple(p + (q - p) * i / n - (1.2 * i / n * (1 - i / n) if axis == 1 else 0)
            for axis, (p, q) in enumerate(zip(a, b))) for i in range(n + 1)]
        for p, q in zip(points, points[1:]):
            self.bar(p, q, .06, IRON, sides=3, caps=False)
        for x, y, z in points[1:-1]:
            self.turned(x, y - .34, z, [(0, .1), (.14, .3), (.32, .12)], LAMP, sides=5, low=True)


def late(side, house, seed, w, d, *parts, border=True, gap=1.5):
    m = Late(side, house, seed, w, d)
    if border:
        m.border(gap)
    for name, *values in parts:
        getattr(m, name)(*values)
    m.write()

m = Late("Tehlani", "Commons", 50, 12, 12)
m.most = 1000
m.ridge(-5.2, 5.2, 8.2, 1)
for x in (-3.2, 3.2):
    m.dormer(x, 8, .9, BRICK, 1.25)
with m.at(1.9, 12.2, .8):  # a lookout in the tree
    m.turned(0, 0, 0, [(0, 2.6, WOOD), (.25, 2.6, PLASTER), (.27, 1.9), (1.5, 1.8)], PLASTER, sides=8, low=True)
    for t in (-45, 0, 45):
        with m.at(turn=t):
            m.box(0, .55, -.92, .5, .65, .1, PANE)
    m.cone(0, 1.45, 0, 2.9, 1.9, TEAL, sides=8, rows=2)
    m.turned(0, 3.2, 0, [(0, .25), (.2, .5), (.45, .2), (1, 0)], GOLD, sides=6)
for x, y, z, w in ((-4.1, 8.6, .6, 3.2), (6.9, 8.2, .8, 2.8)):  # the tree has grown, too
    m.crown(x, y, z, w, w * .72, (.84, .72, .3), 7)
for e in (-1, 1):
    m.banner(e * 5.2 - .4, -5.5, 4.6)
m.write()
late("Tehlani", "Yard", 51, 10, 7.8, ("turned", -2.9, 4.2, 1.2, [(0, .7), (.25, 1.1), (.5, .4), (.8, .6), (1.5, 0)], GOLD), ("banner", 4.1, 3.3),
    ("banner", .1, 3.4), ("banner", -4.9, -.6), border=False)
late("Tehlani", "Kiln", 52, 8, 7.8, ("banner", -3.4, 2.7), ("banner", 2.8, 2.7), ("turned", .2, 5.5, .7, [(0, 1.7), (.25, 1.8),
    (.4, 1.5)], GOLD))
late("Tehlani", "Rest", 53, 8, 6, ("turned", 0, 5.2, 1.75, [(0, 1.3), (.25, 1.7), (.5, .5), (.8, .7), (1.8, 0)], GOLD), ("banner", -3.9, .9),
    ("banner", 3.1, .9))
late("Tehlani", "Store", 54, 6.2, 6.2, ("turned", 0, 7.9, .5, [(0, .7), (.25, 1), (.5, .4), (.8, .6), (1.6, 0)], GOLD), ("dormer", 0, 7, .6, TEAL, .95),
    ("banner", 2.1, -2.7), ("banner", -3, 2.3))
late("Tehlani", "Lodge", 55, 6.2, 6.2, ("turned", 0, 5, -1.6, [(0, .8), (.25, 1.1), (.5, .4), (.8, .6), (1.7, 0)], GOLD),
    ("turned", 0, 4.9, 2.4, [(0, .7), (.25, 1), (.5, .4), (1.3, 0)], GOLD), ("banner", -3.1, -1.9), ("banner", 2.3, -1.9))
late("Tehlani", "Wood", 56, 6.2, 6.2, ("ridge", -2.9, 1.9, 3.75, 1.4), ("banner", 2, 2.5), ("banner", -3.2, -.4), gap=2)
late("Tehlani", "Food", 57, 6.2, 6.2, ("ridge", -.7, 2.5, 4.1, 1.4), ("dormer", .9, 4.2, 1.4, BRICK, .9), ("banner", -2.7, 2.2), gap=2)
late("Tehlani", "Totem", 58, 4, 4, ("turned", 0, 5.3, 0, [(0, .3), (.25, .8), (.5, .3), (1.3, 0)], GOLD), gap=.8)
late("Tehlani", "Gate", 59, 8, 4, ("banner", -4.1, -1.7, 4.4), ("banner", 3.3, -1.7, 4.4), border=False)

m = Late("Kovant", "Commons", 60, 12, 11.8)
m.most = 1000
m.border(2.6)
m.hoops(0, 2.4, 1.3, 6.9, 3.3, (-4.4, .6, 4.4))
m.turret(3, 5.9, .4, 1.35)
m.bulbs((-5, 3, -5), (-1.9, 6.6, -.7))
m.bulbs((5, 3, -5), (3, 6, -.6))
for e in (-1, 1):
    m.banner(e * 5.3 - .4, -4, 4.6)
m.write()
late("Kovant", "Yard", 61, 10, 7.8, ("hoops", -2.4, .9, 1.9, 3.1, 2.6, (-2.2, 2.2)), ("turret", -3, 3.7, 1.9, .9),
    ("bulbs", (.7, 4.4, .4), (-1.4, 3.4, 1.2)), ("banner", 4.2, 3.2), border=False)
late("Kovant", "Kiln", 62, 8, 7.8, ("banner", 3.2, 3.2), ("turned", -1.3, 4.1, 1.3, [(0, 2.9), (.25, 2.85), (.4, 2.4)], BRASS, 10),
    ("bulbs", (-3.3, 2.3, -3.4), (-1.3, 4.6, -.2)), ("turret", 2.35, 3.3, 1.4, .8))
late("Kovant", "Rest", 63, 8, 6, ("hoops", 0, .7, .7, 3.8, 2.9, (-3.2, 3.2)), ("turret", 0, 3.75, .7, 1))
late("Kovant", "Store", 64, 6.2, 6.2, ("banner", -2.9, 2.4, 6.4), ("bulbs", (-2.9, 4.9, -.9), (2.9, 4.9, -.9)),
    ("box", -.9, 3.36, 1.7, 3.4, 1.3, 1.6, BRASS), ("box", -.9, 3.3, 1.7, 3.5, .16, 1.7, IRON), ("box", -.9, 4.6, 1.7, 3.5, .14, 1.7, shade(BRASS, 1.08)))
late("Kovant", "Lodge", 65, 6.2, 6.2, ("hoops", -.7, 2.2, 1, 2.7, 2, (-1.9, 1.9)), ("turret", .3, 4.3, 1, .9),
    ("bulbs", (.5, 2, -2.6), (-2.6, 3, -.6)))
late("Kovant", "Wood", 66, 6.2, 6.2, ("banner", -3, -.6), ("banner", 2.3, 2.6, 5), ("bulbs", (.9, 2, -2.5), (-.9, 6.2, -.9), 6), gap=2)
late("Kovant", "Food", 67, 6.2, 6.2, ("hoops", -.6, .95, 1.05, 2.7, 1.9, (-2.2, 2.2)), ("turret", -.6, 3.05, 1.05, .85),
    ("bulbs", (-2.8, 2, -2.7), (-2.2, 2.5, -.2), 3), gap=2.2)
late("Kovant", "Totem", 68, 4, 4, ("turned", .15, 5.1, .1, [(0, 1.3), (.2, 1.5), (.4, 1), (.7, .3), (1.5, 0)], BRASS), gap=.8)
late("Kovant", "Gate", 69, 8, 4, ("turret", 2.95, 5.4, -.6, .8), ("bulbs", (-1.9, 5, -1.2), (1.9, 4.4, -1.2)),
    ("banner", -4.4, -1.7, 3.6), ("banner", 3.6, -1.7, 3.6), border=False)
