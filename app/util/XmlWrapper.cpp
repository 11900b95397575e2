/*
 * Puts a pugixml tree behind small copyable values. A node wrapper pairs a raw pugixml handle with
 * a share in the document that owns it, so the tree lives as long as a wrapper of it does. Calls
 * pass through null handles, which pugixml answers with more null handles, so a chain of lookups
 * needs no checks between its steps. XPath errors and load, parse or save failures are caught here
 * and become empty results or false. Nodes move between documents by copying.
 */
#include "app/util/XmlWrapper.h"

#include <iterator>
#include <optional>
#include <string>

#include "platform/object/Failure.h"

namespace folioport::XML {
namespace {

constexpr XmlOptions options{.keepComments = true};

QString toQString(std::string_view text) { return QString::fromUtf8(text.data(), static_cast<qsizetype>(text.size())); }

// Parses a stub element and resets the tree at once, which leaves a live XmlDocument without a
// root. The document wrapper starts from this, so its document_ can be used without a null test.
std::shared_ptr<XmlDocument> emptyDocument() {
    auto document = XmlDocument::parse("<empty/>");
    document->document().reset();
    return document;
}

// pugixml throws when the expression doesn't parse. The handler around the whole body turns that
// into an empty set, so a malformed path looks the same as one without a match.
pugi::xpath_node_set select(pugi::xml_node node, const QString& path) try {
    return node.select_nodes(path.toUtf8().constData());
} catch (const std::exception&) {  // no expression
    return {};
}

/// Gives `result` what `text` holds, if anything.
bool answer(QString& result, const std::optional<std::string>& text) {
    // Without a text `result` keeps its old value, so callers of the getters built on this must
    // look at the returned bool.
    if (text) result = toQString(*text);
    return text.has_value();
}

}  // namespace

// Without a node the document isn't kept either.
XMLNodeWrapper::XMLNodeWrapper(std::shared_ptr<XmlDocument> document, pugi::xml_node node)
    : document_(node ? std::move(document) : nullptr), node_(node) {}

// Walks the siblings to count them. Texts and comments are children too, not just elements.
int XMLNodeWrapper::GetNodesCount() const {
    return static_cast<int>(std::distance(node_.children().begin(), node_.children().end()));
}

XMLNodeWrapper XMLNodeWrapper::GetNode(int index) const {
    // A negative index starts from a null node, and one past the end runs into it: with two
    // children, index 2 steps from the first to the second and then to null. Each call walks from
    // the first child, so GetNextSibling() is cheaper for a long run.
    pugi::xml_node child = index < 0 ? pugi::xml_node() : node_.first_child();
    for (; child && index > 0; --index) child = child.next_sibling();
    return {document_, child};
}

// The parent of the root element is the document node itself, which isn't empty; only the parent
// of that is.
XMLNodeWrapper XMLNodeWrapper::GetParent() const { return {document_, node_.parent()}; }
XMLNodeWrapper XMLNodeWrapper::GetPreviousSibling() const { return {document_, node_.previous_sibling()}; }
XMLNodeWrapper XMLNodeWrapper::GetNextSibling() const { return {document_, node_.next_sibling()}; }

XMLNodeWrapper XMLNodeWrapper::GetNode(const QString& path) const {
    // first() is the first match in document order. A path that selects an attribute, such as
    // `@id`, gives an empty wrapper, because node() is null for it.
    return {document_, select(node_, path).first().node()};
}

XMLNodeListWrapper XMLNodeWrapper::FindNodes(const QString& path) const {
    std::vector<XMLNodeWrapper> nodes;
    for (const pugi::xpath_node& found : select(node_, path)) {
        // Attributes that the expression finds are left out, so the list can be shorter than the
        // set.
        if (found.node()) nodes.emplace_back(document_, found.node());
    }
    return XMLNodeListWrapper(std::move(nodes));
}

bool XMLNodeWrapper::GetName(QString& name) const {
    return answer(name, node_ ? std::optional(std::string(localName(node_.name()))) : std::nullopt);
}

bool XMLNodeWrapper::GetXML(QString& xml) const {
    return answer(xml, node_ ? std::optional(markupOf(node_)) : std::nullopt);
}

bool XMLNodeWrapper::GetText(QString& text) const {
    return answer(text, node_ ? std::optional(textOf(node_)) : std::nullopt);
}

bool XMLNodeWrapper::SetText(const QString& text) {
    // Texts, comments and the like carry their value themselves. An element has none and needs a
    // text child for it.
    if (!isElement()) return node_.set_value(text.toUtf8().constData());
    // Child elements go as well, not only the old text. The shared document doesn't keep single
    // nodes alive, so wrappers of these children mustn't be used afterwards.
    node_.remove_children();
    return node_.append_child(pugi::node_pcdata).set_value(text.toUtf8().constData());
}

XMLNodeWrapper XMLNodeWrapper::AppendNode(const QString& name) {
    // pugixml adds children only to elements and documents; from a text or an empty wrapper the
    // answer is empty.
    return {document_, node_.append_child(name.toUtf8().constData())};
}

XMLNodeWrapper XMLNodeWrapper::AppendNode(const XMLNodeWrapper& copied) {
    // Copies the whole subtree, also from another document. The source stays where it is, and
    // later changes to it don't reach the copy.
    return {document_, node_.append_copy(copied.node_)};
}

XMLNodeWrapper XMLNodeWrapper::RemoveNode(const XMLNodeWrapper& child) {
    // Only a direct child is accepted, not a deeper descendant. An empty `child` has a null parent
    // and fails the same test.
    if (!node_ || child.node_.parent() != node_) return {};
    const auto document = emptyDocument();
    // The copy must come before remove_child(), which destroys the subtree. It gets a document of
    // its own, owned by the returned wrapper. `child` still points to the destroyed node, so go on
    // with the result instead.
    const XMLNodeWrapper removed(document, document->document().append_copy(child.node_));
    node_.remove_child(child.node_);
    return removed;
}

void XMLNodeWrapper::RemoveNodes(const QString& path) {
    pugi::xpath_node_set nodes = select(node_, path);
    // From the last to the first: what lies inside another goes before it.
    nodes.sort(true);
    // With `//a` and one `a` inside another, removing the outer one first would free the inner one
    // while the set still points to it. A found attribute has a null node, for which the call does
    // nothing.
    for (const pugi::xpath_node& found : nodes) found.node().parent().remove_child(found.node());
}

// Same walk as GetNode(int): null for an index below zero or past the last attribute.
pugi::xml_attribute XMLNodeWrapper::attribute(int index) const {
    pugi::xml_attribute attribute = index < 0 ? pugi::xml_attribute() : node_.first_attribute();
    for (; attribute && index > 0; --index) attribute = attribute.next_attribute();
    return attribute;
}

int XMLNodeWrapper::GetAttributesCount() const {
    return static_cast<int>(std::distance(node_.attributes().begin(), node_.attributes().end()));
}

bool XMLNodeWrapper::GetAttributeName(int index, QString& name) const {
    const pugi::xml_attribute found = attribute(index);
    // An attribute that is there but empty still answers true, with an empty text.
    return answer(name, found ? std::optional<std::string>(found.name()) : std::nullopt);
}

bool XMLNodeWrapper::GetAttributeValue(int index, QString& value) const {
    const pugi::xml_attribute found = attribute(index);
    return answer(value, found ? std::optional<std::string>(found.value()) : std::nullopt);
}

bool XMLNodeWrapper::GetAttributeValue(const QString& name, QString& value, const QString& otherwise) const {
    // Matches the full name as written, prefix included, unlike the name that GetName() gives.
    const pugi::xml_attribute found = node_.attribute(name.toUtf8().constData());
    // `value` is written in either case, unlike in the overload by index, which leaves it alone on
    // failure.
    value = found ? toQString(found.value()) : otherwise;
    return !found.empty();
}

bool XMLNodeWrapper::GetAttributeValue(const QString& name, QVariant& value) const {
    QString text;
    // A missing attribute gives an invalid QVariant, an empty one a QVariant that holds an empty
    // text.
    value = GetAttributeValue(name, text) ? QVariant(text) : QVariant();
    return isElement();
}

bool XMLNodeWrapper::SetAttributeValue(const QString& name, const QVariant& value) {
    if (!isElement()) return false;
    pugi::xml_attribute attribute = node_.attribute(name.toUtf8().constData());
    // An existing attribute is changed in place and keeps its position; a new one goes to the end.
    if (!attribute) attribute = node_.append_attribute(name.toUtf8().constData());
    return attribute.set_value(value.toString().toUtf8().constData());
}

// An index out of range gives a null attribute, and nothing is removed. The later ones move up by
// one, so a loop that removes several should run from the highest index down.
void XMLNodeWrapper::RemoveAttribute(int index) { node_.remove_attribute(attribute(index)); }
void XMLNodeWrapper::RemoveAllAttributes() { node_.remove_attributes(); }

XMLNodeWrapper XMLNodeListWrapper::GetNode(int index) const {
    return index >= 0 && index < GetCount() ? nodes_[index] : XMLNodeWrapper();
}

// A fresh list already stands at the first node, so this is needed only to test for nodes or to go
// through them again.
bool XMLNodeListWrapper::Start() {
    next_ = 0;
    return !nodes_.empty();
}

// next_ stops at the size, so further calls after the end stay empty.
XMLNodeWrapper XMLNodeListWrapper::Next() { return next_ < nodes_.size() ? nodes_[next_++] : XMLNodeWrapper(); }

XMLDocumentWrapper::XMLDocumentWrapper() : document_(emptyDocument()) {}

bool XMLDocumentWrapper::Load(const std::filesystem::path& file) try {
    // Both members are reset before load() can throw, and file_ is set only after it succeeded.
    // The stored path therefore belongs to a file that was read in full.
    document_ = emptyDocument();
    file_.clear();  // a damaged file isn't saved as an empty one
    document_ = XmlDocument::load(file, options);
    file_ = file;
    return true;
} catch (const Failure&) {
    return false;
}

bool XMLDocumentWrapper::LoadXML(const QString& xml) try {
    // file_ stays, so after Load() and then LoadXML() a Save() without a path writes the new
    // content to the loaded file. Empty text counts as success and leaves an empty document.
    Clear();
    // With its mark the text is UTF-8, whatever encoding it declares.
    if (!xml.isEmpty()) document_ = XmlDocument::parse("\xEF\xBB\xBF" + xml.toStdString(), options);
    return true;
} catch (const Failure&) {
    return false;
}

bool XMLDocumentWrapper::Save(const std::filesystem::path& file) const try {
    // A path given here is used once and not remembered for the next call.
    document_->save(file.empty() ? file_ : file);
    return true;
} catch (const Failure&) {
    return false;
}

bool XMLDocumentWrapper::GetXML(QString& xml) const { return answer(xml, markupOf(document_->document())); }

// Wrappers of the former nodes keep the former document.
void XMLDocumentWrapper::Clear() { document_ = emptyDocument(); }

XMLNodeWrapper XMLDocumentWrapper::GetRootNode() const { return {document_, document_->root()}; }

XMLNodeWrapper XMLDocumentWrapper::AppendNode(const QString& name) {
    // A second root is refused with an empty wrapper, and the existing one stays untouched.
    if (document_->root()) return {};
    return {document_, document_->document().append_child(name.toUtf8().constData())};
}

XMLNodeWrapper XMLDocumentWrapper::CreateNode(const QString& name) const {
    // The element lives in a document of its own. XMLNodeWrapper::AppendNode() puts a copy of it
    // into a tree, so fill it first or go on with the node which that call returns.
    const auto document = emptyDocument();
    return {document, document->document().append_child(name.toUtf8().constData())};
}

bool XMLDocumentWrapper::CreateProcessingInstruction(const QString& target, const QString& data) {
    if (target == "xml") return true;  // a saved file has its declaration anyway
    // Goes behind whatever the document holds already; to stand above the root it must be created
    // before AppendNode().
    pugi::xml_node instruction = document_->document().append_child(pugi::node_pi);
    return instruction.set_name(target.toUtf8().constData()) && instruction.set_value(data.toUtf8().constData());
}

}  // namespace folioport::XML
