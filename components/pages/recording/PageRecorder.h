#pragma once

#include "components/pages/recording/PagePlayer.h"
#include "graphics/drawing/RendererBase.h"

namespace folioport::pages {

/// Puts what is drawn on a tape for the PagePlayer: each element, and before it the changes of state that it needs.
class PageRecorder : public graphics::RendererBase {
public:
    std::int32_t Type() const override { return recorder; }

protected:
    /// The page so far; the next one begins empty.
    Tape takePage();

private:
    void onNewPage() override { takePage(); }
    void onPath(const graphics::Path& outline, graphics::Painting painting) override;
    void onRun(const GlyphRun& run) override;
    void onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) override;
    void onLink(const std::string& target, const graphics::Box& box) override;
    void onAnchor(const std::string& name, graphics::Point place) override;
    void onAnnotation(const std::string& xml) override;
    bool takesGradient(const Gradient&) const override { return true; }

    void notePlace();
    void notePen();
    void noteBrush();
    void noteFont();

    template <class... Values>
    void record(PagePlayer::Entry entry, const Values&... values);
    template <auto command, class Value>
    void note(Value& recorded, const Value& value);

    Tape tape_;
    GlyphPacker packer_;
    graphics::DrawingState recorded_;  // what a target has at the tape's end
};

}  // namespace folioport::pages
