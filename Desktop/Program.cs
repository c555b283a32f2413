using Kelvara.Core;
using Kelvara.Desktop;

return Launcher.Run(args, RunOptions.Help, static options => Launcher.Play(options, static world => GameScenes.Start(world)));
