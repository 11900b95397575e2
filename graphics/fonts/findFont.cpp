#include "graphics/fonts/findFont.h"

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/installed/InstalledFonts.h"
#include "graphics/fonts/installed/missingFamilies.h"
#include "graphics/fonts/installed/standIns.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

struct FontRequest {
    std::string key;  // of familyKey()
    bool bold;
    bool italic;
    FontKind kind;
};

Font fontOf(std::shared_ptr<const FontFile> file, FaceStyle style, const FontRequest& request) {
    // Looked up before the file is moved into the result, since *file can't be used after that.
    const Face& face = Face::of(*file);
    return {.file = std::move(file),
            .embolden = request.bold && !style.bold,
            .slant = request.italic && !style.italic,
            .metrics = face.metrics(),
            .bold = request.bold,
            .italic = request.italic,
            .kind = request.kind,
            .ideographs = ideographsInName(request.key)};
}

Font asFamily(Font font, std::string_view family, bool sameWidths) {
    font.known = true;
    font.family = family;
    font.sameWidths = sameWidths;
    font.symbols = symbolFontNamed(family);
    return font;
}

std::optional<Font> fontIn(const InstalledFamily* family, const FontRequest& request) {
    if (!family) return std::nullopt;
    const InstalledFace& face = family->faceFor({request.bold, request.italic});
    if (!face.file()) return std::nullopt;
    return fontOf(face.file(), face.style(), request);
}

Font fontOfKind(const FontRequest& request) {
    for (const InstalledFamily* family : InstalledFonts::all().inOrderFor(request.kind)) {
        if (auto font = fontIn(family, request)) return std::move(*font);
    }
    throw Failure(errorUnexpected, "no font is installed");
}

Font standInFont(const StandIn& standIn, const FontRequest& request) {
    for (const std::string_view key : standIn.keys) {
        if (auto font = fontIn(InstalledFonts::all().find(key), request)) {
            return asFamily(std::move(*font), standIn.family, standIn.sameWidths);
        }
    }
    return asFamily(fontOfKind(request), standIn.family, false);
}

// Moves the words of a style from the end of the name into the request.
bool takeStyleWords(FontRequest& request) {
    const auto take = [&](std::string_view word) {
        const bool found = request.key.ends_with(word);
        if (found) request.key.resize(request.key.size() - word.size());
        return found;
    };
    // This word leaves bold and italic as the caller set them.
    if (take("regular")) return true;
    // The slant is taken first because it ends the name: "arialbolditalic" loses "italic", then
    // "bold", and leaves "arial".
    const bool italic = take("italic") || take("oblique");
    const bool bold = take("bold") || take("black") || take("heavy");
    request.italic |= italic;
    request.bold |= bold;
    return bold || italic;
}

std::optional<Font> knownFont(const FontRequest& request) {
    const InstalledFamily* family = InstalledFonts::all().find(request.key);
    if (auto font = fontIn(family, request)) return asFamily(std::move(*font), family->name(), true);
    const StandIn* standIn = findStandIn(request.key);
    if (!standIn) return std::nullopt;
    // A copy, since findMissingFamily below needs the key with its style words.
    FontRequest similar = request;
    takeStyleWords(similar);  // Arial Black has no lighter letters
    Font font = standInFont(*standIn, similar);
    font.missing = findMissingFamily(request.key);
    return font;
}

}  // namespace

Font findFont(std::string_view name, bool bold, bool italic, std::optional<FontKind> kind) {
    FontRequest request{familyKey(name), bold, italic};
    request.kind = kind ? *kind : guessKind(request.key);
    std::optional<Font> font = knownFont(request);
    // The full name is tried first, or a family whose own name ends in a style word would be
    // missed.
    if (!font && takeStyleWords(request)) font = knownFont(request);
    return font ? std::move(*font) : fontOfKind(request);
}

const InstalledFace* findInstalledFace(std::string_view name, bool bold, bool italic) {
    FontRequest request{familyKey(name), bold, italic};
    const InstalledFamily* family = InstalledFonts::all().find(request.key);
    if (!family && takeStyleWords(request)) family = InstalledFonts::all().find(request.key);
    return family ? &family->faceFor({request.bold, request.italic}) : nullptr;
}

bool isEastAsian(const Font& font) {
    if (font.missing) return font.missing->eastAsian;
    const Face& face = Face::of(*font.file);
    return !face.isSymbolic() && (face.glyphOf(U'一') != 0 || face.glyphOf(U'가') != 0);
}

std::optional<Ideographs> ideographsOfLanguage(std::string_view tag) {
    // "zh-Hant-TW" gives "zh" and "hant-tw", and "zh-TW" gives "tw". For a bare "zh" min() keeps
    // substr() from throwing, and the empty region counts as simplified.
    const std::string language = lowerCase(tag.substr(0, 2)),
                      region = lowerCase(tag.substr(std::min<std::size_t>(tag.size(), 3)));
    if (language == "ja") return Ideographs::japanese;
    if (language == "ko") return Ideographs::korean;
    if (language != "zh") return std::nullopt;
    const bool isTraditional = region.starts_with("hant") || region == "tw" || region == "hk" || region == "mo";
    return isTraditional ? Ideographs::traditional : Ideographs::simplified;
}

VerticalMetrics lineMetrics(const Font& font) {
    const auto& [header, typographic, window] =
        std::tie(font.metrics.horizontalHeader, font.metrics.typographic, font.metrics.window);
    if (font.missing) return {font.missing->ascent, font.missing->descent};
    if (font.metrics.useTypographic) return {typographic.ascent + typographic.lineGap, typographic.descent};
    // Makes the line at least as tall as the horizontal header asks: with 900, 200 and a gap of
    // 100 there, and 950 and 200 for the window, the ascent is 1200 - 200 = 1000.
    return {std::max(window.ascent, header.ascent + header.descent + header.lineGap - window.descent), window.descent};
}

Font embeddedFont(std::shared_ptr<const FontFile> file, bool bold, bool italic) {
    if (!file || !Face::of(*file).isUsable()) throw Failure(errorFileFormat, "an embedded font can't be read");
    const Face& face = Face::of(*file);
    const FontRequest request{{}, bold, italic, guessKind(familyKey(face.family()))};
    return asFamily(fontOf(std::move(file), face.style(), request), face.family(), true);
}

Font fallbackFont(std::shared_ptr<const FontFile> file) {
    Font font = embeddedFont(std::move(file));
    // If this family is found, lineMetrics takes its measures instead of the font's own.
    if (isEastAsian(font)) font.missing = findMissingFamily("simsun");
    return font;
}

}  // namespace folioport::graphics
