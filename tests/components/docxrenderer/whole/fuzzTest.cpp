/*
 * Feeds random choices to a page generator and checks the document that comes of them in three
 * modes: the text must be there once, and no XPath for an unsound part may match.
 */
#include <random>

#include "tests/components/docxrenderer/DrawnDocumentTest.h"
#include "tests/components/docxrenderer/whole/RandomPages.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::docxrenderer {
namespace {

std::vector<std::string> randomChoices() {
    // The engine keeps its default seed, so each run starts from the same twelve strings.
    std::mt19937 random;
    std::vector<std::string> seeds(12, std::string(150, 0));
    for (std::string& seed : seeds) std::ranges::generate(seed, [&] { return static_cast<char>(random()); });
    return seeds;
}

// Word processors refuse a document with one of these, or can't set it.
constexpr const char* unsoundParts[] = {
    "//w:pgSz/@*[(name() = 'w:w' or name() = 'w:h') and (. < 144 or . > 31680)]",
    "//w:pgMar/@*[. < 0]",
    "//w:pgMar[@w:left + @w:right >= ../w:pgSz/@w:w]/@w:left",
    "//w:pgMar[@w:top + @w:bottom >= ../w:pgSz/@w:h]/@w:top",
    "//w:col/@w:w[. <= 0] | //w:col/@w:space[. < 0] | //w:gridCol/@w:w[. <= 0] | //w:framePr/@w:w[. <= 0]",
    "(//w:ind | //w:tab | //w:spacing | //w:framePr | //w:tblpPr | //w:trHeight)/@*[. < -31680 or . > 31680]",
    "//w:sz/@w:val[. < 2 or . > 3276] | //w:w/@w:val[. < 1 or . > 600]",
    "//w:tc[name(*[last()]) != 'w:p'] | //w:tbl[name(following-sibling::*[1]) = 'w:tbl']"};

using DocxRendererFuzz = DrawnDocumentTest;

TEST_F(DocxRendererFuzz, AnyPagesGiveASoundDocumentWithAllTheirText) {
    fuzz(randomChoices(), 10, [&](std::string_view choices) {
        for (const Mode mode : {Mode::pages, Mode::flow, Mode::textOnly}) {
            SCOPED_TRACE(static_cast<int>(mode));
            begin(mode);
            const auto witnesses = RandomPages(*renderer, choices).draw();
            const std::string text = textOf(document());
            for (const auto& [letter, mayBeArt] : witnesses) {
                const auto found = text.find(letter);
                // Only the pages mode may turn letters into art, and then only those the generator
                // marked.
                EXPECT_TRUE(found != text.npos || (mayBeArt && mode == Mode::pages)) << letter;
                // First and last place agree when the letter occurs once, and also when it is
                // missing, as both are npos then. So this line finds just duplicates.
                EXPECT_EQ(text.rfind(letter), found) << letter;
            }
            for (const char* xpath : unsoundParts) EXPECT_EQ(all(xpath), std::vector<std::string>()) << xpath;
        }
    });
}

}  // namespace
}  // namespace folioport::docxrenderer
