#include "components/html/css/properties/OpenValue.h"

namespace folioport::html {

const std::vector<Setting>& OpenValue::settingsWith(const std::shared_ptr<const Variables>& variables, Effort& effort) {
    constexpr int mostReferences = 32;  // also bounds those that name each other
    constexpr int costOfParsing = 100;
    if (variables_ == variables) return settings_;
    variables_ = variables;
    settings_.clear();
    effort.spend(costOfParsing);
    if (effort.isUsedUp()) return settings_;
    int spareReferences = mostReferences;
    std::string text;
    if (appendReplaced(text_, *variables, spareReferences, effort, text)) {
        std::string_view css = text;
        settings_ = parseProperty(property_, takeTokensUpTo(css, ';'));
    }
    return settings_;
}

bool OpenValue::appendReplaced(std::string_view text, const Variables& variables, int& spareReferences, Effort& effort,
                               std::string& replaced) {
    constexpr std::size_t longestValue = 1024;
    for (std::size_t at; (at = text.find(reference)) != std::string_view::npos;) {
        if (spareReferences-- == 0 || replaced.size() > longestValue) return false;
        effort.spend(variables.depth);
        replaced += text.substr(0, at);
        text.remove_prefix(at);
        std::string_view inside = takeToken(text)->inside;
        const std::optional<Token> name = takeToken(inside);
        const bool hasFallback = takeToken(inside).has_value();  // behind the comma
        const std::string* known = name ? variables.find(name->text) : nullptr;
        const bool isKnown = known && *known != "initial";
        if (!isKnown && !hasFallback) return false;
        if (!appendReplaced(isKnown ? *known : inside, variables, spareReferences, effort, replaced)) return false;
    }
    replaced += text;
    return true;
}

}  // namespace folioport::html
