using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Ui;

/// <summary>Shows the run's character, weapon and god, each with its statistics.</summary>
public sealed class UIGameResultLoadoutInfo : Element
{
    const float PortraitWidth = 112;

    readonly Picture _characterImage = Portrait(), _weaponImage = Portrait(), _godImage = Portrait();
    readonly Text _characterName = Name(), _weaponName = Name(), _godName = Name();
    readonly Text _level = Line();
    readonly Text _expReceived = Line();
    readonly Text _coinReceived = Line();
    readonly Text _enemiesDefeated = Line();
    readonly Text _damageDealt = Line();
    readonly Text _damageReceived = Line();
    readonly Text _successfulEvasion = Line();
    readonly Text _revived = Line();
    readonly Text _weaponDamage = Line().Wrapped(), _augmentsCost = Line().Wrapped();
    readonly Text _resonanceLevel = Line(), _selectedFateFlavor = Line(), _godSkillUsed = Line(), _trailEchoActivated = Line();
    readonly UISlotButton[] _augmentSlots = Make(AbilityManager.MAX_AUGMENT, static () => new UISlotButton(46) { IsCanSubmit = false, AutoResize = false });
    UIInfoPanelController? _infoPanelController;

    /// <param name="gods">The gods whose fates were taken.</param>
    public UIGameResultLoadoutInfo(Element gods)
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 20);
        Add(Block(_characterName, _characterImage, _level, _expReceived, _coinReceived, _enemiesDefeated,
            _damageDealt, _damageReceived, _successfulEvasion, _revived),
            Block(_weaponName, _weaponImage, _weaponDamage, _augmentsCost, Gap(), Grid(4, 46, 46, 6, _augmentSlots)),
            Block(_godName, _godImage, _resonanceLevel, _selectedFateFlavor, _godSkillUsed, _trailEchoActivated, Gap(), gods));
    }

    static Text Name() => Value(Style.Name with { Color = Style.Gold }).Aligned(TextAlign.Centre);
    static Text Line() => Value(Style.Detail);
    static Picture Portrait() => new Picture { PreserveAspect = true }.Size(PortraitWidth, 240);

    static Picture Block(Text name, Picture portrait, params ReadOnlySpan<Element> lines)
    {
        var picture = new Element { Clips = true }.Size(PortraitWidth, 240).With(portrait.Pin(Centre));
        var facts = new Element(new LineLayout(Axis.Vertical, spacing: 4) { Align = 0, Spread = Spread.Start }, lines);
        var card = new Picture(Art.Card)
        {
            BorderScale = 0.8f,
            Layout = new LineLayout(Axis.Vertical, spacing: 10) { Padding = new(20, 16, 20, 18), Stretch = true, Spread = Spread.Start },
        };
        return card.Size(452, 356).With(name, new Element(new LineLayout(Axis.Horizontal, spacing: 14) { Stretch = true }, picture, facts.Grow()).Grow());
    }

    public void SetData(ResultGameData resultData, UIInfoPanelController panelController)
    {
        _infoPanelController = panelController;
        foreach (var slot in _augmentSlots) slot.ClearSlot();
        SetCharacter(resultData);
        SetWeapon(resultData);
        SetGod(resultData);
    }

    void SetCharacter(ResultGameData result)
    {
        var player = GameCore.PlayerData;
        if (player.GetCharacterConfig() is not { } character)
        {
            Log.Error("Character data not found.");
            return;
        }

        ShowImage(_characterImage, character);
        _characterName.Value = character.LoadoutHeader;
        _level.Value = LocalizeManager.Get("general.level").Fill(player.CurrentLevel);
        Write(_expReceived, "general.expReceived", Maths.WholePart(result.ReceivedExp));
        Write(_coinReceived, "general.coinReceived", Maths.WholePart(result.ReceivedNorseCoin));
        Write(_enemiesDefeated, "general.enemiesDefeated", result.EnemyKilledData.GetTotalKilledData());
        Write(_damageDealt, "general.damageDealt", FormatNumber(result.PlayerDoesDamage));
        Write(_damageReceived, "general.damageReceived", Maths.WholePart(result.PlayerTakeDamage));
        Write(_successfulEvasion, "general.successEvasion", result.PlayerSuccessEvasion);
        Write(_revived, "general.revived", result.PlayerRevivalCount);
    }

    void SetWeapon(ResultGameData result)
    {
        var abilities = GameCore.AbilityManager;
        if (abilities.CurrentWeaponData is not { } weapon)
        {
            Log.Error("Weapon data not found.");
            return;
        }

        ShowImage(_weaponImage, weapon);
        _weaponName.Value = weapon.ItemName;
        Write(_weaponDamage, "general.weaponDamageDealt", FormatNumber(result.WeaponDamageDealt));
        Write(_augmentsCost, "general.augmentCost", result.AugmentsCost);
        for (int i = 0; i < Math.Min(_augmentSlots.Length, abilities.ActiveAugment.Count); i++) _augmentSlots[i].SetSlotData(abilities.ActiveAugment[i]);
    }

    void SetGod(ResultGameData result)
    {
        if (GodTrailsManager.GodActiveType == GodType.None || GodTrailsManager.GodActive() is not { } god)
        {
            Log.Error("Gods Trail data not found.");
            return;
        }

        ShowImage(_godImage, god);
        _godName.Value = god.GodName;
        Write(_resonanceLevel, "general.resonanceLevel", GodTrailsManager.GetLevel());
        Write(_selectedFateFlavor, "general.selectedFate", FateManager.GetAllFateCount());
        Write(_godSkillUsed, "general.godSkillUsed", result.GodSkillUsed);
        Write(_trailEchoActivated, "general.trailEchoActivated", result.TrailEchoActivated);
    }

    static void Write(Text text, string label, object value) =>
        text.Value = LocalizeManager.GetLabelled(label, $"{value}");

    static void ShowImage(Picture image, ILoadoutInfo info)
    {
        image.Sprite = Sprite.Get(info.LoadoutImagePath);
        image.AnchoredPosition = new(info.LoadoutResultImageOffset.X, info.LoadoutResultImageOffset.Y);
        image.Scale = new(info.LoadoutResultImageSizeMultiplier);
    }

    /// <summary>Formats a number, abbreviating thousands and millions.</summary>
    public static string FormatNumber(float n)
    {
        var culture = Locales.Selected.Culture;
        if (n >= 1_000_000) return LocalizeManager.Get("general.millions").Fill(n / 1_000_000);
        return n >= 1000 ? LocalizeManager.Get("general.thousands").Fill(n / 1000) : n.ToString("0", culture);
    }

    public void RegisterEvent()
    {
        foreach (var slot in _augmentSlots) _infoPanelController?.RegisterInfoDisplayableObject(slot);
    }

    public void UnregisterEvent()
    {
        foreach (var slot in _augmentSlots) _infoPanelController?.UnregisterInfoDisplayableObject(slot);
    }

    public void ClearData()
    {
        _characterImage.Sprite = _weaponImage.Sprite = _godImage.Sprite = null;
        UnregisterEvent();
    }
}
