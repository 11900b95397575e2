/*
 * Turns runs of glyphs into codes that also tell their text, with one RunFace for each font file.
 * Both ways of encoding go through encodeClusters() and differ in the two functions they hand it:
 * one for a single glyph, one for a whole cluster. The entries are collected in `coded_`, which
 * the next call reuses, so a caller has to be done with them by then. write() passes on to the
 * faces and belongs after the last run.
 */
#include "components/pdfwriter/fonts/RunFonts.h"

#include <algorithm>

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/fonts/RunFace.h"
#include "graphics/drawing/geometry.h"
#include "graphics/fonts/findFont.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {
namespace {

/// The text of a glyph that has none. Viewers that ignore "ActualText" would make up a character for an empty one.
constexpr std::string_view zeroWidthSpace = "\u200B";

std::size_t countCharacters(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

// The answer is a view of the same bytes, and `text` is left with the rest. It is shorter than
// asked when the text runs out, and then empty.
std::string_view takeCharacters(std::string_view& text, std::size_t count) {
    const std::string_view whole = text;
    for (; count > 0 && !text.empty(); --count) takeCharacter(text);
    return whole.substr(0, whole.size() - text.size());
}

/// Takes off the next glyph that has text, with those behind it that have none.
std::span<const Glyph> takeCluster(std::span<const Glyph>& glyphs) {
    // The search starts at the second glyph, so the first is taken even without text and the
    // caller's loop advances. `glyphs` must not be empty.
    const auto end =
        std::find_if(glyphs.begin() + 1, glyphs.end(), [](const Glyph& glyph) { return glyph.textLength; });
    const std::span<const Glyph> cluster(glyphs.begin(), end);
    glyphs = glyphs.subspan(cluster.size());
    return cluster;
}

}  // namespace

RunFonts::RunFonts(CPdfXref& objects) : objects_(objects) {}

// Defined here because RunFace is incomplete in the header, and the faces can't be deleted there.
RunFonts::~RunFonts() = default;

// A failure is kept as null, so a bad program is loaded only once. The plain pointers in the map
// stay valid while `faces_` grows, since each face has its own allocation.
RunFace* RunFonts::faceOf(const std::shared_ptr<const FontFile>& font) {
    if (!font) return nullptr;
    if (const auto known = facesByFile_.find(font); known != facesByFile_.end()) return known->second;
    try {
        return facesByFile_[font] = faces_.emplace_back(std::make_unique<RunFace>(font, objects_)).get();
    } catch (const Failure&) {
        return facesByFile_[font] = nullptr;
    }
}

bool RunFonts::canEmbed(const std::shared_ptr<const FontFile>& font) { return faceOf(font); }

/// A cluster gets one code where that can be. Else each of its glyphs gets one of its characters, and the first also
/// those that are too many.
std::span<const CodedGlyph> RunFonts::encodeClusters(const GlyphRun& run, auto encodeGlyph, auto encodeCluster) {
    coded_.clear();
    for (std::span<const Glyph> rest = run.glyphs; !rest.empty();) {
        const std::span<const Glyph> cluster = takeCluster(rest);
        const Glyph& first = cluster.front();
        const std::string_view text = first.textLength ? run.text.substr(first.textStart, first.textLength) : "";
        if (cluster.size() == 1 && !text.empty()) {
            coded_.push_back(encodeGlyph(first, text));
            continue;
        }
        if (const std::optional<CodedGlyph> whole = text.empty() ? std::nullopt : encodeCluster(cluster, text)) {
            coded_.push_back(*whole);
            // The answer needs one entry for each glyph, so the others repeat the code with length
            // 0.
            coded_.resize(coded_.size() + cluster.size() - 1, *whole);
            for (CodedGlyph& shown : std::span(coded_).last(cluster.size() - 1)) shown.codeLength = 0;
            continue;
        }

        const std::size_t start = coded_.size(), characters = countCharacters(text);
        std::string_view undealt = text;
        // With 5 characters for 3 glyphs the first gets 5 - 3 + 1 = 3 and the others one each.
        // With 2 characters for 3 glyphs the shares are one, one and none, and the last glyph gets
        // the zero-width space.
        std::size_t share = characters > cluster.size() ? characters - cluster.size() + 1 : 1;
        for (const Glyph& glyph : cluster) {
            const std::string_view own = takeCharacters(undealt, std::exchange(share, 1));
            coded_.push_back(encodeGlyph(glyph, own.empty() ? zeroWidthSpace : own));
        }
        // Too few characters: the codes alone would add zero-width spaces, so the first entry
        // carries the true text for the whole span.
        if (characters < cluster.size()) {
            coded_[start].spanLength = cluster.size();
            coded_[start].actualText = text;
        }
    }
    return coded_;
}

std::span<const CodedGlyph> RunFonts::encode(const GlyphRun& run, double size) {
    RunFace* face = faceOf(run.font);
    require(face, CPdfError::unsupportedFontType);
    return encodeClusters(
        run, [face](const Glyph& glyph, std::string_view text) { return face->encode(glyph.id, glyph.stretch, text); },
        [&](std::span<const Glyph> cluster, std::string_view text) {
            // The size comes in points, the glyphs' places are in millimetres.
            return face->encodeCluster(cluster, size * graphics::millimetresPerPoint, text);
        });
}

std::span<const CodedGlyph> RunFonts::encodeAsHidden(const GlyphRun& run) {
    // Looked up at the first hidden run and then kept.
    if (!defaultFont_) defaultFont_ = graphics::findFont("Liberation Sans", false, false).file;
    RunFace* face = faceOf(defaultFont_);
    require(face, CPdfError::fontNotFound);
    // Not a blank: viewers pass over text whose glyphs cover no area.
    return encodeClusters(
        run,
        [face, standIn = face->glyphOf('n')](const Glyph&, std::string_view text) {
            return face->encode(standIn, 1, text);
        },
        [](std::span<const Glyph>, std::string_view) { return std::optional<CodedGlyph>(); });
}

void RunFonts::write(FileWriter& file) const {
    for (const auto& face : faces_) face->write(file);
}

}  // namespace folioport::pdfwriter
