"""The sea bed around a town: surf, and water that grows deeper in two steps. It follows the shore of Region/Ground; run it
again when that has changed."""
import json, re
from shapes import *

STEP, FROM, TO, SEA = 3, -75, 165, -1.9


def land():
    """The corners of all triangles that rise out of the sea."""
    with open(os.path.join(MESHES, "Region/Ground.json")) as file:
        shapes_ = json.loads(re.sub(r"(?m)^//.*$", "", file.read()))
    for s in shapes_:
        for face in s["faces"]:
            corners = [s["points"][i] for i in face]
            for a, b in zip(corners[1:], corners[2:]):
                yield corners[0], a, b


def shore():
    """Points along the line where land and sea meet."""
    points = set()
    for corners in land():
        for a, b in zip(corners, corners[1:] + corners[:1]):
            if (a[1] > SEA) != (b[1] > SEA):
                t = (SEA - a[1]) / (b[1] - a[1])
                points.add((round(a[0] + t * (b[0] - a[0]), 2), round(a[2] + t * (b[2] - a[2]), 2)))
    return list(points)


def dry():
    """The places of the grid that lie well inland."""
    found = set()
    for a, b, c in land():
        if min(a[1], b[1], c[1]) < SEA:
            continue
        span = lambda axis: range(*(math.ceil((f(p[axis] for p in (a, b, c)) - FROM) / STEP) for f in (min, max)))
        side = lambda p, q, x, z: (q[0] - p[0]) * (z - p[2]) - (q[2] - p[2]) * (x - p[0])
        for i in span(0):
            for k in span(2):
                x, z = FROM + i * STEP, FROM + k * STEP
                if len({side(p, q, x, z) > 0 for p, q in ((a, b), (b, c), (c, a))}) == 1:
                    found.add((i, k))
    return found


def band(m, distance, inland, reach, y, color):
    """All water nearer to the shore than `reach`, in cells whose edges follow that line."""
    n = int((TO - FROM) / STEP)
    faces = []
    for i in range(n):
        for k in range(n):
            ring = [(i, k), (i, k + 1), (i + 1, k + 1), (i + 1, k)]
            values = [reach - distance[c] for c in ring]
            if max(values) <= 0 or all(c in inland for c in ring):
                continue
            face = []
            for q in range(4):
                a, b, va, vb = ring[q], ring[(q + 1) % 4], values[q], values[(q + 1) % 4]
                if va > 0:
                    face.append((FROM + a[0] * STEP, y, FROM + a[1] * STEP))
                if (va > 0) != (vb > 0):
                    t = va / (va - vb)
                    face.append((FROM + (a[0] + t * (b[0] - a[0])) * STEP, y, FROM + (a[1] + t * (b[1] - a[1])) * STEP))
            faces.append((face, color))
    m._add(faces)


m = Model("Region/Shelf", "The sea bed around a town.", most=9000)
line = shore()
n = int((TO - FROM) / STEP) + 1
distance = {(i, k): min(math.hypot(FROM + i * STEP - x, FROM + k * STEP - z) for x, z in line) for i in range(n) for k in range(n)}
far = 900
m._add([([(-far, -7, -far), (-far, -7, far), (far, -7, far), (far, -7, -far)], (.1, .3, .42))])
inland = dry()
band(m, distance, inland, 15, -3.4, (.12, .6, .7))
band(m, distance, inland, 7, -2.6, (.3, .96, .88))
band(m, distance, inland, 1.5, -1.86, (.93, .97, .95))
m.write()
