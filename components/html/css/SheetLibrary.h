#pragma once

#include <pugixml.hpp>
#include <string>
#include <unordered_map>
#include <unordered_set>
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
    struct Search {
        const Resources& resources;
        Origin origin;
        std::unordered_set<std::string> files;
        std::vector<const StyleSheet*> sheets;
    };

    void addFile(std::string_view address, std::string_view base, int depth, Search& search);
    void addWithImports(const StyleSheet& sheet, std::string_view base, int depth, Search& search);

    std::unordered_map<std::string, StyleSheet> byName_;
    std::unordered_map<std::string, StyleSheet> byText_;
};

/// A sheet's file as UTF-8: by its mark, the charset of its container or "@charset", else as it looks.
std::string decodeSheet(const Resource& file);

}  // namespace folioport::html
