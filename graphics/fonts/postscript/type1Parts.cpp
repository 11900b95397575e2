#include "graphics/fonts/postscript/type1Parts.h"

#include <algorithm>

#include "graphics/fonts/postscript/Type1CharString.h"
#include "graphics/fonts/postscript/convertCharString.h"
#include "graphics/fonts/postscript/postScriptText.h"

namespace folioport::graphics {
namespace {

std::string plainPrivatePart(const CFontFileType1C& font, const CffPrivateDict& hints, const NamedCffGlyphs& glyphs) {
    PostScriptStream out;
    out << "\x83\xCA\x73\xD5"  // the cipher wants four bytes that mean nothing
        << "dup /Private 32 dict dup begin\n"
        << "/RD {string currentfile exch readstring pop} executeonly def\n"
        << "/ND {noaccess def} executeonly def\n/NP {noaccess put} executeonly def\n"
        << "/MinFeature {16 16} def\n/password 5839 def\n"
        << privateEntries(hints) << "2 index /CharStrings " << glyphs.size() << " dict dup begin\n";
    for (const auto& [name, glyph] : glyphs) {
        const auto program = isPostScriptName(name) ? convertCharString(font, glyph) : std::nullopt;
        if (program) out << '/' << name << ' ' << program->size() << " RD " << *program << " ND\n";
    }
    out << "end\nend\nreadonly put\nnoaccess put\ndup /FontName get exch definefont pop\nmark currentfile closefile\n";
    return std::move(out).str();
}

std::string capitalHexadecimalLines(std::string_view bytes) {
    std::string text = hexadecimalLines(bytes) + '\n';
    for (char& digit : text) digit += digit >= 'a' ? 'A' - 'a' : 0;
    return text;
}

}  // namespace

std::string privateEntries(const CffPrivateDict& hints) {
    PostScriptStream out;
    const CffPrivateDict usual;
    const auto list = [&](const char* key, const std::vector<double>& numbers, int digits) {
        if (!numbers.empty()) out.array(key, numbers, digits) << " def\n";
    };
    const auto number = [&](const char* key, auto CffPrivateDict::*member) {
        if (hints.*member != usual.*member) out << '/' << key << ' ' << hints.*member << " def\n";
    };
    constexpr int whole = 12, rounded = 4;
    list("BlueValues", hints.blueValues, whole);
    list("OtherBlues", hints.otherBlues, whole);
    list("FamilyBlues", hints.familyBlues, whole);
    list("FamilyOtherBlues", hints.familyOtherBlues, whole);
    number("BlueScale", &CffPrivateDict::blueScale);
    number("BlueShift", &CffPrivateDict::blueShift);
    number("BlueFuzz", &CffPrivateDict::blueFuzz);
    if (hints.standardHorizontalStem) list("StdHW", {*hints.standardHorizontalStem}, rounded);
    if (hints.standardVerticalStem) list("StdVW", {*hints.standardVerticalStem}, rounded);
    list("StemSnapH", hints.horizontalStems, rounded);
    list("StemSnapV", hints.verticalStems, rounded);
    if (hints.forceBold) out << "/ForceBold " << std::boolalpha << *hints.forceBold << " def\n";
    number("ForceBoldThreshold", &CffPrivateDict::forceBoldThreshold);
    number("LanguageGroup", &CffPrivateDict::languageGroup);
    number("ExpansionFactor", &CffPrivateDict::expansionFactor);
    return std::move(out).str();
}

std::string type1PrivatePart(const CFontFileType1C& font, const CffPrivateDict& hints, const NamedCffGlyphs& glyphs,
                             bool hex) {
    constexpr int linesOfZeros = 8, zerosInLine = 64;
    const std::string cipher = encipherType1(plainPrivatePart(font, hints, glyphs), eexecKey);
    std::string text = "currentdict end\ncurrentfile eexec\n" + (hex ? capitalHexadecimalLines(cipher) : cipher);
    for (int line = 0; line < linesOfZeros; ++line) text.append(zerosInLine, '0').push_back('\n');
    return text + "cleartomark\n";
}

}  // namespace folioport::graphics
