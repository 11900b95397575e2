#include <future>

#include "platform/object/create.h"
#include "tests/components/layout/LayoutTest.h"

namespace folioport::layout {
namespace {

class CKwOfficeViewerTest : public LayoutTest, public ViewerListener {
protected:
    CKwOfficeViewerTest() {
        viewer->SetDrawingXml(drawingXmlOf(paragraphs(200)));
        viewer->SetCommandRenderer(recorded);
    }

    /// A second end would throw, since the promise is kept.
    void OnComplete(HRESULT result) override {
        if (atEnd) atEnd();
        end.set_value(result);
    }
    void OnProgress(std::int32_t percent) override { progress.push_back(percent); }
    void OnCompletePage() override {
        EXPECT_EQ(recorded->PagesCount(), ++heardPages);
        if (atSecondPage && heardPages == 2) atSecondPage();
    }
    HRESULT result() { return ended.get(); }

    std::function<void()> atSecondPage, atEnd;
    std::promise<HRESULT> end;
    std::future<HRESULT> ended = end.get_future();
    std::vector<std::int32_t> progress;
    std::int32_t heardPages = 0;
    Ref<IKwDocumentRenderer> recorded = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    Ref<IKwOfficeViewer> viewer = create<IKwOfficeViewer>("CKwOfficeViewer");
    Subscription subscription = viewer->Subscribe(*this);
};

TEST_F(CKwOfficeViewerTest, GoesOnAfterASuspensionAndMayBeReleasedAtItsEnd) {
    std::promise<void> suspended;
    atSecondPage = [&] { viewer->Suspend(), suspended.set_value(); };
    atEnd = [&] { viewer = nullptr; };
    IKwOfficeViewer& running = *viewer;
    ASSERT_EQ(running.Start(), S_OK);
    suspended.get_future().wait();
    EXPECT_EQ(running.Start(), errorUnexpected);
    EXPECT_EQ(ended.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
    EXPECT_EQ(recorded->PagesCount(), 2);
    running.Resume();
    EXPECT_EQ(result(), S_OK);
    EXPECT_TRUE(progress.size() == 5 && std::ranges::is_sorted(progress) && progress[0] < 50 && progress[4] == 100);
}

TEST_F(CKwOfficeViewerTest, AStopBeforeTheStartCountsForIt) {
    viewer->Stop();
    ASSERT_EQ(viewer->Start(), S_OK);
    EXPECT_EQ(result(), E_ABORT);
    EXPECT_EQ(heardPages, 0);
}

TEST_F(CKwOfficeViewerTest, AStopInTheMiddleKeepsTheCompletePages) {
    atSecondPage = [&] { viewer->Stop(); };
    ASSERT_EQ(viewer->Start(), S_OK);
    EXPECT_EQ(result(), E_ABORT);
    EXPECT_EQ(recorded->PagesCount(), 2);
}

TEST_F(CKwOfficeViewerTest, LettingGoEndsASuspendedLayoutAndWaitsForIt) {
    viewer->Suspend();
    ASSERT_EQ(viewer->Start(), S_OK);
    viewer = nullptr;
    ASSERT_EQ(ended.wait_for(std::chrono::seconds(0)), std::future_status::ready);
    EXPECT_EQ(result(), E_ABORT);
}

TEST_F(CKwOfficeViewerTest, TellsWhyItCannotLayOut) {
    viewer->SetDrawingXml("");
    EXPECT_EQ(viewer->Start(), errorUnexpected);
    viewer->SetDrawingXml("<html/>");
    viewer->SetCommandRenderer({});
    EXPECT_EQ(viewer->Start(), errorUnexpected);
    viewer->SetCommandRenderer(recorded);
    ASSERT_EQ(viewer->Start(), S_OK);
    EXPECT_EQ(result(), errorFileFormat);
    EXPECT_NE(viewer.as<IKwLastError>()->LastError(), "");
}

TEST_F(CKwOfficeViewerTest, RefusesMoreTextThanItsFileCanHold) {
    std::string runs;
    for (int i = 0; i < 5000; ++i) runs += run("a", i % 2 == 0 ? "<w:b/>" : "");
    const struct {
        const char* kind;
        std::string body;
        HRESULT result = errorFileFormat;
    } cases[] = {{"letters", paragraph(std::string(90'000, 'a'))},
                 {"runs", paragraph(runs)},
                 {"paragraphs", paragraphs(2000)},
                 {"pages that are counted first", paragraph(field("NUMPAGES")) + paragraphs(700), S_OK}};
    for (const auto& [kind, body, expected] : cases) {
        end = {};
        ended = end.get_future();
        viewer->SetDrawingXml(drawingXmlOf(body));
        recorded.as<IKwRenderer>()->SetAddParam("FileSize", -999'000.0);  // leaves 5 milliseconds
        ASSERT_EQ(viewer->Start(), S_OK);
        EXPECT_EQ(result(), expected) << kind;
        EXPECT_EQ(viewer.as<IKwLastError>()->LastError(),
                  expected == S_OK ? "" : "all pages together are too complex for so small a file");
    }
}

}  // namespace
}  // namespace folioport::layout
