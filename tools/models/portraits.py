"""Draws portraits from the models of commanders, of their enemies and of quest givers; and portraits for players who
have not chosen one."""
from drawing import SPRITES, draw, mesh
from shapes import *

# For each mesh: the name of the sprite, its scale, the height of its upper edge, and an offset to the left, if the
# commander holds something at their side.
COMMANDERS = {
    "Sahri": ("tl_sahri", 108, 1.94), "Ombo": ("tl_ombo", 114, 2.0), "Veshka": ("tl_veshka", 98, 2.03), "Iruwa": ("tl_iruwa", 112, 2.04),
    "Hesket": ("tl_hesket", 110, 2.08), "Pemmo": ("tl_pemmo", 106, 2.04), "Dorrin": ("kovant_dorrin", 105, 1.84, .067),
    "Maru": ("kovant_maru", 122, 1.76), "Hask": ("kovant_hask", 100, 1.84, .06), "Ilsabet": ("kovant_ilsabet", 98, 2.14, .1),
    "Quill": ("kovant_quill", 108, 2.06), "Tarrow": ("kovant_tarrow", 116, 1.88),
    "Ashmane": ("npc_ashmane", 94, 2.21, .064), "Sculler": ("npc_sculler", 100, 2.07, .065)}
MASTERS = {"Gloam": (20, 11), "Grole": (18, 11.6), "Hollowreed": (15, 13.3), "Osk": (16.5, 12.5), "Pell": (20, 10.9), "Yorrin": (15.5, 13.1)}
GIVERS = {
    "Elder": ("giver_oma", 108, 2.1, -10), "Netmender": ("giver_tavi", 124, 1.86, 24), "Clerk": ("giver_vint", 124, 1.86, 24),
    "Cook": ("giver_brill", 104, 2.06, 24), "TehlaniHerald": ("herald_tl", 106, 2.04, 24), "KovantHerald": ("herald_kovant", 112, 1.86, 24)}

SEA, OIL, PLUM, MOSS, OCHRE, NAVY, ROSE, BLACK, GINGER = (
    (.26, .5, .66), (.95, .74, .24), (.52, .3, .46), (.46, .6, .32), (.88, .62, .25), (.22, .32, .48), (.86, .5, .46), (.17, .14, .16), (.8, .4, .16))


def player(coat, skin, hair, brow=None, sleeve=None, **more):
    m = Model("", "", seed=3)
    m.person(coat, skin, sleeve=sleeve, hands=((-.44, .6, 0), (.44, .6, 0)), hair=hair, brow=brow or hair, **more)
    return m


def cap(m, color, width=.5):
    m.turned(0, 1.45, 0, [(0, width, shade(color, .8)), (.07, width, color), (.2, width * .86), (.29, width * .3)], color, low=True)


def players():
    """Twelve people with different hats, hair and colors, half of them from each side."""
    m = player(SEA, TAN, BLACK)  # a knitted cap with a bobble
    cap(m, BRICK)
    m.turned(0, 1.72, 0, [(0, .1), (.07, .2), (.15, .1)], CREAM, sides=7)
    yield m
    m = player(OIL, PALE, GINGER, mood=-1)  # a rain hat, and two braids
    m.turned(0, 1.43, .03, [(0, .8, shade(OIL, .85)), (.07, .52, OIL), (.24, .42), (.3, .2)], OIL, low=True)
    for e in (-1, 1):
        m.bar((e * .2, 1.36, -.04), (e * .3, .96, -.16), .11, GINGER, end=.7)
    yield m
    m = player(PLUM, DARK, BLACK)  # a lot of hair in a cloth
    m.turned(0, 1.42, .03, [(0, .47, GOLD), (.1, .48, BLACK), (.2, .72), (.42, .62), (.52, .3)], BLACK, sides=9, wild=.05)
    yield m
    m = player(MOSS, SKIN, GREY, mood=1)  # bald, with a beard
    m.turned(0, 1.5, 0, [(0, .38), (.07, .3), (.1, .1)], SKIN)
    m.turned(0, .9, -.12, [(0, .1), (.14, .34), (.32, .42), (.38, .36)], GREY, sides=8, deep=.62)
    yield m
    m = player(BRICK, DARK, BLACK, mood=1)  # a hat of straw
    m.turned(0, 1.47, 0, [(0, .96, shade(THATCH, .8)), (.03, .96, (.93, .78, .44)), (.07, .5, TEAL), (.13, .48, (.93, .78, .44)), (.3, .36)], THATCH, sides=10, low=True)
    yield m
    m = player(PLATE, PALE, (.45, .28, .16))  # goggles on leather
    cap(m, RUST, .48)
    for e in (-1, 1):
        m.turned(e * .1, 1.52, -.22, [(0, .18, GOLD), (.03, .18, (.6, .88, .92)), (.035, .13)], GOLD, tilt=-90, low=True)
        m.box(e * .22, 1.14, -.02, .06, .34, .16, RUST)
    yield m
    m = player(ROSE, TAN, HAIR, mood=-1)  # a knot of hair, and a flower
    m.turned(.04, 1.52, .06, [(0, .24), (.1, .34), (.24, .3), (.32, .12)], HAIR, sides=7)
    for i in range(5):
        t = 2 * math.pi * i / 5
        m.turned(-.19 + .07 * math.cos(t), 1.47 + .07 * math.sin(t), -.17, [(0, .1), (.03, .09)], CREAM, sides=6, tilt=-90)
    m.turned(-.19, 1.47, -.2, [(0, .08), (.03, .07)], GOLD, sides=6, tilt=-90)
    yield m
    m = player(NAVY, SKIN, BLACK, mood=1)  # an eye patch, and a red cloth
    m.turned(0, 1.42, .01, [(0, .48, RED), (.14, .48), (.22, .3)], RED, low=True)
    m.sheet([(.2, 1.5, .1), (.44, 1.42, .1), (.4, 1.28, .1), (.22, 1.42, .1)], RED)
    m.box(-.085, 1.31, -.235, .13, .12, .03, BLACK)
    m.bar((-.2, 1.44, -.2), (.2, 1.36, -.215), .025, BLACK)
    yield m
    m = player(OCHRE, DARK, GREY, mood=-1)  # a hood
    m.turned(0, 1.14, .07, [(0, .48), (.16, .55), (.38, .52), (.58, .14)], TEAL, sides=8, deep=.84, tilt=-4)
    m.bar((-.2, 1.52, -.12), (.2, 1.52, -.12), .09, GOLD)
    yield m
    m = player(STEEL, TAN, None, brow=BLACK)  # a miner's helmet
    m.turned(0, 1.43, 0, [(0, .62, shade(OIL, .8)), (.05, .52, OIL), (.2, .46), (.3, .2)], OIL, low=True)
    m.turned(0, 1.54, -.22, [(0, .18, IRON), (.06, .18, CREAM), (.065, .13)], IRON, tilt=-90, low=True)
    m.bar((-.13, 1.255, -.23), (.13, 1.255, -.23), .08, BLACK)
    yield m
    m = player(TEAL, PALE, (.93, .82, .5), mood=-1)  # fair and curly, with freckles
    m.turned(0, 1.42, .04, [(0, .5), (.12, .62), (.26, .5), (.34, .2)], (.93, .82, .5), sides=8, wild=.07)
    for e in (-1, 1):
        m.turned(e * .22, 1.2, .03, [(0, .12), (.12, .24), (.26, .18)], (.93, .82, .5), sides=6, wild=.06)
    yield m
    m = player((.3, .34, .36), DARK, BLACK)  # a tall hat with a feather
    m.turned(0, 1.45, 0, [(0, .74, IRON), (.04, .74, STEEL), (.05, .46, RED), (.13, .46, STEEL), (.38, .5)], STEEL, low=True)
    m.sheet([(.18, 1.52, -.16), (.34, 1.78, -.12), (.32, 2.0, -.08), (.18, 1.8, -.14)], GOLD)
    yield m


if __name__ == "__main__":
    for name, (sprite, scale, top, *left) in COMMANDERS.items():
        arms = [mesh(f"Commanders/{name}Arm", x, 1.08) for x in (-.36, .36)]
        draw(f"icn_cmdr_{sprite}_01", [mesh("Commanders/" + name)] + arms, scale=scale, top=top, middle=sum(left))
    for name, (scale, top) in MASTERS.items():  # masters of the islands in the mist
        body, head = mesh(f"Bosses/{name}Body"), mesh(f"Bosses/{name}Head", 0, 5.9)
        draw(f"icn_cmdr_npc_{name.lower()}_01", [body, head], scale=scale, top=top)
    for name, (sprite, scale, top, turn) in GIVERS.items():
        draw(f"icn_{sprite}_01", [mesh("People/" + name)], scale=scale, top=top, turn=turn)
    arms = [mesh("Cinematics/WarriorArm", x, 1.1) for x in (-.38, .38)]  # the warrior and the driver represent the two sides
    draw("rdl_tl_warrior_03_01", [mesh("Cinematics/Warrior")] + arms, size=160, high=200, scale=130, top=2.16, folder=SPRITES + "/../Start")
    draw("rdl_kovant_military_02_01", [mesh("Cinematics/Driver")], size=160, high=200, scale=150, top=1.9, folder=SPRITES + "/../Start")
    for i, m in enumerate(players()):
        draw(f"icn_player_{i + 1:02}", [m], scale=132, top=1.92, turn=22 if i % 2 else -22)
