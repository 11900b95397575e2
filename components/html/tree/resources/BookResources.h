#pragma once

#include <filesystem>

#include "components/html/tree/resources/Resources.h"
#include "platform/files/PackageFolder.h"

namespace folioport::html {

/// The files of an unpacked book. A name is a file's path in the book, after a "/".
class BookResources : public Resources {
public:
    explicit BookResources(const std::filesystem::path& folder) : book_(folder) {}

    /// Throws Failure (errorFileFormat) for a file outside the book.
    std::string nameOf(const std::filesystem::path& file) const;

private:
    std::optional<std::string> findHeld(std::string_view address, std::string_view base) const override;
    std::optional<Resource> readHeld(const std::string& name) const override;

    PackageFolder book_;
};

}  // namespace folioport::html
