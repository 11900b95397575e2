#pragma once

#include <cstdint>
#include <vector>

namespace folioport::graphics {
class CFontFileTrueType;
}

namespace folioport::pdfreader {

class Gr8BitFont;

/// Finds the codes of a simple font in the "cmap" and "post" tables of a TrueType program. Both must outlive it.
class TrueTypeCodes {
public:
    TrueTypeCodes(const Gr8BitFont& font, const graphics::CFontFileTrueType& program);

    std::uint16_t glyphOf(std::uint8_t code) const;

private:
    enum class Key { macRomanName, unicode, code };
    struct Way {
        int subtable;
        Key key;
    };

    std::uint16_t glyphBy(Way way, std::uint8_t code) const;

    const Gr8BitFont& font_;
    const graphics::CFontFileTrueType& program_;
    std::vector<Way> ways_;  // the one that the format prescribes, then those for what it misses
};

}  // namespace folioport::pdfreader
