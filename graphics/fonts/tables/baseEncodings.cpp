#include "graphics/fonts/tables/baseEncodings.h"

#include "graphics/fonts/tables/encodings.h"
#include "graphics/fonts/tables/glyphNames.h"

namespace folioport::graphics {
namespace {

EncodingNames namesOfCharacters(const Encoding& encoding, std::string_view unusedAboveAscii = {}) {
    constexpr char16_t deleteCharacter = 0x7F;
    EncodingNames names;
    for (std::size_t code = ' '; code < names.size(); ++code) {
        const char16_t character = encoding[code];
        if (character == 0 || character == deleteCharacter) {
            if (code >= deleteCharacter) names[code] = unusedAboveAscii;
        } else {
            const bool isDingbat = &encoding == &zapfDingbatsEncoding && character != ' ';
            names[code] = isDingbat ? unicodeToDingbatName(character) : UnicodeToGlyphName(character);
        }
    }
    return names;
}

}  // namespace

const EncodingNames& glyphNamesOf(BaseEncoding encoding) {
    static const EncodingNames all[] = {namesOfCharacters(standardEncoding),
                                        namesOfCharacters(macRomanEncoding),
                                        namesOfCharacters(winAnsiEncoding, "bullet"),
                                        namesOfCharacters(macExpertEncoding),
                                        namesOfCharacters(symbolEncoding),
                                        namesOfCharacters(zapfDingbatsEncoding)};
    return all[static_cast<int>(encoding)];
}

}  // namespace folioport::graphics
