#include "tests/components/docxrenderer/structure/StructureTest.h"

namespace folioport::docxrenderer {
namespace {

using Paragraphs = StructureTest;

TEST_F(Paragraphs, AreToldApartByAGapAnIndentOrAShortLastLine) {
    struct Case {
        const char* sign;
        double gap, indent, lastWidth;
    };
    for (const auto& [sign, gap, indent, lastWidth] :
         {Case{"gap", 8, 0, 456}, {"indent", 0, 24, 456}, {"short line", 0, 0, 200}}) {
        SCOPED_TRACE(sign);
        begin();
        justified(200, filled("A", "b"));
        justified(214, filled("c", "d"));
        justified(228, filled("e", "f", lastWidth), left, left + lastWidth);
        justified(242 + gap, filled("G", "h", 456 - indent), left + indent);
        sheet.text(left, 256 + gap, "i j");
        EXPECT_EQ(paragraphs(), (Texts{"A b c d e f", "G h i j"}));
        EXPECT_EQ(ask("count(//w:br)"), "0");
    }
}

TEST_F(Paragraphs, MayBeNarrowerThanTheirColumn) {
    begin();
    sheet.text(left, 200, filled("A quotation", "that", 300));
    sheet.text(left, 214, filled("goes", "further.", 290));
    sheet.text(left, 300, "Verse is short");
    sheet.text(left, 314, "and stays so");
    sheet.text(left, 400, filled("पूरी", "की", 300));
    sheet.text(left, 414, filled("बात", "है।", 290));
    EXPECT_EQ(paragraphs(),
              (Texts{"A quotation that goes further.", "Verse is short", "and stays so", "पूरी की बात है।"}));
}

TEST_F(Paragraphs, GoOnAfterALabelOrADoubledBlankButNotAfterATab) {
    for (const auto& [first, gap, count] :
         {std::tuple("§ 7", 40.0, 1u), {"The end of a sentence.", 16, 1}, {"The first cell of a row", 40, 2}}) {
        begin();
        const double x = sheet.text(left, 200, first) + gap;
        sheet.text(x, 200, filled("Then", "more", right - x));
        sheet.text(left, 214, "words");
        EXPECT_EQ(paragraphs().size(), count) << first;
        EXPECT_EQ(ask("count(//w:r/w:tab)"), gap > 24 ? "1" : "0");
    }
}

TEST_F(Paragraphs, EndBeforeTheNextLabelAndWithEachLineOfCode) {
    begin();
    for (const auto& [y, label] : {std::pair{200, "Art. 2"}, {228, "Art. 3"}}) {
        sheet.text(left, y, label);
        sheet.text(left + 60, y, filled("This", "goes", 390));
        sheet.text(left, y + 14, filled("on", "here"));
    }
    EXPECT_EQ(paragraphs(), (Texts{"Art. 2This goes here", "Art. 3This goes here"}));

    begin();
    const TextStyle code{"Liberation Mono", 10};
    for (const auto& [y, line] : {std::pair{200, "if (isOpen() and isReadable()) begin"},
                                  {212, "return the first of all letters and"},
                                  {224, "count the lines that are left there"}})
        sheet.text(left, y, line, code);
    EXPECT_EQ(paragraphs().size(), 3);
}

TEST_F(Paragraphs, EndWithEachShortLineAtTheRightEdge) {
    begin();
    sheet.text(left, 100, filled("A line as wide as the", "page."));
    for (const auto& [y, line] : {std::pair(200, "Created: January 1, 2026"), {214, "Due: February 1, 2026"}})
        sheet.text(right - Sheet::widthOf(line), y, line);
    EXPECT_EQ(paragraphs().size(), 3);
}

TEST_F(Paragraphs, EndWithEachLineOfAForm) {
    begin();
    for (const auto& [y, label, other] : {std::tuple(200, "First", "Second"), {214, "Third", "Fourth"}}) {
        sheet.text(left, y, filled(label, "label", 210));
        sheet.text(left + 225, y, filled(other, "label", right - left - 225));
    }
    EXPECT_EQ(paragraphs(), (Texts{"First labelSecond label", "Third labelFourth label"}));
}

TEST_F(Paragraphs, AreTheEntriesOfAListWithoutMarksInANarrowColumn) {
    struct Case {
        const char *first, *second;
        std::size_t count;
    };
    for (const auto& [first, second, count] : {Case{"National Bank of Ireland, Dublin", "Bank of Norway", 6},
                                               {"National Bank of the Netherlands", "Antilles", 5},
                                               {"National Bank of Ireland, Dublin", "and Belfast", 5}}) {
        begin();
        for (const double edge : {left - 4, left + 196, right}) sheet.line({edge, 186}, {edge, 266});
        for (const double edge : {186, 266}) sheet.line({left - 4, edge}, {right, edge});
        sheet.text(left + 200, 200, "Banks");
        double y = 200 - pitch;
        for (const char* entry : {"Bank of Spain", "Bank of Italy", first, second, "Sveriges Riksbank"})
            sheet.text(left, y += pitch, entry);
        EXPECT_EQ(paragraphs().size(), count) << second;
    }
}

TEST_F(Paragraphs, FillAColumnThatStandsAlone) {
    begin();
    sheet.text(left, 100, filled("A line as wide as the", "page."));
    begin();
    double y = 200;
    for (const char* end : {"a", "b", "c", "d"}) sheet.text(left, y += pitch, filled("and", end, 200));
    sheet.text(left, y + pitch, "ends.");
    EXPECT_EQ(paragraphs().size(), 1);
}

TEST_F(Paragraphs, EndWhereSizeOrWeightChange) {
    begin();
    sheet.text(left, 200, filled("Large", "a", 380), {.size = 14});
    sheet.text(left, 216, filled("Bold", "b", 420), {.bold = true});
    sheet.text(left, 230, filled("Plain", "c"));
    sheet.text(left, 244, filled("Red", "d"), {.color = Sheet::red});
    EXPECT_EQ(paragraphs(), (Texts{"Large a", "Bold b", "Plain c", "Red d"}));
}

TEST_F(Paragraphs, JoinTheirLinesAsTheWordsDemand) {
    struct Case {
        std::string end, beginning, joined;
        int optionalHyphens;
    };
    for (const Case& each : {Case{"exam-", "ple", "example", 1},
                             {"well-", "Known", "well-Known", 0},
                             {"far-", "off and far-off", "far-off and far-off", 0},
                             {"1990–", "1995", "1990–1995", 0},
                             {"so –", "then", "so – then", 0},
                             {"中文", "文字", "中文文字", 0},
                             {"共36人在", "A座", "共36人在A座", 0},
                             {"ภาษา", "ไทย", "ภาษาไทย", 0}}) {
        begin();
        sheet.text(left, 200, filled("A", each.end));
        sheet.text(left, 214, each.beginning);
        EXPECT_EQ(paragraphs(), Texts{"A " + each.joined});
        EXPECT_EQ(number("count(//w:softHyphen)"), each.optionalHyphens) << each.joined;
    }
}

TEST_F(Paragraphs, KeepAHyphenThatDividesNoWord) {
    struct Case {
        std::string pageBefore;
        double room;  // at the ends of lines, before a long word
        std::string lineBefore, end, beginning, joined;
    };
    for (const Case& each : {Case{"Large", 40, "some", "large-", "print", "large-print"},
                             {"Large", 40, "some", "in- ", "and output", "in- and output"},
                             {"Large", 40, "exam-", "large-", "print", "largeprint"},
                             {"Large", 0, "some", "large-", "print", "largeprint"},
                             {"Large", 0, "exam‐", "large-", "print", "large-print"},
                             {"Large-print", 0, "some", "large-", "print", "large-print"}}) {
        begin();
        sheet.text(left, 200, each.pageBefore);
        sheet.newPage();
        double y = 200;
        sheet.text(left, y, filled("A", "few"));
        for (const std::string& end : {std::string("of"), std::string("the"), each.lineBefore})
            sheet.text(left, y += pitch, filled("uninterrupted", end, right - left - each.room));
        sheet.text(left, y += pitch, filled("uninterrupted", each.end));
        sheet.text(left, y += pitch, each.beginning);
        const Texts texts = paragraphs();
        EXPECT_EQ(texts.size(), 2);
        EXPECT_TRUE(texts.back().ends_with("uninterrupted " + each.joined)) << texts.back();
    }
}

TEST_F(Paragraphs, GoOnInsideAKoreanWordWhereOtherLinesEndWithABlank) {
    for (const auto& [blank, text] : {std::pair(" ", "A 일정이 곧 진행될"), {"", "A 일정이 곧 진 행될"}}) {
        begin();
        sheet.text(left, 200, filled("A", "일정이") + blank);
        sheet.text(left, 214, filled("곧", "진"));
        sheet.text(left, 228, "행될");
        EXPECT_EQ(paragraphs(), Texts{text});
    }
}

TEST_F(Paragraphs, KeepTheRoomBetweenEastAsianAndOtherLetters) {
    for (const double room : {0, 3}) {
        begin();
        double x = left;
        for (const char* part : {"共", "36", "人", "5", "月", "3", "日"}) x = sheet.text(x, 200, part) + room;
        EXPECT_EQ(paragraphs(), Texts{"共36人5月3日"});
        EXPECT_EQ(all("//w:autoSpaceDN/@w:val"), room == 0 ? Texts{"false"} : Texts{});
        EXPECT_EQ(ask("count(//w:w)"), "0");
    }
}

TEST_F(Paragraphs, KeepTheirAlignmentAndIndents) {
    begin();
    justified(100, filled("Justified", "a"));
    justified(114, filled("b", "c"));
    sheet.text(left, 128, "d");
    const std::string first = filled("Centred", "a", 440), second = "and the end";
    sheet.text(300 - Sheet::widthOf(first) / 2, 200, first);
    sheet.text(300 - Sheet::widthOf(second) / 2, 214, second);
    sheet.text(right - Sheet::widthOf(first), 300, first);
    sheet.text(right - Sheet::widthOf(second), 314, second);
    sheet.text(left, 400, filled("Hanging", "a", 450));
    sheet.text(left + 36, 414, second);
    sheet.text(300 - Sheet::widthOf("Title") / 2, 500, "Title");

    ASSERT_EQ(paragraphs().size(), 5u);
    EXPECT_EQ(all("//w:jc/@w:val"), (Texts{"both", "center", "right", "center"}));
    EXPECT_EQ(ask("//w:p[4]//w:ind/@w:left"), "720");
    EXPECT_EQ(ask("//w:p[4]//w:ind/@w:hanging"), "720");
}

TEST_F(Paragraphs, WithTabsGetLeftAndRightStops) {
    begin();
    for (const auto& [y, name, sum] : {std::tuple(200, "Tea", "7"), {214, "Coffee", "1250"}}) {
        sheet.text(left, y, "Item");
        sheet.text(200, y, name);
        sheet.text(400 - Sheet::widthOf(sum), y, sum);
    }
    EXPECT_EQ(all("//w:p[2]//w:tabs/w:tab/@w:val"), (Texts{"left", "right"}));
    EXPECT_EQ(all("//w:p[2]//w:tabs/w:tab/@w:pos"), (Texts{"2560", "6560"}));
}

TEST_F(Paragraphs, AreHeadingsByTheirSize) {
    begin();
    double y = 100;
    for (const double size : {20.0, 15.0, 14.0, 13.0}) sheet.text(left, y += 40, "Heading", {.size = size});
    sheet.text(left, y + 40, filled("Body", "text"));
    EXPECT_EQ(all("//w:pStyle/@w:val"), (Texts{"heading 1", "heading 2", "heading 3"}));
}

TEST_F(Paragraphs, AreScaledToTheWidthThatTheyHad) {
    begin();
    sheet.text(left, 200, "Narrow letters stay as they are");
    const graphics::CommandGroup group(*renderer, IKwRenderer::saved);
    renderer->SetFontName("CMR10");
    const auto wide =
        graphics::shapeText(graphics::findFont("DejaVu Serif", false, false), 12, "A stand-in is as wide as this");
    graphics::setTransform(*renderer, graphics::Matrix::translation(25.4, 100));
    renderer->DrawGlyphs(wide.front().view());

    EXPECT_EQ(ask("count(//w:p[1]//w:w)"), "0");
    const double scaled =
        number("//w:p[2]//w:w/@w:val") / 100 * Sheet::widthOf("A stand-in is as wide as this", {"Times New Roman"});
    EXPECT_NEAR(scaled, graphics::widthOf(wide) / graphics::millimetresPerPoint, 1);
}

TEST_F(Paragraphs, AreBoldWhenOnlyTheFaceOfAnUnknownFamilySaysSo) {
    begin();
    renderer->SetFontName("CMBX10");
    graphics::setTransform(*renderer, graphics::Matrix::translation(25.4, 100));
    renderer->DrawGlyphs(
        graphics::shapeText(graphics::findFont("DejaVu Serif", true, false), 12, "Bold").front().view());
    EXPECT_EQ(ask("count(//w:r//w:b)"), "1");
}

TEST_F(Paragraphs, OfOneLineHaveRoomToGrowInAFontOfUnknownWidths) {
    begin();
    const TextStyle style{"Segoe UI"};
    const double width = sheet.text(left, 30, "A running head", style) - left;
    for (const double y : {200, 300, 400}) sheet.text(left, y, "Body");
    EXPECT_GT(number("//w:framePr/@w:w") / 20, 1.15 * width);
}

TEST_F(Paragraphs, GiveAComplexScriptItsOwnSize) {
    begin();
    sheet.text(left, 200, "Latin letters are the most");
    const GlyphRun::Paint paint = GlyphRun::invisible;  // so no font needs to have them
    sheet.text(left, 300, "ภาษา", {.size = 8, .paint = paint});
    EXPECT_EQ(all("//w:r[w:rPr/w:cs][w:rPr/w:szCs/@w:val = 16]"), Texts{"ภาษา"});
    EXPECT_EQ(ask("count(//w:r//w:cs)"), "1");
}

TEST_F(Paragraphs, OfWhiteTextHaveTheColourOfItsOutlineOnBarePaper) {
    begin();
    const TextStyle outlined{.color = Sheet::white, .paint = GlyphRun::fillAndStroke};
    sheet.rectangle({left - 10, 80, 300, 200}, Sheet::white);
    sheet.text(left, 200, "On paper", outlined);
    sheet.rectangle({left - 10, 280, 300, 30}, Sheet::blue);
    sheet.text(left, 300, "On blue", outlined);
    EXPECT_EQ(all("//w:r[w:rPr/w:color/@w:val = 'ffffff']"), Texts{"On blue"});
    EXPECT_EQ(ask("count(//w:r//w:color)"), "1");
}

TEST_F(Paragraphs, ThatAreHiddenHoldNoPictures) {
    begin();
    sheet.oval({left, 180, 40, 30});
    sheet.text(left, 200, "unseen", {.paint = GlyphRun::invisible});
    EXPECT_EQ(ask("count(//w:p[.//v:imagedata][not(.//w:vanish)])"), "1");
}

TEST_F(Paragraphs, AreTheLinesOfAnAddressAtTheRightEdge) {
    begin();
    const Texts address{"Philippa Moon", "5 Mill Lane", "Rome 20095"};
    for (std::size_t row = 0; row < address.size(); ++row)
        sheet.text(right - Sheet::widthOf(address[row]), 100 + row * pitch, address[row]);
    justified(200, filled("Text", "on"));
    EXPECT_EQ(paragraphs(), (Texts{address[0], address[1], address[2], "Text on"}));
}

TEST_F(Paragraphs, BeginWithTheirDropCapital) {
    begin();
    const double beside = sheet.text(left, 214, "T", {.size = 36}) + 4;
    sheet.text(beside, 200, filled("he first", "line", right - beside));
    sheet.text(beside, 214, filled("second", "line", right - beside));
    sheet.text(left, 228, "the end.");

    sheet.text(left, 280, "Heading", {.size = 16});
    sheet.text(beside, 300, filled("hen first", "line", right - beside));
    sheet.text(beside, 314, filled("second", "line", right - beside));
    sheet.text(left, 328, "the end.");
    sheet.text(left, 314, "T", {.size = 36});  // as word processors draw it

    const double unit = sheet.text(left, 414, "X", {.size = 36});
    sheet.text(unit, 400, "max");
    sheet.text(unit, 414, "min");
    EXPECT_EQ(paragraphs().at(0), "The first line second line the end.");
    EXPECT_EQ(paragraphs().at(2), "Then first line second line the end.");
    EXPECT_EQ(all("//w:r[w:rPr/w:sz/@w:val = 72]"), Texts{"X"});
}

TEST_F(Paragraphs, HoldLinksAndTheBookmarksThatTheyLeadTo) {
    begin();
    sheet.text(left, 200, filled("Go", "exam-"));
    sheet.text(left, 214, "ple");
    sheet.link("#the end!", {left, 190, 456, 30});
    sheet.text(left, 300, "Before");
    sheet.anchor("the end!", left, 390);
    sheet.text(left, 400, "The end");
    EXPECT_EQ(ask("count(//w:hyperlink)"), "1");
    EXPECT_EQ(ask("//w:hyperlink/@w:anchor"), ask("//w:p[3]/w:bookmarkStart/@w:name"));
    EXPECT_EQ(ask("//w:hyperlink/@w:anchor").find_first_of(" !"), std::string::npos);
}

}  // namespace
}  // namespace folioport::docxrenderer
