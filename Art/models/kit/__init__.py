"""The modelling kit: `from kit import *` gives a family file all it needs."""
import random
from math import atan2, cos, degrees, hypot, pi, radians, sin, sqrt

from mathutils import Matrix, Vector as V

from .cast import CAST, make, model
from .clips import *
from .palette import GOLD, STEEL, dark, light, mix, rgb, shades
from .parts import *
from .rigs import Rig, chain, humanoid, quadruped
from .shapes import ball, band, box, curve, lathe, sheet, slab, spike, taper, tube
