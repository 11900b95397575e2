#pragma once

#include <optional>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// A page, and the part of it that a viewer is to show.
struct LinkDestination {
    enum class Kind { xyz, fit, fitH, fitV, fitR, fitB, fitBH, fitBV };

    /// Nothing for an array that can't be used.
    static std::optional<LinkDestination> fromArray(const PdfObject& array);

    Kind kind = Kind::fit;
    std::optional<PdfRef> pageRef;
    std::int32_t pageNumber = 0;  // from 1; counts when there is no reference
    double left = 0;
    double bottom = 0;
    double right = 0;
    double top = 0;
    double zoom = 0;
    // For Kind::xyz, whether the value was given.
    bool changeLeft = false;
    bool changeTop = false;
    bool changeZoom = false;
};

}  // namespace folioport::pdfreader
