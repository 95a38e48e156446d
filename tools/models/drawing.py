"""Draws models as sprites, so that pictures show exactly what stands in the world.

    draw("icn_stool_01", [m], size=48)
"""
import math, os
from shapes import MESHES, Model, read

SPRITES = os.path.join(MESHES, "../sprites/UI")
SUN = (-.5, .62, -.6)  # from the upper left, behind the viewer


def mesh(name, x=0, y=0, z=0):
    """Loads a written mesh, moved to a position."""
    m = Model(name, "")
    m.shapes = read(name)
    for shape in m.shapes:
        shape["points"] = [(a + x, b + y, c + z) for a, b, c in shape["points"]]
    return m


def _cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


class Part:
    """A flat face as the viewer sees it: x to the right and y down in units of the sprite, z away from the eye."""
    def __init__(self, points, color, plane):
        self.points, self.color, self.plane = points, color, plane  # z = a x + b y + c

    def depth(self, x, y):
        return self.plane[0] * x + self.plane[1] * y + self.plane[2]

    def cells(self, size, high, fine):
        """Yields the cells of a fine grid that the face covers, with its depth in each."""
        ys = [p[1] for p in self.points]
        for row in range(max(0, math.ceil(min(ys) * fine - .5)), min(high * fine, math.floor(max(ys) * fine - .5) + 1)):
            y = (row + .5) / fine
            cuts = sorted(a[0] + (y - a[1]) / (b[1] - a[1]) * (b[0] - a[0])
                          for a, b in zip(self.points, self.points[1:] + self.points[:1]) if (a[1] <= y) != (b[1] <= y))
            for left, right in zip(cuts[::2], cuts[1::2]):
                for col in range(max(0, math.ceil(left * fine - .5)), min(size * fine, math.floor(right * fine - .5) + 1)):
                    yield row * size * fine + col, self.depth((col + .5) / fine, y)

    def split(self, other):
        """Splits the face where it crosses the plane of another one."""
        sides = [p[2] - other.depth(p[0], p[1]) for p in self.points]
        halves = []
        for sign in (1, -1):
            half = []
            for (p, s), (q, t) in zip(zip(self.points, sides), zip(self.points[1:] + self.points[:1], sides[1:] + sides[:1])):
                if s * sign >= 0:
                    half.append(p)
                if s * t < 0:
                    half.append(tuple(a + (b - a) * s / (s - t) for a, b in zip(p, q)))
            if len(half) > 2:
                halves.append(Part(half, self.color, self.plane))
        return halves


def _parts(models, scale, turn, tilt, middle, top):
    a, b = math.radians(turn), -math.radians(tilt)
    length = math.sqrt(sum(v * v for v in SUN))
    for shape in (s for m in models for s in m.shapes):
        color = shape["color"]
        for face in shape["faces"]:
            seen = []
            for x, y, z in (shape["points"][i] for i in face):
                x, z = x * math.cos(a) + z * math.sin(a), -x * math.sin(a) + z * math.cos(a)
                y, z = y * math.cos(b) - z * math.sin(b), y * math.sin(b) + z * math.cos(b)
                seen.append((x, y, z))
            normal = _cross([q - p for p, q in zip(seen[0], seen[1])], [q - p for p, q in zip(seen[0], seen[2])])
            size = math.sqrt(sum(v * v for v in normal))
            if not size or normal[2] / size > -.02:
                continue
            normal = [v / size for v in normal]
            light = max(0, sum(n * s for n, s in zip(normal, SUN))) / length
            if len(color) > 3 and color[3] < 1:
                tone = [min(1, c * 1.05 + .04) for c in color[:3]]  # emissive
            else:
                tone = [min(1, c * (k + .56 * light + .07 * normal[1])) for c, k in zip(color, (.56, .58, .62))]
            points = [((x - middle) * scale, (top - y) * scale, z * scale) for x, y, z in seen]
            plane = [-normal[0] / normal[2], normal[1] / normal[2]]
            plane.append(points[0][2] - plane[0] * points[0][0] - plane[1] * points[0][1])
            yield Part(points, "#" + "".join(f"{round(c * 255):02x}" for c in tone), plane)


def _layers(parts, size, high, fine):
    """Finds which faces are visible and in how many cells, and which must be drawn before which others."""
    cells = {}
    for i, part in enumerate(parts):
        for cell, depth in part.cells(size, high, fine):
            cells.setdefault(cell, []).append((depth, i))
    seen, below = {}, {}
    for stack in cells.values():
        depth, first = min(stack)
        seen[first] = seen.get(first, 0) + 1
        for other, i in stack:
            if i != first and other - depth > .02:
                below[i, first] = below.get((i, first), 0) + 1
    return seen, below


def draw(name, models, size=128, scale=None, turn=24, tilt=-7, middle=0, top=2, high=None, folder=SPRITES):
    """Draws the models as one sprite. scale: units of the sprite for 1 in the model; by default, the models fill the
    sprite. middle, top: with a scale, the point of the model at the middle of the sprite's upper edge. high: the
    sprite's height, if it is not square. turn, tilt: the view in degrees, from the right and from above."""
    if not scale:
        parts = list(_parts(models, 1, turn, tilt, 0, 0))
        xs, ys = [p[0] for part in parts for p in part.points], [-p[1] for part in parts for p in part.points]
        scale = (size - 3) / max(max(xs) - min(xs), max(ys) - min(ys))
        middle, top = (min(xs) + max(xs) - size / scale) / 2, (min(ys) + max(ys) + size / scale) / 2
    else:
        middle -= size / scale / 2
    high = high or size
    parts = list(_parts(models, scale, turn, tilt, middle, top))
    fine = 3 if size < 100 else 2
    for _ in range(5):  # until no faces cross any more
        seen, below = _layers(parts, size, high, fine)
        through = {}
        for (a, b), count in below.items():
            if a in seen and b in seen and below.get((b, a), 0) > 1 and count > 1:
                through.setdefault(max(a, b), min(a, b))
        if not through:
            break
        parts = [half for i, part in enumerate(parts) if i in seen
                 for half in (part.split(parts[through[i]]) if i in through else [part])]
    seen, below = _layers(parts, size, high, fine)
    left = {i for i, count in seen.items() if count > 1}
    weight = {i: 0 for i in left}
    above = {i: [] for i in left}
    for (a, b), count in below.items():
        if a in left and b in left:
            weight[b] += count
            above[a].append((b, count))
    order = []
    while left:
        last = order[-1] if order else None
        i = min(left, key=lambda i: (weight[i], last is None or parts[i].color != parts[last].color, i))
        left.remove(i)
        order.append(i)
        for b, count in above[i]:
            weight[b] -= count
    paths = []
    for i in order:
        d = "M" + " ".join(f"{x:.1f} {y:.1f}".replace(".0", "") for x, y, _ in parts[i].points) + "Z"
        if paths and paths[-1][0] == parts[i].color:
            paths[-1][1] += d
        else:
            paths.append([parts[i].color, d])
    with open(os.path.join(folder, name + ".svg"), "w") as out:
        out.write(f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{high}" viewBox="0 0 {size} {high}" '
                  'stroke-width=".35" stroke-linejoin="round">\n')
        out.writelines(f'  <path d="{d}" fill="{color}" stroke="{color}"/>\n' for color, d in paths)
        out.write("</svg>\n")
    print("%-28s %4d faces" % (name, len(order)))
