#include <QLineEdit>
#include <QScreen>
#include <QScrollBar>
#include <QWindow>

#include "app/controls/SkinScrollBar.h"
#include "app/frames/preview/PageStrip.h"
#include "app/frames/preview/PageView.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "components/dispatch/CKwOfficeFile.h"
#include "tests/app/window/preview/PreviewTest.h"
#include "tests/outputOf.h"

namespace folioport::window {
namespace {

constexpr int fitPage = tagDcmPreview::fitPage;

TEST_F(PreviewTest, ShowsAPageAsSharpAsTheScreen) {
    const auto path = pdf("a.pdf", 3);
    ASSERT_TRUE(open(path));
    preview.ApplyZoomCommand(fitPage);
    preview.GoToPage(1);
    ASSERT_EQ(QGuiApplication::screens().last()->devicePixelRatio(), 2);
    for (QScreen* screen : QGuiApplication::screens()) {
        preview.windowHandle()->setScreen(screen);
        const auto judged = folder.path() / "page.png";
        const auto looksRight = [&] {
            const QImage shown = page();
            outputOf("mutool draw -w " + std::to_string(shown.width()) + " -h " + std::to_string(shown.height()) +
                     " -o '" + judged.string() + "' '" + path.string() + "' 2");
            return shown.width() > 400 * screen->devicePixelRatio() && difference(shown, QImage(judged.c_str())) < 0.5;
        };
        EXPECT_TRUE(waitFor(looksRight)) << screen->devicePixelRatio();
    }
}

TEST_F(PreviewTest, GoesFromPageToPageInEveryWay) {
    ASSERT_TRUE(open(pdf("a.pdf", 9)));
    preview.ApplyZoomCommand(fitPage);
    auto* strip = child<PageStrip>("PagesContainer");
    auto* number = child<QLineEdit>("edtPage");
    const auto click = [](QWidget* widget, QPoint place = {}) { QTest::mouseClick(widget, Qt::LeftButton, {}, place); };
    const auto key = [&](Qt::Key key) { QTest::keyClick(pageArea(), key); };
    const QPoint middle = pageArea()->rect().center();
    const struct {
        const char* way;
        std::function<void()> go;
        int page;
    } steps[] = {
        {"button", [&] { click(child("btnNextPage")); }, 1},
        {"field", [&] { number->selectAll(), QTest::keyClicks(number, "5"), QTest::keyClick(number, Qt::Key_Return); },
         4},
        {"page that there isn't",
         [&] { number->selectAll(), QTest::keyClicks(number, "77"), QTest::keyClick(number, Qt::Key_Return); }, 8},
        {"past the end", [&] { key(Qt::Key_PageDown); }, 8},
        {"home", [&] { key(Qt::Key_Home); }, 0},
        {"wheel", [&] { wheel(pageArea(), middle, -1); }, 1},
        {"wheel back", [&] { wheel(pageArea(), middle, 1); }, 0},
        {"thumbnail",
         [&] {
             click(strip, {60, 230});
         },
         1},
        {"keys of the strip", [&] { QTest::keyClick(strip, Qt::Key_Down); }, 2},
        {"page down", [&] { key(Qt::Key_PageDown); }, 3},
        {"right", [&] { key(Qt::Key_Right); }, 4},
        {"up", [&] { key(Qt::Key_Up); }, 3},
        {"end", [&] { key(Qt::Key_End); }, 8},
        {"command", [&] { preview.GoToPage(TFrameDocumentPreview::previousPage); }, 7},
    };
    for (const auto& step : steps) {
        step.go();
        EXPECT_EQ(preview.GetCurrentPage(), step.page) << step.way;
        EXPECT_EQ(number->text().toInt(), step.page + 1) << step.way;
        EXPECT_TRUE(strip->View()->GetSelectedItems()->IsSelected(step.page)) << step.way;
    }
}

TEST_F(PreviewTest, HasTheNextPageReadyAndAStandInForTheOthers) {
    ASSERT_TRUE(open(pdf("a.pdf", 9)));
    preview.ApplyZoomCommand(fitPage);
    const auto hasSquare = [&] { return difference(page(), QImage(page().size(), QImage::Format_RGB32)) < 254; };
    ASSERT_TRUE(waitFor(hasSquare));
    auto* strip = child<PageStrip>("PagesContainer");
    ASSERT_TRUE(waitFor([&] { return !strip->thumbnailOf(2).isNull(); }));  // the last to come
    preview.GoToPage(1);
    const QImage atOnce = page();
    QTest::qWait(100);
    EXPECT_EQ(page(), atOnce);
    preview.GoToPage(3);
    EXPECT_TRUE(hasSquare());
}

TEST_F(PreviewTest, ZoomsAroundThePointer) {
    ASSERT_TRUE(open(pdf("a.pdf", 1)));
    preview.ApplyZoomCommand(200);
    // The upper left corner of the square, at 20 and 100 points; none while a stretched picture stands in for the page.
    const auto corner = [&] {
        const QImage picture = pageArea()->grab().toImage();
        for (int y = 2; y < picture.height(); ++y) {
            for (int x = 2; x < picture.width(); ++x) {
                if (qGray(picture.pixel(x, y)) >= 30) continue;
                const bool isSharp = qGray(picture.pixel(x - 2, y)) > 225 && qGray(picture.pixel(x, y - 2)) > 225;
                return isSharp ? QPoint(x, y) : QPoint();
            }
        }
        return QPoint();
    };
    ASSERT_TRUE(waitFor([&] { return !corner().isNull(); }));
    const QPoint before = corner();
    wheel(pageArea(), before, 1, Qt::ControlModifier);
    QTest::qWait(50);
    ASSERT_TRUE(waitFor([&] { return !corner().isNull(); }));
    EXPECT_LE((corner() - before).manhattanLength(), 3);
    EXPECT_EQ(child<PageView>("PageView")->zoom(), 300);

    QTest::mousePress(pageArea(), Qt::LeftButton, {}, {300, 300});
    QTest::mouseMove(pageArea(), {280, 270});
    QTest::mouseRelease(pageArea(), Qt::LeftButton, {}, {280, 270});
    EXPECT_LE((corner() - before - QPoint(-20, -30)).manhattanLength(), 3);
}

TEST_F(PreviewTest, RemembersWhereEachDocumentWasLeft) {
    const Document first = open(pdf("a.pdf", 9));
    ASSERT_TRUE(first);
    preview.GoToPage(2);
    preview.ApplyZoomCommand(400);
    auto* view = child<PageView>("PageView");
    view->verticalScrollBar()->setValue(70);
    ASSERT_TRUE(open(pdf("b.pdf", 2)));
    EXPECT_EQ(preview.GetCurrentPage(), 0);
    EXPECT_EQ(view->zoom(), tagDcmPreview::fitWidth);
    preview.SetDocument(first);
    EXPECT_EQ(preview.GetCurrentPage(), 2);
    EXPECT_EQ(view->zoom(), 400);
    EXPECT_EQ(view->verticalScrollBar()->value(), 70);
}

TEST_F(PreviewTest, IsReachedWithTheTabKeyInReadingOrder) {
    ASSERT_TRUE(open(pdf("a.pdf", 3)));
    preview.activateWindow();
    preview.GoToPage(1);
    preview.SetTargetFormat(fileType::pdf);
    ASSERT_TRUE(waitFor([&] { return child("btnBanner")->isVisible(); }));  // once the document is prepared
    child("PagesContainer")->setFocus();
    QStringList names;
    for (int press = 0; press < 10; ++press) {
        names += QApplication::focusWidget()->objectName();
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    }
    EXPECT_EQ(names.join(' ').toStdString(),
              "PagesContainer btnBanner PageView btnPrevPage edtPage btnNextPage btnZoomOut btnZoom btnZoomIn "
              "PagesContainer");
}

TEST_F(PreviewTest, MovesTheStripByOnePageForANotch) {
    ASSERT_TRUE(open(pdf("a.pdf", 9)));
    auto* strip = child<PageStrip>("PagesContainer");
    ASSERT_TRUE(waitFor([&] { return strip->VerticalScrollBar()->isVisible(); }));
    wheel(strip, {60, 200}, -1);
    const int page = strip->View()->GetItemRect(1).y() - strip->View()->GetItemRect(0).y();
    EXPECT_TRUE(waitFor([&] { return strip->View()->ScrollOffsetY() == page; })) << strip->View()->ScrollOffsetY();
}

/// Can't draw its second page.
struct SpoiltFile : CKwOfficeFile {
    HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override {
        return page == 1 ? errorFileFormat : CKwOfficeFile::DrawPage(page, frame, stop);
    }
};

TEST_F(PreviewTest, LeavesASheetBlankThatCannotBeDrawn) {
    auto* view = child("PageView");
    ASSERT_TRUE(open(pdf("huge.pdf", 1, "[0 0 100000000 100000000]")));
    EXPECT_TRUE(view->accessibleDescription().contains("no usable size"));

    const auto file = make<SpoiltFile>();
    file->SetTempDirectory(folder.path());
    ASSERT_EQ(file->OpenFile(pdf("a.pdf", 3), ""), S_OK);
    ASSERT_EQ(file->Load(nullptr, {}), S_OK);
    preview.SetDocument(std::make_shared<TDocumentInfo>(7, folder.path() / "a.pdf", fileType::pdf, file));
    for (const int page : {0, 1, 2}) {
        preview.GoToPage(page);
        EXPECT_TRUE(waitFor([&] { return view->accessibleDescription().contains("can't be shown") == (page == 1); }));
    }
}

}  // namespace
}  // namespace folioport::window
