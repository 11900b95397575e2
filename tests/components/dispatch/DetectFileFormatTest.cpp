/*
 * Checks how the type of a file is found: from its first bytes, from the stream names of a
 * compound file, from the parts of a zip package, and from the extension where the content doesn't
 * decide. The sources are made on the spot, often under a misleading name or one that gives no
 * hint. An unrecognised file isn't a failed call: the checker returns S_OK with the unknown type,
 * and the reason is left in its last error.
 */
#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFormatChecker.h"
#include "interfaces/IOfficeUtils.h"
#include "platform/files/CompoundFile.h"
#include "tests/components/dispatch/DispatchTest.h"

namespace folioport::dispatch {

namespace {

using namespace std::string_literals;

class DetectFileFormatTest : public DispatchTest {
protected:
    OfficeFileType formatOf(const std::filesystem::path& file) {
        // Starts with a value that none of the tests expects, so a checker that fills in nothing
        // is noticed.
        OfficeFileType format = -1;
        EXPECT_EQ(checker_->GetFileFormat(file, format), S_OK);
        return format;
    }

    // Packs the entries into a file in the test's folder, in the order given, and returns its
    // path.
    std::filesystem::path zip(const std::string& name, std::vector<std::pair<std::string, std::string>> entries) {
        auto entry = entries.begin();
        // The packer calls this for one entry after another until it returns false. The entries
        // are a copy owned by zip, so the iterator stays valid as long as the packing lasts.
        const auto next = [&](std::string& entryName, std::string& bytes) {
            if (entry == entries.end()) return false;
            std::tie(entryName, bytes) = *entry++;
            return true;
        };
        EXPECT_EQ(create<IOfficeUtils2>("COfficeUtils")->CompressFilesFromMemory(path(name), next, -1), S_OK);
        return path(name);
    }

    Ref<IKwOfficeFormatChecker> checker_ = create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker");
};

// A TGA file has no signature at its start, so it can only be told by whether the fields of its
// 18-byte header fit together. The colour map type is at offset 1, the image type at 2 and the
// depth at 16.
std::string tga(char colorMapType, char imageType, char depth) {
    std::string header(18, '\0');
    header[1] = colorMapType;
    header[2] = imageType;
    header[16] = depth;
    return header;
}

TEST_F(DetectFileFormatTest, FirstBytesDecideBeforeTheExtension) {
    // Makes a comment of size + 14 bytes. The tag inside it must not be taken for the root
    // element.
    const auto comment = [](std::size_t size) { return "<!-- <a> " + std::string(size, 'x') + " -->\n"; };
    // Names ending in .bin give no hint, so the bytes alone decide there. A PDF header at offset
    // 1006 still counts, one at 1024 doesn't, and "%PDF-" without a version is passed over. The
    // FictionBook root is found at offset 4040, that is 3 + 21 + 2 + 4014, but not at 4110, even
    // in an .fb2. An empty .txt is text, while an empty .docx stays unknown. The s suffix keeps
    // the zero bytes, at which a plain literal would be cut off.
    const struct {
        std::string name, content;
        OfficeFileType format;
    } cases[] = {
        {"x.txt", "{\\rtf1}", fileType::rtf},
        {"x.txt", "%PDF-1.4", fileType::pdf},
        {"x.txt", "%PDF-2.0", fileType::pdf},
        {"x.bin", "%PDF-x 1", fileType::unknown},
        {"x.bin", std::string(1000, ' ') + "%PDF- %PDF-1.4", fileType::pdf},
        {"x.bin", std::string(1024, ' ') + "%PDF-1.4", fileType::unknown},
        {"x.txt", "It begins with %PDF-1.4", fileType::txt},
        {"x.txt", "GIF8", fileType::gif},
        {"x.txt", "\xFF\xD8\xFF\xE0", fileType::jpeg},
        {"x.txt", "II*\0"s, fileType::tiff},
        {"x.bin", "II\0*"s, fileType::unknown},
        {"x.txt", "\x89PNG\r\n\x1A\n\0\0\0\rIHDR"s, fileType::png},
        {"x.txt", tga(0, 2, 24), fileType::tga},
        {"x.bin", tga(0, 2, 15), fileType::unknown},
        {"x.bin", tga(1, 2, 24), fileType::unknown},
        {"x.txt", "AT&TFORM", fileType::djvu},
        {"x.txt", "\xEF\xBB\xBF<?xml version='1.0'?>\r\n" + comment(4000) + "<FictionBook xmlns=''>", fileType::fb2},
        {"x.txt", "<!DOCTYPE x [<!-- ]> --><!ENTITY a 'b'>]><?style?><f:FictionBook>", fileType::fb2},
        {"x.fb2", comment(4096) + "<FictionBook>", fileType::unknown},
        {"x.xml", "<!-- FictionBook --><shelf><FictionBook/></shelf>", fileType::txt},
        {"x.txt", "<a>FictionBook</a>", fileType::txt},
        {"Report.HTM", "<p>", fileType::html},
        {"x.mhtml", "MIME-Version: 1.0", fileType::mht},
        {"x.docx", "", fileType::unknown},
        {"x.txt", "", fileType::txt},
    };
    for (const auto& [name, content, format] : cases) {
        EXPECT_EQ(formatOf(file(name, content)), format) << name << ": " << content;
    }
    // With nothing to read, the extension alone answers, and a missing file is no error here.
    EXPECT_EQ(formatOf(path("missing.txt")), fileType::txt);
}

TEST_F(DetectFileFormatTest, StreamsTellCompoundFilesApart) {
    // The name ends in .txt and the streams hold just "x", so the result can come from nothing but
    // the stream names.
    const auto compound = [&](const std::vector<std::string>& names) {
        std::vector<CompoundEntry> streams;
        for (const std::string& name : names) streams.push_back({name, "x"});
        return file("x.txt", makeCompoundFile(streams));
    };
    EXPECT_EQ(formatOf(compound({"WordDocument"})), fileType::doc);
    EXPECT_EQ(formatOf(compound({"Workbook"})), fileType::xls);
    EXPECT_EQ(formatOf(compound({"PowerPoint Document"})), fileType::ppt);
    // A compound file without a known stream is unknown, not text: the extension doesn't help once
    // the container is recognised.
    EXPECT_EQ(formatOf(compound({"Other"})), fileType::unknown);

    // Stream names are compared without regard to case, and the encrypted package outranks the
    // Word stream beside it. The last error tells this case from a file that simply isn't
    // recognised.
    EXPECT_EQ(formatOf(compound({"encryptedpackage", "WordDocument"})), fileType::unknown);
    EXPECT_NE(checker_.as<IKwLastError>()->LastError().find("protected by a password"), std::string::npos);
}

TEST_F(DetectFileFormatTest, PartsTellPackagesApart) {
    // Only the end of the relationship type matters to the test below; the host in front of it is
    // made up.
    const auto relationships = [](const std::string& type, const std::string& target) {
        return "<Relationships><Relationship Type=\"http://x/relationships/" + type + "\" Target=\"" + target +
               "\"/></Relationships>";
    };
    const std::string types =
        "<Types><Default Extension=\"xml\" ContentType=\"application/xml\"/><Override PartName=\"/word/document2.xml\" "
        "ContentType=\"application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml\"/></Types>";
    // The Word part decides although the workbook comes first in the package.
    EXPECT_EQ(formatOf(zip("a", {{"xl/workbook.xml", "x"}, {"word/document.xml", "x"}})), fileType::docx);
    // Backslashes and a leading slash in entry names must lead to the same part as the usual
    // spelling.
    EXPECT_EQ(formatOf(zip("backslash", {{"word\\document.xml", "x"}})), fileType::docx);
    EXPECT_EQ(formatOf(zip("slash", {{"/word/document.xml", "x"}})), fileType::docx);
    EXPECT_EQ(formatOf(zip("b", {{"xl/workbook.xml", "x"}})), fileType::xlsx);
    EXPECT_EQ(formatOf(zip("c", {{"ppt/presentation.xml", "x"}})), fileType::pptx);
    EXPECT_EQ(formatOf(zip("d", {{"mimetype", "application/vnd.oasis.opendocument.text"}})), fileType::odt);
    EXPECT_EQ(formatOf(zip("e", {{"mimetype", "application/vnd.oasis.opendocument.presentation"}})), fileType::odp);
    EXPECT_EQ(formatOf(zip("f", {{"mimetype", "application/epub+zip"}})), fileType::epub);
    EXPECT_EQ(formatOf(zip("g", {{"_rels/.rels", "http://x/xps/2005/06/fixedrepresentation"}})), fileType::xps);
    EXPECT_EQ(formatOf(zip("open", {{"_rels/.rels", "http://x/oxps/v1.0/fixedrepresentation"}})), fileType::xps);
    // A part may be split into pieces. The first one is cut off in the middle of a tag, so its
    // name has to be enough.
    EXPECT_EQ(formatOf(zip("pieces", {{"_rels/.rels/[0].piece", "<Relationships"}})), fileType::xps);
    // The main part has an unusual name, so the way leads from the relationship to its target and
    // from there to the content type listed for it.
    EXPECT_EQ(formatOf(zip("h", {{"_rels/.rels", relationships("officeDocument", "word/document2.xml")},
                                 {"[Content_Types].xml", types}})),
              fileType::docx);
    // A zipped book isn't unpacked to look inside, and the .txt of the archive doesn't turn it
    // into text either.
    EXPECT_EQ(formatOf(zip("i.txt", {{std::string(60, 'b') + ".fb2", "<FictionBook/>"}})), fileType::unknown);
    EXPECT_TRUE(checker_.as<IKwLastError>()->LastError().ends_with("isn't recognised"));

    // The directory of a zip file stands at its end, so half the file still begins like a package
    // but can't be listed. The .docx extension doesn't rescue it, and the last error names the
    // damage.
    const std::string whole = readFile(zip("j", {{"word/document.xml", "x"}}));
    EXPECT_EQ(formatOf(file("j.docx", whole.substr(0, whole.size() / 2))), fileType::unknown);
    EXPECT_TRUE(checker_.as<IKwLastError>()->LastError().ends_with("damaged or cut off"));
}

TEST_F(DetectFileFormatTest, FormatsWithoutAComponentAreKnown) {
    // Recognising a format and having a component for it are separate questions: doc and odt are
    // detected above and still answer false below. A number that belongs to no format answers
    // false as well.
    for (const OfficeFileType type : {fileType::docx, fileType::pdf, fileType::gif}) {
        EXPECT_TRUE(checker_->HasComponent(type)) << type;
    }
    for (const OfficeFileType type : {fileType::doc, fileType::odt, fileType::unknown, 12345}) {
        EXPECT_FALSE(checker_->HasComponent(type)) << type;
    }
}

}  // namespace
}  // namespace folioport::dispatch
