#include "components/epub/writing/fontFaceRules.h"

#include "components/common/requireSuccess.h"
#include "platform/text/hexadecimal.h"

namespace folioport::epub {

namespace {

/// For a CSS string inside of XML.
std::string escapedFamily(std::string_view family) {
    std::string text;
    for (const char character : family) {
        if (std::string_view("'\\<>&").find(character) == std::string_view::npos) {
            text += character;
        } else {
            text += '\\' + hexadecimal(character, 2, Letters::upperCase) + ' ';
        }
    }
    return text;
}

std::string fontFaceRule(std::string_view family, bool bold, bool italic, const std::string& address) {
    return "@font-face {font-family:'" + escapedFamily(family) + "';font-weight:" + (bold ? "bold" : "normal") +
           ";font-style:" + (italic ? "italic" : "normal") + ";src:url('" + address + "');}\n";
}

}  // namespace

std::string fontFaceRules(IKwBookFonts& fonts, std::string_view family,
                          const std::function<std::string(const std::filesystem::path&)>& embed) {
    std::string rules;
    for (const bool italic : {false, true}) {
        for (const bool bold : {false, true}) {
            std::optional<SystemFontFile> face;
            common::requireSuccess(fonts.FindSystemFontFile(family, bold, italic, face), fonts, "a font can't be read");
            // Any face serves as the regular one; from that a reading program makes up the styles without a rule.
            const bool serves = face && ((!bold && !italic) || (face->bold == bold && face->italic == italic));
            if (serves) rules += fontFaceRule(family, bold, italic, embed(face->path));
        }
    }
    return rules;
}

}  // namespace folioport::epub
