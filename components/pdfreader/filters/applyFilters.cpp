/*
 * Builds a chain of streams in which each filter pulls its bytes from the one before. applyFilters
 * walks the names in order, so the first becomes the innermost decoder, and hands createFilter the
 * parameters that belong to the same index. Between two filters it sets a BoundedStream, whose
 * limit grows with the length of the encoded data where that is known. What can't be built becomes
 * an EOFStream, so the failure shows in the stream itself.
 */
#include "components/pdfreader/filters/applyFilters.h"

#include "components/pdfreader/filters/ASCII85Stream.h"
#include "components/pdfreader/filters/ASCIIHexStream.h"
#include "components/pdfreader/filters/BoundedStream.h"
#include "components/pdfreader/filters/LZWStream.h"
#include "components/pdfreader/filters/LinePredictor.h"
#include "components/pdfreader/filters/RunLengthStream.h"
#include "components/pdfreader/filters/fax/CCITTFaxStream.h"
#include "components/pdfreader/filters/flate/FlateStream.h"
#include "components/pdfreader/filters/jbig2/JBIG2Stream.h"
#include "components/pdfreader/filters/pictures/DCTStream.h"
#include "components/pdfreader/filters/pictures/JPXStream.h"
#include "components/pdfreader/streams/BaseStream.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t mostFilters = 32;
// In bytes, 16 MiB. LinePredictor holds two rows at once, so this also bounds its memory.
constexpr std::size_t longestPredictedRow = 16 << 20;

/// Stands for a filter that can't be made: it is empty and has failed.
class EOFStream final : public FilterStream {
public:
    using FilterStream::FilterStream;

    bool failed() const override { return true; }

private:
    Bytes nextBlock() override { return {}; }
    void reset() override {}
};

// A value that isn't a whole number gives way to the default, just as a missing one does.
int integerParameter(const PdfObject& parameters, std::string_view key, int otherwise) {
    const PdfObject& value = parameters.dictGet(key);
    return value.isWholeNumber() ? value.asInt() : otherwise;
}

std::unique_ptr<Stream> withPredictor(std::unique_ptr<Stream> decoder, const PdfObject& parameters) {
    const Prediction prediction{.predictor = integerParameter(parameters, "Predictor", Prediction::none),
                                .columns = integerParameter(parameters, "Columns", 1),
                                .colors = integerParameter(parameters, "Colors", 1),
                                .bits = integerParameter(parameters, "BitsPerComponent", 8)};
    // Behind an invalid prediction the decoder's bytes pass through as they are. This test has to
    // come before rowSize, where negative columns would turn into a huge unsigned number.
    if (prediction.predictor == Prediction::none || !prediction.isValid()) return decoder;
    if (prediction.rowSize() > longestPredictedRow) return std::make_unique<EOFStream>(std::move(decoder));
    return std::make_unique<LinePredictor>(std::move(decoder), prediction);
}

FaxParameters faxParameters(const PdfObject& parameters) {
    const FaxParameters usual;
    // Its default is true while that of the other flags is false, so a missing entry has to be
    // told apart from false.
    const PdfObject& endOfBlock = parameters.dictGet("EndOfBlock");
    return {.k = integerParameter(parameters, "K", usual.k),
            .endOfLine = parameters.dictGet("EndOfLine").asBool(),
            .encodedByteAlign = parameters.dictGet("EncodedByteAlign").asBool(),
            .columns = integerParameter(parameters, "Columns", usual.columns),
            .rows = integerParameter(parameters, "Rows", usual.rows),
            .endOfBlock = endOfBlock.isBool() ? endOfBlock.asBool() : usual.endOfBlock,
            .blackIs1 = parameters.dictGet("BlackIs1").asBool()};
}

// Such a space is an array headed by the name of its family, for which "I" is the short form in
// inline images.
bool hasIndexedSpace(const PdfDict& image) {
    const std::string_view family = image.get("ColorSpace").arrayElement(0).asName();
    return family == "Indexed" || family == "I";
}

// Takes both the full names and the short ones of inline images. Only Flate and LZW can get a
// predictor on top, and only JPX needs the dictionary itself.
std::unique_ptr<Stream> createFilter(std::string_view name, std::unique_ptr<Stream> source, const PdfObject& parameters,
                                     const PdfDict& dictionary) {
    if (name == "FlateDecode" || name == "Fl") {
        return withPredictor(std::make_unique<FlateStream>(std::move(source)), parameters);
    }
    if (name == "LZWDecode" || name == "LZW") {
        const bool earlyChange = integerParameter(parameters, "EarlyChange", 1) != 0;
        return withPredictor(std::make_unique<LZWStream>(std::move(source), earlyChange), parameters);
    }
    if (name == "ASCIIHexDecode" || name == "AHx") return std::make_unique<ASCIIHexStream>(std::move(source));
    if (name == "ASCII85Decode" || name == "A85") return std::make_unique<ASCII85Stream>(std::move(source));
    if (name == "RunLengthDecode" || name == "RL") return std::make_unique<RunLengthStream>(std::move(source));
    if (name == "DCTDecode" || name == "DCT") {
        // Here -1 stands for a missing entry, since 0 and 1 are both real choices.
        return std::make_unique<DCTStream>(std::move(source), integerParameter(parameters, "ColorTransform", -1));
    }
    if (name == "CCITTFaxDecode" || name == "CCF") {
        return std::make_unique<CCITTFaxStream>(std::move(source), faxParameters(parameters));
    }
    if (name == "JBIG2Decode")
        return std::make_unique<JBIG2Stream>(std::move(source), parameters.dictGet("JBIG2Globals"));
    if (name == "JPXDecode") return std::make_unique<JPXStream>(std::move(source), hasIndexedSpace(dictionary));
    if (name == "Crypt") return source;  // the bytes arrive decrypted
    return std::make_unique<EOFStream>(std::move(source));
}

std::size_t filterCount(const PdfObject& filters) { return filters.isName() ? 1 : filters.arrayLength(); }

// A dictionary that stands alone counts only for a sole filter; otherwise the parameters are
// looked up in an array that runs parallel to the filters.
const PdfObject& parametersOf(const PdfDict& dictionary, std::size_t index, std::size_t count) {
    const PdfObject& parameters = dictionary.get("DecodeParms", "DP");
    return count == 1 && parameters.isDict() ? parameters : parameters.arrayElement(index);
}

/// More than LZW or Flate can make of the encoded bytes.
std::size_t mostBytesBetweenFilters(Stream& encoded) {
    constexpr std::int64_t spare = 1 << 20, greatestGrowth = 4096, ofUnknownLength = 256 << 20;
    const auto* bytes = dynamic_cast<const BaseStream*>(&encoded.baseStream());
    // For 1000 encoded bytes the limit is 1,048,576 + 4096 * 1000 = 5,144,576 bytes; without a
    // BaseStream to measure it is 256 MiB.
    return bytes ? spare + greatestGrowth * (bytes->endOffset() - bytes->startOffset()) : ofUnknownLength;
}

}  // namespace

std::unique_ptr<Stream> applyFilters(std::unique_ptr<Stream> stream, const PdfDict& dictionary) {
    const PdfObject& filters = dictionary.get("Filter", "F");
    const std::size_t count = filterCount(filters);
    if (count > mostFilters) return std::make_unique<EOFStream>(std::move(stream));
    for (std::size_t index = 0; index < count; ++index) {
        const PdfObject& filter = filters.isName() ? filters : filters.arrayElement(index);
        // Only what a decoder puts out can outgrow the encoded data, so the first filter reads its
        // source without a limit.
        if (index > 0) {
            const std::size_t bound = mostBytesBetweenFilters(*stream);
            stream = std::make_unique<BoundedStream>(std::move(stream), bound);
        }
        stream = createFilter(filter.asName(), std::move(stream), parametersOf(dictionary, index, count), dictionary);
    }
    return stream;
}

const PdfObject& lastFilterParameters(const PdfDict& dictionary) {
    const std::size_t count = filterCount(dictionary.get("Filter", "F"));
    // The count is tested first because 0 - 1 would wrap around to a huge index.
    return count > 0 ? parametersOf(dictionary, count - 1, count) : PdfObject::null();
}

}  // namespace folioport::pdfreader
