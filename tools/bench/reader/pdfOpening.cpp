/*
 * Measures opening, fetching, reading tokens and peak memory, mostly on PDFs it makes itself.
 * writePagesWithoutTable() writes files that a reader must repair, and withTable() has qpdf turn
 * them into files with a table. Several measurements write "broken.pdf" in the same folder anew,
 * so they have to run one after the other. Checks of page counts and sizes throw, so that
 * incomplete reading can't pass for speed.
 */
#include "tools/bench/reader/pdfOpening.h"

#include <atomic>
#include <cstdio>
#include <fstream>
#include <random>
#include <ranges>

#include <zlib.h>

#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/objects/format.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;
using pdfreader::appendFormat;
using pdfreader::PdfDocument;
using pdfreader::PdfObject;
using pdfreader::PdfRef;

constexpr std::size_t megabyte = 1 << 20;

std::string inQuotes(const fs::path& file) { return "'" + file.string() + "'"; }

bool succeeds(const std::string& command) { return std::system((command + " >/dev/null 2>&1").c_str()) == 0; }

/// Pages of equal content, in nodes of a hundred, and no table.
void writePagesWithoutTable(const fs::path& file, int count, std::string_view content, std::string_view filter = "") {
    constexpr int pagesInNode = 100;
    // Object 1 is the catalog and 2 the root of the pages. Page i, counted from 0, is object 3 +
    // 2i and its content 4 + 2i, so the nodes follow after them. With 250 pages, the pages and
    // contents are 3 to 502, and the nodes 503 to 505 hold 100, 100 and 50 pages.
    const int firstNode = 3 + 2 * count;
    std::ofstream out(file, std::ios::binary);
    out << "%PDF-1.7\n1 0 obj\n<< /Type /Catalog /Pages 2 0 R >>\nendobj\n";
    std::string nodes;
    for (int first = 0, node = firstNode; first < count; first += pagesInNode, ++node) {
        const int end = std::min(first + pagesInNode, count);
        std::string kids;
        for (int number = 3 + 2 * first; number < 3 + 2 * end; number += 2) {
            out << number << " 0 obj\n<< /Type /Page /Parent " << node << " 0 R /MediaBox [0 0 595.28 841.89] "
                << "/Resources << /ProcSet [/PDF /Text] >> /Contents " << number + 1 << " 0 R >>\nendobj\n"
                << number + 1 << " 0 obj\n<< " << filter << " /Length " << content.size() << " >>\nstream\n"
                << content << "\nendstream\nendobj\n";
            appendFormat(kids, "{0:d} 0 R ", number);
        }
        out << node << " 0 obj\n<< /Type /Pages /Parent 2 0 R /Count " << end - first << " /Kids [" << kids
            << "] >>\nendobj\n";
        appendFormat(nodes, "{0:d} 0 R ", node);
    }
    // The root comes last because its list of nodes is complete only now. A reader that repairs
    // the file finds the objects by their numbers, wherever they stand.
    out << "2 0 obj\n<< /Type /Pages /Count " << count << " /Kids [" << nodes
        << "] >>\nendobj\ntrailer\n<< /Root 1 0 R >>\n";
}

fs::path withTable(const fs::path& file, const std::string& name, const std::string& options) {
    const fs::path target = file.parent_path() / name;
    // qpdf warns about the missing table, and without --warning-exit-0 that alone would give an
    // exit code other than 0.
    if (!succeeds("qpdf --warning-exit-0 " + options + " " + inQuotes(file) + " " + inQuotes(target))) {
        throw std::runtime_error("qpdf has failed");
    }
    return target;
}

/// Lines of kerned text, and curves.
std::string madeContent(std::size_t size) {
    // The generator has its default seed, so every run measures the same content.
    std::mt19937 random;
    // Gives 0 to 599.99 in steps of a hundredth.
    const auto place = [&] { return random() % 60'000 / 100.0; };
    std::string content;
    // Only whole blocks are added, so the content is usually somewhat longer than asked.
    while (content.size() < size) {
        appendFormat(content, "BT /F1 9.96 Tf 1 0 0 1 {0:.2g} {1:.2g} Tm\n", place(), place());
        appendFormat(content, "[(The quick)-{0:d}(bro)25(wn fo)30(x jumps)-333(over)]TJ\nET\n", random() % 400);
        appendFormat(content, "q 0.5 w {0:.2g} {1:.2g} m\n", place(), place());
        appendFormat(content, "{0:.2g} {1:.2g} {2:.2g} {3:.2g} {0:.2g} {3:.2g} c S Q\n", place(), place(), place(),
                     place());
    }
    return content;
}

/// One piece of Flate data that stands alone, repeated.
std::string deflatedZeros(std::size_t megabytes) {
    std::string zeros(megabyte, '\0'), piece(megabyte, '\0');
    z_stream stream{.next_in = reinterpret_cast<Bytef*>(zeros.data()),
                    .avail_in = megabyte,
                    .next_out = reinterpret_cast<Bytef*>(piece.data()),
                    .avail_out = megabyte};
    deflateInit(&stream, Z_DEFAULT_COMPRESSION);
    // A full flush ends at a whole byte and forgets the earlier data, so the piece can be decoded
    // after any other. That is what allows repeating it without deflating a gigabyte.
    deflate(&stream, Z_FULL_FLUSH);
    piece.resize(stream.total_out);
    deflateEnd(&stream);
    // Only the first piece keeps the two bytes of the zlib header; in the middle they would be
    // read as data. The count must be at least 1, and no final block or checksum follows.
    constexpr std::size_t headerSize = 2;
    std::string bytes = piece;
    while (--megabytes > 0) bytes.append(piece, headerSize);
    return bytes;
}

void requirePages(const PdfDocument& document, int count) {
    if (document.pageCount() != count) throw std::runtime_error("pages are missing: " + document.errorText());
}

// Streams are decoded to their end and the bytes dropped, except for DCT and JPX pictures, which
// are only opened.
void decodeIfLossless(const PdfObject& object) {
    if (!object.isStream()) return;
    const auto stream = object.openStream();
    const auto kind = stream->streamKind();
    if (kind != pdfreader::streamDCT && kind != pdfreader::streamJPX) stream->skip(SIZE_MAX);
}

void measureOpening(const fs::path& folder) {
    constexpr int count = 20'000;
    const fs::path broken = folder / "broken.pdf";
    // All three files hold the same pages and differ in how a reader finds the objects: by a
    // table, in object streams, or by searching the whole file.
    writePagesWithoutTable(broken, count, madeContent(200));
    std::printf("\n%-34s %9s %9s %7s\n", "opening 20,000 pages", "ours", "mutool", "ratio");
    const std::pair<const char*, fs::path> files[] = {
        {"a table, ms", withTable(broken, "table.pdf", "")},
        {"object streams, ms", withTable(broken, "packed.pdf", "--object-streams=generate")},
        {"repair, ms", broken}};
    for (const auto& file : files) {
        printComparison(file.first, processorTime([&] { requirePages(PdfDocument(file.second), count); }),
                        timeOfMutool("show " + inQuotes(file.second) + " pages"));
    }
}

void measureFetching(const fs::path& documents, const fs::path& folder) {
    std::vector<fs::path> files;
    const auto cleaning = [&](const fs::path& file) {
        return "mutool clean -d " + inQuotes(file) + " " + inQuotes(folder / "clean.pdf");
    };
    for (const fs::path& file : fs::recursive_directory_iterator(documents)) {
        // Only files that both programs can read count, so that neither gains time by giving up
        // early. The test with mutool comes last, as it starts a process.
        if (file.extension() == ".pdf" && PdfDocument(file).pageCount() > 0 && succeeds(cleaning(file))) {
            files.push_back(file);
        }
    }
    const double ours = processorTime([&] {
        for (const fs::path& file : files) {
            const PdfDocument document(file);
            for (const PdfRef ref : document.xrefTable().references())
                decodeIfLossless(document.xrefTable().fetch(ref));
        }
    });
    const double theirs = processorTime([&] {
        for (const fs::path& file : files) succeeds(cleaning(file));
    });
    // mutool starts once for each file while ours stays in one process, so as many bare starts are
    // timed and taken off its result.
    const double starts = processorTime([&] {
        for (std::size_t i = 0; i < files.size(); ++i) succeeds("mutool -v");
    });
    std::printf("\n%-34s %9s %9s %7s\n", "all objects and streams", "ours", "mutool", "ratio");
    printComparison(std::to_string(files.size()) + " files, less starts, ms", ours, theirs - starts);
}

void measureFetchingOnThreads(const fs::path& folder) {
    constexpr std::size_t objectsAtOnce = 64;
    writePagesWithoutTable(folder / "broken.pdf", 10'000, madeContent(20'000));
    const fs::path file =
        withTable(folder / "broken.pdf", "large.pdf", "--object-streams=generate --compression-level=1");
    const auto secondsWith = [&](int threads) {
        // Each run opens the document anew, so the run with 8 threads can't profit from objects
        // fetched by the run with one. Within a run, all threads share the document.
        const PdfDocument document(file);
        const std::vector<PdfRef> references = document.xrefTable().references();
        std::atomic<std::size_t> next = 0;
        return secondsOnThreads(threads, [&](int) {
            // The counter hands out blocks of 64 without a lock. With 130 references the threads
            // get 0, 64 and 128, the last block having two; whoever gets 192 or more stops.
            for (std::size_t first; (first = next.fetch_add(objectsAtOnce)) < references.size();) {
                for (const PdfRef ref : std::span(references).subspan(first) | std::views::take(objectsAtOnce)) {
                    decodeIfLossless(document.xrefTable().fetch(ref));
                }
            }
        });
    };
    printFigure("8 threads, times as fast as 1", secondsWith(1) / secondsWith(8));
}

// The pointer to a member function lets one loop serve the lexer and the parser, with Reader
// deduced from it. The loop ends at the object that marks the end of the data.
template <class Reader>
void measureTokens(const std::string& name, const std::string& content, PdfObject (Reader::*next)()) {
    const double milliseconds = processorTime([&] {
        pdfreader::MemoryStream bytes(content);
        Reader reader(bytes);
        while (!(reader.*next)().isEof()) continue;
    });
    // Bytes per millisecond divided by 1000 are millions of bytes per second: 52,428,800 bytes in
    // 500 ms give 104.9.
    printFigure(name + " on page content, MB/s", content.size() / milliseconds / 1000);
}

void measureStreamMemory(const fs::path& folder) {
    const auto readPage = [](const fs::path& file, std::size_t size) {
        const PdfDocument document(file);
        // Skipping decodes all of the content without keeping it, and the number of bytes skipped
        // shows whether any are missing.
        if (!document.page(1) || document.page(1)->contents().openStream()->skip(SIZE_MAX) != size) {
            throw std::runtime_error("the page is incomplete");
        }
    };
    const fs::path broken = folder / "broken.pdf";
    // The file is made in another process, so that the memory this takes doesn't count in the peak
    // below.
    inOwnProcess([&] { writePagesWithoutTable(broken, 1, deflatedZeros(1024), "/Filter /FlateDecode"); });
    printPeak("a stream of 1 GB", [&] { readPage(broken, 1024 * megabyte); });
    writePagesWithoutTable(broken, 500, std::string(megabyte, ' '));
    // The contents stay uncompressed, so the file really has some 500 MB. Only its first page is
    // read, so the peak shows whether the rest is loaded too.
    const fs::path huge = withTable(broken, "huge.pdf", "--compress-streams=n");
    printPeak("a page of 500 MB's", [&] { readPage(huge, megabyte); });
}

}  // namespace

bool measurePdfOpening(const fs::path& documents) {
    const TemporaryFolder folder{fs::path()};
    bool isComplete = inOwnProcess([&] { measureOpening(folder.path()); });
    // The right side of &= is evaluated in any case, so a failure doesn't keep the later
    // measurements from running. For the same reason the last one stands before the &&.
    if (!documents.empty()) isComplete &= inOwnProcess([&] { measureFetching(documents, folder.path()); });
    isComplete &= inOwnProcess([&] { measureFetchingOnThreads(folder.path()); });
    isComplete &= inOwnProcess([] {
        const std::string content = madeContent(50 * megabyte);
        measureTokens("lexer", content, &pdfreader::PdfLexer::nextToken);
        measureTokens("parser", content, &pdfreader::PdfParser::parseObject);
    });
    return inOwnProcess([&] { measureStreamMemory(folder.path()); }) && isComplete;
}

}  // namespace folioport::tools
