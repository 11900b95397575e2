#include "components/pdfwriter/fonts/runs/RunFace.h"

#include <map>

#include "components/pdfwriter/fonts/codes/CPdfToUnicode.h"
#include "components/pdfwriter/fonts/resources/Type0Font.h"
#include "components/pdfwriter/fonts/runs/subsetFace.h"
#include "components/pdfwriter/fonts/subsetTag.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfwriter {
namespace {

std::string postScriptNameOf(const TrueTypeFontDef& definition) {
    const std::string name = definition.face().postScriptName();
    return name.empty() ? definition.faceName() : name;
}

/// The codes are the CIDs, and a map leads from them to the glyphs.
CMapEncoder describeTrueTypeSubset(CidFontDef& descendant, FaceSubset subset, std::span<const std::int32_t> widths) {
    std::string glyphMap;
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
    for (std::size_t code = 1; code < widths.size(); ++code) widthsByCid[subset.glyphs[code]] = widths[code];
    for (const auto& [cid, width] : widthsByCid) descendant.AddWidth({cid, cid, width});
    descendant.setProgram(std::move(subset.program), CidProgramKind::bareCff);

    const std::string name = "Folioport-" + subsetTagOf(subset.glyphs);
    CMapEncoder encoder(name, cidCMapText(name, subset.glyphs));
    encoder.SetCMapInfo({name, CidSystemInfo::identity()});
    return encoder;
}

}  // namespace

RunFace::RunFace(const FontFile& file, CPdfXref& objects)
    : objects_(objects),
      definition_(TrueTypeFontDef::load(file, "Unnamed")),
      glyphCount_(definition_->file().glyphCount()) {}

CodedGlyph RunFace::addCode(std::uint16_t glyph, std::string_view text) {
    if (fonts_.empty() || fonts_.back().codes.isFull()) fonts_.push_back({objects_.reserve()});
    Font& font = fonts_.back();
    return {font.reference, font.codes.add(text, glyph), font.widths.emplace_back(definition_->GlyphWidth(glyph))};
}

void RunFace::write(FileWriter& file) const {
    for (const Font& font : fonts_) write(file, font);
}

void RunFace::write(FileWriter& file, const Font& font) const {
    std::vector<std::uint16_t> glyphs;
    for (const CodeList::Entry& entry : font.codes.entries()) glyphs.push_back(entry.glyph);
    FaceSubset subset = subsetFace(*definition_, glyphs);

    CidFontDef descendant((subset.isWhole ? "" : subsetTagOf(glyphs) + "+") + postScriptNameOf(*definition_));
    FontDescriptor descriptor = definition_->descriptor();
    descriptor.makeSymbolic();
    descriptor.flags &= ~FontDescriptor::forceBold;  // viewers would thicken small glyphs, which the painter doesn't
    descendant.SetDescriptor(descriptor);

    const auto describe = definition_->file().isOpenTypeCff() ? describeCffSubset : describeTrueTypeSubset;
    const CMapEncoder encoder = describe(descendant, std::move(subset), font.widths);
    const CPdfToUnicode toUnicode({}, font.codes.toUnicodeCMap());
    Type0Font(descendant, {font.reference, &encoder, &toUnicode, Compression::flate}).write(file);
}

}  // namespace folioport::pdfwriter
