#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace folioport::document {

/// Where a field leads.
struct HyperlinkInstruction {
    std::string address;
    std::string anchor;  // a bookmark
    std::string tip;
    std::string frame;

    bool leadsNowhere() const { return address.empty() && anchor.empty(); }
    /// The text of a HYPERLINK instruction with the address and the anchor; empty when it leads nowhere.
    std::string code() const;
    bool operator==(const HyperlinkInstruction&) const = default;
};

/// The instruction of a field, taken apart: `PAGEREF top \h \* roman`.
struct FieldInstruction {
    struct Switch {
        char sign;  // behind the backslash
        std::string value;
    };

    explicit FieldInstruction(std::string_view text);

    /// Whether it is a field of this name, in any case of letters.
    bool is(std::string_view fieldName) const;
    bool has(char sign) const;
    /// The first value of a switch; empty without one.
    std::string valueOf(char sign) const;
    /// The target of HYPERLINK, and of REF and PAGEREF with `\h`; nothing for other fields.
    std::optional<HyperlinkInstruction> link() const;

    std::string name;
    std::string argument;          // the first that isn't empty
    std::vector<Switch> switches;  // in their order; `\*` often comes twice
};

/// Takes the next word off an instruction; one in quotes may hold blanks. Empty at the end.
std::string takeWord(std::string_view& instruction);

}  // namespace folioport::document
