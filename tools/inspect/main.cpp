// inspect FILE DIR: leaves what a document is between the steps, for people to read.

#include <cstdio>
#include <exception>
#include <sstream>

#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/IOfficeFOFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/xml/XmlDocument.h"
#include "tools/required.h"

namespace folioport::tools {
namespace {

namespace fs = std::filesystem;

void writeIndented(const fs::path& file, std::string xml) {
    // The whole indented text is in memory before the file is written, so the loop in inspect can
    // read a part and write it back to the same path.
    std::ostringstream text;
    XmlDocument::parse(std::move(xml))->document().save(text, "  ");
    writeFile(file, text.str());
}

void inspect(const fs::path& file, const fs::path& folder) {
    const fs::path pivot = folder / "pivot";
    fs::create_directories(pivot);
    const auto converter = required<IKwOfficeFileConverter>("CKwOfficeFileConverter");
    requireDone(converter->LoadFromFile(file, pivot, "<Options><Display/></Options>"), converter);
    // That the load succeeded but left nothing in pivot is the sign of such a source, so pivot has
    // to be empty beforehand. The way round is to save the document as text.docx and load that
    // into the same folder; text.docx stays beside the other results.
    if (fs::is_empty(pivot)) {  // a source of pages, which become text only in a target
        const fs::path text = folder / "text.docx";
        converter->SetFileType(fileType::docx);
        requireDone(converter->SaveToFile(text, {}, "<Options><LoadInCommandRenderer/></Options>"), converter);
        requireDone(converter->LoadFromFile(text, pivot, "<Options><FileType>65</FileType></Options>"), converter);
    }

    const auto pages = required<IOfficeFOFile>("COfficeFOFile");
    std::string xml;
    // This comes before the loop that indents the parts, so pages.fo is made from the parts as the
    // converter wrote them, without added white space.
    requireDone(pages->GetFOXml(pivot, xml), pages);
    writeIndented(folder / "pages.fo", std::move(xml));

    // Parts are rewritten in place; files with other extensions, such as pictures, keep their
    // bytes.
    for (const fs::path& part : fs::recursive_directory_iterator(pivot))
        if (part.extension() == ".xml" || part.extension() == ".rels") writeIndented(part, readFile(part));
}

}  // namespace
}  // namespace folioport::tools

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "inspect FILE DIR\n");
        return 2;
    }
    try {
        folioport::tools::inspect(std::filesystem::absolute(arguments[1]), std::filesystem::absolute(arguments[2]));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
