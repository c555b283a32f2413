using Kelvara.Enemies;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The name and HP of one boss.</summary>
public sealed class UIBossHealthBar : BaseUIHealthBar
{
    string _bossName = "";
    EnemyCharacterConfigSO? _currentData;

    public UIBossHealthBar()
    {
        this.Size(520, 70);
        var name = Value(Style.Name);
        var trail = Part(Style.Bone);
        var fill = Part(Style.Danger);
        Add(name.Aligned(TextAlign.Centre).Pin(Top),
            new Picture(Art.Bar).With(trail, fill).Stretch(24, 38, 0, 0),
            new Picture(Art.ButtonDark).With(Icon("g_horned", 36, Style.Bad).Pin(Centre, 0, 3)).Size(54, 54).Pin(BottomLeft, 0, -12));
        Object.Add(new UIBossBarNameVisual(name));
        Object.Add(new UIValueImageFillVisual(trail) { _valueDelay = 0.35f, _easeDuration = 0.4f });
        Object.Add(new UIValueImageFillVisual(fill) { _easeDuration = 0.1f });

        static Picture Part(Color color) => new Picture("fill") { Color = color, FillMode = FillMode.Right }.Stretch(6, 6, 6, 7);
    }

    /// <summary>Raised with the previous and the new name.</summary>
    public event Action<string, string>? OnBossNameChanged;

    public string BossName => _bossName;
    /// <summary>The instance id of the bar's enemy. It is empty while the bar is in the pool.</summary>
    public string BarKey { get; set; } = "";

    public void SetData(EnemyCharacterConfigSO data)
    {
        _currentData = data;
        string name = data.CharacterName;
        if (name == _bossName) return;
        OnBossNameChange(_bossName, name);
        _bossName = name;
    }

    public void UpdateWhenLocaleChanged() { if (_currentData != null) SetData(_currentData); }

    void OnBossNameChange(string previousBossName, string currentBossName) => OnBossNameChanged?.Invoke(previousBossName, currentBossName);
}

/// <summary>Shows a health bar for each boss in the fight, looked up by the enemy's instance id.</summary>
public sealed class BossUIController : Element
{
    readonly Func<UIBossHealthBar> templateUIBossHealthBar = static () => new();
    readonly Queue<UIBossHealthBar> _healthBarPool = [];
    readonly Dictionary<string, UIBossHealthBar> _healthBarDict = [];

    public BossUIController() => Layout = new LineLayout(Axis.Vertical, spacing: 8);

    protected override void OnEnable() => LocalizeManager.OnTableUpdated += Rename;
    protected override void OnDisable() => LocalizeManager.OnTableUpdated -= Rename;

    public void InitEnemyHealthBar(EnemyCharacterConfigSO configSO, float maxHp, string instanceID)
    {
        if (_healthBarDict.ContainsKey(instanceID) || GameCore.RunProgressionData is { IsEndless: true }) return;
        if (!_healthBarPool.TryDequeue(out var bar)) bar = templateUIBossHealthBar();
        Add(bar);
        bar.SetData(configSO);
        bar.InitValue(maxHp, 0, maxHp);
        bar.BarKey = instanceID;
        bar.Visible = true;
        bar.SetHealth(maxHp);
        _healthBarDict[instanceID] = bar;
    }

    public void UpdateHP(string instanceID, float CurrentHp)
    {
        if (_healthBarDict.TryGetValue(instanceID, out var bar)) bar.SetHealth(CurrentHp);
    }

    public void HideHpWithCharacter(string instanceID)
    {
        if (_healthBarDict.TryGetValue(instanceID, out var bar)) ReturnToPool(bar);
    }

    public void HideAllHealthBar()
    {
        foreach (var bar in _healthBarDict.Values.ToArray()) ReturnToPool(bar);
    }

    void ReturnToPool(UIBossHealthBar bar)
    {
        _healthBarDict.Remove(bar.BarKey);
        bar.BarKey = "";
        bar.Visible = false;
        _healthBarPool.Enqueue(bar);
    }

    void Rename(Locale locale)
    {
        foreach (var bar in _healthBarDict.Values) bar.UpdateWhenLocaleChanged();
    }
}
