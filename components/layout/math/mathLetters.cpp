/*
 * Finds the character that shows a letter in the alphabet of its signs, and the role by which a
 * character is spaced in a row. Both functions depend on nothing but their arguments. mathLetterOf
 * tries signs, digits, Greek and then Latin letters, and returns what it does not know unchanged;
 * roleOf searches its lists and falls back to an ordinary sign.
 */
#include "components/layout/math/mathLetters.h"

namespace folioport::layout {
namespace {

using Alphabet = Equation::Alphabet;

/// Where Unicode's mathematical alphabets begin; 0 for the ordinary letters.
char32_t latinStartOf(const Equation& signs) {
    const bool bold = signs.bold, italic = !signs.upright;
    // The styles that an alphabet does not tell apart here are ignored: bold double-struck gives
    // the same start as plain.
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

// Capitals are numbered from 0, small letters from 26. Double-struck C is 0x1D538 + 2 = 0x1D53A, a
// hole, and becomes ℂ; D, one further, is computed.
char32_t latinLetter(char32_t start, char32_t number) {
    for (const auto& [hole, letter] : olderLetters) {
        if (hole == start + number) return letter;
    }
    return start + number;
}

bool isAmong(std::u32string_view signs, char32_t character) { return signs.find(character) != signs.npos; }

}  // namespace

char32_t mathLetterOf(char32_t c, const Equation& signs) {
    constexpr char32_t letters = 26, boldDigits = 0x1D7CE, boldAlpha = 0x1D6C2, italicAlpha = 0x1D6FC,
                       boldItalicAlpha = 0x1D736;
    if (c == '-') return U'\u2212';
    if (c == '\'') return U'\u2032';
    if (c >= '0' && c <= '9') return signs.bold ? boldDigits + (c - '0') : c;
    // Upright Greek that is not bold stays as it is, and so do Greek capitals in every style.
    if (c >= U'α' && c <= U'ω' && (signs.bold || !signs.upright)) {
        return (signs.upright ? boldAlpha : signs.bold ? boldItalicAlpha : italicAlpha) + (c - U'α');
    }
    const char32_t start = latinStartOf(signs);
    // A start of 0 means ordinary letters, which must not be shifted.
    if (start && c >= 'A' && c <= 'Z') return latinLetter(start, c - 'A');
    return start && c >= 'a' && c <= 'z' ? latinLetter(start, letters + (c - 'a')) : c;
}

MathBox::Role roleOf(char32_t c) {
    using Role = MathBox::Role;
    if (isAmong(U"+-*−±∓×÷·⋅∗∘∙∧∨∩∪⊕⊖⊗⊙∖", c)) return Role::binary;
    // Besides the listed signs, two whole ranges count as relations: the arrows, and the signs
    // from ∼ to ≻.
    if (isAmong(U"=<>:∈∉∋∝∣∥⊂⊃⊄⊆⊇⊥⊢⊨⟵⟶⟷⟸⟹⟺⩽⩾", c) || (c >= U'←' && c <= U'⇿') || (c >= U'∼' && c <= U'≻'))
        return Role::relation;
    if (isAmong(U"([{⟨⌈⌊", c)) return Role::opening;
    if (isAmong(U")]}⟩⌉⌋", c)) return Role::closing;
    return c == ',' || c == ';' ? Role::punctuation : Role::ordinary;
}

}  // namespace folioport::layout
