#pragma once

#include "components/pdfreader/functions/Function.h"
#include "components/pdfreader/functions/compileCalculator.h"

namespace folioport::pdfreader {

/// Runs a program of the PostScript calculator, which finds the inputs on its stack and leaves the outputs there.
class PostScriptFunction final : public Function {
public:
    static std::shared_ptr<const Function> create(const PdfObject& object, Shape shape, const graphics::Workload& work);

    PostScriptFunction(Shape shape, CalculatorProgram program, const graphics::Workload& work)
        : Function(std::move(shape)), program_(std::move(program)), work_(work) {}

    FunctionType functionType() const override { return FunctionType::postScript; }
    std::size_t instructionCount() const override { return program_.size(); }
    std::size_t bytes() const override { return std::span(program_).size_bytes(); }

private:
    void compute(const Values& in, Values& out) const override;
    void run(CalculatorStack& stack) const;

    CalculatorProgram program_;
    graphics::Workload work_;
};

}  // namespace folioport::pdfreader
