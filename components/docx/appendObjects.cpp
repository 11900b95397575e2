#include "components/docx/appendObjects.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

#include "platform/files/PackageFolder.h"
#include "platform/object/Failure.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::docx {

namespace {

constexpr std::string_view strictNamespaces = "http://purl.oclc.org/ooxml/";

/// One more than the largest number of an id "rId7".
std::uint64_t firstFreeId(pugi::xml_node relationships) {
    std::uint64_t next = 1;
    for (pugi::xml_node relationship : relationships.children()) {
        const std::string_view id = relationship.attribute("Id").value();
        std::uint32_t number = 0;  // larger ones can't meet ours
        if (id.starts_with("rId") && std::from_chars(id.data() + 3, id.data() + id.size(), number).ec == std::errc()) {
            next = std::max<std::uint64_t>(next, std::uint64_t{number} + 1);
        }
    }
    return next;
}

std::string makeRelationshipId(std::uint64_t& counter) { return "rId" + std::to_string(counter++); }

std::string addressOf(pugi::xml_node link) { return percentEncoded(trim(link.attribute("href").value()), " "); }

/// Adds a relationship to a link's address and returns its id.
std::string relate(pugi::xml_node link, pugi::xml_node relationships, std::uint64_t& nextId, const std::string& type) {
    const std::string id = makeRelationshipId(nextId);
    // The same prefix as its parent "Relationships", whatever that is.
    std::string element = relationships.name();
    element.pop_back();
    pugi::xml_node relationship = relationships.append_child(element.c_str());
    relationship.append_attribute("Id") = id.c_str();
    relationship.append_attribute("Type") = type.c_str();
    relationship.append_attribute("Target") = addressOf(link).c_str();
    relationship.append_attribute("TargetMode") = "External";
    return id;
}

/// One paragraph of the request, with the prefixes "w" and "r". `idOf` gives the relationship of a link.
template <class IdOf>
std::string markupFor(pugi::xml_node paragraph, IdOf&& idOf) {
    const bool isFirst = !paragraph.previous_sibling("Paragraph");
    constexpr std::string_view size = R"(<w:sz w:val="24"/><w:szCs w:val="24"/>)";
    std::string xml = "<w:p><w:pPr><w:spacing w:after=\"200\"";
    if (isFirst) xml += " w:before=\"200\"";
    xml += " w:line=\"276\" w:lineRule=\"auto\"/></w:pPr>";
    for (pugi::xml_node child : paragraph.children()) {
        const std::string_view name = child.name();
        const std::string text =
            "<w:t xml:space=\"preserve\">" + EscapeXml(child.attribute("value").value()) + "</w:t></w:r>";
        if (name == "Text") {
            xml.append("<w:r><w:rPr>").append(size).append("</w:rPr>").append(text);
        } else if (name == "Link") {
            xml.append("<w:hyperlink r:id=\"").append(idOf(child)).append(R"("><w:r><w:rPr><w:color w:val="0000ff"/>)");
            xml.append(size).append(R"(<w:u w:val="single"/></w:rPr>)").append(text).append("</w:hyperlink>");
        }
    }
    return xml + "</w:p>";
}

std::string namespaceOf(pugi::xml_node root) {
    const std::string_view name = root.name();
    const std::size_t colon = name.find(':');
    const std::string declaration =
        colon == std::string_view::npos ? "xmlns" : "xmlns:" + std::string(name.substr(0, colon));
    return root.attribute(declaration.c_str()).value();
}

/// Gives `prefix` its meaning in a new paragraph: for the whole document, unless that uses it for something else.
void declare(pugi::xml_node root, pugi::xml_node paragraph, const char* prefix, const std::string& address) {
    const pugi::xml_attribute known = root.attribute(prefix);
    if (!known) {
        root.append_attribute(prefix) = address.c_str();
    } else if (known.value() != address) {
        paragraph.append_attribute(prefix) = address.c_str();
    }
}

}  // namespace

void appendObjects(const std::filesystem::path& pivotFolder, const std::string& xmlRequest) {
    std::shared_ptr<XmlDocument> request;
    try {
        request = XmlDocument::parse(xmlRequest);
    } catch (const Failure&) {
        return;  // asks for nothing
    }
    if (request->root().name() != std::string_view("AddObjects") || !request->root().child("Paragraph")) return;

    const PackageFolder package(pivotFolder);
    const auto mainPart = package.mainPart();
    if (!mainPart) throw Failure(errorUnexpected, "the document has no main part");
    const auto document = XmlDocument::load(package.fileOf(*mainPart), {.keepAll = true});
    const pugi::xml_node root = document->root();
    pugi::xml_node body = root.find_child([](pugi::xml_node child) { return localName(child.name()) == "body"; });
    if (!body) throw Failure(errorFileFormat, *mainPart + ": no text body");
    std::string textNamespace = namespaceOf(root);
    if (textNamespace.empty()) textNamespace = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";
    const std::string linkNamespace = textNamespace.starts_with(strictNamespaces)
                                          ? std::string(strictNamespaces) + "officeDocument/relationships"
                                          : "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

    const std::string relationshipsPart = PackageFolder::relationshipsPartOf(*mainPart);
    const auto knownRelationships = package.find("", {.target = relationshipsPart});
    const bool hasLinks = !request->root().select_node("Paragraph/Link").node().empty();
    const auto relationships =
        hasLinks && knownRelationships
            ? XmlDocument::load(package.fileOf(*knownRelationships), {.keepAll = true})
            : XmlDocument::parse(
                  R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"/>)");
    std::uint64_t nextId = firstFreeId(relationships->root());

    std::string xml = "<root>";
    for (pugi::xml_node paragraph : request->root().children("Paragraph")) {
        xml += markupFor(paragraph, [&](pugi::xml_node link) {
            return relate(link, relationships->root(), nextId, linkNamespace + "/hyperlink");
        });
    }
    xml += "</root>";

    const auto paragraphs = XmlDocument::parse(std::move(xml), {.keepAll = true});
    pugi::xml_node last = body.last_child();
    while (last && last.type() != pugi::node_element) last = last.previous_sibling();
    const bool hasFinalSection = localName(last.name()) == "sectPr";
    for (pugi::xml_node paragraph : paragraphs->root().children()) {
        pugi::xml_node added = hasFinalSection ? body.insert_copy_before(paragraph, last) : body.append_copy(paragraph);
        declare(root, added, "xmlns:w", textNamespace);
        if (hasLinks) declare(root, added, "xmlns:r", linkNamespace);
    }

    if (hasLinks) {
        const std::filesystem::path file = package.fileOf(knownRelationships.value_or(relationshipsPart));
        std::filesystem::create_directories(file.parent_path());
        relationships->save(file);
    }
    document->save(package.fileOf(*mainPart));
}

}  // namespace folioport::docx
