#include "components/layout/tree/FoReader.h"

#include "components/layout/tree/reading/readSections.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::layout {
namespace {

bool isFoRoot(pugi::xml_node root) {
    const std::string_view name = root.name();
    if (name == "fo:root") return true;
    const std::size_t colon = name.find(':');
    const std::string declaration = colon == name.npos ? "xmlns" : "xmlns:" + std::string(name.substr(0, colon));
    return localName(name) == "root" && valueOf(root, declaration.c_str()) == "http://www.w3.org/1999/XSL/Format";
}

Settings readSettings(pugi::xml_node node) {
    Settings settings;
    settings.mode = integerOf(valueOf(node, "mode"), 0, 99).value_or(settings.mode);
    if (const Length tab = lengthOf(node, "default-tab"); tab > 0) settings.defaultTab = tab;
    settings.addSpacesBetweenParagraphs = isTrue(node, "add-spaces");
    settings.markAfterPageBreak = isTrue(node, "mark-after-page-break");
    settings.evenAndOddHeaders = isTrue(node, "even-and-odd-headers");
    settings.mirrorMargins = isTrue(node, "mirror-margins");
    settings.gutterAtTop = isTrue(node, "gutter-at-top");
    settings.signsHang = isTrue(node, "hanging-signs");
    settings.pageColor = colorOf(valueOf(node, "page-color"));
    return settings;
}

}  // namespace

std::unique_ptr<const Document> readFo(std::string xml, const std::function<void()>& checkpoint) {
    constexpr int deepestElement = 2'000;
    const auto parsed = XmlDocument::parse(std::move(xml), {.keepAll = true, .maximumDepth = deepestElement});
    const pugi::xml_node root = parsed->root();
    if (!isFoRoot(root)) throw Failure(errorFileFormat, "the text to lay out is no XSL-FO");

    checkpoint();
    auto document = std::make_unique<Document>();
    document->settings = readSettings(childOf(childOf(root, "declarations"), "settings"));
    FoReading reading(*document, root, checkpoint);
    document->plainStyle = reading.rootFormat.text;
    readSections(reading, root);
    return document;
}

}  // namespace folioport::layout
