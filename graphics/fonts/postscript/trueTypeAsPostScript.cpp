#include <algorithm>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/CFontFileType1C.h"
#include "graphics/fonts/postscript/compositeFont.h"
#include "graphics/fonts/postscript/postScriptText.h"
#include "graphics/fonts/postscript/sfntsArray.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

constexpr int mostCidsInString = 32767;

void writeTrueTypeComment(PostScriptStream& out, const CFontFileTrueType& font) {
    out << "%!PS-TrueTypeFont-" << bigEndianAt(font.bytes(), 0) / 65536.0 << '\n';
}

void writeType42Geometry(PostScriptStream& out, const CFontFileTrueType& font) {
    out.fontMatrix(identityFontMatrix) << " def\n";
    out.array("FontBBox", font.fontBox()) << " def\n/PaintType 0 def\n";
}

void beginType42(PostScriptStream& out, const CFontFileTrueType& font, std::string_view name) {
    out << "10 dict begin\n/FontName /" << name << " def\n/FontType 42 def\n";
    writeType42Geometry(out, font);
}

/// Of the codes with one name the lowest counts, so it comes last.
void writeType42CharStrings(PostScriptStream& out, const CFontFileTrueType& font, const EncodingNames* names,
                            const CFontFileTrueType::CodeMap& codeMap) {
    out << "/CharStrings 256 dict dup begin\n/.notdef 0 def\n";
    for (int code = UINT8_MAX; code >= 0 && font.cmapCount() > 0; --code) {
        const std::string name = names ? std::string((*names)[code]) : nameOfCode(code);
        const int glyph = codeMap[code];
        if (!isPostScriptName(name) || name == undefinedGlyphName || glyph == 0 || glyph >= font.glyphCount()) continue;
        out << '/' << name << ' ' << glyph << " def\n";
    }
    out << "end readonly def\n";
}

void writeListedCidMap(PostScriptStream& out, std::span<const std::uint16_t> glyphs) {
    constexpr std::size_t cidsInPiece = 32752;
    std::string bytes;
    for (const std::uint16_t glyph : glyphs) appendBigEndian(bytes, glyph, 2);
    if (glyphs.size() <= mostCidsInString) {
        out << "/CIDMap <\n" << hexadecimalLines(bytes) << "\n> def\n";
        return;
    }
    out << "/CIDMap [";
    for (std::size_t start = 0; start < bytes.size(); start += 2 * cidsInPiece) {
        out << "<\n" << hexadecimalLines(std::string_view(bytes).substr(start, 2 * cidsInPiece)) << "\n>";
    }
    out << "\n] def\n";
}

/// The interpreter fills these strings itself.
void writeIdentityCidMap(PostScriptStream& out, int count) {
    const bool isOneString = count <= mostCidsInString;
    out << (isOneString ? "/CIDMap\n" : "/CIDMap [\n");
    for (int first = 0; first < std::max(count, 1); first += mostCidsInString) {
        const int size = std::min(count - first, mostCidsInString);
        out << "  " << 2 * size << " string 0 1 " << size - 1 << " {\n"
            << "    2 copy dup 2 mul exch " << first << " add -8 bitshift put\n"
            << "    1 index exch dup 2 mul 1 add exch " << first << " add 255 and put\n  } for\n";
    }
    out << (isOneString ? "def\n" : "] def\n");
}

}  // namespace

std::string CFontFileTrueType::writeType42(std::string_view fontName, const EncodingNames* names,
                                           const CodeMap& codeMap) const {
    if (isOpenTypeCff_) return {};
    PostScriptStream out;
    writeTrueTypeComment(out, *this);
    beginType42(out, *this, postScriptFontName(fontName));
    out << (names ? encodingDefinition(*names) : encodingOfCodes(codeMap.size()));
    writeType42CharStrings(out, *this, names, codeMap);
    out << sfntsArray(*this, "sfnts", false) << "FontName currentdict end definefont pop\n";
    return std::move(out).str();
}

std::string CFontFileTrueType::writeCidType2(std::string_view fontName, std::span<const std::uint16_t> cidToGid,
                                             bool vertical) const {
    if (isOpenTypeCff_) return {};
    PostScriptStream out;
    writeTrueTypeComment(out, *this);
    out << "20 dict begin\n/CIDFontName /" << postScriptFontName(fontName) << " def\n"
        << "/CIDFontType 2 def\n/FontType 42 def\n/CIDSystemInfo 3 dict dup begin\n"
        << "  /Registry (Adobe) def\n  /Ordering (Identity) def\n  /Supplement 0 def\n  end def\n"
        << "/GDBytes 2 def\n/CIDCount " << (cidToGid.empty() ? glyphCount_ : std::ssize(cidToGid)) << " def\n";
    cidToGid.empty() ? writeIdentityCidMap(out, glyphCount_) : writeListedCidMap(out, cidToGid);
    writeType42Geometry(out, *this);
    out << "/Encoding [] readonly def\n/CharStrings 1 dict dup begin\n  /.notdef 0 def\n  end readonly def\n"
        << sfntsArray(*this, "sfnts", vertical) << "CIDFontName currentdict end /CIDFont defineresource pop\n";
    return std::move(out).str();
}

std::string CFontFileTrueType::writeType42Composite(std::string_view fontName, std::span<const std::uint16_t> cidToGid,
                                                    bool vertical) const {
    if (isOpenTypeCff_) return {};
    const std::string sharedTables = postScriptFontName(fontName) + "_sfnts";
    const int cidCount = cidToGid.empty() ? glyphCount_ : std::ssize(cidToGid);
    PostScriptStream out;
    out << sfntsArray(*this, sharedTables, vertical);
    int member = 0;
    for (int first = 0; first < cidCount; first += cidsInMember, ++member) {
        const int codeCount = std::min(cidCount - first, cidsInMember);
        beginType42(out, *this, nameOfMember(fontName, member));
        out << "/sfnts " << sharedTables << " def\n"
            << encodingOfCodes(codeCount) << "/CharStrings 257 dict dup begin\n/.notdef 0 def\n";
        for (int code = 0; code < codeCount; ++code) {
            out << '/' << nameOfCode(code) << ' ' << (cidToGid.empty() ? first + code : cidToGid[first + code])
                << " def\n";
        }
        out << "end readonly def\nFontName currentdict end definefont pop\n";
    }
    return std::move(out).str() + compositeFont(fontName, member);
}

std::string CFontFileTrueType::writeCffAsType1(std::optional<std::string_view> fontName, const EncodingNames* names,
                                               bool hex) const {
    const auto outlines = cffOutlines();
    return outlines ? outlines->writeType1(fontName, names, hex) : std::string();
}

std::string CFontFileTrueType::writeCffAsCidType0(std::string_view fontName) const {
    const auto outlines = cffOutlines();
    return outlines ? outlines->writeCidType0(fontName) : std::string();
}

std::string CFontFileTrueType::writeCffAsComposite(std::string_view fontName) const {
    const auto outlines = cffOutlines();
    return outlines ? outlines->writeComposite(fontName) : std::string();
}

}  // namespace folioport::graphics
