/*
 * Checks packing a page with its sheets and pictures into one MIME file. The fixture lays out a
 * site folder, sends a page through the component and lets Python's email package read the result,
 * so that the format is judged by an independent reader. Expected texts list the parts in the
 * order they were packed, so order and duplicates count as well as contents. A packed file has to
 * exist before judged is called.
 */
#include <gtest/gtest.h>

#include "components/html/mime/MessageResources.h"
#include "components/html/mime/packPage.h"
#include "interfaces/IOfficeHtmlFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "tests/Magick.h"

namespace folioport::html {
namespace {

/// A page's folder, inside another one.
class PackPage : public testing::Test {
protected:
    PackPage() {
        // Creates site as well, which the picture made next needs.
        create_directories(site / "css");
        magick.make("-size 40x40 plasma:", "site/a.png");
    }

    void pack(const std::string& page) {
        writeFile(site / "my page.html", page);
        const auto component = create<IOfficeHtmlFile>("COfficeHtmlFile");
        EXPECT_EQ(component->LoadFromFile(site / "my page.html", magick / "pivot",
                                          "<Options><NoStandartOpen destinationtype='71' destinationpath='" +
                                              target.string() + "'/></Options>"),
                  S_OK);
    }

    /// As Python sees it: the subject, then each part, and whether it has the bytes of the file at its address.
    std::string judged() const {
        // The format is asserted before anything is printed, so a broken message yields no listing
        // at all. Lines may have 998 bytes at most, must be ASCII and must end in CR LF. A part's
        // address is unquoted and appended to the site folder: /my%20page.html is compared with
        // the file my page.html there. A page without a title prints None.
        writeFile(magick / "judge.py", R"(
import email, email.policy, sys, urllib.parse
raw = open(sys.argv[1], 'rb').read()
assert all(len(line) <= 998 and b'\n' not in line and line.isascii() for line in raw.split(b'\r\n'))
message = email.message_from_bytes(raw, policy=email.policy.default)
assert message.get_content_type() == 'multipart/related' and not message.defects
print(message['Subject'])
for part in message.iter_parts():
    path = urllib.parse.unquote(urllib.parse.urlparse(part['Content-Location']).path)
    same = part.get_payload(decode=True) == open(sys.argv[2] + path, 'rb').read()
    print(part['Content-Location'], part.get_content_type(), same and not part.defects)
)");
        return outputOf("python3 -X utf8 " + (magick / "judge.py").string() + " " + target.string() + " " +
                        site.string());
    }

    // Must stay first, as members are initialised in order and both paths below are built from it.
    Magick magick;
    const std::filesystem::path site = magick / "site";
    const std::filesystem::path target = magick / "packed.mht";
};

TEST_F(PackPage, TakesItsSheetsAndPicturesAndNothingElse) {
    writeFile(site / "css/a.css", "p { color: red }\r\n");
    // Begins with BM like a bitmap, so a look at the first bytes alone could take it for a
    // picture.
    writeFile(site / "secret.txt", "BMW secret, long enough to have the header of a bitmap file");
    copy_file(site / "a.png", magick / "outside.png");
    // One link leads out of the site and the other to a file inside it that is no sheet; neither
    // may be packed under its harmless name.
    create_symlink(magick / "outside.png", site / "link.png");
    create_symlink(site / "secret.txt", site / "link.css");
    const std::string title = "Привет, это довольно длинный заголовок =?x";
    // Made to be hard to encode: mixed line ends, a space before a line end and at the very end, a
    // line that looks like a delimiter, and 2000 equals signs where a line may have 998 bytes. The
    // page must still come back byte for byte. The second address of a.png must not add a second
    // part.
    const std::string page = "<title>" + title + "</title><link rel=stylesheet href=css/a.css>\r\n<img src=a.png> \n" +
                             "<img src=./a.png#x><img src=secret.txt><img src=../outside.png><img src=link.png>\n" +
                             "------=_NextPart\n<link rel=stylesheet href=link.css>" + std::string(2000, '=') + " ";
    pack(page);
    EXPECT_EQ(judged(), title +
                            "\nhttp://page.invalid/my%20page.html text/html True\n"
                            "http://page.invalid/css/a.css text/css True\nhttp://page.invalid/a.png image/png True\n");
    // The local folder must not show up in the packed file.
    EXPECT_EQ(readFile(target).find(magick.folder().string()), std::string::npos);

    const MessageResources message(readFile(target));
    EXPECT_EQ(message.page().bytes, page);
    EXPECT_EQ(message.read(message.find("a.png", message.pageName()).value())->bytes, readFile(site / "a.png"));
}

TEST_F(PackPage, FollowsWhatSheetsName) {
    // The two sheets import each other, yet each is packed once. Their addresses count from the
    // sheet, not the page: b.css is found in css, and ../a.png in the site folder. Files named by
    // the page come before those named by sheets, and gone.png, which doesn't exist, is left out.
    writeFile(site / "css/a.css", "@import 'b.css' print; @media print { p { background: url(../a.png) } }");
    writeFile(site / "css/b.css", "@import url('a.css');");
    writeFile(site / "ä.svg", "<svg/>");
    writeFile(site / "b.webp", "RIFF");
    pack("<style>@import 'css/a.css';</style><p style='background:url(ä.svg)'><img srcset='b.webp, gone.png 2x'>");
    EXPECT_EQ(judged(),
              "None\nhttp://page.invalid/my%20page.html text/html True\nhttp://page.invalid/css/a.css text/css True\n"
              "http://page.invalid/%C3%A4.svg image/svg+xml True\nhttp://page.invalid/b.webp image/webp True\n"
              "http://page.invalid/css/b.css text/css True\nhttp://page.invalid/a.png image/png True\n");
}

TEST_F(PackPage, PutsFilesWhereTheBaseSays) {
    writeFile(site / "css/a.css", "p { color: red }");
    // The base moves a.css into css, while the page keeps its own address.
    pack("<base href=css/><link rel=stylesheet href=a.css>");
    EXPECT_EQ(judged(),
              "None\nhttp://page.invalid/my%20page.html text/html True\nhttp://page.invalid/css/a.css text/css True\n");
}

TEST_F(PackPage, EndsWhereAddressesNeverDo) {
    // Both links lead back to their own folder, so one sheet has endless addresses such as
    // x/y/x/a.css, and their number doubles with each step. The size limit shows that packing
    // stops early.
    create_directory_symlink(".", site / "x");
    create_directory_symlink(".", site / "y");
    writeFile(site / "a.css", "@import 'x/a.css'; @import 'y/a.css';");
    pack("<link rel=stylesheet href=a.css>");
    EXPECT_LT(file_size(target), 4000u);
}

TEST_F(PackPage, LeavesTheOlderFileWhenItIsCancelled) {
    pack("older");
    const std::string older = readFile(target);
    writeFile(site / "new.html", "<img src=a.png>");
    int calls = 0;
    EXPECT_THROW(packPage(site / "new.html", target,
                          [&] {
                              // The first call passes and the second throws, so the packing is
                              // broken off after it has begun. The target must still hold the
                              // older bytes, not a partial file.
                              if (++calls == 2) throw Cancelled();
                          }),
                 Cancelled);
    EXPECT_EQ(readFile(target), older);
}

}  // namespace
}  // namespace folioport::html
