using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;
using Kelvara.Weapons;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.DevTools;

/// <summary>The honest player between two fights: chooses fates, buys what its coins allow and picks the next chamber.</summary>
sealed class Shopper(InputDevice keys, PlayerSkill skill, bool seeksSmiths, Rng random)
{
    const double SecondsBetweenClicks = 0.35;
    const float LeastWorthPerCoin = 0.6f, AugmentWorth = 200;

    static readonly UIKey[] acceptedByKey = [UIKey.StatBooster, UIKey.ItemFound, UIKey.Prophet, UIKey.GameEnd];

    /// <summary>What one point of a stat is worth, in coins of base price. The weapon's own damage stat is rated apart.</summary>
    static readonly Dictionary<CharacterStatType, float> statWorth = new()
    {
        [MAX_HP] = 7,
        [ARMOR] = 11,
        [HP_REGENERATION] = 8,
        [LIFE_STEAL] = 7,
        [EVASION] = 6,
        [ATTACK_SPEED] = 4,
        [EXTRA_DAMAGE] = 5,
        [CRIT_CHANCE] = 4,
        [CRIT_DAMAGE] = 1.5f,
        [MOVEMENT_SPEED] = 3,
        [DASH_COOLDOWN] = 2.5f,
        [THORN] = 0.2f,
        [REVIVALS] = 200,
        [SPLIT_SHOT] = 60,
        [PICKUP_RANGE] = 8,
    };

    ChamberNode? chamber;
    double nextClick;
    int rerolls;

    bool NeedsSmith => seeksSmiths && GameCore.AbilityManager.ActiveAugment.Count < AbilityManager.MAX_AUGMENT;

    /// <summary>Makes at most one click on whichever screen is open.</summary>
    public void UseOpenScreen()
    {
        double now = World.Current.Time.RealNow;
        if (now < nextClick || UICanvasManager.Instance.Canvas.Events.IgnoresPresses) return;
        nextClick = now + SecondsBetweenClicks;

        if (Open<UILevelUpFate>(UIKey.LevelUpFate) is { } fates) ChooseFate(fates);
        else if ((Open<UISaleScreen>(UIKey.Shop) ?? Open<UISaleScreen>(UIKey.Blacksmith)) is { } shop) Shop(shop);
        else if (Array.Exists(acceptedByKey, key => Open<UIBehaviourCanvasGroup>(key) != null)) keys.Tap("space");
        else if (Open<UIChamberSelection>(UIKey.ChamberSelection) is { } map) ChooseChamber(map);
    }

    static T? Open<T>(UIKey key) where T : UIBehaviourCanvasGroup => UICanvasManager.Instance.GetUI<T>(key) is { IsShowing: true } screen ? screen : null;

    /// <summary>A good player prefers its god's fates, which unlock and strengthen the god's skill. Beyond that, both choose blindly.</summary>
    void ChooseFate(UILevelUpFate screen)
    {
        var cards = screen.FateItems.Where(card => card is { IsShowing: true, FateDetail: not null }).ToList();
        var own = cards.FindAll(card => card.FateDetail!.Type == GodTrailsManager.GodActiveType);
        if (skill.Plans && own.Count > 0) cards = own;
        if (cards.Count > 0) random.Pick(cards).Button.OnSubmit();
        else keys.Tap("space");
    }

    void Shop(UISaleScreen screen)
    {
        float coins = GameCore.PlayerData.CurrentNorseCoin - CoinsKeptForSmith();
        var affordable = screen.UISaleItems.Where(card => card.IsShowing && Worth(card.ItemData) > 0)
            .Where(card => card.Price <= (card.ItemData is WeaponAugmentSO ? GameCore.PlayerData.CurrentNorseCoin : coins)).ToList();
        var choice = skill.Plans
            ? affordable.Where(card => WorthPerCoin(card) >= LeastWorthPerCoin).MaxBy(WorthPerCoin)
            : affordable.MaxBy(_ => random.Value);
        if (choice != null)
        {
            choice.Button.OnSubmit();
            return;
        }

        bool isCheap = GameCore.PlayerData.CurrentReroll > 0 || coins > 3 * GameCore.GameConfig.GetPriceReroll(rerolls, GameCore.CurrentFloor) + 40;
        bool isRerolling = skill.Plans && screen is UIShop && isCheap && rerolls < 8;
        rerolls = isRerolling ? rerolls + 1 : 0;
        keys.Tap(isRerolling ? "r" : "c");
    }

    /// <summary>About the price of the augments that are missing, three at most, when a smith comes next.</summary>
    float CoinsKeptForSmith()
    {
        if (!NeedsSmith || chamber?.GetOutAdjacentNode().Exists(next => next.MapType == MapType.Blacksmith) != true) return 0;
        var left = GameCore.ItemCollector.GetWeaponAugmentFollowWeaponInPools(GameCore.AbilityManager.CurrentWeaponData!);
        int missing = Math.Min(3, AbilityManager.MAX_AUGMENT - GameCore.AbilityManager.ActiveAugment.Count);
        return missing * 0.8f * (float)left.Select(augment => augment.GetFinalPrice(GameCore.CurrentFloor + 1, isCalculateWithDiscount: true))
            .DefaultIfEmpty().Average();
    }

    float WorthPerCoin(UISaleItem card) => Worth(card.ItemData) / card.ItemData!.BaseCoin;

    float Worth(BaseItemConfigSO? offer) => offer switch
    {
        WeaponAugmentSO => GameCore.AbilityManager.IsHaveMaxAugment ? 0 : AugmentWorth,
        ItemConfigSO item when NeedsSmith && item.Effects.Any(effect => effect is NotShowAugmentItemEffect) => 0,
        ItemConfigSO item => item.StatModifiers.Sum(stat => stat.value * Worth(stat.statType)) + (item.Effects.Count > 0 ? 0.7f * item.BaseCoin : 0),
        _ => 0,
    };

    static float Worth(CharacterStatType stat)
    {
        if (stat is not (PHYSICAL_DAMAGE or SPELL_DAMAGE)) return statWorth.GetValueOrDefault(stat, 1);
        bool isPhysicalWeapon = GameCore.AbilityManager.CurrentWeaponData!.DamageModifiers.Any(modifier => modifier.statType == PHYSICAL_DAMAGE);
        return isPhysicalWeapon == (stat == PHYSICAL_DAMAGE) ? 8 : 2;
    }

    void ChooseChamber(UIChamberSelection map)
    {
        var open = map.NodeContainers.SelectMany(row => row.NodeButtons).Where(button => button is { Interactable: true, Node: not null }).ToList();
        random.Shuffle(open);
        if (open.MaxBy(button => NeedsSmith ? SmithsAhead(button.Node!) : 0) is not { } choice) return;
        chamber = choice.Node;
        choice.OnSubmit();
    }

    /// <summary>The most smiths on any way from here. A smith right after another is of no use: the coins are spent.</summary>
    static int SmithsAhead(ChamberNode node, bool isAfterSmith = false)
    {
        bool isSmith = node.MapType == MapType.Blacksmith;
        int later = node.GetOutAdjacentNode().Select(next => SmithsAhead(next, isSmith)).DefaultIfEmpty(0).Max();
        return later + (!isSmith ? 0 : isAfterSmith ? -1 : 1);
    }
}
