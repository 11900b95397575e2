/*
 * Keeps the numbered objects of a metafile, supplies the stock ones and reads fonts. For numbers
 * given by add, added_ and freed_ together tell which are free, and remove has to keep them in
 * step.
 */
#include "graphics/metafiles/records/objects.h"

#include <limits>

#include "platform/text/CodePage.h"
#include "platform/text/characterSets.h"
#include "platform/text/utf8.h"

namespace folioport::graphics::metafiles {
namespace {

std::string readFontName(Record& record, Precision precision, std::uint8_t characterSet) {
    constexpr std::size_t longest = 32;
    std::string name;
    if (precision == Precision::bits32) {
        // This form has a fixed 64 bytes for the name, while the other may end with the record.
        name = fromUtf16(utf16Units(record.take(2 * longest)));
    } else {
        const CodePage& page = CodePage::of(codePageOfCharacterSet(characterSet));
        (page.isDoubleByte() ? page : CodePage::of(1252)).decodeLast(record.rest().substr(0, longest), name);
    }
    // Whatever follows the first zero is padding; a name that fills the field has none and stays
    // whole.
    return name.substr(0, name.find('\0'));
}

}  // namespace

GraphicsObject& ObjectTable::operator[](std::uint32_t number) {
    if (number >= objects_.size()) throw DamagedRecord();
    return objects_[number];
}

void ObjectTable::add(GraphicsObject object) {
    // After three adds and remove(1), the next object gets 1 and the one after it 3.
    const std::uint32_t number = freed_.empty() ? added_++ : freed_.extract(freed_.begin()).value();
    // Grows by one place, up to 65536 objects; beyond that the lookup below throws.
    if (number == objects_.size() && number <= std::numeric_limits<std::uint16_t>::max()) objects_.emplace_back();
    (*this)[number] = std::move(object);
}

void ObjectTable::remove(std::uint32_t number) {
    (*this)[number] = {};
    // Numbers from added_ on are still to come from the counter, so listing them here would give
    // them out twice. The set also absorbs a repeated removal.
    if (number < added_) freed_.insert(number);
}

GraphicsObject stockObject(std::uint32_t number) {
    switch (number) {
        case 0:
        case 18: return LogicalBrush{whiteColor};
        case 1: return LogicalBrush{0xC0C0C0};
        case 2: return LogicalBrush{grayColor};
        case 3: return LogicalBrush{0x404040};
        case 4: return LogicalBrush{blackColor};
        // A brush without a colour, as opposed to no object at all.
        case 5: return LogicalBrush{std::nullopt};
        case 6: return LogicalPen{.color = whiteColor};
        case 7:
        case 19: return LogicalPen{.color = blackColor};
        case 8: return LogicalPen{.style = LogicalPen::none};
        case 10:
        case 11:
        case 16: return LogicalFont{.name = "Courier New"};
        case 12:
        case 14:
        case 17: return LogicalFont{};
        case 13: return LogicalFont{.bold = true};
        default: return {};
    }
}

// The fields must be read in this order, even the unused ones, because each read moves the
// position. The name starts at byte 18 with 16-bit fields (5 * 2 + 8) and at byte 28 with 32-bit
// ones.
LogicalFont readFont(Record& record, Precision precision) {
    constexpr double semibold = 600;
    LogicalFont font;
    font.height = readCoordinate(record, precision);
    readCoordinate(record, precision);  // the mean width of a character
    // Given in tenths of a degree: 900 becomes 90.
    font.angle = readCoordinate(record, precision) / 10;
    readCoordinate(record, precision);  // the angle of each character
    // A weight of 400 stays regular, 700 is bold.
    font.bold = readCoordinate(record, precision) >= semibold;
    font.italic = record.uint8();
    font.underline = record.uint8();
    font.strikeout = record.uint8();
    font.characterSet = record.uint8();
    record.skip(4);  // precisions, quality, pitch
    font.name = readFontName(record, precision, font.characterSet);
    return font;
}

}  // namespace folioport::graphics::metafiles
