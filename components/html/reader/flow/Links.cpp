#include "components/html/reader/flow/Links.h"

#include "components/html/mime/MessageWriter.h"
#include "components/html/tree/resources/absoluteAddress.h"
#include "components/html/tree/resources/addresses.h"
#include "document/model/fields/FieldInstruction.h"
#include "platform/text/hasHarmlessScheme.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::html {

namespace {

/// The characters that an argument of a field instruction can't hold as they are.
constexpr std::string_view instructionSigns = "\"\\";
/// Every paragraph in a link repeats its address, and few servers take a longer one.
constexpr std::size_t longestAddress = 8'192;

Link linkOf(const document::HyperlinkInstruction& target) {
    return target.leadsNowhere() ? nullptr : std::make_shared<std::string>(target.code());
}

Link linkOutside(std::string address) {
    std::erase_if(address, [](unsigned char character) { return character < ' '; });
    if (address.size() > longestAddress || !hasHarmlessScheme(address)) return nullptr;
    return linkOf({.address = percentEncoded(address, instructionSigns)});
}

/// An archive knows where its page stood on the web, unless we have made it of a file.
std::string baseOfLinks(const PageResources& page) {
    const std::string place = absoluteAddress(page.base(), page.pageName());
    return isOnWeb(place) && !place.starts_with(MessageWriter::baseAddress) ? place : page.base();
}

std::unordered_set<std::string> idsIn(pugi::xml_node root) {
    std::unordered_set<std::string> ids;
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        for (const pugi::xml_attribute id : {node.attribute("id"), node.attribute("name")}) {
            if (id) ids.insert(percentDecoded(id.value()));
        }
    }
    return ids;
}

}  // namespace

void Links::setItems(const std::vector<std::string>& names) {
    for (const std::string& name : names) items_.try_emplace(name);
}

void Links::beginPage(const PageResources& page, pugi::xml_node root) {
    page_ = &page;
    base_ = baseOfLinks(page);
    if (isBook()) beginItem(root);
}

void Links::beginItem(pugi::xml_node root) {
    const std::string& name = page_->pageName();
    Item& item = items_.at(name);
    item.isBegun = true;
    item.ids = idsIn(root);
    mark(keyOf(name, {}));
    for (const std::string& id : std::exchange(item.wantedIds, {})) {
        if (!item.ids.contains(id)) mark(keyOf(name, id));
    }
}

Link Links::linkTo(std::string_view address) {
    address = trim(address);
    if (address.empty()) return nullptr;
    const std::string& ownName = page_->pageName();
    const std::string id = percentDecoded(fragmentOf(address));
    const std::optional<std::string> name = address.starts_with('#') ? ownName : page_->find(address, ownName);
    if (isBook() && name) return linkToItem(*name, id);
    if (name == ownName && address.find('#') != std::string_view::npos)
        return id.empty() ? nullptr : linkToBookmark(keyOf(ownName, id));
    std::string outside = addressOutside(address);
    return isBook() && schemeOf(outside).empty() ? nullptr : linkOutside(std::move(outside));
}

std::string Links::addressOutside(std::string_view address) const {
    if (base_.empty() || !schemeOf(address).empty()) return std::string(address);
    return absoluteAddress(address, base_).append(address.substr(withoutFragment(address).size()));
}

Link Links::linkToItem(const std::string& name, const std::string& id) {
    const auto found = items_.find(name);
    if (found == items_.end()) return nullptr;
    Item& item = found->second;
    if (!item.isBegun) item.wantedIds.push_back(id);
    return linkToBookmark(keyOf(name, item.isBegun && !item.ids.contains(id) ? "" : id));
}

Link Links::linkToBookmark(const std::string& key) { return linkOf({.anchor = bookmarks_.nameOf(key)}); }

void Links::addTarget(std::string_view id) {
    if (!id.empty()) mark(keyOf(page_->pageName(), percentDecoded(id)));
}

void Links::mark(const std::string& key) {
    if (bookmarks_.mark(key)) waiting_.push_back(bookmarks_.nameOf(key));
}

/// The items of a book may have the same ids.
std::string Links::keyOf(const std::string& page, std::string_view id) const {
    const std::string name = percentEncoded(id, instructionSigns);
    return isBook() ? page + '#' + name : name;
}

}  // namespace folioport::html
