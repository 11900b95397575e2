#pragma once

#include <filesystem>

namespace folioport::tools {

/// Paints the sample pages and has `mutool draw` paint them too, and prints the processor time of both. With a folder,
/// what each made of them stays there. It also tells the memory that a long scan takes. False when something couldn't
/// be measured.
bool measurePainting(const std::filesystem::path& keep = {});

}  // namespace folioport::tools
