#pragma once

#include <memory>

#include "components/rtf/reader/ParagraphContentBuilder.h"

namespace folioport::rtf {

/// Reads `\object` and puts the object into the text round it, or what shows it when there is no object to keep.
class OleReader final : public RtfAbstractReader {
public:
    OleReader(RtfReader& reader, ParagraphContentBuilder& outer);

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

private:
    ParagraphContentBuilder& outer_;
    std::unique_ptr<RtfOle> object_;
    TextItemContainer result_;
};

}  // namespace folioport::rtf
