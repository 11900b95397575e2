#include "components/fo/COfficeFOFile.h"

#include "components/fo/FoWriter.h"
#include "document/docxreader/OOXReader.h"
#include "interfaces/ProgressListener.h"
#include "platform/object/Failure.h"

namespace folioport {
namespace {

/// Gives the text as FoWriter does, and what is left of it at the end.
std::string writeFo(const std::filesystem::path& pivotFolder, const std::stop_token& stop, fo::FoWriter::Take take,
                    std::int32_t& progress) {
    const auto noteProgress = [&](std::int32_t done) {
        if (stop.stop_requested()) throw Cancelled();
        progress = done;
    };
    // Beyond these the pages would take gigabytes, and so might a file of some KB.
    constexpr std::int64_t mostParagraphs = 5'000'000, mostCells = 2'000'000, mostSigns = 5'000'000;
    document::RtfDocument document;
    document::OOXReader reader(pivotFolder.empty() ? pivotFolder : std::filesystem::absolute(pivotFolder), document,
                               noteProgress,
                               {.keepsOpenWidths = true,
                                .prefersDrawingMl = true,
                                .paragraphsLeft = mostParagraphs,
                                .cellsLeft = mostCells,
                                .signsLeft = mostSigns});
    fo::FoWriter writer(document, std::move(take));
    reader.Parse(writer);
    return writer.finish();
}

}  // namespace

HRESULT COfficeFOFile::GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml, std::stop_token stop) {
    foXml.clear();
    std::int32_t progress = 0;
    return answer([&] { foXml = writeFo(pivotFolder, stop, {}, progress); });
}

HRESULT COfficeFOFile::WriteFOXml(const std::filesystem::path& pivotFolder,
                                  const std::function<void(std::string piece, double share)>& take,
                                  std::stop_token stop) {
    return answer([&] {
        std::int32_t progress = 0;
        const auto takeSome = [&](std::string piece) { take(std::move(piece), 1.0 * progress / wholeProgress); };
        take(writeFo(pivotFolder, stop, takeSome, progress), 1);
    });
}

}  // namespace folioport
