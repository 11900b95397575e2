#include <numeric>

#include "tests/components/html/reader/HtmlReaderTest.h"

namespace folioport::html {
namespace {

constexpr int textWidth = 9355;

std::string cellsOf(const RtfTable& table) {
    std::string text;
    for (const RtfTableRow& row : table.Rows) {
        for (const RtfTableCell& cell : row.Cells) {
            const auto* inner = std::get_if<RtfTable>(&cell.Items.at(0));
            text += inner ? '(' + cellsOf(*inner) + ')' : cell.Property->VMerged.isOn() ? "^" : plainText(cell.Items);
            text += std::string(cell.Property->GridSpan.value_or(1) - 1, '<') + ' ';
        }
        text.back() = row.Property->Header.isOn() ? '=' : '|';
    }
    return text;
}

TEST_F(HtmlReaderTest, KeepsTheCellsAndSpansOfATable) {
    load(
        "<table><caption>c</caption><tfoot><tr><td>foot<td colspan=99999>all</tfoot><thead><tr><th rowspan=5>h</thead>"
        "<tr><td rowspan=2>a<td colspan=2>b<tr><td>c<td><table><tr><td>x<td>y</table><tr hidden><td>no<tr><td>short"
        "</table><table><td>next</table>");
    EXPECT_EQ(marked(0), "c");
    EXPECT_EQ(cellsOf(table(1)), "h=a b<|^ c (x y|)|short|foot all<|");
    EXPECT_EQ(cellsOf(table(3)), "next|");
}

TEST_F(HtmlReaderTest, SharesTheWidthAmongColumns) {
    load(
        "<table><td>a<td>some more words than in the other cell</table>"
        "<table style='width:200pt'><col width='25%'><td>a<td>b</table>"
        "<table cellpadding=4><td width=100>a<td style='width:90pt;box-sizing:border-box'>b</table>");
    EXPECT_LT(table(0).Grid.at(0) + table(0).Grid.at(1), textWidth * 2 / 3);
    EXPECT_GT(table(0).Grid[1], 5 * table(0).Grid[0]);
    EXPECT_EQ(table(2).Grid, (std::vector{1000, 3000}));
    EXPECT_EQ(table(4).Grid, (std::vector{1620, 1800}));

    // Words that no table can hold leave the short ones whole.
    const std::string endless(100, 'a');
    load("<table><td>abcdeabcde<td>" + endless + "<td>abcdeabcde<td>" + endless + "</table>");
    const auto& widths = table(0).Grid;
    EXPECT_GE(std::min(widths.at(0), widths.at(2)), 1149);  // the letters take 1119, the padding 30
    EXPECT_NEAR(widths.at(1), widths.at(3), 1);
    load("<table><td><code style='font-size:12pt'>10</code><td>" + endless + "</table>");
    EXPECT_GT(table(0).Grid.at(0), 289);  // the two letters take 288.05
}

TEST_F(HtmlReaderTest, KeepsWordsWholeWhileThereIsRoom) {
    std::string words;
    for (int word = 0; word < 60; ++word) words += "words ";
    // Other fonts than Arial have to be read, and get more room where the table's width is open.
    const std::pair<std::string, double> fonts[] = {{"Arial", 1}, {"Liberation Sans", 1.15}};
    constexpr int letters = 1633, sides = 60;  // of "MWWMWWMWW"; the padding or border, and what parts the cells
    for (const auto& [font, reserve] : fonts) {
        load("<table cellpadding=4 border=1 style='width:100%;font:10pt " + font +
             "'><td>MWWMWWMWW<td nowrap>M 1 M<td>" + words + "</table>");
        EXPECT_NEAR(table(0).Grid.at(0), letters + 120 + sides, 3) << font;
        EXPECT_NEAR(table(0).Grid.at(1), 555 + 120 + sides, 3) << font;
        EXPECT_EQ(std::accumulate(table(0).Grid.begin(), table(0).Grid.end(), 0), textWidth);
        load("<table style='font:10pt " + font + "'><td>MWWMWWMWW</table>");
        EXPECT_NEAR(table(0).Grid.at(0), (letters + sides) * reserve, 3) << font;
        load("<table style='font:54pt " + font + "'><td><ul><li>MWWMWWMWW</ul></table>");
        const auto& item = std::get<RtfParagraph>(table(0).Rows.at(0).Cells.at(0).Items.at(0));
        EXPECT_NEAR(item.Property->LeftIndent.value_or(0), textWidth - 30 - 5.4 * letters, 6) << font;
    }
    // Of what stands side by side in a cell, each word has its room.
    const std::string others = "<td>" + words + "</table>", item = "<div>MWWMWWMWW<br>a</div>";
    for (const std::string row : {"flex", "flex;flex-wrap:wrap", "grid;grid-template-columns:auto auto"}) {
        load("<table style='font:10pt Arial'><td><div style='gap:9pt;display:" + row + "'>" + item + item + "</div>" +
             others);
        EXPECT_GE(table(0).Grid.at(0), row.ends_with("wrap") ? letters : 2 * letters + 180 + sides) << row;
    }
    // A table in a cell is as wide as its columns, of which each row has only one long word.
    const std::string arial = "<table style='font:10pt Arial'>";
    load(arial + "<td>" + arial +
         "<td rowspan=2>MWWMWWMWW<td>a<td>a<tr><td colspan=2>MWWMWWMWW<tr><td>a<td>a<td>a<td>MWWMWWMWW</table>" +
         others);
    EXPECT_NEAR(table(0).Grid.at(0), 3 * (letters + sides) + sides, 30);
    // Only the fonts of the table itself count.
    load(
        "<div style='display:flex;flex-wrap:wrap;font-family:Georgia'><h2 style=width:99%>a</h2><h2>b</h2><h2>c</h2>"
        "</div><table style='font:10pt Arial'><td>MWWMWWMWW</table>");
    EXPECT_NEAR(table(3).Grid.at(0), letters + sides, 3);
}

TEST_F(HtmlReaderTest, ChoosesThePaper) {
    std::string wide = "<table><tr>";
    for (int column = 0; column < 12; ++column) wide += "<td>1.200,00";
    std::string longText;
    for (int paragraph = 0; paragraph < 50; ++paragraph) longText += "<p>text";
    const std::string word =
        "<style>@page a{size:20cm 10cm;margin:1cm} @page b{size:a5;margin:1cm} .a{page:a}"
        ".b{page:b}</style>";
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"a", {"210x297 30"}},
        {"<table><td>" + std::string(1000, 'a') + "<td>b", {"210x297 30"}},
        {wide, {"297x210 15"}},
        {longText + "<ul><li>" + wide + "</table></ul>", {"210x297 30"}},
        {longText + "<table width=100%><td>" + wide + "</table></table>", {"210x297 30"}},
        {longText + "<div style='border:1px solid'>" + wide + "</table></div>", {"210x297 30"}},
        {"<style>@page{size:a4}</style>" + wide, {"210x297 30"}},
        {"<style>@page{size:letter landscape;margin:2cm} @media print{@page{size:a3}}</style>a", {"279x216 20"}},
        {"<style>@page{margin:0;mso-page-orientation:landscape} @page :first{margin:9cm}</style>a", {"297x210 30"}},
        {"<style>@page{size:1cm 9999cm;margin:90%}</style>a", {"35x559 12"}},
        {word + "<div class=a>a</div><div class=b>b<p class=b>c</div>", {"200x100 10", "148x210 10"}},
    };
    for (const auto& [page, expected] : cases) {
        load(page);
        EXPECT_EQ(papers, expected) << page;
    }
}

TEST_F(HtmlReaderTest, TurnsThePaperForAWideTableInALongText) {
    std::string wide = "<div><table><caption>c</caption><tr>";
    for (int column = 0; column < 12; ++column) wide += "<td>1.200,00";
    wide += "</table></div>";
    std::string longText;
    for (int paragraph = 0; paragraph < 100; ++paragraph) longText += "<p>text";
    load(longText + "<h2 id=a>a</h2>" + wide + "<p>b<h2>c</h2>" + wide + "<p id=d>d" + longText);
    EXPECT_EQ(papers, (std::vector<std::string>{"210x297 30", "297x210 15", "210x297 30"}));
    EXPECT_EQ(sectionEnds.at(0), 100);
    EXPECT_EQ(marked(100), "[a]a");
    EXPECT_EQ(marked(sectionEnds.at(1)), "[d]d");
    EXPECT_TRUE(format(101).KeepNext.isOn());
    EXPECT_EQ(table(102).Rows.at(0).Cells.size(), 12);
    EXPECT_GT(*table(102).Property->Width, textWidth);
    load(longText + "<p style='page-break-before:always'>e" + wide + longText);
    EXPECT_EQ(sectionEnds.at(0), 100);
    for (const std::string& page : {wide + longText, longText + wide}) {
        load(page);
        EXPECT_EQ(papers.size(), 2) << page;
    }
}

TEST_F(HtmlReaderTest, KeepsTheRowsOfALongWideTableOnTurnedPaper) {
    constexpr std::size_t rowCount = 1'200;
    std::string wide = "<table>";
    for (std::size_t row = 0; row < rowCount; ++row) {
        wide += "<tr>";
        for (int column = 0; column < 12; ++column) wide += "<td>1.200,00";
    }
    const std::string longText = "<p>" + std::string(wide.size(), 'a');
    load(longText + wide + "</table>" + longText);
    EXPECT_EQ(papers, (std::vector<std::string>{"210x297 30", "297x210 15", "210x297 30"}));
    std::size_t turnedRows = 0;
    for (std::size_t item = sectionEnds.at(0); item < sectionEnds.at(1); ++item)
        if (const auto* part = std::get_if<RtfTable>(&body.at(item))) turnedRows += part->Rows.size();
    EXPECT_EQ(turnedRows, rowCount);
}

TEST_F(HtmlReaderTest, TakesManyRowsOutOfATableThatOnlyPlacesThem) {
    const auto report = [](int rowCount, const std::string& frame) {
        std::string rows;
        while (rowCount-- > 0) rows += "<tr><td>a<td>b";
        return "<table " + frame + "><tr><td>&nbsp;<td><table>" + rows + "</table></table>";
    };
    const auto hasOwnColumns = [this](const std::string& page) {
        load(page);
        const auto isTable = [](const TextItem& item) { return std::holds_alternative<RtfTable>(item); };
        const auto& first = std::get<RtfTable>(*std::ranges::find_if(body, isTable));
        return plainText(first.Rows.at(0).Cells.at(0).Items) == "a";
    };
    EXPECT_TRUE(hasOwnColumns(report(6'000, "")));
    EXPECT_FALSE(hasOwnColumns(report(6'000, "border=1")));
    EXPECT_FALSE(hasOwnColumns(report(100, "")));
}

TEST_F(HtmlReaderTest, ShowsFloatingTablesSideBySide) {
    load(
        "<table align=left width=100><td>a</table>\n<table align=Right><td>b</table><table align=right><td>c</table>d");
    EXPECT_EQ(cellsOf(table(0)), "(a|) (b|) (c|)|");
    EXPECT_EQ(marked(1), "d");
    load("<table align=left><td>a</table>b<table align=left><td>c</table>");
    EXPECT_EQ(cellsOf(table(0)), "a|");
}

TEST_F(HtmlReaderTest, ShowsTheItemsOfFlexAndGridSideBySide) {
    const std::string items = "<div>a</div><div>b</div><div>c</div>", column(100, 'd');
    const std::pair<std::string, std::string> cases[] = {
        {"<div style='display:flex;justify-content:space-between'>" + items, "a b c|"},
        {"<style>div div{flex:0 0 50%}</style><div style='display:flex;flex-wrap:wrap'>" + items, "a b|c|"},
        {"<div style='display:grid;grid-template-columns:[x] minmax(10%,max-content) auto'>" + items, "a b|c|"},
        {"<div style='display:grid;grid-template-columns:repeat(auto-fill,minmax(150pt,1fr))'>" + items, "a b c|"},
        {"<style>div div:first-child{grid-column:1/-1}</style><div style='display:grid;grid-template-columns:repeat(2,"
         "1fr)'>" +
             items,
         "a<|b c|"},
        {"<div style=display:flex><p>" + column + "</p><p>" + column + "</p></div>", column + ' ' + column + '|'},
    };
    for (const auto& [page, cells] : cases) {
        load(page);
        EXPECT_EQ(std::holds_alternative<RtfTable>(body.at(0)) ? cellsOf(table(0)) : "", cells) << page;
    }

    load("<div style=display:flex><div style=flex:1>a</div><div style='width:100pt;background:navy'>b</div></div>");
    EXPECT_EQ(table(0).Grid, (std::vector{textWidth - 2000, 2000}));
    EXPECT_EQ(color(table(0).Rows.at(0).Cells.at(1).Property->Shading.BackColor), "000080");
    load("<div style=display:flex><div>a" + std::string(5000, ' ') + std::string(5000, 'x') +
         "</div><div>b</div></div>");
    EXPECT_EQ(marked(1), "b");
}

TEST_F(HtmlReaderTest, SetsFloatsBesideTheText) {
    load(
        "<style>table,div{float:right}</style><table width=100 style='margin-left:9pt'><td>a</table><p>b"
        "<p style='margin-left:30pt'><div style='float:left;width:90pt'>c</div><p>d<div style=width:99%>e</div>");
    EXPECT_EQ(cellsOf(table(0)), "a|");
    EXPECT_EQ(table(0).Property->HorizontalAlign, RtfFrame::Right);
    EXPECT_EQ(table(0).Property->WrapLeft, 180);
    EXPECT_EQ(marked(1), "b");
    EXPECT_EQ(cellsOf(table(2)), "c|");
    EXPECT_EQ(table(2).Grid, std::vector{1800});
    EXPECT_EQ(marked(3) + marked(4), "de");
    EXPECT_EQ(load("<style>div{float:left}</style><h1>a</h1><div>b</div> <div>c</div>"), "a\nb\nc");

    // A block with nothing but floats is a row, or a menu.
    load(
        "<style>b{float:left;width:40%} i{float:right}</style><div><i>2</i><b>1<br>1</b></div>"
        "<style>li{float:left;list-style:none}</style><ul><li>a <li>b</ul>");
    EXPECT_EQ(cellsOf(table(0)), "1\n1 2|");
    EXPECT_EQ(marked(1), "a b");

    // So is one with nothing but boxes that have lines of their own.
    load(
        "<style>b{display:inline-block}</style><div><b>1<br>2</b> <b>3<br>4</b></div><b>5<br>6</b><b>7</b>"
        "<p>a <b>8<br>9</b> b");
    EXPECT_EQ(cellsOf(table(0)), "1\n2 3\n4|");
    EXPECT_EQ(marked(1) + '|' + marked(2) + '|' + marked(3), "56|7|a 89 b");

    // What the columns of a page leave free lies between them.
    load("<style>b{float:left;width:60%} i{float:right;width:30%}</style><div><i>2</i><b>1</b></div>");
    const RtfTableRow& row = table(0).Rows.at(0);
    EXPECT_NEAR(table(0).Grid.at(1), 0.3 * textWidth, 1);
    EXPECT_NEAR(row.Cells.at(0).Property->MarginRight.value_or(0), 0.1 * textWidth, 1);
    EXPECT_FALSE(std::get<RtfParagraph>(row.Cells.at(1).Items.at(0)).Property->Alignment.has_value());
}

/// With "<", ">" or "=" for a break that ends the room beside what floats at the left, the right or both sides.
std::string withClearingBreaks(const TextItemContainer& story) {
    std::string text;
    for (const TextItem& item : story) {
        if (const auto* table = std::get_if<RtfTable>(&item)) {
            text += cellsOf(*table);
            continue;
        }
        for (const ParagraphItem& part : std::get<RtfParagraph>(item).Items) {
            if (const auto* run = std::get_if<RtfChar>(&part)) text += run->Text;
            if (const auto* special = std::get_if<RtfCharSpecial>(&part)) text += " <>="[special->Clear.value_or(0)];
        }
    }
    return text;
}

TEST_F(HtmlReaderTest, BeginsBelowFloatsWhereThePageSaysSo) {
    const std::string floats = "<div class=l>l</div><div class=r>r</div>";
    const std::pair<std::string, std::string> cases[] = {
        {floats + "<p>a<p style=clear:left>b<p style=clear:both>c", "l|r|a<b>c"},
        {floats + "a<br clear=all>b<br clear=all>c", "l|r|a=b c"},
        {floats + "<ol><li>a<li><p style=clear:both>b</ol>", "l|r|a=b"},
        {floats + "a<p style='clear:both;height:0;overflow:hidden'>x</p>b", "l|r|a=b"},
        {floats + "a<p style=page-break-before:always>b<p style=clear:both>c", "l|r|abc"},
        {"<style>p::after{content:'';display:table;clear:both}</style><p>" + floats + "a</p>b", "l|r|a=b"},
        {"<style>p::after{content:'';clear:both}</style><p>" + floats + "a</p>b", "l|r|ab"},
        {"<div style=display:flow-root>" + floats + "a</div>b", "l|r|a=b"},
        {"<div style=display:flow-root>" + floats + "a</div><p style=page-break-before:always>b", "l|r|ab"},
        {"<div style=display:flow-root>" + floats + "a</div>", "l|r|a"},
        {"<div style=display:flow-root;background:red>" + floats + "a</div>", "l|r|a="},
        {"<div class=l>l</div><section style=overflow:hidden><div class=r>r</div>a<p style=clear:left>b</section>c",
         "l|r|ab>c"},
    };
    for (const auto& [page, expected] : cases) {
        load("<style>.l,.r{float:left;width:90pt} .r{float:right}</style>" + page);
        EXPECT_EQ(withClearingBreaks(body), expected) << page;
    }
    load("<h2 style=overflow:hidden><div style=float:left;width:90pt>l</div>a</h2>b");
    EXPECT_TRUE(format(1).KeepNext.isOn() && format(2).KeepNext.isOn());
    load("<div style=float:left;width:90pt>l</div><a href=#b>a</a><div id=b><p style=clear:both>b");
    EXPECT_EQ(marked(body.size() - 1), "[b]b");
}

TEST_F(HtmlReaderTest, KeepsWhiteCardsOnAColouredPage) {
    load("<body bgcolor=silver>a<p style=background:white>b<table bgcolor=white><td>c<td bgcolor=silver>d</table>");
    EXPECT_FALSE(format(0).Shading.isSet());
    EXPECT_EQ(color(format(1).Shading.BackColor), "ffffff");
    EXPECT_EQ(color(table(2).Rows.at(0).Cells.at(0).Property->Shading.BackColor), "ffffff");
}

TEST_F(HtmlReaderTest, MakesAnEmptyRowAsLowAsItSays) {
    load("<table><tr><td height=2> <td><tr><td height=2>a<td><tr><td><td></table>");
    EXPECT_EQ(table(0).Rows.at(0).Property->Height, -30);
    EXPECT_EQ(table(0).Rows.at(1).Property->Height, 30);
    EXPECT_FALSE(table(0).Rows.at(2).Property->Height.has_value());
}

TEST_F(HtmlReaderTest, GivesCellsTheLookOfTheirRows) {
    load("<table align=center width=200><tr bgcolor=red valign=bottom style='border-bottom:1pt solid'><td>a</table>");
    const RtfCellProperty& cell = *table(0).Rows.at(0).Cells.at(0).Property;
    EXPECT_EQ(color(cell.Shading.BackColor), "ff0000");
    EXPECT_EQ(cell.VerticalAlign, RtfCellProperty::Bottom);
    EXPECT_EQ(cell.BorderBottom.Width, 20);
    EXPECT_EQ(table(0).Property->RowAlignment, RtfTableProperty::Centre);
}

TEST_F(HtmlReaderTest, PlacesATableAtTheStartOrTheEndOfItsLines) {
    const std::pair<const char*, Number> cases[] = {
        {"<table align=left>", {}},
        {"<table align=right>", RtfTableProperty::Right},
        {"<table dir=rtl align=left>", RtfTableProperty::Right},
        {"<table dir=rtl style='margin:0 0 0 auto'>", {}},
    };
    for (const auto& [tag, alignment] : cases) {
        load(tag + std::string("<td>a</table>"));
        EXPECT_EQ(table(0).Property->RowAlignment, alignment) << tag;
    }
}

TEST_F(HtmlReaderTest, FlattensWhatIsNestedTooDeep) {
    for (const char* level : {"<table><td>x", "<ol><li>x", "<blockquote>x"}) {
        std::string page;
        for (int depth = 0; depth < 500; ++depth) page += level;
        EXPECT_EQ(std::ranges::count(load(page), 'x'), 500) << level;
    }
}

TEST_F(HtmlReaderTest, KeepsTheTextOfContainersThatAreTooManyToArrange) {
    std::string page = "<style>div{display:flex;flex-wrap:wrap}</style>";
    for (int times = 0; times < 20; ++times) {
        for (int depth = 0; depth < 300; ++depth) page += "<div>";
        for (int depth = 0; depth < 300; ++depth) page += "x</div>";
    }
    EXPECT_EQ(std::ranges::count(load(page), 'x'), 20 * 300);
}

}  // namespace
}  // namespace folioport::html
