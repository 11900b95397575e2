/*
 * Opens each PDF of the corpus from memory and from disk and requires the same error or the same
 * contents from both. The number of pages and the decoded streams are then compared with what the
 * qpdf tool finds. Several threads share the work, each taking the next file by a common counter.
 */
#include <atomic>
#include <set>
#include <thread>

#include <gtest/gtest.h>

#include "components/pdfreader/streams/FileStream.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/text/numbers.h"
#include "tests/components/pdfreader/readEverything.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/outputOf.h"

namespace folioport::pdfreader {
namespace {

namespace fs = std::filesystem;

// True if the stream is still encoded by one of the picture formats.
bool hasPictureFilter(Stream& stream) {
    const StreamKind kind = stream.streamKind();
    return kind == streamCCITTFax || kind == streamDCT || kind == streamJBIG2 || kind == streamJPX;
}

/// Where the judge finds nothing wrong with the file.
void checkStreams(const fs::path& file, const XrefTable& xref) {
    const TemporaryFolder folder{{}};
    const std::string prefix = folder.path() / "stream";
    // The tool's own output is dropped, and "sound" appears only if it exits with 0. Even a
    // warning therefore leaves the output empty and skips the comparison.
    const std::string command =
        "qpdf --json=2 --json-key=qpdf --json-stream-data=file --decode-level=specialized --json-stream-prefix='" +
        prefix + "' '" + file.string() + "' >/dev/null 2>&1 && echo sound";
    if (outputOf(command).empty()) return;
    for (const PdfRef ref : xref.references()) {
        const PdfObject& object = xref.fetch(ref);
        // The tool writes a file for each stream, named by the prefix and the object's number. An
        // object without such a file is passed over.
        const fs::path theirs = prefix + "-" + std::to_string(ref.num);
        if (!exists(theirs) || object.asDict().isType("XRef")) continue;
        const auto ours = object.openStream();
        if (hasPictureFilter(*ours)) continue;
        // Compared inside EXPECT_TRUE so that a failure doesn't print the binary contents.
        EXPECT_TRUE(ours->readAll(std::string::npos) == readFile(theirs)) << "object " << ref.num;
    }
}

void checkOpening(const fs::path& file) {
    SCOPED_TRACE(file.filename());
    // 64 << 20 is 67,108,864 bytes, or 64 MiB.
    constexpr std::size_t mostBytesOfStream = 64 << 20;
    static const std::set<fs::path> beyondTheJudge{"auth-event-ef-open.pdf", "bug1250079.pdf", "issue19484_2.pdf",
                                                   "testPDFFileEmbInAnnotation_noContents.pdf"};
    // The judge reads this one as if it had no password.
    const bool misleadsTheJudge = file.filename() == "issue15893_reduced.pdf";
    // The tool isn't asked about the files in the list above; they are expected to have one page.
    const int pages = beyondTheJudge.contains(file.filename())
                          ? 1
                          : leadingNumber(outputOf("qpdf --no-warn --show-npages '" + file.string() + "'"));

    const PdfDocument inMemory(file), onDisk(std::make_unique<FileStream>(file));
    // Ends the check of this file only; the worker goes on with the next one.
    ASSERT_EQ(inMemory.errorCode(), onDisk.errorCode());
    if (inMemory.errorCode() != pdfOk) {
        // Encrypted, yet not for want of a password: the kind of encryption isn't supported. Such
        // a file may fail although the tool can count its pages.
        const bool isUnsupported = inMemory.errorCode() == pdfEncrypted && !inMemory.needsPassword();
        const bool isExcused = (isUnsupported && !beyondTheJudge.contains(file.filename())) || misleadsTheJudge;
        EXPECT_TRUE(pages == 0 || isExcused) << inMemory.errorText();
        return;
    }
    // A count of 0 means that the tool gave no verdict, so any number of pages is accepted.
    EXPECT_TRUE(pages == 0 || pages == inMemory.pageCount()) << inMemory.pageCount() << " of " << pages << " pages";
    EXPECT_TRUE(readEverything(inMemory, mostBytesOfStream) == readEverything(onDisk, mostBytesOfStream));
    checkStreams(file, inMemory.xrefTable());
}

TEST(CorpusPdf, OpensWithAllItsPagesAndReadsTheSameFromMemoryAndFromDisk) {
    if (!exists(corpus / "pdf")) GTEST_SKIP() << "there is no folder " << corpus / "pdf";
    const std::vector<fs::path> files(fs::directory_iterator(corpus / "pdf"), {});
    std::atomic<std::size_t> next = 0;
    // Declared after the counter and the list, so that the threads are joined before these are
    // destroyed.
    std::vector<std::jthread> workers;
    // hardware_concurrency() may return 0 when it doesn't know; one worker is started even then.
    while (workers.size() < std::max(std::thread::hardware_concurrency(), 1u)) {
        workers.emplace_back([&] {
            // The atomic increment gives each index to just one worker, and a worker ends at the
            // first index beyond the list.
            for (std::size_t index; (index = next++) < files.size();) checkOpening(files[index]);
        });
    }
}

}  // namespace
}  // namespace folioport::pdfreader
