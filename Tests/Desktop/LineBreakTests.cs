using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public class LineBreakTests
{
    [Theory]
    [InlineData("Fire and ice", "Fire |and |ice")]
    [InlineData("half-burnt", "half-|burnt")]
    [InlineData("-5 armour", "-5 |armour")]
    [InlineData("10\u00A0%", "10\u00A0%")]
    [InlineData("가장 큰 방패, 3개", "가장 |큰 |방패, |3개")]
    [InlineData("Recharge\u00A0: 10\u00A0s", "Recharge\u00A0: |10\u00A0s")]
    [InlineData("공격 속도", "공격 |속도")]
    [InlineData("ไฟ\u200Bน้ำแข็ง", "ไฟ\u200B|น้ำแข็ง")]
    [InlineData("敵に\u200Bダメージ、\u200B10秒ごと", "敵に\u200B|ダメージ、\u200B|10秒ごと")]
    public void Lines_end_only_where_a_reader_expects_it(string text, string broken)
    {
        string result = "";
        for (int i = 0; i < text.Length; i++) result += (i > 0 && LineBreak.IsAllowed(text, i) ? "|" : "") + text[i];
        Assert.Equal(broken, result);
    }

    [Theory]
    [InlineData("Gain <sprite name=test>Armour", "Gain |*~Armour")]
    [InlineData("l’<sprite name=test>armure", "l’*~armure")]
    [InlineData("每秒\u200B<sprite name=test>护甲+5、\u200B<sprite name=test>吸血", "每秒\u200B |*~护甲+5、\u200B|*~吸血")]
    [InlineData("5%<sprite name=test>防御力", "5%~*~防御力")]
    [InlineData("<color=#ffffff>เพิ่ม</color> <sprite name=test>เกราะ", "เพิ่ม |*~เกราะ")]
    [InlineData("12 <sprite name=test>", "12 |*")]
    public void An_icon_stands_apart_from_the_word_before_it_and_on_one_line_with_the_next(string text, string broken)
    {
        Sprite.Get("test").IsLoaded = true;
        var markup = new TextMarkup();
        markup.Parse(text, new TextStyle(20, Color.White), size: 20);
        string result = "";
        for (int i = 0; i < markup.Length; i++)
        {
            if (i > 0 && LineBreak.IsAllowed(markup.Characters, i)) result += "|";
            if (markup[i] == TextMarkup.IconMark) i++;    // the icon's number follows its mark
            result += markup[i] == '\u00A0' ? '~' : char.IsBetween(markup[i], '\uE000', '\uF8FF') ? '*' : markup[i];
        }
        Assert.Equal(broken, result);
    }
}
