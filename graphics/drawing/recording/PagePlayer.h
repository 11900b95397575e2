#pragma once

#include <functional>
#include <stop_token>

#include "graphics/drawing/Clip.h"
#include "graphics/drawing/recording/GlyphPacker.h"
#include "graphics/drawing/recording/Tape.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::graphics {

/// Sends a recorded page to a renderer. The tape is a list of entries: one of the functions here, then what it takes.
class PagePlayer {
public:
    using Entry = void (*)(PagePlayer&);

    /// The target is in its initial state. Throws Cancelled after a stop.
    static void play(const Tape& tape, IKwRenderer& target, const std::stop_token& stop);
    /// Plays only some elements, moved by `place`. Their numbers ascend, and count all that a hook of the recorder has
    /// got but annotations. `checkpoint` is called before each entry, and may throw to end the work.
    static void playExcerpt(const Tape& tape, IKwRenderer& target, std::span<const std::uint32_t> elements,
                            const Matrix& place, const std::function<void()>& checkpoint);

    /// One command of IKwRenderer with one argument.
    template <auto command, class Value>
    static void setting(PagePlayer& player) {
        (player.target_.*command)(player.tape_.next<Value>());
    }
    static void transform(PagePlayer& player);
    static void clip(PagePlayer& player);
    static void path(PagePlayer& player);
    static void face(PagePlayer& player);
    static void run(PagePlayer& player);
    static void picture(PagePlayer& player);
    static void link(PagePlayer& player);
    static void anchor(PagePlayer& player);
    static void annotation(PagePlayer& player);

private:
    PagePlayer(const Tape& tape, IKwRenderer& target) : tape_(tape), target_(target) {}

    /// Whether the element at hand is wanted; if so, the target gets its clip.
    bool beginElement();
    void sendClip();

    Tape::Reader tape_;
    IKwRenderer& target_;
    std::optional<std::span<const std::uint32_t>> excerpt_;  // what is still to come of it
    std::uint32_t element_ = 0;
    Matrix place_;
    const Clip* clip_ = nullptr;
    const Clip* sentClip_ = nullptr;
    GlyphPacker packer_;
    std::shared_ptr<const FontFile> face_;  // of the runs that follow

    // Kept from one entry to the next for their memory.
    std::vector<Path::Step> steps_;
    std::vector<Point> points_;
    std::vector<Glyph> glyphs_;
    std::string text_;
};

}  // namespace folioport::graphics
