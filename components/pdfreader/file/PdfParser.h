#pragma once

#include <functional>

#include "components/pdfreader/file/PdfLexer.h"

namespace folioport::pdfreader {

/// Makes objects of tokens. What isn't closed ends at "endobj" or with the data; what is nested too deep is null.
///
/// Without a table it reads content, which has no references, and never looks ahead: the stream stands behind each
/// object, behind "ID" at the data of the inline image, and may be moved between two objects.
class PdfParser {
public:
    using Decrypt = std::function<std::string(std::string_view)>;

    /// The stream must outlive it. Each string passes through `decrypt`.
    explicit PdfParser(Stream& source, const XrefTable* xref = nullptr, Decrypt decrypt = {})
        : source_(source), lexer_(source), xref_(xref), decrypt_(std::move(decrypt)) {}

    /// Operators and keywords come as commands; the end is an object too.
    PdfObject parseObject();
    /// Of the arrays and dictionaries in the last object.
    std::size_t valueCount() const { return valueCount_; }
    /// For the end of a dictionary: takes "stream" and its line end when they follow, so that the data come next.
    bool enterStream();

private:
    PdfObject takeToken();
    const PdfObject& peekToken(std::size_t distance);
    bool endsAllNesting(const PdfObject& token);

    void complete(PdfObject& token, int depth);
    void completeReference(PdfObject& number);
    PdfObject parseArray(int depth);
    PdfObject parseDict(int depth);
    void skipNested();

    Stream& source_;
    PdfLexer lexer_;
    const XrefTable* xref_;
    Decrypt decrypt_;
    std::array<PdfObject, 2> ahead_;
    std::size_t aheadCount_ = 0;
    std::size_t valueCount_ = 0;
};

}  // namespace folioport::pdfreader
