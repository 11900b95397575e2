#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "components/common/Bookmarks.h"
#include "components/html/tree/resources/PageResources.h"

namespace folioport::html {

/// The instruction of a link's field, shared by all that stands in the link; null for plain text.
using Link = std::shared_ptr<const std::string>;

/// Turns the addresses of links into field instructions, and ids into bookmarks.
class Links {
public:
    /// Makes the document a book: links to these items lead to bookmarks, those to its other files nowhere.
    void setItems(const std::vector<std::string>& names);
    bool isBook() const { return !items_.empty(); }
    /// `page` must live for as long as its links are asked for. An item that is a picture has no `root`.
    void beginPage(const PageResources& page, pugi::xml_node root);

    /// A link to an id that its item lacks leads to the item.
    Link linkTo(std::string_view address);
    /// What a relative address means away from the page, as far as its base or its place on the web tell.
    std::string addressOutside(std::string_view address) const;

    /// The bookmark waits for the next content.
    void addTarget(std::string_view id);
    std::vector<std::string> takeWaitingBookmarks() { return std::exchange(waiting_, {}); }
    void keepWaiting(std::vector<std::string> bookmarks) { waiting_ = std::move(bookmarks); }

private:
    struct Item {
        bool isBegun = false;
        std::unordered_set<std::string> ids;
        std::vector<std::string> wantedIds;  // by the links before it
    };

    void beginItem(pugi::xml_node root);
    Link linkToItem(const std::string& name, const std::string& id);
    Link linkToBookmark(const std::string& key);
    void mark(const std::string& key);
    std::string keyOf(const std::string& page, std::string_view id) const;

    std::unordered_map<std::string, Item> items_;
    const PageResources* page_ = nullptr;
    std::string base_;
    common::Bookmarks bookmarks_;
    std::vector<std::string> waiting_;
};

}  // namespace folioport::html
