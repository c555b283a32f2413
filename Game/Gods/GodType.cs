namespace Kelvara.Gods;

public enum GodType { None = 0, Forseti = 1, Mimir = 2, Frigg = 3, Eir = 4, Hodr = 5, Vidar = 6, Njord = 7, Aegir = 8, ETC = 9 }
