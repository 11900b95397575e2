#include "platform/files/XmlFileNames.h"

#include <string>

#include "platform/xml/XmlStringWriter.h"

namespace folioport {

std::filesystem::path XmlFileNames::nameFor(const std::filesystem::path& file) {
    if (fitsIntoXml(file.string())) return file;
    if (!links_) links_ = TemporaryFolder(std::filesystem::path());
    const std::string extension = file.extension().string();
    const auto link = links_.path() / (std::to_string(++linkCount_) + (fitsIntoXml(extension) ? extension : ""));
    std::filesystem::create_symlink(std::filesystem::absolute(file), link);
    return link;
}

}  // namespace folioport
