"""The list of all models. A model is a function marked with @model that adds its parts; its name is the file's."""
from typing import Callable, NamedTuple

from .model import Model

CAST = {}


class Entry(NamedTuple):
    build: Callable
    rig: Callable
    look: dict


def model(rig=None, elite=False, **look):
    """rig: what makes the skeleton, as in @model(lambda: humanoid(leg=.3)). elite: also makes <name>_elite, for which
    m.elite is set. look: see Model."""
    def enter(build):
        name = build.__name__
        CAST[name] = Entry(build, rig, look)
        if elite:
            CAST[name + '_elite'] = Entry(build, rig, {**look, 'elite': True})
        return build
    return enter


def make(name):
    entry = CAST[name]
    m = Model(name, entry.rig() if entry.rig else None, **entry.look)
    entry.build(m)
    return m
