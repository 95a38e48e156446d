"""What harvesters bring home: bundles that are piled up, all of one size, and carried on a back."""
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
