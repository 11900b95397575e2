#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

using FlowTest = LayoutTest;

TEST_F(FlowTest, FillsPagesWithLines) {
    ASSERT_EQ(layOut(paragraphs(60)).size(), 2u);
    EXPECT_EQ(pages[0].words.size(), 48u);
    EXPECT_NEAR(word("p1").y, 82.47, 0.1);
    EXPECT_NEAR(word("p2").y, 95.90, 0.1);
    EXPECT_NEAR(word("p49").y, 82.47, 0.1);
    EXPECT_EQ(layOut("").size(), 1u);
}

TEST_F(FlowTest, SpaceBetweenParagraphs) {
    const auto distance = [&](const std::string& more, const std::string& lines = "", const std::string& section = "") {
        layOut(paragraph("a", "<w:spacing w:after='200'" + lines + "/>" + more) +
                   paragraph("b", "<w:spacing w:before='480'" + lines + "/>" + more),
               section);
        return word("b").y - word("a").y;
    };
    EXPECT_NEAR(distance(""), 37.43, 0.1);
    EXPECT_NEAR(distance("<w:contextualSpacing/>"), 13.43, 0.1);
    const std::string exact = " w:line='400' w:lineRule='exact'",
                      grid = "<w:docGrid w:type='lines' w:linePitch='400'/>";
    EXPECT_NEAR(distance("", exact), 20 + 24, 0.1);
    EXPECT_NEAR(distance("", "", grid), 20 + 24, 0.1);
    EXPECT_NEAR(distance("", exact, grid), 20 + 10 + 24, 0.1);
    layOut(paragraph("a", "<w:spacing w:after='200'/><w:contextualSpacing/>") +
           "<w:tbl><w:tblGrid><w:gridCol w:w='2000'/></w:tblGrid><w:tr><w:tc>" + paragraph("b") +
           "</w:tc></w:tr></w:tbl>");
    EXPECT_NEAR(word("b").y - word("a").y, 13.43, 0.1);
    compatibility = "<w:doNotUseHTMLParagraphAutoSpacing/>";
    EXPECT_NEAR(distance(""), 47.43, 0.1);

    compatibility = "";
    layOut(paragraphs(2, "p", "<w:spacing w:before='20' w:beforeAutospacing='1'/>"));
    EXPECT_NEAR(word("p2").y - word("p1").y, 27.43, 0.1);
}

TEST_F(FlowTest, SpaceBeforeAtTheTopOfAPage) {
    // Worked out: Calibri 14 has 13.33 above its base line.
    const std::string pageBreak = paragraph(run("a") + "<w:r><w:br w:type='page'/></w:r>");
    struct Case {
        std::string before, properties;
        int mode;
        std::size_t page;
        double y;
    };
    for (const Case& c :
         {Case{"", "", 15, 0, 109.33},
          Case{paragraph("a", "<w:spacing w:after='200'/>" + sectionProperties()), "", 15, 1, 99.33},
          Case{pageBreak, "", 15, 1, 85.33}, Case{pageBreak, "", 14, 1, 85.33}, Case{paragraphs(48), "", 14, 1, 85.33},
          Case{pageBreak, "<w:pageBreakBefore/>", 15, 1, 109.33},
          Case{paragraph("a"), "<w:pageBreakBefore/>", 15, 1, 109.33}}) {
        mode = c.mode;
        layOut(c.before + paragraph(run("top", "<w:sz w:val='28'/>"), c.properties + "<w:spacing w:before='480'/>"));
        EXPECT_EQ(word("top").page, c.page) << c.before.substr(0, 200);
        EXPECT_NEAR(word("top").y, c.y, 0.1) << c.before.substr(0, 200);
    }
}

TEST_F(FlowTest, KeepsDecideWhereAPageEnds) {
    // Worked out: 48 lines fill a page.
    const std::string keepNext = "<w:keepNext/>";
    const std::pair<std::string, std::string> firstOnSecondPage[] = {
        {paragraphs(47) + paragraph(lines(3)), "l1"},
        {paragraphs(47) + paragraph(lines(3), "<w:widowControl w:val='0'/>"), "l2"},
        {paragraphs(45) + paragraph(lines(4)), "l3"},
        {paragraphs(44) + paragraph(lines(9), "<w:keepLines/>"), "l1"},
        {paragraph(lines(60), "<w:keepLines/>"), "l49"},
        {paragraphs(46) + paragraphs(2, "h", keepNext) + paragraph("text"), "h1"},
        {paragraphs(43) + paragraph(lines(5), keepNext) + paragraph("text"), "l4"},
        {paragraphs(200, "h", keepNext), "h49"}};
    for (const auto& [body, expected] : firstOnSecondPage) {
        EXPECT_EQ(layOut(body).at(1).words.at(0).text, expected);
    }
    EXPECT_EQ(pages.size(), 5u);
}

TEST_F(FlowTest, NeighboursWithEqualBordersShareABox) {
    const std::string side = " w:val='single' w:sz='8' w:space='4'/>";
    const std::string boxed = "<w:pBdr><w:top" + side + "<w:bottom" + side + "</w:pBdr>";
    layOut(paragraphs(2, "p", boxed) + paragraph("after"));
    EXPECT_NEAR(word("p1").y, 82.47 + 5, 0.1);
    EXPECT_NEAR(word("p2").y - word("p1").y, 13.43, 0.1);
    EXPECT_NEAR(word("after").y - word("p2").y, 13.43 + 5, 0.1);

    std::vector<graphics::Box> rules;
    for (const auto& element : pages[0].elements) {
        if (!element.outline.isEmpty()) rules.push_back(element.outline.bounds());
    }
    ASSERT_EQ(rules.size(), 2u);
    EXPECT_NEAR(rules[0].x / graphics::millimetresPerPoint, 70.5, 0.1);
    EXPECT_NEAR(rules[0].width / graphics::millimetresPerPoint, 471, 0.1);
}

TEST_F(FlowTest, DoubleBordersAreJoinedStrokeByStroke) {
    std::string sides;
    for (const std::string side : {"top", "left", "bottom", "right"})
        sides += "<w:" + side + " w:val='double' w:sz='24' w:space='4'/>";
    for (const std::string& body : {paragraph("text", "<w:pBdr>" + sides + "</w:pBdr>"),
                                    "<w:tbl><w:tblPr><w:tblBorders>" + sides + "</w:tblBorders></w:tblPr><w:tr><w:tc>" +
                                        paragraph("text") + "</w:tc></w:tr></w:tbl>" + paragraph("")}) {
        layOut(body);
        int rules = 0;
        for (const auto& element : pages[0].elements) {
            if (element.outline.isEmpty()) continue;
            ++rules;
            const auto points = element.outline.points();
            ASSERT_EQ(points.size(), 8u);
            // At both ends the inner stroke is as far from the outer one along the rule as across.
            for (const int end : {0, 1}) {
                const graphics::Point way = points[4 + end] - points[end];
                EXPECT_NEAR(std::abs(way.x), std::abs(way.y), 0.01) << body;
            }
        }
        EXPECT_EQ(rules, 4);
    }
}

}  // namespace
}  // namespace folioport::layout
