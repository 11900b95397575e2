#pragma once

#include <array>
#include <cstdint>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/page/CPdfGState.h"

namespace folioport::pdfwriter {

/// An image of a document, whose dictionary can still be read and changed.
class CPdfImage {
public:
    /// The lowest and the highest red, green and blue.
    using ColorRanges = std::array<std::int32_t, 6>;

    CPdfImage(CPdfXref& objects, Reference reference) : objects_(objects), reference_(reference) {}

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

private:
    const CPdfObject* item(std::string_view key) const { return objects_.dictionary(reference_).GetItem(key); }
    std::int32_t number(std::string_view key) const { return *item(key)->as<std::int64_t>(); }
    CPdfDict& change() { return objects_.change(reference_); }

    CPdfXref& objects_;
    Reference reference_;
};

}  // namespace folioport::pdfwriter
