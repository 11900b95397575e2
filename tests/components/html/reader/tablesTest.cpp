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
    EXPECT_GE(std::min(widths.at(0), widths.at(2)), 1200);
    EXPECT_NEAR(widths.at(1), widths.at(3), 1);
    load("<table><td><code style='font-size:12pt'>10</code><td>" + endless + "</table>");
    EXPECT_GT(table(0).Grid.at(0), 289);  // the two letters take 288.05
}

TEST_F(HtmlReaderTest, ShowsFloatingTablesSideBySide) {
    load(
        "<table align=left width=100><td>a</table>\n<table align=Right><td>b</table><table align=right><td>c</table>d");
    EXPECT_EQ(cellsOf(table(0)), "(a|) (b|) (c|)|");
    EXPECT_EQ(marked(1), "d");
    load("<table align=left><td>a</table>b<table align=left><td>c</table>");
    EXPECT_EQ(cellsOf(table(0)), "a|");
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

}  // namespace
}  // namespace folioport::html
