/*
 * Divides the domain of one input at the given bounds and lets a separate function compute each
 * piece. Creation pairs neighbouring bounds with an encode interval and a function; evaluation
 * picks the piece, maps the input to its encode interval and passes it on.
 */
#include "components/pdfreader/functions/StitchingFunction.h"

#include <algorithm>

namespace folioport::pdfreader {

std::shared_ptr<const Function> StitchingFunction::create(const PdfObject& object, Shape shape, FunctionCache& known,
                                                          int level) {
    const PdfObject& functions = object.dictGet("Functions");
    const std::size_t count = functions.arrayLength();
    auto bounds = object.dictGet("Bounds").asNumbers();
    const auto encode = readIntervals(object.dictGet("Encode"));
    // As there is one bound fewer than functions, `count` is at least 1 here, and `compute` can
    // rely on a last piece.
    if (shape.domain.size() != 1 || !bounds || bounds->size() + 1 != count || !encode || encode->size() != count) {
        return nullptr;
    }
    // With the ends of the domain added, piece i lies between bounds i and i + 1. A domain from 0
    // to 1 with the bound 0.5 gives 0 to 0.5 and 0.5 to 1.
    bounds->insert(bounds->begin(), shape.domain[0].low);
    bounds->push_back(shape.domain[0].high);

    std::vector<Piece> pieces;
    int nesting = 0;
    for (std::size_t i = 0; i < count; ++i) {
        auto function = Function::create(functions.arrayElement(i), known, level + 1);
        if (!function) return nullptr;
        if (i == 0) shape.range.assign(function->outputCount(), Interval::unbounded());
        if (i > 0 && (function->inputCount() != 1 || function->outputCount() != shape.range.size())) return nullptr;
        nesting = std::max(nesting, function->nesting() + 1);
        pieces.push_back({{(*bounds)[i], (*bounds)[i + 1]}, (*encode)[i], std::move(function)});
    }
    // A function that was known already may hold others, which `level` hasn't counted.
    if (nesting > deepestNesting) return nullptr;
    return std::make_shared<StitchingFunction>(std::move(shape), std::move(pieces), nesting);
}

void StitchingFunction::compute(const Values& in, Values& out) const {
    const double input = domain(0).clamp(in[0]);
    // An input on a bound belongs to the piece above it. The search leaves out the last piece and
    // falls back to it, so the upper end of the domain finds one too.
    const Piece& piece =
        *std::find_if(pieces_.begin(), pieces_.end() - 1, [&](const Piece& one) { return input < one.bounds.high; });
    // In a piece from 0.5 to 1 that is encoded from 0 to 1, the input 0.75 becomes 0.5.
    const double encoded = piece.encode.at(piece.bounds.fractionOf(input));
    piece.function->evaluate({&encoded, 1}, out);
}

}  // namespace folioport::pdfreader
