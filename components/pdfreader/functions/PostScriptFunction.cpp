/*
 * Compiles a calculator program once and runs it on a fresh stack for each evaluation, with the
 * inputs pushed in order and the outputs popped at the end.
 */
#include "components/pdfreader/functions/PostScriptFunction.h"

#include "components/pdfreader/functions/CalculatorStack.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

std::shared_ptr<const Function> PostScriptFunction::create(const PdfObject& object, Shape shape,
                                                           const graphics::Workload& work) {
    constexpr std::size_t longestText = 4 << 20;
    // The program doesn't tell how many results it leaves, so the range has to.
    if (shape.range.empty()) return nullptr;
    auto program = compileCalculator(object.openStream()->readAll(longestText));
    return program ? std::make_shared<PostScriptFunction>(std::move(shape), std::move(*program), work) : nullptr;
}

void PostScriptFunction::compute(const Values& in, Values& out) const {
    constexpr double costOfInstruction = 9;
    // Charges for the whole program up front, whichever branches run.
    work_.count(costOfInstruction * program_.size());
    CalculatorStack stack;
    for (std::size_t i = 0; i < inputCount(); ++i) stack.push(in[i]);
    run(stack);
    // The last output lies on top, so they are filled from the back. A value that the program
    // didn't leave becomes 0.
    for (std::size_t i = outputCount(); i-- > 0;) out[i] = stack.popNumber();
}

void PostScriptFunction::run(CalculatorStack& stack) const {
    using enum CalculatorInstruction::Kind;
    for (std::size_t next = 0; next < program_.size();) {
        // Steps on before running, so that a jump can overwrite `next` with its target.
        const CalculatorInstruction& instruction = program_[next++];
        switch (instruction.kind) {
            case pushInteger: stack.push(instruction.integer); break;
            case pushReal: stack.push(instruction.real); break;
            case operate: instruction.run(stack); break;
            case jump: next = instruction.integer; break;
            case jumpIfFalse: next = stack.popBool() ? next : instruction.integer; break;
        }
    }
}

}  // namespace folioport::pdfreader
