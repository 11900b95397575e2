/*
 * Draws small pages on a sheet and checks, through XPath queries, which WordprocessingML comes of
 * them: tables, frames, lists, sections, pictures and right-to-left text. A test calls begin()
 * first, then draws, then asks with all() for the texts of the matching nodes or with ask() for a
 * single value; loops over several cases call begin() anew for each. Drawing is in points while
 * the document measures lengths in twips, twenty to a point, so the expected numbers follow from
 * the coordinates. The last test looks at the codes the renderer returns instead.
 */
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/FullDisk.h"
#include "tests/components/docxrenderer/DrawnDocumentTest.h"

namespace folioport::docxrenderer {
namespace {

using Texts = std::vector<std::string>;

class Documents : public DrawnDocumentTest {
protected:
    // Draws columns + 1 vertical and rows + 1 horizontal lines. The closing line comes only if the
    // added steps land exactly on the far edge, so pick sizes that divide without rounding: 200 /
    // 2 and 60 / 3 do, while a step like 0.1 may overshoot and lose the last line.
    void drawGrid(const graphics::Box& box, int columns, int rows) {
        for (double x = box.x; x <= box.right(); x += box.width / columns) sheet.line({x, box.y}, {x, box.bottom()});
        for (double y = box.y; y <= box.bottom(); y += box.height / rows) sheet.line({box.x, y}, {box.right(), y});
    }

    // One byte for each of the 8 x 8 gray pixels makes the 64 bytes.
    const std::shared_ptr<const Picture> jpeg =
        graphics::pictureOfFile(graphics::encodeJpeg({Picture::gray, 8, 8, std::string(64, '\x80')}));
};

// The rules that stop short make the merged cells. The vertical one at 200 starts at y 160, so the
// top cell from 100 to 300 spans two columns; the horizontal one at 220 starts at x 200, so the
// left cell from 160 to 280 spans two rows.
TEST_F(Documents, HaveTablesWithMergedShadedTurnedAndNestedCells) {
    for (const Mode mode : {Mode::pages, Mode::flow}) {
        begin(mode);
        sheet.rectangle({300, 100, 100, 60}, Sheet::red);
        sheet.stroke(graphics::Path::rectangle({100, 100, 300, 180}));
        sheet.line({300, 100}, {300, 280});
        sheet.line({200, 160}, {200, 280});
        sheet.line({100, 160}, {400, 160});
        sheet.line({200, 220}, {400, 220});
        // This grid lies inside the cell from 200 to 300 by 160 to 220 and touches none of its
        // rules, so it must become a table within that cell instead of splitting it.
        drawGrid({210, 170, 80, 20}, 2, 1);
        sheet.text(105, 115, "across");
        sheet.text(305, 115, "shaded");
        sheet.text(150, 250, "down", {.angle = 270});
        sheet.text(215, 185, "a");
        sheet.text(255, 185, "b");
        EXPECT_EQ(all("//w:tc[w:tcPr/w:gridSpan/@w:val = 2]"), Texts{"across"});
        // XPath 1.0 has no comparison that ignores case, so translate() raises the only letter
        // this color has.
        EXPECT_EQ(all("//w:tc[translate(w:tcPr/w:shd/@w:fill, 'f', 'F') = 'FF0000']"), Texts{"shaded"});
        EXPECT_EQ(all("//w:tc[w:tcPr[w:vMerge/@w:val = 'restart'][w:textDirection/@w:val = 'btLr']]"), Texts{"down"});
        // The turned text begins at y 250, 30 points or 600 twips above the cell's bottom edge at
        // 280, and 560 of them are the indent. Comparing two truths checks both modes at once: in
        // flow the indent must be anything but 560.
        EXPECT_EQ(ask("//w:tc[. = 'down']//w:ind/@w:left") == "560", mode == Mode::pages);
        EXPECT_EQ(all("//w:tc//w:tc"), (Texts{"a", "b"}));
        // No rule or shade may be left over as a drawing once the table has taken it.
        EXPECT_EQ(ask("count(//v:imagedata)"), "0");
    }
}

// The rows are 60 / 3 = 20 points apart, which is 400 twips. The expected heights fall short of
// that by 25 in the first row, under the line of width 2, and by 10 in the others.
TEST_F(Documents, HaveRowsThatKeepTheirHeightWithTheBorderAboveThem) {
    begin();
    drawGrid({100, 100, 200, 60}, 2, 3);
    sheet.line({100, 100}, {300, 100}, 2);
    sheet.text(105, 115, "a");
    sheet.text(205, 115, "b");
    const Texts heights = all("//w:trHeight/@w:val");
    EXPECT_EQ(heights, (Texts{"375", "390", "390"}));
    for (std::size_t row = 0; row < heights.size(); ++row) {
        const std::string cell = "//w:tr[" + std::to_string(row + 1) + "]/w:tc[1]";
        // Space before, line height and the cell's bottom margin must fill the row exactly; a
        // larger sum would make a word processor stretch a row of minimum height.
        EXPECT_EQ(ask("sum(" + cell + "//w:spacing/@w:before | " + cell + "//w:spacing/@w:line | " + cell +
                      "//w:tcMar/w:bottom/@w:w)"),
                  heights[row]);
    }
}

// The rules begin left of the text, a little left of it and right at its edge at 101.5. The table
// must follow the rules and not the words: 400 - 101.5 = 298.5 points give 5970 twips.
TEST_F(Documents, HaveTheRulesOfATableAsWideAsTheyWere) {
    for (const double start : {90.0, 100.0, 101.5}) {
        begin();
        for (const double y : {120, 180}) sheet.line({start, y}, {400, y});
        double y = 95;
        // Only the first element names its type; the braces after it take theirs from it. The same
        // holds for the other lists of cases here.
        for (const auto& [article, price] :
             {std::pair("Article", "Price"), {"Tea", "7.50"}, {"Coffee", "108.00"}, {"Milk", "0.90"}}) {
            sheet.text(101.5, y += 20, article);
            sheet.text(398 - Sheet::widthOf(price), y, price);
        }
        // The baselines are 115, 135, 155 and 175, so the rules at 120 and 180 lie under the first
        // and the last row, and only those cells get a bottom border.
        EXPECT_EQ(all("//w:tc[w:tcPr/w:tcBorders/w:bottom]"), (Texts{"Article", "Price", "Milk", "0.90"})) << start;
        EXPECT_EQ(ask("//w:tblW/@w:w"), std::to_string(std::lround((400 - start) * 20)));
        EXPECT_EQ(all("//w:tc[.//w:jc/@w:val = 'right']"), (Texts{"Price", "7.50", "108.00", "0.90"}));
    }
}

TEST_F(Documents, HaveRowsWithRoomForTheirLinesWhereNoRulesPartThem) {
    begin();
    double y = 100;
    for (const auto& [number, name, lines] :
         {std::tuple("1", "Weight", std::array{"The old mill stood empty for", "twenty years."}),
          {"2", "Carrier", {"They found three carts and a", "box of letters."}},
          {"3", "Costs", {"The sisters plan to open the", "bakery again."}}}) {
        sheet.text(100, y, number);
        sheet.text(130, y, name);
        // exchange() hands over the old y and moves on, so number, name and first line share a
        // baseline, and the next row begins 14 points below the second line.
        for (const char* line : lines) sheet.text(220, std::exchange(y, y + 14), line);
    }
    EXPECT_EQ(all("//w:trHeight/@w:val"), (Texts{"560", "560", "560"}));
}

TEST_F(Documents, HaveATableNearThePagesEndWithAllThatLiesOnIt) {
    // Nine points decide the case: a table that ends at 790 stays in the text under a top margin
    // of 99 points, and one that ends at 799 floats with no top margin at all.
    for (const auto& [end, floatingTables, margins] : {std::tuple(790.0, "0", "1980 120"), {799.0, "1", "0 360"}}) {
        begin();
        drawGrid({100, 100, 300, end - 100}, 2, 2);
        sheet.text(105, 115, "level text");
        sheet.text(255, 115, "more of it");
        // This shares its cell with "level text", so the cell as a whole can't be turned as in the
        // first test, and the words need a text box.
        sheet.text(140, 300, "Turned", {.angle = 270});
        const double middle = (100 + end) / 2;
        // The ovals end two points above and begin two points below the rule between the rows.
        // Though they lie in different cells, they must come out as one picture.
        for (const double y : {middle - 22, middle + 2}) sheet.oval({300, y, 20, 20}, Sheet::green);
        EXPECT_EQ(ask("count(//w:tblpPr)"), floatingTables);
        EXPECT_EQ(ask("concat(//w:pgMar/@w:top, ' ', //w:pgMar/@w:bottom)"), margins);
        EXPECT_EQ(all("//w:txbxContent"), Texts{"Turned"});
        EXPECT_EQ(ask("count(//v:imagedata)"), "1");
        EXPECT_EQ(ask("count(//v:shape[not(contains(@style, 'position:absolute'))])"), "0");
    }
}

TEST_F(Documents, HaveAChartAsOnePictureWithItsLabelsInFrames) {
    begin();
    drawGrid({100, 200, 300, 200}, 3, 4);
    sheet.oval({150, 230, 200, 100}, Sheet::blue);
    sheet.text(110, 220, "high");
    sheet.text(350, 390, "low");
    // The answer is two counts side by side, one picture and no table, not the number ten. The
    // oval across the grid lines is what tells this drawing from a table.
    EXPECT_EQ(ask("concat(count(//v:imagedata), count(//w:tbl))"), "10");
    EXPECT_EQ(all("//w:p[w:pPr/w:framePr]"), (Texts{"high", "low"}));
}

TEST_F(Documents, HaveADrawingBehindTheTextOnItAlsoInAFrame) {
    begin();
    sheet.stroke(graphics::Path::rectangle({30, 30, 540, 740}));
    sheet.oval({100, 200, 200, 100}, Sheet::green);
    sheet.text(180, 250, "Seal");
    sheet.oval({100, 400, 200, 100}, Sheet::red);
    sheet.text(200, 480, "Turned", {.angle = 270});
    // The page border and the two ovals stay three pictures. A negative z-index puts a shape
    // behind the text, without which the ovals would cover their words.
    EXPECT_EQ(ask("count(//v:shape[v:imagedata][contains(@style, 'z-index:-')])"), "3");
}

// The glyphs are drawn from left to right, so the reading order is the reverse, except within the
// number. The brackets swap too: the one drawn as ")" stands further right, is read first and must
// therefore be stored as "(".
TEST_F(Documents, HaveRightToLeftParagraphsInLogicalOrder) {
    begin();
    double x = 400;
    for (const char* glyph : {"(", "ד", "ג", ")", " ", "123", " ", "ב", "א"}) x = sheet.text(x, 100, glyph);
    EXPECT_EQ(all("//w:p[w:pPr/w:bidi]"), Texts{"אב 123 (גד)"});
    EXPECT_EQ(all("//w:r[not(w:rPr/w:rtl)]"), Texts{"123"});
}

TEST_F(Documents, HaveADrawnBulletOnTheSideWhereItsLineBegins) {
    begin();
    const double end = sheet.text(400, 100, "אבג");
    // Five points beyond the right end of the words, which is where a right-to-left line begins.
    sheet.oval({end + 5, 94, 4, 4}, Sheet::blue);
    // Word processors may count places in a right-to-left paragraph from the other side.
    EXPECT_EQ(ask("count(//w:p[not(w:pPr/w:bidi)]//v:imagedata)"), "1");
}

// Fill and outline cover the same box and must count as one bullet, which becomes the paragraph's
// numbering and leaves no picture behind.
TEST_F(Documents, HaveABulletThatWasFilledAndOutlinedOnce) {
    begin();
    const graphics::Box box{100, 94, 4, 4};
    sheet.rectangle(box);
    sheet.stroke(graphics::Path::rectangle(box), 0.3);
    sheet.text(110, 100, "item");
    EXPECT_EQ(all("//w:p[w:pPr/w:numPr]"), Texts{"item"});
    EXPECT_EQ(ask("count(//v:imagedata)"), "0");
}

TEST_F(Documents, HaveTablesWhoseRowsAreReadFromTheRight) {
    for (const Mode mode : {Mode::pages, Mode::flow}) {
        begin(mode);
        drawGrid({100, 100, 300, 40}, 3, 2);
        const char* const letters[] = {"ג", "ב", "א", "7", "ה", "ד"};
        // Integer division and remainder place the letters row by row: i = 4 goes to column 1 of
        // row 1, at 250, 135. With bidiVisual the first cell of a row is the rightmost, so the
        // expected texts are each drawn row reversed.
        for (int i = 0; i < 6; ++i) sheet.text(150 + i % 3 * 100, 115 + i / 3 * 20, letters[i]);
        EXPECT_EQ(all("//w:tbl[w:tblPr/w:bidiVisual]//w:tc"), (Texts{"א", "ב", "ג", "ד", "ה", "7"}));
    }
}

TEST_F(Documents, HaveSuperscriptsAndUnderlinedLinks) {
    begin();
    // text() returns where the words end, so the inner call draws "x" and the outer one sets a
    // smaller "2" right after it, four points higher. The next line has the small figure first,
    // which must not split the paragraph either.
    sheet.text(sheet.text(100, 100, "x"), 96, "2", {.size = 8});
    sheet.text(sheet.text(100, 196, "1", {.size = 8}), 200, "A note");
    const double end = sheet.text(100, 300, "link");
    sheet.line({100, 301.5}, {end, 301.5});
    sheet.link("https://example.org", {100, 290, end - 100, 12});
    EXPECT_EQ(all("//w:r[w:rPr/w:vertAlign/@w:val = 'superscript']"), (Texts{"2", "1"}));
    EXPECT_EQ(all("//w:p[position() < 3]"), (Texts{"x2", "1A note"}));
    EXPECT_EQ(all("//w:hyperlink/w:r[w:rPr/w:u]"), Texts{"link"});
    EXPECT_EQ(ask("count(//v:imagedata)"), "0");
}

TEST_F(Documents, HaveAScanInFrontOfItsWordsOrTheWordsAlone) {
    for (const Mode mode : {Mode::pages, Mode::textOnly}) {
        begin(mode);
        sheet.picture(jpeg, {0, 0, 600, 800});
        sheet.text(100, 30, "Head", {.paint = GlyphRun::invisible});
        sheet.text(100, 100, "Found words", {.paint = GlyphRun::invisible});
        AddParam withoutPictures;
        ASSERT_EQ(renderer->GetAddParam(IKwDocxRenderer::withoutPictures, withoutPictures), S_OK);
        EXPECT_EQ(withoutPictures, AddParam(std::int32_t{mode == Mode::textOnly}));
        // The words are drawn invisibly, yet they mustn't be hidden text in the document, or
        // nobody could find or read them once the picture is gone.
        EXPECT_EQ(all("//w:r[not(w:rPr/w:vanish)]/w:t"), (Texts{"Head", "Found words"}));
        EXPECT_EQ(ask("count(//w:sectPr)"), "1");
        EXPECT_EQ(ask("count(//w:framePr)"), "0");
        EXPECT_EQ(ask("count(//v:shape[v:imagedata][contains(@style, 'z-index:2')])"), mode == Mode::pages ? "1" : "0");
    }
}

TEST_F(Documents, HaveTurnedTextInATableThatFloatsInAContinuousSection) {
    begin();
    sheet.text(100, 100, "The level text of this page");
    sheet.text(40, 700, "Turned", {.angle = 270});
    sheet.text(400, 100, "Upside down", {.angle = 180});
    // Two texts and one picture: the level and the turned words stay text, while those upside down
    // become the picture, as Word has no such text direction.
    EXPECT_EQ(ask("concat(count(//w:t), count(//v:imagedata))"), "21");
    EXPECT_EQ(all("//w:tbl[w:tblPr/w:tblpPr/@w:horzAnchor = 'margin']"), Texts{"Turned"});
    // tblpX counts from the margin, so the left margin is added before turning twips into points.
    // Text that runs upwards has its ascent left of the baseline at 40, here 0.8 of the size 12,
    // which puts the edge at 30.4.
    EXPECT_NEAR(std::stod(ask("(//w:tblpPr/@w:tblpX + //w:pgMar/@w:left) div 20")), 40 - 0.8 * 12, 0.1);
    EXPECT_EQ(all("//w:sectPr/w:type/@w:val"), (Texts{"nextPage", "continuous"}));
    EXPECT_EQ(ask("count(//w:tbl/following-sibling::w:p)"), "2");
}

TEST_F(Documents, HaveOneListForItemsThatAreScaledDifferently) {
    begin();
    double y = 100;
    for (const char* text : {"• iiiiiiii", "• WWWWWW", "• little"}) {
        const graphics::CommandGroup group(*renderer, IKwRenderer::saved);
        renderer->SetFontName("F1");
        renderer->SetFontSize(12);
        graphics::setTransform(*renderer, graphics::Matrix::translation(30, y += 5));
        // The second argument is 10.5, 11 and 11.5 in turn, while the font size set above stays
        // 12.
        for (const auto& run : graphics::shapeText(graphics::findFont("Courier New", false, false), y / 10, text))
            renderer->DrawGlyphs(run.view(GlyphRun::fill));
    }
    // Without different character scales in the first two items, the check below would prove
    // nothing.
    ASSERT_NE(ask("//w:p[1]/w:r//w:w/@w:val"), ask("//w:p[2]/w:r//w:w/@w:val"));
    EXPECT_EQ(all("//w:numId/@w:val"), (Texts{"1", "1", "1"}));
}

// The rectangle over "secret" comes before 11,000 others and must not be forgotten among them.
// Comparing each of the 10,000 small glyphs with each rectangle would take 110 million steps, so a
// slow search shows here as well.
TEST_F(Documents, LackWhatIsBlankedOutUnderAnyNumberOfRectangles) {
    begin();
    sheet.text(100, 100, "secret");
    sheet.rectangle({90, 80, 100, 30}, Sheet::white);
    for (int row = 0; row < 100; ++row) sheet.text(100, 300 + 2 * row, std::string(100, 'x'), {.size = 2});
    for (int layer = 0; layer < 11'000; ++layer) sheet.rectangle({0, 200, 600, 600}, Sheet::white);
    sheet.text(100, 50, "shown");
    EXPECT_EQ(all("//w:t"), Texts{"shown"});
}

TEST_F(Documents, LackWhatLiesUnderTheRectanglesOfOnePathButNotInItsHoles) {
    begin();
    sheet.text(100, 100, "secret");
    sheet.text(100, 300, "framed");
    graphics::Path bars = graphics::Path::rectangle({90, 80, 100, 30}),
                   frame = graphics::Path::rectangle({80, 270, 120, 50});
    bars.append(graphics::Path::rectangle({90, 105, 100, 30}), {});
    // Mirroring moves the rectangle from -190..-90 to 90..190, inside the frame, and reverses its
    // direction. It is thus a hole by the nonzero rule as well as by even-odd, and "framed" shows
    // through it.
    frame.append(graphics::Path::rectangle({-190, 280, 100, 30}), graphics::Matrix::scaling(-1, 1));
    sheet.fill(bars);
    sheet.fill(frame);
    EXPECT_EQ(all("//w:t"), Texts{"framed"});
}

TEST_F(Documents, LackOnlyTheGlyphWhosePlaceIsNoNumber) {
    begin();
    // Only the middle glyph has a NaN among its coordinates. The call must still succeed and keep
    // its neighbors.
    const Glyph glyphs[] = {{0, 50, 50, 2, 1, 0, 1}, {0, std::nanf(""), 50, 2, 1, 1, 1}, {0, 52, 50, 2, 1, 2, 1}};
    EXPECT_EQ(renderer->DrawGlyphs({.text = "abc", .glyphs = glyphs, .paint = GlyphRun::invisible}), S_OK);
    EXPECT_EQ(all("//w:t"), Texts{"ac"});
}

TEST_F(Documents, FailOnAFullDiskFromThenOn) {
    begin();
    HRESULT code = S_OK;
    {
        const FullDisk disk(1000);
        // The bound ends the loop if the error never comes; the check after it then fails instead
        // of the test hanging.
        for (int page = 0; page < 10'000 && code == S_OK; ++page) {
            sheet.text(100, 100, "A page");
            code = renderer->NewPage();
        }
    }
    EXPECT_EQ(code, errorFileAccess);
    // The full disk went out of scope with the block above, yet the first error must stick, since
    // a document with a gap in it can't be completed.
    EXPECT_EQ(renderer->NewPage(), code);
    EXPECT_EQ(renderer->Finish(), code);
    EXPECT_NE(renderer->LastError().find("document.xml"), std::string::npos) << renderer->LastError();
}

}  // namespace
}  // namespace folioport::docxrenderer
