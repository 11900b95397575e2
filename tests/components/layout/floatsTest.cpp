#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class FloatsTest : public LayoutTest {
protected:
    /// An anchored rectangle; lengths are points, and text keeps 9 from its sides.
    static std::string floating(double x, double y, double width, double height,
                                const std::string& fromAbove = "margin",
                                const std::string& wrap = "<wp:wrapSquare wrapText='bothSides'/>") {
        const auto emu = [](double length) { return std::to_string(std::llround(length * 12700)); };
        const std::string size = " cx='" + emu(width) + "' cy='" + emu(height) + "'/>";
        return "<w:r><w:drawing><wp:anchor distT='0' distB='0' distL='114300' distR='114300' allowOverlap='1' "
               "layoutInCell='1'>"
               "<wp:positionH relativeFrom='margin'><wp:posOffset>" +
               emu(x) +
               "</wp:posOffset></wp:positionH>"
               "<wp:positionV relativeFrom='" +
               fromAbove + "'><wp:posOffset>" + emu(y) +
               "</wp:posOffset></wp:positionV>"
               "<wp:extent" +
               size + wrap + "<a:graphic><a:graphicData><wps:wsp><wps:spPr><a:xfrm><a:ext" + size +
               "</a:xfrm><a:prstGeom "
               "prst='rect'/></wps:spPr></wps:wsp></a:graphicData></a:graphic></wp:anchor></w:drawing></w:r>";
    }
};

TEST_F(FloatsTest, LinesKeepClearOfAFloatWhereverItsAnchorIs) {
    const std::string box = floating(0, 0, 144, 72);
    for (const std::string& body :
         {paragraph(box + lines(8)), paragraph(lines(8) + box), paragraphs(8, "l") + paragraph(box)}) {
        layOut(body);
        EXPECT_NEAR(word("l1").x, 225, 0.1);
        EXPECT_NEAR(word("l6").x, 225, 0.1);
        EXPECT_NEAR(word("l7").x, 72, 0.1);
        EXPECT_NEAR(word("l7").y, 82.47 + 6 * 13.43, 0.1);
    }
}

TEST_F(FloatsTest, KindsOfWrapping) {
    // Worked out: 9 points beside the box or the triangle's edge, or below the box.
    const std::string triangle =
        "<wp:wrapTight wrapText='right'><wp:wrapPolygon><wp:start x='0' y='0'/><wp:lineTo x='21600' y='21600'/>"
        "<wp:lineTo x='0' y='21600'/></wp:wrapPolygon></wp:wrapTight>";
    struct Case {
        std::string box;
        double x, y;  // of the second word; the first is 98 wide
    };
    for (const Case& c :
         {Case{floating(110, 0, 100, 100), 291, 82.47},
          Case{floating(110, 0, 100, 100, "margin", "<wp:wrapSquare wrapText='left'/>"), 72, 95.9},
          Case{floating(110, 0, 100, 100, "margin", "<wp:wrapSquare wrapText='largest'/>"), 391.4, 82.47},
          Case{floating(110, 0, 100, 100, "margin", "<wp:wrapNone/>"), 172.4, 82.47},
          Case{floating(110, 0, 100, 100, "paragraph", "<wp:wrapTopAndBottom/>"), 172.4, 182.47},
          Case{floating(20, 0, 430, 100), 172.4, 182.47},
          Case{floating(0, 0, 100, 100, "margin", triangle), 172.4 + 13.43 + 9, 82.47}}) {
        layOut(paragraph(c.box + run("WWWWWWWWWW second")));
        EXPECT_NEAR(word("second").x, c.x, 0.2) << c.box;
        EXPECT_NEAR(word("second").y, c.y, 0.1) << c.box;
    }
}

TEST_F(FloatsTest, FloatsThatLeaveNoRoomLoseNoText) {
    layOut(paragraphs(10) + paragraph(floating(-72, -72, 612, 792) + run("anchor")) + paragraphs(60, "q"));
    EXPECT_TRUE(word("p10").page == 0 && word("anchor").page == 1);
    EXPECT_EQ(countOf("q1") + countOf("q30") + countOf("q60"), 3u);

    layOut(paragraphs(40) + paragraph(floating(0, 0, 468, 300) + run("pushed")));
    EXPECT_NEAR(word("p1").y, 82.47, 0.1);
    EXPECT_EQ(word("pushed").page, 1u);
    EXPECT_NEAR(word("pushed").y, 382.47, 0.1);
}

TEST_F(FloatsTest, AFloatOfTheHeaderCountsFromThePushedMarginAndPushesTheText) {
    add("word/header.xml", "unused", "w:hdr", paragraph(floating(0, 0, 144, 20) + lines(6, "h")));
    layOut(paragraphs(3), "<w:headerReference w:type='default' r:id='" + relate("header", "header.xml") + "'/>");
    EXPECT_NEAR(word("p1").y - word("h6").y, 13.43, 0.1);
    EXPECT_NEAR(word("h6").x, 72, 0.1);
    EXPECT_NEAR(word("p2").x, 225, 0.1);
    EXPECT_NEAR(word("p3").x, 72, 0.1);
}

TEST_F(FloatsTest, FloatsInFloatsEndQuickly) {
    std::string content = paragraph("innermost");
    for (int depth = 0; depth < 40; ++depth) {
        content = paragraph(
            "<w:r><w:pict><v:shape style='position:absolute;width:300pt;height:200pt'><w10:wrap "
            "type='square'/><v:textbox><w:txbxContent>" +
            content + "</w:txbxContent></v:textbox></v:shape></w:pict></w:r>");
    }
    layOut(content);
    EXPECT_EQ(countOf("innermost"), 1u);
}

TEST_F(FloatsTest, BordersReachDownToTheEndOfAFrame) {
    const std::string side = " w:val='single' w:sz='8' w:space='0'/>";
    const std::string borders = "<w:pBdr><w:top" + side + "<w:bottom" + side + "</w:pBdr>";
    for (const char* rule : {"exact", "atLeast"}) {
        layOut(paragraphs(2, "f", "<w:framePr w:w='2000' w:h='1000' w:hRule='" + std::string(rule) + "'/>" + borders));
        std::vector<double> edges;
        for (const auto& element : pages[0].elements) {
            if (!element.outline.isEmpty()) edges.push_back(element.outline.bounds().y / graphics::millimetresPerPoint);
        }
        ASSERT_EQ(edges.size(), 2u) << rule;
        EXPECT_NEAR(edges[1] - edges[0], 49, 0.1) << rule;
    }
}

TEST_F(FloatsTest, FramesDropCapsAndFloatingTables) {
    const std::string frame =
        "<w:framePr w:w='2000' w:hSpace='200' w:wrap='around' w:vAnchor='text' w:hAnchor='margin' w:y='1'/>";
    layOut(paragraphs(2, "f", frame) + paragraph(lines(4)));
    EXPECT_NEAR(word("f2").y, 95.9, 0.1);
    EXPECT_NEAR(word("l2").x, 182, 0.1);
    EXPECT_NEAR(word("l4").x, 72, 0.1);

    layOut(paragraphs(100, "f", frame) + paragraph("after"));
    EXPECT_TRUE(countOf("f100") == 1 && word("after").page == 2);

    layOut(paragraph(run("D", "<w:sz w:val='80'/>"),
                     "<w:framePr w:dropCap='drop' w:lines='3' w:wrap='around' w:vAnchor='text' w:hAnchor='text'/>") +
           paragraph(lines(4)));
    EXPECT_NEAR(word("l3").x, word("D").right, 0.1);
    EXPECT_NEAR(word("l4").x, 72, 0.1);

    const auto floatingTable = [](const std::string& content) {
        return "<w:tbl><w:tblPr><w:tblpPr w:vertAnchor='text' w:horzAnchor='margin' w:tblpXSpec='right' "
               "w:tblpY='1'/><w:tblOverlap w:val='never'/></w:tblPr>"
               "<w:tblGrid><w:gridCol w:w='2000'/></w:tblGrid><w:tr><w:tc>" +
               content + "</w:tc></w:tr></w:tbl>";
    };
    layOut(floatingTable(paragraph("cell")) + paragraph("beside", "<w:jc w:val='right'/>"));
    EXPECT_NEAR(word("cell").y, word("beside").y, 0.1);
    EXPECT_NEAR(word("beside").right, 440, 0.1);

    layOut(floatingTable(paragraphs(30, "a")) + floatingTable(paragraphs(30, "b")) + paragraph("beside"));
    EXPECT_TRUE(word("a30").page == 0 && word("b1").page == 1 && word("beside").page == 1);

    layOut(paragraph("before") + floatingTable(paragraph("a")) + floatingTable(paragraph("b")) +
           paragraph("beside", "<w:pageBreakBefore/>"));
    EXPECT_TRUE(word("a").page == 1 && word("b").page == 1 && word("beside").page == 1);
}

}  // namespace
}  // namespace folioport::layout
