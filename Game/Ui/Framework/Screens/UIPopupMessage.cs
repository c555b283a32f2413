using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Shows short messages that rise and fade out: gold for information, red for errors.</summary>
public sealed class UIPopupMessage : Element
{
    public enum MessageType { Info = 0, Error = 1 }

    public const float NoticeSeconds = 10;
    const float _moveDistance = 90, _duration = 1.5f;
    const float NoticeFadeSeconds = 0.5f, NoticeWidth = 900, NoticeHeight = 200;    // NoticeHeight puts a notice above the short messages
    readonly PoolingObject _poolingObject = new();

    public UIPopupMessage() => this.Size(1, 1).Pin(Centre, 0, 180);

    /// <summary>Shows a short message. The caller translates it.</summary>
    public void Pop(string message, MessageType type)
    {
        var item = _poolingObject.GetPoolingObject(() => new UIPopupMessageItem(), "Pool_PopupMessageItem");
        item.SetMessage(message, type);
        Add(item);
        item.Pin(Centre);
        item.Alpha = 1;
        item.Visible = true;
        item.MoveY(_moveDistance, _duration).Ease(Ease.OutSine).Unscaled();
        item.FadeTo(0, _duration).Ease(Ease.InCubic).Unscaled().Then(() => item.Visible = false);
    }

    /// <summary>Shows a longer warning, which stays long enough to be read.</summary>
    public void PopNotice(string message)
    {
        var notice = new Picture(Art.Card) { Layout = new LineLayout(Axis.Horizontal, spacing: 24) { Padding = new(40, 28, 40, 28) } };
        notice.Add(Icon("g_broken", 56, Style.Bad), Value(Style.Strong, message).Wrapped(NoticeWidth));
        Add(notice.Pin(Centre, 0, NoticeHeight));
        After(NoticeSeconds - NoticeFadeSeconds, () => notice.FadeTo(0, NoticeFadeSeconds).Unscaled().Then(notice.Object.Destroy), unscaled: true);
    }
}

/// <summary>One message on its ribbon.</summary>
public sealed class UIPopupMessageItem : Picture
{
    static readonly Color COLOR_GOLD = new(0.53f, 0.43f, 0.28f), COLOR_RED = new(0.58f, 0.13f, 0.13f);
    readonly Text text = Value(Style.Strong);

    public UIPopupMessageItem()
    {
        Sprite = Art.Row;
        Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(125, 10, 125, 10) };
        Add(text);
    }

    public void SetMessage(string message, UIPopupMessage.MessageType type)
    {
        text.Value = message;
        if (type is not (UIPopupMessage.MessageType.Info or UIPopupMessage.MessageType.Error)) return;
        text.Color = Color.White;
        Color = type == UIPopupMessage.MessageType.Error ? COLOR_RED : COLOR_GOLD;
    }
}
