using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Writes a level's name into a text. Not placed in any scene.</summary>
public sealed class UILevelNameVisual(Text _levelNameText) : Component
{
    UILevelName? _levelName;

    protected override void OnCreate() => _levelName = Object.Get<UILevelName>();

    protected override void OnEnable()
    {
        if (_levelName == null) return;
        _levelNameText.Value = _levelName.LevelName;
        _levelName.OnLevelNameChanged += ShowName;
    }

    protected override void OnDisable() { if (_levelName != null) _levelName.OnLevelNameChanged -= ShowName; }

    void ShowName(string fromLevelName, string toLevelName) => _levelNameText.Value = toLevelName;
}
