#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {
class CFontFileTrueType;
}

namespace folioport::pdfreader {

/// The bytes of a font program, whose first ones tell its kind. One thread uses it at a time.
class FontProgram {
public:
    enum class Kind { type1, cff, trueType, openTypeCff };

    /// These answer null for what is empty, too large or of no known kind.
    static std::unique_ptr<FontProgram> fromStream(const PdfObject& stream);
    static std::unique_ptr<FontProgram> fromFile(const std::filesystem::path& file);

    FontProgram(Kind kind, std::string bytes);
    ~FontProgram();

    Kind kind() const { return kind_; }
    /// As they were found, before any repair.
    std::string_view bytes() const { return *bytes_; }
    /// Null for Type 1 and bare CFF, and for tables that can't be read.
    const graphics::CFontFileTrueType* tables() const { return tables_.get(); }
    /// Repaired where it needs that; null when FreeType can't draw from it.
    const std::shared_ptr<const FontFile>& file() const;

    /// The 256 glyph names of the program's own encoding; none when it has none.
    const std::vector<std::string>& encodingNames() const;
    /// The glyph of a CID, for a program that has no map in its font dictionary.
    std::uint32_t glyphOfCid(std::uint32_t cid) const;
    bool isCidKeyed() const;

private:
    struct PostScriptFacts {
        std::vector<std::string> encodingNames;
        bool isCidKeyed = false;
        std::vector<std::uint16_t> cidToGid;  // only in OpenType: FreeType maps the CIDs of a bare program itself
    };

    const PostScriptFacts& facts() const;
    std::shared_ptr<const FontFile> open() const;

    Kind kind_;
    std::shared_ptr<const std::string> bytes_;
    std::unique_ptr<const graphics::CFontFileTrueType> tables_;
    mutable std::optional<std::shared_ptr<const FontFile>> file_;
    mutable std::optional<PostScriptFacts> facts_;
};

}  // namespace folioport::pdfreader
