using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Persistence;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>The run map: between two chambers the player picks the next one here.</summary>
public sealed class UIChamberSelection : UIBehaviourInputAction, IBind<RunProgression>
{
    const string NODE_CONTAINER_POOLING_KEY = "UIChamberNodeContainer";
    const float ContentWidth = 1200, TopMargin = 190, BottomMargin = 0, BossGlowHeight = 560, ScrollSpeed = 100;
    const float GroundWidth = 2560, GroundTile = 1024, _backgroundSpeed = 1;    // the speed is relative to the map's scrolling
    const int GroundTiles = 3;
    const UICurrencyType Counters = UICurrencyType.NORSE_COIN | UICurrencyType.LEVELUP | UICurrencyType.STORE_EXP | UICurrencyType.STORE_COIN;

    readonly UIBackground _uiBackground;
    readonly Text _chamberTypeText = Value(Style.Title).Aligned(TextAlign.Centre);
    readonly Element _popupContainer = new Element().Stretch();
    readonly Element _pathContainer = new Element().Size(ContentWidth, 0);
    readonly Element bossGlows = new Element().Stretch();
    readonly Element ground = new();
    readonly ScrollView _scrollRect;
    readonly UIInfoPanelController _infoPanelController;
    readonly PoolingObject _poolingObject = new();
    readonly List<UIChamberNodeContainer> _nodeContainers = [];    // floors from the first one on
    List<List<ChamberNode>> _generatedPath = [];
    ChamberNode? _selectedChamberNode;
    int _inputScrollDirection;
    float snappedHeight;    // the height of the view when it was last scrolled to the player's floor
    bool isChosen;    // allows one choice each time the map is shown

    public UIChamberSelection()
    {
        var blur = Object.Add(new PostVolume());
        _infoPanelController = new(_popupContainer);
        _uiBackground = Object.Add(new UIBackground(blur));
        _pathContainer.Add(bossGlows);
        for (int i = 0; i < GroundTiles; i++) ground.Add(new Picture("map_ground", GroundWidth, GroundTile + 1).Pin(Bottom, 0, i * GroundTile));
        _scrollRect = new ScrollView(_pathContainer) { CentresShort = true, Clips = false };
        Add(new Backdrop(darkness: 1),
            ground.Pin(Bottom),
            new Picture("vignette") { Color = Style.Ink.Fade(0.55f) }.Stretch(),
            _scrollRect.Stretch(0, TopMargin, 0, BottomMargin),
            new UIEmbers().Stretch(),
            new TitleShade(solid: 170, fading: 150),
            Column(0, _chamberTypeText, new Picture("divider", 512, 40)).Pin(Top, 0, 94),
            _popupContainer);
    }

    public event Action<ChamberNode>? OnSubmitChamber;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    /// <summary>The chamber that the player is in or has just left.</summary>
    public ChamberNode? CurrentSubmittedNode { get; private set; }
    public List<List<ChamberNode>> GeneratedPath => [.. _generatedPath];

    /// <summary>The floors of the map, starting with the first.</summary>
    public IReadOnlyList<UIChamberNodeContainer> NodeContainers => _nodeContainers;

    static UIGameplayInfo? Header => UICanvasManager.Instance.GetUI<UIGameplayInfo>(UIKey.GameplayInfo);

    /// <summary>Returns the icon of a chamber type, or null for an undefined type.</summary>
    public static Sprite? GetChamberIconByMapType(MapType type, bool isActive) =>
        Enum.IsDefined(type) ? $"Icon_chamber_{type.ToString().ToLowerInvariant()}{(isActive ? "" : "_inactive")}" : (Sprite?)null;

    // ---- building the map ----

    /// <summary>Generates and builds the map of a new run.</summary>
    public void GenerateNewPathUI(ChamberPathDataSO data)
    {
        ResetChamberPath();
        GameCore.RunProgressionData!.StateBeforeRandomChamberPath = GeneratorState.Current;
        GameCore.CurrentFloor = 0;
        VisualizeGeneratedPath(new ChamberPathGenerator().GeneratePath(data));
        GameCore.RunProgressionData!.StateBeforeRandomMap = GeneratorState.Current;
    }

    /// <summary>Rebuilds the map of a saved run and marks its visited chambers.</summary>
    public void Bind(RunProgression data)
    {
        ResetChamberPath();
        data.StateBeforeRandomChamberPath.Restore();
        VisualizeGeneratedPath(new ChamberPathGenerator().GeneratePath(GameCore.CurrentGameplayData?.PathData.Value));
        foreach (var entry in data.SelectedChamber)
        {
            if (entry.Depth < 0 || entry.Depth >= _nodeContainers.Count || _nodeContainers[entry.Depth].GetButton(entry.IndexFromLeft) is not { } button)
            {
                continue;
            }
            button.MarkSubmitted();
            CurrentSubmittedNode = button.Node;
        }
    }

    /// <summary>Enters the first chamber of a new run, where the player has no choice.</summary>
    public void SubmitFirstNode()
    {
        if (_nodeContainers.Count == 0) return;
        GameCore.RunProgressionData!.TimeElapsed = 0;
        isChosen = false;
        Submit(_nodeContainers[0].GetButton(0)!);
    }

    void ResetChamberPath()
    {
        CurrentSubmittedNode = _selectedChamberNode = null;
        foreach (var button in _nodeContainers.SelectMany(row => row.NodeButtons)) _infoPanelController.UnregisterInfoDisplayableObject(button);
        foreach (var row in _nodeContainers) row.ResetContainer();
        _nodeContainers.Clear();
    }

    void VisualizeGeneratedPath(List<List<ChamberNode>> path)
    {
        _generatedPath = path;
        _pathContainer.Size(ContentWidth, (path.Count + 0.5f) * UIChamberNodeContainer.RowHeight);
        AddBossGlows(path);
        foreach (var floor in path)
        {
            var row = _poolingObject.GetPoolingObject(MakeRow, NODE_CONTAINER_POOLING_KEY);
            _pathContainer.Add(row);
            row.Visible = true;
            row.CreateNodeButtons(floor);
            row.SetActiveChamberNodes(floor == path[0]);
            foreach (var button in row.NodeButtons) _infoPanelController.RegisterInfoDisplayableObject(button);
            _nodeContainers.Add(row);
        }

        for (int i = 0; i + 1 < _nodeContainers.Count; i++) _nodeContainers[i].CreateConnectionNextFloorNodes(_nodeContainers[i + 1]);
    }

    UIChamberNodeContainer MakeRow()
    {
        var row = new UIChamberNodeContainer();
        row.OnSubmitNode += Submit;
        row.OnSelectNode += button => ShowName(_selectedChamberNode = button.Node);
        row.OnPointerEnterNode += button => ShowName(button.Node);
        row.OnPointerExitNode += _ => ShowHeading();
        return row;
    }

    /// <summary>Puts a fiery glow behind the floors that have a boss or miniboss.</summary>
    void AddBossGlows(List<List<ChamberNode>> path)
    {
        foreach (var old in bossGlows.Object.Children.ToArray()) old.Destroy();
        foreach (var floor in path.Where(floor => floor.Exists(node => node.MapType is MapType.MiniBoss or MapType.Boss)))
        {
            float height = (floor[0].Floor - 0.5f) * UIChamberNodeContainer.RowHeight;
            var glow = new Picture("glow") { Color = Style.Fire.Fade(0.55f) };
            bossGlows.Add(glow.Pin(Bottom, 0, height - BossGlowHeight / 2).Size(ContentWidth, BossGlowHeight));
        }
    }

    // ---- choosing ----

    /// <summary>Shows the default heading, used while no chamber is hovered over.</summary>
    void ShowHeading()
    {
        _chamberTypeText.Value = LocalizeManager.Get("general.choosePath");
        _chamberTypeText.Color = Style.Title.Color;
    }

    void ShowName(ChamberNode node)
    {
        var kind = GameCore.GameConfig.GetChamberConfig(node.MapType);
        _chamberTypeText.Value = kind.GetLocalizeName();
        _chamberTypeText.Color = kind.MainColor;
    }

    void Submit(UIChamberNodeButton button)
    {
        if (isChosen) return;
        isChosen = true;
        button.MarkSubmitted();
        SubmitButtonProcess(button.Node);
    }

    void SubmitButtonProcess(ChamberNode node)
    {
        GameCore.CurrentFloor++;
        CurrentSubmittedNode = node;
        GameCore.RunProgressionData!.SelectedChamber.Add(node.ToDTO());
        UICanvasManager.Instance.EnsureUI<UISceneLoading>(UIKey.SceneLoading, loading =>
        {
            if (loading == null) return;
            loading.OnShow += LoadingShowProcess;
            if (loading.IsShowing) return;
            if (node.Floor <= 1) loading.SetLoadingType(UISceneLoading.LoadingType.Sub);
            else loading.SetLoadingType(UISceneLoading.LoadingType.SelectChamber, node);
        });
        if (node.MapType is MapType.MiniBoss or MapType.Boss)
            ShakeController.WholeUIShake(1.2f, 7, 15, 90, snapping: false, fadeOut: true, ShakeMode.Harmonic, Ease.OutBack);
        OnSubmitChamber?.Invoke(node);
    }

    /// <summary>Hides the map once the loading screen covers it.</summary>
    void LoadingShowProcess()
    {
        if (UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) is { } loading) loading.OnShow -= LoadingShowProcess;
        Hide();
    }

    // ---- showing ----

    public override void Show(Action? onDone)
    {
        // ORDER: enable the reachable chambers before showing, because the focus starts on one of them.
        for (int floor = Math.Min(GameCore.CurrentFloor, _nodeContainers.Count); floor >= 1; floor--) _nodeContainers[floor - 1].SetActiveChamberNodes(false);
        First = _nodeContainers.SelectMany(row => row.NodeButtons).FirstOrDefault(button => button.Interactable);
        base.Show(onDone);
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        isChosen = false;
        SnapToFloor(GameCore.CurrentFloor);
        _selectedChamberNode = null;
        ShowHeading();
        _infoPanelController.HideAllInfoPanel();
        _uiBackground.Show(null);
        if (Header is not { } header) return;
        header.SelectGameplayInfoToBeShow(showFloor: true, Counters, showChamber: false, showNextChamber: false);
        header.Show();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _infoPanelController.HideAllInfoPanel();
        _uiBackground.Hide(null);
        Header?.Hide();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        if (_selectedChamberNode != null) ShowName(_selectedChamberNode);
        else ShowHeading();
    }

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0) _scrollRect.Velocity = new(0, _scrollRect.Sensitivity * _inputScrollDirection * ScrollSpeed);
    }

    protected override void OnLateFrame()
    {
        if (_scrollRect.Size.Y != snappedHeight) SnapToFloor(GameCore.CurrentFloor);    // The window has a new shape.
        float climbed = _scrollRect.Position * MathF.Max(0, _pathContainer.Size.Y - _scrollRect.Size.Y);
        ground.AnchoredPosition = new(0, -(climbed * _backgroundSpeed % GroundTile));
        ground.Scale = new(MathF.Max(1, Size.X / GroundWidth), 1);
    }

    /// <summary>Scrolls so that the given floor is at the bottom and the next choices are above it.</summary>
    void SnapToFloor(int floor)
    {
        _scrollRect.Rebuild();
        snappedHeight = _scrollRect.Size.Y;
        float room = _pathContainer.Size.Y - _scrollRect.Size.Y;
        if (room > 0) _scrollRect.Position = Math.Clamp((floor - 1) * UIChamberNodeContainer.RowHeight / room, 0, 1);
    }

    // ---- input ----

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        _input!.OnPauseActionUI += Pause;
        _input.OnVerticalScrollingActionUI += Scroll;
    }

    protected override void DisableUIAction()
    {
        _input!.OnPauseActionUI -= Pause;
        _input.OnVerticalScrollingActionUI -= Scroll;
        _inputScrollDirection = 0;    // the key release will go to another screen
        base.DisableUIAction();
    }

    static void Pause(InputContext context)
    {
        if (context.IsPerformed) GameCore.PauseManager.Pause();
    }

    void Scroll(InputContext context) => _inputScrollDirection = context.IsPerformed ? MathF.Sign(context.Axis) : 0;
}
