"""The sea around a town: its bed, a picture of the distance from the shore, the patterns of moving water, and the
reflected sky. It follows the shore of Region/Ground; run it again when that has changed."""
import struct, zlib
from shapes import *

TEXTURES = os.path.join(MESHES, "../textures")

STEP, FROM, TO, SEA = 3, -75, 165, -1.9


def land():
    """Yields the corners of all triangles of the ground."""
    for s in read("Region/Ground"):
        for face in s["faces"]:
            corners = [s["points"][i] for i in face]
            for a, b in zip(corners[1:], corners[2:]):
                yield corners[0], a, b


def shore():
    """Returns the line where land and sea meet, in pieces."""
    pieces = []
    for corners in land():
        ends = []
        for a, b in zip(corners, corners[1:] + corners[:1]):
            if (a[1] > SEA) != (b[1] > SEA):
                t = (SEA - a[1]) / (b[1] - a[1])
                ends.append((a[0] + t * (b[0] - a[0]), a[2] + t * (b[2] - a[2])))
        if len(ends) == 2:
            pieces.append(ends)
    return pieces


def dry(n, step):
    """Returns the points of a grid that are on land."""
    found = set()
    for a, b, c in land():
        span = lambda axis: range(max(0, math.ceil((min(p[axis] for p in (a, b, c)) - FROM) / step)),
                                  min(n, math.floor((max(p[axis] for p in (a, b, c)) - FROM) / step) + 1))
        area = (b[0] - a[0]) * (c[2] - a[2]) - (b[2] - a[2]) * (c[0] - a[0])
        if abs(area) < 1e-6:
            continue
        for i in span(0):
            for k in span(2):
                x, z = FROM + i * step - a[0], FROM + k * step - a[2]
                u = (x * (c[2] - a[2]) - z * (c[0] - a[0])) / area
                v = (z * (b[0] - a[0]) - x * (b[2] - a[2])) / area
                if min(u, v) >= -1e-3 and u + v <= 1.001 and a[1] + u * (b[1] - a[1]) + v * (c[1] - a[1]) > SEA:
                    found.add((i, k))
    return found


def away(pieces, n, step):
    """Returns the distance from each point of a grid to the nearest piece of the shore. Each point tries the nearest
    pieces of its neighbors."""
    nearest = {}

    def ask(i, k, piece):
        (ax, az), (bx, bz) = piece
        x, z, wx, wz = FROM + i * step - ax, FROM + k * step - az, bx - ax, bz - az
        t = min(max((x * wx + z * wz) / max(wx * wx + wz * wz, 1e-9), 0), 1)
        d = math.hypot(x - t * wx, z - t * wz)
        if d < nearest.get((i, k), (1e9,))[0]:
            nearest[i, k] = d, piece

    for piece in pieces:
        i, k = (round((piece[0][axis] - FROM) / step) for axis in (0, 1))
        for near in range(9):
            ask(i + near % 3 - 1, k + near // 3 - 1, piece)
    for turn in range(4):
        order = range(n) if turn % 2 == 0 else range(n - 1, -1, -1)
        back = -1 if turn % 2 == 0 else 1
        for k in order:
            for i in order:
                for by in ((back, 0), (0, back), (back, back), (-back, back), (0, 2 * back), (back, 2 * back), (-back, 2 * back)):
                    if (i + by[0], k + by[1]) in nearest:
                        ask(i, k, nearest[i + by[0], k + by[1]][1])
            for i in reversed(order):
                if (i - back, k) in nearest:
                    ask(i, k, nearest[i - back, k][1])
    mean = lambda i, k: [nearest[p][0] for p in ((i + a, k + b) for a in (-1, 0, 1) for b in (-1, 0, 1)) if p in nearest]
    return {(i, k): d if d < 2 * step else sum(mean(i, k)) / len(mean(i, k)) for (i, k), (d, _) in nearest.items()}


def picture(name, n, value):
    """Writes a gray picture, or a colored one if the values are tuples of three. Row 0 is at the bottom."""
    values = [[value(i, k) for i in range(n)] for k in reversed(range(n))]
    color = isinstance(values[0][0], tuple)
    rows = b"".join(b"\0" + bytes(round(255 * min(max(v, 0), 1)) for one in row for v in (one if color else (one,))) for row in values)
    part = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    os.makedirs(os.path.dirname(os.path.join(TEXTURES, name)), exist_ok=True)
    with open(os.path.join(TEXTURES, name + ".png"), "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + part(b"IHDR", struct.pack(">IIBBBBB", n, n, 8, 2 if color else 0, 0, 0, 0)) +
                   part(b"IDAT", zlib.compress(rows, 9)) + part(b"IEND", b""))


def caustics(n, cells, dice):
    """Bright lines between darker cells, tileable."""
    middles = [[(i + dice.uniform(.1, .9), k + dice.uniform(.1, .9)) for k in range(cells)] for i in range(cells)]

    def value(i, k):
        x, y = i * cells / n, k * cells / n
        near = sorted(math.hypot(middles[(int(x) + a) % cells][(int(y) + b) % cells][0] + (int(x) + a) // cells * cells - x,
                                 middles[(int(x) + a) % cells][(int(y) + b) % cells][1] + (int(y) + b) // cells * cells - y)
                      for a in (-1, 0, 1) for b in (-1, 0, 1))
        return max(0, 1 - (near[1] - near[0]) * 3.2) ** 1.6
    return value


def noise(n, cells, dice):
    """Soft patches, tileable."""
    grids = [(c, [[dice.random() for _ in range(c)] for _ in range(c)]) for c in (cells, cells * 2)]
    soft = lambda t: t * t * (3 - 2 * t)

    def value(i, k):
        sum_ = 0
        for (c, grid), fraction in zip(grids, (.65, .35)):
            x, y = i * c / n, k * c / n
            a, b, u, v = int(x), int(y), soft(x % 1), soft(y % 1)
            at = lambda p, q: grid[(a + p) % c][(b + q) % c]
            sum_ += fraction * ((at(0, 0) * (1 - u) + at(1, 0) * u) * (1 - v) + (at(0, 1) * (1 - u) + at(1, 1) * u) * v)
        return sum_
    return value


def sky(n, dice):
    """The sky with clouds, seen straight from below: the horizon is the largest circle that fits."""
    clouds, blue, pale, white = noise(64, 8, dice), (.36, .66, .88), (.78, .87, .9), (1, 1, 1)

    def value(i, k):
        x, z = 2 * (i + .5) / n - 1, 2 * (k + .5) / n - 1
        r = min(x * x + z * z, 1)
        far = 60 / (1.3 - r)  # all clouds are at the same height
        thick = (clouds((x * far + 6400) % 64, (z * far + 6400) % 64) - .5) / .06
        return mix(mix(blue, pale, r), white, min(max(thick, 0), 1) * (1 - r ** 3) * .9)
    return value


def band(m, distance, inland, reach, y, color):
    """Adds the sea bed that is nearer to the shore than `reach`, cell by cell. Cells at its edge are cut."""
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


line = shore()
m = Model("Region/Shelf", "The sea bed around a town: sand, then stones, then the deep.", most=9000)
n = int((TO - FROM) / STEP) + 1
distance, inland = away(line, n, STEP), dry(n, STEP)
far = 900
m._add([([(-far, -7, -far), (-far, -7, far), (far, -7, far), (far, -7, -far)], (.1, .3, .42))])
band(m, distance, inland, 13, -4, (.45, .62, .52))
band(m, distance, inland, 7, -2.7, (.8, .74, .54))
m.write()

# The distance from the shore: black is 4 or more inland, white 24 or more at sea. Each pixel has the value at its
# center.
PIXELS = 256
step = (TO - FROM) / PIXELS
FROM += step / 2
distance, inland = away(line, PIXELS, step), dry(PIXELS, step)
picture("Region/Shore", PIXELS, lambda i, k: (4 + (-1 if (i, k) in inland else 1) * distance[i, k]) / 28)
picture("Light/Caustics", 128, caustics(128, 6, random.Random(3)))
picture("Light/Sky", 256, sky(256, random.Random(6)))
picture("Light/WaterNoise", 128, noise(128, 8, random.Random(4)))
