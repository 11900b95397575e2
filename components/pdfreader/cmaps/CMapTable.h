#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "components/pdfreader/cmaps/RangeMap.h"

namespace folioport {
class XmlStringWriter;
}

namespace folioport::pdfreader {

class CMapTokenizer;
class EngineSettings;
class PdfObject;

/// The next character code of a string.
struct CidCode {
    std::uint32_t code = 0;
    int length = 0;         // in bytes
    std::uint32_t cid = 0;  // 0 for a code that isn't mapped
    bool isCut = false;     // the string ended within it
};

/// Cuts the strings of a composite font into codes of one to four bytes, and gives each its CID. It never changes.
class CMapTable {
public:
    /// The CMap of a font's "Encoding", a name or a stream; null for an unknown name, a stream that maps nothing, and
    /// any other object. A stream is parsed at each call; `depth` counts the streams that led here. Throws Failure as
    /// EngineSettings::cmapFor() does.
    static std::shared_ptr<const CMapTable> load(const PdfObject& encoding, std::string_view collection,
                                                 const EngineSettings& settings, int depth = 0);
    /// The sound entries of a CMap's text. `depth` counts the files that led here.
    static std::shared_ptr<CMapTable> parse(std::string_view text, std::string_view collection, std::string_view name,
                                            const EngineSettings& settings, int depth = 0);
    /// For "Identity", "Identity-H" and "Identity-V"; else null.
    static std::shared_ptr<const CMapTable> identity(std::string_view name = "Identity-H");

    const std::string& name() const { return name_; }
    /// That of the font which asked first; empty for an Identity CMap.
    const std::string& collection() const { return collection_; }
    /// 0 is horizontal, 1 vertical.
    int writingMode() const { return writingMode_; }

    /// Uses at least one of the bytes, and never more than there are.
    CidCode decodeCid(std::string_view bytes) const;

    /// Writes "PDF-CMap" XML: a tree with one level for each byte of a code. Throws Failure.
    void writeXml(const std::filesystem::path& file) const;

private:
    static constexpr int longestCode = 4;

    struct CodeSpace {
        std::uint32_t low;
        std::uint32_t high;
        int length;

        /// How many of the bytes, from the first on, lie between those of `low` and `high`.
        int matchingBytes(std::string_view bytes) const;
    };

    void readCodeSpaces(CMapTokenizer& tokens);
    void readCids(CMapTokenizer& tokens, bool asRanges);
    void use(std::shared_ptr<const CMapTable> parent);
    int codeLength(std::string_view bytes) const;
    bool beginsLongerCode(std::string_view bytes) const;
    std::uint32_t cidOf(std::uint32_t code, int length) const;
    int longestMappedCode() const;
    void writeVectors(XmlStringWriter& xml, const std::string& prefix) const;

    std::string collection_;
    std::string name_;
    int writingMode_ = 0;
    bool isIdentity_ = false;
    std::vector<CodeSpace> codeSpaces_;                      // with those of the parent
    std::array<RangeMap<std::uint32_t>, longestCode> cids_;  // the first CID of each range, by the length of its codes
    std::shared_ptr<const CMapTable> parent_;                // has the codes that this one lacks
};

}  // namespace folioport::pdfreader
