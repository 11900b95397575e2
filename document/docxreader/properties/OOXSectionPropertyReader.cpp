#include "document/docxreader/properties/OOXSectionPropertyReader.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/parts/OOXHeaderFooterReader.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/properties/sectionFields.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

void readColumns(pugi::xml_node node, RtfSectionProperty& property) {
    setAttributes(property, node);
    if (hasFlag(node, "w:equalWidth")) return;
    for (const pugi::xml_node column : node.children("w:col")) {
        const Number width = measure(valueOf(column, "w:w"));
        if (width > 0) property.Columns.push_back({measure(valueOf(column, "w:space")), width});
    }
    if (!property.Columns.empty()) property.ColumnCount = property.Columns.size();
}

void readPageNumbers(pugi::xml_node node, RtfSectionProperty& property) {
    setAttributes(property, node);
    const Number start = measure(valueOf(node, "w:start"));
    if (!start.has_value()) return;
    property.PageNumberStart = start;
    property.PageNumberRestart = 1;
}

void readTextFlow(std::string_view name, RtfSectionProperty& property) {
    constexpr std::pair<std::string_view, int> names[] = {{"lrTb", 0},  {"tbRl", 1},  {"btLr", 2},
                                                          {"lrTbV", 4}, {"tbRlV", 5}, {"tbLrV", 5}};
    for (const auto& [known, flow] : names)
        if (equalIgnoringCase(known, name)) property.TextFlow = flow;
}

void readBorders(RtfColorTable& colors, pugi::xml_node node, RtfSectionProperty& property) {
    const std::string_view display = valueOf(node, "w:display");
    const std::string_view order = valueOf(node, "w:zOrder");
    const std::string_view offset = valueOf(node, "w:offsetFrom");
    if (!display.empty() || !order.empty() || !offset.empty()) {
        property.BorderOptions = (display == "firstPage" ? RtfSectionProperty::FirstPageOnly : 0) |
                                 (display == "notFirstPage" ? RtfSectionProperty::NotFirstPage : 0) |
                                 (order == "back" ? RtfSectionProperty::BehindText : 0) |
                                 (offset == "page" ? RtfSectionProperty::FromPageEdge : 0);
    }
    OOXBorderReader::parseAll(colors, node, property, sectionBorders);
}

void readStory(const OOXReaderParameter& parameter, pugi::xml_node reference, RtfSectionProperty& property) {
    std::string_view type = valueOf(reference, "w:type");
    if (type != "even" && type != "first") type = "default";
    for (const StoryField& story : sectionStories)
        if (story.element == reference.name() && story.type == type)
            property.*story.member = OOXHeaderFooterReader::Parse(parameter, valueOf(reference, "r:id"));
}

}  // namespace

void OOXSectionPropertyReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node,
                                     RtfSectionProperty& property) {
    property.SetDefaultOOX();
    for (const pugi::xml_node child : node.children()) {
        switch (xmlName(child)) {
            case "w:cols"_xml: readColumns(child, property); break;
            case "w:pgNumType"_xml: readPageNumbers(child, property); break;
            case "w:textDirection"_xml: readTextFlow(valueOf(child), property); break;
            case "w:pgBorders"_xml: readBorders(parameter.reading.document.Colors, child, property); break;
            case "w:footnotePr"_xml:
            case "w:endnotePr"_xml:
                for (const pugi::xml_node option : child.children())
                    setAttributes(property, option, twipsPerPoint, child.name());
                break;
            case "w:headerReference"_xml:
            case "w:footerReference"_xml: break;
            default: setAttributes(property, child); break;
        }
    }
    // The stories stand first, but need the width of the page.
    OOXReaderParameter ofPage = parameter;
    ofPage.textWidth = pageTextWidth(property);
    for (const char* kind : {"w:headerReference", "w:footerReference"})
        for (const pugi::xml_node reference : node.children(kind)) readStory(ofPage, reference, property);
}

std::int64_t textWidth(const RtfSectionProperty& section) {
    const std::int64_t columns = std::clamp<std::int64_t>(section.ColumnCount.value_or(1), 1, 100);
    constexpr std::int64_t narrowest = 720;
    return std::max((pageTextWidth(section) - (columns - 1) * section.ColumnSpace.value_or(0)) / columns, narrowest);
}

}  // namespace folioport::document
