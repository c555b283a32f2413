using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The shop of the menus. Its one page has the player's fertilizer and the free pack of the day.</summary>
public sealed class UIGameShop : UICancelScreen, IBind<CurrencyData>
{
    public enum ShopPage { Fertilizer = 1 }

    static readonly string[] _randomSprites = ["Icon_PMS001", "Icon_PMS005", "Icon_PMS007", "Icon_PMS009", "Icon_PMS012"];

    readonly Element body, _fertilizerPanel, _effectObject, successPanel;
    readonly MultiTargetButton _fertilizerTabButton;
    readonly Picture _fertilizerTabIndicator = new Picture(Art.White) { Color = Style.Gold };
    readonly Picture figure = new("Icon_Fertilizer") { PreserveAspect = true };
    readonly Picture _randomSpriteImage = new Picture().Size(150, 150);
    readonly Text _fertilizerCountText = Value(Style.Score with { Color = Style.Flame });
    readonly Text _dailyRewardAmountText = Value(Style.Clock), _dailyRewardCountdownText = Value(Style.Price with { Color = Style.Good });
    readonly Text _successMessageText = Label("general.rewardClaimed", Style.Heading);
    readonly TextButton _backButton, _claimDailyFertilizerButton, _closeSuccessButton;
    readonly BindWrapper<ISaveable, CurrencyData> _bindWrapperCurrencyData;
    Routine? countdown;
    ShopPage _currentPage = ShopPage.Fertilizer;

    public UIGameShop()
    {
        _bindWrapperCurrencyData = new(this);
        _backButton = new("menu.back", BackActionProcess, action: "Cancel");
        _claimDailyFertilizerButton = new("menu.claim", OnClaimDailyFertilizerPressed, gold: true);
        _closeSuccessButton = new("menu.close", HideSuccess, gold: true);
        First = _claimDailyFertilizerButton;
        _fertilizerTabButton = new(() => SwitchTo(ShopPage.Fertilizer))
        {
            Sprite = Art.Tab,
            Color = Style.OpenTab,
            Look = Style.ButtonLook,
            Navigation = UiNavigation.None,
        };
        _fertilizerTabButton.Size(340, 56).Add(
            Row(10, Icon("GameInfo_Fertilizer", 34), Label("menu.fertilizer", Style.Name)).Pin(Centre, 0, 2), _fertilizerTabIndicator.Across(Bottom, 4));

        var glow = new Picture("glow") { Color = Style.Good }.Size(620, 620);
        _effectObject = glow;
        var balance = new Picture(Art.Well) { BorderScale = 0.8f }.Size(400, 96)
            .With(Row(14, Icon("GameInfo_Fertilizer", 56), _fertilizerCountText).Pin(Centre));
        var claim = new Picture(Art.Card).Size(500, 390).With(Column(10,
            Label("menu.dailyPack", Style.Heading),
            Row(12, Icon("GameInfo_Fertilizer", 66), _dailyRewardAmountText),
            _dailyRewardCountdownText,
            Gap(8),
            _claimDailyFertilizerButton.Size(360, 76)).Pin(Centre));
        _fertilizerPanel = Layered(
            _effectObject.Pin(Left, -80, 20), figure.Size(420, 420).Pin(Left, 20, 50), balance.Pin(BottomLeft, 30, 20),
            claim.Pin(TopRight, 10, 16), _randomSpriteImage.Pin(BottomRight, 360, 10),
            Label("menu.fertilizer_hint", Style.Body).Wrapped(330).Pin(BottomRight, 16, 32)).Stretch();
        successPanel = Layered(new Picture(Art.White) { Color = Style.Ink.Fade(0.7f), IsTarget = true }.Stretch(),
            new KnotPanel(null, Gap(), _successMessageText.Aligned(TextAlign.Centre), Row(0, _closeSuccessButton), Gap()).Size(640, 320).Pin(Centre)).Stretch();

        body = new KnotPanel(null, Row(0, _fertilizerTabButton), new Element().Grow().With(_fertilizerPanel)).Size(1060, 760).Pin(Centre, 0, 40);
        Add(new Backdrop(), new ScreenFrame(Label("menu.shop", Style.Title).Pin(Top, 0, 36), body, _backButton.Pin(BottomLeft, 60, 36)), successPanel.Hidden());
        Add(CheatFertilizer.BuildControls().Pin(BottomRight, 60, 52));
        Object.Add(new UIImageLoopFadeAnimation(glow, 3.2f, Curve.Lines((0, 0.25f), (0.5f, 0.55f), (1, 0.25f))));
        Object.Add(new UIParallaxEffect(new(glow, -14), new(figure, 10)));
    }

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    static SaveLoadSystem? Saves => CoreGameManager.hasInstance ? GameCore.SaveLoadSystem : null;

    public void Show(ShopPage page)
    {
        _currentPage = page;
        Show();
    }

    public void Bind(CurrencyData data) => UpdateFertilizerCountDisplay();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _effectObject.Visible = true;
        HideSuccess();
        SwitchTo(_currentPage);
        _randomSpriteImage.Sprite = _randomSprites[Effects.Random.Range(0, _randomSprites.Length)];
        UpdateFertilizerCountDisplay();
        Saves?.UnregisterBinding(_bindWrapperCurrencyData);
        Saves?.RegisterBinding(_bindWrapperCurrencyData);
        UpdateDailyFertilizerUI();
        countdown?.Stop();
        countdown = Run(CountDown());
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _effectObject.Visible = false;
        successPanel.Visible = false;
        countdown?.Stop();
        Saves?.UnregisterBinding(_bindWrapperCurrencyData);
    }

    protected override void OnDestroy()
    {
        Saves?.UnregisterBinding(_bindWrapperCurrencyData);
        base.OnDestroy();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => UpdateDailyFertilizerUI();

    void SwitchTo(ShopPage page)
    {
        _fertilizerPanel.Visible = _fertilizerTabIndicator.Visible = page == ShopPage.Fertilizer;
        figure.StopTweens();
        figure.Scale = Vector2.One;
        figure.ScaleTo(1.04f, 1.6f).Ease(Ease.InOutSine).Loop(-1, backAndForth: true).Unscaled();
    }

    // ---- the free pack ----

    void UpdateFertilizerCountDisplay()
    {
        if (CoreGameManager.hasInstance) _fertilizerCountText.Value = GameCore.CurrencyData.fertilizer.Value.ToString("0", Locales.Selected.Culture);
    }

    void UpdateDailyFertilizerUI()
    {
        if (Daily() is not { } daily) return;
        _dailyRewardAmountText.Value = daily.DailyFertilizerAmount.ToString(Locales.Selected.Culture);
        UpdateDailyFertilizerCountdown();
    }

    IEnumerator<Wait> CountDown()
    {
        while (true)
        {
            UpdateDailyFertilizerCountdown();
            yield return Wait.RealSeconds(1);
        }
    }

    void UpdateDailyFertilizerCountdown()
    {
        if (!DailyRewardManager.hasInstance) return;
        bool isDue = DailyRewardManager.Instance.IsDailyFertilizerAvailable();
        _claimDailyFertilizerButton.Interactable = isDue;
        _dailyRewardCountdownText.Value = isDue ? LocalizeManager.Get("general.free") : Format(DailyRewardManager.Instance.GetTimeUntilNextClaim());
    }

    static string Format(TimeSpan left) => $"{(int)left.TotalHours:00}:{left.Minutes:00}:{left.Seconds:00}";

    void OnClaimDailyFertilizerPressed()
    {
        if (Daily()?.ClaimDailyFertilizer() != true) return;
        successPanel.Visible = true;
        body.Interactable = _backButton.Interactable = false;
        _closeSuccessButton.Punch();
        Canvas?.Events.Select(Canvas.Events.Input.UsesPointer ? null : _closeSuccessButton);
        UpdateFertilizerCountDisplay();
        UpdateDailyFertilizerUI();
    }

    void HideSuccess()
    {
        successPanel.Visible = false;
        body.Interactable = _backButton.Interactable = true;
        if (IsShowing && Canvas is { Events: { } events }) events.Select(events.Input.UsesPointer ? null : _backButton);
    }

    static DailyRewardManager? Daily()
    {
        if (DailyRewardManager.hasInstance) return DailyRewardManager.Instance;
        Log.Error("[UIGameShop] DailyRewardManager.Instance is null");
        return null;
    }

    // ---- input ----

    protected override void BackActionProcess()
    {
        if (successPanel.Visible) HideSuccess();
        else base.BackActionProcess();
    }
}
