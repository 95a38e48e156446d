"""Positions the places of life.py in a town, and writes them to templates/Prefabs/Region/TehlaniPlots and KovantPlots.

They fill the free space of a usual town, away from its paths, which TownGround paints, and from the places where people
meet. They make room for whatever the player builds. Where a building of a usual town is missing, a garden takes its
place."""
import math, os, random

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content/templates/Prefabs/Region")
CELL = 2
HALL = (42, 42)
# The buildings of a usual town: position and size, in cells.
BUILDINGS = [(18, 18, 6, 6), (19, 2, 4, 2), (10, 18, 3, 3), (28, 18, 5, 4), (10, 27, 4, 3), (28, 27, 2, 2), (19, 27, 4, 4),
    (28, 10, 5, 4), (12, 10, 3, 3)]
# Where people meet, and the camera looks at them: center and radius.
OPEN = [(42, 30, 6.5), (30, 30.5, 3), (37, 36, 5), (33, 38, 5), (46.6, 32, 4), (25, 22, 1.5), (27, 50, 2), (62, 56, 2), (58, 60, 2.5), (38, 62, 1.5),
    (77, 63, 4), (7, 77, 4), (71, 5, 4)]
# Size in cells, number of copies, and whether there is a lamp.
KINDS = {"Home": (4, 3, 12, 1), "Hut": (3, 3, 10, 1), "Orchard": (4, 3, 8, 0), "Pond": (4, 3, 4, 0), "Market": (4, 3, 3, 1),
    "Pen": (3, 3, 6, 1), "Tree": (3, 3, 7, 1), "Beds": (3, 2, 10, 1), "Nook": (2, 2, 14, 0)}
HIDES = {"Home": 1, "Hut": 2, "Orchard": 1, "Market": 1, "Tree": 2}  # cells behind it where a building would be hidden
FLAT = ("Beds", "Pond", "Pen", "Nook", "Market")  # they cast no shadows, because nobody would miss these
LIGHTS = {"Home": (-1.2, -1), "Hut": (-1, -1), "Market": (0, -.8), "Tree": (0, -1), "Pen": (-2.4, -1.8), "Beds": (-2, -1.6)}
# People: position, direction, and whether they work in the garden. Every market and every third copy of the other kinds
# has some.
PEOPLE = {"Market": [(-1.1, -.7, 10, 0), (1.7, -.5, -30, 0)], "Beds": [(.4, -2.15, 0, 1)], "Pen": [(.2, 1, 150, 0)], "Home": [(.9, -1.9, 120, 0)]}
# Animals: the prefab, and the center of the area of each.
ANIMALS = {("Tehlani", "Pond"): ("Duck", [(.3, .06, -1.05), (.2, .06, -.35), (.3, .06, .35)]), ("Tehlani", "Pen"): ("Kid", [(.3, 0, -1.6)]),
    ("Kovant", "Pond"): ("Duck", [(-.2, .36, .9), (-.3, .36, 0)]), ("Kovant", "Pen"): ("Hen", [(.9, 0, -1.4), (1, 0, -.1), (1.1, 0, 1.3)])}
# Trucks of the Kovant drive around the hall and past the people in front of it. These places are moved out of their
# way.
ASIDE = {("Nook", 54, 38): (58, 34), ("Beds", 55, 30): (59, 30), ("Pen", 53, 25): (53, 23), ("Tree", 27, 45): (27, 51),
    ("Pen", 53, 53): (53, 55), ("Nook", 52, 58): (52, 60)}


def bend(a, u, v, b):
    return [tuple(a[i] * s ** 3 + (a[i] + u[i]) * 3 * s * s * t + (b[i] + v[i]) * 3 * s * t * t + b[i] * t ** 3
        for i in (0, 1)) for t, s in ((k / 8, 1 - k / 8) for k in range(9))]


def ways():
    """The same paths as in client/region/scene/TownGround.cpp."""
    found, width, aside = [], 4.6, .24
    for x, z in ((42, -12), (49, 96), (96, 48)):
        u, v = HALL[0] - x, HALL[1] - z
        side = (-v * aside, u * aside)
        found.append((bend((x, z), (u * .33 + side[0], v * .33 + side[1]), (-u * .33 - side[0], -v * .33 - side[1]), HALL), width))
        width, aside = 3.4, -aside
    yards = [tuple(v * CELL for v in b) for b in BUILDINGS if b[:2] != (19, 2)]
    for x, z, w, d in sorted(yards, key=lambda b: math.dist((b[0] + b[2] / 2, b[1] + b[3] / 2), HALL))[1:]:
        door, best = (x + w / 2, z - .5), None
        for line, _ in list(found):
            for a, b in zip(line, line[1:]):
                for end in (((a[0] + b[0]) / 2, (a[1] + b[1]) / 2), b):
                    out = -min(math.dist(door, end) * .4, 4)
                    curve = bend(door, (0, out), ((door[0] - end[0]) * .3, (door[1] + out - end[1]) * .3), end)
                    inside = sum(any(p < c[0] < p + r and q < c[1] < q + s for p, q, r, s in yards[1:]) for c in curve)
                    cost = math.dist(door, end) + 15 * inside
                    if not best or cost < best[0]:
                        best = cost, curve
        found.append((best[1], 2.2))
    return found


def fits(x, z, w, d, hides, taken, lines):
    """Whether a place fits there. x and z are its center, all in world units."""
    behind = [(b[0] * CELL, b[1] * CELL, b[2] * CELL, b[3] * CELL) for b in BUILDINGS]
    aside = .9 * hides  # treetops are wider than their place
    if any(a < x + w / 2 + aside and a + c > x - w / 2 - aside and b < z + d / 2 + hides * CELL and b + e > z for a, b, c, e in behind):
        return False
    if min(x - w / 2, z - d / 2) < 3 or max(x + w / 2, z + d / 2) > 81:
        return False
    if any(abs(x - a) < (w + c) / 2 and abs(z - b) < (d + e) / 2 for a, b, c, e in taken):
        return False
    away = lambda p: math.hypot(max(abs(p[0] - x) - w / 2, 0), max(abs(p[1] - z) - d / 2, 0))
    if any(away(p) < r for *p, r in OPEN) or away(HALL) < 9.6:
        return False
    return all(away((a[0] + (b[0] - a[0]) * k / 6, a[1] + (b[1] - a[1]) * k / 6)) > width / 2 + .15
        for line, width in lines for a, b in zip(line, line[1:]) for k in range(7))


def layout():
    rand, lines = random.Random(7), ways()
    taken = [((x + w / 2) * CELL, (z + d / 2) * CELL, w * CELL, d * CELL) for x, z, w, d in BUILDINGS]
    left = {kind: n for kind, (_, _, n, _) in KINDS.items()}
    spots, found = sorted(((x, z) for x in range(3, 82) for z in range(3, 82)),
        key=lambda p: math.dist(p, HALL) + rand.uniform(0, 5)), []
    for x, z in spots:
        kinds = [k for k, n in left.items() if n > 0]
        rand.shuffle(kinds)
        # Larger places first, and never two of a kind side by side.
        for kind in sorted(kinds, key=lambda k: -KINDS[k][0] * KINDS[k][1] - 3 * rand.random()):
            w, d = KINDS[kind][0] * CELL, KINDS[kind][1] * CELL
            if (x - w / 2) % CELL or (z - d / 2) % CELL or not fits(x, z, w, d, HIDES.get(kind, 0), taken, lines):
                continue
            if any(k == kind and math.dist((x, z), (a, b)) < 17 for k, a, b in found):
                continue
            found.append((kind, x, z))
            taken.append((x, z, w, d))
            left[kind] -= 1
            break
    return found


def instead():
    """For each building, returns the largest place that fits on its ground, with different kinds side by side."""
    found = []
    for x, z, w, d in BUILDINGS:
        if (x, z) in ((18, 18), (19, 2)):
            continue  # the hall and the gate stay
        kinds = sorted((k for k, v in KINDS.items() if v[0] <= w and v[1] <= d), key=lambda k: (-KINDS[k][0] * KINDS[k][1],
            [f[0] for f in found].count(k), k != "Orchard"))
        found.append((kinds[0], (x + w / 2) * CELL, (z + d / 2) * CELL))
    return found


def write(side, found):
    rand, count = random.Random(3), {}
    rows = []
    for kind, x, z in found:
        count[kind] = count.get(kind, 0) + 1
        w, d, _, lamp = KINDS[kind]
        light = LIGHTS.get(kind)
        kids = ['"Light": { "use": "Props/LampLight", "pos": [%s, 0.5, %s], "scale": 9 }' % light] if lamp else []
        for k, (a, b, turn, works) in enumerate(PEOPLE.get(kind, []) if count[kind] % 3 == 1 or kind == "Market" else []):
            kids.append('"Neighbour %d": { "use": "Prefabs/Region/%sNeighbour", "pos": [%g, 0, %g], "rot": [0, %d, 0]%s }' % (k + 1, side, a, b, turn,
                ', "kids": { "Figure": { "Animation": ["Region/VillagerGather"] } }' if works else ""))
        animal, rooms = ANIMALS.get((side, kind), ("", []))
        for k, room in enumerate(rooms):
            kids.append('"%s %d": { "use": "Prefabs/Region/%s", "pos": [%g, %g, %g] }' % (animal, k + 1, animal, *room))
        if side == "Kovant" and kind == "Tree":
            kids.append('"Wheel": { "MeshFilter": "Region/Life/KovantWheel", "MeshRenderer": { "materials": ["World/Painted"], "castShadows": "Off" }, '
                '"pos": [0, 5.4, -0.5], "Spinner": { "degreesPerSecond": [0, 0, %d] } }' % rand.randint(30, 60))
        rows.append('    "%s %d": { "GroundCover": { "size": [%s, %s], "isObstacle": true%s }, "MeshFilter": "Region/Life/%s%s", '
            '"MeshRenderer": %s, "pos": [%d, 0, %d], "rot": [0, %d, 0]%s }' % (kind, count[kind], w * CELL - .2, d * CELL - .2,
            ', "hides": %d' % HIDES[kind] if kind in HIDES else "", side, kind,
            '{ "materials": ["World/Painted"], "castShadows": "Off" }' if kind in FLAT or (side, kind) == ("Kovant", "Orchard") else '["World/Painted"]', x, z, rand.randint(-9, 9), ', "kids": { %s }' % ", ".join(kids) if kids else ""))
    with open(os.path.join(OUT, side + "Plots.json"), "w") as out:
        out.write("// The small places between the buildings of a town. tools/models/plots.py makes this file.\n{ \"kids\": {\n%s } }\n" % ",\n".join(rows))
    print(side, len(found), count)


places = layout() + instead()
write("Tehlani", places)
write("Kovant", [(kind, *ASIDE.get((kind, x, z), (x, z))) for kind, x, z in places])
