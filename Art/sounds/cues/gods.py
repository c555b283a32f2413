"""The gods' skills and the fates they give."""
from sound import *

CUES = dict(
    SFX_GODTRIAL_ACTIVE_1=lambda: (knock(190, .25) * 1.4 + ring(440, 1.6, 'bell') * .5
                                   + thump(55, .5)).at(-14).room(.4),
    SFX_GODTRIAL_ACTIVE_2=lambda: (thump(42, 1.2) + voice(1.3, 150, 120, vowel='u', breath=2.2, rough=.1) * .5
                                   + bubble(180, .2)).at(-15).room(.5),
    SFX_GODTRIAL_ACTIVE_3=lambda: (scatter(lambda: knock(520, .07), 5, .4, 1)
                                   | chime('D5 F5 A5 D6', .09, 1.2)).room(.35),
    SFX_GODTRIAL_ACTIVE_4=lambda: (choir('D4 A4 D5', 1.6) * .7
                                   + scatter(lambda: dust(.06, 2500, 8000), 24, 1.2, 1) * .5).room(.35),
    SFX_GODTRIAL_ACTIVE_5=lambda: (thump(40, 1.0).low(300) * 1.6
                                   + voice(1.0, 72, 60, vowel='u', breath=.6) * .4).at(-15).room(.3),
    SFX_GODTRIAL_ACTIVE_6=lambda: (hit(44, 1.4) + ring(260, .7, 'anvil') * .5 + rumble(.7) * .5).at(-14).room(.25),
    SFX_GODTRIAL_ACTIVE_7=lambda: water(1.6, 250, 1700) + (creak(1.0) >> .3) * .4,
    SFX_GODTRIAL_ACTIVE_8=lambda: (water(1.8, 180, 1300) + horn('D3', 1.6) * .5 + horn('A3', 1.6) * .3).room(.35),
    SFX_GODTRIAL_8_SPAWN=lambda: water(.9, 250, 1900).swell(.8) + scatter(lambda: bubble(260), 14, .9) * .5,
    SFX_GODTRIAL_8_SPIN=lambda: wind(1.2, 300, 1100, 3).fade(.2, .4) + water(1.2, 500, 1900) * .7,
    SFX_GODTRIAL_8_SHOOT=lambda: whoosh(.4, 600, 3400, 1.3) + water(.5, 800, 3000) * .7,
    SFX_GODTRIAL_8_OUT=lambda: sweep(noise(1.6), glide(1.6, 1500, 240), 3, True).fade(.05, .5) * .5
        + scatter(lambda: bubble(330), 16, 1.6, .7) * .4 | hit(50, 1.2) + water(1.2, 250, 1900),
    SFX_GODTRIAL_ECHO_1=lambda: (whoosh(.3, 500, 2300).high(500) + ring(880, .4, 'glass') * .2).at(-24).room(.5),
    SFX_GODTRIAL_ECHO_2=lambda: (whoosh(.36, 420, 2000).high(450) + ring(988, .4, 'glass') * .2).at(-24).room(.5),
    SFX_GODTRIAL_ECHO_3=lambda: (hit(80, .6).high(200) * .7 + ring(1175, .5, 'glass') * .3).at(-22).room(.6),
    SFX_GODTRIAL_FRIGG_SLOT_SPIN=lambda:
        sum((knock(700 + 40 * (i % 3), .05) * .6 >> i * .075 for i in range(27)), Sound([0]))
        + sum((ring(f, .4, 'bell') >> t for f, t in ((587, 2), (698, 2.2), (880, 2.4))), Sound([0])),
    SFX_GODTRIAL_FRIGG_REWARD_DAMAGE_ENEMY=lambda: hit(58, 1.2) + spark(.4) + fire(.6) * .5,
    SFX_GODTRIAL_FRIGG_REWARD_BUFF_STAT=lambda: chime('D5 E5 G5 A5 D6', .07, .8) + tone(.7, 300, 900, attack=.2) * .2,
    SFX_GODTRIAL_FRIGG_REWARD_GAIN_COIN=lambda: scatter(coin, 18, 1.0, 1.3).at(-18),
    SFX_GODTRIAL_FRIGG_REWARD_GAIN_SHIELD=lambda: ring(523, 1.0, 'shell') + tone(.8, 262, 392, ring=1) * .4,
    SFX_GODTRIAL_FRIGG_REWARD_GAIN_XP=lambda: chime('A5 C6 D6 E6 G6 A6', .05, .4),
    SFX_GODTRIAL_FRIGG_REWARD_GAIN_ITEM=lambda: creak(.25) * .4 + knock(260, .12) | chime('D5 A5 D6', .08, .8),
    SFX_GODTRIAL_EIR_YGGDRAZIL_SPAWN=lambda: creak(1.3, 40, 120) + rumble(1.2) * .5
        + scatter(lambda: dust(.05, 2500, 8000), 20, 1.2, .8) * .5,
    SFX_GODTRIAL_EIR_YGGDRAZIL_ATTACK=lambda: whoosh(.34, 400, 2600, late=.12) + knock(210, .18) + crack(.05, 1200),
    SFX_GODTRIAL_EIR_YGGDRAZIL_DESPAWN=lambda: scatter(lambda: dust(.07, 2000, 7500), 40, 1.2, 1) + creak(.5) * .2,
    SFX_GODFATE_FORSETI02=lambda: hit(90, .8) + whoosh(.4, 600, 2800) * .4
        + scatter(lambda: crack(.04, 1400) + ring(1700, .12, 'glass') * .3, 12, .7) * .5,
    SFX_GODFATE_FORSETI08=lambda: hit(66, 1.1) + ring(420, .5, 'shell') * .6,
    SFX_GODFATE_FORSETI10=lambda: whoosh(.5, 1300, 4800, late=.8) * .6 | hit(100, .7) + ring(1760, .3, 'glass') * .25,
    SFX_GODFATE_MIMR02=lambda: tone(.5, 440, 880, 620, wave='triangle').tremble(18) * .5 + whoosh(.5, 700, 2400) * .6,
    SFX_GODFATE_MIMR02_Explode=lambda: hit(88, .8) + ring(990, .3, 'glass') * .4,
    SFX_GODFATE_MIMR03=lambda: tone(.2, 300, 1200, wave='triangle') * .6 + whoosh(.3, 800, 3000),
    SFX_GODFATE_MIMIR09=lambda: tone(.5, 220, 440, 300, wave='triangle').tremble(14) * .4 + whoosh(.5, 400, 1700) * .4
        | hit(84, .8),
    SFX_GODFATE_MIMIR10=lambda: hit(60) + spark(.5, 70) * .7 + ring(740, .5, 'glass') * .4,
    SFX_GODFATE_MIMIR14=lambda: tone(.3, 700, 120, wave='saw').low(2000).fade(0, .25) * .6 + hit(50, 1.3) + spark(.5),
    SFX_GODFATE_EIR03=lambda: chime('A5 D6', .1, .8) * .8,
    SFX_GODFATE_EIR05=lambda: (thump(62, .2) | (thump(56, .24) >> .06))
        + scatter(lambda: dust(.05, 2500, 8000), 8, .5, 1) * .3,
    SFX_GODFATE_EIR14=lambda: slime(.45, 14) + dust(.4, 900, 4000) * .3,
    SFX_GODFATE_VIDAR06=lambda: sum((whoosh(.22, 900, 3200) >> i * .16 for i in range(4)), Sound([0]))
        + scatter(lambda: ring(1500, .05, 'shell'), 10, .7, 1) * .4,
    SFX_GODFATE_VIDAR07=lambda: sum((whoosh(.3, 500, 2000) >> i * .21 for i in range(3)), Sound([0]))
        + scatter(lambda: ring(1000, .08, 'shell'), 10, .7, 1) * .5,
    SFX_GODFATE_HODR10=lambda: (tone(.9, 65, 73, wave='triangle', attack=.2, ring=3)
                                + voice(.9, 98, 92, vowel='u', rough=.1) * .3).at(-25),
    SFX_GODFATE_FRIGG03=lambda: whoosh(.3, 900, 3000) + crackle(.3, 60) * .6,
    SFX_GODFATE_FRIGG03_EXPLODE=lambda: fire(.5, 500, 2400) + hit(100, .8),
    SFX_GODFATE_FRIGG10=lambda: hit(60) + scatter(coin, 8, .6) * .5 + chime('D5 F5 A5', .06, .6) * .5,
    SFX_GODFATE_FRIGG11=lambda: (bubble(700, .08) + ring(1480, .2, 'glass') * .3).at(-25),
    SFX_GODFATE_FRIGG12=lambda: whoosh(.35, 600, 3200) + chime('A5 E6', .04, .4) * .4 + thump(90, .2) * .5,
    SFX_GODFATE_AEGIR08=lambda: water(.7, 500, 2600) + (thump(80, .3) >> .2),
    SFX_GODFATE_NJORD01=lambda: (coin(1750) + (coin(2150) >> .09)).at(-20),
    SFX_GODFATE_NJORD02=lambda: coin(1900).at(-20),
    SFX_GODFATE_NJORD03=lambda: dust(.35, 500, 3000) + bubble(420, .12) * .7,
    SFX_GODFATE_NJORD03_HIDE=lambda: (dust(.35, 500, 3000) + bubble(420, .12) * .7).back(),
    SFX_GODFATE_NJORD04=lambda: (knock(880, .06) * .7 + thump(140, .1) * .5).at(-24),
    SFX_GODFATE_NJORD12=lambda: scatter(coin, 9, .5).at(-20) + whoosh(.3, 600, 2600) * .4)
