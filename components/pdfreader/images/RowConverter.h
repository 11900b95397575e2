#pragma once

#include <array>
#include <stop_token>
#include <vector>

#include "components/pdfreader/images/GrImageColorMap.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

/// Turns rows of samples into rows of a `gray` or `rgb` picture, in the quickest way that their colour space allows.
class RowConverter {
public:
    enum class Wanted { colors, grays };

    /// The map must outlive it.
    RowConverter(const GrImageColorMap& map, Wanted wanted, std::stop_token stop);

    Picture::Format format() const { return format_; }
    /// The answer stays until the next call, if the samples do. Throws Cancelled on a stop within slow work.
    Bytes convert(Bytes samples);

private:
    enum class Way { grayTable, palette, deviceRgb, deviceCmyk, pixelByPixel };
    using Color = std::array<std::uint8_t, 3>;
    using Table = std::array<std::uint8_t, 256>;

    void preparePalette();
    void prepareTables();
    Color colorOf(Bytes pixel) const;
    Bytes throughTables(Bytes samples);
    void lookUpColors(Bytes samples);
    void convertEachPixel(Bytes samples);

    const GrImageColorMap& map_;
    std::stop_token stop_;
    Picture::Format format_;
    Way way_ = Way::pixelByPixel;
    std::vector<Color> palette_;
    std::vector<Table> tables_;  // one for each component; none when they would change nothing
    std::vector<std::uint8_t> decoded_;
    std::vector<std::uint8_t> row_;
};

}  // namespace folioport::pdfreader
