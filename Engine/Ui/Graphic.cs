namespace Kelvara.Engine.Ui;

/// <summary>The base of elements that draw something in a colour, such as pictures and texts.</summary>
public abstract class Graphic : Element
{
    public Color Color { get; set; } = Color.White;
    /// <summary>A second colour multiplied with <see cref="Color"/>. Button states animate it.</summary>
    public Color Tint { get; set; } = Color.White;
}
