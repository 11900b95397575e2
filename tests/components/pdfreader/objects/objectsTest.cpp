/*
 * Checks the basic PDF objects and text helpers: how values answer when asked for the wrong kind,
 * how dictionaries and references are looked up, how patterns are formatted and how text strings
 * become UTF-8. Damaged or unsuitable input has a defined result here instead of an error.
 */
#include <gtest/gtest.h>

#include "components/pdfreader/objects/textString.h"
#include "tests/components/pdfreader/PdfText.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_view_literals;

TEST(PdfObject, AnswersNothingForTheWrongKindAndTheNearestLimitForALargeNumber) {
    // 4294967297 would become 1 if cut to 32 bits; it must stop at the limit.
    const PdfObject array = parsed("[(text) /Name 4294967297 -99999999999999999999999 2.9]");
    EXPECT_EQ(array.arrayElement(0).asName(), "");
    EXPECT_EQ(array.arrayElement(1).asInt(), 0);
    EXPECT_TRUE(array.dictGet("Key").arrayElement(3).isNull());
    EXPECT_TRUE(array.arrayElement(5).isNull());
    EXPECT_EQ(array.arrayElement(2).asInt(), INT32_MAX);
    EXPECT_EQ(array.arrayElement(3).asInt64(), INT64_MIN);
    EXPECT_EQ(array.arrayElement(4).asInt(), 2);
    EXPECT_EQ(decodedBytes(array), "");
}

// Checking after each append covers small and large dictionaries. From i = 150 the keys repeat,
// and the older value must win. "1a" would sort between existing keys and "z" after them.
TEST(PdfDict, FindsTheFirstOfTwoEqualKeysAtEverySize) {
    PdfDict dict;
    for (int i = 0; i < 200; ++i) {
        dict.append(std::to_string(i % 150), PdfObject::integer(i));
        ASSERT_EQ(dict.get(std::to_string(i % 150)).asInt(), i % 150);
        ASSERT_TRUE(dict.get("1a").isNull() && dict.get("z").isNull());
    }
}

// Object 3 leads through 4 to the text, while 5 refers to itself and ends as null. Without a table
// a reference stays as it is.
TEST(PdfObject, FollowsReferencesToReferencesButNoRing) {
    const auto document = opened(onePageFile("/A 3 0 R /B 5 0 R", {"4 0 R", "(end)", "5 0 R"}));
    EXPECT_EQ(fetched(document, 2).dictGet("A").asString(), "end");
    EXPECT_TRUE(fetched(document, 2).dictGet("B").isNull());
    EXPECT_TRUE(fetched(document, 2).dictGetRaw("A").resolve(nullptr).isRef());
}

// A minus sign aligns numbers to the left but texts to the right, the reverse of their defaults.
TEST(Format, WritesNumbersAndTexts) {
    EXPECT_EQ(format("{0:d} {0:x} {0:o} {0:b} {1:ux}", 255, -1), "255 ff 377 11111111 ffffffff");
    EXPECT_EQ(format("{0:5d}|{0:-5d}|{0:05d}", -42), "  -42|-42  |-0042");
    EXPECT_EQ(format("{0:4s}|{0:-4t}|{1:c}{2:w}|", "ab", 'c', 3), "ab  |  ab|c   |");
    EXPECT_EQ(format("{0:.2f} {1:.2g} {2:.2g} {2:f} {3:.2g} {4:.3f}", 3.14159, 2.5, 20.0, -0.001, 0.0125),
              "3.14 2.5 20 20. -0 0.013");
    EXPECT_EQ(format("{{x}} }"), "{x} }");
}

// Output before the faulty item is kept and the rest dropped, also when an argument is missing.
TEST(Format, EndsWhereThePatternIsWrong) {
    for (const char* pattern : {"a{1:d}b", "a{0d}b", "a{0:q}b", "a{0:db", "a{x", "a{"}) {
        EXPECT_EQ(format(pattern, 1, 2), "a") << pattern;
    }
    EXPECT_EQ(format("{0:d}{1:d}", 1), "1");
}

TEST(TextString, BecomesValidUtf8) {
    EXPECT_EQ(decodeTextString("b\xE4r \xA0"), "bär €");
    // The first pair of surrogates forms one character; the lone one before the odd last byte
    // becomes a single replacement character.
    EXPECT_EQ(decodeTextString("\xFE\xFF\x04\x3F\xD8\x3D\xDE\x00\xD8\x00\x01"sv), "п😀\uFFFD");
    EXPECT_EQ(decodeTextString("\xFF\xFE\x3F\x04"), "п");
    EXPECT_EQ(decodeTextString("\xEF\xBB\xBFп\xFF"), "п\uFFFD");
}

}  // namespace
}  // namespace folioport::pdfreader
