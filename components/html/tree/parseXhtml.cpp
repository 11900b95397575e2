#include "components/html/tree/parseXhtml.h"

#include <cctype>
#include <unordered_map>

#include "components/html/tree/names.h"
#include "components/html/tree/parseHtml.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

/// The "&name;" or "&#number;" that the text begins with; empty when it is none.
std::string_view leadingEntity(std::string_view text) {
    std::size_t end = text.starts_with("&#") ? 2 : 1;
    while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
    return end > 1 && text.substr(end).starts_with(';') ? text.substr(0, end + 1) : std::string_view();
}

/// "&#160;" for "&nbsp;". The HTML parser knows the names, and that "&#146;" means a character of code page 1252.
std::string numericReferences(std::string_view entity) {
    const auto page = parseHtml("<body>" + std::string(entity), EmptyTags::everywhere, [] {});
    const std::string meaning = textOf(page->document_element());
    if (meaning.ends_with(';')) return std::string(entity);
    std::string references;
    for (std::string_view rest = meaning; !rest.empty();)
        references += "&#" + std::to_string(takeCharacter(rest)) + ';';
    return references;
}

void appendWithoutEntities(std::string& xml, std::string_view text,
                           std::unordered_map<std::string_view, std::string>& references) {
    for (std::size_t at; (at = text.find('&')) != std::string_view::npos;) {
        const std::string_view entity = leadingEntity(text.substr(at));
        if (entity.empty() || isOneOf(entity, {"&amp;", "&lt;", "&gt;", "&quot;", "&apos;"})) {
            xml += text.substr(0, at + 1);
            text.remove_prefix(at + 1);
            continue;
        }
        std::string& known = references[entity];
        if (known.empty()) known = numericReferences(entity);
        xml.append(text.substr(0, at)).append(known);
        text.remove_prefix(at + entity.size());
    }
    xml += text;
}

std::string withoutEntities(std::string_view text) {
    std::unordered_map<std::string_view, std::string> references;
    std::string xml = "\xEF\xBB\xBF";  // the mark goes before the encoding that the text declares
    while (!text.empty()) {
        const std::size_t dataStart = std::min(text.find("<![CDATA["), text.size());
        const std::size_t dataEnd = std::min(text.find("]]>", dataStart), text.size());
        appendWithoutEntities(xml, text.substr(0, dataStart), references);
        xml += text.substr(dataStart, dataEnd - dataStart);
        text.remove_prefix(dataEnd);
    }
    return xml;
}

/// The one behind `<pre>` is no text in HTML, and most XHTML is written for browsers that read it as that.
void dropFirstLineBreaks(pugi::xml_node root) {
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        if (node.name() != std::string_view("pre")) continue;
        pugi::xml_node text = node.first_child();
        if (text.type() == pugi::node_pcdata && *text.value() == '\n')
            text.set_value(std::string(text.value() + 1).c_str());
    }
}

}  // namespace

std::shared_ptr<pugi::xml_document> parseXhtml(std::string_view text, const std::function<void()>& checkpoint) {
    try {
        const std::shared_ptr<XmlDocument> xml = XmlDocument::parse(withoutEntities(text), {.keepAll = true});
        dropFirstLineBreaks(xml->root());
        return {xml, &xml->document()};
    } catch (const Failure&) {
        return parseHtml(std::string(text), EmptyTags::everywhere, checkpoint);
    }
}

}  // namespace folioport::html
