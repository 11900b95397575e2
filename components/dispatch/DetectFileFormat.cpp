#include "components/dispatch/DetectFileFormat.h"

#include <algorithm>
#include <string_view>

#include "interfaces/IOfficeUtils.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::dispatch {

namespace {

using namespace std::string_view_literals;

constexpr std::size_t probedBytes = 4096;
constexpr std::size_t largestPart = 4 << 20;

bool isTga(std::string_view start) {
    if (start.size() < 17) return false;
    const auto colorMapType = start[1], imageType = start[2], depth = start[16];
    const bool known = colorMapType == 1
                           ? imageType == 1 || imageType == 9
                           : colorMapType == 0 && "\2\3\12\13"sv.find(imageType) != std::string_view::npos;
    return known && (depth == 8 || depth == 16 || depth == 24 || depth == 32);
}

/// What follows the first `end` in a text; nothing when it has none.
std::string_view textAfter(std::string_view text, std::string_view end) {
    const std::size_t place = text.find(end);
    return place == std::string_view::npos ? std::string_view() : text.substr(place + end.size());
}

/// The name of the root element, behind declaration, comments and document type; empty for what is no XML.
std::string_view rootName(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    // The declarations inside a document type are skipped one by one; "]>" ends them.
    for (text = trim(text); text.starts_with('<') || text.starts_with(']'); text = trim(text)) {
        if (text.starts_with("<!--")) {
            text = textAfter(text, "-->");
        } else if (text.starts_with("<?")) {
            text = textAfter(text, "?>");
        } else if (text.starts_with("<!DOCTYPE") && text.find('[') < text.find('>')) {
            text = textAfter(text, "[");
        } else if (text.starts_with("<!") || text.starts_with(']')) {
            text = textAfter(text, ">");
        } else {
            return text.substr(1, text.find_first_of(" \t\r\n/>") - 1);
        }
    }
    return {};
}

/// Where "%PDF-" and a digit stand; viewers take them anywhere near the beginning.
std::size_t findPdfHeader(std::string_view start) {
    constexpr std::string_view header = "%PDF-";
    constexpr std::size_t searchedBytes = 1024;
    start = start.substr(0, searchedBytes);
    std::size_t place = start.find(header);
    while (place != start.npos && start.find_first_of("0123456789", place) != place + header.size())
        place = start.find(header, place + 1);
    return place;
}

OfficeFileType formatOfStart(std::string_view start) {
    if (start.starts_with("{\\rtf")) return fileType::rtf;
    if (start.starts_with("\xFF\xD8\xFF")) return fileType::jpeg;
    if (start.starts_with("II*\0"sv) || start.starts_with("MM\0*"sv)) return fileType::tiff;
    if (start.starts_with("\x89PNG\r\n\x1A\n\0\0\0\rIHDR"sv)) return fileType::png;
    if (start.starts_with("GIF8")) return fileType::gif;
    if (isTga(start)) return fileType::tga;
    if (findPdfHeader(start) == 0) return fileType::pdf;
    if (localName(rootName(start)) == "FictionBook") return fileType::fb2;
    if (start.starts_with("AT&TFORM")) return fileType::djvu;
    return fileType::unknown;
}

/// A package that is protected by a password. Some have a "WordDocument" too, for older programs.
bool isEncrypted(const CompoundFile& file) { return file.hasStream("EncryptedPackage"); }

OfficeFileType formatOfCompoundFile(const CompoundFile& file) {
    if (isEncrypted(file)) return fileType::unknown;
    if (file.hasStream("WordDocument")) return fileType::doc;
    if (file.hasStream("Workbook")) return fileType::xls;
    if (file.hasStream("PowerPoint Document")) return fileType::ppt;
    return fileType::unknown;
}

std::shared_ptr<XmlDocument> readPart(const IKwArchive& archive, std::string_view name) {
    auto text = archive.LoadFile(name, largestPart);
    return text ? XmlDocument::parse(std::move(*text)) : nullptr;
}

std::string mainPartOf(const IKwArchive& archive) {
    const auto relationships = readPart(archive, "_rels/.rels");
    if (!relationships) return {};
    for (const pugi::xml_node relationship : relationships->root().children()) {
        if (std::string_view(relationship.attribute("Type").value()).ends_with("/relationships/officeDocument")) {
            const std::string_view target = relationship.attribute("Target").value();
            return std::string(target.starts_with('/') ? "" : "/").append(target);
        }
    }
    return {};
}

std::string contentTypeOf(const IKwArchive& archive, const std::string& part) {
    const auto types = readPart(archive, "[Content_Types].xml");
    if (!types) return {};
    const auto extension = part.substr(part.rfind('.') + 1);
    std::string usual;
    for (const pugi::xml_node type : types->root().children()) {
        const std::string contentType = type.attribute("ContentType").value();
        if (type.attribute("PartName").value() == part) return contentType;
        if (type.attribute("Extension").value() == extension) usual = contentType;
    }
    return usual;
}

/// For packages whose main part has an unusual name.
OfficeFileType formatOfMainPart(const IKwArchive& archive) try {
    const std::string mainPart = mainPartOf(archive);
    if (mainPart.empty()) return fileType::unknown;
    const std::string type = contentTypeOf(archive, mainPart);
    if (type.find("wordprocessingml") != std::string::npos || type.find("ms-word") != std::string::npos) {
        return fileType::docx;
    }
    if (type.find("spreadsheetml") != std::string::npos || type.find("ms-excel") != std::string::npos) {
        return fileType::xlsx;
    }
    if (type.find("presentationml") != std::string::npos || type.find("ms-powerpoint") != std::string::npos) {
        return fileType::pptx;
    }
    return fileType::unknown;
} catch (const Failure&) {
    return fileType::unknown;  // a damaged part
}

bool isXps(const IKwArchive& archive) {
    // No other kind of package cuts its parts into pieces.
    if (archive.IsFileExist("_rels/.rels/[0].piece") || archive.IsFileExist("_rels/.rels/[0].last.piece")) return true;
    std::string relationships = archive.LoadFile("_rels/.rels", largestPart).value_or("");
    std::erase(relationships, '\0');  // of UTF-16
    return relationships.find("/xps/2005/06/fixedrepresentation") != std::string::npos ||
           relationships.find("/oxps/v1.0/fixedrepresentation") != std::string::npos;
}

OfficeFileType formatOfArchive(const IKwArchive& archive) {
    if (archive.IsFileExist("word/document.xml")) return fileType::docx;
    if (archive.IsFileExist("xl/workbook.xml")) return fileType::xlsx;
    if (archive.IsFileExist("ppt/presentation.xml")) return fileType::pptx;

    constexpr std::size_t enough = 8192;
    const std::string mediaType = archive.LoadFile("mimetype", enough).value_or("");
    const auto isMediaType = [&](const char* type) { return mediaType.find(type) != std::string::npos; };
    if (isMediaType("application/vnd.oasis.opendocument.text")) return fileType::odt;
    if (isMediaType("application/vnd.oasis.opendocument.presentation")) return fileType::odp;
    if (isMediaType("application/epub+zip")) return fileType::epub;

    return isXps(archive) ? fileType::xps : formatOfMainPart(archive);
}

/// Only these extensions tell something about a source.
OfficeFileType formatOfExtension(const std::filesystem::path& file) {
    const std::string extension = lowerCase(file.extension().string());
    if (extension == ".html" || extension == ".htm") return fileType::html;
    if (extension == ".mht" || extension == ".mhtml") return fileType::mht;
    if (extension == ".txt" || extension == ".xml" || extension == ".xslt") return fileType::txt;
    return fileType::unknown;
}

bool isDamagedArchive(const std::filesystem::path& file) {
    constexpr std::string_view signature = "PK\3\4";
    if (readFileStart(file, signature.size()) != signature) return false;
    const auto utils = create<IOfficeUtils2>("COfficeUtils");
    return utils && utils->IsArchive(file) != S_OK;
}

}  // namespace

OfficeFileType DetectFileFormat(const std::filesystem::path& file) {
    const std::string start = readFileStart(file, probedBytes);
    if (const OfficeFileType format = formatOfStart(start)) return format;
    if (CompoundFile::isCompoundFile(start)) {
        if (const auto compoundFile = CompoundFile::open(file)) return formatOfCompoundFile(*compoundFile);
    }
    if (!start.empty()) {
        Ref<IKwArchive> archive;
        const auto utils = create<IOfficeUtils2>("COfficeUtils");
        if (utils && utils->OpenArchive(file, archive) == S_OK && archive) return formatOfArchive(*archive);
    }
    if (const OfficeFileType format = formatOfExtension(file)) return format;
    return findPdfHeader(start) != start.npos ? fileType::pdf : fileType::unknown;
}

std::string reasonForUnknownFormat(const std::filesystem::path& file) {
    const auto compoundFile = CompoundFile::open(file);
    if (compoundFile && isEncrypted(*compoundFile)) return file.string() + ": the document is protected by a password";
    if (isDamagedArchive(file)) return file.string() + ": the file is damaged or cut off";
    return file.string() + ": the format isn't recognised";
}

}  // namespace folioport::dispatch
