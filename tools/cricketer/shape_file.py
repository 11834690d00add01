"""Writes all parts to a file, which `CricketerShape` (src/view/game/cricketers) reads."""
from cricketer.mesh import PLAIN
from cricketer.prints import position_of
from cricketer.shade import cells_of, light_at
from cricketer.skeleton import BONES

# In the order of `Cloth` (src/view/game/cricketers/cricketer_shape.h). Blush: red cheeks and ears. Side, Yoke and Band: pieces of the shirt that can
# have another colour. Accent: the cricketer's own colour. No part has the material Iris.
MATERIALS = ["Skin", "Blush", "Lips", "Hair", "Brow", "White", "Iris", "Dark", "Shirt", "Side", "Yoke", "Band", "Sleeve", "Trim", "Trousers", "Pad",
             "Accent", "Hat", "Peak", "Steel", "Wood", "Sole", "Ball", "Seam", "Number", "Lens"]


def write(file, body, others):
    """`body`: parts that darken all parts. Each of the other parts darkens only itself."""
    body_cells = set().union(*(cells_of(part) for part in body))
    lines = ["bones " + " ".join(BONES), "cloths " + " ".join(MATERIALS)]
    for part in body + others:
        cells = body_cells if part in body else body_cells | cells_of(part)
        if part.bone == "Bat":
            cells = cells_of(part)  # the bat is drawn at the origin, where the legs would darken it
        vertices, faces = vertices_of(part, cells)
        lines += [f"part {part.name}", f"{len(vertices)} {len(faces)}", *vertices, *faces]
        print(f"{part.name}: {len(faces)} triangles")
    file.write_text("\n".join(lines) + "\n")


def vertices_of(part, cells):
    """Returns the lines of a part's vertices and triangles. Corners at the same point share a vertex, if they also look the same."""
    indices, vertices, faces = {}, [], []
    for face, normals in zip(part.faces, part.normals()):
        corners = []
        for (p, material, uv), normal in zip(face, normals):
            if uv == PLAIN:
                uv = position_of(part.name, material, part.points[p]) or PLAIN
            look = (p, material, uv, tuple(round(n * 12) for n in normal))
            if look not in indices:
                indices[look] = len(vertices)
                vertices.append(vertex(part, p, material, uv, normal, light_at(part, p, material, normal, cells)))
            corners.append(indices[look])
        if len(set(corners)) == 3:
            faces.append(" ".join(map(str, corners)))
    return vertices, faces


def vertex(part, p, material, uv, normal, light):
    """A line with integers: the place in 0.1 mm, the normal, the position in the cloth's image, the light, the bones and the material."""
    bone, other, share = part.bones[p]
    numbers = [*(round(x * 10000) for x in part.points[p]), *(round(n * 127) for n in normal), *(round(x * 1024) for x in uv), round(light * 255),
               BONES.index(bone), BONES.index(other), round(share * 255), MATERIALS.index(material)]
    return " ".join(map(str, numbers))
