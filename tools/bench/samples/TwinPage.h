#pragma once

#include <span>
#include <string>
#include <vector>

#include "graphics/drawing/DrawingState.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::tools {

/// Draws a page twice: as commands into a renderer, and as PDF for another program to paint. It knows nothing of our
/// PDF writer, so it can be a judge's input. Lengths are millimetres, and y grows downwards.
class TwinPage {
public:
    /// Begins a page of the renderer.
    TwinPage(IKwRenderer& renderer, double width, double height);

    /// Between these two, clips and the transform may change.
    void save();
    void restore();
    void transform(const graphics::Matrix& matrix);
    void clip(const graphics::Path& path);

    /// Colours are 0x00BBGGRR; the pen's alpha doesn't count.
    void fill(const graphics::Path& path, std::int32_t color, graphics::FillRule rule = graphics::FillRule::nonZero);
    /// Of two opaque stops.
    void fill(const graphics::Path& path, const Gradient& gradient);
    void stroke(const graphics::Path& path, const graphics::CPen& pen);
    /// ASCII, in black Liberation Serif; the size is in points.
    void text(const std::string& text, double size, graphics::Point start);
    /// `rgb`, or a `file` that is a JPEG in colour.
    void picture(const Picture& picture, const graphics::Box& box);

    /// A file whose pages share the font and nothing else.
    static std::string pdfOf(std::span<const TwinPage> pages);

private:
    void write(std::initializer_list<double> numbers, std::string_view operation);
    void writePath(const graphics::Path& path, std::string_view operation);

    IKwRenderer* renderer_;
    double width_, height_;
    std::string content_;
    std::vector<std::string> shadings_, images_;  // objects, named by their position
};

}  // namespace folioport::tools
