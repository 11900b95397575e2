#pragma once

#include <vector>

#include "components/layout/text/setLine.h"

namespace folioport::layout {

/// Where to go on in a list of blocks, down through tables and cells. A default token is the beginning.
struct BreakToken {
    enum class Cause : std::uint8_t { beginning, full, columnBreak, pageBreak, pageBreakBefore };

    std::size_t block = 0;  // the number of blocks when nothing is left
    TextPosition text;      // in a paragraph
    std::size_t row = 0;    // in a table
    /// Of a row that is split, or that merged cells reach into: for each column, where its cell goes on. The same for
    /// the one list of blocks of a frame that flows as ordinary text.
    std::shared_ptr<const std::vector<BreakToken>> inner;
    Cause cause = Cause::beginning;

    bool isAtBeginning() const { return block == 0 && text == TextPosition{} && row == 0 && !inner; }
    BreakToken innerAt(std::size_t index) const { return inner ? (*inner)[index] : BreakToken{}; }
    void setInner(std::vector<BreakToken> tokens) {
        inner = std::make_shared<const std::vector<BreakToken>>(std::move(tokens));
    }
};

}  // namespace folioport::layout
