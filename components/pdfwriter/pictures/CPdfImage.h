#pragma once

#include <array>
#include <cstdint>

#include "components/pdfwriter/pictures/ImageData.h"

namespace folioport::pdfwriter {

/// An image of a document. Its data is in the spool; its dictionary can still be read and changed.
class CPdfImage {
public:
    /// The lowest and the highest red, green and blue.
    using ColorRanges = std::array<std::int32_t, 6>;

    CPdfImage(CPdfXref& objects, ImageData data);

    Reference reference() const { return reference_; }
    std::int32_t GetWidth() const { return number("Width"); }
    std::int32_t GetHeight() const { return number("Height"); }
    std::int32_t GetBitsPerComponent() const { return number("BitsPerComponent"); }
    /// Throws invalidColorSpace for an image with a palette, and for an image mask.
    ColorSpace GetColorSpace() const;

    /// `mask` has one bit for each pixel, and becomes an image mask.
    void SetMaskImage(CPdfImage& mask);
    /// For RGB of 8 bits.
    void SetColorMask(const ColorRanges& ranges);
    /// After these two it no longer shows what it was made of.
    bool isChanged() const { return changed_; }

private:
    const CPdfObject* item(std::string_view key) const { return objects_.dictionary(reference_).GetItem(key); }
    std::int32_t number(std::string_view key) const { return *item(key)->as<std::int64_t>(); }
    CPdfDict& change();

    CPdfXref& objects_;
    Reference reference_;
    bool changed_ = false;
};

}  // namespace folioport::pdfwriter
