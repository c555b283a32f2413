using System.Globalization;
using System.Text.Json.Serialization;

namespace Kelvara.Combat;

/// <summary>The base of all status effects. The content holds the definition; each character gets its own copy, which it ticks every frame until the
/// effect ends ("pops").</summary>
public abstract record BaseStatusEffectSO : Asset
{
    /// <summary>Identifies the effect when it is stacked, searched for or removed.</summary>
    public string StatusName { get; init; } = "";
    /// <summary>The duration in seconds. With -1 the effect lasts until it is removed.</summary>
    public float Duration { get; set; } = 1;
    /// <summary>The name of the icon in the player's status strip, or empty for no icon.</summary>
    public string SpriteName { get; init; } = "";
    /// <summary>If true, each application adds another copy of the effect.</summary>
    public bool Stacks { get; init; }
    public bool KeepTimeOnStack { get; init; }
    /// <summary>If true, applying the effect while it is active does nothing. If false, that restarts its duration.</summary>
    public bool HasExists { get; init; }

    [JsonIgnore] public float currentLifetime { get; protected set; }
    [JsonIgnore] public bool hasPopped { get; protected set; }
    [JsonIgnore] public bool IsPlayVFX { get; protected set; }
    /// <summary>Identifies the icon of this copy in the status strip.</summary>
    [JsonIgnore] public string StatusID { get; set; } = "";

    /// <summary>Called every frame with the affected character. The base method counts the time and ends the effect, so overrides call it.</summary>
    public virtual void OnTick(SceneObject root)
    {
        if (Duration <= -1 || hasPopped) return;
        currentLifetime += root.World.Time.Delta;
        if (currentLifetime >= Duration) Pop(root);
    }

    /// <summary>Called when the effect ends, to undo what it changed.</summary>
    public virtual void OnPop(SceneObject root) { }

    /// <summary>Restarts the duration without undoing what the effect changed.</summary>
    public virtual void ResetStatus(SceneObject? root = null)
    {
        currentLifetime = 0;
        hasPopped = false;
    }

    /// <summary>Returns a copy with its full duration left. Lists are shared with the definition.</summary>
    public BaseStatusEffectSO CloneFresh()
    {
        var copy = this.Clone();
        copy.ResetStatus();
        return copy;
    }

    /// <summary>Called instead of <see cref="OnPop"/> when the character dies or is reset. Overrides only unsubscribe their listeners.</summary>
    public virtual void OnDropped() { }

    /// <summary>Returns whether the status strip shows this effect, which needs an icon and a limited duration.</summary>
    public bool IsConditionUIStatus() => SpriteName != "" && Duration > 0;

    public Sprite? GetSprite() => SpriteName == "" ? null : Sprite.Get(SpriteName);

    /// <summary>Fills in placeholders such as %seconds% in the description of an item that gives this effect.</summary>
    public string InsertValues(string text) =>
        TextValues().Aggregate(text, (filled, place) => filled.Replace($"%{place.Name}%", place.Value.ToString("0.##", CultureInfo.InvariantCulture)));

    protected virtual (string Name, float Value)[] TextValues() => [];

    protected void Pop(SceneObject root)
    {
        hasPopped = true;
        OnPop(root);
    }

    // Effects compare by reference, because two active copies with equal values are still two effects.
    public virtual bool Equals(BaseStatusEffectSO? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
