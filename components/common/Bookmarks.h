#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace folioport::common {

/// Gives the ids of a book or page bookmark names that word processors take, the same for links and their targets.
class Bookmarks {
public:
    /// The id itself where it can be a name, else a made one.
    const std::string& nameOf(std::string_view id);

    /// False when an element with this id has been marked already.
    bool mark(std::string_view id) { return marked_.emplace(id).second; }

private:
    bool take(std::string_view name);

    std::unordered_map<std::string, std::string> names_;  // by id
    std::unordered_set<std::string> taken_;               // in lower case
    std::unordered_set<std::string> marked_;
    int made_ = 0;
};

}  // namespace folioport::common
