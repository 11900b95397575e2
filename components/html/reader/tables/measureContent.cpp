#include "components/html/reader/tables/measureContent.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/reader/content/fieldText.h"
#include "components/html/reader/formats/units.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// The characters from here on are those of East Asia: square, and a line may end behind each.
constexpr char32_t firstSquareCharacter = 0x2E80;

/// As a share of the font's size.
double letterWidthOf(char32_t character, const ComputedStyle& style) {
    constexpr double fixed = 0.61;  // a hair more than the letters have, or the last of a word would not fit
    constexpr double capital = 0.68, small = 0.5, narrow = 0.3, wide = 0.85, boldFactor = 1.08;
    constexpr double greekOrCyrillic = 0.6, indic = 0.75;
    constexpr char32_t firstGreek = 0x370, firstHebrew = 0x590, firstIndic = 0x900, firstAfterIndic = 0x1100;
    if (character >= firstSquareCharacter) return 1;
    if (style.fontFamily.kind == FontKind::monospace || style.fontFamily.name.starts_with("Courier")) return fixed;
    if (character < 0x80 &&
        std::string_view(" iljtf.,:;()").find(static_cast<char>(character)) != std::string_view::npos)
        return narrow;
    if (character >= firstIndic && character < firstAfterIndic) return indic;
    if (character >= firstGreek && character < firstHebrew) return greekOrCyrillic * (style.bold ? boldFactor : 1);
    if (character == 'm' || character == 'w' || character == 'M' || character == 'W') return wide;
    const bool isCapital = style.upperCase || (character >= 'A' && character <= 'Z');
    return (isCapital ? capital : small) * (style.bold ? boldFactor : 1);
}

class ContentMeter {
public:
    explicit ContentMeter(Reading& reading) : reading_(reading) {}

    ContentWidths measure(pugi::xml_node element, const ComputedStyle& style) {
        for (const pugi::xml_node child : element.children()) {
            if (child.type() != pugi::node_element) {
                addText(child.value(), style);
            } else if (const ComputedStyle* inner = reading_.styleIfSeen(child, style)) {
                addElement(child, *inner);
            }
        }
        return widths_;
    }

private:
    void addElement(pugi::xml_node element, const ComputedStyle& style) {
        const std::string_view name = element.name();
        if (name == "br") return endLine();
        if (name == "img") return addImage(element, style);
        if (const auto text = fieldText(element)) return addText(*text, style);
        if (style.display == Display::inlined) return void(measure(element, style));

        ContentWidths inner = ContentMeter(reading_).measure(element, style);
        double sides = 0;
        for (const Side side : {leftSide, rightSide})
            sides += std::max(toTwips(style.margin[side], 0) + toTwips(style.padding[side], 0), 0);
        if (style.display == Display::table) inner.most = std::max<double>(inner.most, toTwips(style.width, 0));
        // The cells of a row stand side by side, as the letters of a word do.
        if (style.display != Display::cell) endLine();
        add(inner.least + sides, inner.most + sides);
        if (style.display != Display::cell) endLine();
    }

    void addImage(pugi::xml_node image, const ComputedStyle& style) {
        const PictureFile* file = reading_.pictureAt(image.attribute("src").value());
        if (!file) return addText(image.attribute("alt").value(), style);
        const double width = wantedSize(*file, style, 0).width;
        word_ = 0;
        add(width, width > 0 ? width : file->size.width);
        word_ = 0;
    }

    void addText(std::string_view text, const ComputedStyle& style) {
        const double size = toTwips(style.fontSize);
        while (!text.empty()) {
            const char32_t character = takeCharacter(text);
            if (character == '\n' && style.whiteSpace != WhiteSpace::collapse) {
                endLine();
            } else if (character > ' ') {
                const double width = size * letterWidthOf(character, style);
                add(width, width);
                if (character == '-' || character >= firstSquareCharacter) word_ = 0;
            } else if (word_ > 0 || style.whiteSpace == WhiteSpace::keep) {
                line_ += size * letterWidthOf(' ', style);
                word_ = 0;
            }
        }
    }

    void add(double toWord, double toLine) {
        widths_.least = std::max(widths_.least, word_ += toWord);
        widths_.most = std::max(widths_.most, line_ += toLine);
    }

    void endLine() { word_ = line_ = 0; }

    Reading& reading_;
    ContentWidths widths_;
    double word_ = 0;
    double line_ = 0;
};

}  // namespace

ContentWidths measureContent(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    return ContentMeter(reading).measure(element, style);
}

}  // namespace folioport::html
