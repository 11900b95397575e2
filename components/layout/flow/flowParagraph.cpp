#include "components/layout/flow/flowParagraph.h"

#include <algorithm>

#include "components/layout/flow/ParagraphBox.h"
#include "components/layout/flow/keeps.h"
#include "components/layout/flow/layOutFloat.h"

namespace folioport::layout {
namespace {

/// Lines at their places, as many as stay in the room.
using Lines = std::vector<Line>;

bool breaksFlow(const Line& line) {
    return line.ending == Line::Ending::columnBreak || line.ending == Line::Ending::pageBreak;
}

class ParagraphLayout {
public:
    ParagraphLayout(const Neighbours& paragraph, TextPosition from, Length gap, const Slot& slot, const Space& space,
                    const LayoutContext& context)
        : paragraph_(paragraph),
          style_(*paragraph.self->style),
          shaped_(context.paragraphs.shaped(*paragraph.self, context)),
          box_(paragraph),
          from_(from),
          gap_(gap),
          slot_(slot),
          space_(space),
          context_(context) {}

    Flowed flow() const {
        Lines lines = setLines(slot_.floats);
        Exclusions around = slot_.floats;
        Boxes floats = setFloats(lines, around);
        if (around.all().size() > slot_.floats.all().size()) wrapAroundOwnFloats(lines, floats, around);
        return lines.empty() ? Flowed{.next = BreakToken{.text = from_, .cause = BreakToken::Cause::full}}
                             : assemble(std::move(lines), std::move(floats));
    }

private:
    bool begins() const { return from_ == TextPosition{}; }
    Length firstLineTop() const { return slot_.top + gap_ + (begins() ? box_.above() : 0); }

    /// When the floats push an anchor out of the room, the paragraph begins in the next one; in an empty column, the
    /// anchor's line does, unless it is the first.
    void wrapAroundOwnFloats(Lines& lines, Boxes& floats, Exclusions& around) const {
        Lines wrapped = setLines(around);
        Boxes anchored = setFloats(wrapped, around);
        if (anchored.size() >= floats.size()) {
            lines = std::move(wrapped);
            floats = std::move(anchored);
        } else if (!slot_.mustTake) {
            lines.clear();
        } else {
            std::size_t kept = 0;
            for (std::size_t anchors = 0; (anchors += lines[kept].floats.size()) <= anchored.size();) ++kept;
            lines.resize(std::max<std::size_t>(kept, 1));
            around = slot_.floats;
            floats = setFloats(lines, around);
        }
    }

    Lines setLines(const Exclusions& floats) const {
        Lines lines;
        Length y = firstLineTop();
        for (TextPosition position = from_;; position = lines.back().end) {
            Line line = setBetween(floats, position, y);
            if (!fits(line)) {
                if (lines.empty() && slot_.mustTake) return {setFree(position, y, {})};
                lines.resize(
                    linesThatStay(style_, {lines.size(), line.isLast, begins(), slot_.mustTake, controlsWidows()}));
                return lines;
            }
            y = clearedBelow(line, floats);
            lines.push_back(std::move(line));
            if (lines.back().isLast || breaksFlow(lines.back())) return lines;
        }
    }

    /// In the cells of mode 14 paragraphs break after any line.
    bool controlsWidows() const {
        return style_.widowControl && !(space_.story == Space::Story::cell && context_.settings.mode == 14);
    }

    Length borderBelow(const Line& line) const { return line.isLast ? box_.below() : 0; }

    Length overhangOf(const Line& line) const {
        return space_.story == Space::Story::body && borderBelow(line) == 0 ? line.overhang : 0;
    }

    bool fits(const Line& line) const {
        return line.box.rect.bottom() + borderBelow(line) - overhangOf(line) <= slot_.bottom;
    }

    /// The line at `y`, or at the first height below it where the floats leave it room. `band` is the strip across the
    /// space in which it is tried: that only grows or moves down, so in the end it lies below all floats.
    Line setBetween(const Exclusions& floats, TextPosition position, Length y) const {
        Line line = setFree(position, y, {});
        if (floats.all().empty()) return line;
        for (Rect band{0, y, space_.width, std::max<Length>(line.box.rect.height - line.overhang, 1)};;) {
            constexpr double costOfFloat = 20;
            context_.work.count(costOfFloat * floats.all().size());
            const auto free = floats.freeStretches(band);
            if (!free) {
                line.box.rect.y = band.y;
                return line;
            }
            if (!free->empty()) {
                Line narrow = setFree(position, band.y, *free);
                const Length height = narrow.box.rect.height - narrow.overhang;
                if (!narrow.cramped && height <= band.height) return narrow;
                if (!narrow.cramped) {
                    band.height = height;
                    continue;
                }
            }
            band.y = floats.nextChange(band);
        }
    }

    Line setFree(TextPosition position, Length y, std::span<const Stretch> free) const {
        const bool inBody = space_.story == Space::Story::body;
        const LineSpace room{.width = space_.width,
                             .free = free,
                             .paper = space_.paper,
                             .margins = space_.margins,
                             .gridPitch = space_.gridPitch,
                             .ground = style_.shading ? style_.shading : space_.ground,
                             .inBody = inBody,
                             .inCell = space_.story == Space::Story::cell};
        Line line = setLine(*shaped_, position, room, context_);
        line.box.rect.y = y;
        std::get<Group>(line.box.content).role =
            inBody && !style_.suppressLineNumbers ? Group::Role::numberedLine : Group::Role::line;
        return line;
    }

    Length clearedBelow(const Line& line, const Exclusions& floats) const {
        const Length left = line.clearLeft ? 0 : space_.width - 1, right = line.clearRight ? space_.width : 1;
        Rect band{left, line.box.rect.bottom(), right - left, 1};
        while ((line.clearLeft || line.clearRight) && floats.touches(band)) band.y = floats.nextChange(band);
        return band.y;
    }

    Boxes setFloats(const Lines& lines, Exclusions& around) const {
        Boxes floats;
        for (const Line& line : lines) {
            for (const auto& [source, x] : line.floats) {
                const AnchorPlace anchor{slot_.anchorTop, {x, line.box.rect.y, 0, line.box.rect.height}};
                floats.push_back(layOutFloat(*source, anchor, space_, around, context_));
                around.add(placedOf(floats.back()));
            }
        }
        return floats;
    }

    Flowed assemble(Lines lines, Boxes floats) const {
        Line& last = lines.back();
        Flowed flowed{.height = last.box.rect.bottom() + borderBelow(last), .overhang = overhangOf(last)};
        if (last.isLast) flowed.spaceAfter = spaceAfter(paragraph_, space_.story);
        std::get<Group>(last.box.content).spaceAfter = flowed.spaceAfter;
        if (!last.isLast || breaksFlow(last)) flowed.next = tokenAfter(last);

        const Length top = lines.front().box.rect.y - (begins() ? box_.above() : 0);
        const Length bottom = std::max(flowed.height, last.isLast && paragraph_.isLast ? space_.leastBottom : 0);
        box_.draw({top, bottom, slot_.top > 0 ? gap_ : 0, begins(), last.isLast}, space_.width, flowed.boxes);
        for (Line& line : lines) flowed.boxes.push_back(std::move(line.box));
        for (Box& box : floats) {
            flowed.floats.push_back(placedOf(box));
            flowed.boxes.push_back(std::move(box));
        }
        return flowed;
    }

    static BreakToken tokenAfter(const Line& line) {
        using Cause = BreakToken::Cause;
        BreakToken token = line.isLast ? BreakToken{.block = 1} : BreakToken{.text = line.end};
        token.cause = !breaksFlow(line)                        ? Cause::full
                      : line.ending == Line::Ending::pageBreak ? Cause::pageBreak
                                                               : Cause::columnBreak;
        return token;
    }

    const Neighbours& paragraph_;
    const ParagraphStyle& style_;
    std::shared_ptr<const ShapedParagraph> shaped_;
    ParagraphBox box_;
    TextPosition from_;
    Length gap_;
    const Slot& slot_;
    const Space& space_;
    const LayoutContext& context_;
};

}  // namespace

Flowed flowParagraph(const Neighbours& paragraph, TextPosition from, Length gap, const Slot& slot, const Space& space,
                     const LayoutContext& context) {
    context.checkpoint();
    return ParagraphLayout(paragraph, from, gap, slot, space, context).flow();
}

}  // namespace folioport::layout
