#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "platform/xml/XmlDocument.h"

namespace folioport {

/// Reads an XML document as a series of value-or-default questions and never reports an error: a position in a shared
/// tree, with a list of nodes beside it. Paths are written with the prefixes of the document ("w:body", "*").
class XmlDomReader {
public:
    bool Load(const std::filesystem::path& file);
    bool LoadXml(const std::string& text);

    /// The first child of the document: the root element unless something stands before it.
    bool SelectFirstChild();
    /// Searches the whole document; true also when nothing matched.
    bool SelectRoot(const std::string& path);
    /// Searches below the current node; when nothing matches there is no current node any more.
    bool SelectNode(const std::string& path);
    bool SelectNodes(const std::string& path);
    bool SetNode(pugi::xml_node node);
    bool GetNode(pugi::xml_node& node) const;

    int GetNodeCount() const;
    bool GetNodeAt(int index, pugi::xml_node& node) const;

    std::string GetNodeName() const;
    std::string GetNodeNameAt(int index) const;
    std::string GetAttribute(const std::string& name, const std::string& otherwise = {}) const;
    std::string GetTextOf(const std::string& path, const std::string& otherwise = {}) const;
    std::string GetAttributeAt(int index, const std::string& name, const std::string& otherwise = {}) const;
    /// `path` may end in an attribute ("Source/@id").
    std::string GetChildAttributeAt(int index, const std::string& path, const std::string& otherwise = {}) const;
    std::string GetTextAt(int index, const std::string& otherwise = {}) const;
    std::string GetXml(const std::string& path = {}) const;
    std::string GetXmlAt(int index, const std::string& path = {}) const;

private:
    bool take(std::shared_ptr<XmlDocument> document);
    bool forget();
    pugi::xpath_node item(int index) const;

    struct Nodes {
        std::shared_ptr<XmlDocument> document;
        std::vector<pugi::xpath_node> list;
    };

    std::shared_ptr<XmlDocument> document_;
    pugi::xml_node node_;
    std::shared_ptr<Nodes> nodes_;
};

/// The markup of `node`, or with a path of what that finds below it.
std::string GetXmlOfNode(pugi::xml_node node, const std::string& path = {}, const std::string& otherwise = {});

}  // namespace folioport
