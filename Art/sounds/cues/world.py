"""The realm itself, what lies about in it, and ambience."""
from sound import *

CUES = dict(
    AMBIENCE_STONE_FALLING=lambda: sweep(noise(2), glide(2, 2600, 600), 7).fade(1.2, .05) * .8 | hit(48, 1.1)  # lands after 2 s
        + rumble(.8) + scatter(lambda: knock(190, .12), 9, .6) * .5,
    AMBIENCE_LAVA_AND_FIRE=lambda: (rumble(12, 120).shape((0, 1), (12, 1)) * .3 + noise(12).low(160) * 1.5
                                    + scatter(lambda: bubble(95, .16), 34, 12, 1) * .8
                                    + crackle(12, 7) * .5).loop(1).at(-25),
    AMBIENCE_LAVAFALL=lambda: (noise(8).band(90, 500) * 1.4 + noise(8).high(3500) * .12
                               + scatter(lambda: bubble(130, .12), 50, 8, 1) * .5).loop(1).at(-25),
    SFX_TRAP=lambda: scatter(lambda: ring(1300, .1, 'bar'), 7, .12) * .6 + whoosh(.2, 1200, 4200) + hit(90, .8),
    SFX_BROKEN_JAR=lambda: knock(430, .12) + scatter(lambda: ring(1250, .09, 'shell'), 16, .5, 1.8) * .7
        + dust(.3) * .4,
    SFX_BROKEN_CRATE=lambda: hit(120, .5) * .7 + knock(210, .16) + scatter(lambda: knock(330, .09), 9, .28, 1.6) * .7
        + scatter(lambda: ring(1500, .05, 'bar'), 3, .3) * .2 + dust(.25) * .4,
    SFX_ITEM_PICKUP_EXP=lambda: (chime('A6 D7', .035, .22) * .7).at(-25),
    SFX_ITEM_PICKUP_COIN=lambda: (coin(1568, .3) * .7 + (coin(2093, .5) >> .055)).at(-20),
    SFX_ITEM_PICKUP_HP=lambda: scatter(lambda: dust(.04, 1800, 7000), 7, .2, 1) + (chime('D5 A5', .08, .7) >> .1) * .8,
    SFX_ITEM_PICKUP_BOX=lambda: knock(360, .08) | ((ring(1400, .12, 'bar') * .4 + knock(540, .08)) >> .07),
    SFX_ITEM_SPAWN_BOX=lambda: hit(72, 1.1) + knock(170, .2) + scatter(lambda: ring(1500, .06, 'bar'), 3, .2) * .3)
