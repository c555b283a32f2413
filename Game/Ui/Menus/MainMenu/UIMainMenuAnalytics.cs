using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>Reports clicks on the main menu's codex and social buttons.</summary>
public sealed class UIMainMenuAnalytics(UIMainMenu menu) : BaseAnalyticsEventListener
{
    protected override void RegisterEvent()
    {
        menu.OnClickCodex += ReportCodex;
        menu.OnClickSocialFeedback += ReportFeedback;
        menu.OnClickSocialX += ReportX;
        menu.OnClickSocialFacebook += ReportFacebook;
        menu.OnClickSocialInstagram += ReportInstagram;
        menu.OnClickSocialDiscord += ReportDiscord;
        menu.OnClickSocialYoutube += ReportYoutube;
    }

    protected override void UnregisterEvent()
    {
        menu.OnClickCodex -= ReportCodex;
        menu.OnClickSocialFeedback -= ReportFeedback;
        menu.OnClickSocialX -= ReportX;
        menu.OnClickSocialFacebook -= ReportFacebook;
        menu.OnClickSocialInstagram -= ReportInstagram;
        menu.OnClickSocialDiscord -= ReportDiscord;
        menu.OnClickSocialYoutube -= ReportYoutube;
    }

    static void ReportCodex() => Report("codex");
    static void ReportFeedback() => Report("social_feedback");
    static void ReportX() => Report("social_x");
    static void ReportFacebook() => Report("social_facebook");
    static void ReportInstagram() => Report("social_instagram");
    static void ReportDiscord() => Report("social_discord");
    static void ReportYoutube() => Report("social_youtube");

    static void Report(string button) => Analytics?.AnalyticEvent("ui_main", "click", button);
}
