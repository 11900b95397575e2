#pragma once

#include "components/pdfreader/functions/Function.h"

namespace folioport::pdfreader {

/// Interpolates in a grid of samples.
class SampledFunction final : public Function {
public:
    static constexpr std::size_t mostInputs = 16;
    static constexpr std::size_t mostSamples = 1 << 24;

    struct Axis {
        std::size_t size;
        std::size_t stride;  // in samples
        Interval encode;     // the places in the grid that the ends of the domain have
    };

    static std::shared_ptr<const Function> create(const PdfObject& object, Shape shape);

    SampledFunction(Shape shape, std::vector<Axis> axes, std::vector<Interval> decode, std::vector<float> samples)
        : Function(std::move(shape)),
          axes_(std::move(axes)),
          decode_(std::move(decode)),
          samples_(std::move(samples)) {}

    FunctionType functionType() const override { return FunctionType::sampled; }
    std::size_t bytes() const override { return std::span(samples_).size_bytes(); }

private:
    /// Between samples on more axes, a cell has too many corners to mix them all.
    static constexpr std::size_t mostMixedAxes = 8;

    /// An axis on which the inputs lie between two samples.
    struct Step {
        std::size_t stride;
        double fraction;
    };

    void compute(const Values& in, Values& out) const override;
    void addCorners(std::span<const Step> steps, std::size_t first, double weight, Values& sums) const;
    void addDiagonal(std::span<Step> steps, std::size_t first, Values& sums) const;

    std::vector<Axis> axes_;
    std::vector<Interval> decode_;
    std::vector<float> samples_;  // from 0 to 1, as far as the stream has them
};

}  // namespace folioport::pdfreader
