/*
 * Compares our Flate decoder with zlib and our JPEG decoder with libjpeg, and prints the peak
 * memory for a gigabyte of Flate data. The data is packed in memory beforehand, so only decoding
 * is timed. Our side goes through requireSize(), which pulls the whole stream and throws when its
 * length is wrong.
 */
#include "tools/bench/reader/streamFilters.h"

#include <vector>

#include <zlib.h>

#include "components/pdfreader/filters/flate/FlateStream.h"
#include "components/pdfreader/filters/pictures/DCTStream.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/files/files.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/samples/EnglishPages.h"
#include "tools/bench/samples/samplePages.h"
#include "tools/decodedByLibjpeg.h"

namespace folioport::tools {
namespace {

using namespace pdfreader;

/// What zlib gives for the bytes, so many times over. Both directions go block by block.
std::string deflatedCopies(std::string_view bytes, int copies = 1) {
    z_stream zlib{};
    deflateInit(&zlib, Z_DEFAULT_COMPRESSION);
    // The block has room for the worst case of one copy and a megabyte more for output that zlib
    // held back before, so one call of deflate() per round is enough.
    std::vector<Bytef> block(deflateBound(&zlib, bytes.size()) + (1 << 20));
    std::string packed;
    while (copies-- > 0) {
        zlib.next_in = const_cast<Bytef*>(bytesOf(bytes).data());
        zlib.avail_in = bytes.size();
        zlib.next_out = block.data();
        zlib.avail_out = block.size();
        // The loop condition has already counted down, so copies is 0 in the last round and the
        // stream is finished there, even if there is just one.
        deflate(&zlib, copies > 0 ? Z_NO_FLUSH : Z_FINISH);
        packed.append(block.data(), zlib.next_out);
    }
    deflateEnd(&zlib);
    return packed;
}

void inflateByZlib(std::string_view packed) {
    z_stream zlib{.next_in = const_cast<Bytef*>(bytesOf(packed).data()), .avail_in = static_cast<uInt>(packed.size())};
    inflateInit(&zlib);
    Bytef block[64 << 10];
    do {
        zlib.next_out = block;
        zlib.avail_out = sizeof block;
    } while (inflate(&zlib, Z_NO_FLUSH) == Z_OK);
    inflateEnd(&zlib);
}

void requireSize(Stream&& stream, std::size_t size) {
    // Asking for one byte more than expected reveals output that is too long as well as too short.
    if (stream.skip(size + 1) != size) throw std::runtime_error("a decoder has given a wrong number of bytes");
}

void inflateByOurs(std::string_view packed, std::size_t size) {
    requireSize(FlateStream(std::make_unique<MemoryStream>(packed)), size);
}

void compareFlate(const std::string& name, std::string_view bytes) {
    constexpr std::int64_t totalSize = 100 << 20;
    const std::string packed = deflatedCopies(bytes);
    const auto timeOf = [&](const auto& work) {
        return processorTime([&] {
            // The data is decoded until 100 MB have come out: 2,000 bytes take 52,429 rounds, so
            // there the start of a decoder weighs most. The bytes must not be empty, or the loop
            // would never end.
            for (std::int64_t done = 0; done < totalSize; done += bytes.size()) work();
        });
    };
    printComparison(name + ", ms", timeOf([&] { inflateByOurs(packed, bytes.size()); }),
                    timeOf([&] { inflateByZlib(packed); }));
}

void measureFlate() {
    std::printf("\n%-34s %9s %9s %7s\n", "100 MB of Flate data", "ours", "zlib", "ratio");
    const std::string text = readFile(englishText);
    compareFlate("texts of 2 KB", text.substr(0, 2000));
    compareFlate("texts of 35 KB", text);
    // On Linux this path is the running program itself, so machine code is at hand without a
    // sample file.
    compareFlate("a program", readFile("/proc/self/exe"));
    compareFlate("a photograph", decodedByLibjpeg(madePhotograph().bytes).substr(0, 5 << 20));
}

void measureJpeg() {
    std::printf("\n%-34s %9s %9s %7s\n", "JPEG", "ours", "libjpeg", "ratio");
    const std::string file = madePhotograph().bytes;
    // The size that libjpeg gives is the measure for ours, and it is found before the clock runs.
    const std::size_t size = decodedByLibjpeg(file).size();
    printComparison("12 million pixels, ms",
                    processorTime([&] { requireSize(DCTStream(std::make_unique<MemoryStream>(file), -1), size); }),
                    processorTime([&] { forEachRowOfLibjpeg(file, [](std::string_view) {}); }));
}

void measureHugeStream() {
    constexpr std::size_t piece = 1 << 20, copies = 1024;
    // The gigabyte of spaces is packed from one piece of 1 MB, so it never lies in memory as a
    // whole. A decoder that works bit by bit should keep the peak far below the 1 GB it gives out.
    const std::string packed = deflatedCopies(std::string(piece, ' '), copies);
    printPeak("1 GB of Flate data", [&] { inflateByOurs(packed, piece * copies); });
}

}  // namespace

bool measureStreamFilters() {
    // Here a measurement that fails keeps the ones after it from running.
    return inOwnProcess(measureFlate) && inOwnProcess(measureHugeStream) && inOwnProcess(measureJpeg);
}

}  // namespace folioport::tools
