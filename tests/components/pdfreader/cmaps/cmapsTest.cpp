#include <random>

#include "components/pdfreader/cmaps/CMapTable.h"
#include "components/pdfreader/cmaps/CMapTokenizer.h"
#include "components/pdfreader/cmaps/CodeToUnicodeMap.h"
#include "components/pdfreader/cmaps/UnicodeOutputMap.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/settings/SettingsTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;
using Cids = std::vector<std::uint32_t>;

Cids cidsOf(const CMapTable& cmap, std::string_view bytes) {
    Cids cids;
    while (!bytes.empty()) {
        const CidCode code = cmap.decodeCid(bytes);
        cids.push_back(code.cid);
        EXPECT_TRUE(code.length >= 1 && code.length <= std::ssize(bytes));
        bytes.remove_prefix(code.length);
    }
    return cids;
}

class CMapsTest : public SettingsTest {
protected:
    std::shared_ptr<const CMapTable> embedded(const std::string& text, std::string_view dictionary = "<<>>") const {
        return CMapTable::load(streamObject(dictionary, text), "Mine", settings_);
    }

    const EngineSettings settings_{pdfrc("cMapDir Mine @/cmaps\ntoUnicodeDir @/cmaps")};
};

TEST(RangeMap, LaterRangesCutEarlierOnes) {
    std::mt19937 random;
    for (int round = 0; round < 200; ++round) {
        RangeMap<int> map;
        std::array<int, 32> expected{};
        for (int value = 100; value < 900; value += 100) {
            const std::uint32_t first = random() % 32, last = random() % 32;
            map.assign(first, last, value);
            for (std::uint32_t code = first; code <= last; ++code) expected[code] = value + code - first;
        }
        for (std::uint32_t code = 0; code < expected.size(); ++code) {
            const auto* range = map.find(code);
            ASSERT_EQ(range ? range->value + int(code - range->origin) : 0, expected[code]);
        }
    }
}

TEST_F(CMapsTest, StandardOnesGiveCidsAndCharacters) {
    const auto cmap = settings_.cmapFor("Adobe-Japan1", "90ms-RKSJ-V");
    EXPECT_EQ(cmap->writingMode(), 1);
    EXPECT_EQ(cidsOf(*cmap, "\x41\x82\xA0\x88\xEA\x81\x41\x82"), (Cids{264, 843, 1200, 7887, 0}));
    EXPECT_EQ(settings_.cmapFor("Adobe-Japan1", "90ms-RKSJ-V"), cmap);

    const auto characters = settings_.cidToUnicode("Adobe-Japan1");
    EXPECT_EQ(characters->text(264) + characters->text(843) + characters->text(1200), "Aあ\u4E00");
    EXPECT_EQ(characters->text(230) + characters->text(1133), "0逢") << "both have variation selectors";
    EXPECT_FALSE(settings_.cidToUnicode("Adobe-Identity"));
}

TEST_F(CMapsTest, EmbeddedOnesKeepTheirSoundEntries) {
    const std::tuple<std::string, std::string, Cids> cases[] = {
        {"begincodespacerange <00> <80> <8140> <9FFC> endcodespacerange begincidrange <81 40> <817E> 633 % <41>\n"
         "<20> <007E> 1 <A040> <A07E> 9 endcidrange begincidchar <41> 5 <4G> 6 <42> x <8141> 7 endcidchar",
         "AB\x81\x7E\x81\x41\xA0\x40\x81",
         {5, 0, 695, 7, 0, 0, 0}},
        {"begincodespacerange <00000000> <FFFFFFFF> begincidrange <00000000> <FFFFFFFF> 1", "\0\1\0\0"s, {65537}},
        {"begincodespacerange <00> <7F> <E08080> <EFBFBF> begincidchar <E0> 5 <63> 6 <E08080> 7",
         "\xE0\x63\x63\x63\xE0\x80\x80",
         {0, 6, 7}},
        {"begincodespacerange <81308130> <FE39FE39> <8140> <FEFE> begincidchar <8140> 5 <81308130> 6",
         "\x81\x20\x81\x40\x81\x30\x81\x30",
         {0, 5, 6}},
        {"begincidrange <0000> <FFFF> 0 endcidrange", "\x01\x23", {291}},
        {"begincidchar <0041> 1 endcidchar /Identity-H usecmap", "\0A\0B\1"s, {1, 66, 0}},
        {"(begincidchar \\) <20> 1) begincodespacerange <00> <FF> endcodespacerange\n"
         "beginbfchar <41> <0024> endbfchar beginbfrange <61> <7A> <0044> endbfrange",
         "A b",
         {36, 0, 69}}};
    for (const auto& [text, bytes, cids] : cases) EXPECT_EQ(cidsOf(*embedded(text), bytes), cids) << text;

    const auto byDictionary = embedded("", "<< /UseCMap /Identity-H /WMode 1 >>");
    EXPECT_EQ(cidsOf(*byDictionary, "\x12\x34"), Cids{0x1234});
    EXPECT_EQ(byDictionary->writingMode(), 1);
    EXPECT_FALSE(embedded("/Unknown usecmap"));
}

TEST_F(CMapsTest, NamesStayInTheirFolderAndRingsEnd) {
    const std::string text = "/Ring usecmap /Ring usecmap begincidchar <41> 5 endcidchar beginbfchar <42> <0062>";
    write("cmaps/Ring", text);
    write("x", text);
    EXPECT_EQ(cidsOf(*settings_.cmapFor("Mine", "Ring"), "A"), Cids{5});
    EXPECT_EQ(CodeToUnicodeMap::parseToUnicode("/Ring usecmap", settings_).text('B'), "b");
    for (const std::string& name : {"../x"s, (folder_.path() / "x").string(), ".."s, ""s, "Ring\0"s}) {
        EXPECT_FALSE(settings_.cmapFor("Mine", name)) << name;
        EXPECT_FALSE(settings_.readToUnicodeFile(name)) << name;
    }
}

TEST_F(CMapsTest, AChainOfStreamsDoesNotSpoilAStandardOne) {
    CMapTable::load(PdfObject::name("90ms-RKSJ-V"), "Adobe-Japan1", settings_, deepestUseCMap);
    EXPECT_EQ(cidsOf(*settings_.cmapFor("Adobe-Japan1", "90ms-RKSJ-V"), "A"), Cids{264});
}

TEST_F(CMapsTest, AMissingFolderFailsOnlyForStandardNames) {
    const EngineSettings settings(pdfrc(""), [] { return std::filesystem::path(); });
    EXPECT_EQ(settings.cmapFor("Adobe-GB1", "Identity-V")->writingMode(), 1);
    EXPECT_FALSE(settings.cmapFor("Adobe-GB1", "WinAnsiEncoding"));
    try {
        settings.cmapFor("Adobe-GB1", "GBK-EUC-H");
        ADD_FAILURE();
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.text(), "the CMap GBK-EUC-H is missing: it comes with the package ghostscript");
    }
}

TEST_F(CMapsTest, WritesItsCodesAsATree) {
    const auto file = folder_.path() / "cmap.xml";
    embedded("begincodespacerange <8140> <817E> begincidchar <41> 5 <8141> 6", "<< /CMapName /A&B >>")->writeXml(file);
    EXPECT_EQ(readFile(file),
              R"(<PDF-CMap collection="Mine" name="A&amp;B"><Vector index="65" isvector="0" cid="5" />)"
              R"(<Vector index="129" isvector="1" cid="0"><Vector index="65" isvector="0" cid="6" /></Vector>)"
              "</PDF-CMap>");
}

TEST_F(CMapsTest, ToUnicodeGoesByTheValueOfCodes) {
    CodeToUnicodeMap map = CodeToUnicodeMap::fromCodeTable(U"\0xxxxxxx"s);
    map.mergeToUnicode(
        "\0 beginbfchar <01> <00660069> <02> <D835DF0B> <0003> <0041> <04> <zz> <05> <0000> <06> <D835>\n"
        "<01> <00660066> <01020304> <42> <08> <0031003200330034003500360037003800390030> endbfchar\n"
        "beginbfrange <10> <12> <00660069> <20> <21> [<0041> <0042> <0043>] <30> <35> [x <0058>]\n"
        "<40> <zz> [<0041> <0042>] <0100> <FFFFFF> <0061> <0101> <0101> <002D>\n"
        "<50> <51> <D835DC65D835DC65> endbfrange"s,
        settings_);
    const std::pair<std::uint32_t, const char*> cases[] = {
        {1, "fi"},  {2, "𝜋"},      {0x50, "𝑥"},       {0x51, "𝑦"},     {3, "A"},     {4, "x"},
        {5, ""},    {6, "\uFFFD"}, {0x01020304, "B"}, {8, "12345678"}, {0x12, "fk"}, {0x21, "B"},
        {0x22, ""}, {0x30, ""},    {0x31, "X"},       {0x40, ""},      {0x101, "-"}, {0x102, "c"}};
    for (const auto& [code, text] : cases) EXPECT_EQ(map.text(code), text) << code;
}

TEST(UnicodeOutputMap, BuiltInOnesEncode) {
    const std::tuple<const char*, std::u32string, std::string> cases[] = {
        {"Latin1", U"é—ﬃ\u00AD`\uF7E9Ж", "\xE9--ffi`\xC9"},
        {"ASCII7", U"Ò`æ½\uF7E9\uF7FF\uF762–", "Oae1/2EYB-"},
        {"Symbol", U"α∀\uF8EB", "a\"\xE6"},
        {"ZapfDingbats", U"✔①→A", "4\xAC\xD5"},
        {"UTF-8", U"€😀\x110000", "€😀"},
        {"UCS-2", U"€😀", "\x20\xAC"}};
    for (const auto& [name, characters, expected] : cases) {
        std::string bytes;
        const auto map = UnicodeOutputMap::builtIn(name);
        for (const char32_t character : characters) bytes += map->encode(character);
        EXPECT_EQ(bytes, expected) << name;
        EXPECT_EQ(map->unicodeOut(), std::string_view(name).starts_with('U')) << name;
    }
}

TEST_F(CMapsTest, Fuzz) {
    const std::vector<std::string> seeds = {
        "/Identity-H usecmap /WMode 1 (a\\)) begincodespacerange <00> <80> <8140> <9FFC> <A0000000> <FFFFFFFF>\n"
        "endcodespacerange begincidrange <8140> <9FFC> 633 endcidrange begincidchar <41> 5 endcidchar",
        "beginbfchar <01> <00660069> <0002> <D835DF0B> endbfchar % x\n"
        "beginbfrange <00> <FF> <00660069> <FFFFFFFE> <FFFFFFFF> [<0041> <0042>] endbfrange",
        "0041 0043 61\r\n00C6 0102030405\n"};
    fuzz(seeds, 3000, [this](std::string_view bytes) {
        cidsOf(*CMapTable::parse(bytes, "Mine", "", settings_), bytes.substr(0, 64));
        for (const auto& map :
             {CodeToUnicodeMap::parseToUnicode(bytes, settings_), CodeToUnicodeMap::parseCidToUnicode(bytes),
              CodeToUnicodeMap::parseUnicodeToUnicode(bytes)}) {
            for (const std::uint32_t code : {0u, 1u, 2u, 0x41u, 0xFFFFFFFFu}) map.text(code);
        }
        UnicodeOutputMap::parse(bytes).encode('B');
    });
}

}  // namespace
}  // namespace folioport::pdfreader
