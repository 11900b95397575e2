/*
 * Follows books of different lengths from DOCX to PDF, printing the processor time at which each
 * step has ended, and then measures the heap that a recorded page takes. Every book is written as
 * RTF and converted to DOCX in one child process. A second child loads the DOCX, lays it out and
 * writes the PDF, so its clock and peak start without the cost of making the book. A book that
 * fails doesn't keep the others from being measured.
 */
#include "tools/bench/longDocuments.h"

#include <cstdio>
#include <ctime>
#include <optional>

#include <malloc.h>

#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/IPDFFile.h"
#include "interfaces/OfficeFileType.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/samples/EnglishPages.h"
#include "tools/bench/samples/sampleRtf.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;

// Eleven chapters make about 99 pages, 112 about 1,008 and 224 about 2,016. The Calibri rows show
// the growth, and the other fonts repeat the middle length.
struct Book {
    const char* font;
    int chapters;  // of nine pages
};

// Where Cambria and Aptos aren't installed, each glyph of their stand-ins is stretched.
constexpr Book books[] = {{"Calibri", 11}, {"Calibri", 112}, {"Calibri", 224}, {"Cambria", 112}, {"Aptos", 112}};

void convertFile(const fs::path& source, const fs::path& target) {
    const TemporaryFolder pivot{fs::path()};
    const auto converter = required<IKwOfficeFileTemplate>("CKwOfficeFileConverter");
    requireDone(converter->LoadFromFile(source, pivot.path(), ""), converter);
    // The extension of the target chooses the format, which the options carry as a number.
    const std::string type = std::to_string(fileType::ofExtension(target.extension().string()));
    const std::string options = "<Options><FileType>" + type + "</FileType></Options>";
    requireDone(converter->SaveToFile(target, pivot.path(), options), converter);
}

/// The processor time of this process so far, in milliseconds.
double timeSpent() { return 1e3 * std::clock() / CLOCKS_PER_SEC; }

/// Notes when a layout has recorded its first page.
class LayoutWatch : public ViewerListener {
public:
    void OnCompletePage() override {
        // Later pages must not replace the time of the first.
        if (!firstPage) firstPage = timeSpent();
    }
    void OnComplete(HRESULT) override {}

    std::optional<double> firstPage;
};

/// Takes the road to PDF step by step, and prints the time that has passed after each.
void printSteps(const std::string& name, const fs::path& source, const fs::path& target) {
    const TemporaryFolder pivot{fs::path()};
    const auto converter = required<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    requireDone(converter->LoadFromFile(source, pivot.path(), ""), converter);
    // The times count from the start of this process and aren't reset: 100 ms here and 400 ms
    // after the layout mean that the layout took 300 ms. Processor time adds up over threads, so
    // it can run ahead of the clock.
    const double loaded = timeSpent();

    LayoutWatch watch;
    requireDone(converter->LayOut(required<IKwOfficeViewer>("CKwOfficeViewer"), watch, {}), converter);
    const double laidOut = timeSpent();

    // The PDF is drawn from the pages that the layout has left in the converter, so `LayOut` must
    // come first.
    const auto pages = converter->CommandRenderer().as<IKwDocumentRenderer>();
    const auto pdf = required<IPDFFile>("CPDFFile");
    pdf->SetCommandRenderer(pages);
    requireDone(pdf->SaveToFile(target, {}, ""), pdf);
    const double whole = timeSpent(), count = pages->PagesCount();
    // The time a page includes loading and layout: 8,000 ms for 1,000 pages print as 8.00.
    std::printf("%-14s %6.0f %8.0f %10.0f %9.0f %8.0f %9.2f %10.0f %7.0f\n", name.c_str(), count, loaded,
                *watch.firstPage, laidOut, whole, whole / count, file_size(target) / count, peakMemory());
}

// The stem joins font and length, as in "Calibri112", so the books of one font don't overwrite
// each other.
bool measureBook(const Book& book, const fs::path& folder) {
    const std::string stem = folder / (book.font + std::to_string(book.chapters));
    const auto make = [&] {
        writeFile(stem + ".rtf", englishBook(book.font, book.chapters));
        convertFile(stem + ".rtf", stem + ".docx");
    };
    return inOwnProcess(make) && inOwnProcess([&] { printSteps(book.font, stem + ".docx", stem + ".pdf"); });
}

double allocatedBytes() {
    // glibc counts large blocks that it maps on their own in `hblkhd` and not in `uordblks`, so
    // both are needed.
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

void measureRecording() {
    constexpr int count = 1000;
    const EnglishPages english;
    const auto recorder = required<IKwRenderer>("CKwDocumentRenderer");
    // Taken after the samples and the recorder exist, so that only the pages count. A growth of
    // 20,000,000 bytes over 1,000 pages prints as 20.00 KB.
    const double before = allocatedBytes();
    for (int page = 0; page < count; ++page) {
        recorder->NewPage();
        requireDone(english.draw(page, *recorder), recorder);
        recorder->EndCommand(IKwRenderer::page);
    }
    printFigure("recorded page of 3,000 letters, KB", (allocatedBytes() - before) / count / 1e3);
}

}  // namespace

bool measureLongDocuments(const fs::path& keep) {
    const TemporaryFolder temporary{fs::path()};
    const fs::path& folder = keep.empty() ? temporary.path() : keep;
    std::printf("\n%-14s %6s %8s %10s %9s %8s %9s %10s %7s\n", "book, ms until", "pages", "loaded", "first page",
                "last page", "PDF", "ms a page", "bytes each", "peak MB");
    bool isComplete = true;
    for (const Book& book : books) isComplete &= measureBook(book, folder);
    std::puts("");
    // The recording comes first in the condition, so it is measured even when a book has failed.
    return inOwnProcess(measureRecording) && isComplete;
}

}  // namespace folioport::tools
