#pragma once

#include <filesystem>

#include "components/html/tree/resources/Resources.h"

namespace folioport::html {

/// The regular files in or below the folder of a page, symbolic links resolved. A name is a file's absolute path.
class FolderResources : public Resources {
public:
    explicit FolderResources(const std::filesystem::path& page);

    /// The base of the page's own addresses.
    const std::string& pageName() const { return pageName_; }

private:
    std::optional<std::string> findHeld(std::string_view address, std::string_view base) const override;
    std::optional<Resource> readHeld(const std::string& name) const override;

    std::filesystem::path folder_;
    std::string pageName_;
};

}  // namespace folioport::html
