using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>Shows pooled popup texts that are attached to a character and move with it.</summary>
public sealed class PopUPDamageNumber : Component
{
    const string KEY_DAMAGE_TEXT = "DAMAGE_TEXT";

    readonly PoolingObject _poolingObject = new();
    string ownKeyDamageText = "";
    GameCamera? mainCamera;
    bool isInit;
    Routine? popTextRoutine;

    public static bool ActiveDamageNumber { get; } = true;

    public void Initialize(string guid)
    {
        mainCamera = World.Single<Drawables>().Camera;
        ownKeyDamageText = $"{KEY_DAMAGE_TEXT}_{guid}";
        StartLookAtCamera();
    }

    public void StartLookAtCamera()
    {
        isInit = true;
        foreach (var text in _poolingObject.GetPoolingObjects<DamageTextPopUP>(ownKeyDamageText))
        {
            if (text.IsAlive()) text.Object.Active = false;
        }
    }

    public void StopLookAtCamera() => isInit = false;

    public void ClearPopDamage() => _poolingObject.ClearPool<DamageTextPopUP>(ownKeyDamageText);

    public void PopDamageText(string valueStr, Color textColor, float fontSize)
    {
        if (!ActiveDamageNumber) return;
        popTextRoutine?.Stop();
        popTextRoutine = Run(Pop(valueStr, textColor == default ? Color.White : textColor, fontSize));
    }

    protected override void OnLateFrame()
    {
        if (isInit && mainCamera.IsAlive()) Object.Rotation = Maths.LookAlong(Object.Position - mainCamera.Object.Position) ?? Object.Rotation;
    }

    IEnumerator<Wait> Pop(string valueStr, Color color, float fontSize)
    {
        var text = _poolingObject.GetPoolingObject(() => DamageTextPopUP.Build().Require<DamageTextPopUP>(), ownKeyDamageText);
        text.Object.SetParent(Object, keepPlace: false);
        text.Object.LocalPosition = Vector3.Zero;
        text.Object.LocalRotation = Quaternion.Identity;
        text.Object.Active = true;
        text.SetupText();
        text.PlayDamageText(valueStr, color, fontSize);
        yield return Wait.Seconds(0.25f);
    }
}
