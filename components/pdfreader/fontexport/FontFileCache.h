#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>

#include "interfaces/drawing/FontFile.h"

namespace folioport::pdfreader {

class GrFont;
class WorkFolder;
struct ExportedProgram;
struct FoundGlyph;

/// The fonts that were written to the work folder, from where the PDF writer takes them over untouched. Like the fonts
/// themselves it belongs to one thread at a time.
class FontFileCache {
public:
    /// A small PDF can have any number of fonts that name one huge map. Once `capacity` bytes are written, no further
    /// font is exported.
    explicit FontFileCache(std::shared_ptr<WorkFolder> folder, std::size_t capacity = 256 << 20)
        : folder_(std::move(folder)), capacity_(capacity) {}

    /// What stands for the glyph's file in this font: the same face, with `exportedPath`. The first call for a font
    /// writes its files. Empty for a font that isn't exported, also when that failed.
    const std::shared_ptr<const FontFile>& exportedFile(const GrFont& font, const FoundGlyph& glyph);
    /// Forgets all fonts. Their files stay until the folder goes.
    void clear();

private:
    using SharedFile = std::shared_ptr<const FontFile>;

    struct FontFileEntry {
        std::filesystem::path fontPath;  // empty when the font isn't exported
        std::map<const FontFile*, SharedFile> standIns;
    };

    FontFileEntry& acquire(const GrFont& font);
    std::filesystem::path exportFont(const GrFont& font);
    std::filesystem::path writeProgram(const ExportedProgram& program);

    std::shared_ptr<WorkFolder> folder_;
    std::size_t capacity_;
    std::size_t writtenBytes_ = 0;
    std::unordered_map<std::uint64_t, FontFileEntry> entries_;  // by the font's id
    std::map<std::pair<SharedFile, const char*>, std::filesystem::path> writtenPrograms_;
};

}  // namespace folioport::pdfreader
