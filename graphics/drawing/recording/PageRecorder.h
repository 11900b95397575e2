#pragma once

#include "graphics/drawing/RendererBase.h"
#include "graphics/drawing/recording/PagePlayer.h"

namespace folioport::graphics {

/// Puts what is drawn on a tape for the PagePlayer: each element, and before it the changes of state that it needs.
class PageRecorder : public RendererBase {
public:
    std::int32_t Type() const override { return recorder; }

protected:
    /// The page so far; the next one begins empty.
    Tape takePage();

    void onNewPage() override { takePage(); }
    void onPath(const Path& outline, Painting painting) override;
    void onRun(const GlyphRun& run) override;
    void onPicture(const std::shared_ptr<const Picture>& picture, const Box& box) override;
    void onLink(const std::string& target, const Box& box, LinkFrame frame) override;
    void onAnchor(const std::string& name, Point place) override;
    void onAnnotation(const std::string& xml) override;
    bool takesGradient(const Gradient&) const override { return true; }

private:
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
    DrawingState recorded_;                 // what a target has at the tape's end
    std::shared_ptr<const FontFile> face_;  // of the last run
};

}  // namespace folioport::graphics
