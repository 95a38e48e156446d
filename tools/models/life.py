"""The small places between the buildings of a town: homes, gardens, ponds, stalls. Each mesh is one place. A
GroundCover hides it where the player builds, and plots.py says where it stands."""
from shapes import *

SOIL, MUD, STRAW, CLAY = (.5, .37, .25), (.62, .5, .35), (.87, .71, .42), (.8, .47, .3)
WATER, REED, LIME = (.27, .6, .64), (.5, .6, .28), (.56, .7, .32)
FLOWERS = ((.95, .82, .35), (.93, .93, .88), (.86, .42, .42), (.62, .45, .7))
BLUE, AMBER = (.33, .5, .55), (.9, .58, .2)
OWN = (.8, .8, .8, 2.5)  # the shader gives each home a different color


class Place(Model):
    def __init__(self, name, about, seed, most=800):
        super().__init__("Region/Life/" + name, about, seed, most=most)

    # --- Both sides
    def fence(self, *points, color=WOOD, h=.75):
        """A fence from point to point, with two rails and a post every 2.2."""
        for (x, z), (u, v) in zip(points, points[1:]):
            n = max(1, round(math.hypot(u - x, v - z) / 2.2))
            for i in range(n + (points[-1] == (u, v))):
                a, b = x + (u - x) * i / n, z + (v - z) * i / n
                self.box(a, 0, b, .17, h + .12 * (i % 2), .17, shade(color, .8))
            for y in (h * .42, h * .8):
                self.bar((x, y, z), (u, y, v), .1, color, caps=False)

    def bed(self, x, z, w, d, plants, n=5, soil=SOIL, edge=None):
        """A row of earth with plants. plants: their color, height and width."""
        if edge:
            self.box(x, 0, z, w + .2, .26, d + .2, edge)
        self.box(x, .04, z, w, .26 if edge else .16, d, soil, top=(.97, .8))
        c, h, k = plants
        for i in range(n):
            self.turned(x - w / 2 + w * (i + .5) / n, .18 if not edge else .28, z, [(0, k * .95), (h, 0)],
                c, sides=5, turn=self.random.randrange(72))

    def blooms(self, x, z, k=1, n=3):
        for i in range(n):
            a, r = self.random.uniform(0, 6.28), self.random.uniform(.1, .45) * k
            self.turned(x + r * math.cos(a), 0, z + r * math.sin(a), [(0, .4 * k), (.42 * k, .12)],
                FLOWERS[self.random.randrange(4)], sides=4)

    def tree(self, x, z, h=3.4, w=2.4, color=LEAF, fruit=None):
        self.bar((x, 0, z), (x + .1, h * .45, z), .34, BEAM, end=.7, sides=5, caps=False)
        self.crown(x + .1, h * .33, z, w, h * .67, color)
        for i in range(5 if fruit else 0):
            a = -2.6 + i * .85
            self.turned(x + .1 + w * .46 * math.cos(a), h * (.52 + .12 * (i % 2)), z + w * .46 * math.sin(a), [(0, .34), (.3, 0)],
                fruit, sides=4)

    def light(self, x, z, post=BEAM, h=2):
        """A lamp on a post; plots.py adds its light on the ground."""
        self.bar((x, 0, z), (x, h, z), .15, post, caps=False)
        self.turned(x, h, z, [(0, .34, LAMP), (.36, .44, post), (.6, 0)], post, sides=4)

    def wash(self, x1, x2, z, colors, h=1.9, post=BEAM):
        self.bar((x1, 0, z), (x1, h + .1, z), .13, post)
        self.bar((x2, 0, z), (x2, h + .1, z), .13, post)
        self.bar((x1, h, z), (x2, h, z), .05, ROPE, sides=3, caps=False)
        w = (x2 - x1 - .3) / len(colors)
        for i, c in enumerate(colors):
            a, d = x1 + .2 + i * w, .55 + .35 * (i * 7 % 3) / 2
            with self.cloth((x1, h, z), (x2, h, z)):
                self.sheet([(a, h, z), (a + w * .82, h, z), (a + w * .8, h - d, z - .16), (a + .04, h - d * .92, z - .12)], c)

    def logs(self, x, z, w=1.7, rows=3, color=(.6, .42, .26)):
        for i in range(rows):
            for k in range(rows - i):
                y, at = .22 + i * .36, z + k * .42 + i * .21
                self.bar((x, y, at), (x + w, y, at), .4, shade(color, (1, .88, 1.1)[(i + k) % 3]), sides=5, caps=False)
                self.turned(x + w + .01, y, at, [(0, .3), (.02, .3)], PLANK, sides=5, roll=-90)

    def animal(self, x, z, turn, color, k=1, horns=True):
        """A goat that is only seen from far away."""
        with self.at(x, 0, z, turn, k):
            self.box(0, .42, 0, .44, .46, .9, color, top=.86, low=True)
            self.box(0, .72, -.56, .28, .34, .42, shade(color, 1.06), top=.8, low=True)
            for b in (-.32, .32):  # two legs look like one from far away
                self.box(0, 0, b, .36, .44, .11, shade(color, .7))
            for a in (-.14, .14):
                if horns:
                    self.bar((a * .6, 1.02, -.5), (a * 1.2, 1.3, -.3), .08, BEAM, end=0, sides=3)

    def pool(self, x, z, w, d, rim, n=9):
        """Water with stones around it."""
        ring = []
        for i in range(n + 3):
            t = -2 * math.pi * i / (n + 3)
            k = self.random.uniform(.9, 1.06)
            ring.append((x + w / 2 * k * math.cos(t), .07, z + d / 2 * k * math.sin(t)))
        self._add([([(x + (a - x) * 1.14, .05, z + (b - z) * 1.14) for a, _, b in ring], rim), (ring, WATER)])
        self._add([([(x + (a - x) * .62 + .1, .085, z + (b - z) * .6 + .15) for a, _, b in ring], shade(WATER, .82))])


# ---- Animals
m = Place("Duck", "A duck, or a hen.", 300, most=80)
m.turned(0, 0, 0, [(0, .3), (.16, .46), (.3, .2)], CREAM, sides=6, deep=1.4)
m.box(0, .22, -.22, .17, .28, .17, CREAM)
m.box(0, .34, -.36, .1, .07, .14, AMBER)
m.write()

m = Place("Kid", "A young goat.", 299, most=80)
m.animal(0, 0, 0, CREAM, .7, False)
m.write()


# ---- The Tehlani
def home(m, x, z, roof, w=3.5, d=3, turn=0, door=CLAY, chimney=True):
    with m.at(x, 0, z, turn):
        m.box(0, 0, 0, w + .3, .3, d + .3, STONE)
        m.box(0, .3, 0, w, 1.75, d, PLASTER)
        for a in (-1, 1):
            m.box(a * w / 2, .3, -d / 2, .2, 1.75, .2, BEAM)
        m.box(-.5, .3, -d / 2 - .05, .85, 1.4, .1, door)
        m.box(.85, .95, -d / 2 - .04, .75, .65, .1, PANE)
        m.box(.85, .72, -d / 2 - .16, .95, .22, .3, (.86, .42, .42))
        m.roof(0, 2, 0, w, d, 1.5, roof, rows=3, over=.42, odd=1)
        if chimney:
            m.box(-w * .3, 2.6, .4, .5, 1.4, .5, STONE)

m = Place("TehlaniHome", "A home with its garden.", 301)
m.yard(7.2, 6.4, MUD)
home(m, -1.2, 1, OWN)
m.bed(2.2, .9, .8, 2.6, ((.42, .63, .28), .5, .6), 1)
for i in range(3):
    m.bed(2.2, -.2 + i * 1.1, 1.6, .7, ((LEAF, .5, .5), (AMBER, .4, .5), (LIME, .6, .45))[i], 3)
m.fence((-3.3, -2.6), (-1.6, -2.9))
m.fence((-.3, -2.9), (3.2, -2.6), (3.4, 2.4))
m.blooms(-2.6, -1.6, 1.2, 4)
m.barrel(.9, 0, -1, .8)
m.write()

m = Place("TehlaniHut", "A round hut of reed, with its washing and wood.", 302)
m.yard(6.6, 6, MUD)
for i in range(5):
    with m.at(-1, 0, .9, 72 * i + 36):
        m.bar((0, 0, -1.25), (0, .7, -1.25), .24, BEAM)
m.turned(-1, .6, .9, [(0, 3.3, PLANK), (.2, 3.3, PLASTER), (1.9, 2.9)], PLASTER, sides=8, low=True)
m.cone(-1, 2.35, .9, 4.6, 2.7, OWN, sides=9, rows=3)
m.turned(-1, 4.9, .9, [(0, .4), (.3, .5), (.8, 0)], GOLD, sides=5)
m.box(-1, .8, -.62, .9, 1.4, .12, TEAL)
m.box(.1, 1.25, -.28, .5, .5, .12, PANE, turn=-38)
for i in range(3):
    m.box(-1, .1 + .22 * i, -1.6 + .3 * i, 1.1, .1, .34, WOOD)
m.wash(.9, 3.2, -1.9, (CREAM, (.86, .42, .42), TEAL, GOLD))
m.logs(1.2, .6)
m.blooms(-2.9, -1.5, 1.2, 3)
m.write()

m = Place("TehlaniOrchard", "Fruit trees, beehives, and a ladder for the harvest.", 303)
m.yard(7, 6, (.56, .64, .34))
m.tree(-2, 1.5, 3.6, 2.7, (.42, .62, .28), (.88, .3, .2))
m.tree(1.5, 1.9, 3.9, 2.9, (.36, .58, .28), GOLD)
m.tree(-.2, -1.5, 3.1, 2.4, (.46, .64, .3), (.88, .3, .2))
for x in (-.22, .22):
    m.bar((2.6 + x, 0, .3), (1.9 + x, 2.6, 1), .08, PLANK)
for i in range(4):
    m.bar((2.3 - i * .14, .5 + i * .5, .45 + i * .13), (2.75 - i * .14, .5 + i * .5, .45 + i * .13), .07, PLANK, caps=False)
m.turned(1.4, 0, -1.4, [(0, .6), (.4, .85, (.88, .3, .2)), (.6, .5)], PLANK, sides=7)
for i in range(2):
    m.box(-2.9 + i, 0, -1.9, .6, .3, .6, BEAM)
    m.turned(-2.9 + i, .3, -1.9, [(0, .66, STRAW), (.25, .72), (.55, .55), (.78, .2)], STRAW, sides=7)
m.write()

m = Place("TehlaniPond", "A pond with reed, and a bench.", 304)
m.yard(7, 6.2, (.54, .64, .36))
m.pool(.2, .2, 5.2, 4, (.74, .66, .48))
for x, z in ((-2.4, 1.4), (-2, 1.8), (2.3, 1.5), (2.7, .8), (-2.7, .8)):
    for k in range(3):
        m.bar((x + k * .14, 0, z), (x + k * .2 - .1, 1.1 + .3 * k, z + .1), .1, REED, end=.3, sides=3)
    m.turned(x + .1, 1.3, z + .08, [(0, .1), (.1, .2), (.5, .2), (.6, 0)], BEAM, sides=4)
for x, z in ((.9, 1.1), (-1.1, .9)):
    m.turned(x, .09, z, [(0, .7), (.04, .7)], LIME, sides=6)
    m.turned(x + .1, .13, z, [(0, .2), (.2, .34), (.26, 0)], (.93, .66, .72), sides=5)
m.box(0, .42, -2.4, 2, .12, .5, PLANK, low=True)
for x in (-.8, .8):
    m.box(x, 0, -2.4, .2, .42, .44, BEAM)
m.rock(2.6, 0, -1.3, .8, .5)
m.write()

m = Place("TehlaniMarket", "Two stalls and a well.", 305)
m.yard(7.6, 6, EARTH)
def stall(m, x, z, cloth, goods, turn=0, post=BEAM, top=PLANK):
    with m.at(x, 0, z, turn):
        m.box(0, 0, 0, 2.3, .8, .9, shade(top, .85))
        m.box(0, .8, 0, 2.5, .1, 1.1, top)
        for a in (-1.15, 1.15):
            m.bar((a, 0, .65), (a, 2.6, .65), .13, post)
            m.bar((a, 0, -.6), (a, 2.05, -.6), .13, post)
        for i in range(5):
            a = -1.35 + i * .54
            c = cloth if i % 2 == 0 else CREAM
            m.sheet([(a, 2.7, .85), (a + .54, 2.7, .85), (a + .54, 2.05, -1), (a, 2.05, -1)][::-1], c)
            m.sheet([(a, 2.05, -1), (a + .54, 2.05, -1), (a + .27, 1.75, -1.04)][::-1], c)
        for i, c in enumerate(goods):
            m.turned(-.8 + i * .55, .9, -.15, [(0, .42), (.2, .48), (.34, .15)], c, sides=6)
stall(m, -1.9, 1.2, (.82, .3, .2), ((.88, .3, .2), LIME, GOLD, CREAM), 12)
stall(m, 1.7, 1.4, TEAL, (AMBER, (.62, .45, .7), LEAF, (.88, .3, .2)), -14)
m.turned(.1, 0, -1.5, [(0, 1.7, STONE), (.75, 1.6, shade(STONE, 1.15)), (.9, 1.7), (.92, 1.2, WATER), (.7, .9)], STONE, sides=8)
for x in (-.75, .95):
    m.bar((x, .5, -1.5), (x, 2.1, -1.5), .15, BEAM)
m.roof(.1, 2.05, -1.5, 1.8, 1.3, .65, CLAY, rows=1, over=.2, odd=0)
m.crate(-3, 0, -.6, .8, 15)
m.sack(-2.2, 0, -.9, .9)
m.barrel(3, 0, -.4, .85)
m.write()

m = Place("TehlaniPen", "A pen with goats and hay.", 306)
m.yard(6.6, 5.6, (.63, .58, .36))
m.fence((-2.9, -2.3), (2.9, -2.3), (2.9, 2.3), (-2.9, 2.3), (-2.9, -2.3))
for x, z, t, c in ((-1, -.7, 50, CREAM), (.5, .2, 160, (.62, .46, .32)), (1.7, -1, 250, CREAM)):
    m.animal(x, z, t, c, 1.15)
m.turned(-1.6, 0, 1.1, [(0, 1.7, STRAW), (.9, 1.5, shade(STRAW, 1.08)), (1.7, .4)], STRAW, sides=7, wild=.05)
m.box(1.3, .1, 1.5, 1.8, .3, .6, WOOD)
m.box(1.3, .4, 1.5, 1.6, .03, .44, STRAW)
m.light(-2.9, -2.3)
m.write()

m = Place("TehlaniTree", "An old tree with lanterns, and a bench around it.", 307)
m.yard(5, 5, EARTH)
m.turned(0, 0, 0, [(0, 1.5), (.5, .95), (2.4, .7), (3.4, .9)], BEAM, sides=7, wild=.05)
m.bar((0, 2.2, 0), (1.4, 3.6, -.3), .4, BEAM, end=.5, caps=False)
m.bar((0, 2, 0), (-1.3, 3.5, .3), .4, BEAM, end=.5, caps=False)
m.crown(0, 3.3, .3, 4.3, 3, LEAF, 8)
m.crown(1.7, 2.8, -.2, 2.7, 2, (.42, .62, .3))
m.crown(-1.6, 2.7, .1, 2.5, 1.9, (.33, .54, .27))
for i in range(6):
    with m.at(0, 0, 0, 60 * i + 30):
        m.box(0, .45, -1.35, 1.45, .1, .5, PLANK, low=True)
        m.box(.6, 0, -1.3, .14, .45, .34, BEAM)
for x, z in ((1.5, -1.2), (-1.4, -1), (.1, -1.9)):
    m.bar((x, 2.3, z), (x, 3.3, z * .7), .04, ROPE, sides=3, caps=False)
    m.lantern(x, 1.7, z, .9, CLAY)
m.write()

m = Place("TehlaniNook", "Wood, a cart and pumpkins: for small gaps.", 308)
m.yard(4.2, 3.6, MUD)
m.logs(-1.8, .1, 1.6, 3)
with m.at(.9, 0, -.2, 24):
    m.box(0, .55, 0, 1.2, .12, 1.8, PLANK, low=True)
    for a in (-1, 1):
        m.box(a * .6, .6, 0, .1, .4, 1.8, WOOD)
        m.turned(a * .72, .5, .2, [(0, 1), (.1, 1)], BEAM, sides=8, roll=-90 * a, low=True)
        m.bar((a * .4, .6, -.8), (a * .36, .25, -2), .1, WOOD)
    for x, z, k in ((-.2, .4, 1), (.25, -.1, .9), (-.15, -.5, .8)):
        m.turned(x, .66, z, [(0, .4 * k), (.22 * k, .7 * k), (.45 * k, .3 * k), (.6 * k, .1, LEAF)], AMBER, sides=7)
m.blooms(-1.3, -1.1, 1, 3)
m.write()

m = Place("TehlaniBeds", "Vegetables in rows, with a scarecrow.", 309)
m.yard(5.6, 4.6, MUD)
for i, p in enumerate(((LIME, .55, .62), (AMBER, .42, .6), (LEAF, .7, .5), ((.62, .45, .7), .45, .55))):
    m.bed(0, -1.4 + i * .95, 4.4, .62, p, 5)
m.bar((.3, 0, .1), (.3, 2.3, .1), .13, BEAM)
m.bar((-.6, 1.6, .1), (1.2, 1.6, .1), .11, BEAM)
m.box(.3, .95, .1, .7, .8, .3, (.82, .3, .2), top=.8, low=True)
m.turned(.3, 1.8, .1, [(0, .34, STRAW), (.3, .4, BEAM), (.36, .95), (.42, .4), (.7, .1)], STRAW, sides=6)
m.light(-2.5, -1.9)
m.write()


# ---- The Kovant
GRAVEL = (.62, .57, .48)
PICKET = (.62, .64, .62)

def cabin(m, x, z, color, turn=0, w=3.6):
    """A container that somebody lives in."""
    with m.at(x, 0, z, turn):
        m.box(0, 0, 0, w + .2, .3, 2.5, STEEL)
        m.box(0, .3, 0, w, 1.95, 2.3, color)
        for i in range(round(w / .6)):
            m.box(-w / 2 + .3 + i * .6, .42, -1.17, .24, 1.7, .07, shade(color, 1.12))
        m.box(-.7, .3, -1.23, .85, 1.55, .1, CREAM)
        m.box(.75, 1, -1.23, 1.1, .7, .1, GLASS)
        m.box(0, 2.2, 0, w + .3, .2, 2.7, shade(color, .75), low=True)

m = Place("KovantHome", "A container with a second one on top, stairs and a vegetable bed.", 321)
m.yard(7.2, 6.2, GRAVEL)
cabin(m, -1.1, 1.2, OWN)
m.vault(-1.6, 2.35, 1.3, 2.4, 2, 1.3, BLUE, rows=4, odd=0, over=.12)
m.box(.35, 2.4, .6, 1, .1, .1, METAL)
m.turned(.4, 2.3, 1.5, [(0, .4, IRON), (1.2, .36, RED), (1.5, .5)], IRON, sides=6)
m.box(-.7, 2, -.4, 2.6, .1, 1.3, RED, tilt=8, low=True)
for i in range(2):
    m.bed(2.2, .2 + i * 1.3, 1.7, .7, ((LEAF, .5, .5), (LIME, .55, .5))[i], 3, edge=RUST)
m.fence((-3.2, -2.5), (-1.8, -2.7), color=PICKET)
m.fence((-.2, -2.7), (3.2, -2.5), (3.3, 2.3), color=PICKET)
m.barrel(1.3, 0, -.4, .85, BLUE, IRON)
m.write()

m = Place("KovantHut", "A tank that has become a house, with its washing.", 322)
m.yard(6.6, 5.8, GRAVEL)
for a in (-1.1, 1.1):
    m.box(-.9 + a, 0, 1, .4, .6, 2.2, STEEL)
m.vault(-.9, .5, 1, 3.5, 2.7, 2.5, (.8, .81, .78), rows=5, odd=2, over=.1, wall=METAL)
m.box(-.9, .4, -.45, 1, 1.6, .5, RUST)
m.box(-.9, 2, -.6, 1.5, .1, 1, OWN, tilt=8, low=True)
m.bar((.1, 2.8, 1.2), (.1, 4.7, 1.2), .1, METAL)
m.dish(.1, 4.3, 1.2, .9)
m.wash(1, 3.2, -1.8, (AMBER, CREAM, BLUE, CREAM), post=STEEL)
m.crate(1.9, 0, .7, 1.1, 14, RUST, IRON)
m.crate(2.7, 0, 1.5, .9, 40, PLATE, STEEL)
m.barrel(-2.9, 0, -1.2, .9, RUST, IRON)
m.write()

m = Place("KovantOrchard", "Young trees in sawn barrels, under a glass roof.", 323)
m.yard(7, 5.8, GRAVEL)
for x, z, c in ((-2.3, -1.1, RUST), (0, -1.4, BLUE), (2.3, -1.1, RUST), (-1.4, 1.4, BLUE), (1.4, 1.4, AMBER)):
    m.turned(x, 0, z, [(0, 1.25, c), (.3, 1.4, IRON), (.42, 1.4, c), (.75, 1.35, SOIL), (.7, 1.1)], c, sides=7)
    m.bar((x, .6, z), (x, 1.5, z), .18, BEAM, caps=False)
    m.crown(x, 1.1, z, 1.75, 1.9, (LEAF, (.42, .62, .3))[x > 0])
    for i in range(3):
        a = -2.4 + i * .9
        m.turned(x + .8 * math.cos(a), 1.8 + .25 * (i % 2), z + .8 * math.sin(a), [(0, .1), (.13, .28), (.26, 0)], AMBER, sides=4)
m.box(0, .4, .1, 2.2, .1, .5, PLATE, low=True)
for x in (-.9, .9):
    m.box(x, 0, .1, .2, .4, .44, IRON)
m.write()

m = Place("KovantPond", "A basin with clear water, and a pump.", 324)
m.yard(7, 5.8, GRAVEL)
m.turned(0, 0, .3, [(0, 5.2, STEEL), (.42, 5, PLATE), (.5, 5.1), (.52, 4.5, WATER), (.36, 4.3)], STEEL, sides=10, deep=.8)
m.turned(.9, .37, -.3, [(0, .8), (.04, .8)], LIME, sides=6)
m.pipe([(2.9, 0, 1.2), (2.9, 1.9, 1.2), (1.6, 1.9, .9), (1.6, 1.5, .9)], .26, COPPER, sides=5)
m.turned(2.9, .8, 1.2, [(0, .5), (.1, .8), (.2, .5)], RED, sides=7)
m.box(-.4, .42, -2.4, 2, .1, .5, PLANK, low=True)
for x in (-1.2, .4):
    m.box(x, 0, -2.4, .2, .42, .44, IRON)
m.blooms(2.2, -2, 1.1, 4)
m.barrel(-2.9, 0, -1.3, .8, BLUE, IRON)
m.write()

m = Place("KovantMarket", "Two stalls of pipes and sailcloth, and a pot for all.", 325)
m.yard(7.6, 6, GRAVEL)
stall(m, -1.9, 1.2, AMBER, (COPPER, METAL, RED, BLUE), 10, STEEL, PLATE)
stall(m, 1.7, 1.4, BLUE, (LIME, AMBER, LEAF, CREAM), -12, STEEL, PLATE)
for i in range(3):
    with m.at(.1, 0, -1.5, 120 * i):
        m.bar((0, 0, -.9), (0, 1.7, 0), .1, IRON)
m.turned(.1, .55, -1.5, [(0, .7), (.3, 1), (.6, .85, (.8, .45, .2)), (.58, .6)], IRON, sides=8, low=True)
m.turned(.1, 0, -1.5, [(0, .8), (.2, .6, (1, .55, .2, .05)), (.5, 0)], IRON, sides=6)
for x, z in ((-1.2, -1.9), (1.5, -1.8), (.2, -2.7)):
    m.turned(x, 0, z, [(0, .5), (.45, .5)], WOOD, sides=6)
m.crate(-3, 0, -.6, .85, 15, RUST, IRON)
m.barrel(3, 0, -.4, .85, BLUE, IRON)
m.write()

m = Place("KovantPen", "A pen of netting for hens, whose house is a lifebelt and a crate.", 326)
m.yard(6.6, 5.4, (.66, .6, .42))
m.fence((-2.9, -2.2), (2.9, -2.2), (2.9, 2.2), (-2.9, 2.2), (-2.9, -2.2), color=PICKET, h=.85)
with m.at(-1.7, 0, 1):
    for a in (-.6, .6):
        m.box(a, 0, 0, .14, .5, 1.1, IRON)
    m.box(0, .45, 0, 1.8, 1, 1.4, AMBER)
    m.turned(0, .95, -.7, [(0, .75), (.1, .7)], CREAM, sides=8, tilt=-90, low=True)
    m.turned(0, .95, -.76, [(0, .45), (.08, .4)], IRON, sides=8, tilt=-90, low=True)
    m.roof(0, 1.45, 0, 1.9, 1.5, .5, RUST, rows=1, over=.2, odd=0, wall=AMBER, end=IRON)
m.light(-2.9, -2.2, STEEL)
m.write()

m = Place("KovantTree", "A wind wheel on a mast, cords with lamps, and benches below.", 327)
m.yard(5, 5, GRAVEL)
for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1)):
    m.bar((a * .9, 0, b * .9), (a * .2, 5.2, b * .2), .15, STEEL)
for y, k in ((1.7, .67), (3.4, .45)):
    for a, b, c, d in ((-1, -1, 1, -1), (1, -1, 1, 1), (1, 1, -1, 1), (-1, 1, -1, -1)):
        m.bar((a * k, y, b * k), (c * k, y, d * k), .09, RUST, caps=False)
m.bar((0, 5.4, -.6), (0, 5.4, 1.3), .14, STEEL)
m.sheet([(0, 5.2, 1), (0, 6, 1.9), (0, 5, 1.9)], RED)
for x in (-2, 2):
    m.bar((x, 0, -1.8), (x, 2.3, -1.8), .13, STEEL)
    m.bar((x, 2.25, -1.8), (x * .18, 3.9, -.2), .05, IRON, sides=3, caps=False)
    for t in (.12, .5, .8):
        m.turned(x * (1 - .82 * t), 1.98 + 1.65 * t, -1.8 + 1.6 * t, [(0, .1), (.14, .3), (.3, .1)], LAMP, sides=5)
m.box(0, .42, -1.9, 2.2, .1, .5, PLANK, low=True)
for x in (-.9, .9):
    m.box(x, 0, -1.9, .2, .42, .4, IRON)
m.write()

m = Place("KovantWheel", "The turning wheel of a wind mast.", 330)
for i in range(8):
    with m.at(roll=45 * i):
        m.sheet([(-.1, .25, 0), (-.34, 1.6, .14), (.34, 1.6, -.14), (.1, .25, 0)], (CREAM, AMBER)[i % 2])
m.turned(0, 0, 0, [(0, .5), (.3, .3)], RED, sides=7, tilt=-90, low=True)
m.write()

m = Place("KovantNook", "Sorted scrap: rims, pipes and a cart.", 328)
m.yard(4.2, 3.6, GRAVEL)
for i in range(3):
    for k in range(3 - i):
        m.bar((-1.9, .2 + i * .34, .3 + k * .4 + i * .2), (-.1, .2 + i * .34, .3 + k * .4 + i * .2), .38, (COPPER, METAL, RUST)[(i + k) % 3], sides=6)
for i in range(3):
    m.turned(-1.3, i * .27, -1, [(0, .9), (.08, 1.05), (.2, 1.05), (.27, .9)], (IRON, (.34, .36, .4))[i % 2], sides=8)
with m.at(1, 0, .1, -20):
    m.box(0, .35, 0, 1.3, .6, 1.7, AMBER, top=1.15)
    for a in (-1, 1):
        m.turned(a * .7, .42, .1, [(0, .85), (.12, .85)], IRON, sides=8, roll=-90 * a, low=True)
        m.bar((a * .45, .8, -.8), (a * .4, .5, -1.8), .1, STEEL)
    m.turned(0, .9, 0, [(0, 1.1), (.3, .7), (.45, .2)], RUST, sides=6, wild=.12)
m.write()

m = Place("KovantBeds", "Vegetables in halved barrels, in rows below a sprinkler.", 329)
m.yard(5.6, 4.6, GRAVEL)
for i, p in enumerate(((LIME, .55, .62), (AMBER, .42, .6), (LEAF, .7, .5))):
    m.bed(0, -1.3 + i * 1.2, 4.4, .7, p, 5, edge=(RUST, BLUE, RUST)[i])
m.pipe([(-2.5, 0, 1.9), (-2.5, 1.7, 1.9), (2.5, 1.7, 1.9), (2.5, 0, 1.9)], .16, COPPER, sides=4)
for x in (-1.5, 0, 1.5):
    m.turned(x, 1.4, 1.9, [(0, .34), (.25, .12)], METAL, sides=5, low=True)
m.light(-2.5, -1.9, STEEL)
m.write()


# ---- The shore. TehlaniAround and KovantAround contain these places.
def rowboat(m, x, y, z, turn=0, color=BRICK, roll=0, k=1):
    with m.at(x, y, z, turn, k, roll=roll):
        m.hull(0, -.25, 0, 1.7, 4.6, [(0, .45, .7, BEAM), (.25, .8, .88, color), (.5, .95, .97, CREAM), (.62, 1, 1, PLANK),
            (.7, .86, .92, shade(WOOD, .85)), (.28, .7, .8)], WOOD, rise=.22)
        for b in (-.8, .8):
            m.box(0, .28, b, 1.3, .08, .34, PLANK)

def pier(m, length, wide=2.2, post=BEAM, plank=PLANK, end=None):
    """A pier from the shore, at its origin, to the south."""
    n = round(length / .95)
    for i in range(n):
        m.box(0, .75, -.5 - i * .95, wide + .16 * (i % 2), .14, .84, shade(plank, (.92, 1, 1.06)[i % 3]), low=True)
    for i in range(0, n + 1, 3):
        for e in (-1, 1):
            m.bar((e * wide * .52, -2.4, -.3 - i * .95), (e * wide * .52, 1.4, -.3 - i * .95), .26, post, caps=False)
            m.box(e * wide * .52, 1.4, -.3 - i * .95, .32, .1, .32, end or post)

m = Place("TehlaniPier", "A fisher's hut on stilts at the end of a pier, with boats.", 311, 1100)
pier(m, 10)
m.box(0, .7, -11.4, 5.4, .2, 4.4, PLANK, low=True)
for a in (-2.4, 2.4):
    for b in (-13.2, -9.6):
        m.bar((a, -2.4, b), (a, .8, b), .3, BEAM, caps=False)
m.box(.7, .9, -11, 2.9, 1.8, 2.5, PLASTER)
m.box(.3, .9, -12.3, .8, 1.4, .1, TEAL)
m.box(1.4, 1.5, -12.3, .6, .6, .1, PANE)
m.roof(.7, 2.7, -11, 3, 2.6, 1.5, TEAL, rows=3, over=.4, odd=1)
m.bar((-1.9, .8, -12.8), (-1.9, 3, -12.8), .13, BEAM)
m.lantern(-1.9, 2.9, -12.8, 1)
m.bar((-2.2, .8, -9.8), (-2.2, 2.5, -9.8), .12, BEAM)  # fish on a line
m.bar((-2.2, 2.4, -12.6), (-2.2, 2.4, -9.8), .05, ROPE, sides=3, caps=False)
for i in range(5):
    m.turned(-2.2, 1.6, -10.2 - i * .5, [(0, .24), (.3, .34), (.65, .06)], (.66, .76, .8), sides=5, deep=.5, low=True)
rowboat(m, 2.3, -.72, -5, 8)
rowboat(m, -2.2, -.72, -6.8, -12, TEAL)
m.barrel(-1, .9, -10, .8)
m.write()

m = Place("TehlaniBeach", "Boats on the sand, nets hung up to dry, and a fire.", 312, 1100)
rowboat(m, -2.6, .3, 0, 24, TEAL, roll=12)
with m.at(2.2, .95, .8, -30, roll=180):
    m.hull(0, -.25, 0, 1.7, 4.6, [(0, .45, .7, BRICK), (.25, .8, .88, BRICK), (.6, 1, 1, CREAM)], BRICK, rise=.22)
for a, b in ((1.3, -.4), (3, 2)):
    m.box(a, -.4, b, 1.2, .8, .2, BEAM, turn=-30)
for x in (-5.6, -3.7, -1.8):
    m.bar((x, -.5, 3), (x, 2.4, 3), .16, BEAM)
m.bar((-5.8, 2.3, 3), (-1.6, 2.3, 3), .12, WOOD)
for i in range(4):
    x = -5.5 + i * .95
    m.sheet([(x, 2.3, 3), (x + .9, 2.3, 3), (x + .8, .9 + .2 * (i % 2), 2.5), (x + .1, .7, 2.6)], ((.45, .6, .58), (.6, .66, .5))[i % 2])
for x, z in ((.1, -2), (1, -2.6), (.9, -1.5)):
    m.turned(x, -.2, z, [(0, .5), (.5, .75), (.52, .4)], PLANK, sides=6)
m.turned(5, -.2, -1.2, [(0, 1.3, STONE), (.3, 1), (.32, .6, (1, .6, .2, 0)), (.9, 0)], STONE, sides=7)
for t in (20, 140, 250):
    a = math.radians(t)
    m.bar((5 + 1.6 * math.cos(a) - .6 * math.sin(a), 0, -1.2 + 1.6 * math.sin(a) + .6 * math.cos(a)),
        (5 + 1.6 * math.cos(a) + .6 * math.sin(a), 0, -1.2 + 1.6 * math.sin(a) - .6 * math.cos(a)), .4, WOOD, sides=5)
m.write()

m = Place("KovantPier", "A pier of gratings with a crane, a shed and boats.", 331, 1100)
pier(m, 10, post=IRON, plank=PLATE, end=AMBER)
m.box(0, .7, -11.4, 5.4, .2, 4.4, STEEL, low=True)
for a in (-2.4, 2.4):
    for b in (-13.2, -9.6):
        m.bar((a, -2.4, b), (a, .8, b), .34, IRON, caps=False)
m.vault(1, .9, -11, 2.6, 2.6, 2.1, BLUE, rows=5, odd=1, over=.12, turn=90)
m.box(1, .9, -12.4, .9, 1.4, .12, RUST)
m.box(1, 2.4, -12.4, .5, .3, .16, LAMP)
m.bar((-1.7, .8, -11), (-1.7, 4.6, -11), .34, RUST)  # the crane
m.bar((-1.7, 4.5, -11), (-4.6, 5.4, -12.4), .26, AMBER)
m.bar((-4.5, 5.3, -12.3), (-4.5, 2, -12.3), .05, IRON, sides=3, caps=False)
m.crate(-4.5, 1, -12.3, 1.1, 20, RUST, IRON)
rowboat(m, 2.4, -.72, -5, 8, AMBER)
rowboat(m, -2.2, -.72, -6.8, -12, BLUE)
m.barrel(-.8, .9, -12.6, .8, RUST, IRON)
m.write()

m = Place("KovantBeach", "A wreck that is being taken apart, plate by plate, with buoys and a fire in a barrel.", 332, 1100)
with m.at(-2.4, -1, .8, 62, 1, tilt=-7, roll=17):  # half a hull
    m.hull(0, 0, 0, 4.4, 11, [(0, .35, .72, IRON), (.9, .8, .88, RUST), (1.9, .97, .96, shade(RUST, 1.15)), (2.6, 1, 1, (.33, .5, .55)), (3, 1.02, 1.01, METAL),
        (3.05, .9, .94, IRON), (2.1, .86, .9)], RUST, rise=.6)
    m.box(0, 1.4, 2.4, 2.7, 2.9, 2.6, CREAM, top=.94)
    m.box(0, 3.2, 1.1, 2.2, .6, .12, GLASS)
    m.turned(0, 4.2, 2.8, [(0, 1), (1.6, .9, RED), (2, .9, IRON), (2.3, 1)], RUST, sides=7)
    for z in (-3.4, -2.4, -1.4, -.4):  # ribs whose plates are already gone
        m.bar((2.2, 1.2, z), (2.3, 3.4, z), .2, IRON)
for i in range(3):
    m.box(4 + i * .12, -.2 + i * .16, 1.5, 2.2, .14, 1.5, (RUST, PLATE, METAL)[i], turn=12 * i)
for x, z, c in ((4.6, -1.8, RED), (5.5, -1.2, AMBER), (5.2, -2.6, CREAM)):
    m.turned(x, -.2, z, [(0, .5), (.35, 1, c), (.6, 1, CREAM), (.8, .9, c), (1.2, .2)], c, sides=7)
m.turned(2.8, -.3, -2.4, [(0, .8), (.9, .8, (1, .6, .2, 0)), (1.3, 0)], RUST, sides=7)
m.write()
