#include "components/html/reader/tables/LetterWidths.h"

#include <algorithm>

#include "components/html/tree/names.h"
#include "graphics/fonts/tables/StandardFont.h"
#include "platform/object/create.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// Unknown for a font of which nothing is known without reading it.
FontKind standardKindOf(std::string_view family) {
    const std::string name = lowerCase(family);
    if (isOneOf(name, {"times new roman", "times"})) return FontKind::serif;
    if (isOneOf(name, {"arial", "helvetica"})) return FontKind::sansSerif;
    return isOneOf(name, {"courier new", "courier"}) ? FontKind::monospace : FontKind::unknown;
}

const graphics::StandardFont& standardFont(FontKind kind, bool bold, bool italic) {
    constexpr std::string_view names[][2][2] = {
        {{"Helvetica", "Helvetica-Oblique"}, {"Helvetica-Bold", "Helvetica-BoldOblique"}},
        {{"Times-Roman", "Times-Italic"}, {"Times-Bold", "Times-BoldItalic"}},
        {{"Courier", "Courier-Oblique"}, {"Courier-Bold", "Courier-BoldOblique"}},
    };
    const int family = kind == FontKind::serif ? 1 : kind == FontKind::monospace ? 2 : 0;
    return *graphics::findStandardFont(names[family][bold][italic]);
}

float widthFrom(const LetterWidths::Font::Source& source, char32_t character) {
    constexpr float unknown = -1;
    const std::vector<float> widths = source ? source({&character, 1}) : std::vector<float>();
    return widths.empty() ? unknown : widths.front();
}

/// `others` may give what the font's table lacks.
LetterWidths::Font::Source knownSource(const graphics::StandardFont& font, LetterWidths::Font::Source others = {}) {
    return [&font, others = std::move(others)](std::u32string_view characters) {
        constexpr float thousandth = 0.001f;
        std::vector<float> widths;
        for (const char32_t character : characters) {
            const auto metric =
                std::ranges::lower_bound(font.metrics, character, {}, &graphics::CharacterMetric::character);
            const bool isKnown = metric != font.metrics.end() && metric->character == character;
            widths.push_back(isKnown ? thousandth * metric->width : widthFrom(others, character));
        }
        return widths;
    };
}

IKwLetterWidths::Font::Kind kindOf(FontKind kind) {
    using enum IKwLetterWidths::Font::Kind;
    switch (kind) {
        case FontKind::serif: return serif;
        case FontKind::sansSerif: return sans;
        case FontKind::monospace: return mono;
        default: return unknown;
    }
}

}  // namespace

LetterWidths::Font::Font(Source source, bool& hasGuessed) : source_(std::move(source)), hasGuessed_(hasGuessed) {
    std::u32string characters;
    for (char32_t character = ' '; character < ascii_.size(); ++character) characters += character;
    std::ranges::copy(source_(characters), ascii_.begin() + ' ');
}

float LetterWidths::Font::widthOfOther(char32_t character) {
    const auto [known, isNew] = others_.try_emplace(character);
    if (isNew) known->second = widthFrom(source_, character);
    if (known->second >= 0) return known->second;
    constexpr float usualWidth = 0.75;
    hasGuessed_ = true;
    return usualWidth;
}

LetterWidths::Font& LetterWidths::fontOf(const ComputedStyle& style, Precision precision) {
    auto& choices = choices_[static_cast<int>(precision)];
    auto known = choices.find(&style);
    if (known == choices.end()) known = choices.emplace(&style, choose(style, precision)).first;
    hasGuessed_ |= known->second.isGuess;
    return *known->second.font;
}

LetterWidths::Choice LetterWidths::choose(const ComputedStyle& style, Precision precision) {
    const FontKind standard = standardKindOf(style.fontFamily.name);
    const bool isStandard = standard != FontKind::unknown;
    const bool mustRead = precision == Precision::exactly;
    const FontKind kind = isStandard ? standard : style.fontFamily.kind;
    const Key key{mustRead ? std::string_view(style.fontFamily.name) : "", kind, style.bold, style.italic};
    auto font = fonts_.find(key);
    if (font == fonts_.end()) {
        const graphics::StandardFont& like = standardFont(kind, style.bold, style.italic);
        Font::Source source = mustRead ? readingSource(style) : nullptr;
        if (isStandard || !source || source(U" ").empty()) source = knownSource(like, std::move(source));
        font = fonts_.emplace(key, Font(std::move(source), hasGuessed_)).first;
    }
    return {&font->second, !isStandard && !mustRead};
}

/// Loads what reads fonts at its first question. It gives nothing when no font can be read.
LetterWidths::Font::Source LetterWidths::readingSource(const ComputedStyle& style) {
    const auto& [name, kind] = style.fontFamily;
    const IKwLetterWidths::Font font{name, kindOf(kind), style.bold, style.italic};
    return [this, font](std::u32string_view characters) {
        if (!reader_) reader_ = create<IKwLetterWidths>("CKwLetterWidths");
        return *reader_ ? (*reader_)->WidthsOf(font, characters) : std::vector<float>();
    };
}

}  // namespace folioport::html
