/*
 * Runs a content stream: objects gather as operands until a command comes, which is offered to the
 * path, text, state and colour operators in turn and last to the image, XObject and shading
 * operators handled here. The operator groups work on the interpreter's one state, so each sees
 * what the others have set. The parser and drawInlineImage share bytes_: the latter moves it past
 * the image's data, and the parser goes on from there.
 */
#include "components/pdfreader/content/operators/ContentRun.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/forms/drawForms.h"
#include "components/pdfreader/content/operators/colorOperators.h"
#include "components/pdfreader/content/operators/readInlineImage.h"
#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/patterns/paintPatterns.h"

namespace folioport::pdfreader {

ContentRun::ContentRun(GrInterpreter& interpreter, Content& content, bool isGlyph)
    : interpreter_(interpreter),
      content_(content),
      bytes_(content.text),
      paths_(interpreter),
      text_(interpreter, isGlyph),
      states_(interpreter) {}

void ContentRun::interpretTokens() {
    PdfParser parser(bytes_);
    while (true) {
        PdfObject token = parser.parseObject();
        // Asked for each token and not just for operators, so that a long row of operands can be
        // stopped as well.
        interpreter_.checkStop();
        if (token.isEof()) return text_.finish();
        if (token.isCommand()) {
            interpreter_.countWork(1);
            dispatchOperator(operatorCode(token.asCommand()));
            // Operands are dropped even after an unknown operator, or they would be taken for
            // those of the next one.
            operands_.clear();
        } else {
            operands_.add(std::move(token));
        }
    }
}

void ContentRun::dispatchOperator(std::uint32_t code) {
    // The text operators hear of every operator before it is performed, whichever group it belongs
    // to.
    text_.prepareFor(code);
    // The first group that knows the code ends the search. A known operator with wrong operands
    // also counts as performed.
    if (paths_.perform(code, operands_) || text_.perform(code, operands_) || states_.perform(code, operands_) ||
        performColorOperator(interpreter_, code, operands_)) {
        return;
    }
    if (code == "BI"_op) drawInlineImage();
    if (code == "Do"_op && operands_.fit("/")) drawXObject(interpreter_.resources().findXObject(operands_.name()));
    if (code == "sh"_op && operands_.fit("/")) drawShading(interpreter_.resources().findShading(operands_.name()));
}

void ContentRun::drawXObject(const PdfObject& object) {
    if (!object.isStream()) return;
    const std::string_view subtype = object.dictGet("Subtype").asName();
    if (subtype == "Image") drawImage(object, GrImage::Origin::object);
    if (subtype == "Form") drawFormXObject(interpreter_, object);
}

void ContentRun::drawInlineImage() {
    // The parser has just read "BI", so this offset into the text identifies the image when the
    // same content runs again.
    const std::int64_t start = bytes_.tell();
    const auto known = content_.inlineImages.find(start);
    const bool isKnown = known != content_.inlineImages.end();
    // Once the store is full, further images are read anew on each run and drawn as passing ones.
    const bool isKept = isKnown || (content_.isKept && content_.inlineImages.size() < Content::mostInlineImages);
    const Content::InlineImage image = isKnown ? known->second : readInlineImage(interpreter_, content_.text, start);
    if (isKept) content_.inlineImages.try_emplace(start, image);
    // Done before the stream is checked, so that image bytes are not read as operators. Without an
    // "ID" the end is that of the text, and the run finishes.
    bytes_.seek(image.end);
    if (!image.stream.isStream()) return;
    drawImage(image.stream, isKept ? GrImage::Origin::keptInline : GrImage::Origin::passingInline);
}

void ContentRun::drawImage(const PdfObject& stream, GrImage::Origin origin) {
    DrawingContext& context = interpreter_.context();
    const GrImage image(stream, origin, interpreter_.resources(), context.colors(), context.images(),
                        interpreter_.stop(), context.work());
    GrState& state = interpreter_.state();
    // An image's own soft mask takes the place of the state's, for this image only.
    const Restored outerMask(state.softMask);
    if (image.hasSoftMask()) state.softMask.reset();
    const bool isStencil = image.isStencil(), hasPattern = isStencil && state.fill.isPattern();
    if (isStencil && state.fill.marksNothing()) return;
    // A stencil is painted with the current fill, so a pattern there calls for pixels; another
    // image brings its own colours, and only blending matters.
    const bool needsPixels = isStencil ? hasPattern || interpreter_.needsPixels(true, false) : state.blends();
    // An image fills the unit square of user space, so a matrix that scales by 200 and 100 gives a
    // reach of 200 by 100.
    const auto reach = [&state] { return state.ctm.around({0, 0, 1, 1}); };
    interpreter_.paint(needsPixels, reach, [&] {
        OutputDev& device = interpreter_.device();
        if (!device.wantsNonTextContent()) return;
        // A device that wants only pictures gets the stencil itself even when a pattern fills it.
        if (!hasPattern || device.wantsOnlyPictures()) device.paintImage(state, image);
        if (hasPattern) fillStencilWithPattern(interpreter_, image);
    });
}

void ContentRun::drawShading(const PdfObject& object) {
    const GrShading* shading = interpreter_.context().patterns().shading(object, interpreter_.stop());
    if (!shading) return;
    interpreter_.paint(shading->needsPixels() || interpreter_.state().blends(), [&] {
        if (interpreter_.device().wantsNonTextContent()) paintShading(interpreter_, *shading);
    });
}

}  // namespace folioport::pdfreader
