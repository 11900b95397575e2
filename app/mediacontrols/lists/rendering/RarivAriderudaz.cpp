/*
 * Runs a command's steps over a working copy of picture 0. Command and sources stay until they are
 * replaced, so the next moment of an animation needs only a new SetTime and Transform. Transform
 * works out how far each step is present at that time and lets it change the picture; one failing
 * step ends the run without a result.
 */
#include "app/mediacontrols/lists/rendering/RarivAriderudaz.h"

#include <QPainter>
#include <algorithm>
#include <cmath>
#include <string_view>

#include "app/mediacontrols/lists/rendering/drawAnimatedText.h"
#include "app/mediacontrols/lists/rendering/effects.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::mediacontrols {
namespace {

/// Without a timeline a step is always there.
Presence presenceAt(double time, pugi::xml_node step) {
    const pugi::xml_node timeline = step.child("timeline");
    if (!timeline) return {};
    const double begin = numberOf(timeline, "begin"), end = numberOf(timeline, "end");
    if (time < begin || time > end) return {false, 0, 0};
    // A fade of 0 gives 1 and no division by zero. With begin 0, end 100 and fadein 20, time 5
    // gives a coming of 0.25.
    const auto share = [](double passed, double whole) { return passed < whole ? passed / whole : 1; };
    return {true, share(time - begin, numberOf(timeline, "fadein")), share(end - time, numberOf(timeline, "fadeout"))};
}

bool resize(QImage& picture, pugi::xml_node step) {
    const double width = std::round(numberOf(step, "width")), height = std::round(numberOf(step, "height"));
    constexpr double most = RarivAriderudaz::largestSide;
    if (width < 1 || height < 1 || width > most || height > most) return false;
    picture = picture.scaled(static_cast<int>(width), static_cast<int>(height), Qt::IgnoreAspectRatio,
                             Qt::SmoothTransformation);
    return !picture.isNull();
}

bool compose(QImage& picture, pugi::xml_node step, const QImage& first, const QImage& second, double strength) {
    if (first.isNull() || second.isNull()) return false;
    const double id = numberOf(step, "effectid", -1);
    for (const EffectCategory& category : effectCategories()) {
        const auto effect = std::ranges::find(category.effects, id, &Effect::id);
        if (effect == category.effects.end()) continue;
        // The picture takes the size of picture 1, and what earlier steps made of it is lost.
        // Painting detaches this copy, so the source stays as it was.
        picture = first;
        QPainter painter(&picture);
        effect->draw(painter, second, strength);
        return true;
    }
    return false;
}

}  // namespace

RarivAriderudaz::RarivAriderudaz() = default;
RarivAriderudaz::~RarivAriderudaz() = default;

bool RarivAriderudaz::SetTime(double time) {
    if (!std::isfinite(time)) return false;
    time_ = time;
    return true;
}

bool RarivAriderudaz::SetXml(const std::string& command) try {
    // Dropped first, so that a command that can't be parsed leaves none, and Transform fails
    // instead of running the old one.
    command_ = nullptr;
    command_ = XmlDocument::parse(command);
    return true;
} catch (const Failure&) {
    return false;
}

bool RarivAriderudaz::SetSource(int index, const QImage& picture) {
    if (index < 0 || picture.isNull()) return false;
    QImage source = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    // QPainter counts in logical pixels; with a ratio of 1 they are the picture's own, as clips
    // and text positions need.
    source.setDevicePixelRatio(1);
    sources_[index] = std::move(source);
    return true;
}

bool RarivAriderudaz::Transform() {
    // Cleared first, so that after a failure GetResult gives null and not the previous picture.
    result_ = {};
    // Picture 0 is needed even when a compose step replaces it.
    QImage picture = sources_[0];
    if (!command_ || picture.isNull()) return false;
    for (const pugi::xml_node step : command_->root().children()) {
        const std::string_view name = step.name();
        const Presence presence = presenceAt(time_, step);
        if (name == "ImageTransform-TransformResize") {
            if (!resize(picture, step)) return false;
        } else if (name == "ImagePaint-DrawAnimatedText") {
            if (presence.isThere) drawAnimatedText(picture, step, presence, texture_);
        } else if (name == "ImageCompose-Render") {
            if (presence.isThere && !compose(picture, step, sources_[1], sources_[2], presence.strength()))
                return false;
        } else {
            return false;
        }
    }
    result_ = picture;
    return true;
}

QImage RarivAriderudaz::GetResult(int index) const { return index == 0 ? result_ : QImage(); }

}  // namespace folioport::mediacontrols
