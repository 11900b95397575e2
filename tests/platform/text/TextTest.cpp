#include <gtest/gtest.h>

#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/base64.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

using namespace folioport;
using namespace std::string_literals;

TEST(Utf8, ReplacesOnlyWhatIsBroken) {
    const std::pair<std::string, std::string> cases[] = {
        {"plain ASCII, longer than eight bytes", "plain ASCII, longer than eight bytes"},
        {"żółć 東京 𐌲", "żółć 東京 𐌲"},
        {"a\x80 b", "a\uFFFD b"},
        {"cut \xE6\x9D", "cut \uFFFD\uFFFD"},
        {"\xC0\xAF", "\uFFFD\uFFFD"},                        // overlong "/"
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},              // half a surrogate pair
        {"\xF4\x90\x80\x80.", "\uFFFD\uFFFD\uFFFD\uFFFD."},  // above U+10FFFF
        {"12345678\xFF"s + "12345678", "12345678\uFFFD"s + "12345678"},
    };
    for (const auto& [bytes, expected] : cases) {
        EXPECT_EQ(validUtf8(bytes), expected);
        EXPECT_EQ(isUtf8(bytes), bytes == expected) << expected;
        std::string taken;
        for (std::string_view rest = bytes; !rest.empty();) appendUtf8(taken, takeCharacter(rest));
        EXPECT_EQ(taken, expected);
    }
}

TEST(Utf8, GoesThroughUtf16) {
    EXPECT_EQ(toUtf16("a東𐌲"), u"a東𐌲");
    EXPECT_EQ(fromUtf16(u"a東𐌲"), "a東𐌲");
    EXPECT_EQ(fromUtf16(std::u16string{0xD83D, u'x', 0xDE00}), "\uFFFDx\uFFFD");
    EXPECT_EQ(trim(" \t\r\n a\u00A0 \n"), "a\u00A0");
    EXPECT_EQ(trim(" \n "), "");
}

TEST(Numbers, AreReadWholeOrNotAtAll) {
    EXPECT_EQ(parseNumber<int>("+12"), 12);
    EXPECT_EQ(parseNumber<int>("-12"), -12);
    for (const char* text : {"", "+", "+-1", " 1", "1 ", "1.5", "99999999999", "0x1"}) {
        EXPECT_EQ(parseNumber<int>(text), std::nullopt) << text;
    }
    EXPECT_EQ(parseNumber<double>("2.5"), 2.5);
    for (const char* text : {"nan", "inf", "1e999", "2,5"}) EXPECT_EQ(parseNumber<double>(text), std::nullopt) << text;

    const std::pair<const char*, std::int32_t> beginnings[] = {
        {" \n42px", 42},
        {"-7;", -7},
        {"+7", 7},
        {"px", 0},
        {"", 0},
        {"3000000000", 2147483647},
        {"-3000000000", -2147483648},
    };
    for (const auto& [text, number] : beginnings) EXPECT_EQ(leadingNumber(text), number) << text;
}

TEST(Base64, SkipsWhatIsNoDigit) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"QUJD", "ABC"},
        {"QUI=", "AB"},
        {"QQ==", "A"},
        {"Q", ""},
        {"QUJDREVGR0g", "ABCDEFGH"},
        {" QU\r\n  JD\tRE*VG R0hJ\n", "ABCDEFGHI"},
        {"QUJD=QUJD", "ABC"},
        {"+/+/", "\xFB\xFF\xBF"},
    };
    for (const auto& [text, bytes] : cases) EXPECT_EQ(decodeBase64(text), bytes) << text;
}

TEST(CodePage, DecodesEveryKindOfPage) {
    struct Case {
        int page;
        std::string bytes;
        std::string text;
    };
    const Case cases[] = {
        {1252, "caf\xE9 \x80 \x81", "café € \uFFFD"},
        {0, "\xE9", "é"},
        {99999, "\xE9", "é"},
        {-5, "\xE9", "é"},
        {500, "Hello", "Hello"},  // an EBCDIC page is no page for text with ASCII in it
        {1250, "za\xBF\xF3\xB3\xE6", "zażółć"},
        {1251, "\xD3\xE2\xE0\xE6\xE0\xE5\xEC\xFB\xE9 \xEA\xEB\xE8\xE5\xED\xF2!", "Уважаемый клиент!"},
        {1255, "\xF9\xEC\xE5\xED", "שלום"},
        {874, "\xCA\xC7\xD1", "สวั"},
        {437, "\x81\xB3", "ü│"},
        {932, "\x82\xA0x\x83\x5C\xB1\\~", "あxソｱ\\~"},  // the second byte of a pair may look like "\"
        {936, "\xC4\xE3\xBA\xC3\x80", "你好€"},
        {949, "\xB0\xA1", "가"},
        {950, "\xA4\xA4\xB0\xEA", "中國"},
        {1361, "\x88\x61\\", "가\\"},
        {10000, "\x8A\xCA", "ä\u00A0"},
        {10001, "\x82\xA8", "お"},
        {10002, "\xA4\xA4", "中"},
        {10003, "\xB0\xA1", "가"},
        {10008, "\xC4\xE3", "你"},
        {10006, "\x8A", "ä"},
        {10007, "\x80", "А"},
        {10029, "\x8D", "ć"},
        {42, "\x20\xB7\t", "\uF020\uF0B7\t"},
        {65001, "東\xFF", "東\uFFFD"},
        {932, "\x82 a\xFD", "\uFFFD a\uFFFD"},
    };
    for (const Case& entry : cases) {
        std::string text;
        CodePage::of(entry.page).decodeLast(entry.bytes, text);
        EXPECT_EQ(text, entry.text) << entry.page;
    }
}

TEST(CodePage, JoinsPiecesAtAnyPlace) {
    const std::pair<int, std::string> cases[] = {
        {932, "\x82\xA0\x82\xA2 ab\x83\x5C"}, {65001, "aż東𐌲x"}, {1251, "\xD3\xE2 a"}};
    for (const auto& [number, bytes] : cases) {
        const CodePage& page = CodePage::of(number);
        std::string whole;
        page.decodeLast(bytes, whole);
        for (std::size_t cut = 0; cut <= bytes.size(); ++cut) {
            std::string text;
            const std::size_t used = page.decode(std::string_view(bytes).substr(0, cut), text);
            page.decodeLast(std::string_view(bytes).substr(used), text);
            EXPECT_EQ(text, whole) << number << " cut at " << cut;
        }
    }
    std::string text;
    CodePage::of(932).decodeLast("a\x82", text);
    CodePage::of(65001).decodeLast("b\xE6\x9D", text);
    EXPECT_EQ(text, "a\uFFFDb\uFFFD");
}

TEST(CodePage, EncodesWhatItDecodes) {
    for (const int number :
         {437, 874, 932, 936, 949, 950, 1250, 1251, 1252, 1253, 1254, 1255, 1256, 1257, 1258, 10000, 42}) {
        const CodePage& page = CodePage::of(number);
        int count = 0;
        for (char32_t character = 1; character < 0x10000; ++character) {
            std::string bytes;
            if (!page.encode(character, bytes)) {
                ASSERT_TRUE(bytes.empty());
                continue;
            }
            ++count;
            std::string expected, text;
            appendUtf8(expected, character);
            page.decodeLast(bytes, text);
            ASSERT_EQ(text, expected) << number;
        }
        EXPECT_GE(count, page.isDoubleByte() ? 7000 : 200) << number;
    }
    std::string bytes;
    EXPECT_FALSE(CodePage::of(1252).encode(U'中', bytes));
    EXPECT_FALSE(CodePage::of(1252).encode(U'𐌲', bytes));
    EXPECT_FALSE(CodePage::of(1252).encode(replacementCharacter, bytes));
    EXPECT_TRUE(CodePage::of(65001).encode(U'𐌲', bytes));
    EXPECT_EQ(bytes, "𐌲");
}

TEST(DecodeText, KnowsWhatIconvKnows) {
    EXPECT_EQ(decodeText("\xD3\xE2\x98 abcdefgh \xE0", "windows-1251"), "Ув\uFFFD abcdefgh а");
    EXPECT_EQ(decodeText("\xF0\xD2\xC9", "KOI8-R"), "При");
    EXPECT_EQ(decodeText("\x82\xA0\x87\x40", "Shift_JIS"), "あ①");
    EXPECT_EQ(decodeText("\x1B$B$\"\x1B(B.", "ISO-2022-JP"), "あ.");
    EXPECT_EQ(decodeText("a\0\x71\x67\0\xD8z\0b"s, "UTF-16LE"), "a東\uFFFDz\uFFFD");
    EXPECT_EQ(decodeText("\x93q\x94", "ISO-8859-1"), "“q”");
    std::string russian, expected;
    for (int count = 0; count < 5000; ++count) {
        russian += "\xEC\xE8\xF0 ";
        expected += "мир ";
    }
    EXPECT_EQ(decodeText(russian, "cp1251"), expected);
    for (const char* name : {"x-none", "", "-", "UTF-8//IGNORE", "../x", "UTF-8\n"}) {
        EXPECT_THROW(decodeText("a", name), Failure) << name;
    }
}
