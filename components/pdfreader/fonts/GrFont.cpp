/*
 * Picks the class for a font dictionary and gives each font its common parts: an id, a dictionary
 * object of its own and the way to its programs. Parsed maps and programs come from the FontCache,
 * which a font holds by reference and so must not outlive. What costs work waits for the first
 * call, when const methods fill mutable members without a lock.
 */
#include "components/pdfreader/fonts/GrFont.h"

#include <atomic>

#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/fonts/entries/disguisedChineseFont.h"
#include "components/pdfreader/settings/EngineSettings.h"

namespace folioport::pdfreader {
namespace {

// Counts from 1, so 0 is no font's id. The counter is atomic, so fonts made on several threads
// still get different ids.
std::uint64_t nextFontId() {
    static std::atomic<std::uint64_t> count;
    return ++count;
}

GrFontType typeOfSimpleFont(std::string_view subtype) {
    if (subtype == "Type1" || subtype == "MMType1") return GrFontType::Type1;
    if (subtype == "Type1C") return GrFontType::Type1C;
    if (subtype == "Type3") return GrFontType::Type3;
    return subtype == "TrueType" ? GrFontType::TrueType : GrFontType::Unknown;
}

}  // namespace

// The disguise is looked for first, since such a font calls itself TrueType and would otherwise
// become a Gr8BitFont. A subtype that is not recognised also ends there, with the type Unknown.
std::unique_ptr<GrFont> GrFont::createFromDict(const PdfObject& dictionary, FontCache& cache) {
    if (const PdfObject meant = disguisedChineseFont(dictionary); meant.isDict())
        return std::make_unique<GrCIDFont>(meant, cache);
    const std::string_view subtype = dictionary.dictGet("Subtype").asName();
    if (subtype != "Type0") return std::make_unique<Gr8BitFont>(dictionary, typeOfSimpleFont(subtype), cache);
    return std::make_unique<GrCIDFont>(dictionary, cache);
}

GrFont::GrFont(const PdfObject& dictionary, FontDescriptor descriptor, FontCache& cache)
    : name_(dictionary.dictGet("BaseFont").asName()),
      descriptor_(std::move(descriptor)),
      id_(nextFontId()),
      dictionary_(dictionary),
      cache_(cache) {}

// Stands here because the header only declares GlyphSource, and unique_ptr needs the complete type
// to delete it.
GrFont::~GrFont() = default;

const EngineSettings& GrFont::settings() const { return cache_.settings(); }

GlyphSource& GrFont::glyphs() const {
    if (!glyphs_) glyphs_ = std::make_unique<GlyphSource>(*this);
    return *glyphs_;
}

const ToUnicode& GrFont::toUnicodeEntry() const {
    if (!toUnicode_) toUnicode_ = cache_.toUnicodeIn(dictionary_.dictGet("ToUnicode"));
    return *toUnicode_;
}

const FontProgram* GrFont::embeddedProgram() const { return cache_.programIn(descriptor_.program); }

// Only Type1 and TrueType have file endings to search for; with any other type the path stays
// empty and the answer is null.
const FontProgram* GrFont::locatedProgram() const {
    std::filesystem::path file;
    if (fontType() == GrFontType::Type1) file = settings().searchFontFolders(name_, {".pfa", ".pfb"});
    if (fontType() == GrFontType::TrueType) file = settings().searchFontFolders(name_, {".ttf"});
    return file.empty() ? nullptr : cache_.programAt(file);
}

}  // namespace folioport::pdfreader
