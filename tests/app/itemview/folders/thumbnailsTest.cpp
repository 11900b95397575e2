/*
 * Tests the way from a file on disk to the thumbnail held by its item. Drawing starts it:
 * AskingItemView asks for a thumbnail whenever a picture is drawn, the result comes later, and the
 * tests wait for it in the event loop. The fixture joins a ShownFolder, a view and a container in
 * a window. The tests cover sizes, unreadable and rewritten files, a change of folder, the limit
 * on thumbnails kept, and destruction during a load.
 */
#include <sys/stat.h>

#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "graphics/pictures/encodePicture.h"
#include "tests/app/itemview/ViewWindow.h"
#include "tests/app/itemview/folders/ShownFolder.h"
#include "tests/graphics/metafiles/madeMetafiles.h"

namespace folioport::itemview {
namespace {

using namespace std::string_literals;

/// Asks for a thumbnail of each item that it has to draw.
class AskingItemView : public UcpItemView {
public:
    void DrawItem(UcpItem* item, UcpDrawDescriptor*, UcpItemStateFlags) override {
        if (auto* picture = dynamic_cast<UcpImageFileItem*>(item)) picture->LoadThumbnail({100, 100}, Container());
    }
};

class Thumbnails : public testing::Test {
protected:
    Thumbnails() {
        view.SetIdleInterval(0);
        container.SetView(&view);
        container.SetItemView(&itemView);
        container.SetCollection(folder.files.get());
    }

    QSize sizeOf(const std::string& name) const {
        const auto* picture = folder.picture(name);
        // Without an item or a thumbnail the size is invalid and equals none that a test waits
        // for, so waiting can start before anything is loaded.
        return picture && picture->GraphicContainer() ? picture->GraphicContainer()->GetGraphic().size() : QSize();
    }
    bool isSettled() const {
        for (int index = 0; index < folder.files->GetCount(); ++index) {
            const auto* picture = dynamic_cast<UcpImageFileItem*>(folder.files->GetItem(index));
            // A picture is done when it has a thumbnail or is marked to be skipped. Items of other
            // kinds don't count, so a folder without pictures is settled at once.
            if (picture && !picture->SkipLoadingThumbnail() && !picture->GraphicContainer()) return false;
        }
        return true;
    }

    static std::string png(int width, int height, QColor color = Qt::red) {
        graphics::Frame frame{width, height};
        for (int pixel = 0; pixel < width * height; ++pixel) {
            for (const int part : {color.red(), color.green(), color.blue(), color.alpha()})
                frame.pixels.push_back(part);
        }
        return graphics::encodePng(frame);
    }

    // Declared first and so destroyed last: the window with its container goes before the views,
    // and the collection outlives them all.
    ShownFolder folder;
    UcpWrappedLineView view;
    AskingItemView itemView;
    ViewWindow window{{600, 400}};
    // Refers into window, so it has to be declared after it and must not be used once
    // window.container is reset.
    UcpContainer& container = *window.container;
};

TEST_F(Thumbnails, CoverTheSizeAskedFor) {
    /// Its left half is red, and belongs to the top.
    const std::string jpeg = [] {
        Picture picture{Picture::rgb, 400, 200};
        for (int pixel = 0; pixel < 400 * 200; ++pixel) picture.bytes += pixel % 400 < 200 ? "\xFF\0\0"s : "\0\0\xFF"s;
        const std::string exif = "Exif\0\0II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0\x06\0\0\0\0\0\0\0"s;
        // The segment goes in behind the first two bytes of the JPEG. Its length counts the two
        // length bytes too, hence the + 2. The upper one is fixed at zero, so the sum has to stay
        // below 256.
        return graphics::encodeJpeg(picture).insert(2, "\xFF\xE1\0"s + static_cast<char>(exif.size() + 2) + exif);
    }();
    // Name, content, size of the picture and size of its thumbnail. The smaller side comes down to
    // 100 and nothing is enlarged: 400 x 200 gives 200 x 100, 333 x 1001 gives 100 x 300, and 30 x
    // 70 stays. The strip is the exception. Covering 100 x 100 would make it about 19802 wide, so
    // it is fitted inside instead.
    const std::tuple<const char*, std::string, QSize, QSize> cases[] = {
        {"wide.png", png(400, 200), {400, 200}, {200, 100}},
        {"high.png", png(30, 70), {30, 70}, {30, 70}},
        {"odd.png", png(333, 1001), {333, 1001}, {100, 300}},
        {"line.png", png(10'000, 1), {10'000, 1}, {10'000, 1}},
        {"strip.png", png(20'000, 101), {20'000, 101}, {100, 1}},
        {"turned.jpg", jpeg, {200, 400}, {100, 200}},
        {"drawing.emf", graphics::emf::file(graphics::emf::rectangle({0, 0, 40, 40})), {302, 151}, {200, 100}},
    };
    for (const auto& [name, content, size, thumbnail] : cases) folder.write(name, content);
    folder.write("damaged.png", png(400, 200).substr(0, 60));
    folder.write("text.png", "text");
    folder.write("text.txt", "text");
    // Opening a pipe for reading blocks until somebody writes to it, so a load that simply opened
    // this one would never end.
    mkfifo((folder.path() / "pipe.png").c_str(), 0600);
    std::filesystem::create_symlink("nowhere", folder.path() / "dead.png");

    std::atomic<int> loads = 0;
    // With default loading off, a load has to pass through OnLoadThumb, which counts it and turns
    // the default on for that one file.
    folder.files->SetAllowDefaultThumbLoading(false);
    folder.files->OnLoadThumb = [&](auto&, auto&, bool& defaultLoading) {
        ++loads;
        defaultLoading = true;
    };
    folder.show();
    EXPECT_TRUE(becomes([&] { return isSettled(); }));
    // Leaves time for surplus loads, which would spoil the count.
    QTest::qWait(50);
    // The four are the files that can't be loaded: damaged.png, text.png, pipe.png and dead.png.
    // They are tried once and then skipped; text.txt is no picture and is not tried.
    EXPECT_EQ(loads, std::size(cases) + 4) << "each file once";
    for (const auto& [name, content, size, thumbnail] : cases) {
        SCOPED_TRACE(name);
        const UcpImageFileItem* picture = folder.picture(name);
        EXPECT_EQ(QSize(picture->ImageWidth(), picture->ImageHeight()), size);
        EXPECT_EQ(sizeOf(name), thumbnail);
    }
    for (const char* name : {"damaged.png", "text.png", "pipe.png", "dead.png"}) {
        EXPECT_TRUE(folder.picture(name)->SkipLoadingThumbnail()) << name;
    }
    const QImage turned = folder.picture("turned.jpg")->GraphicContainer()->GetGraphic();
    // The thumbnail is 100 x 200, so y 20 lies in the upper half and y 180 in the lower one. JPEG
    // changes colours a little, hence the bounds.
    EXPECT_GT(turned.pixelColor(50, 20).red(), 200);
    EXPECT_GT(turned.pixelColor(50, 180).blue(), 200);
}

TEST_F(Thumbnails, OfADrawingThatIsMilesWide) {
    folder.write("a.emf", graphics::emf::file(graphics::emf::rectangle({0, 0, 40, 40}))
                              .replace(32, 8, graphics::longs({1'000'000'000, 500'000'000})));
    // Scales to just the width and height it is given, so the size checked below is the one that
    // the collection worked out for this huge drawing.
    folder.files->OnGenerateThumb = [](const QImage& image, int width, int height, QImage& thumbnail) {
        thumbnail = image.scaled(width, height);
    };
    folder.show();
    EXPECT_TRUE(becomes([&] { return sizeOf("a.emf") == QSize(200, 100); }));
}

TEST_F(Thumbnails, FollowTheFile) {
    const std::string whole = png(300, 300), green = png(200, 200, Qt::green);
    // Cut off, as a file is while it is being written. The item gets marked to be skipped, and the
    // mark has to go when the file changes.
    folder.write("a.png", whole.substr(0, 100));
    folder.show();
    EXPECT_TRUE(becomes([&] { return folder.picture("a.png")->SkipLoadingThumbnail(); }));
    folder.write("a.png", whole);
    EXPECT_TRUE(becomes([&] { return sizeOf("a.png") == QSize(100, 100); }));
    folder.write("a.png", green);
    // The thumbnail is 100 x 100 for both the old and the new picture, so only the width of the
    // picture itself tells them apart.
    EXPECT_TRUE(becomes([&] { return folder.picture("a.png")->ImageWidth() == 200; }));
}

TEST_F(Thumbnails, OfAnotherFolderNeverCome) {
    ShownFolder other;
    for (int number = 0; number < 12; ++number) {
        const std::string name = std::to_string(number) + ".png";
        folder.write(name, png(300, 300));
        other.write(name, png(200, 200, Qt::green));
    }
    // Both folders hold the same twelve names, so a late thumbnail could end up at the item of the
    // same name in the other folder. The waits grow from 0 to 19 ms and catch the loads at
    // different stages. Turn 19 is odd, so the green folder is the last one shown.
    for (int turn = 0; turn < 20; ++turn) {
        folder.files->SetDirectory(ShownFolder::text(turn % 2 ? other.path() : folder.path()));
        QTest::qWait(turn);
    }
    EXPECT_TRUE(becomes([&] { return isSettled(); }));
    for (int index = 0; index < 12; ++index) {
        auto* picture = static_cast<UcpImageFileItem*>(folder.files->GetItem(index));
        EXPECT_EQ(picture->GraphicContainer()->GetGraphic().pixelColor(0, 0), QColor(Qt::green));
    }
}

TEST_F(Thumbnails, OutOfSightTakeNoMoreThanTheirBound) {
    constexpr int count = 12;
    for (int number = 0; number < count; ++number) folder.write(std::to_string(number) + ".png", png(100, 100));
    folder.files->OnGenerateThumb = [](auto&, int, int, QImage& thumbnail) {
        thumbnail = QImage(2000, 1500, QImage::Format_RGB32);  // 12 MB
        thumbnail.fill(Qt::red);
    };
    view.SetAllowSoftScroll(false);
    // At 600 x 390 one item nearly fills the window, so that the others are out of sight.
    view.SetItemWidth(600);
    view.SetItemHeight(390);
    folder.show();
    const auto held = [&](int index) {
        return static_cast<UcpImageFileItem*>(folder.files->GetItem(index))->GraphicContainer() != nullptr;
    };
    for (const int index : {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 0}) {
        view.MakeVisible(index, true);
        ASSERT_TRUE(becomes([&] { return held(index); })) << index;
    }
    int kept = 0;
    for (int index = 0; index < count; ++index) kept += held(index);
    // Five thumbnails of 12 MB make 60 MB; a sixth would make 72 MB and is not kept.
    EXPECT_EQ(kept, 5);
    EXPECT_TRUE(held(0) && held(11)) << "the last ones seen";
}

TEST_F(Thumbnails, MayLoadWhenContainerAndCollectionEnd) {
    for (int number = 0; number < 9; ++number) folder.write(std::to_string(number) + ".png", png(300, 300));
    std::atomic<bool> isLoading = false;
    folder.files->OnLoadThumb = [&](auto...) { isLoading = true; };
    folder.files->SetAllowDefaultThumbLoading(false);
    folder.show();
    EXPECT_TRUE(becomes([&] { return isLoading.load(); }));
    // The container ends first and the collection after it, both with loads possibly under way.
    // The waits let late results arrive, which must not touch what is gone. The test passes by
    // getting to its end.
    window.container.reset();
    QTest::qWait(20);
    folder.files.reset();
    QTest::qWait(20);
}

}  // namespace
}  // namespace folioport::itemview
