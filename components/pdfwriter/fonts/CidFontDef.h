#pragma once

#include <filesystem>
#include <optional>
#include <variant>
#include <vector>

#include "components/pdfwriter/fonts/CPdfFontDef.h"
#include "components/pdfwriter/fonts/FontProgram.h"
#include "components/pdfwriter/fonts/cmapText.h"

namespace folioport::pdfwriter {

enum class CidProgramKind { type0, bareCff, openTypeCff, trueType, openTypeTrueType };

/// A face whose glyphs are known by CIDs: the descendant of a Type0 font. Lengths are thousandths of the font's size.
class CidFontDef : public CPdfFontDef {
public:
    struct Width {
        std::uint16_t first, last;
        double width;
    };
    struct VerticalMetric {
        std::uint16_t first, last;
        double advance, originX, originY;
    };

    explicit CidFontDef(std::string name);

    /// Without a file only the kind is told. Throws fileOpen.
    void SetCIDFontProgram(const std::optional<std::filesystem::path>& file, CidProgramKind kind);
    void setProgram(std::string bytes, CidProgramKind kind);
    void SetCIDSystemInfo(CidSystemInfo info) { systemInfo_ = std::move(info); }
    void SetCIDToGIDMapName(std::string name);
    /// Two bytes for each CID.
    void SetCIDToGIDMapData(std::string data);

    /// These four throw realOutOfRange for a number that no file can hold.
    void SetDefaultWidth(double width);
    void AddWidth(Width range);
    void SetDefaultVerticalMetrics(double originY, double advance) { verticalDefaults_ = {originY, advance}; }
    void AddVerticalMetric(VerticalMetric range);

    /// That of the first range which holds the CID, else the default.
    double CIDWidth(std::uint16_t cid) const;
    bool hasOpenTypeProgram() const { return program_ && program_->format == FontProgram::Format::openType; }

    /// What a Type0 font says of its codes.
    struct Codes {
        CPdfObject encoding;                   // a CMap that leads from them to the CIDs
        std::optional<std::string> toUnicode;  // and one to their texts
    };
    /// Writes the Type0 font over this face as the object `font`, with the program.
    void writeType0(FileWriter& file, Reference font, const Codes& codes, Compression programCompression) const;

private:
    Reference writeDescendant(FileWriter& file, Compression programCompression) const;
    Reference writeDescriptor(FileWriter& file, Compression programCompression) const;

    CidProgramKind kind_ = CidProgramKind::type0;
    std::optional<FontProgram> program_;
    CidSystemInfo systemInfo_;
    std::variant<std::monostate, Name, std::string> cidToGidMap_;
    double defaultWidth_ = 1000;
    std::vector<Width> widths_;
    CPdfArray verticalDefaults_{880, -1000};
    std::vector<VerticalMetric> verticalMetrics_;
};

}  // namespace folioport::pdfwriter
