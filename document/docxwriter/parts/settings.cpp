#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/parts/documentParts.h"
#include "document/docxwriter/properties/Children.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/sectionFields.h"
#include "document/model/text/mathFields.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

constexpr std::string_view settingsSequence[] = {"w:zoom",
                                                 "w:displayBackgroundShape",
                                                 "w:mirrorMargins",
                                                 "w:alignBordersAndEdges",
                                                 "w:bordersDoNotSurroundHeader",
                                                 "w:bordersDoNotSurroundFooter",
                                                 "w:gutterAtTop",
                                                 "w:defaultTabStop",
                                                 "w:autoHyphenation",
                                                 "w:consecutiveHyphenLimit",
                                                 "w:hyphenationZone",
                                                 "w:doNotHyphenateCaps",
                                                 "w:evenAndOddHeaders",
                                                 "w:characterSpacingControl",
                                                 "w:footnotePr/w:pos",
                                                 "w:footnotePr/w:numFmt",
                                                 "w:footnotePr/w:numStart",
                                                 "w:footnotePr/w:numRestart",
                                                 "w:footnotePr/",
                                                 "w:endnotePr/w:pos",
                                                 "w:endnotePr/w:numFmt",
                                                 "w:endnotePr/w:numStart",
                                                 "w:endnotePr/w:numRestart",
                                                 "w:endnotePr/",
                                                 "w:compat/w:ulTrailSpace",
                                                 "w:compat/w:forgetLastTabAlignment",
                                                 "w:compat/w:doNotUseHTMLParagraphAutoSpacing",
                                                 "w:compat/w:splitPgBreakAndParaMark",
                                                 "w:compat/w:compatSetting",
                                                 "m:mathPr",
                                                 "w:clrSchemeMapping"};
static_assert(Children::covers(settingsSequence, documentFields));

constexpr std::string_view mathSettingsSequence[] = {
    "m:mathFont", "m:brkBin", "m:brkBinSub", "m:smallFrac", "m:dispDef",    "m:lMargin",   "m:rMargin", "m:defJc",
    "m:preSp",    "m:postSp", "m:interSp",   "m:intraSp",   "m:wrapIndent", "m:wrapRight", "m:naryLim"};
static_assert(Children::covers(mathSettingsSequence, mathPropertyFields));

constexpr std::pair<std::string_view, std::string_view> colorRoles[] = {
    {"w:bg1", "light1"},          {"w:t1", "dark1"},
    {"w:bg2", "light2"},          {"w:t2", "dark2"},
    {"w:accent1", "accent1"},     {"w:accent2", "accent2"},
    {"w:accent3", "accent3"},     {"w:accent4", "accent4"},
    {"w:accent5", "accent5"},     {"w:accent6", "accent6"},
    {"w:hyperlink", "hyperlink"}, {"w:followedHyperlink", "followedHyperlink"}};

std::string mathSettings(const RtfDocument& document) {
    const RtfMathProperty& property = document.MathProperty;
    Children children(mathSettingsSequence);
    const RtfFont* font = document.Fonts.GetFont(property.Font);
    children.set("m:mathFont", "m:val", font && !font->Name.empty() ? font->Name : "Cambria Math");
    forEachAttribute(property, [&](std::string_view child, std::string_view attribute, std::string_view value) {
        // Only one of the two may stand there.
        if (child != "m:wrapIndent" || !property.WrapRight.isOn()) children.set(child, attribute, value);
    });
    return children.text();
}

// The separators that the notes part begins with.
void addSeparators(Children& children, std::string_view wrapper, std::string_view element,
                   const OOXNotesWriter& notes) {
    if (!notes.isWritten()) return;
    for (const int id : {0, 1}) {
        std::string xml = '<' + std::string(element);
        appendAttribute(xml, "w:id", id);
        children.add(wrapper, xml + "/>");
    }
}

void setCompatibility(Children& children, const RtfDocumentProperty& property) {
    if (property.TrailingUnderline.isOn()) children.set("w:compat/w:ulTrailSpace", "true");
    if (property.KeepLastTabAlignment == 0) children.set("w:compat/w:forgetLastTabAlignment", "true");
    if (property.HtmlAutoSpacing != 1) children.set("w:compat/w:doNotUseHTMLParagraphAutoSpacing", "true");
    if (property.SplitPagesByParagraph.isOn()) children.set("w:compat/w:splitPgBreakAndParaMark", "true");
    if (!property.CompatibilityMode.has_value()) return;
    children.set("w:compat/w:compatSetting", "w:name", "compatibilityMode");
    children.set("w:compat/w:compatSetting", "w:uri", "http://schemas.microsoft.com/office/word");
    children.set("w:compat/w:compatSetting", *property.CompatibilityMode);
}

}  // namespace

void writeSettings(Package& package) {
    const RtfDocument& document = package.document;
    const RtfDocumentProperty& property = document.Property;
    Children children(settingsSequence);
    children.setFields(property);
    children.set("w:zoom", "w:percent", 100);
    children.set("w:characterSpacingControl", "doNotCompress");
    addSeparators(children, "w:footnotePr/", "w:footnote", package.footnotes);
    // A package without a format has small roman numbers for endnotes.
    children.set("w:endnotePr/w:numFmt", "decimal");
    addSeparators(children, "w:endnotePr/", "w:endnote", package.endnotes);
    setCompatibility(children, property);
    children.add("m:mathPr", mathSettings(document));
    for (const auto& [role, color] : colorRoles) children.set("w:clrSchemeMapping", role, color);

    std::string xml = "<w:settings";
    xml.append(textNamespaces).append(">").append(children.text()).append("</w:settings>");
    writePart(package.word / "settings.xml", xml);
    package.contentTypes.AddOverride("/word/settings.xml", "wordprocessingml.settings");
    package.main.relationships.AddRelationship("settings", "settings.xml");
}

}  // namespace folioport::document
