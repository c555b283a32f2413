using System.Runtime.InteropServices;

namespace Kelvara.Engine;

/// <summary>Detects what entered and left each trigger and notifies the components of both objects. Enabling a trigger over a collider counts as
/// entering; disabling either one raises no exit.</summary>
sealed class Triggers(World world, Physics physics)
{
    readonly record struct Change(Collider Trigger, Collider Other, int TriggerRound, int OtherRound, bool Entered, float Distance);

    readonly List<Collider> all = [];
    readonly List<Change> changes = [];
    long pass;

    public int[] Masks { get; } = [.. Enumerable.Repeat(Layers.All, 32)];

    public void Add(Collider trigger) => all.Add(trigger);

    public void Remove(Collider trigger)
    {
        all.Remove(trigger);
        trigger.Touches.Clear();
    }

    public void Step()
    {
        pass++;
        foreach (var trigger in all) FindContacts(trigger);
        for (int i = 0; i < changes.Count; i++) Notify(changes[i]);
        changes.Clear();
    }

    void FindContacts(Collider trigger)
    {
        int mask = Masks[trigger.Object.Layer];
        var volume = physics.VolumeOf(trigger.Index);
        var way = volume.Center - trigger.LastCenter;
        float length = trigger.IsSwept ? way.Length() : 0;
        if (length > volume.Radius)
        {
            Sweep(trigger, volume, way / length, length, mask);
        }
        else
        {
            foreach (int i in physics.Near(volume, mask))
            {
                if (i != trigger.Index && physics.VolumeOf(i).Overlaps(volume)) RecordContact(trigger, physics[i], 0);
            }
        }
        trigger.LastCenter = volume.Center;
        RecordExits(trigger);
    }

    /// <summary>Records every collider that the trigger passed through since the last step, nearest first.</summary>
    void Sweep(Collider trigger, in Volume volume, Vector3 direction, float length, int mask)
    {
        int first = changes.Count;
        foreach (int i in physics.Near(trigger.LastCenter, volume.Center, volume.Radius, mask))
        {
            if (i == trigger.Index) continue;
            float distance = physics.VolumeOf(i).Cast(trigger.LastCenter, direction, length, volume.Radius, out _);
            if (distance <= length) RecordContact(trigger, physics[i], distance);
        }
        for (int i = first + 1; i < changes.Count; i++)
        {
            for (int k = i; k > first && changes[k].Distance < changes[k - 1].Distance; k--)
                (changes[k], changes[k - 1]) = (changes[k - 1], changes[k]);
        }
    }

    void RecordContact(Collider trigger, Collider other, float distance)
    {
        if (other.Object == trigger.Object) return;
        bool bothReport = other.IsTrigger && (Masks[other.Object.Layer] >> trigger.Object.Layer & 1) != 0;
        if (bothReport && other.Round < trigger.Round) return;    // When two triggers overlap, only the older one reports the pair.
        foreach (ref var touch in CollectionsMarshal.AsSpan(trigger.Touches))
        {
            if (touch.Other != other) continue;
            touch.SeenAt = pass;
            if (touch.Round == other.Round) return;
            touch.Round = other.Round;    // The collider was disabled and re-enabled, so it enters again.
            changes.Add(new(trigger, other, trigger.Round, other.Round, true, distance));
            return;
        }
        trigger.Touches.Add(new() { Other = other, Round = other.Round, SeenAt = pass });
        changes.Add(new(trigger, other, trigger.Round, other.Round, true, distance));
    }

    void RecordExits(Collider trigger)
    {
        for (int i = trigger.Touches.Count - 1; i >= 0; i--)
        {
            var touch = trigger.Touches[i];
            if (touch.SeenAt == pass) continue;
            trigger.Touches.RemoveAt(i);
            if (touch.Other.Round == touch.Round) changes.Add(new(trigger, touch.Other, trigger.Round, touch.Round, false, 0));
        }
    }

    /// <summary>Notifies both objects, unless an earlier callback in this pass disabled
    /// either collider. The second is notified whatever the first does.</summary>
    void Notify(in Change change)
    {
        var trigger = change.Trigger;
        var other = change.Other;
        if (trigger.Index < 0 || other.Index < 0 || trigger.Round != change.TriggerRound || other.Round != change.OtherRound) return;
        Notify(trigger.Object, other, change.Entered);
        Notify(other.Object, trigger, change.Entered);
    }

    void Notify(SceneObject to, Collider about, bool entered)
    {
        for (int i = 0; i < to.Parts.Count; i++)
        {
            if (to.Parts[i] is not { IsLive: true } c || c is Collider) continue;
            try
            {
                if (entered) c.TriggerEnter(about); else c.TriggerExit(about);
            }
            catch (Exception e) { world.OnError(c, e); }
        }
    }
}
