#pragma once

#include <pugixml.hpp>
#include <string>
#include <unordered_set>
#include <vector>

namespace folioport::document {

/// Tells which "w:fldChar" of a story or a cell belong to a whole field. Marks without partner are ignored, so that a
/// lost one hides no text. Fields end with their section, and those inside a link with the link.
class FieldMarks {
public:
    explicit FieldMarks(pugi::xml_node story) : story_(story) {}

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
    struct Field {
        pugi::xml_node begin;
        pugi::xml_node separator;
    };

    void readBlocks();
    void readRuns(pugi::xml_node parent, std::vector<Field>& fields, int depth);
    void readMark(pugi::xml_node mark, std::vector<Field>& fields, std::size_t outer);

    pugi::xml_node story_;
    bool isRead_ = false;  // when the first mark is met
    std::unordered_set<const void*> paired_;
};

}  // namespace folioport::document
