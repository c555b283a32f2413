"""The palette that pictures share with the models."""
import os
import sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path.append(ART + '/models/kit')

from palette import PALETTE, mix, rgb  # noqa: E402, F401

TIERS = dict(common=('ash', 'basalt', 'c4bdd0'), rare=('3f8fd8', '1b2f5e', 'ice'), epic=('9a5be0', '33205e', 'd0a2ff'),
             mythic=('orange', '6a1526', 'flame'), cursed=('8aa02c', '26301a', 'cfe05a'),
             elixir=('2bb3a5', '123c46', '9df0e0'))     # inner, outer and edge colour of an item's plate

STAGES = dict(      # the glow behind a figure, and the dark around it
    PC001=('4fa3d8', '16243f'), PC002=('5fc8b0', '12343a'), PC003=('a87ae0', '2a1a4f'), PC004=('d9a05a', '38241a'),
    PC005=('5f7fd0', '141c3c'), PC006=('9adcf0', '1a3a52'), PC007=('f2c04f', '46235a'), PC011=('7fc8e8', '141a34'),
    PC013=('a8b8d0', '232c40'), PC015=('b8d0f0', '1f3352'), PC016=('3fc0a8', '2c1a4a'), PC018=('c8c0d8', '24304a'),
    G01=('f2cc6b', '4a3515'), G02=('73b2ff', '1a2858'), G03=('ff9ec7', '4a1f38'), G04=('80eb8c', '163c26'),
    G05=('ad8cf2', '251c44'), G06=('eb8a6c', '401a1c'), G07=('59e0e0', '123a48'), G08=('4c94db', '0f2245'),
    W001=('7fa0e8', '1c2548'), W002=('e8b85a', '40280f'), W003=('a8e0f8', '1a3a58'), W004=('e070b0', '3c1234'),
    W008=('9ac86a', '1f3418'), W011=('b08af0', '2a1a4a'), W015=('5fd0c0', '123638'))


def hexa(color):
    """A colour as SVG writes it."""
    return '#' + ''.join(f'{round(part * 255):02x}' for part in rgb(color))
