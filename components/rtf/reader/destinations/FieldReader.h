#pragma once

#include <memory>

#include "components/rtf/reader/destinations/ParagraphReader.h"

namespace folioport::rtf {

struct SymbolField;

/// Reads `\field` and puts the field into the text round it, with what follows the result in the group behind it. Of a
/// field in whose result a section ends only the text stays.
class FieldReader final : public RtfAbstractReader, SectionReader {
public:
    FieldReader(RtfReader& reader, ParagraphContentBuilder& outer);

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override;
    void ExitReader() override { addField(); }

private:
    void endSection(TextItemContainer text) override;
    bool executeSectionWord(const Word& word, Number parameter) override;
    bool readInstruction();
    bool readResult();
    void addField();
    void makeResult();
    void convertSymbolField(const SymbolField& symbol);
    void setResult(RtfChar character);

    ParagraphContentBuilder& outer_;
    std::unique_ptr<RtfField> field_;  // null when it is in the text
    bool hasResult_ = false;
};

}  // namespace folioport::rtf
