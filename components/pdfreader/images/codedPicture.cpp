/*
 * Wraps an image's still encoded bytes, with the filter, parameters and colours that a new PDF
 * must state about them. What can be refused from the dictionary is refused first; then the bytes
 * are read, and the costly check for damage comes last. It opens one chain of filters to reach the
 * encoded bytes and may open a second to decode them as a test. Any step that fails yields no
 * picture, and the caller has to use another form.
 */
#include "components/pdfreader/images/codedPicture.h"

#include <numeric>

#include "components/pdfreader/filters/LinePredictor.h"
#include "components/pdfreader/filters/applyFilters.h"
#include "components/pdfreader/images/RowConverter.h"
#include "components/pdfreader/images/readPixels.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "graphics/pictures/PictureInfo.h"
#include "interfaces/drawing/PdfCoding.h"

namespace folioport::pdfreader {
namespace {

/// Empty for what is better packed anew.
std::string_view nameOfFilter(StreamKind kind) {
    switch (kind) {
        case streamCCITTFax: return "CCITTFaxDecode";
        case streamDCT: return "DCTDecode";
        case streamFlate: return "FlateDecode";
        case streamJBIG2: return "JBIG2Decode";
        case streamJPX: return "JPXDecode";
        default: return {};
    }
}

/// Of the last filter; a predictor belongs to its decoder.
std::string encodedBytes(Stream& stream) {
    // With a predictor the chain is predictor, decoder, encoded bytes, so one more step back is
    // needed. Without it the result would be data already decoded but still predicted, which
    // doesn't match the filter's name.
    Stream* decoder = dynamic_cast<LinePredictor*>(&stream) ? stream.sourceStream() : &stream;
    return decoder->sourceStream()->readAll(mostPictureBytes);
}

/// Damage stays with us: other viewers may give up where our decoders go on.
bool isSound(const PdfObject& image, const ImageLayout& layout, StreamKind kind, std::string_view bytes,
             const std::stop_token& stop, const graphics::Workload& work) {
    constexpr std::string_view endOfCodes = "\xFF\xD9";  // of both
    // A JPEG 2000 must end exactly with the marker, while a JPEG may have other bytes behind it.
    if (kind == streamJPX) return bytes.ends_with(endOfCodes);
    if (kind == streamDCT) {
        const auto info = graphics::pictureInfo(bytes);
        // The marker is sought from the first scan on, as the segments before may hold a small
        // preview with an end of its own.
        return info && info->jpeg.isUsual && info->jpeg.bitsPerComponent == 8 && info->jpeg.firstScan > 0 &&
               bytes.substr(info->jpeg.firstScan).rfind(endOfCodes) != bytes.npos;
    }
    if (bytes.starts_with("\x97JB2")) return false;  // a JBIG2 file, of which a PDF may only have the segments
    // These formats are tested by decoding them in full. An RGB image of 10 by 10 pixels and 8
    // bits must give 300 bytes; 299 count as damage, and so does a failure that the decoder
    // reports.
    const std::size_t size = layout.rowSize() * layout.height;
    if (size > mostPictureBytes) return false;
    constexpr double costOfSampleByte = 2;  // nanoseconds
    // The bytes were read through another chain, which is used up by now.
    const std::unique_ptr<Stream> samples = image.openStream(stop);
    const std::size_t sizeOfData = samples->skip(size);
    work.count(samples->costOfStart() + costOfSampleByte * sizeOfData);
    return sizeOfData == size && !samples->failed();
}

/// False for one that refers to other objects.
bool readParameters(const PdfObject& parameters, PdfCoding& coding) {
    const PdfDict& entries = parameters.asDict();
    for (std::size_t i = 0; i < entries.length(); ++i) {
        // Booleans and whole numbers can be copied as they are, and a null is the same as no
        // entry. Any other value makes the whole image unfit, since leaving it out could change
        // how the data decode.
        const PdfObject& value = entries.valueAt(i);
        if (value.isBool()) {
            coding.parameters.emplace_back(entries.keyAt(i), value.asBool());
        } else if (value.isWholeNumber()) {
            coding.parameters.emplace_back(entries.keyAt(i), value.asInt());
        } else if (!value.isNull()) {
            return false;
        }
    }
    return true;
}

// Converts every possible sample as if they were one row of pixels, which gives the palette in
// order. With 4 bits there are 16 samples and thus 48 bytes.
std::string paletteOf(const GrImageColorMap& map, const std::stop_token& stop) {
    std::vector<std::uint8_t> samples(map.largestSample() + 1);
    std::iota(samples.begin(), samples.end(), 0);
    RowConverter converter(map, RowConverter::Wanted::colors, stop);
    const Bytes colors = converter.convert(samples);
    if (converter.format() == Picture::rgb) return std::string(textOf(colors));
    std::string grays;
    // The palette has three bytes for each entry, so a gray is written as equal red, green and
    // blue.
    for (const std::uint8_t gray : colors) grays.append(3, static_cast<char>(gray));
    return grays;
}

// Colours can be stated in two ways: as a device space, with its Decode where that isn't the
// default, or as a palette for one component.
bool readColors(const PdfObject& image, const ImageLayout& layout, PdfCoding& coding, const std::stop_token& stop) {
    const GrImageColorMap map(layout.bits, image.dictGet("Decode", "D"), *layout.space);
    coding.bits = layout.bits;
    if (layout.space->deviceEquivalent()) {
        coding.components = static_cast<std::int32_t>(layout.space->componentCount());
        if (map.hasDefaultDecode()) return true;
        for (const PdfObject& limit : image.dictGet("Decode", "D").asArray().elements())
            coding.decode.push_back(limit.asNumber());
        return true;
    }
    // Several components in another space have no such form, and beyond 8 bits a sample can't be
    // looked up in at most 256 entries.
    if (map.componentCount() != 1 || layout.bits > 8) return false;
    coding.components = 1;
    // The map has applied the Decode to these colours already, so coding.decode must stay empty or
    // it would count twice.
    coding.palette = paletteOf(map, stop);
    return true;
}

}  // namespace

std::optional<Picture> codedPicture(const PdfObject& image, const ImageLayout& layout, const std::stop_token& stop,
                                    const graphics::Workload& work) {
    const std::unique_ptr<Stream> stream = image.openStream(stop);
    const StreamKind kind = stream->streamKind();
    auto coding = std::make_shared<PdfCoding>();
    coding->filter = nameOfFilter(kind);
    // An SMaskInData other than 0 says that the data bring opacity along, which this coding
    // doesn't state.
    if (coding->filter.empty() || image.dictGet("SMaskInData").asInt() != 0 ||
        !readParameters(lastFilterParameters(image.asDict()), *coding) || !readColors(image, layout, *coding, stop)) {
        return std::nullopt;
    }
    // The data tell their colours themselves where the file doesn't.
    if (kind == streamJPX && image.dictGet("ColorSpace", "CS").isNull()) coding->components = 0;

    constexpr double costOfByte = 5;  // nanoseconds
    // The stream is consumed here, so its kind was asked before.
    std::string bytes = encodedBytes(*stream);
    work.count(costOfByte * bytes.size());
    if (!isSound(image, layout, kind, bytes, stop, work)) return std::nullopt;
    return Picture{Picture::pdfImage, layout.width, layout.height, std::move(bytes), nullptr, std::move(coding)};
}

}  // namespace folioport::pdfreader
