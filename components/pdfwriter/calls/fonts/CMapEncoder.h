#pragma once

#include <filesystem>
#include <map>
#include <unordered_map>

#include "components/pdfwriter/calls/fonts/CPdfEncoder.h"
#include "components/pdfwriter/fonts/cmapText.h"

namespace pugi {
class xml_node;
}

namespace folioport::pdfwriter {

class FileWriter;

/// What the dictionary of an embedded CMap says of it.
struct CMapInfo {
    std::string name;
    CidSystemInfo systemInfo;
    int writingMode = 0;
    std::string useCMapName;     // the CMap that this one builds on,
    std::string useCMapProgram;  // or else that one's program
};

/// The encoder of a Type0 font: a CMap from codes of one to four bytes to CIDs.
class CMapEncoder : public CPdfEncoder {
public:
    struct Decoded {
        std::uint16_t cid;
        std::size_t length;  // of the code
    };

    /// Without a program the name is that of a CMap which viewers know, such as "Identity-H".
    explicit CMapEncoder(std::string name, std::optional<std::string> program = std::nullopt)
        : CPdfEncoder(std::move(name)), program_(std::move(program)) {}

    void SetCMapInfo(CMapInfo info) { info_ = std::move(info); }

    EncoderType GetType() const override { return EncoderType::cmap; }
    char32_t GetUnicode(std::uint16_t) const override { return 0; }
    std::string CodeForUnicode(char32_t character) const override;
    /// Throws invalidParameter for a code of more than four bytes.
    void SetCodeForUnicode(char32_t character, std::string code);

    /// Learns the codes from a "PDF-CMap" file; another root changes nothing. Throws Failure for a file that is no XML.
    void LoadCMapXml(const std::filesystem::path& file);
    /// The code that `codes` begins with. Until others were loaded, each two bytes are a CID.
    Decoded DecodeCID(std::string_view codes) const;

    /// The value of a font's "Encoding".
    CPdfObject write(FileWriter& file) const;

private:
    /// The CID of each code; none for bytes that only begin codes.
    using CodeTree = std::map<std::string, std::optional<std::uint16_t>, std::less<>>;

    void readVectors(pugi::xml_node parent, const std::string& prefix);

    std::optional<std::string> program_;
    CMapInfo info_;
    std::unordered_map<char32_t, std::string> codes_;
    std::optional<CodeTree> tree_;
};

}  // namespace folioport::pdfwriter
