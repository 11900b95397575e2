/*
 * Gives the corpus tests the path of their sample documents.
 */
#pragma once

#include <filesystem>

namespace folioport {

inline const std::filesystem::path corpus = SOURCE_DIRECTORY "/../shared/corpus";

}  // namespace folioport
