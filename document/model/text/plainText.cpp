/*
 * Flattens stories and paragraph items to a string and tells whether a story holds content.
 * PlainText walks the tree by visiting each variant, and its overloads call one another down
 * through tables, cells and field results while appending to one string. hasContent is a separate
 * walk with wider rules: a paragraph with just a picture has content, yet its plain text is empty.
 */
#include "document/model/text/plainText.h"

#include <algorithm>

#include "document/model/RtfDocument.h"
#include "document/model/seen/linearText.h"
#include "document/model/text/specialCharacters.h"

namespace folioport::document {
namespace {

class PlainText {
public:
    void add(const TextItemContainer& story) {
        bool first = true;
        for (const TextItem& item : story) {
            // The line feed goes between items, so the text doesn't end with an extra one.
            if (!first) text += '\n';
            first = false;
            std::visit([this](const auto& content) { add(content); }, item);
        }
    }
    void add(const std::vector<ParagraphItem>& items) {
        for (const ParagraphItem& item : items) std::visit([this](const auto& content) { add(content); }, item);
    }

    std::string text;

private:
    void add(const RtfParagraph& paragraph) { add(paragraph.Items); }
    void add(const RtfTable& table) {
        for (const RtfTableRow& row : table.Rows) {
            // Compares addresses to find the first row. Two rows of two cells give "a\tb\nc\td"; a
            // cell with two paragraphs adds a line feed of its own.
            if (&row != &table.Rows.front()) text += '\n';
            for (const RtfTableCell& cell : row.Cells) {
                if (&cell != &row.Cells.front()) text += '\t';
                add(cell.Items);
            }
        }
    }
    void add(const RtfChar& run) { text += run.Text; }
    // The kind is the index, so specialCharacters must follow the order of KindCode.
    void add(const RtfCharSpecial& special) { text += specialCharacters[special.Kind].text; }
    void add(const std::unique_ptr<RtfField>& field) { add(field->Result); }
    void add(const std::unique_ptr<RtfMath>& math) { text += linearText(*math); }
    // Notes, drawings and marks are no part of the text round them.
    template <class Other>
    void add(const Other&) {}
};

bool isSeen(const ParagraphItem& item) {
    if (const RtfChar* run = std::get_if<RtfChar>(&item)) return !run->Text.empty();
    // Calls back into hasContent, so nested fields are followed to their innermost result.
    if (const auto* field = std::get_if<std::unique_ptr<RtfField>>(&item)) return hasContent((*field)->Result);
    return !std::holds_alternative<RtfBookmarkStart>(item) && !std::holds_alternative<RtfBookmarkEnd>(item);
}

}  // namespace

std::string plainText(const TextItemContainer& story) {
    PlainText result;
    result.add(story);
    // A member of a local object would be copied on return without the move.
    return std::move(result.text);
}

std::string plainText(const std::vector<ParagraphItem>& items) {
    PlainText result;
    result.add(items);
    return std::move(result.text);
}

bool hasContent(const TextItemContainer& story) {
    return std::ranges::any_of(story, [](const TextItem& item) {
        // A table counts even when its cells are empty; a story without items has no content.
        const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item);
        return !paragraph || std::ranges::any_of(paragraph->Items, isSeen);
    });
}

}  // namespace folioport::document
