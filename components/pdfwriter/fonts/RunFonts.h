#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/fonts/CodedGlyph.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfwriter {

class RunFace;

/// The fonts of drawn text: one Type0 font for each FontFile, embedded as a subset of the glyphs that were used until
/// the save. Its codes tell their text, so that it can be copied. A glyph that was met before costs one look-up.
class RunFonts {
public:
    explicit RunFonts(CPdfXref& objects);
    ~RunFonts();

    /// False for no font, and for a program that is neither TrueType nor OpenType, or damaged. Such a run is drawn from
    /// its outlines, with encodeAsHidden() for its text.
    bool canEmbed(const std::shared_ptr<const FontFile>& font);

    /// These two answer one entry for each glyph, until the next call. The run's text ranges lie within its text.
    /// Throws unsupportedFontType unless its font can be embedded. The size is in points.
    std::span<const CodedGlyph> encode(const GlyphRun& run, double size);
    /// For text in the invisible mode: every code shows one letter of the default face, whatever the run's font and
    /// glyphs are. Throws Failure when no font is installed.
    std::span<const CodedGlyph> encodeAsHidden(const GlyphRun& run);

    void write(FileWriter& file) const;

private:
    RunFace* faceOf(const std::shared_ptr<const FontFile>& font);
    std::span<const CodedGlyph> encodeClusters(const GlyphRun& run, auto encodeGlyph, auto encodeCluster);

    CPdfXref& objects_;
    std::unordered_map<std::shared_ptr<const FontFile>, RunFace*> facesByFile_;  // null for one that can't be embedded
    std::vector<std::unique_ptr<RunFace>> faces_;
    std::shared_ptr<const FontFile> defaultFont_;
    std::vector<CodedGlyph> coded_;
};

}  // namespace folioport::pdfwriter
