using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>The reroll button, whose price grows with each use. It takes the payment, and its screen draws the new offers.</summary>
public sealed class UIRerollButton : Element
{
    const float PauseSeconds = 0.25f;    // after a payment, so that a double press pays once

    static readonly int[] fertilizerPrices = [0, 5, 10, 15, 20, 25, 50, 70, 85, 95, 125, 135, 145, 155, 165, 175, 185, 192, 196, 199, 200];

    readonly bool useFertilizerCurrency;
    readonly Element objectCurrency;
    readonly Text objectOutOfStock, textAmount = Value(Style.Strong);
    readonly Picture imageCurrency = Icon("coin", 32);
    readonly FeedbackPlayer onRerollFeedback;
    InputManager? input;
    int price;
    double paidAt;
    bool isActive = true;

    /// <param name="useFertilizerCurrency">If true, rerolls cost fertilizer and use their own price table.</param>
    public UIRerollButton(bool useFertilizerCurrency = false)
    {
        this.useFertilizerCurrency = useFertilizerCurrency;
        objectCurrency = Row(4, textAmount, imageCurrency);
        objectOutOfStock = Label("general.outOfStock", Style.Strong with { Color = Style.Ash }).Hidden();
        Button = new FramedButton(Art.Button) { Layout = new LineLayout(Axis.Horizontal, spacing: 12) { Padding = new(24, 0, 24, 6) } }.Size(340, 72)
            .With(new KeyHint("Reroll", 44), Label("general.reroll", Style.Button), objectCurrency, objectOutOfStock);
        onRerollFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => imageCurrency.Turn = -360 * share,
            Ease.OutCubic)
        { Seconds = 0.3f })
        { Unscaled = true });
        this.Size(340, 72);
        Add(Button);
    }

    /// <summary>Raised on a press, with true if the reroll was paid for.</summary>
    public event Action<bool>? OnReroll;

    public MultiTargetButton Button { get; }

    /// <summary>The number of paid rerolls since the screen was opened.</summary>
    public int RerollTime { get; private set; }

    static float Balance => GameCore.CurrencyData.fertilizer.Value;

    public static int GetFertilizerRerollPrice(int n) => fertilizerPrices[Math.Clamp(n, 0, fertilizerPrices.Length - 1)];

    /// <summary>Call it whenever the screen opens.</summary>
    public void Initialize()
    {
        RerollTime = 0;
        price = 0;
        isActive = true;
        paidAt = 0;
        UpdateRerollDisplay();
    }

    public void SetButtonActive(bool active)
    {
        isActive = active;
        UpdateRerollDisplay();
    }

    public void RegisterEvent()
    {
        UnregisterEvent();
        Button.OnClick += OnClickRerollButton;
        GameCore.PlayerData.OnRerollChange += Refresh;
        GameCore.PlayerData.OnNorseCoinChange += Refresh;
    }

    public void UnregisterEvent()
    {
        Button.OnClick -= OnClickRerollButton;
        if (!CoreGameManager.hasInstance) return;
        GameCore.PlayerData.OnRerollChange -= Refresh;
        GameCore.PlayerData.OnNorseCoinChange -= Refresh;
    }

    public void EnableUIAction()
    {
        DisableUIAction();
        input = GameCore.InputManager;
        input.OnRerollActionUI += OnRerollAction;
    }

    public void DisableUIAction()
    {
        if (input != null) input.OnRerollActionUI -= OnRerollAction;
        input = null;
    }

    public void OnFertilizerChange(float value) => Refresh(value);

    void Refresh(float value) => UpdateRerollDisplay();

    void UpdateRerollDisplay()
    {
        objectCurrency.Visible = isActive;
        objectOutOfStock.Visible = !isActive;
        if (!isActive) return;
        if (useFertilizerCurrency)
        {
            price = GetFertilizerRerollPrice(RerollTime);
            ShowPrice("GameInfo_Fertilizer", price, Balance >= price);
        }
        else if (GameCore.PlayerData.CurrentReroll > 0)
        {
            ShowPrice("GameInfo_Reroll", 1, isAffordable: true);
        }
        else
        {
            price = GameCore.GameConfig.GetPriceReroll(RerollTime, GameCore.CurrentFloor);
            ShowPrice("coin", price, GameCore.PlayerData.CurrentNorseCoin >= price);
        }
    }

    void ShowPrice(Sprite icon, int amount, bool isAffordable)
    {
        imageCurrency.Sprite = icon;
        textAmount.Value = amount > 0 ? $"-{amount}" : "0";
        textAmount.Color = isAffordable ? Color.White : Style.Unaffordable;
    }

    void OnRerollAction(InputContext context)
    {
        if (context.IsPerformed && Button.IsInteractable()) OnClickRerollButton();
    }

    void OnClickRerollButton()
    {
        if (paidAt > 0 && Time.RealNow - paidAt < PauseSeconds) return;
        bool isPaid = isActive && Pay();
        if (isPaid)
        {
            paidAt = Time.RealNow;
            onRerollFeedback.Play();
        }

        OnReroll?.Invoke(isPaid);
    }

    /// <summary>Pays for a reroll and returns whether it could. ORDER: the count
    /// rises before the payment, whose change event shows the next price.</summary>
    bool Pay()
    {
        int cost = price;
        if (useFertilizerCurrency)
        {
            if (Balance < cost) return Refuse("general.msg_notEnoughFertilizer");
            RerollTime++;
            GameCore.CurrencyData.SpendTransientFertilizer(new(cost));
            GameCore.SaveLoadSystem.SaveGame(false);
        }
        else if (GameCore.PlayerData.CurrentReroll > 0)
        {
            RerollTime++;
            GameCore.PlayerData.DecreaseReroll(1);
        }
        else
        {
            if (GameCore.PlayerData.CurrentNorseCoin < cost) return Refuse("general.msg_notEnoughCoin");
            RerollTime++;
            GameCore.PlayerData.DecreaseCoin(cost);
        }

        return true;
    }

    static bool Refuse(string reason)
    {
        UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get(reason), UIPopupMessage.MessageType.Error);
        return false;
    }
}
