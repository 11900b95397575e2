/*
 * Checks the TrueType writer, both when it repairs a font and when it reduces it to some glyphs.
 * Most tests damage a MadeFont, whose tables are simple enough to predict, rewrite it and let
 * FreeType read the result. Installed fonts serve for renaming, subsets, collections and CFF
 * outlines. Rewritten files mostly pass through checked(), which verifies the checksum of the
 * whole file and hands it on.
 */
#include <gtest/gtest.h>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "platform/files/files.h"
#include "tests/graphics/fontfiles/JudgedFace.h"
#include "tests/graphics/fontfiles/MadeFont.h"

namespace folioport::graphics {
namespace {

using Shape = std::vector<long>;

// The advance of 500 that MadeFont gives all glyphs, then the three corners as x and y.
Shape triangleShape(long side) { return {500, 0, 0, side, 0, side, side}; }

// Adds up the file as big-endian 32-bit words, modulo 2^32. The adjustment stored in "head" is
// chosen so that a finished font gives this constant; a byte changed afterwards breaks it.
std::string checked(std::string file) {
    std::uint32_t sum = 0;
    for (std::size_t byte = 0; byte < file.size(); ++byte)
        sum += std::uint32_t{std::uint8_t(file[byte])} << (24 - byte % 4 * 8);
    EXPECT_EQ(sum, 0xB1B0AFBA);
    return file;
}

std::string repaired(const MadeFont& made) {
    const std::string file = made.bytes();
    return checked(CFontFileTrueType::fromBuffer(file)->writeRepaired());
}

TEST(TrueTypeRewriter, AddsWhatIsMissingOrEmptyAndThenLeavesTheFontAlone) {
    MadeFont made = MadeFont::of({triangle(100), triangle(200), triangle(300)});
    // Empty tables count as missing: "post" is filled, while "kern", which a font can do without,
    // is dropped.
    made.tables["post"] = made.tables["kern"] = "";
    const std::string file = repaired(made);

    const auto font = CFontFileTrueType::fromBuffer(file);
    // "hmtx" grows from 8 bytes to 12, four for each of the three glyphs.
    for (const auto& [tag, size] : {std::pair("cmap", 36), {"name", 8}, {"post", 32}, {"OS/2", 86}, {"hmtx", 12}}) {
        EXPECT_EQ(font->tableBytes(tag).size(), size) << tag;
    }
    // The directory header: 10 tables, then the search fields derived from it. The largest power
    // of two within 10 is 8, so 8 * 16 = 128, its logarithm is 3, and (10 - 8) * 16 = 32.
    EXPECT_EQ(file.substr(4, 8), words({10, 128, 3, 32}));
    EXPECT_EQ(JudgedFace(file).shape(2), triangleShape(300));

    // The tail would be lost in any rewrite, so its survival shows that a complete font is
    // returned byte for byte.
    const std::string withTail = file + "tail";
    EXPECT_EQ(CFontFileTrueType::fromBuffer(withTail)->writeRepaired(), withTail);
    EXPECT_EQ(CFontFileTrueType::fromBuffer(withTail)->writeSubset(), withTail);
}

TEST(TrueTypeRewriter, PutsGlyphsInOrder) {
    const std::string glyf = triangle(100, 50) + triangle(200, 50) + triangle(300, 50);
    const Shape empty{500};
    // A glyph starts at its own offset even if the next offset is smaller. In the first case glyph
    // 1 starts at 100 though the list ends with 50, and still gives the third triangle. In the
    // last case glyph 1 has only the ten zero bytes from 40 to 50 and becomes empty.
    const std::pair<std::vector<int>, std::vector<Shape>> cases[] = {
        {{0, 100, 50}, {triangleShape(100), triangleShape(300)}},
        {{100, 50, 50, 0, 150}, {triangleShape(300), empty, triangleShape(200), triangleShape(100)}},
        {{0, 100, 50, 100}, {triangleShape(100), triangleShape(300), triangleShape(200)}},
        {{0, 40, 50, 100}, {triangleShape(100), empty, triangleShape(200)}}};
    for (const auto& [offsets, shapes] : cases) {
        const JudgedFace face(repaired(MadeFont(glyf, offsets)));
        for (std::size_t glyph = 0; glyph < shapes.size(); ++glyph) {
            EXPECT_EQ(face.shape(glyph), shapes[glyph]) << testing::PrintToString(offsets) << glyph;
        }
    }
}

TEST(TrueTypeRewriter, TakesLongOffsetsWhenPaddingNeedsThem) {
    std::vector<std::string> glyphs(4300, triangle(100));
    // Six bytes are too short even for the ten-byte header of a glyph. The total of 128,976 bytes
    // fits short offsets, but at 32 bytes per triangle it exceeds their 131,070.
    glyphs.front() = "stump!";
    glyphs.back() = triangle(200);
    EXPECT_EQ(JudgedFace(repaired(MadeFont::of(glyphs))).shape(4299), triangleShape(200));
}

TEST(TrueTypeRewriter, MendsCountsAndLengths) {
    MadeFont made = MadeFont::of({triangle(100), triangle(200), triangle(300)});
    // Three offsets are left, enough for two glyphs, though "maxp" still says three.
    made.tables["loca"].resize(6);
    // The subtable starts at byte 12 and claims 12 bytes, but the table ends at byte 16.
    made.tables["cmap"] = words({0, 1, 3, 1, 0, 12, 6, 12});
    // This tag sorts right after "cmap", so its bytes follow in the file and complete the
    // subtable, which maps "A" to glyph 1.
    made.tables["cmaq"] = words({0, 'A', 1, 1});  // the rest of the subtable
    const JudgedFace face(repaired(made));
    EXPECT_EQ(face.get()->num_glyphs, 2);
    EXPECT_EQ(FT_Get_Char_Index(face.get(), 'A'), 1);
}

TEST(TrueTypeRewriter, GivesANewNameAndNewCodes) {
    const auto font = CFontFileTrueType::loadFile(liberationSans);
    // The index is the code, so code 2 shows glyph 41.
    const CFontFileTrueType::CodeMap codes{0, 40, 41};
    const JudgedFace face(checked(font->writeRepaired("Renamed", &codes)));
    EXPECT_STREQ(face.get()->family_name, "Renamed");
    EXPECT_STREQ(face.get()->style_name, "Regular");
    ASSERT_EQ(FT_Select_Charmap(face.get(), FT_ENCODING_MS_SYMBOL), 0);
    EXPECT_EQ(FT_Get_Char_Index(face.get(), 2), 41);
}

TEST(TrueTypeRewriter, KeepsThePartsOfParts) {
    const std::string file =
        MadeFont::of({"", composite(2, 0), composite(0, 3), triangle(300), triangle(400), composite(5, 5)}).bytes();
    // Glyph 1 needs 2, which needs 3, so both must stay although they are not asked for. Glyph 5
    // contains itself, which must not keep the search going forever.
    const std::uint16_t glyphs[] = {1, 5};
    const JudgedFace face(checked(CFontFileTrueType::fromBuffer(file)->writeSubset(nullptr, glyphs)));
    EXPECT_EQ(face.shape(1), triangleShape(300));
    // Glyph 4 is used by nothing: its number remains, but it loses both outline and advance.
    EXPECT_EQ(face.shape(4), Shape{0});
}

TEST(TrueTypeRewriter, MakesSubsetsOfOnlyWhatDraws) {
    const auto font = CFontFileTrueType::loadFile(liberationSans);
    const JudgedFace whole(readFile(liberationSans));
    const std::uint16_t glyphs[] = {std::uint16_t(FT_Get_Char_Index(whole.get(), U'é'))};
    const CFontFileTrueType::CodeMap codes{0, glyphs[0]};
    const std::string file = checked(font->writeSubset(&codes, glyphs));

    const JudgedFace subset(file);
    // Glyphs keep their numbers in a subset, so the same index works in both fonts.
    EXPECT_EQ(subset.shape(glyphs[0]), whole.shape(glyphs[0]));
    EXPECT_FALSE(FT_HAS_GLYPH_NAMES(subset.get()));
    for (const char* tag : {"GPOS", "GSUB", "kern"}) EXPECT_FALSE(CFontFileTrueType::fromBuffer(file)->findTable(tag));
    EXPECT_LT(file.size(), font->bytes().size() / 10);
}

TEST(TrueTypeRewriter, MakesAFontOfOneFaceOfACollection) {
    const JudgedFace original(readFile(chineseCollection), 1);
    // The second face becomes a font file of its own, with its glyph numbers unchanged.
    const JudgedFace face(checked(CFontFileTrueType::loadFile(chineseCollection, 1)->writeRepaired()));
    EXPECT_EQ(face.get()->num_faces, 1);
    EXPECT_STREQ(face.get()->family_name, "WenQuanYi Micro Hei Mono");
    const int glyph = FT_Get_Char_Index(face.get(), U'中');
    EXPECT_EQ(face.shape(glyph), original.shape(glyph));
}

TEST(TrueTypeRewriter, PassesCffOutlinesThrough) {
    const std::string file = readFile(nimbusSans);
    // The repair handles TrueType outlines only and gives an empty result here, whereas a subset
    // falls back to the whole file.
    EXPECT_EQ(CFontFileTrueType::fromBuffer(file)->writeRepaired(), "");
    EXPECT_EQ(CFontFileTrueType::fromBuffer(file)->writeSubset(), file);

    // A collection whose only face has its directory at the end.
    const std::size_t directorySize = sfnt::headerSize + bigEndianAt(file, 4, 2) * sfnt::tableRecordSize;
    // The 16-byte collection header replaces the first 16 bytes of the font, so the tables stay
    // where their records say. The directory then starts exactly at the old file size, which is
    // entered at byte 12 as the offset of the face.
    std::string collection = "ttcf" + words({1, 0, 0, 1, 0, 0}) + file.substr(16) + file.substr(0, directorySize);
    putBigEndian(collection, 12, file.size());
    const std::string alone = checked(CFontFileTrueType::fromBuffer(collection)->writeSubset());
    EXPECT_TRUE(alone.starts_with("OTTO"));
    EXPECT_EQ(JudgedFace(alone).shape(40), JudgedFace(file).shape(40));
}

}  // namespace
}  // namespace folioport::graphics
