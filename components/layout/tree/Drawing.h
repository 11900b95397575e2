#pragma once

#include "components/layout/tree/Nodes.h"
#include "components/layout/tree/PictureFile.h"
#include "graphics/drawing/Path.h"
#include "interfaces/IKwRenderer.h"

// Paths and gradients count in millimetres from the top left corner of their shape.

namespace folioport::layout {

/// How a figure or stretched letters are filled and outlined.
struct Paint {
    struct Fill {
        Color color = 0;
        std::int32_t alpha = 255;
        std::optional<Gradient> gradient;  // in place of the colour
    };
    struct Stroke {
        Color color = 0;
        std::int32_t alpha = 255;
        Length width = 0;
        std::vector<double> dashes;  // points
        IKwRenderer::Cap cap = IKwRenderer::flatCap;
        IKwRenderer::Join join = IKwRenderer::roundJoin;
    };

    std::optional<Fill> fill;
    std::optional<Stroke> stroke;
};

struct Figure {
    graphics::Path path;
    Paint paint;
};

/// A picture that fills its shape.
struct ShownPicture {
    std::shared_ptr<const PictureFile> file;
    Sides<double> crop;   // shares of the picture; a negative one leaves room
    graphics::Path clip;  // empty: the shape's box
    std::int32_t alpha = 255;
};

/// Letters that are stretched to fill their shape.
struct ArtText {
    std::string text;
    const TextStyle* style = nullptr;
    Paint paint;
};

struct TextBox {
    Blocks blocks;
    Sides<Length> insets;  // from the shape's box
    VerticalAlignment alignment = VerticalAlignment::top;
    TextTurn turn = TextTurn::none;
    double rotation = 0;  // degrees beyond those of the shape
    bool wraps = true;
    bool fitsShape = false;  // the shape takes the size that the text needs
    bool overflows = false;  // lines that begin below their area are shown too
};

struct Shape {
    Rect rect;            // in its drawing, before it is turned
    double rotation = 0;  // degrees, clockwise about its centre, after the flips
    bool flipsHorizontally = false, flipsVertically = false;
    std::vector<std::variant<Figure, ShownPicture, ArtText>> layers;
    std::optional<TextBox> text;
};

/// A picture, a shape, a text box or a group of them; with nothing in it, room that stays free.
struct Drawing {
    Length width = 0;
    Length height = 0;
    Sides<Length> effectExtent;  // the room that it takes beyond its size
    std::vector<Shape> shapes;   // from the back to the front

    /// By how much its content is stretched when it is given another size.
    graphics::Point scaleTo(const Rect& shown) const {
        const auto factor = [](Length wanted, Length own) { return own > 0 ? static_cast<double>(wanted) / own : 1; };
        return {factor(shown.width, width), factor(shown.height, height)};
    }
};

inline Rect scaled(const Rect& rect, graphics::Point scale) {
    return {std::llround(rect.x * scale.x), std::llround(rect.y * scale.y), std::llround(rect.width * scale.x),
            std::llround(rect.height * scale.y)};
}

}  // namespace folioport::layout
