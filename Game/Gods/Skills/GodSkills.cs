namespace Kelvara.Gods;

public sealed class GodForseti : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodMimir : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodEir : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodHodr : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodVidar : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodNjord : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
public sealed class GodAegir : GodBaseAbility { public override void ActiveAbility(BaseGodManager manager) { } }
