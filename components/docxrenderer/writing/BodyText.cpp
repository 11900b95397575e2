#include "components/docxrenderer/writing/BodyText.h"

#include <algorithm>

#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/twips.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

RtfParagraphStyle styleNamed(int number, std::string name) {
    RtfParagraphStyle style;
    style.StyleNumber = number;
    style.Name = std::move(name);

    style.Primary = 1;
    return style;
}

/// Its number is its level.
RtfParagraphStyle headingStyle(int level, double size) {
    RtfParagraphStyle style = styleNamed(level, "heading " + std::to_string(level));
    style.BasedOn = style.Next = usualStyleNumber;
    style.ParagraphProperty.OutlineLevel = level - 1;
    style.CharProperty.FontSize = inHalfPoints(size);
    return style;
}

template <class Key>
const Key& mostCommon(const std::map<Key, std::size_t>& counts) {
    return std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; })->first;
}

}  // namespace

BodyText::BodyText(RtfDocument& document) : document_(document) {
    document_.Styles.AddItem(styleNamed(usualStyleNumber, "Normal"));
}

void BodyText::learn(const DrawnPage& page) {
    if (page.glyphs.empty()) return;
    std::vector<std::size_t> counts(page.looks.size());
    for (const PageGlyph& glyph : page.glyphs) ++counts[glyph.look];
    const bool isFirst = glyphsBySize_.empty();
    std::map<std::string_view, std::size_t> glyphsByFamily;
    for (std::size_t look = 0; look < counts.size(); ++look) {
        glyphsBySize_[double(inHalfPoints(page.looks[look].size)) / 2] += counts[look];
        if (isFirst) glyphsByFamily[page.looks[look].family] += counts[look];
    }
    size_ = mostCommon(glyphsBySize_);
    if (!isFirst) return;
    document_.Property.DefaultFont = document_.DefaultCharProperty.Font =
        document_.Fonts.AddItem(mostCommon(glyphsByFamily));
    document_.DefaultCharProperty.FontSize = inHalfPoints(size_);
}

void BodyText::markHeading(const Paragraph& paragraph, RtfParagraphProperty& property) {
    if (paragraph.lines.size() > threshold::mostHeadingLines || !paragraph.stops.empty()) return;
    const auto least = std::ranges::find_if(threshold::headingSizes,
                                            [&](double factor) { return paragraph.size() >= factor * size_; });
    if (least == std::end(threshold::headingSizes)) return;
    const int level = static_cast<int>(least - std::begin(threshold::headingSizes)) + 1;
    if (!document_.Styles.GetStyle(level)) document_.Styles.AddItem(headingStyle(level, paragraph.size()));
    property.Style = level;
    property.OutlineLevel = level - 1;
}

void BodyText::markFigure(RtfParagraph& paragraph) {
    constexpr int number = std::size(threshold::headingSizes) + 1;
    const Number size = inHalfPoints(threshold::smallestFontSize);
    if (!document_.Styles.GetStyle(number)) {
        RtfParagraphStyle style = styleNamed(number, "Figure");
        style.BasedOn = style.Next = usualStyleNumber;
        style.CharProperty.FontSize = size;
        document_.Styles.AddItem(std::move(style));
    }
    paragraph.Property.edit().Style = number;
    paragraph.CharProperty.edit().FontSize = size;
}

}  // namespace folioport::docxrenderer
