#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace folioport {

// Takes the next word off a field instruction; one in quotes may hold blanks. Nothing at the end.
std::optional<std::string> takeFieldWord(std::string_view& instruction);

// What a HYPERLINK field says.
struct HyperlinkInstruction {
    std::string address;
    std::string anchor;  // a bookmark
    std::string tip;
    std::string frame;

    // Nothing when the instruction is that of another field.
    static std::optional<HyperlinkInstruction> parse(std::string_view instruction);
};

}  // namespace folioport
