/*
 * Writes a CFF font as PostScript in three forms: a Type 1 font, a CID-keyed font, or a Type 0
 * font over Type 1 members. The first names its glyphs by the strings of the charset; the other
 * two go by the charset's numbers, which glyphsOfCharset() turns into a table from number to
 * glyph. In those two, the matrices of the font and of its dictionaries multiply, so their
 * defaults are chosen together to scale to thousandths only once.
 */
#include <algorithm>
#include <bit>

#include "graphics/fonts/files/CFontFileType1C.h"
#include "graphics/fonts/files/cff/cffTables.h"
#include "graphics/fonts/postscript/compositeFont.h"
#include "graphics/fonts/postscript/convertCharString.h"
#include "graphics/fonts/postscript/postScriptText.h"
#include "graphics/fonts/postscript/type1Parts.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {
namespace {

constexpr CffMatrix thousandthsFontMatrix{0.001, 0, 0, 0.001, 0, 0};
constexpr int noCffGlyph = -1;

std::string escapedCffString(const CFontFileType1C& font, int sid) {
    return escapedForPostScript(font.sidString(sid).value_or(""));
}

void writeFontInfo(PostScriptStream& out, const CFontFileType1C& font) {
    const CffTopDict& top = font.topDictionary();
    const std::pair<const char*, int> texts[] = {{"version", top.version},       {"Notice", top.notice},
                                                 {"Copyright", top.copyright},   {"FullName", top.fullName},
                                                 {"FamilyName", top.familyName}, {"Weight", top.weight}};
    // The ten places are for six texts and four other entries. A text whose string number is 0 is
    // left out.
    out << "/FontInfo 10 dict dup begin\n";
    for (const auto& [key, sid] : texts) {
        if (sid != 0) out << '/' << key << " (" << escapedCffString(font, sid) << ") readonly def\n";
    }
    out << "/isFixedPitch " << std::boolalpha << top.isFixedPitch << " def\n/ItalicAngle " << top.italicAngle
        << " def\n"
        << "/UnderlinePosition " << top.underlinePosition << " def\n"
        << "/UnderlineThickness " << top.underlineThickness << " def\nend readonly def\n";
}

void writeType1Entries(PostScriptStream& out, const CffTopDict& top, std::string_view name, const CffMatrix& matrix) {
    out << "/FontName /" << name << " def\n/PaintType " << top.paintType << " def\n/FontType 1 def\n";
    out.fontMatrix(matrix) << " readonly def\n";
    out.array("FontBBox", top.fontBox) << " readonly def\n/StrokeWidth " << top.strokeWidth << " def\n";
}

/// Also a font that isn't CID-keyed goes by the numbers of its charset here.
std::vector<int> glyphsOfCharset(const CFontFileType1C& font) {
    const auto charset = font.charset();
    // Indexed by charset number, with noCffGlyph in the gaps: the charset 0, 5, 3 gives 0, -1, -1,
    // 2, -1, 1.
    std::vector<int> glyphs(charset.empty() ? 0 : std::ranges::max(charset) + 1, noCffGlyph);
    for (int glyph = 0; glyph < font.glyphCount(); ++glyph) {
        // Number 0 stays with glyph 0, even if a later glyph claims it too. For other numbers that
        // occur twice, the last glyph wins.
        if (glyph == 0 || charset[glyph] != 0) glyphs[charset[glyph]] = glyph;
    }
    return glyphs;
}

/// What follows "StartData": the dictionary and the offset of each CID, and then the glyphs.
struct CidGlyphData {
    explicit CidGlyphData(const CFontFileType1C& font) {
        const std::vector<int> glyphs = glyphsOfCharset(font);
        std::vector<std::pair<int, std::size_t>> entries;
        for (const int glyph : glyphs) {
            // Each CID starts where the programs end so far. One without a program adds no bytes,
            // so it has the same start as the next, which marks it as absent.
            entries.emplace_back(glyph == noCffGlyph ? 0 : font.dictionaryOf(glyph), programs.size());
            programs += convertCharString(font, glyph).value_or("");
        }
        // A last entry gives the end of the last program. It is no CID, so cidCount leaves it out.
        entries.emplace_back(0, programs.size());
        cidCount = glyphs.size();
        constexpr std::size_t longestEntry = 5;
        // The offsets count the map itself, whose size depends on theirs, so the estimate takes
        // the longest entry: one byte for the dictionary and four for the offset. With 300 entries
        // and 20,000 bytes of programs, 21,500 needs 15 bits, hence 2 bytes.
        offsetSize = (std::bit_width(entries.size() * longestEntry + programs.size()) + 7) / 8;
        for (const auto& [dictionary, start] : entries) {
            appendBigEndian(map, dictionary, 1);
            // Offsets count from the start of the map, behind which the programs stand: with 300
            // entries of 3 bytes, the first program is at 900.
            appendBigEndian(map, entries.size() * (1 + offsetSize) + start, offsetSize);
        }
    }

    int cidCount;
    int offsetSize;
    std::string map;
    std::string programs;
};

void writeCidSystemInfo(PostScriptStream& out, const CFontFileType1C& font) {
    const CffTopDict& top = font.topDictionary();
    // Registry and ordering only make sense as a pair, so if one is missing, both are replaced.
    const bool isNamed = top.registry > 0 && top.ordering > 0;
    out << "/CIDSystemInfo 3 dict dup begin\n"
        << "  /Registry (" << (isNamed ? escapedCffString(font, top.registry) : "Adobe") << ") def\n"
        << "  /Ordering (" << (isNamed ? escapedCffString(font, top.ordering) : "Identity") << ") def\n"
        << "  /Supplement " << top.supplement << " def\nend def\n";
}

void writeFontDictionaries(PostScriptStream& out, const CFontFileType1C& font) {
    out << "/FDArray " << font.privateDictionaries().size() << " array\n";
    // Each round copies the array reference, pushes the index, builds a dictionary and puts it
    // there, which leaves the array on the stack for the final "def". The order must stay that of
    // the private dictionaries, because the CID map refers to them by number.
    for (int number = 0; const CffPrivateDict& hints : font.privateDictionaries()) {
        out << "dup " << number++ << " 10 dict begin\n/FontType 1 def\n";
        out.fontMatrix(hints.fontMatrix.value_or(identityFontMatrix))
            << " def\n/PaintType " << font.topDictionary().paintType << " def\n/Private 32 dict begin\n"
            << privateEntries(hints) << "currentdict end def\ncurrentdict end put\n";
    }
    out << "def\n";
}

/// It takes the hints and the matrix of its first glyph other than glyph 0.
void writeType1Member(PostScriptStream& out, const CFontFileType1C& font, std::string_view name,
                      std::span<const int> glyphs) {
    // Glyph 0 is always included as ".notdef", since the encoding gives that name to unused codes.
    // Codes with a gap get no glyph, though the encoding still names them.
    NamedCffGlyphs named{{".notdef", 0}};
    for (int code = 0; code < std::ssize(glyphs); ++code) {
        if (glyphs[code] != noCffGlyph) named.emplace_back(nameOfCode(code), glyphs[code]);
    }
    // Skips glyph 0 and the gaps, which are negative. A member without another glyph takes the
    // first dictionary.
    const auto first = std::ranges::find_if(glyphs, [](int glyph) { return glyph > 0; });
    const CffPrivateDict& hints = font.privateDictionaries()[first == glyphs.end() ? 0 : font.dictionaryOf(*first)];
    const CffTopDict& top = font.topDictionary();
    out << "16 dict begin\n";
    writeType1Entries(out, top, name,
                      hints.fontMatrix.value_or(top.fontMatrix ? identityFontMatrix : thousandthsFontMatrix));
    out << encodingOfCodes(glyphs.size()) << type1PrivatePart(font, hints, named, true);
}

}  // namespace

std::string CFontFileType1C::writeType1(std::optional<std::string_view> fontName, const EncodingNames* names,
                                        bool hex) const {
    const std::string name = postScriptFontName(fontName.value_or(name_));
    PostScriptStream out;
    out << "%!FontType1-1.0: " << name << (top_.version != 0 ? ' ' + escapedCffString(*this, top_.version) : "")
        << "\n12 dict begin\n";
    writeFontInfo(out, *this);
    writeType1Entries(out, top_, name, top_.fontMatrix.value_or(thousandthsFontMatrix));
    if (top_.uniqueId != 0) out << "/UniqueID " << top_.uniqueId << " def\n";
    // The short form is only right for the font's own encoding; names from the caller come first
    // and are written out.
    if (!names && encoding_ && top_.encodingOffset == cffStandard) {
        out << "/Encoding StandardEncoding def\n";
    } else {
        out << encodingDefinition(names ? *names : encoding_.value_or(EncodingNames()));
    }
    NamedCffGlyphs glyphs;
    for (int glyph = 0; glyph < glyphCount(); ++glyph)
        glyphs.emplace_back(sidString(charset_[glyph]).value_or(""), glyph);
    return std::move(out).str() + type1PrivatePart(*this, privates_.front(), glyphs, hex);
}

std::string CFontFileType1C::writeCidType0(std::string_view fontName) const {
    constexpr int entriesInLine = 6;
    // Built before any text is written, because the header states the number of CIDs and the size
    // of an offset.
    const CidGlyphData data(*this);
    PostScriptStream out;
    out << "/CIDInit /ProcSet findresource begin\n20 dict begin\n"
        << "/CIDFontName /" << postScriptFontName(fontName) << " def\n/CIDFontType 0 def\n";
    writeCidSystemInfo(out, *this);
    // Without a matrix of its own, the font leaves the scaling to its dictionaries if the first of
    // them has one, and does it itself otherwise.
    out.fontMatrix(top_.fontMatrix.value_or(privates_.front().fontMatrix ? identityFontMatrix : thousandthsFontMatrix))
        << " def\n";
    out.array("FontBBox", top_.fontBox) << " def\n/FontInfo 1 dict dup begin\n  /FSType 8 def\nend def\n"
                                        << "/CIDCount " << data.cidCount << " def\n/FDBytes 1 def\n/GDBytes "
                                        << data.offsetSize << " def\n/CIDMapOffset 0 def\n";
    if (top_.paintType != 0)
        out << "/PaintType " << top_.paintType << " def\n/StrokeWidth " << top_.strokeWidth << " def\n";
    writeFontDictionaries(out, *this);
    // The length counts the bytes themselves, not their hexadecimal digits or line feeds. The map
    // comes first, as "CIDMapOffset" 0 says, and its lines hold six whole entries: 18 bytes each
    // if offsets take 2.
    out << "(Hex) " << data.map.size() + data.programs.size() << " StartData\n"
        << hexadecimalLines(data.map, entriesInLine * (1 + data.offsetSize)) << '\n'
        << hexadecimalLines(data.programs) << ">\n";
    return std::move(out).str();
}

std::string CFontFileType1C::writeComposite(std::string_view fontName) const {
    const std::vector<int> glyphs = glyphsOfCharset(*this);
    PostScriptStream out;
    int member = 0;
    // Cuts the CIDs into runs of 256, of which the last may be shorter: 600 give members of 256,
    // 256 and 88. A run without glyphs still becomes a member, so that its number remains the high
    // byte of its CIDs.
    for (std::span rest = glyphs; !rest.empty(); ++member) {
        const auto own = rest.first(std::min<std::size_t>(rest.size(), cidsInMember));
        writeType1Member(out, *this, nameOfMember(fontName, member), own);
        rest = rest.subspan(own.size());
    }
    // The Type 0 font finds its members by name when it runs, so their programs have to stand
    // before it.
    return std::move(out).str() + compositeFont(fontName, member, top_.fontMatrix.value_or(identityFontMatrix));
}

}  // namespace folioport::graphics
