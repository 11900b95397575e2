#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class TablesTest : public LayoutTest {
protected:
    static std::string cell(const std::string& content, const std::string& properties = "") {
        return "<w:tc><w:tcPr>" + properties + "</w:tcPr>" + (content.starts_with('<') ? content : paragraph(content)) +
               "</w:tc>";
    }
    static std::string row(const std::string& cells, const std::string& properties = "") {
        return "<w:tr><w:trPr>" + properties + "</w:trPr>" + cells + "</w:tr>";
    }
    /// With borders of half a point, and margins of 5.4 at the sides of its cells.
    static std::string table(const std::string& rows, const std::vector<int>& grid,
                             const std::string& properties = "") {
        std::string xml = "<w:tbl><w:tblPr>" + properties + "<w:tblBorders>";
        for (const std::string side : {"top", "left", "bottom", "right", "insideH", "insideV"}) {
            xml += "<w:" + side + " w:val='single' w:sz='4'/>";
        }
        xml +=
            "</w:tblBorders><w:tblCellMar><w:left w:w='108' w:type='dxa'/><w:right w:w='108' "
            "w:type='dxa'/></w:tblCellMar></w:tblPr><w:tblGrid>";
        for (const int width : grid) xml += "<w:gridCol w:w='" + std::to_string(width) + "'/>";
        return xml + "</w:tblGrid>" + rows + "</w:tbl>";
    }
    static std::string width(const char* element, int value, const char* type = "dxa") {
        return std::string("<w:") + element + " w:w='" + std::to_string(value) + "' w:type='" + type + "'/>";
    }

    const std::string mergedFrom = "<w:vMerge w:val='restart'/>", merged = "<w:vMerge/>";
};

TEST_F(TablesTest, StandsWhereItsModeAndAlignmentSay) {
    // Worked out; that the mode decides was seen in Word.
    struct Case {
        int mode;
        std::string properties;
        double x;
    };
    for (const Case& c : {Case{14, "", 72}, Case{15, "", 77.65}, Case{15, width("tblInd", 200), 87.65},
                          Case{15, width("tblInd", 200) + "<w:jc w:val='center'/>", 306 - 100 + 5.4},
                          Case{15, "<w:bidiVisual/>", 540 - 0.25 - 100 + 5.4}}) {
        mode = c.mode;
        layOut(table(row(cell("a") + cell("b")) + row(cell("c") + cell("d")), {2000, 2000}, c.properties) +
               paragraph("after"));
        EXPECT_NEAR(word("a").x, c.x, 0.1) << c.properties;
        EXPECT_NEAR(word("a").y, 82.97, 0.1);
        EXPECT_NEAR(word("c").y - word("a").y, 13.93, 0.1);
        EXPECT_NEAR(word("after").y - word("c").y, 13.93, 0.1);
    }
}

TEST_F(TablesTest, ColumnsGiveUpWidthInProportionToWhatTheyCanSpare) {
    const double preferred[] = {35, 210, 60, 72.5, 210}, minimum[] = {15, 62, 26, 52, 52};
    const double expected[] = {27.8, 157.0, 47.8, 65.2, 153.4};  // measured in Word
    std::string cells;
    for (int i = 0; i < 5; ++i) {  // the indent makes the minimum: margins, indent and one letter of 2.5 points
        const std::string indent = "<w:ind w:right='" + std::to_string(int((minimum[i] - 10.8 - 2.53) * 20)) + "'/>";
        cells += cell(paragraph("i", indent), width("tcW", int(preferred[i] * 20)));
    }
    layOut(table(row(cells), {100, 100, 100, 100, 100}, width("tblW", 9026)));
    ASSERT_EQ(pages[0].words.size(), 5u);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(pages[0].words[i + 1].x - pages[0].words[i].x, expected[i], 0.15) << i;
}

TEST_F(TablesTest, WidthsFollowTheLayoutOfTheTable) {
    // Worked out: a share of the grid, or the long word with its cell's margins.
    const std::string fixed = "<w:tblLayout w:type='fixed'/>", longWord(20, 'W');  // 195.7 points
    struct Case {
        std::string first, properties;
        std::vector<int> grid;
        double width;
    };
    for (const Case& c : {Case{longWord, fixed, {1000, 3000}, 50}, Case{longWord, "", {1000, 3000}, 206.5},
                          Case{"a", fixed + width("tblW", 8000), {1000, 3000}, 100},
                          Case{"a", width("tblW", 2500, "pct"), {1000, 3000}, 58.4}}) {
        layOut(table(row(cell(c.first) + cell("second")), c.grid, c.properties));
        EXPECT_NEAR(word("second").x - 77.65, c.width, 0.2) << c.properties;
    }
    layOut(table(row(cell(std::string(200, 'W')) + cell("i")), {1000, 1000}));
    EXPECT_LT(word("i").x, 612);
}

TEST_F(TablesTest, ACellsOwnBorderGoesFirstAndOfTwoTheWider) {
    // Worked out: the width of the border that wins.
    const auto line = [](const std::string& side, const std::string& look) {
        return "<w:tcBorders><w:" + side + " " + look + "/></w:tcBorders>";
    };
    const std::string none = "w:val='nil'", usual = "w:val='single' w:sz='4'", wide = "w:val='single' w:sz='24'";
    struct Case {
        std::string above, below;
        double width;
    };
    for (const Case& c : {Case{line("bottom", none), "", 0}, Case{line("bottom", none), line("top", usual), 0.5},
                          Case{line("bottom", wide), line("top", usual), 3}}) {
        layOut(table(row(cell("a", c.above)) + row(cell("b", c.below)), {2000}));
        EXPECT_NEAR(word("b").y - word("a").y, 13.43 + c.width, 0.05) << c.above << c.below;
    }
    const std::string noMargin = "<w:tcMar><w:left w:w='0' w:type='dxa'/></w:tcMar>";
    layOut(table(row(cell("a") + cell("b", noMargin + line("left", wide))), {2000, 2000}));
    EXPECT_NEAR(word("b").x, 72.25 + 100 + 1.5, 0.1);
}

TEST_F(TablesTest, WithRoomBetweenCellsEachHasBordersOfItsOwn) {
    // Worked out: gaps of 4, and borders of half a point above and below, around the whole table too.
    const std::string spacing = "<w:tblCellSpacing w:w='40' w:type='dxa'/>";
    const std::string wide = "<w:tcBorders><w:bottom w:val='single' w:sz='24'/></w:tcBorders>";
    layOut(table(row(cell("a") + cell("b")) + row(cell("c", wide) + cell("d")) + row(cell("e") + cell("f")),
                 {2000, 2000}, spacing) +
           paragraph("after"));
    EXPECT_NEAR(word("a").y, 82.47 + 0.5 + 4 + 0.5, 0.05);
    EXPECT_NEAR(word("c").y - word("a").y, 13.43 + 0.5 + 4 + 0.5, 0.05);
    EXPECT_NEAR(word("e").y - word("c").y, 13.43 + 3 + 4 + 0.5, 0.05);
    EXPECT_NEAR(word("after").y - word("e").y, 13.43 + 0.5 + 4 + 0.5, 0.05);
}

TEST_F(TablesTest, HeightsMergesAndAlignment) {
    layOut(table(row(cell(paragraph(lines(5)), mergedFrom) + cell("a"), "<w:trHeight w:val='600'/>") +
                     row(cell("", merged) + cell("b", "<w:vAlign w:val='bottom'/>")) +
                     row(cell(paragraph(lines(3, "cut"))) + cell("c"), "<w:trHeight w:val='400' w:hRule='exact'/>") +
                     row(cell("up", "<w:textDirection w:val='btLr'/>") + cell("d"), "<w:trHeight w:val='1000'/>"),
                 {2000, 2000}));
    EXPECT_NEAR(word("b").y, word("l5").y, 0.1);
    EXPECT_NEAR(word("d").y - word("c").y, 20, 0.1);
    for (const auto& element : pages[0].elements) {
        EXPECT_TRUE(element.text != "cut3" || element.state.clip);
        EXPECT_TRUE(element.text != "up" || element.state.transform.b == -1);
    }
}

TEST_F(TablesTest, ANestedTableFillsItsCell) {
    layOut(table(row(cell(table(row(cell("a")), {1000}) + paragraph(""))) + row(cell("b")), {2000}));
    EXPECT_NEAR(word("b").y - word("a").y, 14.43, 0.1);
}

TEST_F(TablesTest, RowsSplitOrMoveWhole) {
    const auto firstOnSecondPage = [&](const std::string& rows) {
        return layOut(paragraphs(44) + table(rows, {4000})).at(1).words.at(0).text;
    };
    const std::string tall = cell(paragraph(lines(8)));
    EXPECT_EQ(firstOnSecondPage(row(tall)), "l5");
    EXPECT_EQ(firstOnSecondPage(row(tall, "<w:cantSplit/>")), "l1");
    EXPECT_EQ(firstOnSecondPage(row(cell(paragraph("kept", "<w:keepNext/>"))) + row(tall, "<w:cantSplit/>")), "kept");
    EXPECT_EQ(firstOnSecondPage(row(cell("head"), "<w:tblHeader/>") + row(tall, "<w:cantSplit/>")), "head");
    EXPECT_EQ(countOf("head"), 1u);
    EXPECT_EQ(firstOnSecondPage(row(cell(paragraph(lines(5))))), "l4");
    mode = 14;
    EXPECT_EQ(firstOnSecondPage(row(cell(paragraph(lines(5))))), "l5");
}

TEST_F(TablesTest, ARowOfManyPagesShowsEachWordOnceUnderItsHeader) {
    const std::string nested = table(row(cell(paragraphs(70, "n"))) + row(cell("m")), {1500}) + paragraph("");
    layOut(
        table(row(cell("head") + cell("") + cell(""), "<w:tblHeader/>") +
                  row(cell(paragraphs(200)) + cell(nested) + cell(paragraphs(260, "v"), mergedFrom), "<w:cantSplit/>") +
                  row(cell("last") + cell("") + cell("", merged)),
              {2000, 2000, 2000}));
    EXPECT_EQ(countOf("head"), pages.size());
    for (const auto& [prefix, count] : {std::pair{"p", 200}, {"n", 70}, {"v", 260}}) {
        for (int i = 1; i <= count; ++i) EXPECT_EQ(countOf(prefix + std::to_string(i)), 1u) << prefix << i;
    }
    for (const Page& page : pages) {
        for (const Word& each : page.words) EXPECT_LT(each.y, 720) << each.text;
    }
    EXPECT_TRUE(countOf("m") == 1 && countOf("last") == 1);
}

TEST_F(TablesTest, ALongTableIsReadWhileItsPagesAreSet) {
    constexpr int rows = 3000;
    std::queue<DrawingXmlPiece> pieces;
    const auto put = [&](const std::string& text) { pieces.push({text + std::string(200, ' ')}); };
    const auto cell = [](const std::string& text, int rows = 1) {
        return "<fo:table-cell padding='0pt 4pt' number-rows-spanned='" + std::to_string(rows) + "'><fo:block>" + text +
               "</fo:block></fo:table-cell>";
    };
    put("<fo:root xmlns:fo='http://www.w3.org/1999/XSL/Format'><fo:page-sequence><fo:flow><fo:table><fo:table-header>" +
        cell("head") + cell("title") + cell("text") + "</fo:table-header><fo:table-footer>" + cell("foot") +
        "</fo:table-footer><fo:table-body>");
    for (int row = 0; row < rows; ++row) {
        const std::string number = std::to_string(row);
        // Merged cells cross pages, one begins beside another, and further down some rows have more cells than there
        // are columns.
        std::string cells = row % 180 == 0 ? cell("m" + number, 60) : row % 180 == 40 ? cell("m" + number, 140) : "";
        cells += cell("r" + number);
        if (row > 2000 && row % 45 == 0) cells += cell("more" + number) + cell("most" + number);
        put("<fo:table-row>" + cells + "</fo:table-row>");
    }
    put("</fo:table-body></fo:table><fo:block>below</fo:block></fo:flow></fo:page-sequence></fo:root>");
    layOutXml(std::move(pieces));

    EXPECT_GT(unread.front(), rows / 3u);
    EXPECT_EQ(countOf("head"), pages.size());
    std::map<std::string, int> counts;
    for (const Page& page : pages)
        for (const Word& each : page.words) ++counts[each.text];
    for (int row = 0; row < rows; ++row) {
        const std::string number = std::to_string(row);
        const int more = row > 2000 && row % 45 == 0;
        EXPECT_TRUE(counts["r" + number] == 1 && counts["m" + number] == (row % 180 == 0 || row % 180 == 40)) << number;
        EXPECT_TRUE(counts["more" + number] == more && counts["most" + number] == more) << number;
    }
    EXPECT_TRUE(pages.back().text().ends_with("foot below")) << pages.back().text();
}

TEST_F(TablesTest, DeepNestingEndsQuickly) {
    std::string content = paragraphs(120, "x");
    for (int depth = 0; depth < 60; ++depth) content = table(row(cell(content + paragraph(""))), {9000});
    std::size_t letters = 0;
    for (const Page& page : layOut(content)) letters += std::ranges::count(page.text(), 'x');
    EXPECT_EQ(letters, 120u);
}

}  // namespace
}  // namespace folioport::layout
