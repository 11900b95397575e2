/*
 * Sets one text property in the summary stream of a compound file. The file is read into a tree of
 * entries, withProperty() builds a new stream out of the old one, and the whole file is then made
 * anew and replaced. A summary that is missing or can't be read starts from newSummary() and takes
 * the same path. The file is replaced only after all the new content is built, so a failure before
 * that leaves it as it was.
 */
#include "components/dispatch/opened/writeSummaryProperty.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::dispatch {

namespace {

constexpr std::string_view streamName = "\5SummaryInformation";
// The last 4 of these bytes, at 44, say where the set starts.
constexpr std::uint32_t headerSize = 48;  // of a stream with one set of properties, which follows
constexpr std::uint32_t byteOrder = 0xFFFE;

/// Values lie in a set at multiples of 4.
void align(std::string& bytes) { bytes.resize((bytes.size() + 3) / 4 * 4); }

std::string unicodeValue(const std::string& text) {
    constexpr std::uint32_t unicodeText = 31;
    const std::u16string units = toUtf16(text);
    std::string value;
    appendNumber(value, unicodeText);
    // The closing zero counts as a unit. "ab" gives 4 bytes of type, 4 of length and 6 of text, 14
    // in all, which align() fills up to 16.
    appendNumber(value, units.size() + 1);
    for (const char16_t unit : units) appendNumber(value, unit, 2);
    appendNumber(value, 0, 2);
    align(value);
    return value;
}

/// A stream whose only property is the code page of the others: UTF-16.
std::string newSummary() {
    // The length is given because the bytes contain zeros, at which a plain literal would end.
    constexpr std::string_view format("\xE0\x85\x9F\xF2\xF9\x4F\x68\x10\xAB\x91\x08\x00\x2B\x27\xB3\xD9", 16);
    constexpr std::uint32_t codePage = 1, shortNumber = 2;
    std::string stream;
    appendNumber(stream, byteOrder);
    // Fills the header up to byte 24, where withProperty() looks for the number of sets.
    stream.append(20, '\0');
    appendNumber(stream, 1);
    stream += format;
    // The start of the set, then the set itself: 24 bytes long, one property, whose number is 1
    // and whose value lies at 16, made of a type and 1200.
    for (const std::uint32_t number : {headerSize, 24u, 1u, codePage, 16u, shortNumber, 1200u}) {
        appendNumber(stream, number);
    }
    return stream;
}

/// The stream with another value of one property. Empty when the stream can't be read.
std::optional<std::string> withProperty(std::string_view stream, SummaryProperty property, const std::string& text) {
    const std::uint32_t start = numberAt(stream, 44);
    if (numberAt(stream, 0, 2) != byteOrder || numberAt(stream, 24) != 1 || start < headerSize ||
        start >= stream.size()) {
        return std::nullopt;
    }
    // A size that reaches past the stream is cut to its end, and positions are checked against
    // what is left.
    const std::string_view set = stream.substr(start, numberAt(stream, start));
    const std::uint64_t count = numberAt(set, 4);
    struct Property {
        std::uint32_t number, position;
    };
    std::vector<Property> properties;
    // The set's size closes the last value. With values at 24 and 40 in a set of 56, the first is
    // bytes 24 to 39 and the second 40 to 55.
    std::set<std::uint64_t> positions{set.size()};  // a value ends where another begins
    for (std::uint64_t index = 0; index < count; ++index) {
        const Property known{numberAt(set, 8 + 8 * index), numberAt(set, 12 + 8 * index)};
        // A value can't lie in the table or behind the set. This also ends the loop at its first
        // step when the count is too large for the set.
        if (known.position < 8 + 8 * count || known.position >= set.size()) return std::nullopt;
        positions.insert(known.position);
        // The old value isn't carried over, but its position still marks where the value before it
        // ends.
        if (known.number != static_cast<std::uint32_t>(property)) properties.push_back(known);
    }

    // The table has one more row for the new property: with two others kept, values start at 8 + 8
    // * 3 = 32.
    const auto valuesStart = static_cast<std::uint32_t>(8 + 8 * (properties.size() + 1));
    std::string values;
    std::map<std::uint32_t, std::uint32_t> newPositions;
    for (Property& known : properties) {
        // Properties that share one position go on sharing one copied value.
        const auto [place, isNew] = newPositions.try_emplace(known.position, valuesStart + values.size());
        if (isNew) {
            values += set.substr(known.position, *positions.upper_bound(known.position) - known.position);
            align(values);
        }
        known.position = place->second;
    }
    // Comes before the new text is appended, while the size of the values is still the place where
    // it will start.
    properties.push_back(
        {static_cast<std::uint32_t>(property), static_cast<std::uint32_t>(valuesStart + values.size())});
    values += unicodeValue(text);

    std::string result(stream.substr(0, start));
    appendNumber(result, valuesStart + values.size());
    appendNumber(result, properties.size());
    for (const Property& known : properties) {
        appendNumber(result, known.number);
        appendNumber(result, known.position);
    }
    return result += values;
}

}  // namespace

void writeSummaryProperty(const std::filesystem::path& file, SummaryProperty property, const std::string& text) {
    requireReadableFile(file);
    if (!CompoundFile::isCompoundFile(readFileStart(file, 8))) return;
    const auto compoundFile = CompoundFile::open(file);
    auto tree = compoundFile ? compoundFile->readTree() : std::nullopt;
    if (!tree) throw Failure(errorFileFormat, file.string() + ": the file is damaged");

    auto summary = std::ranges::find_if(tree->entries, [](const CompoundEntry& entry) {
        return !entry.storage && !entry.isStorage && equalIgnoringCase(entry.name, streamName);
    });
    if (summary == tree->entries.end()) summary = tree->entries.insert(summary, {std::string(streamName), {}});
    auto stream = withProperty(summary->content, property, text);
    // An unreadable stream is replaced whole, and none of its properties are kept. The new summary
    // meets the checks in withProperty(), so there is a value to take below.
    if (!stream) stream = withProperty(newSummary(), property, text);
    summary->content = *std::move(stream);
    replaceFile(file, makeCompoundFile(tree->entries, tree->root));
}

}  // namespace folioport::dispatch
