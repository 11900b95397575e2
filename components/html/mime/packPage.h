#pragma once

#include <filesystem>
#include <functional>

namespace folioport::html {

/// Makes an MHT file of a page's own bytes, with the style sheets and pictures that it may read. `checkpoint` is called
/// before each file and may throw to end the work. After a failure the older target is as it was.
void packPage(const std::filesystem::path& page, const std::filesystem::path& target,
              const std::function<void()>& checkpoint);

}  // namespace folioport::html
