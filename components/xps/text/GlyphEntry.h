#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "components/xps/markup/units.h"

namespace folioport::xps {

/// One entry of Indices: "(characters:glyphs)index,advance,uOffset,vOffset". Its lengths are shares of the em.
struct GlyphEntry {
    std::uint16_t characters = 1;  // of the cluster that it begins, in units of UTF-16
    std::uint16_t glyphs = 1;
    std::optional<std::uint16_t> index;
    std::optional<double> advance;
    double uOffset = 0;  // in the direction of writing
    double vOffset = 0;  // upwards

    /// Takes the first entry off a list; an empty list gives one without any field.
    static GlyphEntry take(std::string_view& indices);
};

}  // namespace folioport::xps
