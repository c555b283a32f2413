"""Faces that the game lays over a player's own. They stand where the head is at rest, and follow its joint."""
from people import *


@model(ground=False, shade=0, size=1.3)
def face_dead(m):
    """Two crosses in place of the eyes, large enough to cover a man's and a woman's."""
    m.both(ball(.066, 9, 6), 'white', at=on_head(.094, -.222, .022), scale=(1.05, .58, 1))
    for lean in (45, -45):
        m.both(box(.125, .02, .026, .004), 'ink', at=on_head(.094, -.262, .022), rot=(0, lean, 0))
