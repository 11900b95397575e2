/*
 * Builds the contents of a paragraph's properties and leaves out what its style already gives.
 * paragraphProperties fills one set of children for the paragraph and one for the inherited record
 * with the same helper, overrules, compares and only then adds the numbering. Inside the helper
 * the order of calls matters, because the first value set for an attribute stays: exceptions go
 * before the plain fields, fallbacks after them.
 */
#include <algorithm>

#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/paragraphFields.h"
#include "document/model/tables/inheritance.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

// The children of w:numPr and those of w:pBdr must stay next to each other, or their wrapper would
// be written more than once. The order is the schema's.
constexpr std::string_view paragraphSequence[] = {"w:keepNext",
                                                  "w:keepLines",
                                                  "w:pageBreakBefore",
                                                  "w:framePr",
                                                  "w:widowControl",
                                                  "w:numPr/w:ilvl",
                                                  "w:numPr/w:numId",
                                                  "w:suppressLineNumbers",
                                                  "w:pBdr/w:top",
                                                  "w:pBdr/w:left",
                                                  "w:pBdr/w:bottom",
                                                  "w:pBdr/w:right",
                                                  "w:pBdr/w:between",
                                                  "w:pBdr/w:bar",
                                                  "w:shd",
                                                  "w:tabs",
                                                  "w:suppressAutoHyphens",
                                                  "w:wordWrap",
                                                  "w:overflowPunct",
                                                  "w:autoSpaceDE",
                                                  "w:autoSpaceDN",
                                                  "w:bidi",
                                                  "w:adjustRightInd",
                                                  "w:snapToGrid",
                                                  "w:spacing",
                                                  "w:ind",
                                                  "w:contextualSpacing",
                                                  "w:mirrorIndents",
                                                  "w:suppressOverlap",
                                                  "w:jc",
                                                  "w:textDirection",
                                                  "w:textAlignment",
                                                  "w:textboxTightWrap",
                                                  "w:outlineLvl"};
// Frames share these children, so their fields need places here too; a field without one stops the
// build.
static_assert(Children::covers(paragraphSequence, paragraphFields) && Children::covers(paragraphSequence, frameFields));

void setIndents(Children& children, const RtfParagraphProperty& property) {
    // In WordprocessingML left is the side where the text starts, as with `\lin`.
    const bool isLeftwards = property.RightToLeft.isOn();
    // A right-to-left paragraph with a left indent of 720 and a right one of 0 gets w:left 0 and
    // w:right 720. StartIndent and EndIndent go first, as they need no such swap.
    const Number start = property.StartIndent.has_value() ? property.StartIndent
                         : isLeftwards                    ? property.RightIndent
                                                          : property.LeftIndent;
    const Number end = property.EndIndent.has_value() ? property.EndIndent
                       : isLeftwards                  ? property.LeftIndent
                                                      : property.RightIndent;
    // An indent of -360 becomes w:hanging 360; the limits refuse negative numbers for both
    // attributes.
    if (property.FirstIndent < 0 && property.FirstIndent.has_value()) {
        children.set("w:ind", "w:hanging", -*property.FirstIndent);
    } else if (property.FirstIndent.has_value()) {
        children.set("w:ind", "w:firstLine", *property.FirstIndent);
    }
    if (const Number characters = property.FirstIndentChars; characters.has_value())
        children.set("w:ind", characters < 0 ? "w:hangingChars" : "w:firstLineChars", std::abs(*characters));
    if (start.has_value()) children.set("w:ind", "w:left", *start);
    if (end.has_value()) children.set("w:ind", "w:right", *end);
}

void setLineSpacing(Children& children, const RtfParagraphProperty& property) {
    const std::int64_t spacing = property.LineSpacing.value_or(0);
    if (spacing == 0) return;
    // The sign only helps to choose the rule: -240 without a multiple is exactly 240 twips, while
    // 360 as a multiple is counted in 240ths of a line and gives 1.5 lines.
    children.set("w:spacing", "w:line", std::abs(spacing));
    // There is no negative multiple.
    if (spacing < 0 && !property.LineSpacingMultiple.isOn()) {
        children.set("w:spacing", "w:lineRule", "exact");
    } else if (property.LineSpacingMultiple == 0) {
        children.set("w:spacing", "w:lineRule", "atLeast");
    } else {
        children.set("w:spacing", "w:lineRule", "auto");  // the default, but some programs take none for "exact"
    }
}

void setBorders(Children& children, const RtfParagraphProperty& property, const RtfColorTable& colors) {
    const bool hasBox = property.BorderBox.isSet();
    for (std::string_view side : {"w:pBdr/w:top", "w:pBdr/w:left", "w:pBdr/w:bottom", "w:pBdr/w:right"})
        setBorder(children, side, property.BorderBox, colors);
    for (const BorderField<RtfParagraphProperty>& border : paragraphBorders) {
        const bool isSide =
            border.member != &RtfParagraphProperty::BorderBetween && border.member != &RtfParagraphProperty::BorderBar;
        // A box replaces the borders of the single sides. If they were still set, attributes that
        // the box lacks, such as a shadow, would be filled from the side's own border. The border
        // between paragraphs and the bar are no sides of the box and are set in any case.
        if (border.element.empty() || (hasBox && isSide)) continue;
        setBorder(children, "w:pBdr/" + std::string(border.element), property.*border.member, colors);
    }
}

void setFrame(Children& children, const RtfFrame& frame) {
    if (!frame.isFrameInRtf()) return;
    // A negative height is an exact one: -500 gives 500 and the rule "exact". This goes before
    // setFields, so that these values stay.
    if (frame.Height.has_value() && frame.Height < 0) {
        children.set("w:framePr", "w:h", -*frame.Height);
        children.set("w:framePr", "w:hRule", "exact");
    }
    children.setFields(frame);
    if (!frame.SpaceAround.has_value()) return;
    // The common distance fills only what the plain fields have left open.
    children.set("w:framePr", "w:hSpace", *frame.SpaceAround);
    children.set("w:framePr", "w:vSpace", *frame.SpaceAround);
}

Children paragraphChildren(const RtfParagraphProperty& property, const RtfColorTable& colors) {
    Children children(paragraphSequence);
    // Swapped before setFields, so that the plain Left or Right can't take the place. Other
    // alignments are left to the fields.
    if (property.RightToLeft.isOn()) {
        // The same holds for alignment.
        if (property.Alignment == RtfParagraphProperty::Left) children.set("w:jc", "right");
        if (property.Alignment == RtfParagraphProperty::Right) children.set("w:jc", "left");
    }
    children.setFields(property);
    setIndents(children, property);
    setLineSpacing(children, property);
    setBorders(children, property, colors);
    setShading(children, property.Shading, colors);
    setFrame(children, property.Frame);
    addTabs(children, property.Tabs);
    return children;
}

}  // namespace

void addTabs(Children& children, const RtfTabs& tabs) {
    for (const RtfTab& tab : tabs) {
        // If no tab remains after these are passed over, w:tabs stays unset and is not written.
        if (tab.Kind == RtfTab::Clear || !tab.Position.has_value()) continue;
        std::string element = "<w:tab";
        forEachAttribute(tab, [&](std::string_view, std::string_view attribute, std::string_view value) {
            appendAttribute(element, attribute, value);
        });
        children.add("w:tabs", element + "/>");
    }
}

std::string paragraphProperties(Package& package, const RtfParagraphProperty& property,
                                const std::optional<RtfParagraphProperty>& inherited, Number bullet) {
    const RtfColorTable& colors = package.document.Colors;
    // Without a style there is nothing to switch off, and the record is written as it stands.
    const RtfParagraphProperty complete = inherited ? switchingOff(property, *inherited) : property;
    Children children = paragraphChildren(complete, colors);
    if (inherited) {
        const Children style = paragraphChildren(*inherited, colors);
        // Goes before removeInherited, or a fill equal to the style's would be taken away and then
        // turned into "auto".
        children.overrule(style, "w:shd", "w:fill", "auto");
        children.removeInherited(style);
    }
    // The numbering is set after the comparison, so it isn't dropped as inherited. A bullet goes
    // before the paragraph's own list and is at level 0.
    if (bullet.has_value()) {
        children.set("w:numPr/w:ilvl", 0);
        children.set("w:numPr/w:numId", *bullet);
    } else if (const Number list = package.numbering.numberOf(property.ListOverride); list.has_value()) {
        // A missing level counts as 0, a negative one becomes 0, and one past the end becomes the
        // last.
        children.set("w:numPr/w:ilvl", std::clamp<std::int64_t>(property.ListLevel.value_or(0), 0, listLevelCount - 1));
        children.set("w:numPr/w:numId", *list);
    }
    // The indents of a list's level go before those of a style, so the paragraph says its own in any case.
    if (inherited && children.isSet("w:numPr/w:numId")) setIndents(children, complete);
    // Comes without a w:pPr around it and is empty if no child is set.
    return children.text();
}

}  // namespace folioport::document
