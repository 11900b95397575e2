#include "tools/convert/Batch.h"

#include <algorithm>

#include "interfaces/IKwOfficeFormatChecker.h"
#include "interfaces/OfficeFileType.h"
#include "interfaces/TaskXml.h"
#include "platform/files/TargetNames.h"
#include "platform/files/XmlFileNames.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::tools {

namespace {

bool isControl(char character) { return static_cast<unsigned char>(character) < 0x20 || character == 0x7F; }

/// A text can be cut to pages only on its way through them.
std::string optionsFor(OfficeFileType target, const std::set<std::int32_t>& pages) {
    if (pages.empty()) return "";
    std::string options = "<DocumentPages>";
    for (const std::int32_t page : pages) options += "<Page>" + std::to_string(page) + "</Page>";
    options += "</DocumentPages>";
    return fileType::isText(target) ? options + "<LoadInCommandRenderer/>" : options;
}

OfficeFileType typeOf(const std::filesystem::path& source) {
    OfficeFileType type = fileType::unknown;
    if (const auto checker = create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"))
        checker->GetFileFormat(source, type);
    return type;
}

/// Whether a source in the output folder is already what it is to become.
bool isItsOwnTarget(const std::filesystem::path& source, const CommandLine& line, OfficeFileType target) {
    std::error_code error;
    const auto wanted = line.folder / (source.stem().string() + "." + line.extension);
    return line.pages.empty() && std::filesystem::equivalent(source, wanted, error) && typeOf(source) == target;
}

std::string passwordOption(const std::optional<std::string>& password) {
    if (!password) return "";
    if (!fitsIntoXml(*password)) throw WrongCall("the password must be UTF-8 text without control characters");
    return "<Password>" + EscapeXml(*password) + "</Password>";
}

}  // namespace

Batch::Batch(const CommandLine& line) : origin_("convert") {
    if (line.task.empty()) {
        addFiles(line);
    } else {
        readTask(line.task);
    }
}

void Batch::addFiles(const CommandLine& line) {
    const std::string sourceOptions = passwordOption(line.password);
    couldGivePassword_ = !line.password;
    if (!line.folder.empty()) {
        std::error_code error;
        std::filesystem::create_directories(line.folder, error);
        if (error) throw fileFailure(line.folder, error.value());
    }
    TargetNames names(line.folder, line.extension, line.sources);
    const OfficeFileType type =
        fileType::ofExtension(line.folder.empty() ? line.target.extension().string() : line.extension);
    const auto targetOf = [&](const std::filesystem::path& source) {
        if (line.folder.empty()) return line.target;
        if (isItsOwnTarget(source, line, type)) return source;
        return names.next(source, fileType::holdsOnePage(type) && !fileType::holdsOnePage(typeOf(source)));
    };
    TaskXml xml;
    for (std::int32_t id = 0; const auto& source : line.sources) {
        documents_[id] = {source.string()};
        xml.add({id++, XmlFileNames::nameFor(source), fileType::unknown, sourceOptions},
                {XmlFileNames::nameFor(targetOf(source)), type, optionsFor(type, line.pages)});
    }
    taskXml_ = xml.take();
}

void Batch::readTask(const std::filesystem::path& file) {
    origin_ = file.string();
    taskXml_ = readFile(file);
    try {
        const auto document = XmlDocument::parse(taskXml_);
        for (const pugi::xml_node task : document->root().children("Document")) {
            const pugi::xml_node source = task.child("Source");
            const std::string name = XmlFileNames::fileFor(source.attribute("filename").value());
            const auto [known, isNew] =
                documents_.try_emplace(leadingNumber(source.attribute("id").value()), Document{name});
            if (!isNew && known->second.name != name) known->second.isUnique = false;
        }
    } catch (const Failure&) {
        // The engine refuses it and says why.
    }
}

std::string Batch::failureLine(std::int32_t id, std::string_view reason, HRESULT code) const {
    std::string name = origin_;
    if (const auto document = documents_.find(id); document != documents_.end()) {
        const auto& [known, isUnique] = document->second;
        name = isUnique ? known : origin_ + ", id " + std::to_string(id);
        if (reason.starts_with(known + ": ")) reason.remove_prefix(known.size() + 2);
    } else if (reason.starts_with(origin_ + ": ")) {
        reason.remove_prefix(origin_.size() + 2);
    }
    std::string line = name + ": " + std::string(reason);
    if (code == errorPassword && couldGivePassword_) line += "; give it with --password";
    std::ranges::replace_if(line, isControl, '?');
    return line;
}

}  // namespace folioport::tools
