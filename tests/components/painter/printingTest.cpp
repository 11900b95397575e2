#include "graphics/drawing/commands.h"
#include "interfaces/IKwPrintDevice.h"
#include "tests/components/painter/Paper.h"
#include "tests/graphics/raster/Sheet.h"

namespace folioport::pages {
namespace {

using namespace graphics;

/// Keeps the picture that it is given.
struct Printer : IKwPrintDevice {
    Printer(int dpi, int width, int height, int offset) : dpi(dpi), width(width), height(height), offset(offset) {}

    std::int32_t DpiX() const override { return dpi; }
    std::int32_t DpiY() const override { return dpi; }
    std::int32_t SheetWidth() const override { return width; }
    std::int32_t SheetHeight() const override { return height; }
    std::int32_t PrintableWidth() const override { return width - 2 * offset; }
    std::int32_t PrintableHeight() const override { return height - 2 * offset; }
    std::int32_t OffsetX() const override { return offset; }
    std::int32_t OffsetY() const override { return offset; }
    HRESULT PutPicture(const Ref<IKwUncompressedVideoFrame>& given, std::int32_t x, std::int32_t y,
                       std::int32_t placeWidth, std::int32_t placeHeight) override {
        frame = given;
        place = {x, y, x + placeWidth, y + placeHeight};
        return answer;
    }

    int dpi, width, height, offset;
    HRESULT answer = S_OK;
    Ref<IKwUncompressedVideoFrame> frame;
    PixelBox place;
};

/// A landscape page whose top left quarter is black.
HRESULT print(const Ref<Printer>& printer, const Box& box, double angle) {
    const Ref<IKwDocumentPainter> painter = make<CKwDocumentPainter>();
    EXPECT_EQ(painter->SetPrintTarget(printer, 210, 297, box.x, box.y, box.width, box.height, angle), S_OK);
    painter->SetWidth(297), painter->SetHeight(210);
    drawPath(*painter, Path::rectangle({0, 0, 148.5, 105}), IKwRenderer::fillNonZero);
    EXPECT_FALSE(printer->frame);
    return painter->EndPrint(printer);
}

TEST(Printing, TurnsALandscapePageOntoTheSheet) {
    const auto printer = make<Printer>(300, 2480, 3508, 0);
    ASSERT_EQ(print(printer, {-514, 514, 3508, 2480}, std::numbers::pi / 2), S_OK);
    EXPECT_EQ(printer->place, (PixelBox{0, 0, 2480, 3508}));
    ASSERT_EQ(printer->frame->Width(), 2480);
    ASSERT_EQ(printer->frame->Height(), 3508);
    for (const auto& [x, y] : {std::pair{2479, 0}, {1240, 1753}}) EXPECT_EQ(pixelOf(*printer->frame, x, y), black);
    for (const auto& [x, y] : {std::pair{1239, 0}, {2479, 1754}}) EXPECT_EQ(pixelOf(*printer->frame, x, y), white);
}

TEST(Printing, PaintsOnlyWhatLiesOnTheSheetAndAtMost300Dpi) {
    const auto printer = make<Printer>(1200, 800, 1200, 40);
    ASSERT_EQ(print(printer, {-400, 100, 1600, 400}, 0), S_OK);
    EXPECT_EQ(printer->place, (PixelBox{-40, 100, 760, 500}));
    ASSERT_EQ(printer->frame->Width(), 200);
    ASSERT_EQ(printer->frame->Height(), 100);
    EXPECT_EQ(pixelOf(*printer->frame, 109, 49), black);
    EXPECT_EQ(pixelOf(*printer->frame, 110, 49), white);

    printer->frame = {};
    for (const Box& unseen : {Box{900, 0, 100, 100}, Box()}) EXPECT_EQ(print(printer, unseen, 0), S_OK);
    EXPECT_FALSE(printer->frame);
}

TEST(Printing, ReportsWhatGoesWrong) {
    const auto printer = make<Printer>(72, 100, 100, 0);
    printer->answer = errorFileAccess;
    EXPECT_EQ(print(printer, {0, 0, 50, 50}, 0.5), errorFileAccess);

    const Ref<IKwDocumentPainter> painter = make<CKwDocumentPainter>();
    EXPECT_EQ(painter->EndPrint(printer), errorUnexpected);
    EXPECT_EQ(painter->SetPrintTarget({}, 1, 1, 0, 0, 1, 1, 0), E_INVALIDARG);
    EXPECT_EQ(painter->SetPrintTarget(printer, 1, 1, 0, 0, 1, 1, std::nan("")), E_INVALIDARG);
}

}  // namespace
}  // namespace folioport::pages
