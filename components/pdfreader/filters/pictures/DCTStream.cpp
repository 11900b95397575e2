/*
 * Decodes JPEG into rows of pixels, a row of units per block. `nextBlock` opens the picture on its
 * first call, and `openPicture` chooses between two ways. If the first scan holds all components
 * of a sequential frame, each call decodes one row, converts it and drops its coefficients.
 * Otherwise all scans are decoded into the coefficients first, and the calls merely convert them,
 * which also lets a reset start again without decoding.
 */
#include "components/pdfreader/filters/pictures/DCTStream.h"

#include "components/pdfreader/filters/pictures/jpeg/Reconstruction.h"
#include "components/pdfreader/filters/pictures/jpeg/ScanDecoder.h"
#include "graphics/pictures/JpegBounds.h"

namespace folioport::pdfreader {
namespace {

ImageParameters parametersOf(const jpeg::Frame& frame) {
    return {frame.width, frame.height, static_cast<std::int32_t>(frame.components.size()), 8};
}

}  // namespace

// The coefficients and the reconstruction are built from the member `headers`, so it must stay
// declared before them.
struct DCTStream::Picture {
    Picture(const jpeg::Input& afterHeaders, const jpeg::Headers& firstHeaders, int colorTransform)
        : input(afterHeaders), headers(firstHeaders), reconstruction(headers, headers.hasYccColors(colorTransform)) {}

    void skipToEnd() {
        while (input.nextMarker() != jpeg::endOfImage) continue;
        input.bytes().peekByte();  // lets a filter below reach its end mark too
    }

    jpeg::Input input;
    jpeg::Headers headers;
    jpeg::Coefficients coefficients{headers.frame};
    jpeg::Reconstruction reconstruction;
    std::optional<jpeg::ScanDecoder> onlyScan;
    bool isDamaged = false;
};

DCTStream::DCTStream(std::unique_ptr<Stream> source, int colorTransform)
    : FilterStream(std::move(source)), colorTransform_(colorTransform) {}

DCTStream::~DCTStream() = default;

void DCTStream::finish() {
    dropWindow();
    picture_.reset();
    // Without a picture this makes `nextBlock` return nothing, instead of opening the source
    // again, until a reset.
    isStarted_ = true;
    FilterStream::finish();
}

std::optional<ImageParameters> DCTStream::imageParameters() {
    // Once decoding has begun the source is in use and can't be rewound for a look at the headers.
    if (parameters_ || isStarted_) return parameters_;
    jpeg::Input input(source());
    jpeg::Headers headers;
    if (headers.parseHeaders(input) == jpeg::Headers::Outcome::scan) parameters_ = parametersOf(headers.frame);
    source().rewind();
    return parameters_;
}

Bytes DCTStream::nextBlock() {
    if (!std::exchange(isStarted_, true) && !(picture_ = openPicture())) markFailed();
    if (!picture_) return {};
    Picture& picture = *picture_;
    // Damage in one of several scans is reported, but the picture is still given out as far as it
    // was decoded.
    if (picture.isDamaged) markFailed();
    if (unitY_ == picture.headers.frame.unitsDown()) return {};
    if (!picture.onlyScan) return picture.reconstruction.pixelsOf(picture.coefficients, unitY_++);

    const bool isSound = picture.onlyScan->decodeMcuRow();
    // The source is read to its end after the last row as well as after damage.
    if (!isSound || picture.onlyScan->isDone()) picture.skipToEnd();
    if (!isSound) {
        markFailed();
        return {};
    }
    const Bytes pixels = picture.reconstruction.pixelsOf(picture.coefficients, unitY_);
    // The row must be converted before its coefficients go.
    picture.coefficients.dropUnitRow(unitY_++);
    return pixels;
}

void DCTStream::reset() {
    unitY_ = 0;
    // A picture in one scan has dropped its coefficients on the way and must be opened again. One
    // of several scans still has them all and just starts over at the first row.
    if (picture_ && picture_->onlyScan) picture_.reset();
    isStarted_ = picture_ != nullptr;
}

std::unique_ptr<DCTStream::Picture> DCTStream::openPicture() {
    jpeg::Input input(source());
    jpeg::Headers headers;
    if (headers.parseHeaders(input) != jpeg::Headers::Outcome::scan) return nullptr;
    parameters_ = parametersOf(headers.frame);
    const std::uint64_t blocks = headers.frame.blockCount();
    const graphics::JpegBounds bounds(blocks);
    // Before memory is taken for the picture, the source has to prove that it holds the least
    // amount of data for so many blocks. The rewind makes the parsed headers stale, so they are
    // parsed again; the flag keeps this to a single repetition.
    if (const std::size_t least = bounds.leastSize(); least > 0 && !hasEnoughData_) {
        hasEnoughData_ = source().skip(least) == least;
        source().rewind();
        return hasEnoughData_ ? openPicture() : nullptr;
    }
    auto picture = std::make_unique<Picture>(input, headers, colorTransform_);
    if (!headers.frame.isProgressive && headers.scan.members.size() == headers.frame.components.size()) {
        picture->onlyScan.emplace(picture->input, picture->headers, picture->coefficients);
        return picture;
    }
    constexpr double costOfBlock = 200;  // nanoseconds
    // The picture needs more than one scan here, so a limit of one rules it out.
    if (bounds.mostScans() == 1) return nullptr;
    // For example, 100,000 blocks cost 20 million nanoseconds, or 20 ms.
    cost_ = costOfBlock * blocks;
    decodeAllScans(*picture, bounds.mostScans());
    // A decode that was stopped leaves incomplete coefficients, which mustn't pass for a picture.
    return stopRequested() ? nullptr : std::move(picture);
}

void DCTStream::decodeAllScans(Picture& picture, int mostScans) {
    using Outcome = jpeg::Headers::Outcome;
    Outcome outcome = Outcome::scan;
    for (int count = 0; count < mostScans && outcome == Outcome::scan; ++count) {
        jpeg::ScanDecoder scan(picture.input, picture.headers, picture.coefficients);
        // A scan that breaks off keeps the rows it has decoded, and the search for the next
        // headers goes on behind it.
        while (!scan.isDone() && scan.decodeMcuRow()) {
            if (stopRequested()) return;
        }
        picture.isDamaged |= !scan.isDone();
        outcome = picture.headers.parseHeaders(picture.input);
    }
    // This also holds if the limit on scans was reached while another scan was waiting.
    picture.isDamaged |= outcome != Outcome::end;
    picture.skipToEnd();
}

}  // namespace folioport::pdfreader
