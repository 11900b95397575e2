#pragma once

#include <string>
#include <variant>

#include "components/pdfwriter/fonts/CodeList.h"

namespace folioport::pdfwriter {

/// What tells viewers the text of a font's codes: a CMap that was handed in, or a list of one-byte codes.
class CPdfToUnicode {
public:
    CPdfToUnicode(std::string name, std::variant<std::string, CodeList> content)
        : name_(std::move(name)), content_(std::move(content)) {}

    const std::string& name() const { return name_; }
    /// Null for a CMap that was handed in.
    const CodeList* codeList() const { return std::get_if<CodeList>(&content_); }
    CodeList* codeList() { return std::get_if<CodeList>(&content_); }
    std::string cmapText() const { return codeList() ? codeList()->toUnicodeCMap() : std::get<std::string>(content_); }

private:
    std::string name_;
    std::variant<std::string, CodeList> content_;
};

}  // namespace folioport::pdfwriter
