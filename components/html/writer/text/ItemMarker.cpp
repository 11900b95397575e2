#include "components/html/writer/text/ItemMarker.h"

#include "document/docxreader/text/ListNumbers.h"
#include "platform/text/formatNumber.h"
#include "platform/text/numbers.h"
#include "platform/text/symbolFonts.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

using document::RtfListLevelProperty;

std::string_view bulletTypeOf(std::string_view bullet) {
    constexpr std::u32string_view discs = U"•●·∙", circles = U"o◦○", squares = U"▪■◼◾";
    constexpr char32_t symbolCount = 0x100;
    const char32_t sign = takeCharacter(bullet);
    if (!bullet.empty()) return ItemMarker::off;
    const bool needsItsFont = sign >= symbolArea && sign < symbolArea + symbolCount;
    if (needsItsFont || discs.find(sign) != discs.npos) return "disc";
    if (circles.find(sign) != circles.npos) return "circle";
    return squares.find(sign) != squares.npos ? "square" : ItemMarker::off;
}

/// A way to count that browsers know.
struct Counting {
    NumberFormat format;
    std::string_view type;
    int highest;  // that is looked for; 0 for those in digits
};

constexpr Counting countings[] = {
    {NumberFormat::Decimal, "decimal", 0},          {NumberFormat::DecimalZero, "decimal-leading-zero", 0},
    {NumberFormat::LowerLetter, "lower-alpha", 26}, {NumberFormat::UpperLetter, "upper-alpha", 26},
    {NumberFormat::LowerRoman, "lower-roman", 200}, {NumberFormat::UpperRoman, "upper-roman", 200},
};

// The number for which a browser shows exactly this text.
std::optional<std::int64_t> numberShownAs(std::string_view text, const Counting& counting) {
    if (!text.ends_with('.')) return std::nullopt;
    text.remove_suffix(1);
    const std::int64_t first = counting.highest == 0 ? leadingNumber(text) : 1;
    for (std::int64_t number = first; number == first || number <= counting.highest; ++number)
        if (number >= 0 && formatNumber(number, counting.format) == text) return number;
    return std::nullopt;
}

}  // namespace

ItemMarker ItemMarker::of(const document::RtfDocument& document, const document::SeenParagraph& paragraph) {
    const auto* list = document.ListOverrides.GetList(paragraph.property->ListOverride);
    const RtfListLevelProperty* level =
        list ? document::ListNumbers::levelOf(document, *list, paragraph.property->ListLevel.value_or(0)) : nullptr;
    if (!level) return {"ul", off};

    const auto format = static_cast<NumberFormat>(level->Format.value_or(0));
    if (format == NumberFormat::Bullet) return {"ul", bulletTypeOf(paragraph.listText)};
    for (const Counting& counting : countings) {
        if (counting.format != format) continue;
        if (const auto number = numberShownAs(paragraph.listText, counting)) return {"ol", counting.type, *number};
    }
    return {"ol", off};
}

}  // namespace folioport::html::writer
