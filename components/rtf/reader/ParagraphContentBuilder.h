#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "components/rtf/modelNames.h"
#include "components/rtf/reader/OpenTables.h"
#include "components/rtf/reader/RtfReader.h"
#include "document/model/RtfDocument.h"

namespace folioport::rtf {

/// Reads a text that has sections: the body, or a field in it.
class SectionReader {
public:
    /// `text` ends the section: what a builder without receiver has of it.
    virtual void endSection(TextItemContainer text) = 0;
    /// False for a word that says nothing about the section being read.
    virtual bool executeSectionWord(const Word& word, Number parameter) = 0;

protected:
    ~SectionReader() = default;
};

/// Makes paragraphs and tables of the text and the words in it. Every destination that holds paragraphs has one.
class ParagraphContentBuilder {
public:
    /// What is finished goes to `receiver`, or is kept if there is none. Without `sections` the text has none.
    explicit ParagraphContentBuilder(RtfReader& reader, SectionReader* sections = nullptr,
                                     ItemReceiver* receiver = nullptr)
        : reader_(reader), sections_(sections), receiver_(receiver), tables_(reader) {}

    /// False for a word that says nothing about paragraphs and what they hold.
    bool ExecuteCommand(const Word& word, Number parameter);
    void AddText(std::string_view text);
    void AddItem(ParagraphItem item);
    /// `hasNumber`: the note itself begins with its number.
    void AddNote(std::unique_ptr<RtfFootnote> note, bool hasNumber);
    /// Adds paragraphs with their own formatting; the first continues the current one, the last stays open unless the
    /// section ends there.
    void addText(TextItemContainer text, bool endsSection = false);

    /// Ends the current paragraph, even if it is empty.
    void EndParagraph() { endParagraph(Mark::Paragraph); }
    /// No section ends in a table.
    SectionReader* sections() const {
        return tables_.empty() && tableDepth(Mark::Paragraph) == 0 ? sections_ : nullptr;
    }
    /// Ends the section with this text.
    void endSection(TextItemContainer text);
    bool executeSectionWord(const Word& word, Number parameter) {
        return sections_ && sections_->executeSectionWord(word, parameter);
    }
    /// Ends what is open. An empty paragraph at the end is kept only in a field's result, since text follows it there.
    void Finish(bool keepsLastParagraph = false);
    TextItemContainer takeContent() { return std::move(content_); }

    /// Text that lies this deep in tables already belongs to one cell, and is no table for itself.
    void setNestingLimit(std::int64_t depth) { nestingLimit_ = depth; }
    /// Overrides the alignment of the current paragraph.
    void setAlignment(Number alignment) { alignment_ = alignment; }

private:
    enum class Mark { Paragraph, Cell, Row, Section, End };

    bool executeStructure(const Word& word, Number parameter);
    bool executeDestination(const Word& word);
    void executeParagraphWord(const Word& word, Number parameter);
    void executeCondition(const Word& word, Number parameter);
    void addSpecial(const Word& word);
    void executePositionTabWord(const Word& word);
    void addTab(const Word& word, Number position);
    void endCellDefinition(Number rightEdge);
    bool readListText();
    bool readOldList();

    std::int64_t tableDepth(Mark mark) const;
    void endParagraph(Mark mark);
    void movePageBreakOut(RtfParagraph& paragraph);
    void setTableDepth(std::int64_t depth);
    void deliver(TextItem item);

    RtfReader& reader_;
    SectionReader* sections_;
    ItemReceiver* receiver_;
    TextItemContainer content_;
    OpenTables tables_;
    RtfParagraph paragraph_;
    RtfTab tab_;                  // the stop that the next `\tx` places
    RtfPositionTab positionTab_;  // whose leader has come
    Number lineClear_;            // of the next `\line`
    bool hasPicture_ = false;     // from `\shppict`, so that `\nonshppict` isn't needed
    /// The formatting of `\chftn`, which stands for the number of the next note.
    std::optional<Shared<RtfCharProperty>> number_;
    Number alignment_;
    std::int64_t nestingLimit_ = 0;
};

}  // namespace folioport::rtf
