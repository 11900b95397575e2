#pragma once

#include <array>
#include <string>
#include <string_view>

#include "document/model/properties/RtfInformation.h"

namespace folioport::html::writer {

/// Finds out in which of its languages a document is written: it names one for each kind of script, and some for
/// scripts that it doesn't use.
class TextLanguage {
public:
    void count(std::string_view markup);
    /// As a tag; empty for an unknown one.
    std::string among(const document::RtfInformation& information) const;

private:
    static constexpr std::size_t scriptCount = 8;
    std::array<std::size_t, scriptCount> bytes_{};  // so a character of a script with many counts for several letters
};

}  // namespace folioport::html::writer
