/*
 * Has our painter and `mutool draw` paint the same sample pages, compares processor time and the
 * size of the PNG files, and then measures the memory of converting a long scan. Each sample is
 * drawn once into both a recording, which our painter plays back, and a PDF file, which mutool
 * reads. The scan is written by one process and converted by the next, so the peak that is printed
 * belongs to the conversion alone.
 */
#include "tools/bench/painting.h"

#include <cstdio>

#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/pictures/tiff/TiffWriter.h"
#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/IKwPagedFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/measuring/paintAll.h"
#include "tools/bench/samples/samplePages.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;

struct SamplePage {
    const char* name;
    void (*draw)(TwinPage&);
    int copies;  // enough for the time to be measured well
};

// The copies also divide the measured time, so each line is for one page: 500 ms for 50 pages of
// text print as 10.00.
constexpr SamplePage samplePages[] = {
    {"text", drawTextPage, 50}, {"strokes", drawStrokesPage, 3}, {"photograph", drawPhotographPage, 5}};

double timeOfDrawing(const std::string& options, const fs::path& file) {
    return timeOfMutool("draw " + options + " '" + file.string() + "'");
}

/// Copies of a page, both recorded and as a PDF file.
struct TwinDocument {
    // The recording is made in the constructor, in the calling process. Children forked later
    // inherit it and needn't record again.
    Ref<IKwDocumentRenderer> pages = required<IKwDocumentRenderer>("CKwDocumentRenderer");
    fs::path pdf;

    TwinDocument(const SamplePage& sample, const fs::path& folder, graphics::Point size = samplePageSize)
        : pdf(folder / (std::string(sample.name) + ".pdf")) {
        const auto recorder = pages.as<IKwRenderer>();
        // The pages are kept until all are drawn, because the PDF is put together from the whole
        // list.
        std::vector<TwinPage> twins;
        for (int copy = 0; copy < sample.copies; ++copy) {
            sample.draw(twins.emplace_back(*recorder, size.x, size.y));
            recorder->EndCommand(IKwRenderer::page);
        }
        // The file is named after the sample, so two samples of one name in a folder would
        // overwrite each other.
        writeFile(pdf, TwinPage::pdfOf(twins));
    }
};

void saveAsPng(const Ref<IKwDocumentRenderer>& pages, const fs::path& file) {
    const auto pictures = required<IKwPagedFile>("COfficeImageFile");
    // The pages have to be set before saving, which draws from them.
    pictures->SetCommandRenderer(pages);
    requireDone(pictures->SaveToFile(file, {}, ""), pictures);
}

double megabytesIn(const fs::path& folder) {
    double bytes = 0;
    // Counts the files directly in the folder, without those in folders below it, so ours and
    // mutool's must lie apart.
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) bytes += file.file_size();
    return bytes / 1e6;
}

void comparePainters(const fs::path& folder) {
    // What either takes to start doesn't count.
    const TwinDocument blank({"blank", [](TwinPage&) {}, 1}, folder, {1, 1});
    // Starting costs are measured with a page of almost no size and an empty child process, and
    // taken off every later time. Without `-o`, mutool paints but writes no file.
    const double theirStart = timeOfDrawing("-s t", blank.pdf), ourStart = processorTime([] {});

    std::printf("\n%-34s %9s %9s %7s\n", "painting", "ours", "mutool", "ratio");
    for (const SamplePage& sample : samplePages) {
        const TwinDocument document(sample, folder);
        const std::string name = sample.name;
        // 300 dpi has nearly ten times the pixels of 96, which tells the cost of a page from the
        // cost of its pixels.
        for (const int dpi : {96, 300}) {
            const double ours = processorTime([&] { paintAll(document.pages, dpi); }) - ourStart;
            const double theirs = timeOfDrawing("-s t -r " + std::to_string(dpi), document.pdf) - theirStart;
            printComparison(name + " at " + std::to_string(dpi) + " dpi, ms a page", ours / sample.copies,
                            theirs / sample.copies);
        }

        const fs::path ourFiles = folder / (name + "-ours"), theirFiles = folder / (name + "-mutool");
        // `create_directory` accepts a folder that is there already, so a kept folder can be used
        // again.
        for (const fs::path& files : {ourFiles, theirFiles}) create_directory(files);
        const std::string saving = name + ", " + std::to_string(sample.copies) + " PNG files, ";
        // Both sides save at 96 dpi only if the picture file's own default is that; ours gets no
        // resolution here.
        printComparison(saving + "ms",
                        processorTime([&] { saveAsPng(document.pages, ourFiles / "page.png"); }) - ourStart,
                        timeOfDrawing("-r 96 -o '" + theirFiles.string() + "/page-%d.png'", document.pdf) - theirStart);
        printComparison(saving + "MB", megabytesIn(ourFiles), megabytesIn(theirFiles));
    }
}

/// 200 pages of text, of one bit at 300 dpi.
void writeScan(const fs::path& file) {
    constexpr int pageCount = 200, dpi = 300;
    // The page is painted and encoded once, and the same encoded page is then added 200 times, so
    // writing the scan is cheap though reading it isn't.
    const auto frame = paintAll(TwinDocument({"scan", drawTextPage, 1}, file.parent_path()).pages, dpi);
    const graphics::PixelView view{graphics::PixelView::bgra, frame->Width(), frame->Height(), frame->Buffer().data()};
    const graphics::TiffPage page = graphics::encodeTiffPage(graphics::packPixels(view, Picture::bilevel),
                                                             graphics::TiffCompression::fax, {dpi, dpi});
    TargetFile target(file);
    graphics::TiffWriter writer(target);
    for (int count = 0; count < pageCount; ++count) writer.add(page);
    target.commit();
}

void measureScan(const fs::path& file) {
    const auto converter = required<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    requireDone(converter->LoadFromFile(file, {}, ""), converter);
    // `replace_extension` changes the path it is called on, hence the copy. The result, scan.docx,
    // lies beside scan.tif.
    requireDone(converter->SaveToFile(fs::path(file).replace_extension("docx"), {}, ""), converter);
    std::printf("\na scan of 200 pages to DOCX: a file of %.0f MB, peak %.0f MB\n", file_size(file) / 1e6,
                peakMemory());
}

}  // namespace

bool measurePainting(const fs::path& keep) {
    const TemporaryFolder folder{fs::path()};
    const fs::path& files = keep.empty() ? folder.path() : keep;
    // The order matters: the third process reads the scan that the second has written, and `&&`
    // keeps it from starting without one.
    return inOwnProcess([&] { comparePainters(files); }) && inOwnProcess([&] { writeScan(files / "scan.tif"); }) &&
           inOwnProcess([&] { measureScan(files / "scan.tif"); });
}

}  // namespace folioport::tools
