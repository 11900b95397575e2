#pragma once

#include <memory>

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {

/// The colour spaces and functions of a drawing context, each made once. One thread uses it at a time. What it answers
/// is null when the object is unusable, and else lives as long as the cache.
class ColorCache {
public:
    /// Programs among the functions count there what they do.
    explicit ColorCache(const graphics::Workload& work = {}) : functions_{.work = work} {}

    // What has no identity is a name, and what a name gives lives as long as the process.
    const GrColorSpace* space(const PdfObject& object) {
        return spaces_.get(object, [&] { return GrColorSpace::create(object, functions_); }).get();
    }
    const Function* function(const PdfObject& object) { return Function::create(object, functions_).get(); }
    /// Roughly what it takes of memory.
    std::size_t bytes() const { return functions_.bytes; }

private:
    ObjectCache<std::shared_ptr<const GrColorSpace>> spaces_;
    FunctionCache functions_;
};

}  // namespace folioport::pdfreader
