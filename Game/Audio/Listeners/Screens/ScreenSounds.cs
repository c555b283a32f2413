using Kelvara.Ui;

namespace Kelvara.Audio;

/// <summary>Maps each screen class to its sound listener. Screens play no sounds themselves.</summary>
public static class ScreenSounds
{
    static readonly Dictionary<Type, Func<BaseSoundEventListener>> listeners = new()
    {
        [typeof(UIMainMenu)] = static () => new UIMainMenuSoundEventListener(),
        [typeof(UICharacterSelectionV2)] = static () => new UICharacterSelectionSoundEventListener(),
        [typeof(UIDifficultySelection)] = static () => new UIDifficultySelectionSoundEventListener(),
        [typeof(UIUpgradePermaStat)] = static () => new UIUpgradePermaStatSoundEventListener(),
        [typeof(UIGameShop)] = static () => new UIGameShopSoundEventListener(),
        [typeof(UIKelvaraCodex)] = static () => new UIPageSoundEventListener(),
        [typeof(UIGodAndFateInfoPanel)] = static () => new UIPageSoundEventListener(),
        [typeof(UIOptionMenu)] = static () => new UIOptionMenuSoundEventListener(),
        [typeof(UIMenuOptions)] = static () => new UIMenuOptionSoundEventListener(),
        [typeof(UIMenuSettings)] = static () => new UIOptionSettingsSoundEventListener(),
        [typeof(UIMenuAudio)] = static () => new UIOptionAudioSoundEventListener(),
        [typeof(UIMenuRedeem)] = static () => new UIMenuRedeemSoundEventListener(),
        [typeof(UIRanking)] = static () => new UIRankingSoundEventListener(),
        [typeof(UIPlayerNameInput)] = static () => new UIPageSoundEventListener(),
        [typeof(UINationFlagSelector)] = static () => new UIPageSoundEventListener(),
        [typeof(UIPauseMenu)] = static () => new UIPauseMenuSoundEventListener(),
        [typeof(UIStatPanel)] = static () => new UIStatPanelSoundEventListener(),
        [typeof(UISlotButton)] = static () => new UISlotButtonSoundEventListener(),
        [typeof(UISlotButtonGodsTrail)] = static () => new UISlotButtonSoundEventListener(),
        [typeof(UIChamberSelection)] = static () => new UIChamberSelectionSoundEventListener(),
        [typeof(UIShop)] = static () => new UIShopSoundEventListener(),
        [typeof(UIItemFound)] = static () => new UIItemFoundSoundEventListener(),
        [typeof(UILevelUpFate)] = static () => new UILevelUpFateSoundEventListener(),
        [typeof(UIProphet)] = static () => new UIProphetSoundEventListener(),
        [typeof(UISlotProphet)] = static () => new UISlotProphetSoundEventListener(),
        [typeof(UIGameProgress)] = static () => new UIGameProgressSoundEventListener(),
        [typeof(UIGameResult)] = static () => new UIGameResultSoundEventListener(),
        [typeof(UIConfirmationPopup)] = static () => new UIConfirmationPopupSoundEventListener(),
        [typeof(UIBlacksmith)] = static () => new UIBlackSmithSoundEventListener(),
    };

    public static void AddTo(UIBehaviourCanvasGroup screen)
    {
        if (listeners.TryGetValue(screen.GetType(), out var listener)) screen.Object.Add(listener());
    }
}
