#include "components/layout/text/ShapedParagraph.h"

#include <algorithm>

#include <unicode/uchar.h>

#include "components/layout/flow/layOutDrawing.h"
#include "components/layout/math/layOutEquation.h"
#include "components/layout/text/BreakPoints.h"
#include "components/layout/tree/Drawing.h"
#include "platform/memory/largeBuffers.h"
#include "platform/text/utf8.h"

namespace folioport::layout {
namespace {

bool isTab(const Inline& item) {
    return std::holds_alternative<Tab>(item.content) || std::holds_alternative<PositionTab>(item.content);
}

bool isShaped(const Inline& item) {
    return std::holds_alternative<std::string>(item.content) || std::holds_alternative<PageField>(item.content) ||
           isTab(item);
}

enum class LetterKind : std::uint8_t { none, eastAsian, other, digit };

LetterKind letterKindOf(std::string_view cluster) {
    const bool isEastAsian = hasEastAsianLetters(cluster);
    const char32_t character = takeCharacter(cluster);
    if (character >= '0' && character <= '9') return LetterKind::digit;
    if (!u_isalpha(character)) return LetterKind::none;
    return isEastAsian ? LetterKind::eastAsian : LetterKind::other;
}

}  // namespace

/// Walks through the paragraph's text, and shapes as much of it at once as has one font and one direction.
class ShapedParagraph::Builder {
public:
    Builder(ShapedParagraph& shaped, const ParagraphText& text, StyledFonts& fonts, const LayoutContext& context)
        : shaped_(shaped), inlines_(shaped.paragraph_.inlines), text_(text), fonts_(fonts), context_(context) {}

    void build() {
        for (enterItems(); item_ < inlines_.size(); enterItems()) {
            isShaped(inlines_[item_]) ? addPiece() : addWhole(inlines_[item_]);
        }
        shaped_.firstClusters_.push_back(shaped_.clusters_.size());
        addCluster(Cluster::Kind::mark, 0);
    }

private:
    /// Goes on to the inline that holds the next byte. Those without text on the way become marks.
    void enterItems() {
        for (; item_ < inlines_.size(); ++item_) {
            if (shaped_.firstClusters_.size() == item_) shaped_.firstClusters_.push_back(shaped_.clusters_.size());
            if (text_.starts[item_ + 1] > place_) return;
            if (text_.starts[item_] == text_.starts[item_ + 1] && !isShaped(inlines_[item_])) addMark();
        }
    }

    /// A note stays with the text before it, an anchor with the text behind it.
    void addMark() {
        addSpan();
        const bool isNote = std::holds_alternative<std::shared_ptr<const Footnote>>(inlines_[item_].content);
        addCluster(Cluster::Kind::mark, 0).breakBefore = !isNote && takeBreak();
    }

    bool takeBreak() {
        return (text_.marks[place_] & ParagraphText::breakBefore) && std::exchange(lastBreak_, place_) != place_;
    }

    Span& addSpan() {
        constexpr double costOfSpan = 1000;
        context_.work.count(costOfSpan);
        const Inline& item = inlines_[item_];
        const StyledFont& font = fonts_.of(*item.style);
        const std::uint8_t level =
            place_ < text_.text.size() && !isTab(item) ? text_.levelAt(place_) : shaped_.style().rightToLeft;
        return shaped_.spans_.emplace_back(
            Span{&item, level, item_ < shaped_.paragraph_.labelLength, font.extent, font.shift});
    }

    Cluster& addCluster(Cluster::Kind kind, Length advance) {
        return shaped_.clusters_.emplace_back(Cluster{advance, static_cast<std::uint32_t>(shaped_.spans_.size() - 1),
                                                      static_cast<std::uint32_t>(shaped_.glyphs_.size()),
                                                      static_cast<std::uint32_t>(shaped_.text_.size()), kind});
    }

    void addWhole(const Inline& item) {
        lastLetter_ = LetterKind::none;
        if (const auto* drawing = std::get_if<std::shared_ptr<const Drawing>>(&item.content)) {
            const Sides<Length>& effects = (*drawing)->effectExtent;
            Box box = layOutDrawing(**drawing, (*drawing)->width, (*drawing)->height, context_);
            box.rect = box.rect.movedBy(effects.left, effects.top);
            addObject(box, box.rect.right() + effects.right, {box.rect.bottom() + effects.bottom, 0});
        } else if (const auto* equation = std::get_if<std::shared_ptr<const Equation>>(&item.content)) {
            addEquation(layOutEquation(**equation, *item.style));
        } else {
            addSpan();
            addCluster(std::holds_alternative<Break>(item.content) ? Cluster::Kind::lineEnd : Cluster::Kind::object, 0);
        }
        place_ = text_.starts[item_ + 1];
    }

    Span& addObject(const Box& box, Length width, const Extent& extent) {
        Span& span = addSpan();
        span.box = std::make_shared<const Box>(box);
        span.shift = span.item->style->raise;
        span.extent = {extent.ascent + span.shift, std::max<Length>(extent.descent - span.shift, 0)};
        addCluster(Cluster::Kind::object, std::max<Length>(width, 0)).breakBefore = takeBreak();
        return span;
    }

    void addEquation(const SetEquation& equation) {
        for (const auto& [box, ascent] : equation.pieces) {
            addObject(box, box.rect.width, {ascent, box.rect.height - ascent}).display = equation.display;
            shaped_.clusters_.back().breakBefore |= &box != &equation.pieces.front().box;
        }
    }

    SizedFont& fontAt(std::size_t item, std::size_t place) {
        const StyledFont& font = fonts_.of(*inlines_[item].style);
        return text_.marks[place] & ParagraphText::smallCapital ? *font.smallCapitals : *font.letters;
    }

    std::size_t endOfPiece(const SizedFont& font) {
        std::size_t end = place_;
        for (std::size_t item = item_; item < inlines_.size(); ++item) {
            const std::size_t itemEnd = text_.starts[item + 1];
            if (end == itemEnd) continue;
            const bool isApart = item > item_ && (isTab(inlines_[item]) || isTab(inlines_[item_]));
            if (isApart || !isShaped(inlines_[item]) || &fontAt(item, end) != &font) break;
            const std::uint8_t size = text_.marks[end] & ParagraphText::smallCapital;
            while (end < itemEnd && text_.levelAt(end) == text_.levelAt(place_) &&
                   (text_.marks[end] & ParagraphText::smallCapital) == size)
                ++end;
            if (end < itemEnd) break;
        }
        return end;
    }

    /// Long text is shaped part by part, since the glyphs of a part take memory twice. A part ends where a line may, so
    /// that it looks the same; a word without end is cut between two characters.
    std::size_t endOfPart(std::size_t end) const {
        constexpr std::size_t longestPart = 10'000;
        if (end - place_ <= longestPart) return end;
        std::size_t part = place_ + longestPart;
        while (part > place_ && !(text_.marks[part] & ParagraphText::breakBefore)) --part;
        if (part > place_) return part;
        for (part = place_ + longestPart; (text_.text[part] & 0xC0) == 0x80;) --part;
        return part;
    }

    void addPiece() {
        constexpr std::size_t longestKeptWord = 40;
        SizedFont& font = fontAt(item_, place_);
        const std::size_t end = endOfPiece(font);
        const bool backward = text_.levelAt(place_) % 2 != 0;
        const auto direction = backward ? graphics::Direction::rightToLeft : graphics::Direction::leftToRight;
        while (place_ < end) {
            std::string_view piece = std::string_view(text_.text).substr(place_, end - place_);
            const bool byWords = font.keepsWords() && !backward;
            if (const std::size_t blank = byWords ? piece.find(' ') : piece.npos; blank != piece.npos)
                piece = piece.substr(0, blank + 1);
            const std::size_t pieceEnd = endOfPart(place_ + piece.size());
            piece = piece.substr(0, pieceEnd - place_);
            addRuns(byWords && piece.size() <= longestKeptWord ? font.shapeWord(piece) : font.shape(piece, direction),
                    font);
            place_ = pieceEnd;
        }
    }

    void addRuns(const std::vector<graphics::ShapedRun>& runs, const SizedFont& font) {
        for (const graphics::ShapedRun& run : runs) {
            struct Found {
                std::size_t first, end;
                double pen;
            };
            // The run's clusters stand from left to right, which may be against the reading order.
            const bool backward = !run.glyphs.empty() && run.glyphs.front().textStart > run.glyphs.back().textStart;
            std::vector<Found> waiting;
            double pen = run.left;
            for (std::size_t first = 0, end; first < run.glyphs.size(); first = end) {
                for (end = first + 1; end < run.glyphs.size() && run.glyphs[end].textLength == 0;) ++end;
                backward ? waiting.push_back({first, end, pen}) : addGlyphs(run, first, end, pen, font);
                for (std::size_t i = first; i < end; ++i) pen += run.stepOf(i);
            }
            for (auto found = waiting.rbegin(); found != waiting.rend(); ++found)
                addGlyphs(run, found->first, found->end, found->pen, font);
        }
    }

    void addGlyphs(const graphics::ShapedRun& run, std::size_t first, std::size_t end, double pen,
                   const SizedFont& font) {
        if (text_.starts[item_ + 1] <= place_) enterItems();
        const Inline& item = inlines_[item_];
        continueSpan(run, font);

        const std::string_view characters =
            std::string_view(run.text).substr(run.glyphs[first].textStart, run.glyphs[first].textLength);
        const Cluster::Kind kind = isTab(item)                                       ? Cluster::Kind::tab
                                   : text_.marks[place_] & ParagraphText::softHyphen ? Cluster::Kind::softHyphen
                                   : characters == " " || characters == "\u3000"     ? Cluster::Kind::blank
                                                                                     : Cluster::Kind::letter;
        constexpr double costOfPlainLetter = 40, costOfOtherByte = 200;  // a paragraph can be as long as the document
        context_.work.count(characters.size() == 1 ? costOfPlainLetter : costOfOtherByte * characters.size());
        if (text_.hasEastAsianLetters) separateScripts(characters);
        Cluster& cluster = addCluster(kind, 0);
        cluster.breakBefore = takeBreak();

        const float scaling = item.style->scaling / 100.0f;
        double width = 0;
        for (std::size_t i = first; i < end; ++i) {
            Glyph& glyph = shaped_.glyphs_.emplace_back(run.glyphs[i]);
            glyph.x = (glyph.x - pen) * scaling;
            glyph.advance *= scaling;
            glyph.stretch *= scaling;
            width += run.stepOf(i);
        }
        cluster.advance = std::max<Length>(fromMillimetres(width * scaling) + (width > 0 ? item.style->spacing : 0), 0);
        shaped_.text_ += characters;
        passCharacters(characters, font);
    }

    void separateScripts(std::string_view next) {
        const Span& span = shaped_.spans_.back();
        const LetterKind before = std::exchange(lastLetter_, span.inLabel ? LetterKind::none : letterKindOf(next));
        if ((before == LetterKind::eastAsian) == (lastLetter_ == LetterKind::eastAsian)) return;
        const LetterKind other = before == LetterKind::eastAsian ? lastLetter_ : before;
        const ParagraphStyle& style = shaped_.style();
        if (other == LetterKind::digit ? style.spaceAtDigits : other == LetterKind::other && style.spaceAtLetters)
            addCluster(Cluster::Kind::scriptSpace, span.size / 4);
    }

    void continueSpan(const graphics::ShapedRun& run, const SizedFont& font) {
        const Span* last = shaped_.spans_.empty() ? nullptr : &shaped_.spans_.back();
        if (last && last->item == &inlines_[item_] && last->face == run.font && last->size == font.size() &&
            last->level == text_.levelAt(place_)) {
            return;
        }
        Span& span = addSpan();
        span.extent = fonts_.extentOf(*span.item->style, run.font);
        span.face = run.font;
        span.size = font.size();
        span.embolden = run.embolden;
        span.slant = run.slant;
    }

    /// A font of symbols answers other characters than it was given, one for one.
    void passCharacters(std::string_view shown, const SizedFont& font) {
        if (!font.font().symbols) {
            place_ += shown.size();
            return;
        }
        std::string_view rest = std::string_view(text_.text).substr(place_);
        for (; !shown.empty() && !rest.empty(); takeCharacter(shown)) takeCharacter(rest);
        place_ = text_.text.size() - rest.size();
    }

    ShapedParagraph& shaped_;
    const std::vector<Inline>& inlines_;
    const ParagraphText& text_;
    StyledFonts& fonts_;
    const LayoutContext& context_;
    std::size_t item_ = 0;
    std::size_t place_ = 0;  // in the paragraph's text
    LetterKind lastLetter_ = LetterKind::none;
    std::size_t lastBreak_ = 0;  // the place of the last one that a cluster has got
};

ShapedParagraph::ShapedParagraph(const Paragraph& paragraph, StyledFonts& fonts, BreakPoints& breakPoints,
                                 const LayoutContext& context)
    : paragraph_(paragraph), markExtent_(fonts.of(*paragraph.mark).extent) {
    ParagraphText text(paragraph, context);
    breakPoints.mark(text);
    findDirections(text, style().rightToLeft);
    reserveLarge(clusters_, text.text.size() + 1);
    reserveLarge(glyphs_, text.text.size());
    text_.reserve(text.text.size());
    Builder(*this, text, fonts, context).build();
}

std::span<const Glyph> ShapedParagraph::glyphsOf(std::size_t cluster) const {
    const std::size_t first = clusters_[cluster].firstGlyph;
    return std::span(glyphs_).subspan(first, clusters_[cluster + 1].firstGlyph - first);
}

std::string_view ShapedParagraph::textOf(std::size_t first, std::size_t end) const {
    const std::size_t start = clusters_[first].textStart;
    return std::string_view(text_).substr(start, clusters_[end].textStart - start);
}

std::size_t ShapedParagraph::clusterAt(TextPosition position) const {
    if (position.item >= paragraph_.inlines.size()) return size();
    return std::min(firstClusters_[position.item] + position.offset, firstClusters_[position.item + 1]);
}

TextPosition ShapedParagraph::positionOf(std::size_t cluster) const {
    const std::size_t item =
        cluster == size() ? paragraph_.inlines.size() : spanOf(cluster).item - paragraph_.inlines.data();
    return {static_cast<std::uint32_t>(item), static_cast<std::uint32_t>(cluster - firstClusters_[item])};
}

}  // namespace folioport::layout
