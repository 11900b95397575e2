#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <unordered_set>
#include <vector>

namespace folioport::document {

/// Tells which "w:fldChar" of a story or a cell belong to a whole field. Marks without partner are ignored, so that a
/// lost one hides no text. Fields end with their section, and those inside a link with the link.
class FieldMarks {
public:
    /// The story is looked at when its first mark is met.
    explicit FieldMarks(pugi::xml_node story) : story_(story) {}

    /// For a story that is never there as a whole, before it is read: all its paragraphs that have marks or end a
    /// section, in their order, with their numbers from 1 on; then finish().
    FieldMarks() = default;
    void look(pugi::xml_node paragraph, std::uint32_t number);
    void finish();

    /// Its text is read now.
    void enter(pugi::xml_node block);
    bool isPaired(pugi::xml_node mark);

    /// The fields round the text that is being read, the innermost last.
    struct OpenField {
        std::string formValue;  // what a form field shows when it has no result of its own
        std::string code;
        bool hasSeparator = false;
        bool hasResult = false;
        bool isContents = false;  // in the result of a table of contents, also in a field inside it

        /// Of a check box or a list only the value is kept: word processors would draw an empty one beside it.
        bool hasMarks() const { return formValue.empty(); }
    };
    std::vector<OpenField> open;
    bool isInContents() const { return !open.empty() && open.back().isContents; }

private:
    struct Place {
        std::uint32_t paragraph;
        std::uint32_t mark;  // its number there
        auto operator<=>(const Place&) const = default;
    };
    struct Field {
        Place begin;
        std::optional<Place> separator;
    };

    void readMark(std::string_view type, Place place, std::size_t outer);
    void lose(std::size_t outer);

    pugi::xml_node story_;
    std::vector<Field> fields_;  // begun so far
    std::vector<Place> lost_;    // marks without partner; usually there are none

    std::uint32_t paragraph_ = 0;
    pugi::xml_node entered_;  // empty once its marks are known
    std::unordered_set<const void*> paired_;
};

}  // namespace folioport::document
