using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The templates of one weapon: the attacking object, the model that
/// floats beside the player, and the augments in order of their numbers.</summary>
public sealed record WeaponTemplate(ObjectTemplate AttackModel, ObjectTemplate? ShowModel, params IReadOnlyList<ObjectTemplate> Augments)
{
    public ObjectTemplate? RangeCheck { get; init; } = RangeChecker.Template;

    /// <summary>Creates what this weapon earns across the chambers of a run. It is null if the weapon earns nothing.</summary>
    public Func<IWeaponProgression>? NewProgression { get; init; }

    /// <summary>Returns the template of an augment that consists of one component with default settings.</summary>
    public static ObjectTemplate Augment<T>() where T : BaseAugmentComponent, new() => Augment(typeof(T).Name, static () => new T());

    public static ObjectTemplate Augment(string name, Func<BaseAugmentComponent> build) => new(name, () =>
    {
        var o = new SceneObject(name);
        o.Add(build());
        return o;
    });
}

/// <summary>The table of all weapon templates by weapon id.</summary>
public static class WeaponTemplates
{
    static readonly Dictionary<string, WeaponTemplate> known = new()
    {
        ["W001"] = HammerTemplate.Template,
        ["W002"] = SpearTemplate.Template,
        ["W003"] = FrostTemplate.Template,
        ["W004"] = BloodTemplate.Template,
        ["W008"] = BowTemplate.Template,
        ["W011"] = StaffTemplate.Template,
        ["W015"] = RuneTemplate.Template,
    };

    public static WeaponTemplate? Find(string weaponId) => known.GetValueOrDefault(weaponId);

    /// <summary>Returns the status effect with this id from the content.</summary>
    public static T Status<T>(string id) where T : BaseStatusEffectSO => (T)GameDataCenter.Assets.Get<BaseStatusEffectSO>(id);

    public static ObjectTemplate? FindAugment(WeaponAugmentSO augment) =>
        augment.Number > 0 && Find(augment.Id[..4]) is { } weapon && augment.Number <= weapon.Augments.Count ? weapon.Augments[augment.Number - 1] : null;
}
