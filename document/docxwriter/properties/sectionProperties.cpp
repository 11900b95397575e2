#include <algorithm>

#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/parts/headerPart.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/sectionFields.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

constexpr std::string_view sectionSequence[] = {"w:footnotePr/w:pos",
                                                "w:footnotePr/w:numFmt",
                                                "w:footnotePr/w:numStart",
                                                "w:footnotePr/w:numRestart",
                                                "w:endnotePr/w:numFmt",
                                                "w:endnotePr/w:numStart",
                                                "w:endnotePr/w:numRestart",
                                                "w:type",
                                                "w:pgSz",
                                                "w:pgMar",
                                                "w:paperSrc",
                                                "w:pgBorders",
                                                "w:lnNumType",
                                                "w:pgNumType",
                                                "w:cols",
                                                "w:vAlign",
                                                "w:titlePg",
                                                "w:textDirection",
                                                "w:bidi",
                                                "w:rtlGutter",
                                                "w:docGrid"};
static_assert(Children::covers(sectionSequence, sectionFields));

constexpr std::string_view pageBorderSequence[] = {"w:top", "w:left", "w:bottom", "w:right"};

void setPage(Children& children, const RtfDocumentProperty& document, const RtfSectionProperty& section) {
    const auto set = [&](std::string_view child, std::string_view attribute, Number value) {
        if (value.has_value()) children.set(child, attribute, *value);
    };
    set("w:pgSz", "w:w", document.PaperWidth);
    set("w:pgSz", "w:h", document.PaperHeight);
    if (!section.Landscape.has_value() && document.Landscape.isOn()) children.set("w:pgSz", "w:orient", "landscape");
    set("w:pgMar", "w:left", document.MarginLeft);
    set("w:pgMar", "w:right", document.MarginRight);
    set("w:pgMar", "w:top", document.MarginTop);
    set("w:pgMar", "w:bottom", document.MarginBottom);
    set("w:pgMar", "w:gutter", document.Gutter);
    // An element of margins must have all of them.
    for (std::string_view side : {"w:left", "w:right", "w:top", "w:bottom", "w:gutter"})
        children.set("w:pgMar", side, 0);
    for (std::string_view distance : {"w:header", "w:footer"}) children.set("w:pgMar", distance, 720);
}

void setColumns(Children& children, const RtfSectionProperty& section) {
    const bool differ = !section.Columns.empty() && section.ColumnCount == section.Columns.size() &&
                        std::ranges::all_of(section.Columns, [](const auto& column) { return column.Width > 0; });
    children.set("w:cols", "w:equalWidth", differ ? "false" : "true");
    if (!differ) return;
    for (const RtfSectionProperty::Column& column : section.Columns) {
        std::string element = "<w:col";
        appendAttribute(element, "w:w", *column.Width);
        if (column.Space.has_value() && column.Space >= 0) appendAttribute(element, "w:space", *column.Space);
        children.add("w:cols", element + "/>");
    }
}

void setBorders(Children& children, const RtfSectionProperty& section, const RtfColorTable& colors) {
    Children borders(pageBorderSequence);
    for (const BorderField<RtfSectionProperty>& border : sectionBorders)
        setBorder(borders, border.element, section.*border.member, colors);
    const std::string text = borders.text();
    if (text.empty()) return;
    if (section.BorderOptions.has_value()) {
        constexpr std::string_view pages[] = {"allPages", "firstPage", "notFirstPage"};
        const std::int64_t options = *section.BorderOptions;
        if ((options & 3) != 3) children.set("w:pgBorders", "w:display", pages[options & 3]);
        children.set("w:pgBorders", "w:zOrder", options & RtfSectionProperty::BehindText ? "back" : "front");
        children.set("w:pgBorders", "w:offsetFrom", options & RtfSectionProperty::FromPageEdge ? "page" : "text");
    }
    children.add("w:pgBorders", text);
}

}  // namespace

std::string sectionProperties(Package& package, const RtfSectionProperty& section) {
    Children children(sectionSequence);
    const bool hasLineNumbers = section.LineNumberStep > 0;
    forEachAttribute(section, [&](std::string_view child, std::string_view attribute, std::string_view value) {
        const bool isAutomatic = attribute == "w:distance" && value == "0";
        if (child != "w:lnNumType" || (hasLineNumbers && !isAutomatic)) children.set(child, attribute, value);
    });
    setPage(children, package.document.Property, section);
    if (section.PageNumberRestart.isOn())
        children.set("w:pgNumType", "w:start", std::max<std::int64_t>(section.PageNumberStart.value_or(1), 0));
    setColumns(children, section);
    setBorders(children, section, package.document.Colors);
    return "<w:sectPr>" + headerReferences(package, section) + children.text() + "</w:sectPr>";
}

}  // namespace folioport::document
