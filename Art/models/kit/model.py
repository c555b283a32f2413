"""A model: parts are added one by one and become one mesh, coloured by its points."""
import random
from math import radians

import bmesh
import bpy
from mathutils import Euler, Matrix, Vector as V
from mathutils.bvhtree import BVHTree

from .palette import mix, rgb, royal

SHADE = rgb('29103d')       # hollows drift to violet, never to black


class Model:
    """One mesh with one material. `shade` is the strength of the baked shadows in hollows, `ground` says whether the
    floor darkens it, `smooth` is the widest angle in degrees that still looks round. `size` enlarges all at the end."""

    def __init__(self, name, rig=None, elite=False, shade=.55, ground=True, smooth=38, size=1.0):
        self.name, self.rig, self.elite, self.size = name, rig, elite, size
        self.shade, self.ground, self.smooth = shade, ground, smooth
        self.clips = dict(rig.clips) if rig else {}
        self.points, self.faces, self.colors = [], [], []
        self.glow, self.gloss, self.lava, self.weights = [], [], [], []

    def add(self, shape, color, bone=None, at=(0, 0, 0), rot=(0, 0, 0), scale=1, glow=0, gloss=0, lava=False):
        """color: a name, (bottom, top) or f(point of the shape) -> rgb. bone: a name, or a list whose nearest bones
        share each point. glow from 0 to 1, or f(point). lava: the renderer's flowing lava in place of the colour."""
        points, faces = shape
        scale = V(scale if hasattr(scale, '__len__') else (scale,) * 3)
        place = Matrix.Translation(at) @ Euler([radians(a) for a in rot]).to_matrix().to_4x4() @ Matrix.Diagonal(
            (*scale, 1))
        paint = self._painter(color, points)
        start, mirrored = len(self.points), scale.x * scale.y * scale.z < 0
        for p in points:
            world = place @ p
            self.points.append(world)
            self.glow.append(max(0, min(1, glow(p) if callable(glow) else glow)))
            self.colors.append(royal(paint(p)) if self.elite and self.glow[-1] < .3 else paint(p))
            self.gloss.append(gloss)
            self.lava.append(lava)
            self.weights.append(self._weigh(world, bone))
        self.faces += [[start + i for i in (reversed(f) if mirrored else f)] for f in faces]

    def both(self, shape, color, bone=None, at=(0, 0, 0), rot=(0, 0, 0), scale=1, **look):
        """Adds a part and its mirror image: bone 'arm' becomes arm.L and arm.R."""
        def side(end):
            if bone is None:
                return None
            names = [bone] if isinstance(bone, str) else bone
            return [b if b in self.rig.bones else b + end for b in names]

        def flipped(f):
            return (lambda p: f(V((-p.x, p.y, p.z)))) if callable(f) else f
        self.add(shape, color, side('.L'), at, rot, scale, **look)
        mirror = [V((-p.x, p.y, p.z)) for p in shape[0]], [list(reversed(f)) for f in shape[1]]
        look = {key: flipped(value) for key, value in look.items()}
        self.add(mirror, flipped(color), side('.R'), (-at[0], at[1], at[2]), (rot[0], -rot[1], -rot[2]), scale, **look)

    def move(self, start, offset):
        """Shifts all points added since `start`, which is an earlier len(model.points)."""
        for i in range(start, len(self.points)):
            self.points[i] = self.points[i] + V(offset)

    def transform(self, start, at=(0, 0, 0), rot=(0, 0, 0), scale=1):
        """Scales, turns and shifts all points added since `start`, so that a group can be built around the origin."""
        place = Matrix.LocRotScale(V(at), Euler([radians(a) for a in rot]), V((scale,) * 3))
        for i in range(start, len(self.points)):
            self.points[i] = place @ self.points[i]

    def hold(self, pose):
        """Freezes the model in a pose, for a picture."""
        moved = self.rig.moved(pose)
        self.points = [sum((moved[bone] @ p * part for bone, part in weights.items()), V((0, 0, 0)))
                       for p, weights in zip(self.points, self.weights)]
        return self

    def mesh(self):
        """The finished Blender mesh: normals outwards, shadows baked into the colours."""
        mesh = bpy.data.meshes.new(self.name)
        mesh.from_pydata(self.points, [], self.faces)
        shell = bmesh.new()
        shell.from_mesh(mesh)
        bmesh.ops.recalc_face_normals(shell, faces=shell.faces[:])
        shell.to_mesh(mesh)
        shell.free()
        mesh.use_auto_smooth, mesh.auto_smooth_angle = True, radians(self.smooth)
        for polygon in mesh.polygons:
            polygon.use_smooth = True
        layer = mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'POINT')
        for i, hidden in enumerate(self._hollows(mesh)):
            layer.data[i].color = (*mix(self.colors[i], SHADE, min(.8, hidden * self.shade * 2 * (1 - self.glow[i]))),
                                   1)
        mesh.color_attributes.active_color = layer
        return mesh

    @staticmethod
    def _painter(color, points):
        if callable(color):
            return lambda p: rgb(color(p))
        if isinstance(color, tuple) and len(color) == 2:
            low, high = min(p.z for p in points), max(p.z for p in points)
            return lambda p: mix(color[0], color[1], (p.z - low) / (high - low + 1e-6))
        plain = rgb(color)
        return lambda p: plain

    def _weigh(self, point, bone):
        if not self.rig:
            return {}
        names = [bone or 'root'] if bone is None or isinstance(bone, str) else bone
        if len(names) == 1:
            return {names[0]: 1}
        near = {}
        for name in names:
            head, tail = self.rig.head(name), self.rig.tail(name)
            along = tail - head
            part = max(0, min(1, (point - head).dot(along) / max(along.dot(along), 1e-9)))
            near[name] = 1 / ((point - head - along * part).length + .02) ** 4
        top = sorted(near.items(), key=lambda item: -item[1])[:2]
        total = sum(weight for _, weight in top)
        return {name: weight / total for name, weight in top}

    def _hollows(self, mesh, rays=40, reach=.45):
        """How hidden each point is, from 0 to 1."""
        dice, around = random.Random(7), []
        while len(around) < rays:
            d = V((dice.uniform(-1, 1), dice.uniform(-1, 1), dice.uniform(-1, 1)))
            if .1 < d.length < 1:
                around.append(d.normalized())
        tree = BVHTree.FromPolygons(self.points, self.faces)
        for v in mesh.vertices:
            start, hit, total = v.co + v.normal * .012, 0, 0
            for d in around:
                facing = d.dot(v.normal)
                if facing < .1:
                    continue
                total += facing
                distance = tree.ray_cast(start, d, reach)[3]
                if distance is not None:
                    hit += facing * (1 - distance / reach)
                elif self.ground and d.z < 0 and 0 < start.z / -d.z < reach:
                    hit += facing * .6 * (1 - start.z / -d.z / reach)
            yield min(1, hit / max(total, 1e-6))
