#pragma once

#include <stop_token>

#include "components/pages/recording/GlyphPacker.h"
#include "components/pages/recording/Tape.h"
#include "graphics/drawing/Clip.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::pages {

/// Sends a recorded page to a renderer. The tape is a list of entries: one of the functions here, then what it takes.
class PagePlayer {
public:
    using Entry = void (*)(PagePlayer&);

    /// The target is in its initial state. Throws Cancelled after a stop.
    static void play(const Tape& tape, IKwRenderer& target, const std::stop_token& stop);

    /// One command of IKwRenderer with one argument.
    template <auto command, class Value>
    static void setting(PagePlayer& player) {
        (player.target_.*command)(player.tape_.next<Value>());
    }
    static void transform(PagePlayer& player);
    static void clip(PagePlayer& player);
    static void path(PagePlayer& player);
    static void run(PagePlayer& player);
    static void picture(PagePlayer& player);
    static void link(PagePlayer& player);
    static void anchor(PagePlayer& player);
    static void annotation(PagePlayer& player);

private:
    PagePlayer(const Tape& tape, IKwRenderer& target) : tape_(tape), target_(target) {}

    Tape::Reader tape_;
    IKwRenderer& target_;
    const graphics::Clip* clip_ = nullptr;
    GlyphPacker packer_;

    // Kept from one entry to the next for their memory.
    std::vector<graphics::Path::Step> steps_;
    std::vector<Glyph> glyphs_;
    std::string text_;
};

}  // namespace folioport::pages
