#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

namespace folioport {

struct PdfCoding;

/// A picture to draw. It is immutable and shared; the same pointer is the same picture.
struct Picture {
    enum Format {
        /// A whole JPEG, PNG, GIF, TIFF or BMP file, undecoded; its orientation tag doesn't count. A giver passes a
        /// JPEG so whenever the file alone gives the right colours.
        file,
        stencil,  // paints the brush where a bit is 1
        bilevel,  // 1 is white
        gray,
        rgb,
        rgba,     // not premultiplied
        pdfImage  // the undecoded data of an image in a PDF file, which only the PDF writer takes
    };

    Format format = file;
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::string bytes;                    // rows from the top, padded to bytes, the first pixel in the highest bit
    std::shared_ptr<const Picture> mask;  // bilevel or gray, of any size; 0 hides. A `pdfImage` may have another one
    std::shared_ptr<const PdfCoding> coding;  // of a `pdfImage`

    /// The bytes of one row, in every format but `file` and `pdfImage`.
    std::size_t rowSize() const {
        const std::size_t bits = format == rgba ? 32 : format == rgb ? 24 : format == gray ? 8 : 1;
        return (static_cast<std::size_t>(width) * bits + 7) / 8;
    }
};

}  // namespace folioport
