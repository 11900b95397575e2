#pragma once

#include "document/model/Number.h"
#include "platform/text/formatNumber.h"
#include "platform/text/utf8.h"

namespace folioport::document {

/// With a format as the records keep it; an unset one is decimal.
inline std::string formatNumber(std::int64_t number, Number format) {
    return folioport::formatNumber(number, static_cast<NumberFormat>(format.value_or(0)));
}

/// Of a tag such as "en-GB". A text that names no language counts as English.
inline bool isEnglish(std::string_view language) {
    return language.empty() || equalIgnoringCase(language.substr(0, 2), "en");
}

/// Number words and the endings of "1st" are English, so a text in another language gets digits.
inline Number formatOutsideEnglish(Number format) {
    using enum NumberFormat;
    const bool isEnglishOnly = format == CardinalText || format == OrdinalText || format == Ordinal;
    return isEnglishOnly ? Number(Decimal) : format;
}

}  // namespace folioport::document
