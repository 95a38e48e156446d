"""The landscapes of the campaign and the structures that victories add to them: content/meshes/Campaign/, and the
colors of the skies.

Everything is flat: the parts of a mesh are drawn in their order, from back to front. Units are those of the screen. A
strip is 6000 wide around its middle, and its ends match, so that it can repeat. Objects that occur many times, such as
firs, are small meshes that people edit by hand.
"""
import json, math, os, random

from shapes import mix

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../content")
HORIZON, HALF, TOP = 196, 3000, 560
WHITE = (255, 255, 255)

# The positions of the battles in the client (CampaignNodeLocations), but 70 higher. If you move them there, change them
# here too.
BATTLES = {"ef_1": (450, -1), "ef_2": (900, 12), "ef_3": (1210, 54), "ef_4": (1470, -42), "ef_5": (1800, 42),
    "ef_6": (2250, 35), "ef_7": (2700, 3), "sr_1": (4050, -29), "sr_2": (4500, -58)}


def lit(color, light):
    return [c * l / 255 for c, l in zip(color, light)]


def save(path, text):
    with open(os.path.join(CONTENT, path), "w") as file:
        file.write(text)


class Drawing:
    def __init__(self, scale=1):
        """scale: of the polygons. Paintings are drawn a hundred times larger than their meshes."""
        self.rows, self.scale = [], scale

    @staticmethod
    def color(color, alpha):
        return [round(max(0, min(255, v)) / 255, 3) for v in color] + ([alpha] if alpha is not None else [])

    @staticmethod
    def short(value, digits=1):
        value = round(value, digits)
        return int(value) if value == int(value) else value

    def flat(self, points, color, alpha=None):
        color = self.color(color, alpha)
        if not self.rows or "faces" not in self.rows[-1] or self.rows[-1]["color"] != color:
            self.rows.append({"shape": "Faces", "color": color, "points": [], "faces": []})
        last = self.rows[-1]
        first, digits = len(last["points"]), 1 if self.scale == 1 else 3
        last["points"] += [[self.short(v * self.scale, digits) for v in p] + [0] for p in points]
        last["faces"].append(list(range(first, first + len(points))))

    def use(self, mesh, x, y, size=1, color=WHITE, high=None, alpha=None):
        """Adds a mesh from content/meshes/Campaign; a negative size mirrors it."""
        high = abs(size) if high is None else high
        self.rows.append({"mesh": "Campaign/" + mesh, "pos": [self.short(x), self.short(y), 0],
            "scale": [round(size, 2), round(high, 2), 1], "color": self.color(color, alpha)})

    def hexagon(self, x, y, r, color, alpha=None, flat=1, turn=.52):
        corners = [math.pi / 3 * i + turn for i in range(6)]
        self.flat([(x + r * math.cos(a), y + r * flat * math.sin(a)) for a in corners], color, alpha)

    def glow(self, x, y, r, color=(255, 206, 120), strength=1.0):
        for k, a in ((4.2, .07), (2.7, .12), (1.7, .22)):
            self.hexagon(x, y, r * k, color, round(a * strength, 3))
        self.hexagon(x, y, r, mix(color, WHITE, .55))

    def write(self, name, about):
        save(f"meshes/Campaign/{name}.json", f"// {about}\n[ " + ",\n  ".join(map(json.dumps, self.rows)) + " ]\n")


# ---- Times of day along the way: upper sky, lower sky, hills, distant water, near water, and the tint of the light
HOURS = {
    "dawn": [(92, 108, 158), (246, 186, 164), (150, 132, 164), (196, 160, 168), (66, 92, 122), (214, 188, 204)],
    "morning": [(96, 164, 204), (252, 230, 190), (132, 168, 178), (176, 208, 200), (52, 124, 142), (255, 244, 222)],
    "noon": [(58, 146, 196), (204, 234, 226), (110, 166, 170), (128, 200, 198), (34, 116, 138), (255, 255, 250)],
    "late": [(92, 142, 180), (250, 222, 164), (140, 152, 150), (190, 192, 164), (50, 108, 124), (255, 236, 200)],
    "sunset": [(104, 84, 136), (255, 164, 98), (146, 96, 118), (232, 144, 104), (72, 70, 104), (244, 180, 150)],
    "dusk": [(50, 50, 100), (188, 108, 128), (88, 70, 112), (138, 92, 126), (38, 46, 86), (160, 136, 172)],
    "night": [(14, 26, 58), (48, 78, 122), (34, 54, 92), (42, 76, 112), (14, 34, 62), (96, 118, 166)],
    "blue": [(22, 48, 88), (104, 150, 170), (50, 84, 118), (82, 126, 148), (20, 54, 82), (122, 150, 184)]}
WAYS = {
    "Emberford": [(-3000, "noon"), (-2600, "late"), (-2130, "sunset"), (-1800, "dusk"), (-1450, "night"),
        (800, "night"), (1350, "dawn"), (2050, "morning"), (2750, "noon"), (3000, "noon")],
    "Saltreach": [(-3000, "night"), (-2300, "night"), (-1500, "blue"), (2200, "blue"), (3000, "night")]}


def hour(way, x):
    x = (x + HALF) % 6000 - HALF
    keys = WAYS[way]
    for (a, p), (b, q) in zip(keys, keys[1:]):
        if a <= x <= b:
            t = (x - a) / (b - a)
            return [mix(u, v, t) for u, v in zip(HOURS[p], HOURS[q])]


def sky(way):
    """Sky and water, at an eighth of their size, as they have no sharp edges."""
    def across(name, k):
        stops = [(f"{(x + HALF) / 6000:.4f}", "#%02x%02x%02x" % HOURS[hour][k]) for x, hour in WAYS[way]]
        return f'<linearGradient id="{name}">' + "".join(
            f'<stop offset="{at}" stop-color="{color}"/>' for at, color in stops) + "</linearGradient>"

    def down(name, *shades):
        return f'<linearGradient id="{name}" x2="0" y2="1">' + "".join(
            f'<stop offset="{at}" stop-color="{color}"/>' for at, color in shades) + "</linearGradient>"

    line, height = (TOP - HORIZON) / 8, TOP // 4
    upper = f'<rect width="750" height="{line}" fill='
    lower = f'<rect y="{line}" width="750" height="{height - line}" fill='
    save(f"sprites/Campaign/{way.lower()}.svg", f"""\
<svg xmlns="http://www.w3.org/2000/svg" width="750" height="{height}" viewBox="0 0 750 {height}">
<defs>{across("a", 0)}
{across("b", 1)}
{across("c", 3)}
{across("d", 4)}
{down("u", (0, "#fff"), (.35, "#ccc"), (1, "#000"))}
{down("w", (0, "#000"), (.5, "#bbb"), (1, "#fff"))}
<mask id="m">{upper}"url(#u)"/></mask><mask id="n">{lower}"url(#w)"/></mask></defs>
{upper}"url(#b)"/>{upper}"url(#a)" mask="url(#m)"/>
{lower}"url(#c)"/>{lower}"url(#d)" mask="url(#n)"/>
</svg>
""")


def spread(R, step, jitter=.3):
    n = round(6000 / step)
    for i in range(n):
        yield -HALF + (i + .5 + R.uniform(-jitter, jitter)) * 6000 / n


def battles_in(names, middle):
    """The positions of the battles in a strip whose middle is at `middle` on the map."""
    return {name: (BATTLES[name][0] - middle, BATTLES[name][1]) for name in names}


def stones(d, way, a, b, y, R):
    """Stepping stones that lead into or out of the chapter. Those between two battles are not part of the landscape,
    because they show the player's progress."""
    for i in range(round((b - a) / 46)):
        x = a + 46 * i
        d.use("Step", x, y + R.uniform(-5, 5), R.uniform(.8, 1.2), hour(way, x)[5])


def stand(d, name, x, y, light, ground=WHITE):
    d.use("Post", x + 82, y - 22, 1, light)
    d.use("Stand", x, y, 1, lit(ground, light))
    d.use("Rock", x + 104, y - 44, .7, light)
    if name in ("ef_1", "ef_3", "ef_7", "sr_1"):
        d.use("Camp", x - 88, y - 22, .9, mix(light, WHITE, .2))
    else:
        d.use("Boat", x - 128, y - 84, .72, light)


def emberford():
    W, R = "Emberford", random.Random(12)
    far = Drawing()
    for x in spread(R, 330):  # stars at night
        if -1700 < x < 900:
            far.use("Stars", x, 390 + R.uniform(-20, 20), 1, (226, 236, 255),
                alpha=round(min(1, (x + 1750) / 500, (950 - x) / 500), 2))
    far.glow(1640, HORIZON + 104, 30, (255, 214, 170))  # sunrise and sunset
    far.glow(-2330, HORIZON + 44, 40, (255, 208, 140))
    moon(far, -1400, 300)
    for x in spread(R, 520):
        h = hour(W, x)
        far.use("Cloud", x, R.uniform(285, 350), R.uniform(.8, 1.5), mix(h[1], WHITE, .25),
            R.uniform(.5, .8), .5 if not -1700 < x < 900 else .12)
    for x in spread(R, 210):
        h = hour(W, x)
        far.use("Peak", x, HORIZON - 6, R.choice((-1, 1)) * R.uniform(.85, 1.45), mix(h[2], h[1], .42),
            R.uniform(.45, .82))
    for x in spread(R, 240):
        h = hour(W, x)
        far.use("Hill", x, HORIZON - 8, R.uniform(.8, 1.2), mix(h[2], lit((70, 130, 110), h[5]), .4),
            R.uniform(.7, 1.1))
    far.write("EmberfordFar", "The Ember Ford: sky and hills, from noon on the left through the night to noon.")

    d = Drawing()
    for x in spread(R, 170, .2):  # the other bank
        h = hour(W, x)
        d.use("Hill", x, HORIZON - 26, 1.05, lit((104, 152, 92), h[5]), .5)
        d.use("Wood", x + 40, HORIZON - 12, R.uniform(.8, 1.05), mix(lit((58, 112, 88), h[5]), h[1], .14),
            R.uniform(.55, .9))
    for x in spread(R, 170, .2):
        h = hour(W, x)
        d.flat([(x - 130, HORIZON - 30), (x - 60, HORIZON - 18), (x + 70, HORIZON - 18), (x + 130, HORIZON - 30),
            (x + 40, HORIZON - 37), (x - 50, HORIZON - 36)], lit((206, 190, 140), h[5]))
    for x in spread(R, 95):  # reflections on the water
        h = hour(W, x)
        y = HORIZON - 50 - R.random() ** 1.4 * 470
        d.use("Glints", x, y, .6 + (HORIZON - y) / 330, mix(h[3], WHITE, .35), alpha=.3)
    for x, c in ((1640, (255, 222, 190)), (-2330, (255, 206, 140)), (-1400, (200, 216, 240))):
        for i in range(7):
            d.use("Glints", x + R.uniform(-14, 14), HORIZON - 52 - i * 36, .5 + i * .1, c, alpha=.55 - i * .05)
    for x, y, s in ((1720, 128, .9), (1800, 116, 1.05), (2330, 134, .8), (-1300, 124, .9), (-300, 120, 1)):
        light = hour(W, x)[5]
        d.use("Hut", x, y, s, light)
        if -1900 < x < 1500:
            d.hexagon(x + 21 * s, y + 26 * s, 15, (255, 206, 120), .25)
            d.hexagon(x + 21 * s, y + 26 * s, 6, (255, 226, 150))
    d.write("EmberfordBank", "The other bank of the Ember Ford.")
    d = Drawing()
    here = battles_in(["ef_1", "ef_2", "ef_3"], -1650) | battles_in(["ef_4", "ef_5", "ef_6", "ef_7"], 4350)
    (first, _), (last, _) = here["ef_1"], here["ef_7"]
    stones(d, W, first - 900, first - 110, -66, R)
    stones(d, W, last + 130, last + 810, -36, R)
    for n, (x, y) in sorted(here.items(), key=lambda battle: -battle[1][1]):
        light = hour(W, x)[5]
        stand(d, n, x, y, light)
        if n in ("ef_2", "ef_5"):
            d.use("Fir", x - 104, y - 24, .62, lit((92, 150, 100), light))
            d.use("Fir", x - 80, y - 18, .46, lit((104, 160, 100), light))
        d.use("Reeds", x - 120, y - 46, .3, lit((120, 168, 92), light))
    light = hour(W, here["ef_5"][0])[5]
    d.use("Boat", here["ef_5"][0] + 190, here["ef_5"][1] - 118, 1.05, light)
    d.use("Boat", 1790, -170, -1.15, hour(W, 1790)[5])
    for x in spread(R, 215):  # plants and rocks in the water, away from the battles
        light, y = hour(W, x)[5], R.choice((R.uniform(30, 110), R.uniform(-330, -200)))
        if any(abs(x - a) < 190 and abs(y - b) < 150 for a, b in here.values()):
            continue
        if abs(x - here["ef_2"][0]) < 210 and y < 0:  # leaves room for a rower
            continue
        k = .5 + (HORIZON - y) / 500
        if R.random() < .5:
            d.use("Lilies", x, y, k, light)
        else:
            d.use("Reeds", x + 26 * k, y + 4, k * .46, lit((104, 156, 96), light))
            d.use("Rock", x, y, k, light)
    d.write("EmberfordFord", "The Ember Ford: an islet for each battle.")

    d = Drawing()
    R = random.Random(5)  # moves faster than the land behind it, so its colors must suit every time of day
    for x in spread(R, 150):
        if R.random() < .3:
            continue
        k = R.uniform(.85, 1.35)
        dark = R.choice(((18, 52, 56), (22, 62, 62), (14, 42, 50)))
        d.use("Reeds", x, -404 + R.uniform(-30, 6), k * R.choice((-1, 1)), dark, k)
    for x in spread(R, 260):
        d.use("Hill", x, -520, .9, (14, 42, 50), R.uniform(1.6, 2))
    d.write("EmberfordReeds", "Reeds on the near bank.")


def moon(d, x, y):
    rim = lambda i, r, by: (x + by + r * math.cos(math.pi / 3 * i + .52), y + r * math.sin(math.pi / 3 * i + .52))
    for i in (1, 2, 3):
        d.flat([rim(i, 27, 0), rim(i + 1, 27, 0), rim(i + 1, 20, 10), rim(i, 20, 10)], (232, 238, 246))


def cape(d, x, h):  # hides where the land of the previous chapter ends
    tones = [mix(h[2], lit(c, h[5]), .55) for c in ((70, 92, 112), (98, 122, 134), (134, 154, 158))]
    y = HORIZON
    d.flat([(x - 330, y - 40), (x - 230, y + 34), (x - 120, y + 96), (x - 40, y - 40)], tones[1])
    d.flat([(x - 120, y + 96), (x - 60, y + 116), (x + 20, y - 40), (x - 70, y - 40)], tones[2])
    d.flat([(x - 60, y + 116), (x + 40, y + 82), (x + 120, y + 30), (x + 250, y - 30), (x - 10, y - 40)], tones[1])
    d.flat([(x + 40, y + 82), (x + 120, y + 30), (x + 250, y - 30), (x + 70, y - 40)], tones[0])
    for i in range(9):
        a = x - 330 + i * 66
        d.flat([(a - 52, y - 44), (a - 20, y - 22 + 9 * (i % 3)), (a + 30, y - 26 + 7 * (i % 2)), (a + 56, y - 43),
            (a, y - 50)], tones[i % 2])


def saltreach():
    W, R = "Saltreach", random.Random(31)
    far = Drawing()
    for x in spread(R, 330):
        if not -1500 < x < 2000:
            far.use("Stars", x, 390, 1, (226, 236, 255), alpha=round(min(1, max(-1450 - x, x - 1950) / 400 + .15), 2))
    for x in spread(R, 480):
        h = hour(W, x)
        far.use("Cloud", x, R.uniform(255, 330), R.uniform(1, 1.7), h[1], .4, .2)
    for x in spread(R, 520):
        if -2500 < x < -1750:
            continue  # the open sea, with a single light at the horizon
        h = hour(W, x)
        far.use("Cliff", x, HORIZON - 8, R.choice((-1, 1)) * R.uniform(1, 1.5), mix(h[2], h[1], .25),
            R.uniform(.45, .8))
        far.use("Hill", x + 150, HORIZON - 8, 1, mix(h[2], h[1], .15), .5)
    cape(far, -2985, hour(W, -3000))
    far.glow(-2225, HORIZON + 13, 8, (255, 214, 130), 1.3)
    far.write("SaltreachFar", "Saltreach: sky and cliffs by night, and one light at the horizon.")
    d = Drawing()
    for x in spread(R, 95):
        h = hour(W, x)
        y = HORIZON - 20 - R.random() ** 1.4 * 500
        if abs(x) > 2600:
            y = min(y, HORIZON - 70)  # not on the cape
        d.use("Glints", x, y, .7 + (HORIZON - y) / 300, mix(h[3], WHITE, .3), alpha=.3)
    for i in range(8):
        d.use("Glints", -2225 + R.uniform(-10, 10), HORIZON - 14 - i * 34, .34 + i * .07, (255, 214, 140),
            alpha=.6 - i * .06)
    here = battles_in(["sr_1", "sr_2"], 6500)
    for x in spread(R, 250):
        y = R.uniform(60, 150)
        if any(abs(x - a) < 210 for a, b in here.values()):
            continue
        d.use("Salt", x, y, R.uniform(.6, 1), hour(W, x)[5])
    for x, y, s in ((-2700, 96, -.6), (-1480, 70, .7), (-600, 90, .7), (700, 80, -.8), (1900, 90, .7)):
        d.use("Wreck", x, y, s, hour(W, x)[5])
    (first, _), (last, _) = here["sr_1"], here["sr_2"]
    stones(d, W, first - 550, first - 110, -60, R)
    stones(d, W, last + 130, last + 900, -80, R)
    for n, (x, y) in here.items():
        light = hour(W, x)[5]
        stand(d, n, x, y, light, (236, 226, 240))
    for x in spread(R, 420):
        y = R.uniform(-330, -210)
        if any(abs(x - a) < 200 and abs(y - b) < 170 for a, b in here.values()):
            continue
        d.use("Salt", x, y, 1.1, hour(W, x)[5])
    d.write("SaltreachShore", "Saltreach: terraces of salt, wrecks, and an islet for each battle.")
    d = Drawing()
    R = random.Random(6)
    for i, x in enumerate(spread(R, 750)):
        d.use("Wreck", x, -430, R.choice((-1, 1)) * R.uniform(1.3, 1.7), (64, 78, 104))
    for x in spread(R, 260):
        d.use("Hill", x, -520, .9, (12, 30, 46), R.uniform(1.5, 1.9))
    d.write("SaltreachWrecks", "Wrecks on the near shore.")


# ---- Paintings: people, and what they have built
def figure(d, x, y, s, parts):
    for points, color in parts:
        d.flat([(x + a * s, y + b * abs(s)) for a, b in points], color)


def widow(d, x, y, s):  # 100 high, looks to the right
    figure(d, x, y, s, [([(-24, 0), (-17, 46), (-9, 64), (2, 64), (4, 0)], (52, 58, 76)),
        ([(4, 0), (2, 64), (12, 62), (18, 44), (25, 0)], (74, 82, 104)),
        ([(-8, 58), (-9, 90), (3, 92), (3, 54)], (196, 188, 168)),
        ([(3, 54), (3, 92), (12, 89), (10, 58)], (236, 228, 208)),
        ([(-6, 78), (-6, 81), (0, 80), (0, 77)], (232, 84, 56)),
        ([(4, 77), (4, 80), (10, 81), (10, 78)], (232, 84, 56)),
        ([(-24, 88), (-8, 104), (4, 106), (4, 86)], (46, 52, 68)),
        ([(4, 86), (4, 106), (14, 102), (27, 88)], (70, 78, 98))])


def husband(d, x, y, s):  # sits, and looks to the left
    figure(d, x, y, s, [([(-34, 0), (-32, 10), (-12, 26), (12, 22), (16, 0), (-8, 0), (-18, 12), (-22, 0)],
        (92, 72, 62)), ([(-14, 14), (-11, 54), (2, 58), (4, 12)], (58, 122, 122)),
        ([(4, 12), (2, 58), (14, 52), (18, 14)], (44, 96, 102)),
        ([(-12, 44), (-34, 30), (-32, 24), (-8, 32)], (66, 134, 132)),
        ([(-34, 31), (-41, 28), (-38, 22), (-32, 24)], (186, 128, 92)),
        ([(-11, 56), (-11, 80), (9, 80), (9, 56)], (186, 128, 92)),
        ([(-15, 68), (-12, 40), (-4, 34), (8, 58), (9, 68)], (240, 238, 228)),
        ([(-8, 72), (-8, 75), (-4, 75), (-4, 72)], (44, 36, 36)),
        ([(-15, 76), (-12, 92), (0, 98), (11, 90), (12, 76)], (198, 74, 52)),
        ([(-15, 74), (-15, 80), (13, 80), (13, 74)], (232, 206, 160))])


def lamp(d, x, y, s=1.0, strength=1.0):
    for k, a in ((58, .08), (38, .13), (24, .22)):
        d.hexagon(x, y, k * s, (255, 204, 116), round(a * strength, 3))
    figure(d, x, y, s, [([(-9, 10), (0, 19), (9, 10)], (84, 66, 58)),
        ([(-7, -11), (-8, 10), (8, 10), (7, -11)], (255, 222, 140)),
        ([(0, -11), (0, 10), (8, 10), (7, -11)], (255, 198, 100)),
        ([(-9, -15), (-9, -10), (9, -10), (9, -15)], (84, 66, 58))])


def stairs(d):  # from the islet up into the crown
    dark, mid, light = (92, 66, 62), (132, 92, 72), (182, 126, 86)
    for a, b in ((-1, 1), (1, 1)):
        d.flat([(a * 46, -96), (a * 126, -104), (a * 78, -74), (a * 44, -30)], mid if a < 0 else dark)
    d.flat([(-74, -100), (-56, 20), (-52, 160), (-66, 390), (-16, 390), (-14, -104)], light)
    d.flat([(-14, -104), (-16, 390), (30, 390), (24, 120), (34, -102)], mid)
    d.flat([(34, -102), (24, 120), (30, 390), (64, 390), (50, 160), (56, 10), (76, -100)], dark)
    for x, y, h in ((-38, -20, 64), (-34, 128, 44), (8, 60, 70), (4, 190, 50), (40, -40, 50)):
        d.flat([(x, y), (x + 3, y + h / 2), (x, y + h), (x - 3, y + h / 2)], (98, 70, 60))
    R = random.Random(7)  # crown
    for row, c in enumerate(((70, 78, 74), (92, 98, 78), (120, 118, 82), (146, 134, 88))):
        for i in range(-5, 6):
            x, y = i * 46 + R.uniform(-12, 12), 214 + row * 46 + abs(i) ** 1.6 * 2.4 + R.uniform(-8, 8)
            k = R.uniform(44, 62)
            d.hexagon(x, y, k, c, None, .74, R.uniform(0, 1))
            d.hexagon(x - k * .2, y + k * .2, k * .6, mix(c, (255, 196, 120), .2 if i < 1 else .08), None, .7,
                R.uniform(0, 1))
    way = []
    for turn in range(2):  # two flights are visible; the one between them is behind the trunk
        for i in range(9):
            t = i / 8
            way.append((-92 + 184 * t, -86 + turn * 150 + 96 * t, 1))
    for i, (x, y, _) in enumerate(way):
        d.flat([(x - 13, y - 7), (x - 13, y), (x + 13, y), (x + 13, y - 7)], (120, 84, 60))
        d.flat([(x - 13, y), (x - 10, y + 5), (x + 15, y + 5), (x + 13, y)], (236, 190, 128))
        d.flat([(x - 1.5, y + 4), (x - 1.5, y + 28), (x + 1.5, y + 28), (x + 1.5, y + 4)], (104, 74, 58))
        if (i + 1) % 9:
            nx, ny, _ = way[i + 1]
            d.flat([(x, y + 25), (x, y + 28), (nx, ny + 28), (nx, ny + 25)], (222, 184, 130))
    d.flat([(70, 8), (70, 15), (128, 15), (128, 8)], (146, 102, 72))
    d.flat([(66, -12), (66, -2), (112, 8), (122, 8)], (112, 80, 62))
    widow(d, 104, 15, .62)
    lamp(d, -100, -38, .8)
    lamp(d, 84, 66, .7)
    lamp(d, -104, 108, .8)
    lamp(d, 96, 188, .8)


def great_light(d):  # all seven lamps, in the top of the tree
    x, y = 0, 52
    for i in range(11):  # rays across the whole sky
        a = -.42 + i * .398
        r = 470 - 120 * (i % 2)
        w = .07
        for k, alpha in ((1, .09), (.66, .12)):
            d.flat([(x, y), (x + r * k * .55 * math.cos(a - w), y + r * k * .5 * math.sin(a - w)),
                (x + r * k * math.cos(a), y + r * k * .9 * math.sin(a)),
                (x + r * k * .55 * math.cos(a + w), y + r * k * .5 * math.sin(a + w))], (255, 218, 140), alpha)
    for k, a in ((236, .028), (204, .034), (172, .045), (140, .06), (108, .1), (82, .2)):
        d.hexagon(x, y, k, (255, 206, 118), a)
    bark, lit_ = (70, 58, 74), (150, 104, 82)
    d.flat([(-40, -140), (-18, -70), (-14, -16), (2, -16), (4, -140)], lit_)
    d.flat([(4, -140), (2, -16), (14, -16), (20, -70), (44, -140)], bark)
    for s in (-1, 1):
        c = lit_ if s < 0 else bark
        d.flat([(s * 2, -46), (s * 52, -4), (s * 84, 60), (s * 92, 58), (s * 64, -12), (s * 12, -66)], c)
        d.flat([(s * 50, -8), (s * 96, 12), (s * 122, 44), (s * 126, 40), (s * 102, 4), (s * 58, -18)], c)
        for a, b, k in ((92, 64, 30), (126, 46, 26), (70, 92, 24), (112, 16, 20)):
            d.flat([(s * (a - k), b), (s * (a - k * .3), b + k * .8), (s * (a + k * .7), b + k * .5),
                (s * (a + k), b - k * .2), (s * a, b - k * .4)], (84, 104, 84) if s < 0 else (60, 80, 84))
    d.flat([(-66, -20), (-58, -8), (58, -8), (66, -20), (48, -30), (-48, -30)], (128, 88, 66))
    d.flat([(-66, -20), (-58, -8), (58, -8), (66, -20)], (214, 150, 96))
    for i in range(6):
        lamp(d, x + 40 * math.cos(math.pi / 3 * i + .52), y + 40 * math.sin(math.pi / 3 * i + .52), .95, .7)
    lamp(d, x, y, 1.35)


def net(d):  # the husband mends it while the widow shouts
    d.flat([(-190, -96), (-158, -128), (150, -130), (196, -92), (176, -56), (150, -86), (-140, -88), (-176, -58)],
        (88, 76, 84))
    d.flat([(-176, -58), (-140, -88), (150, -86), (176, -56), (166, -78), (150, -98), (-146, -100), (-168, -80)],
        (144, 116, 100))
    d.flat([(-150, -88), (-150, -82), (156, -80), (156, -87)], (186, 152, 118))
    for x, h in ((-132, 92), (-8, 86)):
        d.flat([(x - 3, -84), (x - 2, h), (x + 2, h), (x + 3, -84)], (112, 90, 82))
    d.flat([(-132, 86), (-132, 90), (-8, 84), (-8, 80)], (150, 120, 98))
    rope = (206, 196, 172)
    for i in range(8):
        x = -128 + i * 16
        sag = 10 * math.sin(i / 7 * math.pi)
        for a, b in ((0, 1), (1, 0)):
            if 0 <= i + (b - a) * 5 <= 7:
                d.flat([(x, 84 - i * .7), (x + (b - a) * 76, -40 - sag), (x + (b - a) * 76 + 2, -40 - sag),
                    (x + 2, 84 - i * .7)], rope, .8)
    for j in range(5):
        y = 60 - j * 25
        for a, b, c, e in ((-130, y, -70, y - 12), (-70, y - 12, -10, y - 3)):
            d.flat([(a, b), (a, b + 2), (c, e + 2), (c, e)], rope, .8)
    d.flat([(-130, -44), (-70, -60), (-10, -48), (4, -74), (-60, -80), (-134, -74)], (170, 160, 142))
    lamp(d, 40, 30, 1)
    d.flat([(38, 46), (38, 64), (42, 64), (42, 46)], (112, 90, 82))
    d.flat([(-8, 60), (-8, 64), (42, 66), (42, 62)], (112, 90, 82))
    d.flat([(12, -84), (14, -64), (50, -64), (52, -84)], (126, 98, 82))
    husband(d, 32, -64, .9)
    widow(d, 122, -84, -1.08)
    d.flat([(104, -22), (84, 6), (88, 10), (110, -14)], (74, 82, 104))
    d.flat([(84, 6), (78, 14), (84, 17), (90, 10)], (236, 228, 208))
    for a in (-.35, 0, .35):
        d.flat([(84 - 8 * a, 38 + a * 24), (70, 42 + a * 54), (70, 45 + a * 54), (84 - 8 * a, 41 + a * 24)],
            (255, 236, 190))


def stones_of_the_ford(d):  # on the border of two chapters, which is 313 to the left; the path leads between them
    dark, mid, light = (70, 84, 104), (92, 108, 124), (132, 146, 152)
    x0 = -313
    tops = []
    for x, y, h, k in ((x0 - 62, 2, 150, .8), (x0 + 62, -176, 222, 1.15)):
        d.flat([(x - 62 * k, y - 4), (x + 64 * k, y - 6), (x + 38 * k, y - 22 * k), (x - 38 * k, y - 22 * k)],
            (160, 200, 214), .3)
        d.flat([(x - 34 * k, y - 4), (x - 27 * k, y + h * .7), (x - 13 * k, y + h), (x + 3 * k, y + h * .97),
            (x + 5 * k, y - 10)], mid)
        d.flat([(x + 5 * k, y - 10), (x + 3 * k, y + h * .97), (x + 20 * k, y + h * .88), (x + 33 * k, y - 4)], light)
        for a in (-1, 1):
            d.flat([(x + a * 30 * k - 26 * k, y - 10), (x + a * 30 * k - 12 * k, y + 18 * k),
                (x + a * 30 * k + 12 * k, y + 14 * k), (x + a * 30 * k + 27 * k, y - 9)], dark if a < 0 else mid)
        d.flat([(x - 12 * k, y + h * .55), (x - 2 * k, y + h * .55 + 17 * k), (x + 8 * k, y + h * .55),
            (x - 2 * k, y + h * .55 - 17 * k)], (255, 208, 124))
        tops.append((x + 2, y + h * .9))
    (a, b), (c, e) = tops
    at = lambda t: (a + (c - a) * t, b + (e - b) * t - 26 * math.sin(math.pi * t))
    for i in range(8):
        (p, q), (u, v) = at(i / 8), at((i + 1) / 8)
        d.flat([(p, q), (p, q + 3.6), (u, v + 3.6), (u, v)], (206, 182, 140))
        if i in (2, 4, 6):
            d.flat([(p - 7, q + 4), (p + 7, q - 1), (p - 1, q - 20)],
                ((216, 96, 70), (240, 190, 96), (90, 168, 170))[i // 2 - 1])


for way in WAYS:
    sky(way)
emberford()
saltreach()
for name, about, draw in (("WidowsStairs", "The stairs into the great tree, and their guards.", stairs),
    ("GreatLight", "The seven lamps together, in the top of the tree.", great_light),
    ("MendedNet", "A man mends his net by lamplight, while a woman shouts.", net)):
    painting = Drawing(.01)
    draw(painting)
    painting.write(name, about)
border = Drawing()
stones_of_the_ford(border)
border.write("FordStones", "A gate of stones between two chapters.")
