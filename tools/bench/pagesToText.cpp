/*
 * Compares the DOCX renderer with the painter on the same recorded pages of text, and then
 * measures how much memory a long document adds. Pages are recorded once and played back into
 * either target. The two measurements run in separate processes, as a peak never falls and the
 * first would hide the second.
 */
#include "tools/bench/pagesToText.h"

#include <cstdio>

#include "interfaces/IKwDocxRenderer.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"
#include "tools/bench/measuring/paintAll.h"
#include "tools/bench/samples/samplePages.h"

namespace folioport::tools {
namespace {

Ref<IKwDocumentRenderer> recordedTextPages(int count) {
    const auto pages = required<IKwDocumentRenderer>("CKwDocumentRenderer");
    const auto recorder = pages.as<IKwRenderer>();
    for (int i = 0; i < count; ++i) {
        TwinPage page(*recorder, samplePageSize.x, samplePageSize.y);
        drawTextPage(page);
        recorder->EndCommand(IKwRenderer::page);
    }
    return pages;
}

/// The pages come again after their end.
void turnIntoText(const Ref<IKwDocumentRenderer>& pages, int count, const std::filesystem::path& folder) {
    const auto renderer = required<IKwDocxRenderer>("CKwDocxRenderer");
    // The destination has to be set before the first page, and `Finish` follows the last.
    requireDone(renderer->SetSettings("<DocxRenderer destinationpath=\"" + folder.string() + "\"/>"), renderer);
    for (int page = 0; page < count; ++page) {
        requireDone(renderer->NewPage(), renderer);
        // With one recorded page, all 1,000 calls draw page 0. With 200 recorded for 200, each is
        // drawn once.
        requireDone(pages->DrawPage(page % pages->PagesCount(), *renderer), pages);
    }
    requireDone(renderer->Finish(), renderer);
}

void compareWithPainter(const std::filesystem::path& folder) {
    constexpr int count = 200, dpi = 96;
    const auto pages = recordedTextPages(count);
    // The cost of an empty child process, taken off both sides. The pages are recorded before any
    // fork, so recording isn't timed either: 1,010 ms less 10 ms over 200 pages make 5 ms a page.
    const double start = processorTime([] {});
    std::printf("\n%-34s %9s %9s %7s\n", "pages to text", "renderer", "painter", "ratio");
    printComparison("a page full of text, ms",
                    (processorTime([&] { turnIntoText(pages, count, folder); }) - start) / count,
                    (processorTime([&] { paintAll(pages, dpi); }) - start) / count);
}

void measureLongText(const std::filesystem::path& folder) {
    constexpr int count = 1000;
    const auto page = recordedTextPages(1);
    // Read after the recording, so the difference shows only how far the renderer pushes the peak
    // beyond it.
    const double before = peakMemory();
    turnIntoText(page, count, folder);
    printFigure("1,000 pages, MB more at the peak", peakMemory() - before);
}

}  // namespace

bool measurePagesToText(const std::filesystem::path& keep) {
    const TemporaryFolder temporary{std::filesystem::path()};
    const std::filesystem::path& folder = keep.empty() ? temporary.path() : keep;
    return inOwnProcess([&] { compareWithPainter(folder / "short"); }) &&
           inOwnProcess([&] { measureLongText(folder / "long"); });
}

}  // namespace folioport::tools
