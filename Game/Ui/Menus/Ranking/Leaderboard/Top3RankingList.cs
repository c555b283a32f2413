using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>One place of the podium: the posed character on its stand, and a plate with name and score at the stand's foot.</summary>
public sealed class Top3RankingList : Element
{
    const float PlateWidth = 274, PlateHeight = 112, ModelHeight = 2.5f;

    readonly SceneObject modelPos;
    readonly Picture modelEmpty = Icon("g_question", 110, Style.Ash.Fade(0.6f));
    readonly Picture flag = new Picture().Size(32, 32);
    readonly Text playerName = Value(Style.Strong).Plain();
    readonly Text score = Value(Style.Price).Aligned(TextAlign.Centre);
    readonly Picture detailObj;

    /// <param name="standHeight">The stand's height on the screen, in canvas units.</param>
    public Top3RankingList(SceneObject modelPos, Sprite medal, float standHeight)
    {
        this.modelPos = modelPos;
        this.Size(PlateWidth, PlateHeight);
        detailObj = new Picture(Art.Card) { BorderScale = 0.7f }.Stretch().Hidden().With(
            Row(8, flag, playerName).Size(PlateWidth - 28, 36).Pin(Top, 0, 18),
            score.Width(PlateWidth - 28).Pin(Bottom, 0, 12));
        Add(detailObj,
            new Picture(medal) { PreserveAspect = true }.Size(72, 72).Pin(Top, 0, -60),
            modelEmpty.Pin(Top, 0, -standHeight - 190));
    }

    /// <param name="rankIndex">From 1 to 3.</param>
    public void UpdateTopRank(RankingData? data, RankType rankType, int rankIndex)
    {
        modelEmpty.Visible = data == null;
        detailObj.Visible = data != null;
        if (!modelPos.IsAlive()) return;
        foreach (var old in modelPos.Children.ToList()) old.Destroy();
        if (data == null) return;

        flag.Sprite = NationFlagDatabaseSO.Default.GetSpriteByIsoCode(data.nationalFlag);
        playerName.Value = RankTexts.Name(data.playerName);
        score.Value = RankTexts.Score(data, rankType, isRounded: true);
        if (GameDataCenter.CharacterConfigDatabase.FindById(data.character) is { } character) ShowModel(character.Model, $"Pose{rankIndex:D2}");
        else modelEmpty.Visible = true;
    }

    void ShowModel(string name, string pose)
    {
        var model = new SceneObject(name);
        var view = model.Add(new ModelView(name, "showroom"));
        model.Add(new JiggleRig(GameDataCenter.GameConfig.PlayerCharacterJiggleSettings));
        var controller = CharacterModelController.AddTo(view);
        if (view.Model is { Height: > 0 } shape) model.LocalScale = new(ModelHeight / shape.Height);
        modelPos.Add(model);
        controller.ChangeMeshMaterialForModelRankShowing();
        view.Animator.Play(pose, fade: 0);
    }
}
