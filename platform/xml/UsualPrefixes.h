#pragma once

#include <deque>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace folioport {

/// Gives elements and attributes of the office namespaces their usual prefixes, by the declarations round them.
class UsualPrefixes {
public:
    /// Whether a piece of markup below the entered elements keeps to the usual prefixes, so that nothing in it needs a
    /// new name.
    bool holdIn(std::string_view xml) const;
    /// Renames all below and including `root`, which stands at `depth`.
    void give(pugi::xml_node root, int depth = 0);

    /// What an element declares holds for all that is given later, until an element at its depth or above is left.
    void enter(pugi::xml_node element, int depth);
    void leave(int depth);

private:
    struct Declaration {
        std::string prefix;
        std::optional<std::string_view> replacement;  // nothing when names stay as they are
        int depth;
        const Declaration* hidden = nullptr;  // the outer one for the same prefix
    };

    template <class Node>
    void rename(Node node, bool isAttribute);

    std::deque<Declaration> declarations_;
    std::unordered_map<std::string_view, const Declaration*> current_;
    std::vector<const Declaration*> replaced_;
    std::string name_;
};

}  // namespace folioport
