#pragma once

#include "components/common/ResultKeeper.h"
#include "interfaces/IOfficeUtils.h"

namespace folioport {

/// Packs folders into zip archives and unpacks them. Its calls share nothing, so any number can run at once.
class COfficeUtils : public virtual IOfficeUtils2, public common::ResultKeeper {
public:
    HRESULT ExtractToDirectory(const std::filesystem::path& zipFile, const std::filesystem::path& unzipDir,
                               const std::optional<std::string>& password, bool withoutPath) override;
    HRESULT CompressFileOrDirectory(const std::filesystem::path& name, const std::filesystem::path& outputFile,
                                    std::int16_t level) override;
    HRESULT Uncompress(std::string& destination, std::string_view source) override;
    HRESULT Compress(std::string& destination, std::string_view source, std::int16_t level) override;
    Subscription Subscribe(ArchiveListener& listener) override { return listeners_.add(listener); }

    HRESULT IsArchive(const std::filesystem::path& file) override;
    HRESULT IsFileExistInArchive(const std::filesystem::path& zipFile, std::string_view filePath) override;
    HRESULT LoadFileFromArchive(const std::filesystem::path& zipFile, std::string_view filePath,
                                std::string& fileInBytes) override;
    HRESULT OpenArchive(const std::filesystem::path& zipFile, Ref<IKwArchive>& archive) override;
    HRESULT ExtractFilesToMemory(const std::filesystem::path& zipFile, const ExtractedFile& receiver) override;
    HRESULT CompressFilesFromMemory(const std::filesystem::path& zipFile, const RequestFile& source,
                                    std::int16_t level) override;

private:
    /// The answer to a question: S_FALSE for every "no".
    HRESULT answerQuestion(const std::function<void()>& work) { return answer(work) == S_OK ? S_OK : S_FALSE; }
    /// Throws Cancelled when a listener stops the work.
    void report(std::size_t done, std::size_t total);
    void reportEnd();

    Listeners<ArchiveListener> listeners_;
};

}  // namespace folioport
