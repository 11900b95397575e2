#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "components/epub/writing/EpubOptions.h"
#include "components/epub/writing/MakeUniqueIdentifier.h"
#include "components/epub/writing/PackageContents.h"
#include "components/epub/writing/RenderCoverPicture.h"
#include "interfaces/IOfficeHtmlFile.h"

namespace folioport::epub {

/// An EPUB 2 book that is assembled in a folder, ready to be packed. Each call throws Failure for a file that can't be
/// read or written.
class EpubPackage {
public:
    /// `folder` exists and is empty.
    EpubPackage(std::filesystem::path folder, const EpubOptions& options);

    /// Where to write the next chapter, with its pictures in "NAME_files" beside it.
    std::filesystem::path nextChapterFile() const;
    /// Lists the chapter that was written there, and embeds its fonts if the options ask for that.
    void AddChapter(const std::filesystem::path& file, const std::vector<std::string>& fontFamilies);
    /// Completes the book.
    void WritePackageFiles(const BookDetails& details, const std::optional<Cover>& cover) const;

private:
    void Init() const;
    std::string NextItemId() const;
    ManifestItem AddManifestItem(std::string href, std::string_view mediaType);
    void AddResourceFolderItems(const std::string& folderName);
    void EmbedChapterFonts(const std::filesystem::path& chapterFile, const std::vector<std::string>& families);
    /// Answers its address; each font is embedded once.
    std::string EmbedFont(IKwBookFonts& fonts, const std::filesystem::path& installedFile);
    void WriteTitlePage(const Cover& cover) const;
    void WriteToc(const BookDetails& details) const;
    void WriteContentOpf(const BookDetails& details, bool hasCover) const;

    std::filesystem::path folder_;
    std::filesystem::path contentFolder_;
    EpubOptions options_;
    std::string identifier_ = MakeUniqueIdentifier();
    PackageContents contents_;
    std::map<std::filesystem::path, std::string> fontAddresses_;
};

}  // namespace folioport::epub
