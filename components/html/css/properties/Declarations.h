#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "components/html/css/ComputedStyle.h"
#include "components/html/css/selectors/Effort.h"

namespace folioport::html {

class OpenValue;

/// Puts a value into a style, which has its parent and all properties that the value may depend on.
using Setter = std::function<void(ComputedStyle&)>;

/// Who says something: what is "!important" in the built-in sheet, no page can change; a page with quirks may leave
/// out the unit "px".
enum class Origin { page, pageWithQuirks, builtIn };

/// The content of a rule or a `style` attribute: for each property the declaration that counts, shorthands spelled out.
class Declarations {
public:
    /// Skips unknown properties and wrong values.
    explicit Declarations(std::string_view css, Origin origin = Origin::page);

    bool empty() const { return declarations_.empty() && variables_.empty() && importantVariables_.empty(); }

    /// Whether an element with them may get a text from the sheet.
    bool mayAddText() const { return mayAddText_; }

    /// The style of a child of `parent`. Of two declarations that are equally important the later one counts. Without
    /// effort left it has no variables of its own, and no values that name some.
    static ComputedStyle apply(std::span<const Declarations* const> lists, const ComputedStyle& parent, Effort& effort);

private:
    enum class Weight { normal, important, fixed };
    using VariableTexts = std::unordered_map<std::string, std::string>;

    struct Declaration {
        std::size_t property;
        Weight weight;
        Setter set;
        std::shared_ptr<OpenValue> open = nullptr;  // in place of `property` and `set`
    };

    void add(Declaration declaration);
    static void declareVariables(std::span<const Declarations* const> lists, ComputedStyle& style, Effort& effort);

    std::vector<Declaration> declarations_;
    bool mayAddText_ = false;
    VariableTexts variables_;
    VariableTexts importantVariables_;
};

}  // namespace folioport::html
