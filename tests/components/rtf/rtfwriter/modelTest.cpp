#include <gtest/gtest.h>

#include "components/rtf/rtfwriter/RtfOutput.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/head/head.h"

namespace folioport::rtf {

namespace {

/// What no DOCX file leads to, or not with these values.
class RtfModelTest : public testing::Test {
protected:
    std::string render(const auto& element) {
        RtfOutput output(document_, files_);
        RenderToRtf(output, element);
        return output.text;
    }

private:
    RtfDocument document_;
    common::ScratchFolder scratch_;
    EmbeddedFiles files_{scratch_};
};

}  // namespace

TEST_F(RtfModelTest, FreeFormsAndGradients) {
    RtfShape shape;
    shape.Geometry.Figures.push_back({graphics::Path::rectangle({0, 0, 1, 0.5}), false});
    shape.GradientStops = {{0, 255}, {0.5, 65280}};
    const std::string rtf = render(shape);
    for (const char* wanted :
         {"shapeType}{\\sv 0}", "pVerticies}{\\sv 8;4;(0,0);(21600,0);(21600,10800);(0,10800)}",
          "pSegmentInfo}{\\sv 2;7;16384;1;1;1;24577;43520;32768}", "fillShadeColors}{\\sv 8;2;(255,0);(65280,32768)}"})
        EXPECT_NE(rtf.find(wanted), std::string::npos) << wanted << rtf;
}

TEST_F(RtfModelTest, StyleSheet) {
    RtfStyleTable styles;
    EXPECT_EQ(render(styles), "");

    RtfParagraphStyle heading;
    heading.StyleNumber = 1;
    heading.Name = "A{b}";
    heading.BasedOn = 0;
    heading.Hidden = 0;
    heading.Primary = 1;
    heading.Priority = 9;
    heading.ParagraphProperty.KeepNext = 1;
    heading.CharProperty.Bold = 1;
    styles.AddItem(heading);
    RtfTableStyle grid;
    grid.StyleNumber = 2;
    grid.Name = "Grid";
    grid.RowProperty.Header = 1;
    grid.TableProperty.AutoFit = 0;
    RtfTableStyle firstRow;
    firstRow.CharProperty.Italic = 1;
    grid.Conditions[RtfTableStyle::FirstRow] = std::make_shared<const RtfTableStyle>(firstRow);
    styles.AddItem(grid);
    // The format of a part is an entry of its own, since nothing may stand between the entries.
    EXPECT_EQ(
        render(styles),
        "{\\stylesheet{\\*\\ts2\\tsrowd\\trhdr\\trautofit0\\aspalpha\\aspnum\\ltrch Grid;}\n\n"
        "{\\*\\ts2\\tsrowd\\tscfirstrow\\trautofit1\\aspalpha\\aspnum\\rtlch\\ai\\ltrch\\i Grid;}\n\n"
        "{\\s1\\aspalpha\\aspnum\\keepn\\sa0\\sl240\\rtlch\\afs24\\ab\\ltrch\\b\\fs24\\sbasedon0\\sqformat\\spriority9 "
        "A\\'7bb\\'7d;}\n\n}");
}

TEST_F(RtfModelTest, NumberingOfTheParagraphItself) {
    RtfOldList bullet;
    bullet.LevelKind = 1;
    bullet.TextBefore = "-";
    RtfParagraph paragraph;
    paragraph.OldList = bullet;
    paragraph.ListText.emplace_back(RtfChar{"-", {}});
    EXPECT_EQ(render(paragraph),
              "\\pard\\plain\\aspalpha\\aspnum{\\pntext\\pard\\plain{\\ltrch "
              "-}}{\\*\\pn\\pnlvlblt\\pnindent720\\ltrch{\\pntxtb -}}\\ltrch");
}

TEST_F(RtfModelTest, ShapeOnItsSide) {
    RtfShape shape;
    shape.ShapeType = RtfShape::Rectangle;
    shape.Left = 50;
    shape.Top = -50;
    shape.Right = 150;
    shape.Bottom = 150;
    shape.Rotation = 90 * 65536;
    shape.WrapDistanceLeft = 180;
    shape.WrapPolygon = {0, 0, 100, 0, 100, 100};
    EXPECT_EQ(render(shape),
              "{\\shp{\\*\\shpinst\\shpleft0\\shptop0\\shpbottom100\\shpright200\\shpbxcolumn\\shpbypara\\shpfblwtxt0"
              "\\shpbxignore\\shpbyignore{\\sp{\\sn rotation}{\\sv 5898240}}{\\sp{\\sn shapeType}{\\sv 1}}"
              "{\\sp{\\sn dxWrapDistLeft}{\\sv 114300}}{\\sp{\\sn fBehindDocument}{\\sv 0}}"
              "{\\sp{\\sn pWrapPolygonVertices}{\\sv 8;3;(0,0);(100,0);(100,100)}}}}");
}

}  // namespace folioport::rtf
