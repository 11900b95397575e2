#include "platform/xml/XmlDomReader.h"

#include "platform/object/Failure.h"

namespace folioport {

namespace {

constexpr XmlOptions options{.keepComments = true};

bool isName(std::string_view path) {
    return !path.empty() && path.find_first_of("/@*.[]()|=<>!+,'\"$ \t\r\n") == std::string_view::npos &&
           path.find("::") == std::string_view::npos;
}

/// Throws pugi::xpath_exception for a path that is none.
pugi::xpath_node select(pugi::xml_node node, const std::string& path) {
    if (isName(path)) return node.child(path.c_str());
    return node.select_node(path.c_str());
}

std::string textOf(pugi::xpath_node node) {
    return node.attribute() ? std::string(node.attribute().value()) : folioport::textOf(node.node());
}

std::string nameOf(pugi::xpath_node node) {
    if (node.attribute()) return node.attribute().name();
    switch (node.node().type()) {
        case pugi::node_comment: return "#comment";
        case pugi::node_pcdata: return "#text";
        case pugi::node_cdata: return "#cdata-section";
        default: return node.node().name();
    }
}

std::string attributeOf(pugi::xml_node node, const std::string& name, const std::string& otherwise) {
    const pugi::xml_attribute attribute = node.attribute(name.c_str());
    return attribute ? std::string(attribute.value()) : otherwise;
}

std::string childTextOf(pugi::xml_node node, const std::string& path, const std::string& otherwise) {
    if (!node || path.empty()) return otherwise;
    try {
        const pugi::xpath_node found = select(node, path);
        return found ? textOf(found) : otherwise;
    } catch (const pugi::xpath_exception&) {
        return otherwise;
    }
}

}  // namespace

std::string GetXmlOfNode(pugi::xml_node node, const std::string& path, const std::string& otherwise) {
    try {
        if (node && !path.empty()) node = select(node, path).node();
    } catch (const pugi::xpath_exception&) {
        return otherwise;
    }
    return node ? markupOf(node) : otherwise;
}

bool XmlDomReader::Load(const std::filesystem::path& file) {
    try {
        return take(XmlDocument::load(file, options));
    } catch (const Failure&) {
        document_ = nullptr;
        return forget();
    }
}

bool XmlDomReader::LoadXml(const std::string& text) {
    try {
        return take(XmlDocument::parse(text, options));
    } catch (const Failure&) {
        document_ = nullptr;
        return forget();
    }
}

bool XmlDomReader::take(std::shared_ptr<XmlDocument> document) {
    document_ = std::move(document);
    return SelectFirstChild();
}

bool XmlDomReader::forget() {
    node_ = {};
    nodes_ = nullptr;
    return false;
}

bool XmlDomReader::SelectFirstChild() {
    if (!document_) return false;
    node_ = document_->document().first_child();
    return true;
}

bool XmlDomReader::SelectRoot(const std::string& path) {
    if (path.empty()) return SelectFirstChild();
    if (!document_) return false;
    try {
        node_ = select(document_->document(), path).node();
        return true;
    } catch (const pugi::xpath_exception&) {
        return forget();
    }
}

bool XmlDomReader::SelectNode(const std::string& path) {
    if (!node_) return false;
    try {
        node_ = select(node_, path).node();
    } catch (const pugi::xpath_exception&) {
        node_ = {};
    }
    if (node_.type() != pugi::node_element) node_ = {};
    return SetNode(node_);
}

bool XmlDomReader::SelectNodes(const std::string& path) {
    if (!node_) return false;
    auto nodes = std::make_shared<Nodes>();
    nodes->document = document_;
    try {
        if (isName(path)) {
            for (const pugi::xml_node child : node_.children(path.c_str())) nodes->list.emplace_back(child);
        } else {
            pugi::xpath_node_set found = node_.select_nodes(path.c_str());
            found.sort();
            nodes->list.assign(found.begin(), found.end());
        }
    } catch (const pugi::xpath_exception&) {
        nodes_ = nullptr;
        return false;
    }
    nodes_ = std::move(nodes);
    return true;
}

bool XmlDomReader::SetNode(pugi::xml_node node) {
    node_ = node;
    return !node_.empty();
}

bool XmlDomReader::GetNode(pugi::xml_node& node) const {
    node = node_;
    return !node_.empty();
}

int XmlDomReader::GetNodeCount() const { return nodes_ ? static_cast<int>(nodes_->list.size()) : 0; }

pugi::xpath_node XmlDomReader::item(int index) const {
    return index >= 0 && index < GetNodeCount() ? nodes_->list[index] : pugi::xpath_node();
}

bool XmlDomReader::GetNodeAt(int index, pugi::xml_node& node) const {
    if (!nodes_) return false;
    node = item(index).node();
    return true;
}

std::string XmlDomReader::GetNodeName() const { return nameOf(node_); }

std::string XmlDomReader::GetNodeNameAt(int index) const { return nameOf(item(index)); }

std::string XmlDomReader::GetAttribute(const std::string& name, const std::string& otherwise) const {
    return attributeOf(node_, name, otherwise);
}

std::string XmlDomReader::GetTextOf(const std::string& path, const std::string& otherwise) const {
    return childTextOf(node_, path, otherwise);
}

std::string XmlDomReader::GetAttributeAt(int index, const std::string& name, const std::string& otherwise) const {
    return attributeOf(item(index).node(), name, otherwise);
}

std::string XmlDomReader::GetChildAttributeAt(int index, const std::string& path, const std::string& otherwise) const {
    return childTextOf(item(index).node(), path, otherwise);
}

std::string XmlDomReader::GetTextAt(int index, const std::string& otherwise) const {
    const pugi::xpath_node node = item(index);
    return node ? textOf(node) : otherwise;
}

std::string XmlDomReader::GetXml(const std::string& path) const { return GetXmlOfNode(node_, path); }

std::string XmlDomReader::GetXmlAt(int index, const std::string& path) const {
    return GetXmlOfNode(item(index).node(), path);
}

}  // namespace folioport
