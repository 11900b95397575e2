#pragma once

#include <string_view>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// The text of a glyph or a blank on its way into a run.
struct Cluster {
    std::string_view text;
    RunFormat format;
};

}  // namespace folioport::docxrenderer
