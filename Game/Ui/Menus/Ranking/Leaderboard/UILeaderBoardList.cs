using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>One row of the leaderboard: rank, flag, platform, name, loadout and score.</summary>
public sealed class UILeaderBoardList : Picture
{
    public const float RowWidth = 836;
    const float RowHeight = 56, IconSize = 48;
    const string NoRank = "--";

    static readonly Sprite noDataSprite = Art.Slot;
    static readonly Sprite[] rankIcon = ["rank_1", "rank_2", "rank_3"];
    static readonly TextStyle uidStyle = Style.Small with { Size = Style.Number.Size * 0.8f, Color = Color.Hex(0x878787) };

    readonly Text rank = Value(Style.Strong).Aligned(TextAlign.Centre);
    readonly Text playerName = Value(Style.Number).Plain();
    readonly Text uidSuffix = Value(uidStyle).Plain();
    readonly Text score = Value(Style.Strong with { Color = Style.Flame }).Aligned(TextAlign.Right);
    readonly Picture rankImg = Image(50), flagImg = Image(36), platformImg = Image(26);
    readonly Picture characterImg = Image(IconSize), weaponImg = Image(IconSize), godImg = Image(IconSize);
    readonly Picture selection = new Picture(Art.Row) { Color = Style.ChosenRow.Fade(0.6f) }.Stretch().Hidden();

    public UILeaderBoardList()
    {
        Sprite = Art.Row;
        Color = Style.ClosedTab;
        this.Size(RowWidth, RowHeight);
        var name = new Element(new LineLayout(Axis.Horizontal, spacing: 8) { Spread = Spread.Start }, flagImg, platformImg, playerName, uidSuffix);
        Add(selection,
            Layered(rank.Stretch(), rankImg.Pin(Centre)).Size(72, RowHeight).Pin(Left, 4),
            name.Size(436, RowHeight).Pin(Left, 82),
            Row(4, characterImg, weaponImg, godImg).Pin(Right, 158),
            score.Width(136).Pin(Right, 14));
    }

    public string PlayerName => playerName.Value;
    public string ScoreText => score.Value;
    public string RankText => rank.Value;
    public bool IsHighlighted => selection.Visible;

    public void SetDetails(RankingData? data, string score, int rank, bool isMyTop)
    {
        if (data == null) return;
        ShowRank(rank);
        ShowPlayer(data.nationalFlag, data.platform, data.playerName, data.playerUid);
        ShowLoadout(
            GameDataCenter.CharacterConfigDatabase.FindById(data.character),
            GameDataCenter.WeaponConfigDatabase.FindById(data.weapon),
            GameDataCenter.GodsTrailsConfigDatabase.FindById(data.godTrail));
        this.score.Value = score;
        selection.Visible = isMyTop;
    }

    /// <summary>Shows the player's own name without a rank or score.</summary>
    public void SetMyName()
    {
        var save = GameCore.SaveLoadSystem.GetCurrentGameData();
        ShowRank(0);
        ShowPlayer(save.NationalFlag, World.Current.Machine.PlatformName, save.PlayerName, save.PlayerUid);
        ShowLoadout(character: null, weapon: null, god: null);
        score.Value = "";
    }

    void ShowRank(int place)
    {
        bool hasMedal = place >= 1 && place <= rankIcon.Length;
        rankImg.Sprite = hasMedal ? rankIcon[place - 1] : null;
        rank.Visible = !hasMedal;
        rank.Value = place < 1 ? NoRank : $"{place}";
    }

    void ShowPlayer(string? flag, string? platform, string? name, string? uid)
    {
        flagImg.Sprite = NationFlagDatabaseSO.Default.GetSpriteByIsoCode(flag);
        platformImg.Sprite = "SpriteSheet_Platform_" + RankTexts.PlatformWord(platform);
        playerName.Value = RankTexts.Name(name);
        uidSuffix.Value = "#" + RankTexts.UidSuffix(uid);
    }

    void ShowLoadout(ISlotInfo? character, ISlotInfo? weapon, ISlotInfo? god)
    {
        characterImg.Sprite = SpriteOf(character);
        weaponImg.Sprite = SpriteOf(weapon);
        godImg.Sprite = SpriteOf(god);
    }

    static Sprite SpriteOf(ISlotInfo? config) => config?.SlotDisplayImage is { } picture ? Sprite.Get(picture) : noDataSprite;

    static Picture Image(float size) => new Picture { PreserveAspect = true }.Size(size, size);
}
