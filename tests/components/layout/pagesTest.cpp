#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class PagesTest : public LayoutTest {
protected:
    /// The reference to a header or footer with this content.
    std::string story(const std::string& kind, const std::string& type, const std::string& content) {
        const std::string name = kind + type + ".xml", root = kind == "header" ? "w:hdr" : "w:ftr";
        add("word/" + name, "unused", root, content);
        return "<w:" + kind + "Reference w:type='" + type + "' r:id='" + relate(kind, name) + "'/>";
    }
    void footnotes(const std::vector<std::string>& contents, const std::string& continuationNotice = "") {
        std::string notes =
            "<w:footnote w:type='separator' w:id='-1'><w:p><w:r><w:separator/></w:r></w:p></w:footnote>";
        if (!continuationNotice.empty())
            notes += "<w:footnote w:type='continuationNotice' w:id='0'>" + continuationNotice + "</w:footnote>";
        for (std::size_t i = 0; i < contents.size(); ++i) {
            notes += "<w:footnote w:id='" + std::to_string(i + 1) + "'>" + contents[i] + "</w:footnote>";
        }
        add("word/footnotes.xml", "footnotes", "w:footnotes", notes);
    }
    static std::string marked(const std::string& text, int note, const std::string& properties = "") {
        return paragraph(run(text + " ") + "<w:r><w:footnoteReference w:id='" + std::to_string(note) + "'/></w:r>",
                         properties);
    }
};

TEST_F(PagesTest, NumbersPagesThroughTitlePagesAndRestarts) {
    const std::string footers =
        story("footer", "default",
              paragraph(field("PAGE") + run(" of ") + field("NUMPAGES") + run(" ") + field("SECTIONPAGES"))) +
        story("footer", "first", paragraph("title"));
    const std::string first = paragraph("a", "<w:pageBreakBefore/>") + paragraph("b", "<w:pageBreakBefore/>") +
                              paragraph("c", "<w:pageBreakBefore/>" + sectionProperties(footers + "<w:titlePg/>"));
    layOut(first + paragraph("d") + paragraph("e", "<w:pageBreakBefore/>"),
           "<w:type w:val='oddPage'/><w:pgNumType w:fmt='lowerRoman' w:start='1'/>");
    std::vector<std::string> texts;
    for (const Page& page : pages) texts.push_back(page.text());
    EXPECT_EQ(texts,
              (std::vector<std::string>{"title a", "2 of 6 4 b", "3 of 6 4 c", "", "i of 6 2 d", "ii of 6 2 e"}));
    EXPECT_NEAR(word("title").y, 792 - 36 - 13.43 + 10.47, 0.1);
}

TEST_F(PagesTest, TallHeadersPushTheBodyUnlessTheMarginIsNegative) {
    const std::string header =
        story("header", "default", paragraphs(5, "h")) + story("header", "even", paragraph("even"));
    settings = "<w:mirrorMargins/><w:evenAndOddHeaders/>";
    const auto margins = [](int top) {
        return "<w:pgMar w:top='" + std::to_string(top) +
               "' w:bottom='1440' w:left='2000' w:right='1000' w:header='720' w:gutter='200'/>";
    };
    layOut(paragraphs(60), header + margins(1440));
    EXPECT_NEAR(word("h1").y, 46.47, 0.1);
    EXPECT_NEAR(word("p1").y - word("h5").y, 13.43, 0.1);
    EXPECT_NEAR(word("p1").x, 110, 0.1);
    EXPECT_TRUE(word("even").page == 1 && std::abs(word("even").x - 50) < 0.1);
    layOut(paragraphs(1), header + margins(-1440));
    EXPECT_NEAR(word("p1").y, 82.47, 0.1);
}

TEST_F(PagesTest, BalancesColumnsBeforeAContinuousSection) {
    layOut(paragraphs(9) + paragraph("p10", sectionProperties("<w:cols w:num='2' w:space='720'/>")) + paragraph("rest"),
           "<w:type w:val='continuous'/>");
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_NEAR(word("p6").x, 324, 0.1);
    EXPECT_NEAR(word("p6").y, 82.47, 0.1);
    EXPECT_NEAR(word("rest").y, 82.47 + 5 * 13.43, 0.1);
    EXPECT_NEAR(word("rest").x, 72, 0.1);
    layOut(paragraph("a") + paragraph("", sectionProperties()) + paragraph("b"), "<w:type w:val='continuous'/>");
    EXPECT_NEAR(word("b").y - word("a").y, 13.43, 0.1);

    for (const int count : {3, 48}) {
        layOut(paragraphs(count) + paragraph("", sectionProperties()) + paragraph("wide"),
               "<w:type w:val='continuous'/><w:pgSz w:w='15840' w:h='12240'/>");
        ASSERT_EQ(pages.size(), 2u);
        EXPECT_NEAR(pages[1].width, 792, 0.1);
    }
}

TEST_F(PagesTest, KeepsTheWidthOfANarrowColumn) {
    layOut(paragraph(run("1") + "<w:r><w:br w:type='column'/></w:r>" + run("text")),
           "<w:cols w:num='2' w:equalWidth='0'><w:col w:w='400' w:space='100'/><w:col w:w='8860'/></w:cols>");
    EXPECT_NEAR(word("text").x, 72 + 25, 0.1);
}

TEST_F(PagesTest, ALongFootnoteBeginsOnItsPageAndOverlapsNothing) {
    footnotes({paragraph(lines(100, "n")), paragraph("short")});
    layOut(paragraphs(39) + marked("mark", 1) + paragraphs(60, "q") + marked("last", 2));
    EXPECT_TRUE(word("mark").page == 0 && word("n1").page == 0 && word("n100").page > 0);
    EXPECT_EQ(word("short").page, word("last").page);
    EXPECT_NEAR(word("short").y, 720 - 13.43 + 10.47, 0.1);
    for (const Page& page : pages) {
        double y = 0;
        for (const Word& each : page.words) {
            if (each.x > 73) continue;
            EXPECT_TRUE(each.y > y + 13 && each.y < 720) << each.text;
            y = each.y;
        }
    }
    for (int line = 1; line <= 100; ++line) EXPECT_EQ(countOf("n" + std::to_string(line)), 1u);
}

TEST_F(PagesTest, ANoteNeedsRoomForItsBeginning) {
    // Worked out: a page holds 48 lines, one of them the separator. The space after the first mark's paragraph stays
    // between text and notes, and below the first note the long one begins with two lines or not at all.
    const std::string notice = paragraph("more"), spaced = "<w:spacing w:after='200'/>";
    const struct {
        int linesAbove;
        std::string properties, notice, lastWord;  // of the first page
    } cases[] = {{45, "", "", "single"}, {45, spaced, "", "p45"},  {42, "", "", "n2"},
                 {43, "", "", "single"}, {41, "", notice, "more"}, {42, "", notice, "single"}};
    for (const auto& c : cases) {
        footnotes({paragraph("single"), paragraph(lines(5, "n"))}, c.notice);
        layOut(paragraphs(c.linesAbove) + marked("a", 1, c.properties) + marked("b", 2));
        EXPECT_EQ(pages[0].words.back().text, c.lastWord) << c.linesAbove << c.notice;
        EXPECT_EQ(word("b").page, word("n1").page) << c.linesAbove << c.notice;
        EXPECT_EQ(countOf("n5"), 1u);
    }
}

TEST_F(PagesTest, ANoteThatFitsNowhereGetsAPageOfItsOwn) {
    footnotes({paragraph("tall", "<w:spacing w:line='12900' w:lineRule='exact'/>")});
    layOut(marked("a", 1) + paragraphs(90));
    EXPECT_EQ(pages.size(), 4u);
    EXPECT_EQ(pages[1].text(), "tall");
}

TEST_F(PagesTest, NotesSurviveTheSmallestPages) {
    footnotes({paragraph(lines(9, "x"), "<w:keepLines/>"), paragraph(lines(9, "x")), "", paragraph("x")},
              paragraph(lines(4, "more")));
    for (const int height : {20, 40, 60, 80}) {
        std::string letters;
        for (const Page& page :
             layOut(marked("a", 1) + marked("b", 2) + marked("c", 3) + marked("d", 4) + paragraphs(9, "x"),
                    "<w:pgSz w:w='6000' w:h='" + std::to_string(height * 20) +
                        "'/><w:pgMar w:top='0' w:bottom='0' w:left='0' w:right='0'/>"))
            letters += page.text();
        EXPECT_EQ(std::ranges::count(letters, 'x'), 28) << height;
    }
}

TEST_F(PagesTest, ALineLeavesWithItsNoteAndNumbersMayBeginOnEachPage) {
    footnotes({paragraph("one"), paragraph("two"), paragraph("three")});
    layOut(marked("a", 1) + paragraphs(44) + marked("b", 2) + marked("c", 3),
           "<w:footnotePr><w:numRestart w:val='eachPage'/></w:footnotePr>");
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[1].text(), "b 1 c 2 two three");

    // The space below the last line is no obstacle for the note.
    layOut(marked("a", 1) + paragraphs(40, "p", "<w:spacing w:line='360' w:lineRule='auto'/>"));
    EXPECT_EQ(word("one").page, 0u);
}

TEST_F(PagesTest, APageBreakAtTheEndMakesOneMorePage) {
    EXPECT_EQ(layOut(paragraph(run("a") + "<w:r><w:br w:type='page'/></w:r>")).size(), 2u);
}

TEST_F(PagesTest, AlignsAndNumbersLines) {
    layOut(paragraphs(4), "<w:lnNumType w:countBy='2' w:distance='200'/><w:vAlign w:val='bottom'/>");
    EXPECT_EQ(pages[0].text(), "p1 p2 p3 p4 2 4");
    EXPECT_NEAR(word("p4").y, 720 - 13.43 + 10.47, 0.1);
    EXPECT_NEAR(word("4").y, word("p4").y, 0.01);
    EXPECT_NEAR(word("4").right, 62, 0.1);
}

TEST_F(PagesTest, UnsoundMeasuresStillLeaveRoomForAllText) {
    const std::string header = story("header", "default", paragraphs(100, "h"));
    for (const std::string& section :
         {std::string("<w:pgMar w:top='99000' w:bottom='99000' w:left='20000' w:right='20000'/>"),
          std::string("<w:pgSz w:w='1' w:h='999999'/><w:cols w:num='5000' w:space='9000'/>"),
          std::string("<w:pgSz w:w='150' w:h='150'/>"), header}) {
        std::string letters;
        for (const Page& page : layOut(paragraphs(5, "x"), section)) letters += page.text();
        EXPECT_EQ(std::ranges::count(letters, 'x'), 5) << section;
    }
}

}  // namespace
}  // namespace folioport::layout
