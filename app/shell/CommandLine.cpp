/*
 * Turns the program's arguments into a list of files and a target code. One pass takes the
 * arguments in order and reads a list file at the point where it is named, so its documents join
 * the others in the order met and a later target replaces an earlier one.
 */
#include "app/shell/CommandLine.h"

#include <charconv>

#include "app/util/XmlWrapper.h"

namespace folioport::window {

namespace {

constexpr std::size_t mostDigits = 5;

// The whole text must be a number: "12x" stops before its end and "" is an error, so both give
// unknown.
OfficeFileType formatCode(std::string_view text) {
    OfficeFileType code = fileType::unknown;
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, code);
    return result.ec == std::errc() && result.ptr == end ? code : fileType::unknown;
}

}  // namespace

CommandLine CommandLine::ReadCommandLine(std::span<const char* const> arguments) {
    constexpr std::string_view format = "-cfmt:";
    CommandLine line;
    for (std::size_t index = 0; index < arguments.size(); ++index) {
        const std::string_view argument = arguments[index];
        if (argument.starts_with(format))
            line.target = formatCode(argument.substr(format.size(), mostDigits));
        else if (!argument.starts_with("-f"))
            line.files.emplace_back(argument);
        else if (++index < arguments.size())
            line.ReadFileListXml(arguments[index]);
    }
    return line;
}

void CommandLine::ReadFileListXml(const std::filesystem::path& list) {
    XML::XMLDocumentWrapper document;
    if (!document.Load(list)) return;
    const XML::XMLNodeWrapper root = document.GetRootNode();
    const XML::XMLNodeListWrapper nodes = root.FindNodes("file");
    // A list without documents, or without attributes on its root, changes nothing, not even a
    // target given before it.
    if (nodes.GetCount() == 0 || root.GetAttributesCount() == 0) return;
    QString text;
    root.GetAttributeValue("GUID", text);
    target = formatCode(text.toStdString());
    for (int index = 0; index < nodes.GetCount(); ++index) {
        if (nodes.GetNode(index).GetAttributeValue("name", text)) files.emplace_back(text.toStdString());
    }
}

}  // namespace folioport::window
