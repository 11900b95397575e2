#include "document/docxreader/parts/OOXSettingsReader.h"

#include "document/docxreader/elements.h"
#include "document/model/properties/sectionFields.h"
#include "document/model/text/mathFields.h"

namespace folioport::document {
namespace {

void readNotes(pugi::xml_node node, RtfDocumentProperty& property, std::vector<int>& separators) {
    for (const pugi::xml_node child : node.children()) {
        const Number id = measure(valueOf(child, "w:id"));
        if (id.has_value()) separators.push_back(static_cast<int>(*id));
        setAttributes(property, child, twipsPerPoint, node.name());
    }
}

void readCompatibility(pugi::xml_node node, RtfDocumentProperty& property) {
    const auto has = [&](const char* name) { return node.child(name) && isOn(node.child(name)); };
    if (has("w:doNotUseHTMLParagraphAutoSpacing")) property.HtmlAutoSpacing = 0;
    if (has("w:forgetLastTabAlignment")) property.KeepLastTabAlignment = 0;
    property.SplitPagesByParagraph = has("w:splitPgBreakAndParaMark");
    property.TrailingUnderline = has("w:ulTrailSpace");
    property.CompatibilityMode = measure(valueOf(node.find_child_by_attribute("w:name", "compatibilityMode")));
}

}  // namespace

void OOXSettingsReader::Parse(RtfDocument& document, pugi::xml_node root) {
    RtfDocumentProperty& property = document.Property;
    for (const pugi::xml_node child : root.children()) {
        switch (xmlName(child)) {
            case "m:mathPr"_xml: OOXMathPropertyReader::Parse(document, child); break;
            case "w:footnotePr"_xml: readNotes(child, property, property.FootnoteSeparatorIds); break;
            case "w:endnotePr"_xml: readNotes(child, property, property.EndnoteSeparatorIds); break;
            case "w:compat"_xml: readCompatibility(child, property); break;
            default: setAttributes(property, child); break;
        }
    }
}

void OOXMathPropertyReader::Parse(RtfDocument& document, pugi::xml_node node) {
    for (const pugi::xml_node child : node.children()) {
        const std::string_view value = valueOf(child, "m:val");
        switch (xmlName(child)) {
            case "m:mathFont"_xml:
                if (!value.empty()) document.MathProperty.Font = document.Fonts.AddItem(value);
                break;
            case "m:dispDef"_xml: document.MathProperty.DisplayDefault = isOn(value); break;
            case "m:smallFrac"_xml: document.MathProperty.SmallFractions = isOn(value); break;
            case "m:wrapRight"_xml: document.MathProperty.WrapRight = isOn(value); break;
            default: setAttribute(document.MathProperty, child.name(), "m:val", value); break;
        }
    }
}

}  // namespace folioport::document
