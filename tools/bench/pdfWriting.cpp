/*
 * Measures how our PDF writer does with pages of text and with pictures: time beside mutool, peak
 * memory, file size and the gain from threads. Pages are drawn by a callback that gets the page
 * number, and pictures go through the `convert` program or are drawn on pages as well. Several
 * steps read files that earlier ones have left in the folder, so their order has to stay. Text and
 * pictures run in separate processes, and a failure of one doesn't skip the other.
 */
#include "tools/bench/pdfWriting.h"

#include <cstdio>

#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "interfaces/IPDFFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tools/DrawnPages.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/samples/EnglishPages.h"
#include "tools/bench/samples/samplePages.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;

constexpr int pagesOfBook = 1000;

void saveAsPdf(std::int32_t count, const DrawnPages::Draw& draw, const fs::path& file) {
    const auto pdf = required<IPDFFile>("CPDFFile");
    pdf->SetCommandRenderer(DrawnPages::document(count, draw));
    requireDone(pdf->SaveToFile(file, {}, ""), pdf);
}

double timeOfConverting(const fs::path& file) {
    // The output name is added to the input's, as in "book.pdf.mutool.pdf", so mutool never writes
    // over our file.
    return timeOfMutool("convert -O compress -o '" + file.string() + ".mutool.pdf' '" + file.string() + "'");
}

void measurePagesToPdf(const fs::path& folder) {
    const EnglishPages english;
    const auto save = [&](int count, const std::string& name) {
        saveAsPdf(
            count, [&](std::int32_t page, IKwRenderer& target) { return english.draw(page, target); }, folder / name);
    };
    std::printf("\n%-34s %9s %9s %7s\n", "pages to PDF", "ours", "mutool", "ratio");
    // A statement of its own, because mutool then converts the book that this one has written, and
    // the arguments of a call have no fixed order.
    const double ours = processorTime([&] { save(pagesOfBook, "book.pdf"); });
    printComparison("1,000 pages, ms", ours, timeOfConverting(folder / "book.pdf"));
    // A hundred times as many pages show whether the peak grows with the length. The file of 100
    // pages is needed again below.
    for (const int count : {100, 10'000}) {
        printPeak(std::to_string(count) + " pages", [&] { save(count, std::to_string(count) + ".pdf"); });
    }
    // What both files contain once, such as fonts, cancels out: 2,000,000 and 300,000 bytes over
    // 900 pages make 1,888.89 a page.
    printFigure("a page, fonts apart, bytes",
                (file_size(folder / "book.pdf") - file_size(folder / "100.pdf")) / (pagesOfBook - 100.0));

    constexpr int threads = 8;
    const auto saveBook = [&](int number) { save(pagesOfBook, "book" + std::to_string(number) + ".pdf"); };
    // One thread writes the same eight books in turn that eight threads then write at once, so 8 s
    // against 2 s print as 4.00. Each book has its own file, as threads must not share one.
    const double alone = secondsOnThreads(1, [&](int) {
        for (int number = 0; number < threads; ++number) saveBook(number);
    });
    printFigure("8 threads, times as fast as 1", alone / secondsOnThreads(threads, saveBook));

    for (const auto& [name, line] : {std::pair("one line", "The quick brown fox jumps over the lazy dog."),
                                     std::pair("20 Chinese characters", "天地玄黄宇宙洪荒日月盈昃辰宿列张寒来暑往")}) {
        saveAsPdf(
            1, [line = line](std::int32_t, IKwRenderer& page) { return page.CommandDrawText(line, 20, 20, 0, 0, 0); },
            folder / "line.pdf");
        // Both lines use the same file, so its size is read before the next one replaces it.
        printFigure(name + std::string(", bytes"), file_size(folder / "line.pdf"));
    }
}

/// The whole program, as mutool is measured whole.
void convertByCommand(const fs::path& source, const fs::path& target) {
    // Looks for `convert` in the folder of the running program, not in the PATH.
    const fs::path program = fs::read_symlink("/proc/self/exe").replace_filename("convert");
    const std::string command = '\'' + program.string() + "' '" + source.string() + "' '" + target.string() + "'";
    if (std::system(command.c_str()) != 0) throw std::runtime_error(command + " has failed");
}

void measurePicturesToPdf(const fs::path& folder) {
    // Done in a child, so that the decoded pixels don't stay in this process, whose memory the
    // measured children inherit.
    inOwnProcess([&] {
        const Picture photograph = madePhotograph();
        writeFile(folder / "photograph.jpg", photograph.bytes);
        writeFile(folder / "photograph.png", encodePng(graphics::decodePicture(photograph.bytes, {1500, 2000})));
    });
    std::printf("\n%-34s %9s %9s %7s\n", "pictures to PDF", "ours", "mutool", "ratio");
    for (const std::string name : {"photograph.jpg", "photograph.png"}) {
        const fs::path source = folder / name, target = folder / (name + ".pdf");
        const double ours = processorTime([&] { convertByCommand(source, target); });
        printComparison(name + ", ms", ours, timeOfConverting(source));
        // As a double the difference can be negative. File sizes are unsigned and would wrap when
        // the PDF is smaller than its picture.
        printFigure(name + ", bytes more", double(file_size(target)) - file_size(source));
    }

    // What follows the end of a JPEG makes it another file.
    const auto drawPhotograph = [&](std::int32_t number, IKwRenderer& page) {
        // Page 12 gets the photograph with "12" after it. No two pages have equal bytes, so the
        // writer can't store one picture for all.
        std::string bytes = readFile(folder / "photograph.jpg").append(std::to_string(number));
        return page.DrawPicture(graphics::pictureOfFile(std::move(bytes)), 0, 0, page.Width(), page.Height());
    };
    for (const int count : {10, 200}) {
        printPeak(std::to_string(count) + " photographs",
                  [&] { saveAsPdf(count, drawPhotograph, folder / "album.pdf"); });
    }
    remove(folder / "album.pdf");
}

}  // namespace

bool measurePdfWriting(const fs::path& keep) {
    const TemporaryFolder temporary{fs::path()};
    const fs::path& folder = keep.empty() ? temporary.path() : keep;
    // Kept in a variable so that the pictures are measured even when the pages have failed.
    const bool hasPages = inOwnProcess([&] { measurePagesToPdf(folder); });
    return inOwnProcess([&] { measurePicturesToPdf(folder); }) && hasPages;
}

}  // namespace folioport::tools
