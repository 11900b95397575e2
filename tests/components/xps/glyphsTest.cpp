/*
 * Draws XPS pages made of Glyphs elements and checks where the glyphs land and which font they
 * get. glyphs() writes one element at origin (100, 50) with an em of 20 units, the fixture draws
 * it, and describe() turns the recorded run back into markup units, so that an expectation reads
 * like the markup beside it. The font tests add their own bytes to the package's parts before
 * drawing.
 */
#include "tests/components/xps/XpsTest.h"

namespace folioport::xps {
namespace {

class XpsGlyphs : public XpsTest {
protected:
    static std::string glyphs(const std::string& attributes, const std::string& font = "/sans.ttf") {
        return "<Glyphs Fill='#000000' FontRenderingEmSize='20' OriginX='100' OriginY='50' FontUri='" + font + "' " +
               attributes + "/>";
    }

    /// For each glyph its text, its index and its place in the markup's units: "a=68@100,50".
    static std::string describe(const Drawn& run) {
        std::ostringstream text;
        for (const Glyph& glyph : run.glyphs) {
            // The transform leads to millimetres; 96 / 25.4 turns these into the markup's units of
            // 1/96 inch.
            const graphics::Point place = run.state.transform({glyph.x, glyph.y}) * (96 / 25.4);
            text << (text.tellp() > 0 ? " " : "") << run.text.substr(glyph.textStart, glyph.textLength) << '='
                 << glyph.id << '@' << std::round(place.x) << ',' << std::round(place.y);
        }
        return text.str();
    }
};

// Advances and offsets are hundredths of the em, here 20 units. In ',100' the first "x" moves the
// pen by 20 to 120, then "a" by its own 0.556 em to 131. An offset shifts its own glyph only:
// ',,10,25' gives 102,45, yet the next one stands at 110. Clusters count UTF-16 units, hence (2:1)
// for the clef. With BidiLevel 1 the pen runs left: 100 - 20 = 80, less the width of 10 and the
// offset of 2 gives 68.
TEST_F(XpsGlyphs, IndicesPlaceThem) {
    // In this font "a" is glyph 68 and 0.556 em wide, "x" glyph 91 and 0.5 em wide.
    const std::pair<std::string, std::string> cases[] = {
        {"UnicodeString='ffix' Indices='(3:1)7,80;,50'", "ffi=7@100,50 x=91@116,50"},
        {"UnicodeString='xax' Indices=',100'", "x=91@100,50 a=68@120,50 x=91@131,50"},
        {"UnicodeString='xx' Indices=',,10,25;'", "x=91@102,45 x=91@110,50"},
        {"UnicodeString='ax' Indices='(1:2)5,50;6,0'", "a=5@100,50 =6@110,50 x=91@110,50"},
        {"UnicodeString='𝄞x' Indices='(2:1)9,100'", "𝄞=9@100,50 x=91@120,50"},
        {"UnicodeString='{}{x' Indices='4,50'", "{=4@100,50 x=91@110,50"},
        {"Indices='91;91'", "=91@100,50 =91@110,50"},
        {"UnicodeString='xx' BidiLevel='1' Indices=',100;,,10'", "x=91@90,50 x=91@68,50"},
        {"UnicodeString='xx' IsSideways='true' Indices=',100'", "x=91@115,55 x=91@135,55"},
    };
    for (const auto& [attributes, expected] : cases) {
        const auto elements = drawn(glyphs(attributes));
        // Has to stop the test here, since the next line reads the first element.
        ASSERT_EQ(elements.size(), 1) << attributes;
        EXPECT_EQ(describe(elements[0]), expected);
    }
}

TEST_F(XpsGlyphs, AnObfuscatedFontTellsItsNameAndStyle) {
    const std::string name = "00112233-4455-6677-8899-AABBCCDDEEFF.ODTTF";
    XpsParts parts({page(glyphs("UnicodeString='x' StyleSimulations='ItalicSimulation'", "../" + name + "#0"))});
    std::string& font = parts[name] = graphics::findFont("Liberation Serif", true, false).file->bytes;
    // XORs the first 32 bytes with the name's 16 bytes in reverse: byte 0 with 0xFF, byte 15 with
    // 0x00, byte 16 with 0xFF again.
    for (int i = 0; i < 32; ++i) font[i] ^= static_cast<char>(0x11 * (15 - i % 16));

    const Drawn run = drawn(parts).at(0);
    EXPECT_EQ(run.state.font.name, "Liberation Serif");
    // Bold comes from the font file and italic from StyleSimulations, so the run is slanted but
    // not emboldened.
    EXPECT_EQ(run.state.font.style, IKwRenderer::boldStyle | IKwRenderer::italicStyle);
    // 20 units of 1/96 inch are 15 points.
    EXPECT_NEAR(run.state.font.size * run.state.transform.scale(), 15, 1e-9);
    EXPECT_TRUE(run.slant && !run.embolden);
}

TEST_F(XpsGlyphs, TheFacesOfACollectionShareItsBytes) {
    // The collection's header takes the place of the font's, which moves to the end and serves two faces.
    constexpr std::size_t directorySize = 1024;
    std::string font = sansFont();
    std::string header("ttcf\0\1\0\0\0\0\0\2", 12);
    // Writes the same big-endian offset twice: the font's length, which is where the next line
    // puts the copied directory. It has to be taken before the font grows.
    for (const int shift : {24, 16, 8, 0, 24, 16, 8, 0}) header += static_cast<char>(font.size() >> shift);
    font += font.substr(0, directorySize);
    // The second URI differs in case and asks for face 1, but still means the same part.
    XpsParts parts({page(glyphs("Indices='5'", "/a.ttc") + glyphs("Indices='5'", "/A.TTC#1"))});
    parts["a.ttc"] = font.replace(0, header.size(), header);

    const auto runs = drawn(parts);
    ASSERT_EQ(runs.size(), 2);
    EXPECT_EQ(runs[1].font->faceIndex, 1);
    // Equal addresses show that the second face didn't get a copy of the bytes.
    EXPECT_EQ(runs[1].font->bytes.data(), runs[0].font->bytes.data());
}

// The URIs lead out of the package, to a part that is no font, to a face that isn't there, and
// nowhere. The indices 1 and 2 belong to the font that wasn't found, so they are dropped and the
// glyphs follow from the text.
TEST_F(XpsGlyphs, WithoutTheirFontTheyGetAStandIn) {
    for (const std::string font : {"../../../../etc/passwd", "/a.fdoc", "/sans.ttf#1", ""})
        EXPECT_EQ(describe(drawn(glyphs("UnicodeString='xa' Indices='1;2'", font)).at(0)), "x=91@100,50 a=68@110,50")
            << font;
}

}  // namespace
}  // namespace folioport::xps
