"""Which sign stands for what: name of the picture = shape, colour, badge, colour of the badge."""
from colors import mix
from glyphs import SHAPES, draw, sign
from svg import circle, fade, halo, path, rect, render, star

LIFE, IRON, HURT, CALM, LUCKY, FOE, MAGIC, GROW = ('5fd6b0', 'steel', 'flame', 'ice', 'gold', 'ff7a52', 'rune',
                                                   '8fd06a')
ORCHID = 'cf62f5'  # experience

INLINE = dict(
    LevelUp=('arrow_up', LUCKY), CoinBag=('sack', LUCKY), ExpBag=('bag', ORCHID), TreasureBox=('chest', LUCKY),
    Fertilizer=('sprout', GROW), Reroll=('reroll', CALM), MaxHp=('heart', LIFE), HpRegen=('regen', LIFE),
    LifeSteal=('drop', LIFE), ExtraDamage=('burst', HURT), PhysicalDamage=('sword', HURT), SpellDamage=('spell', MAGIC),
    AttackSpeed=('speed', HURT), Armor=('armor', IRON), Thorn=('thorn', GROW), Evasion=('evasion', CALM),
    MovementSpeed=('boot', CALM), DashCharge=('dash', CALM, 'plus'), CritChance=('eye', HURT),
    CritDamage=('skull', HURT),
    IgnoreArmor=('broken', IRON), TrailPray=('pray', MAGIC), TrailEcho=('echo', MAGIC), Luck=('luck', GROW),
    Revivals=('revive', LUCKY), EnemyAmount=('horde', FOE), EnemySpeed=('horned', FOE, 'speed'),
    EnemyHealth=('horned', FOE, 'heart'), KnockbackForce=('push', HURT), AttackRange=('range', HURT),
    Bounce=('bounce', HURT), SplitShot=('split', HURT), DamageNullifier=('wall', IRON),
    DashCooldown=('dash', CALM, 'clock'),
    DashRange=('dash', CALM, 'arrow_right'), PickupRange=('magnet', LUCKY), ExpGainRate=('star', ORCHID, 'arrow_up'),
    NorseCoinGainRate=('sack', LUCKY, 'arrow_up'), Discount=('tag', LUCKY), HealAmp=('plus', LIFE, 'arrow_up'),
    Shield=('bubble', MAGIC))

DAMAGE = dict(crit=('burst', 'flame'), ignore=('broken', 'ice'), ignore_crit=('broken', 'ice', 'burst', 'flame'),
              evade=('evasion', CALM), immune=('bubble', MAGIC), nulltifier=('wall', IRON), block=('armor', IRON))

# name: shape, inner and outer colour of the plate
CHAMBERS = dict(normal=('crossed', '7b6fa0', '2c2340'), contest=('crown', 'd99a2b', '4a2a12'),
                horde=('skulls', 'd0572f', '3f1420'), prophet=('prophet', '3f9fb5', '14303f'),
                blacksmith=('anvil', '8794a8', '27303c'), random=('question', '8a5bd0', '2a1a50'),
                miniboss=('horned', 'd8453a', '4a0f22'), boss=('skull', 'ff6a2a', '5a0d1c'),
                endless=('endless', '4f78c8', '16244a'))

BUFFS = dict(Regeneration=('regen', LIFE, 3), Berserker=('claws', FOE, 6), DeadlyStrike=('skull', HURT, 2),
             ShadowStep=('ghost', 'b79af0', 1), BlessingOfRisingSun=('sun', LUCKY, 1),
             BlessingOfGoldenWind=('wind', LUCKY, 1), BlessingOfMother=('heart', GROW, 1),
             BlessingOfHolyRain=('rain', MAGIC, 1), BlessingOfValhalla=('horn', LUCKY, 1), IronSpike=('thorn', IRON, 2),
             QuickStep=('boot', CALM, 2), LifeDrain=('fang', LIFE, 2), Disarm=('forbidden', FOE, 1))
NUMERALS = ('I', 'II', 'III', 'IV', 'V', 'VI')

STATUS = dict(Stun=('star', HURT), Slow=('boot', CALM, 'arrow_down'), Bleed=('drop', 'ff5a6a'), Poison=('poison', GROW),
              Burn=('flame', 'orange'), Fear=('ghost', 'b79af0'), Freeze=('snow', CALM), Conquer=('flag', LUCKY),
              Frost=('shard', CALM), Torment=('chain', 'ff5a6a'), Imprison=('cage', IRON),
              Hallucination=('spiral', 'd79af0'), Web=('web', 'snow'), LifeSteal=('fang', LIFE),
              PreventDead=('flame', LUCKY, 'heart', LIFE), PlayerBuff=('horn', LUCKY),
              DeathCurse=('skull', 'd79af0'), ExpDouble=('star', ORCHID, 'plus'),
              BoxDrop=('chest', LUCKY, 'plus'), Haste=('speed', CALM), Bark=('tree', GROW))

OBJECTIVES = dict(OBJ001=('skull', HURT), OBJ002=('dash', CALM), OBJ003=('armor', IRON, 'forbidden', FOE),
                  OBJ004=('hourglass', CALM, 'armor', IRON), OBJ005=('sack', LUCKY), OBJ006=('jar', 'd79a6a'),
                  OBJ007=('range', MAGIC), OBJ008=('clock', HURT, 'skull'), OBJ009=('dash', CALM, 'forbidden', FOE),
                  OBJ010=('leaf', GROW), OBJ011=('pray', MAGIC), OBJ012=('pray', MAGIC, 'forbidden', FOE),
                  OBJ013=('revive', LUCKY), OBJ014=('egg', 'bone'), OBJ015=('claws', FOE),
                  OBJ016=('egg', 'bone', 'burst', FOE), OBJ017=('spikes', IRON))

UPGRADES = dict(PMS001=('heart', LIFE), PMS002=('sword', HURT), PMS003=('spell', MAGIC), PMS004=('armor', IRON),
                PMS005=('sack', LUCKY), PMS006=('boot', CALM), PMS007=('luck', GROW), PMS008=('revive', LUCKY, 'sack'),
                PMS009=('card', MAGIC, 'plus'), PMS010=('revive', LUCKY), PMS011=('tag', LUCKY),
                PMS012=('reroll', CALM),
                PMS013=('hourglass', MAGIC, 'speed'))


def build():
    """All signs: name -> function that draws it."""
    import interface
    made = {f'g_{name}': lambda name=name: sign(name) for name in SHAPES}
    made |= {f'GameInfo_{name}': lambda look=look: sign(*look) for name, look in INLINE.items()}
    made |= dict(GameInfo_NorseCoin=interface.coin, GameInfo_Exp=interface.exp)
    made |= {name: lambda look=look: sign(*look) for name, look in DAMAGE.items()}
    for name, look in CHAMBERS.items():
        made['Icon_chamber_' + name] = lambda look=look: chamber(*look)
        made[f'Icon_chamber_{name}_inactive'] = lambda look=look: chamber(look[0], mix(look[1], '3a3448', .5), mix(look[2], 'ink', .3), 'c4bdd0')
    for name, (shape, color, count) in BUFFS.items():
        for level in range(count):
            numeral = NUMERALS[level] if count > 1 else ''
            made[name + numeral] = lambda a=shape, b=color, n=level + 1 if count > 1 else 0: buff(a, b, n)
    made |= {'status_' + name: lambda look=look: effect(*look) for name, look in STATUS.items()}
    made |= {'Icon_' + name: lambda look=look: sign(*look) for name, look in OBJECTIVES.items()}
    made |= {'Icon_' + name: lambda look=look: upgrade(*look) for name, look in UPGRADES.items()}
    return made


def chamber(shape, inner, outer, color='white'):
    """A stone medal that the run map and the header show."""
    body = (path(star(8, 94, 87, 96, 100), 'ink', more='opacity=".6"') + path(star(8, 93, 86, 96, 95), 'ink')
            + path(star(8, 86, 79.5, 96, 95), '#rim') + path(star(8, 75, 69.3, 96, 95), 'ink')
            + path(star(8, 71, 65.6, 96, 95), '#body'))
    rim = ((0, 'flame'), (.5, 'gold'), (1, 'brass')) if color == 'white' else ((0, 'ash'), (1, '4a4458'))
    if shape == 'skulls':
        emblem = ''.join(draw('skull', color, place, size) for place, size in (((41, 50), .86), ((96, 50), .86), ((61, 79), 1.1)))
    else:
        emblem = draw(shape, color, (50, 49), 1.44)
    return render(192, 192, body + emblem,
                  fade('rim', *rim) + halo('body', (0, inner), (1, outer), y=.4, radius=.7), scale=1.35)


def buff(shape, color, level):
    """A sign on a dark shield; pips count the level."""
    x = 48 - (level - 1) * 5.5
    pips = ''.join(circle(x + i * 11, 84, 5.5) + circle(x + i * 11, 84, 3.4, 'flame') for i in range(level))
    return render(96, 96, token('rect') + draw(shape, color, (19, 14 if level else 16), .9) + pips, TOKEN)


def effect(*look):
    return render(96, 96, token('round') + draw(look[0], look[1], (18, 18), .94, *look[2:]), TOKEN)


def upgrade(*look):
    """Permanent upgrades: a sign on a golden hexagon."""
    def six(r):
        return star(3, r, r, 80, 80)
    return render(160, 160, path(six(78), 'ink') + path(six(72), '#gold') + path(six(61), 'ink')
                  + path(six(58), '#body')
                  + draw(look[0], look[1], (43, 43), 1.15, *look[2:]),
                  fade('gold', (0, 'flame'), (.5, 'gold'), (1, 'brass')) + halo('body', (0, '5a4a86'), (1, '221a34')))


TOKEN = fade('edge', (0, 'a09ab2'), (1, '5c5470')) + fade('ground', (0, '3a2f4c'), (1, 'ink'))


def token(kind):
    if kind == 'round':
        return circle(48, 48, 46) + circle(48, 48, 42, '#edge') + circle(48, 48, 38) + circle(48, 48, 36, '#ground')
    return rect(2, 2, 92, 92, 18) + rect(6, 6, 84, 84, 14,
                                         '#edge') + rect(10, 10, 76, 76, 11) + rect(12, 12, 72, 72, 9, '#ground')
