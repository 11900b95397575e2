#include "components/rtf/ConversionManager.h"

#include "components/rtf/reader/RtfReader.h"
#include "components/rtf/rtfwriter/RtfWriter.h"
#include "document/docxreader/OOXReader.h"
#include "document/docxwriter/OOXWriter.h"

namespace folioport::rtf {

void ConversionManager::ConvertRtfToOOX(const std::filesystem::path& sourceFile,
                                        const std::filesystem::path& destinationFolder) {
    common::ScratchFolder scratch(destinationFolder);
    RtfDocument document;
    document.Property.KeepLastTabAlignment = 0;
    document.Property.TrailingUnderline = 1;
    OOXWriter writer(document, destinationFolder, [this] { progress_(0); });
    RtfReader reader(document, writer, sourceFile, scratch, progress_);
    reader.Load();
    writer.finish();
}

void ConversionManager::ConvertOOXToRtf(const TargetFile& target, const std::filesystem::path& sourceFolder) {
    RtfDocument document;
    RtfWriter writer(document);
    OOXReader(sourceFolder, document, progress_).Parse(writer);
    writer.finish(target);
}

}  // namespace folioport::rtf
