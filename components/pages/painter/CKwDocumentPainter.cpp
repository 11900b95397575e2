#include "components/pages/CKwDocumentPainter.h"

#include "components/pages/painter/Canvas.h"
#include "components/pages/painter/PrintSheet.h"
#include "platform/object/Failure.h"

namespace folioport {
namespace {

constexpr double dpiWithoutTarget = 96;

Ref<IKwPrintDevice> printDeviceOf(const Ref<IUnknown>& object) {
    Ref<IKwPrintDevice> device = object.as<IKwPrintDevice>();
    if (!device) throw Failure(E_INVALIDARG, "there is no device to print on");
    return device;
}

}  // namespace

CKwDocumentPainter::CKwDocumentPainter() = default;

CKwDocumentPainter::~CKwDocumentPainter() = default;

double CKwDocumentPainter::DpiX() const {
    return canvas_ ? canvas_->pageInPixels().x * graphics::millimetresPerInch / Width() : dpiWithoutTarget;
}

double CKwDocumentPainter::DpiY() const {
    return canvas_ ? canvas_->pageInPixels().y * graphics::millimetresPerInch / Height() : dpiWithoutTarget;
}

HRESULT CKwDocumentPainter::SetTarget(const Ref<IKwUncompressedVideoFrame>& frame, double left, double top,
                                      double width, double height, bool keepsAlpha) {
    return answer([&] {
        dropTarget();
        const graphics::Box box{left, top, width, height};
        if (box.isEmpty() || !box.isFinite()) throw Failure(E_INVALIDARG, "the rectangle to paint in has no size");
        canvas_ = std::make_unique<pages::Canvas>(frame, graphics::Matrix::onto(box), keepsAlpha);
    });
}

Ref<IKwUncompressedVideoFrame> CKwDocumentPainter::WholeFrame() const {
    return canvas_ ? canvas_->wholeFrame() : nullptr;
}

HRESULT CKwDocumentPainter::SetPrintTarget(const Ref<IUnknown>& device, double, double, double x, double y,
                                           double width, double height, double angle) {
    return answer([&] {
        dropTarget();
        auto sheet =
            std::make_unique<pages::PrintSheet>(*printDeviceOf(device), graphics::Box{x, y, width, height}, angle);
        canvas_ = std::make_unique<pages::Canvas>(sheet->frame(), sheet->pagePlace());
        sheet_ = std::move(sheet);
    });
}

HRESULT CKwDocumentPainter::EndPrint(const Ref<IUnknown>& device) {
    return answer([&] {
        if (!sheet_) throw Failure(errorUnexpected, "no page is being printed");
        const auto sheet = std::move(sheet_);
        dropTarget();
        sheet->handTo(*printDeviceOf(device));
    });
}

void CKwDocumentPainter::onPath(const graphics::Path& path, graphics::Painting painting) {
    if (painting.fill) canvas().fill(path, *painting.fill, state());
    if (painting.stroke) canvas().stroke(path, state());
}

void CKwDocumentPainter::onRun(const GlyphRun& run) {
    if (run.paint != GlyphRun::invisible) canvas().drawRun(run, state());
}

void CKwDocumentPainter::onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) {
    canvas().drawPicture(picture, box, state());
}

void CKwDocumentPainter::onLink(const std::string&, const graphics::Box& box, LinkFrame frame) {
    if (frame == noFrame || (sheet_ && !(frame & printedFrame))) return;
    graphics::Path path;
    path.moveTo({box.x, box.bottom()});
    path.lineTo({box.right(), box.bottom()});
    if (frame & wholeFrame) {
        path.lineTo({box.right(), box.y});
        path.lineTo({box.x, box.y});
        path.close();
    }
    canvas().stroke(path, state());
}

void CKwDocumentPainter::dropTarget() {
    canvas_.reset();
    sheet_.reset();
}

pages::Canvas& CKwDocumentPainter::canvas() {
    if (!canvas_) throw Failure(errorUnexpected, "the painter has no target");
    canvas_->setPageSize({Width(), Height()});
    canvas_->setLimits(stop(), work());
    return *canvas_;
}

}  // namespace folioport
