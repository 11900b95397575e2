/*
 * Checks how a document's encoders and ToUnicode objects are made, found again and extended.
 * Custom encoders give out codes of one byte, and references to them must stay valid while further
 * ones are added.
 */
#include <gtest/gtest.h>

#include "components/pdfwriter/calls/fonts/DocumentEncoders.h"
#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {
namespace {

std::string charactersFrom(char32_t first, int count) {
    std::string text;
    while (count-- > 0) appendUtf8(text, first++);
    return text;
}

TEST(DocumentEncoders, ExtendTheLatestCustomEncoderWhileItHasRoom) {
    DocumentEncoders encoders;
    // Codes start at 1 in the order of first use, so a, b and c get 1 to 3. A code not yet given
    // out reads as □, which doesn't make □ itself encodable.
    const CPdfEncoder& first = encoders.GetEncoderForText("abca");
    EXPECT_EQ(first.GetUnicode(4), U'□');
    EXPECT_FALSE(first.TryEncodeText("□"));
    EXPECT_EQ(&encoders.GetEncoderForText("ab𝐀□"), &first);
    EXPECT_EQ(first.TryEncodeText("□𝐀ca"), "\5\4\3\1");

    EXPECT_EQ(encoders.GetEncoderForText(charactersFrom(0x400, 249)).name(), "CMap1");
    // The encoder now has 5 + 249 = 254 codes. This text goes to a new one as a whole, and the z
    // leaves no trace in the first.
    EXPECT_EQ(encoders.GetEncoderForText("az").name(), "CMap2");
    EXPECT_FALSE(first.TryEncodeText("z"));
    EXPECT_EQ(&encoders.GetEncoderForText("a"), &first);

    // There are only 255 codes, so the last 45 characters get none.
    const CPdfEncoder& full = encoders.GetEncoderForText(charactersFrom(0x4E00, 300));
    EXPECT_TRUE(full.TryEncodeText(charactersFrom(0x4E00, 255)));
    EXPECT_FALSE(full.TryEncodeText(charactersFrom(0x4E00, 256)));
}

TEST(DocumentEncoders, FindToUnicodeObjectsAgain) {
    DocumentEncoders encoders;
    const CPdfToUnicode* data = encoders.AddToUnicodeData("one");
    const CPdfToUnicode* list = encoders.AddToUnicodeFromText(charactersFrom('A', 150));
    EXPECT_EQ(encoders.AddToUnicodeData("one"), data);
    // Finding the older object again doesn't make it the current one.
    EXPECT_EQ(encoders.GetCurrentToUnicode(), list);
    EXPECT_EQ(encoders.FindToUnicode("CMap1"), list);
    EXPECT_EQ(encoders.AddToUnicodeData("two")->name(), "Stream2");
    EXPECT_FALSE(encoders.AddToUnicodeData(""));
    // A bfchar block may have 100 entries at most, so 150 characters take two blocks.
    EXPECT_NE(list->cmapText().find("<64> <00A4>\nendbfchar\n50 beginbfchar\n<65> <00A5>"), std::string::npos);
}

TEST(DocumentEncoders, KnowTheBuiltInOnesByName) {
    DocumentEncoders encoders;
    encoders.SetCurrentEncoder("ISO8859-2");
    EXPECT_THROW(encoders.SetCurrentEncoder("ISO8859-12"), Failure);
    auto& latin2 = static_cast<SingleByteEncoder&>(*encoders.GetCurrentEncoder());
    EXPECT_EQ(latin2.TryEncodeText("AĄ"), "A\xA1");
    // A code beyond one byte must not be cut down to 0xA1.
    EXPECT_EQ(latin2.GetUnicode(0x1A1), 0);
    EXPECT_THROW(latin2.SetDifferences({}), Failure);
}

}  // namespace
}  // namespace folioport::pdfwriter
