#pragma once

#include <filesystem>
#include <functional>

namespace folioport::engine {

/// Copies a web page with its folder "NAME_files". Under a new name the page's links follow that folder; what else
/// lies in the new one stays. Throws Failure.
void copyPage(const std::filesystem::path& source, const std::filesystem::path& destination,
              const std::function<void()>& checkpoint);

}  // namespace folioport::engine
