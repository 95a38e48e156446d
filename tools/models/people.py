"""People of both sides: passers-by in the town, and quest givers."""
from shapes import *

# A swinging arm, from the shoulder down. It is the same for both sides, except for the sleeve: cream, or steel.
for name, sleeve in (("TehlaniArm", CREAM), ("KovantArm", STEEL)):
    m = Model("People/" + name, "An arm, from the shoulder down.", most=40)
    m.bar((0, 0, 0), (0, -.26, .02), .16, sleeve)
    m.bar((0, -.26, .02), (0, -.46, -.04), .15, sleeve, end=.9)
    m.bar((0, -.46, -.04), (0, -.6, -.07), .13, SKIN)
    m.write()

m = Model("People/Gatherer", "A gatherer of the Tehlani, with a broad hat. Her load is a separate mesh.", 1,
          most=260)
m.person(TEAL, sleeve=CREAM, belt=GOLD, hem=.2, wide=1.06, hands=(None, None), hair=None, sides=6)
m.turned(0, 1.07, 0, [(0, .5), (.15, .26)], BRICK, deep=.85, sides=6)  # a scarf
m.box(0, 1.2, .16, .34, .34, .1, HAIR)
m.turned(0, 1.53, 0, [(0, 1.04, THATCH), (.17, .5, BRICK), (.24, .44, shade(THATCH, 1.08)), (.4, .12)], THATCH, sides=9,
         low=True)
m.write()

m = Model("People/Basket", "A basket on the back.", 2, most=70)
m.turned(0, .62, .38, [(0, .36, ROPE), (.2, .5, shade(ROPE, .75)), (.3, .53, ROPE), (.54, .6)], ROPE, sides=6, deep=.85)
m.write()

m = Model("People/BasketLoad", "The load of a basket: roots and leaves.", 2, most=40)
for x, z, c in ((-.13, .3, GOLD), (.13, .36, (.86, .5, .24))):
    m.turned(x, 1.1, z, [(0, .24), (.2, .1)], c, sides=5)
m.sheet([(.02, 1.15, .42), (-.12, 1.5, .42), (.05, 1.62, .45), (.14, 1.4, .42)], LEAF)
m.write()

# Tools hang from the shoulder, along the arm: a raised arm pokes with the lower end, or holds it up.
m = Model("People/Spear", "A spear, also used as a walking stick, or to poke a fire.", 9, most=40)
m.bar((0, -1.02, -.1), (0, .6, -.1), .06, BEAM, sides=4)
m.turned(0, .58, -.1, [(0, .06), (.08, .16), (.34, 0)], GOLD, sides=4)
m.write()

m = Model("People/Torch", "A torch for a raised arm.", 10, most=50)
m.bar((0, -.52, -.08), (0, -1.0, -.12), .07, BEAM, sides=4)
m.turned(0, -1.36, -.14, [(0, 0), (.2, .2, (1, .62, .2, 0)), (.36, .14)], (1, .78, .3, 0), sides=6)
m.write()

m = Model("People/Worker", "A worker of the Kovant, with a helmet and an orange vest.", 3, most=260)
m.person((.9, .5, .18), TAN, sleeve=STEEL, belt=IRON, hands=(None, None), hair=None, sides=6)
for x in (-.14, .14):
    m.box(x, .76, -.2, .07, .3, .03, CREAM)  # stripes that are visible from afar
m.box(0, .74, .19, .42, .34, .16, RUST, top=.85)  # a pack
m.turned(0, 1.43, 0, [(0, .58), (.05, .48), (.17, .43), (.26, .2)], GOLD, low=True)
m.box(0, 1.48, -.24, .13, .12, .07, LAMP)
m.write()

m = Model("People/Elder", "Oma, an elder of the Tehlani: bent, with a staff that bears a lantern.", 4, most=700)
with m.at(tilt=-7, z=.06):
    m.person(CREAM, TAN, belt=BRICK, hem=.56, hands=((-.2, .66, -.34), (.5, .86, -.3)), hair=GREY, wide=1.08, brow=GREY, mood=-2)
    # a shawl
    m.turned(0, .8, .0, [(0, .86, shade(TEAL, .85)), (.07, .84, TEAL), (.28, .62), (.4, .3)], TEAL, deep=.82, low=True)
    for a in (-2, -1, 0, 1, 2):
        m.turned(a * .1, .88 - .03 * (2 - abs(a)), -.32 + .03 * abs(a), [(0, .04), (.05, .1), (.1, .02)], GOLD, sides=5)
    m.turned(0, 1.56, .12, [(0, .26), (.1, .3), (.24, .14)], GREY, sides=7)  # hair in a knot, with two pins
    m.bar((-.24, 1.6, .16), (.24, 1.78, .1), .035, BRICK)
    m.bar((.24, 1.6, .16), (-.24, 1.78, .1), .035, GOLD)
    m.bar((-.17, 1.2, .02), (-.22, .78, -.18), .1, GREY, end=.6)  # a braid
m.bar((.52, 0, -.42), (.56, 1.95, -.36), .08, BEAM, sides=5)
m.bar((.56, 1.93, -.36), (.32, 2.08, -.4), .07, BEAM, sides=5)
m.lantern(.32, 1.6, -.4, .62)
m.write()

m = Model("People/Clerk", "Vint, a clerk of the Kovant: thin and upright, with a ledger as large as his chest.", 5,
    most=600)
m.person(PLATE, PALE, sleeve=STEEL, belt=IRON, hem=.34, hands=((-.14, .86, -.36), (.22, .98, -.34)),
    hair=(.55, .3, .16), wide=.88, brow=(.45, .24, .13))
m.box(0, .62, -.19, .1, .5, .03, RED)  # a red stripe down the coat
with m.at(-.02, .84, -.42, tilt=58):  # the open ledger
    m.box(-.17, 0, 0, .33, .44, .05, RUST, roll=3)
    m.box(.17, 0, 0, .33, .44, .05, RUST, roll=-3)
    m.box(-.16, .03, -.03, .28, .38, .05, CREAM, roll=3)
    m.box(.16, .03, -.03, .28, .38, .05, CREAM, roll=-3)
m.bar((.24, .98, -.44), (.34, 1.3, -.36), .035, GOLD, end=2.2)  # a pen
for e in (-1, 1):
    m.turned(e * .09, 1.36, -.22, [(0, .13), (.02, .13)], GLASS, sides=6, tilt=-90, low=True)
m.turned(0, 1.5, 0, [(0, .46, IRON), (.08, .46, STEEL), (.2, .6), (.25, .56)], STEEL, low=True)
m.box(0, 1.49, -.27, .36, .04, .2, IRON, low=True)
m.box(0, 1.56, -.26, .1, .1, .04, RED)
# a satchel
m.box(.34, .42, .08, .14, .34, .4, RUST)
m.bar((.33, .74, .05), (-.22, 1.13, -.05), .05, RUST)
m.write()

m = Model("People/TehlaniHerald", "A herald of the Tehlani, with a horn and a banner.", 6, most=600)
m.person(BRICK, DARK, sleeve=CREAM, belt=GOLD, hem=.3, hands=((-.34, 1.14, -.36), (.46, .9, -.2)), brow=HAIR)
m.turned(0, .92, .0, [(0, .7, shade(GOLD, .85)), (.05, .7, GOLD), (.2, .52), (.26, .3)], GOLD, deep=.8, low=True)
m.sheet([(-.3, 1.08, .18), (.3, 1.08, .18), (.4, .3, .36), (0, .2, .42), (-.4, .3, .36)], TEAL)  # a cape
m.bar((-.05, 1.25, -.22), (-.32, 1.27, -.4), .06, GOLD, sides=6)
m.bar((-.32, 1.27, -.4), (-.72, 1.52, -.54), .09, GOLD, end=3.4, sides=7)
for i, c in enumerate((TEAL, GOLD, TEAL)):
    m.sheet([(-.05 + .05 * i, 1.54, .02 + .04 * i), (-.14 + .14 * i, 1.96 + (i == 1) * .14, .1), (.1 * i, 1.7, .12)], c)
m.bar((.48, 0, -.26), (.52, 2.7, -.2), .07, BEAM, sides=5)
m.bar((.1, 2.6, -.21), (.95, 2.6, -.21), .06, BEAM)
with m.cloth((.16, 2.57, -.24), (.9, 2.57, -.24)):
    m.sheet([(.16, 2.57, -.24), (.9, 2.57, -.24), (.9, 1.72, -.3), (.53, 1.5, -.32), (.16, 1.72, -.3)], BRICK)
m.turned(.53, 2.1, -.29, [(0, .34), (.03, .34)], GOLD, sides=8, tilt=-90, low=True)
m.write()

m = Model("People/KovantHerald", "A herald of the Kovant, with a loudspeaker and a signal lamp on the back.", 7,
    most=600)
m.person((.33, .42, .5), TAN, sleeve=PLATE, belt=RUST, hem=.12, hands=((-.4, .94, -.3), (.42, .62, -.1)), hair=None,
    wide=1.06)
m.turned(0, 1.05, 0, [(0, .5), (.1, .46), (.16, .26)], RED, deep=.85)
m.box(0, .62, .26, .5, .56, .26, STEEL)
m.box(0, .7, .4, .34, .2, .05, RUST)
m.bar((.16, 1.1, .28), (.18, 2.3, .28), .05, PLATE)
m.turned(.18, 2.3, .28, [(0, .2), (.18, .24), (.24, .1)], (.95, .3, .18, 0), sides=6, low=True)
m.bar((-.4, .98, -.3), (-.4, 1.2, -.34), .06, IRON)
m.bar((-.26, 1.2, -.26), (-.78, 1.4, -.42), .12, CREAM, end=3.2, sides=8)
m.bar((-.75, 1.39, -.41), (-.81, 1.41, -.43), .42, RED, sides=8)
m.turned(0, 1.4, 0, [(0, .5, IRON), (.06, .5, STEEL), (.2, .42), (.28, .16)], STEEL, low=True)
m.box(0, 1.36, -.2, .4, .12, .08, GLASS)
for e in (-1, 1):
    m.turned(e * .24, 1.3, 0, [(0, .16), (.07, .12)], RUST, sides=6, roll=-90 * e, low=True)
m.write()

m = Model("People/SupplyTruck",
    "A supply truck of the Kovant, with crates and a canvas. Its wheels are separate meshes.", 8, most=700)
m.box(0, .55, .2, 1.5, .22, 4.1, IRON)
m.box(0, .77, .85, 1.75, .12, 2.7, RUST)
m.box(0, .6, -1.35, 1.7, .75, 1.3, (.9, .5, .18), top=(.96, .9))
m.box(0, 1.35, -1.2, 1.6, .75, .95, (.9, .5, .18), top=(.88, .8))
m.box(0, 2.1, -1.2, 1.5, .1, .9, CREAM, low=True)
m.box(0, 1.43, -1.63, 1.3, .52, .1, GLASS, tilt=10)
for e in (-1, 1):
    m.box(e * .79, 1.45, -1.18, .08, .45, .6, GLASS, roll=e * 6)
    m.box(e * .55, .8, -2.02, .3, .24, .1, LAMP)
    m.box(e * .82, .92, .85, .08, .3, 2.7, PLATE)
m.box(0, .5, -2.05, 1.8, .2, .16, METAL)
m.bar((.7, 1.4, -.62), (.7, 2.7, -.62), .16, STEEL, sides=6)
m.turned(.7, 2.65, -.62, [(0, .26), (.14, .26)], IRON, sides=6, low=True)
m.crate(-.36, .89, .1, .92, 0, PLATE, STEEL)
m.crate(.45, .89, .1, .86, 8, RUST, IRON)
m.crate(.04, 1.63, .1, .72, 20, METAL, RED)
m.box(0, .89, 1.45, 1.55, .8, 1.35, CANVAS, top=(.8, .92))
m.box(0, 1.69, 1.45, 1.24, .16, 1.24, shade(CANVAS, 1.08), top=(.5, .9))
for z in (1.05, 1.85):
    m.box(0, .9, z, 1.6, .84, .08, RUST, top=(.8, 1))
m.write()
m = Model("People/TruckWheel", "A wheel of the truck, which turns about x.", most=60)
m.turned(-.16, 0, 0, [(0, .9), (.32, .9)], IRON, sides=10, roll=-90, low=True)
m.turned(-.18, 0, 0, [(0, .45), (.36, .45)], COPPER, sides=6, roll=-90, low=True)
m.write()

m = Model("People/Rod", "A fishing rod with its line, in the hand of someone who sits.", 13, most=40)
tip = (0, -.58 - .545 * 2.6, -.08 - .839 * 2.6)
m.bar((0, -.45, .1), tip, .06, PLANK, end=.4)
m.bar(tip, (0, tip[1] - .53 * 2.3, tip[2] + .848 * 2.3), .02, CREAM, sides=3, caps=False)
m.box(0, tip[1] - .53 * 2.3, tip[2] + .848 * 2.3, .12, .12, .12, RED)
m.write()

m = Model("People/Fish", "A fish that hangs from the rod by its mouth.", 33, most=60)
m.turned(0, -.62, 0, [(0, .04), (.2, .2), (.44, .17), (.62, 0)], (.62, .74, .8), sides=5, deep=.5, low=True)
m.sheet([(0, -.56, 0), (-.16, -.8, 0), (0, -.72, 0), (.16, -.8, 0)], (.9, .5, .3))
m.write()

m = Model("People/Alchemist", "An alchemist who brews at a kiln, in a red robe with a hood.", 14, most=240)
m.person(BRICK, sleeve=CREAM, belt=GOLD, hem=.5, wide=1.04, hands=(None, None), hair=None, sides=6)
m.turned(0, 1.02, 0, [(0, .66, shade(BRICK, .85)), (.1, .6), (.22, .34)], BRICK, deep=.85, sides=6)
m.turned(0, 1.42, .03, [(0, .6, shade(BRICK, .9)), (.18, .56, BRICK), (.42, .2), (.62, 0)], BRICK, sides=7, low=True, tilt=-8)
m.write()
m = Model("People/Pouch", "A pouch of spices in a hand.", 15, most=40)
m.turned(0, -.78, -.1, [(0, .12), (.1, .2), (.2, .08, BRICK), (.26, .14)], GOLD, sides=5, low=True)
m.write()
m = Model("People/Jar", "A jar in a hand.", 16, most=50)
m.turned(0, -.84, -.1, [(0, .16), (.14, .24), (.26, .12, CREAM), (.32, .16)], TEAL, sides=6, low=True)
m.write()

# --- A stray dog, standing. Its head and legs are separate meshes.
m = Model("People/Hound", "A hound with a white belly and a tail that stands up.", 11, most=150)
m.turned(0, .5, -.42, [(0, .26, (.62, .4, .22)), (.2, .36), (.62, .3, (.5, .31, .18)), (.9, .22)], (.62, .4, .22), sides=6,
    tilt=90)
m.box(0, .34, -.06, .2, .1, .52, CREAM, top=.8, low=True)
m.turned(0, .48, -.4, [(0, .34), (.1, .34)], BRICK, sides=6, tilt=62, low=True)  # a collar
m.bar((0, .56, .42), (0, .92, .62), .1, (.62, .4, .22), end=.5)
m.bar((0, .9, .61), (0, 1.0, .58), .06, CREAM, end=.5)
m.write()
m = Model("People/HoundHead", "The head of the hound, from the neck.", 12, most=110)
m.box(0, -.06, -.2, .28, .26, .28, (.62, .4, .22), top=.86)
m.box(0, -.06, -.42, .16, .14, .24, CREAM, top=.8)
m.box(0, .02, -.54, .08, .06, .04, EYE)
for e in (-1, 1):
    m.box(e * .08, .07, -.345, .045, .05, .02, EYE)
    m.sheet([(e * .1, .19, -.16), (e * .2, .2, -.12), (e * .19, -.02, -.2)], (.4, .25, .15))
m.write()
m = Model("People/HoundLeg", "A leg of the hound, from the hip down.", most=30)
m.bar((0, .04, 0), (0, -.4, .02), .12, (.62, .4, .22), end=.7)
m.box(0, -.46, -.04, .1, .07, .15, CREAM)
m.write()

# --- Two more quest givers
m = Model("People/Netmender", "Tavi, who mends nets: short, in a red cap, with a net over the shoulder and a float in hand.", 17,
          most=700)
m.person(TEAL, DARK, sleeve=CREAM, belt=ROPE, hem=.34, hands=((-.3, .82, -.34), (.3, .82, -.34)), hair=HAIR, wide=1.14, brow=HAIR)
m.turned(0, 1.46, 0, [(0, .56, shade(BRICK, .85)), (.07, .58, BRICK), (.2, .5), (.28, .2)], BRICK, sides=8, low=True)
m.box(0, 1.47, -.3, .34, .05, .16, shade(BRICK, .85), low=True)
for i in range(4):  # the net, from the right shoulder down to the knees
    m.bar((.42 - .02 * i, 1.12, -.18 + .12 * i), (.5, .34 + .03 * i, -.24 + .16 * i), .035, ROPE, sides=3)
for y in (.46, .66, .86, 1.04):
    m.bar((.47, y, -.24), (.47, y, .3), .03, ROPE, sides=3)
for z in (-.24, .02, .28):
    m.turned(.5, .24, z, [(0, .1), (.07, .16), (.14, .08)], BRICK, sides=6)
m.bar((-.3, .84, -.4), (.3, .84, -.4), .03, ROPE, sides=3)
m.turned(-.32, .74, -.42, [(0, .1), (.09, .2), (.18, .1)], BRICK, sides=7)
m.write()

m = Model("People/Cook", "Brill, who cooks for the crew: as wide as his pot, with a tall hat and a ladle.", 18, most=700)
m.person(CREAM, DARK, sleeve=STEEL, belt=RUST, hem=.4, hands=((-.34, .84, -.36), (.44, 1.02, -.3)), hair=None, wide=1.34,
         brow=(.4, .25, .15))
m.box(0, .46, -.3, .5, .56, .04, PLATE)  # an apron
m.turned(0, 1.14, 0, [(0, .5), (.07, .42)], RED, deep=.9, sides=7, low=True)  # a scarf
m.turned(0, 1.5, .02, [(0, .46, PLATE), (.2, .46, CREAM), (.24, .62), (.42, .66), (.52, .4)], CREAM, sides=8, low=True)
m.bar((-.12, 1.24, -.24), (.12, 1.24, -.24), .07, (.4, .25, .15))  # a moustache
m.bar((.46, .8, -.34), (.5, 1.66, -.36), .045, IRON, sides=4)
m.turned(.5, 1.62, -.42, [(0, .08), (.1, .24), (.14, .24)], STEEL, sides=7)
m.turned(-.4, .6, -.46, [(0, .34, IRON), (.26, .44), (.3, .46, STEEL)], IRON, sides=8)  # the pot
m.turned(-.4, .89, -.46, [(0, .38), (.02, .36)], GOLD, sides=8, low=True)
m.write()
