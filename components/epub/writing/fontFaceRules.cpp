#include "components/epub/writing/fontFaceRules.h"

#include "components/common/cssString.h"
#include "components/common/requireSuccess.h"

namespace folioport::epub {

namespace {

std::string fontFaceRule(std::string_view family, bool bold, bool italic, const std::string& address) {
    return "@font-face {font-family:" + common::cssString(family) + ";font-weight:" + (bold ? "bold" : "normal") +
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
