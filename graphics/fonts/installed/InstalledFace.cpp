#include "graphics/fonts/installed/InstalledFace.h"

#include <fontconfig/fontconfig.h>

#include "graphics/fonts/openFontFile.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

constexpr int firstInstanceIndex = 0x10000;

int patternNumber(const FcPattern* pattern, const char* property, int otherwise) {
    FcPatternGetInteger(pattern, property, 0, &otherwise);
    return otherwise;
}

bool patternFlag(const FcPattern* pattern, const char* property) {
    FcBool flag = FcFalse;
    FcPatternGetBool(pattern, property, 0, &flag);
    return flag;
}

std::string_view patternText(const FcPattern* pattern, const char* property) {
    FcChar8* text = nullptr;
    FcPatternGetString(pattern, property, 0, &text);
    return text ? reinterpret_cast<const char*>(text) : "";
}

FcCharSet* patternCharacters(const FcPattern* pattern) {
    FcCharSet* characters = nullptr;
    FcPatternGetCharSet(pattern, FC_CHARSET, 0, &characters);
    return FcCharSetCopy(characters);
}

}  // namespace

bool InstalledFace::counts(const FcPattern* pattern) {
    return patternFlag(pattern, FC_OUTLINE) && !patternFlag(pattern, FC_VARIABLE) &&
           patternNumber(pattern, FC_INDEX, 0) < firstInstanceIndex;
}

InstalledFace::InstalledFace(const FcPattern* pattern)
    : path_(patternText(pattern, FC_FILE)),
      index_(patternNumber(pattern, FC_INDEX, 0)),
      characters_(patternCharacters(pattern), FcCharSetDestroy) {
    const int weight = patternNumber(pattern, FC_WEIGHT, FC_WEIGHT_REGULAR);
    style_ = {weight >= FC_WEIGHT_DEMIBOLD, patternNumber(pattern, FC_SLANT, FC_SLANT_ROMAN) != FC_SLANT_ROMAN};
    drawbacks_ = {std::abs(patternNumber(pattern, FC_WIDTH, FC_WIDTH_NORMAL) - FC_WIDTH_NORMAL),
                  std::abs(weight - (style_.bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR)),
                  patternText(pattern, FC_FONTFORMAT) == "Type 1",
                  -std::int64_t{patternNumber(pattern, FC_FONTVERSION, 0)}};
}

bool InstalledFace::isBetterThan(const InstalledFace& other) const {
    return std::tie(drawbacks_, path_, index_) < std::tie(other.drawbacks_, other.path_, other.index_);
}

bool InstalledFace::has(char32_t character) const { return FcCharSetHasChar(characters_.get(), character); }

const std::shared_ptr<const FontFile>& InstalledFace::file() const {
    return file_.get([this] {
        try {
            return std::make_unique<std::shared_ptr<const FontFile>>(openFontFile(path_, index_));
        } catch (const Failure&) {
            return std::make_unique<std::shared_ptr<const FontFile>>();
        }
    });
}

}  // namespace folioport::graphics
