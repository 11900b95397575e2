#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class MathTest : public LayoutTest {
protected:
    static std::string element(const std::string& name, const std::string& content) {
        return "<m:" + name + ">" + content + "</m:" + name + ">";
    }
    static std::string signs(const std::string& text, const std::string& properties = "") {
        return element("r", element("rPr", properties) + element("t", text));
    }
    static std::string part(const std::string& name, const std::string& text) { return element(name, signs(text)); }
    static std::string display(const std::string& equation) {
        return paragraph(element("oMathPara", element("oMath", equation)));
    }

    /// The run of one sign.
    const graphics::NotingRenderer::Element& sign(const std::string& text, std::size_t index = 0) const {
        for (const auto& drawn : pages.at(0).elements) {
            if (drawn.text == text && index-- == 0) return drawn;
        }
        throw std::runtime_error(text + " isn't drawn");
    }
    const Glyph& glyph(const std::string& text) const { return sign(text).glyphs.at(0); }
};

TEST_F(MathTest, AFractionUnderARoot) {
    layOut(display(element("rad", element("e", element("f", part("num", "a") + part("den", "b"))))) +
           paragraph("after"));
    std::vector<graphics::Box> bars;
    for (const auto& drawn : pages[0].elements) {
        if (!drawn.outline.isEmpty()) bars.push_back(drawn.outline.bounds());
    }
    ASSERT_EQ(bars.size(), 2u);
    EXPECT_TRUE(bars[0].y < glyph("a").y && glyph("a").y < bars[1].y && bars[1].y < glyph("b").y);
    EXPECT_LT(glyph("√").x, bars[0].x);
    EXPECT_NEAR((glyph("√").x + bars[0].right()) / 2, 306 * graphics::millimetresPerPoint, 0.1);
    EXPECT_GT(word("after").y, word("b").y + 10);
}

TEST_F(MathTest, ScriptsAndLimitsStandBesideInALineAndStackedOnTheirOwn) {
    const std::string sum = element(
        "nary", "<m:naryPr><m:chr m:val='∑'/></m:naryPr>" + part("sub", "k") + part("sup", "n") + part("e", "x"));
    layOut(display(sum));
    EXPECT_TRUE(glyph("n").y < glyph("x").y && glyph("x").y < glyph("k").y);
    EXPECT_LT(glyph("k").x, glyph("∑").x + glyph("∑").advance / 2);
    EXPECT_LT(sign("k").state.font.size, sign("x").state.font.size);
    layOut(paragraph(run("text ") + element("oMath", sum)));
    EXPECT_GT(glyph("k").x, glyph("∑").x + glyph("∑").advance / 2);
    EXPECT_NEAR(word("x").y, word("text").y, 0.01);
}

TEST_F(MathTest, LettersAreItalicUnlessTheySayOtherwiseAndBracketsGrow) {
    std::string rows;
    for (int i = 0; i < 12; ++i) rows += element("mr", part("e", "1") + part("e", "2"));
    layOut(display(signs("h") + signs("h", "<m:sty m:val='p'/>") + element("d", element("e", element("m", rows)))));
    EXPECT_NE(sign("h", 0).glyphs[0].id, sign("h", 1).glyphs[0].id);
    const auto& bracket = sign("(").glyphs;
    EXPECT_GT(bracket.front().y - bracket.back().y, 0.7 * (sign("1", 11).glyphs[0].y - glyph("1").y));
}

TEST_F(MathTest, TheLinesOfAnArrayAlignWhereTheySay) {
    layOut(display(element("eqArr", part("e", "a&amp;=1") + part("e", "b+c+d&amp;=2+e"))));
    EXPECT_NEAR(glyph("=").x, sign("=", 1).glyphs[0].x, 0.01);
    EXPECT_NEAR(glyph("1").x, glyph("2").x, 0.01);
    EXPECT_GT(glyph("a").x, glyph("c").x);
    layOut(display(element("eqArr", part("e", "a") + part("e", "b+c+d"))));
    EXPECT_NEAR(glyph("a").x, glyph("c").x, 0.2);
}

TEST_F(MathTest, TheColumnsOfAMatrixAlignAsTheySay) {
    const std::string rows = element("mr", part("e", "a") + part("e", "b") + part("e", "c")) +
                             element("mr", part("e", "xxx") + part("e", "yyy") + part("e", "zzz"));
    const std::string columns =
        "<m:mcs><m:mc><m:mcPr><m:count m:val='1'/><m:mcJc m:val='right'/></m:mcPr></m:mc>"
        "<m:mc><m:mcPr><m:count m:val='1'/><m:mcJc m:val='left'/></m:mcPr></m:mc></m:mcs>";
    layOut(display(element("m", element("mPr", columns) + rows)));
    EXPECT_NEAR(glyph("a").x, sign("x", 2).glyphs[0].x, 0.2);
    EXPECT_NEAR(glyph("b").x, glyph("y").x, 0.2);
    EXPECT_NEAR(glyph("c").x, sign("z", 1).glyphs[0].x, 0.2);
    const double gap = glyph("b").x - glyph("a").x;
    layOut(display(element("m", element("mPr", "<m:cGpRule m:val='3'/><m:cGp m:val='0'/>" + columns) + rows)));
    EXPECT_LT(glyph("b").x - glyph("a").x, gap / 2);
}

TEST_F(MathTest, AWideEquationBreaksAtAnOperator) {
    std::string terms = "y=";
    for (int i = 0; i < 30; ++i) terms += "abc+";
    layOut(display(signs(terms + "z")));
    const auto& words = pages[0].words;
    const auto second = std::ranges::find_if(words, [&](const Word& each) { return each.y > words[0].y + 5; });
    ASSERT_NE(second, words.end());
    EXPECT_TRUE(second->text.starts_with('+'));
    for (const Word& each : words) EXPECT_LE(each.right, 540.1);
}

}  // namespace
}  // namespace folioport::layout
