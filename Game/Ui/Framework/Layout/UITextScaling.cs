using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Makes texts larger as a group. Not placed in any scene.</summary>
public sealed class UITextScaling(float _scale, params Text?[] _textList) : Component
{
    protected override void OnCreate()
    {
        foreach (var text in _textList)
        {
            if (text == null) Log.Error("UITextScaling: One of the text objects in the list is null. Please check the list and remove any null entries.");
            else text.Style = text.Style with { Size = text.Style.Size * _scale };
        }
    }
}
