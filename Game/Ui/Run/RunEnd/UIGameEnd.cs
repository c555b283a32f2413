using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>Shows the "game over" and "boss defeated" banners, and the offer to revive for fertilizer.</summary>
public sealed class UIGameEnd : UIBehaviourInputAction, IBind<CurrencyData>
{
    readonly Element gameOverGroup, bossDefeatedGroup;
    readonly Text bossDefeatedText = Value(Style.Banner), bossDefeatedText2 = Value(Style.Banner with { Color = Style.Flame });
    readonly FeedbackPlayer gameOverFeedbackPlayer, bossDefeatedFeedbackPlayer;
    readonly UITransitionController respawnController;
    readonly KnotPanel respawnPanel;
    readonly FramedButton buyBT;
    readonly TextButton cancelBT = new TextButton("general.decline").Size(270, 72);
    readonly Text detail = Value(Style.Large).Wrapped(560).Aligned(TextAlign.Centre), priceTx = Value(Style.Price), fertilizer = Value(Style.Strong);
    readonly Picture _buyFertilizerImage = Icon("GameInfo_Fertilizer", 28);
    readonly FramedButton _buyFertilizerBtn = new(Art.Button)
    {
        BorderScale = 0.7f,
        Layout = new LineLayout(Axis.Horizontal, spacing: 8) { Padding = new(14, 0, 14, 4) },
    };
    readonly BindWrapper<ISaveable, CurrencyData> _bindWrapperCurrencyData;
    float _currentPrice;
    Action? onBuy, onCancel;
    string defeatedBoss = "";

    public UIGameEnd()
    {
        _bindWrapperCurrencyData = new(this);
        var gameOver = Label("general.gameOver", Style.Banner with { Color = Style.Danger });
        gameOverGroup = new Picture("vignette") { Color = Style.Ink }.Stretch()
            .With(Column(4, gameOver, new Picture("divider", 768, 60)).Pin(Centre, 0, 190)).Hidden();
        bossDefeatedGroup = new Element().Stretch().With(
            new Picture("glow", 2200, 460) { Color = Style.Ink }.Pin(Centre, 0, 360),
            bossDefeatedText.Pin(Centre, 0, 360),
            bossDefeatedText2.Pin(Centre, 0, 360),
            new Picture("divider", 768, 60).Pin(Centre, 0, 264)).Hidden();
        gameOverFeedbackPlayer = Object.Add(new FeedbackPlayer(
            new MoveStep(share => gameOverGroup.Alpha = share) { Seconds = 0.6f },
            new MoveStep(share => gameOver.Scale = new(1.25f - 0.25f * share), Ease.OutCubic) { Seconds = 1.2f })
        { Unscaled = true });
        bossDefeatedFeedbackPlayer = Object.Add(new FeedbackPlayer(
            new MoveStep(share => bossDefeatedGroup.Alpha = share) { Seconds = 0.4f },
            new MoveStep(share => bossDefeatedText2.Alpha = 1 - share) { Start = 0.3f, Seconds = 1.5f })
        { Unscaled = true });

        buyBT = new FramedButton(Art.ButtonGold) { Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(24, 0, 24, 6) } }
            .Size(270, 72).With(priceTx);
        _buyFertilizerBtn.Height(48).Add(_buyFertilizerImage, Label("general.getFertilizer", Style.Body));
        var balance = Row(12, Label("general.yourFertilizer", Style.Body), fertilizer, Icon("GameInfo_Fertilizer", 32), _buyFertilizerBtn);
        respawnPanel = new KnotPanel("general.reviveOffer_title", detail.Grow(), balance, Row(24, cancelBT, buyBT)).Size(700, 400);
        respawnController = respawnPanel.Object.Add(new UITransitionController { Duration = 0.3f });
        Add(gameOverGroup, bossDefeatedGroup, respawnPanel.Pin(Centre, 0, -140).Hidden());
        buyBT.OnClick += Buy;
        cancelBT.OnClick += Decline;
    }

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    string PriceText => _currentPrice.ToString("N0", Locales.Selected.Culture);

    public void Bind(CurrencyData data) => UpdateFertilizerAmount(data.fertilizer.Value);
    public void UpdateFertilizerAmount(float value) => fertilizer.Value = value.ToString(Locales.Selected.Culture);

    // ---- the banners and the revive offer ----

    public void ShowGameOver()
    {
        Show();
        gameOverGroup.Visible = true;
        bossDefeatedGroup.Visible = false;
        RegisterBuyFertilizerButton();
        gameOverFeedbackPlayer.Play();
    }

    /// <summary>Shows the "boss defeated" banner. The argument is the text id of the boss's name.</summary>
    public void ShowBossDefeated(string bossID)
    {
        gameOverGroup.Visible = false;
        defeatedBoss = bossID;
        WriteBossDefeated();
        Show();
        bossDefeatedGroup.Visible = true;
        bossDefeatedFeedbackPlayer.Play();
    }

    void WriteBossDefeated() =>
        bossDefeatedText.Value = bossDefeatedText2.Value = LocalizeManager.Get("general.defeated").Fill("name", LocalizeManager.Get(defeatedBoss));

    /// <summary>Shows the revive offer. Exactly one callback is called; <paramref name="onBuy"/> must take the payment itself.</summary>
    public void ReviveUI(float price, Action? onBuy, Action? onCancel)
    {
        bossDefeatedGroup.Visible = false;
        _currentPrice = price;
        this.onBuy = onBuy;
        this.onCancel = onCancel;
        if (!IsShowing) ShowGameOver();
        AwaitReaction();
        ShowOffer();
        priceTx.Value = $"{PriceText} <size=90%><sprite name=GameInfo_Fertilizer></size>";
        respawnPanel.Visible = true;
        respawnPanel.Interactable = true;
        respawnPanel.Alpha = 0;
        Run(respawnController.Play(forward: true, -1));
        First = GameCore.CurrencyData.fertilizer.Value >= price ? buyBT : cancelBT;
        if (Canvas?.Events is { } events && events.Scope == this)
        {
            events.Focus(this, First);
            events.Select(events.Input.UsesPointer ? null : First);
        }
    }

    void ShowOffer() => detail.Value = LocalizeManager.Get("general.reviveOffer").Fill("amount", PriceText);

    /// <summary>Only phones lead from here to the shop with the free fertilizer of the day.</summary>
    void RegisterBuyFertilizerButton()
    {
        _buyFertilizerBtn.Visible = World.Machine.IsMobile;
        _buyFertilizerBtn.OnClick -= OnButtonClickBuyFertilizer;
        _buyFertilizerBtn.OnClick += OnButtonClickBuyFertilizer;
        if (!CoreGameManager.hasInstance) return;
        Bind(GameCore.CurrencyData);
        GameCore.SaveLoadSystem.UnregisterBinding(_bindWrapperCurrencyData);
        GameCore.SaveLoadSystem.RegisterBinding(_bindWrapperCurrencyData);
    }

    static void OnButtonClickBuyFertilizer() =>
        UICanvasManager.Instance.EnsureUI<UIGameShop>(UIKey.GameShop, static shop => shop?.Show(UIGameShop.ShopPage.Fertilizer));

    // ---- answers ----

    void Buy()
    {
        if (GameCore.CurrencyData.fertilizer.Value < _currentPrice)
            UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get("general.msg_notEnoughFertilizer"), UIPopupMessage.MessageType.Error);
        else Answer(onBuy);
    }

    void Decline() => Answer(onCancel);

    /// <summary>Calls the chosen callback and closes the screen. Further presses are ignored.</summary>
    void Answer(Action? chosen)
    {
        if (!respawnPanel.Interactable) return;
        respawnPanel.Interactable = false;
        onBuy = null;
        onCancel = null;
        chosen?.Invoke();
        Hide();
    }

    // ---- language and clean-up ----

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        ShowOffer();
        WriteBossDefeated();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        onBuy = null;
        onCancel = null;
        gameOverGroup.Visible = bossDefeatedGroup.Visible = respawnPanel.Visible = false;
        _buyFertilizerBtn.OnClick -= OnButtonClickBuyFertilizer;
        if (CoreGameManager.hasInstance) GameCore.SaveLoadSystem.UnregisterBinding(_bindWrapperCurrencyData);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (CoreGameManager.hasInstance) GameCore.SaveLoadSystem.UnregisterBinding(_bindWrapperCurrencyData);
    }
}
