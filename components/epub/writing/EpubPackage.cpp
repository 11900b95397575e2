#include "components/epub/writing/EpubPackage.h"

#include <set>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/epub/ocf.h"
#include "components/epub/writing/fontFaceRules.h"
#include "components/epub/writing/packageFiles.h"
#include "graphics/pictures/PictureInfo.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/percentEncoding.h"

namespace folioport::epub {

EpubPackage::EpubPackage(std::filesystem::path folder, const EpubOptions& options)
    : folder_(std::move(folder)), contentFolder_(folder_ / contentFolderName), options_(options) {
    Init();
}

void EpubPackage::Init() const {
    create_directory(contentFolder_);
    create_directory((folder_ / ocf::containerFile).parent_path());
    writeFile(folder_ / ocf::mediaTypeFile, ocf::bookMediaType);
    writeFile(folder_ / ocf::containerFile, containerXml());
}

std::filesystem::path EpubPackage::nextChapterFile() const {
    return contentFolder_ / ("Chapter" + std::to_string(contents_.chapters.size() + 1) + ".html");
}

void EpubPackage::AddChapter(const std::filesystem::path& file, const std::vector<std::string>& fontFamilies) {
    contents_.chapters.push_back(AddManifestItem(file.filename().string(), chapterMediaType));
    AddResourceFolderItems(companionFolder(file).filename());
    if (options_.embedsFonts) EmbedChapterFonts(file, fontFamilies);
}

void EpubPackage::WritePackageFiles(const BookDetails& details, const std::optional<Cover>& cover) const {
    if (cover) WriteTitlePage(*cover);
    WriteToc(details);
    WriteContentOpf(details, cover.has_value());
    if (!contents_.obfuscatedFonts.empty()) {
        writeFile(folder_ / ocf::encryptionFile, encryptionXml(options_.fontEncryption, contents_));
    }
}

std::string EpubPackage::NextItemId() const { return "id" + std::to_string(contents_.manifest.size() + 1); }

ManifestItem EpubPackage::AddManifestItem(std::string href, std::string_view mediaType) {
    return contents_.manifest.emplace_back(ManifestItem{std::move(href), NextItemId(), std::string(mediaType)});
}

void EpubPackage::AddResourceFolderItems(const std::string& folderName) {
    constexpr std::size_t signatureSize = 16;
    if (!exists(contentFolder_ / folderName)) return;
    const std::filesystem::directory_iterator entries(contentFolder_ / folderName);
    for (const auto& file : std::set<std::filesystem::path>(begin(entries), end(entries))) {
        if (const auto format = graphics::pictureFormat(readFileStart(file, signatureSize))) {
            AddManifestItem(folderName + '/' + file.filename().string(), graphics::mediaTypeOf(*format));
        }
    }
}

void EpubPackage::EmbedChapterFonts(const std::filesystem::path& chapterFile,
                                    const std::vector<std::string>& families) {
    const auto fonts = common::createOrFail<IKwBookFonts>("CKwBookFonts");
    std::string rules;
    for (const std::string& family : families) {
        rules +=
            fontFaceRules(*fonts, family, [&](const std::filesystem::path& file) { return EmbedFont(*fonts, file); });
    }
    std::string chapter = readFile(chapterFile);
    const std::size_t styleEnd = chapter.find("</style>");
    if (styleEnd == std::string::npos) throw Failure(errorUnexpected, "a chapter has no style sheet for its fonts");
    writeFile(chapterFile, chapter.insert(styleEnd, rules));
}

std::string EpubPackage::EmbedFont(IKwBookFonts& fonts, const std::filesystem::path& installedFile) {
    std::string& address = fontAddresses_[installedFile];
    if (!address.empty()) return address;

    const std::filesystem::path wanted = contentFolder_ / "fonts" / installedFile.filename();
    std::filesystem::path file = wanted;
    for (int number = 1; exists(file); ++number) file = numberedName(wanted, number);
    create_directory(file.parent_path());
    common::requireSuccess(fonts.ObfuscateFontFile(installedFile, file, identifier_, options_.fontEncryption), fonts,
                           "a font can't be embedded");

    address = percentEncoded(file.lexically_relative(contentFolder_).string(), " \"#%&'<>?[\\]^`{|}");
    AddManifestItem(address, "application/octet-stream");
    if (options_.fontEncryption != FontEncryption::none) contents_.obfuscatedFonts.push_back(address);
    return address;
}

void EpubPackage::WriteTitlePage(const Cover& cover) const {
    writeFile(contentFolder_ / coverName, cover.jpeg);
    writeFile(contentFolder_ / titlePageName, titlePageXhtml(cover));
}

void EpubPackage::WriteToc(const BookDetails& details) const {
    writeFile(contentFolder_ / tocName, tocNcx(identifier_, details, contents_));
}

void EpubPackage::WriteContentOpf(const BookDetails& details, bool hasCover) const {
    writeFile(contentFolder_ / packageName, contentOpf(identifier_, details, contents_, hasCover));
}

}  // namespace folioport::epub
