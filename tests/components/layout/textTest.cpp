#include "graphics/fonts/findFont.h"
#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class TextTest : public LayoutTest {
protected:
    /// The words of each line, as they are drawn.
    std::vector<std::string> shownLines() const {
        std::vector<std::string> all;
        const Word* last = nullptr;
        for (const Word& each : pages.at(0).words) {
            if (!last || std::abs(each.y - last->y) > 6) all.emplace_back();
            all.back() += (all.back().empty() ? "" : " ") + each.text;
            last = &each;
        }
        return all;
    }
    /// Leaves so many points for the text.
    static std::string narrow(double width) {
        return "<w:ind w:right='" + std::to_string(int((468 - width) * 20)) + "'/>";
    }
    static std::string font(const std::string& name) {
        return "<w:rFonts w:ascii='" + name + "' w:hAnsi='" + name + "'/>";
    }
    static std::string stop(const std::string& kind, int position, const std::string& leader = "none") {
        return "<w:tab w:val='" + kind + "' w:pos='" + std::to_string(position * 20) + "' w:leader='" + leader + "'/>";
    }

    const std::string tab = "<w:r><w:tab/></w:r>";
    const std::string courier = font("Courier New") + "<w:sz w:val='20'/>";  // 6 points for each letter
};

TEST_F(TextTest, LineRules) {
    // Worked out; that a multiple adds below the line was seen in Word.
    struct Case {
        std::string spacing, section;
        double first, second;
    };
    for (const Case& c : {Case{"w:line='276' w:lineRule='auto'", "", 82.47, 97.91},
                          Case{"w:line='400' w:lineRule='atLeast'", "", 89.05, 109.05},
                          Case{"w:line='400' w:lineRule='exact'", "", 88, 108},
                          Case{"", "<w:docGrid w:linePitch='400'/>", 82.47, 95.90},
                          Case{"", "<w:docGrid w:type='lines' w:linePitch='200'/>", 85.76, 105.76}}) {
        layOut(paragraph(lines(2), "<w:spacing " + c.spacing + "/>"), c.section);
        EXPECT_NEAR(word("l1").y, c.first, 0.1) << c.spacing << c.section;
        EXPECT_NEAR(word("l2").y, c.second, 0.1) << c.spacing << c.section;
    }
    const std::string huge = "<w:sz w:val='80'/>";
    layOut(paragraph(run("a") + run(" ", huge) + run("b", "<w:vertAlign w:val='superscript'/>"),
                     "<w:rPr>" + huge + "</w:rPr>"));
    EXPECT_NEAR(word("a").y, 82.47, 0.1);
    EXPECT_NEAR(word("b").y, 82.47 - 3.85, 0.1);
}

TEST_F(TextTest, AMissingFontKeepsItsOwnMeasures) {
    // Worked out from the fonts' own measures, which Word's pages show; those of Georgia were published, the last three
    // stand in PDF files.
    struct Case {
        const char* family;
        double width, height;  // of eleven characters and of a line
    };
    for (const Case& c : {Case{"Cambria", 63.32, 14.83},
                          {"Georgia", 60.06, 14.37},
                          {"Consolas", 66.55, 14.81},
                          {"Lucida Console", 72.96, 12.65},
                          {"Palatino Linotype", 57.75, 17.06},
                          {"Arial Black", 77.03, 17.85},
                          {"Arial Narrow", 52.67, 14.52},
                          {"Century Gothic", 63.99, 15.51}}) {
        if (!graphics::findFont(c.family, false, false).missing) continue;  // it is installed
        const std::string spacing = "<w:spacing w:line='276' w:lineRule='auto'/>";
        layOut(paragraph(run("1111100000 x", font(c.family)), spacing) +
               paragraph(run("next", font(c.family)), spacing));
        EXPECT_NEAR(word("x").x - 72, c.width, 0.15) << c.family;
        EXPECT_NEAR(word("next").y - word("1111100000").y, c.height, 0.1) << c.family;
    }
}

TEST_F(TextTest, AnEmbeddedFontGoesFirstThenTheAlternativeNameThenTheKind) {
    addFile("word/own.odttf", graphics::findFont("Courier New", false, false).file->bytes);
    addFile("word/broken.odttf", "no font");
    addFile("word/_rels/fontTable.xml.rels",
            "<Relationships><Relationship Id='own' Type='font' Target='own.odttf'/>"
            "<Relationship Id='broken' Type='font' Target='broken.odttf'/></Relationships>");
    add("word/fontTable.xml", "fontTable", "w:fonts",
        "<w:font w:name='Own'><w:altName w:val='Arial'/><w:embedRegular r:id='own'/></w:font>"
        "<w:font w:name='Broken'><w:altName w:val='Arial'/><w:family w:val='roman'/><w:embedRegular "
        "r:id='broken'/></w:font>"
        "<w:font w:name='Unheard'><w:family w:val='roman'/></w:font>"
        "<w:font w:name='Aptos'><w:altName w:val='Courier New'/></w:font>"
        "<w:font w:name='Verdana'><w:altName w:val='Cambria'/></w:font>");
    for (const auto& [name, em] :
         {std::pair{"Own", 0.6}, {"Broken", 0.222}, {"Unheard", 0.278}, {"Aptos", 0.6}, {"Verdana", 0.274}}) {
        layOut(paragraph(run("i", font(name))));
        EXPECT_NEAR(word("i").right - 72, 11 * em, 0.02) << name;
    }
}

TEST_F(TextTest, LongTextShowsNoSeams) {
    std::string words;
    for (int i = 0; i < 1'200; ++i) words += "سلام ";  // letters that join, in more than 10,000 bytes
    layOut(paragraph(run(words)));
    const Word first = pages.at(0).words.at(0);
    for (const Page& page : pages) {
        for (const Word& each : page.words) EXPECT_NEAR(each.right - each.x, first.right - first.x, 0.01);
    }
}

TEST_F(TextTest, WhereLinesBreak) {
    // Worked out: ten letters of 6 points fit.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"one two three four", {"one two", "three four"}},
        {"exactly 10        next", {"exactly 10", "next"}},
        {"a well-known one", {"a well-", "known one"}},
        {"a well\u2011known", {"a", "well-known"}},
        {"a b\u00ADc hy\u00ADphen\u00ADated", {"a bc hy-", "phenated"}},
        {"see http://x/y", {"see", "http://x/y"}},
        {"ab abcdefghijklm", {"ab", "abcdefghij", "klm"}},
        {"一二三四五六。七", {"一二三四五", "六。七"}}};
    for (const auto& [text, expected] : cases) {
        layOut(paragraph(run(text, courier), narrow(60.5)));
        EXPECT_EQ(shownLines(), expected);
    }
}

TEST_F(TextTest, EastAsianText) {
    // Worked out: an East Asian letter takes 10 points, any other 6, and 2.5 stand between them.
    runDefaults = "<w:lang w:eastAsia='ja-JP'/>";
    struct Case {
        std::string text, properties;
        std::vector<std::string> lines;  // a blank is a gap of more than two points
    };
    for (const Case& c :
         {Case{"第1章a、b", "", {"第 1 章 a、b"}}, Case{"第1章a、b", "<w:autoSpaceDE w:val='0'/>", {"第 1 章a、b"}},
          Case{"第1章a、b", "<w:autoSpaceDN w:val='0'/>", {"第1章 a、b"}},
          Case{"一二三四五六1", "", {"一二三四五六", "1"}}, Case{"가나 라마바사", "", {"가나", "라마바사"}},
          Case{"가나 라마바사", "<w:wordWrap w:val='0'/>", {"가나 라마바", "사"}},
          Case{"ab exactly. c", "", {"ab exactly.", "c"}}, Case{"ab exactly., c", "", {"ab", "exactly.,", "c"}},
          Case{"ab exactly. c", "<w:overflowPunct w:val='0'/>", {"ab", "exactly. c"}},
          Case{"一二三四五六。七", "", {"一二三四五六。", "七"}}}) {
        layOut(paragraph(run(c.text, courier), narrow(60.5) + c.properties));
        EXPECT_EQ(shownLines(), c.lines) << c.properties;
    }
    layOut(paragraph(run("ab exactly. c", courier), narrow(64) + "<w:jc w:val='both'/>"));
    EXPECT_NEAR(word("exactly.").right, 72 + 64 + 6, 0.1);
    layOut("<w:tbl><w:tr><w:tc>" + paragraph(run("ab exactly. c", courier), narrow(60.5)) + "</w:tc></w:tr></w:tbl>");
    EXPECT_EQ(shownLines().at(0), "ab");
}

TEST_F(TextTest, Alignment) {
    const auto set = [&](const std::string& alignment, double width) {
        layOut(paragraph(run("aa bb cc dd ee", courier), narrow(width) + "<w:jc w:val='" + alignment + "'/>"));
    };
    set("right", 60);
    EXPECT_NEAR(word("cc").right, 132, 0.1);
    set("center", 60);
    EXPECT_NEAR(word("dd").x, 87, 0.1);
    set("both", 60);
    EXPECT_NEAR(word("cc").right, 132, 0.1);
    EXPECT_NEAR(word("ee").right, 102, 0.1);
    set("both", 64);  // three blanks give two points
    EXPECT_NEAR(word("dd").right, 136, 0.1);
    mode = 14;
    set("both", 64);
    EXPECT_NEAR(word("dd").x, 72, 0.1);
}

TEST_F(TextTest, Tabs) {
    // Worked out: the text behind the tab takes 30 points, 18 of them before its decimal point.
    const std::pair<std::string, double> cases[] = {
        {"", 36},
        {"<w:tabs>" + stop("left", 100) + "</w:tabs>", 100},
        {"<w:tabs>" + stop("center", 100) + "</w:tabs>", 85},
        {"<w:tabs>" + stop("right", 100) + "</w:tabs>", 70},
        {"<w:tabs>" + stop("right", 20) + "</w:tabs>", 6},
        {"<w:tabs>" + stop("decimal", 100) + "</w:tabs>", 82},
        {"<w:tabs>" + stop("right", 500) + "</w:tabs>", 470},
        {"<w:tabs>" + stop("left", 100) + "</w:tabs><w:ind w:left='1000' w:hanging='1000'/>", 50}};
    for (const auto& [properties, x] : cases) {
        layOut(paragraph(run("a", courier) + tab + run("123.4", courier), properties));
        EXPECT_NEAR(word("123.4").x - 72, x, 0.1) << properties;
        EXPECT_EQ(shownLines().size(), 1u) << properties;
    }
    layOut(paragraph("<w:r><w:ptab w:relativeTo='margin' w:alignment='right' w:leader='none'/></w:r>" + run("end")));
    EXPECT_NEAR(word("end").right, 540, 0.1);
}

TEST_F(TextTest, NumbersInACellNeedNoTabToStandAtADecimalStop) {
    constexpr double textStart = 72 + 5.4;  // the cell has room for 89.2 points
    const std::string decimal = stop("decimal", 60);
    const struct {
        std::string text, tabs, properties;
        double x;
    } cases[] = {
        {"1,234.5", decimal, "", 30},
        {"1.234,56", decimal, "", 30},
        {"12,5%", decimal, "", 48},
        {"1\u00A0234", decimal, "", 30},
        {"Cost", decimal, "<w:jc w:val='both'/>", 36},
        {"12345678901.5", decimal, "", 0},
        {"1.5", decimal, "<w:jc w:val='right'/>", 71.2},
        {"1.5", stop("left", 30) + decimal, "", 0},
        {"1.5", stop("right", 60), "", 0},
        {"1.23456789", decimal, "", 29.2},  // all of it has to fit
        {"1.5 or not, which is text", decimal, "", 0},
    };
    for (const auto& [text, tabs, properties, x] : cases) {
        const std::string number = paragraph(run(text, courier), "<w:tabs>" + tabs + "</w:tabs>" + properties);
        layOut("<w:tbl><w:tblGrid><w:gridCol w:w='2000'/></w:tblGrid><w:tr><w:tc>" + number + "</w:tc></w:tr></w:tbl>" +
               number);
        EXPECT_NEAR(word(text.substr(0, text.find(' '))).x - textStart, x, 0.1) << text << properties;
    }
}

TEST_F(TextTest, APageReferenceShowsTheTruePageAndLeadsToIt) {
    layOut(paragraph(run("Title") + tab + field("PAGEREF there \\h", "99"),
                     "<w:tabs>" + stop("right", 468, "dot") + "</w:tabs>") +
           paragraphs(100) +
           paragraph("<w:bookmarkStart w:id='1' w:name='there'/>" + run("here") + "<w:bookmarkEnd w:id='1'/>"));
    const std::string line = shownLines().at(0);
    EXPECT_TRUE(line.starts_with("Title ......") && line.ends_with("3") && line.find("99") == line.npos) << line;

    using Element = graphics::NotingRenderer::Element;
    const auto link = std::ranges::find(pages[0].elements, Element::link, &Element::kind);
    const auto anchor = std::ranges::find(pages.at(2).elements, Element::anchor, &Element::kind);
    ASSERT_TRUE(link != pages[0].elements.end() && anchor != pages[2].elements.end());
    EXPECT_EQ(link->text, "#" + anchor->text);
    EXPECT_NEAR(link->box.right() / graphics::millimetresPerPoint, 540, 0.1);
}

TEST_F(TextTest, TotalsAreRightWhereTheyAreAskedForLate) {
    const std::string fields = field("PAGEREF start") + run("/") + field("PAGEREF end") + run("/") + field("NUMPAGES") +
                               run("/") + field("PAGEREF gone", "7");
    layOut(paragraph("<w:bookmarkStart w:id='1' w:name='start'/>" + run("a")) + paragraphs(100) + paragraph(fields) +
           paragraphs(100, "q") + paragraph("<w:bookmarkStart w:id='2' w:name='end'/>" + run("b")));
    EXPECT_EQ(word("1/5/5/7").page, 2u);
    EXPECT_TRUE(countOf("p100") == 1 && countOf("q1") == 1 && word("b").page == 4);
}

TEST_F(TextTest, AFieldWithAnEmptyResultKeepsItsLook) {
    layOut(paragraph("<w:fldSimple w:instr='PAGE'>" + run("", courier) + "</w:fldSimple>"));
    EXPECT_NEAR(word("1").right, 78, 0.05);
}

TEST_F(TextTest, ListLabelsCountWithTheirAscentAndAlign) {
    const std::string indent = "<w:pPr><w:ind w:left='720' w:hanging='360'/></w:pPr>";
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='0'><w:lvl w:ilvl='0'><w:numFmt w:val='bullet'/><w:lvlText w:val='\uF0B7'/>" +
            indent + "<w:rPr>" + font("Symbol") +
            "</w:rPr></w:lvl><w:lvl w:ilvl='1'><w:start w:val='10'/><w:numFmt w:val='decimal'/>"
            "<w:lvlText w:val='%2.'/><w:lvlJc w:val='right'/>" +
            indent + "</w:lvl></w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='0'/></w:num>");
    const auto level = [](const std::string& number) {
        return "<w:numPr><w:ilvl w:val='" + number + "'/><w:numId w:val='1'/></w:numPr>";
    };
    layOut(paragraphs(2, "p", level("0")) + paragraph("inner", level("1")));
    EXPECT_EQ(pages[0].text(), "• p1 • p2 10. inner");
    EXPECT_NEAR(word("p2").y - word("p1").y, 14.0, 0.1);
    EXPECT_NEAR(word("p1").x, 108, 0.1);
    EXPECT_NEAR(word("10.").right, 90, 0.1);

    const std::string spacing = "<w:spacing w:line='480' w:lineRule='auto'/>";
    layOut(paragraph("p1", level("0") + spacing) + paragraph("p2" + std::string(100, 'x'), level("0")));
    EXPECT_EQ(shownLines().at(1).substr(0, 6), "• p2");
    EXPECT_NEAR(pages[0].words.at(3).y - word("p1").y, 14.0 + 13.43, 0.1);
}

TEST_F(TextTest, DirectionsAreOrderedForEachLine) {
    layOut(paragraph(run("אבג 12 abc def דהו", font("Arial")), "<w:bidi/><w:ind w:end='7900'/>"));
    const auto place = [&](const std::string& character) {
        for (const auto& element : pages[0].elements) {
            for (const Glyph& glyph : element.glyphs) {
                if (element.text.substr(glyph.textStart, glyph.textLength) == character)
                    return graphics::Point{glyph.x, glyph.y};
            }
        }
        return graphics::Point{};
    };
    EXPECT_GT(place("א").x, 530 * graphics::millimetresPerPoint);
    for (const auto& [left, right] :
         {std::pair{"ג", "א"}, {"2", "ג"}, {"1", "2"}, {"c", "1"}, {"a", "c"}, {"ו", "ד"}}) {
        EXPECT_TRUE(place(left).x < place(right).x && place(left).y == place(right).y) << left << right;
    }
    EXPECT_GT(place("ד").y, place("א").y);

    // Only behind Arabic a percent sign stands left of its number.
    layOut(paragraph(run("خصم 15%", "<w:rtl/>"), "<w:bidi/>"));
    EXPECT_LT(place("%").x, place("1").x);
    layOut(paragraph(run("אבג 15%", "<w:rtl/>"), "<w:bidi/>"));
    EXPECT_LT(place("1").x, place("%").x);
}

TEST_F(TextTest, ArabicStaysJoinedAcrossColours) {
    const auto glyphs = [&](const std::string& runs) {
        std::vector<std::pair<float, std::uint32_t>> all;
        for (const auto& element : layOut(paragraph(runs)).at(0).elements) {
            for (const Glyph& glyph : element.glyphs) all.emplace_back(std::round(glyph.x * 100), glyph.id);
        }
        std::ranges::sort(all);
        return all;
    };
    const auto whole = glyphs(run("كتب"));
    EXPECT_EQ(glyphs(run("ك") + run("ت", "<w:color w:val='FF0000'/>") + run("ب")), whole);
    EXPECT_EQ(pages[0].elements.at(1).state.brush.color1, 0xFF);
}

TEST_F(TextTest, LooksOfRuns) {
    layOut(
        paragraph(run("Ab", "<w:smallCaps/>") + run(" wide", courier + "<w:w w:val='200'/><w:spacing w:val='20'/>")) +
        paragraph(run("lined  ", courier + "<w:u w:val='single'/>"), "<w:shd w:val='clear' w:fill='000040'/>"));
    const auto& drawn = pages[0].elements;
    EXPECT_TRUE(drawn.at(1).text == "B" && std::abs(drawn[1].state.font.size - 8.8) < 0.01);
    EXPECT_NEAR(word("wide").right - word("wide").x, 4 * 12 + 3, 0.1);
    EXPECT_EQ(drawn.end()[-2].state.brush.color1, 0xFFFFFF);
    EXPECT_NEAR(drawn.back().outline.bounds().width / graphics::millimetresPerPoint, 30, 0.1);
}

TEST_F(TextTest, UnderlinedBlanksAtALinesEndAreLinesToFillIn) {
    compatibility = "<w:ulTrailSpace/>";
    struct Case {
        std::string text, properties;
        double left, right;
    };
    for (const Case& c :
         {Case{"ab    ", "", 72, 108}, Case{"ab ", "", 72, 84}, Case{"ab" + std::string(9, ' '), narrow(30), 72, 102},
          Case{"ab cd", narrow(18), 72, 84}, Case{"ab     cd", narrow(18), 72, 90},
          Case{"ab    ", "<w:bidi/>", 504, 540}, Case{"ab" + std::string(99, ' '), "<w:bidi/>", 72, 540}}) {
        layOut(paragraph(run(c.text, courier + "<w:u w:val='single'/>"), c.properties));
        double left = 999, right = 0;
        for (const auto& element : pages[0].elements) {
            if (element.outline.isEmpty()) continue;
            left = std::min(left, element.outline.bounds().x / graphics::millimetresPerPoint);
            right = std::max(right, element.outline.bounds().right() / graphics::millimetresPerPoint);
        }
        EXPECT_NEAR(left, c.left, 0.1) << c.text << c.properties;
        EXPECT_NEAR(right, c.right, 0.1) << c.text << c.properties;
    }
}

TEST_F(TextTest, AnEndlessWordAndWildIndentsLoseNoLetter) {
    for (const auto& [count, properties] :
         {std::pair{100'000u, ""}, {300u, "<w:ind w:left='30000' w:right='30000'/>"}}) {
        std::size_t letters = 0;
        for (const Page& page : layOut(paragraph(std::string(count, 'x'), properties))) {
            for (const Word& each : page.words) letters += each.right < 612 ? each.text.size() : 0;
        }
        EXPECT_EQ(letters, count);
    }
}

}  // namespace
}  // namespace folioport::layout
