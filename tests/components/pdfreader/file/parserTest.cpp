/*
 * Feeds byte strings to PdfParser and compares the objects it returns, printed as text, with the
 * expected ones. One table of cases serves whole strings, strings handed over byte by byte and the
 * seeds for fuzzing, so a new row gets all three. Two further tests look at deep nesting and at
 * where the stream stands after a command.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

std::string objectsOf(Stream&& bytes, const XrefTable* xref) {
    PdfParser parser(bytes, xref);
    std::string text;
    for (PdfObject object; !(object = parser.parseObject()).isEof();) text += printed(object) + "|";
    return text;
}

// In <414> the missing last digit counts as 0, so the bytes are 0x41 0x40, printed A@. In \0618
// the octal escape ends after three digits: 061 is the character 1, and the 8 stands for itself.
const std::pair<std::string, std::string> parserCases[] = {
    {"12 +1 -.5 3.1-4 . - 5. 1e3 4294967297 7w", "12|1|-0.5|3.14|0|0|5|1|e3|4294967297|7|w|"},
    {"9223372036854775807 -9223372036854775808 9223372036854775808 123456789012345678901234567890",
     "9223372036854775807|-9223372036854775808|9.22337e+18|1.23457e+29|"},
    {"(a(b)c) (a\\)b) (\\101\\0618\\q\\n) (a\\\r\nb\rc) (open\\", "(a(b)c)|(a)b)|(A18q\n)|(ab\rc)|(open)|"},
    {"<48 65 6C6c6F> <414> <4G> <> <41", "(Hello)|(A@)|(@)|()|(A)|"},
    {"/A#42 /A#4/B /#zz / /" + std::string(200, 'n'), "/AB|/A#4|/B|/#zz|/|/" + std::string(200, 'n') + "|"},
    {"true%comment\rfalse null nulls T* ' ) { > %end", "true|false|null|nulls|T*|'|<error>|<error>|<error>|"},
    {"1 0 R 1 0 2 0 R 3 4 RG [1 2 3 R]", "1 0 R|1|0|2 0 R|3|4|RG|[1 2 3 R]|"},
    {"<< /Type /Page 5 /X 1 >> << /A >> 7 << /B [1", "<< /Type /Page /X 1 >>|<< /A null >>|7|<< /B [1] >>|"},
    {"<< /A [<< /B 1 2 endobj 3 << /C endobj", "<< /A [<< /B 1 >>] >>|endobj|3|<< >>|endobj|"},
};

TEST(PdfParser, ReadsTheSameObjectsHoweverTheBytesCome) {
    const auto document = opened(onePageFile(""));
    for (const auto& [text, expected] : parserCases) {
        EXPECT_EQ(objectsOf(MemoryStream(text), &document.xrefTable()), expected);
        // Trickle overwrites its window with each byte, so a token that still pointed into the
        // previous window would come out wrong here.
        EXPECT_EQ(objectsOf(Trickle(std::string(text), 1), &document.xrefTable()), expected);
    }
    EXPECT_EQ(parsed("0.1").asNumber(), 0.1);
    EXPECT_EQ(parsed("595.276").asNumber(), 595.276);
    EXPECT_TRUE(std::isfinite(parsed(std::string(400, '9')).asNumber()));
}

TEST(PdfParser, CutsDeepNestingAndGoesOnBehindIt) {
    // The outer array is the first of the 500 levels that are kept. The brackets below them must
    // still be matched, or the 7 would not be element 1 of the outer array.
    const PdfObject outer = parsed("[" + std::string(50'000, '[') + std::string(50'000, ']') + " 7]");
    EXPECT_EQ(outer.arrayElement(1).asInt(), 7);
    int depth = 0;
    for (const PdfObject* array = &outer; array->isArray(); array = &array->arrayElement(0)) ++depth;
    EXPECT_EQ(depth, 500);
}

TEST(PdfParser, StandsAtTheDataOfAnInlineImageAndGoesOnAnywhere) {
    MemoryStream bytes("BI /W 1 ID  (% EI Q");
    PdfParser parser(bytes);
    while (!parser.parseObject().isCommandOf("ID")) ASSERT_NE(bytes.peekByte(), Stream::end);
    // The parser may not read ahead past ID, because raw image bytes follow it. Taken as a token,
    // the parenthesis would open a string that swallows EI.
    EXPECT_EQ(bytes.readAll(3), " (%");
    EXPECT_TRUE(parser.parseObject().isCommandOf("EI"));
}

TEST(PdfParser, SurvivesFuzzing) {
    const auto document = opened(onePageFile(""));
    std::vector<std::string> seeds;
    for (const auto& [text, expected] : parserCases) seeds.push_back(text);
    fuzz(seeds, 5000, [&](std::string_view text) {
        // An odd length passes a table and an even one a null pointer, so references are parsed
        // both ways.
        const XrefTable* xref = text.size() % 2 ? &document.xrefTable() : nullptr;
        EXPECT_EQ(objectsOf(MemoryStream(text), xref), objectsOf(Trickle(std::string(text), 1), xref));
    });
}

}  // namespace
}  // namespace folioport::pdfreader
