/*
 * Checks the PostScript that the font classes write, by running it or reading it back.
 * expectLetters lets Ghostscript measure letters of the converted font and compares advance and
 * box with what FreeType finds in the original. A stricter test converts CFF to Type 1 and
 * compares each glyph's points through FreeType alone. The rest covers hostile names and
 * subroutines, and fuzzed fonts.
 */
#include <algorithm>
#include <numeric>
#include <sstream>

#include <gtest/gtest.h>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/CFontFileType1.h"
#include "graphics/fonts/files/CFontFileType1C.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/text/hexadecimal.h"
#include "tests/fuzz/fuzz.h"
#include "tests/graphics/fontfiles/JudgedFace.h"
#include "tests/graphics/fontfiles/MadeCff.h"
#include "tests/outputOf.h"

#include FT_BBOX_H

namespace folioport::graphics {
namespace {

using namespace std::string_literals;

// Turns the CIDFont "New" into a font "New" that findfont can find. Identity-H reads two bytes per
// letter and takes them as the CID.
const std::string overCidFont = "/New /Identity-H [/New /CIDFont findresource] composefont pop\n";

std::string outputOfPostScript(const std::string& program) {
    const TemporaryFolder folder{std::filesystem::path()};
    // The temporary stream closes at the end of this statement, so the file is complete before
    // Ghostscript starts.
    std::ofstream(folder.path() / "font.ps") << program;
    return outputOf("gs -q -dBATCH -dNOPAUSE -dNODISPLAY " + (folder.path() / "font.ps").string());
}

/// A code of the font "New", and the glyph of the original that it must show.
struct Letter {
    // Raw bytes: one for a simple font, two for a composite one.
    std::string code;
    int glyph;
};

/// Ghostscript draws each, and FreeType the original: they have the same advance and the same box, as far as
/// Ghostscript's scaling is exact.
void expectLetters(const std::string& program, const JudgedFace& original, const std::vector<Letter>& letters) {
    FT_Face face = original.get();
    // At a size of one em in font units, Ghostscript's numbers are directly comparable with
    // FreeType's unscaled ones.
    std::string job = program + "\n/New findfont " + std::to_string(face->units_per_EM) + " scalefont setfont\n";
    for (const Letter& letter : letters) {
        appendHexadecimal(job += '<', letter.code);
        // pathbbox leaves left, bottom, right and top on the stack, and each = prints the
        // uppermost. The output is thus advance, top, right, bottom, left, the order in which the
        // loop below reads it.
        job += "> dup stringwidth pop = newpath 0 0 moveto false charpath flattenpath pathbbox = = = =\n";
    }
    const std::string output = outputOfPostScript(job);
    std::istringstream numbers(output);
    for (const Letter& letter : letters) {
        FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_SCALE);
        FT_BBox box;
        // Takes the true extent of the curves, as does flattenpath, and not that of their control
        // points.
        FT_Outline_Get_BBox(&face->glyph->outline, &box);
        // An empty glyph would match another empty one and prove nothing.
        ASSERT_GT(box.xMax, box.xMin);
        for (const long expected : {face->glyph->advance.x, box.yMax, box.xMax, box.yMin, box.xMin}) {
            double drawn = 0;
            // An error message from Ghostscript is no number, so reading stops here and the whole
            // output is shown.
            ASSERT_TRUE(numbers >> drawn) << output;
            // The tolerance is a hundredth of an em: 10 units for an em of 1000, 20 for one of
            // 2048.
            EXPECT_NEAR(drawn, expected, face->units_per_EM / 100)
                << "glyph " << letter.glyph << " of " << program.substr(0, 80);
        }
    }
}

// Gives 0, the glyph .notdef, if the font lacks the name.
int glyphNamed(const JudgedFace& face, const char* name) { return FT_Get_Name_Index(face.get(), name); }

TEST(PostScriptFonts, TrueTypeDrawsAsBefore) {
    const std::string bytes = readFile(liberationSans);
    const auto font = CFontFileTrueType::fromBuffer(bytes);
    const JudgedFace original(bytes);
    const int g = FT_Get_Char_Index(original.get(), 'g'), zhe = FT_Get_Char_Index(original.get(), U'Ж');
    const CFontFileTrueType::CodeMap codeMap{0, std::uint16_t(g), std::uint16_t(zhe), std::uint16_t(g)};
    // The last name would close a string and run quit if it were written out as it stands. Codes 1
    // and 2 must still draw with it in the list; code 3 is drawn below, without names.
    const EncodingNames names{"", "first", "second", "x) quit ("};
    expectLetters(font->writeType42("New", &names, codeMap), original, {{"\1", g}, {"\2", zhe}});
    expectLetters(font->writeType42("New", nullptr, codeMap), original, {{"\3", g}});

    // With an empty map, the CID is the glyph number itself.
    const std::vector<Letter> identity{{words({g}), g}, {words({zhe}), zhe}};
    expectLetters(font->writeCidType2("New", {}, true) + overCidFont, original, identity);
    expectLetters(font->writeType42Composite("New", {}, false), original, identity);
    // At two bytes per CID the larger map takes 80,000 bytes, more than the 65,535 that a
    // PostScript string can hold, so it has to be split. Its last entry differs from the others to
    // show that the end arrives in place.
    for (const int count : {300, 40'000}) {
        std::vector<std::uint16_t> cidToGid(count, g);
        cidToGid.back() = zhe;
        const std::vector<Letter> mapped{{words({7}), g}, {words({count - 1}), zhe}};
        expectLetters(font->writeCidType2("New", cidToGid, false) + overCidFont, original, mapped);
        expectLetters(font->writeType42Composite("New", cidToGid, true), original, mapped);
    }
    // A font with TrueType outlines has no CFF to convert, which gives an empty program.
    EXPECT_EQ(font->writeCffAsType1("New", nullptr, true), "");
}

TEST(PostScriptFonts, ALargeTrueTypeFontOutgrowsItsShortOffsetsAndItsStrings) {
    // 4300 glyphs of 30 bytes make 129,000 bytes, within the 131,070 that short offsets reach.
    // Padded to 32 bytes they make 137,600, so the offsets must become long. The last glyph is
    // drawn because its offset, 137,568, is beyond the short range.
    MadeFont made = MadeFont::of(std::vector(4300, triangle(700)));  // each is padded by two bytes
    // A single table that is longer than a PostScript string may be.
    made.tables["cvt "] = std::string(70'000, '\0');
    const std::string bytes = made.bytes();
    expectLetters(CFontFileTrueType::fromBuffer(bytes)->writeCidType2("New", {}, false) + overCidFont,
                  JudgedFace(bytes), {{words({4299}), 4299}});
}

TEST(PostScriptFonts, CffDrawsAsBefore) {
    const std::string bytes = readFile(nimbusSans);
    const auto font = CFontFileTrueType::fromBuffer(bytes);
    const JudgedFace original(bytes);
    const int g = glyphNamed(original, "g"), eth = glyphNamed(original, "eth");
    const EncodingNames names{"", "eth"};
    expectLetters(font->writeCffAsType1("New", nullptr, true), original, {{"g", g}});
    expectLetters(font->writeCffAsType1("New", &names, false), original, {{"\1", eth}});
    const int last = font->glyphCount() - 1;
    // This font is not CID-keyed, so the SIDs of its charset serve as CIDs: "g" has SID 72.
    const std::vector<Letter> byCharset{{words({72}), g}, {words({font->cffOutlines()->charset()[last]}), last}};
    expectLetters(font->writeCffAsCidType0("New") + overCidFont, original, byCharset);
    expectLetters(font->writeCffAsComposite("New"), original, byCharset);
    EXPECT_EQ(font->writeType42("New", nullptr, {}), "");

    const std::string keyed = MadeCff::cidKeyed().bytes();
    // The font has only glyphs 0 to 2: for a bare CID-keyed CFF, FreeType takes the number to load
    // as a CID, so code and glyph are the same here.
    const std::vector<Letter> byCid{{words({5}), 5}, {words({3}), 3}};
    expectLetters(CFontFileType1C::fromBuffer(keyed)->writeCidType0("New") + overCidFont, JudgedFace(keyed), byCid);
    expectLetters(CFontFileType1C::fromBuffer(keyed)->writeComposite("New"), JudgedFace(keyed), byCid);
}

TEST(PostScriptFonts, Type1TakesAnotherEncoding) {
    const std::string bytes = readFile("/usr/share/fonts/type1/urw-base35/C059-Italic.t1");
    const JudgedFace original(bytes);
    const std::string program = CFontFileType1(bytes).writeWithEncoding({"", "eth"});
    // The program still defines the font under its own name, so it is registered again as "New"
    // for expectLetters.
    expectLetters(program + "\n/New /C059-Italic findfont definefont pop", original,
                  {{"\1", glyphNamed(original, "eth")}});
}

/// Its glyphs from "A" on use every operator that draws, and all ways to tell a width.
MadeCff cffOfAllOperators() {
    const auto with = [](std::vector<int> operands, const std::string& operation) {
        return cffNumbers(operands) + operation;
    };
    const auto counting = [&](int count, const std::string& operation) {
        std::vector<int> operands(count);
        std::iota(operands.begin(), operands.end(), 11);
        return with({7, 9}, "\x15") + with(operands, operation) + with({-3000}, "\x07") + '\x0E';
    };
    const std::string halfMove = "\xFF\0\x64\x80\0\x16"s;  // by 100.5
    // Widths in glyphs are relative to the 100 set here, so 40 means 140; a glyph that tells none
    // is 500 wide. With few subroutines, 107 is added to a call's number: -107 calls the first.
    // The local subroutine calls the global one, which leaves 300 on the stack for the line that
    // follows in the glyph.
    MadeCff made{.glyphs = {"\x0E", cffTriangle(100), cffTriangle(200)},
                 .privateEntries = with({100}, "\x15"),
                 .subroutines = {with({-107}, "\x1D") + '\x0B'},
                 .globalSubroutines = {with({300}, "\x0B")}};
    // Several operators appear with different operand counts, since the count decides how they are
    // read: an odd operand may bend the start or end of a curve, or tell the width. In the masked
    // glyph, one stem and eight implied by the 16 operands make nine hints, so the mask takes two
    // bytes. They equal the end operator, which would cut the glyph short if miscounted. The two
    // half moves must add up to 201, not to two rounded steps.
    made.glyphs.insert(made.glyphs.end(),
                       {counting(4, "\x05"),
                        counting(3, "\x06"),
                        counting(4, "\x07"),
                        counting(12, "\x08"),
                        counting(14, "\x18"),
                        counting(10, "\x19"),
                        counting(9, "\x1A"),
                        counting(8, "\x1A"),
                        counting(9, "\x1B"),
                        counting(9, "\x1E"),
                        counting(13, "\x1F"),
                        counting(8, "\x1F"),
                        counting(7, "\x0C\x22"),
                        counting(13, "\x0C\x23"),
                        counting(9, "\x0C\x24"),
                        counting(11, "\x0C\x25"),
                        with({40, 50}, "\x04") + with({-107}, "\x0A") + with({-200}, "\x06") + with({5}, "\x16") +
                            with({9, 9}, "\x07\x0E"),
                        with({40, 0, 20, 100, -20}, "\x01") + with({0, 20}, "\x03") + cffTriangle(1500),
                        with({0, 20}, "\x12") + with(std::vector(16, 10), "\x13\x0E\x0E") + cffTriangle(300),
                        with({40, 10, 200, 'A', 'B'}, "\x0E"),
                        halfMove + halfMove + cffTriangle(100)});
    // Names the glyphs from SID 34, "A", onwards. Glyph 22, built from the letters A and B,
    // thereby becomes "V", which the comparison of points treats apart.
    made.charset = '\2' + words({34, 99});
    return made;
}

TEST(PostScriptFonts, EveryCffGlyphKeepsItsPoints) {
    const std::string real(CFontFileTrueType::loadFile(nimbusSans)->tableBytes("CFF "));
    for (const std::string& bytes : {cffOfAllOperators().bytes(), real}) {
        const JudgedFace original(bytes), converted(CFontFileType1C::fromBuffer(bytes)->writeType1({}, nullptr, false));
        for (int glyph = 0; glyph < original.get()->num_glyphs; ++glyph) {
            const std::string name = original.glyphName(glyph);
            // The two parts of an accented glyph come in either order.
            const auto before = original.shape(glyph), after = converted.shape(glyphNamed(converted, name.c_str()));
            EXPECT_TRUE(name == "V" ? std::ranges::is_permutation(before, after) : before == after) << name;
        }
    }
}

TEST(PostScriptFonts, AHostileFontAddsNoCommandsAndEnds) {
    // As the first subroutine, this calls itself without end.
    const std::string callFirst = cffNumbers({-107}) + '\x0A';
    MadeCff made{.glyphs = {"\x0E", cffTriangle(100), callFirst, cffNumbers({-106}) + '\x0A', "\x0E"},
                 .strings = {") quit (\\\nquit", "x quit"},
                 .topEntries = cffNumbers({391}) + '\0' + cffNumbers({391}) + '\1',
                 .charset = '\0' + words({34, 35, 36, 392}),
                 .subroutines = {callFirst}};
    // Subroutine 1 calls 2 and so on up to 8, which calls one that does not exist. The nesting is
    // only eight deep, within the ten levels that Type 2 allows, yet subroutine 8 would run 100^7
    // times. A limit on depth alone does not end this.
    for (int next = 2; next < 10; ++next) {  // each calls the next a hundred times
        std::string calls;
        for (int call = 0; call < 100; ++call) calls += cffNumbers({next - 107}) + '\x0A';
        made.subroutines.push_back(calls);
    }
    const std::string bytes = made.bytes();
    // The notice must come back unchanged. Of the five glyphs only .notdef and "A" remain: the two
    // with runaway calls and the one with the unusable name are left out. The space in the font
    // name becomes a hyphen.
    EXPECT_EQ(outputOfPostScript(CFontFileType1C::fromBuffer(bytes)->writeType1("a b", nullptr, true) +
                                 "/a-b findfont dup /FontInfo get /Notice get = /CharStrings get length ="),
              made.strings[0] + "\n2\n");
}

TEST(PostScriptFonts, Fuzz) {
    MadeCff encoded = cffOfAllOperators();
    encoded.encoding = "\x81\1a\5\1b\0\x25"s;
    // Glyphs 1 and 2 contain each other, so following the parts must end by itself.
    const std::string trueType = MadeFont::of({triangle(100), composite(0, 2), composite(1, 0)}).bytes();
    fuzz({encoded.bytes(), MadeCff::cidKeyed().bytes(), MadeCff::cidKeyed().inOpenType(), trueType}, 1500,
         [](std::string_view bytes) {
             if (const auto font = CFontFileType1C::fromBuffer(bytes)) {
                 font->writeType1({}, nullptr, true);
                 // A damaged charset can name CIDs up to 65,535; the bound keeps such large maps
                 // out of this step.
                 if (font->cidToGidMap().size() < 1000) font->writeCidType0("New");
             }
             if (const auto font = CFontFileTrueType::fromBuffer(bytes)) {
                 font->writeCidType2("New", {}, true);
                 font->writeCffAsComposite("New");
             }
         });
}

}  // namespace
}  // namespace folioport::graphics
