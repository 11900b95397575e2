#include "components/pdfreader/fontexport/FontFileCache.h"

#include "components/pdfreader/fontexport/ExportedProgram.h"
#include "components/pdfreader/fontexport/TempFile.h"
#include "components/pdfreader/fontexport/afmText.h"
#include "components/pdfreader/fontexport/descriptorText.h"
#include "components/pdfreader/fontexport/hasSoundDictionary.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/settings/WorkFolder.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

const std::shared_ptr<const FontFile>& FontFileCache::exportedFile(const GrFont& font, const FoundGlyph& glyph) {
    static const SharedFile none;
    if (!glyph.file) return none;
    FontFileEntry& entry = acquire(font);
    if (entry.fontPath.empty()) return none;

    SharedFile& standIn = entry.standIns[glyph.file.get()];
    if (!standIn) {
        const auto owner = std::make_shared<std::pair<SharedFile, std::shared_ptr<WorkFolder>>>(glyph.file, folder_);
        standIn.reset(new FontFile{glyph.file->bytes, owner, glyph.file->faceIndex, entry.fontPath});
    }
    return standIn;
}

void FontFileCache::clear() {
    // writtenBytes_ keeps its value, as the files still take up their space.
    entries_.clear();
    writtenPrograms_.clear();
}

FontFileCache::FontFileEntry& FontFileCache::acquire(const GrFont& font) {
    const auto [entry, isNew] = entries_.try_emplace(font.id());
    try {
        // The total is tested before the export, so the last font may go beyond the capacity.
        if (isNew && writtenBytes_ < capacity_) entry->second.fontPath = exportFont(font);
    } catch (const Failure&) {
        // Its glyphs are still drawn, by their numbers.
    }
    return entry->second;
}

std::filesystem::path FontFileCache::exportFont(const GrFont& font) {
    const std::optional<ExportedProgram> program = ExportedProgram::of(font);
    if (!program || !hasSoundDictionary(font)) return {};
    // Made before the first file is written: a stream that is too large throws here and leaves
    // nothing in the folder.
    const std::string descriptor = descriptorText(font, program->file != nullptr);
    writtenBytes_ += descriptor.size();
    const std::filesystem::path path = writeProgram(*program);
    // The cast holds because hasMetricsFile is set for simple fonts alone.
    if (program->hasMetricsFile) TempFile::createBeside(path, ".afm", afmText(static_cast<const Gr8BitFont&>(font)));
    TempFile::createBeside(path, ".enc", descriptor);
    return path;
}

/// A program that several fonts share is written once; the others get links, by which the writer knows it again.
std::filesystem::path FontFileCache::writeProgram(const ExportedProgram& program) {
    if (!program.file) return TempFile::create(folder_->path(), program.suffix, {});
    // The start of the bytes is part of the key since one file may be written in two forms. If
    // create() throws, the path stays empty and the next font tries again.
    std::filesystem::path& written = writtenPrograms_[{program.file, program.bytes.data()}];
    if (!written.empty()) return TempFile::createLink(written, program.suffix);
    writtenBytes_ += program.bytes.size();
    return written = TempFile::create(folder_->path(), program.suffix, program.bytes);
}

}  // namespace folioport::pdfreader
