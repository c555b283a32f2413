namespace Kelvara.Ui;

/// <summary>Blurs the world behind a menu, as a lens with a longer focal length does.</summary>
public sealed class UIBackground(PostVolume? _volume) : Component, IDisplayable
{
    const float _defaultFocalLength = 102, _blurFocalLength = 180;

    public void Show(Action? onDone) => SetFocalLength(_blurFocalLength);
    public void Hide(Action? onDone) => SetFocalLength(_defaultFocalLength);

    protected override void OnApplicationQuit() => Apply(_defaultFocalLength);

    void SetFocalLength(float length)
    {
        if (!Enabled) return;
        if (_volume == null) Log.Error("Volume has no profile assigned.");
        else Apply(length);
    }

    void Apply(float length)
    {
        if (_volume == null) return;
        _volume.Weight = 1;
        _volume.Blur = (length - _defaultFocalLength) / (_blurFocalLength - _defaultFocalLength);
    }
}
