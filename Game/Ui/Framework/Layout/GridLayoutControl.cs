using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The padding, cell size, spacing and column count of a grid. Not placed in any scene.</summary>
public sealed record CustomLayout(Vector4 Padding, Vector2 CellSize, Vector2 Spacing, int ConstraintCount);

/// <summary>Lays a grid out by a preset. Not placed in any scene.</summary>
public sealed class GridLayoutControl(CustomLayout stanalone) : Component
{
    protected override void OnCreate() => SetLayout(stanalone);

    public void SetLayout(CustomLayout layout) =>
        Object.Require<Element>().Layout = new GridLayout(layout.ConstraintCount, layout.CellSize.X, layout.CellSize.Y, layout.Spacing.X)
        {
            RowSpacing = layout.Spacing.Y,
            Padding = layout.Padding,
        };
}
