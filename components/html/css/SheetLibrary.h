#pragma once

#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "components/html/css/StyleSheet.h"
#include "components/html/tree/resources/Resources.h"

namespace folioport::html {

/// Finds the sheets of pages, and keeps them: each is read and parsed once, however many pages name it.
class SheetLibrary {
public:
    /// Those of `link` and `style` in their order, each after its imports. A file comes only once.
    std::vector<const StyleSheet*> sheetsOf(pugi::xml_node root, const std::string& pageName,
                                            const Resources& resources, Origin origin);

private:
    using Key = std::pair<std::string, Medium>;  // the address or the text of a sheet

    struct Search {
        const Resources& resources;
        Origin origin;
        Medium medium = Medium::screen;
        std::set<Key> files;
        std::vector<const StyleSheet*> sheets;
    };

    void addFile(std::string_view address, std::string_view base, int depth, Search& search);
    void addWithImports(const StyleSheet& sheet, std::string_view base, int depth, Search& search);

    std::map<Key, StyleSheet> byName_;
    std::map<Key, StyleSheet> byText_;
};

/// A sheet's file as UTF-8: by its mark, the charset of its container or "@charset", else as it looks.
std::string decodeSheet(const Resource& file);

}  // namespace folioport::html
