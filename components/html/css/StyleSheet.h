#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "components/html/css/properties/Declarations.h"
#include "components/html/css/selectors/Selector.h"

namespace folioport::html {

/// One selector of a sheet with what it declares, which the others of its list share.
struct Rule {
    Selector selector;
    std::shared_ptr<const Declarations> declarations;
};

/// What "@page" says of the pages with that name, or of all pages.
struct PageRule {
    std::string pageName;
    std::shared_ptr<const Declarations> declarations;
};

/// The rules of a sheet that count on a screen, in their order. What is broken or unknown is skipped.
class StyleSheet {
public:
    static constexpr std::size_t mostRules = 100'000;

    explicit StyleSheet(std::string_view css, Origin origin = Origin::page);

    const std::vector<Rule>& rules() const { return rules_; }
    const std::vector<PageRule>& pageRules() const { return pageRules_; }
    /// The addresses of the sheets that come before this one, as it writes them.
    const std::vector<std::string>& imports() const { return imports_; }

private:
    void readRules(std::string_view css, int depth);
    void addRules(std::string_view selectors, std::string_view block);
    void addPageRule(std::string_view page, std::string_view block);
    void addImport(std::string_view statement);

    Origin origin_;
    std::vector<Rule> rules_;
    std::vector<PageRule> pageRules_;
    std::vector<std::string> imports_;
};

/// Whether a list of media is empty, or has a plain "all" or "screen".
bool isForScreen(std::string_view media);

}  // namespace folioport::html
