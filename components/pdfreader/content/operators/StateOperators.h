#pragma once

#include "components/pdfreader/content/GrInterpreter.h"
#include "components/pdfreader/content/operators/Operands.h"

namespace folioport::pdfreader {

/// Saves, restores and sets the graphics state for one run of a stream, which can't restore what it didn't save.
class StateOperators {
public:
    explicit StateOperators(GrInterpreter& interpreter) : interpreter_(interpreter), state_(interpreter.state()) {}

    /// False for an operator of another kind.
    bool perform(std::uint32_t code, Operands& operands);

private:
    static constexpr std::size_t mostSavedStates = 4096;

    struct KnownMask {
        const void* dictionary = nullptr;
        Matrix ctm;
        Box bounds;
        std::shared_ptr<const graphics::SoftMask> mask;
    };

    void saveState();
    void restoreState();
    void applyExtGState(const PdfObject& dictionary);
    void setSoftMask(const PdfObject& dictionary);

    GrInterpreter& interpreter_;
    GrState& state_;
    std::vector<GrState> saved_;
    std::size_t onlyCounted_ = 0;  // saves beyond the most
    KnownMask lastMask_;
};

}  // namespace folioport::pdfreader
