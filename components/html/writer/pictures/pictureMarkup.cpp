#include "components/html/writer/pictures/pictureMarkup.h"

#include <algorithm>
#include <cmath>

#include "components/html/writer/markupText.h"
#include "document/model/properties/valueTexts.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {
namespace {

using document::RtfShape;

/// One direction of a picture, in pixels.
struct Extent {
    std::int64_t shown;
    std::int64_t whole;
    std::int64_t cutBefore;

    static Extent of(double points, document::Number cropBefore, document::Number cropBehind) {
        constexpr double largest = 100'000, smallestShare = 0.001;
        const auto share = [](document::Number crop) { return 1.0 * crop.value_or(0) / document::shapeFraction; };
        const double shown = std::clamp(points * document::twipsInPoint / document::twipsPerPixel, 1.0, largest);
        const double kept = 1 - share(cropBefore) - share(cropBehind);
        if (kept < smallestShare) return {std::llround(shown), std::llround(shown), 0};
        return {std::llround(shown), std::llround(std::max(shown / kept, 1.0)),
                std::llround(shown / kept * share(cropBefore))};
    }

    bool isCropped() const { return shown != whole || cutBefore != 0; }
};

std::string pixelsText(std::int64_t pixels) { return pixels == 0 ? "0" : std::to_string(pixels) + "px"; }

// A picture that text flows round goes to the nearer side; so does one in front of the text, as a letterhead's logo.
// One that parts the text is a block.
void declarePlace(Declarations& declarations, const RtfShape& shape, std::int64_t textWidth) {
    if (shape.InLine.isOn() || !shape.Wrap.has_value()) return;
    const std::int64_t left = shape.Left.value_or(0), right = shape.Right.value_or(0);
    const document::Number position = shape.HorizontalPosition;
    const bool isRight = position.isOn() ? position == RtfShape::RightOrBottom : left + right > textWidth;
    if (shape.Wrap == RtfShape::TopAndBottom) {
        const bool isNearMiddle = 2 * std::min(left, textWidth - right) > std::max(left, textWidth - right);
        const bool isCentred = position.isOn() ? position == RtfShape::Center : isNearMiddle;
        declarations.add("display", "block").add("margin", isCentred ? "0 auto" : isRight ? "0 0 0 auto" : "0");
        return;
    }
    const bool isBehindText = shape.Wrap == RtfShape::NoWrap && shape.BelowText.isOn();
    const bool leavesRoom = 3 * (right - left) < 2 * textWidth;
    if (isBehindText || !leavesRoom || position == RtfShape::Center) return;
    declarations.add("float", isRight ? "right" : "left").add("margin", isRight ? "0 0 0 9pt" : "0 9pt 0 0");
}

std::string transformOf(const document::ShapePlace& place) {
    std::string steps;
    if (place.rotation != 0) steps += " rotate(" + document::decimal(place.rotation) + "deg)";
    if (place.flipsHorizontally) steps += " scaleX(-1)";
    if (place.flipsVertically) steps += " scaleY(-1)";
    return steps.empty() ? steps : steps.substr(1);
}

}  // namespace

std::string pictureMarkup(Writing& writing, const document::SeenPicture& picture) {
    const RtfShape& shape = *picture.shape;
    const Extent across = Extent::of(picture.place.box.width, shape.CropFromLeft, shape.CropFromRight);
    const Extent down = Extent::of(picture.place.box.height, shape.CropFromTop, shape.CropFromBottom);
    const std::string& address = writing.pictures.add(shape.Picture->File.path(), across.whole, down.whole);
    const std::string alternativeText = allowedText(shape.AlternativeText);
    if (address.empty()) return EscapeXml(alternativeText);

    // A document shows the pixels as they are stored. A book's pages may be narrower than its pictures.
    writing.sheet.require(writing.isChapter ? "img{image-orientation:none;max-width:100%;height:auto}"
                                            : "img{image-orientation:none}");
    // A cropped picture keeps its size, and with it the part that it shows.
    if (!writing.isChapter) writing.sheet.requireOnPhone(":not(.crop)>img{max-width:100%}");
    std::string image = "<img";
    appendAttribute(image, "src", address);
    appendAttribute(image, "alt", alternativeText);
    appendAttribute(image, "width", across.whole);
    appendAttribute(image, "height", down.whole);

    Declarations outer;
    declarePlace(outer, shape, writing.textWidth);
    outer.add("transform", transformOf(picture.place)).add("border", borderValue(shape));
    if (!across.isCropped() && !down.isCropped()) {
        // Where a window or the page of a book is narrower, the height follows as the document has it, which may
        // stretch its pictures.
        constexpr std::int64_t narrowestWindow = 320;
        if (writing.isChapter || across.shown > narrowestWindow) {
            const std::string ratio = std::to_string(across.shown) + '/' + std::to_string(down.shown);
            outer.add("height", "auto").add("aspect-ratio", ratio);
        }
        return image + outer.attribute() + "/>";
    }

    writing.sheet.require("span.crop{display:inline-block;overflow:hidden;text-indent:0;line-height:0}");
    writing.sheet.require("span.crop img{position:relative;max-width:none}");
    outer.add("width", pixelsText(across.shown)).add("height", pixelsText(down.shown));
    Declarations inner;
    inner.add("left", pixelsText(-across.cutBefore), "0").add("top", pixelsText(-down.cutBefore), "0");
    if (writing.isChapter) inner.add("height", pixelsText(down.whole));
    return "<span class=\"crop\" dir=\"ltr\"" + outer.attribute() + '>' + image + inner.attribute() + "/></span>";
}

}  // namespace folioport::html::writer
