/*
 * Draws form XObjects, whose streams run under their own matrix and clip. drawFormXObject sends a
 * form without a transparency group down the plain path; for a group it enters the form first,
 * then asks whether the group would look different if painted straight onto the page, and only
 * then has it composited from a bitmap. Soft masks share the step of entering the form, but run in
 * an isolated state and end as a SoftMask. The interpreter's state is changed in place, so each of
 * these paths holds a Restored until its content has run.
 */
#include "components/pdfreader/content/forms/drawForms.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/operators/colorOperators.h"
#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {
namespace {

// The matrix goes first because the box is given in the form's own space. A form without a usable
// box isn't clipped.
void enterForm(GrState& state, const PdfObject& form, const Matrix& matrix) {
    state.multiplyMatrix(matrix);
    if (const std::optional<Box> box = boxOfForm(form)) state.clipTo(GrPath::rectangle(*box));
}

/// The state has entered the group.
bool groupNeedsPixels(GrInterpreter& interpreter, const PdfObject& form) {
    const GrState& state = interpreter.state();
    // With an opacity of 0.5, two overlapping shapes painted singly would show through each other,
    // so the whole has to be put together before it is faded or blended.
    if (state.blends() || state.fill.opacity < 1) return true;
    // From here on the whole is opaque and unblended. Isolation can then matter only if something
    // inside blends, which the last line asks.
    if (!form.dictGet("Group").dictGet("I").asBool()) return false;
    // A large group is likely to hold the page's text, which is not to become a picture. No group lies right at this
    // share, so rounding can't make two devices differ.
    constexpr double largeShare = 0.499999;
    const Box& bounds = state.clip.bounds;
    // A page of 600 by 800 gives a limit of 239999.52, so a clip of 600 by 400, exactly half,
    // counts as large.
    const bool isLarge =
        !bounds.isEmpty() && bounds.width * bounds.height > largeShare * state.pageSize.x * state.pageSize.y;
    if (isLarge && interpreter.device().snapshots() != OutputDev::Snapshots::none) return false;
    return interpreter.context().blendModes().namesOne(form.dictGet("Resources"));
}

void paintGroupApart(GrInterpreter& interpreter, const PdfObject& form) {
    GrState& state = interpreter.state();
    if (state.clip.bounds.isEmpty()) return;
    // Only blend modes see the backdrop; a form without resources may have those of its page.
    const PdfObject& resources = form.dictGet("Resources");
    const bool mayBlend = !resources.isDict() || interpreter.context().blendModes().namesOne(resources);
    const bool isolated = form.dictGet("Group").dictGet("I").asBool() || !mayBlend;
    // A device may decline the group; its content is then drawn directly.
    if (!interpreter.device().openTransparencyGroup(state, isolated)) return interpreter.runForm(form);
    {
        // The inner scope ends before compositing, which needs the opacity and blend mode that the
        // group had outside and not the isolated ones.
        const Restored outside(state);
        state.isolate();
        interpreter.runForm(form);
    }
    interpreter.device().compositeTransparencyGroup(state);
}

SoftMaskRule ruleOfMask(const PdfObject& mask, ColorCache& colors) {
    SoftMaskRule rule{.byAlpha = mask.dictGet("S").isNameOf("Alpha")};
    const Function* transfer = colors.function(mask.dictGet("TR"));
    // A transfer function must map one value to one value; another kind is ignored.
    if (transfer && transfer->inputCount() == 1 && transfer->outputCount() == 1) rule.transfer = transfer;

    const PdfArray& backdrop = mask.dictGet("BC").asArray();
    const GrColorSpace* space = colors.space(mask.dictGet("G").dictGet("Group").dictGet("CS"));
    // The group's own space is used only if its component count matches the backdrop. Three
    // numbers beside a space of one component are read in the device space for three; if there is
    // none for the count, the rule keeps its default backdrop.
    if (!space || space->componentCount() != backdrop.length()) space = GrColorSpace::deviceSpaceOf(backdrop.length());
    if (space) rule.backdrop = space->toBgrValue(colorOf(backdrop.elements()));
    return rule;
}

}  // namespace

Matrix matrixOfForm(const PdfObject& form) {
    const auto numbers = form.dictGet("Matrix").firstNumbers<6>();
    return numbers ? Matrix::from(*numbers) : Matrix();
}

std::optional<Box> boxOfForm(const PdfObject& form) {
    const auto numbers = form.dictGet("BBox").firstNumbers<4>();
    // No box means no clip to enterForm, not an empty one.
    if (!numbers) return std::nullopt;
    const auto [left, bottom, right, top] = *numbers;
    return graphics::boundedBox({left, bottom}, {right, top});
}

void drawPlainForm(GrInterpreter& interpreter, const PdfObject& form, const Matrix& matrix) {
    const Restored saved(interpreter.state());
    enterForm(interpreter.state(), form, matrix);
    interpreter.context().sharedForms().run(interpreter, form);
}

void drawFormXObject(GrInterpreter& interpreter, const PdfObject& form) {
    if (!interpreter.canRun(form)) return;
    if (!form.dictGet("Group").dictGet("S").isNameOf("Transparency")) {
        return drawPlainForm(interpreter, form, matrixOfForm(form));
    }
    GrState& state = interpreter.state();
    const Restored saved(state);
    // This comes before groupNeedsPixels, which measures the clip that the form's box has
    // narrowed.
    enterForm(state, form, matrixOfForm(form));
    // groupNeedsPixels looks at the fill's opacity alone. If that is 1 and the group is run
    // directly, its strokes are then opaque too.
    state.stroke.opacity = state.fill.opacity;  // that of the whole
    if (!groupNeedsPixels(interpreter, form)) return interpreter.context().sharedForms().run(interpreter, form);
    interpreter.paint(true, [&] { paintGroupApart(interpreter, form); });
}

std::shared_ptr<const graphics::SoftMask> renderSoftMaskGroup(GrInterpreter& interpreter, const PdfObject& mask) {
    const PdfObject& form = mask.dictGet("G");
    if (!interpreter.canRun(form)) return nullptr;
    GrState& state = interpreter.state();
    const Restored saved(state);
    state.isolate();
    // The mask's content starts from default paints, not from the colours in use where the mask
    // was set. Colours are also released, since performColorOperator does nothing while they are
    // fixed.
    state.fill = state.stroke = {};
    state.colorsFixed = false;
    enterForm(state, form, matrixOfForm(form));
    const SoftMaskRule rule = ruleOfMask(mask, interpreter.context().colors());
    // An empty mask stands for a device that declines, while null means that the form can't be
    // run.
    if (!interpreter.device().openSoftMask(state, rule)) return std::make_shared<const graphics::SoftMask>();
    interpreter.withoutSnapshots([&] { interpreter.runForm(form); });
    return std::make_shared<const graphics::SoftMask>(interpreter.device().closeSoftMask(rule));
}

}  // namespace folioport::pdfreader
