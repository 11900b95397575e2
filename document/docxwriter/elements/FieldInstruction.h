#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace folioport::document {

/// What a HYPERLINK field says.
struct HyperlinkInstruction {
    std::string address;
    std::string anchor;  // a bookmark
    std::string tip;
    std::string frame;

    /// Nothing when the instruction is that of another field.
    static std::optional<HyperlinkInstruction> parse(std::string_view instruction);
};

}  // namespace folioport::document
