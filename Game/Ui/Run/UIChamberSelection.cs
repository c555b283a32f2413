using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The run map: the player picks the next chamber here.</summary>
public sealed class UIChamberSelection : UIBehaviourInputAction, IBind<RunProgression>
{
    List<List<ChamberNode>> _generatedPath = [];

    public event Action<ChamberNode>? OnSubmitChamber;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    /// <summary>The chamber that the player is in or has just left.</summary>
    public ChamberNode? CurrentSubmittedNode { get; private set; }
    public List<List<ChamberNode>> GeneratedPath => [.. _generatedPath];

    /// <summary>A new map for a new run.</summary>
    public void GenerateNewPathUI(ChamberPathDataSO data)
    {
        CoreGameManager.Instance.RunProgressionData!.StateBeforeRandomChamberPath = GeneratorState.Current;
        CoreGameManager.Instance.CurrentFloor = 0;
        _generatedPath = new ChamberPathGenerator().GeneratePath(data);
    }

    /// <summary>The map of a saved run, with the chambers that it went through.</summary>
    public void Bind(RunProgression data) { }

    /// <summary>Enters the first chamber of a new run: there is no choice yet.</summary>
    public void SubmitFirstNode() => SubmitButtonProcess(_generatedPath[0][0]);

    void SubmitButtonProcess(ChamberNode node)
    {
        CoreGameManager.Instance.CurrentFloor++;
        CurrentSubmittedNode = node;
        OnSubmitChamber?.Invoke(node);
    }
}
