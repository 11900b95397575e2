/*
 * Reads two integers and "obj", and leaves the stream behind the keyword, where the object's
 * content begins; a failed attempt isn't rewound.
 */
#include "components/pdfreader/file/table/objectHeader.h"

#include "components/pdfreader/file/PdfLexer.h"

namespace folioport::pdfreader {

std::optional<PdfRef> readObjectHeader(Stream& bytes) {
    PdfLexer lexer(bytes);
    const auto number = lexer.nextInteger();
    const auto generation = number ? lexer.nextInteger() : std::nullopt;
    if (!generation || !lexer.takeWord("obj")) return std::nullopt;
    return PdfRef{nearestInt32(*number), nearestInt32(*generation)};
}

}  // namespace folioport::pdfreader
