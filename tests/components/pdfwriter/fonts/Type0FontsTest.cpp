/*
 * Composite fonts are built from a CID font definition, a CMap encoder and a text map, and the
 * saved PDF is checked for look, copied text and entries. The encoder turns codes into CIDs, the
 * definition gives the CIDs their widths and glyphs, and CreateType0 joins the parts. The parts
 * are filled in before that call; afterwards FindOrCreateFont finds the font by their names. Parts
 * of the wrong kind and values out of range are checked by their error codes.
 */
#include "components/pdfwriter/calls/fonts/Type0Font.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "platform/files/bigEndian.h"
#include "tests/components/pdfwriter/fonts/FontsTest.h"

namespace folioport::pdfwriter {
namespace {

using Type0FontsTest = FontsTest;

TEST_F(Type0FontsTest, ShowsAProgramThroughItsOwnCMapAndWidths) {
    const auto file = graphics::CFontFileTrueType::loadFile(liberationSans);
    // The map has two bytes for each of the CIDs 0 to 30, so CID 10 is at bytes 20 and 21. CIDs
    // that the loop doesn't set stay at glyph 0.
    std::string glyphMap(2 * 31, '\0');
    for (const auto& [cid, character] : {std::pair(10, U'Ж'), {11, U'é'}, {25, U'R'}}) {
        putBigEndian(glyphMap, 2 * cid, file->glyphForCode(file->cmapIndexOf(3, 1), character), 2);
    }
    CidFontDef& definition = fonts.AddFontDef(std::make_unique<CidFontDef>("Own"));
    definition.SetCIDFontProgram(liberationSans, CidProgramKind::trueType);
    definition.SetCIDToGIDMapName("Identity");
    // The data takes the place of the name set before it: the entry in the file is a reference and
    // not /Identity.
    definition.SetCIDToGIDMapData(glyphMap);
    // Single widths of neighbouring CIDs are joined in one array, and a longer range is written as
    // first, last and width, hence 10[500 600]20 30 900 31[1] in the file.
    for (const CidFontDef::Width& width : {CidFontDef::Width{10, 10, 500}, {11, 11, 600}, {20, 30, 900}, {31, 31, 1}}) {
        definition.AddWidth(width);
    }
    definition.AddVerticalMetric({10, 10, -900, 250, 800});

    // Codes have one byte up to 7F and two bytes from 80 on, so 81 41 hex is a single code
    // although 41 is also a code by itself.
    const std::string codeSpace = "2 begincodespacerange <00> <7F> <8000> <FFFF> endcodespacerange\n";
    const auto cmapOf = [&](const std::string& entries) {
        return "/CIDInit /ProcSet findresource begin 12 dict begin begincmap /CMapName /Mixed def\n" + codeSpace +
               entries + "\nendcmap CMapName currentdict /CMap defineresource pop end end";
    };
    CMapEncoder& encoder = fonts.encoders().AddEncoder(
        std::make_unique<CMapEncoder>("Mixed", cmapOf("3 begincidchar <20> 10 <41> 11 <8141> 25 endcidchar")));
    encoder.SetCMapInfo({"Mixed", CidSystemInfo::identity()});
    // This is the same mapping in XML, by levels: 129 is 81 hex and leads to a second vector, in
    // which 65, 41 hex, gives CID 25.
    encoder.LoadCMapXml(
        write("cmap.xml", R"(<PDF-CMap name="Mixed"><Vector index="32" cid="10"/><Vector index="65" cid="11"/>
        <Vector index="300" cid="1"/><Vector index="129" isvector="1"><Vector index="65" cid="25"/></Vector></PDF-CMap>)"));
    encoder.SetCodeForUnicode(U'Ж', " ");
    encoder.SetCodeForUnicode(U'𝐑', "\x81\x41");
    const CPdfToUnicode* toUnicode =
        fonts.encoders().AddToUnicodeData(cmapOf("3 beginbfchar <20> <0416> <41> <00E9> <8141> <0052> endbfchar"));

    const CPdfFont& font = fonts.CreateType0(definition, &encoder, toUnicode);
    EXPECT_EQ(&fonts.FindOrCreateFont("Own", "Mixed", "Stream1"), &font);
    // x has no code in this encoder and is dropped.
    EXPECT_EQ(font.encode("𝐑xЖ"), "\x81\x41 ");
    EXPECT_EQ(font.GetFontUnicodeWidth(U'𝐑'), 900);
    const TextExtent extent = font.TextWidth(" A\x81\x41\x7F\x81");
    // The mapped codes give 500 + 600 + 900. 7F has no CID, and the 81 at the end lacks its second
    // byte; each still counts as a character with the default width of 1000, which makes 4000.
    EXPECT_EQ(std::tuple(extent.characters, extent.spaces, extent.width), std::tuple(5, 1, 4000));
    EXPECT_EQ(font.MeasureText("A", 100, {.size = 10}, false).length, 0);

    showApart(font.reference(), {" ", "A", "\x81\x41"});
    save();
    EXPECT_TRUE(looksLike(1, liberationSans, 0, U"ЖéR"));
    EXPECT_EQ(copiedText(1), "ЖéR");
    EXPECT_EQ(entry(1, "DescendantFonts/1"),
              "<</Type/Font/Subtype/CIDFontType2/BaseFont/Own/CIDSystemInfo<</Registry(Adobe)/Ordering(Identity)"
              "/Supplement 0>>/FontDescriptor R/DW 1000/DW2[880 -1000]/W[10[500 600]20 30 900 31[1]]"
              "/W2[10[-900 250 800]]/CIDToGIDMap R>>");
    EXPECT_EQ(entry(1, "DescendantFonts/1/FontDescriptor/FontFile2/Length1"), std::to_string(file->bytes().size()));
}

TEST_F(Type0FontsTest, NamesACMapThatViewersKnow) {
    CidFontDef& definition = fonts.AddFontDef(std::make_unique<CidFontDef>("Noto"));
    definition.SetCIDFontProgram(cidKeyed, CidProgramKind::openTypeCff);
    CMapEncoder& encoder = fonts.encoders().AddEncoder(std::make_unique<CMapEncoder>("Identity-H"));
    encoder.LoadCMapXml(write("cmap.xml", R"(<PDF-CMap name="Identity-H"><Vector index="1" cid="9"/></PDF-CMap>)"));
    // The code is the first two bytes, 1 * 256 + 2 = 258. The XML entry for index 1 has no effect
    // here, and the third byte is not used.
    EXPECT_EQ(encoder.DecodeCID("\1\2\3").cid, 258);

    // The length is given because the code begins with a zero byte, at which a plain C string
    // would end.
    showApart(fonts.CreateType0(definition, &encoder, nullptr).reference(), {std::string("\0\x22", 2)});
    save();
    EXPECT_EQ(entry(1, "Encoding") + entry(1, "DescendantFonts/1/Subtype"), "/Identity-H/CIDFontType0");
    EXPECT_TRUE(looksLike(1, cidKeyed, 0, U"A"));
}

TEST_F(Type0FontsTest, RefusesPartsOfOtherKinds) {
    CidFontDef& definition = fonts.AddFontDef(std::make_unique<CidFontDef>("Cid"));
    fonts.encoders().AddEncoder(std::make_unique<CMapEncoder>("Identity-H"));
    EXPECT_EQ(errorOf([&] { fonts.CreateType0(definition, &fonts.encoders().GetEncoderForText("a"), nullptr); }), 0x28);
    EXPECT_EQ(errorOf([&] { fonts.CreateType0(CPdfFontDef("Outside"), nullptr, nullptr); }), 0x2E);
    // Both parts exist and are of the right kind, but FindOrCreateFont doesn't build a composite
    // font itself. It only finds one that CreateType0 has made.
    EXPECT_EQ(errorOf([&] { fonts.FindOrCreateFont("Cid", "Identity-H"); }), 0x28);
    EXPECT_EQ(errorOf([&] { fonts.FindOrCreateFont("Helvetica", "Identity-H"); }), 0x28);
    EXPECT_EQ(errorOf([&] { fonts.AddFontDef(std::make_unique<CidFontDef>("Cid")); }), 0x0E);
    EXPECT_EQ(errorOf([&] { definition.AddWidth({1, 1, 1e30}); }), 0x57);
    EXPECT_EQ(errorOf([&] { definition.SetCIDFontProgram("/nowhere", CidProgramKind::bareCff); }), 0x17);
}

}  // namespace
}  // namespace folioport::pdfwriter
