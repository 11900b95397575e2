/*
 * Splits the text of a HYPERLINK field into address, anchor, tip and frame. parse takes one word
 * after another off the front of its view with takeWord until none is left.
 */
#include "document/docxwriter/elements/FieldInstruction.h"

#include <algorithm>

#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

constexpr std::string_view blanks = " \t\r\n";

// Takes the next word off an instruction; one in quotes may hold blanks. Nothing at the end.
std::optional<std::string> takeWord(std::string_view& instruction) {
    // At the end the search gives npos, which min turns into the size, as remove_prefix must not
    // go beyond it.
    instruction.remove_prefix(std::min(instruction.find_first_not_of(blanks), instruction.size()));
    if (instruction.empty()) return std::nullopt;
    std::string word;
    if (instruction.front() != '"') {
        // A quote also ends a bare word, so \l"top" gives the switch and then its value.
        const std::size_t end = std::min(instruction.find_first_of(" \t\r\n\""), instruction.size());
        word = instruction.substr(0, end);
        instruction.remove_prefix(end);
        return word;
    }
    std::size_t at = 1;
    for (; at < instruction.size() && instruction[at] != '"'; ++at) {
        // Two backslashes in quotes stand for one; a single one is kept.
        if (instruction.substr(at).starts_with("\\\\")) ++at;
        word += instruction[at];
    }
    // If the closing quote is missing, the word runs to the end.
    instruction.remove_prefix(std::min(at + 1, instruction.size()));
    return word;
}

}  // namespace

std::optional<HyperlinkInstruction> HyperlinkInstruction::parse(std::string_view instruction) {
    const std::optional<std::string> name = takeWord(instruction);
    if (!name || !equalIgnoringCase(*name, "HYPERLINK")) return std::nullopt;
    HyperlinkInstruction link;
    while (true) {
        instruction.remove_prefix(std::min(instruction.find_first_not_of(blanks), instruction.size()));
        // Checked before the word is taken, since a quoted word that begins with a backslash is a
        // value and no switch.
        const bool isSwitch = instruction.starts_with('\\');
        std::optional<std::string> word = takeWord(instruction);
        if (!word) return link;
        std::string* value = &link.address;
        if (isSwitch) {
            if (*word == "\\l") {
                value = &link.anchor;
            } else if (*word == "\\o") {
                value = &link.tip;
            } else if (*word == "\\t") {
                value = &link.frame;
            } else {
                continue;  // has no value
            }
            word = takeWord(instruction);
        }
        // The first value that isn't empty wins; later ones are dropped.
        if (word && value->empty()) *value = std::move(*word);
    }
}

}  // namespace folioport::document
