#pragma once

#include <filesystem>
#include <string_view>

namespace folioport {

/// XML can't hold every name that a file can have. Others stand in it as addresses, such as "file:caf%E9.txt".
class XmlFileNames {
public:
    static std::filesystem::path nameFor(const std::filesystem::path& file);
    static std::filesystem::path fileFor(std::string_view name);
};

}  // namespace folioport
