#include "components/txt/TxtReader.h"

#include <algorithm>
#include <utility>

#include "components/common/encoding/guessEncoding.h"
#include "components/txt/LineBlocks.h"
#include "components/txt/chosenCodePage.h"
#include "document/model/properties/bookSection.h"
#include "document/model/text/TextDirections.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"

namespace folioport::txt {
namespace {

using namespace document;

constexpr int tenPoints = 20;
constexpr int letterWidth = 120;  // twips, of Courier New in that size
constexpr int lettersToTab = 8;

RtfParagraphStyle typewriterStyle(RtfFontTable& fonts) {
    RtfParagraphStyle style;
    style.StyleNumber = usualStyleNumber;
    style.Name = "Normal";
    style.ParagraphProperty.SetDefaultOOX();
    style.CharProperty.Font =
        fonts.AddItem({.Family = RtfFont::Modern, .Pitch = RtfFont::Fixed, .Name = "Courier New"});
    style.CharProperty.FontSize = tenPoints;
    return style;
}

/// The length of the control character that the text begins with, or 0. A tab is none.
std::size_t controlLength(std::string_view text) {
    const unsigned char first = text.front();
    if (first == 0xC2) return text.size() > 1 && static_cast<unsigned char>(text[1]) < 0xA0 ? 2 : 0;
    return (first < ' ' && first != '\t') || first == 0x7F;
}

}  // namespace

TxtReader::TxtReader(RtfDocument& document, OOXWriter& writer, std::function<void(std::int32_t)> progress)
    : writer_(writer), progress_(std::move(progress)) {
    RtfParagraphStyle style = typewriterStyle(document.Fonts);
    for (const bool isRightToLeft : {false, true}) {
        RtfParagraphProperty& paragraph = paragraphFormats_[isRightToLeft].edit();
        paragraph = style.ParagraphProperty;
        paragraph.Style = style.StyleNumber;
        RtfCharProperty& text = textFormats_[isRightToLeft].edit();
        text = style.CharProperty;
        if (isRightToLeft) paragraph.RightToLeft = text.RightToLeft = 1;
    }
    document.Styles.AddItem(std::move(style));
    document.Property.DefaultTab = lettersToTab * letterWidth;
}

void TxtReader::read(const std::filesystem::path& file, std::optional<int> codePage) {
    constexpr std::string_view byteOrderMark = "\uFEFF";
    const std::string encoding = findEncoding(file, codePage);
    const bool hasZeros = encoding.starts_with("UTF-16") || encoding.starts_with("UTF-32");
    LineBlocks blocks(file, encoding);
    for (std::string_view block; !(block = blocks.next()).empty();) {
        if (!hasZeros && block.find('\0') != block.npos)
            throw Failure(errorFileFormat, file.string() + ": no text, as it has zero bytes and is no UTF-16");
        std::string text = decodeText(block, encoding);
        if (!hasLines_ && text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
        addLines(text);
        progress_(blocks.progress());
    }
    if (!hasLines_) addLine({});
    writer_.endSection(bookSection());
}

// As guessEncoding() for the whole file, but with one block in memory.
std::string TxtReader::findEncoding(const std::filesystem::path& file, std::optional<int> codePage) const {
    constexpr std::size_t startSize = 16 * 1024;
    const std::string start = readFileStart(file, startSize);
    if (const std::string_view marked = common::markedEncoding(start); !marked.empty()) return std::string(marked);
    if (codePage) return encodingOf(*codePage);
    if (start.find('\0') != start.npos) return common::guessEncoding(start);
    common::EncodingGuess guess;
    LineBlocks blocks(file, "UTF-8");
    for (std::string_view block; !guess.isSettled() && !(block = blocks.next()).empty(); progress_(0)) guess.add(block);
    return guess.encoding();
}

void TxtReader::addLines(std::string_view text) {
    if (!hasLines_) isRightToLeft_ = isMostlyRightToLeft(text);
    while (!text.empty()) {
        const auto end = std::ranges::find_if(text, [](char byte) { return byte == '\n' || byte == '\r'; });
        addLine({text.begin(), end});
        isLineOpen_ = end == text.end();
        text = {end, text.end()};
        text.remove_prefix(text.starts_with("\r\n") ? 2 : !text.empty());
    }
}

void TxtReader::addLine(std::string_view line) {
    const TextDirections directions = TextDirections::ofLine(line, isRightToLeft_);
    RtfParagraph paragraph{.Property = paragraphFormats_[directions.isRightToLeft()],
                           .CharProperty = textFormats_[directions.isRightToLeft()]};
    const std::size_t size = line.size();
    while (!line.empty()) {
        std::size_t length = 0;
        while (length < line.size() && controlLength(line.substr(length)) == 0) ++length;
        directions.split(line.substr(0, length), size - line.size(), [&](std::string_view part, bool isRightToLeft) {
            paragraph.AddItem(RtfChar{std::string(part), textFormats_[isRightToLeft]});
        });
        if (line.front() == '\f') paragraph.AddItem(RtfCharSpecial{RtfCharSpecial::PageBreak, {}, textFormats_[false]});
        line.remove_prefix(length > 0 ? length : controlLength(line));
    }
    if (isLineOpen_) {
        writer_.continueParagraph(paragraph.Items);
    } else {
        writer_.item(std::move(paragraph));
    }
    hasLines_ = true;
}

}  // namespace folioport::txt
