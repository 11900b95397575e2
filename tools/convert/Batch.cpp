#include "tools/convert/Batch.h"

#include <algorithm>
#include <fstream>
#include <iterator>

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

/// Whether each page may become a file of its own.
bool isSeries(const std::filesystem::path& source, OfficeFileType target) {
    return fileType::holdsOnePage(target) && !fileType::holdsOnePage(typeOf(source));
}

/// Whether a source in the output folder is already what it is to become.
bool isItsOwnTarget(const std::filesystem::path& source, const CommandLine& line, OfficeFileType target) {
    std::error_code error;
    const auto wanted = line.folder / (source.stem().string() + "." + line.extension);
    return line.pages.empty() && std::filesystem::equivalent(source, wanted, error) && typeOf(source) == target;
}

std::filesystem::path fileOf(pugi::xml_node element) {
    return XmlFileNames::fileFor(element.attribute("filename").value());
}

OfficeFileType typeOfTarget(pugi::xml_node destination) {
    const OfficeFileType type = leadingNumber(destination.attribute("filetype").value());
    return type > 0 ? type : fileType::ofExtension(fileOf(destination).extension().string());
}

auto destinationsOf(pugi::xml_node task) { return task.child("Destinations").children("Destination"); }

/// The first target that falls on another one or on a source; empty for none. Only a document itself may replace its
/// source, since all are converted side by side.
std::filesystem::path sharedTarget(pugi::xml_node tasks) {
    std::vector<std::filesystem::path> sources;
    for (const pugi::xml_node task : tasks.children("Document")) {
        const auto source = fileOf(task.child("Source"));
        const auto isSource = [&](pugi::xml_node destination) {
            std::error_code error;
            return std::filesystem::equivalent(source, fileOf(destination), error);
        };
        if (std::ranges::none_of(destinationsOf(task), isSource)) sources.push_back(source);
    }
    BatchFiles files(sources);
    for (const pugi::xml_node task : tasks.children("Document")) {
        const auto source = fileOf(task.child("Source"));
        for (const pugi::xml_node destination : destinationsOf(task)) {
            const auto target = fileOf(destination);
            const OfficeFileType type = typeOfTarget(destination);
            // All but those of a PDF take free names there.
            const bool holdsOthersToo = type == fileType::picturesFolder && typeOf(source) != fileType::pdf;
            if (!target.empty() && !holdsOthersToo && !files.add(target, isSeries(source, type))) return target;
        }
    }
    return {};
}

/// Whether a text has nothing to see, in any encoding.
bool isBlank(const std::filesystem::path& text) {
    constexpr std::string_view blanks("\0\t\n\v\f\r \xEF\xBB\xBF\xFE\xFF", 12);  // and the marks of encodings
    std::ifstream file(text, std::ios::binary);
    return std::all_of(std::istreambuf_iterator<char>(file), {},
                       [&](char character) { return blanks.find(character) != blanks.npos; });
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
        return names.next(source, isSeries(source, type));
    };
    TaskXml xml;
    for (std::int32_t id = 0; const auto& source : line.sources) {
        const auto target = targetOf(source);
        documents_[id] = {source.string()};
        if (type == fileType::txt) documents_[id].texts.push_back(target);
        xml.add({id++, XmlFileNames::nameFor(source), fileType::unknown, sourceOptions},
                {XmlFileNames::nameFor(target), type, optionsFor(type, line.pages)});
    }
    taskXml_ = xml.take();
}

void Batch::readTask(const std::filesystem::path& file) {
    origin_ = file.string();
    taskXml_ = readFile(file);
    std::shared_ptr<const XmlDocument> document;
    try {
        document = XmlDocument::parse(taskXml_);
    } catch (const Failure&) {
        return;  // the engine refuses it and says why
    }
    for (const pugi::xml_node task : document->root().children("Document")) {
        const pugi::xml_node source = task.child("Source");
        const std::string name = fileOf(source);
        const auto [known, isNew] =
            documents_.try_emplace(leadingNumber(source.attribute("id").value()), Document{name});
        if (!isNew && known->second.name != name) known->second.isUnique = false;
        for (const pugi::xml_node destination : destinationsOf(task)) {
            if (typeOfTarget(destination) == fileType::txt) known->second.texts.push_back(fileOf(destination));
        }
    }
    if (const auto target = sharedTarget(document->root()); !target.empty()) {
        throw Failure(errorTaskXml, failureLine(-1, target.string() + " is also another target or source"));
    }
}

std::string Batch::failureLine(std::int32_t id, std::string_view reason, HRESULT code) const {
    std::string name = origin_;
    if (const auto document = documents_.find(id); document != documents_.end()) {
        const Document& known = document->second;
        name = known.isUnique ? known.name : origin_ + ", id " + std::to_string(id);
        if (reason.starts_with(known.name + ": ")) reason.remove_prefix(known.name.size() + 2);
    } else if (reason.starts_with(origin_ + ": ")) {
        reason.remove_prefix(origin_.size() + 2);
    }
    std::string line = name + ": " + std::string(reason);
    if (code == errorPassword && couldGivePassword_) line += "; give it with --password";
    std::ranges::replace_if(line, isControl, '?');
    return line;
}

std::vector<std::string> Batch::emptyTextLines(std::int32_t id) const {
    const Document& document = documents_.at(id);
    std::vector<std::string> lines;
    for (const auto& text : document.texts) {
        if (!isBlank(text) || isBlank(document.name)) continue;
        lines.push_back(
            failureLine(id, text.string() + " is empty: no text was found, and that in pictures isn't read"));
    }
    return lines;
}

}  // namespace folioport::tools
