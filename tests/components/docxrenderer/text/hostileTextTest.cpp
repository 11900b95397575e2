#include <random>

#include "tests/components/docxrenderer/DrawnDocumentTest.h"
#include "tests/outputOf.h"

namespace folioport::docxrenderer {
namespace {

using HostileText = DrawnDocumentTest;

TEST_F(HostileText, GlyphsAtRandomPlacesGiveASoundDocument) {
    constexpr std::string_view text = "abc<&\x01\xFF 1.";
    begin();
    const auto font = graphics::findFont("Arial", false, false).file;
    std::mt19937 random;
    for (int i = 0; i < 200'000; ++i) {
        const Glyph glyph{0, random() % 2100 / 10.0f, random() % 2800 / 10.0f, 1, 1, std::uint32_t(i % text.size()), 1};
        renderer->SetFontSize(3 + i % 4);
        ASSERT_EQ(renderer->DrawGlyphs({.font = font, .text = text, .glyphs = {&glyph, 1}}), S_OK)
            << renderer->LastError();
    }
    EXPECT_GT(std::ranges::count(textOf(document()), 'a'), 19'000);
    EXPECT_EQ(outputOf("xmllint --noout --huge '" + (pivot() / "word/document.xml").string() + "' 2>&1"), "");
}

}  // namespace
}  // namespace folioport::docxrenderer
