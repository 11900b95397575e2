#include "components/docxrenderer/structure/runningHeads.h"

#include <algorithm>
#include <iterator>
#include <ranges>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// How many of the lines, which begin at one edge of the page, are running heads. `depthOf` tells from where to where a
/// box lies, measured from that edge.
std::size_t countApart(std::ranges::random_access_range auto lines, const std::vector<Block>& blocks, double pageHeight,
                       auto depthOf) {
    const double zone = threshold::runningHeadShare * pageHeight;
    double blocksBegin = pageHeight;
    for (const Block& block : blocks)
        if (!block.floats && depthOf(block.box).right > zone)
            blocksBegin = std::min(blocksBegin, depthOf(block.box).left);

    std::size_t apart = 0;
    for (std::size_t count = 1; count <= lines.size(); ++count) {
        const Line& line = lines[count - 1];
        if (depthOf(line.box).centre() > zone) break;
        const double restBegins =
            count < lines.size() ? std::min(blocksBegin, depthOf(lines[count].box).left) : blocksBegin;
        if (restBegins < pageHeight && restBegins - depthOf(line.box).right >= threshold::runningHeadGapEm * line.size)
            apart = count;
    }
    return apart;
}

std::vector<Line> takeLines(std::vector<Line>& lines, std::vector<Line>::iterator first,
                            std::vector<Line>::iterator end) {
    std::vector<Line> taken(std::make_move_iterator(first), std::make_move_iterator(end));
    lines.erase(first, end);
    return taken;
}

}  // namespace

std::vector<Line> takeRunningHeads(Region& region, double pageHeight) {
    const auto fromTop = [](const graphics::Box& box) { return Extent{box.y, box.bottom()}; };
    const std::ptrdiff_t count = countApart(std::span(region.lines), region.blocks, pageHeight, fromTop);
    return takeLines(region.lines, region.lines.begin(), region.lines.begin() + count);
}

std::vector<Line> takeRunningFeet(Region& region, double pageHeight, double lowest) {
    const auto fromBottom = [&](const graphics::Box& box) {
        return Extent{pageHeight - box.bottom(), pageHeight - box.y};
    };
    const std::ptrdiff_t count = countApart(region.lines | std::views::reverse, region.blocks, pageHeight, fromBottom);
    const auto first = std::find_if(region.lines.begin(), region.lines.end() - count,
                                    [&](const Line& line) { return line.box.bottom() > lowest; });
    return takeLines(region.lines, first, region.lines.end());
}

}  // namespace folioport::docxrenderer
