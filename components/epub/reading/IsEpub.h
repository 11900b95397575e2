#pragma once

#include <filesystem>

namespace folioport::epub {

/// Whether the file is an archive whose "mimetype" says so. Throws Failure without the archive component.
bool IsEpub(const std::filesystem::path& file);

}  // namespace folioport::epub
