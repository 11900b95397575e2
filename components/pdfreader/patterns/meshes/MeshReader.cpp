/*
 * Decodes the packed numbers in a mesh's stream. MeshFormat::read first checks the dictionary and
 * gives the widths and ranges, which a MeshReader then applies to the bits. Values come in the
 * order in which they are stored, so the caller must ask for them in that order and finish each
 * record with endRecord.
 */
#include "components/pdfreader/patterns/meshes/MeshReader.h"

#include "components/pdfreader/colors/GrColor.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

std::optional<MeshFormat> MeshFormat::read(const PdfObject& mesh, bool withFlags, std::size_t mostComponents) {
    const auto bitsOf = [&](std::string_view key) {
        const PdfObject& entry = mesh.dictGet(key);
        // A width of 0 stands for an entry that can't be used, which the check below refuses along
        // with negative ones.
        return entry.isWholeNumber() && entry.asInt() <= GrShadingBitReader::mostBits ? entry.asInt() : 0;
    };
    MeshFormat format{withFlags ? bitsOf("BitsPerFlag") : 0, bitsOf("BitsPerCoordinate"), bitsOf("BitsPerComponent")};
    if ((withFlags && format.flagBits < 1) || format.coordinateBits < 1 || format.componentBits < 1) return {};

    const std::optional<std::vector<Interval>> ranges = readIntervals(mesh.dictGet("Decode"));
    // Two ranges are for the coordinates, and at least one must be left for a component.
    if (!ranges || ranges->size() < 3) return {};
    format.x = (*ranges)[0];
    format.y = (*ranges)[1];
    // Ranges beyond `mostComponents` are dropped: of six ranges with a limit of 1, only the third
    // becomes a component.
    format.components.assign(ranges->begin() + 2, ranges->begin() + std::min(ranges->size(), 2 + mostComponents));
    return format;
}

MeshReader::MeshReader(const PdfObject& mesh, const MeshFormat& format, const std::stop_token& stop)
    : format_(format), stop_(stop), stream_(mesh.openStream(stop)), bits_(*stream_) {}

graphics::Point MeshReader::readPoint() {
    return {readNumber(format_.coordinateBits, format_.x), readNumber(format_.coordinateBits, format_.y)};
}

void MeshReader::readColor(std::vector<float>& components) {
    for (const Interval& range : format_.components) {
        // The way through fixed point gives the value the precision that
        // ShadingColors::ofComponents works with.
        components.push_back(static_cast<float>(fromFixed(toFixed(readNumber(format_.componentBits, range)))));
    }
}

bool MeshReader::endRecord() {
    if (stop_.stop_requested()) throw Cancelled();
    bits_.clearBits();
    return !bits_.hasEnded();
}

double MeshReader::readNumber(int bits, const Interval& range) {
    // The highest number that the bits can hold maps to the end of the range. With 8 bits and a
    // range from -100 to 100, 51 is a share of 0.2 and gives -60. The shift is done in 64 bits
    // because a width of 32 would overflow an int.
    return range.at(bits_.readBits(bits) / static_cast<double>((std::uint64_t{1} << bits) - 1));
}

}  // namespace folioport::pdfreader
