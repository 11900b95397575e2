/*
 * Writes the properties of a run as the difference between its record and what its styles give it.
 * runProperties merges the paragraph and character styles into one inherited record;
 * characterProperties then builds children for the run and for that record with the same function
 * and leaves out those that are equal. The current region of fitted text is kept in the package
 * and shared by successive runs, so these must be written in document order.
 */
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/characterFields.h"
#include "document/model/tables/highlights.h"
#include "document/model/tables/inheritance.h"

namespace folioport::document {
namespace {

constexpr std::string_view fontScripts[] = {"w:ascii", "w:eastAsia", "w:hAnsi", "w:cs"};

constexpr std::string_view characterSequence[] = {
    "w:rFonts",  "w:b",       "w:bCs",      "w:i",         "w:iCs",     "w:caps",      "w:smallCaps", "w:strike",
    "w:dstrike", "w:outline", "w:shadow",   "w:emboss",    "w:imprint", "w:vanish",    "w:color",     "w:spacing",
    "w:w",       "w:kern",    "w:position", "w:sz",        "w:szCs",    "w:highlight", "w:u",         "w:effect",
    "w:bdr",     "w:shd",     "w:fitText",  "w:vertAlign", "w:rtl",     "w:cs"};
static_assert(Children::covers(characterSequence, characterFields));

// A font without a name is replaced by the default font and, if that has no name either, by Arial.
// If no font is found, w:rFonts is left out.
void setFont(Children& children, const RtfDocument& document, Number number) {
    const RtfFont* font = document.Fonts.GetFont(number);
    if (font && font->Name.empty()) font = document.Fonts.GetFont(document.Property.DefaultFont);
    if (!font) return;
    const std::string_view name = font->Name.empty() ? std::string_view("Arial") : font->Name;
    for (std::string_view script : fontScripts) children.set("w:rFonts", script, name);
}

Children characterChildren(const RtfDocument& document, const RtfCharProperty& property, FitText fitText) {
    Children children(characterSequence);
    children.setFields(property);
    setFont(children, document, property.Font);
    // Complex scripts have a size, bold and italic of their own.
    if (property.FontSize.has_value()) children.set("w:szCs", *property.FontSize);
    if (property.Bold.has_value()) children.set("w:bCs", property.Bold.isOn() ? "true" : "false");
    if (property.Italic.has_value()) children.set("w:iCs", property.Italic.isOn() ? "true" : "false");
    // Up wins if both are set; a Down of 6 becomes -6.
    if (property.Up.has_value()) {
        children.set("w:position", *property.Up);
    } else if (property.Down.has_value()) {
        children.set("w:position", -*property.Down);
    }
    if (const RtfColor* highlight = document.Colors.GetColor(property.Highlight))
        children.set("w:highlight", HighlightName(*highlight));
    setColor(children, "w:color", "w:val", property.Color, document.Colors);
    // Only an underline that is already set gets a colour, so the plain fields must come first.
    if (children.isSet("w:u")) setColor(children, "w:u", "w:color", property.UnderlineColor, document.Colors);
    setBorder(children, "w:bdr", property.Border, document.Colors);
    setShading(children, property.Shading, document.Colors);
    if (fitText.id != 0) {
        children.set("w:fitText", "w:id", fitText.id);
        children.set("w:fitText", "w:val", fitText.width);
    }
    return children;
}

// What a record says by leaving it out.
void overrulePlain(Children& children, const Children& style) {
    for (std::string_view script : fontScripts) children.overrule(style, "w:rFonts", script, usualFont);
    // Under a red style, a run that says nothing of colour would turn red, so it gets "auto". A
    // colour of the run's own stays, as overrule goes through set.
    children.overrule(style, "w:color", "w:val", "auto");
    children.overrule(style, "w:highlight", "w:val", "none");
    children.overrule(style, "w:u", "w:color", "auto");
    children.overrule(style, "w:shd", "w:fill", "auto");
    children.overrule(style, "w:vertAlign", "w:val", "baseline");
    children.overrule(style, "w:rtl", "w:val", "false");
}

// Bold in both styles is bold for some word processors and plain for others.
bool togglesTwice(const RtfCharProperty& one, const RtfCharProperty& other) {
    return std::ranges::any_of(characterFields, [&](const Field<RtfCharProperty>& field) {
        return field.rule == Rule::Toggle && (one.*field.member).isOn() && (other.*field.member).isOn();
    });
}

std::string runProperties(Package& package, const RtfParagraphStyle* paragraphStyle, RtfCharProperty property) {
    const RtfDocument& document = package.document;
    std::optional<RtfCharProperty> inherited;
    if (paragraphStyle) inherited = inheritedByRuns(document, *paragraphStyle);

    std::string content;
    // If a toggle is on in both styles, the character style is not referenced and not merged, so
    // the run's own properties are compared with the paragraph style alone and have to say the
    // rest.
    const RtfCharStyle* style = document.Styles.GetStyleResulting<RtfCharStyle>(property.CharStyle);
    // Most runs that were read from a file have an empty default style.
    if (style && style->CharProperty != RtfCharProperty() &&
        !(inherited && togglesTwice(*inherited, style->CharProperty))) {
        // The schema wants w:rStyle first in w:rPr, ahead of the whole sequence.
        content = package.styles.reference("w:rStyle", *style);
        if (!inherited) inherited.emplace();
        inherited->Merge(style->CharProperty);
    }
    // Filled in before the comparison, so that the default font is written where a style has
    // another one.
    if (!property.Font.has_value()) property.Font = document.Property.DefaultFont;
    // -1 continues the region that an earlier run has begun.
    const bool isFitted = property.FitText > 0 || property.FitText == -1;
    content += characterProperties(document, property, inherited, isFitted ? package.fitText : FitText());
    return content.empty() ? content : "<w:rPr>" + content + "</w:rPr>";
}

}  // namespace

std::string characterProperties(const RtfDocument& document, const RtfCharProperty& property,
                                const std::optional<RtfCharProperty>& inherited, FitText fitText) {
    if (!inherited) return characterChildren(document, property, fitText).text();
    // A region belongs to the run, so the style's side gets none and the run's w:fitText survives
    // the comparison.
    const Children style = characterChildren(document, *inherited, {});
    Children children = characterChildren(document, switchingOff(property, *inherited), fitText);
    // Must come before removeInherited: a colour equal to the style's would otherwise be taken
    // away first and then be overruled with "auto".
    overrulePlain(children, style);
    children.removeInherited(style);
    return children.text();
}

void appendRunProperties(Part& part, const Shared<RtfCharProperty>& property) {
    Package& package = part.package;
    const RtfParagraphStyle* style = part.paragraph.style;
    const auto make = [&](const RtfCharProperty& record) { return runProperties(package, style, record); };
    // Widths of 1200, -1 and -1 make one region: the first run draws an id and stores it with
    // 1200, the others find both in the package.
    if (const Number width = property->FitText; width.has_value()) {
        // Each region has a number of its own, so this text can't be kept.
        if (width > 0) package.fitText = {package.ids.next(IdGenerator::FitText), *width};
        part.xml += make(*property);
    } else {
        // The style goes along, because the same record gives other text under another style.
        part.xml += property.written(make, style);
    }
}

}  // namespace folioport::document
