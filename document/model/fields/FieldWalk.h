#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "document/model/RtfDocument.h"
#include "document/model/fields/FieldInstruction.h"

namespace folioport::document {

/// Is told what the paragraphs of a story show once their fields are resolved.
class FieldVisitor {
public:
    /// An item outside of fields or in a result, never a field or a mark of one. `link` is the innermost round it, or
    /// null. Bookmarks come also from instructions and from results that are left out.
    virtual void item(const ParagraphItem& item, const HyperlinkInstruction* link) = 0;
    /// The place of a field's result, also when none is stored. `link` may be the field's own; `format` suits a result
    /// that the visitor computes, and then it answers false: the stored one is left out.
    virtual bool showsStoredResult(const FieldInstruction& /*field*/, const HyperlinkInstruction* /*link*/,
                                   const Shared<RtfCharProperty>& /*format*/) {
        return true;
    }
    /// The end of each field that was asked about.
    virtual void endResult() {}

    /// The result of an RtfField can hold blocks. `mark` ends the paragraph so far, and gives it its properties.
    virtual void endParagraph(const RtfParagraph& mark) = 0;
    virtual void table(const RtfTable& table, const HyperlinkInstruction* link) = 0;

protected:
    ~FieldVisitor() = default;
};

/// How the result of a field looks that has no formatting of its own, in this paragraph.
const Shared<RtfCharProperty>& resultFormat(const RtfField& field, const RtfParagraph& paragraph);

/// Resolves the fields of one story in both their forms: RtfField, and the marks from OOXFieldBegin on. It remembers
/// the fields that are open at the end of a paragraph; so each cell, note and text box needs a walk of its own. The
/// result of a field inside an instruction is part of that instruction.
class FieldWalk {
public:
    explicit FieldWalk(FieldVisitor& visitor) : visitor_(visitor) {}

    /// Walks over the items of the story's next paragraph.
    void walk(const RtfParagraph& paragraph);
    /// False while the walk is in an instruction, or in a result that is left out.
    bool isShown() const { return place_.isShown; }

private:
    /// What becomes of the items at a place.
    struct Place {
        std::shared_ptr<std::string> instruction;  // that they belong to, if any
        std::shared_ptr<const HyperlinkInstruction> link;
        bool isShown = true;
    };
    struct MarkedField {
        Place outer;
        Shared<RtfCharProperty> format;
        bool hasResult = false;
    };

    void pass(const ParagraphItem& item);
    void beginField(const OOXFieldBegin& mark);
    void separateField(bool hasResult);
    void endField();
    void walkField(const RtfField& field, const RtfParagraph& paragraph);
    void walkResult(const TextItemContainer& result);
    void beginResult(std::string_view instruction, const Shared<RtfCharProperty>& format, bool hasResult);

    FieldVisitor& visitor_;
    Place place_;
    std::vector<MarkedField> open_;  // the innermost last
};

}  // namespace folioport::document
