#include "graphics/drawing/recording/PagePlayer.h"

#include "graphics/drawing/commands.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

void PagePlayer::play(const Tape& tape, IKwRenderer& target, const std::stop_token& stop) {
    PagePlayer player(tape, target);
    while (!player.tape_.atEnd()) {
        if (stop.stop_requested()) throw Cancelled();
        player.tape_.next<Entry>()(player);
    }
}

void PagePlayer::playExcerpt(const Tape& tape, IKwRenderer& target, std::span<const std::uint32_t> elements,
                             const Matrix& place, const std::function<void()>& checkpoint) {
    PagePlayer player(tape, target);
    player.excerpt_ = elements;
    setTransform(target, player.place_ = place);
    while (!player.tape_.atEnd() && !player.excerpt_->empty()) {
        checkpoint();
        player.tape_.next<Entry>()(player);
    }
}

bool PagePlayer::beginElement() {
    if (excerpt_) {
        if (excerpt_->front() != element_++) return false;
        excerpt_ = excerpt_->subspan(1);
    }
    if (clip_ != sentClip_) sendClip();
    return true;
}

void PagePlayer::sendClip() {
    const auto steps = clipSteps(std::exchange(sentClip_, clip_), clip_);
    if (!steps.continued) resetClip(target_);

    const Matrix transform = transformOf(target_);
    setTransform(target_, place_);
    for (const Clip* node : steps.nodes) clipTo(target_, node->path, node->rule);
    setTransform(target_, transform);
}

void PagePlayer::transform(PagePlayer& player) {
    setTransform(player.target_, player.tape_.next<Matrix>().then(player.place_));
}

void PagePlayer::clip(PagePlayer& player) { player.clip_ = player.tape_.next<std::shared_ptr<const Clip>>().get(); }

void PagePlayer::path(PagePlayer& player) {
    using Step = Path::Step;
    IKwRenderer& target = player.target_;
    const auto paint = player.tape_.next<std::int32_t>();
    player.tape_.take(player.steps_);
    player.tape_.take(player.points_);
    if (!player.beginElement()) return;

    auto point = [next = player.points_.begin()]() mutable { return *next++; };
    const CommandGroup group(target, IKwRenderer::path);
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

void PagePlayer::face(PagePlayer& player) { player.tape_.take(player.face_); }

void PagePlayer::run(PagePlayer& player) {
    GlyphRun run{.font = player.face_};
    player.tape_.take(run.paint);
    player.tape_.take(run.embolden);
    player.tape_.take(run.slant);
    player.tape_.take(player.text_);
    player.packer_.unpack(player.tape_, player.text_, player.glyphs_);
    run.text = player.text_;
    run.glyphs = player.glyphs_;
    if (player.beginElement()) player.target_.DrawGlyphs(run);
}

void PagePlayer::picture(PagePlayer& player) {
    auto picture = player.tape_.next<std::shared_ptr<const Picture>>();
    const auto box = player.tape_.next<Box>();
    if (player.beginElement()) player.target_.DrawPicture(std::move(picture), box.x, box.y, box.width, box.height);
}

void PagePlayer::link(PagePlayer& player) {
    player.tape_.take(player.text_);
    const auto box = player.tape_.next<Box>();
    const auto frame = player.tape_.next<IKwRenderer::LinkFrame>();
    if (player.beginElement()) player.target_.AddLink(player.text_, box.x, box.y, box.width, box.height, frame);
}

void PagePlayer::anchor(PagePlayer& player) {
    player.tape_.take(player.text_);
    const auto place = player.tape_.next<Point>();
    if (player.beginElement()) player.target_.AddAnchor(player.text_, place.x, place.y);
}

void PagePlayer::annotation(PagePlayer& player) {
    const CommandGroup group(player.target_, IKwRenderer::annotation);
    player.target_.CommandDrawText(player.tape_.next<std::string>(), 0, 0, 0, 0, 0);
}

}  // namespace folioport::graphics
