#pragma once

#include <vector>

#include "components/pdfreader/filters/pictures/jpeg/Block.h"
#include "components/pdfreader/filters/pictures/jpeg/Input.h"

namespace folioport::pdfreader::jpeg {

constexpr int tableCount = 4;

constexpr int piecesOf(int length, int piece) { return (length + piece - 1) / piece; }

struct Component {
    int identifier = 0;
    int across = 1;  // its blocks in one unit
    int down = 1;
    int quantization = 0;
};

/// The picture as a whole. It is coded in units, each with some blocks of every component.
struct Frame {
    bool isProgressive = false;
    int width = 0;
    int height = 0;
    std::vector<Component> components;
    int mostAcross = 1;
    int mostDown = 1;

    int unitsAcross() const { return piecesOf(width, mostAcross * blockSide); }
    int unitsDown() const { return piecesOf(height, mostDown * blockSide); }
    std::uint64_t blockCount() const {
        std::uint64_t ofUnit = 0;
        for (const Component& component : components) ofUnit += component.across * component.down;
        return ofUnit * unitsAcross() * unitsDown();
    }
};

/// One pass over some components; in a progressive picture only over some coefficients, and some of their bits.
struct Scan {
    struct Member {
        int component = 0;
        int dcTable = 0;
        int acTable = 0;
    };

    std::vector<Member> members;
    int first = 0;
    int last = 0;
    bool refines = false;
    int lowestBit = 0;
};

/// What the segments have told so far. Every number in it is in its range.
struct Headers {
    enum class Outcome { scan, end, damage };

    /// Reads on to the next scan's data. After the first scan the frame stays as it is.
    Outcome parseHeaders(Input& input);
    /// `asked` is the filter's parameter; -1 without one.
    bool hasYccColors(int asked) const;

    Frame frame;
    Scan scan;
    std::array<Quantization, tableCount> quantizations{};
    std::array<HuffmanTable, tableCount> dcTables;
    std::array<HuffmanTable, tableCount> acTables;
    int restartInterval = 0;
    bool isJfif = false;
    std::optional<int> adobeTransform;
};

}  // namespace folioport::pdfreader::jpeg
