#pragma once

#include "components/layout/flow/spacing.h"

namespace folioport::layout {

/// The borders and the shading of a paragraph. Neighbours with equal borders and indents share one box.
class ParagraphBox {
public:
    explicit ParagraphBox(const Neighbours& paragraph);

    /// The room that the borders take above the first line and below the last.
    Length above() const { return top_.width + (top_ ? top_.space : 0); }
    Length below() const { return bottom_.width + (bottom_ ? bottom_.space : 0); }

    /// The part of the paragraph that stands in one column.
    struct Part {
        Length top = 0, bottom = 0;  // borders included
        Length gapAbove = 0;         // to the paragraph before it in this column
        bool begins = false, ends = false;
    };
    void draw(const Part& part, Length columnWidth, Boxes& boxes) const;

private:
    const ParagraphStyle& style_;
    Border top_, bottom_;
    bool continuesBox_ = false;
    std::optional<Color> gapShading_;
};

}  // namespace folioport::layout
