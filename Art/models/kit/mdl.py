"""Writes models as the game reads them: x right, y up, z forward, and clips as skin matrices 30 times a second."""
import struct

import bpy
import numpy as np

RATE = 30
LAVA = 127                                                              # material number of flowing lava
GAME = np.array([[-1, 0, 0, 0], [0, 0, 1, 0], [0, -1, 0, 0], [0, 0, 0, 1]], float)       # from Blender's space


def save(model, path):
    vertices, indices, points = pack_mesh(model)
    bones = list(model.rig.bones) if model.rig else []
    clips, frames = b'', []
    for name in sorted(model.clips):
        clip = model.clips[name]
        count = max(2, round(clip.seconds * RATE) + 1)
        clips += text(name) + struct.pack('<fii', clip.seconds, len(frames), count)
        poses = np.array([skin(model, clip.pose(i / (count - 1))) for i in range(count)])
        frames += list(lifted(model, poses) if clip.grounded else poses)
    radius = np.hypot(points[:, 0], points[:, 2]).max()
    with open(path, 'wb') as file:
        file.write(b'MDL1' + struct.pack('<5i2f', len(vertices), len(indices), len(bones), len(model.clips),
                                         len(frames), points[:, 1].max(), radius))
        file.write(vertices.tobytes() + indices.astype('<u2').tobytes())
        file.write(b''.join(map(text, bones)) + b''.join(rest(model, b) for b in bones))
        file.write(clips + np.array(frames, '<f2').tobytes())
    return len(indices) // 3


def pack_mesh(model):
    """28 bytes a vertex: place, normal and material, outline normal and gloss, colour and glow, two joints."""
    mesh = model.mesh()
    mesh.calc_loop_triangles()
    mesh.calc_normals_split()
    corners = np.empty(len(mesh.loop_triangles) * 3, np.int32)
    mesh.loop_triangles.foreach_get('loops', corners)
    owner = np.empty(len(mesh.loops), np.int32)
    mesh.loops.foreach_get('vertex_index', owner)
    normals = np.empty(len(mesh.loops) * 3, np.float32)
    mesh.loops.foreach_get('normal', normals)
    normals = turned(normals.reshape(-1, 3))
    colors = np.empty(len(mesh.vertices) * 4, np.float32)
    mesh.color_attributes['Col'].data.foreach_get('color', colors)
    bpy.data.meshes.remove(mesh)

    key = np.column_stack([owner, np.rint(normals * 127)]).astype(np.int32)[corners]
    unique, indices = np.unique(key, axis=0, return_inverse=True)
    if len(unique) > 65536:
        raise ValueError(f'{model.name}: {len(unique)} vertices are too many for one mesh')
    at, normal = unique[:, 0], unique[:, 1:] / 127
    points = turned(np.array(model.points, np.float32))[at] * np.float32(model.size)
    _, place = np.unique(np.rint(points * 2000).astype(np.int32), axis=0, return_inverse=True)
    hull = np.zeros((place.max() + 1, 3))
    np.add.at(hull, place, normal)
    hull = hull[place]
    length = np.linalg.norm(hull, axis=1, keepdims=True)
    hull = np.where(length > 1e-3, hull / np.maximum(length, 1e-3), normal)

    def signed(x):
        return np.rint(np.clip(x, -1, 1) * 127).astype(np.int8).view(np.uint8)

    def unsigned(x):
        return np.rint(np.clip(x, 0, 1) * 255).astype(np.uint8)

    def column(values):
        return np.array(values, np.float32)[at, None]
    joints = np.array([joint_bytes(model, w) for w in model.weights], np.uint8)[at]
    packed = np.hstack([points.astype('<f4').view(np.uint8).reshape(-1, 12),
                        signed(normal), signed(column(model.lava) * LAVA / 127), signed(hull),
                        signed(column(model.gloss)), unsigned(colors.reshape(-1, 4)[at, :3]),
                        unsigned(column(model.glow)), joints])
    return packed, indices, points


def joint_bytes(model, weights):
    if not weights:
        return 0, 0, 255, 0
    names = list(model.rig.bones)
    first, second = (list(weights) * 2)[:2]
    return names.index(first), names.index(second), round(weights[first] * 255), 0


def skin(model, pose):
    """The three upper rows of each bone's matrix in the game's space."""
    return [(GAME @ np.array(m) @ GAME.T)[:3] * [1, 1, 1, model.size] for m in model.rig.moved(pose).values()]


def lifted(model, poses):
    """Raises each frame until its lowest point lies on the floor."""
    points = turned(np.array(model.points, np.float32)) * model.size
    joints = np.array([joint_bytes(model, w) for w in model.weights])
    part = joints[:, 2, None] / 255
    for pose in poses:
        up = pose[:, 1]
        mixed = up[joints[:, 0]] * part + up[joints[:, 1]] * (1 - part)
        lowest = ((mixed[:, :3] * points).sum(1) + mixed[:, 3]).min()
        pose[:, 1, 3] += max(0, -lowest)
    return poses


def rest(model, bone):
    """Where a bone stands at rest, its y axis along the bone: things are hung on it."""
    head, tail = model.rig.head(bone), model.rig.tail(bone)
    axes = np.array(bpy.types.Bone.MatrixFromAxisRoll((tail - head).normalized(), 0))
    matrix = np.eye(4)
    matrix[:3, :3] = turned(axes.T) * [[-1], [1], [1]]
    matrix[3, :3] = turned(np.array([head]))[0] * model.size
    return (matrix + 0.0).astype('<f4').tobytes()


def turned(vectors):
    return vectors @ GAME[:3, :3].T.astype(np.float32)


def text(value):
    return bytes([len(value)]) + value.encode()
