#include "components/rtf/CRtfFile.h"

#include "components/rtf/ConversionManager.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"

namespace folioport {

void CRtfFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const common::Options&) {
    constexpr std::string_view signature = "{\\rtf";
    if (readFileStart(sourceFile, signature.size()) != signature) {
        requireReadableFile(sourceFile);
        throw Failure(errorFileFormat, sourceFile.string() + ": no RTF file");
    }
    if (!std::filesystem::is_directory(destinationFolder))
        throw Failure(errorFileAccess, destinationFolder.string() + ": no folder");

    rtf::ConversionManager(percentSteps()).ConvertRtfToOOX(sourceFile, destinationFolder);
}

void CRtfFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                    const common::Options&) {
    TargetFile target(destinationFile);
    rtf::ConversionManager(percentSteps()).ConvertOOXToRtf(target, sourceFolder);
    target.commit();
}

}  // namespace folioport
