#pragma once

#include <memory>

#include "components/rtf/reader/destinations/ParagraphReader.h"

namespace folioport::rtf {

struct SymbolField;

/// Reads `\field` and puts the field into the text round it, with what follows the result in the group behind it.
class FieldReader final : public RtfAbstractReader {
public:
    FieldReader(RtfReader& reader, ParagraphContentBuilder& outer);

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override;
    void ExitReader() override { addField(); }

private:
    bool read(TextItemContainer& target, ParagraphReader::Kind kind);
    void addField();
    void makeResult();
    void convertSymbolField(const SymbolField& symbol);
    void setResult(RtfChar character);

    ParagraphContentBuilder& outer_;
    std::unique_ptr<RtfField> field_;  // null when it is in the text
    bool hasResult_ = false;
};

}  // namespace folioport::rtf
