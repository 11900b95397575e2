/*
 * Checks CFontFileTrueType against FreeType on installed fonts, and against expected values on
 * small fonts made in memory. Sound fonts must give the same glyphs and advances as FreeType;
 * damaged ones must be refused, cut or repaired. Many tests replace one table of a MadeFont, turn
 * it into a file with bytes and load that with fromBuffer.
 */
#include <random>

#include <gtest/gtest.h>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "platform/files/files.h"
#include "tests/graphics/fontfiles/JudgedFace.h"
#include "tests/graphics/fontfiles/MadeFont.h"

namespace folioport::graphics {
namespace {

TEST(TrueTypeParser, FindsTheGlyphsAndMetricsThatFreeTypeFinds) {
    const std::string withFormat12 = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
    for (const auto& [file, index] :
         {std::pair(liberationSans, 0), {withFormat12, 0}, {chineseCollection, 1}, {nimbusSans, 0}}) {
        SCOPED_TRACE(file);
        const auto font = CFontFileTrueType::loadFile(file, index);
        ASSERT_TRUE(font);
        const JudgedFace judge(readFile(file), index);
        const FT_Face face = judge.get();
        EXPECT_EQ(font->isOpenTypeCff(), file == nimbusSans);
        EXPECT_EQ(font->glyphCount(), face->num_glyphs);
        EXPECT_EQ(font->unitsPerEm(), face->units_per_EM);
        for (const FT_CharMap map : std::span(face->charmaps, face->num_charmaps)) {
            const int cmap = font->cmapIndexOf(map->platform_id, map->encoding_id);
            if (cmap < 0) continue;  // FreeType makes up one for CFF outlines
            EXPECT_EQ(font->cmapPlatform(cmap), map->platform_id);
            EXPECT_EQ(font->cmapEncoding(cmap), map->encoding_id);
            FT_Set_Charmap(face, map);
            // Tries each code below 0x500 and then each 13th. Going beyond 0xFFFF reaches codes
            // that a format 4 table can't hold but format 12 can.
            for (std::uint32_t code = 0; code < 0x20000; code += code < 0x500 ? 1 : 13) {
                ASSERT_EQ(font->glyphForCode(cmap, code), FT_Get_Char_Index(face, code)) << cmap << " " << code;
            }
        }
        for (const int glyph : {0, 40, 77, font->glyphCount() - 1})
            EXPECT_EQ(font->advance(glyph), judge.shape(glyph)[0]);
    }
}

TEST(TrueTypeParser, ReadsSubtablesWithinTheirBounds) {
    struct Case {
        std::string subtable;
        std::uint32_t code;
        int glyph;
    };
    // Format 0 has a header of 6 bytes and one byte for each of 256 codes, 262 in all. The word
    // 0x0007 gives code 0 glyph 0 and code 1 glyph 7.
    const std::string bytes = words({0, 262, 0, 0x0007}, 300);
    // One segment for the codes 10 and 11. The range offset 2 counts from its own place, so it
    // points at the words 0 and 3 behind it. Code 11 gives 3 + 5 = 8, while code 10 stays 0, as
    // the delta is not added to glyph 0.
    const std::string segments = words({4, 0, 0, 2, 0, 0, 0, /* end */ 11, 0, /* start */ 10, /* delta */ 5, 2, 0, 3});
    const Case cases[] = {
        {bytes, 1, 7},
        {bytes, 256, 0},
        {bytes, 0xFFFFFFFF, 0},
        {segments, 9, 0},
        {segments, 10, 0},
        {segments, 11, 8},
        {segments, 12, 0},
        {words({4, 16, 0, 0, 0, 0, 0x7FFF, 0}), 1, 0},
        {words({12, 0, 0, 28, 0, 0, 0xFFFF, 0xFFFF, 0, 1, 0, 2, 0, 9}), 1, 0},  // groups beyond the file
        {words({2, 6, 0}), 1, 0}};
    for (const auto& [subtable, code, glyph] : cases) {
        MadeFont made = MadeFont::of({triangle(100)});
        // One record, for platform 3 and encoding 1, whose subtable begins at 12, right behind
        // these six words. A cmap 1 therefore doesn't exist and must give 0.
        made.tables["cmap"] = words({0, 1, 3, 1, 0, 12}) + subtable;
        const std::string file = made.bytes();
        const auto font = CFontFileTrueType::fromBuffer(file);
        EXPECT_EQ(font->glyphForCode(0, code), glyph) << int(subtable[1]) << " " << code;
        EXPECT_EQ(font->glyphForCode(1, code), 0);
    }
}

TEST(TrueTypeParser, KnowsGlyphsByTheirNames) {
    struct Case {
        std::string post;
        const char* name;
        int glyph;
    };
    // Numbers from 258 on choose the names stored behind them: 258 is "one", 259 is "two". Glyphs
    // 1 and 2 are both called "two", and 2, the one with an outline, is expected.
    const std::string own = words({2, 0}, 32) + words({4, 0, 259, 259, 258});
    // The version with 0x8000 stores the distance from a glyph to its standard name: 2 + 0x23 is
    // 37, "B". A length byte of 7 before three letters leaves the table, so that name isn't found.
    const Case cases[] = {
        {words({1, 0}, 32), "A", 36},   {words({1, 0}, 32), "increment", 168},
        {own + "\3one\3two", "two", 2}, {own + "\3one\3two", "one", 0},  // of a glyph that the font doesn't have
        {own + "\3one\7two", "two", 0}, {words({2, 0x8000}, 32) + words({3, 0x0023, 0x2300}), "B", 2},
        {words({3, 0}, 32), "A", 0}};
    for (const auto& [post, name, glyph] : cases) {
        MadeFont made = MadeFont::of({"", "", triangle(100)});
        made.tables["post"] = post;
        const std::string file = made.bytes();
        EXPECT_EQ(CFontFileTrueType::fromBuffer(file)->glyphForName(name), glyph) << name;
    }
}

TEST(TrueTypeParser, TellsTheEmbeddingPermission) {
    using enum CFontFileTrueType::EmbeddingPermission;
    // -1 makes a font without the table. Of several bits the widest permission counts: 14 is 2 + 4
    // + 8 and gives editable.
    for (const auto& [type, permission] :
         {std::pair(-1, unknown), {0, installable}, {2, restricted}, {6, printAndPreview}, {14, editable}}) {
        MadeFont made = MadeFont::of({triangle(100)});
        if (type >= 0) made.tables["OS/2"] = words({1, 0, 0, 0, type});
        const std::string file = made.bytes();
        EXPECT_EQ(CFontFileTrueType::fromBuffer(file)->embeddingPermission(), permission);
    }
}

TEST(TrueTypeParser, RefusesWhatIsNoFace) {
    EXPECT_FALSE(CFontFileTrueType::loadFile("/nowhere.ttf"));
    EXPECT_FALSE(CFontFileTrueType::loadFile(liberationSans, 1));
    EXPECT_FALSE(CFontFileTrueType::loadFile(chineseCollection, 2));
    EXPECT_FALSE(CFontFileTrueType::loadFile(chineseCollection, -1));
    EXPECT_FALSE(CFontFileTrueType::fromBuffer(MadeFont(triangle(1), {0, 60'000}).bytes()));

    MadeFont made = MadeFont::of({triangle(100)});
    const std::string file = made.bytes();
    const std::size_t lastHeader = CFontFileTrueType::fromBuffer(file)->findTable("maxp")->offset;
    // A file that ends before the smallest maxp is complete must be refused at each length, 0
    // included.
    for (std::size_t size = 0; size < lastHeader + sfnt::maxpMinimumSize; ++size) {
        EXPECT_FALSE(CFontFileTrueType::fromBuffer(file.substr(0, size))) << size;
    }
    made.tables.erase("hmtx");
    EXPECT_FALSE(CFontFileTrueType::fromBuffer(made.bytes()));
}

TEST(TrueTypeParser, LeavesOutOrCutsTablesThatLeaveTheFile) {
    MadeFont made = MadeFont::of({triangle(100)});
    made.tables["cvt "] = "1234";
    std::string file = made.bytes();
    // The records are reached by position, so a table added ahead of these two would shift them.
    putBigEndian(file, sfnt::headerSize + 8, 0x7FFFFFFF);                           // where "cvt " begins
    putBigEndian(file, sfnt::headerSize + sfnt::tableRecordSize + 12, 0xFFFFFFF0);  // how long "glyf" is
    const auto font = CFontFileTrueType::fromBuffer(file);
    ASSERT_TRUE(font);
    EXPECT_FALSE(font->findTable("cvt "));
    EXPECT_EQ(font->findTable("glyf")->offset + font->findTable("glyf")->length, file.size());
    EXPECT_EQ(JudgedFace(font->writeRepaired()).shape(0), JudgedFace(made.bytes()).shape(0));
}

TEST(TrueTypeParser, SurvivesScrambledFonts) {
    MadeFont made = MadeFont::of({triangle(100), composite(0, 2), composite(1, 0)});
    made.tables["cmap"] = words({0, 1, 3, 1, 0, 12, 4, 28, 0, 2, 0, 0, 0, 11, 0, 10, 5, 2, 0, 3});
    made.tables["post"] = words({2, 0}, 32) + words({3, 0, 258, 259}) + "\3one\3two";
    const std::string sound = made.bytes();
    // The font has three glyphs, so 999 is not among them.
    const std::uint16_t glyphs[] = {1, 999};
    std::mt19937 random(1);
    int parsed = 0;
    for (int round = 0; round < 3000; ++round) {
        std::string file = sound;
        for (int change = 0; change < 4; ++change)
            file[random() % file.size()] = random() % 2 ? random() : random() % 4;
        const auto font = CFontFileTrueType::fromBuffer(file);
        if (!font) continue;
        ++parsed;
        font->glyphForCode(0, 11);
        font->glyphForName("two");
        for (const std::string& written : {font->writeRepaired(), font->writeSubset(nullptr, glyphs)}) {
            ASSERT_LT(written.size(), 10 * file.size());
        }
    }
    // If nearly all the fonts were refused, the loop would prove little, so more than a sixth of
    // them must load.
    EXPECT_GT(parsed, 500);
}

}  // namespace
}  // namespace folioport::graphics
