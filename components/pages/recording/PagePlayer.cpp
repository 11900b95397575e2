#include "components/pages/recording/PagePlayer.h"

#include "graphics/drawing/commands.h"
#include "platform/object/Failure.h"

namespace folioport::pages {

void PagePlayer::play(const Tape& tape, IKwRenderer& target, const std::stop_token& stop) {
    PagePlayer player(tape, target);
    while (!player.tape_.atEnd()) {
        if (stop.stop_requested()) throw Cancelled();
        player.tape_.next<Entry>()(player);
    }
}

void PagePlayer::transform(PagePlayer& player) {
    graphics::setTransform(player.target_, player.tape_.next<graphics::Matrix>());
}

void PagePlayer::clip(PagePlayer& player) {
    IKwRenderer& target = player.target_;
    const auto clip = player.tape_.next<std::shared_ptr<const graphics::Clip>>();
    const auto steps = graphics::clipSteps(std::exchange(player.clip_, clip.get()), clip.get());
    if (!steps.continued) graphics::resetClip(target);

    const graphics::Matrix transform = graphics::transformOf(target);
    target.ResetTransform();
    for (const graphics::Clip* node : steps.nodes) graphics::clipTo(target, node->path, node->rule);
    graphics::setTransform(target, transform);
}

void PagePlayer::path(PagePlayer& player) {
    using Step = graphics::Path::Step;
    IKwRenderer& target = player.target_;
    const auto point = [&] { return player.tape_.next<graphics::Point>(); };
    const auto paint = player.tape_.next<std::int32_t>();
    player.tape_.take(player.steps_);

    const graphics::CommandGroup group(target, IKwRenderer::path);
    for (const Step step : player.steps_) {
        if (step == Step::close) {
            target.PathCommandClose();
        } else if (const auto first = point(); step == Step::move) {
            target.PathCommandMoveTo(first.x, first.y);
        } else if (step == Step::line) {
            target.PathCommandLineTo(first.x, first.y);
        } else {
            const auto second = point(), end = point();
            target.PathCommandCurveTo(first.x, first.y, second.x, second.y, end.x, end.y);
        }
    }
    target.DrawPath(paint);
}

void PagePlayer::run(PagePlayer& player) {
    GlyphRun run;
    player.tape_.take(run.font);
    player.tape_.take(run.paint);
    player.tape_.take(run.embolden);
    player.tape_.take(run.slant);
    player.tape_.take(player.text_);
    player.packer_.unpack(player.tape_, player.text_, player.glyphs_);
    run.text = player.text_;
    run.glyphs = player.glyphs_;
    player.target_.DrawGlyphs(run);
}

void PagePlayer::picture(PagePlayer& player) {
    auto picture = player.tape_.next<std::shared_ptr<const Picture>>();
    const auto box = player.tape_.next<graphics::Box>();
    player.target_.DrawPicture(std::move(picture), box.x, box.y, box.width, box.height);
}

void PagePlayer::link(PagePlayer& player) {
    player.tape_.take(player.text_);
    const auto box = player.tape_.next<graphics::Box>();
    player.target_.AddLink(player.text_, box.x, box.y, box.width, box.height);
}

void PagePlayer::anchor(PagePlayer& player) {
    player.tape_.take(player.text_);
    const auto place = player.tape_.next<graphics::Point>();
    player.target_.AddAnchor(player.text_, place.x, place.y);
}

void PagePlayer::annotation(PagePlayer& player) {
    const graphics::CommandGroup group(player.target_, IKwRenderer::annotation);
    player.target_.CommandDrawText(player.tape_.next<std::string>(), 0, 0, 0, 0, 0);
}

}  // namespace folioport::pages
