#pragma once

#include "components/pdfreader/filters/pictures/PixelRow.h"
#include "components/pdfreader/filters/pictures/jpeg/Coefficients.h"

namespace folioport::pdfreader::jpeg {

/// Makes pixels of coefficients, one row of units at a time. Of a smaller component each pixel takes the nearest
/// sample.
class Reconstruction {
public:
    Reconstruction(const Headers& headers, bool hasYccColors);

    /// They stay until the next call.
    Bytes pixelsOf(Coefficients& coefficients, int unitY);

private:
    std::size_t strideOf(int component) const;
    void transform(Coefficients& coefficients, int component, int unitY);
    void stretchRow(int component, int y);

    const Headers& headers_;
    const Frame& frame_;
    bool hasYccColors_;
    std::vector<std::vector<std::uint8_t>> samples_;  // of each component
    PixelRow row_;
    std::vector<std::uint8_t> pixels_;
};

}  // namespace folioport::pdfreader::jpeg
