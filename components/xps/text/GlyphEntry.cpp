#include "components/xps/text/GlyphEntry.h"

#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

std::string_view takeField(std::string_view& text, char separator) {
    const std::string_view field = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    return trim(field);
}

std::optional<double> takeLength(std::string_view& fields) {
    constexpr double hundredthsPerEm = 100;
    const auto length = parseNumber<double>(takeField(fields, ','));
    return length ? std::optional(*length / hundredthsPerEm) : std::nullopt;
}

std::uint16_t countIn(std::string_view field) {
    constexpr int largestCluster = 1000;
    return static_cast<std::uint16_t>(std::clamp(leadingNumber(field), 1, largestCluster));
}

}  // namespace

GlyphEntry GlyphEntry::take(std::string_view& indices) {
    std::string_view fields = takeField(indices, ';');
    GlyphEntry entry;
    if (fields.empty()) return entry;  // as most are
    if (fields.starts_with('(')) {
        std::string_view cluster = takeField(fields, ')').substr(1);
        entry.characters = countIn(takeField(cluster, ':'));
        entry.glyphs = countIn(cluster);
    }
    entry.index = parseNumber<std::uint16_t>(takeField(fields, ','));
    entry.advance = takeLength(fields);
    entry.uOffset = takeLength(fields).value_or(0);
    entry.vOffset = takeLength(fields).value_or(0);
    return entry;
}

}  // namespace folioport::xps
