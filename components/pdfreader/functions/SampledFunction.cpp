/*
 * Evaluates a function given as a grid of samples in a stream. On creation the dictionary is
 * checked, the strides of the grid are worked out and the packed bits become fractions from 0 to
 * 1. On evaluation each input becomes a place on its axis, the nearby corners of the grid cell are
 * summed by weight, and the decode intervals turn the sums into outputs. A sample's index is the
 * sum of place times stride over the axes, plus the number of the output.
 */
#include "components/pdfreader/functions/SampledFunction.h"

#include <algorithm>
#include <functional>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {
namespace {

/// The outputs vary fastest, then the first input.
std::optional<std::vector<SampledFunction::Axis>> readAxes(const PdfObject& object, const Function::Shape& shape) {
    const PdfObject& sizes = object.dictGet("Size");
    if (sizes.arrayLength() != shape.domain.size()) return std::nullopt;
    std::vector<SampledFunction::Axis> axes;
    std::vector<Interval> wholeGrid;
    // With three outputs and axes of 4 and 3 samples, the strides are 3 and 12, and the product
    // ends at 36 samples.
    std::size_t stride = shape.range.size();
    for (std::size_t i = 0; i < shape.domain.size(); ++i) {
        const PdfObject& given = sizes.arrayElement(i);
        if (!given.isWholeNumber() || given.asInt() < 1) return std::nullopt;
        axes.push_back({static_cast<std::size_t>(given.asInt()), stride});
        wholeGrid.push_back({0, given.asNumber() - 1});
        stride *= axes.back().size;
        // Checked after each axis, so that the product can't grow far past the limit before it is
        // multiplied again.
        if (stride > SampledFunction::mostSamples) return std::nullopt;
    }
    const auto encode = readIntervals(object.dictGet("Encode"), std::move(wholeGrid));
    if (!encode) return std::nullopt;
    for (std::size_t i = 0; i < axes.size(); ++i) axes[i].encode = (*encode)[i];
    return axes;
}

// Samples are packed without padding, the highest bit first. With 12 bits, two bytes give the
// first sample and leave 4 bits over, which one more byte completes to the second. A stream that
// ends early gives fewer samples than `count`.
std::vector<float> readFunctionSamples(Stream& stream, int bits, std::size_t count) {
    const std::uint64_t largest = (std::uint64_t{1} << bits) - 1;
    constexpr std::size_t usualCount = 1 << 20;  // a short stream may announce many more
    std::vector<float> samples;
    samples.reserve(std::min(count, usualCount));
    std::uint64_t buffer = 0;
    for (int buffered = 0; samples.size() < count; buffered -= bits) {
        for (; buffered < bits; buffered += 8) {
            const int byte = stream.readByte();
            if (byte == Stream::end) return samples;
            // Used bits stay in the buffer above the others until they are shifted out; the mask
            // below removes them. At most 39 bits are still needed at a time.
            buffer = buffer << 8 | byte;
        }
        samples.push_back(static_cast<double>(buffer >> (buffered - bits) & largest) / largest);
    }
    return samples;
}

}  // namespace

std::shared_ptr<const Function> SampledFunction::create(const PdfObject& object, Shape shape) {
    constexpr int mostBits = 32;
    const PdfObject& bits = object.dictGet("BitsPerSample");
    if (!object.isStream() || shape.domain.empty() || shape.domain.size() > mostInputs || shape.range.empty() ||
        !bits.isWholeNumber() || bits.asInt() < 1 || bits.asInt() > mostBits) {
        return nullptr;
    }
    auto axes = readAxes(object, shape);
    auto decode = readIntervals(object.dictGet("Decode"), shape.range);
    if (!axes || !decode) return nullptr;
    auto samples = readFunctionSamples(*object.openStream(), bits.asInt(), axes->back().stride * axes->back().size);
    return std::make_shared<SampledFunction>(std::move(shape), std::move(*axes), std::move(*decode),
                                             std::move(samples));
}

void SampledFunction::compute(const Values& in, Values& out) const {
    std::array<Step, mostInputs> steps;
    std::size_t stepCount = 0, first = 0;
    for (std::size_t i = 0; i < axes_.size(); ++i) {
        const Axis& axis = axes_[i];
        // On an axis of 5 samples encoded from 0 to 4, an input at 0.3 of its domain has the place
        // 1.2: sample 1 lies below it, with a fraction of 0.2.
        const double place = Interval{0, axis.size - 1.0}.clamp(axis.encode.at(domain(i).fractionOf(in[i])));
        const auto below = static_cast<std::size_t>(place);
        first += below * axis.stride;
        // An axis whose place is whole needs no mixing. This also keeps the highest place from
        // stepping beyond the grid.
        if (place > below) steps[stepCount++] = {axis.stride, place - below};
    }
    std::fill_n(out.begin(), outputCount(), 0);
    const std::span between(steps.data(), stepCount);
    // Eight axes make up to 256 corners, and each further one would double them. The diagonal
    // takes only one corner more than there are axes.
    between.size() <= mostMixedAxes ? addCorners(between, first, 1, out) : addDiagonal(between, first, out);
    for (std::size_t i = 0; i < outputCount(); ++i) out[i] = decode_[i].at(out[i]);
}

// The corners that lead from the lowest to the highest one, the largest fraction first.
void SampledFunction::addDiagonal(std::span<Step> steps, std::size_t first, Values& sums) const {
    // Fractions of 0.7 and 0.2 give the weights 0.3, 0.5 and 0.2, which add up to 1.
    std::ranges::sort(steps, std::greater(), &Step::fraction);
    double rest = 1;
    for (const Step& step : steps) {
        addCorners({}, first, rest - step.fraction, sums);
        first += step.stride;
        rest = step.fraction;
    }
    addCorners({}, first, rest, sums);
}

// Splits the weight between the two sides of the first axis and recurses for the rest, so each
// corner ends up with the product of its shares. It adds to `sums`, which must be zeroed
// beforehand.
void SampledFunction::addCorners(std::span<const Step> steps, std::size_t first, double weight, Values& sums) const {
    if (steps.empty()) {
        // Samples that the stream didn't have count as 0.
        const std::size_t end = std::min(first + outputCount(), samples_.size());
        for (std::size_t i = first; i < end; ++i) sums[i - first] += weight * samples_[i];
        return;
    }
    addCorners(steps.subspan(1), first, weight * (1 - steps[0].fraction), sums);
    addCorners(steps.subspan(1), first + steps[0].stride, weight * steps[0].fraction, sums);
}

}  // namespace folioport::pdfreader
