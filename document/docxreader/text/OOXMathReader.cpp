/*
 * Builds the tree of an equation by recursion, from an element down to its text. An element whose
 * name RtfMath accepts becomes a node that holds its value, its formatting and its content in
 * order. For an element that RtfMath refuses the result is null, and the node around it then files
 * that element's value among its own attributes.
 */
#include "document/docxreader/text/OOXMathReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXRunReader.h"
#include "document/model/text/mathFields.h"

namespace folioport::document {
namespace {

// The value of these elements goes through isOn and is stored as "on" or "off"; the value of other
// elements is stored as the file spells it.
bool isSwitch(pugi::xml_node node) {
    switch (xmlName(node)) {
        case "m:aln"_xml:
        case "m:alnScr"_xml:
        case "m:degHide"_xml:
        case "m:diff"_xml:
        case "m:grow"_xml:
        case "m:hideBot"_xml:
        case "m:hideLeft"_xml:
        case "m:hideRight"_xml:
        case "m:hideTop"_xml:
        case "m:lit"_xml:
        case "m:maxDist"_xml:
        case "m:noBreak"_xml:
        case "m:nor"_xml:
        case "m:objDist"_xml:
        case "m:opEmu"_xml:
        case "m:plcHide"_xml:
        case "m:show"_xml:
        case "m:strikeBLTR"_xml:
        case "m:strikeH"_xml:
        case "m:strikeTLBR"_xml:
        case "m:strikeV"_xml:
        case "m:subHide"_xml:
        case "m:supHide"_xml:
        case "m:transp"_xml:
        case "m:zeroAsc"_xml:
        case "m:zeroDesc"_xml:
        case "m:zeroWid"_xml: return true;
        default: return false;
    }
}

// One text can become several elements, one for each piece into which the formatting splits it.
void addText(RtfMath& math, std::string_view text, const RunFormat& format) {
    format.split(text, [&](std::string_view piece, const Shared<RtfCharProperty>& property) {
        math.Elements.emplace_back(RtfChar{std::string(piece), property});
    });
}

}  // namespace

std::unique_ptr<RtfMath> OOXMathReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node,
                                              const Shared<RtfCharProperty>& runs) {
    auto math = std::make_unique<RtfMath>();
    // This comes before the loop over the children, so nothing below a refused element is read.
    if (parameter.isTooDeep() || !math->SetName(node.name())) return nullptr;
    math->Value = isSwitch(node) ? (isOn(valueOf(node, "m:val")) ? "on" : "off") : valueOf(node, "m:val");

    Formats& formats = parameter.reading.formats;
    const OOXReaderParameter inner = parameter.deeper();
    const pugi::xml_node properties = node.child("w:rPr");
    const RunFormat format = formats.run(runs, properties);
    // Without a w:rPr of its own the node's character properties stay unset, though its text is
    // still formatted from `runs`.
    if (properties) math->Properties.CharProperty = format.latin();
    for (const pugi::xml_node child : contentOf(node)) {
        switch (xmlName(child)) {
            case "m:t"_xml:
            case "w:t"_xml: addText(*math, runText(child), format); break;
            // Such a run starts from the paragraph's formatting again, not from the w:rPr of the
            // element around it.
            case "w:r"_xml:
                for (const pugi::xml_node text : child.children("w:t"))
                    addText(*math, runText(text), formats.run(runs, child.child("w:rPr")));
                break;
            default:
                if (auto element = OOXMathReader::Parse(inner, child, runs)) {
                    math->Elements.emplace_back(std::move(element));
                } else {
                    // What has no element of its own belongs to the one around it.
                    setAttribute(math->Properties, child.name(), "m:val", valueOf(child, "m:val"));
                }
                break;
        }
    }
    return math;
}

}  // namespace folioport::document
