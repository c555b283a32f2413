"""Weapons, and what they do to a body."""
from sound import *

CUES = dict(
    # hammer
    SFX_WEAPON_HAMMER_COMBO1=lambda: whoosh(.36, 260, 1500) + (thump(70, .25) * .4 >> .15),
    SFX_WEAPON_HAMMER_COMBO2=lambda: whoosh(.46, 190, 1200) + ((thump(58, .35) * .6 + ring(310, .3) * .12) >> .15),
    SFX_WEAPON_HAMMER_COMBO3=lambda: (thump(62, .7) * 1.2 + ring(392, .5) * .5 + crack() + dust(.6) * .5
                                      + noise(.12).band(160, 700).fade(0, .1) * 1.6).drive(2).at(-14).room(.16),
    SFX_WEAPON_HAMMER_LIGHTNING=lambda: spark(.32, 95) + crack(.03, 3000) + thump(90, .2) * .4,
    SFX_WEAPON_HAMMER_FANGS=lambda: ice(.5, 2100) + (knock(340, .14) >> .07) * 1.2 + thump(75, .3),
    SFX_WEAPON_HAMMER_STARS=lambda: (whoosh(.45, 1800, 500, late=.7) * .7 | hit(62)) + (fire(.8) >> .42) * .7,
    # spear
    SFX_WEAPON_SPEAR=lambda: whoosh(.34, 700, 3600, late=.55) * .7 + (ring(900, .25) * .5 >> .17),
    # frost shards
    SFX_WEAPON_SHARD_FIRE=lambda: whoosh(.24, 1500, 5200, late=.12) * .4 + ring(1900, .25, 'glass') * .5,
    SFX_WEAPON_SHARD_FIRE_HIT=lambda: ice(.34, 2700, 8),
    SFX_WEAPON_SHARD_FREEZE=lambda: scatter(lambda: crack(.02, 2600), 34, .6) + ice(.6, 1700, 8) * .6
        + tone(.5, 900, 300) * .15,
    SFX_WEAPON_SHARD_TORNADO=lambda: wind(1.2, 700, 1900, 4).fade(.2, .6)
        + scatter(lambda: ring(2900, .15, 'glass'), 16, 1.2, 1) * .3,
    SFX_WEAPON_SHARD_FROZEN_BRUST=lambda: ice(.8, 1900, 22) + thump(66, .5) + whoosh(.5, 600, 3000, late=.15) * .6,
    SFX_WEAPON_SHARD_CAST_FREEZE=lambda: (ice(1.3, 1300, 40) + thump(45, .9) * 1.4
                                          + wind(1.4, 500, 2400).fade(.02, 1.2) * .6).at(-13).room(.5),
    SFX_WEAPON_SHARD_GALEFROST=lambda: whoosh(.7, 500, 2600, 1.6, .06)
        + scatter(lambda: ring(3200, .12, 'glass'), 10, .6) * .25,
    SFX_WEAPON_SHARD_SHIELDANDSLOW=lambda: ring(740, .8, 'glass') * .6 + ice(.5, 2300, 9) * .5
        + tone(.7, 220, 330, ring=1) * .3,
    SFX_WEAPON_SHARD_SNOWSTORM=lambda: wind(3, 400, 1300, 3).fade(.5, 1.2)
        + scatter(lambda: ring(3000, .1, 'glass'), 40, 3, 1) * .2,
    SFX_WEAPON_SHARD_GLACIALRAIN=lambda: scatter(lambda: ice(.3, 2300, 5), 16, 2, 1)
        + scatter(lambda: thump(90, .2), 10, 2, 1) * .5,
    # staff
    SFX_WEAPON_MAGIC_BULLET_BASE=lambda: tone(.25, 440, 1170, 590, wave='triangle') * .8
        + whoosh(.25, 900, 3000, late=.12) * .3,
    SFX_WEAPON_MAGIC_BULLET_ICE=lambda: ring(2100, .3, 'glass') * .4 + whoosh(.3, 1200, 4200) * .7,
    SFX_WEAPON_MAGIC_BULLET_PIERCING=lambda: tone(.4, 2400, 900, wave='saw').band(800, 5000) * .4
        + whoosh(.35, 2000, 6000, late=.1) * .5,
    SFX_WEAPON_MAGIC_BULLET_BASE_HIT=lambda: (ring(1300, .14, 'glass') * .5 + knock(600, .08) * .5
                                              + crack(.02) * .4).at(-18),
    SFX_WEAPON_MAGIC_ORB_SPAWN=lambda: tone(.8, 140, 280, 262, wave='triangle', attack=.2, ring=2).tremble(11, .6)
        + ring(1050, .6, 'glass') * .2,
    SFX_WEAPON_MAGIC_ORB_HIT=lambda: spark(.16, 150) * .6 + tone(.16, 420, 260, wave='triangle'),
    SFX_WEAPON_MAGIC_EFFECT_FIREBREATE=lambda: fire(1.5, 420, 2300) + wind(1.5, 300, 700).fade(.1, .6) * .4,
    SFX_WEAPON_MAGIC_EFFECT_FIREBALL=lambda: (fire(1.0) + thump(48, .6) * .9).drive(1.5),
    SFX_WEAPON_MAGIC_EFFECT_ICEGROUND=lambda: scatter(lambda: crack(.02, 2800), 16, .35)
        + ring(1900, .25, 'glass') * .25,
    SFX_WEAPON_MAGIC_METEOR=lambda: whoosh(.4, 2600, 500, late=.85) * .7
        | hit(48) * 1.3 + fire(1.1) * .8 + rumble(1, 80) * .5,
    SFX_WEAPON_MAGIC_POISON_SPIRIT=lambda: voice(.4, 420, 640, 300, vowel='u', breath=.9) * .3
        | slime(.3, 4) + scatter(lambda: bubble(420), 12, .6) * .6,
    SFX_WEAPON_MAGIC_DEMONICS=lambda: voice(.8, 90, 70, vowel='o', breath=1.4) * .5 + whoosh(.6, 300, 900) * .4
        + (thump(44, .7) * 1.5 >> .45),
    SFX_WEAPON_MAGIC_MANA_BLADE=lambda: ring(1180, .6, 'glass') * .5 + whoosh(.34, 1100, 4600)
        + tone(.4, 880, 1320) * .2,
    SFX_WEAPON_MAGIC_FROZEN_TRAP=lambda: knock(950, .08) * .3 + ice(2, 2900, 8).swell(1) * .3
        | ice(.7, 1900, 16) + thump(64, .4),
    SFX_WEAPON_MAGIC_CYCLONE=lambda: hit(70) + (wind(2, 350, 1500, 3) + wind(2, 200, 600, 3)).fade(.02, 1.5) * .6,
    # bow
    SFX_WEAPON_ARROW_SHOOT=lambda: tone(.2, 230, 150, wave='saw', ring=.18).low(1800) * 1.2 + knock(520, .05) * .5
        + whoosh(.22, 1400, 4200, late=.12) * .35,
    SFX_WEAPON_ARROW_SHOOT_STUNT=lambda: tone(.24, 150, 90, wave='saw', ring=.2).low(1400) + whoosh(.36, 700, 2800)
        + thump(80, .2) * .5,
    SFX_WEAPON_ARROW_STAR_FALL=lambda: chime('A6 D6 A5', .07, .15) * .15 + whoosh(.4, 3200, 900, late=.7) * .3
        | hit(66) * 1.3 + ring(1500, .5, 'glass') * .3,
    SFX_WEAPON_ARROW_SPAWN_STUNT=lambda: chime('D5 D5 D5', .1, .3, 'bell') * .6 + thump(90, .3) * .7,
    SFX_WEAPON_BOW_GALE=lambda: whoosh(.6, 400, 3000, 1.4, .07)
        + tone(.14, 230, 150, wave='saw', ring=.12).low(1600) * .5,
    SFX_WEAPON_BOW_TOXIC_CLOUD=lambda: dust(.7, 500, 3000).fade(.05, .5) + scatter(lambda: bubble(350), 14, .6) * .5,
    SFX_WEAPON_BOW_LIGHTNING=lambda: spark(.26, 130) + (spark(.18, 180) >> .12) * .7,
    # blood star
    SFX_WEAPON_MORNINGSTAR_BASE=lambda: whoosh(.44, 380, 2000, late=.55) * .7
        + (scatter(lambda: ring(1500, .05, 'shell'), 9, .24, 1.6) * .5 >> .24),
    SFX_WEAPON_MORNINGSTAR_ONE=lambda: scatter(lambda: ring(900, .1, 'bar'), 7, .3) * .4 | hit(70),
    SFX_WEAPON_MORNINGSTAR_TWO=lambda: voice(.7, 260, 180, vowel='u', breath=1.2).back() * .6
        + chime('D5 A5', .12, .5) * .25,
    SFX_WEAPON_MORNINGSTAR_THREE=lambda: scatter(lambda: whoosh(.1, 1800, 5600), 6, .34, 1) + crack(.05) * .5,
    SFX_WEAPON_MORNINGSTAR_FOUR=lambda: voice(1.0, 300, 380, 210, vowel='o', breath=.8),
    SFX_WEAPON_MORNINGSTAR_FIVE=lambda: voice(.7, 130, 210, 150, vowel='a', rough=.9).drive(1.8),
    SFX_WEAPON_MORNINGSTAR_SIX=lambda: slime(.5, 14) + hit(58),
    SFX_WEAPON_MORNINGSTAR_SEVEN=lambda: ring(196, 1.5, 'bell') + ring(207, 1.3, 'bell') * .5 + thump(50, .5) * .6,
    SFX_WEAPON_MORNINGSTAR_SPIKEBLOOD=lambda: scatter(lambda: knock(700, .07), 8, .3) + slime(.35, 6) * .8,
    # ward runes
    SFX_WEAPON_VEX_BASE=lambda: (tone(.4, 165, 147, wave='triangle', attack=.06) + ring(880, .3, 'glass') * .15).at(-24),
    SFX_WEAPON_VEX_TERRITORY=lambda: (tone(4.3, 73.4, 73.4, wave='triangle', ring=99)
                                      + tone(4.3, 110, 110, ring=99) * .5).tremble(1, .4).loop().at(-30),
    SFX_WEAPON_VEX_A06=lambda: (voice(.3, 200, 380) * .5 + hit(46) * 1.5 + fire(1.1) + spark(.4)).drive(1.6),
    SFX_WEAPON_VEX_A07=lambda: ring(620, .6, 'glass') + whoosh(.3, 3000, 700).back() + knock(300, .1),
    SFX_WEAPON_VEX_LIGNTNINGRUNE=lambda: spark(.4, 80) + thump(60, .4) + chime('D6 A6', .05, .3) * .2,
    SFX_WEAPON_VEX_PROMISEFRAGMENT=lambda: chime('A6 E6 D7', .05, .5) * .6 + ice(.3, 3600, 5) * .4,
    # hits on enemies
    SFX_ENEMY_HURT=lambda: hit(105, .7).at(-17),
    SFX_ENEMY_DAMAGE_SHOT=lambda: (knock(480, .08) + slime(.16, 3) * .5 + crack(.03) * .5).at(-17),
    SFX_ENEMY_DAMAGE_STAB=lambda: (whoosh(.08, 2500, 5500) * .6 + slime(.2, 4) + thump(120, .15) * .6).at(-17),
    SFX_ENEMY_DAMAGE_SMASH=lambda: (hit(72, 1.2) + slime(.25, 5) * .5).at(-15),
    SFX_ENEMY_DAMAGE_MAGIC=lambda: (spark(.12, 240) * .6 + ring(1250, .14, 'glass') * .5
                                    + thump(130, .12) * .5).at(-18),
    SFX_CRITICAL_HIT=lambda: crack(.07, 1500) * 1.2 + ring(1560, .25, 'bar') * .4 + hit(85),
    SFX_IGNORE_ARMOR=lambda: scatter(lambda: ring(1100, .08, 'shell'), 9, .2) * .6
        + sweep(noise(.25), glide(.25, 2600, 900), 6).fade(0, .2) * 1.6,
    SFX_IGNORE_ARMOR_AND_CRITICAL_HIT=lambda: scatter(lambda: ring(1100, .08, 'shell'), 9, .2) * .6 + crack(.07, 1500)
        + ring(1560, .25) * .4 + hit(78))
