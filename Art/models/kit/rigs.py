"""Skeletons. A character faces -y; its left side is +x. Each rig brings the clips that all its characters share."""
from dataclasses import dataclass, field
from math import degrees, radians

from mathutils import Euler, Matrix, Vector as V

from . import clips


@dataclass
class Rig:
    """bones: name -> (head, tail, parent), parents first. clips: name -> clips.Clip."""
    bones: dict
    clips: dict = field(default_factory=dict)

    def head(self, bone):
        return V(self.bones[bone][0] if bone in self.bones else self.bones[bone + '.L'][0])

    def tail(self, bone):
        return V(self.bones[bone][1] if bone in self.bones else self.bones[bone + '.L'][1])

    def aimed(self, pose, **directions):
        """The pose with some bones pointing in given directions, as in arm_R=(0, -1, 0) for straight ahead. A fourth
        number twists the bone by so many degrees."""
        pose = dict(pose)
        for name, (head, tail, parent) in self.bones.items():
            wanted = directions.get(name.replace('.', '_'))
            if wanted is None:
                continue
            way = V(wanted[:3]).normalized()
            turn = (V(tail) - V(head)).rotation_difference(way).to_matrix()
            if len(wanted) > 3:
                turn = Matrix.Rotation(radians(wanted[3]), 3, way) @ turn
            local = self.moved(pose)[parent].to_3x3().inverted() @ turn
            pose[name] = tuple(degrees(a) for a in local.to_euler())
        return pose

    def moved(self, pose):
        """Where each bone's points go in a pose: see clips.py for how poses are written."""
        world = {}
        for name, (head, _, parent) in self.bones.items():
            head = V(head)
            turn = Euler([radians(a) for a in pose.get(name, (0, 0, 0))]).to_matrix().to_4x4()
            size = Matrix.Diagonal((*pose.get('size:' + name, (1, 1, 1)), 1))
            place = Matrix.Translation(head + V(pose.get('at:' + name, (0, 0, 0))))
            local = place @ turn @ size @ Matrix.Translation(-head)
            world[name] = world[parent] @ local if parent else local
        return world


def humanoid(leg=.5, hip=.15, torso=.52, shoulder=.31, arm=.5, head=.5, motion=clips.enemy):
    """Two legs, two arms, a head and a cape. `hip` and `shoulder` are half widths."""
    waist, ribs, neck = leg + torso * .3, leg + torso * .65, leg + torso
    bones = {
        'root': ((0, 0, 0), (0, 0, .15), None),
        'hips': ((0, 0, leg), (0, 0, waist), 'root'),
        'spine': ((0, 0, waist), (0, 0, ribs), 'hips'),
        'chest': ((0, 0, ribs), (0, 0, neck), 'spine'),
        'head': ((0, 0, neck), (0, 0, neck + head), 'chest'),
        'cape': ((0, .2, neck - .06), (0, .3, neck - .5), 'chest'),
        'cape2': ((0, .3, neck - .5), (0, .4, neck - .9), 'cape')}
    for side, s in (('.L', 1), ('.R', -1)):
        joint = V((s * shoulder, 0, neck - .1))
        along = V((s * .72, 0, -.69)).normalized()
        elbow, wrist = joint + along * arm * .5, joint + along * arm
        palm = wrist + along * .09
        bones['arm' + side] = (joint, elbow, 'chest')
        bones['fore' + side] = (elbow, wrist, 'arm' + side)
        bones['hand' + side] = (wrist, wrist + along * .15, 'fore' + side)
        bones['prop' + side] = (palm, palm + V((0, -.3, 0)), 'hand' + side)    # a weapon's shaft runs along it
        top, knee = V((s * hip, 0, leg)), V((s * hip * 1.1, -.02, leg * .55))
        ankle = V((s * hip * 1.15, .01, leg * .2))
        bones['thigh' + side] = (top, knee, 'hips')
        bones['shin' + side] = (knee, ankle, 'thigh' + side)
        bones['foot' + side] = (ankle, ankle + V((0, -.16, -.04)), 'shin' + side)
    return Rig(bones, motion(leg))


def quadruped(height=.7, length=.9, width=.2, neck=.45, tail=.5, motion=clips.beast):
    """Four legs, a neck and a tail."""
    front, back = -length / 2, length / 2
    nape = (0, front - neck * .6, height + neck * .8)
    bones = {
        'root': ((0, 0, 0), (0, 0, .15), None),
        'hips': ((0, back, height), (0, 0, height), 'root'),
        'chest': ((0, 0, height), (0, front, height), 'hips'),
        'neck': ((0, front, height), nape, 'chest'),
        'head': (nape, (0, nape[1] - .35, nape[2] - .08), 'neck'),
        'tail': ((0, back, height), (0, back + tail * .5, height + .06), 'hips'),
        'tail2': ((0, back + tail * .5, height + .06), (0, back + tail, height + .1), 'tail')}
    for side, s in (('.L', 1), ('.R', -1)):
        for name, y, bend, parent in (('fore', front + .05, -.02, 'chest'), ('hind', back - .05, .04, 'hips')):
            knee = (s * width, y - bend, height * .5)
            bones[name + 'U' + side] = ((s * width, y, height), knee, parent)
            bones[name + 'D' + side] = (knee, (s * width, y + bend * .6, height * .08), name + 'U' + side)
    return Rig(bones, motion(height))


def chain(*points, motion=None):
    """One bone after the other: tentacles, hopping boxes, things that swing. Names: root, b1, b2, ..."""
    bones = {'root': ((0, 0, 0), (0, 0, .15), None)}
    for i, (a, b) in enumerate(zip(points, points[1:])):
        bones[f'b{i + 1}'] = (a, b, f'b{i}' if i else 'root')
    return Rig(bones, motion() if motion else {})
