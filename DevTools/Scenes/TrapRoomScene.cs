using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.DevTools;

/// <summary>The fight room with every trap and breakable object. Home drops a rock in front of the player,
/// End starts a lava trap, and Page Down switches to the next character.</summary>
static class TrapRoomScene
{
    public static void Build(Scene scene)
    {
        FightRoomScene.Build(scene);
        GameCore.CurrentFloor = 5;
        Put(Breakables.Jar(), 4, 2);
        Put(Breakables.Jar("jar_tall"), 5.2f, 2.4f);
        Put(Breakables.Jar(), 4.9f, 1.2f);
        Put(Breakables.Crate(), -5, 3);
        Put(Breakables.Barrel(), -6.4f, 3.4f);
        Put(Breakables.Crate(), -5.6f, 4.6f);
        Put(GroundTrap.Build(), 0, -5);
        Put(GroundTrap.Build(), 6, -4);
        scene.Add(new SceneObject("Lava") { new LavaTrap(FightRoomScene.Room.Lava) });
        scene.Add(new SceneObject("Traps") { new NavigationBaker(), new TrapRoomKeys(), new TrapController() });

        void Put(SceneObject o, float x, float z)
        {
            o.LocalPosition = new(x, 0, z);
            scene.Add(o);
        }
    }

    sealed class TrapRoomKeys : Component
    {
        int character;

        protected override void OnFrame()
        {
            foreach (var device in World.Input.Devices)
            {
                if (device.IsPressed("home")) DropRock();
                if (device.IsPressed("end") && GameCore.CurrentEnemySpawner?.GetRandomEnemy() is { } enemy)
                    Object.Require<TrapController>().PlayLavaTrap(enemy, damage: 3, damageInterval: 0.5f, duration: 5, radius: 4, delay: 0);
                if (device.IsPressed("pageDown")) TakeNextCharacter();
            }
        }

        static void DropRock()
        {
            if (GameCore.Player is { } player) TrapController.ActiveRock(player.Object.Position + player.Object.Forward);
        }

        void TakeNextCharacter()
        {
            var characters = GameDataCenter.CharacterConfigDatabase.GetAll();
            var next = characters[++character % characters.Count];
            GameCore.PlayerData.Initialize(next);
            GameCore.Player?.PlayerPopText(next.CharacterName, Color.White, 1);
            (GameCore.CurrentGameController as FightRoomController)?.Arm(GameDataCenter.WeaponConfigDatabase.GetAll()[0]);
        }
    }
}
