#include "graphics/fonts/shaping/chooseFaces.h"

#include <algorithm>

#include "graphics/fonts/installed/InstalledFonts.h"
#include "graphics/fonts/installed/missingFamilies.h"
#include "graphics/fonts/installed/standIns.h"

namespace folioport::graphics {
namespace {

bool isChineseOrJapanese(char32_t c) {
    return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

// Latin text has them too, narrower.
constexpr std::u32string_view sharedSigns = U"\u00B7\u2014\u2018\u2019\u201C\u201D\u2026";

// Signs that stand only between Chinese or Japanese characters come from the same face. A font for such text has signs
// of its own, but where it is missing, those beside these characters would look like a typewriter's.
void joinSharedSigns(std::span<Piece> clusters, const ShapingText& text, const Font& font) {
    const bool hasOwnSigns = isEastAsian(font);
    if (hasOwnSigns && !(font.missing && font.missing->hasHalfSquares())) return;
    const auto isShared = [&](const Piece& cluster) {
        return sharedSigns.find(text.codes[cluster.start]) != sharedSigns.npos;
    };
    for (auto first = clusters.begin(), end = first; first != clusters.end(); first = end) {
        first = std::find_if(first, clusters.end(), isShared);
        end = std::find_if_not(first, clusters.end(), isShared);
        const Piece* before = first == clusters.begin() ? nullptr : &*std::prev(first);
        const Piece* after = end == clusters.end() ? nullptr : &*end;
        const auto isAlike = [&](const Piece* one) { return one && isChineseOrJapanese(text.codes[one->start]); };
        const Piece* alike = isAlike(before) ? before : isAlike(after) ? after : nullptr;
        const bool isBesideOthers = (before && !isAlike(before)) || (after && !isAlike(after));
        if (first == end || !alike || (isBesideOthers && !hasOwnSigns)) continue;
        for (auto cluster = first; cluster != end; ++cluster)
            if (alike->chosen.face().glyphOf(text.codes[cluster->start])) cluster->chosen = alike->chosen;
    }
}

bool showsAll(const Face& face, std::u32string_view codes) {
    return std::ranges::all_of(codes, [&](char32_t code) { return face.glyphOf(code) || isInvisible(code); });
}

std::optional<ChosenFace> faceIn(const InstalledFamily& family, std::u32string_view characters, const Font& font) {
    for (const FaceStyle style : {FaceStyle{font.bold, font.italic}, FaceStyle{font.bold, false}, FaceStyle{}}) {
        const InstalledFace& face = family.faceFor(style);
        const bool hasAll = std::ranges::all_of(characters, [&](char32_t c) { return face.has(c) || isInvisible(c); });
        if (hasAll && face.file() && showsAll(Face::of(*face.file()), characters)) {
            return ChosenFace{&face.file(), font.bold && !face.style().bold, font.italic && !face.style().italic};
        }
        if (!face.style().bold && !face.style().italic) break;
    }
    return std::nullopt;
}

// The face of the last cluster from elsewhere goes on within its script, so that a word stays in one face.
std::optional<ChosenFace> otherFace(std::u32string_view characters, const Piece& cluster, const Piece* last,
                                    const Font& font, Ideographs ideographs) {
    if (last && last->script == cluster.script && last->end == cluster.start &&
        showsAll(last->chosen.face(), characters)) {
        return last->chosen;
    }
    if (const auto whole = installedFaceWith(characters, font, ideographs)) return whole;
    const std::u32string_view base = characters.substr(0, 1);
    if (base == characters || showsAll(Face::of(*font.file), base)) return std::nullopt;
    return installedFaceWith(base, font, ideographs);
}

std::optional<Ideographs> ideographsAmong(std::u32string_view text) {
    const auto has = [&](char32_t first, char32_t last) {
        return std::ranges::any_of(text, [=](char32_t c) { return c >= first && c <= last; });
    };
    if (has(U'ぁ', U'ヺ')) return Ideographs::japanese;
    if (has(U'가', U'힣')) return Ideographs::korean;
    return std::nullopt;
}

}  // namespace

std::optional<ChosenFace> installedFaceWith(std::u32string_view characters, const Font& font, Ideographs ideographs) {
    constexpr char32_t firstEastAsian = 0x2E80;
    const InstalledFonts& fonts = InstalledFonts::all();
    if (font.ideographs || characters[0] >= firstEastAsian) {
        const InstalledFamily* family = fonts.find(ideographsKey(ideographs, font.kind));
        if (const auto face = family ? faceIn(*family, characters, font) : std::nullopt) return face;
    }
    for (const InstalledFamily* family : fonts.inOrderFor(font.kind)) {
        if (const auto face = faceIn(*family, characters, font)) return face;
    }
    return std::nullopt;
}

void chooseFaces(std::span<Piece> clusters, ShapingText& text, const Font& font, Ideographs ofLanguage) {
    const ChosenFace own{&font.file, font.embolden, font.slant};
    const Piece* lastFromElsewhere = nullptr;
    std::optional<Ideographs> ideographs = font.ideographs;
    for (Piece& cluster : clusters) {
        const std::size_t length = cluster.end - cluster.start;
        cluster.chosen = own;
        if (showsAll(own.face(), std::u32string_view(text.codes).substr(cluster.start, length))) continue;

        if (!ideographs) ideographs = ideographsAmong(text.meaning).value_or(ofLanguage);
        std::u32string characters;
        for (std::size_t i = cluster.start; i < cluster.end; ++i) characters += text.plainCode(i);
        if (const auto other = otherFace(characters, cluster, lastFromElsewhere, font, *ideographs)) {
            cluster.chosen = *other;
            std::ranges::copy(characters, text.codes.begin() + cluster.start);
            lastFromElsewhere = &cluster;
        }
    }
    if (lastFromElsewhere) joinSharedSigns(clusters, text, font);
}

}  // namespace folioport::graphics
