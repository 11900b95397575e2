#pragma once

#include <filesystem>

#include "platform/files/TemporaryFolder.h"

namespace folioport {

/// XML can't hold every name that a file can have; a link can stand for any. The links live as long as this object.
class XmlFileNames {
public:
    /// The path itself, or that of a link to it with the same extension. The file needn't exist yet.
    std::filesystem::path nameFor(const std::filesystem::path& file);

private:
    TemporaryFolder links_;
    int linkCount_ = 0;
};

}  // namespace folioport
