#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/PackageFolder.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport {
namespace {

class PackageFolderTest : public testing::Test {
protected:
    void write(const std::string& part, const std::string& text = "x") {
        std::filesystem::create_directories((folder.path() / part).parent_path());
        writeFile(folder.path() / part, text);
    }

    /// Each relationship is "TYPE TARGET".
    void relate(const std::string& part, const std::vector<std::string>& relationships) {
        std::string xml = "<Relationships xmlns='http://schemas.openxmlformats.org/package/2006/relationships'>";
        for (const std::string& relationship : relationships) {
            const std::size_t space = relationship.find(' ');
            xml += "<Relationship Id='r' Type='" + relationship.substr(0, space) + "' Target='" +
                   relationship.substr(space + 1) + "'/>";
        }
        write(PackageFolder::relationshipsPartOf(part), xml + "</Relationships>");
    }

    std::vector<std::string> pictures() const {
        std::vector<std::string> parts;
        package.forEachPicture([&](const std::string& part) { parts.push_back(part); });
        return parts;
    }

    TemporaryFolder folder{{}};
    PackageFolder package{folder.path()};
};

TEST_F(PackageFolderTest, TargetsAreFoundInsideThePackageOnly) {
    write("word/document.xml");
    write("word/media/b.png");
    write("Word/media/only here.png");
    write("word/media/a%20b.png");
    write("word/media/c d.png");
    write("word/media/\u00e9.png");
    write("word/media/\u1112\u1161\u11ab a\u0323\u0302.png");
    const struct {
        std::string target, expected;
    } cases[] = {{"media/b.png", "word/media/b.png"},
                 {"/word/media/b.png", "word/media/b.png"},
                 {"..\\word\\.\\media\\b.png", "word/media/b.png"},
                 {"Media/B.PNG", "word/media/b.png"},
                 {"media/only here.png", "Word/media/only here.png"},
                 {"media/a%20b.png", "word/media/a%20b.png"},
                 {"media/c%20D.png", "word/media/c d.png"},
                 {"media/e\u0301.png", "word/media/\u00e9.png"},
                 {"media/\ud55c \u1ead.png", "word/media/\u1112\u1161\u11ab a\u0323\u0302.png"},
                 {"../../../word/media/b.png", "word/media/b.png"},
                 {"media/e\u0300.png", ""},
                 {"media/missing.png", ""},
                 {"media", ""},
                 {"", ""},
                 {"../../etc/passwd", ""},
                 {"../../../../../../../../etc/passwd", ""},
                 {"%2e%2e/..%2F../../../../../../../etc/passwd", ""}};
    for (const auto& [target, expected] : cases) {
        EXPECT_EQ(package.find("word/document.xml", {.target = target}).value_or(""), expected) << target;
    }
    EXPECT_FALSE(package.find("word/document.xml", {.target = "media/b.png", .external = true}));
}

TEST_F(PackageFolderTest, MainPartOfTheStrictVariantCounts) {
    EXPECT_FALSE(package.mainPart());
    write("w/main.xml");
    relate("", {"http://x/core-properties missing.xml",
                "http://purl.oclc.org/ooxml/officeDocument/relationships/officeDocument w/main.xml"});
    EXPECT_EQ(package.mainPart(), "w/main.xml");
}

TEST_F(PackageFolderTest, PicturesAreFoundOnceThroughAllParts) {
    write("word/document.xml");
    write("word/header.xml");
    for (const char* name : {"a", "b", "c", "unused"}) write("word/media/" + std::string(name) + ".png");
    relate("", {"t/officeDocument word/document.xml"});
    relate("word/document.xml", {"t/header header.xml", "t/image media/a.png", "t/image /word/media/b.png",
                                 "t/image ../../../../etc/passwd", "t/image missing.png"});
    relate("word/header.xml", {"t/image media/c.png", "t/image media/a.png", "t/back document.xml"});
    EXPECT_EQ(pictures(), (std::vector<std::string>{"word/media/c.png", "word/media/a.png", "word/media/b.png"}));
}

TEST_F(PackageFolderTest, LongChainOfPartsEnds) {
    relate("", {"t/next 0"});
    for (int i = 0; i < 3000; ++i) {
        write(std::to_string(i));
        relate(std::to_string(i), {"t/next " + std::to_string(i + 1)});
    }
    write("3000");
    relate("3000", {"t/next 0", "t/image 0"});
    EXPECT_EQ(pictures(), std::vector<std::string>{"0"});
}

}  // namespace
}  // namespace folioport
