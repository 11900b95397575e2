/*
 * Finds the number of the paragraph style for a block, and enters the style in the document the
 * first time its key is asked for. numberOf chooses where the style comes from, ofElement,
 * ofHeading and ofClass look its key up in numbers_, and define builds the missing record. New
 * numbers follow from the size of numbers_, so entries must stay there once made. The text width
 * has to be set before, as indents and spaces are measured against it.
 */
#include "components/html/reader/formats/ParagraphStyles.h"

#include <algorithm>

#include "components/html/reader/formats/units.h"
#include "components/html/tree/names.h"
#include "document/model/tables/inheritance.h"
#include "platform/text/utf8.h"

namespace folioport::html {

using namespace document;

Number ParagraphStyles::numberOf(std::string_view elementName, const ComputedStyle& style) {
    if (style.paragraphStyle) return ofClass(*style.paragraphStyle);
    if (const int level = headingLevelOf(elementName)) return ofHeading(level);
    if (elementName == "blockquote") return ofElement("Quote", elementName);
    if (elementName == "pre") return ofElement(std::string(preformattedStyle), elementName);
    if (elementName == "caption" || elementName == "figcaption") return ofElement("caption", elementName);
    return {};
}

int ParagraphStyles::ofElement(const std::string& name, std::string_view elementName) {
    const std::string key = lowerCase(name);
    if (const auto known = numbers_.find(key); known != numbers_.end()) return known->second;
    // The first style defined gets usualStyleNumber itself and has no base, so defineUsual has to
    // come before the other styles.
    const Number base = numbers_.empty() ? Number() : usualStyleNumber;
    return define(key, name, cascade_.styleInBody(elementName), headingLevelOf(elementName), base);
}

int ParagraphStyles::ofHeading(int level) {
    return ofElement("heading " + std::to_string(level), 'h' + std::to_string(level));
}

int ParagraphStyles::ofClass(const ParagraphStyle& style) {
    const int level = style.headingLevel;
    std::string key = lowerCase(style.name);
    // "p.note" and "h2.note" are two styles, but "h2.heading_2" is the heading's own.
    const bool isBased = level > 0 && key != "heading " + std::to_string(level);
    // "Note" gets the key "note" at level 0 and "note\n2" at level 2.
    if (isBased) key += '\n' + std::to_string(level);
    if (const auto known = numbers_.find(key); known != numbers_.end()) return known->second;
    // ofHeading may define the heading here. That happens before define counts numbers_, so the
    // two numbers differ and the base can already be looked up.
    return define(key, style.name, *style.style, level, isBased ? ofHeading(level) : usualStyleNumber);
}

int ParagraphStyles::define(const std::string& key, const std::string& name, const ComputedStyle& style,
                            int headingLevel, Number base) {
    const Box box = formats_.boxInside({.style = &style, .areaWidth = textWidth_, .headingLevel = headingLevel}, style);
    const int number = usualStyleNumber + static_cast<int>(numbers_.size());
    RtfParagraphStyle defined;
    defined.StyleNumber = number;
    defined.Name = defined.StyleId = name;
    defined.BasedOn = base;
    defined.Primary = 1;
    defined.CharProperty = *formats_.runOf(style);
    // A reference into the record: the changes below reach the document through it, so they must
    // come before the move into AddItem.
    RtfParagraphProperty& paragraph = defined.ParagraphProperty = formats_.paragraphOf(box);
    // A style has no neighbours to settle the space with, so it takes its own margins, and
    // negative ones become 0.
    paragraph.SpaceBefore = std::max(toTwips(style.margin[topSide], textWidth_), 0);
    paragraph.SpaceAfter = std::max(toTwips(style.margin[bottomSide], textWidth_), 0);
    paragraph.BorderTop = box.borders[topSide];
    paragraph.BorderBottom = box.borders[bottomSide];
    if (style.rightToLeft) exchangeSides(paragraph);
    if (const auto* inherited = document_.Styles.GetStyleResulting<RtfParagraphStyle>(base)) {
        defined.CharProperty = switchingOff(defined.CharProperty, inherited->CharProperty);
        paragraph = switchingOff(paragraph, inherited->ParagraphProperty);
    }
    document_.Styles.AddItem(std::move(defined));
    return numbers_[key] = number;
}

}  // namespace folioport::html
