using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public class LineBreakTests
{
    [Theory]
    [InlineData("Fire and ice", "Fire |and |ice")]
    [InlineData("half-burnt", "half-|burnt")]
    [InlineData("-5 armour", "-5 |armour")]
    [InlineData("10\u00A0%", "10\u00A0%")]
    [InlineData("雷神「力」。", "雷|神|「力」。")]
    [InlineData("공격 속도", "공격 |속도")]
    [InlineData("ไฟ\u200Bน้ำแข็ง", "ไฟ\u200B|น้ำแข็ง")]
    [InlineData("加\uFFFC\u0001护甲", "加|\uFFFC\u0001护|甲")]
    public void Lines_end_only_where_a_reader_expects_it(string text, string broken)
    {
        string result = "";
        for (int i = 0; i < text.Length; i++) result += (i > 0 && LineBreak.IsAllowed(text, i) ? "|" : "") + text[i];
        Assert.Equal(broken, result);
    }
}
