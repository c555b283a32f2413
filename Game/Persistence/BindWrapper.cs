namespace Kelvara.Persistence;

/// <summary>Registers a binding of one section among bindings of all: other sections pass it by.</summary>
public sealed class BindWrapper<TBase, TData>(IBind<TData> binding) : IBind<TBase> where TBase : ISaveable where TData : TBase
{
    public string Id { get => binding.Id; set => binding.Id = value; }

    public void Bind(TBase data)
    {
        if (data is TData section) binding.Bind(section);
    }
}
