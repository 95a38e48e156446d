"""Makes simple versions of the woods and mounts on the map, which are shown from far away. They are made from the
detailed meshes: woods keep every tree with a fifth of its triangles, mounts keep their largest parts, with two fifths
of the triangles in all."""
import glob, json, os
from shapes import MESHES, read

CROWNS = {"World/Trees/Crown": "World/Trees/Far/Crown", "World/Trees/Fir": "World/Trees/Far/Fir"}


def write(name, parts):
    folder, file = os.path.split(name)
    os.makedirs(os.path.join(MESHES, folder, "Far"), exist_ok=True)
    with open(os.path.join(MESHES, folder, "Far", file + ".json"), "w", encoding="utf-8") as far:
        far.write("// Made by tools/models/far.py.\n[\n  " + ",\n  ".join(json.dumps(part) for part in parts) + "\n]\n")


def tree(part):
    """Returns a simpler part of a wood, or None if it would not be visible."""
    if part.get("mesh") in CROWNS:
        return {**part, "mesh": CROWNS[part["mesh"]]}
    if part["shape"] != "Faces":
        return None  # trunks
    points = part["points"][::2]
    return {**part, "points": points, "faces": [list(range(len(points)))]}


def triangles(part):
    if "mesh" in part:
        return sum(map(triangles, read(part["mesh"])))
    if part["shape"] == "Faces":
        return sum(len(face) - 2 for face in part["faces"])
    if part["shape"] == "Cube":
        return 10 if part.get("open") else 12
    sides = part["sides"]
    top = sides if part.get("top") == 0 else 3 * sides - 2
    return top if part.get("open") else top + sides - 2


def size(part):
    if part.get("shape") == "Faces":
        spans = [max(axis) - min(axis) for axis in zip(*part["points"])]
    else:
        spans = part.get("scale", [1, 1, 1])
    return sorted(spans)[1] * sorted(spans)[2]


def largest(parts):
    """Returns the parts that cover the most. Parts of the same size, such as the planks of a fence, count together."""
    def together(part):
        return sum(size(other) for other in parts if other.get("scale") == part.get("scale"))
    room = sum(map(triangles, parts)) * 0.4
    kept = []
    for part in sorted(parts, key=together, reverse=True):
        room -= triangles(part)
        if room < 0:
            break
        kept.append(part)
    return [part for part in parts if part in kept]


def names(pattern):
    files = glob.glob(os.path.join(MESHES, "World", pattern + ".json"))
    return sorted(os.path.relpath(file, MESHES)[:-len(".json")] for file in files)


for name in names("Trees/*[0-9]"):
    write(name, [part for part in map(tree, read(name)) if part])
for name in names("*/Beast") + names("*/Walker"):
    write(name, largest(read(name)))
