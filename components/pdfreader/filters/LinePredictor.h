#pragma once

#include <vector>

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// How the rows behind an LZW or Flate decoder were predicted.
struct Prediction {
    static constexpr int none = 1;
    static constexpr int tiff = 2;
    static constexpr int firstPng = 10;

    int predictor = none;
    int columns = 1;
    int colors = 1;
    int bits = 8;

    bool isValid() const { return columns > 0 && colors > 0 && colors < 32 && bits > 0 && bits <= 16; }
    std::size_t pixelSize() const { return (colors * bits + 7) / 8; }
    std::size_t rowSize() const { return (static_cast<std::size_t>(columns) * colors * bits + 7) / 8; }
};

/// Undoes a valid prediction. To the outside it is of its decoder's kind. A row that is cut off comes whole, with the
/// rest of the row above.
class LinePredictor final : public PiecewiseFilter {
public:
    LinePredictor(std::unique_ptr<Stream> decoder, const Prediction& prediction)
        : PiecewiseFilter(std::move(decoder)), prediction_(prediction) {}

    StreamKind streamKind() const override { return source().streamKind(); }

private:
    bool appendPiece(std::string& block) override;
    void reset() override { row_.clear(); }

    Prediction prediction_;
    // Both begin with a pixel of zeros, the left neighbour of the first.
    std::vector<std::uint8_t> row_;
    std::vector<std::uint8_t> above_;
};

}  // namespace folioport::pdfreader
