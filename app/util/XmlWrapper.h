#pragma once

#include <QString>
#include <QVariant>
#include <filesystem>
#include <memory>
#include <pugixml.hpp>
#include <vector>

#include "platform/xml/XmlDocument.h"

/// XML for the window's rooms: small values over XmlDocument that never throw. Each keeps its document alive; an empty
/// one answers false, 0 or another empty one to everything.
namespace folioport::XML {

class XMLNodeListWrapper;

class XMLNodeWrapper {
public:
    XMLNodeWrapper() = default;
    XMLNodeWrapper(std::shared_ptr<XmlDocument> document, pugi::xml_node node);
    explicit operator bool() const { return !node_.empty(); }

    int GetNodesCount() const;
    XMLNodeWrapper GetNode(int index) const;
    XMLNodeWrapper GetParent() const;
    XMLNodeWrapper GetPreviousSibling() const;
    XMLNodeWrapper GetNextSibling() const;

    /// The first node that an XPath expression, such as a mere name, finds from here.
    XMLNodeWrapper GetNode(const QString& path) const;
    XMLNodeWrapper FindNode(const QString& path) const { return GetNode(path); }
    XMLNodeListWrapper FindNodes(const QString& path) const;

    /// The name without its prefix.
    bool GetName(QString& name) const;
    bool GetXML(QString& xml) const;
    bool GetText(QString& text) const;
    /// Takes the place of all that the element holds.
    bool SetText(const QString& text);

    /// These answer the new node, the last child from now on.
    XMLNodeWrapper AppendNode(const QString& name);
    XMLNodeWrapper AppendNode(const XMLNodeWrapper& copied);
    /// Answers what was removed.
    XMLNodeWrapper RemoveNode(const XMLNodeWrapper& child);
    void RemoveNodes(const QString& path);

    int GetAttributesCount() const;
    bool GetAttributeName(int index, QString& name) const;
    bool GetAttributeValue(int index, QString& value) const;
    /// False, and the default, without the attribute.
    bool GetAttributeValue(const QString& name, QString& value, const QString& otherwise = {}) const;
    /// True for every element; without the attribute the value is null.
    bool GetAttributeValue(const QString& name, QVariant& value) const;
    /// Takes a number or a text.
    bool SetAttributeValue(const QString& name, const QVariant& value);
    void RemoveAttribute(int index);
    void RemoveAllAttributes();

private:
    bool isElement() const { return node_.type() == pugi::node_element; }
    pugi::xml_attribute attribute(int index) const;

    std::shared_ptr<XmlDocument> document_;
    pugi::xml_node node_;
};

class XMLNodeListWrapper {
public:
    XMLNodeListWrapper() = default;
    explicit XMLNodeListWrapper(std::vector<XMLNodeWrapper> nodes) : nodes_(std::move(nodes)) {}

    int GetCount() const { return static_cast<int>(nodes_.size()); }
    XMLNodeWrapper GetNode(int index) const;

    /// Next() begins with the first node again.
    bool Start();
    /// The next node; empty after the last.
    XMLNodeWrapper Next();

private:
    std::vector<XMLNodeWrapper> nodes_;
    std::size_t next_ = 0;
};

class XMLDocumentWrapper {
public:
    XMLDocumentWrapper();

    /// After a failure the document is empty.
    bool Load(const std::filesystem::path& file);
    bool LoadXML(const QString& xml);
    /// Without a path it takes the file that was loaded last. An older file stays as it was when this fails.
    bool Save(const std::filesystem::path& file = {}) const;
    bool GetXML(QString& xml) const;
    void Clear();

    XMLNodeWrapper GetRootNode() const;
    /// Adds the root element; a document has only one.
    XMLNodeWrapper AppendNode(const QString& name);
    /// An element that is in no document yet.
    XMLNodeWrapper CreateNode(const QString& name) const;
    bool CreateProcessingInstruction(const QString& target, const QString& data);

private:
    std::shared_ptr<XmlDocument> document_;
    std::filesystem::path file_;
};

}  // namespace folioport::XML
