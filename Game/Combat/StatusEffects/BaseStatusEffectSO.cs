using System.Globalization;
using System.Text.Json.Serialization;

namespace Kelvara.Combat;

/// <summary>A timed condition on a character. Designers write the effect; a character runs a copy of its own,
/// ticks it every frame until it pops, and drops it.</summary>
public abstract record BaseStatusEffectSO : Asset
{
    /// <summary>Two effects of one name are the same effect: for stacking, for searching and for removal.</summary>
    public string StatusName { get; init; } = "";
    /// <summary>-1: until somebody ends it.</summary>
    public float Duration { get; set; } = 1;
    /// <summary>The icon in the player's status strip; none without a name.</summary>
    public string SpriteName { get; init; } = "";
    /// <summary>Each application adds another copy.</summary>
    public bool Stacks { get; init; }
    public bool KeepTimeOnStack { get; init; }
    /// <summary>While it runs, a further application is ignored; else that would start its time anew.</summary>
    public bool HasExists { get; init; }

    [JsonIgnore] public float currentLifetime { get; protected set; }
    [JsonIgnore] public bool hasPopped { get; protected set; }
    [JsonIgnore] public bool IsPlayVFX { get; protected set; }
    /// <summary>The key of a copy's icon.</summary>
    [JsonIgnore] public string StatusID { get; set; } = "";

    /// <summary>One frame on the character that carries it. Each kind adds its own and ends with this.</summary>
    public virtual void OnTick(SceneObject root)
    {
        if (Duration <= -1 || hasPopped) return;
        currentLifetime += root.World.Time.Delta;
        if (currentLifetime >= Duration) Pop(root);
    }

    /// <summary>Takes back what the effect changed.</summary>
    public virtual void OnPop(SceneObject root) { }

    /// <summary>The time starts anew; what was changed stays changed.</summary>
    public virtual void ResetStatus(SceneObject? root = null)
    {
        currentLifetime = 0;
        hasPopped = false;
    }

    /// <summary>A private copy with its whole time before it. Lists are shared with the definition.</summary>
    public BaseStatusEffectSO CloneFresh()
    {
        var copy = this.Clone();
        copy.ResetStatus();
        return copy;
    }

    /// <summary>The carrier died or starts afresh and forgets the effect without a pop: only let go of listeners here.</summary>
    public virtual void OnDropped() { }

    /// <summary>Only what runs out gets an icon.</summary>
    public bool IsConditionUIStatus() => SpriteName != "" && Duration > 0;

    public Sprite? GetSprite() => SpriteName == "" ? null : Sprite.Get(SpriteName);

    /// <summary>Fills the places such as %seconds% in the text of an item that gives this effect.</summary>
    public string InsertValues(string text) =>
        TextValues().Aggregate(text, (filled, place) => filled.Replace($"%{place.Name}%", place.Value.ToString("0.##", CultureInfo.InvariantCulture)));

    protected virtual (string Name, float Value)[] TextValues() => [];

    protected void Pop(SceneObject root)
    {
        hasPopped = true;
        OnPop(root);
    }

    // Two running copies with equal values are still two effects.
    public virtual bool Equals(BaseStatusEffectSO? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
