/*
 * Checks three things that PDF encryption and text strings rest on: a stream cipher, the one-byte
 * document encoding in both directions, and the file key drawn from passwords. The tests share no
 * state.
 */
#include <gtest/gtest.h>

#include "components/common/pdf/Rc4.h"
#include "components/common/pdf/pdfDocEncoding.h"
#include "components/common/pdf/standardSecurity.h"

// Whether other programs accept the keys is judged with the files of the PDF writer.

namespace folioport::pdf {
namespace {

TEST(Rc4, givesThePublishedBytesAlsoInPieces) {
    Rc4 cipher("Key");
    EXPECT_EQ(cipher.crypt("Plain"), "\xBB\xF3\x16\xE8\xD9");
    // The cipher goes on where the last call stopped, so these bytes come out only after the five
    // above.
    EXPECT_EQ(cipher.crypt("text"), "\x40\xAF\x0A\xD3");
}

TEST(PdfDocEncoding, differsFromLatin1AtBothEndsOfItsOwnRanges) {
    const std::string text = "˘˜ ~•ž€¡ÿ";
    const std::string bytes = "\x18\x1F ~\x80\x9E\xA0\xA1\xFF";
    EXPECT_EQ(toPdfDocEncoding(text), bytes);
    // Byte 9F has no character and becomes U+FFFD, which in turn has no byte to go back to.
    EXPECT_EQ(fromPdfDocEncoding(bytes + "\x9F"), text + "\uFFFD");
    for (const char* missing : {"я", "\u00A0", "\u00AD", "\uFFFD"}) EXPECT_FALSE(toPdfDocEncoding(missing));
}

TEST(StandardSecurity, theOwnerPasswordLeadsToTheKey) {
    for (const Security& security : {Security{2, 5, -4, "id"}, Security{3, 16, -1324, "id"}}) {
        const std::string entry = ownerEntry(security, "owner", "user");
        const std::string key = fileKey(security, entry, "user");
        // The owner's password gives back the user's password from the entry, and the key is made
        // from that one.
        EXPECT_EQ(fileKey(security, entry, userPasswordIn(security, entry, "owner")), key);
        EXPECT_NE(fileKey(security, entry, userPasswordIn(security, entry, "other")), key);
    }
}

}  // namespace
}  // namespace folioport::pdf
