using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>New records and unlocks at the end of a run.</summary>
public class UIGameProgress : UIBehaviourInputAction, IBind<UnlockedContentData>
{
    public string Id { get; set; } = Guid.NewGuid().ToString("D");
    public void Bind(UnlockedContentData data) { }
    public void ClearData() { }
}
