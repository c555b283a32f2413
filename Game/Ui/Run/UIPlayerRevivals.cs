using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The revivals that the player has left.</summary>
public class UIPlayerRevivals : Element { public void UpdatePlayerRevivals() { } }
