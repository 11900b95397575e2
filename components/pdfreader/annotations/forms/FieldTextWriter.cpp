/*
 * Turns measured characters into the text operators of a content stream. Each way of writing
 * settles the font size first, because starts and baselines depend on it, then opens a text
 * object, shows the glyphs and closes the object again. Glyph widths are kept at size 1, so a
 * width in the box is their sum times the size. A size that was fitted stays in the operators, so
 * later calls on the same writer keep it.
 */
#include "components/pdfreader/annotations/forms/FieldTextWriter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "components/pdfreader/objects/format.h"

namespace folioport::pdfreader {

namespace {

constexpr double fieldPadding = 2;
constexpr int largestMultilineSize = 20;
// As shares of the font's size.
constexpr double baselineBelowMiddle = 0.4;
constexpr double roomBelowLastLine = 0.33;
constexpr double listLineHeight = 1.1;
constexpr double selectionBelowBaseline = 0.2;

double widthOfText(std::span<const FieldCharacter> text) {
    double width = 0;
    for (const FieldCharacter& character : text) width += character.glyph.width;
    return width;
}

/// Takes the first line off the text. It ends at a space before the limit; a word without one is cut behind it.
std::span<const FieldCharacter> takeFieldLine(std::span<const FieldCharacter>& text, double size, double limit) {
    const auto has = [&](std::size_t index, char32_t character) {
        return index < text.size() && text[index].character == character;
    };
    std::size_t end = 0;
    double width = 0;
    // Stops one character past the limit, and takes at least one even where the limit is below
    // zero, so that callers who loop until the text is empty get on.
    while (end < text.size() && (width <= limit || end == 0) && !has(end, '\r') && !has(end, '\n'))
        width += text[end++].glyph.width * size;
    // Steps back over the broken word and the spaces before it. With glyphs 5 wide and a limit of
    // 22, "ab cd ef" is read up to the "d" at 25, then cut to "ab", and "cd ef" remains.
    if (width > limit) {
        std::size_t cut = end;
        while (cut > 0 && !has(cut - 1, ' ')) --cut;
        while (cut > 0 && has(cut - 1, ' ')) --cut;
        if (cut > 0) end = cut;
    }
    std::size_t next = end;
    while (has(next, ' ')) ++next;
    // A carriage return with a line feed behind it counts as one break.
    if (has(next, '\r')) ++next;
    if (has(next, '\n')) ++next;
    return std::exchange(text, text.subspan(next)).first(end);
}

}  // namespace

void FieldTextWriter::writeLine(const FieldText& text) {
    const double width = widthOfText(text);
    const double size = settleSize(sizeForWidth(width));
    begin(startOf(width * size), middleBaseline(size));
    show(text);
    end();
}

void FieldTextWriter::writeLines(const FieldText& text) {
    const double size = settleSize(sizeForLines(text));
    begin(0, box_.height);
    double previousStart = 0;
    for (Characters rest = text; !rest.empty();) {
        const Characters line = takeFieldLine(rest, size, lineLimit());
        const double start = startOf(widthOfText(line) * size);
        // "Td" counts from the start of the previous line, so only the difference is written:
        // lines that start at 30 and 42 get 30 and then 12. The first line drops one size below
        // the top of the box.
        appendFormat(content_, "{0:.2f} {1:.2f} Td\n", start - std::exchange(previousStart, start), -size);
        show(line);
    }
    end();
}

// The number of cells must be above zero, since the width is divided by it.
void FieldTextWriter::writeComb(const FieldText& text, int cells) {
    const double cellWidth = box_.innerWidth() / cells;
    const double size = settleSize(std::min(box_.innerHeight(), cellWidth));
    // The width of the cells left empty, which the alignment puts before the text. With 10 cells
    // of 12 and 4 characters it is 72, so centred text is indented by 36 and right-aligned text by
    // 72.
    const double free = (cells - std::ssize(text)) * cellWidth;
    const double indent = alignment_ == Alignment::centered ? free / 2 : alignment_ == Alignment::right ? free : 0;
    begin(box_.border + fieldPadding + indent, middleBaseline(size));
    for (std::size_t i = 0; i < text.size(); ++i) {
        // The move counts from the previous character's start, not from the end of its glyph, so
        // wide and narrow glyphs keep the same pitch.
        if (i > 0) appendFormat(content_, "{0:.2f} 0 Td\n", cellWidth);
        show(Characters(text).subspan(i, 1));
    }
    end();
}

void FieldTextWriter::writeList(std::span<const ListEntry> entries, std::size_t first) {
    double widest = 0;
    // Entries before the first shown one count too, so the fitted size doesn't change as the list
    // scrolls.
    for (const ListEntry& entry : entries) widest = std::max(widest, widthOfText(entry.text));
    const double size = settleSize(sizeForWidth(widest));
    const double lineHeight = listLineHeight * size;
    double baseline = box_.height - lineHeight;
    // Goes on until a line lies wholly below the box, so one that is partly visible is still
    // drawn. At height 50 and size 10 the baselines are 39, 28, 17, 6 and -5; -16 is past the end.
    for (std::size_t i = first; i < entries.size() && baseline > -lineHeight; ++i, baseline -= lineHeight) {
        const auto& [text, isSelected] = entries[i];
        content_ += "q\n";
        if (isSelected)
            appendFormat(content_, "0 g\n{0:.2f} {1:.2f} {2:.2f} {3:.2f} re f\n", box_.border,
                         baseline - selectionBelowBaseline * size, box_.innerWidth(), lineHeight);
        content_ += "BT\n";
        operators_.write(content_, startOf(widthOfText(text) * size), baseline);
        // Must follow the operators, whose own colour it replaces. The entry's "q" and "Q" keep
        // the white from reaching the next one.
        if (isSelected) content_ += "1 g\n";
        show(text);
        end();
    }
}

double FieldTextWriter::lineLimit() const { return box_.innerWidth() - 2 * fieldPadding; }

double FieldTextWriter::settleSize(double fitting) {
    // A fitted size is rounded down to a whole number but never below 1: 13.7 becomes 13, and 0.4
    // becomes 1.
    if (operators_.fontSize() == 0) operators_.setFontSize(std::max(1.0, std::floor(std::min(box_.height, fitting))));
    return operators_.fontSize();
}

double FieldTextWriter::sizeForWidth(double widthAtSizeOne) const {
    // A text without width would divide by zero, so only the height limits it.
    return widthAtSizeOne > 0 ? std::min(box_.innerHeight(), lineLimit() / widthAtSizeOne) : box_.innerHeight();
}

// Wraps the text anew at each size from 20 down until its lines fit. Two lines in a height of 30
// need 2.33 times the size: 13 takes 30.29 and fails, 12 takes 27.96 and fits. Size 1 is the last
// resort and isn't tested.
double FieldTextWriter::sizeForLines(Characters text) const {
    int size = largestMultilineSize;
    for (; size > 1; --size) {
        double room = box_.height - roomBelowLastLine * size;
        for (Characters rest = text; !rest.empty() && room >= 0; room -= size) takeFieldLine(rest, size, lineLimit());
        if (room >= 0) break;
    }
    return size;
}

double FieldTextWriter::startOf(double lineWidth) const {
    switch (alignment_) {
        case Alignment::centered: return (box_.width - lineWidth) / 2;
        case Alignment::right: return box_.width - box_.border - fieldPadding - lineWidth;
        default: return box_.border + fieldPadding;
    }
}

double FieldTextWriter::middleBaseline(double size) const { return box_.height / 2 - baselineBelowMiddle * size; }

void FieldTextWriter::begin(double x, double y) {
    content_ += "q\nBT\n";
    operators_.write(content_, x, y);
}

void FieldTextWriter::show(Characters text) {
    const auto isOfStandIn = [](const FieldCharacter& character) { return character.glyph.isOfStandIn; };
    while (!text.empty()) {
        const bool standsIn = isOfStandIn(text[0]);
        const std::size_t end = std::ranges::find(text, !standsIn, isOfStandIn) - text.begin();
        if (standsIn) operators_.writeFont(content_, standInFontTag);
        showCodes(text.first(end));
        if (standsIn) operators_.writeFont(content_);
        text = text.subspan(end);
    }
}

void FieldTextWriter::showCodes(Characters text) {
    content_ += '(';
    for (const FieldCharacter& character : text) {
        for (const unsigned char byte : character.glyph.code) {
            if (byte == '(' || byte == ')' || byte == '\\') content_ += '\\';
            // The octal form has three digits at all times, so a digit that follows isn't read as
            // part of it. A raw carriage return would be read back as a line feed.
            if (byte < 0x20 || byte >= 0x80)
                appendFormat(content_, "\\{0:03o}", int{byte});
            else
                content_ += static_cast<char>(byte);
        }
    }
    content_ += ") Tj\n";
}

void FieldTextWriter::end() { content_ += "ET\nQ\n"; }

}  // namespace folioport::pdfreader
