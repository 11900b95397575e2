/*
 * Finds the glyph and the text for each code of a font and keeps them. A code that glyphFor
 * doesn't know goes through remember to find, where chooseGlyph takes the glyph from the font's
 * program, or from a substitute if there is no drawable program or a damaged one has lost the
 * glyph. The text is added afterwards, since guessing it may need the glyph. Letters standing in
 * for Type 3 glyphs are kept apart. Program, substitute and family name are each looked up at
 * their first use.
 */
#include "components/pdfreader/fonts/GlyphSource.h"

#include "components/pdfreader/fonts/FontProgram.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/fonts/entries/ToUnicode.h"
#include "components/pdfreader/fonts/glyphs/TrueTypeCodes.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

std::uint32_t glyphOfSimpleCode(const Gr8BitFont& font, std::uint8_t code, const FontProgram& program) {
    const auto byTables = [&] { return TrueTypeCodes(font, *program.tables()).glyphOf(code); };
    // TrueType with readable tables has rules of its own. Other programs are asked by glyph name,
    // then by character, and only then by tables, CID or bare code; glyph 0 means that a step
    // found nothing.
    if (program.kind() == FontProgram::Kind::trueType && program.tables()) return byTables();
    // Needs a program whose file isn't null, which program() makes sure of.
    const graphics::Face& face = graphics::Face::of(*program.file());
    if (const std::uint32_t glyph = face.glyphNamed(font.encodingName(code))) return glyph;
    // Only a single character can be looked up, so a name that means several letters is passed
    // over here.
    if (const std::u32string text = font.textOfName(code); text.size() == 1 && !face.isSymbolic()) {
        if (const std::uint32_t glyph = face.glyphOf(text[0])) return glyph;
    }
    // Only OpenType with CFF outlines still has tables at this point.
    if (program.tables() && program.tables()->cmapCount() > 0) return byTables();
    if (program.isCidKeyed()) return program.glyphOfCid(code);
    // A TrueType program gets this far only without readable tables, so the face itself is asked
    // for the code.
    return program.kind() == FontProgram::Kind::trueType ? face.glyphOf(code) : 0;
}

FoundGlyph substituteOfSimpleCode(const Gr8BitFont& font, std::uint8_t code, std::u32string_view text,
                                  const Substitute& substitute) {
    if (const char32_t sign = substitute.signOf(code)) return substitute.glyphOf({&sign, 1});
    // The name is the closest description of the glyph, so the text in the PDF, which may say
    // something else, comes last. A try without ink leads to the next one.
    FoundGlyph glyph = substitute.glyphNamed(font.encodingName(code));
    if (!glyph.hasInk) glyph = substitute.glyphOf(font.textOfName(code));
    return glyph.hasInk ? glyph : substitute.glyphOf(text);
}

FoundGlyph substituteOfCid(const GrCIDFont& font, std::uint32_t cid, std::u32string_view text,
                           const Substitute& substitute) {
    const std::u32string meaning = font.textOfCid(cid);
    // With no text to go by, only the glyph's number is left to ask for.
    if (meaning.empty() && text.empty()) return substitute.glyphNumbered(font.glyphOfCid(cid));
    // What the collection says of the CID goes before the text, which may come from the PDF's own
    // map.
    const FoundGlyph glyph = substitute.glyphOf(meaning);
    return glyph.hasInk ? glyph : substitute.glyphOf(text);
}

bool hasOutline(const FoundGlyph& glyph) {
    const auto outline = graphics::Face::of(*glyph.file).outline(glyph.id);
    return glyph.hasInk && outline && !outline->isEmpty();
}

// The usual sign for a missing glyph: a frame around something. A bare rectangle may be the letter "l".
bool isFramed(const graphics::Path& outline) {
    using Step = graphics::Path::Step;
    graphics::Path figure;
    bool hasFrame = false;
    outline.forEachStep([&](Step step, std::span<const graphics::Point> points) {
        switch (step) {
            case Step::move:
                // Starts afresh, so that a single contour at a time is compared with the bounds of
                // the whole outline.
                figure.clear();
                figure.moveTo(points[0]);
                break;
            case Step::line: figure.lineTo(points[0]); break;
            case Step::curve: figure.curveTo(points[0], points[1], points[2]); break;
            case Step::close: hasFrame |= figure.asRectangle() == outline.bounds(); break;
        }
    });
    // A box with a cross in it passes: its outer contour fills the bounds, but the whole is no
    // rectangle. A plain upright bar is a rectangle as a whole and doesn't.
    return hasFrame && !outline.asRectangle();
}

// Some programs cut fonts down to the letters of a text and put the first where the sign for a missing one belongs.
bool isLetterAtZero(const FontProgram& program, std::u32string_view text) {
    constexpr char32_t noBreakSpace = 0xA0;
    // For a blank or unknown text an outline at 0 is no proof of a letter.
    if (text.empty() || text[0] <= ' ' || text[0] == noBreakSpace) return false;
    const auto outline = graphics::Face::of(*program.file()).outline(0);
    return outline && !outline->isEmpty() && !isFramed(*outline);
}

// Narrows a glyph that is wider than the PDF says by more than a rounding.
float stretchToFit(const FoundGlyph& glyph, double width) {
    constexpr double rounding = 2 * textUnitsPerGlyphUnit;
    const graphics::Face& face = graphics::Face::of(*glyph.file);
    const double ownWidth = face.advance(glyph.id) / face.unitsPerEm();
    // A glyph 0.6 wide where the PDF says 0.5 is drawn at about 0.83 of its width; one 0.4 wide
    // stays as it is, and so does any glyph when the PDF gives no positive width.
    return width > 0 && ownWidth > width + rounding ? width / ownWidth : 1;
}

// Whether a map of codes to themselves means characters, since a list gives each its glyph.
bool isCharacterWithGlyph(const FoundGlyph& glyph, const DecodedChar& character, const GrFont& font) {
    // The test for a composite font has to come first, as the cast below holds only for one.
    return font.isComposite() && font.toUnicodeEntry().hasUnicodeCodes() && glyph.id != character.cid &&
           static_cast<const GrCIDFont&>(font).descendant().dictGet("CIDToGIDMap").isStream();
}

// For a code whose dictionaries give no text.
char32_t guessCharacter(const FoundGlyph& glyph, const DecodedChar& character, const GrFont& font) {
    const char32_t code = character.code;
    if (isCharacterWithGlyph(glyph, character, font) && isRealText({&code, 1})) return code;
    // Type 3 codes come without a file, and glyph 0 stands for no character in particular.
    const char32_t ofGlyph = glyph.file && glyph.id ? graphics::Face::of(*glyph.file).characterOf(glyph.id) : 0;
    if (isRealText({&ofGlyph, 1})) return ofGlyph;
    // The code of a simple font may pass for a character. That of a composite font does so only if
    // its map has Unicode codes and the face is symbolic, so that the face's own answer says
    // little.
    const bool isCharacter = !font.isComposite() || (font.toUnicodeEntry().hasUnicodeCodes() && glyph.file &&
                                                     graphics::Face::of(*glyph.file).isSymbolic());
    return isCharacter && isRealText({&code, 1}) ? code : replacementCharacter;
}

}  // namespace

const FoundGlyph& GlyphSource::remember(const DecodedChar& character) {
    // The length keeps apart codes of equal value: 41 as one byte and 0041 as two get different
    // keys.
    const std::uint64_t key = std::uint64_t{character.length} << 32 | character.code;
    auto entry = found_.find(key);
    if (entry == found_.end()) entry = found_.emplace(key, find(character)).first;
    // Pointers to the entries of an unordered_map outlive its growth, so the short way stays
    // valid.
    if (character.length == 1) byByte_[character.code] = &entry->second;
    return entry->second;
}

FoundGlyph GlyphSource::find(const DecodedChar& character) {
    std::u32string text = font_.textOf(character);
    FoundGlyph glyph = font_.fontType() == GrFontType::Type3 ? FoundGlyph() : chooseGlyph(character, text);
    const bool isSilent = font_.toUnicodeEntry().isSilent(character.code);
    // Noted before any guess fills the text, so that callers can tell the PDF's own text from a
    // guessed one. A silent code counts as having its own, which is empty.
    glyph.hasOwnText = isSilent || !text.empty();
    if (isSilent) return glyph;
    if (text.empty()) text = guessCharacter(glyph, character, font_);
    for (const char32_t letter : text) appendUtf8(glyph.text, letter);
    return glyph;
}

FoundGlyph GlyphSource::chooseGlyph(const DecodedChar& character, std::u32string_view text) {
    if (!program()) return glyphInSubstitute(character, text);
    const FoundGlyph glyph = glyphInProgram(character, *program());
    // A space has no outline even in a sound program, so only codes with other text can count as
    // lost.
    const bool isLost = program()->isDamaged() && !text.empty() && text != U" " && !hasOutline(glyph);
    return isLost ? glyphInSubstitute(character, text) : glyph;
}

FoundGlyph GlyphSource::glyphInProgram(const DecodedChar& character, const FontProgram& program) const {
    std::uint32_t id = 0;
    if (!font_.isComposite()) {
        id = glyphOfSimpleCode(static_cast<const Gr8BitFont&>(font_), character.code, program);
    } else if (program.isCidKeyed()) {
        // A CID-keyed program maps the CIDs itself; for others the map in the PDF does it.
        id = program.glyphOfCid(character.cid);
    } else {
        id = static_cast<const GrCIDFont&>(font_).glyphOfCid(character.cid);
    }
    // Glyph 0 of a TrueType program usually means a missing glyph, so it has ink only if it proves
    // to be a letter. Other kinds aren't doubted.
    const bool hasInk = id != 0 || program.kind() != FontProgram::Kind::trueType ||
                        isLetterAtZero(program, font_.toUnicodeEntry().lookup(character.code));
    return {.file = program.file(), .id = id, .hasInk = hasInk};
}

FoundGlyph GlyphSource::glyphInSubstitute(const DecodedChar& character, std::u32string_view text) {
    FoundGlyph glyph =
        font_.isComposite()
            ? substituteOfCid(static_cast<const GrCIDFont&>(font_), character.cid, text, substitute())
            : substituteOfSimpleCode(static_cast<const Gr8BitFont&>(font_), character.code, text, substitute());
    glyph.stretch = stretchToFit(glyph, character.width);
    return glyph;
}

const FoundGlyph& GlyphSource::standInFor(const DecodedChar& character) {
    // The code alone will do as a key, since simple fonts have codes of one byte.
    if (const auto known = standIns_.find(character.code); known != standIns_.end()) return known->second;
    const FoundGlyph& own = glyphFor(character);
    FoundGlyph glyph = substitute().glyphOf(font_.textOf(character));
    const double sizeFactor = static_cast<const Gr8BitFont&>(font_).type3SizeFactor();
    // The letters are drawn at the size factor times the font size, so the width is measured
    // against that: a width of 4 at a factor of 8 leaves 0.5.
    glyph.stretch = stretchToFit(glyph, character.width / sizeFactor);
    glyph.hasOwnText = own.hasOwnText;
    glyph.text = own.text;
    return standIns_.emplace(character.code, std::move(glyph)).first->second;
}

const FontProgram* GlyphSource::program() {
    // A null pointer inside the optional is an answer too: it says that the search was made and
    // found nothing.
    if (!program_) {
        const auto drawable = [](const FontProgram* program) { return program && program->file() ? program : nullptr; };
        const FontProgram* embedded = drawable(font_.embeddedProgram());
        // The located program is asked for only if the embedded one is absent or can't be drawn.
        program_ = embedded ? embedded : drawable(font_.locatedProgram());
    }
    return *program_;
}

const Substitute& GlyphSource::substitute() {
    // Waits for the first code that needs it, so a font whose program has all its glyphs does
    // without.
    if (!substitute_) substitute_.emplace(font_, family_);
    return *substitute_;
}

const std::string& GlyphSource::familyName() {
    if (!familyName_) familyName_ = family_.spelling();
    return *familyName_;
}

}  // namespace folioport::pdfreader
