#pragma once

#include <optional>
#include <vector>

#include "components/docxrenderer/structure/Paragraph.h"
#include "graphics/fonts/findFont.h"

namespace folioport::docxrenderer {

/// How a paragraph must be set for its lines to break where they did.
struct Fit {
    int scaling = 100;  // percent
    Extent extent;      // as read, with a little to spare
};

/// Compares the text of a page with what it will take in the fonts of the document.
class Fitter {
public:
    explicit Fitter(const DrawnPage& page) : page_(page), fonts_(page.looks.size()) {}

    Fit fit(const Paragraph& paragraph);

private:
    /// What some text takes in the document's fonts.
    struct Measure {
        double letters = 0;  // these two grow with the scaling
        double blanks = 0;
        double spacing = 0;
        double mixedRoom = 0;  // between East Asian and other letters

        double at(double scale) const { return (letters + blanks) * scale + spacing + mixedRoom; }
    };

    /// Nothing when the widths of a font, or of much of the text, aren't known.
    std::optional<std::vector<Measure>> measure(const Paragraph& paragraph);
    const graphics::Font& fontOf(std::uint32_t look);

    const DrawnPage& page_;
    std::vector<std::optional<graphics::Font>> fonts_;  // by look
};

}  // namespace folioport::docxrenderer
