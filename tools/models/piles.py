"""The goods that harvesters bring home, in bundles of one size that are piled up or carried on the back; and their
tools and prey."""
from shapes import *

LOG, LEAVES = (.62, .45, .27), (.42, .68, .3)


def bundle(name, about, seed):
    return Model("Region/" + name, about, seed, most=110)


m = bundle("LogBundle", "Three logs, tied with red cloth.", 1)
for y, z, length in ((-.1, -.12, .72), (-.1, .12, .66), (.1, 0, .69)):
    m.bar((-length, y, z), (length, y, z), .24, LOG, sides=6)
for x in (-.36, .36):
    m.box(x, -.215, 0, .12, .43, .5, BRICK, top=(1, .56))
m.write()

m = bundle("PlankBundle", "Sawn planks between steel straps.", 2)
for i, (y, z, length) in enumerate(((-.2, 0, 1.4), (-.07, .02, 1.34), (.06, -.02, 1.38))):
    m.box(0, y, z, length, .12, .44, shade((.66, .5, .33), (1, 1.12, .94)[i]))
for x in (-.42, .42):
    m.box(x, -.21, 0, .09, .41, .49, STEEL)
m.write()

m = bundle("SheafBundle", "A sheaf of corn that lies on its side.", 3)
for start, end, width, grows, color in ((-.62, -.1, .3, .87, GOLD), (-.1, .06, .27, 1, BRICK), (.06, .68, .26, 1.9, GOLD)):
    m.bar((start, 0, 0), (end, 0, 0), width, color, end=grows, sides=7)
m.write()

m = bundle("GreensCrate", "A long box full of greens.", 4)
m.box(0, -.2, 0, 1.3, .3, .46, (.6, .37, .22))
m.box(0, -.02, 0, 1.36, .07, .5, BEAM)
for x, c in ((-.42, LEAVES), (0, shade(LEAVES, 1.1)), (.42, shade(LEAVES, .92))):
    m.turned(x, .03, 0, [(0, .4), (.17, .2)], c, sides=5)
m.write()

m = bundle("Axe", "An axe for a hand that hangs down.", 5)
m.bar((0, -.52, -.5), (0, -.52, .42), .07, PLANK)
m.box(0, -.66, -.52, .07, .3, .2, STEEL, top=(1, .6))
m.write()

m = Model("Region/Trundler", "A beetle that digs for roots, on six legs.", 6, most=200)
m.turned(0, .16, .06, [(0, .7, TEAL), (.2, .78), (.38, .62, shade(TEAL, 1.15)), (.52, .2)], TEAL, sides=8, deep=1.25)
m.turned(0, .14, -.5, [(0, .3, BEAM), (.18, .36), (.32, .12)], BEAM, sides=6)
for side in (-1, 1):
    m.bar((side * .06, .32, -.62), (side * .2, .58, -.86), .05, BEAM, end=.4, sides=3)
    for z in (-.3, .05, .4):
        m.bar((side * .3, .24, z), (side * .56, 0, z), .1, BEAM, end=.6, sides=3)
m.write()

m = Model("Region/Arrow", "Flies to -z.", 7, most=40)
m.bar((0, 0, .45), (0, 0, -.45), .045, PLANK, sides=3)
m.bar((0, 0, -.45), (0, 0, -.6), .1, STEEL, end=0, sides=3)
m.box(0, -.07, .42, .02, .14, .16, BRICK)
m.write()
