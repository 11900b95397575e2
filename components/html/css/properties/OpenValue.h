#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "components/html/css/properties/parseProperty.h"
#include "components/html/css/selectors/Effort.h"

namespace folioport::html {

/// The value of a declaration that names variables, as "var(--accent, red)". It can be parsed only for an element.
class OpenValue {
public:
    static constexpr std::size_t longestVariable = 512;  // bytes; longer ones are pictures

    static bool hasVariables(std::string_view text) { return text.find(reference) != std::string_view::npos; }

    OpenValue(std::string_view property, std::string_view text) : property_(property), text_(text) {}

    /// What the declaration sets; nothing where a variable is missing. The answer holds until the next call with other
    /// variables, and most elements of a page have the same.
    const std::vector<Setting>& settingsWith(const std::shared_ptr<const Variables>& variables, Effort& effort);

private:
    static constexpr std::string_view reference = "var(";

    /// False when a variable has neither a value nor a fallback.
    static bool appendReplaced(std::string_view text, const Variables& variables, int& spareReferences, Effort& effort,
                               std::string& replaced);

    std::string property_;
    std::string text_;
    std::shared_ptr<const Variables> variables_;  // of settings_; null before the first call
    std::vector<Setting> settings_;
};

}  // namespace folioport::html
