/*
 * Checks encryption by saving with passwords and opening the result with right and wrong ones. A
 * password has to be set before the mode, the permission or the switch are accepted. The password
 * for reading is kept in saved and stays in force until it is replaced.
 */
#include "platform/files/files.h"
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {
namespace {

class Passwords : public WriterTest {
protected:
    bool opensWith(const std::string& password) {
        saved.usePassword(password);
        // The documents here have one page, so only a password that opens the file gives this
        // output. The password tried stays set in saved.
        return saved.qpdf("--show-npages") == "1\n";
    }
};

TEST_F(Passwords, protectStringsAndStreamsInEveryMode) {
    EXPECT_OK(SetInfoItem(5, "secret title"));
    EXPECT_OK(CreateUriLinkAnnot(0, 0, 10, 10, "http://x/secret"));
    EXPECT_OK(SetLineWidth(7));
    const std::tuple<int, int, std::string> modes[] = {
        {2, 16, "/V 1/R 2"}, {3, 0, "/Length 128"}, {3, 5, "/Length 40"}, {3, 12, "/Length 96"}};
    for (const auto& [mode, keyLength, entries] : modes) {
        SCOPED_TRACE(entries);
        EXPECT_OK(SetPDFPassword("owner", "user"));
        EXPECT_OK(SetPDFPermission(-1324));
        EXPECT_OK(SetPDFEncryptionMode(mode, keyLength));
        // The round before ended with an empty password in saved, so the user password must be put
        // back before objects are read.
        saved.usePassword("user");
        save();
        // The title and the link both contain this word, so it would be found in the raw bytes if
        // either string were written unencrypted.
        EXPECT_EQ(readFile(saved.path()).find("secret"), std::string::npos);
        EXPECT_NE(saved.object("trailer/Encrypt").find(entries), std::string::npos);
        EXPECT_EQ(saved.object("trailer/Encrypt/P"), "-1324");
        EXPECT_EQ(saved.object("Info/Title"), "(secret title)");
        EXPECT_EQ(saved.object("pages/1/Annots/1/A/URI"), "(http://x/secret)");
        EXPECT_EQ(saved.stream("pages/1/Contents"), "7 w\n");
        EXPECT_TRUE(opensWith("owner"));
        EXPECT_FALSE(opensWith(""));
    }
}

TEST_F(Passwords, openTheFileOnlyAsTheyWereGiven) {
    const std::string longest(32, 'x');
    const struct {
        // The wrong entries with question marks would open the file if letters outside a narrow
        // code page were replaced. In the last case only the first 32 bytes count, and 31 of them
        // are too few.
        std::string owner, user, right, wrong;
    } cases[] = {{"a", "a", "a", ""},
                 {"a", "", "", "b"},
                 {"o", "пароль", "пароль", "??????"},
                 {"o", "Maß€", "Maß€", "Ma??"},
                 {"o", longest + "ignored", longest, longest.substr(1)}};
    for (const auto& [owner, user, right, wrong] : cases) {
        EXPECT_OK(SetPDFPassword(owner, user));
        EXPECT_OK(SetPDFEncryptionMode(3, 16));
        EXPECT_OK(SaveToFile(saved.path()));
        EXPECT_TRUE(opensWith(right)) << user;
        EXPECT_FALSE(opensWith(wrong)) << user;
    }
}

TEST_F(Passwords, comeFirstAndCanBeTurnedOffAndOn) {
    // Two empty passwords are accepted but do not count as a password, so the switch and the
    // permission below are still refused.
    EXPECT_OK(SetPDFPassword("", ""));
    EXPECT_REFUSED(SetPDFPassword("", "user"), 0x11);
    EXPECT_REFUSED(SetEncryptOn(), 0x0B);
    EXPECT_REFUSED(SetPDFPermission(0), 0x0B);
    EXPECT_OK(SetPDFPassword("owner", ""));
    EXPECT_REFUSED(SetPDFEncryptionMode(3, 4), 0x2C);
    EXPECT_REFUSED(SetPDFEncryptionMode(4, 16), 0x39);
    EXPECT_OK(SetEncryptOff());
    save();
    EXPECT_EQ(saved.object("trailer/Encrypt"), "null");
    EXPECT_OK(SetEncryptOn());
    save();
    // The permission of 0 was refused above and left nothing behind, so this is the default: all
    // bits set but the lowest two.
    EXPECT_EQ(saved.object("trailer/Encrypt/P"), "-4");
    const std::string identifier = saved.object("trailer/ID");
    EXPECT_OK(SaveToFile(saved.path()));
    // Nothing changed between the two saves, yet each save gets its own identifier.
    EXPECT_NE(saved.object("trailer/ID"), identifier);
}

}  // namespace
}  // namespace folioport
