namespace Kelvara.Engine.Ui;

/// <summary>An element that shows something of its own in a colour.</summary>
public abstract class Graphic : Element
{
    public Color Color { get; set; } = Color.White;
    /// <summary>Multiplied with the colour; button states fade it.</summary>
    public Color Tint { get; set; } = Color.White;
}
