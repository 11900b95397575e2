/*
 * Takes the renderer through its whole course, from settings and pages to Finish(), and checks the
 * codes it answers, the document.xml and the media files. begin() empties the destination and
 * opens the first page. The first question about the document finishes it and keeps it loaded, so
 * all drawing has to come before that. The tests cover calls out of turn, failed writing, sharing
 * of equal pictures, stacking and limits.
 */
#include <functional>
#include <random>

#include "components/docxrenderer/thresholds.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/components/docxrenderer/DrawnDocumentTest.h"

namespace folioport::docxrenderer {
namespace {

class RendererTest : public DrawnDocumentTest {
protected:
    std::vector<std::string> mediaFiles() {
        document();
        std::vector<std::string> files;
        std::error_code none;
        // The error code keeps a missing folder from throwing: the loop then has nothing to visit,
        // as when only text is written. The order of the files is unspecified, so tests compare
        // counts or a single file.
        for (const auto& entry : std::filesystem::directory_iterator(pivot() / "word/media", none))
            files.push_back(readFile(entry.path()));
        return files;
    }

    const std::shared_ptr<const Picture> jpeg =
        graphics::pictureOfFile(graphics::encodeJpeg({Picture::gray, 8, 8, std::string(64, '\x80')}));
};

TEST_F(RendererTest, RefusesCallsOutOfTurn) {
    // The last of these is sound XML but lacks a destination. After such refusals a page cannot be
    // begun either.
    for (const char* settings : {"", "no XML", "<DocxRenderer textformatting='3'/>"})
        EXPECT_EQ(renderer->SetSettings(settings), E_INVALIDARG) << settings;
    EXPECT_EQ(renderer->NewPage(), E_INVALIDARG);

    ASSERT_EQ(renderer->SetSettings("<DocxRenderer destinationpath='" + pivot().string() + "'/>"), S_OK);
    EXPECT_EQ(renderer->CommandDrawText("early", 10, 10, 0, 0, 0), E_INVALIDARG);
    EXPECT_EQ(renderer->DrawPicture(jpeg, 0, 0, 9, 9), E_INVALIDARG);
    EXPECT_EQ(renderer->AddLink("#a", 0, 0, 9, 9, IKwRenderer::noFrame), E_INVALIDARG);
    EXPECT_EQ(renderer->Finish(), errorNothingToSave);

    EXPECT_EQ(renderer->NewPage(), S_OK);
    EXPECT_EQ(renderer->Finish(), S_OK);
    // The first Finish() used up the page, though it was empty, so nothing is left to save.
    EXPECT_EQ(renderer->Finish(), errorNothingToSave);
}

TEST_F(RendererTest, AFileThatCannotBeWrittenFailsEveryLaterCall) {
    begin();
    sheet.picture(jpeg, {100, 100, 50, 50});
    std::filesystem::create_directories(pivot() / "word");
    // A plain file takes the name that the folder of pictures needs, so the picture cannot be
    // written.
    writeFile(pivot() / "word/media", "in the way");
    sheet.newPage();
    EXPECT_EQ(renderer->Finish(), errorFileAccess);

    // With the obstacle gone, the errors below can only come from the renderer remembering its
    // failure.
    std::filesystem::remove(pivot() / "word/media");
    EXPECT_EQ(renderer->NewPage(), errorFileAccess);
    EXPECT_EQ(renderer->Finish(), errorFileAccess);
    EXPECT_NE(renderer->LastError().find("media"), std::string::npos) << renderer->LastError();
}

TEST_F(RendererTest, OneJpegOnThreePagesIsOneFile) {
    for (const Mode mode : {Mode::pages, Mode::flow, Mode::textOnly}) {
        begin(mode);
        for (int page = 0; page < 3; ++page) {
            if (page > 0) sheet.newPage();
            // Widths of 50, 51 and 52 points make three different shapes that must share one file.
            sheet.picture(jpeg, {100, 100, 50.0 + page, 50});
        }
        EXPECT_EQ(mediaFiles(), std::vector(mode == Mode::textOnly ? 0 : 1, jpeg->bytes));
        EXPECT_EQ(ask("count(//v:imagedata)"), mode == Mode::textOnly ? "0" : "3");
    }
}

TEST_F(RendererTest, EqualDrawingsOfPagesArePaintedOnce) {
    const graphics::Box box{100, 100, 200, 200};
    graphics::Path rings;
    rings.arcTo(box, 0, 360);
    rings.arcTo({150, 150, 100, 100}, 0, 360);
    const std::vector<std::function<void()>> drawings{
        [&] { sheet.fill(rings); },
        [&] { sheet.fill(rings, Sheet::red); },
        [&] { sheet.stroke(rings); },
        [&] { sheet.stroke(rings, 2); },
        [&] {
            sheet.clip({100, 100, 150, 150}), sheet.fill(rings);
        },
    };
    begin();
    for (const auto& draw : drawings) {
        std::array<double, 2> costs;
        for (double& cost : costs) {
            constexpr double most = 1e12;
            graphics::Workload work;
            work.restart(most, "");
            // Each drawing starts with a fresh allowance, and what is missing from it afterwards
            // is the cost. The page is ended before that is read, so that work done at its end
            // counts too.
            renderer->setWorkload(work);
            draw();
            renderer->EndCommand(IKwRenderer::page);
            cost = most - work.remaining();
            sheet.newPage();
        }
        // The same drawing on the following page must cost less than half.
        EXPECT_LT(costs[1], costs[0] / 2) << &draw - drawings.data();
    }
    // Colour, kind of painting, pen width and clip must all tell drawings apart; ignoring one of
    // them would leave fewer than five files.
    EXPECT_EQ(mediaFiles().size(), drawings.size());
}

TEST_F(RendererTest, PicturesBehindTheTextKeepTheirOrder) {
    begin();
    sheet.rectangle({0, 0, 600, 800}, Sheet::green);
    sheet.rectangle({100, 100, 50, 16}, Sheet::red);
    sheet.text(102, 112, "On top");
    const std::vector<std::string> styles = all("//v:shape/@style");
    ASSERT_EQ(styles.size(), 2);
    // The ground was drawn first and gets the lower number, and both stay negative to lie behind
    // the text.
    EXPECT_TRUE(styles[0].ends_with("z-index:-2")) << styles[0];
    EXPECT_TRUE(styles[1].ends_with("z-index:-1")) << styles[1];
}

TEST_F(RendererTest, PlacesThatAreNoNumbersOrFarAwayCostOnlyThemselves) {
    begin();
    // NaN fails every ordered comparison, so a check such as "greater than the limit" alone would
    // let it pass.
    for (const double far : {std::nan(""), 1e308, -1e308, 1e30}) {
        sheet.line({100, 100}, {far, 100});
        sheet.line({100, 150}, {200, 150}, far);
        sheet.rectangle({far, far, 10, far});
        sheet.oval({100, 100, far, far});
        sheet.picture(jpeg, {100, 100, far, far});
        sheet.link("https://example.org", {0, 0, far, far});
        sheet.anchor("far", far, far);
    }
    sheet.text(100, 50, "Sound");
    EXPECT_EQ(all("//w:t"), std::vector<std::string>{"Sound"});
}

TEST_F(RendererTest, AFullPageStillTakesText) {
    begin();
    // A hundred targets of this length use up the allowance for drawings, apart from at most 99
    // bytes lost in the division. The oval then finds no room, but the text is still taken.
    const std::string target(threshold::mostDrawingBytes / 100, 'x');
    for (int link = 0; link < 100; ++link) sheet.link(target, {-20, -20, 10, 10});
    sheet.oval({100, 100, 50, 50});
    sheet.text(100, 50, "Sound");
    EXPECT_EQ(all("//w:t"), std::vector<std::string>{"Sound"});
    EXPECT_EQ(ask("count(//v:shape)"), "0");
}

TEST_F(RendererTest, TooManyRulesAreOnePicture) {
    begin();
    // Seeded by default, so each run draws the same rules.
    std::minstd_rand random;
    for (int rule = 0; rule < 100'000; ++rule) {
        const graphics::Point start{50.0 + random() % 200, 100.0 + random() % 200};
        // Horizontal and vertical rules of 9 points alternate, as the borders of a table might,
        // but there are too many to be made into one.
        sheet.line(start, start + (rule % 2 ? graphics::Point{9, 0} : graphics::Point{0, 9}));
    }
    sheet.text(60, 120, "one");
    sheet.text(160, 220, "two");
    EXPECT_EQ(ask("count(//w:tbl)"), "0");
    EXPECT_EQ(mediaFiles().size(), 1);
}

}  // namespace
}  // namespace folioport::docxrenderer
