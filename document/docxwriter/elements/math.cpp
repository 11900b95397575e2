/*
 * Turns a tree of RtfMath elements into Office Math markup at the end of part.xml. The entry
 * function chooses between a picture, a finished equation, the children of a wrapper and a lone
 * element. From there renderElement walks the tree and writes each element as an m: tag of the
 * same name. Runs and property elements leave this path: a run gathers its settings before its
 * text, and a property element has its children put in schema order by Children.
 */
#include <algorithm>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/text/mathFields.h"

namespace folioport::document {
namespace {

// One order for the children of all elements whose names end in "Pr"; each takes only a few of them.
constexpr std::string_view mathSequence[] = {
    "m:lit",       "m:nor",     "m:scr",     "m:sty",        "m:opEmu",      "m:noBreak", "m:diff",    "m:brk",
    "m:aln",       "m:begChr",  "m:sepChr",  "m:endChr",     "m:chr",        "m:limLoc",  "m:pos",     "m:vertJc",
    "m:grow",      "m:shp",     "m:subHide", "m:supHide",    "m:degHide",    "m:type",    "m:alnScr",  "m:baseJc",
    "m:plcHide",   "m:maxDist", "m:objDist", "m:rSpRule",    "m:cGpRule",    "m:rSp",     "m:cSp",     "m:cGp",
    "m:mcs",       "m:count",   "m:mcJc",    "m:argSz",      "m:jc",         "m:hideTop", "m:hideBot", "m:hideLeft",
    "m:hideRight", "m:strikeH", "m:strikeV", "m:strikeBLTR", "m:strikeTLBR", "m:show",    "m:zeroWid", "m:zeroAsc",
    "m:zeroDesc",  "m:transp",  "m:ctrlPr"};
static_assert(Children::covers(mathSequence, mathSpecFields));

bool isKnown(std::string_view name) { return std::ranges::find(mathSequence, name) != std::end(mathSequence); }
bool isProperties(const RtfMath& element) { return element.Name.ends_with("Pr"); }

void renderElement(Part& part, const RtfMath& element);

// The schema wants m:rPr before the w: properties, and both before m:t.
void renderText(Part& part, const RtfChar& run, std::string_view mathProperties = {}) {
    part.xml.append("<m:r>").append(mathProperties);
    appendRunProperties(part, run.Property);
    part.xml += "<m:t xml:space=\"preserve\">";
    appendXml(part.xml, run.Text);
    part.xml += "</m:t></m:r>";
}

// Renders the child elements into an emptied part.xml and then swaps the earlier text back, so the
// result comes as a string. Offsets into part.xml don't hold meanwhile. Text directly in the
// element is left out.
std::string elementText(Part& part, const RtfMath& element) {
    std::string before = std::exchange(part.xml, {});
    for (const MathItem& item : element.Elements)
        if (const auto* child = std::get_if<std::unique_ptr<RtfMath>>(&item)) renderElement(part, **child);
    std::swap(before, part.xml);
    return before;
}

// The values and settings of an element, in the order of the schema.
void renderProperties(Part& part, const RtfMath& element) {
    Children children(mathSequence);
    children.setFields(element.Properties);
    for (const MathItem& item : element.Elements) {
        const auto* child = std::get_if<std::unique_ptr<RtfMath>>(&item);
        if (!child) continue;
        const std::string name = "m:" + (*child)->Name;
        // A name outside mathSequence has no place in the order, so such a child is dropped.
        if (!isKnown(name)) continue;
        if (name == "m:ctrlPr") continue;  // how an operator looks follows from the text round it
        // This one holds elements rather than one value, so its content is rendered and added
        // whole.
        if (name == "m:mcs") {
            children.add(name, elementText(part, **child));
        } else {
            children.set(name, "m:val", (*child)->Value);
        }
    }
    const std::string text = children.text();
    // Without settings not even an empty tag is written.
    if (!text.empty())
        part.xml.append("<m:").append(element.Name).append(">").append(text).append("</m:").append(element.Name) += ">";
}

// Settings may also stand behind the text, so one pass gathers them all before a second one
// writes. Each text becomes an m:r of its own with the same m:rPr: two texts give two m:r.
void renderRun(Part& part, const RtfMath& run) {
    Children children(mathSequence);
    children.setFields(run.Properties);
    for (const MathItem& item : run.Elements)
        if (const auto* child = std::get_if<std::unique_ptr<RtfMath>>(&item); child && isProperties(**child))
            children.setFields((*child)->Properties);
    std::string properties = children.text();
    if (!properties.empty()) properties = "<m:rPr>" + properties + "</m:rPr>";
    for (const MathItem& item : run.Elements)
        if (const RtfChar* text = std::get_if<RtfChar>(&item)) renderText(part, *text, properties);
}

void renderElement(Part& part, const RtfMath& element) {
    if (element.Name == "mathPict") return;
    if (element.Name == "r") return renderRun(part, element);
    if (isProperties(element)) return renderProperties(part, element);
    part.xml.append("<m:").append(element.Name).append(">");
    for (const MathItem& item : element.Elements) {
        if (const RtfChar* text = std::get_if<RtfChar>(&item)) {
            renderText(part, *text);
        } else {
            renderElement(part, *std::get<std::unique_ptr<RtfMath>>(item));
        }
    }
    part.xml.append("</m:").append(element.Name).append(">");
}

}  // namespace

void RenderToOOX(Part& part, const RtfMath& equation) {
    // The elements are written only when there is no picture or its rendering reports failure.
    if (equation.Picture && RenderToOOX(part, *equation.Picture)) return;
    if (equation.Name == "oMath" || equation.Name == "oMathPara") return renderElement(part, equation);
    // The root may be a wrapper of RTF, or a single element of an equation.
    if (equation.Name == "math" || equation.Name.empty()) {
        // Children come back to this function and not to renderElement: an oMath isn't wrapped
        // twice, and any other element gets its own m:oMath. Text directly in the wrapper is
        // dropped.
        for (const MathItem& item : equation.Elements)
            if (const auto* child = std::get_if<std::unique_ptr<RtfMath>>(&item)) RenderToOOX(part, **child);
        return;
    }
    // A lone element needs an equation round it: "f" gives m:oMath with m:f inside.
    part.xml += "<m:oMath>";
    renderElement(part, equation);
    part.xml += "</m:oMath>";
}

}  // namespace folioport::document
