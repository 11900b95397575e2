/*
 * Checks which object a reference leads to when a file has updates, object streams, false offsets
 * or no usable table, and how much memory hostile sizes can claim. Update appends objects to a
 * sound file and then finishes it with a table or a stream of entries; the finishing methods
 * return a new string and leave the Update as it is, so one Update serves several variants. Where
 * the table can't be used, the expected objects are those found in the body itself.
 */
#include <gtest/gtest.h>

#include "components/pdfreader/file/FileBody.h"
#include "platform/files/bigEndian.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/file/replaced.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/components/pdfreader/rewritten.h"

namespace folioport::pdfreader {
namespace {

/// Writes an update behind a file.
class Update {
public:
    // Reads file_, not the parameter that was moved from, so file_ must stay declared before
    // previous_. The newline in the search keeps it from matching startxref; the + 1 steps over it
    // to the x.
    explicit Update(std::string file) : file_(std::move(file)), previous_(file_.rfind("\nxref") + 1) {}

    /// Answers its offset.
    std::size_t add(int number, std::string_view object) {
        const std::size_t offset = file_.size();
        appendFormat(file_, "{0:d} 0 obj\n{1:s}\nendobj\n", number, object);
        return offset;
    }
    // The new table starts just where file_ ends, so file_.size() is its offset for startxref, and
    // Prev links it to the table of the original file.
    std::string withTable(std::string_view lines, std::string_view entries = "") const {
        return file_ + format("xref\n{0:s}\ntrailer\n<< /Root 1 0 R {1:s} /Prev {2:d} >>\nstartxref\n{3:d}\n%%EOF\n",
                              lines, entries, previous_, file_.size());
    }
    /// With W [1 8 2].
    std::size_t addStream(std::string_view index, const std::vector<std::array<std::size_t, 3>>& rows) {
        // A row takes 1 + 8 + 2 = 11 bytes. The zero and the offset together fill the field of 8
        // bytes.
        std::string bytes;
        for (const auto& [type, offset, last] : rows) {
            appendBigEndian(bytes, type, 1);
            appendBigEndian(bytes, 0);
            appendBigEndian(bytes, offset);
            appendBigEndian(bytes, last, 2);
        }
        // Index lists pairs of a first number and a count: "3 2 5 2" covers 3, 4, 5 and 6. Size is
        // far beyond the rows present, so memory may not be set aside by it.
        return add(99,
                   streamText(format("/Type /XRef /Size 2000000000 /Root 1 0 R /W [1 8 2] /Index [{0:s}] /Prev {1:d}",
                                     index, previous_),
                              bytes));
    }
    std::string startingAt(std::size_t offset) const { return file_ + format("startxref\n{0:d}\n%%EOF\n", offset); }

private:
    std::string file_;
    std::size_t previous_;
};

// Objects 1 and 2 belong to the page; those passed to onePageFile begin at 3.
std::string objectsFromThree(const std::string& file, int last) {
    const auto document = opened(file);
    if (document.errorCode() != pdfOk) return document.errorText();
    std::string text;
    for (int number = 3; number <= last; ++number) text += printed(fetched(document, number)) + " ";
    return text;
}

// Starts with the error text, so a document that reports an error can't pass as equal to the bare
// contents.
std::string contentsOfPages(const PdfDocument& document) {
    std::string text = document.errorText();
    for (int page = 1; page <= document.pageCount(); ++page) text += decodedBytes(document.page(page)->contents());
    return text;
}

const std::string threeStrings = onePageFile("", {"(a)", "(b)", "(c)"});

TEST(XrefTable, TakesTheNewestEntryAndKeepsFreeOnesFree) {
    Update update(threeStrings);
    const std::size_t offset = update.add(4, "(new)");
    update.add(5, "(in no table)");
    // Object 3 becomes free and 4 gets its new offset. Object 5 isn't listed, so the older table
    // still answers with (c), although a newer copy stands in the file.
    const std::string lines = format("3 2\n0000000000 00001 f \n{0:010d} 00000 n ", offset);
    EXPECT_EQ(objectsFromThree(update.withTable(lines), 5), "null (new) (c) ");
    // The offset lies beyond the end of the file, yet 4 is still found in its newest copy, while 3
    // stays free and 5 stays as the older table has it.
    EXPECT_EQ(objectsFromThree(update.withTable("3 2 0 0 f 99999999999 0 n"), 5), "null (new) (c) ");
    EXPECT_EQ(objectsFromThree(update.withTable("8388608 1 9 0 n"), 5), "(a) (b) (c) ");
    EXPECT_EQ(objectsFromThree(update.withTable(format("4 1 {0:d} 7 n", offset)), 5), "(a) (new) (c) ")
        << "a wrong generation";
    // A table that promises entries and has none is given up as a whole. The objects are then
    // taken from the body, where the last copy wins, so now even 5 is the new one.
    EXPECT_EQ(objectsFromThree(update.withTable("0 2000000000"), 5), "(a) (new) (in no table) ");
    EXPECT_TRUE(opened(threeStrings).xrefTable().fetch({3, 1}).isNull());
}

TEST(XrefTable, ReadsStreamsOfEntriesAlsoBesideATable) {
    for (const char* first : {"/First 8", ""}) {
        Update update(threeStrings);
        const std::size_t packed =
            update.add(6, streamText(format("/Type /ObjStm /N 2000000000 {0:s}", first), "4 0 5 3 (x)(y)"));
        // The pairs "4 0 5 3 " take 8 bytes, which is First when it isn't given; (x) stands at 8 +
        // 0 and (y) at 8 + 3. Object 5 has the false index 7 and must be found by its number.
        const std::size_t entries = update.addStream("3 2 5 2", {{0, 0, 0}, {2, 6, 0}, {2, 6, 7}, {1, packed, 0}});
        EXPECT_EQ(objectsFromThree(update.startingAt(entries), 5), "null (x) (y) ");
        // The table calls 4 free, but the stream named by XRefStm places it in object 6, and the
        // stream must win over the table beside it.
        EXPECT_EQ(objectsFromThree(update.withTable("4 1 0 0 f", format("/XRefStm {0:d}", entries)), 5),
                  "null (x) (y) ");
    }
}

TEST(XrefTable, CutsRingsOfObjectStreams) {
    Update update(threeStrings);
    // Object 3 lies in stream 6, whose Length is object 4; that lies in stream 7, whose Length is
    // object 3 again. Following these references without a stop would never end.
    const std::size_t first = update.add(6, "<< /N 1 /First 4 /Length 4 0 R >>\nstream\n3 0 (x)\nendstream");
    const std::size_t second = update.add(7, "<< /N 1 /First 4 /Length 3 0 R >>\nstream\n4 0 (y)\nendstream");
    // Object 5 is even said to lie within itself, so it has to come from the body.
    const std::size_t entries =
        update.addStream("3 5", {{2, 6, 0}, {2, 7, 0}, {2, 5, 0}, {1, first, 0}, {1, second, 0}});
    EXPECT_EQ(objectsFromThree(update.startingAt(entries), 5), "(x) (y) (c) ");
}

TEST(XrefTable, FindsAllPagesOfADamagedFile) {
    const std::string sound = fileOfPages(3, "p"), packed = rewritten(sound, "--object-streams=generate");
    // The body ends right before the xref keyword, so body.size() is also the offset of the table.
    const std::string body = sound.substr(0, sound.rfind("\nxref") + 1);
    // A whole file with nine pages of its own; inside a stream, its objects may not replace those
    // of the file around it.
    const std::string inner = fileOfPages(9, "inner");
    const auto naming = [&](std::string_view key, std::string_view suffix = "") {
        return replaced(sound, "/Size", format("/{0:s} {1:d}{2:s} /Size", key, body.size(), suffix));
    };
    // The line %seven takes 7 bytes with its newline, so startxref is right again while every
    // entry in the table is 7 too small. In the case of the cut trailer the catalog has lost its
    // Type, so only Root can tell which object it is. Object 21 doesn't exist, so the end of that
    // stream must be found behind all the endstream words of the inner file.
    const std::pair<const char*, std::string> cases[] = {
        {"bytes before the header", std::string(300, 'x') + sound},
        {"no header", replaced(sound, "%PDF-", "%XYZ-")},
        {"startxref beyond the end", replaced(sound, "%%EOF", "startxref 99999999")},
        {"Prev names its own table", naming("Prev")},
        {"Prev as a reference", naming("Prev", " 0 R")},
        {"XRefStm names its own table", naming("XRefStm")},
        {"counted from 1", replaced(sound, "xref\n0 9", "xref\n1 9")},
        {"every offset off by 7",
         replaced(sound, "1.7\n", "1.7\n%seven\n") + format("startxref {0:d}", body.size() + 7)},
        {"a wrong root", replaced(sound, "/Root 1", "/Root 4")},
        {"no trailer", body},
        {"a trailer that is cut off", replaced(body, "/Type /Catalog", "") + "trailer << /Root 1 0 R /Si"},
        {"objects in one line", replaced(body, "endobj\n8 0 obj\n", "endobj 8 0 obj")},
        {"an object within a line", body + "% see 4 0 obj null\n"},
        {"a stream without its end", replaced(body, "p1\nendstream", "p1")},
        {"object streams without their table", packed.substr(0, packed.rfind("/XRef"))},
        {"object streams and no startxref", packed.substr(0, packed.rfind("startxref"))},
        {"an attached file", body + "9 0 obj " + streamText("", inner) + " endobj"},
        {"an attached file of unknown length",
         replaced(body, "7 0 obj", "20 0 obj << /Length 21 0 R >> stream\n" + inner + "endstream endobj\n7 0 obj")},
    };
    for (const auto& [name, file] : cases) EXPECT_EQ(contentsOfPages(opened(file)), "p1p2p3") << name;
}

TEST(XrefTable, GivesExactlyTheDataOfAStreamWhateverItsLengthSays) {
    // These are 34 bytes. A Length of 24 would cut them, 44 would take in the endstream behind
    // them, and 3 0 R names the stream itself. The newline at their end belongs to the data; only
    // the line end after it is dropped.
    const std::string data = "(endobj) Tj and twenty more bytes\n";
    for (const char* length : {"/Length 34", "/Length 24", "/Length 44", "/Length 9999", "/Length -5", "",
                               "/Length 3 0 R", "/Length 4 0 R", "/Length (34)"}) {
        for (const char* lineEnd : {"\n", "\r\n"}) {
            const std::string stream = format("<< {0:s} >> stream{1:s}{2:s}{1:s}endstream", length, lineEnd, data);
            const auto document = opened(onePageFile("", {stream, "34", streamText("", "other")}));
            EXPECT_EQ(decodedBytes(fetched(document, 3)), data) << length;
        }
    }
    // The Length of the first stream is right, so the endstream and the object 4 inside its data
    // must not count. The second has neither a Length nor an end after the cut and reaches to the
    // end of the file.
    const std::string file = onePageFile("", {streamText("", "a\nendstream\nendobj\n4 0 obj b"), "<< >> stream\nrest"});
    const auto cut = opened(file.substr(0, file.rfind("\nendobj")));
    EXPECT_EQ(decodedBytes(fetched(cut, 3)), "a\nendstream\nendobj\n4 0 obj b");
    EXPECT_EQ(decodedBytes(fetched(cut, 4)), "rest");
}

TEST(XrefTable, KeepsLittleOfManyObjectsThatNeverEnd) {
    // No string is closed, so each could run to the end of the file. Kept in full they would come
    // to about 5000 / 2 = 2500 times its size, against the 20 times allowed below.
    const std::string file = onePageFile("", std::vector<std::string>(5000, "(open"));
    const auto document = opened(file);
    std::size_t kept = 0;
    for (const PdfRef ref : document.xrefTable().references())
        kept += document.xrefTable().fetch(ref).asString().size();
    EXPECT_LT(kept, 20 * file.size());
}

TEST(XrefTable, DoesNotBelieveMoreEntriesThanItsFileCanHold) {
    Update update(threeStrings);
    // One byte describes an entry, and eight million zeros deflate to a few kilobytes, so a tiny
    // file could ask for a huge table.
    const std::size_t entries = update.add(6, streamText("/Type /XRef /Root 1 0 R /Size 8000000 /W [1 0 0] /Filter /Fl",
                                                         deflated(std::string(8'000'000, '\0'))));
    const std::string file = update.startingAt(entries);
    // The sections alone must give an empty table; opening the document then finds the objects in
    // the body.
    EXPECT_EQ(XrefTable(FileBody(std::make_unique<MemoryStream>(file)), XrefTable::Origin::sections).size(), 0);
    EXPECT_EQ(objectsFromThree(file, 5), "(a) (b) (c) ");
}

TEST(XrefTable, KeepsFewOfTheValuesThatATinyObjectStreamStandsFor) {
    // Each slash is an empty name, so these 2.2 million bytes stand for as many values although
    // they deflate to very little.
    const std::string first = "[" + std::string(2'200'000, '/') + "]";
    const std::string pairs = format("8 0 9 {0:d} ", first.size());
    const std::string file =
        onePageFile("", {streamText(format("/Type /ObjStm /N 2 /First {0:d} /Filter /Fl", pairs.size()),
                                    deflated(pairs + first + "[0]"))});
    // The table doesn't list 8 and 9; without startxref the objects of the stream are looked for.
    const auto document = opened(file.substr(0, file.rfind("startxref")));
    EXPECT_TRUE(fetched(document, 8).isArray());
    EXPECT_TRUE(fetched(document, 9).isNull());
}

TEST(DecodedCache, ForgetsWhatWasUsedLongestAgo) {
    struct Thing {
        std::size_t byteSize() const { return 40; }
    };
    DecodedCache cache(100);
    const PdfObject streams[] = {streamObject("<<>>", ""), streamObject("<<>>", ""), streamObject("<<>>", "")};
    std::string made;
    // Two things of 40 bytes fit into 100, a third does not. Making 2 drops 1, because 0 was used
    // in between; asking for 1 at the end makes it again.
    for (const int index : {0, 1, 0, 2, 0, 1}) {
        cache.get<Thing>(streams[index], [&] { return made += std::to_string(index), std::make_shared<Thing>(); });
    }
    EXPECT_EQ(made, "0121");
}

}  // namespace
}  // namespace folioport::pdfreader
