/*
 * Encodes, measures and writes fonts whose codes are single bytes. The meaning of a code comes
 * from a code list when the encoder or the ToUnicode object has one, else from the encoder itself,
 * and characterOf() hides that choice from the other methods. Widths likewise have two sources,
 * those set by setWidths() and the font's own, which widthOf() settles for measuring and writing
 * alike. At a save, write() gathers both into the font's dictionary.
 */
#include "components/pdfwriter/calls/fonts/SimpleFont.h"

#include <algorithm>

#include "components/pdfwriter/calls/fonts/CPdfToUnicode.h"
#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/file/tokens.h"
#include "graphics/fonts/tables/glyphNames.h"

namespace folioport::pdfwriter {
namespace {

constexpr int byteCodeCount = 256;
constexpr std::uint8_t wordSpacedCode = ' ';

// The encoder's list goes before that of the ToUnicode object. The encoder is used unchecked, so a
// simple font must have one.
const CodeList* codeListOf(const CPdfFont::Parts& parts) {
    if (const CodeList* list = parts.encoder->codeList()) return list;
    return parts.toUnicode ? parts.toUnicode->codeList() : nullptr;
}

}  // namespace

SimpleFont::SimpleFont(const CPdfFontDef& definition, Parts parts)
    : CPdfFont(definition, parts),
      codeList_(codeListOf(parts)),
      singleByteEncoder_(codeList_ ? nullptr : dynamic_cast<const SingleByteEncoder*>(parts.encoder)) {}

void SimpleFont::setWidths(std::uint8_t firstCode, std::vector<double> widths) {
    require(!widths.empty() && std::ranges::all_of(widths, isWritable), CPdfError::invalidWidthsTable);
    // Widths beyond code 255 are dropped: from firstCode 250 on, ten widths are cut to six.
    widths.resize(std::min<std::size_t>(widths.size(), byteCodeCount - firstCode));
    givenWidths_ = GivenWidths{firstCode, std::move(widths)};
}

char32_t SimpleFont::characterOf(std::uint8_t code) const {
    return codeList_ ? codeList_->UnicodeOfCode(code) : parts().encoder->GetUnicode(code);
}

// True for a code that the encoder leaves to the font's built-in encoding; with a code list there
// is none.
bool SimpleFont::isOwnCode(std::uint8_t code) const {
    return singleByteEncoder_ && singleByteEncoder_->baseName() == SingleByteEncoder::fontSpecific &&
           !singleByteEncoder_->differs(code);
}

bool SimpleFont::hasDifferences() const {
    return codeList_ || (singleByteEncoder_ && singleByteEncoder_->hasDifferences());
}

bool SimpleFont::isBlank(std::uint8_t code) const {
    return code == 0 || std::u32string_view(U"\t\n\f\r ").find(characterOf(code)) != std::u32string_view::npos;
}

std::string SimpleFont::findCode(char32_t character) const {
    if (!codeList_) return parts().encoder->CodeForUnicode(character);
    const auto code = codeList_->CodeOfUnicode(character);
    return code ? std::string(1, *code) : std::string();
}

std::string SimpleFont::codeOfCharacter(char32_t character) const {
    // Falls back from the character to "?" and then to code 0, so the result is never empty and no
    // character vanishes from the text.
    for (const char32_t shown : {character, U'?'}) {
        if (std::string code = findCode(shown); !code.empty()) return code;
    }
    return std::string(1, '\0');
}

double SimpleFont::widthOf(std::uint8_t code) const {
    if (givenWidths_) {
        const int index = code - givenWidths_->firstCode;
        // Given widths replace the font's own altogether: with firstCode 32 and three widths, code
        // 34 gets the last one, while 31 and 35 get 0.
        return index >= 0 && index < std::ssize(givenWidths_->widths) ? givenWidths_->widths[index] : 0;
    }
    // This width isn't cached, because the list can still grow and give the code a character with
    // a width of its own.
    if (codeList_ && code > codeList_->lastCode()) return definition().descriptor().missingWidth;
    if (!ownWidths_[code]) ownWidths_[code] = ownWidth(code);
    return *ownWidths_[code];
}

TextExtent SimpleFont::extentOf(std::string_view codes) const {
    TextExtent extent{.characters = static_cast<int>(codes.size())};
    for (const std::uint8_t code : codes) {
        extent.words += isBlank(code);
        extent.spaces += code == wordSpacedCode;
        extent.width += widthOf(code);
    }
    // Each blank ends a word, and this adds a last word that no blank ends: "a b" counts 2, "a "
    // counts 1, and "a  b" with two blanks counts 3.
    if (!codes.empty() && !isBlank(codes.back())) ++extent.words;
    return extent;
}

TextFit SimpleFont::fit(std::string_view codes, double width, const TextSpacing& spacing, bool wordWrap) const {
    TextFit lastBreak;
    double x = 0;
    for (std::size_t index = 0; index < codes.size(); ++index) {
        const std::uint8_t code = codes[index];
        if (isBlank(code)) {
            // A break behind a blank counts the blank in the length but not in the width, so a
            // blank may itself cross the limit and still belong to the line.
            lastBreak = {index + 1, x};
        } else if (!wordWrap) {
            // Without word wrap a line may also end in front of this code. With codes 5 wide and a
            // limit of 7, the second code takes x to 10, and the answer is one byte of width 5.
            lastBreak = {index, x};
        }
        x += widthOf(code) * spacing.size / 1000 + (code == wordSpacedCode ? spacing.wordSpace : 0);
        // A line feed is a blank, so lastBreak already lies behind it. With word wrap and no blank
        // so far, the answer is length 0.
        if (x > width || characterOf(code) == '\n') return lastBreak;
        if (index > 0) x += spacing.characterSpace;
    }
    return {codes.size(), x};
}

void SimpleFont::write(FileWriter& file, SharedDescriptors& descriptors) const {
    CPdfDict font{{"Type", Name{"Font"}}, {"Subtype", Name{subtype()}}, {"BaseFont", Name{baseFont()}}};
    if (givenWidths_ || writesOwnWidths()) addWidths(font);
    if (auto value = encoding()) font.Add("Encoding", std::move(*value));
    addDescriptor(font, file, descriptors);
    if (parts().toUnicode || codeList_) {
        // A ToUnicode object goes before the code list, which yields a CMap of its own only when
        // there is no such object.
        const std::string cmap = parts().toUnicode ? parts().toUnicode->cmapText() : codeList_->toUnicodeCMap();
        font.Add("ToUnicode", file.addStream({}, cmap, Compression::flate));
    }
    file.write(reference(), font);
}

void SimpleFont::addWidths(CPdfDict& font) const {
    const int first = givenWidths_ ? givenWidths_->firstCode : 0;
    // The range follows the source of the widths: the given ones, the codes that the list has
    // used, or all 256.
    const int count = givenWidths_ ? givenWidths_->widths.size()
                      : codeList_  ? codeList_->lastCode() + 1
                                   : byteCodeCount;
    CPdfArray widths;
    for (int code = first; code < first + count; ++code) widths.push_back(widthOf(code));
    font.Add("FirstChar", first);
    font.Add("LastChar", first + count - 1);
    font.Add("Widths", std::move(widths));
}

std::optional<CPdfObject> SimpleFont::encoding() const {
    const std::string_view base = singleByteEncoder_ ? singleByteEncoder_->baseName() : SingleByteEncoder::fontSpecific;
    const bool namesBase = base != SingleByteEncoder::fontSpecific;
    // Without a named base or differences the entry is left out, and viewers use the font's
    // built-in encoding.
    if (!hasDifferences()) return namesBase ? std::optional<CPdfObject>(Name{std::string(base)}) : std::nullopt;
    CPdfDict encoding{{"Type", Name{"Encoding"}}};
    if (namesBase) encoding.Add("BaseEncoding", Name{std::string(base)});
    encoding.Add("Differences", differences());
    return encoding;
}

CPdfArray SimpleFont::differences() const {
    CPdfArray array;
    for (int code = 0, next = -1; code < byteCodeCount; ++code) {
        if (codeList_ ? code > codeList_->lastCode() : !singleByteEncoder_->differs(code)) continue;
        // A number is written only where a run of codes begins, as names that follow it take the
        // next codes: 5, 6 and 9 give 5, two names, 9, one name.
        if (code != next) array.push_back(code);
        array.push_back(Name{glyphName(characterOf(code))});
        next = code + 1;
    }
    return array;
}

std::string SimpleFont::glyphName(char32_t character) const {
    const std::string_view listed = graphics::UnicodeToGlyphName(character);
    const bool isControl = character < 0xA0;  // all others of these have names
    if (listed != graphics::undefinedGlyphName || isControl) return std::string(listed);
    std::string name = character > 0xFFFF ? "u" : "uni";
    // Writes two bytes, or three above U+FFFF: an unlisted U+5000 becomes "uni5000", and U+12345
    // becomes "u012345".
    for (int byte = character > 0xFFFF ? 2 : 1; byte >= 0; --byte) appendHexByte(name, character >> 8 * byte);
    return name;
}

void SimpleFont::addDescriptor(CPdfDict& font, FileWriter& file, SharedDescriptors& descriptors) const {
    // The first font over a definition in this save writes the descriptor; the later ones find its
    // reference here.
    Reference& shared = descriptors[&definition()];
    if (!shared) shared = file.add(makeDescriptor(file));
    font.Add("FontDescriptor", shared);
}

}  // namespace folioport::pdfwriter
