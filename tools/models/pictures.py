"""Draws each building as it stands in the town: sprites/UI/icn_*_01.svg, from its meshes. Run it when one of them has
changed.

It renders the model from the player's view, a little from the side, and writes the outline of each area of one
color."""
import math, os, sys
from shapes import MESHES, read

SPRITES = os.path.join(MESHES, "../sprites/UI")
PIXELS, SIZE, MARGIN = 384, 96, 3  # size of the raster that finds hidden faces; size and margin of the drawing
TURN, TILT = math.radians(-24), math.radians(33)
SUN = (-.42, .74, -.53)
LEAST, STRAY = 16, 1.15  # minimum area for an outline, and its maximum deviation, in pixels


def placed(part):
    """Applies the transform of a part in the same order as the engine: scale, rotation about z, x, then y, and
    position."""
    (px, py, pz), (sx, sy, sz) = part.get("pos", [0, 0, 0]), part.get("scale", [1, 1, 1])
    a, b, c = (math.radians(v) for v in part.get("rot", [0, 0, 0]))
    def inner(p):
        x, y, z = p[0] * sx, p[1] * sy, p[2] * sz
        x, y = x * math.cos(c) - y * math.sin(c), x * math.sin(c) + y * math.cos(c)
        y, z = y * math.cos(a) - z * math.sin(a), y * math.sin(a) + z * math.cos(a)
        x, z = x * math.cos(b) + z * math.sin(b), -x * math.sin(b) + z * math.cos(b)
        return x + px, y + py, z + pz
    return inner


def faces(part):
    """Returns the polygons of a part, each as a list of its corners."""
    kind = part.get("shape")
    if kind == "Faces":
        return [[part["points"][i] for i in face] for face in part["faces"]]
    if kind == "Cube":
        corner = [(x, y, z) for x in (-.5, .5) for y in (-.5, .5) for z in (-.5, .5)]
        return [[corner[i] for i in f] for f in ((0, 2, 6, 4), (5, 7, 3, 1), (1, 3, 2, 0), (4, 6, 7, 5), (2, 3, 7, 6), (1, 0, 4, 5))]
    sides, top = (part.get("sides", 6) if kind == "Prism" else 16), part.get("top", 1)
    if kind == "Sphere":
        rings = [(math.sin(math.pi * i / 6) / 2, -math.cos(math.pi * i / 6) / 2) for i in range(7)]
    else:
        rings = [(.5, -.5), (.5 * top, .5)]
    at = lambda r, h, k: (r * math.cos(2 * math.pi * k / sides), h, r * math.sin(2 * math.pi * k / sides))
    found = [[at(*low, k), at(*high, k), at(*high, k + 1), at(*low, k + 1)] for low, high in zip(rings, rings[1:]) for k in range(sides)]
    return found + [[at(*rings[-1], k) for k in range(sides)][::-1]]


def polygons(name, place=lambda p: p, tint=(1, 1, 1)):
    for part in read(name):
        own = placed(part)
        color = part.get("color", [1, 1, 1])
        seen = [a * b for a, b in zip(color, tint)]
        if "mesh" in part:
            yield from polygons(part["mesh"], lambda p, own=own: place(own(p)), seen)
        else:
            for face in faces(part):
                yield [place(own(p)) for p in face], seen, len(color) > 3 and color[3] < .5


def shaded(corners, color, shines):
    u, v = ([b - a for a, b in zip(corners[0], corners[i])] for i in (1, 2))
    n = (u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0])
    length = math.sqrt(sum(a * a for a in n)) or 1
    light = sum(a * b for a, b in zip(n, SUN)) / length
    k = 1.3 if shines else .74 + .6 * max(0, light)
    cool = (1, 1, 1) if light > .05 or shines else (.92, .97, 1.1)
    return tuple(min(255, round(255 * c * k * t / 5) * 5) for c, t in zip(color, cool))


def seen(p):
    x, y, z = p
    x, z = x * math.cos(TURN) + z * math.sin(TURN), -x * math.sin(TURN) + z * math.cos(TURN)
    return x, -(y * math.cos(TILT) + z * math.sin(TILT)), z * math.cos(TILT) - y * math.sin(TILT)


def raster(meshes):
    found = []
    for mesh in meshes:
        for corners, color, shines in polygons(mesh):
            flat = [seen(p) for p in corners]
            area = sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(flat, flat[1:] + flat[:1]))
            if area > 1e-6:  # clockwise: faces the viewer
                found.append((flat, shaded(corners, color, shines)))
    xs, ys = ([p[i] for f, _ in found for p in f] for i in (0, 1))
    k = PIXELS * (1 - 2 * MARGIN / SIZE) / max(max(xs) - min(xs), max(ys) - min(ys))
    dx, dy = (PIXELS / 2 - k * (max(v) + min(v)) / 2 for v in (xs, ys))
    depth, picture = [1e9] * PIXELS ** 2, [None] * PIXELS ** 2
    for flat, color in found:
        points = [(x * k + dx, y * k + dy, z) for x, y, z in flat]
        for i in range(1, len(points) - 1):
            a, b, c = points[0], points[i], points[i + 1]
            area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0])
            if abs(area) < 1e-9:
                continue
            for y in range(max(0, math.ceil(min(a[1], b[1], c[1]) - .5)), min(PIXELS - 1, math.floor(max(a[1], b[1], c[1]) - .5)) + 1):
                cuts = []
                for p, q in ((a, b), (b, c), (c, a)):
                    if (p[1] > y + .5) != (q[1] > y + .5):
                        t = (y + .5 - p[1]) / (q[1] - p[1])
                        cuts.append((p[0] + t * (q[0] - p[0]), p[2] + t * (q[2] - p[2])))
                if len(cuts) < 2:
                    continue
                (x1, z1), (x2, z2) = sorted(cuts[:2])
                slope = (z2 - z1) / (x2 - x1) if x2 - x1 > 1e-9 else 0
                for x in range(max(0, math.ceil(x1 - .5)), min(PIXELS - 1, math.floor(x2 - .5)) + 1):
                    z = z1 + (x + .5 - x1) * slope
                    if z < depth[y * PIXELS + x]:
                        depth[y * PIXELS + x], picture[y * PIXELS + x] = z, color
    return picture


def areas(picture):
    """Yields the connected pixels of one color."""
    known = [False] * len(picture)
    for start, color in enumerate(picture):
        if known[start]:
            continue
        known[start], open_, area = True, [start], []
        while open_:
            i = open_.pop()
            area.append(i)
            for j in ((i - 1) if i % PIXELS else -1, (i + 1) if (i + 1) % PIXELS else -1, i - PIXELS, i + PIXELS):
                if 0 <= j < len(picture) and not known[j] and picture[j] == color:
                    known[j] = True
                    open_.append(j)
        yield color, area


def outline(area):
    """Returns the outer line of an area, clockwise, along the corners of pixels."""
    inside = set(area)
    x, y = min(area) % PIXELS, min(area) // PIXELS
    here, way, line = (x, y), (1, 0), []
    has = lambda x, y: 0 <= x < PIXELS and y * PIXELS + x in inside
    while True:
        line.append(here)
        here = here[0] + way[0], here[1] + way[1]
        dx, dy = way
        ahead = lambda side: (here[0] + ((dx - 1) // 2 if dx else (-1 if (dy > 0) == (side > 0) else 0)),
                              here[1] + ((dy - 1) // 2 if dy else (0 if (dx > 0) == (side > 0) else -1)))
        if has(*ahead(-1)):
            way = dy, -dx
        elif not has(*ahead(1)):
            way = -dy, dx
        if here == line[0]:
            return line


def simple(line):
    """Removes points from a line, within the maximum deviation."""
    def between(a, b):
        (ax, ay), (bx, by) = line[a], line[b % len(line)]
        length = math.hypot(bx - ax, by - ay)
        worst, at = 0, None
        for i in range(a + 1, b):
            x, y = line[i]
            d = abs((bx - ax) * (ay - y) - (ax - x) * (by - ay)) / length if length else math.hypot(x - ax, y - ay)
            if d > worst:
                worst, at = d, i
        return between(a, at) + between(at, b) if worst > STRAY else [line[a]]
    half = max(range(len(line)), key=lambda i: math.dist(line[i], line[0]))
    return between(0, half) + between(half, len(line))


def draw(icon, *meshes):
    picture = raster(meshes)
    for _ in range(3):  # areas that are too small take a neighboring color
        for color, area in list(areas(picture)):
            if len(area) < LEAST:
                around = [picture[j] for i in area for j in (i - 1, i + 1, i - PIXELS, i + PIXELS)
                    if 0 <= j < len(picture) and picture[j] != color]
                for i in area:
                    picture[i] = max(set(around), key=around.count) if around else color
    paths = []
    for color, area in areas(picture):
        if color:
            points = simple(outline(area))
            if len(points) > 2:
                size = abs(sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(points, points[1:] + points[:1])))
                paths.append((size, "M" + " ".join("%g %g" % tuple(round(v * SIZE / PIXELS, 1) for v in p) for p in points) + "Z", "#%02x%02x%02x" % color))
    rows, last = [], None
    for _, path, color in sorted(paths, key=lambda p: -p[0]):
        if color == last:
            rows[-1][0] += path
        else:
            rows.append([path, color])
        last = color
    with open(os.path.join(SPRITES, "icn_%s_01.svg" % icon), "w") as out:
        out.write('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="0 0 %d %d" stroke-width=".45" stroke-linejoin="round">\n'
            % ((SIZE,) * 4) + "".join('  <path d="%s" fill="%s" stroke="%s"/>\n' % (d, c, c) for d, c in rows) + "</svg>\n")
    print("%-26s %4d areas" % (icon, len(paths)))


HOUSES = {"commons": "Commons", "kiln": "Kiln", "store": "Store", "rest": "Rest", "lodge": "Lodge", "yard": "Yard", "totem": "Totem", "lore": "Lore",
    "loreOrder": "LoreOrder", "harvesterWood": "Wood", "harvesterFood": "Food"}
only = sys.argv[1:]
for short, side, own in (("tl", "Tehlani", ("charm", "Charm")), ("kovant", "Kovant", ("tool", "Tool"))):
    for icon, mesh in [*HOUSES.items(), own]:
        if not only or icon in only:
            draw("%s_%s" % (short, icon), "Region/" + side + mesh)
    if not only or "gate" in only:
        draw(short + "_gate", "Region/%sGate" % side, "Region/%sGateWhole" % side)
