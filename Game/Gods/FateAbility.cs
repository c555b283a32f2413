namespace Kelvara.Gods;

/// <summary>A fate that the player has chosen.</summary>
public abstract class FateAbility
{
    public string Id = "";
    public bool isUpgrade;
}
