#pragma once

#include "components/pdfreader/document/PdfRect.h"
#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// The boxes, rotation and resources that a node of the page tree sets or inherits.
class PageAttributes {
public:
    /// The parent, null for the root, must outlive it.
    PageAttributes(const PageAttributes* parent, PdfObject node);

    /// All boxes have an area, and lie within the media box.
    const PdfRect& mediaBox() const { return mediaBox_; }
    const PdfRect& cropBox() const { return cropBox_; }
    bool hasCropBox() const { return givenCropBox_.has_value(); }
    PdfRect bleedBox() const { return innerBox("BleedBox"); }
    PdfRect trimBox() const { return innerBox("TrimBox"); }
    PdfRect artBox() const { return innerBox("ArtBox"); }
    /// 0 to 359.
    int rotation() const { return rotation_; }
    /// A dictionary or null.
    const PdfObject& resourceDict() const;

    const PdfObject& node() const { return node_; }
    const PdfObject& lastModified() const { return node_.dictGet("LastModified"); }
    const PdfObject& boxColorInfo() const { return node_.dictGet("BoxColorInfo"); }
    const PdfObject& group() const { return node_.dictGet("Group"); }
    const PdfObject& metadata() const { return node_.dictGet("Metadata"); }
    const PdfObject& pieceInfo() const { return node_.dictGet("PieceInfo"); }
    const PdfObject& separationInfo() const { return node_.dictGet("SeparationInfo"); }

private:
    std::optional<PdfRect> loadBox(std::string_view key) const;
    PdfRect clipped(std::optional<PdfRect> box, const PdfRect& otherwise) const;
    PdfRect innerBox(std::string_view key) const { return clipped(loadBox(key), cropBox_); }

    const PageAttributes* parent_;
    PdfObject node_;
    PdfRect mediaBox_{0, 0, 612, 792};
    std::optional<PdfRect> givenCropBox_;  // not clipped, since a page further down may be larger
    PdfRect cropBox_;
    int rotation_ = 0;
};

}  // namespace folioport::pdfreader
