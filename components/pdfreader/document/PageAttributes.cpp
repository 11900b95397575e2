/*
 * Works out the boxes, rotation and resources of a page tree node. The constructor copies the
 * parent's boxes and rotation, then replaces them with the node's own usable entries; resources
 * are instead sought up the chain of parents at each call.
 */
#include "components/pdfreader/document/PageAttributes.h"

namespace folioport::pdfreader {

PageAttributes::PageAttributes(const PageAttributes* parent, PdfObject node) : parent_(parent), node_(std::move(node)) {
    constexpr int fullTurn = 360;
    if (parent) {
        mediaBox_ = parent->mediaBox_;
        givenCropBox_ = parent->givenCropBox_;
        rotation_ = parent->rotation_;
    }
    // This must precede the crop box, which is clipped to mediaBox_. A box without area is passed
    // over, so the inherited or default one stays.
    if (const auto box = loadBox("MediaBox"); box && box->hasArea()) mediaBox_ = *box;
    if (const auto box = loadBox("CropBox")) givenCropBox_ = box;
    cropBox_ = clipped(givenCropBox_, mediaBox_);
    if (const PdfObject& rotate = node_.dictGet("Rotate"); rotate.isInt()) {
        // The remainder of a negative number is negative, hence the added turn: -90 becomes 270,
        // and 450 becomes 90.
        rotation_ = static_cast<int>((rotate.asInt64() % fullTurn + fullTurn) % fullTurn);
    }
}

const PdfObject& PageAttributes::resourceDict() const {
    const PdfObject& own = node_.dictGet("Resources");
    if (own.isDict()) return own;
    return parent_ ? parent_->resourceDict() : PdfObject::null();
}

std::optional<PdfRect> PageAttributes::loadBox(std::string_view key) const {
    const PdfObject& box = node_.dictGet(key);
    const auto numbers = box.firstNumbers<4>();
    if (!numbers || box.arrayLength() != numbers->size()) return std::nullopt;
    return PdfRect::between(*numbers);
}

PdfRect PageAttributes::clipped(std::optional<PdfRect> box, const PdfRect& otherwise) const {
    if (box) box->intersectWith(mediaBox_);
    return box && box->hasArea() ? *box : otherwise;
}

}  // namespace folioport::pdfreader
