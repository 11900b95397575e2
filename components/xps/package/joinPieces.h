#pragma once

#include <filesystem>

namespace folioport::xps {

/// Replaces each folder "NAME" that holds the files "[0].piece" to "[N].last.piece" with one file of their bytes. A
/// part that lacks a piece stays a folder, and so is missing. Throws Failure (errorFileAccess).
void joinPieces(const std::filesystem::path& package);

}  // namespace folioport::xps
