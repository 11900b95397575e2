#pragma once

#include <functional>

#include "interfaces/IKwOfficeViewer.h"

namespace folioport::layout {

/// Drawing XML that comes in pieces.
class PiecedText {
public:
    explicit PiecedText(std::function<DrawingXmlPiece()> next) : next_(std::move(next)) {}

    /// Fills a buffer, with less only at the end of the text.
    std::size_t read(char* buffer, std::size_t size);
    /// How much of the whole text is known so far, 0 to 1.
    double share() const { return piece_.share; }

private:
    std::function<DrawingXmlPiece()> next_;
    DrawingXmlPiece piece_{.share = 0};
    std::size_t used_ = 0;
    bool isComplete_ = false;
};

}  // namespace folioport::layout
