namespace Kelvara.Persistence;

/// <summary>Adapts a binding for one save section so that it can be stored with
/// the bindings of all sections. It ignores sections of other types.</summary>
public sealed class BindWrapper<TBase, TData>(IBind<TData> binding) : IBind<TBase> where TBase : ISaveable where TData : TBase
{
    public string Id { get => binding.Id; set => binding.Id = value; }

    public void Bind(TBase data)
    {
        if (data is TData section) binding.Bind(section);
    }
}
