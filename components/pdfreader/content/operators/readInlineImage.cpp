/*
 * Finds where an inline image ends and makes a stream object of its dictionary and data. The
 * letters "EI" can occur within the data, so a length is worked out first, from the dictionary for
 * unfiltered data and otherwise by running the filters, and the search starts from there. If that
 * finds nothing, the first "EI" after the dictionary that stands alone is taken. Decoding and
 * repeated searching count as work, so that a stream full of broken images uses up its allowance.
 */
#include "components/pdfreader/content/operators/readInlineImage.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/filters/applyFilters.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/streams/EmbedStream.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

constexpr std::string_view endOfImage = "EI";
constexpr std::size_t imageBytesOfWorkUnit = 256;
// Searching 4096 bytes counts as 256 units, and decoding to as many as 16.
constexpr std::size_t searchedBytesOfWorkUnit = 16;

std::optional<PdfDict> readInlineDictionary(Stream& bytes) {
    PdfParser parser(bytes);
    PdfDict dictionary;
    for (PdfObject key = parser.parseObject(); !key.isCommandOf("ID"); key = parser.parseObject()) {
        if (key.isEof()) return std::nullopt;
        // A stray object where a key should stand is skipped alone, and reading goes on with the
        // next one.
        if (!key.isName()) continue;
        PdfObject value = parser.parseObject();
        // A key directly before "ID" has no value and is dropped.
        if (value.isCommandOf("ID")) break;
        dictionary.append(key.asName(), std::move(value));
    }
    return dictionary;
}

/// How many of the bytes the filters use; 0 when they fail.
std::size_t filteredLength(GrInterpreter& interpreter, const PdfDict& dictionary, std::string_view data) {
    MemoryStream bytes(data);
    std::unique_ptr<Stream> decoded = applyFilters(std::make_unique<EmbedStream>(bytes), dictionary);
    if (!decoded->sourceStream()) return 0;
    decoded->setStopToken(interpreter.stop());
    while (decoded->skip(imageBytesOfWorkUnit) > 0) interpreter.countWork(1);
    // A stop may have cut the loop short, and the place reached would then be no length.
    interpreter.checkStop();
    const bool failed = decoded->failed();
    decoded.reset();
    // The input counts as well as the output, since many bytes may decode to few.
    interpreter.countWork(bytes.tell() / imageBytesOfWorkUnit);
    return failed ? 0 : bytes.tell();
}

/// The place of the first "EI" from `from` on that stands alone.
std::size_t findEndOfImage(std::string_view data, std::size_t from) {
    const auto isBlankAt = [&](std::size_t place) {
        using namespace std::string_view_literals;
        // The ends of the data count as blank, so an "EI" may be the last thing in the stream. The
        // sv suffix keeps the null character in the set, where a plain literal would end.
        return place >= data.size() || " \n\r\t\f\0"sv.find(data[place]) != std::string_view::npos;
    };
    std::size_t place = data.find(endOfImage, from);
    while (place != std::string_view::npos) {
        // At the starting place no blank is needed, because the data may run right up to the "EI";
        // this also keeps place - 1 from wrapping at 0.
        if ((place == from || isBlankAt(place - 1)) && isBlankAt(place + endOfImage.size())) break;
        place = data.find(endOfImage, place + 1);
    }
    return place;
}

/// Flate data that lack their checksum have used the "EI" in its place.
std::size_t findEndOfFiltered(std::string_view data, std::size_t used) {
    constexpr std::size_t checksumSize = 4;
    // With 100 bytes used, the search covers 96 to 101, enough to see the byte after an "EI" at
    // 99. The std::min keeps the start from wrapping below zero when fewer than four were used.
    const std::size_t early =
        findEndOfImage(data.substr(0, used + endOfImage.size()), used - std::min(used, checksumSize));
    // Only an "EI" that starts within the used bytes counts as early; npos is larger than any
    // length and leads to the normal search.
    return early < used ? early : findEndOfImage(data, used);
}

}  // namespace

Content::InlineImage readInlineImage(GrInterpreter& interpreter, std::string_view text, std::int64_t start) {
    MemoryStream bytes(text, start, std::ssize(text));
    std::optional<PdfDict> dictionary = readInlineDictionary(bytes);
    // Without an "ID" there is no telling where the data begin, so the rest of the text is given
    // up.
    if (!dictionary) return {{}, std::ssize(text)};

    const std::string_view rest = text.substr(bytes.tell());
    const auto known = unfilteredImageLength(*dictionary, interpreter.resources(), interpreter.context().colors());
    std::size_t end =
        known ? findEndOfImage(rest, *known) : findEndOfFiltered(rest, filteredLength(interpreter, *dictionary, rest));
    if (end == std::string_view::npos) {
        interpreter.countWork(rest.size() / searchedBytesOfWorkUnit);  // the next image may search them again
        end = findEndOfImage(rest, 0);
    }
    // If no "EI" was found at all, end is npos and the data are all that is left.
    const std::string_view data = rest.substr(0, end);
    // The end is an offset into the whole text, behind the "EI": 50 bytes of data from offset 200
    // on give 252.
    return {PdfObject::stream(std::move(*dictionary), std::string(data)),
            bytes.tell() + std::ssize(data) + std::ssize(endOfImage)};
}

}  // namespace folioport::pdfreader
