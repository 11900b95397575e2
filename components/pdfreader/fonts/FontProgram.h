#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"
#include "graphics/fonts/files/EncodingNames.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {
class CFontFileTrueType;
class CFontFileType1;
class CFontFileType1C;
}  // namespace folioport::graphics

namespace folioport::pdfreader {

/// The bytes of a font program, whose first ones tell its kind. One thread uses it at a time.
class FontProgram {
public:
    enum class Kind { type1, cff, trueType, openTypeCff };

    /// These answer null for what is empty, too large or of no known kind.
    static std::unique_ptr<FontProgram> fromStream(const PdfObject& stream);
    static std::unique_ptr<FontProgram> fromFile(const std::filesystem::path& file);
    ~FontProgram();

    Kind kind() const { return kind_; }
    /// As they were found, before any repair.
    std::string_view bytes() const { return *bytes_; }
    /// Null for Type 1 and bare CFF, and for tables that can't be read.
    const graphics::CFontFileTrueType* tables() const { return tables_.get(); }
    /// Repaired where it needs that; null when FreeType can't draw from it.
    const std::shared_ptr<const FontFile>& file() const;

    /// Its stream broke off, or its tables aren't sound: glyphs may be lost.
    bool isDamaged() const;

    /// The program's own encoding; null when it has none.
    const graphics::EncodingNames* encodingNames() const;
    bool isCidKeyed() const;
    /// For a CID-keyed program.
    std::uint32_t glyphOfCid(std::uint32_t cid) const;

private:
    static std::unique_ptr<FontProgram> fromBytes(std::string bytes);
    FontProgram(Kind kind, std::string bytes);

    std::shared_ptr<const FontFile> open() const;

    Kind kind_;
    bool isCut_ = false;
    std::shared_ptr<const std::string> bytes_;
    std::unique_ptr<const graphics::CFontFileTrueType> tables_;
    std::unique_ptr<const graphics::CFontFileType1> type1_;
    std::unique_ptr<const graphics::CFontFileType1C> cff_;
    std::vector<std::uint16_t> cidToGid_;  // only in OpenType: FreeType maps the CIDs of a bare program itself
    mutable std::optional<std::shared_ptr<const FontFile>> file_;
};

}  // namespace folioport::pdfreader
