/*
 * Builds functions from PDF objects and evaluates them. create() answers the identity at once and
 * otherwise goes through the cache, where readFunction() checks the bounds and hands the object to
 * the class for its type. The cache and the nesting level travel on to stitching functions, which
 * hold others. evaluate() wraps each compute(), so that subclasses see padded inputs and needn't
 * bring outputs into range.
 */
#include "components/pdfreader/functions/Function.h"

#include <algorithm>

#include "components/pdfreader/functions/ExponentialFunction.h"
#include "components/pdfreader/functions/PostScriptFunction.h"
#include "components/pdfreader/functions/SampledFunction.h"
#include "components/pdfreader/functions/StitchingFunction.h"

namespace folioport::pdfreader {
namespace {

/// Answers its inputs.
class IdentityFunction final : public Function {
public:
    // It takes as many inputs as Values can hold. The domain only sets their number, as compute()
    // copies them without clamping.
    IdentityFunction()
        : Function({std::vector<Interval>(mostValues), std::vector(mostValues, Interval::unbounded())}) {}

    FunctionType functionType() const override { return FunctionType::identity; }

private:
    void compute(const Values& in, Values& out) const override { out = in; }
};

/// Without a "Range" the shape has no outputs yet.
std::optional<Function::Shape> readDomainAndRange(const PdfObject& object) {
    const PdfObject& givenRange = object.dictGet("Range");
    auto domain = readIntervals(object.dictGet("Domain"));
    auto range = givenRange.isArray() ? readIntervals(givenRange) : std::vector<Interval>();
    // evaluate() works in arrays of mostValues entries, so larger shapes must be refused here.
    if (!domain || !range || std::max(domain->size(), range->size()) > Function::mostValues) return std::nullopt;
    return Function::Shape{std::move(*domain), std::move(*range)};
}

std::shared_ptr<const Function> readFunction(const PdfObject& object, FunctionCache& known, int level) {
    const PdfObject& type = object.dictGet("FunctionType");
    const auto shape = readDomainAndRange(object);
    if (!type.isWholeNumber() || !shape) return nullptr;
    switch (static_cast<FunctionType>(type.asInt())) {
        case FunctionType::sampled: return SampledFunction::create(object, *shape);
        case FunctionType::exponential: return ExponentialFunction::create(object, *shape);
        case FunctionType::stitching: return StitchingFunction::create(object, *shape, known, level);
        case FunctionType::postScript: return PostScriptFunction::create(object, *shape, known.work);
        default: return nullptr;
    }
}

}  // namespace

std::shared_ptr<const Function> Function::create(const PdfObject& object) {
    FunctionCache known;
    return create(object, known);
}

std::shared_ptr<const Function> Function::create(const PdfObject& object, FunctionCache& known, int level) {
    static const auto identity = std::make_shared<const IdentityFunction>();
    if (object.isNameOf("Identity")) return identity;
    if (level >= deepestNesting) return nullptr;
    return known.functions.get(object, [&] {
        // The limit is tested before reading, so the function that crosses it is still kept and
        // only later ones are refused.
        const auto function = known.bytes < known.capacity ? readFunction(object, known, level) : nullptr;
        if (function) known.bytes += function->bytes();
        return function;
    });
}

void Function::evaluate(std::span<const double> in, std::span<double> out) const {
    // Neither array is cleared: compute() may read only the first inputCount() inputs and must set
    // the first outputCount() outputs.
    Values inputs, outputs;
    for (std::size_t i = 0; i < inputCount(); ++i) inputs[i] = i < in.size() ? in[i] : 0;
    compute(inputs, outputs);
    for (std::size_t i = 0; i < std::min(outputCount(), out.size()); ++i) out[i] = shape_.range[i].clamp(outputs[i]);
}

}  // namespace folioport::pdfreader
