#pragma once

#include <unordered_map>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// Tells whether resources, at any depth, name a blend mode other than the normal one, or also a soft mask, and
/// remembers that.
class BlendModeFinder {
public:
    enum class Finds { blendModes, blendModesAndSoftMasks };

    explicit BlendModeFinder(Finds finds) : finds_(finds) {}

    /// The dictionary must belong to the document.
    bool namesOne(const PdfObject& resources);

private:
    Finds finds_;
    std::unordered_map<const void*, bool> known_;
};

}  // namespace folioport::pdfreader
