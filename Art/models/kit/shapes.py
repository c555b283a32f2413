"""Shapes: each function returns (points, faces). Z is up, 1 unit is 1 metre."""
from math import cos, pi, sin

import bmesh
from mathutils import Vector as V


def lathe(profile, sides=12, phase=0):
    """Turns a profile of (radius, height) round the z axis; radius 0 closes it."""
    points, rings = [], []
    for radius, z in profile:
        rings.append(_ring(points, sides, radius,
                           lambda i: V((radius * cos(2 * pi * (i + phase) / sides),
                                        radius * sin(2 * pi * (i + phase) / sides), z)), V((0, 0, z))))
    return points, _skin(rings, sides)


def ball(radius=1, sides=12, rows=7):
    return lathe([(radius * sin(pi * i / rows), -radius * cos(pi * i / rows)) for i in range(rows + 1)], sides)


def tube(path, radii, sides=8, lobes=None, flat=1.0, cap=True):
    """Sweeps a circle along a path; `flat` below 1 squashes it, `lobes(angle, along)` shapes it."""
    path = [V(p) for p in path]
    points, rings, up = [], [], None
    for k, p in enumerate(path):
        ahead = (path[min(k + 1, len(path) - 1)] - path[max(k - 1, 0)]).normalized()
        if up is None:
            up = V((0, 1, 0)) if abs(ahead.y) < .8 else V((1, 0, 0))
        side = up.cross(ahead).normalized()
        up = ahead.cross(side)
        radius = radii[k] if hasattr(radii, '__len__') else radii

        def corner(i):
            a = 2 * pi * i / sides
            r = radius * (lobes(a, k / (len(path) - 1)) if lobes else 1)
            return p + side * cos(a) * r + up * sin(a) * r * flat
        rings.append(_ring(points, sides, radius, corner, p.copy()))
    faces = _skin(rings, sides)
    if cap:
        faces += [list(r) for r in (rings[0], rings[-1]) if len(set(r)) > 2]
    return points, faces


def spike(base, tip, radius, sides=5):
    return tube([base, tip], [radius, 0], sides)


def band(radius, low, high, thick=.03, sides=14):
    """A belt or ring lying flat round the z axis."""
    inner, outer, edge = radius, radius + thick, (high - low) * .2
    return lathe([(inner, low), (outer, low + edge), (outer, high - edge), (inner, high)], sides)


def curve(points, steps=4):
    """Smooths a few control points, with so many steps between two of them."""
    c = [V(p) for p in points]
    c = [c[0] * 2 - c[1]] + c + [c[-1] * 2 - c[-2]]
    out = []
    for i in range(1, len(c) - 2):
        p, q, r, s = c[i - 1:i + 3]
        for j in range(steps):
            t = j / steps
            out.append(.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t
                             + (3 * q - p - 3 * r + s) * t ** 3))
    return out + [c[-2]]


def taper(path, *radii):
    """One radius for each point of the path, spread smoothly over the radii given."""
    smooth = curve([(r, 0, 0) for r in radii], 8)
    last = len(path) - 1
    out = [max(0, smooth[round(i / last * (len(smooth) - 1))].x) for i in range(last + 1)]
    return out[:-1] + [radii[-1]]


def box(x, y, z, bevel=.02, top=1.0):
    """A bevelled block; `top` widens or narrows its upper side."""
    def fill(mesh):
        bmesh.ops.create_cube(mesh, size=1)
        for v in mesh.verts:
            wide = top if v.co.z > 0 else 1
            v.co = V((v.co.x * x * wide, v.co.y * y * wide, v.co.z * z))
        if bevel:
            bmesh.ops.bevel(mesh, geom=mesh.edges[:] + mesh.verts[:], offset=bevel, segments=1, profile=.5,
                            affect='EDGES')
    return _from_mesh(fill)


def slab(outline, depth, bevel=.015):
    """An outline of (x, z) made thick along y, with bevelled edges."""
    def fill(mesh):
        face = mesh.faces.new([mesh.verts.new((x, -depth / 2, z)) for x, z in outline])
        for part in bmesh.ops.extrude_face_region(mesh, geom=[face])['geom']:
            if isinstance(part, bmesh.types.BMVert):
                part.co.y += depth
        bmesh.ops.recalc_face_normals(mesh, faces=mesh.faces[:])
        if bevel:
            edges = [e for e in mesh.edges if len(e.link_faces) == 2 and e.calc_face_angle(0) > .5]
            bmesh.ops.bevel(mesh, geom=edges, offset=bevel, segments=1, profile=.5, affect='EDGES')
    return _from_mesh(fill)


def sheet(columns, rows, at, thick=.022):
    """A thick cloth: `at(u, t)` places it, u from -1 to 1 across and t from 0 to 1 down."""
    points = []
    for side in (0, 1):
        for j in range(rows):
            for i in range(columns):
                points.append(V(at(i / (columns - 1) * 2 - 1, j / (rows - 1))) + V((0, side * thick, 0)))

    def index(side, i, j):
        return side * columns * rows + j * columns + i
    faces = []
    for j in range(rows - 1):
        for i in range(columns - 1):
            faces.append([index(0, i, j), index(0, i + 1, j), index(0, i + 1, j + 1), index(0, i, j + 1)])
            faces.append([index(1, i, j), index(1, i, j + 1), index(1, i + 1, j + 1), index(1, i + 1, j)])
    rim = [(i, 0) for i in range(columns)] + [(columns - 1, j) for j in range(1, rows)] \
        + [(i, rows - 1) for i in range(columns - 2, -1, -1)] + [(0, j) for j in range(rows - 2, 0, -1)]
    for a, b in zip(rim, rim[1:] + rim[:1]):
        faces.append([index(0, *a), index(0, *b), index(1, *b), index(1, *a)])
    return points, faces


def _ring(points, sides, radius, corner, centre):
    if radius <= 1e-5:
        points.append(centre)
        return [len(points) - 1] * sides
    points += [corner(i) for i in range(sides)]
    return list(range(len(points) - sides, len(points)))


def _skin(rings, sides):
    faces = []
    for a, b in zip(rings, rings[1:]):
        for i in range(sides):
            j = (i + 1) % sides
            face = list(dict.fromkeys([a[i], a[j], b[j], b[i]]))
            if len(face) > 2:
                faces.append(face)
    return faces


def _from_mesh(fill):
    """Blender's bevel orders its points by memory address: sorted here, so that a rebuild gives the same bytes."""
    mesh = bmesh.new()
    fill(mesh)
    mesh.verts.index_update()
    points = [tuple(round(x, 5) + 0.0 for x in v.co) for v in mesh.verts]
    order = sorted(range(len(points)), key=lambda i: points[i])
    place = {old: new for new, old in enumerate(order)}
    faces = []
    for f in mesh.faces:
        face = [place[v.index] for v in f.verts]
        first = face.index(min(face))
        faces.append(face[first:] + face[:first])
    mesh.free()
    return [V(points[i]) for i in order], sorted(faces)
