/*
 * Turns the bytes of a PDF text string into UTF-8, choosing the decoder by the byte order mark at
 * the start, which is dropped; without one the bytes are PDFDocEncoding.
 */
#include "components/pdfreader/objects/textString.h"

#include "components/common/pdf/pdfDocEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

constexpr std::string_view bigEndianMark = "\xFE\xFF";
constexpr std::string_view littleEndianMark = "\xFF\xFE";
constexpr std::string_view utf8Mark = "\xEF\xBB\xBF";

std::string decodeUtf16(std::string_view bytes, std::size_t highByte) {
    std::u16string units;
    for (; bytes.size() >= 2; bytes.remove_prefix(2)) {
        // With the high byte first, 20 AC gives U+20AC. The casts keep bytes from 80 up from
        // turning negative. An odd last byte is ignored.
        units += static_cast<unsigned char>(bytes[highByte]) << 8 | static_cast<unsigned char>(bytes[1 - highByte]);
    }
    return fromUtf16(units);
}

}  // namespace

std::string decodeTextString(std::string_view bytes) {
    if (bytes.starts_with(bigEndianMark)) return decodeUtf16(bytes.substr(bigEndianMark.size()), 0);
    if (bytes.starts_with(littleEndianMark)) return decodeUtf16(bytes.substr(littleEndianMark.size()), 1);
    if (bytes.starts_with(utf8Mark)) return validUtf8(bytes.substr(utf8Mark.size()));
    return pdf::fromPdfDocEncoding(bytes);
}

}  // namespace folioport::pdfreader
