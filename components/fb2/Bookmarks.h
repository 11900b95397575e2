#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace folioport::fb2 {

/// Gives the ids of a book bookmark names that word processors take, the same for links and their targets.
class Bookmarks {
public:
    /// The id itself where it can be a name, else a made one.
    const std::string& nameOf(std::string_view id);

    /// False when an element with this id has been marked already.
    bool mark(std::string_view id) { return marked_.insert(id).second; }

private:
    bool take(std::string_view name);

    std::unordered_map<std::string_view, std::string> names_;  // by id; the ids lie in the book's text
    std::unordered_set<std::string> taken_;                    // in lower case
    std::unordered_set<std::string_view> marked_;
    int made_ = 0;
};

}  // namespace folioport::fb2
