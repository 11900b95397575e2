#pragma once

#include <filesystem>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace folioport {

/// How an XML document is read. Blanks that are an element's whole content are kept in any case.
struct XmlOptions {
    /// Keeps white space between elements, comments and processing instructions: for mixed content, and for parts that
    /// are saved again.
    bool keepAll = false;
    /// Gives elements and attributes of the office namespaces their usual prefixes ("w:p", "r:id"), whatever the
    /// document calls them, the strict variant's namespaces included. Never for a part that is saved again.
    bool usualPrefixes = false;
    /// Deeper elements are an error.
    int maximumDepth = 10'000;
    /// Keeps comments and processing instructions, but no white space between elements.
    bool keepComments = false;
};

/// A parsed XML document. Its nodes are read in place through pugixml: `document->root().child("w:body")`. Document
/// type definitions are skipped, nothing outside the text is ever read.
class XmlDocument {
public:
    /// Throws Failure: errorFileAccess when the file can't be read, errorFileFormat (with name and place) when it is no
    /// XML. The first bytes decide on the encoding, then the declaration, else it is UTF-8.
    static std::shared_ptr<XmlDocument> load(const std::filesystem::path& file, const XmlOptions& options = {});
    static std::shared_ptr<XmlDocument> parse(std::string text, const XmlOptions& options = {});

    pugi::xml_node root() const { return document_.document_element(); }
    pugi::xml_document& document() { return document_; }

    /// Writes the file beside its place and renames it: UTF-8 with a declaration, no indentation added.
    void save(const std::filesystem::path& file) const;

private:
    XmlDocument() = default;
    void read(std::string text, const XmlOptions& options, const std::string& name);

    std::string text_;  // the nodes point into it
    pugi::xml_document document_;
};

/// The node after `node` in document order, empty at the end of `root`. `depth` follows: a walk without recursion.
pugi::xml_node nextNode(pugi::xml_node node, pugi::xml_node root, int& depth);

/// All text below a node, CDATA included, in document order.
std::string textOf(pugi::xml_node node);

/// The node's markup, without indentation.
std::string markupOf(pugi::xml_node node);

/// The name without its prefix.
std::string_view localName(std::string_view name);

}  // namespace folioport
