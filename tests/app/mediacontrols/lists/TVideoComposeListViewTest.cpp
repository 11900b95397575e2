/*
 * Runs the list of video transitions in a window and judges it by pixels of its picture and by
 * log.count, the number of frames rendered so far. The fixture gives the list a black and a white
 * image, so the gray of an item tells how far its transition has come. The count tells playing
 * from resting: it grows while the item under the pointer plays and stands still otherwise.
 */
#include <QScrollBar>

#include "app/mediacontrols/lists/effects/TVideoComposeListView.h"
#include "tests/app/mediacontrols/lists/CountingTransforms.h"
#include "tests/app/mediacontrols/lists/ListWindow.h"

namespace folioport::mediacontrols {
namespace {

class EffectList : public testing::Test {
protected:
    EffectList() {
        images.Add(filled(Qt::black));
        images.Add(filled(Qt::white));
        list.view->SetLargeImages(&images);
        // A negative category lists the effects of every category, here four.
        list.view->Fill(-5);
    }

    int gray(int index) { return list.at(list.pictureOf(index)).red(); }

    // The list works with log and images, so both are declared before it: members are destroyed in
    // reverse order and the list goes first.
    CountingTransforms::Log log;
    ImageList images;
    ListWindow<TVideoComposeListView> list{std::make_unique<ImageCompose3>(),
                                           std::make_unique<CountingTransforms>(log)};
};

TEST_F(EffectList, ListsTheCatalogue) {
    EXPECT_EQ(list.view->GetCount(), 4);
    EXPECT_EQ(list.view->GetItem(3)->Caption(), "From the top");
    EXPECT_EQ(list.view->currentIndex().row(), 0);
    EXPECT_EQ(list.view->GetCategoryName(1), "Wipes");
    EXPECT_EQ(list.view->GetEffectID(1, 0), 2);
    for (const int none : {-2, 2}) {
        EXPECT_EQ(list.view->GetEffectsCount(none), 0);
        EXPECT_EQ(list.view->GetEffectName(none, 0), QString());
    }
    list.view->Fill(1);
    EXPECT_EQ(list.view->GetItem(0)->Caption(), "From the left");
}

TEST_F(EffectList, PlaysWhatIsUnderThePointer) {
    EXPECT_EQ(gray(0), 0);  // "None"
    // At rest the item shows a frame on the way from black to white: 89 of 255 is about 35
    // percent.
    EXPECT_NEAR(gray(1), 89, 1);
    const QImage atRest = list.picture();
    list.hover(1);
    EXPECT_TRUE(QTest::qWaitFor([&] { return gray(1) > 120; }));
    // The comparison starts at the left edge of item 2, which leaves out the playing item 1.
    const int neighbours = list.view->visualRect(list.view->model()->index(2, 0)).x();
    EXPECT_EQ(list.picture().copy(neighbours, 0, 400, 100), atRest.copy(neighbours, 0, 400, 100));
    list.hover(2);
    EXPECT_NEAR(gray(1), 89, 1);
    list.leave();
    EXPECT_EQ(list.picture(), atRest);

    const int rendered = log.count;
    QTest::qWait(50);
    list.picture();
    EXPECT_EQ(log.count, rendered);
}

TEST_F(EffectList, GoesOnWithWhateverComesUnderThePointer) {
    const auto plays = [&] {
        // More than two new frames are asked for, because a single repaint may render one without
        // anything playing. A false result takes the full 500 ms.
        const int rendered = log.count;
        return QTest::qWaitFor([&] { return log.count > rendered + 2; }, 500);
    };
    list.hover(1);
    list.view->Fill(1);  // "From the top" is there now
    EXPECT_TRUE(plays());
    list.view->Fill(0);
    for (int number = 0; number < 100; ++number) list.view->AddItem("Cross-fade", 1);
    // Category 0 has two effects of its own, and 100 were added.
    list.view->SetItemsCount(102);
    list.hover(0);  // "None"
    EXPECT_FALSE(plays());
    // Scrolling puts another item under a pointer that does not move, so no mouse event announces
    // it.
    list.view->verticalScrollBar()->setValue(list.view->verticalScrollBar()->maximum());
    EXPECT_TRUE(plays());
    list.view->setEnabled(false);
    EXPECT_FALSE(plays());
    list.view->setEnabled(true);
    list.hover(1);
    list.view->Clear();
    EXPECT_FALSE(plays());

    // The handler empties the list from inside the call that hands it an item, so the list must
    // not rely on that item afterwards.
    list.view->OnData = [&](TVideoComposeListView* view, TVideoComposeListItem*) { view->Clear(); };
    list.view->Fill(-1);
    list.picture();
    EXPECT_EQ(list.view->GetCount(), 0);
}

TEST_F(EffectList, RendersOnlyWhatIsSeen) {
    for (int number = 0; number < 100'000; ++number) list.view->AddItem("Cross-fade", 1);
    list.view->SetItemsCount(100'004);
    // Counting starts after the items are added, so only the painting is measured.
    log.count = 0;
    list.picture();
    EXPECT_GT(log.count, 10);
    EXPECT_LT(log.count, 100);
}

TEST_F(EffectList, LeavesPicturesOutThatCannotBeMade) {
    const QColor ground = list.view->palette().color(QPalette::Base);
    log.fails = true;
    list.view->Fill(-1);
    EXPECT_EQ(list.at(list.pictureOf(1)), ground);

    ImageList single;
    single.Add(filled(Qt::red));
    log.fails = false;
    list.view->SetLargeImages(&single);
    list.view->Fill(-1);
    EXPECT_EQ(list.at(list.pictureOf(0)), ground);
    // Fill is not called again: the second image is enough for the picture to appear.
    single.Add(filled(Qt::red));
    EXPECT_EQ(list.at(list.pictureOf(0)), QColor(Qt::red));
    // single is destroyed before the list, so the list has to let go of it first.
    list.view->SetLargeImages(nullptr);

    ListWindow<TVideoComposeListView> empty(nullptr, nullptr);
    empty.view->SetLargeImages(&images);
    empty.view->Fill(-1);
    EXPECT_EQ(empty.view->GetCount(), 0);
}

}  // namespace
}  // namespace folioport::mediacontrols
