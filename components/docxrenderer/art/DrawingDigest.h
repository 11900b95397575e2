#pragma once

#include "graphics/drawing/RendererBase.h"

namespace folioport::docxrenderer {

/// Sums up what it is given to draw: equal drawings have equal sums, wherever their fonts, pictures and clips lie in
/// memory, and others practically never.
class DrawingDigest final : public graphics::RendererBase {
public:
    std::int32_t Type() const override { return recorder; }
    std::uint64_t sum() const { return sum_; }

private:
    void onPageSize(double width, double height) override { add(width, height); }
    void onPath(const graphics::Path& path, graphics::Painting painting) override;
    void onRun(const GlyphRun& run) override;
    void onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) override;
    bool takesGradient(const Gradient&) const override { return true; }

    template <class... Numbers>
    void add(Numbers... numbers) {
        (addNumber(std::hash<Numbers>()(numbers)), ...);
    }
    void addNumber(std::uint64_t number);
    void add(const graphics::Path& path);
    void add(const Picture& picture);
    void addState();
    void addBrush();
    void addPen();

    std::uint64_t sum_ = 0;
    std::shared_ptr<const graphics::Clip> clip_;  // that was added last
};

}  // namespace folioport::docxrenderer
