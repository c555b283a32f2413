namespace Kelvara.Items;

/// <summary>Something in the chamber that a blow breaks or sets off.</summary>
public abstract class BaseObjectInteraction : Component
{
    public virtual void ActivateInteraction() { }
}
