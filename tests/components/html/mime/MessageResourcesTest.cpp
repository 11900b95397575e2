/*
 * Checks that a saved web page in MIME form is taken apart correctly: which part is the page, how
 * parts are decoded and which addresses lead to them. Two handwritten messages serve as input for
 * the lookups and as seeds for the fuzzing. Lookups go in two steps, first from address and base
 * to a name, then from name to bytes.
 */
#include <gtest/gtest.h>

#include "components/html/mime/MessageResources.h"
#include "platform/object/Failure.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::html {
namespace {

// The boundary itself starts with dashes and holds a semicolon, so delimiter lines read ----b;=
// and may end in a space, while ----b;=x is body text. The start parameter makes the second part
// the page, not the first HTML part. What follows the closing delimiter must not be found.
const std::string savedPage =
    "From: <Saved by a browser>\r\ncontent-type: Multipart/Related;\r\n\ttype=\"text/html\";\r\n"
    "\tboundary=\"--b;=\"; start=<root>\r\n\r\nA preamble\r\n"
    "----b;=\r\nContent-Type: text/html\r\n\r\nframe\r\n"
    "----b;= \r\nContent-Type: text/html; charset=\"windows-1251\"\r\nContent-ID: <root>\r\n"
    "Content-Transfer-Encoding: Quoted-Printable\r\nContent-Location: http://Host/dir/\r\n page.html\r\n\r\n"
    "a=3Db=\r\nc= \r\n=e0 = \xE1\r\n----b;=x\r\n"
    "----b;=\r\nContent-Location: http://host/a%20b.png?v=1\r\nContent-Transfer-Encoding: base64\r\n\r\n"
    "cGlj\r\ndHVyZQ==\r\n"
    "----b;=\r\nContent-Location: cid:sheet@saved\r\n\r\nsheet\r\n"
    "----b;=\r\nContent-ID: <a%b@c>\r\nContent-Location: files/near.png\r\n\r\nnear\r\n"
    "----b;=--\r\n----b;=\r\nContent-Location: epilogue\r\n\r\nx";

// Bare line feeds, a blank line at the start and no closing outer delimiter. The location of the
// inner multipart is the base for page.htm.
const std::string nestedMail =
    "\nContent-Type: multipart/mixed; boundary=outer\n\n"
    "--outer\nContent-Type: multipart/alternative; boundary=inner\nContent-Location: file:///C:/doc/\n\n"
    "--inner\n\nplain\n--inner\nContent-Type: text/html\nContent-Location: page.htm\n\n<p>\n--inner--\n"
    "--outer\nContent-Location: file:///C:/doc/page_files/1.png\n\ncut of";

std::string contentAt(const MessageResources& message, std::string_view address, std::string_view base) {
    const std::optional<std::string> name = message.find(address, base);
    return name ? message.read(*name).value().bytes : "missing";
}

TEST(MessageResources, FindsThePageAndOnlyItsOwnParts) {
    const MessageResources message(savedPage);
    EXPECT_EQ(message.page().bytes, "a=bc\xE0 = \xE1\r\n----b;=x");
    EXPECT_EQ(message.page().charset, "windows-1251");
    // Host case, dot segments, %20 and the fragment don't matter, but the query does: v=2 finds
    // nothing. In a cid address %25 stands for the percent sign of the Content-ID.
    const std::pair<const char*, const char*> cases[] = {
        {"../a b.png?v=1#x", "picture"}, {"//HOST/./x/../../a%20b.png?v=1", "picture"},
        {"/a%20b.png?v=2", "missing"},   {"CID:sheet@saved", "sheet"},
        {"cid:a%25b@c", "near"},         {"files\\near.png", "near"},
        {"epilogue", "missing"},         {"file:///etc/hostname", "missing"}};
    for (const auto& [address, content] : cases)
        EXPECT_EQ(contentAt(message, address, message.pageName()), content) << address;
    EXPECT_EQ(contentAt(message, "files/near.png", "cid:sheet@saved"), "near");
    EXPECT_EQ(contentAt(message, "dir/files/near.png", *message.find("/a b.png?v=1", message.pageName())), "near");
}

TEST(MessageResources, ReadsNestedCutOffAndSinglePartMessages) {
    const MessageResources mail(nestedMail);
    EXPECT_EQ(mail.page().bytes, "<p>");
    EXPECT_EQ(contentAt(mail, "page_files/1.png", mail.pageName()), "cut of");
    EXPECT_EQ(MessageResources("Content-Type: text/html\r\n\r\n<p>").page().bytes, "<p>");
}

TEST(MessageResources, RefusesAMessageWithoutAPage) {
    // Each level opens a multipart inside the one before, so 5000 levels must end in a Failure
    // rather than exhaust the stack.
    std::string deep;
    for (int level = 0; level < 5'000; ++level)
        deep += "Content-Type: multipart/mixed; boundary=" + std::to_string(level) + "\n\n--" + std::to_string(level) +
                "\n";
    for (const std::string& message : {std::string(), std::string("<p>no headers"), deep,
                                       std::string("Content-Type: multipart/related; boundary=b\n\n--b\n\nplain")}) {
        try {
            // With parentheses instead of braces this would declare a variable called message.
            MessageResources{message};
            ADD_FAILURE() << message.substr(0, 80);
        } catch (const Failure& failure) {
            EXPECT_EQ(failure.code(), errorFileFormat);
        }
    }
}

TEST(MessageResources, Fuzz) {
    fuzz({savedPage, nestedMail}, 3000, [](std::string_view bytes) {
        // Only Failure is an accepted outcome; any other exception leaves the lambda. The contents
        // found are not compared.
        try {
            const MessageResources message{std::string(bytes)};
            message.page();
            for (const char* address : {"../a b.png?v=1", "cid:sheet@saved", "page_files/1.png"})
                contentAt(message, address, message.pageName());
        } catch (const Failure&) {
        }
    });
}

}  // namespace
}  // namespace folioport::html
