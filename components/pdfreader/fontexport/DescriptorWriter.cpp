/*
 * Writes parts of a font's description as XML, taking the values from PDF objects. Most methods
 * check the type of the object first and write nothing when it doesn't fit, so an element that is
 * absent means a missing or unsuitable value. Single values go through leaf(), while open() and
 * openNamed() start an element that is to hold others.
 */
#include "components/pdfreader/fontexport/DescriptorWriter.h"

#include <limits>

#include "components/pdfreader/streams/Stream.h"
#include "platform/object/Failure.h"
#include "platform/text/base64.h"
#include "platform/text/hexadecimal.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t largestDescribedStream = 8 << 20;

std::string describedNumber(const PdfObject& number) {
    if (number.isInt()) return std::to_string(number.asInt64());
    // Room for the longest fixed notation: the largest double has 309 digits before the point, the
    // smallest over 320 places behind it.
    char digits[2 * std::numeric_limits<double>::max_exponent10];
    return {digits, std::to_chars(digits, std::end(digits), number.asNumber(), std::chars_format::fixed).ptr};
}

}  // namespace

std::string escapedName(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) {
        // The "#" is escaped as well, or it couldn't be told from an escape. "A B#" becomes
        // "A#20B#23".
        if (byte == '#' || byte < '!' || byte > '~') {
            text.append("#").append(hexadecimal(byte, 2, Letters::upperCase));
        } else {
            text += byte;
        }
    }
    return text;
}

DescriptorWriter::OpenElement DescriptorWriter::open(
    std::string_view element, std::initializer_list<std::pair<const char*, std::int64_t>> attributes) {
    xml_.writeNodeBegin(element, true);
    for (const auto& [attribute, value] : attributes) xml_.writeAttribute(attribute, value);
    xml_.writeNodeEnd(element, true, false);
    return {xml_, element};
}

DescriptorWriter::OpenElement DescriptorWriter::openNamed(std::string_view element, const PdfObject& name) {
    xml_.writeNodeBegin(element, true);
    // The element opens even when the object is no name, just without the attribute.
    if (name.isName()) xml_.writeAttribute("value", escapedName(name.asName()));
    xml_.writeNodeEnd(element, true, false);
    return {xml_, element};
}

void DescriptorWriter::name(std::string_view element, std::string_view attribute, const PdfObject& value) {
    if (value.isName()) leaf(element, attribute, escapedName(value.asName()));
}

void DescriptorWriter::string(std::string_view element, const PdfObject& value) {
    const std::string_view bytes = value.asString();
    // Only the bytes before the first zero byte are written.
    if (value.isString()) leaf(element, "string", escapedName(bytes.substr(0, bytes.find('\0'))));
}

void DescriptorWriter::number(std::string_view element, std::string_view attribute, const PdfObject& value) {
    if (value.isNumber()) leaf(element, attribute, describedNumber(value));
}

void DescriptorWriter::numbers(std::string_view element, std::size_t count, const PdfObject& array) {
    if (array.arrayLength() != count) return;
    xml_.writeNodeBegin(element, true);
    for (std::size_t index = 0; index < count; ++index) {
        const PdfObject& value = array.arrayElement(index);
        // An entry that is no number leaves a gap and the others keep their index, as in value0,
        // value2.
        if (value.isNumber()) xml_.writeAttribute("value" + std::to_string(index), describedNumber(value));
    }
    xml_.writeNodeEnd(element, true);
}

void DescriptorWriter::stream(std::string_view element, const PdfObject& value) {
    if (!value.isStream()) return;
    // One byte more than allowed, to tell a stream of exactly 8 MiB from a larger one. The check
    // comes before the element is opened, so a failure leaves no half of it behind.
    const std::string bytes = value.openStream()->readAll(largestDescribedStream + 1);
    if (bytes.size() > largestDescribedStream) throw Failure(errorFileFormat, "a font's map is too large");
    const auto opened = open(element);
    // Base64 has no character that XML would need escaped.
    xml_.writeXml(encodeBase64(bytes));
}

void DescriptorWriter::leaf(std::string_view element, std::string_view attribute, std::string_view value) {
    xml_.writeNodeBegin(element, true);
    xml_.writeAttribute(attribute, value);
    xml_.writeNodeEnd(element, true);
}

}  // namespace folioport::pdfreader
