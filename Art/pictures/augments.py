"""Weapon augments: a rune tablet in the weapon's colour, its sign, and the weapon itself in the corner."""
from colors import mix
from glyphs import draw, sign
from svg import fade, halo, path, render

TABLET = 'M28 30L80 8L132 30L142 122L80 152L18 122Z'
INSIDE = 'M38 38L80 20L122 38L130 114L80 139L30 114Z'
LETTERS = '123456789AB'

# colour and sign of the weapon; then the signs of its eleven augments: shape, colour, badge
WEAPONS = dict(
    W001=('5a86d8', 'hammer', [
        ('hammer', 'white', 'arrow_down'), ('armor', 'steel'), ('hammer', '8fd06a', 'plus'), ('bolt', 'rune'),
        ('star', 'flame'), ('chest', 'gold'), ('claws', 'ice'), ('hammer', 'd79af0', 'echo'), ('comet', 'orange'),
        ('bubble', 'gold'), ('thorn', '8fd06a')]),
    W002=('d99a2b', 'spear', [
        ('drop', 'ff5a7a'), ('sack', 'gold'), ('flag', 'flame'), ('bolt', 'rune'), ('serpent', '8fd06a'),
        ('flame', 'orange'),
        ('star', 'flame'), ('bubble', 'steel'), ('burst', 'white'), ('skull', 'white', 'arrow_down'),
        ('spear', 'white', 'plus')]),
    W003=('7cc4ea', 'shard', [
        ('snow', 'white'), ('shard', 'white', 'speed'), ('heart', '5fd6b0'), ('burst', 'ice'), ('snow', 'ice', 'clock'),
        ('shard', 'rune', 'plus'), ('moon', 'snow'), ('wind', 'white'), ('rain', 'ice'), ('bubble', 'ice'),
        ('cyclone', 'white')]),
    W004=('d0408a', 'mace', [
        ('mace', 'white', 'plus'), ('fang', '5fd6b0'), ('thorn', 'ff8aa0'), ('ghost', 'd0b0f5'), ('claws', 'ff7a52'),
        ('burst', 'ff5a7a'), ('chain', 'ff8aa0'), ('drop', 'ff5a7a', 'split'), ('drop', 'ff5a7a', 'heart'),
        ('spiral', 'd79af0'),
        ('skull', 'flame')]),
    W008=('6aa648', 'bow', [
        ('split', 'white', 'star', 'flame'), ('arrow', 'steel', 'arrow_down'), ('evasion', 'd0b0f5'),
        ('arrow', 'orange', 'flame', 'flame'),
        ('eye', 'flame'), ('comet', 'flame'), ('sun', 'gold'), ('wind', 'white'), ('wave', 'ice'), ('bolt', 'rune'),
        ('serpent', '8fd06a')]),
    W011=('8f5bd8', 'staff', [
        ('flame', 'orange', 'evasion', 'flame'), ('boot', 'ice', 'snow', 'ice'), ('range', 'ice'), ('bomb', 'd0b0f5'),
        ('comet', 'orange'),
        ('poison', '8fd06a'), ('fist', 'orange', 'flame', 'flame'), ('cage', 'ice'), ('cyclone', 'white'),
        ('sword', 'rune'),
        ('skull', 'ff7a9a', 'echo')]),
    W015=('2aa79a', 'rune', [
        ('rune', 'white', 'armor', 'steel'), ('hourglass', 'ice'), ('wall', 'steel'), ('rune', 'rune', 'plus'),
        ('regen', '5fd6b0'),
        ('bomb', 'orange'), ('bounce', 'steel'), ('bolt', 'rune'), ('fist', 'ff7a52'), ('skull', 'd0b0f5'),
        ('crystal', 'ice')]))


def build():
    made = {}
    for weapon, (color, mark, looks) in WEAPONS.items():
        for letter, look in zip(LETTERS, looks):
            made[f'Icon_{weapon}A{letter}'] = lambda color=color, mark=mark, look=look: tablet(color, mark, look)
            made[f'Part_{weapon}A{letter}'] = lambda look=look: sign(*look)
    return made


def tablet(color, mark, look):
    return render(160, 160, path(TABLET, 'ink', 'ink', 8) + path(TABLET, '#edge') + path(INSIDE, 'ink', 'ink', 4)
                  + path(INSIDE, '#body') + draw(look[0], look[1], (43, 40), 1.18, *look[2:])
                  + draw(mark, color, (2, 106), .78),
                  fade('edge', (0, mix(color, 'ffffff', .45)), (1, mix(color, 'ink', .35)))
                  + halo('body', (0, mix(color, 'ink', .3)), (1, mix(color, 'ink', .78)), y=.42, radius=.6))
