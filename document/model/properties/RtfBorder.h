#pragma once

#include "document/model/Number.h"

namespace folioport::document {

/// One line beside text, a cell or a page.
struct RtfBorder {
    enum KindCode {
        Single = 1,
        Thick,
        Shadowed,
        Double,
        Dotted,
        Dashed,
        Hairline,
        SmallDashes,
        DotDash,
        DotDotDash,
        DashDot,
        Inset,
        NoLine,  // takes away the line of a lower layer
        Outset,
        Triple,
        ThinThickSmall,
        ThickThinSmall,
        ThinThickThinSmall,
        ThinThickMedium,
        ThickThinMedium,
        ThinThickThinMedium,
        ThinThickLarge,
        ThickThinLarge,
        ThinThickThinLarge,
        Wave,
        DoubleWave,
        DashDotStroked,
        Embossed,
        Engraved
    };

    Number Kind;   // KindCode; unset with another field set means a single line
    Number Width;  // twips
    Number Space;  // between line and text, in twips
    Number Color;  // reference into RtfColorTable

    bool isSet() const { return *this != RtfBorder(); }
    /// A border replaces another as a whole.
    void Merge(const RtfBorder& upper) {
        if (upper.isSet()) *this = upper;
    }
    bool operator==(const RtfBorder&) const = default;
};

}  // namespace folioport::document
