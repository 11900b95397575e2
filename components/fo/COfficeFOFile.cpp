#include "components/fo/COfficeFOFile.h"

#include "components/fo/FoWriter.h"
#include "document/docxreader/OOXReader.h"

namespace folioport {

HRESULT COfficeFOFile::GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml) {
    foXml.clear();
    return answer([&] {
        document::RtfDocument document;
        document::OOXReader reader(pivotFolder.empty() ? pivotFolder : std::filesystem::absolute(pivotFolder), document,
                                   {}, {.keepsOpenWidths = true, .prefersDrawingMl = true});
        fo::FoWriter writer(document);
        reader.Parse(writer);
        foXml = writer.finish();
    });
}

}  // namespace folioport
