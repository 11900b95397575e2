#pragma once

#include "components/pdfreader/functions/Function.h"

namespace folioport::pdfreader {

/// Goes from one set of outputs to another, by a power of its one input.
class ExponentialFunction final : public Function {
public:
    static std::shared_ptr<const Function> create(const PdfObject& object, Shape shape);

    ExponentialFunction(Shape shape, std::vector<Interval> ends, double exponent)
        : Function(std::move(shape)), ends_(std::move(ends)), exponent_(exponent) {}

    FunctionType functionType() const override { return FunctionType::exponential; }

private:
    void compute(const Values& in, Values& out) const override;

    std::vector<Interval> ends_;  // each output at 0 and at 1
    double exponent_;
};

}  // namespace folioport::pdfreader
