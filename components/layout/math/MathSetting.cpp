/*
 * Turns characters and single stretched signs into boxes at the size of one setting. addSigns
 * walks through a text, maps each character to its mathematical letter, fetches the glyphs from
 * the standard font and gives the box the role by which a row later spaces it. tallSign and
 * wideSign ask the font for a form of at least a given length, then place it for their callers: on
 * the axis, or cut to its ink. What the font cannot supply goes through ordinary text shaping, so
 * no character is dropped for want of a glyph.
 */
#include "components/layout/math/MathSetting.h"

#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

using Alphabet = Equation::Alphabet;

/// Where Unicode's mathematical alphabets begin; 0 for the ordinary letters.
char32_t latinStartOf(const Equation& signs) {
    const bool bold = signs.bold, italic = !signs.upright;
    // Script and fraktur heed only bold; double-struck and monospace heed neither bold nor italic.
    switch (signs.alphabet) {
        case Alphabet::roman: return bold ? (italic ? 0x1D468 : 0x1D400) : italic ? 0x1D434 : 0;
        case Alphabet::script: return bold ? 0x1D4D0 : 0x1D49C;
        case Alphabet::fraktur: return bold ? 0x1D56C : 0x1D504;
        case Alphabet::doubleStruck: return 0x1D538;
        case Alphabet::sans: return bold ? (italic ? 0x1D63C : 0x1D5D4) : italic ? 0x1D608 : 0x1D5A0;
        case Alphabet::monospace: return 0x1D670;
    }
    return 0;
}

/// The letters that Unicode had before those alphabets left holes in them.
constexpr std::pair<char32_t, char32_t> olderLetters[] = {
    {0x1D455, U'ℎ'}, {0x1D49D, U'ℬ'}, {0x1D4A0, U'ℰ'}, {0x1D4A1, U'ℱ'}, {0x1D4A3, U'ℋ'}, {0x1D4A4, U'ℐ'},
    {0x1D4A7, U'ℒ'}, {0x1D4A8, U'ℳ'}, {0x1D4AD, U'ℛ'}, {0x1D4BA, U'ℯ'}, {0x1D4BC, U'ℊ'}, {0x1D4C4, U'ℴ'},
    {0x1D506, U'ℭ'}, {0x1D50B, U'ℌ'}, {0x1D50C, U'ℑ'}, {0x1D515, U'ℜ'}, {0x1D51D, U'ℨ'}, {0x1D53A, U'ℂ'},
    {0x1D53F, U'ℍ'}, {0x1D545, U'ℕ'}, {0x1D547, U'ℙ'}, {0x1D548, U'ℚ'}, {0x1D549, U'ℝ'}, {0x1D551, U'ℤ'}};

// The number counts the capitals from 0 and the small letters from 26. Italic h is 0x1D434 + 26 +
// 7 = 0x1D455, which is a hole, so the older letter ℎ takes its place.
char32_t latinLetter(char32_t start, char32_t number) {
    for (const auto& [hole, letter] : olderLetters) {
        if (hole == start + number) return letter;
    }
    return start + number;
}

bool isAmong(std::u32string_view signs, char32_t character) { return signs.find(character) != signs.npos; }

/// The character that shows a letter or a digit in the alphabet and the style of these signs.
char32_t mathLetterOf(char32_t c, const Equation& signs) {
    constexpr char32_t letters = 26, boldDigits = 0x1D7CE, boldAlpha = 0x1D6C2, italicAlpha = 0x1D6FC,
                       boldItalicAlpha = 0x1D736;
    if (c == '-') return U'\u2212';
    if (c == '\'') return U'\u2032';
    // Digits follow bold alone, whatever the alphabet.
    if (c >= '0' && c <= '9') return signs.bold ? boldDigits + (c - '0') : c;
    // Only small Greek letters change. Italic β is 0x1D6FC + 1; a Greek capital falls through to
    // the end and comes back as it is.
    if (c >= U'α' && c <= U'ω' && (signs.bold || !signs.upright)) {
        return (signs.upright ? boldAlpha : signs.bold ? boldItalicAlpha : italicAlpha) + (c - U'α');
    }
    const char32_t start = latinStartOf(signs);
    if (start && c >= 'A' && c <= 'Z') return latinLetter(start, c - 'A');
    return start && c >= 'a' && c <= 'z' ? latinLetter(start, letters + (c - 'a')) : c;
}

MathBox::Role roleOf(char32_t c) {
    using Role = MathBox::Role;
    // The lists hold both '-' and the minus that replaces it, so the role is the same before and
    // after the mapping.
    if (isAmong(U"+-*−±∓×÷·⋅∗∘∙∧∨∩∪⊕⊖⊗⊙∖", c)) return Role::binary;
    if (isAmong(U"=<>:∈∉∋∝∣∥⊂⊃⊄⊆⊇⊥⊢⊨⟵⟶⟷⟸⟹⟺⩽⩾", c) || (c >= U'←' && c <= U'⇿') || (c >= U'∼' && c <= U'≻'))
        return Role::relation;
    if (isAmong(U"([{⟨⌈⌊", c)) return Role::opening;
    if (isAmong(U")]}⟩⌉⌋", c)) return Role::closing;
    return c == ',' || c == ';' ? Role::punctuation : Role::ordinary;
}

// The sign must have at least one part, because the first glyph carries the length of the whole
// text. The other parts of an assembled sign carry none, so the text is counted once. The font's y
// grows upwards and is negated for the glyphs.
MathBox boxOfSign(const MathFont::Sign& sign, std::string_view text, const MathSetting& setting) {
    const double em = inMillimetres(setting.size());
    graphics::ShapedRun run{MathFont::standard().font().file, std::string(text)};
    for (const auto& part : sign.parts) {
        run.glyphs.push_back({part.glyph, float(part.x * em), float(-part.y * em), float(part.advance * em)});
    }
    run.glyphs.front().textLength = text.size();
    return {.boxes = {{{}, Glyphs{std::move(run), setting.style, setting.size(), setting.color()}}},
            .width = setting.em(sign.width),
            .ascent = setting.em(sign.ascent),
            .descent = setting.em(sign.descent),
            .isOneSign = true,
            .italicCorrection = setting.em(sign.italicCorrection),
            .accentPlace = setting.em(sign.accentPlace)};
}

// The height is a usual one in em, not measured from the glyphs.
MathBox boxOfText(std::string_view text, const graphics::Font& font, const MathSetting& setting) {
    constexpr double usualAscent = 0.75, usualDescent = 0.2;
    auto runs = graphics::shapeText(font, inPoints(setting.size()), text);
    MathBox box{{}, fromMillimetres(graphics::widthOf(runs)), setting.em(usualAscent), setting.em(usualDescent)};
    for (auto& run : runs)
        box.boxes.push_back({{}, Glyphs{std::move(run), setting.style, setting.size(), setting.color()}});
    return box;
}

// Gives nothing for an empty text, for one of several characters, or for a character the font
// lacks. The callers tell the empty text from the others themselves.
std::optional<MathFont::Sign> stretchedSign(std::string_view text, bool upright, Length length,
                                            const MathSetting& setting) {
    if (text.empty()) return std::nullopt;
    const char32_t character = takeCharacter(text);
    // The length becomes a share of the em: 1500 at a size of 1000 asks for 1.5. The factor 1.0
    // keeps the fraction.
    return text.empty() ? MathFont::standard().stretched(character, upright, 1.0 * length / setting.size())
                        : std::nullopt;
}

}  // namespace

void MathSetting::addSigns(const Equation& signs, std::vector<MathBox>& row) const {
    // Size and colour come from the signs' own style, which must be set; level and display come
    // from the surroundings.
    const MathSetting own{signs.style, level, display};
    const MathFont& math = MathFont::standard();
    if (signs.ordinary) {
        return row.push_back(boxOfText(
            signs.text, graphics::findFont(own.style->family->name, own.style->bold, own.style->italic), own));
    }
    for (std::string_view rest = signs.text; !rest.empty();) {
        // takeCharacter shortens the rest, and cutting that rest from the copy leaves the bytes of
        // this one character. With "αx", 1 of 3 bytes is left over, so the text is the 2 bytes of
        // α.
        std::string_view text = rest;
        const char32_t character = takeCharacter(rest);
        text.remove_suffix(rest.size());
        if (character >= U'\u2061' && character <= U'\u2064') continue;  // these only bind
        if (character == '&') {  // for the space around it, it is like the sign before it
            // At the start of a row it counts as an opening sign, so that an operator behind it
            // has no left operand.
            row.push_back({.role = row.empty() ? MathBox::Role::opening : row.back().role, .aligns = true});
            continue;
        }
        const auto sign = math.sign(mathLetterOf(character, signs));
        row.push_back(sign ? boxOfSign(*sign, text, own) : boxOfText(text, math.font(), own));
        row.back().role = roleOf(character);
    }
}

MathBox MathSetting::tallSign(std::string_view text, Length height) const {
    const auto sign = stretchedSign(text, true, height, *this);
    if (!sign) return text.empty() ? MathBox{} : boxOfText(text, MathFont::standard().font(), *this);
    MathBox box = boxOfSign(*sign, text, *this), centred{.italicCorrection = box.italicCorrection};
    // Moves the middle of the ink to the axis. With ascent 900, descent 300 and the axis at 250,
    // the middle is at 300 and the sign sinks by 50.
    const Length raise = (*this)[Constant::axisHeight] - (box.ascent - box.descent) / 2;
    centred.append(std::move(box), raise);
    return centred;
}

MathBox MathSetting::wideSign(std::string_view text, Length width) const {
    const auto sign = stretchedSign(text, false, width, *this);
    if (!sign) return text.empty() ? MathBox{} : boxOfText(text, MathFont::standard().font(), *this);
    MathBox box = boxOfSign(*sign, text, *this);
    // The ink may begin left of the origin. From -0.4 to 0.1 em, it moves right by 0.4 and the box
    // is 0.5 em wide, so callers can centre it by its width.
    moveBoxes(box.boxes, -em(sign->inkLeft), 0);
    box.width = em(sign->inkRight - sign->inkLeft);
    return box;
}

}  // namespace folioport::layout
