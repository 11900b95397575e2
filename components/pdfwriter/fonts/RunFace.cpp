/*
 * Turns glyphs of one face into two-byte codes and, at the save, writes a Type0 font with a subset
 * for them. Stretched glyphs and clusters are first made into composite glyphs, numbered behind
 * the face's own, so that the rest of the code handles them like other glyphs. A pair of glyph and
 * text then gets its code in a font whose reference is reserved at once, and write() later fills
 * that object. So the encoding has to be over before write(), which reads the codes, widths and
 * composites gathered until then.
 */
#include "components/pdfwriter/fonts/RunFace.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/fonts/CidFontDef.h"
#include "components/pdfwriter/fonts/subsetTag.h"
#include "platform/files/bigEndian.h"

namespace folioport::pdfwriter {

using graphics::CompositeGlyph;

namespace {

// A component's scale in a TrueType composite is a 2.14 fixed-point number, which ends just below
// 2, so a factor of 2 can't be stored. NaN fails both comparisons and is refused too.
bool canStretchBy(float factor) { return factor >= 0.5 && factor <= 1.99; }

std::int16_t factorOf(float stretch) { return std::lround(stretch * CompositeGlyph::unstretched); }

std::string postScriptNameOf(const TrueTypeFontDef& definition) {
    const std::string name = definition.face().postScriptName();
    return name.empty() ? definition.faceName() : name;
}

// These two fill the definition and answer the font's "Encoding".

/// The codes are the CIDs, and a map leads from them to the glyphs.
CPdfObject describeTrueTypeSubset(CidFontDef& descendant, FaceSubset subset, std::span<const std::int32_t> widths,
                                  FileWriter&) {
    // The map has two bytes for each code, from code 0 on, and no gaps: the glyph of code 3 lies
    // in bytes 6 and 7. The order of `subset.glyphs` must therefore be that of the codes.
    std::string glyphMap;
    for (const std::uint16_t glyph : subset.glyphs) appendBigEndian(glyphMap, glyph, 2);
    descendant.SetCIDToGIDMapData(std::move(glyphMap));
    descendant.setProgram(std::move(subset.program), CidProgramKind::trueType);
    // Code 0 is left out: its width is only the 0 that the list starts with.
    for (std::size_t code = 1; code < widths.size(); ++code) {
        descendant.AddWidth({std::uint16_t(code), std::uint16_t(code), double(widths[code])});
    }
    return Name{"Identity-H"};
}

/// The program has its own CIDs, and a CMap leads from the codes to them.
CPdfObject describeCffSubset(CidFontDef& descendant, FaceSubset subset, std::span<const std::int32_t> widths,
                             FileWriter& file) {
    // One glyph can have several codes, as when it stood for different texts. The map leaves one
    // width for each CID, in rising order.
    std::map<std::uint16_t, double> widthsByCid;
    for (std::size_t code = 1; code < widths.size(); ++code) widthsByCid[subset.glyphs[code]] = widths[code];
    for (const auto& [cid, width] : widthsByCid) descendant.AddWidth({cid, cid, width});
    descendant.setProgram(std::move(subset.program), CidProgramKind::bareCff);

    const std::string name = "Folioport-" + subsetTagOf(subset.glyphs);
    return file.addStream(cmapDictionary(name, CidSystemInfo::identity()), cidCMapText(name, subset.glyphs),
                          Compression::flate);
}

}  // namespace

// The order of the members matters: the glyph count and `takesGlyphs_` are read from the
// definition, which must be loaded before them. Composites are a feature of TrueType outlines, so
// a CFF face takes none.
RunFace::RunFace(const std::shared_ptr<const FontFile>& file, CPdfXref& objects)
    : objects_(objects),
      definition_(TrueTypeFontDef::load(file, "Unnamed")),
      glyphCount_(definition_->file().glyphCount()),
      takesGlyphs_(!definition_->file().isOpenTypeCff() && !definition_->face().needsHints()) {}

/// In the font's units.
int RunFace::advanceOf(const CompositeGlyph::Part& part) const {
    return part.stretched(definition_->file().advance(part.glyph));
}

// Equal composites share one number. In a face of 1000 glyphs the first composite becomes 1000 and
// the next 1001, so a number less `glyphCount_` is the index in `added_`, whose entries must keep
// their places. The last number given is 65534; after that the callers do without a composite.
std::optional<std::uint16_t> RunFace::findOrAddGlyph(const CompositeGlyph& composite) {
    if (const auto known = numbersOfAdded_.find(composite); known != numbersOfAdded_.end()) return known->second;
    const std::size_t number = glyphCount_ + added_.size();
    if (number >= UINT16_MAX) return std::nullopt;
    added_.push_back(composite);
    return numbersOfAdded_[composite] = number;
}

// Answers the plain glyph where no stretched one can be had. A composite of one part carries the
// stretch, and its advance is stretched with it.
std::uint16_t RunFace::numberOf(std::uint16_t glyph, float stretch) {
    if (stretch == 1 || !takesGlyphs_ || !canStretchBy(stretch)) return glyph;
    const CompositeGlyph::Part part{glyph, factorOf(stretch)};
    return findOrAddGlyph({{part}, 1, static_cast<std::uint16_t>(advanceOf(part))}).value_or(glyph);
}

// Builds one composite from the cluster, with the first glyph at its origin. The limit on the
// parts comes before the loop, which fills a fixed number of places.
std::optional<CodedGlyph> RunFace::encodeCluster(std::span<const Glyph> cluster, double em, std::string_view text) {
    constexpr double farthest = 1 << 14;
    if (!takesGlyphs_ || cluster.size() > CompositeGlyph::mostParts) return std::nullopt;
    // Font units for one unit of the glyphs' places. With 2048 units and an `em` of 4 this is 512,
    // so a glyph 0.5 to the right of the first gets an x of 256.
    const double units = definition_->file().unitsPerEm() / em;
    CompositeGlyph composite;
    for (const Glyph& glyph : cluster) {
        // The run's y grows downwards and the font's upwards, hence the swapped operands.
        const double x = (glyph.x - cluster.front().x) * units, y = (cluster.front().y - glyph.y) * units;
        // Keeps the rounded offsets within 16 bits. An `em` of 0 leads to infinity or NaN, which
        // fails here as well.
        const bool isNear = std::abs(x) < farthest && std::abs(y) < farthest;
        if (!isNear || !canStretchBy(glyph.stretch) || glyph.id >= glyphCount_) return std::nullopt;
        const CompositeGlyph::Part part{static_cast<std::uint16_t>(glyph.id), factorOf(glyph.stretch),
                                        static_cast<std::int16_t>(std::lround(x)),
                                        static_cast<std::int16_t>(std::lround(y))};
        composite.parts[composite.partCount++] = part;
        const int end = glyph.advance > 0 ? part.x + advanceOf(part) : 0;  // a hidden one is a blank of no width
        // The widest reach counts, not the last glyph: after a base of advance 1000, a mark at 600
        // with advance 300 ends at 900 and changes nothing.
        composite.advance = std::max<int>(composite.advance, end);
    }
    const auto number = findOrAddGlyph(composite);
    return number ? std::optional(findOrAddCode(*number, text)) : std::nullopt;
}

// In thousandths of the size, for both kinds of glyph: a composite of advance 1024 in a face of
// 2048 units is 500 wide.
std::int32_t RunFace::widthOf(std::uint16_t glyph) const {
    if (!isAdded(glyph)) return definition_->GlyphWidth(glyph);
    return std::lround(1000.0 * added_[glyph - glyphCount_].advance / definition_->file().unitsPerEm());
}

// Answers new glyph numbers in the order of `glyphs`. Say 1000 is a composite of 7 and 9: {0, 5,
// 1000} asks for the originals {0, 5, 7, 9}. If these become 0 to 3 in a subset of four glyphs,
// the composite gets number 4 with the parts 2 and 3, and the answer is {0, 1, 4}.
FaceSubset RunFace::subsetOf(std::span<const std::uint16_t> glyphs) const {
    std::vector<std::uint16_t> originals;
    for (const std::uint16_t glyph : glyphs) {
        if (isAdded(glyph)) {
            for (const auto& part : added_[glyph - glyphCount_].usedParts()) originals.push_back(part.glyph);
        } else {
            originals.push_back(glyph);
        }
    }
    FaceSubset subset = subsetFace(*definition_, originals);
    if (added_.empty()) return subset;

    const auto file = graphics::CFontFileTrueType::fromBuffer(subset.program);
    require(file != nullptr, CPdfError::unsupportedFontType);
    std::vector<CompositeGlyph> composites;
    std::map<std::uint16_t, std::uint16_t> numbers;  // in the subset; several codes may show one glyph
    const std::vector<std::uint16_t> newNumbers = std::exchange(subset.glyphs, {});
    // This walks through the new numbers just as the first loop listed the originals. Both loops
    // must visit the same glyphs and parts in the same order.
    auto next = newNumbers.begin();
    for (const std::uint16_t glyph : glyphs) {
        if (!isAdded(glyph)) {
            subset.glyphs.push_back(*next++);
            continue;
        }
        CompositeGlyph composite = added_[glyph - glyphCount_];
        // Done for a repeated composite too, since its parts were listed again and `next` has to
        // pass them.
        for (CompositeGlyph::Part& part : composite.usedParts()) part.glyph = *next++;
        const auto [number, isNew] = numbers.try_emplace(glyph, file->glyphCount() + composites.size());
        if (isNew) composites.push_back(composite);
        subset.glyphs.push_back(number->second);
    }
    subset.program = withComposites(*file, composites);
    return subset;
}

// Only the last font takes new codes; the full ones before it are still searched by
// findOrAddCode(). The width is appended together with the code, because `widths` is indexed by
// code.
CodedGlyph RunFace::addCode(std::uint16_t glyph, std::string_view text) {
    if (fonts_.empty() || fonts_.back().codes.isFull()) fonts_.push_back({objects_.reserve()});
    Font& font = fonts_.back();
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

    // The tag marks a subset, so a program embedded whole goes without it. `subset` is moved from
    // further down, so this must be read first.
    CidFontDef descendant((subset.isWhole ? "" : subsetTagOf(glyphs) + "+") + postScriptNameOf(*definition_));
    // A copy, so the changes to the flags don't reach the definition.
    FontDescriptor descriptor = definition_->descriptor();
    descriptor.makeSymbolic();
    descriptor.flags &= ~FontDescriptor::forceBold;  // viewers would thicken small glyphs, which the painter doesn't
    descendant.SetDescriptor(descriptor);

    const auto describe = definition_->file().isOpenTypeCff() ? describeCffSubset : describeTrueTypeSubset;
    const CPdfObject encoding = describe(descendant, std::move(subset), font.widths, file);
    descendant.writeType0(file, font.reference, {encoding, font.codes.toUnicodeCMap()}, Compression::flate);
}

}  // namespace folioport::pdfwriter
