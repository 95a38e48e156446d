"""Commanders of both sides, standing for cinematics, and in the saddle for the map. portraits.py and key_art draw
their pictures from these models."""
from shapes import *

ORANGE, PLUM, OCHRE, NAVY, SILVER = (.9, .5, .18), (.5, .27, .4), (.86, .62, .24), (.2, .28, .42), (.82, .87, .9)
BLACK, GINGER, MOSS, SEA = (.17, .14, .16), (.78, .38, .14), (.44, .58, .3), (.24, .45, .62)
SHELL = (.48, .74, .82)


def arm(m, sleeve, cuff, skin):
    """An arm, from the shoulder down. Both arms are the same."""
    m.bar((0, 0, 0), (0, -.26, .02), .17, sleeve)
    m.bar((0, -.26, .02), (0, -.44, -.04), .16, sleeve, end=.95)
    m.bar((0, -.42, -.035), (0, -.49, -.055), .175, cuff)
    m.bar((0, -.48, -.05), (0, -.61, -.08), .13, skin)


def lens(m, x, y, z, width, rim, glass, tilt=-90):
    m.turned(x, y, z, [(0, width, rim), (.03, width, glass), (.035, width * .72)], rim, sides=8, tilt=tilt, low=True)


def commander(name, about, seed, coat, skin, sleeve=None, cuff=CREAM, **rest):
    """A commander without hat and arms. The other arguments are those of `person`."""
    m = Model("Commanders/" + name, about, seed, most=700)
    m.person(coat, skin, sleeve=sleeve, hands=(None, None), **rest)
    m.arm = (sleeve or coat, cuff, skin)
    return m


# --- The Tehlani
def sahri():
    m = commander("Sahri", "Sahri, who knows each sandbank: a pointed straw hat, a braid, a paddle on the back.", 1, TEAL, DARK,
                  cuff=GOLD, belt=GOLD, hem=.3, brow=HAIR)
    m.turned(0, 1.04, 0, [(0, .56, shade(BRICK, .9)), (.06, .56, BRICK), (.16, .3)], BRICK, deep=.85, low=True)
    m.turned(0, 1.47, 0, [(0, 1.12, shade(THATCH, .8)), (.03, 1.12, (.93, .78, .44)), (.2, .54, (.97, .83, .5)), (.4, 0)], THATCH, sides=10, low=True)
    m.bar((.17, 1.4, .06), (.29, 1.02, -.12), .12, HAIR)
    m.bar((.29, 1.02, -.12), (.28, .74, -.24), .11, HAIR, end=.7)
    m.turned(.28, .68, -.24, [(0, .06), (.05, .13), (.1, .1)], BRICK, sides=5)
    m.bar((-.2, .5, .3), (.5, 1.9, .26), .06, WOOD)
    m.box(.5, 1.84, .26, .24, .52, .05, PLANK, top=.75, roll=-27)
    m.box(.67, 2.17, .26, .19, .12, .055, BRICK, top=.9, roll=-27)
    return m


def ombo():
    m = commander("Ombo", "Ombo, who talks to the marsh: a hat of leaves, a grey beard, and a frog on the shoulder.", 2, MOSS, DARK,
                  cuff=THATCH, belt=ROPE, hem=.5, wide=1.14, hair=GREY, brow=GREY)
    m.turned(0, 1.05, 0, [(0, .64, shade(LEAF, .75)), (.08, .62, LEAF), (.17, .3)], LEAF, deep=.85, low=True)
    m.turned(0, 1.44, 0, [(0, .86, DEEP), (.05, .84, LEAF), (.2, .58, shade(LEAF, 1.15)), (.34, .2)], LEAF, sides=9, wild=.06, low=True)
    m.bar((0, 1.76, 0), (.07, 1.96, .02), .07, DEEP, end=.5)
    m.sheet([(.06, 1.92, .02), (.2, 2.06, 0), (.36, 2.0, 0), (.22, 1.9, 0)], shade(LEAF, 1.2))
    m.turned(0, .86, -.15, [(0, .06), (.2, .24), (.36, .36), (.42, .3)], GREY, sides=7, deep=.6)
    frog = (.62, .8, .28)
    m.turned(.36, 1.1, -.02, [(0, .22), (.1, .26), (.2, .16)], frog, sides=7, deep=1.1)
    for e in (-1, 1):
        m.turned(.36 + e * .065, 1.26, -.06, [(0, .09), (.07, .09)], CREAM, sides=5)
        m.box(.36 + e * .065, 1.275, -.115, .035, .04, .02, EYE)
    return m


def veshka():
    m = commander("Veshka", "Veshka Thornhand: red paint over the eyes, a knot of hair with thorns, and thorns on both shoulders.", 3,
                  (.6, .25, .19), TAN, sleeve=TAN, cuff=BEAM, belt=BEAM, hem=.24, hair=BLACK, brow=BLACK, mood=1)
    m._add([([(x, y, -.197) for x, y in ((-.16, 1.32), (-.16, 1.42), (.16, 1.42), (.16, 1.32))], RED)])
    m.turned(0, 1.56, .03, [(0, .2, RED), (.05, .2, BLACK), (.16, .27), (.3, .12)], BLACK, sides=7)
    for x, y in ((-.3, .2), (.3, .22), (-.12, .36), (.14, .38)):
        m.bar((x * .3, 1.72, .03), (x, 1.66 + y, .04), .06, LEAF, end=0)
    m.turned(0, 1.02, 0, [(0, .6, BEAM), (.07, .58, WOOD), (.16, .28)], WOOD, deep=.82, low=True)
    for e in (-1, 1):
        m.turned(e * .35, 1.0, 0, [(0, .36, BEAM), (.08, .38, WOOD), (.19, .16)], WOOD, sides=7, roll=-16 * e, low=True)
        for a, z in ((.0, -.08), (.1, .06), (.16, -.04)):
            m.bar((e * (.32 + a), 1.13 - a * .3, z), (e * (.4 + a * 2), 1.4 - a, z * 1.6), .09, CREAM, end=0)
    return m


def iruwa():
    m = commander("Iruwa", "Iruwa Stillwater, who tends the pool: a crown of shells around a pearl that shines, silver hair.", 4, SEA,
                  (.56, .38, .27), cuff=SILVER, belt=SILVER, hem=.56, hair=SILVER, brow=SILVER, mood=-1)
    m.turned(0, 1.02, 0, [(0, .68, shade(SHELL, .88)), (.06, .66, SHELL), (.18, .28)], SHELL, deep=.82, low=True)
    for e in (-1, 1):
        m.bar((e * .2, 1.44, .0), (e * .25, 1.1, -.12), .1, SILVER)
        m.bar((e * .25, 1.1, -.12), (e * .24, .72, -.25), .09, SILVER, end=.6)
    m.turned(0, 1.47, .01, [(0, .47, CREAM), (.09, .52)], CREAM, deep=.95, low=True)
    for i, h in ((-3, .2), (-2, .32), (-1, .46), (1, .46), (2, .32), (3, .2)):
        t = math.radians(-90 + i * 33)
        x, z = .23 * math.cos(t), .23 * math.sin(t)
        m.bar((x, 1.54, z), (x * 1.5, 1.56 + h, z * 1.15), .11, (.98, .93, .84), end=0)
    m.turned(0, 1.5, -.24, [(0, .1), (.1, .23), (.2, .17), (.25, 0)], (.5, .95, .92, .2), sides=7)
    return m


def hesket():
    m = commander("Hesket", "Hesket Longstride, who follows tracks: an ochre hood with feathers of a heron, a bow on the back.", 5,
                  (.42, .4, .26), TAN, sleeve=OCHRE, cuff=BEAM, belt=BEAM, hem=.2, wide=.94, hair=GINGER, brow=GINGER)
    m.turned(0, 1.0, 0, [(0, .68, shade(OCHRE, .8)), (.1, .62, OCHRE), (.22, .36)], OCHRE, deep=.86, low=True)
    m.turned(0, 1.16, .075, [(0, .44), (.16, .53), (.36, .5), (.47, .18)], OCHRE, sides=8, deep=.82, tilt=-4)
    m.bar((-.21, 1.53, -.1), (.21, 1.53, -.1), .1, shade(OCHRE, 1.1))
    for e in (-1, 1):
        m.bar((e * .17, 1.5, -.13), (e * .2, 1.17, -.1), .09, shade(OCHRE, 1.1), end=.8)
        m.bar((e * .02, 1.5, -.19), (e * .12, 1.43, -.2), .05, GINGER, end=.5)
    for x, h, c in ((.1, .62, SILVER), (.19, .46, (.42, .55, .66)), (.26, .3, SILVER)):
        m.sheet([(.1, 1.52, .0), (.08 + x, 1.5 + h * .6, .06), (.16 + x * 1.5, 1.5 + h, .1), (.17 + x, 1.48 + h * .45, .05)], c)
    bow = [(-.62, 1.55, .3), (-.46, 1.5, .3), (-.2, 1.2, .3), (.06, .82, .3), (.2, .5, .3), (.2, .34, .3)]
    for a, b in zip(bow, bow[1:]):
        m.bar(a, b, .06, BEAM)
    m.bar(bow[0], bow[-1], .02, CREAM, sides=3)
    return m


def pemmo():
    skin = (.6, .42, .3)
    m = commander("Pemmo", "Old Pemmo, too old to work: bald, with white whiskers, and a basket of roots that rises above his head.", 6,
                  PLUM, skin, cuff=THATCH, belt=ROPE, hem=.4, hair=None, brow=(.96, .95, .92), mood=-2)
    white = (.96, .95, .92)
    for e in (-1, 1):
        m.bar((e * .03, 1.26, -.23), (e * .2, 1.21, -.2), .08, white)
        m.bar((e * .2, 1.21, -.2), (e * .33, 1.29, -.16), .07, white, end=.2)
        m.turned(e * .2, 1.3, .03, [(0, .1), (.07, .16), (.16, .08)], white, sides=6)
    m.turned(0, 1.0, -.13, [(0, .04), (.1, .16), (.2, .22)], white, sides=6, deep=.7)
    m.turned(0, 1.02, 0, [(0, .58, THATCH), (.06, .56), (.14, .3)], THATCH, deep=.85, low=True)
    m.turned(0, .66, .38, [(0, .44, shade(ROPE, .8)), (.3, .62, BEAM), (.36, .64, ROPE), (.72, .78, BEAM), (.78, .78)], ROPE, sides=8, deep=.7)
    for x, c, h in ((-.25, ORANGE, .3), (-.06, PLUM, .36), (.12, CREAM, .3), (.28, ORANGE, .24)):
        m.turned(x, 1.38, .36, [(0, .12), (h * .7, .2), (h, .1)], c, sides=6)
        for e in (-1, 1):
            m.sheet([(x, 1.36 + h, .36), (x + e * .13, 1.5 + h, .36), (x + e * .1, 1.64 + h, .36), (x, 1.5 + h, .36)], LEAF)
    return m


# --- The Kovant
def dorrin():
    oil = (.95, .74, .24)
    m = commander("Dorrin", "Boatswain Dorrin, who lost three ships: a yellow oilskin, a grey beard, a lifebelt on the back.", 7, oil, PALE,
                  cuff=shade(oil, .8), belt=NAVY, hem=.34, wide=1.12, hair=GREY, brow=GREY)
    m.turned(0, .99, -.12, [(0, .14), (.1, .32), (.24, .42), (.3, .4)], GREY, sides=8, deep=.62)
    m.bar((-.1, 1.265, -.23), (.1, 1.265, -.23), .05, shade(GREY, .9))
    m.turned(0, 1.44, .01, [(0, .48, NAVY), (.08, .48, shade(NAVY, 1.25)), (.16, .62, NAVY), (.24, .56)], NAVY, low=True)
    m.box(0, 1.44, -.28, .38, .045, .16, BLACK, low=True)
    m.box(0, 1.52, -.285, .12, .12, .04, GOLD)
    n = 16
    def across(i):
        t = 2 * math.pi * (i + .5) / n
        return [(r * math.cos(t), 1.24 + r * math.sin(t), z) for r, z in ((.4, .3), (.5, .2), (.6, .3), (.5, .4))]
    for i in range(n):
        m.loft([across(i), across(i + 1)], RED if i % 4 == 1 else CREAM, high=False)
    return m


def maru():
    coat = (.62, .4, .24)
    m = commander("Maru", "Quartermaster Maru, who counts everything: round glasses, a flat cap, an abacus on the chest.", 8, coat, DARK,
                  sleeve=CREAM, cuff=STEEL, belt=IRON, hem=.26, wide=1.04, hair=GREY, brow=GREY)
    for e in (-1, 1):
        lens(m, e * .095, 1.37, -.205, .19, GOLD, (.72, .9, .92))
        m.box(e * .095, 1.345, -.245, .045, .055, .01, EYE)
        m.bar((e * .02, 1.265, -.23), (e * .14, 1.23, -.2), .065, GREY, end=.5)
    m.bar((-.04, 1.37, -.22), (.04, 1.37, -.22), .025, GOLD)
    m.turned(0, 1.46, -.02, [(0, .5, STEEL), (.05, .6, PLATE), (.14, .52), (.18, .16)], PLATE, low=True)
    m.box(0, 1.45, -.31, .34, .04, .14, STEEL, low=True)
    m.bar((.21, 1.44, -.22), (.25, 1.5, .1), .04, GOLD)  # a pencil behind the ear
    m.box(0, .72, -.3, .54, .36, .04, BEAM, tilt=-6)
    for r, c in enumerate((RED, GOLD, TEAL)):
        y = .78 + r * .1
        for x in ((-.2, -.12, -.04, .18), (-.2, .02, .1, .18), (-.2, -.12, .1, .18))[r]:
            m.box(x, y, -.35, .06, .075, .05, c)
    m.turned(0, 1.04, 0, [(0, .48, shade(RED, .85)), (.06, .46, RED), (.12, .28)], RED, deep=.85, low=True)
    return m


def hask():
    m = commander("Hask", "Gunner Hask, deaf in one ear: a red beard, a dented helmet, and a brass trumpet to hear with.", 9, PLATE, PALE,
                  sleeve=STEEL, cuff=RUST, belt=RUST, hem=.12, wide=1.22, hair=GINGER, brow=GINGER, mood=1)
    m.turned(0, .88, -.12, [(0, .1), (.12, .34), (.34, .44), (.42, .38)], GINGER, sides=8, deep=.62)
    m.bar((-.12, 1.262, -.23), (.12, 1.262, -.23), .07, shade(GINGER, .85))
    m.turned(0, 1.45, 0, [(0, .58, IRON), (.05, .52, STEEL), (.18, .46, METAL), (.28, .2)], STEEL, low=True)
    for e in (-1, 1):
        lens(m, e * .1, 1.55, -.23, .18, COPPER, (.55, .8, .84), -80)
        m.turned(e * .37, .98, 0, [(0, .42, IRON), (.08, .44, STEEL), (.2, .2)], STEEL, sides=7, roll=-12 * e, low=True)
    m.bar((.2, 1.33, -.02), (.36, 1.38, -.06), .07, COPPER, sides=6)
    m.bar((.36, 1.38, -.06), (.66, 1.62, -.16), .09, GOLD, end=4, sides=8)
    m.bar((.655, 1.615, -.157), (.665, 1.625, -.16), .3, IRON, sides=8)
    m.turned(-.21, 1.3, 0, [(0, .18), (.06, .14)], RED, sides=6, roll=90, low=True)
    return m


def ilsabet():
    m = commander("Ilsabet", "Captain Ilsabet Crowe: a hat with three corners and a red feather, gold on both shoulders.", 10, NAVY, SKIN,
                  cuff=GOLD, belt=GOLD, hem=.44, wide=.98, hair=BLACK, brow=BLACK, mood=1)
    m.turned(0, .98, .13, [(0, .3), (.2, .44), (.44, .46)], BLACK, sides=7, deep=.6)
    m.box(0, .68, -.205, .16, .38, .03, CREAM)
    m.turned(0, 1.04, 0, [(0, .46, shade(RED, .85)), (.07, .44, RED), (.14, .27)], RED, deep=.85, low=True)
    for e in (-1, 1):
        m.turned(e * .34, 1.02, 0, [(0, .36, shade(GOLD, .8)), (.07, .34, GOLD), (.12, .16)], GOLD, sides=7, low=True)
        m.bar((e * .12, 1.0, -.2), (e * .1, .7, -.21), .04, GOLD)
    m.turned(0, 1.47, 0, [(0, .5, NAVY), (.22, .4), (.27, .2)], NAVY, low=True)
    corners = [(0, -.56), (.5, .26), (-.5, .26)]  # brims, turned up between three corners
    for (ax, az), (bx, bz) in zip(corners, corners[1:] + corners[:1]):
        mx, mz = (ax + bx) * .36, (az + bz) * .36
        low = [(ax, 1.53, az), (mx * .9, 1.46, mz * .9), (bx, 1.53, bz)]
        m.sheet([low[0], (mx * 1.5, 1.78, mz * 1.5), low[2], low[1]], shade(NAVY, 1.15), shade(NAVY, .85))
        m.bar(low[0], (mx * 1.5, 1.78, mz * 1.5), .045, GOLD, sides=3)
        m.bar((mx * 1.5, 1.78, mz * 1.5), low[2], .045, GOLD, sides=3)
    m.sheet([(.22, 1.66, -.1), (.46, 1.98, .02), (.74, 2.12, .14), (.5, 1.84, .06)], RED)
    return m


def quill():
    coat = (.93, .93, .88)
    m = commander("Quill", "Doctor Quill, who measures twice: large glasses, red hair full of pens, a rod to measure tides.", 11, coat, PALE,
                  cuff=TEAL, belt=TEAL, hem=.46, wide=.92, hair=(.74, .3, .18), brow=(.6, .22, .14), mood=-1)
    hair = (.74, .3, .18)
    m.turned(0, 1.5, .06, [(0, .42), (.12, .62), (.3, .58), (.42, .24)], hair, sides=8, wild=.07)
    for e in (-1, 1):
        m.turned(e * .23, 1.26, .04, [(0, .1), (.14, .24), (.28, .16)], hair, sides=6, wild=.06)
        lens(m, e * .1, 1.37, -.205, .22, COPPER, (.78, .93, .93))
        m.box(e * .1, 1.345, -.245, .05, .055, .01, EYE)
    m.bar((-.04, 1.37, -.22), (.04, 1.37, -.22), .025, COPPER)
    for x, c in ((-.34, GOLD), (.1, TEAL), (.36, RED)):
        m.bar((x * .4, 1.75, -.02), (x * 1.25, 2.12 - abs(x) * .3, -.06), .045, c)
    m.turned(0, 1.03, 0, [(0, .5, shade(TEAL, .85)), (.07, .48, (.26, .62, .6)), (.14, .27)], TEAL, deep=.85, low=True)
    m.box(.13, .84, -.21, .12, .13, .03, TEAL)
    for i in range(7):
        m.box(-.42, .3 + i * .26, .28, .1, .26, .06, RED if i % 2 else CREAM)
    return m


def tarrow():
    m = commander("Tarrow", "Foreman Tarrow, who opens rocks: an orange helmet with a lamp, a black moustache, a pick on the back.", 12,
                  (.34, .5, .56), TAN, sleeve=(.34, .5, .56), cuff=ORANGE, belt=RUST, hem=.1, wide=1.26, hair=BLACK, brow=BLACK)
    for e in (-1, 1):
        m.box(e * .16, .72, -.23, .09, .36, .03, ORANGE)
        m.bar((e * .02, 1.255, -.23), (e * .17, 1.2, -.2), .09, BLACK, end=.6)
    m.turned(0, 1.45, 0, [(0, .66, shade(ORANGE, .85)), (.05, .52, ORANGE), (.2, .48), (.32, .2)], ORANGE, low=True)
    m.box(0, 1.49, .0, .1, .31, .5, shade(ORANGE, 1.12), top=(1, .5))
    m.turned(0, 1.58, -.23, [(0, .2, IRON), (.07, .21, (1, .9, .55, 0)), (.075, .16)], IRON, sides=8, tilt=-90, low=True)
    m.turned(0, 1.03, 0, [(0, .56, CREAM), (.07, .52), (.13, .3)], CREAM, deep=.85, low=True)
    m.bar((.3, .3, .32), (-.42, 1.8, .32), .075, WOOD)
    m.bar((-.42, 1.74, .32), (-.78, 1.56, .32), .12, METAL, end=0)
    m.bar((-.42, 1.74, .32), (-.02, 2.0, .32), .12, METAL, end=0)
    return m


# --- Raiders, who are computer players, and traders
def ashmane():
    ash = (.52, .5, .48)
    m = commander("Ashmane", "Ashmane, whose house burned: a mane of ash that stands up like flames, red paint over the eyes, a torch on the back.", 13,
                  (.5, .17, .13), TAN, cuff=IRON, belt=IRON, hem=.5, wide=1.08, hair=ash, brow=IRON, mood=2)
    m._add([([(x, y, -.197) for x, y in ((-.17, 1.32), (-.17, 1.42), (.17, 1.42), (.17, 1.32))], RED)])
    for row, z, size in ((9, .02, 1), (7, .14, 1.1)):
        for i in range(row):
            t = math.pi * (i + .5) / row
            x, y = math.cos(t), math.sin(t)
            long = size * (.42, .3)[i % 2]
            m.bar((x * .17, 1.42 + y * .12, z), (x * (.24 + long), 1.42 + y * (.2 + long), z + .1), .15, shade(ash, (1.1, .85)[i % 2]), end=0)
    m.turned(0, 1.0, 0, [(0, .7, shade(ash, .7)), (.1, .64, ash), (.2, .34)], ash, sides=9, deep=.86, wild=.07, low=True)
    m.bar((-.28, .3, .3), (.4, 1.75, .28), .08, BEAM)
    m.turned(.41, 1.74, .28, [(0, .14, IRON), (.12, .22, (1, .55, .2, 0)), (.24, .2, (1, .8, .35, 0)), (.5, 0)], RED, sides=6, roll=-20)
    return m


def sculler():
    hood, bone = (.3, .31, .4), (.86, .85, .78)
    m = commander("Sculler", "Widow Sculler, whose face nobody knows: a dark hood, a white mask with red eyes, an oar and a lantern.", 14,
                  hood, SKIN, cuff=STEEL, belt=ROPE, hem=.56, wide=1.04, hair=None)
    m.turned(0, 1.0, .01, [(0, .74, shade(hood, .8)), (.1, .6, hood), (.16, .36)], hood, deep=.84, low=True)
    m.turned(0, 1.16, .09, [(0, .5), (.2, .58), (.42, .52), (.64, .1)], hood, sides=8, deep=.86, tilt=-6)
    m.loft([[(-.1, 1.12, -.2), (.1, 1.12, -.2), (.08, 1.12, -.1), (-.08, 1.12, -.1)], [(-.17, 1.34, -.24), (.17, 1.34, -.24), (.15, 1.34, -.1), (-.15, 1.34, -.1)],
            [(-.15, 1.53, -.21), (.15, 1.53, -.21), (.13, 1.53, -.1), (-.13, 1.53, -.1)]], bone, low=True)
    for e in (-1, 1):
        m.box(e * .08, 1.37, -.232, .1, .04, .04, (1, .3, .18, 0), roll=e * 8)
    m.box(0, 1.19, -.232, .035, .1, .03, hood)
    m.bar((.34, .1, .3), (-.36, 1.66, .28), .07, WOOD)
    m.box(-.33, 1.6, .28, .26, .52, .05, RUST, top=.8, roll=24)
    m.bar((.3, 1.0, .32), (.5, 1.5, .2), .05, IRON)
    m.lantern(.5, 1.12, .16, .62, roof=IRON)
    return m


def tehlani_trader():
    m = commander("TehlaniTrader", "The leader of a Tehlani caravan: a large turban, and a striped shawl.", 15, (.86, .5, .46), DARK, cuff=GOLD, belt=GOLD, hem=.5, brow=HAIR)
    m.turned(0, 1.46, .02, [(0, .5, CREAM), (.12, .66, GOLD), (.2, .64, CREAM), (.34, .4)], CREAM, sides=9, low=True)
    m.turned(0, 1.0, 0, [(0, .7, TEAL), (.07, .64, CREAM), (.13, .56, TEAL), (.2, .3)], TEAL, deep=.85, low=True)
    return m


def kovant_trader():
    m = commander("KovantTrader", "The leader of a Kovant caravan: a fur cap, and a long scarf.", 16, RUST, PALE, cuff=CANVAS, belt=IRON, hem=.3, wide=1.15, hair=GINGER, brow=GINGER)
    m.turned(0, 1.45, .02, [(0, .6, CANVAS), (.14, .64, shade(RUST, .7)), (.34, .5)], CANVAS, sides=9, wild=.05, low=True)
    m.turned(0, 1.0, 0, [(0, .6, TEAL), (.1, .6, CREAM), (.2, .4)], TEAL, deep=.9, low=True)
    m.sheet([(.1, 1.1, .24), (.3, 1.1, .24), (.42, .7, .5), (.2, .66, .52)], TEAL)
    return m


def rider(name, person):
    """The same commander in the saddle, with the reins in their hands and a spread robe. Details that are too small for
    the map are left out."""
    m = Model("Riders/" + name, "In the saddle: " + person.about, most=700)
    for shape in person.shapes:
        points = [(x, y if y > .5 else .5 + (y - .5) * .3, z) for x, y, z in shape["points"]]
        faces = [[points[i] for i in face] for face in shape["faces"]]
        size = lambda face: max(max(axis) - min(axis) for axis in zip(*face))
        m._add([(face, shape["color"]) for face in faces if size(face) > .1 or shape["color"] == list(EYE)])
    for e in (-1, 1):
        with m.at(e * .35, 1.08, 0, turn=e * 16, tilt=52):
            arm(m, *person.arm)
        m.bar((e * .14, .64, 0), (e * .42, .5, -.3), .24, person.arm[0])
        m.bar((e * .42, .5, -.3), (e * .46, .12, -.2), .19, BEAM)
    return m


COMMANDERS = {
    "tl_sahri": sahri, "tl_ombo": ombo, "tl_veshka": veshka, "tl_iruwa": iruwa, "tl_hesket": hesket, "tl_pemmo": pemmo,
    "kovant_dorrin": dorrin, "kovant_maru": maru, "kovant_hask": hask, "kovant_ilsabet": ilsabet, "kovant_quill": quill,
    "kovant_tarrow": tarrow, "npc_ashmane": ashmane, "npc_sculler": sculler, "caravan_tl": tehlani_trader,
    "caravan_kovant": kovant_trader}  # by the IDs of their rows
# The commanders of the tutorial have rows of their own, but the same models.
SAME = {"hunter_05": "tl_hesket", "gatherer_06": "tl_pemmo", "warrior_01": "tl_sahri", "science_07": "kovant_quill",
    "corporate_01": "kovant_tarrow", "military_01": "kovant_hask"}

if __name__ == "__main__":
    for name, make in COMMANDERS.items():
        person = make()
        person.write()
        own = Model(person.name + "Arm", "An arm, from the shoulder down.", most=60)
        arm(own, *person.arm)
        own.write()
        rider("cmdr_" + name, person).write()
    for name, person in SAME.items():
        with open(os.path.join(MESHES, "Riders", name + ".json"), "w") as out:
            out.write('// The same commander, for their row in the tutorial.\n[ { "mesh": "Riders/cmdr_%s" } ]\n' % person)
