#pragma once

#include "components/pdfreader/functions/Interval.h"
#include "components/pdfreader/patterns/meshes/GrShadingBitReader.h"
#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

/// How the stream of a mesh spells its numbers.
struct MeshFormat {
    int flagBits = 0;
    int coordinateBits = 0;
    int componentBits = 0;
    Interval x, y;
    std::vector<Interval> components;  // at least one

    /// Nothing when an entry is missing or out of range.
    static std::optional<MeshFormat> read(const PdfObject& mesh, bool withFlags, std::size_t mostComponents);
};

/// Reads the records of a mesh: vertices or patches.
class MeshReader {
public:
    /// The format must outlive it.
    MeshReader(const PdfObject& mesh, const MeshFormat& format, const std::stop_token& stop);

    /// From 0 to 3.
    int readFlag() { return bits_.readBits(format_.flagBits) & 3; }
    graphics::Point readPoint();
    /// Appends its components.
    void readColor(std::vector<float>& components);
    /// False when the data ended within the record. Throws Cancelled after a stop.
    bool endRecord();

private:
    double readNumber(int bits, const Interval& range);

    const MeshFormat& format_;
    std::stop_token stop_;
    std::unique_ptr<Stream> stream_;
    GrShadingBitReader bits_;
};

}  // namespace folioport::pdfreader
