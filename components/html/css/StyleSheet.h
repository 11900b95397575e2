#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "components/html/css/conditions.h"
#include "components/html/css/properties/Declarations.h"
#include "components/html/css/selectors/Selector.h"

namespace folioport::html {

/// One selector of a sheet with what it declares, which the others of its list share.
struct Rule {
    Selector selector;
    std::shared_ptr<const Declarations> declarations;
    std::optional<std::size_t> layer;  // its place in the sheet's layers()
    Medium medium = Medium::screen;
};

/// What "@page" says of the pages with that name, or of all pages.
struct PageRule {
    std::string pageName;
    std::shared_ptr<const Declarations> declarations;
};

/// The rules of a sheet that count, in their order: those for a screen, and of others what counts in their medium.
/// What is broken or unknown is skipped.
class StyleSheet {
public:
    static constexpr std::size_t mostRules = 100'000;

    explicit StyleSheet(std::string_view css, Origin origin = Origin::page, Medium medium = Medium::screen);

    const std::vector<Rule>& rules() const { return rules_; }
    const std::vector<PageRule>& pageRules() const { return pageRules_; }
    /// The names of the layers, the weakest first. A rule without one is stronger than all that have one.
    const std::vector<std::string>& layers() const { return layers_; }
    /// The addresses of the sheets that come before this one, as it writes them.
    const std::vector<std::string>& imports() const { return imports_; }

private:
    using Layer = std::optional<std::size_t>;
    struct Scope {
        Medium medium;
        Layer layer;
    };

    void readRules(std::string_view css, Scope scope, int depth);
    Layer layerNamed(std::string_view names);
    void readRule(std::string_view selectors, std::string_view block, Scope scope, int depth);
    void addRules(std::string_view selectors, std::string_view block, Scope scope);
    void addPageRule(std::string_view page, std::string_view block);
    void addImport(std::string_view statement);

    Origin origin_;
    std::size_t roomForNested_;  // bytes, for the selectors of rules inside others
    std::vector<Rule> rules_;
    std::vector<PageRule> pageRules_;
    std::vector<std::string> layers_;
    std::vector<std::string> imports_;
};

}  // namespace folioport::html
