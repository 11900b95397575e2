/*
 * Builds the unpacked folder of a small word processing package for tests that read one. Parts
 * reach the disk as soon as they are added, while the relationships of the main part gather in a
 * string and are written together with that part. Everything the body refers to must therefore be
 * related before the package is finished. Finishing again writes the relationships gathered so far
 * once more, so ids from earlier calls stay valid for the whole test.
 */
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::document {

/// Makes small pivot folders, whose parts are written as text.
class DocxPackageTest : public testing::Test {
protected:
    // The package's own relationship names word/document.xml before that part exists; it is there
    // only once the package is finished.
    DocxPackageTest() {
        addFile("_rels/.rels", "<Relationships><Relationship Id='rId1' Type='" + office +
                                   "officeDocument' Target='word/document.xml'/></Relationships>");
    }

    /// Adds a part to the package: "word/styles.xml" with the relationship type "styles". The text is what stands
    /// inside of the root element.
    void add(const std::string& name, const std::string& type, const std::string& root, const std::string& content) {
        addPart(name, root, content);
        // The leading slash makes the target count from the root of the package. Without it
        // "word/styles.xml" would be looked for beside the main part, as "word/word/styles.xml".
        relate(type, "/" + name);
    }
    // Adds no relationship, so a part can be rewritten without getting a second id. The root is
    // used in the closing tag too and thus must be a bare name without attributes.
    void addPart(const std::string& name, const std::string& root, const std::string& content) {
        addFile(name, "<" + root + namespaces + ">" + content + "</" + root + ">");
    }
    void addFile(const std::string& name, std::string_view bytes) {
        // The name may contain "..", which puts a file beside the pivot folder but still inside
        // the temporary one.
        std::filesystem::create_directories((pivot() / name).parent_path());
        writeFile(pivot() / name, bytes);
    }
    /// Adds a relationship of the main part and returns its id.
    std::string relate(const std::string& type, const std::string& target, bool isExternal = false) {
        // Counts up before use, so the first id is "rId1". Type and target go into the XML
        // unescaped: an apostrophe or ampersand in them would break the part.
        const std::string id = "rId" + std::to_string(++relationshipCount_);
        relationships_ += "<Relationship Id='" + id + "' Type='" + office + "relationships/" + type + "' Target='" +
                          target + (isExternal ? "' TargetMode='External'/>" : "'/>");
        return id;
    }
    /// Writes the main part, which completes the package.
    void finishPackage(const std::string& body) {
        finishPackageWith("<w:document" + namespaces + "><w:body>" + body + "</w:body></w:document>");
    }
    void finishPackageWith(const std::string& mainPart) {
        addFile("word/document.xml", mainPart);
        addFile("word/_rels/document.xml.rels", "<Relationships>" + relationships_ + "</Relationships>");
    }

    const std::filesystem::path& folder() const { return folder_.path(); }
    std::filesystem::path pivot() const { return folder() / "pivot"; }

private:
    inline static const std::string office = "http://schemas.openxmlformats.org/officeDocument/2006/";
    // Declared on the root of each part made by addPart and finishPackage, so that test content
    // can use these prefixes freely. Parts written with addFile or finishPackageWith must declare
    // their own.
    inline static const std::string namespaces =
        " xmlns:w='http://schemas.openxmlformats.org/wordprocessingml/2006/main'"
        " xmlns:r='http://schemas.openxmlformats.org/officeDocument/2006/relationships'"
        " xmlns:m='http://schemas.openxmlformats.org/officeDocument/2006/math'"
        " xmlns:a='http://schemas.openxmlformats.org/drawingml/2006/main'"
        " xmlns:pic='http://schemas.openxmlformats.org/drawingml/2006/picture'"
        " xmlns:wp='http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing'"
        " xmlns:wps='http://schemas.microsoft.com/office/word/2010/wordprocessingShape'"
        " xmlns:wpg='http://schemas.microsoft.com/office/word/2010/wordprocessingGroup'"
        " xmlns:mc='http://schemas.openxmlformats.org/markup-compatibility/2006'"
        " xmlns:v='urn:schemas-microsoft-com:vml' xmlns:o='urn:schemas-microsoft-com:office:office'"
        " xmlns:w10='urn:schemas-microsoft-com:office:word'";

    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    std::string relationships_;
    int relationshipCount_ = 0;
};

}  // namespace folioport::document
