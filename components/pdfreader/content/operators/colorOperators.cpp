/*
 * Carries out the colour operators on the fill or the stroke paint. Choosing a space comes first,
 * since later components are counted and read in the space that the paint holds. The colour is
 * converted to BGR as soon as it is set, so painting doesn't need the components. Operands that
 * don't suit the space leave the paint as it was.
 */
#include "components/pdfreader/content/operators/colorOperators.h"

#include "components/pdfreader/content/DrawingContext.h"

namespace folioport::pdfreader {
namespace {

/// The operators for fills and for strokes differ only in the paint that they set.
class PaintSetter {
public:
    PaintSetter(GrInterpreter& interpreter, GrPaint& paint, Operands& operands)
        : interpreter_(interpreter), paint_(paint), operands_(operands) {}

    void setDeviceColor(const GrColorSpace& space) {
        // The view takes as many letters as the space has components, "n" for gray and "nnn" for
        // RGB; four is the most it can serve.
        if (operands_.fit(std::string_view("nnnn", space.componentCount()))) set(space, colorOf(operands_.all()));
    }

    void setSpace() {
        if (!operands_.fit("/")) return;
        // The pattern goes even if the space turns out to be unknown; the former space and colour
        // then stay.
        paint_.pattern = nullptr;
        const GrColorSpace* space =
            interpreter_.context().colors().space(interpreter_.resources().findColorSpace(operands_[0]));
        // A new space starts with its own default colour, as the old components would mean nothing
        // in it.
        if (space) set(*space, space->defaultColor());
    }

    void setComponents() {
        const std::span<const PdfObject> components = operands_.all();
        // The count must match exactly: four numbers in a space of three components are ignored,
        // not cut short.
        if (paint_.isPattern() || components.size() != paint_.space->componentCount()) return;
        if (std::ranges::all_of(components, &PdfObject::isNumber)) set(*paint_.space, colorOf(components));
    }

    void setComponentsOrPattern() {
        const std::span<const PdfObject> operands = operands_.all();
        if (!paint_.isPattern()) return setComponents();
        if (operands.empty() || !operands.back().isName()) return;
        // Numbers before the name colour the pattern and are read in the base space. "0.2 0.4 0.6
        // /P1 scn" has four operands and so needs a base of three components.
        if (operands.size() > 1) {
            const GrColorSpace* base = paint_.space->baseSpace();
            if (!base || base->componentCount() != operands.size() - 1) return;
            // The name is passed along too, but comes after the components that the base space
            // has.
            paint_.color = base->toBgrValue(colorOf(operands));
        }
        const PdfObject& object = interpreter_.resources().findPattern(operands.back().asName());
        // An unknown pattern leaves the previous one in place.
        if (const GrPattern* pattern = interpreter_.context().patterns().pattern(object, interpreter_.stop())) {
            paint_.pattern = pattern;
            // The pattern is tied to the default space and not to the current matrix, so a "cm"
            // before the painting doesn't shift it.
            paint_.patternToDevice = pattern->matrix().then(interpreter_.defaultSpaceMatrix());
        }
    }

private:
    void set(const GrColorSpace& space, const GrColor& color) {
        // Only the opacity is carried over; a pattern is dropped. The paint keeps the address of
        // the space, which must therefore outlive it.
        paint_ = {&space, space.toBgrValue(color), paint_.opacity};
    }

    GrInterpreter& interpreter_;
    GrPaint& paint_;
    Operands& operands_;
};

}  // namespace

bool performColorOperator(GrInterpreter& interpreter, std::uint32_t code, Operands& operands) {
    // With fixed colours the operator is reported as not performed; ContentRun has no other use
    // for these codes, so it has no effect.
    if (interpreter.state().colorsFixed) return false;
    PaintSetter fill(interpreter, interpreter.state().fill, operands);
    PaintSetter stroke(interpreter, interpreter.state().stroke, operands);
    switch (code) {
        case "g"_op: fill.setDeviceColor(GrColorSpace::deviceGray()); break;
        case "G"_op: stroke.setDeviceColor(GrColorSpace::deviceGray()); break;
        case "rg"_op: fill.setDeviceColor(GrColorSpace::deviceRGB()); break;
        case "RG"_op: stroke.setDeviceColor(GrColorSpace::deviceRGB()); break;
        case "k"_op: fill.setDeviceColor(GrColorSpace::deviceCMYK()); break;
        case "K"_op: stroke.setDeviceColor(GrColorSpace::deviceCMYK()); break;
        case "cs"_op: fill.setSpace(); break;
        case "CS"_op: stroke.setSpace(); break;
        case "sc"_op: fill.setComponents(); break;
        case "SC"_op: stroke.setComponents(); break;
        case "scn"_op: fill.setComponentsOrPattern(); break;
        case "SCN"_op: stroke.setComponentsOrPattern(); break;
        default: return false;
    }
    return true;
}

}  // namespace folioport::pdfreader
