#pragma once

#include "components/pdfreader/functions/Function.h"

namespace folioport::pdfreader {

/// Leaves each piece of the domain of its one input to another function.
class StitchingFunction final : public Function {
public:
    struct Piece {
        Interval bounds;
        Interval encode;  // what the function is given at those bounds
        std::shared_ptr<const Function> function;
    };

    static std::shared_ptr<const Function> create(const PdfObject& object, Shape shape, FunctionCache& known,
                                                  int level);

    StitchingFunction(Shape shape, std::vector<Piece> pieces, int nesting)
        : Function(std::move(shape)), pieces_(std::move(pieces)), nesting_(nesting) {}

    FunctionType functionType() const override { return FunctionType::stitching; }
    int nesting() const override { return nesting_; }

private:
    void compute(const Values& in, Values& out) const override;

    std::vector<Piece> pieces_;
    int nesting_;
};

}  // namespace folioport::pdfreader
