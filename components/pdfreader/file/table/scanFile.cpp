/*
 * Finds the objects and trailers of a file by searching for keywords, without its cross-reference
 * sections. The scan goes to the nearest "obj", "trailer" or "endstream", parses what belongs to
 * it, and continues where scanObject says, which for a stream is normally behind the data. Objects
 * are noted in the order of the file, repeated numbers included. While an attached PDF file is
 * open, its objects and trailers are passed through but not noted.
 */
#include "components/pdfreader/file/table/scanFile.h"

#include <utility>

#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/file/table/objectHeader.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t lookBehind = 64;  // for the numbers of an object, and the start of their line

void dropWhile(std::string_view& text, auto&& fits) {
    while (!text.empty() && fits(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
}

/// Goes from keyword to keyword, and leaps over the data of streams.
class FileScanner {
public:
    FileScanner(const FileBody& file, const XrefTable& xref) : file_(file), xref_(xref) {}

    ScannedFile scan() {
        Header header = headerFrom(file_.start());
        for (std::int64_t position = file_.start(); position < file_.end();) {
            // The header found ahead is used again until a leap over stream data has passed it.
            if (header.keyword < position) header = headerFrom(position);
            const std::int64_t trailer = file_.next(FileKeyword::trailer, position);
            const std::int64_t endstream = file_.next(FileKeyword::endstream, position);
            position = std::min({header.keyword, trailer, endstream});
            if (position == file_.end()) break;
            if (position == header.keyword) {
                // The following header is looked up first, because its start limits the parsing of
                // this object, even if that one is never closed.
                const Header following = headerFrom(position + 1);
                position = scanObject(std::exchange(header, following), following.start);
            } else if (position++ == trailer) {
                // The position is already one byte behind this keyword, so the search finds the
                // next "trailer".
                scanTrailer(trailer, std::min(header.start, file_.next(FileKeyword::trailer, position)));
            } else if (openAttachments_ > 0) {
                // Leaping over a stream normally passes its "endstream" too, so one that is met
                // here closes the innermost attachment.
                --openAttachments_;
            }
        }
        return std::move(found_);
    }

private:
    /// "12 0 obj"
    struct Header {
        PdfRef ref;
        std::int64_t start;
        std::int64_t keyword;
    };

    Header headerFrom(std::int64_t position) const {
        for (; (position = file_.next(FileKeyword::obj, position)) < file_.end(); ++position) {
            if (const auto header = headerEndingAt(position)) return *header;
        }
        // The end of the file stands for no header, and makes the loop in scan stop once no other
        // keyword is left.
        return {{}, file_.end(), file_.end()};
    }

    std::optional<Header> headerEndingAt(std::int64_t keyword) const {
        const std::string before = file_.textBetween(keyword - lookBehind, keyword);
        std::string_view rest = before;
        // Goes backwards over the generation and then the number, each with the white space behind
        // it.
        for (int number = 0; number < 2; ++number) {
            dropWhile(rest, PdfLexer::isSpace);
            dropWhile(rest, [](int byte) { return byte >= '0' && byte <= '9'; });
        }
        // For "12 0 obj" behind a line end, 59 of the 64 characters are left, so the start is 5
        // before the keyword.
        const std::int64_t start = keyword - std::ssize(before) + std::ssize(rest);
        if (!beginsStatement(rest)) return std::nullopt;
        // The way back also accepts missing digits; reading forwards makes sure that both numbers
        // are there.
        const auto ref = readObjectHeader(*file_.between(start, keyword + std::ssize(std::string_view("obj"))));
        if (!ref || ref->num < 1 || ref->num > largestObjectNumber) return std::nullopt;
        return Header{*ref, start, keyword};
    }

    /// Whether a line begins or an object has ended behind this text.
    static bool beginsStatement(std::string_view before) {
        // Line ends have to stay, as the next check looks for them. Thus "endobj 12 0 obj" is
        // accepted, and "x 12 0 obj" isn't.
        dropWhile(before, [](int byte) { return PdfLexer::isSpace(byte) && byte != '\r' && byte != '\n'; });
        return before.empty() || before.ends_with('\r') || before.ends_with('\n') || before.ends_with("endobj");
    }

    /// Answers where the search goes on.
    std::int64_t scanObject(const Header& header, std::int64_t limit) {
        const auto bytes = file_.between(header.start, limit);
        // The header was checked before; this only moves the stream behind it.
        readObjectHeader(*bytes);
        PdfParser parser(*bytes, &xref_);
        const PdfObject object = parser.parseObject();
        if (openAttachments_ == 0) note(header, object);
        // Going on right after the keyword, not after the parsed text, keeps a "trailer" from
        // being lost in an object that isn't closed.
        if (!object.isDict() || !parser.enterStream()) return header.keyword + 1;
        return skipData(bytes->tell(), object.dictGetRaw("Length"));
    }

    void note(const Header& header, const PdfObject& object) {
        // Entries count from the file's header, while the scan works with positions in the whole
        // file.
        const std::int64_t offset = header.start - file_.start();
        found_.objects.push_back(
            {.number = header.ref.num, .type = entryUncompressed, .generation = header.ref.gen, .offset = offset});
        const std::string_view type = object.dictGetRaw("Type").asName();
        if (type == "ObjStm") found_.objectStreamOffsets.push_back(offset);
        // The dictionary of a cross-reference stream also serves as a trailer.
        if (type == "XRef") found_.trailers.push_back(object);
        found_.hasEncryptDict |= object.dictGetRaw("Filter").isNameOf("Standard");
    }

    // A PDF file within a stream of unknown length is searched too, until an "endstream" is left over.
    std::int64_t skipData(std::int64_t dataStart, const PdfObject& length) {
        constexpr std::string_view mark = "%PDF-";
        if (!file_.lengthHolds(dataStart, length) &&
            file_.textBetween(dataStart, dataStart + std::ssize(mark)) == mark) {
            // Object numbers in there belong to the attached file and would clash with those of
            // the outer one.
            ++openAttachments_;
            return dataStart;
        }
        const std::int64_t dataEnd = file_.dataEnd(dataStart, length);
        // The added 1 steps into the keyword, so that the scan doesn't meet it again. "endobj"
        // serves when "endstream" is missing or comes later.
        return std::min(file_.next(FileKeyword::endstream, dataEnd), file_.next(FileKeyword::endobj, dataEnd)) + 1;
    }

    void scanTrailer(std::int64_t keyword, std::int64_t limit) {
        if (openAttachments_ > 0 || !beginsStatement(file_.textBetween(keyword - lookBehind, keyword))) return;
        const auto bytes = file_.between(keyword + std::ssize(std::string_view("trailer")), limit);
        PdfObject trailer = PdfParser(*bytes, &xref_).parseObject();
        if (trailer.isDict()) found_.trailers.push_back(std::move(trailer));
    }

    const FileBody& file_;
    const XrefTable& xref_;
    ScannedFile found_;
    // A count rather than a flag, since an attached file can have attachments of its own.
    std::size_t openAttachments_ = 0;
};

}  // namespace

ScannedFile scanFile(const FileBody& file, const XrefTable& xref) { return FileScanner(file, xref).scan(); }

}  // namespace folioport::pdfreader
