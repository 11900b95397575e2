#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "components/common/Bookmarks.h"
#include "components/html/tree/Resources.h"

namespace folioport::html {

/// The instruction of a link's field, shared by all that stands in the link; null for plain text.
using Link = std::shared_ptr<const std::string>;

/// Turns the addresses of links into field instructions, and ids into bookmarks.
class Links {
public:
    /// Makes the document a book: links to these items lead to bookmarks, those to its other files nowhere.
    void setItems(std::unordered_set<std::string> names) { items_ = std::move(names); }
    bool isBook() const { return !items_.empty(); }
    /// `resources` must live until the next page begins.
    void beginPage(const Resources& resources, const std::string& name);

    Link linkTo(std::string_view address);

    /// The bookmark waits for the next content.
    void addTarget(std::string_view id);
    std::vector<std::string> takeWaitingBookmarks() { return std::exchange(waiting_, {}); }

private:
    void mark(const std::string& key);
    Link linkInside(const std::string& page, std::string_view id);
    std::string keyOf(const std::string& page, std::string_view id) const;

    std::unordered_set<std::string> items_;
    const Resources* resources_ = nullptr;
    std::string page_;
    common::Bookmarks bookmarks_;
    std::vector<std::string> waiting_;
};

}  // namespace folioport::html
