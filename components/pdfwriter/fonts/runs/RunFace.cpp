/*
 * Gives the glyphs of one face codes in PDF fonts, and writes those fonts with subsets of the
 * face. numberOf first turns a glyph and its stretch into a number, where stretched forms are
 * numbered after the face's own glyphs. addCode then assigns a code and a width to that number,
 * opening another font when the last is full. At the end write makes a subset for each font, in
 * which the stretched forms become real glyphs.
 */
#include "components/pdfwriter/fonts/runs/RunFace.h"

#include <cmath>

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/fonts/codes/CPdfToUnicode.h"
#include "components/pdfwriter/fonts/resources/Type0Font.h"
#include "components/pdfwriter/fonts/subsetTag.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfwriter {
namespace {

std::string postScriptNameOf(const TrueTypeFontDef& definition) {
    const std::string name = definition.face().postScriptName();
    // Some faces have no PostScript name, and BaseFont needs one.
    return name.empty() ? definition.faceName() : name;
}

/// The codes are the CIDs, and a map leads from them to the glyphs.
CMapEncoder describeTrueTypeSubset(CidFontDef& descendant, FaceSubset subset, std::span<const std::int32_t> widths) {
    std::string glyphMap;
    // Two bytes for each code, in the order of the codes: the glyph of code 3 is at bytes 6 and 7.
    for (const std::uint16_t glyph : subset.glyphs) appendBigEndian(glyphMap, glyph, 2);
    descendant.SetCIDToGIDMapData(std::move(glyphMap));
    descendant.setProgram(std::move(subset.program), CidProgramKind::trueType);
    for (std::size_t code = 1; code < widths.size(); ++code) {
        descendant.AddWidth({std::uint16_t(code), std::uint16_t(code), double(widths[code])});
    }
    return CMapEncoder("Identity-H");
}

/// The program has its own CIDs, and a CMap leads from the codes to them.
CMapEncoder describeCffSubset(CidFontDef& descendant, FaceSubset subset, std::span<const std::int32_t> widths) {
    std::map<std::uint16_t, double> widthsByCid;
    // Several codes may show one glyph, so the map leaves one width for each CID, in ascending
    // order.
    for (std::size_t code = 1; code < widths.size(); ++code) widthsByCid[subset.glyphs[code]] = widths[code];
    for (const auto& [cid, width] : widthsByCid) descendant.AddWidth({cid, cid, width});
    descendant.setProgram(std::move(subset.program), CidProgramKind::bareCff);

    // The tag comes from the glyphs, so that CMaps of different subsets get different names.
    const std::string name = "Folioport-" + subsetTagOf(subset.glyphs);
    CMapEncoder encoder(name, cidCMapText(name, subset.glyphs));
    encoder.SetCMapInfo({name, CidSystemInfo::identity()});
    return encoder;
}

}  // namespace

// The glyph count and takesGlyphs_ are read from the definition, so it must be declared ahead of
// them in the class. Stretched glyphs are added only to faces that have TrueType outlines and
// don't need their hints.
RunFace::RunFace(const FontFile& file, CPdfXref& objects)
    : objects_(objects),
      definition_(TrueTypeFontDef::load(file, "Unnamed")),
      glyphCount_(definition_->file().glyphCount()),
      takesGlyphs_(!definition_->file().isOpenTypeCff() && !definition_->face().needsHints()) {}

std::uint16_t RunFace::numberOf(std::uint16_t glyph, float stretch) {
    constexpr float narrowest = 0.5, widest = 1.99;
    // Whatever can't be stretched in the font keeps its own number; the caller can tell by getting
    // the same glyph back.
    if (stretch == 1 || !takesGlyphs_ || stretch < narrowest || stretch > widest) return glyph;
    // The factor is a fixed-point number in 16 bits, so the widest stretch times unstretched must
    // fit in them. Stretches that round to the same factor share a number.
    const auto factor = static_cast<std::int16_t>(std::lround(stretch * graphics::StretchedGlyph::unstretched));
    if (const auto known = numbersOfAdded_.find({glyph, factor}); known != numbersOfAdded_.end()) return known->second;
    // In a face of 1000 glyphs the first stretched form is 1000 and the next 1001. The place in
    // added_ is the number less the glyph count, so entries must not be removed or reordered.
    const std::size_t number = glyphCount_ + added_.size();
    // Glyph numbers have 16 bits; once they are used up, the plain glyph is returned.
    if (number >= UINT16_MAX) return glyph;
    return numbersOfAdded_[added_.emplace_back(graphics::StretchedGlyph{glyph, factor})] = number;
}

std::int32_t RunFace::widthOf(std::uint16_t glyph) const {
    if (!isAdded(glyph)) return definition_->GlyphWidth(glyph);
    const auto [original, factor] = added_[glyph - glyphCount_];
    const graphics::CFontFileTrueType& file = definition_->file();
    // An advance of 1024 in an em of 2048 is 500, and at a stretch of 1.5 it is 750.
    return std::lround(1000.0 * file.advance(original) / file.unitsPerEm() * factor /
                       graphics::StretchedGlyph::unstretched);
}

// First makes a subset of the plain glyphs, as the face's file knows nothing of the stretched
// ones, and then appends the stretched forms to that. The subset's glyphs stay parallel to the
// list passed in, one for each code.
FaceSubset RunFace::subsetOf(std::span<const std::uint16_t> glyphs) const {
    std::vector<std::uint16_t> originals;
    for (const std::uint16_t glyph : glyphs)
        originals.push_back(isAdded(glyph) ? added_[glyph - glyphCount_].glyph : glyph);
    FaceSubset subset = subsetFace(*definition_, originals);
    if (added_.empty()) return subset;

    const auto file = graphics::CFontFileTrueType::fromBuffer(subset.program);
    require(file != nullptr, CPdfError::unsupportedFontType);
    std::vector<graphics::StretchedGlyph> stretched;
    std::map<std::uint16_t, std::uint16_t> numbers;  // in the subset; several codes may show one glyph
    for (std::size_t code = 0; code < glyphs.size(); ++code) {
        if (!isAdded(glyphs[code])) continue;
        // New forms are numbered from the end of the subset: if it has 20 glyphs, they become 20,
        // 21 and so on.
        const auto [number, isNew] = numbers.try_emplace(glyphs[code], file->glyphCount() + stretched.size());
        // This must read the plain glyph's number before the next line replaces it.
        if (isNew) stretched.push_back({subset.glyphs[code], added_[glyphs[code] - glyphCount_].factor});
        subset.glyphs[code] = number->second;
    }
    subset.program = withStretchedGlyphs(*file, stretched);
    return subset;
}

CodedGlyph RunFace::addCode(std::uint16_t glyph, std::string_view text) {
    // The reference is reserved now, so that pages can name the font long before it is written.
    if (fonts_.empty() || fonts_.back().codes.isFull()) fonts_.push_back({objects_.reserve()});
    Font& font = fonts_.back();
    // One width is added with each code, because the widths are later looked up by code.
    const double width = font.widths.emplace_back(widthOf(glyph));
    return {font.reference, font.codes.add(text, glyph), width, isAdded(glyph)};
}

void RunFace::write(FileWriter& file) const {
    for (const Font& font : fonts_) write(file, font);
}

void RunFace::write(FileWriter& file, const Font& font) const {
    std::vector<std::uint16_t> glyphs;
    for (const CodeList::Entry& entry : font.codes.entries()) glyphs.push_back(entry.glyph);
    FaceSubset subset = subsetOf(glyphs);

    // The prefix marks a subset, so a face that is embedded whole goes without it.
    CidFontDef descendant((subset.isWhole ? "" : subsetTagOf(glyphs) + "+") + postScriptNameOf(*definition_));
    FontDescriptor descriptor = definition_->descriptor();
    descriptor.makeSymbolic();
    descriptor.flags &= ~FontDescriptor::forceBold;  // viewers would thicken small glyphs, which the painter doesn't
    descendant.SetDescriptor(descriptor);

    // The two kinds differ in where the codes are led to glyphs: in the descendant's glyph map for
    // TrueType, in the CMap for CFF.
    const auto describe = definition_->file().isOpenTypeCff() ? describeCffSubset : describeTrueTypeSubset;
    const CMapEncoder encoder = describe(descendant, std::move(subset), font.widths);
    const CPdfToUnicode toUnicode({}, font.codes.toUnicodeCMap());
    // The font only borrows the encoder and the Unicode map, so it is written while both are still
    // in scope.
    Type0Font(descendant, {font.reference, &encoder, &toUnicode, Compression::flate}).write(file);
}

}  // namespace folioport::pdfwriter
