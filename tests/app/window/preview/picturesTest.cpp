#include "app/frames/preview/PagePictures.h"
#include "app/frames/preview/TThreadWaitThumbnail.h"
#include "tests/app/window/preview/PreviewTest.h"

namespace folioport::window {
namespace {

TEST(PagePicturesTest, KeepWhatWasShownLastInABoundedRoom) {
    PagePictures pictures;
    const QImage picture(1024, 1024, QImage::Format_RGB32);  // 4 MB
    for (int page = 0; page < 100; ++page) {
        pictures.insert({1, page, false}, picture);
        EXPECT_FALSE(pictures.find({1, 0, false}).isNull());
    }
    int kept = 0;
    for (int page = 0; page < 100; ++page) kept += !pictures.find({1, page, false}).isNull();
    EXPECT_EQ(kept, PagePictures::mostMegabytes / 4 - 1);
    EXPECT_TRUE(pictures.find({1, 1, false}).isNull());
    EXPECT_FALSE(pictures.find({1, 99, false}).isNull());
}

TEST_F(PreviewTest, DrawsWhatIsWantedLastInItsOrder) {
    const Document document = open(pdf("a.pdf", 9));
    ASSERT_TRUE(document);
    using Jobs = std::vector<TThreadWaitThumbnail::Job>;
    Jobs drawn;
    TThreadWaitThumbnail thread;
    thread.OnPicture = [&](const TThreadWaitThumbnail::Job& job, const QImage& picture, const QString&) {
        EXPECT_EQ(picture.size(), job.size);
        drawn.push_back(job);
    };
    const auto jobs = [](std::initializer_list<int> pages) {
        Jobs jobs;
        for (const int page : pages) jobs.push_back({{1, page, false}, {3000, 3000 + page}});
        return jobs;
    };
    thread.SetOfficeFile(document->file);
    thread.setJobs(jobs({0, 1, 2, 3}));
    thread.setJobs(jobs({7, 5, 8}));
    ASSERT_TRUE(waitFor([&] { return drawn.size() >= 3; }));
    EXPECT_EQ(drawn, jobs({7, 5, 8}));

    thread.setJobs(jobs({1, 2}));
    thread.Shutdown();
    QTest::qWait(20);
    EXPECT_EQ(drawn.size(), 3u);
}

}  // namespace
}  // namespace folioport::window
