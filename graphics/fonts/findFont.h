#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

/// How far a face reaches from the base line, in em; descents are positive.
struct VerticalMetrics {
    double ascent = 0;
    double descent = 0;
    double lineGap = 0;
};

struct FontMetrics {
    VerticalMetrics horizontalHeader;  // of "hhea"
    VerticalMetrics typographic;       // of "OS/2"
    VerticalMetrics window;            // of "OS/2", without a line gap
    bool useTypographic = false;
    double xHeight = 0;
    double underlinePosition = 0;  // below the base line
    double underlineThickness = 0;
};

/// The face that stands for a family and a style.
struct Font {
    std::shared_ptr<const FontFile> file;  // the same face is always the same pointer
    bool embolden = false;                 // what the face lacks
    bool slant = false;
    bool known = false;       // the family is installed, or has a stand-in of its own
    std::string family;       // how a known family is spelled
    bool sameWidths = false;  // the face has the widths of the family that was asked for
    FontMetrics metrics;
};

/// Any thread may call it. Throws Failure when no font is installed at all.
Font findFont(std::string_view name, bool bold, bool italic);

}  // namespace folioport::graphics
