"""The palette that pictures share with the models."""
import os
import sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path.append(ART + '/models/kit')

from palette import PALETTE, mix, rgb  # noqa: E402, F401

HERO_HEALTH, MAGIC, DANGER = 'teal', 'rune', 'chili'
TIERS = dict(common=('ash', 'basalt', 'c4bdd0'), rare=('3f8fd8', '1b2f5e', 'ice'), epic=('9a5be0', '33205e', 'd0a2ff'),
             mythic=('orange', '6a1526', 'flame'), cursed=('8aa02c', '26301a', 'cfe05a'),
             elixir=('2bb3a5', '123c46', '9df0e0'))     # inner, outer and edge colour of an item's plate


def hexa(color):
    """A colour as SVG writes it."""
    return '#' + ''.join(f'{round(part * 255):02x}' for part in rgb(color))
