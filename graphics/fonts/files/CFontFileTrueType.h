#pragma once

#include <array>
#include <mutex>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "graphics/fonts/files/CFontFileBase.h"
#include "graphics/fonts/files/EncodingNames.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

class CFontFileType1C;

/// One face of a TrueType or OpenType file or of a collection, read in place. Any thread may ask it.
class CFontFileTrueType : public CFontFileBase {
public:
    struct TableEntry {
        std::string_view tag;
        std::uint32_t offset;
        std::uint32_t length;
    };
    struct CmapEntry {
        std::uint16_t platform;
        std::uint16_t encoding;
        std::int64_t offset;  // in the file
        std::uint16_t format;
        std::uint32_t length;
    };
    enum class Fault { none, noSuchFace, missingTable, damaged };
    enum class EmbeddingPermission { restricted, printAndPreview, editable, installable, unknown };
    /// The glyph of each one-byte code.
    using CodeMap = std::array<std::uint16_t, 256>;

    /// These three answer null for a file of another kind, a damaged one, or a face that it doesn't have. The bytes of
    /// a buffer must outlive the object; those of a FontFile are kept alive.
    static std::unique_ptr<CFontFileTrueType> fromBuffer(std::string_view bytes, int faceIndex = 0);
    static std::unique_ptr<CFontFileTrueType> fromFontFile(const FontFile& file, Fault* fault = nullptr);
    static std::unique_ptr<CFontFileTrueType> loadFile(const std::filesystem::path& file, int faceIndex = 0);

    bool isOpenTypeCff() const { return isOpenTypeCff_; }
    bool isCollection() const { return bytes().starts_with("ttcf"); }
    EmbeddingPermission embeddingPermission() const;

    /// Those that begin outside the file are left out, and those that end outside it are cut.
    std::span<const TableEntry> tables() const { return tables_; }
    /// False when that had to be done.
    bool hasSoundDirectory() const { return hasSoundDirectory_; }
    /// Null when the font has no such table.
    const TableEntry* findTable(std::string_view tag) const;
    /// Empty when the font has no such table.
    std::string_view tableBytes(std::string_view tag) const;

    /// That of "maxp", or fewer where "loca" ends early.
    int glyphCount() const { return glyphCount_; }
    int unitsPerEm() const { return unitsPerEm_; }
    /// Left, bottom, right, top; like all lengths here in the font's units.
    const std::array<int, 4>& fontBox() const { return fontBox_; }
    int advance(int glyph) const;
    int leftSideBearing(int glyph) const;
    bool hasLongLoca() const { return hasLongLoca_; }
    /// Where "loca" has the glyph in "glyf"; the entry behind the last glyph tells the end.
    std::uint32_t glyphOffset(int glyph) const;

    std::span<const CmapEntry> cmaps() const { return cmaps_; }
    int cmapCount() const { return std::ssize(cmaps_); }
    int cmapPlatform(int index) const { return cmaps_.at(index).platform; }
    int cmapEncoding(int index) const { return cmaps_.at(index).encoding; }
    /// -1 when there is no such subtable.
    int cmapIndexOf(int platform, int encoding) const;
    /// Reads the formats 0, 4, 6 and 12; glyph 0 for a code or a subtable that isn't there.
    std::uint16_t glyphForCode(int cmapIndex, std::uint32_t code) const;
    /// Glyph 0 for a name that "post" doesn't have.
    std::uint16_t glyphForName(std::string_view name) const;
    /// Null for TrueType outlines, and for damaged ones. It reads this object's bytes.
    std::unique_ptr<CFontFileType1C> cffOutlines() const;
    /// The glyph of each CID; empty unless the outlines are a sound CID-keyed CFF font.
    std::vector<std::uint16_t> cffCidToGidMap() const;

    /// The face as a file that any program takes: missing tables are added, "loca" is put in order and the metrics are
    /// completed. A sound font stays as it is. `fontName` replaces its names, `codeMap` its "cmap", by one for a symbol
    /// font. Empty for CFF outlines.
    std::string writeRepaired(std::optional<std::string_view> fontName = std::nullopt,
                              const CodeMap* codeMap = nullptr) const;
    /// The same for embedding. With `glyphs` only these, their parts and glyph 0 stay, under their old numbers, and
    /// only the tables that draw them. A font with CFF outlines is passed through.
    std::string writeSubset(const CodeMap* codeMap = nullptr,
                            std::optional<std::span<const std::uint16_t>> glyphs = std::nullopt) const;
    /// The whole face as a file of its own; empty unless it has CFF outlines.
    std::string writeCffPassThrough() const;

    /// The face as a PostScript program; these three are empty for CFF outlines. Without names the codes get "c00" to
    /// "cff"; with an empty `cidToGid` each CID is its glyph.
    std::string writeType42(std::string_view fontName, const EncodingNames* names, const CodeMap& codeMap) const;
    std::string writeCidType2(std::string_view fontName, std::span<const std::uint16_t> cidToGid, bool vertical) const;
    std::string writeType42Composite(std::string_view fontName, std::span<const std::uint16_t> cidToGid,
                                     bool vertical) const;
    /// What CFontFileType1C makes of CFF outlines; empty without sound ones.
    std::string writeCffAsType1(std::optional<std::string_view> fontName, const EncodingNames* names, bool hex) const;
    std::string writeCffAsCidType0(std::string_view fontName) const;
    std::string writeCffAsComposite(std::string_view fontName) const;

private:
    explicit CFontFileTrueType(const FontFile& file) : CFontFileBase(file.bytes, file.owner) {}

    Fault parseTables(int faceIndex);
    std::optional<std::int64_t> directoryOffset(int faceIndex) const;
    bool readDirectory(std::int64_t start);
    bool hasRequiredTables() const;
    bool readCmaps();
    bool readHeaders();
    bool checkLoca();

    std::vector<TableEntry> tables_;
    std::vector<CmapEntry> cmaps_;
    bool hasSoundDirectory_ = true;
    bool isOpenTypeCff_ = false;
    bool hasLongLoca_ = false;
    int glyphCount_ = 0;
    int metricCount_ = 0;
    int unitsPerEm_ = 0;
    std::array<int, 4> fontBox_{};
    std::string_view metrics_;
    std::string_view loca_;

    mutable std::once_flag glyphNamesRead_;
    mutable std::unordered_map<std::string_view, std::uint16_t> glyphNames_;
};

}  // namespace folioport::graphics
