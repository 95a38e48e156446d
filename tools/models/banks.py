"""Reeds, rocks and driftwood along the rivers and shores of the map. They stand where the land falls to the
water. The mesh of each piece of river or coast includes theirs as its last part."""
import glob, re
from shapes import *

REED, DRY_REED, GREY_ROCK = (.46, .6, .3), (.66, .66, .34), (.62, .61, .57)


def edges(parts):
    """Yields the middle of the upper and the lower edge of each face that falls from level land to the water."""
    first = parts[0]
    for face in first["faces"]:
        top = [first["points"][i] for i in face if first["points"][i][1] == 0]
        low = [first["points"][i] for i in face if first["points"][i][1] < 0]
        if len(top) == 2 and len(low) == 2:
            yield mix(top[0], top[1], .5), mix(low[0], low[1], .5)


def reeds(m, x, y, z, n):
    for _ in range(n):
        a, b, h = x + m.random.uniform(-.7, .7), z + m.random.uniform(-.5, .5), m.random.uniform(1.2, 2.2)
        m.bar((a, y - .1, b), (a + m.random.uniform(-.35, .35), y + h, b + m.random.uniform(-.3, .3)), .34,
            m.random.choice((REED, REED, DRY_REED)), end=0, sides=3, caps=False)


for kind in ("River", "Coast"):
    for k, path in enumerate(sorted(glob.glob(os.path.join(MESHES, "World", kind, "[LVW]*.json")))):
        name = os.path.basename(path)[:-len(".json")]
        with open(path, encoding="utf-8") as file:
            text = file.read()
        banks = list(edges(json.loads(re.sub(r"(?m)^//.*$", "", text))))
        if len(banks) < 3:
            continue
        m = Model("World/Banks/%s%s" % (kind, name), "Plants, rocks and driftwood at the water, by tools/models/banks.py.", 400 + k, most=60)
        for i, (top, low) in enumerate(m.random.sample(banks, min(len(banks), 4 if kind == "River" else 3))):
            x, y, z = mix(top, low, .6)
            if i == 0:
                m.turned(x, y - .3, z, [(0, 1.5), (.85, .8)], GREY_ROCK, sides=5, wild=.14)
            elif kind == "River" or i == 1:
                reeds(m, x, y, z, 4)
            else:
                m.bar((x - .9, .1, z + .3), (x + 1, .16, z - .2), .3, (.72, .6, .44), sides=3)
        m.write()
        part = '{ "mesh": "%s" }' % m.name
        if part not in text:
            with open(path, "w", encoding="utf-8") as file:
                file.write(re.sub(r"\s*\]\s*$", ",\n  %s ]\n" % part, text))
