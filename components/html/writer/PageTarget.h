#pragma once

#include <filesystem>
#include <string_view>

#include "platform/files/TargetFile.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::html::writer {

/// "NAME_files".
std::string picturesFolderName(const std::filesystem::path& page);

/// Replaces a page and the folder of its pictures only when the successors of both are complete. Without a picture an
/// older folder stays. Each call throws Failure (errorFileAccess) when the system refuses.
class PageTarget {
public:
    explicit PageTarget(const std::filesystem::path& page);

    void addPicture(const std::string& name, std::string_view bytes);
    void commit(std::string_view markup);

private:
    std::filesystem::path newFolder() const { return stage_.path() / "new"; }
    void commitWithFolder();

    TargetFile page_;
    std::filesystem::path folder_;
    TemporaryFolder stage_;  // beside the folder; holds its successor, and later the older one
};

}  // namespace folioport::html::writer
