#include "components/common/encoding/guessEncoding.h"
#include "tests/EnvironmentVariable.h"
#include "tests/FullDisk.h"
#include "tests/components/txt/TxtTest.h"
#include "tests/fuzz/fuzz.h"
#include "tests/outputOf.h"

namespace folioport::txt {
namespace {

using namespace std::string_literals;

const std::string russian =
    "Все счастливые семьи похожи друг на друга. Каждая несчастливая семья несчастлива по-своему. "
    "Всё смешалось в доме Облонских.\n";

class Encodings : public TxtTest {
protected:
    /// By another program's tables.
    std::string encoded(const std::string& text, const std::string& encoding) {
        const std::string file = folder() / "utf8";
        writeFile(file, text);
        outputOf("iconv -f UTF-8 -t " + encoding + " -o '" + file + ".new' '" + file + "'");
        return readFile(file + ".new");
    }
};

std::string repeated(std::string_view text, int count) {
    std::string result;
    while (count-- > 0) result += text;
    return result;
}

TEST_F(Encodings, BlanksTabsAndEmptyLinesComeBack) {
    const std::string text = "\n  one\ttwo  \r\n\r\n<€ & 𝄞>\rlast";
    for (const char* encoding : {"UTF-8", "UTF-16LE", "UTF-16BE", "UTF-32LE", "UTF-32BE"}) {
        SCOPED_TRACE(encoding);
        const std::string expected = "\n  one\ttwo  \n\n<€ & 𝄞>\nlast\n";
        EXPECT_EQ(thereAndBack(encoded("\uFEFF" + text, encoding)), expected);
        if (!std::string(encoding).starts_with("UTF-32")) {
            EXPECT_EQ(thereAndBack(encoded(text, encoding)), expected);
        }
    }
    EXPECT_EQ(outputOf("python3 '" SOURCE_DIRECTORY "/tests/package.py' '" + pivot().string() + "'"), "");
}

TEST_F(Encodings, AreGuessed) {
    const std::string japanese = "吾輩は猫である。名前はまだ無い。どこで生れたかとんと見当がつかぬ。\n";
    const std::pair<std::string, const char*> cases[] = {
        {"café\n", "CP1252"},
        {"Die Bücher kosten 5 € – „so viel“, sagte der Händler, und die Größe ist nicht schön.\n", "CP1252"},
        {russian, "CP1251"},
        {russian, "KOI8-R"},
        {"Їжак і його ґанок\n", "KOI8-U"},
        {"ทำงานให้สำเร็จ และอ่านอย่างละเอียดทุกครั้ง\n", "CP874"},
        {"اين کتاب را با دقت بخوانيد، چون پاسخ همه پرسش ها در آن است.\n", "CP1256"},
        {russian, "CP866"},
        {"Šiandien lietus, todėl išeisime vėliau ir grįšime su mažais šunimis.\n", "CP1257"},
        {"Rīt no rīta būs lietus, tāpēc mēs paliksim mājās.\n", "CP1257"},
        {russian, "UTF-16LE"},
        {japanese, "CP932"},
        {japanese, "ISO-2022-JP"},
        {japanese, "UTF-16BE"},
        {"┌──────┐ Größe für die Tür\n", "CP850"},
        {"L’été, le garçon préfère la mer à la forêt.\n", "MACINTOSH"},
        {"red§green§blue\n", "CP1252"},
        {"CAFÉ® and CAFÉ® or café\n", "CP1252"},
        {"InnenØ 20 mm, 5 €\n", "CP1252"},
        {"Pierre Louÿs\n", "MACINTOSH"},
        {"DUŠAN, ALEŠ, Žoë and Encyclopædia – “it’s so”…\n", "CP1252"},
        {repeated("Only ASCII, for more than a block of the file.\n", 6000) + russian, "CP1251"},
    };
    for (const auto& [text, encoding] : cases)
        EXPECT_TRUE(thereAndBack(encoded(text, encoding)) == text) << encoding << ' ' << text.substr(0, 20);
}

TEST_F(Encodings, ADamagedLetterOrAQuotedSwitchLeavesUtf8) {
    const std::string log = repeated("Grüße aus dem Süden\n", 6000);
    EXPECT_TRUE(thereAndBack("cut \xC3\n" + log) == "cut \uFFFD\n" + log);
    EXPECT_EQ(thereAndBack("\x1B$B$3$s\x1B(B\n" + russian), "$B$3$s(B\n" + russian);
    // But a first block in UTF-8 doesn't speak for all others.
    const std::string german = repeated("Viele Grüße und schöne Tage in Köln, für alle.\n", 6000);
    EXPECT_TRUE(thereAndBack(log + encoded(german, "CP1252")).ends_with(german));
}

TEST_F(Encodings, OfAFewWordsAreGuessed) {
    const std::pair<const char*, const char*> cases[] = {{"今天的会议\n", "GB18030"}, {"今天的會議\n", "BIG5"},
                                                         {"明日の会議\n", "CP932"},   {"明日の会議\n", "EUC-JP"},
                                                         {"내일 회의는\n", "CP949"},  {"Άρτος και κρασί\n", "CP1253"},
                                                         {"ไม่ได้สั่งนี้\n", "CP874"},      {"Grüße\n", "CP1252"}};
    for (const auto& [text, encoding] : cases) EXPECT_EQ(thereAndBack(encoded(text, encoding)), text) << encoding;
}

TEST_F(Encodings, OfOneWordIsThatOfTheUsersLanguage) {
    const EnvironmentVariable all("LC_ALL", "zh_CN.UTF-8");
    for (const auto& [text, encoding] : {std::pair("键盘\n", "GB18030"), {"très\n", "CP1252"}})
        EXPECT_EQ(thereAndBack(encoded(text, encoding)), text);
}

TEST_F(Encodings, DeclaredNamesCountAfterTheMarkIfTheyCanBeTrue) {
    EXPECT_EQ(common::decodeGuessing("\xE4", {"unknown", "", " windows-1251"}), "д");
    EXPECT_EQ(common::decodeGuessing("\uFEFFä", {"windows-1251"}), "ä");
    EXPECT_EQ(common::decodeGuessing("<p>ä", {"utf-16"}), "<p>ä");
    EXPECT_EQ(common::decodeGuessing("äöüß\xFF", {"latin1"}), "äöüß\uFFFD");
    EXPECT_EQ(common::decodeGuessing("ä\xFF", {"utf-8"}), "ä\uFFFD");
    EXPECT_EQ(common::decodeGuessing("这一页有别的编码", {"gb2312"}), "这一页有别的编码");
    EXPECT_EQ(common::decodeGuessing("\xC1\xAA\xCD\xA8", {"gb2312"}), "联通") << "UTF-8 by chance";
    for (const char* name : {"iso-8859-1", "latin1", "us-ascii"})
        EXPECT_EQ(common::decodeGuessing("\x80", {name}), "€");
}

TEST_F(Encodings, NoLineOrCharacterBreaksWhereABlockOfTheFileEnds) {
    constexpr int block = 64 * 1024;
    // U+0A0D has the bytes of both line ends.
    for (const auto& [encoding, unit] : {std::pair{"UTF-8", 1}, {"UTF-16LE", 2}}) {
        for (const int before : {1, 2, 4}) {
            const std::string line(block / unit - before, 'a');
            EXPECT_TRUE(thereAndBack(encoded(line + "\r\n𝄞\u0A0D\r\n", encoding)) == line + "\n𝄞\u0A0D\n");
        }
    }
}

TEST_F(Encodings, ALineOfSeveralBlocksStaysOneParagraph) {
    for (const auto& [encoding, piece] :
         {std::pair{"UTF-8", "𝄞€a"}, {"UTF-16BE", "𝄞a"}, {"CP932", "これは猫です。 "}}) {
        const std::string line = repeated(piece, 30'001) + '\n';
        EXPECT_TRUE(thereAndBack(encoded(line + "b\n" + line, encoding)) == line + "b\n" + line) << encoding;
    }
    const std::string endless(200'000, 'a');
    EXPECT_TRUE(thereAndBack(endless) == endless + '\n');
}

TEST_F(Encodings, TheOptionNamesThemForLoadAndSave) {
    EXPECT_EQ(thereAndBack("\xE4\xE0", encodingOption("1251")), "да\n");
    EXPECT_EQ(saved(encodingOption("866")), "\xA4\xA0\n");
    EXPECT_EQ(saved(encodingOption(" 65001 ")), "да\n");
    EXPECT_EQ(saved(encodingOption("1200")), "\xFF\xFE\x34\x04\x30\x04\n\0"s);
    EXPECT_EQ(thereAndBack("\x34\x04", encodingOption("1200")), "д\n");

    EXPECT_EQ(save(encodingOption("1252")), errorFileFormat);
    EXPECT_EQ(component_->LastError(), "the code page 1252 lacks the character \"д\" (U+0434)");
    for (const char* unknown : {"12345", "-1", "42", "latin"}) {
        EXPECT_EQ(save(encodingOption(unknown)), E_INVALIDARG);
        EXPECT_EQ(load("a", encodingOption(unknown)), E_INVALIDARG);
    }
    EXPECT_EQ(readFile(target()), "д\n");
}

TEST_F(Encodings, ZeroBytesAreNoText) {
    for (const std::string& bytes : {"hello\0world!"s, "a\0b"s, "\0\0\0\0"s, "\uFEFFa\0"s,
                                     "\x89PNG\r\n\x1A\n\0\0\0\rIHDR"s, repeated("line\n", 60'000) + '\0'}) {
        EXPECT_EQ(load(bytes), errorFileFormat) << bytes.substr(0, 20);
        EXPECT_NE(component_->LastError().find("zero bytes"), std::string::npos);
    }
}

TEST_F(TxtTest, LinesAreTypewrittenAndControlCharactersGo) {
    EXPECT_EQ(thereAndBack("a\x01\x1B\x7F\u0085b\fc\n\fd\x1A"), "ab\n\fc\n\fd\n");
    const std::string document = readFile(pivot() / "word/document.xml");
    EXPECT_NE(document.find("<w:br w:type=\"page\"/>"), std::string::npos);
    EXPECT_NE(document.find("w:left=\"1701\""), std::string::npos);
    EXPECT_EQ(document.find("<w:rPr>"), std::string::npos);
    const std::string styles = readFile(pivot() / "word/styles.xml");
    EXPECT_NE(styles.find("w:ascii=\"Courier New\""), std::string::npos);
    EXPECT_NE(styles.find("<w:sz w:val=\"20\"/>"), std::string::npos);
    EXPECT_NE(readFile(pivot() / "word/settings.xml").find("<w:defaultTabStop w:val=\"960\"/>"), std::string::npos);
}

TEST_F(TxtTest, LinesRunInTheirDirections) {
    const std::string text = "שלום (Dan) לכולם\nWindows 10 שלום\n1.2.2024\nC++\n";
    EXPECT_EQ(thereAndBack(text), text);
    const std::string document = readFile(pivot() / "word/document.xml");
    std::string directions;
    for (std::size_t end, begin = 0; (end = document.find("</w:p>", begin)) != document.npos; begin = end + 1)
        directions += document.substr(begin, end - begin).find("<w:bidi ") == document.npos ? '>' : '<';
    EXPECT_EQ(directions, "<<<>");
    EXPECT_NE(document.find(">Windows 10</w:t>"), std::string::npos);
}

TEST_F(TxtTest, NothingStaysNothing) {
    for (const char* bytes : {"", "\uFEFF", "\xFF\xFE", "\n\n", "\f\n"}) EXPECT_EQ(thereAndBack(bytes), "");
    EXPECT_EQ(saved(encodingOption("1200")), "");
}

TEST_F(TxtTest, ACancelOrAFullDiskLeavesTheOlderFile) {
    struct Canceller : ProgressListener {
        void OnProgressEx(std::int32_t, std::int32_t, std::int16_t& cancel) override { cancel = 1; }
    } canceller;
    ASSERT_EQ(load(std::string(1000, 'a')), S_OK);
    writeFile(target(), "older");
    {
        const FullDisk disk(100);
        EXPECT_EQ(save(), errorFileAccess);
    }
    const Subscription subscription = component_->Subscribe(canceller);
    EXPECT_EQ(save(), E_ABORT);
    EXPECT_EQ(readFile(target()), "older");
    EXPECT_EQ(load("a"), E_ABORT);
}

TEST_F(Encodings, DamagedTextsAreReadOrRefused) {
    fuzz(
        {"a\tb\r\n\fc", encoded(russian, "KOI8-R"), encoded("\uFEFF𝄞 a\r\n", "UTF-16BE"), encoded(russian, "UTF-16LE")},
        60, [&](std::string_view bytes) {
            const HRESULT result = load(bytes);
            EXPECT_TRUE(result == errorFileFormat || (result == S_OK && save() == S_OK));
        });
}

}  // namespace
}  // namespace folioport::txt
