/*
 * Reads and evaluates functions that blend between two sets of outputs by a power of one input.
 * With ends 0.2 and 0.8 and exponent 2, input 0.5 gives the fraction 0.25 and the output 0.35.
 */
#include "components/pdfreader/functions/ExponentialFunction.h"

#include <cmath>

namespace folioport::pdfreader {

std::shared_ptr<const Function> ExponentialFunction::create(const PdfObject& object, Shape shape) {
    const auto outputsAt = [&](std::string_view key, double otherwise) {
        const PdfObject& given = object.dictGet(key);
        // A missing array means a single output, from 0 to 1 by default.
        return given.isArray() ? given.asNumbers() : std::vector{otherwise};
    };
    const auto start = outputsAt("C0", 0), end = outputsAt("C1", 1);
    const PdfObject& exponent = object.dictGet("N");
    if (shape.domain.size() != 1 || !start || !end || !exponent.isNumber()) return nullptr;

    const std::size_t count = start->size();
    if (shape.range.empty()) shape.range.assign(count, Interval::unbounded());
    // compute() writes one value per end into an array of fixed size, so the counts must agree and
    // fit.
    if (count > mostValues || end->size() != count || shape.range.size() != count) return nullptr;

    std::vector<Interval> ends;
    for (std::size_t i = 0; i < count; ++i) ends.push_back({(*start)[i], (*end)[i]});
    return std::make_shared<ExponentialFunction>(std::move(shape), std::move(ends), exponent.asNumber());
}

void ExponentialFunction::compute(const Values& in, Values& out) const {
    const double input = domain(0).clamp(in[0]);
    const double fraction = exponent_ == 1 ? input : std::pow(input, exponent_);
    for (std::size_t i = 0; i < ends_.size(); ++i) out[i] = ends_[i].at(fraction);
}

}  // namespace folioport::pdfreader
