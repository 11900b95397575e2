/*
 * Makes fonts and their shared parts on demand and keeps them, so that a dictionary, stream or
 * file met again leads to the same object. While a font is being made it gets this cache and can
 * ask it for programs, CMaps and ToUnicode maps. Estimated sizes add up in one total, and once
 * that reaches the capacity no new font is made through find(), though known ones are still found.
 */
#include "components/pdfreader/fonts/FontCache.h"

#include "components/pdfreader/cmaps/CMapTable.h"
#include "components/pdfreader/fonts/FontProgram.h"
#include "components/pdfreader/fonts/entries/ToUnicode.h"
#include "components/pdfreader/objects/PdfDict.h"

namespace folioport::pdfreader {
namespace {

// Compared with estimates, not with measured memory. Fonts without programs would fill it after
// 16384 of them, at 32 KiB each.
constexpr std::size_t capacityOfFonts = 512 << 20;
constexpr std::size_t roughBytesOfFont = 32 << 10;
constexpr std::size_t roughBytesOfFace = 64 << 10;

// In a composite font the descriptor belongs to the descendant, so that is where to look for the
// program.
bool isEmbedded(const PdfObject& font) {
    const PdfObject& holder =
        font.dictGet("Subtype").isNameOf("Type0") ? font.dictGet("DescendantFonts").arrayElement(0) : font;
    // The font type doesn't matter for this question, hence Unknown.
    return FontDescriptor(holder.dictGet("FontDescriptor"), GrFontType::Unknown).program.isStream();
}

std::set<std::string> namesOfEmbeddedFaces(const PdfObject& fonts) {
    std::set<std::string> names;
    if (!fonts.isDict()) return names;
    for (std::size_t i = 0; i < fonts.asDict().length(); ++i) {
        const PdfObject& font = fonts.asDict().valueAt(i);
        if (isEmbedded(font)) names.emplace(font.dictGet("BaseFont").asName());
    }
    return names;
}

}  // namespace

const GrFont* FontCache::find(const PdfObject& fontDictionary, const PdfObject& neighbours) {
    if (!fontDictionary.isDict()) return nullptr;
    const auto make = [&]() -> std::shared_ptr<const GrFont> {
        // Tested inside the function that makes a font, so a full cache still answers for those it
        // has.
        if (bytes_ >= capacityOfFonts) return nullptr;
        // Counts the font itself; programs it loads are added by counted() during the next call.
        // The total can thus end above the capacity.
        bytes_ += roughBytesOfFont;
        std::shared_ptr<GrFont> font = GrFont::createFromDict(fontDictionary, *this);
        // Done before the font is stored, as it is constant from then on. The neighbours of the
        // first request decide, and later ones aren't looked at.
        if (isThickened(*font, neighbours)) font->makeBold();
        return font;
    };
    return fonts_.get(fontDictionary, make).get();
}

/// Where a family has no bold face, browsers thicken its regular one. The outlines become a Type 3 font that still has
/// the name of the face, which itself is embedded. Pictures, as of emoji, are in Type 3 fonts for their own sake.
bool FontCache::isThickened(const GrFont& font, const PdfObject& neighbours) {
    const std::string& name = font.descriptor().fontName;
    // The cheap tests come first, so the neighbours are searched just for Type 3 fonts that have a
    // name. An empty name must not get through, as it would match an embedded font without a
    // BaseFont.
    if (font.fontType() != GrFontType::Type3 || name.empty()) return false;
    if (font.dictionary().dictGet("Resources").dictGet("XObject").isDict()) return false;
    // Kept by the fonts object of the resources: several Type 3 fonts beside each other cost one
    // search.
    const auto faces = embeddedFaces_.get(
        neighbours, [&] { return std::make_shared<const std::set<std::string>>(namesOfEmbeddedFaces(neighbours)); });
    return faces->contains(name);
}

// Made without regard to the capacity, so text without a font can be drawn even when find()
// refuses new ones.
const GrFont& FontCache::fallback() {
    if (!fallback_) {
        PdfDict helvetica;
        helvetica.append("Type", PdfObject::name("Font"));
        helvetica.append("Subtype", PdfObject::name("Type1"));
        helvetica.append("BaseFont", PdfObject::name("Helvetica"));
        helvetica.append("Encoding", PdfObject::name("WinAnsiEncoding"));
        fallback_ = GrFont::createFromDict(PdfObject(std::move(helvetica)), *this);
    }
    return *fallback_;
}

// The lookup comes first so that make() isn't run for a known key. Entries of a std::map don't
// move, so the reference stays good when others are added.
const PdfObject& FontCache::ownDictionary(const std::string& key, const std::function<PdfObject()>& make) {
    const auto known = ownDictionaries_.find(key);
    return known != ownDictionaries_.end() ? known->second : ownDictionaries_.emplace(key, make()).first->second;
}

const FontProgram* FontCache::programIn(const PdfObject& stream) {
    if (!stream.isStream()) return nullptr;
    return embeddedPrograms_.get(stream, [&] { return counted(FontProgram::fromStream(stream)); }).get();
}

const FontProgram* FontCache::programAt(const std::filesystem::path& file) {
    // A null result stays in the map as well, so a file that is no font program isn't read again.
    const auto [entry, isNew] = locatedPrograms_.try_emplace(file);
    if (isNew) entry->second = counted(FontProgram::fromFile(file));
    return entry->second.get();
}

// Neither these maps nor the CMaps below are added to bytes_.
std::shared_ptr<const ToUnicode> FontCache::toUnicodeIn(const PdfObject& entry) {
    return toUnicodeMaps_.get(entry, [&] { return std::make_shared<const ToUnicode>(entry, settings_); });
}

std::shared_ptr<const CMapTable> FontCache::cmapIn(const PdfObject& encoding, std::string_view collection) {
    return cmaps_.get(encoding, [&] { return CMapTable::load(encoding, collection, settings_); });
}

// Called where a program is first loaded, so one that several fonts share counts once. A program
// of 100000 bytes adds 165536; null adds nothing and is passed on.
std::shared_ptr<const FontProgram> FontCache::counted(std::shared_ptr<const FontProgram> program) {
    if (program) bytes_ += program->bytes().size() + roughBytesOfFace;
    return program;
}

}  // namespace folioport::pdfreader
