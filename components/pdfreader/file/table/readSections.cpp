/*
 * Walks the cross-reference sections from the newest to the oldest, starting at the last
 * "startxref" and going on through each trailer's "Prev". Tables and streams both put their
 * entries into one list, where newer sections stand before older ones. Damage is passed up as a
 * null trailer and makes the whole result nothing. The visited offsets, a budget of bytes and a
 * count of entries bound the work when sections loop or overlap.
 */
#include "components/pdfreader/file/table/readSections.h"

#include <unordered_set>

#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/file/table/objectHeader.h"
#include "components/pdfreader/filters/applyFilters.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t generationOfObjectZero = 65535;
// Eight bytes just fill the 64 bits in which readField collects a field.
constexpr std::size_t widestXrefField = 8;

std::optional<std::int64_t> findStartXref(const FileBody& file) {
    constexpr std::string_view keyword = "startxref";
    constexpr std::int64_t reach = 1024;
    const std::string tail = file.textBetween(file.end() - reach, file.end());
    // Searching from the back finds the last one, since a file that was updated by appending can
    // have several.
    const std::size_t place = tail.rfind(keyword);
    if (place == std::string::npos) return std::nullopt;
    // In a tail of 1024 bytes with the keyword at 1000, 15 bytes are left behind it, so reading
    // starts 15 before the end. Counting from the end also works when the tail is shorter.
    const auto rest = file.from(file.end() - static_cast<std::int64_t>(tail.size() - place - keyword.size()));
    const auto offset = PdfLexer(*rest).nextInteger();
    // An empty optional compares less than 0, so a missing number gives nothing, just as 0 does.
    return offset > 0 ? offset : std::nullopt;
}

/// Some programs write a reference to mean the offset.
std::optional<std::int64_t> offsetIn(const PdfObject& trailer, std::string_view key) {
    const PdfObject& value = trailer.dictGetRaw(key);
    if (value.isRef()) return value.asRef().num;
    return value.isInt() ? std::optional(value.asInt64()) : std::nullopt;
}

/// Collects the entries of a chain of sections. What reads a section answers its trailer, or null for damage.
class SectionReader {
public:
    SectionReader(const FileBody& file, const XrefTable& xref)
        : file_(file), xref_(xref), unspentBytes_(2 * (file.end() - file.start())) {}

    std::optional<XrefSections> readChain() {
        PdfObject newest;
        // A "Prev" that leads back to a visited section ends the chain without counting as damage.
        for (auto offset = findStartXref(file_); offset && visited_.insert(*offset).second;) {
            const PdfObject trailer = readSection(*offset, true);
            if (!trailer.isDict()) return std::nullopt;
            if (newest.isNull()) newest = trailer;
            offset = offsetIn(trailer, "Prev");
        }
        if (newest.isNull()) return std::nullopt;
        return XrefSections{std::move(entries_), newest};
    }

private:
    using FieldWidths = std::array<std::size_t, 3>;

    // A section named by "XRefStm" is read with mayBeHybrid false, so the recursion goes no deeper
    // than one step.
    PdfObject readSection(std::int64_t offset, bool mayBeHybrid) {
        const auto bytes = file_.from(file_.positionOf(offset));
        const std::size_t firstEntry = entries_.size();
        const bool isTable = PdfLexer(*bytes).takeWord("xref");
        const PdfObject trailer = isTable ? readTable(*bytes) : readStream(*bytes);
        // Sections that overlap could make us read the same bytes again and again.
        unspentBytes_ -= bytes->tell() - bytes->startOffset();
        if (unspentBytes_ < 0) return {};
        return !isTable || !mayBeHybrid || readHybridStream(trailer, firstEntry) ? trailer : PdfObject();
    }

    // What the table calls free may be hidden in the stream.
    bool readHybridStream(const PdfObject& trailer, std::size_t firstEntry) {
        const auto offset = offsetIn(trailer, "XRefStm");
        if (!offset || !visited_.insert(*offset).second) return true;
        if (!readSection(*offset, false).isDict()) return false;
        // If the table calls object 12 free and the stream places it, the stream's entry moves
        // ahead and wins where the first entry is kept. Entries in use stay in order, table before
        // stream, and those of newer sections aren't touched.
        std::stable_partition(entries_.begin() + firstEntry, entries_.end(),
                              [](const XrefEntry& entry) { return entry.type != entryFree; });
        return true;
    }

    PdfObject readTable(Stream& bytes) {
        PdfLexer lexer(bytes);
        // Subsections go on as long as an integer follows; the first thing that isn't one has to
        // be "trailer".
        while (const auto first = lexer.nextInteger()) {
            const auto count = lexer.nextInteger();
            if (!count || *first < 0 || *count < 0 || !readSubsection(lexer, nearestInt32(*first), *count)) return {};
        }
        return lexer.takeWord("trailer") ? PdfParser(bytes, &xref_).parseObject() : PdfObject();
    }

    // A subsection "1 5" that begins with "0000000000 65535 f" is shifted to start at 0, so its
    // lines stand for objects 0 to 4 instead of 1 to 5.
    bool readSubsection(PdfLexer& lexer, std::int64_t first, std::int64_t count) {
        for (std::int64_t line = 0; line < count; ++line) {
            const auto offset = lexer.nextInteger();
            const auto generation = lexer.nextInteger();
            const bool isFree = lexer.takeWord("f");
            if (!offset || !generation || (!isFree && !lexer.takeWord("n"))) return false;
            // Some programs count from 1, and still begin with the line for object 0.
            if (first == 1 && line == 0 && isFree && offset == 0 && generation == generationOfObjectZero) first = 0;
            const XrefEntry entry{.type = isFree ? entryFree : entryUncompressed,
                                  .generation = nearestInt32(*generation),
                                  .offset = *offset};
            if (!add(first + line, entry)) return false;
        }
        return true;
    }

    PdfObject readStream(BaseStream& bytes) {
        if (!readObjectHeader(bytes)) return {};
        PdfParser parser(bytes, &xref_);
        const PdfObject dict = parser.parseObject();
        const auto widths = fieldWidths(dict.dictGet("W"));
        if (!widths || !dict.dictGet("Size").isInt() || !parser.enterStream()) return {};
        const std::int64_t dataEnd = file_.dataEnd(bytes.tell(), dict.dictGetRaw("Length"));
        const auto rows = applyFilters(file_.between(bytes.tell(), dataEnd), dict.asDict());
        // The rows are read through a stream of their own. Without this step the data would be
        // missing from the bytes that readSection takes off its budget.
        bytes.seek(dataEnd);

        const PdfObject& index = dict.dictGet("Index");
        if (!index.isArray()) {
            return readStreamSection(*rows, *widths, PdfObject::integer(0), dict.dictGet("Size")) ? dict : PdfObject();
        }
        // An index of [0 1 20 3] gives the numbers 0, 20, 21 and 22. The rows run on from pair to
        // pair, and a single number left at the end is ignored.
        for (std::size_t i = 0; i + 1 < index.arrayLength(); i += 2) {
            if (!readStreamSection(*rows, *widths, index.arrayElement(i), index.arrayElement(i + 1))) return {};
        }
        return dict;
    }

    static std::optional<FieldWidths> fieldWidths(const PdfObject& array) {
        FieldWidths widths;
        for (std::size_t i = 0; i < widths.size(); ++i) {
            widths[i] = array.arrayElement(i).asInt64();
            // A negative width has become a huge unsigned value, so this comparison refuses it
            // too.
            if (!array.arrayElement(i).isInt() || widths[i] > widestXrefField) return std::nullopt;
        }
        // With all widths 0 a row would take no bytes, and the end of the data could never stop
        // the loop over the rows.
        return widths == FieldWidths{} ? std::nullopt : std::optional(widths);
    }

    bool readStreamSection(Stream& rows, const FieldWidths& widths, const PdfObject& first, const PdfObject& count) {
        if (!first.isInt() || !count.isInt() || first.asInt() < 0 || count.asInt() < 0) return false;
        for (std::int64_t row = 0; row < count.asInt(); ++row) {
            // Widths [1 2 1] and the bytes 01 04 D2 00 give type 1, offset 1234 and generation 0.
            // Without a type field each row is an uncompressed object; other fields of width 0
            // read as 0.
            const auto type =
                widths[0] == 0 ? std::optional<std::int64_t>(entryUncompressed) : readField(rows, widths[0]);
            const auto offset = readField(rows, widths[1]);
            const auto last = readField(rows, widths[2]);
            if (!type || !offset || !last || *type < entryFree || *type > entryCompressed) return false;
            // The last field is the index within the object stream for a compressed object, and
            // the generation for the others.
            XrefEntry entry{.type = static_cast<XrefEntryType>(*type), .offset = *offset};
            (entry.type == entryCompressed ? entry.index : entry.generation) = nearestInt32(*last);
            if (!add(first.asInt() + row, entry)) return false;
        }
        return true;
    }

    static std::optional<std::int64_t> readField(Stream& rows, std::size_t width) {
        std::uint64_t field = 0;
        for (; width > 0; --width) {
            const int byte = rows.readByte();
            if (byte == Stream::end) return std::nullopt;
            field = field << 8 | byte;
        }
        return static_cast<std::int64_t>(field);
    }

    bool add(std::int64_t number, XrefEntry entry) {
        entry.number = nearestInt32(number);
        // Entries with too large a number are dropped but still counted, so a section full of them
        // also reaches the limit. The count runs over all sections, and false makes the callers
        // give up.
        if (number <= largestObjectNumber) entries_.push_back(entry);
        return ++entriesRead_ <= mostXrefEntries(file_.end());
    }

    const FileBody& file_;
    const XrefTable& xref_;
    std::vector<XrefEntry> entries_;
    std::unordered_set<std::int64_t> visited_;
    std::size_t entriesRead_ = 0;
    std::int64_t unspentBytes_;
};

}  // namespace

// A reader serves for one chain only, since readChain moves its entries out.
std::optional<XrefSections> readSections(const FileBody& file, const XrefTable& xref) {
    return SectionReader(file, xref).readChain();
}

}  // namespace folioport::pdfreader
