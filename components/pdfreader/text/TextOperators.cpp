#include "components/pdfreader/text/TextOperators.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/text/paintGlyphs.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int32_t clippingModes = 4;  // the bit
constexpr std::int32_t lastRenderMode = 7;
/// A longer text is painted in parts, which take little memory and let a stop be seen.
constexpr std::size_t mostGlyphsAtOnce = 1024;
/// The outlines stay in memory, and a few bytes of text make many.
constexpr std::int64_t workOfClipPoint = 16;

}  // namespace

bool TextOperators::perform(std::uint32_t code, Operands& operands) {
    const auto setNumber = [&](double& field, double factor = 1) {
        if (operands.fit("n")) field = operands.number() * factor;
    };
    switch (code) {
        case "BT"_op: setTextMatrix({}); break;
        case "ET"_op: endTextBlock(); break;
        case "Tc"_op: setNumber(text_.charSpacing); break;
        case "Tw"_op: setNumber(text_.wordSpacing); break;
        case "Tz"_op: setNumber(text_.horizScaling, 0.01); break;
        case "TL"_op: setNumber(text_.leading); break;
        case "Ts"_op: setNumber(text_.rise); break;
        case "Tr"_op:
            if (operands.fit("i")) setRenderMode(operands[0].asInt());
            break;
        case "Tf"_op:
            if (!operands.fit("/n")) break;
            text_.font = &fontOf(interpreter_.resources().findFont(operands.name()), interpreter_.context().fonts());
            text_.fontSize = operands.number(1);
            break;
        case "Tm"_op:
            if (operands.fit("nnnnnn")) setTextMatrix(operands.matrix());
            break;
        case "TD"_op:
            if (operands.fit("nn")) text_.leading = -operands.number(1);
            [[fallthrough]];
        case "Td"_op:
            if (operands.fit("nn")) moveLine(operands.point());
            break;
        case "T*"_op: nextLine(); break;
        case "\""_op:
            if (!operands.fit("nns")) break;
            text_.wordSpacing = operands.number(0);
            text_.charSpacing = operands.number(1);
            [[fallthrough]];
        case "'"_op:
            if (operands.fit("s")) nextLine();
            [[fallthrough]];
        case "Tj"_op:
            if (operands.fit("s")) show(operands[0]);
            break;
        case "TJ"_op:
            if (operands.fit("[")) show(operands[0]);
            break;
        case "d0"_op: awaitsGlyphBox_ = false; break;
        case "d1"_op:
            if (operands.fit("nnnnnn")) setGlyphBox(Box::between(operands.point(2), operands.point(4)));
            break;
        default: return false;
    }
    return true;
}

void TextOperators::setRenderMode(std::int32_t mode) {
    if (mode >= 0 && mode <= lastRenderMode) text_.renderMode = mode;
}

void TextOperators::setTextMatrix(const Matrix& matrix) {
    text_.matrix = matrix;
    lineStart_ = {};
    moveLine({});
}

void TextOperators::moveLine(Point offset) {
    lineStart_ = lineStart_ + offset;
    point_ = text_.matrix(lineStart_);
}

void TextOperators::endTextBlock() {
    if (clip_) interpreter_.state().clip.addPath(*clip_, {}, FillRule::nonZero);
    clip_.reset();
}

void TextOperators::setGlyphBox(const Box& box) {
    if (!std::exchange(awaitsGlyphBox_, false)) return;
    GrState& state = interpreter_.state();
    state.stroke = state.fill;
    state.colorsFixed = true;
    interpreter_.device().setType3GlyphBBox(state, box);
}

void TextOperators::show(const PdfObject& operand) {
    if (!text_.font) text_.font = &interpreter_.context().fonts().fallback();
    showString(operand.asString());
    for (const PdfObject& element : operand.asArray().elements()) {
        if (element.isNumber()) point_ = pointAfterGap(text_, element.asNumber(), point_);
        showString(element.asString());
    }
    flushGlyphs();
}

void TextOperators::showString(std::string_view bytes) {
    if (bytes.empty()) return;
    interpreter_.countWork(std::ssize(bytes));
    OutputDev& device = interpreter_.device();
    if (!device.wantsCharByChar()) device.drawTextString(interpreter_.state(), point_, bytes);
    while (!bytes.empty()) {
        point_ = placeGlyphs(text_, bytes, point_, glyphs_, mostGlyphsAtOnce);
        if (glyphs_.size() == mostGlyphsAtOnce) flushGlyphs();
    }
}

void TextOperators::flushGlyphs() {
    interpreter_.checkStop();
    if (!glyphs_.empty() && interpreter_.device().wantsCharByChar()) {
        paintGlyphs(interpreter_, glyphs_);
        if ((text_.renderMode & clippingModes) && text_.font->fontType() != GrFontType::Type3) addGlyphsToClip();
    }
    glyphs_.clear();
}

void TextOperators::addGlyphsToClip() {
    const GrPath outline = outlineOf(text_, glyphs_);
    interpreter_.countWork(workOfClipPoint * std::ssize(outline.points()));
    if (!clip_) clip_.emplace();
    clip_->append(outline, interpreter_.state().ctm);
}

}  // namespace folioport::pdfreader
