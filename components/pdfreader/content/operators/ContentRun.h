#pragma once

#include "components/pdfreader/content/ContentCache.h"
#include "components/pdfreader/content/operators/PathOperators.h"
#include "components/pdfreader/content/operators/StateOperators.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "components/pdfreader/text/TextOperators.h"

namespace folioport::pdfreader {

/// One run of a content stream: reads its operators and has them performed. An unknown operator, and one with wrong
/// operands, is skipped.
class ContentRun {
public:
    ContentRun(GrInterpreter& interpreter, Content& content, bool isGlyph);

    void interpretTokens();

private:
    void dispatchOperator(std::uint32_t code);
    void drawXObject(const PdfObject& object);
    void drawInlineImage();
    void drawImage(const PdfObject& stream, GrImage::Origin origin);
    void drawShading(const PdfObject& object);

    GrInterpreter& interpreter_;
    Content& content_;
    MemoryStream bytes_;
    Operands operands_;
    PathOperators paths_;
    TextOperators text_;
    StateOperators states_;
};

}  // namespace folioport::pdfreader
