#include "components/fo/COfficeFOFile.h"

#include "components/fo/FoWriter.h"
#include "document/docxreader/OOXReader.h"
#include "platform/object/Failure.h"

namespace folioport {

HRESULT COfficeFOFile::GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml, std::stop_token stop) {
    foXml.clear();
    return answer([&] {
        const auto checkStop = [&](std::int32_t) {
            if (stop.stop_requested()) throw Cancelled();
        };
        // Beyond these the pages would take gigabytes, and so might a file of some KB.
        constexpr std::int64_t mostParagraphs = 5'000'000, mostCells = 2'000'000, mostSigns = 5'000'000;
        document::RtfDocument document;
        document::OOXReader reader(pivotFolder.empty() ? pivotFolder : std::filesystem::absolute(pivotFolder), document,
                                   checkStop,
                                   {.keepsOpenWidths = true,
                                    .prefersDrawingMl = true,
                                    .paragraphsLeft = mostParagraphs,
                                    .cellsLeft = mostCells,
                                    .signsLeft = mostSigns});
        fo::FoWriter writer(document);
        reader.Parse(writer);
        foXml = writer.finish();
    });
}

}  // namespace folioport
