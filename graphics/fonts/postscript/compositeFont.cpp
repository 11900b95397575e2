/*
 * Writes the text that ties Type 1 members into one Type 0 font. Members and the font over them
 * get their names from the same functions, so a change to a name reaches both the definition and
 * its "findfont".
 */
#include "graphics/fonts/postscript/compositeFont.h"

#include "graphics/fonts/postscript/postScriptText.h"
#include "platform/text/hexadecimal.h"

namespace folioport::graphics {

std::string nameOfCode(int code) { return 'c' + hexadecimal(code, 2, Letters::lowerCase); }

std::string nameOfMember(std::string_view fontName, int member) {
    return postScriptFontName(fontName) + '_' + hexadecimal(member, 2, Letters::lowerCase);
}

std::string encodingOfCodes(int count) {
    PostScriptStream out;
    out << "/Encoding 256 array\n";
    for (int code = 0; code < count; ++code) out << "dup " << code << " /" << nameOfCode(code) << " put\n";
    // A new array holds nulls, so the codes from the count on get ".notdef": with 88 names, those
    // from 88 to 255.
    if (count < cidsInMember) out << count << " 1 255 { 1 index exch /.notdef put } for\n";
    out << "readonly def\n";
    return std::move(out).str();
}

std::string compositeFont(std::string_view fontName, int memberCount, const CffMatrix& matrix) {
    PostScriptStream out;
    out << "16 dict begin\n/FontName /" << postScriptFontName(fontName) << " def\n/FontType 0 def\n";
    out.fontMatrix(matrix) << " def\n/FMapType 2 def\n/Encoding [\n";
    // Each high byte maps to the member of the same number, so the order of the vector below must
    // be that of the members.
    for (int member = 0; member < memberCount; ++member) out << member << '\n';
    out << "] def\n/FDepVector [\n";
    for (int member = 0; member < memberCount; ++member) out << '/' << nameOfMember(fontName, member) << " findfont\n";
    out << "] def\nFontName currentdict end definefont pop\n";
    return std::move(out).str();
}

}  // namespace folioport::graphics
