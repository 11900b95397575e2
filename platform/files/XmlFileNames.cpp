#include "platform/files/XmlFileNames.h"

#include <string>

#include "platform/text/percentEncoding.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport {

namespace {
constexpr std::string_view scheme = "file:";
}

std::filesystem::path XmlFileNames::nameFor(const std::filesystem::path& file) {
    const std::string& path = file.native();
    if (fitsIntoXml(path) && !path.starts_with(scheme)) return file;
    std::string address(scheme);
    for (const char byte : path) address += byte == '/' ? "/" : addressOfName({&byte, 1});
    return address;
}

std::filesystem::path XmlFileNames::fileFor(std::string_view name) {
    if (!name.starts_with(scheme)) return name;
    name.remove_prefix(scheme.size());
    if (name.starts_with("///")) name.remove_prefix(2);
    return percentDecoded(name);
}

}  // namespace folioport
