"""blender -b -P studio.py -- <folder> <names>: photographs relics on a clear ground, with inked edges."""
import sys
from math import radians
from pathlib import Path

import bpy
from mathutils import Euler, Matrix, Vector as V

HERE = Path(__file__).parent
sys.path[:0] = [str(HERE), str(HERE / 'relics'), str(HERE.parent / 'models')]
from bench import RELICS, Relic, rgb        # noqa: E402
from kit import make                        # noqa: E402

LIGHTS = (      # colour, strength, direction in degrees, softness
    ((1, .93, .8), 3.1, (48, 0, -38), 12), ((.45, .7, 1), 2.2, (62, 0, 150), 20),       # key, cool rim
    ((1, .45, .2), 1.1, (112, 0, 60), 40), ((1, .95, .9), .9, (82, 0, 12), 30))         # warm bounce, face


def studio(width, height=None, samples=32, ink=2.0, crease=70):
    """An empty scene with our light and the ink pen."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    scene.render.engine, scene.render.film_transparent = 'CYCLES', True
    scene.render.resolution_x, scene.render.resolution_y = width, height or width
    scene.render.threads_mode, scene.render.threads = 'FIXED', 2
    scene.view_settings.view_transform = 'Standard'
    cycles = scene.cycles
    cycles.samples, cycles.max_bounces, cycles.seed, cycles.sample_clamp_indirect = samples, 3, 1, 2
    cycles.use_denoising = cycles.use_adaptive_sampling = False
    scene.world = bpy.data.worlds.new('sky')
    scene.world.use_nodes = True
    scene.world.node_tree.nodes['Background'].inputs[0].default_value = (.30, .27, .46, 1)
    for color, energy, turn, soft in LIGHTS:
        light = bpy.data.lights.new('light', 'SUN')
        light.color, light.energy, light.angle = color, energy, radians(soft)
        holder = bpy.data.objects.new('light', light)
        holder.rotation_euler = [radians(a) for a in turn]
        scene.collection.objects.link(holder)
    scene.render.use_freestyle, scene.render.line_thickness_mode = True, 'ABSOLUTE'
    pen = bpy.context.view_layer.freestyle_settings
    pen.crease_angle = radians(180 - crease)
    lines = pen.linesets[0] if pen.linesets else pen.linesets.new('ink')
    lines.select_silhouette = lines.select_border = lines.select_crease = True
    lines.linestyle = lines.linestyle or bpy.data.linestyles.new('ink')
    lines.linestyle.color, lines.linestyle.thickness = [c ** 2.2 for c in rgb('ink')], ink


def place(model, turn=(0, 0, 0), at=(0, 0, 0)):
    """Puts a finished model into the scene."""
    mesh = model.mesh()
    for name, values in (('glow', model.glow), ('gloss', model.gloss)):
        mesh.attributes.new(name, 'FLOAT', 'POINT').data.foreach_set('value', values)
    mesh.materials.append(paint())
    thing = bpy.data.objects.new(model.name, mesh)
    thing.rotation_euler, thing.location = [radians(a) for a in turn], at
    bpy.context.scene.collection.objects.link(thing)
    bpy.context.view_layer.update()
    return thing


def posed(name, clip='Idle', moment=0.0, pose=None, aim=None):
    """A figure of the cast at a moment of one of its clips. `pose` replaces the turns of some bones, and `aim` points
    some in a direction (see Rig.aimed). Its `grip` says where the right hand holds a shaft."""
    figure = make(name)
    if figure.rig:
        stance = figure.rig.aimed({**figure.clips[clip].pose(moment), **(pose or {})}, **(aim or {}))
        figure.hold(stance)
        if 'prop.R' in figure.rig.bones:
            hand = figure.rig.moved(stance)['prop.R']
            palm, end = hand @ figure.rig.head('prop.R'), hand @ figure.rig.tail('prop.R')
            figure.grip = Matrix.Translation(palm * figure.size) @ (end - palm).to_track_quat('Z', 'Y').to_matrix().to_4x4()
    figure.points = [p * figure.size for p in figure.points]
    return figure


def cast():
    """Loads all families of the cast, so that posed() knows them."""
    for family in sorted((HERE.parent / 'models').glob('*.py')):
        if family.stem not in ('make', 'sheet'):
            __import__(family.stem)


def paint():
    """One material for all: colour, glow and gloss come from the points."""
    if 'paint' in bpy.data.materials:
        return bpy.data.materials['paint']
    material = bpy.data.materials.new('paint')
    material.use_nodes = True
    nodes, link = material.node_tree.nodes, material.node_tree.links.new
    surface = nodes['Principled BSDF']

    def read(name, output):
        node = nodes.new('ShaderNodeAttribute')
        node.attribute_name = name
        return node.outputs[output]

    def sum_of(value, times, plus):
        node = nodes.new('ShaderNodeMath')
        node.operation = 'MULTIPLY_ADD'
        node.inputs[1].default_value, node.inputs[2].default_value = times, plus
        link(value, node.inputs[0])
        return node.outputs[0]
    linear = nodes.new('ShaderNodeGamma')
    linear.inputs[1].default_value = 2.2
    link(read('Col', 'Color'), linear.inputs[0])
    gloss = read('gloss', 'Fac')
    link(linear.outputs[0], surface.inputs['Base Color'])
    link(linear.outputs[0], surface.inputs['Emission'])
    link(sum_of(read('glow', 'Fac'), 2.2, 0), surface.inputs['Emission Strength'])
    link(sum_of(gloss, -.55, .75), surface.inputs['Roughness'])
    link(gloss, surface.inputs['Metallic'])
    return material


def shoot(path, things=(), middle=None, span=None, pitch=12, lens=None, part=.93):
    """Looks from the front. Fits the things into a part of the picture, or shows `span` metres round `middle` (up and down,
    if it is higher than wide); a lens gives perspective."""
    scene = bpy.context.scene
    camera = bpy.data.cameras.new('camera')
    holder = bpy.data.objects.new('camera', camera)
    scene.collection.objects.link(holder)
    scene.camera = holder
    holder.rotation_euler = (radians(90 - pitch), 0, 0)
    turn = Euler(holder.rotation_euler).to_matrix()
    if span is None:
        points = [turn.inverted() @ (t.matrix_world @ v.co) for t in things for v in t.data.vertices]
        low, high = (V(f(p[i] for p in points) for i in range(3)) for f in (min, max))
        shape = scene.render.resolution_y / scene.render.resolution_x
        span, middle = max((high.x - low.x) * max(1, shape),
                           (high.y - low.y) / min(1, shape)) / part, turn @ ((low + high) / 2)
    if lens:
        camera.lens, camera.sensor_width = lens, 36
        holder.location = V(middle) + turn @ V((0, 0, span * lens / 36))
    else:
        camera.type, camera.ortho_scale = 'ORTHO', span
        holder.location = V(middle) + turn @ V((0, 0, 12))
    scene.render.filepath = str(path)
    bpy.ops.render.render(write_still=True)


def shoot_from(path, eye, target, lens, roll=0):
    """Photographs with a free camera; `roll` tilts the horizon, in degrees."""
    scene = bpy.context.scene
    scene.camera = bpy.data.objects.new('camera', bpy.data.cameras.new('camera'))
    scene.collection.objects.link(scene.camera)
    scene.camera.data.lens = lens
    turn = (V(target) - V(eye)).to_track_quat('-Z', 'Y').to_matrix().to_4x4() @ Matrix.Rotation(radians(roll), 4, 'Z')
    scene.camera.matrix_world = Matrix.Translation(eye) @ turn
    scene.render.filepath = str(path)
    bpy.ops.render.render(write_still=True)


def relics(folder, *names):
    """Prints the name and size of each; `list` for a folder only lists them."""
    for family in sorted((HERE / 'relics').glob('*.py')):
        __import__(family.stem)
    for name in RELICS if folder == 'list' else names:
        build, turn, size = RELICS[name]
        if folder != 'list':
            studio(512, ink=4)
            r = Relic(name)
            build(r)
            shoot(f'{folder}/{name}.png', [place(r, turn)])
        print('made', name, *([] if folder == 'list' else [size]))


if __name__ == '__main__':
    relics(*sys.argv[sys.argv.index('--') + 1:])
