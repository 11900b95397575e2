#include <algorithm>

#include <gtest/gtest.h>

#include "graphics/fonts/tables/StandardFont.h"
#include "graphics/fonts/tables/encodings.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "tests/graphics/fontfiles/JudgedFace.h"
#include "tests/graphics/fontfiles/MadeFont.h"

namespace folioport::graphics {
namespace {

TEST(FontTables, NameGlyphs) {
    const std::pair<const char*, char32_t> characters[] = {
        {"A", 'A'},         {"zukatakana", 0x30BA}, {"afii10017", 0x410},
        {"Asmall", 0xF761}, {"uni0416", 0x416},     {"u1D70B", 0x1D70B},
        {"uniD800", 0},     {"u110000", 0},         {"uni04g6", 0},
        {"a20", 0},         {".notdef", 0},         {"", 0}};
    for (const auto& [name, character] : characters) EXPECT_EQ(GlyphNameToUnicode(name), character) << name;

    const std::pair<char32_t, const char*> names[] = {{0x20AC, "Euro"},    {0x410, "afii10017"}, {0xA0, "space"},
                                                      {0xAD, "hyphen"},    {0x394, "Delta"},     {0x2206, "Delta"},
                                                      {0x3A9, "Omega"},    {0xFB03, "ffi"},      {0, ".notdef"},
                                                      {0x4E00, ".notdef"}, {0x10041, ".notdef"}};
    for (const auto& [character, name] : names) EXPECT_EQ(UnicodeToGlyphName(character), name);

    EXPECT_EQ(dingbatNameToUnicode("a20"), U'✔');
    EXPECT_EQ(unicodeToDingbatName(U'✔'), "a20");
}

TEST(FontTables, HaveTheMacintoshNamesOfFreeType) {
    MadeFont made = MadeFont::of(std::vector(258, triangle(100)));
    made.tables["post"] = words({1, 0}, 32);
    const JudgedFace face(made.bytes());
    ASSERT_EQ(macintoshGlyphNames().size(), 258);
    for (int glyph = 0; glyph < 258; ++glyph) EXPECT_EQ(macintoshGlyphNames()[glyph], face.glyphName(glyph));
}

TEST(FontTables, HoldEncodingsAndStandardFonts) {
    EXPECT_EQ(standardEncoding[0x27], u'’');
    EXPECT_EQ(winAnsiEncoding[0x80], u'€');
    EXPECT_EQ(winAnsiEncoding[0x81], 0);
    EXPECT_EQ(macRomanEncoding[0xDB], u'¤');
    EXPECT_EQ(symbolEncoding['a'], u'α');
    EXPECT_EQ(zapfDingbatsEncoding['4'], u'✔');
    EXPECT_EQ(findCodePage("ISO8859-2")->at(0xA1), u'Ą');
    EXPECT_EQ(findCodePage("KOI8-R")->at(0xC1), u'а');
    EXPECT_FALSE(findCodePage("ISO8859-12"));

    const auto metrics = findStandardFont("Times-Bold")->metrics;
    EXPECT_EQ(std::ranges::lower_bound(metrics, u'W', {}, &CharacterMetric::character)->width, 1000);
    EXPECT_FALSE(findStandardFont("Times"));
}

}  // namespace
}  // namespace folioport::graphics
