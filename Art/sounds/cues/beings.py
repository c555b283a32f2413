"""The player, common enemies, mini-bosses and the lord of the realm."""
from sound import *


def big(sound, level=-13):
    """A boss is heard over everything."""
    return sound.drive(1.5).at(level).room(.35)


def fuse(seconds):
    """Hisses ever louder until the blast."""
    return (noise(seconds).high(2500) * .2 + crackle(seconds, 60, 3000) * .5).shape((0, .15), (seconds, .8))


def growl(seconds):
    """The ground begins to shake while he draws breath."""
    return (voice(min(seconds, 1.3), 60, 110, vowel='o', rough=1) * .2
            + noise(seconds).low(110).shape((0, .4), (seconds, 1)).fade(.05, .05) * 2)


def neigh():
    """Warns for a second."""
    return voice(1, 700, 950, 480, vowel='e', rough=1) * .1


def strides(many, seconds=.33):
    """Left, right, left, right, and no two alike."""
    steps = [step((122, 106)[i % 2] * dice.uniform(.93, 1.07)) * dice.uniform(.7, 1) >> dice.uniform(0, .015)
             for i in range(many)]
    return Sound(np.concatenate([(one + Sound(np.zeros(round(seconds * RATE)))).data for one in steps]))


CUES = dict(
    # player
    SFX_PLAYER_DAMAGE=lambda: (voice(.26, 190, 140, vowel='a', rough=.5) * .7 + hit(95, .7)).at(-15),
    SFX_PLAYER_DAMAGE_IMPACT=lambda: (hit(58, 1.3) + rumble(.4) * .3).at(-15),
    SFX_PLAYER_DAMAGE_STAB=lambda: (whoosh(.1, 2600, 6000) + slime(.18, 3) * .7 + hit(110, .6) * .6).at(-15),
    SFX_PLAYER_DAMAGE_SELF=lambda: thump(66, .35) + voice(.3, 120, 90, vowel='u', breath=.8) * .4,
    SFX_PLAYER_DAMAGE_BULLET_HIT=lambda: (fire(.35, 500, 2500) + hit(120, .6) * .7).at(-15),
    SFX_PLAYER_DAMAGE_LAVA=lambda: dust(.4, 2500, 9000) + scatter(lambda: bubble(240), 6, .35) * .6,
    SFX_PLAYER_REVIVE=lambda: (wind(1.0, 500, 1500).swell() * .5 | choir('D4 A4 D5 A5', 1.2))
        + (chime('D5 A5 D6 A6', .12, 1) >> .8) * .4,
    SFX_PLAYER_BIRTH=lambda: (spark(.5, 70) + hit(44) * 1.5 + rumble(1.2, 70) * .7
                              + (chime('D5 A5', .1, 1) >> .25) * .3).at(-13).room(.3),
    SFX_PLAYER_ESCAPE=lambda: choir('D4 A4 E5', 2.5) * .7 + tone(2.4, 220, 880, attack=.8, ring=9) * .2
        + scatter(lambda: ring(2600, .2, 'glass'), 24, 2.4, .6) * .25,
    SFX_CHARACTER_HERO_1=lambda: whoosh(.42, 420, 2400, late=.1) + thump(75, .16) * .4,
    SFX_CHARACTER_HERO_2=lambda: strides(16).loop(0).at(-28),
    SFX_PLAYER_ABILITY_ROCKET_SPAWN=lambda: whoosh(.5, 300, 2800, late=.09) + fire(.5, 400, 1800) * .6,
    SFX_PLAYER_ABILITY_ROCKET_HIT=lambda: hit(55, 1.2) + scatter(lambda: knock(800, .08), 8, .3) * .6,
    SFX_PLAYER_ABILITY_WHIP=lambda: whoosh(.24, 500, 4200, late=.8) | crack(.05, 1600) + crack(.02, 4000)
        + slime(.2, 4) * .3,
    # what enemies share
    SFX_ENEMY_DEATH=lambda: slime(.32, 8) + bubble(200, .1) + (dust(.6, 3500, 9000) >> .1) * .35,
    SFX_ENEMY_BOSS_SUMMON=lambda: big(horn('D2', 2) + horn('A2', 2) * .6 + horn('Eb2', 2) * .3 + growl(6)
                                      | hit(40, 1.4) * 3 + rumble(1.4, 60), -13),      # it breaks out of the ground
    SFX_GAMEPLAY_MARK_ENEMY_SPAWNING=lambda: (ring(587, .25, 'glass') * .6 + tone(.3, 147, 220, wave='triangle') * .5).at(-19),
    # common enemies
    SFX_ENEMY_PEPPER_TITAN_ATTACK=lambda: voice(.5, 80, 110, vowel='o', rough=.9) * .6 + whoosh(.7, 160, 900)
        + thump(48, .6) * .6,
    SFX_ENEMY_PEPPER_ELEMENTAL_ATTACK=lambda: fire(.6, 380, 1900) + whoosh(.5, 500, 1700) * .5,
    SFX_ENEMY_ENIGMA_ATTACK=lambda: voice(.35, 520, 820, 420, vowel='i', breath=1) * .6 + knock(420, .1)
        + whoosh(.25, 800, 2600) * .6,
    SFX_ENEMY_CHERRY_ASSASSIN_SPIN_SHOOT=lambda: scatter(lambda: whoosh(.12, 1900, 5200), 9, .5, 1)
        + ring(1900, .2, 'shell') * .2,
    SFX_ENEMY_HOT_OF_TAMER_SHOOT=lambda: tone(.35, 300, 900, 500, wave='saw').band(300, 3000) * .5
        + fire(.4, 500, 2200) * .7,
    SFX_ENEMY_FIREMELON_SPECTER_JUMP_ATTACK=lambda: voice(1.4, 240, 520, 680, 260, vowel='u', breath=.7) * .5
        | whoosh(.36, 1400, 400, late=.8) * .6 | hit(58, 1.2) * 1.4 + slime(.3, 6) * .5,
    SFX_ENEMY_FLAME_FLEND_EXPLODE=lambda: (fuse(1.2)
                                           | (fire(1.0, 300, 1900) + hit(52, 1.2) * 1.2
                                              + slime(.3, 5) * .4).drive(1.5)).at(-14),
    SFX_ENEMY_BLAZE_BEHEMOTH_ATTACK=lambda: horn('G2', .6) * .7 + hit(56, 1.1) + (whoosh(.3, 250, 1100) * .8),
    SFX_ENEMY_CHILI_SPIRIT_ATTACK=lambda: hit(60, 1.1) + whoosh(.3, 240, 1500, late=.05) + fire(.4) * .4,
    SFX_ENEMY_EMBER_PEAR_CHARGING=lambda: sweep(noise(1.1), glide(1.1, 900, 5200), 2).swell(1.5) * 1.4
        + tone(1.1, 200, 620, wave='triangle', ring=9).swell() * .4,
    SFX_ENEMY_EMBER_PEAR_DASH=lambda: scatter(lambda: thump(90, .14), 8, .6, 1) + whoosh(.6, 300, 1500),
    SFX_ENEMY_EMBER_PEAR_BOUNCE=lambda: tone(.28, 110, 330, 190, attack=.002) + knock(240, .06) * .5,
    SFX_ENEMY_EMBER_PEAR_EXPLODE=lambda: slime(.5, 16) * 1.2 + hit(58) + fire(.6) * .5,
    SFX_ENEMY_EMBER_TANNGRISNIRPEP_ATTACK=lambda: slime(.5, 12) + fire(.7) * .8
        + voice(.5, 330, 460, 300, vowel='e', rough=1) * .6,
    SFX_CHARACTER_BJORN_ATTACK=lambda: whoosh(.34, 500, 2700) + fire(.5, 400, 2000) * .7
        + voice(.35, 100, 80, rough=.9) * .4,
    SFX_CHARACTER_BJORN_AGGRESSIVE=lambda: voice(1.0, 70, 120, 80, vowel='o', rough=1),
    SFX_CHARACTER_BJORN_DEFENDSIVE=lambda: hit(62) + scatter(lambda: knock(260, .1), 6, .3) * .7,
    SFX_CHARACTER_CHILLI_SPIRIT=lambda: (sweep(noise(3.3), glide(3.3, 700, 1500, 600, 1300, 700),
                                               3) * .8).tremble(1, .7).loop().at(-30),
    SFX_CHARACTER_BLAZE_BEHEMOTH_0=lambda: (step(60, .3) | step(54, .3) >> .35
                                            | Sound(np.zeros(round(.35 * RATE)))).loop(0).at(-26),
    SFX_CHARACTER_BLAZE_BEHEMOTH_1=lambda: voice(1.0, 76, 118, 66, vowel='o', rough=1).drive(1.5),
    SFX_CHARACTER_PEPPER_ELEMENTAL_0=lambda: (wind(2.8, 180, 420, 2) + crackle(2.8, 16) * .6).loop().at(-30),
    SFX_CHARACTER_PEPPER_ELEMENTAL_1=lambda: fire(.7, 400, 2200).at(-21),
    SFX_CHARACTER_PEPPER_TITAN_0=lambda: (step(46, .4) | step(42, .4) >> .4
                                          | Sound(np.zeros(round(.4 * RATE)))).loop(0).at(-24),
    SFX_CHARACTER_PEPPER_TITAN_1=lambda: voice(1.2, 60, 150, vowel='u', rough=1).swell(1).at(-19),
    SFX_CHARACTER_ENGIMA_0=lambda: (voice(3.3, 220, 247, 220, vowel='u', breath=.5,
                                          rough=.1).shape((0, 1), (3.3, 1)) * .5).loop(.6).at(-32),
    SFX_CHARACTER_ENGIMA_1=lambda: voice(.7, 600, 1050, 480, vowel='i', rough=.7, breath=.7).at(-22),
    # treasure box and eggs
    SFX_ENEMY_TREASUREBOX_COINDROP=lambda: scatter(coin, 6, .5, 1.2).at(-21),
    SFX_ENEMY_TREASUREBOX_IDLE=lambda: (knock(230, .12) | (knock(205, .12) >> .22)
                                        | Sound(np.zeros(round(.3 * RATE)))).loop(0).at(-27),
    SFX_ENEMY_TREASUREBOX_SPAWNING=lambda: scatter(lambda: knock(260, .09), 12, .8, 1) + creak(.5) * .4,
    SFX_ENEMY_TREASUREBOX_TELEPORTING=lambda: chime('D5 E5 G5 A5 C6 D6 E6 G6 A6 C7 D7', .24, .6).swell(1)
        + tone(2.8, 200, 900, wave='triangle', ring=9).swell() * .3,
    SFX_CRACKING_EGG=lambda: scatter(lambda: crack(.02, 1400), 12, .5) + knock(700, .06),
    SFX_EGG_EXPLODE=lambda: fuse(1.5) | (hit(52, 1.2) + fire(1) + slime(.4) * .6).drive(1.4),
    # tentacle and chili spirit
    SFX_ENEMY_CHILI_TENTACLE_ATTACK=lambda: slime(.35, 5) * .4 + whoosh(.8, 200, 2200, late=.85)
        | slime(.2, 3) + hit(66),
    SFX_ENEMY_CHILI_TENTACLE_PLAYER_HIT=lambda: slime(.3, 6) + crack(.05, 900),
    SFX_ENEMY_CHILI_TENTACLE_SPAWN=lambda: rumble(.9, 120) + scatter(lambda: knock(170, .14), 12, .8) + slime(.5) * .5,
    SFX_ENEMY_CHILI_SPIRIT_PLAYER_HIT=lambda: fire(.4, 500, 2500) + hit(84),
    SFX_ENEMY_CHILI_SPIRIT_ATTACK_BASIC=lambda: (voice(.5, 90, 130, vowel='o', rough=.9) * .5
                                                 + whoosh(.5, 200, 1200, late=.8)).at(-20),
    SFX_ENEMY_CHILI_SPIRIT_ATTACK_FIREBALL=lambda: fire(.9, 330, 1900) + whoosh(.7, 300, 1400) * .6,
    SFX_ENEMY_CHILI_SPIRIT_ATTACK_SUMMON_TENTACLE=lambda: choir('D2 A2 Eb3', 1.6, 'o') + rumble(1.6) * .4,
    SFX_ENEMY_CHILI_SPIRIT_ATTACK_SWING_ARM=lambda: whoosh(.8, 150, 1200, 1.6) + voice(.6, 90, 70, rough=.9) * .4,
    SFX_BOSS_DEFEAT_CHILI_SPIRIT=lambda: big((sweep(noise(1.4), glide(1.4, 900, 6000), 2).swell() * 1.5 | hit(46) * 1.4
                                              + fire(1.5) + slime(.8, 20)) + voice(1.4, 300, 140, rough=1) * .5),
    # spider
    SFX_ENEMY_SPICY_SPIDER_ATTACK_BASIC=lambda: scatter(lambda: knock(900, .04), 9, .4, 1) * .5
        + whoosh(.5, 600, 3600, late=.85) | knock(520, .1) + hit(90, .8),
    SFX_ENEMY_SPICY_SPIDER_ATTACK_DASH_GRAB=lambda: scatter(lambda: knock(900, .04), 26, .8, 1)
        + whoosh(.8, 400, 1800) * .7,
    SFX_ENEMY_SPICY_SPIDER_GRAB_SUCCESS=lambda: knock(300, .16) + crack(.05) + slime(.25, 4),
    SFX_ENEMY_SPICY_SPIDER_GRAB_FAILED=lambda: knock(620, .1) + whoosh(.18, 1500, 4200) * .7,
    SFX_ENEMY_SPICY_SPIDER_ATTACK_WEB=lambda: slime(.35, 7) + whoosh(.35, 700, 3000) * .6,
    SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH=lambda: hit(46, 1.3) + rumble(.9) * .6 + dust(.8) * .4,
    SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH_OVERLOAD=lambda: (voice(1.4, 150, 120, 60, vowel='u', breath=1.5)
                                                                + rumble(1.2) * .5).at(-20),    # exhausted
    SFX_BOSS_DEFEAT_SPICY_SPIDER=lambda: big(voice(1.5, 500, 1150, 240, vowel='i', rough=1, breath=.8)
                                             + (scatter(lambda: knock(240, .15), 30, 1.8) >> 1.1)
                                             + (rumble(1.8) >> 1.1) * .8),
    # the lord of fire: the sound of a move begins with its warning, so the blow comes when the sign on the ground is full
    SFX_CHARACTER_HELLBOSS_0=lambda: (crackle(4.3, 8) + wind(4.3, 90, 160, 2) * .4).loop().at(-38),
    SFX_CHARACTER_HELLBOSS_1=lambda: (step(38, .6) + rumble(.7, 60) * .4 | step(35, .6)
                                      + rumble(.7, 60) * .4).loop(0).at(-20),
    SFX_CHARACTER_HELLBOSS_2=lambda: (voice(1.6, 62, 80, 58, vowel='o', rough=.9)
                                      | Sound(np.zeros(RATE // 3))).loop(.1).at(-22),
    SFX_CHARACTER_HELLBOSS_3=lambda: big(voice(2.5, 62, 104, 92, 44, rough=1) + fire(2.5) * .5, -11),
    SFX_CHARACTER_HELLBOSS_4=lambda: big(voice(2.8, 52, 96, 110, 40, rough=1) + fire(2.8, 300, 2200) * .7, -11),
    SFX_CHARACTER_HORSE_HELLBOSS_0=lambda: (voice(.6, 120, 90, vowel='u', breath=2)
                                            | Sound(np.zeros(3 * RATE))).loop(.1).at(-28),
    SFX_CHARACTER_HORSE_HELLBOSS_1=lambda: ((step(80, .12) | step(92, .12) | step(70, .2))
                                            | Sound(np.zeros(round(.06 * RATE)))).loop(0).at(-20),
    SFX_CHARACTER_HORSE_HELLBOSS_2=lambda: sweep(noise(.9), glide(.9, 1500, 500), 2).fade(.05, .6) * 1.5
        + scatter(lambda: knock(400, .06), 10, .7),
    SFX_HORSE_ATTACK=lambda: whoosh(.2, 300, 1400) | hit(64, 1.2),
    SFX_BOSS_SURTR_ATTACK_MOVE1=lambda: big(neigh()
                                            | (hit(40, 1.3) + rumble(1.2, 70) + (step(80) >> .1)) * 1.6),
    SFX_BOSS_SURTR_ATTACK_MOVE2=lambda: big(neigh()
                                            | scatter(lambda: step(78, .14), 14, 1.5, 1) + fire(1.6, 300, 1500)
                                            + rumble(1.5) * .4),
    SFX_BOSS_SURTR_ATTACK_MOVE2_ATTACK=lambda: big(hit(42, 1.4) + fire(.9) + voice(.5, 90, 70, rough=1) * .5),
    SFX_BOSS_SURTR_ATTACK_MOVE2_ATTACK_MISSED=lambda: whoosh(1.0, 150, 1100, 1.5) + (fire(.7) * .5),
    SFX_BOSS_SURTR_ATTACK_MOVE3=lambda: big(whoosh(.35, 200, 1200) + fire(.6) * .7
                                            + ((whoosh(.35, 180, 1100) + fire(.7) * .8) >> .5)),
    SFX_BOSS_SURTR_ATTACK_MOVE3_PUNCH_HIT=lambda: big(hit(46, 1.4) + fire(.5) * .6),
    SFX_BOSS_SURTR_ATTACK_MOVE4=lambda: big(growl(1.3)
                                            | hit(38, 1.3) * 1.5 + rumble(1.8, 110) * 1.2
                                            + scatter(lambda: knock(150, .2), 18, 1.6, 1) * .6),
    SFX_BOSS_SURTR_ATTACK_MOVE5=lambda: big(growl(1) | whoosh(1.0, 180, 1500, 1.4, late=.05) + fire(1.2, 300, 2200)),
    SFX_BOSS_SURTR_ATTACK_MOVE5_EXPLODE_PLACE=lambda: fire(.4, 500, 2600).at(-22),
    SFX_BOSS_SURTR_ATTACK_MOVE5_EXPLODE=lambda: (fire(.8) + hit(60)).drive(1.4).at(-16),
    SFX_BOSS_SURTR_ATTACK_MOVE6=lambda: big(growl(2) + (hit(44, 1.2) * 1.5 >> 2) + (hit(40, 1.2) >> 3.5)
                                            + ((hit(36, 1.3) + rumble(1, 80)) >> 5)),
    SFX_BOSS_SURTR_ATTACK_MOVE7=lambda: big(growl(.7) | fire(.7, 400, 2000) | fire(.9, 400, 2000)),
    SFX_BOSS_SURTR_ATTACK_MOVE8=lambda: big(growl(1) | whoosh(.75, 130, 900, late=.3)
                                            | hit(34, 1.5) + rumble(1.4, 70) * 1.2, -12),
    SFX_BOSS_SURTR_ATTACK_MOVE9=lambda: big(growl(1)
                                            | sum((whoosh(.4, 220, 1500, late=.1) >> i * .3 for i in range(17)),
                                                  fire(2.2) * .6), -15),
    SFX_BOSS_SURTR_ATTACK_MOVE9_ATTACK=lambda: (whoosh(.5, 500, 2600) + fire(.5) * .5).at(-17),
    SFX_BOSS_SURTR_ATTACK_MOVE10=lambda: big(horn('D2', 1.2) + neigh() * 4 + rumble(1.4)),
    SFX_BOSS_SURTR_ATTACK_MOVE11=lambda: big(sweep(noise(2.2), glide(2.2, 300, 1500), 3).swell(1.2) * 2
                                             + voice(2.2, 50, 74, vowel='u', breath=2) * .5, -14),
    SFX_BOSS_SURTR_ATTACK_MOVE11_BRAETHFIRE=lambda: fire(.6, 420, 2300).at(-17),
    SFX_BOSS_SURTR_ATTACK_MOVE12=lambda: big(voice(1.1, 60, 120, vowel='o', rough=1).swell(1) + rumble(1.1) * .6),
    SFX_BOSS_SURTR_ATTACK_MOVE12_ATTACK=lambda: big(hit(34, 1.5) + rumble(1.6, 90) * 1.2 + fire(1.2), -12),
    SFX_BOSS_SURTR_ATTACK_MOVE13=lambda: big(ring(220, 1.4, 'anvil') * .7 + fire(1.2, 300, 1900)
                                             + whoosh(.7, 300, 1700) * .5),
    SFX_BOSS_SURTR_ATTACK_MOVE13_FIRE=lambda: whoosh(.8, 250, 1900, 1.5) + fire(.9, 400, 2400),
    SFX_BOSS_SURTR_ATTACK_MOVE13_ATTACK=lambda: big(hit(44, 1.4) + ring(330, .6, 'anvil') * .4 + fire(1.0)),
    SFX_BOSS_SURTR_ATTACK_MOVE14_ATTACK=lambda: big(voice(2.8, 58, 108, 96, 42, rough=1) + rumble(2.6, 60), -11),
    SFX_BOSS_SURTR_METEOR_SPAWN=lambda: sweep(noise(.9), glide(.9, 3200, 900), 6).fade(.2, .3).at(-23),
    SFX_BOSS_SURTR_METEOR_EXPLODE=lambda: (hit(50, 1.2) + fire(.8)
                                           + scatter(lambda: knock(200, .12), 8, .5) * .5).at(-16),
    SFX_BOSS_DEFEAT_SURTR=lambda: big(voice(2.4, 100, 70, 38, vowel='o', rough=1) + (hit(32, 1.5) >> 1.9)
                                      + (rumble(2.4, 70) >> 1.6) * 1.3 + (fire(2.6, 200, 1400) >> 1.2) * .8, -11))
