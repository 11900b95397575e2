#include "components/pdfreader/annotations/forms/FieldAppearance.h"

#include <algorithm>

#include "components/common/pdf/pdfDocEncoding.h"
#include "components/pdfreader/annotations/forms/WidgetPainter.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "components/pdfreader/objects/textString.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {

namespace {

constexpr std::string_view tickInDingbats = "3", discInDingbats = "l";
constexpr std::size_t maximumFieldCharacters = 1 << 16;

PdfObject makeStandardFont(std::string_view name, std::string_view encoding = {}) {
    PdfDict font;
    font.append("Type", PdfObject::name("Font"));
    font.append("Subtype", PdfObject::name("Type1"));
    font.append("BaseFont", PdfObject::name(name));
    if (!encoding.empty()) font.append("Encoding", PdfObject::name(encoding));
    return font;
}

PdfObject makeRealArray(std::initializer_list<double> numbers) {
    PdfArray array;
    for (const double number : numbers) array.append(PdfObject::real(number));
    return array;
}

/// Counter-clockwise, 0 to 3.
int quarterTurnsOf(const PdfObject& look) {
    const int degrees = look.dictGet("R").asInt();
    // The mask also brings negative and large angles into range: -90 gives 3 and 450 gives 1.
    // Angles that aren't multiples of 90 count as no turn.
    return degrees % 90 == 0 ? (degrees / 90) & 3 : 0;
}

PdfObject makeTurningMatrix(int quarterTurns) {
    constexpr std::array<double, 4> cosines{1, 0, -1, 0};
    const double cosine = cosines[quarterTurns];
    // The sine is the cosine a quarter turn earlier. One turn takes cosines[1] = 0 and cosines[0]
    // = 1, which makes the matrix 0 1 -1 0 0 0.
    const double sine = cosines[(quarterTurns + 3) % 4];
    return makeRealArray({cosine, sine, -sine, cosine, 0, 0});
}

}  // namespace

FieldAppearance::FieldAppearance(const FormField& field, const PdfObject& widget, const PdfRect& rect,
                                 const AnnotBorderStyle& border, FieldFonts& fonts)
    : field_(field),
      type_(field.type()),
      look_(widget.dictGet("MK")),
      fonts_(fonts),
      quarterTurns_(quarterTurnsOf(look_)),
      box_{rect.width(), rect.height(), border.width()},
      operators_(field.defaultAppearance()) {
    // The content is laid out upright and turned by the form's matrix, so a widget of 100 by 20
    // with one quarter turn is written into a box of 20 by 100.
    if (quarterTurns_ % 2 != 0) std::swap(box_.width, box_.height);
    chooseFont();
    writeFrame(border);
    writeValue(widget);
}

// A rough measure in bytes of what generating took, including the strings that were read for it.
// Ten options add 2560, however short they are. PdfAnnotList adds these up and stops at its limit.
std::size_t FieldAppearance::effort() const {
    constexpr std::size_t bytesPerOption = 256;
    const PdfObject& value = field_.inheritedEntry("V");
    return content_.size() + characters_ * sizeof(FieldCharacter) + value.asString().size() +
           caption().asString().size() + (field_.ownEntry("Opt").arrayLength() + value.arrayLength()) * bytesPerOption;
}

PdfObject FieldAppearance::stream() const {
    PdfDict form;
    form.append("Length", PdfObject::integer(std::ssize(content_)));
    form.append("Subtype", PdfObject::name("Form"));
    form.append("BBox", makeRealArray({0, 0, box_.width, box_.height}));
    if (quarterTurns_ != 0) form.append("Matrix", makeTurningMatrix(quarterTurns_));
    form.append("Resources", resources());
    return PdfObject::stream(std::move(form), content_);
}

void FieldAppearance::chooseFont() {
    // One object each for all documents, so that a cache of fonts makes them once.
    static const PdfObject helvetica = makeStandardFont("Helvetica", "WinAnsiEncoding");
    static const PdfObject dingbats = makeStandardFont("ZapfDingbats");

    const bool showsMark = type_ == FormField::Type::checkBox || type_ == FormField::Type::radioButton;
    if (showsMark) operators_.setFontTag("ZaDb");
    // Marks look for "ZaDb" whatever font "DA" names, because their codes mean dingbats.
    font_ = field_.form().dictGet("DR").dictGet("Font").dictGet(operators_.fontTag());
    if (font_.isDict()) return;
    // The tag must match the name under which resources() lists the added font. For marks it has
    // been set already.
    if (!showsMark) operators_.setFontTag("Helv");
    font_ = showsMark ? dingbats : helvetica;
    // Tells resources() that the form's own ones don't contain this font.
    isFontAdded_ = true;
}

void FieldAppearance::writeFrame(const AnnotBorderStyle& border) {
    WidgetPainter painter(content_, box_, look_);
    if (isRound()) {
        painter.writeCircularBackground();
        painter.writeCircularBorder(border);
    } else {
        painter.writeRectangularBackground();
        painter.writeRectangularBorder(border);
    }
    // The text is black unless "DA" says otherwise, whatever the frame was filled with.
    if (!content_.empty()) content_ += "0 g\n";
}

/// The caption of a radio button is its mark.
bool FieldAppearance::isRound() const {
    return type_ == FormField::Type::radioButton &&
           (!caption().isString() || decodeTextString(caption().asString()) == discInDingbats);
}

// Fields of other types, such as signatures, get their frame and no more.
void FieldAppearance::writeValue(const PdfObject& widget) {
    using enum FormField::Type;
    switch (type_) {
        case text:
        case comboBox: return writeText();
        case listBox: return writeList();
        case checkBox:
        case radioButton:
            if (field_.isFilledIn(widget)) writeMark();
            return;
        case pushButton:
            if (caption().isString()) textWriter().writeLine(encode(decodeTextString(caption().asString())));
            return;
        case other: return;
    }
}

/// The caption names a dingbat by its code.
void FieldAppearance::writeMark() {
    // A radio button without a caption gets a drawn dot, which needs no font.
    if (type_ == FormField::Type::radioButton && !caption().isString())
        return WidgetPainter(content_, box_, look_).writeDot();
    // Decoding and encoding again brings the caption back to one byte per character, also where
    // the file stores it as UTF-16. Without a caption, or with one that has no such encoding, the
    // tick is used.
    const auto codes =
        caption().isString() ? pdf::toPdfDocEncoding(decodeTextString(caption().asString())) : std::nullopt;
    FieldText mark;
    // Goes past encode(), since these bytes are already codes of the font and there is no
    // character to look up.
    for (const char code : codes.value_or(std::string(tickInDingbats)).substr(0, maximumFieldCharacters))
        mark.push_back({0, {{code}, fonts_.widthOf(font_, code)}});
    textWriter().writeLine(mark);
}

void FieldAppearance::writeText() {
    const FieldText text = encode(field_.shownText());
    if (text.empty()) return;
    const bool isTextField = type_ == FormField::Type::text;
    // Zero cells means no comb; a comb field without a positive "MaxLen" is written as an ordinary
    // line.
    const int cells = isTextField && field_.has(FormField::comb) ? field_.inheritedEntry("MaxLen").asInt() : 0;
    // "/Tx BMC" and "EMC" enclose the variable text, so that other programs can find and replace
    // it.
    content_ += "/Tx BMC\n";
    // Comes before the comb, so a field with both flags is written in lines.
    if (isTextField && field_.has(FormField::multiline))
        textWriter().writeLines(text);
    else if (cells > 0)
        textWriter().writeComb(text, cells);
    else
        textWriter().writeLine(text);
    content_ += "EMC\n";
}

void FieldAppearance::writeList() {
    std::vector<std::string> chosen = field_.chosenValues();
    // The binary search below needs the order.
    std::ranges::sort(chosen);
    std::vector<FieldTextWriter::ListEntry> entries;
    // An option is shown by its text but recognized as chosen by its value; the two may differ.
    for (const FormField::Option& option : field_.options())
        entries.push_back({encode(option.text), std::ranges::binary_search(chosen, option.value)});
    // "TI" is the first option in view; a negative one counts as 0.
    textWriter().writeList(entries, std::max(field_.ownEntry("TI").asInt(), 0));
}

FieldTextWriter FieldAppearance::textWriter() {
    using enum FieldTextWriter::Alignment;
    // Captions and marks are centered whatever "Q" says. For other fields 1 centers, 2 aligns
    // right and anything else left.
    const int quadding = field_.isButton() ? 1 : field_.inheritedEntry("Q").asInt();
    return {content_, box_, operators_, quadding == 1 ? centered : quadding == 2 ? right : left};
}

FieldText FieldAppearance::encode(std::string_view utf8) {
    FieldText text;
    // characters_ runs on through all calls, so the options of a list share one limit.
    for (; !utf8.empty() && characters_ < maximumFieldCharacters; ++characters_) {
        const char32_t character = takeCharacter(utf8);
        const bool isBlank = character <= ' ';
        // Control characters such as line breaks take the glyph of a space, but the entry keeps
        // the character itself.
        auto glyph = fonts_.glyphOf(font_, isBlank ? U' ' : character);
        if (!glyph && !isBlank) glyph = fonts_.standInFor(font_, character);
        if (glyph && glyph->isOfStandIn) standInWidths_.emplace(character, glyph->width);
        if (!glyph) {
            // One missing character is enough for PdfAnnot to keep a stored appearance instead of
            // this one.
            hasAllCharacters_ = false;
            // The question mark comes from the field's own font. If that is missing too, or a
            // blank has no glyph, the entry gets an empty glyph and still holds its place.
            if (!isBlank) glyph = fonts_.glyphOf(font_, U'?');
        }
        text.push_back({character, glyph.value_or(FieldGlyph())});
    }
    return text;
}

PdfObject FieldAppearance::resources() const {
    const PdfObject& shared = field_.form().dictGet("DR");
    // The form's own resources do as they are while the content names no font beyond them.
    if (!isFontAdded_ && standInWidths_.empty()) return shared;
    PdfDict fonts;
    // This dictionary replaces the form's fonts, so the field's font has to be listed again even
    // if it came from there.
    fonts.append(operators_.fontTag(), font_);
    if (!standInWidths_.empty()) fonts.append(standInFontTag, fonts_.standInFont(font_, standInWidths_));
    PdfDict own;
    own.append("Font", std::move(fonts));
    for (const std::string_view kind : {"ColorSpace", "ExtGState", "Pattern"})  // what else "DA" can name
        if (shared.dictGet(kind).isDict()) own.append(kind, shared.dictGet(kind));
    return own;
}

}  // namespace folioport::pdfreader
