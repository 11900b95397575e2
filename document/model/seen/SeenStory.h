#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "document/model/RtfDocument.h"
#include "document/model/drawings/ShapePlace.h"
#include "document/model/fields/FieldInstruction.h"

// What a reader sees of a story: the results of fields and no instructions, nothing hidden, Unicode for symbol fonts.
// Plain pointers lead into the items that it was made from.
namespace folioport::document {

/// Never empty. A tab in it is a tab; it has no line ends. An equation is linear text: "(a+b)/2".
struct SeenText {
    std::string text;
    bool hasEndTab = false;  // its first tab leads to the end of the line, whatever the stops are
};

/// A new line may begin below what floats beside the text: at the left, the right or both sides.
enum class SeenBreak { line, pastLeft, pastRight, pastBoth, column, page };

/// The place where a bookmark begins.
struct SeenBookmark {
    std::string name;
};

/// A shape whose `Picture` is valid: in the line or floating, a member of a group, or what an object shows.
struct SeenPicture {
    const RtfShape* shape;
    ShapePlace place;
};

/// Footnotes and endnotes count together, from 1. The mark stands in the text, and again at the start of its note.
struct SeenNoteMark {
    int number;
    bool isInNote;

    std::string text() const { return '[' + std::to_string(number) + ']'; }
};

struct SeenPiece {
    std::variant<SeenText, SeenBreak, SeenBookmark, SeenPicture, SeenNoteMark> content;
    /// The default for bookmarks and pictures. Text that was turned into Unicode has no font of its own.
    Shared<RtfCharProperty> property;
    /// Null outside of links; neighbours that lead to the same place share it.
    std::shared_ptr<const HyperlinkInstruction> link;
};

struct SeenParagraph {
    Shared<RtfParagraphProperty> property;
    Shared<RtfCharProperty> markProperty;
    std::string listText;      // "1.2." or "•", without the blank or tab behind it; empty for what shows no number
    std::string_view listGap;  // that blank or tab; empty for text that follows at once
    Shared<RtfCharProperty> listTextProperty;
    std::vector<SeenPiece> pieces;
};

struct SeenBlock;
using SeenStory = std::vector<SeenBlock>;

struct SeenTable {
    const RtfTable* table;                      // for its records, its grid and whether it is a part
    std::vector<std::vector<SeenStory>> cells;  // by row and cell as in `table`, merged ones too; a story may be empty
};

/// The text of a shape, which follows the paragraph that holds the shape. Never empty.
struct SeenBox {
    const RtfShape* shape;
    SeenStory story;
};

struct SeenBlock : std::variant<SeenParagraph, SeenTable, SeenBox> {
    using variant::variant;
};

}  // namespace folioport::document
