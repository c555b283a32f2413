/*
 * Shows health, skills, kills and coins of the development fight and offers a pause button. The
 * constructor lays the elements out and ties clicks to the player's skill methods; OnFrame then
 * copies the current values from the fight and its player. The cooldowns are kept and checked by
 * the player, so a click that comes too early does nothing.
 */
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>A quiet frame round the fight of the development scene.</summary>
sealed class DevelopmentHud : Element
{
    readonly DevelopmentFight fight;
    readonly Bar health = new(380, 36, Style.Teal, withNumbers: true);
    readonly Text kills = Value(Style.Strong);
    readonly Counter coins = new("coin");
    readonly SkillButton lightning = new(118, "g_bolt", Style.Blue, "Skill"), fire = new(118, "g_flame", Style.Danger, "Interact"), dash = new(96, "g_dash", Style.Teal, "Dash");
    readonly TextButton pause;
    /// <summary>
    /// No kill count equals -1, so the first frame writes the text even at zero kills.
    /// </summary>
    int shownKills = -1;

    public DevelopmentHud(string place, DevelopmentFight fight)
    {
        this.fight = fight;
        this.Stretch();
        lightning.OnClick += () => fight.Player.CastLightning();
        fire.OnClick += () => fight.Player.CallFire();
        dash.OnClick += () => fight.Player.Dash();
        pause = new("development.pause", TogglePause);
        lightning.Add(Icon("key_Q", 46).Pin(Bottom, 0, -22));
        fire.Add(Icon("key_E", 46).Pin(Bottom, 0, -22));
        dash.Add(Icon("key_Shift", 46).Pin(Bottom, 0, -22));
        var portrait = new Element().Size(156, 156).With(new Picture("disc") { Color = Style.Panel }.Stretch(10, 10, 10, 10),
            new Picture("Icon_PC001") { FillMode = FillMode.Disc }.Stretch(12, 12, 12, 12), new Picture("ring").Stretch());
        Add(Column(0, Value(Style.Title with { Font = "title" }, place), kills).Pin(Top, 0, 14),
            Row(10, portrait, health).Pin(BottomLeft, 24, 20),
            Row(18, dash, lightning, fire).Pin(BottomRight, 40, 48),
            coins.Pin(TopRight, 40, 26),
            pause.Pin(TopLeft, 30, 22));
    }

    protected override void OnFrame()
    {
        var player = fight.Player;
        health.Show(player.Health, DevelopmentPlayer.MaxHealth);
        lightning.Show(player.LightningIn, DevelopmentPlayer.LightningSeconds);
        fire.Show(player.FireIn, DevelopmentPlayer.FireSeconds);
        dash.Show(player.DashIn, DevelopmentPlayer.DashSeconds);
        coins.Show(fight.Coins);
        // Only the kill text waits for a change, which spares the lookup and the new strings in
        // other frames. Whatever has to be refreshed each frame belongs above this line.
        if (fight.Kills == shownKills) return;
        shownKills = fight.Kills;
        kills.Value = Locales.Get("development.kills").Replace("<value>", shownKills.ToString());
    }

    void TogglePause()
    {
        Time.Scale = Time.Scale > 0 ? 0 : 1;
        // The label names what the next click will do, so it is chosen after the scale has
        // changed.
        pause.Key = Time.Scale > 0 ? "development.pause" : "development.resume";
    }
}
