/*
 * Converts the handles of preset shapes to adjust values and back, with one table of linear rules
 * for both directions. A rule names its presets, the handle, the adjust value and the side that
 * stretches it; each function goes through the whole table, as a preset with several handles has
 * several rules. Presets without a rule get no handles, and their adjust values stay as they are.
 */
#include "document/model/drawings/presetHandles.h"

#include <ranges>

#include "document/model/FieldTable.h"
#include "document/model/drawings/presetNames.h"

namespace folioport::document {
namespace {

// The side of the box along which an adjust value is stretched, where that matters.
enum class Along { any, width, height };

// handle = (adjust value - origin) × factor, both as shares.
struct HandleRule {
    // Names with single spaces between them.
    std::string_view presets;
    const char* handle;
    // An index into RtfShape::AdjustValues, from 0, so 0 is AdjustValue and 1 is Adjust2Value.
    std::size_t adjustValue;
    double origin, factor;
    Along along;
    // What stands in for a missing value, in the units of either side. The two needn't convert
    // into each other: for the first handle of the callouts, 1350 would give -43750, not -20833.
    int usualHandle, usualAdjustValue;

    bool holdsFor(std::string_view preset) const {
        // Whole names are compared, so star4 isn't found in star24.
        return std::ranges::any_of(std::views::split(presets, ' '),
                                   [&](const auto& name) { return std::ranges::equal(name, preset); });
    }
    // How much a handle changes over the full side of the square. It can't be 0, since no factor
    // in the table is 0 and the stretch is at least 1; setAdjustValues divides by it.
    double handlesPerShare(double width, double height) const {
        constexpr double wholeHandle = 100'000;
        const double shorter = std::min(width, height);
        // In a box of 200 by 100, a rule along the width stretches by 2 and one along the height
        // by 1. A box without a size doesn't stretch.
        const double stretch =
            along == Along::any || shorter <= 0 ? 1 : (along == Along::width ? width : height) / shorter;
        return factor * stretch * wholeHandle;
    }
};

// The order of the numbers may differ between the two sides: for rightArrow, adj2 comes from the
// first adjust value and adj1 from the second.
constexpr HandleRule handleRules[] = {
    {"roundRect bracketPair plaque", "adj", 0, 0, 1, Along::any, 16667, 3600},
    {"plus cube donut", "adj", 0, 0, 1, Along::any, 25000, 5400},
    {"triangle", "adj", 0, 0, 1, Along::any, 50000, 10800},
    {"octagon", "adj", 0, 0, 1, Along::any, 29289, 6326},
    {"parallelogram hexagon", "adj", 0, 0, 1, Along::width, 25000, 5400},
    {"can", "adj", 0, 0, 1, Along::height, 25000, 5400},
    {"homePlate chevron", "adj", 0, 1, -1, Along::width, 50000, 16200},
    {"star4", "adj", 0, 0.5, -1, Along::any, 12500, 8100},
    {"star8 star16 star24 star32", "adj", 0, 0.5, -1, Along::any, 37500, 2700},
    {"rightArrow notchedRightArrow stripedRightArrow", "adj2", 0, 1, -1, Along::width, 50000, 16200},
    {"leftArrow leftRightArrow", "adj2", 0, 0, 1, Along::width, 50000, 5400},
    {"downArrow", "adj2", 0, 1, -1, Along::height, 50000, 16200},
    {"upArrow", "adj2", 0, 0, 1, Along::height, 50000, 5400},
    {"rightArrow notchedRightArrow stripedRightArrow leftArrow leftRightArrow downArrow upArrow", "adj1", 1, 0.5, -2,
     Along::any, 50000, 5400},
    {"upDownArrow", "adj1", 0, 0.5, -2, Along::any, 50000, 5400},
    {"upDownArrow", "adj2", 1, 0, 1, Along::height, 50000, 4320},
    {"wedgeRectCallout wedgeRoundRectCallout wedgeEllipseCallout cloudCallout", "adj1", 0, 0.5, 1, Along::any, -20833,
     1350},
    {"wedgeRectCallout wedgeRoundRectCallout wedgeEllipseCallout cloudCallout", "adj2", 1, 0.5, 1, Along::any, 62500,
     25920},
    {"leftBracket rightBracket", "adj", 0, 0, 1, Along::height, 8333, 1800},
    {"leftBrace rightBrace", "adj1", 0, 0, 1, Along::height, 8333, 1800},
    {"bentConnector3 bentConnector4 bentConnector5 curvedConnector3 curvedConnector4 curvedConnector5", "adj1", 0, 0, 1,
     Along::any, 50000, 10800},
    {"bentConnector4 bentConnector5 curvedConnector4 curvedConnector5 leftBrace rightBrace", "adj2", 1, 0, 1,
     Along::any, 50000, 10800},
    {"bentConnector5 curvedConnector5", "adj3", 2, 0, 1, Along::any, 50000, 10800},
};

}  // namespace

std::map<std::string, double> presetHandlesOf(const RtfShape& shape, double width, double height) {
    std::map<std::string, double> handles;
    const std::string_view preset = nameOf(presetNames, shape.ShapeType);
    for (const HandleRule& rule : handleRules) {
        if (preset.empty() || !rule.holdsFor(preset)) continue;
        // For a parallelogram of 200 by 100, 5400 is a share of 0.25, and × 1 × 2 × 100,000 that
        // gives a handle of 50,000. As a double, the place isn't cut to a whole number by the
        // division.
        const auto place =
            static_cast<double>((shape.*RtfShape::AdjustValues[rule.adjustValue]).value_or(rule.usualAdjustValue));
        handles[rule.handle] = (place / figureSpace - rule.origin) * rule.handlesPerShare(width, height);
    }
    return handles;
}

// Inverts presetHandlesOf: the handle of 50,000 above, divided by 200,000, gives 0.25 and so 5400.
// It goes by the Preset, not by the ShapeType, and overwrites adjust values for which a rule
// holds, also where the handle is missing and the usual one serves.
void setAdjustValues(RtfShape& shape, double width, double height) {
    for (const HandleRule& rule : handleRules) {
        if (!rule.holdsFor(shape.Preset)) continue;
        const double handle = shape.Handles.contains(rule.handle) ? shape.Handles.at(rule.handle) : rule.usualHandle;
        shape.*RtfShape::AdjustValues[rule.adjustValue] =
            inFigureSpace(handle / rule.handlesPerShare(width, height) + rule.origin);
    }
}

}  // namespace folioport::document
