#pragma once

#include <vector>

#include "graphics/raster/PixelBox.h"
#include "graphics/raster/Span.h"

namespace folioport::graphics {

/// Sums up exactly how much of each pixel of a row lies between borders. It works only on the pixels that a border
/// passes through; between them the coverage stays as it is.
class CoverageRow {
public:
    /// Borders may lie up to one pixel beside these columns.
    void setColumns(std::int32_t left, std::int32_t right);
    /// All that lies right of a line gains `height`, the share of the row that the line crosses; a right border has a
    /// negative one.
    void addBorder(double xTop, double xBottom, double height);
    /// Appends the covered spans, which hold until the next call, and leaves the row empty.
    void takeSpans(std::int32_t y, std::vector<Span>& spans);

private:
    void addInCell(std::size_t cell, double middle, double height);

    std::int32_t left_ = 0;
    std::int32_t right_ = 0;
    std::int32_t origin_ = 0;             // the column of cell 0
    std::vector<float> steps_;            // by how much each pixel's coverage exceeds that of the one before
    std::vector<std::uint64_t> touched_;  // a bit for each step that isn't 0
    std::size_t firstTouched_ = -1;
    std::size_t lastTouched_ = 0;
    std::vector<std::uint8_t> coverage_;
};

}  // namespace folioport::graphics
