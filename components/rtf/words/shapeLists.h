#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "document/model/drawings/RtfShape.h"

// The properties of shapes that are lists: "8;3;(0,0);(100,0);(100,100)" gives the size of an entry in bytes, the
// number of entries, and the entries.

namespace folioport::rtf {

/// The numbers of all entries in one row.
std::vector<std::int32_t> parseShapeList(std::string_view text);
/// The same for entries that are pairs.
std::vector<std::int32_t> parseShapePairs(std::string_view text);
std::string shapeListText(std::span<const std::int32_t> numbers);
std::string shapePairsText(std::span<const std::int32_t> numbers);

/// A free form as RTF has it.
struct FreeForm {
    std::vector<std::int32_t> vertices;  // "pVerticies" (so spelt): x, y, x, y …
    std::vector<std::int32_t> segments;  // "pSegmentInfo": what to do with them
    std::int32_t kind = 1;               // "shapePath", which says that without segments: 1 closed, 2 curves
    std::int32_t left = 0, top = 0, right = document::figureSpace, bottom = document::figureSpace;

    static FreeForm of(std::span<const document::ShapeFigure> figures);
    std::vector<document::ShapeFigure> figures() const;
    /// Takes a property; false when it is none of these.
    bool set(std::string_view name, std::string_view value);
};

}  // namespace folioport::rtf
