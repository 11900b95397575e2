#include "components/layout/text/ParagraphText.h"

#include <unicode/uchar.h>

#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

void appendMarked(ParagraphText& all, std::string_view text, std::uint8_t marks) {
    all.text += text;
    all.marks.resize(all.text.size(), marks);
}

void appendCharacters(ParagraphText& all, std::string_view text, const TextStyle& style) {
    const std::uint8_t direction = style.rightToLeft ? ParagraphText::rightToLeft : 0;
    const bool capitals = style.capitals != TextStyle::Capitals::asWritten;
    while (!text.empty()) {
        if (const std::size_t plain = capitals ? 0 : asciiLength(text)) {
            appendMarked(all, text.substr(0, plain), direction);
            text.remove_prefix(plain);
            continue;
        }
        const char32_t character = takeCharacter(text);
        const char32_t shown = capitals ? u_toupper(character) : character;
        std::uint8_t marks = direction;
        if (style.capitals == TextStyle::Capitals::small && (shown != character || character == ' '))
            marks |= ParagraphText::smallCapital;
        if (character == U'\u00AD') marks |= ParagraphText::softHyphen;
        if (character == U'\u2011') marks |= ParagraphText::fixedHyphen;
        appendUtf8(all.text, marks & (ParagraphText::softHyphen | ParagraphText::fixedHyphen) ? U'-' : shown);
        all.marks.resize(all.text.size(), marks);
    }
}

std::string_view standInFor(const Inline::Content& content) {
    if (std::holds_alternative<Tab>(content) || std::holds_alternative<PositionTab>(content)) return " ";
    if (std::holds_alternative<Break>(content)) return "\u2028";
    const bool takesRoom = std::holds_alternative<std::shared_ptr<const Drawing>>(content) ||
                           std::holds_alternative<std::shared_ptr<const Equation>>(content) ||
                           std::holds_alternative<NoteSeparator>(content);
    return takesRoom ? "\uFFFC" : "";
}

}  // namespace

ParagraphText::ParagraphText(const Paragraph& paragraph, const LayoutContext& context)
    : keepsKoreanWords(!paragraph.style->breaksWords) {
    starts.reserve(paragraph.inlines.size() + 1);
    for (const Inline& item : paragraph.inlines) {
        starts.push_back(text.size());
        if (const auto* characters = std::get_if<std::string>(&item.content)) {
            appendCharacters(*this, *characters, *item.style);
        } else if (const auto* field = std::get_if<PageField>(&item.content)) {
            appendCharacters(*this, context.textOf(*field), *item.style);
        } else {
            appendMarked(*this, standInFor(item.content), 0);
        }
    }
    starts.push_back(text.size());
    marks.push_back(0);
}

}  // namespace folioport::layout
