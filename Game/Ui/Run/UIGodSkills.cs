using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The god who strikes, cut into the picture for a moment.</summary>
public class UIGodSkills : Element { public IEnumerator<Wait> Initialize() { yield return Wait.Frame; } }
