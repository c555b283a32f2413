"""Menus, signs and results. These have no place in the world and go to both ears."""
from sound import *


def gong(hertz, seconds):
    return (ring(hertz, seconds, 'bell') + thump(hertz * .5, seconds * .5)
            + ring(hertz * 1.01, seconds, 'bell') * .6).at(-15).room(.5)


def hold(release):
    """Rises for a second, then lets go."""
    return tone(1, 150, 600, wave='triangle',
                ring=9).swell(1.5) * .5 + sweep(noise(1), glide(1, 500, 4000), 3).swell(2) | release


def motif(low, high, body='bell'):
    """A god's two notes."""
    return (chime(f'{low} {high}', .16, 1.1, body) + thump(70, .3) * .5 + whoosh(.4, 300, 1800) * .3).at(-17).room(.4)


def beat(hertz):
    """A heartbeat with overtones, so that small speakers carry it too."""
    return (thump(hertz, .18, 2.4) * .7 + tone(.18, hertz * 4, hertz * 3, attack=.002, ring=.16)).drive(3).low(900)


CUES = dict(
    # buttons
    UI_CLICK=lambda: (knock(820, .06) + thump(160, .07, 1.7) * .8).at(-24),
    UI_CLICK_SHORT_BACK_CLOSE=lambda: (knock(560, .06) + thump(120, .07, 1.7) * .8).at(-24),
    UI_BUTTON_DENY=lambda: (knock(240, .08) | (knock(215, .08) >> .04)).at(-23),
    UI_BUY_DENY=lambda: (knock(170, .12) + thump(90, .14) * .7).at(-22),
    UI_SLIDE=lambda: knock(1250, .03).at(-30),
    UI_SLIDE_DRAG=lambda: dust(.12, 900, 3500).fade(.03, .06).at(-32),
    UI_SKILL_UP=lambda: (hit(70) * .6 + chime('D4 A4 D5 E5 A5', .085, 1.3, 'glass')).at(-15).room(.35),
    UI_SELL=lambda: (scatter(coin, 6, .35, 1) + knock(220, .1) * .5).at(-20),
    UI_RECIEVE=lambda: chime('D5 A5 D6', .08, .9).at(-18).room(.3),
    UI_MENU_PAUSED=lambda: (sweep(noise(.6), glide(.6, 3800, 160), 2, True).fade(0, .4) * .8
                            + tone(.6, 220, 98) * .5).at(-20),
    UI_HOLD_UNLOCK_CHARACTER=lambda: hold(thump(60, .7) + thump(60, .4) * .6
                                          + chime('D4 A4 D5', .07, 1.2) * .6).at(-16).room(.3),
    UI_HOLD_UNLOCK_WEAPON=lambda: hold(ring(880, 1.1, 'bar') + whoosh(.4, 900, 4600) + hit(70)).at(-16).room(.3),
    UI_HOLD_UNLOCK_GOD=lambda: hold(choir('D4 A4 D5 A5', 1.6) + ring(587, 1.2, 'bell') * .5).at(-16).room(.45),
    UI_PERMA_STAT_UPGRADED=lambda: (bubble(320, .1) + (chime('D5 G5 A5', .06, .7) >> .06)).at(-18).room(.2),
    UI_HOLD_RESET=lambda: (sweep(noise(1), glide(1, 4000, 400), 3).swell(1)
                           + tone(1, 600, 150, wave='triangle', ring=9).swell(1) * .5 | hit(56)).at(-18),
    UI_SELECT_CHARACTER=lambda: (dust(.2, 700, 3500).fade(.05, .1) * .8 | step(100)).at(-21),
    UI_SELECT_WEAPON=lambda: (sweep(noise(.35), glide(.35, 1800, 6500), 6).fade(.02, .15)
                              + ring(1900, .7, 'bar') * .4).at(-21),
    UI_SELECT_GOD=lambda: (choir('D4 A4 E5', 1.2, 'u') + ring(1175, .8, 'glass') * .2).at(-21).room(.4),
    UI_SELECT_TRANSITION=lambda: whoosh(.35, 400, 1500, 1.4).at(-26),
    UI_START_GAME=lambda: (horn('D3', .5) | horn('A3', 1.5) + horn('D3', 1.5) * .6).at(-15).room(.45),
    UI_CONTINUE_GAME=lambda: (horn('A3', .9) + horn('D3', .9) * .6).at(-16).room(.4),
    UI_PLAYER_HEARTBEAT=lambda: (beat(74) | (beat(66) * .8 >> .05)).at(-15),
    UI_TITLE_EFFECT_OPEN=lambda: (scatter(lambda: dust(.05, 900, 4500), 12, .35, 1) + whoosh(.4, 400, 1900) * .6
                                  + (knock(300, .08) >> .34)).at(-23),
    UI_TITLE_EFFECT_CLOSE=lambda: (scatter(lambda: dust(.05, 900, 4500), 12, .35, 1) + whoosh(.4, 400, 1900) * .6
                                   + (knock(300, .08) >> .34)).back().at(-24),
    UI_DIALOG_TEXT=lambda: tone(.05, 262, 277, wave='triangle').low(1200).at(-30),
    UI_SCENE_TRANSITION_IN=lambda: whoosh(.7, 250, 1800, 1.4, .7).at(-22),
    UI_SCENE_TRANSITION_OUT=lambda: whoosh(.7, 250, 1800, 1.4, .25).at(-22),
    # difficulty and ranking
    UI_DIFFICULTY_UNLOCK=lambda: (scatter(lambda: ring(700, .15, 'shell'), 14, .7) + hit(54, 1.3)
                                  + ring(330, .8, 'anvil') * .4).at(-14).room(.35),
    UI_DIFFICULTY_SHOW=lambda: (noise(8).band(60, 380) * 1.2 + crackle(8, 9) * .5).loop(1).at(-30),
    UI_DIFFICULTY_HOVER=lambda: (crackle(.12, 60) * .6 + thump(120, .1)).at(-27),
    UI_DIFFICULTY_NORMAL=lambda: gong(196, 1.6),
    UI_DIFFICULTY_HARD=lambda: gong(147, 2.0),
    UI_DIFFICULTY_HELL=lambda: gong(110, 2.4),
    UI_DIFFICULTY_RAGNAROK=lambda: (gong(73.4, 3.0) + rumble(2, 60) + horn('D2', 2) * .5).at(-13).room(.6),
    UI_RANKING_NEW_RECORD=lambda: (horn('D4', 1.2) + horn('A4', 1.2) * .8 + chime('D5 A5 D6 E6', .07, 1) * .5
                                   + hit(66) * .6).at(-14).room(.35),
    UI_RANKING_NEW_RECORD_IDLE=lambda: scatter(lambda: ring(2350, .5, 'glass'), 26, 6, 1, .6).loop(1).at(-34),
    # the gods' signs
    UI_SIGN_GO1=lambda: motif('D4', 'A4'),
    UI_SIGN_GO2=lambda: motif('A3', 'E4', 'glass'),
    UI_SIGN_GO3=lambda: motif('F4', 'C5', 'glass'),
    UI_SIGN_GO4=lambda: motif('G4', 'D5', 'glass'),
    UI_SIGN_GO5=lambda: motif('D3', 'F3'),
    UI_SIGN_GO6=lambda: motif('D3', 'D4', 'anvil'),
    UI_SIGN_GO7=lambda: motif('G3', 'C4'),
    UI_SIGN_GO8=lambda: motif('A3', 'D4'),
    # results
    UI_GAMEPLAY_VICTORY=lambda: (horn('D3', .5) | horn('F#3', .4) | horn('A3', .4) | horn('D4', 3.4) + horn('A3', 3.4)
                                 + horn('D3', 3.4) + choir('D4 A4 D5 F#5', 4) * .6
                                 + chime('D5 A5 D6 A6', .2, 2) * .4).at(-13).room(.45),
    UI_GAMEPLAY_DEFEAT=lambda: (horn('A3', .6, .6) | horn('F3', .6, .6) | horn('D3', 1.4, .5)
                                + thump(44, 1)).at(-15).room(.5),
    UI_GAMEPLAY_ENDWAVE=lambda: (horn('D3', 1.9) + horn('A3', 1.9) * .7 + thump(50, .8) * .7).at(-15).room(.5),
    UI_CHALLENGE_FOUND=lambda: (scatter(lambda: dust(.05, 1000, 5000), 14, .45, 1)
                                + (chime('D5 A5', .1, .6) >> .35) * .6).at(-20).room(.2),
    UI_CHALLENGE_RESULT_SUCCESS=lambda: chime('D5 G5 A5', .13, 1.0, 'bell').at(-17).room(.3),
    UI_CHALLENGE_RESULT_FAILED=lambda: (chime('F4 D4', .2, .8, 'bell') + thump(66, .4) * .5).at(-18).room(.25),
    # prophet
    UI_PROPHET_REWARD_CLAIMED=lambda: (ring(294, 1.2, 'bell')
                                       + voice(1, 147, 147, vowel='u', rough=.1) * .3).at(-18).room(.5),
    UI_PROPHET_REWARD_CLAIMED_ALL=lambda: (ring(294, 1.6, 'bell') + choir('D3 A3 D4 A4', 1.8) * .8
                                           + chime('D5 A5 D6', .1, 1) * .4).at(-16).room(.55),
    UI_PROPHET_REWARD_SHOWED=lambda: (whoosh(.25, 900, 3500) | (whoosh(.25, 900, 3700) >> .02)
                                      | chime('A5', 0, .8) * .6).at(-21).room(.3),
    UI_PROPHET_REWARD_SUMMARY=lambda: (choir('D3 A3 D4 F4 A4 D5', 2.8) + ring(147, 2, 'bell') * .4).at(-15).room(.5),
    UI_PROPHET_REWARD_HOVER=lambda: ring(1760, .25, 'glass').at(-27))
