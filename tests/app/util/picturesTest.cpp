/*
 * Checks picture, media, disc size and drawing helpers on examples small enough to work out by
 * hand. A sample with two different corners goes through the conversions and back, so that turned
 * rows, swapped colours or lost transparency show. Size estimates are fed into their inverse, and
 * drawings become rows of letters that can be compared as text.
 */
#include <QGuiApplication>
#include <QPalette>
#include <algorithm>

#include <gtest/gtest.h>

#include "app/util/discSizes.h"
#include "app/util/drawing.h"
#include "app/util/images.h"
#include "app/util/media.h"

namespace folioport {
namespace {

/// Blue in one corner, half transparent red in the other.
QImage sample() {
    // The format matters, because QImage compares it too. Without premultiplication red stays 255
    // beside its alpha of 128.
    QImage image(3, 2, QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    image.setPixelColor(0, 0, Qt::blue);
    image.setPixelColor(2, 1, QColor(255, 0, 0, 128));
    return image;
}

TEST(Images, bytesBeginWithTheBottomRow) {
    using namespace DorvUTILS;
    // 3 × 2 pixels of 4 bytes make 24. Bytes 8 to 11 are the last pixel of the bottom row, red as
    // blue, green, red, alpha; byte 12 begins the top row with the blue corner.
    const std::vector<std::uint8_t> bytes = BitmapToByteArray(sample());
    ASSERT_EQ(bytes.size(), 24u);
    EXPECT_EQ(std::vector(bytes.begin() + 8, bytes.begin() + 16),
              (std::vector<std::uint8_t>{0, 0, 255, 128, 255, 0, 0, 255}));

    ImageSafeArray array = BitmapToSafeArray(sample());
    EXPECT_EQ(SafeArrayToBitmap(array), sample());
    // One byte fewer than the size calls for must give no picture.
    array.bytes.pop_back();
    EXPECT_TRUE(SafeArrayToBitmap(array).isNull());
    EXPECT_TRUE(SafeArrayToBitmap({}).isNull());

    int width = 5, height = 5;
    EXPECT_FALSE(GetImageSize(nullptr, width, height));
    // A failed call leaves the caller's numbers alone.
    EXPECT_EQ(width, 5);
    const ImageSafeArray line = CreateImageSafeArray(7, 1);
    EXPECT_TRUE(GetImageSize(&line, width, height));
    EXPECT_EQ(QSize(width, height), QSize(7, 1));
}

TEST(Images, becomeFiles) {
    using namespace DorvUTILS;
    // Decoding may yield another format, which would make equal pixels compare as different.
    EXPECT_EQ(PNGToBitmap(BitmapToPNG(sample())).convertToFormat(QImage::Format_ARGB32), sample());
    QImage green(40, 30, QImage::Format_RGB32);
    green.fill(QColor(20, 200, 40));
    const QImage decoded = JpegToBitmap(BitmapToJpeg(green));
    ASSERT_EQ(decoded.size(), green.size());
    // JPEG loses a little, hence the tolerance of 3.
    EXPECT_NEAR(decoded.pixelColor(20, 20).green(), 200, 3);
    EXPECT_TRUE(JpegToBitmap("no picture").isNull());
}

TEST(Media, framesBecomePicturesAndBack) {
    using namespace VS3;
    const Frame frame = BitmapToVideoData(sample(), IKwUncompressedVideoFrame::bgra, true);
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->Buffer()[0], 255);  // the blue corner: the top row is the first
    EXPECT_EQ(VideoDataToBitmap(frame), sample());
    EXPECT_EQ(VideoDataToBitmap(VideoDataToBGRAVideoData(frame)), sample());

    const DorvUTILS::ImageSafeArray bytes = VideoDataToByteArray(frame);
    // Frames begin with the top row and byte arrays with the bottom one, so the conversion has to
    // turn the rows over.
    EXPECT_EQ(bytes.bytes, DorvUTILS::BitmapToByteArray(sample()));
    EXPECT_EQ(VideoDataToBitmap(ByteArrayToVideoData(bytes.bytes, 3, 2)), sample());
    // 3 × 3 pixels would need 36 bytes, and there are 24.
    EXPECT_FALSE(ByteArrayToVideoData(bytes.bytes, 3, 3));

    // Without the third argument the transparency is dropped, and each fourth byte becomes 255.
    const Frame opaque = BitmapToVideoData(sample());
    for (int pixel = 0; pixel < 6; ++pixel) EXPECT_EQ(opaque->Buffer()[4 * pixel + 3], 255);
    EXPECT_FALSE(BitmapToVideoData(QImage()));
    EXPECT_TRUE(VideoDataToBitmap(nullptr).isNull());

    const Frame scaled = TransformVideoData(30, 20, opaque);
    EXPECT_EQ(VideoDataToBitmap(scaled).size(), QSize(30, 20));
    // Read as alpha, red, green, blue, this number would be blue; the function takes it in another
    // order.
    EXPECT_EQ(VideoDataToBitmap(FillMediaDataByColor(0xFF0000FF, frame)).pixelColor(1, 1), QColor(Qt::red));
    // At 4 bytes a pixel this would be 40 billion bytes.
    EXPECT_FALSE(CreateVideoData(100'000, 100'000, 1, 1));
}

TEST(Media, aPictureKeepsItsFrame) {
    // The frame is a temporary that ends with this line, so the picture must not depend on
    // somebody else keeping its pixels.
    QImage picture = VS3::VideoDataToBitmap(VS3::BitmapToVideoData(sample(), 0x40, true));
    EXPECT_EQ(picture, sample());
}

TEST(Media, silence) {
    VS3::AudioData data = VS3::CreateAudioData(8000, 16, 2, 10);
    const std::vector<std::uint8_t> header{1, 0, 2, 0, 0x40, 0x1F, 0, 0, 0, 0x7D, 0, 0, 4, 0, 16, 0, 0, 0};
    // 10 ms at 8000 a second are 80 samples, each of 2 channels with 2 bytes, after a header of 18
    // bytes.
    ASSERT_EQ(data.bytes.size(), 18u + 80 * 4);
    EXPECT_TRUE(std::ranges::equal(header, std::span(data.bytes).first(18)));
    // A duration of -1 leaves the former one in place.
    VS3::SetTimeData(data, 500, -1);
    EXPECT_EQ(data.timeStamp, 500);
    EXPECT_EQ(data.duration, 10);
    EXPECT_TRUE(VS3::CreateAudioData(8000, 16, 2, 1e12).bytes.empty());
}

TEST(DiscSizes, areTheInverseOfBitRates) {
    using namespace VS3;
    // The streams alone take 4,192,000 / 8 × 60 = 31,440,000 bytes; the estimate is higher, and
    // the inverse has to take off the same surplus.
    const double dvd = EstimateDVDSize(4'000'000, 192'000, 0, 60'000);
    EXPECT_NEAR(dvd, 32'002'545, 1);
    EXPECT_NEAR(EstimateDVDVideoBitrate(dvd, 0, 60'000, 192'000), 4'000'000, 1);
    const double disc = EstimateBluRaySize(20'000'000, 25, {20, 6, 48000}, 60'000);
    // Samples of 20 bits take three bytes, like those of 24. A packet of sound thus has 48,000 × 6
    // × 3 / 200 = 4,320 bytes and 20 more; a frame has 20,000,000 / 8 / 25 = 100,000 and also 20
    // more.
    EXPECT_EQ(disc, EstimateBluRaySize(20'000'000, 25, {24, 6, 48000}, 60'000));
    // 25 frames of 100,020 and 200 of 4,340 bytes in packets
    EXPECT_NEAR(disc, ((100'020 / 184. + 1) * 192 * 25 + (4'340 / 184. + 1) * 192 * 200) * 1.002 * 60, 1);
    EXPECT_NEAR(EstimateBluRayVideoBitrate(disc, 60'000, 25, {20, 6, 48000}), 20'000'000, 1);
    // A duration of zero gives 0, not a division by zero.
    EXPECT_EQ(EstimateDVDVideoBitrate(dvd, 0, 0, 0), 0);
}

TEST(Drawing, colorsKeepToTheirRange) {
    using namespace DorvUTILS;
    EXPECT_EQ(ColorChannelsChange(Qt::white, 20), QColor(Qt::white));
    EXPECT_EQ(ColorChannelsChange(Qt::black, -20), QColor(Qt::black));
    // 250 + 10 stops at 255 and doesn't wrap around.
    EXPECT_EQ(ColorChannelsChange(QColor(100, 150, 250), 10), QColor(110, 160, 255));
    EXPECT_EQ(ColorChannelsChange(QColor(100, 150, 250), 1, -2, 3), QColor(101, 148, 253));
    // Each channel is the mean, cut to an integer: (0 + 101) / 2 gives 50.
    EXPECT_EQ(ColorChannelsCombine(QColor(0, 10, 255), QColor(101, 20, 255)), QColor(50, 15, 255));
}

/// What `draw` paints on white, one letter for a pixel: "#" for black, "." for white, "+" for anything else.
QStringList drawn(int width, int height, const std::function<void(QPainter&)>& draw) {
    QImage image(width, height, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.setBackground(Qt::black);
    draw(painter);
    painter.end();
    QStringList rows;
    for (int y = 0; y < height; ++y) {
        QString row;
        for (int x = 0; x < width; ++x) {
            const QColor color = image.pixelColor(x, y);
            row += color == Qt::black ? '#' : color == Qt::white ? '.' : '+';
        }
        rows += row;
    }
    return rows;
}

TEST(Drawing, linesAndFrames) {
    using namespace util;
    // The third argument sets the length of dots and gaps: 2 gives rows 0 and 1, then 4 and 5,
    // while 0, further down, gives an unbroken line.
    EXPECT_EQ(drawn(3, 7, [](QPainter& painter) { DrawDotVertLineRect(painter, 1, 0, 2, 6); }),
              QStringList({".#.", ".#.", "...", "...", ".#.", ".#.", "..."}));
    // Column 5 would be the next dot, but the end isn't included.
    EXPECT_EQ(drawn(7, 3, [](QPainter& painter) { DrawDotHorizontLineRect(painter, 0, 1, 1, 5); }),
              QStringList({".#.#...", ".#.#...", "......."}));
    EXPECT_EQ(drawn(2, 3, [](QPainter& painter) { DrawDotVertLineRect(painter, 0, 0, 0, 3); }),
              QStringList({"#.", "#.", "#."}));
    EXPECT_EQ(drawn(5, 4, [](QPainter& painter) { Draw3DFrame(painter, Qt::black, true, 0, 0, 4, 3); }),
              QStringList({"####.", "#..#.", "####.", "....."}));

    // With a black dark colour the right and bottom edges show as "#", and the light ones at the
    // top and left as "+".
    QPalette palette;
    palette.setColor(QPalette::Light, Qt::red);
    palette.setColor(QPalette::Dark, Qt::black);
    // The palette belongs to the whole application, so it is put back for later tests.
    const QPalette former = QGuiApplication::palette();
    QGuiApplication::setPalette(palette);
    EXPECT_EQ(drawn(4, 3, [](QPainter& painter) { Draw3DFrame(painter, Qt::blue, false, 0, 0, 4, 3); }),
              QStringList({"++++", "+..#", "####"}));
    QGuiApplication::setPalette(former);
}

TEST(Drawing, textStandsInNinePlaces) {
    using namespace util;
    for (int style = alsNone; style <= alsRightBottom; ++style) {
        const QStringList rows = drawn(90, 90, [&](QPainter& painter) {
            DrawAlignText(painter, "&W", QRect(0, 0, 90, 90), QFont(), static_cast<TDorvAlignStyle>(style));
        });
        // Grows to the smallest rectangle around all painted pixels; its centre then tells in
        // which third of 30 pixels the text stands.
        QRect ink;
        for (int y = 0; y < 90; ++y) {
            for (int x = 0; x < 90; ++x) {
                if (rows[y][x] != '.') ink |= QRect(x, y, 1, 1);
            }
        }
        // Places run row by row. Style 6 is place 5, so column 5 % 3 = 2 and row 5 / 3 = 1.
        // alsNone shares place 0 with style 1.
        const int place = std::max(style - 1, 0);
        EXPECT_EQ(ink.center().x() / 30, place % 3) << style;
        EXPECT_EQ(ink.center().y() / 30, place / 3) << style;
    }
}

}  // namespace
}  // namespace folioport
