#include "components/layout/text/lineBoxes.h"

#include <algorithm>
#include <utility>

#include "components/layout/flow/layOutDrawing.h"
#include "components/layout/text/fillStretch.h"
#include "components/layout/text/runLines.h"

namespace folioport::layout {
namespace {

std::string_view signOf(Leader leader) {
    switch (leader) {
        case Leader::dots: return ".";
        case Leader::middleDots: return "\u00B7";
        case Leader::hyphens: return "-";
        default: return "";
    }
}

/// Whether two spans of text differ in nothing that can be seen.
bool isSameText(const Span& one, const Span& other) {
    const auto lookOf = [](const Span& span) {
        return std::tie(span.item->style, span.item->link, span.level, span.face, span.size, span.embolden, span.slant,
                        span.shift);
    };
    return std::holds_alternative<std::string>(one.item->content) &&
           std::holds_alternative<std::string>(other.item->content) && one.inLabel == other.inLabel &&
           lookOf(one) == lookOf(other);
}

class LineBoxes {
public:
    LineBoxes(const LinePlan& line, const LineHeight& height, const LineSpace& space, const LayoutContext& context)
        : line_(line), text_(line.text), height_(height), space_(space), context_(context) {}

    Boxes make() {
        forEachPiece([&](const Piece& piece) { addGround(piece); });
        forEachPiece([&](const Piece& piece) { addContent(piece); });
        addBorders();
        addBars();
        return std::move(boxes_);
    }

private:
    /// Clusters of one look in one stretch.
    struct Piece {
        const Span& span;
        std::size_t first, end;
        const LinePlan::Segment& stretch;  // blanks behind its visible end get no ground

        const TextStyle& style() const { return *span.item->style; }
    };

    template <class Visit>
    void forEachPiece(Visit visit) const {
        for (const LinePlan::Segment& segment : line_.segments) {
            for (std::size_t first = segment.first, end; first < segment.end; first = end) {
                end = endOfPiece(first, segment.end);
                visit(Piece{text_.spanOf(first), first, end, segment});
            }
        }
    }

    /// An anchor doesn't part the text around it.
    std::size_t endOfPiece(std::size_t first, std::size_t limit) const {
        const Span& span = text_.spanOf(first);
        std::size_t end = first + 1;
        for (std::size_t next = end; next < limit; ++next) {
            const Span& other = text_.spanOf(next);
            if (&other == &span || isSameText(span, other)) {
                end = next + 1;
            } else if (!span.face || !std::holds_alternative<Anchor>(other.item->content)) {
                break;
            }
        }
        return end;
    }

    Rect areaOf(std::size_t first, std::size_t end, const Extent& extent) const {
        if (first >= end) return {};
        const LinePlan::Place &one = line_[first], &other = line_[end - 1];
        const Length left = std::min(one.x, other.x), right = std::max(one.x + one.width, other.x + other.width);
        return {left, height_.baseLine - extent.ascent, right - left, extent.height()};
    }
    Rect areaOf(const Piece& piece) const {
        return areaOf(piece.first, std::min(piece.end, piece.stretch.visibleEnd), piece.span.extent);
    }

    /// What is underlined at the line's end, up to the margin. A single blank there isn't meant to be seen.
    Rect underlinedBlanks(const Piece& piece) const {
        const LinePlan::Segment& stretch = piece.stretch;
        const std::size_t first = std::max(piece.first, stretch.visibleEnd);
        if (!context_.settings.underlinesTrailingBlanks || piece.end < first + 2) return {};
        const Rect blanks = areaOf(first, piece.end, {});
        const bool isBackward = text_.style().rightToLeft;
        const Length left = isBackward ? std::max(blanks.x, space_.width - stretch.right) : blanks.x;
        const Length right = isBackward ? blanks.right() : std::min(blanks.right(), stretch.right);
        return {left, 0, right - left, 0};
    }

    void addGround(const Piece& piece) {
        const std::optional<Color> color = piece.style().highlight ? piece.style().highlight : piece.style().shading;
        if (!color || areaOf(piece).width == 0) return;
        Rect area = areaOf(piece);
        const Length top = std::max<Length>(area.y, 0);
        boxes_.push_back({{area.x, top, area.width, std::min(area.bottom(), height_.height) - top}, Ground{*color}});
    }

    void addContent(const Piece& piece) {
        const Inline::Content& content = piece.span.item->content;
        const LinePlan::Place& place = line_[piece.first];
        const Rect onLine{place.x, 0, 0, height_.height - height_.overhang};
        if (piece.span.face) {
            addAnchors(piece);
            addGlyphs(piece);
            if (place.leader != Leader::none) addLeader(piece, place);
            addLines(piece);
        } else if (piece.span.box) {
            addObject(piece.span, place);
        } else if (const auto* anchor = std::get_if<Anchor>(&content)) {
            addAnchor(*anchor, place);
        } else if (const auto* note = std::get_if<std::shared_ptr<const Footnote>>(&content)) {
            boxes_.push_back({onLine, note->get()});
        } else if (std::holds_alternative<NoteSeparator>(content)) {
            constexpr Border rule{LineKind::single, points(0.5)};
            boxes_.push_back({{place.x, (onLine.height - rule.width) / 2, place.width, rule.width}, Rule{rule}});
        }
        if (piece.span.item->link && areaOf(piece).width > 0)
            boxes_.push_back({areaOf(piece), LinkArea{piece.span.item->link}});
    }

    void addAnchor(const Anchor& anchor, const LinePlan::Place& place) {
        boxes_.push_back({{place.x, 0, 0, height_.height - height_.overhang}, &anchor});
    }

    /// Those between the text of a piece.
    void addAnchors(const Piece& piece) {
        if (text_[piece.first].span == text_[piece.end - 1].span) return;
        for (std::size_t i = piece.first; i < piece.end; ++i)
            if (const auto* anchor = std::get_if<Anchor>(&text_.spanOf(i).item->content)) addAnchor(*anchor, line_[i]);
    }

    void addGlyphs(const Piece& piece) {
        const Span& span = piece.span;
        const bool backward = span.level % 2 != 0;
        const Rect area = areaOf(piece.first, piece.end, {});
        graphics::ShapedRun run{.font = span.face, .embolden = span.embolden, .slant = span.slant};
        run.glyphs.reserve(piece.end - piece.first);
        run.text.reserve(text_.textOf(piece.first, piece.end).size());
        for (std::size_t i = piece.first; i < piece.end; ++i) {
            if (text_[i].kind == Cluster::Kind::softHyphen && line_[i].width == 0) continue;
            const float x = inMillimetres(line_[i].x - area.x);
            const std::span<const Glyph> glyphs = text_.glyphsOf(i);
            for (std::size_t k = 0; k < glyphs.size(); ++k) {
                Glyph& glyph = run.glyphs.emplace_back(glyphs[backward ? glyphs.size() - 1 - k : k]);
                glyph.x += x;
                glyph.textStart = run.text.size();
            }
            run.text += text_.textOf(i, i + 1);
        }
        if (backward) std::ranges::reverse(run.glyphs);
        if (!run.glyphs.empty()) addRun(std::move(run), piece, area.x, area.width);
    }

    void addRun(graphics::ShapedRun run, const Piece& piece, Length x, Length width) {
        const TextStyle& style = piece.style();
        boxes_.push_back(
            {{x, height_.baseLine - piece.span.shift, width, 0},
             Glyphs{std::move(run), &style, piece.span.size, colorOf(style, space_.ground), style.outline}});
    }

    /// The signs stand on one grid, so that those of all lines stand under each other.
    void addLeader(const Piece& piece, const LinePlan::Place& place) {
        const SizedFont& font = *context_.paragraphs.fonts().of(piece.style()).letters;
        const std::string_view sign = signOf(place.leader);
        if (sign.empty()) {
            const TextStyle line{.underline = LineKind::single, .thickUnderline = place.leader == Leader::heavy};
            return addUnderline(runPieceOf(piece, {place.x, 0, place.width, 0}), line, font.font().metrics, boxes_);
        }
        graphics::ShapedRun run = font.shape(sign, graphics::Direction::leftToRight).at(0);
        const Length step = std::max(fromMillimetres(run.width), onePoint);
        const Length first = (place.x / step + 1) * step, count = (place.x + place.width - first) / step;
        const Glyph glyph = run.glyphs.at(0);
        const std::string shown = std::exchange(run.text, {});
        run.glyphs.clear();
        for (Length i = 0; i < count; ++i) {
            Glyph& next = run.glyphs.emplace_back(glyph);
            next.x += inMillimetres(i * step);
            next.textStart = run.text.size();
            run.text += shown;
        }
        if (count > 0) addRun(std::move(run), piece, first, count * step);
    }

    RunPiece runPieceOf(const Piece& piece, const Rect& area) const {
        return {area.x, height_.baseLine - piece.span.shift, area.width, piece.span.size,
                colorOf(piece.style(), space_.ground)};
    }

    void addLines(const Piece& piece) {
        const TextStyle& style = piece.style();
        if (style.underline == LineKind::none && style.strike == TextStyle::Strike::none) return;
        const graphics::FontMetrics& metrics = context_.paragraphs.fonts().of(style).letters->font().metrics;
        addStrike(runPieceOf(piece, areaOf(piece)), style, metrics, boxes_);
        if (!style.underlineWordsOnly) {
            addUnderline(runPieceOf(piece, areaOf(piece)), style, metrics, boxes_);
            return addUnderline(runPieceOf(piece, underlinedBlanks(piece)), style, metrics, boxes_);
        }
        for (std::size_t first = piece.first, end; first < piece.end; first = end + 1) {
            for (end = first; end < piece.end && text_[end].isVisible();) ++end;
            addUnderline(runPieceOf(piece, areaOf(first, end, {})), style, metrics, boxes_);
        }
    }

    void addObject(const Span& span, const LinePlan::Place& place) {
        const double shrinking = shrinkingOf(span, space_);
        const auto shrunk = [&](Length length) { return std::llround(length * shrinking); };
        Box box = shrinking == 1 ? *span.box
                                 : layOutDrawing(*std::get<DrawingBox>(span.box->content).drawing,
                                                 shrunk(span.box->rect.width), shrunk(span.box->rect.height), context_);
        box.rect = box.rect.movedBy(place.x, height_.baseLine - shrunk(span.extent.ascent));
        boxes_.push_back(std::move(box));
    }

    /// Runs that follow each other with the same border share one.
    void addBorders() {
        Border open;
        Boxes areas;
        const auto close = [&] {
            if (open && !areas.empty()) layout::addBorders(boundsOf(areas), {open, open, open, open}, boxes_);
            areas.clear();
        };
        forEachPiece([&](const Piece& piece) {
            if (piece.style().border != open) close();
            open = piece.style().border;
            if (open && areaOf(piece).width > 0) areas.push_back({areaOf(piece)});
        });
        close();
    }

    void addBars() {
        constexpr Border bar{LineKind::single, points(0.5)};
        for (const TabStop& stop : text_.style().tabs) {
            const Length x = text_.style().rightToLeft ? space_.width - stop.position : stop.position;
            if (stop.kind == TabStop::Kind::bar)
                boxes_.push_back({{x, 0, bar.width, height_.height}, Rule{bar, Rule::Course::down}});
        }
    }

    const LinePlan& line_;
    const ShapedParagraph& text_;
    const LineHeight& height_;
    const LineSpace& space_;
    const LayoutContext& context_;
    Boxes boxes_;
};

}  // namespace

Boxes lineBoxes(const LinePlan& line, const LineHeight& height, const LineSpace& space, const LayoutContext& context) {
    return LineBoxes(line, height, space, context).make();
}

}  // namespace folioport::layout
