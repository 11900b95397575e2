#pragma once

#include <memory>
#include <unordered_map>

#include "components/layout/text/BreakPoints.h"
#include "components/layout/text/StyledFonts.h"

namespace folioport::layout {

class ShapedParagraph;

/// Shapes each paragraph once, and again only when the text of one of its fields has changed.
class ShapedParagraphs {
public:
    explicit ShapedParagraphs(const Settings& settings) : fonts_(settings.ideographs) {}

    std::shared_ptr<const ShapedParagraph> shaped(const Paragraph& paragraph, const LayoutContext& context);
    /// Called after each page: lets go of those that this page didn't ask for.
    void endPage();

    StyledFonts& fonts() { return fonts_; }

private:
    struct Kept {
        std::shared_ptr<const ShapedParagraph> shaped;
        std::vector<std::pair<const PageField*, std::string>> fields;  // also those in its text boxes
        bool used = true;
    };

    StyledFonts fonts_;
    BreakPoints breakPoints_;
    std::unordered_map<const Paragraph*, Kept> kept_;
};

}  // namespace folioport::layout
