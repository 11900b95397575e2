#include "document/model/seen/StoryWalk.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "document/model/seen/linearText.h"
#include "document/model/text/specialCharacters.h"
#include "platform/text/symbolFonts.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

/// Whether the text has a sign that only its own font can show.
bool hasPrivateSign(std::string_view text) {
    while (!text.empty())
        if (const char32_t sign = takeCharacter(text); sign >= symbolArea && symbolByte(sign)) return true;
    return false;
}

/// Turns the signs of Symbol and Wingdings into the characters that they mean, which any font may show.
void symbolsToUnicode(const RtfFontTable& fonts, std::string& text, Shared<RtfCharProperty>& property) {
    const RtfFont* font = fonts.GetFont(property->Font);
    const std::optional<SymbolFont> symbols = font ? symbolFontNamed(font->Name) : std::nullopt;
    if (!symbols) return;
    const std::string signs = std::exchange(text, {});
    for (std::string_view rest = signs; !rest.empty();)
        appendUtf8(text, symbolToUnicode(*symbols, takeCharacter(rest)));
    if (!hasPrivateSign(text)) property.edit().Font = {};
}

void setListText(const RtfFontTable& fonts, const RtfParagraph& source, SeenParagraph& paragraph) {
    for (const ParagraphItem& item : source.ListText) {
        if (const auto* special = std::get_if<RtfCharSpecial>(&item); special && special->Kind == RtfCharSpecial::Tab)
            paragraph.listGap = "\t";
        const RtfChar* run = std::get_if<RtfChar>(&item);
        if (!run || run->Property->Hidden == 1) continue;
        std::string text = run->Text;
        paragraph.listTextProperty = run->Property;
        symbolsToUnicode(fonts, text, paragraph.listTextProperty);
        paragraph.listText += text;
    }
    if (paragraph.listGap.empty() && paragraph.listText.ends_with(' ')) paragraph.listGap = " ";
    paragraph.listText = std::string(trim(paragraph.listText));
    if (hasPrivateSign(paragraph.listText)) {
        paragraph.listText = "•";
        paragraph.listTextProperty.edit().Font = {};
    }
}

SeenBreak lineBreakOf(const RtfCharSpecial& special) {
    switch (special.Clear.value_or(0)) {
        case 1: return SeenBreak::pastLeft;
        case 2: return SeenBreak::pastRight;
        case 3: return SeenBreak::pastBoth;
        default: return SeenBreak::line;
    }
}

/// The format of an equation's first text, but for what holds of that text alone.
std::optional<RtfCharProperty> formatOfEquation(const RtfMath& math) {
    for (const MathItem& item : math.Elements) {
        if (const RtfChar* run = std::get_if<RtfChar>(&item)) {
            RtfCharProperty format = *run->Property;
            format.Font = format.Hidden = {};
            return format;
        }
        if (auto format = formatOfEquation(*std::get<std::unique_ptr<RtfMath>>(item))) return format;
    }
    return std::nullopt;
}

bool isAtRight(const RtfPositionTab& tab) {
    return tab.Place == RtfPositionTab::RightMargin || tab.Place == RtfPositionTab::RightIndent;
}

/// Letters fill their shape, so its size is theirs.
RtfCharProperty formatOfLetters(const std::string& text, const graphics::Box& box) {
    constexpr double usualWidth = 0.5, lineHeight = 1.2, smallest = 8, largest = 72;  // the first two in font sizes
    std::size_t lineCount = 0, longest = 1;
    for (const auto line : std::views::split(text, '\n')) {
        ++lineCount;
        longest = std::max(longest, toUtf16({line.begin(), line.end()}).size());
    }
    const double size = std::min(box.height / lineCount / lineHeight, box.width / longest / usualWidth);
    RtfCharProperty format;
    format.FontSize = std::llround(2 * std::clamp(size, smallest, largest));
    return format;
}

SeenStory linesOf(const std::string& text, const graphics::Box& box) {
    const Shared<RtfCharProperty> format = formatOfLetters(text, box);
    SeenStory story;
    for (const auto line : std::views::split(text, '\n')) {
        const std::string_view letters = trim({line.begin(), line.end()});
        if (letters.empty()) continue;
        const SeenPiece piece{SeenText{std::string(letters)}, format};
        std::get<SeenParagraph>(story.emplace_back()).pieces.push_back(piece);
    }
    return story;
}

bool isEmptyParagraph(const SeenBlock& block) {
    const SeenParagraph* paragraph = std::get_if<SeenParagraph>(&block);
    return paragraph && paragraph->pieces.empty();
}

}  // namespace

SeenStory StoryWalk::walk(const TextItem& item) {
    add(item);
    return std::exchange(done_, {});
}

SeenStory StoryWalk::finish() {
    if (hasOpenParagraph()) closeParagraph();
    return std::exchange(done_, {});
}

SeenStory StoryWalk::whole(SeenContext& context, const TextItemContainer& story,
                           const HyperlinkInstruction* outerLink) {
    StoryWalk walk(context, outerLink);
    for (const TextItem& item : story) walk.add(item);
    return walk.finish();
}

void StoryWalk::add(const TextItem& item) {
    if (const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item)) {
        fields_.walk(*paragraph);
        if (fields_.isShown()) endParagraph(*paragraph);
    } else if (fields_.isShown()) {
        table(std::get<RtfTable>(item), nullptr);
    }
}

void StoryWalk::item(const ParagraphItem& item, const HyperlinkInstruction* link) {
    setLink(link ? link : outerLink_);
    std::visit(
        [this](const auto& content) {
            if constexpr (requires { addSeen(content); }) addSeen(content);
        },
        item);
}

bool StoryWalk::showsStoredResult(const FieldInstruction& field, const HyperlinkInstruction*,
                                  const Shared<RtfCharProperty>&) {
    return context_.showsPageNumbers || !(field.is("PAGE") || field.is("NUMPAGES") || field.is("SECTIONPAGES"));
}

void StoryWalk::endParagraph(const RtfParagraph& mark) {
    // A drop cap is the first letter of the next paragraph.
    if (mark.Property->Frame.DropCapType > 0) return;
    if (mark.CharProperty->Hidden == 1 && !hasOpenParagraph()) return;
    open_.property = mark.Property;
    open_.markProperty = mark.CharProperty;
    setListText(context_.document.Fonts, mark, open_);
    closeParagraph();
}

void StoryWalk::closeParagraph() {
    done_.push_back(std::exchange(open_, {}));
    std::ranges::move(boxes_, std::back_inserter(done_));
    boxes_.clear();
}

void StoryWalk::table(const RtfTable& table, const HyperlinkInstruction* link) {
    if (hasOpenParagraph()) closeParagraph();
    SeenTable seen{&table};
    for (const RtfTableRow& row : table.Rows) {
        std::vector<SeenStory>& cells = seen.cells.emplace_back();
        for (const RtfTableCell& cell : row.Cells)
            cells.push_back(whole(context_, cell.Items, link ? link : outerLink_));
    }
    done_.push_back(std::move(seen));
}

void StoryWalk::setLink(const HyperlinkInstruction* link) {
    if (!link) {
        link_.reset();
    } else if (!link_ || *link_ != *link) {
        link_ = std::make_shared<const HyperlinkInstruction>(*link);
    }
}

void StoryWalk::addText(std::string text, Shared<RtfCharProperty> property, bool hasEndTab) {
    if (text.empty() || property->Hidden == 1) return;
    symbolsToUnicode(context_.document.Fonts, text, property);
    open_.pieces.push_back({SeenText{std::move(text), hasEndTab}, std::move(property), link_});
}

void StoryWalk::addSeen(const RtfChar& run) { addText(run.Text, run.Property); }

void StoryWalk::addSeen(const RtfCharSpecial& special) {
    const auto addBreak = [&](SeenBreak kind) {
        if (special.Property->Hidden != 1) open_.pieces.push_back({kind, special.Property, link_});
    };
    switch (special.Kind) {
        case RtfCharSpecial::LineBreak: return addBreak(lineBreakOf(special));
        case RtfCharSpecial::ColumnBreak: return addBreak(SeenBreak::column);
        case RtfCharSpecial::PageBreak: return addBreak(SeenBreak::page);
        default:
            return addText(std::string(specialCharacters[special.Kind].text), special.Property,
                           isAtRight(special.PositionTab));
    }
}

void StoryWalk::addSeen(const RtfBookmarkStart& bookmark) {
    open_.pieces.push_back({SeenBookmark{bookmark.Name}, {}, link_});
}

void StoryWalk::addSeen(const std::unique_ptr<RtfFootnote>& note) {
    if (note->Property->Hidden == 1) return;
    context_.notes.push_back(note.get());
    open_.pieces.push_back({SeenNoteMark{static_cast<int>(context_.notes.size()), false}, note->Property, nullptr});
}

void StoryWalk::addSeen(const std::unique_ptr<RtfShape>& shape) {
    if (shape) addShape(*shape, ShapePlace::ofWhole(*shape));
}

void StoryWalk::addSeen(const std::unique_ptr<RtfShapeGroup>& group) { addShape(*group, ShapePlace::ofWhole(*group)); }

void StoryWalk::addShape(const RtfShape& shape, const ShapePlace& place) {
    if (shape.Hidden == 1) return;
    if (shape.Picture && shape.Picture->IsValid()) open_.pieces.push_back({SeenPicture{&shape, place}, {}, link_});
    SeenStory story = whole(context_, shape.Text, link_.get());
    if (story.empty() && context_.showsLetterShapes) story = linesOf(shape.ArtText, place.box);
    if (!std::ranges::all_of(story, isEmptyParagraph)) boxes_.emplace_back(SeenBox{&shape, std::move(story)});
}

void StoryWalk::addShape(const RtfShapeGroup& group, const ShapePlace& place) {
    if (group.Hidden == 1) return;
    for (const ShapeItem& item : group.Members)
        std::visit([&](const auto& member) { addShape(*member, place.ofMember(group, *member)); }, item);
}

void StoryWalk::addSeen(const std::unique_ptr<RtfOle>& object) { addSeen(object->Result); }

void StoryWalk::addSeen(const std::unique_ptr<RtfMath>& math) {
    addText(linearText(*math), formatOfEquation(*math).value_or(RtfCharProperty()), true);
}

}  // namespace folioport::document
