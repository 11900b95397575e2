#pragma once

#include <memory>

#include "components/layout/boxes/LayoutContext.h"

namespace folioport::layout {

class ShapedParagraph;

/// Shapes each paragraph once, and again only when the text of one of its fields has changed.
class ShapedParagraphs {
public:
    ShapedParagraphs();
    ~ShapedParagraphs();

    std::shared_ptr<const ShapedParagraph> shaped(const Paragraph& paragraph, const LayoutContext& context);
    /// Called after each page: lets go of those that this page didn't ask for.
    void endPage();
};

}  // namespace folioport::layout
