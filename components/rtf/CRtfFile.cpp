#include "components/rtf/CRtfFile.h"

#include "components/rtf/ConversionManager.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"

namespace folioport {

void CRtfFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const std::string&) {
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
                    const std::string&) {
    TargetFile target(destinationFile);
    rtf::ConversionManager(percentSteps()).ConvertOOXToRtf(target, sourceFolder);
    target.commit();
}

std::function<void(std::int32_t)> CRtfFile::percentSteps() {
    return [this, reported = 0](std::int32_t progress) mutable {
        if (progress / progressPerPercent > reported) {
            reported = progress / progressPerPercent;
            report(progress);
        } else {
            checkCancelled();
        }
    };
}

}  // namespace folioport
