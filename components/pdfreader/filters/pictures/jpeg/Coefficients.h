#pragma once

#include "components/pdfreader/filters/pictures/jpeg/Headers.h"

namespace folioport::pdfreader::jpeg {

/// The blocks of a picture, each component at its own size. A row takes memory from its first use until it is dropped.
class Coefficients {
public:
    explicit Coefficients(const Frame& frame) : frame_(frame) {
        for (const Component& component : frame.components) rows_.emplace_back(frame.unitsDown() * component.down);
    }

    std::span<Block> row(int component, int y) {
        std::vector<Block>& blocks = rows_[component][y];
        if (blocks.empty()) blocks.resize(blocksAcross(component));
        return blocks;
    }
    void dropUnitRow(int unitY) {
        for (std::size_t index = 0; index < rows_.size(); ++index) {
            const int down = frame_.components[index].down;
            for (auto& blocks : std::span(rows_[index]).subspan(unitY * down, down)) blocks = std::vector<Block>();
        }
    }

private:
    int blocksAcross(int component) const { return frame_.unitsAcross() * frame_.components[component].across; }

    const Frame& frame_;
    std::vector<std::vector<std::vector<Block>>> rows_;
};

}  // namespace folioport::pdfreader::jpeg
