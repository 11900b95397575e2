#include "components/epub/writing/fonts/FindSystemFontFile.h"

#include <algorithm>

#include "graphics/fonts/findFont.h"
#include "graphics/fonts/installed/InstalledFace.h"
#include "platform/files/files.h"

namespace folioport::epub {

namespace {

bool isOneOpenTypeFont(const std::filesystem::path& file) {
    constexpr std::size_t signatureSize = 4;
    constexpr std::string_view signatures[] = {{"\0\1\0\0", signatureSize}, "true", "OTTO"};
    return std::ranges::count(signatures, readFileStart(file, signatureSize)) > 0;
}

}  // namespace

std::optional<SystemFontFile> FindSystemFontFile(std::string_view family, bool bold, bool italic) {
    const graphics::InstalledFace* const face = graphics::findInstalledFace(family, bold, italic);
    if (!face || !isOneOpenTypeFont(face->path())) return std::nullopt;
    return SystemFontFile{face->path(), face->style().bold, face->style().italic};
}

}  // namespace folioport::epub
