#include "components/layout/pages/HeadersAndFooters.h"

#include <algorithm>
#include <utility>

namespace folioport::layout {
namespace {

const Blocks* storyOf(const Section::Stories& stories, bool titlePage, bool evenPage) {
    return (titlePage ? stories.first : evenPage ? stories.even : stories.other).get();
}

Flowed flowStory(const Blocks* story, Length top, const PageGeometry& geometry, const LayoutContext& context) {
    if (!story) return {.height = top};
    const Space page{.story = Space::Story::headerOrFooter,
                     .ground = context.settings.pageColor,
                     .paper = geometry.paper,
                     .margins = geometry.margins,
                     .oddPage = geometry.oddPage};
    Flowed flowed =
        flowBlocks(*story, {}, page.within({geometry.margins.x, top, geometry.margins.width, unbounded}), context);
    flowed.moveBy(geometry.margins.x, top);
    return flowed;
}

void addStory(Flowed story, PageFrame& frame) {
    std::ranges::move(story.boxes, std::back_inserter(frame.boxes));
    for (const PlacedFloat& placed : story.floats) frame.floats.add(placed);
}

}  // namespace

PageFrame HeadersAndFooters::frameOf(const Section& section, bool firstOfSection, const PageGeometry& geometry) {
    if (firstOfSection && section.titlePage) return set(section, true, geometry);
    if (std::exchange(section_, &section) != &section) withoutFields_.clear();
    if (const auto known = withoutFields_.find(geometry.oddPage); known != withoutFields_.end()) return known->second;

    const std::size_t questions = numbers_.questions();
    PageFrame frame = set(section, false, geometry);
    if (numbers_.questions() == questions) withoutFields_[geometry.oddPage] = frame;
    return frame;
}

/// The stories are set once to see what they leave for the body, and those with floats again: floats count from that.
PageFrame HeadersAndFooters::set(const Section& section, bool titlePage, const PageGeometry& geometry) const {
    const bool evenPage = context_.settings.evenAndOddHeaders && !geometry.oddPage;
    const Blocks* headerStory = storyOf(section.headers, titlePage, evenPage);
    const Blocks* footerStory = storyOf(section.footers, titlePage, evenPage);
    const Length footerBottom = geometry.paper.height - section.footerDistance;
    Flowed header = flowStory(headerStory, section.headerDistance, geometry, context_);
    Flowed footer = flowStory(footerStory, footerBottom, geometry, context_);
    const Length footerHeight = footer.height + footer.spaceAfter - footerBottom;
    footer.moveBy(0, -footerHeight);

    const Rect& margins = geometry.margins;
    const Length room = std::min(leastRoom, margins.height);
    PageFrame frame{.bodyTop = margins.y, .bodyBottom = margins.bottom()};
    if (headerStory && section.margins.top >= 0)
        frame.bodyTop = std::clamp(header.height + header.spaceAfter, margins.y, margins.bottom() - room);
    if (footerStory && section.margins.bottom >= 0)
        frame.bodyBottom = std::clamp(footerBottom - footerHeight, frame.bodyTop + room, margins.bottom());

    PageGeometry pushed = geometry;
    pushed.margins = frame.bodyIn(margins);
    if (!header.floats.empty()) header = flowStory(headerStory, section.headerDistance, pushed, context_);
    if (!footer.floats.empty()) footer = flowStory(footerStory, footerBottom - footerHeight, pushed, context_);
    addStory(std::move(header), frame);
    addStory(std::move(footer), frame);
    return frame;
}

}  // namespace folioport::layout
