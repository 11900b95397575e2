#include <gtest/gtest.h>

#include "platform/object/Failure.h"
#include "tests/components/fo/outline.h"

namespace folioport::layout {
namespace {

std::unique_ptr<const Document> readFlow(const std::string& flow) {
    return readWhole("<fo:root><fo:page-sequence><fo:flow>" + flow + "</fo:flow></fo:page-sequence></fo:root>");
}

std::string nested(const std::string& opening, const std::string& closing, int depth) {
    std::string text = "x";
    for (int i = 0; i < depth; ++i) text = opening + text + closing;
    return text;
}

}  // namespace

TEST(readFo, MayBeStoppedAtEveryBlock) {
    int blocks = 0;
    const auto stopAtThird = [&] {
        if (++blocks == 3) throw Cancelled();
    };
    EXPECT_THROW(readWhole("<fo:root><fo:page-sequence><fo:flow><fo:block/><fo:block/><fo:block/>"
                           "</fo:flow></fo:page-sequence></fo:root>",
                           stopAtThird),
                 Cancelled);
}

TEST(readFo, ReadsStandardObjects) {
    const auto document =
        readWhole(R"(<root xmlns="http://www.w3.org/1999/XSL/Format" font-family="'My Font', Arial, serif">
      <layout-master-set>
        <simple-page-master master-name="slide" page-width="10in" page-height="19.05cm" margin="1pc" margin-left="0">
          <region-body margin-top="8pt"/><region-after region-name="foot"/>
        </simple-page-master>
        <page-sequence-master master-name="all"><repeatable-page-master-reference master-reference="slide"/></page-sequence-master>
      </layout-master-set>
      <page-sequence master-reference="all" format="i">
        <static-content flow-name="foot"><block><page-number/></block></static-content>
        <flow flow-name="xsl-region-body" font-size="20pt">
          <block text-align="center" color="red">
            one   <inline font-size="50%" font-weight="700" text-decoration="underline">two</inline>
            <block>three</block> <unknown>four</unknown><!-- no text --></block>
          <block-container absolute-position="fixed" left="1in" top="2in" width="3in"><block>box</block></block-container>
          <list-block><list-item><list-item-label><block>-</block></list-item-label>
            <list-item-body><block>item</block></list-item-body></list-item></list-block>
          <table><table-footer><table-cell><block>z</block></table-cell></table-footer>
            <table-body><table-row><table-cell><block>y</block></table-cell></table-row></table-body></table>
        </flow>
      </page-sequence></root>)");
    const Section& section = document->sections.at(0);
    EXPECT_EQ(outline(section.blocks), "one two |three|four|{box}|<-\t>item|[y/z]");
    EXPECT_EQ(outline(*section.footers.other), "#");
    EXPECT_EQ(section.pageWidth, points(720));
    EXPECT_EQ(section.pageHeight, points(540));
    EXPECT_EQ(section.margins, (Sides<Length>{points(20), points(12), points(12), 0}));
    EXPECT_EQ(section.pageNumberFormat, 2);

    const Paragraph &first = std::get<Paragraph>(section.blocks[0]), &inner = std::get<Paragraph>(section.blocks[1]);
    const TextStyle& two = *first.inlines[1].style;
    EXPECT_TRUE(two.size == points(10) && two.bold && two.underline == LineKind::single && two.color == 0x0000FF);
    EXPECT_TRUE(two.family->name == "My Font" && two.family->alternative == "Arial");
    EXPECT_EQ(inner.style->alignment, ParagraphStyle::Alignment::centre);
    EXPECT_TRUE(inner.style == first.style && inner.mark == first.mark);
    EXPECT_EQ(std::get<2>(section.blocks[3])->vertical.offset, points(144));
}

TEST(readFo, CellsNeverOverlap) {
    const auto cell = [](const char* text, const std::string& attributes) {
        return "<fo:table-cell " + attributes + '>' + text + "</fo:table-cell>";
    };
    const auto document =
        readFlow("<fo:table><fo:table-body><fo:table-row>" + cell("a", "") + cell("b", "number-rows-spanned='99'") +
                 "</fo:table-row><fo:table-row>" + cell("c", "number-columns-spanned='3'") +
                 cell("d", "column-number='1'") + "</fo:table-row></fo:table-body></fo:table>");
    EXPECT_EQ(outline(document->sections[0].blocks), "[a,b@1:1×2/c,d@2:1×1]");
    EXPECT_EQ(std::get<Table>(document->sections[0].blocks[0]).grid.size(), 3);
}

TEST(readFo, BoundsWhatIsHostile) {
    const auto document = readFlow("<fo:block font-size='1e300pt' start-indent='-1e300in' text-indent='nanpt'/>");
    const Paragraph& paragraph = std::get<Paragraph>(document->sections[0].blocks[0]);
    EXPECT_EQ(paragraph.mark->size, points(1638));
    EXPECT_EQ(paragraph.style->startIndent, points(-100'000));
    EXPECT_EQ(paragraph.style->firstIndent, 0);
    EXPECT_EQ(readWhole("<fo:root/>")->sections.at(0).blocks.size(), 1);
    EXPECT_EQ(outline(readFlow(nested("<fo:block>", "</fo:block>", 1'990))->sections[0].blocks), "x");

    // The 5,000,000th byte is within a character.
    std::string letters = "a";
    while (letters.size() < 5'000'100) letters += "é";
    const auto cut = readFlow("<fo:block>" + letters + "</fo:block><fo:block>b</fo:block>");
    EXPECT_EQ(outline(cut->sections[0].blocks), letters.insert(4'999'999, "|") + "|b");

    const std::string tooDeep[] = {nested("<fo:inline>", "</fo:inline>", 2'001),
                                   nested("<x:float><x:frame>", "</x:frame></x:float>", 500)};
    for (const std::string& flow : tooDeep) EXPECT_THROW(readFlow(flow), Failure);
    for (const char* text : {"", "no XML", "<root/>", "<fo:root>"}) {
        try {
            readWhole(text);
            ADD_FAILURE() << text;
        } catch (const Failure& failure) {
            EXPECT_EQ(failure.code(), errorFileFormat) << text;
        }
    }
}

}  // namespace folioport::layout
