#pragma once

#include <unordered_map>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// Tells whether resources, at any depth, name a blend mode other than the normal one, and remembers that.
class BlendModeFinder {
public:
    /// The dictionary must belong to the document.
    bool namesBlendMode(const PdfObject& resources);

private:
    std::unordered_map<const void*, bool> known_;
};

}  // namespace folioport::pdfreader
