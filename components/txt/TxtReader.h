#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "document/docxwriter/OOXWriter.h"

namespace folioport::txt {

/// Makes a paragraph of each line of a text file, in the style of a typewriter.
class TxtReader {
public:
    /// `document` is new. `progress` gets rising values up to 1,000,000 and may throw to stop the work.
    TxtReader(document::RtfDocument& document, document::OOXWriter& writer, std::function<void(std::int32_t)> progress);

    /// A byte-order mark goes before the code page; without both the encoding is guessed. Throws Failure.
    void read(const std::filesystem::path& file, std::optional<int> codePage);

private:
    std::string findEncoding(const std::filesystem::path& file, std::optional<int> codePage) const;
    void addLines(std::string_view text);
    void addLine(std::string_view line);

    document::OOXWriter& writer_;
    std::function<void(std::int32_t)> progress_;
    // Each from left to right, and from right to left.
    document::Shared<document::RtfParagraphProperty> paragraphFormats_[2];
    document::Shared<document::RtfCharProperty> textFormats_[2];
    bool isRightToLeft_ = false;  // most of the text
    bool hasLines_ = false;
    bool isLineOpen_ = false;  // the next block goes on with it
};

}  // namespace folioport::txt
