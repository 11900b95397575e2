#pragma once

#include "components/rtf/reader/ParagraphContentBuilder.h"

namespace folioport::rtf {

/// Reads the whole file: the tables in its head, the settings of the document and its sections, and the body.
class RtfNormalReader final : public RtfAbstractReader, SectionReader {
public:
    explicit RtfNormalReader(RtfReader& reader);

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override { builder_.AddText(text); }
    void ExitReader() override;

private:
    void endSection(TextItemContainer text) override;
    bool executeSectionWord(const Word& word, Number parameter) override;
    bool executeOther(const Word& word, Number parameter);
    bool readStory(TextItemContainer& target);
    bool readSeparator(TextItemContainer& target, std::vector<int>& ids, int id);
    bool readHeader(std::shared_ptr<const TextItemContainer> RtfSectionProperty::*target);
    void executeDocumentCommand(const Word& word, Number parameter);
    void setSectionField(const Word& word, Number parameter);
    void resetSectionProperty();
    RtfSectionProperty::Column* currentColumn();

    ParagraphContentBuilder builder_;
    std::int64_t column_ = 0;  // that `\colw` describes, from 1 on
    bool hasPlainHeader_ = false;
    bool hasPlainFooter_ = false;
};

}  // namespace folioport::rtf
