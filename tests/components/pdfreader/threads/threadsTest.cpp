/*
 * Reads one encrypted document from eight threads at once and compares each result with that of a
 * single thread. The file is built with many small objects, packed by qpdf into object streams,
 * and then damaged in one place. The threads share the document and its stream, but each asks for
 * the objects in an order of its own.
 */
#include <future>
#include <latch>
#include <random>

#include <gtest/gtest.h>

#include "components/pdfreader/streams/FileStream.h"
#include "tests/components/pdfreader/readEverything.h"
#include "tests/components/pdfreader/rewritten.h"

namespace folioport::pdfreader {
namespace {

// The map sorts by reference, so the results of two seeds are equal if each object is, whatever
// the order of fetching.
std::map<PdfRef, std::string> describeShuffled(const PdfDocument& document, unsigned seed) {
    std::vector<PdfRef> references = document.xrefTable().references();
    std::ranges::shuffle(references, std::mt19937(seed));
    std::map<PdfRef, std::string> texts;
    for (const PdfRef ref : references) {
        texts[ref] = described(document.xrefTable().fetch(ref)) + std::to_string(document.catalog().pageNumberOf(ref));
    }
    return texts;
}

TEST(PdfThreads, GetOfOneDocumentWhatOneThreadGets) {
    constexpr int threads = 8, count = 300;
    std::vector<std::string> objects;
    std::string entries;
    for (int i = 0; i < count; ++i) {
        // The objects given to onePageFile are numbered from 3. For i = 0 the dictionary is 3 and
        // its stream 4; for i = 299 they are 601 and 602.
        appendFormat(entries, "/K{0:d} {1:d} 0 R ", i, objects.size() + 3);
        objects.push_back(format("<< /Text (text {0:d}) /Data {1:d} 0 R >>", i, objects.size() + 4));
        objects.push_back(streamText(format("/Text ({0:d})", i), std::string(i * 50, 'a' + i % 26)));
    }
    std::string file = rewritten(onePageFile("/Resources << " + entries + ">>", objects),
                                 "--object-streams=generate --encrypt user owner 128 --use-aes=y --");
    const Passwords passwords{.user = "user"};
    const auto expected = describeShuffled(opened(file, passwords), 0);
    ASSERT_GT(expected.size(), 2u * count);

    // One object is moved, so that the threads also meet at the search through the file.
    const std::size_t header = file.rfind("\nendobj\n", file.rfind("/Text")), end = file.find("endobj\n", header + 2);
    // std::size counts the closing zero, so this is 8, the length of "\nendobj\n" with its first
    // line end.
    const std::size_t start = header + std::size("endobj\n");
    const std::string moved = file.substr(start, end - start);
    // As many x as there were bytes keep all other offsets right. The copy goes behind the
    // cross-reference data, so the entry of this object now points at the x.
    file.replace(start, moved.size(), moved.size(), 'x').insert(file.rfind("startxref"), moved + "endobj\n");

    const TemporaryFolder folder{std::filesystem::path()};
    writeFile(folder.path() / "file.pdf", file);
    const PdfDocument document(std::make_unique<FileStream>(folder.path() / "file.pdf"), passwords);
    ASSERT_EQ(document.errorCode(), pdfOk);
    std::latch ready(threads);
    std::vector<std::future<bool>> agreements;
    for (unsigned thread = 1; thread <= threads; ++thread) {
        // Without launch::async a task could wait for get(), and the latch would never open. The
        // seed is copied, because the loop changes it.
        agreements.push_back(std::async(std::launch::async, [&, thread] {
            ready.arrive_and_wait();
            // All threads ask for the same object first, so that they meet while it is being
            // loaded.
            const PdfObject& last = document.page(1)->attributes().resourceDict().dictGet("K299");
            return last.dictGet("Text").asString() == "text 299" && describeShuffled(document, thread) == expected;
        }));
    }
    for (auto& agreement : agreements) EXPECT_TRUE(agreement.get());
}

}  // namespace
}  // namespace folioport::pdfreader
