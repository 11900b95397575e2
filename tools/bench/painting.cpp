#include "tools/bench/painting.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include <sys/resource.h>

#include "interfaces/IKwDocumentPainter.h"
#include "interfaces/IKwLastError.h"
#include "interfaces/IKwPagedFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"
#include "tools/bench/inOwnProcess.h"
#include "tools/bench/samplePages.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;

struct SamplePage {
    const char* name;
    void (*draw)(TwinPage&);
    int copies;  // enough for the time to be measured well
};

constexpr SamplePage samplePages[] = {
    {"text", drawTextPage, 50}, {"strokes", drawStrokesPage, 3}, {"photograph", drawPhotographPage, 5}};

template <class Interface>
Ref<Interface> required(const std::string& className) {
    Ref<Interface> object = create<Interface>(className);
    if (!object) throw std::runtime_error(className + " is missing");
    return object;
}

template <class Interface>
void requireDone(HRESULT result, const Ref<Interface>& object) {
    if (result != S_OK) throw std::runtime_error(object.template as<IKwLastError>()->LastError());
}

/// The least processor time, in milliseconds, of a few runs. Each has a new process, so no cache is warm.
double processorTime(const std::function<void()>& work) {
    const auto spent = [] {
        rusage usage{};
        getrusage(RUSAGE_CHILDREN, &usage);
        return (usage.ru_utime.tv_sec + usage.ru_stime.tv_sec) * 1e3 +
               (usage.ru_utime.tv_usec + usage.ru_stime.tv_usec) / 1e3;
    };
    double least = HUGE_VAL;
    for (int run = 0; run < 3; ++run) {
        const double before = spent();
        if (!inOwnProcess(work)) throw std::runtime_error("a run has failed");
        least = std::min(least, spent() - before);
    }
    return least;
}

double timeOfMutool(const std::string& options, const fs::path& file) {
    return processorTime([&] {
        const std::string command = "mutool draw " + options + " '" + file.string() + "' >/dev/null 2>&1";
        if (std::system(command.c_str()) != 0) throw std::runtime_error("mutool can't draw " + file.string());
    });
}

/// Copies of a page, both recorded and as a PDF file.
struct TwinDocument {
    Ref<IKwDocumentRenderer> pages = required<IKwDocumentRenderer>("CKwDocumentRenderer");
    fs::path pdf;

    TwinDocument(const SamplePage& sample, const fs::path& folder, graphics::Point size = samplePageSize)
        : pdf(folder / (std::string(sample.name) + ".pdf")) {
        const auto recorder = pages.as<IKwRenderer>();
        std::vector<TwinPage> twins;
        for (int copy = 0; copy < sample.copies; ++copy) {
            sample.draw(twins.emplace_back(*recorder, size.x, size.y));
            recorder->EndCommand(IKwRenderer::page);
        }
        writeFile(pdf, TwinPage::pdfOf(twins));
    }
};

/// Into one frame, as mutool uses its memory again.
void paintAll(const Ref<IKwDocumentRenderer>& pages, int dpi) {
    const auto pixels = [dpi](double length) {
        return static_cast<std::int32_t>(std::lround(length / graphics::millimetresPerInch * dpi));
    };
    const std::int32_t width = pixels(samplePageSize.x), height = pixels(samplePageSize.y);
    const auto frame = required<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    frame->SetWidth(width);
    frame->SetHeight(height);
    frame->SetDataSize(4 * width * height);
    for (std::int32_t page = 0; page < pages->PagesCount(); ++page) {
        std::ranges::fill(frame->Buffer(), 255);
        const auto painter = required<IKwDocumentPainter>("CKwDocumentPainter");
        requireDone(painter->SetTarget(frame, 0, 0, width, height), painter);
        requireDone(pages->DrawPage(page, *painter, dpi, dpi), pages);
    }
}

void saveAsPng(const Ref<IKwDocumentRenderer>& pages, const fs::path& file) {
    const auto pictures = required<IKwPagedFile>("COfficeImageFile");
    pictures->SetCommandRenderer(pages);
    requireDone(pictures->SaveToFile(file, {}, ""), pictures);
}

double megabytesIn(const fs::path& folder) {
    double bytes = 0;
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) bytes += file.file_size();
    return bytes / 1e6;
}

void printComparison(const std::string& name, double ours, double theirs) {
    std::printf("%-34s %9.2f %9.2f %7.2f\n", name.c_str(), ours, theirs, ours / theirs);
}

void comparePainters(const fs::path& folder) {
    // What either takes to start doesn't count.
    const TwinDocument blank({"blank", [](TwinPage&) {}, 1}, folder, {1, 1});
    const double theirStart = timeOfMutool("-s t", blank.pdf), ourStart = processorTime([] {});

    std::printf("\n%-34s %9s %9s %7s\n", "painting", "ours", "mutool", "ratio");
    for (const SamplePage& sample : samplePages) {
        const TwinDocument document(sample, folder);
        const std::string name = sample.name;
        for (const int dpi : {96, 300}) {
            const double ours = processorTime([&] { paintAll(document.pages, dpi); }) - ourStart;
            const double theirs = timeOfMutool("-s t -r " + std::to_string(dpi), document.pdf) - theirStart;
            printComparison(name + " at " + std::to_string(dpi) + " dpi, ms a page", ours / sample.copies,
                            theirs / sample.copies);
        }

        const fs::path ourFiles = folder / (name + "-ours"), theirFiles = folder / (name + "-mutool");
        for (const fs::path& files : {ourFiles, theirFiles}) create_directory(files);
        const std::string saving = name + ", " + std::to_string(sample.copies) + " PNG files, ";
        printComparison(saving + "ms",
                        processorTime([&] { saveAsPng(document.pages, ourFiles / "page.png"); }) - ourStart,
                        timeOfMutool("-r 96 -o '" + theirFiles.string() + "/page-%d.png'", document.pdf) - theirStart);
        printComparison(saving + "MB", megabytesIn(ourFiles), megabytesIn(theirFiles));
    }
}

}  // namespace

bool measurePainting(const fs::path& keep) {
    const TemporaryFolder folder{fs::path()};
    return inOwnProcess([&] { comparePainters(keep.empty() ? folder.path() : keep); });
}

}  // namespace folioport::tools
