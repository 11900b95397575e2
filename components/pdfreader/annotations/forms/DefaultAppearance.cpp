/*
 * Splits a "DA" string into tokens and remembers where the operands of its last "Tf" and last "Tm"
 * begin, so that font, size and position can be changed in place. The other operators are passed
 * through as they stand. write() puts everything out again for a given starting point, and
 * writeFont() only the choice of the font.
 */
#include "components/pdfreader/annotations/forms/DefaultAppearance.h"

#include "components/common/pdf/characters.h"
#include "components/pdfreader/file/PdfLexer.h"
#include "components/pdfreader/objects/format.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/text/numbers.h"

namespace folioport::pdfreader {

namespace {

constexpr std::size_t fontOperands = 2;
constexpr std::size_t matrixOperands = 6;

std::vector<std::string> splitOperators(std::string_view text) {
    constexpr std::size_t maximumLength = 4096;  // they are written again for each line of a list
    // Anything longer is cut here, possibly in the middle of a token.
    text = text.substr(0, maximumLength);
    std::vector<std::string> tokens;
    bool isInToken = false;
    for (const char character : text) {
        const bool isSpace = pdf::whiteSpace.find(character) != std::string_view::npos;
        // A slash starts a token even without a space before it: "0 g/Helv 12 Tf" gives 0, g,
        // /Helv, 12 and Tf.
        if (!isSpace && (!isInToken || character == '/')) tokens.emplace_back();
        if (!isSpace) tokens.back() += character;
        isInToken = !isSpace;
    }
    return tokens;
}

}  // namespace

DefaultAppearance::DefaultAppearance(std::string_view operators) : tokens_(splitOperators(operators)) {
    // Makes sure that the look-up below finds a font, here one with an empty name and size 0. It
    // has to happen before any position is stored, since inserting shifts the tokens.
    if (!operandsOfLast("Tf", fontOperands)) tokens_.insert(tokens_.begin(), {"/", "0", "Tf"});
    font_ = *operandsOfLast("Tf", fontOperands);
    matrix_ = operandsOfLast("Tm", matrixOperands);
}

std::optional<std::size_t> DefaultAppearance::operandsOfLast(std::string_view name, std::size_t count) const {
    // Searches from the end, because the last operator is the one in force. One with fewer than
    // `count` tokens before it isn't accepted.
    for (std::size_t index = tokens_.size(); index-- > count;)
        if (tokens_[index] == name) return index - count;
    return std::nullopt;
}

std::string DefaultAppearance::fontTag() const {
    // The token is still spelled as in the file; the lexer makes it the name by which the
    // resources are searched.
    MemoryStream token(tokens_[font_]);
    return std::string(PdfLexer(token).nextToken().asName());
}

double DefaultAppearance::fontSize() const { return leadingReal(tokens_[font_ + 1]); }

void DefaultAppearance::setFontSize(double size) { tokens_[font_ + 1] = format("{0:.2f}", size); }

void DefaultAppearance::writeFont(std::string& content, std::string_view otherTag) const {
    if (otherTag.empty()) {
        content += tokens_[font_];
    } else {
        content.append("/").append(otherTag);
    }
    content.append(" ").append(tokens_[font_ + 1]).append(" Tf\n");
}

void DefaultAppearance::write(std::string& content, double x, double y) const {
    // Changes a copy, so that the same operators can be written again for another line.
    std::vector<std::string> tokens = tokens_;
    if (matrix_) {
        // The last two operands of "Tm" are the position; the first four, with any scaling or
        // slant, stay as the field has them.
        tokens[*matrix_ + 4] = format("{0:.2f}", x);
        tokens[*matrix_ + 5] = format("{0:.2f}", y);
    }
    for (const std::string& token : tokens) content.append(token).append(" ");
    if (!matrix_) appendFormat(content, "1 0 0 1 {0:.2f} {1:.2f} Tm\n", x, y);
}

}  // namespace folioport::pdfreader
