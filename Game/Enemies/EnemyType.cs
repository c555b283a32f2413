namespace Kelvara.Enemies;

public enum EnemyType { NORMAL = 0, ELITE = 1, BOSS = 2, EGG = 3, MINIBOSS = 4 }
