using Kelvara.Audio;
using Kelvara.Core;

namespace Kelvara.Tests.Audio;

public sealed class SoundTableTests
{
    [Fact]
    public void Every_cue_has_an_event_and_every_event_its_files()
    {
        var assets = GameDataCenter.Assets;
        var events = assets.All<SoundEventSO>().Select(sound => sound.ToEvent()).ToDictionary(sound => sound.Reference);
        var cues = new BaseSoundConfigSO[] { new SoundConfigSO(), new SampleSoundConfigSO() }.SelectMany(table =>
            table.Cues.Select(cue => (cue.Name, Event: (EventReference)cue.GetValue(table)!))).ToList();
        Assert.NotEmpty(cues);
        Assert.All(cues, cue => Assert.True(events.ContainsKey(cue.Event), cue.Name));

        var files = events.Values.SelectMany(sound => sound.Pieces.Count > 0 ? sound.Pieces.Values.SelectMany(piece => piece.Files) : sound.Files).Distinct();
        Assert.All(files, file => Assert.True(File.Exists(Path.Combine(ContentFolder.Path, "sounds", file)), file));
        var pieces = Enum.GetValues<MusicEmitterManager.LevelMusic>().Where(piece => piece != MusicEmitterManager.LevelMusic.NONE).Select(piece => (int)piece);
        Assert.Equal(pieces, events[new SoundConfigSO().MUSIC_MAIN].Pieces.Keys.Order());
    }
}
