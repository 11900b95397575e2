/*
 * Cuts text into clusters of characters that stay together, and gives each a script, a flow and
 * whether it needs the shaper. FindClusters goes through the text once: a character either
 * lengthens the cluster before it or begins a new one. Then spreadScripts fills in the scripts of
 * clusters without their own, such as spaces. Flows are set before that, so a space among Arabic
 * letters takes their script but stays neutral.
 */
#include <algorithm>

#include <hb.h>

#include "components/shaping/CKwTextShaper.h"
#include "graphics/fonts/shaping/Piece.h"
#include "graphics/fonts/shaping/ShapingText.h"

namespace folioport {

using namespace graphics;

namespace {

// Limits a long row of marks: if a cluster starts at 0, the character at 64 begins another.
constexpr std::size_t longestCluster = 64;
constexpr hb_script_t scriptsWithoutShaping[] = {HB_SCRIPT_LATIN,    HB_SCRIPT_COMMON,  HB_SCRIPT_CYRILLIC,
                                                 HB_SCRIPT_GREEK,    HB_SCRIPT_HAN,     HB_SCRIPT_HANGUL,
                                                 HB_SCRIPT_HIRAGANA, HB_SCRIPT_KATAKANA};

bool continuesCluster(char32_t character, hb_unicode_general_category_t category) {
    const bool isMark = category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
                        category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
                        category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
    const bool isJoiner = character == 0x200C || character == 0x200D;
    // Vowels and final consonants of Hangul written in single letters, which follow a leading
    // consonant.
    const bool endsHangulSyllable = character >= 0x1160 && character <= 0x11FF;
    // Skin tones are symbols by category, so the test for marks misses them.
    const bool isSkinTone = character >= 0x1F3FB && character <= 0x1F3FF;
    return isMark || isJoiner || endsHangulSyllable || isSkinTone;
}

// Folds inherited and unknown into common, so that later steps have one value to test for.
hb_script_t ownScript(hb_unicode_funcs_t* unicode, char32_t character) {
    const hb_script_t script = hb_unicode_script(unicode, character);
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
}

Piece::Flow flowOf(hb_script_t script, hb_unicode_general_category_t category) {
    // Digits come first, since some belong to a right-to-left script, as U+06F0 does to Arabic,
    // and would otherwise flow like its letters.
    if (category == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER) return Piece::Flow::number;
    if (script == HB_SCRIPT_COMMON) return Piece::Flow::neutral;
    const bool rightToLeft = hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL;
    return rightToLeft ? Piece::Flow::rightToLeft : Piece::Flow::leftToRight;
}

// Common clusters take the script before them, and those at the start take the first one found:
// common, Latin, common, Greek becomes Latin, Latin, Latin, Greek. If all are common, they stay
// so.
void spreadScripts(std::vector<Piece>& clusters) {
    const auto first = std::ranges::find_if(clusters, [](const Piece& c) { return c.script != HB_SCRIPT_COMMON; });
    if (first == clusters.end()) return;
    std::uint32_t script = first->script;
    for (Piece& cluster : clusters) {
        if (cluster.script == HB_SCRIPT_COMMON) cluster.script = script;
        script = cluster.script;
    }
}

}  // namespace

std::vector<Piece> CKwTextShaper::FindClusters(const ShapingText& text) const {
    static hb_unicode_funcs_t* const unicode = hb_unicode_funcs_get_default();
    std::vector<Piece> clusters;
    clusters.reserve(text.meaning.size());
    for (std::size_t i = 0; i < text.meaning.size(); ++i) {
        const char32_t character = text.meaning[i];
        const auto category = hb_unicode_general_category(unicode, character);
        // A mark at the very start has no cluster to join and begins one; the test of i also keeps
        // back() off an empty vector.
        if (i > 0 && continuesCluster(character, category) && i - clusters.back().start < longestCluster) {
            clusters.back().end = i + 1;
            clusters.back().needsShaper = true;
            continue;
        }
        const hb_script_t script = ownScript(unicode, character);
        const bool needsShaper = std::ranges::find(scriptsWithoutShaping, script) == std::end(scriptsWithoutShaping);
        clusters.push_back({i, i + 1, script, flowOf(script, category), needsShaper});
    }
    spreadScripts(clusters);
    return clusters;
}

}  // namespace folioport
