/*
 * Opens encrypted documents and checks that the text coming out is the text that went in, or that
 * the right error is reported. Most files are encrypted by rewritten() with command options; for
 * odd dictionaries the test computes the entries and hides the data itself with the functions of
 * pdf::. Nearly all checks go through labelAndContent, which reads one string and one stream, as
 * the two are decrypted separately.
 */
#include <gtest/gtest.h>

#include "components/common/pdf/Rc4.h"
#include "components/common/pdf/standardSecurity.h"
#include "platform/text/hexadecimal.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/file/replaced.h"
#include "tests/components/pdfreader/rewritten.h"

namespace folioport::pdfreader {
namespace {

// With its number, the content ends where a block of the decrypting stream does.
const std::string longContent(2 * 16384 - 17, 'c');

Passwords both(const std::string& password) { return {password, password}; }

// A page that can't be loaded gives the document's error text instead, so a failed comparison
// shows why the file did not open.
std::string labelAndContent(const PdfDocument& document) {
    if (!document.page(1)) return document.errorText();
    return std::string(document.page(1)->attributes().node().dictGet("Label").asString()) +
           decodedBytes(document.page(1)->contents());
}

TEST(Security, OpensWithTheUsersOrTheOwnersPasswordOnly) {
    // The content is 32751 + 1 = 32752 bytes, a multiple of 16, so AES padding takes a whole block
    // of its own that must not show up in the output.
    const std::string expected = "1" + longContent + "1";
    for (const std::string cipher : {"40 --print=n", "128 --use-aes=n --print=none", "128 --use-aes=y --print=none",
                                     "128 --use-aes=n --force-V4 --print=none"}) {
        SCOPED_TRACE(cipher);
        const std::string file = rewritten(fileOfPages(1, longContent),
                                           "--compress-streams=n --encrypt user owner " + cipher + " --annotate=n --");
        const auto user = opened(file, both("user")), owner = opened(file, both("owner"));
        EXPECT_TRUE(labelAndContent(user) == expected && labelAndContent(owner) == expected);
        // The owner may print although the file forbids it, while mayPrint(true) of the table
        // stays false even for the owner.
        EXPECT_TRUE(!user.mayPrint() && user.mayCopy() && owner.mayPrint() && !owner.xrefTable().mayPrint(true));
        EXPECT_TRUE(!user.xrefTable().mayAddNotes() && owner.xrefTable().mayAddNotes());
        // A wrong and a missing password share the error code and needsPassword(); just the text
        // tells them apart.
        const auto wrong = opened(file, both("wrong")), none = opened(file);
        EXPECT_TRUE(wrong.errorCode() == pdfEncrypted && wrong.needsPassword());
        EXPECT_EQ(wrong.errorText(), "the password of the PDF file is wrong");
        EXPECT_TRUE(none.errorCode() == pdfEncrypted && none.needsPassword());
        EXPECT_EQ(none.errorText(), "the PDF file needs a password");
    }
}

TEST(Security, DoesNotAskForAPasswordThatItCouldNotUse) {
    // The password fits the first file, yet neither file can be opened with it. needsPassword()
    // must be false here, or a caller would go on asking in vain.
    for (const std::string& file : {rewritten(fileOfPages(1), "--encrypt user owner 256 --"),
                                    pdfFile({"<< >>"}, "/Encrypt << /Filter /Adobe.PubSec >>")}) {
        const auto document = opened(file, both("user"));
        EXPECT_TRUE(document.errorCode() == pdfEncrypted && !document.needsPassword());
        EXPECT_EQ(document.errorText(), "the PDF file has a kind of encryption that isn't supported");
    }
}

TEST(Security, TriesEverySpellingOfAPassword) {
    // The euro sign is a0 in PDFDocEncoding, 80 in Windows-1252 and e282ac in UTF-8, and the same
    // typed password must open all three files. The last file has an empty user password, so it
    // opens although the given one doesn't fit.
    for (const std::string bytes : {"62e472a0", "62e47280", "62c3a472e282ac", ""}) {
        const std::string options = "--password-mode=hex-bytes --encrypt '" + bytes + "' 00 128 --use-aes=y --";
        EXPECT_EQ(labelAndContent(opened(rewritten(fileOfPages(1, "p"), options), both("bär€"))), "1p1") << bytes;
    }
}

TEST(Security, RepairsAnEncryptedFileButNeverGivesGarbage) {
    const std::string file =
        rewritten(fileOfPages(1, "p"), "--object-streams=generate --encrypt '' owner 128 --use-aes=y --");
    // With object streams, Encrypt and ID stand in the dictionary of the cross-reference stream,
    // which is still there after the cut, so the repair can decrypt.
    EXPECT_EQ(labelAndContent(opened(file.substr(0, file.rfind("startxref")))), "1p1");
    const std::string plain = rewritten(fileOfPages(1, "p"), "--encrypt '' owner 128 --use-aes=y --");
    // Here the cut takes the trailer and with it the only mention of Encrypt. The strings and
    // streams can't be read any more, so the file must count as damaged.
    EXPECT_EQ(opened(plain.substr(0, plain.rfind("\nxref"))).errorCode(), pdfDamaged);
    // The extra digit makes the reference name an object that doesn't exist, for example 98
    // instead of 8.
    EXPECT_EQ(opened(replaced(plain, "/Encrypt ", "/Encrypt 9")).errorCode(), pdfDamaged);

    const auto document = opened(file);
    const PdfObject& trailer = document.xrefTable().trailerDict();
    // The strings of the Encrypt dictionary are not encrypted themselves. Decrypting O with AES
    // would take away the initial vector and the padding and leave fewer than 32 bytes.
    EXPECT_EQ(trailer.dictGet("Encrypt").dictGet("O").asString().size(), 32u);
    // The object with the highest number is the cross-reference stream, which is never encrypted
    // either: its ID must equal the trailer's, and its data must hold four bytes for each object.
    const PdfObject& entries = fetched(document, document.xrefTable().size() - 1);
    EXPECT_EQ(printed(entries.dictGet("ID")), printed(trailer.dictGet("ID")));
    EXPECT_EQ(decodedBytes(entries).size(), 4u * document.xrefTable().size());
}

TEST(Security, ReadsMetadataInTheClear) {
    const std::string file =
        onePageFile("", {streamText("/Type /Metadata /Subtype /XML", "<xmp/>")}, "/Metadata 3 0 R");
    const auto document = opened(rewritten(file, "--encrypt '' owner 128 --use-aes=y --cleartext-metadata --"));
    ASSERT_EQ(document.errorCode(), pdfOk);
    EXPECT_EQ(document.catalog().loadMetadata(), "<xmp/>");
}

TEST(Security, UnderstandsOddEncryptDictionaries) {
    struct Case {
        int revision;
        std::size_t keyLength;
        std::string entries;
        bool hidesStrings, hidesStreams;
        std::string streamEntries = "";
    };
    const std::string filter = "/V 4 /CF << /F << /CFM /V2 /Length ";
    // A Length of 0 falls back to 5 bytes for V 2 and to 16 in a crypt filter; V 1 has 5 whatever
    // Length says. In a crypt filter 128 is taken as bits and 6 or 16 as bytes. A missing StmF or
    // StrF means no encryption, and a Crypt filter on the stream overrides StmF: without a Name it
    // leaves the data plain, with /Name /F it decrypts them.
    const Case cases[] = {
        {3, 5, "/V 2 /Length 0", true, true},
        {2, 5, "/V 1 /Length 128", true, true},
        {4, 16, filter + "128 >> >> /StmF /F /StrF /Identity", false, true},
        {4, 16, filter + "0 >> >> /StrF /F", true, false},
        {4, 6, filter + "6 >> >> /StmF /F /StrF /F", true, true},
        {4, 16, filter + "16 >> >> /StmF /F", false, false, "/Filter /Crypt"},
        {4, 16, filter + "16 >> >>", false, true, "/Filter [/Crypt] /DecodeParms [<< /Name /F >>]"},
    };
    const auto hex = [](std::string_view bytes) {
        std::string text = "<";
        appendHexadecimal(text, bytes);
        return text + ">";
    };
    for (const Case& odd : cases) {
        const pdf::Security security{.revision = odd.revision, .keyLength = odd.keyLength};
        // The order is fixed: the file key is computed from the owner entry, and the user entry
        // from the file key. The user password is empty, so the file opens without one.
        const std::string owner = pdf::ownerEntry(security, "owner", "");
        std::string key = pdf::fileKey(security, owner, "");
        // 4294967292 is -4 written as an unsigned 32-bit number. The permissions go into the file
        // key, so both spellings must give the same bits. The bytes of "more" behind the 32 of O
        // and U must be ignored.
        const std::string encrypt =
            format("<< /Filter /Standard /R {0:d} /P 4294967292 /O {1:s} /U {2:s} {3:s} >>", odd.revision,
                   hex(owner + "more"), hex(pdf::userEntry(security, key) + "more"), odd.entries);
        // Turns the key of 6 bytes into 16 with zeros behind it before the object keys are
        // derived; the other keys of revision 4 have 16 already.
        if (odd.revision == 4) key.resize(16);
        // The number of the object goes into its key, so the label must be encrypted for the page,
        // object 2, and the data for object 3.
        const auto hidden = [&](bool hides, int number, const std::string& text) {
            return hides ? pdf::Rc4(pdf::objectKey(key, number, 0)).crypt(text) : text;
        };
        const std::string file = onePageFile("/Contents 3 0 R /Label " + hex(hidden(odd.hidesStrings, 2, "label")),
                                             {streamText(odd.streamEntries, hidden(odd.hidesStreams, 3, "data"))});
        // The trailer stands behind the objects and the table, so inserting Encrypt there moves
        // nothing that an offset points to.
        EXPECT_EQ(labelAndContent(opened(replaced(file, "/Size", "/Encrypt " + encrypt + " /Size"))), "labeldata")
            << odd.entries;
    }
}

TEST(Security, OpensWithoutThePasswordThatGuardsOnlyAttachments) {
    const auto document = opened(replaced(
        onePageFile("/Contents 3 0 R", {streamText("", "data"), streamText("/Type /EmbeddedFile", "secret")}), "/Size",
        "/Encrypt << /Filter /Standard /V 5 /R 6 /P -4 /StmF /Identity /EFF /F "
        "/CF << /F << /CFM /AESV3 /AuthEvent /EFOpen >> >> >> /Size"));
    ASSERT_EQ(labelAndContent(document), "data");
    // The attachment must fail without giving a byte: without the password its data can't be
    // decrypted, and they may not be passed on as they are.
    const auto attachment = fetched(document, 4).openStream();
    EXPECT_TRUE(attachment->readByte() == Stream::end && attachment->failed());
}

}  // namespace
}  // namespace folioport::pdfreader
