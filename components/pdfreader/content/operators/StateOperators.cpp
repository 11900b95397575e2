/*
 * Carries out the operators that save, restore and set the graphics state. state_ is the
 * interpreter's own, so a change reaches the other operator groups at once, while the saved copies
 * belong to this run. Settings from a dictionary are read once and cached; its soft mask is
 * handled apart, because its rendering depends on the matrix and clip in force.
 */
#include "components/pdfreader/content/operators/StateOperators.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/content/forms/drawForms.h"

namespace folioport::pdfreader {

bool StateOperators::perform(std::uint32_t code, Operands& operands) {
    switch (code) {
        case "q"_op: saveState(); break;
        case "Q"_op: restoreState(); break;
        case "cm"_op:
            if (operands.fit("nnnnnn")) state_.multiplyMatrix(operands.matrix());
            break;
        case "w"_op:
            if (operands.fit("n")) state_.line.width = operands.number();
            break;
        case "J"_op:
            if (operands.fit("i")) state_.line.cap = lineCapOf(operands[0]);
            break;
        case "j"_op:
            if (operands.fit("i")) state_.line.join = lineJoinOf(operands[0]);
            break;
        case "M"_op:
            if (operands.fit("n")) state_.line.miterLimit = operands.number();
            break;
        case "d"_op:
            if (operands.fit("[n")) state_.line.dash = dashOf(operands[0], operands[1]);
            break;
        case "i"_op:
            if (operands.fit("n")) state_.flatness = operands[0].asInt();
            break;
        case "gs"_op:
            if (operands.fit("/")) applyExtGState(interpreter_.resources().findExtGState(operands.name()));
            break;
        default: return false;
    }
    return true;
}

void StateOperators::saveState() {
    // After 4098 saves, 4096 states are stored and two are only counted. The first two restores
    // then just count down, and the third brings back the last stored state.
    if (saved_.size() < mostSavedStates) return saved_.push_back(state_);
    ++onlyCounted_;
}

void StateOperators::restoreState() {
    // The counted saves are the innermost, so they are used up first; otherwise each restore would
    // be paired with the wrong save.
    if (onlyCounted_ > 0) {
        --onlyCounted_;
    } else if (!saved_.empty()) {
        state_ = std::move(saved_.back());
        saved_.pop_back();
    }
}

void StateOperators::applyExtGState(const PdfObject& dictionary) {
    if (!dictionary.isDict()) return;
    DrawingContext& context = interpreter_.context();
    context.extGStates().get(dictionary, [&] { return ExtGState::read(dictionary, context.fonts()); }).applyTo(state_);
    const PdfObject& mask = dictionary.dictGet("SMask");
    // "None" removes the mask. A missing entry, or a mask whose form has no group dictionary,
    // leaves the present one in place.
    if (mask.isNameOf("None")) state_.softMask = nullptr;
    if (mask.dictGet("G").dictGet("Group").isDict()) setSoftMask(mask);
}

void StateOperators::setSoftMask(const PdfObject& dictionary) {
    // These names refer to the members of lastMask_, so after the assignment below, mask is the
    // new one.
    const auto& [lastDictionary, ctm, bounds, mask] = lastMask_;
    // A rendered mask fits only the matrix and clip bounds that it was made for. A null result is
    // remembered too, so a form that can't be run isn't tried again under the same conditions.
    if (lastDictionary != dictionary.identity() || ctm != state_.ctm || bounds != state_.clip.bounds) {
        lastMask_ = {dictionary.identity(), state_.ctm, state_.clip.bounds,
                     renderSoftMaskGroup(interpreter_, dictionary)};
    }
    state_.softMask = mask;
}

}  // namespace folioport::pdfreader
