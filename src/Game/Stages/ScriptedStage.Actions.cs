using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

// Carries out the events of a song by their type. Values that can't be read are replaced by defaults.
public sealed partial class ScriptedStage
{
    float Beat => Controller.musicController.timePerBeat;

    void IStageView.PerformAction(NoteEventItem item)
    {
        var isBrief = item.triggerType
            is EventActionType.Screen_Shake or EventActionType.Add_Camera_Zoom or EventActionType.Play_Animation;
        if (IsCatchingUp && isBrief) return;
        var (first, second, third) = (item.mappingEventData1, item.mappingEventData2, item.mappingEventData3);
        switch (item.triggerType)
        {
            case EventActionType.Add_Camera_Zoom:
                Camera.AddCameraZoom(Number(first, 0.015f), Beat, Number(third, 0));
                break;
            case EventActionType.Set_Cam_Zoom:
                Camera.SetCameraZoom(Number(first, 1), Number(second, Beat));
                break;
            case EventActionType.Add_Map_Zoom:
                var zoomOut = Number(second, 0.03f);
                Camera.SetMapZoom(Number(first, 0.015f) - zoomOut / (zoomOut + 1), Beat);
                break;
            case EventActionType.Screen_Shake:
                var script = Controller.Setup.Stage.script;
                Camera.ScreenShake(first, second, script.isShakePostion, script.isShakeRotation, script.isShakeScale);
                break;
            case EventActionType.Play_Animation:
                var role = Character.GetCharacterType(second);
                if (!Enum.IsDefined(role)) role = CharacterType.Opponent;
                if (Stage.ByRole(role).OrNull() is { } singer) singer.PlayAnimationByName(first);
                else Log.Warning("Can not find character to play animation");
                break;
            case EventActionType.Change_Character:
                Stage.ChangeCharacter(Character.GetCharacterType(first), second);
                break;
            case EventActionType.Lyric:
                ShowLyric(first, Translate(item), third);
                break;
        }
    }

    static string Translate(NoteEventItem item)
    {
        var texts = item.mappingEventData2List;
        return GameConfig.SETTING_LANGUAGE_ENABLE > 0 && SettingController.CurrentLanguage < texts.Count
            ? texts[SettingController.CurrentLanguage] : TextTranslator.Translate(item.mappingEventData2);
    }

    void ShowLyric(string target, string text, string color)
    {
        var named = target.Length > 0 ? Find(target)?.Get<TextAnimation>() : null;
        var found = named ?? Stage.Node.Find<TextAnimation>(withHidden: true);
        if (found is null)
        {
            Log.Warning("Can not find TextAnimation component InGameShowText");
            return;
        }
        if (color.Length > 0) text = $"<color=#{color.Replace("\"", "").TrimStart('#')}>{text}</color>";
        ShowText(found, text);
    }

    /// <summary>Shows a text. While the script catches up after a start in mid-song, only lasting texts are shown.</summary>
    public void ShowText(TextAnimation words, string text)
    {
        if (!IsCatchingUp || !words.autoHideWhenFinish) words.Play(text);
    }

    static float Number(string text, float usual) => TextFormat.ReadNumber(text) ?? usual;
}
