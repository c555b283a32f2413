"""The music of the game. One melody, THEME, returns in many dresses; chords are roots of the mode, one a bar."""
from band import Score
from sound import crackle, noise, wind

THEME = ('D4:2 A4 | G4:1 E4 C4:2 | F4:1.5 G4:.5 A4:2 | B4:1 A4 G4 D4 | D4:1 F4 A4 D5 | C5:1.5 B4:.5 A4:2 '
         '| G4:1 A4:.5 G4 E4:1 C4 | D4:3 r:1')
THEME_CHORDS = 'D C F G D A C D'
ANSWER = ('A4:1.5 C5:.5 F4:2 | G4:1 E4 G4:2 | D5:1.5 B4:.5 G4:2 | A4:1 F4 D4:2 | F4:1 A4 C5:2 | B4:1 D5 G4:2 | A4:2 E4:1 G4 '
          '| D4:3 r:1')
ANSWER_CHORDS = 'F C G D F G A D'
CALL = ('D4:1.5 E4:.5 F4:1 D4 | A4:3 G4:1 | G4:1.5 F4:.5 E4:1 C4 | D4:2.5 A3:.5 C4:1 | F4:1.5 G4:.5 A4:1 C5 | G4:2 E4:1 G4 '
        '| B4:1.5 A4:.5 G4:1 D4 | E4:2 A4')
CALL_CHORDS = 'D D C D F C G A'
CHARGE = ('D5:1.5 E5:.5 F5:1 D5 | A4:2 A4:.5 B4 C5:1 | G4:1.5 A4:.5 G4:1 E4 | D4:1 F4 A4:2 | C5:1.5 A4:.5 F4:1 A4 '
          '| G4:1.5 A4:.5 G4:1 E4 | D5:1.5 C5:.5 B4:1 G4 | A4:3 A4:1')
REEL = ('A4:.5 D5:1 E5:.5 F5 E5 D5:1 | C5:.5 D5 A4:2 G4:.5 A4 | F4:.5 G4 A4:1 D5:.5 C5 B4 G4 | A4:3 r:1 '
        '| A4:.5 D5:1 E5:.5 F5 G5 A5:1 | G5:.5 E5 C5:2 D5:.5 E5 | F5:.5 E5 D5 C5 B4 C5 D5 E5 | D5:3 r:1')
REEL_CHORDS = 'D A F A D C G D'
ALARM = ('D4:.5 D4 F4:1 E4:.5 E4 G4:1 | F4:.5 F4 A4:1 G4 E4 | D4:.5 D4 F4:1 G4:.5 G4 B4:1 | A4:3 r:1 '
         '| D5:.5 D5 C5:1 B4:.5 B4 A4:1 | G4:.5 G4 B4:1 A4 F4 | E4:.5 E4 G4:1 F4:.5 F4 A4:1 | D5:3 r:1')
ALARM_CHORDS = 'D F G A D G C D'
JIG = ('D3:1 F3:.5 E3:1 C3:.5 | D3:2.5 A2:.5 | D3:1 F3:.5 G3:1 E3:.5 | A3:3 | C4:1 A3:.5 G3:1 F3:.5 | G3:1 E3:.5 F3:1 D3:.5 '
       '| E3:1 C3:.5 B2:1 C3:.5 | D3:3')
JIG_CHORDS = 'D D G A F G C D'
STOMP = ('A3:1.5 C4 | G3:1 E3:.5 G3:1 C4:.5 | B3:1.5 G3 | A3:3 | D4:1.5 A3 | B3:1 G3:.5 D3:1 G3:.5 | G3:1 E3:.5 C3:1 E3:.5 '
         '| D3:3')
STOMP_CHORDS = 'F C G A D G C D'
LAMENT = ('D4:1.5 F4:.5 A4:1 | B4:2 D5:1 | C5:1.5 A4:.5 F4:1 | G4:3 | B4:1.5 A4:.5 G4:1 | F4:2 D4:1 | E4:1 G4 E4 | A4:3')
LAMENT_CHORDS = 'D B F C G D C A'

PIECES = {}


def piece(*words, **looks):
    def enter(write):
        def build():
            score = Score(*words, **looks)
            write(score)
            return score
        PIECES[write.__name__] = build
        return write
    return enter


# ---- fights ---------------------------------------------------------------------------------------------------------

def drive(s, solo='', steps='0 0 4 0 0 4 0 -1'):
    """What all fights stand on: a galloping cello, a bass and frame drums."""
    s.riff('cello', steps, 2, solo, 84, strong=(0, 3, 6))
    s.riff('bass', '0 - - 0 - - 0 -', 1, '', 108)
    s.drum('big', 'X..x..X...x.X...', solo)
    s.drum('frame', 'x.xXx.x.xxX.x.xx', solo, .42, .35)
    fills(s)


def fills(s):
    """Toms lead from each eight bars into the next."""
    for bar in range(11, s.bars - 4, 8):
        s.drum('tom', '........x.xxXxXX', f'{bar}-{bar + 1}', .7, .2)


def rise(s, bar, bars=4):
    """A break that grows back into the next round."""
    s.drum('big', 'X...X...X...X...', f'{bar}-{bar + bars - 1}', .8)
    s.drum('big', 'X.X.X.X.XxXxXxXx', f'{bar + bars - 1}-{bar + bars}', .95)
    s.drum('frame', 'x' * 16, f'{bar}-{bar + bars}', .3, -.3)
    for k in range(bars):
        s.pad('tremolo', '0 4 7', 3 + (k > 1), f'{bar + k}-{bar + k + 1}', 66 + 12 * k)


def breath(s, player, tune, bar, third=None):
    """Eight bars that rest the ear: one soft voice over plucked strings and a slow drum."""
    bars = f'{bar}-{bar + 8}'
    s.tune(player, tune, bar, 88, third=third)
    s.riff('harp', '0 4 7 8 11 8 7 4', 3, bars, 72, 2)
    s.pad('strings', '0 4', 3, bars, 70)
    s.drum('big', 'X.........x.....', bars, .6)


@piece(118, f'DDDC {CALL_CHORDS} {CALL_CHORDS} {ANSWER_CHORDS} {CALL_CHORDS} DDFC')
def CHAMBER_COMBAT_1(s):
    drive(s, '0-20 28-36')
    s.riff('lyre', '7 4 8 4 7 4 9 8', 3, '0-12 28-40', 74)
    s.tune('horn', CALL, 4, 102)
    s.tune('fiddle', CALL, 12, 100, up=7, third='fiddle2')
    breath(s, 'oboe', ANSWER, 20)
    s.tune('brass', CHARGE, 28, 108, third='trombone')
    s.pad('choir', '0 4', 3, '12-20 28-40')
    s.drum('shield', '....X.......X...', '4-20 28-36', .5, -.4)
    s.drum('rattle', 'x.X.x.X.x.X.x.Xx', '12-20 28-36', .25, -.55)
    rise(s, 36)


@piece(124, f'DDDC {CALL_CHORDS} {CALL_CHORDS} {REEL_CHORDS} {THEME_CHORDS} {CALL_CHORDS} DDFC')
def CHAMBER_COMBAT_2(s):
    drive(s, '0-20 28-44')
    s.tune('horn', CALL, 4, 104)
    s.tune('horn', CHARGE, 12, 112, third='brass')
    breath(s, 'pipe', REEL, 20)
    s.tune('brass', THEME, 28, 108, third='trombone')
    s.tune('horn', CHARGE, 36, 112, third='brass')
    s.riff('trombone', '. . . . . 0 0 -1', 2, '4-20', 96)
    s.pad('choir', '0 4', 3, '12-20 28-44')
    s.drum('shield', '....X.......X...', '4-20 28-44', .6, -.4)
    s.drum('rattle', 'x.X.x.X.x.X.x.Xx', '4-20 36-44', .3, -.55)
    rise(s, 44)


@piece(130, f'DDDC {THEME_CHORDS} {ALARM_CHORDS} {ANSWER_CHORDS} {THEME_CHORDS} {ALARM_CHORDS}')
def CHAMBER_COMBAT_3(s):
    drive(s, '0-20 28-44', '0 4 0 7 0 4 0 3')
    s.tune('brass', THEME, 4, 108, third='trombone')
    s.tune('fiddle', ALARM, 12, 104, up=7)
    s.tune('horn', ALARM, 12, 92)
    breath(s, 'flute', ANSWER, 20, third='oboe')
    s.tune('horn', THEME, 28, 112, third='horn2')
    s.riff('fiddle', '7 8 9 8 7 8 11 9', 4, '28-36', 76)
    s.tune('brass', ALARM, 36, 110, third='trombone')
    s.pad('choir', '0 4 7', 3, '4-20 28-44')
    s.drum('shield', '....X.......X..x', '4-20 28-44', .6, -.4)
    s.drum('rattle', 'x.X.x.X.x.X.x.Xx', '0-20 28-44', .3, -.55)
    s.drum('anvil', 'X...............', '12-20 36-44', .25, .5)


@piece(122, f'DCFG {THEME_CHORDS} {REEL_CHORDS} {ANSWER_CHORDS} {THEME_CHORDS} {CALL_CHORDS} DDFC')
def PLAYER_CHARACTER_PC001(s):
    drive(s, '0-28 36-44', '0 4 7 4 0 4 7 8')
    s.riff('lyre', '7 . 8 7 . 4 7 .', 3, '0-12 36-48', 80)
    s.tune('horn', THEME, 4, 108)
    s.tune('fiddle', REEL, 12, 104, third='fiddle2')
    s.tune('horn', ANSWER, 20, 110, third='brass')
    breath(s, 'oboe', THEME, 28)
    s.tune('horn', CHARGE, 36, 112, third='brass')
    s.pad('strings', '0 4', 3, '4-28')
    s.pad('choir', '0 4', 3, '20-28 36-48')
    s.drum('shield', '....X.......X...', '4-28 36-44', .55, -.4)
    rise(s, 44)


@piece(112, f'DDFC {REEL_CHORDS} {ANSWER_CHORDS} {CALL_CHORDS} {THEME_CHORDS} {REEL_CHORDS} DFCG')
def PLAYER_CHARACTER_PC001_2(s):
    """The same hero on another day, so that not every fight begins alike."""
    drive(s, '0-20 28-44', '0 0 4 0 7 0 4 3')
    s.riff('pluck', '0 4 7 4 0 4 7 8', 3, '0-20', 78)
    s.tune('pipe', REEL, 4, 100, third='flute')
    s.tune('brass', ANSWER, 12, 108, third='trombone')
    breath(s, 'fiddle', CALL, 20)
    s.tune('horn', THEME, 28, 112, third='horn2')
    s.tune('fiddle', REEL, 36, 106, third='fiddle2')
    s.pad('choir', '0 4', 3, '12-20 28-48')
    s.drum('shield', '....X.......X...', '4-20 28-44', .5, -.4)
    s.drum('rattle', 'x.X.x.X.x.X.x.Xx', '28-44', .25, -.55)
    rise(s, 44)


def horde(s, lead, level):
    s.riff('cello', '0 0 0 1 0 0 3 2', 2, '', 88, strong=(0, 3, 6))
    s.riff('bass', '0 0 0 0 0 0 0 0', 1, '', 96)
    s.drum('tom', 'X.xxX.xxX.xxXxXx', '0-20 28-40', .8, .2)
    s.drum('war', 'X.....X.X.......', '', .9)
    s.drum('hand', 'x.xXx.xXx.xXx.xx', '', .3, -.4)
    s.tune(lead, ALARM, 4, 104)
    s.tune(lead, ALARM, 12, 108, up=2 if level > 1 else 0, third='trombone')
    s.tune('fiddle', CALL, 20, 100, up=7)
    s.tune(lead, ALARM, 28, 110, third='trombone')
    s.pad('tremolo', '0 4', 3, '4-36', 80)
    if level > 1:
        s.pad('choir', '0 7', 3, '4-36')
        s.drum('shield', '....X..x....X...', '4-20 28-36', .6, -.4)
    if level > 2:
        s.riff('brass', '0 . . 0 . . 0 .', 3, '4-20 28-36', 100)
        s.drum('anvil', 'X.......X.......', '12-20 28-36', .25, .5)
    fills(s)
    rise(s, 36)


@piece(140, f'DDDD {ALARM_CHORDS} {ALARM_CHORDS} {CALL_CHORDS} {ALARM_CHORDS} DDCC', mode='dark')
def CHAMBER_HORDE_1(s):
    horde(s, 'horn', 1)


@piece(144, f'DDCC {ALARM_CHORDS} {ALARM_CHORDS} {CALL_CHORDS} {ALARM_CHORDS} DDFG', mode='dark')
def CHAMBER_HORDE_2(s):
    horde(s, 'brass', 2)


@piece(148, f'DFCD {ALARM_CHORDS} {ALARM_CHORDS} {CALL_CHORDS} {ALARM_CHORDS} DFGA', mode='dark')
def CHAMBER_HORDE_3(s):
    horde(s, 'brass', 3)


def bright(chords):
    """The bright mode has no fifth upon F; D takes its place."""
    return chords.replace('F', 'D')


def contest(s, lead, extra, answer):
    """Proud and dance-like: everybody claps."""
    s.riff('pluck', '0 4 7 4 0 4 7 8', 3, '', 84)
    s.riff('bass', '0 - 0 - 4 - 0 -', 1, '', 104)
    s.drum('frame', 'X..xX.x.X..xX.xx', '', .7, .2)
    s.drum('clap', '....X.......X...', '0-20 28-40', .5, -.3)
    s.drum('big', 'X.......X.x.....', '', .8)
    s.tune(lead, REEL, 4, 104)
    s.tune(lead, REEL, 12, 108, third=extra)
    s.tune(answer, ANSWER, 20, 100)
    s.tune(lead, REEL, 28, 108, third=extra)
    s.pad('strings', '0 4', 3, '4-36')
    s.riff('dulcimer', '7 9 11 9 7 9 11 14', 3, '12-20 28-36', 70)
    fills(s)


@piece(126, bright(f'DCFG {REEL_CHORDS} {REEL_CHORDS} {ANSWER_CHORDS} {REEL_CHORDS} DFGA'), mode='bright', shine=.5)
def CHAMBER_CONTEST_1(s):
    contest(s, 'fiddle', 'fiddle2', 'oboe')


@piece(130, bright(f'DADC {REEL_CHORDS} {REEL_CHORDS} {ANSWER_CHORDS} {REEL_CHORDS} DFGA'), mode='bright')
def CHAMBER_CONTEST_2(s):
    contest(s, 'pipe', 'flute', 'horn')


@piece(134, bright(f'DFCG {REEL_CHORDS} {REEL_CHORDS} {ANSWER_CHORDS} {REEL_CHORDS} DFGA'), mode='bright', shine=.5)
def CHAMBER_CONTEST_3(s):
    contest(s, 'fiddle', 'pipe', 'horn')
    s.riff('brass', '0 . . 0 . . 0 .', 3, '12-20 28-40', 92)
    s.drum('shield', '....X.......X...', '12-20 28-40', .5, .4)


# ---- bosses ---------------------------------------------------------------------------------------------------------

def rounds(again=''):
    """The bars of a boss's music: an opening, two tunes, a breath, and the tunes again."""
    return f'DDCD {JIG_CHORDS} {STOMP_CHORDS} {LAMENT_CHORDS} {JIG_CHORDS} {STOMP_CHORDS} {again}'


def boss(s, strong):
    """Six-eight: three beats a bar, counted in two."""
    loud, late = f'0-20 28-{s.bars}', f'12-20 28-{s.bars}'
    s.riff('cello', '0 0 0 4 0 1', 2, loud, 92, strong=(0, 3))
    s.riff('bass', '0 - - 0 - -', 1, '', 112)
    s.drum('war', 'X.....x.....', '', 1)
    s.drum('tom', 'x.x.X.x.xXXx', loud, .5, .3)
    for k, bar in enumerate((4, 12, *range(28, s.bars, 8))):
        tune = STOMP if k % 2 else JIG
        s.tune('trombone', tune, bar, 108, third='tuba')
        s.tune('horn', tune, bar, 100, up=7)
    s.tune('fiddle2', LAMENT, 20, 92)
    s.riff('harp', '0 4 7 9 7 4', 3, '20-28', 74, 2)
    s.drum('tom', 'x.xXxXXXXXXX', '27-28', .8, .3)
    s.pad('choir', '0 4' if strong < 3 else '0 4 7', 3, '' if strong > 1 else late, 80)
    if strong > 1:
        s.riff('fiddle', '7 9 11 9 7 9', 4, late, 84)
        s.drum('anvil', 'X...........', loud, .3, .5)
    if strong > 2:
        s.riff('brass', '0 . 0 0 . 0', 3, f'4-20 28-{s.bars}', 104)
        s.pad('tremolo', '0 4 7', 4, late, 90)


@piece(104, rounds(), beats=3, level=-17, mode='dark')
def ENEMY_BOSS_1(s):
    boss(s, 1)


@piece(126, rounds(JIG_CHORDS), beats=3, level=-17, mode='dark')
def ENEMY_BOSS_2(s):
    boss(s, 2)


@piece(150, rounds(JIG_CHORDS + STOMP_CHORDS), beats=3, level=-17, mode='dark')
def ENEMY_BOSS_3(s):
    boss(s, 3)


@piece(136, f'DDDD {CALL_CHORDS} DDCC {ALARM_CHORDS} {ANSWER_CHORDS} {CALL_CHORDS} DDFF', mode='dark')
def ENEMY_MINI_BOSS(s):
    s.riff('cello', '0 0 0 4 0 2 0 -1', 2, '0-24 32-44', 92, strong=(0, 4))
    s.riff('lyre', '0 0 0 4 0 2 0 -1', 3, '0-24 32-44', 70)
    s.riff('bass', '0 - - 0 - - 0 -', 1, '', 106)
    s.drum('war', 'X.....X...X.....', '0-24 32-44', 1)
    s.drum('frame', 'xxXxxxXxxxXxxXxx', '0-24 32-44', .35, .3)
    s.tune('trombone', CALL, 4, 104, third='tuba')
    s.tune('horn', ALARM, 16, 108, third='horn2')
    breath(s, 'fiddle', ANSWER, 24)
    s.tune('trombone', CALL, 32, 106, third='tuba')
    s.tune('horn', CHARGE, 32, 104)
    s.pad('tremolo', '0 4', 3, '12-24 32-44', 84)
    s.pad('choir', '0 4', 3, '16-24 32-44')
    s.drum('shield', '....X.......X...', '4-24 32-44', .5, -.4)
    s.drum('tom', '........x.xxXxXX', '15-16 23-24 31-32 43-44', .7, .2)


@piece(72, 'DDCC DDFF GGAA', level=-17, hall=3, loops=False)
def UI_CUTSCENE_BOSS(s):
    s.pad('bass', '0', 1)
    s.pad('cello', '0 4', 2, '', 70)
    s.pad('tremolo', '0 1', 3, '4-12', 80)
    s.pad('choir', '0 4', 2, '6-12', 84)
    s.tune('horn', 'D3:2 F3 | E3:4 | C3:2 E3 | D3:4', 2, 84)
    s.tune('trombone', 'D3:2 F3 | G3:4 | A3:2 C4 | D4:4', 8, 100, third='tuba')
    s.drum('war', 'X...............', '0-6', .7)
    s.drum('war', 'X.......X.....x.', '6-10', .9)
    s.drum('war', 'X...X...X.X.XXXX', '10-12', 1)
    s.air(lambda seconds: noise(seconds).low(90), -34)


# ---- between fights -------------------------------------------------------------------------------------------------

@piece(66, f'{THEME_CHORDS} {ANSWER_CHORDS}', level=-19, hall=3)
def CHAMBER_FATE_UPGRADE(s):
    s.riff('harp', '0 4 7 8 11 8 7 4', 3, '', 74, 2)
    s.pad('strings', '0 4', 3, '', 66)
    s.pad('voices', '0 4', 3, '8-16', 60)
    s.tune('flute', THEME, 0, 76)
    s.riff('bells', '7 - - - - - - -', 4, '8-16', 60)


@piece(92, f'DDCC {CALL_CHORDS} {ANSWER_CHORDS}', level=-18, hall=1.8)
def CHAMBER_BLACKSMITH(s):
    s.drum('anvil', 'X.....x.........', '0-2 4-6 8-10 12-14 16-18', .4, .3)
    s.drum('big', 'X.......X.......', '', .7)
    s.drum('hand', '..x...x...x..xx.', '', .3, -.3)
    s.riff('lyre', '0 4 7 4 8 4 7 4', 3, '', 78)
    s.pad('strings', '0 4 9', 3, '', 74)
    s.riff('bass', '0 - - - 4 - - -', 1)
    s.tune('oboe', CALL, 4, 88)
    s.tune('horn', ANSWER, 12, 84)
    s.air(lambda seconds: crackle(seconds, 9), -44)


@piece(56, 'DDDD CCDD FFGG DDDD', level=-20, hall=3.6)
def CHAMBER_PROPHET(s):
    s.pad('bass', '0', 1, '', 70)
    s.pad('voices', '0 4', 2, '', 64)
    s.riff('bells', '0 - - - . . . .', 4, '0-1 4-5 8-9 12-13', 72)
    s.tune('pipe', 'r:1 A4:1.5 G4:.5 A4:1 | D4:4 | r:1 C5:1.5 B4:.5 G4:1 | A4:4', 2, 72)
    s.tune('pipe', 'r:1 F4:1.5 G4:.5 A4:1 | C5:4 | r:1 B4:1.5 A4:.5 G4:1 | D4:4', 10, 74)
    s.riff('harp', '0 . 4 . 7 . . .', 3, '8-16', 60)
    s.air(lambda seconds: wind(seconds, 260, 700, 3), -38)


@piece(112, bright(f'{REEL_CHORDS} {THEME_CHORDS} {REEL_CHORDS}'), level=-18, mode='bright')
def CHAMBER_RANKING(s):
    """A hall in which somebody has won."""
    s.riff('pluck', '0 4 7 4 9 7 4 7', 3, '', 82)
    s.riff('bass', '0 - 4 - 0 - 4 -', 1)
    s.drum('frame', 'X..xX...X..xX.x.', '', .6)
    s.drum('clap', '....X.......X...', '8-24', .4, .3)
    s.tune('fiddle', REEL, 0, 98, third='fiddle2')
    s.tune('horn', THEME, 8, 100, third='horn2')
    s.tune('pipe', REEL, 16, 98, third='flute')
    s.pad('strings', '0 4', 3)


# ---- menus and ends -------------------------------------------------------------------------------------------------

@piece(64, f'{THEME_CHORDS} {ANSWER_CHORDS}', level=-18, hall=3.2, drums=-25)
def UI_MAIN_MENU(s):
    s.riff('harp', '0 4 7 8 11 8 7 4', 3, '', 74, 2.5, (0, 3))
    s.pad('strings', '0 4', 2, '', 76)
    s.riff('bass', '0 - - - - - - -', 1, '', 60)
    s.tune('horn', THEME, 0, 78)
    s.tune('fiddle', ANSWER, 8, 80, third='horn2')
    s.pad('choir', '0 4 7', 3, '4-16', 66)
    s.drum('felt', 'X.....x.........', '', .4)
    s.drum('palm', '........x.....x.', '', .15, .3)
    s.air(lambda seconds: wind(seconds, 300, 620, 2), -36)


@piece(96, f'{THEME_CHORDS} {REEL_CHORDS} {ANSWER_CHORDS}', level=-18, drums=-22)
def UI_CHARACTER_SELECTION(s):
    s.riff('lyre', '0 4 7 9 11 9 7 4', 3, '', 80)
    s.riff('bass', '0 - - 0 4 - - -', 1, '', 92)
    s.drum('palm', 'X..x..x.X..x..xx', '', .5, .3)
    s.drum('felt', 'X.........X.....', '', .6)
    s.tune('oboe', THEME, 0, 90)
    s.tune('flute', REEL, 8, 84, third='pipe')
    s.tune('horn', ANSWER, 16, 96, third='horn2')
    s.pad('strings', '0 4', 3, '8-24')


@piece(100, bright(f'{THEME_CHORDS} {ANSWER_CHORDS} DDFFGGAA'), level=-17, hall=2.8, mode='bright')
def BOSS_FIGHT_WIN(s):
    """Triumph for eight bars, then peace."""
    s.tune('brass', THEME, 0, 112, third='trombone')
    s.tune('trumpet', THEME, 0, 112, up=7)
    s.drum('war', 'X.......X...X...', '0-8', 1)
    s.drum('shield', '....X.......X...', '0-8', .5, -.4)
    s.pad('choir', '0 4 7', 3, '', 86)
    s.riff('harp', '0 4 7 8 11 8 7 4', 3, '8-24', 78, 2)
    s.tune('flute', ANSWER, 8, 82)
    s.pad('strings', '0 4', 3, '', 78)
    s.riff('bass', '0 - - - 4 - - -', 1)


@piece(58, 'DDAA FFDD CCGG AADD', level=-19, hall=3.4, drums=-25)
def BOSS_FIGHT_LOSE(s):
    s.tune('cello', 'A3:3 G3:1 | F3:4 | E3:3 D3:1 | E3:4 | F3:3 A3:1 | C4:4 | B3:2 A3 | D3:4', 0, 84)
    s.tune('oboe', 'E4:3 G4:1 | C5:4 | B4:3 A4:1 | G4:4 | A4:2 G4 | E4:4 | F4:2 E4 | D4:4', 8, 78)
    s.pad('strings', '0 4', 2, '', 66)
    s.riff('harp', '0 . 4 . 7 . . .', 3, '', 62, 2)
    s.pad('voices', '0 4', 3, '8-16', 62)
    s.drum('felt', 'X...............', '', .35)


@piece(88, f'{ANSWER_CHORDS} {THEME_CHORDS}', level=-18, drums=-24)
def BOSS_FIGHT_ESCAPE(s):
    s.riff('dulcimer', '0 4 7 4 9 4 7 4', 3, '', 74)
    s.riff('bass', '0 - - - 0 - 4 -', 1, '', 84)
    s.drum('palm', 'x...x...x...x.x.', '', .4)
    s.tune('pipe', ANSWER, 0, 84)
    s.tune('flute', THEME, 8, 82, third='oboe')
    s.pad('strings', '0 4', 3)


@piece(60, 'DDDD DDCC DDDD', level=-21, hall=3.6, drums=-22)
def PLAYER_DIE(s):
    """A short fall, then a soft drone."""
    s.tune('horn', 'A3:1 G3 F3 E3 | D3:4', 0, 80, third='trombone')
    s.pad('cello', '0 4', 2, '', 60)
    s.pad('voices', '0 4', 3, '2-12', 56)
    s.pad('bass', '0', 1, '', 60)
    s.drum('felt', 'X...............', '0-2', .6)
    s.air(lambda seconds: wind(seconds, 200, 460, 2), -34)


@piece(128, f'{REEL_CHORDS} {REEL_CHORDS}', level=-17, hall=2.6, shine=0)
def SPECTRAL_WARDEN_DANCE_MUSIC(s):
    """A ghost claps and turns."""
    s.drum('clap', '....X.......X.X.', '', 1, .2)
    s.drum('big', 'X...X...X...X...', '', .9)
    s.drum('rattle', '..x...x...x...x.', '', .5, -.4)
    s.riff('pluck', '0 . 7 0 . 7 4 .', 2, '', 92)
    s.riff('bass', '0 0 . 0 . 0 4 .', 1, '', 108)
    s.tune('voices', REEL, 0, 96)
    s.tune('pipe', REEL, 8, 96, third='voices')
    s.riff('bells', '7 . . 9 . . 11 .', 4, '8-16', 70)
