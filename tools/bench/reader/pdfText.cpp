/*
 * Draws the pages of chosen PDFs into a renderer that drops everything, so the time goes to
 * reading and interpreting them and not to painting. One DrawingContext serves all pages and
 * rounds of a call, and the size of its fonts at the end is the result. measureTextOf() uses the
 * time of one round, and compares the sizes after 50 rounds and after one.
 */
#include "tools/bench/reader/pdfText.h"

#include <algorithm>
#include <cstdio>

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/displayPage.h"
#include "components/pdfreader/document/PdfDocument.h"
#include "graphics/drawing/RendererBase.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

/// Takes all drawing commands and does nothing with them.
class IdleTaker : public graphics::RendererBase {
public:
    std::int32_t Type() const override { return recorder; }

private:
    void onPath(const graphics::Path&, graphics::Painting) override {}
    void onRun(const GlyphRun&) override {}
    void onPicture(const std::shared_ptr<const Picture>&, const graphics::Box&) override {}
};

/// Answers how many bytes the fonts take in the end.
std::size_t drawIntoNothing(const std::filesystem::path& file, int rounds = 1) {
    const pdfreader::PdfDocument document(file);
    // Without this, a file that can't be read would draw nothing and look very fast.
    if (document.pageCount() == 0) throw std::runtime_error(document.errorText());
    pdfreader::DrawingContext context;
    IdleTaker taker;
    for (int drawn = 0; drawn < rounds * document.pageCount(); ++drawn) {
        // Pages count from 1. With 3 pages and 2 rounds, the numbers 0 to 5 give pages 1, 2, 3, 1,
        // 2, 3.
        displayPage(document, drawn % document.pageCount() + 1, context, taker);
    }
    return context.fonts().bytes();
}

void measureTextOf(const std::filesystem::path& file) {
    constexpr int manyRounds = 50;
    printComparison(file.stem(), processorTime([&] { drawIntoNothing(file); }),
                    timeOfMutool("draw -F text '" + file.string() + "'"));
    // If the fonts are kept and reused, both figures are about equal; a ratio well above 1 means
    // that they pile up with each round.
    inOwnProcess([&] {
        printComparison("  KB of fonts, 50 rounds and one", drawIntoNothing(file, manyRounds) / 1e3,
                        drawIntoNothing(file) / 1e3);
    });
}

}  // namespace

bool measurePdfText(const std::filesystem::path& documents) {
    constexpr std::string_view names[] = {"TAMReview.pdf", "tracemonkey.pdf", "noembed-sjis.pdf"};
    return inOwnProcess([&] {
        std::printf("\n%-34s %9s %9s %7s\n", "text of a PDF, ms of processor", "ours", "mutool", "ratio");
        for (const std::filesystem::path& file : std::filesystem::recursive_directory_iterator(documents)) {
            // The whole file name must match, and a name that is found in several folders is
            // measured each time.
            if (std::ranges::count(names, file.filename().string()) > 0) measureTextOf(file);
        }
    });
}

}  // namespace folioport::tools
