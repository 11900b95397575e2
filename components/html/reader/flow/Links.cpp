#include "components/html/reader/flow/Links.h"

#include "components/html/tree/addresses.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// The characters that an argument of a field instruction can't hold as they are.
constexpr std::string_view instructionSigns = "\"\\";

Link linkOutside(std::string_view address) {
    std::string plain(address);
    std::erase_if(plain, [](unsigned char character) { return character < ' '; });
    return std::make_shared<std::string>("HYPERLINK \"" + percentEncoded(plain, instructionSigns) + '"');
}

}  // namespace

void Links::beginPage(const Resources& resources, const std::string& name) {
    resources_ = &resources;
    page_ = name;
    if (isBook()) mark(keyOf(page_, {}));
}

Link Links::linkTo(std::string_view address) {
    address = trim(address);
    if (address.empty() || !isSafeLink(address)) return nullptr;
    const std::string id = percentDecoded(fragmentOf(address));
    if (address.starts_with('#')) return linkInside(page_, id);
    if (isBook() && schemeOf(address).empty()) {
        const std::optional<std::string> item = resources_->find(address, page_);
        return item && items_.contains(*item) ? linkInside(*item, id) : nullptr;
    }
    if (!id.empty() && resources_->find(address, page_) == page_) return linkInside(page_, id);
    return linkOutside(address);
}

Link Links::linkInside(const std::string& page, std::string_view id) {
    const std::string key = keyOf(page, id);
    if (key.empty()) return nullptr;
    return std::make_shared<std::string>("HYPERLINK \\l \"" + bookmarks_.nameOf(key) + '"');
}

void Links::addTarget(std::string_view id) {
    if (!id.empty()) mark(keyOf(page_, percentDecoded(id)));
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
