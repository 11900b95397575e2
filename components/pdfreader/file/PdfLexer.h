#pragma once

#include "components/pdfreader/objects/PdfObject.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Cuts bytes into tokens. It keeps nothing: the stream stands right behind each token, and may be moved between two.
class PdfLexer {
public:
    /// The stream must outlive it.
    explicit PdfLexer(Stream& source) : source_(source) {}

    static bool isSpace(int byte);
    /// Neither white space nor a delimiter.
    static bool isRegular(int byte);
    static int hexDigitOrZero(int byte);

    /// Brackets, "<<" and ">>" are commands; ")", ">" and braces are errors.
    PdfObject nextToken();
    /// Nothing when another token follows; unless that is a real, it stays unread.
    std::optional<std::int64_t> nextInteger();
    /// Whether these letters follow, whatever stands behind them. It takes them as far as they fit.
    bool takeWord(std::string_view word);
    /// Passes white space and comments, and answers the byte that follows without taking it.
    int skipSpace();

private:
    PdfObject readNumber();
    PdfObject readLiteralString();
    void readEscape(std::string& bytes);
    PdfObject readHexString();
    PdfObject readName();
    PdfObject readKeyword();
    std::string_view readRun(std::uint8_t classes);

    Stream& source_;
    std::string joined_;  // a run that lay in more than one window
};

}  // namespace folioport::pdfreader
