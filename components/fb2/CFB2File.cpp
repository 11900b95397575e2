#include "components/fb2/CFB2File.h"

#include "components/fb2/BookWalker.h"
#include "components/fb2/TitleInfo.h"
#include "components/fb2/elements.h"
#include "components/fb2/loadBook.h"
#include "document/model/text/TextDirections.h"
#include "embedded/template.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/xml/XmlDocument.h"

namespace folioport {

namespace {

/// Writes the part with `addition` before the place where `before` stands in the template.
template <class Addition>
void writePart(const std::filesystem::path& file, std::string_view content, std::string_view before,
               const Addition& addition) {
    const std::size_t place = content.find(before);
    BufferedFileWriter writer(file);
    writer.Write(content.substr(0, place));
    addition.write(writer);
    writer.Write(content.substr(place));
    writer.close();
}

/// As the first pages tell.
bool isRightToLeft(pugi::xml_node book) {
    constexpr std::size_t sampleSize = 64 * 1024;
    const auto isBody = [](pugi::xml_node child) { return localName(child.name()) == "body"; };
    std::string sample;
    book.find_child(isBody).find_node([&](pugi::xml_node node) {
        if (fb2::isText(node)) sample += node.value();
        return sample.size() >= sampleSize;
    });
    return document::isMostlyRightToLeft(sample);
}

}  // namespace

void CFB2File::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const common::Options&) {
    const auto book = fb2::loadBook(sourceFile);
    if (localName(book->root().name()) != "FictionBook") {
        throw Failure(errorFileFormat, sourceFile.string() + ": the root element is \"" + book->root().name() +
                                           "\", not \"FictionBook\"");
    }

    std::filesystem::create_directories(destinationFolder / "word" / "media");
    fb2::DocumentRels relationships;
    fb2::Pictures pictures(destinationFolder / "word", relationships);
    fb2::Document document(relationships, isRightToLeft(book->root()));
    fb2::BookWalker(document, pictures).Convert(book->root());
    const fb2::TitleInfo titleInfo(book->root());

    for (const EmbeddedFile& part : templateFiles) {
        const std::filesystem::path file = destinationFolder / part.path;
        std::filesystem::create_directories(file.parent_path());
        if (part.path == "word/document.xml") {
            writePart(file, part.content, "<w:sectPr>", document);
        } else if (part.path == "word/_rels/document.xml.rels") {
            writePart(file, part.content, "</Relationships>", relationships);
        } else if (part.path == "docProps/core.xml") {
            writeFile(file, titleInfo.coreProperties(part.content));
        } else if (part.path == "word/styles.xml") {
            writeFile(file, titleInfo.styles(part.content));
        } else {
            writeFile(file, part.content);
        }
    }
}

}  // namespace folioport
