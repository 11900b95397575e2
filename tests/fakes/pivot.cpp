/*
 * Writes lines as the parts of a minimal word-processing document in an open folder, and reads
 * them back from its main part. Each line becomes one paragraph, so number and order survive the
 * way through the folder. readPivot needs only word/document.xml, not the two parts that describe
 * the package.
 */
#include "tests/fakes/pivot.h"

#include <string_view>

#include "platform/files/BufferedFileWriter.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport {

namespace {

// PartName has to match the path under which writePivot stores the main part.
constexpr std::string_view contentTypes =
    R"(<?xml version="1.0" encoding="UTF-8"?><Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
    R"(<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
    R"(<Override PartName="/word/document.xml" )"
    R"(ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>)";
// Target is relative to the package root and leads a reader to the main part.
constexpr std::string_view relationships =
    R"(<?xml version="1.0" encoding="UTF-8"?>)"
    R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" )"
    R"(Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument" )"
    R"(Target="word/document.xml"/></Relationships>)";

}  // namespace

void writePivot(const std::filesystem::path& folder, const std::vector<std::string>& lines) {
    XmlStringWriter body;
    for (const std::string& line : lines) {
        // Without xml:space a reader may drop blanks at the ends of a line.
        body.writeXml("<w:p><w:r><w:t xml:space=\"preserve\">");
        // Goes in as text, not as markup, so that a line such as "a < b" doesn't break the XML.
        body.writeText(line);
        body.writeXml("</w:t></w:r></w:p>");
    }
    // Also creates the folder itself; folders that exist are no error.
    std::filesystem::create_directories(folder / "word");
    std::filesystem::create_directories(folder / "_rels");
    writeFile(folder / "[Content_Types].xml", contentTypes);
    writeFile(folder / "_rels/.rels", relationships);
    writeFile(folder / "word/document.xml",
              R"(<?xml version="1.0" encoding="UTF-8"?>)"
              R"(<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body>)" +
                  body.getXmlString() + "</w:body></w:document>");
}

std::vector<std::string> readPivot(const std::filesystem::path& folder) {
    const auto document = XmlDocument::load(folder / "word/document.xml");
    std::vector<std::string> lines;
    // Takes only paragraphs directly under the body, so those inside a table are passed over.
    // Without a body the result is empty.
    for (const pugi::xml_node paragraph : document->root().child("w:body").children("w:p")) {
        lines.push_back(textOf(paragraph));
    }
    return lines;
}

}  // namespace folioport
