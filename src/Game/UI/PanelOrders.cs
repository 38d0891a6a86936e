namespace Hitline.Game.UI;

/// <summary>
/// Drawing orders of all canvases, from bottom to top. Screens themselves have 0. Of two canvases with the same order, the one
/// that was built later is on top.
/// </summary>
public static class PanelOrders
{
    public const int SubScreens = 1, BoostOffer = 1;

    // Over a running song
    public const int Riddle = 5;
    public const int Hud = 10;
    public const int Dialogue = 12, RunTools = 12;
    public const int Lesson = 15;
    public const int SkipLesson = 16;
    public const int RunPanels = 20;
    public const int LessonEnd = 30;

    // Over a menu. A panel lies above those from which it is opened
    public const int Intro = 30, EventReceived = 30;
    public const int Settings = 40, Awards = 40, Guns = 40, Weapons = 40, Update = 40, Contact = 40;
    public const int Wardrobe = 41, LuckyDip = 41;
    public const int DailyGift = 42, SongOptions = 42, SongLeaderboard = 42;
    public const int Ranks = 43, Support = 43;
    public const int PlayerName = 44, PlayerPicture = 44, SupportForm = 44;
    public const int Delay = 45, BannerPage = 45, SomethingWentWrong = 45;

    // Over everything else
    public const int Popup = 50;
    public const int Received = 60;
    public const int Tooltip = 70, AwardNotices = 70;
    public const int Banner = 80;
    public const int Fade = 90;
    public const int LoadingIcon = 95;
    public const int Loading = 100;
    public const int Ad = 150;
    public const int Toasts = 200;
}
