using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The bars of the bosses in play.</summary>
public class BossUIController : Element { public void HideAllHealthBar() { } }
