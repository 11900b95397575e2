#include "components/pages/painter/PrintSheet.h"

#include "components/common/makeWhite.h"
#include "components/pages/CKwUncompressedVideoFrame.h"
#include "platform/object/Failure.h"

namespace folioport::pages {

using namespace graphics;

namespace {

constexpr double finestPrintDpi = 300;
constexpr double mostPrintPixels = 100'000'000;
constexpr double longestPrintSide = 1'000'000;

Ref<IKwUncompressedVideoFrame> frameFor(const PixelBox& part, const IKwPrintDevice& device) {
    const double width = part.width() * std::min(finestPrintDpi / device.DpiX(), 1.0);
    const double height = part.height() * std::min(finestPrintDpi / device.DpiY(), 1.0);
    const double reduction = std::min(std::sqrt(mostPrintPixels / (width * height)), 1.0);
    const auto side = [reduction](double length) {
        return static_cast<std::int32_t>(std::clamp(std::round(length * reduction), 1.0, longestPrintSide));
    };
    const auto frame = make<CKwUncompressedVideoFrame>();
    common::makeWhite(*frame, side(width), side(height));
    return frame;
}

}  // namespace

PrintSheet::PrintSheet(const IKwPrintDevice& device, const Box& box, double angle) {
    const Matrix onDevice = Matrix::onto(box).then(Matrix::rotation(angle).about(box.centre()));
    if (!onDevice.isFinite()) throw Failure(E_INVALIDARG, "the page's place on the sheet is no number");
    if (device.DpiX() <= 0 || device.DpiY() <= 0) throw Failure(E_INVALIDARG, "the printer tells no resolution");
    const Box sheet{-1.0 * device.OffsetX(), -1.0 * device.OffsetY(), 1.0 * device.SheetWidth(),
                    1.0 * device.SheetHeight()};
    part_ = PixelBox::coveredBy(onDevice.around({0, 0, 1, 1}).intersection(sheet));

    const PixelBox painted = part_.isEmpty() ? PixelBox{0, 0, 1, 1} : part_;
    frame_ = frameFor(painted, device);
    const Matrix toFrame =
        Matrix::scaling(1.0 * frame_->Width() / painted.width(), 1.0 * frame_->Height() / painted.height());
    pagePlace_ = onDevice.then(Matrix::translation(-painted.left, -painted.top)).then(toFrame);
}

void PrintSheet::handTo(IKwPrintDevice& device) const {
    if (part_.isEmpty()) return;
    const HRESULT code = device.PutPicture(frame_, part_.left, part_.top, part_.width(), part_.height());
    if (code < 0) throw Failure(code, "the printer doesn't take the page");
}

}  // namespace folioport::pages
