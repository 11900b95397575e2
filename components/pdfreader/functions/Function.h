#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <span>
#include <vector>

#include "components/pdfreader/functions/Interval.h"
#include "components/pdfreader/objects/ObjectCache.h"
#include "graphics/drawing/Workload.h"

namespace folioport::pdfreader {

class Function;

/// The functions that were read, each once. When it is full, further ones are unusable.
struct FunctionCache {
    std::size_t capacity = 512 << 20;
    std::size_t bytes = 0;
    ObjectCache<std::shared_ptr<const Function>> functions;
    graphics::Workload work;  // where programs count what they do
};

enum class FunctionType { identity = -1, sampled = 0, exponential = 2, stitching = 3, postScript = 4 };

/// Maps some numbers to others: a tint to its inks, a place in a shading to its colour. It is immutable, so any number
/// of threads may evaluate it, unless it counts its work.
class Function {
public:
    /// Of inputs, and of outputs. The identity has so many.
    static constexpr std::size_t mostValues = 32;
    static constexpr int deepestNesting = 16;

    /// Empty when the object describes no usable function.
    static std::shared_ptr<const Function> create(const PdfObject& object);
    /// Shares the functions that `known` has. `level` counts the functions that this one lies within.
    static std::shared_ptr<const Function> create(const PdfObject& object, FunctionCache& known, int level = 0);

    virtual ~Function() = default;

    virtual FunctionType functionType() const = 0;
    std::size_t inputCount() const { return shape_.domain.size(); }
    std::size_t outputCount() const { return shape_.range.size(); }
    /// 1 for a function that holds no others.
    virtual int nesting() const { return 1; }
    /// The length of its own program, if it has one.
    virtual std::size_t instructionCount() const { return 0; }
    /// The memory of its own samples or program.
    virtual std::size_t bytes() const { return 0; }

    /// Missing inputs count as 0. It writes the outputs that fit, each a finite number, and leaves the rest of `out`.
    void evaluate(std::span<const double> in, std::span<double> out) const;

    /// The bounds of each input and of each output.
    struct Shape {
        std::vector<Interval> domain;
        std::vector<Interval> range;
    };

protected:
    using Values = std::array<double, mostValues>;

    explicit Function(Shape shape) : shape_(std::move(shape)) {}

    const Interval& domain(std::size_t input) const { return shape_.domain[input]; }
    /// The caller brings the outputs into their range.
    virtual void compute(const Values& in, Values& out) const = 0;

private:
    Shape shape_;
};

}  // namespace folioport::pdfreader
