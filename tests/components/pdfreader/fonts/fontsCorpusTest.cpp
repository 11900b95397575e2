/*
 * Opens PDFs from the corpus folder and checks two things about their fonts: that the filled text
 * of page 1 holds some known words, and that embedded font programs get loaded. Both tests skip
 * themselves when the folder is absent, so a run without it checks nothing here.
 */
#include <gtest/gtest.h>

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/displayPage.h"
#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/graphics/drawing/NotingRenderer.h"

namespace folioport::pdfreader {
namespace {

TEST(CorpusFonts, DamagedAndOddOnesShowTheirText) {
    if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    const std::pair<std::string, std::string> cases[] = {
        {"bug866395", "l’impayé"},           {"issue11651", "Helloworld"}, {"bug1050040", "Bug 1050040"},
        {"issue13242", "Lorem ipsum dolor"}, {"issue3323", "THANN"},       {"bug920426", "Checkliste Service"}};
    for (const auto& [name, words] : cases) {
        const PdfDocument document(corpus / "pdf" / (name + ".pdf"));
        DrawingContext context;
        const auto taker = make<graphics::NotingRenderer>();
        displayPage(document, 1, context, *taker);
        std::string visible;
        for (const auto& element : taker->elements) {
            // Runs painted in another way than by filling are left out, and the rest are joined
            // without a separator, so a space in the expected words must come from the runs
            // themselves.
            if (element.kind == element.run && element.paint == GlyphRun::fill) visible += element.text;
        }
        EXPECT_TRUE(visible.find(words) != visible.npos) << name << ": " << visible;
    }
}

TEST(CorpusFonts, ProgramsOfAWrongKindOrWithABadDirectoryAreUsed) {
    if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    for (const std::string name : {"issue4668", "bug1186827", "issue8480", "issue6782"}) {
        const PdfDocument document(corpus / "pdf" / (name + ".pdf"));
        DrawingContext context;
        int programs = 0;
        for (const PdfRef ref : document.xrefTable().references()) {
            const PdfObject& object = document.xrefTable().fetch(ref);
            const GrFont* font = object.isDictOfType("Font") ? context.fonts().find(object) : nullptr;
            if (!font || !font->descriptor().program.isStream()) continue;
            EXPECT_TRUE(font->glyphs().program()) << name << ' ' << font->baseName();
            ++programs;
        }
        // Fonts without an embedded program are passed over above, so without this count a file in
        // which no such font was found would pass unchecked.
        EXPECT_GT(programs, 0) << name;
    }
}

}  // namespace
}  // namespace folioport::pdfreader
