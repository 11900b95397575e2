#include "components/layout/text/LineHeight.h"

#include <algorithm>

#include "components/layout/text/fillStretch.h"

namespace folioport::layout {
namespace {

/// What is on a line. A multiple applies to the text alone.
struct LineContent {
    Extent all, text;
};

LineContent contentOf(const LinePlan& line, bool hasMark, const LineSpace& space) {
    Extent text, label, objects, invisible;
    const Span* last = nullptr;
    for (std::size_t i = line.first; i < line.end(); ++i) {
        const Cluster& cluster = line.text[i];
        const Span& span = line.text.spanOf(i);
        if (&span == last || cluster.kind == Cluster::Kind::mark) continue;
        if (cluster.isVisible()) last = &span;
        if (!cluster.isVisible()) {
            if (!span.inLabel) invisible.include(span.extent);
        } else if (span.box) {
            objects.include({std::llround(span.extent.ascent * shrinkingOf(span, space)), span.extent.descent});
        } else {
            span.inLabel ? label.include({span.extent.ascent, 0}) : text.include(span.extent);
        }
    }
    if (hasMark || invisible.height() == 0) invisible.include(line.text.markExtent());

    LineContent content{objects, text.height() > 0 ? text : invisible};
    content.all.include(label);
    if (text.height() > 0) {
        content.all.include(text);
    } else {  // a tiny drawing makes the line no lower than its mark
        const Length ascent = std::max(objects.ascent, invisible.ascent);
        content.all.include({ascent, invisible.height() - ascent});
    }
    return content;
}

}  // namespace

LineHeight heightOf(const LinePlan& line, bool hasMark, const LineSpace& space) {
    using LineRule = ParagraphStyle::LineRule;
    const ParagraphStyle& style = line.text.style();
    if (style.lineRule == LineRule::exactly) return {style.lineHeight, style.lineHeight * 4 / 5};

    const auto [all, text] = contentOf(line, hasMark, space);
    const double multiple = style.lineRule == LineRule::multiple ? style.lineMultiple : 1;
    LineHeight result{all.height(), all.ascent};
    if (space.gridPitch > 0 && style.snapToGrid) {
        const Length pitches = (all.height() + space.gridPitch - 1) / space.gridPitch;
        result.height = std::max<Length>(pitches * space.gridPitch, std::llround(multiple * space.gridPitch));
        result.baseLine += (result.height - all.height()) / 2;
    } else {
        const Length added = std::llround((multiple - 1) * text.height());
        result.height = std::max<Length>(result.height + added, 0);
        (added > 0 ? result.overhang : result.baseLine) += added;
    }
    if (style.lineRule == LineRule::atLeast && result.height < style.lineHeight) {
        result.baseLine += style.lineHeight - result.height;
        result.height = style.lineHeight;
    }
    return result;
}

}  // namespace folioport::layout
