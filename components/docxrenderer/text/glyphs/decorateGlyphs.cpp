#include "components/docxrenderer/text/glyphs/decorateGlyphs.h"

#include "components/docxrenderer/tables/findRules.h"
#include "components/docxrenderer/text/glyphs/GlyphGrid.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// Where a rule lies that is a part of the text: below the base line, in em.
struct Decoration {
    double highest, lowest;
    bool PageGlyph::*flag;
};

constexpr Decoration decorations[] = {
    {-threshold::baseLineNoiseEm, threshold::underlineDepthEm, &PageGlyph::underlined},
    {-threshold::highestStrikeEm, -threshold::lowestStrikeEm, &PageGlyph::struckOut}};

// From the left.
GlyphNumbers glyphsAlong(const DrawnPage& page, GlyphGrid& grid, const graphics::Box& rule, double largestSize,
                         const Decoration& decoration) {
    const double y = rule.centre().y;
    GlyphNumbers found;
    grid.forEachIn({rule.x, y - largestSize, rule.width, 2 * largestSize}, [&](std::uint32_t number) {
        const PageGlyph& glyph = page.glyphs[number];
        const Look& look = page.looks[glyph.look];
        const double depth = (y - glyph.y) / look.size;
        if (look.angle == 0 && look.sight == Look::seen && depth >= decoration.highest && depth <= decoration.lowest &&
            rule.height <= threshold::thickestDecorationEm * look.size)
            found.push_back(number);
    });
    std::ranges::sort(found, {}, [&](std::uint32_t number) { return page.glyphs[number].x; });
    return found;
}

// A rule that goes on under a tab is a border: a document draws no underline there.
bool fillRule(const DrawnPage& page, const GlyphNumbers& glyphs, const graphics::Box& rule) {
    const auto emOf = [&](std::uint32_t number) { return page.looks[page.glyphs[number].look].size; };
    const auto hasInk = [&](std::uint32_t number) { return page.textOf(page.glyphs[number]) != " "; };
    if (std::ranges::none_of(glyphs, hasInk)) return false;
    double reached = page.glyphs[glyphs[0]].x;
    if (std::abs(reached - rule.x) > threshold::decorationEndEm * emOf(glyphs[0])) return false;
    for (const std::uint32_t number : glyphs) {
        const PageGlyph& glyph = page.glyphs[number];
        if (glyph.x - reached > threshold::tabEm * emOf(number)) return false;
        reached = std::max<double>(reached, glyph.x + glyph.advance);
    }
    return std::abs(reached - rule.right()) <= threshold::decorationEndEm * emOf(glyphs.back());
}

/// Whether upright rules stand on both its ends: the lower edge of a form's field is no underline.
bool closesBox(const graphics::Box& rule, const std::vector<Rule>& uprights) {
    const auto standsAt = [&](double x) {
        return std::ranges::any_of(uprights, [&](const Rule& upright) {
            return std::abs(upright.box.centre().x - x) <= threshold::ruleGap &&
                   upright.box.y < rule.y - threshold::ruleGap && upright.box.bottom() >= rule.y - threshold::ruleGap;
        });
    };
    return standsAt(rule.x) && standsAt(rule.right());
}

}  // namespace

void decorateGlyphs(DrawnPage& page) {
    std::vector<Rule> rules = findRules(page);
    std::vector<Rule> uprights;
    std::ranges::copy_if(rules, std::back_inserter(uprights), [](const Rule& rule) { return !rule.isLevel; });
    std::erase_if(rules,
                  [&](const Rule& rule) { return !rule.isLevel || page.marks[rule.marks.front()].use != Mark::art; });
    if (rules.empty() || page.glyphs.empty()) return;

    GlyphGrid grid(page);
    const double largestSize = std::ranges::max_element(page.looks, {}, &Look::size)->size;
    for (const Rule& rule : rules) {
        for (const Decoration& decoration : decorations) {
            const GlyphNumbers glyphs = glyphsAlong(page, grid, rule.box, largestSize, decoration);
            if (!fillRule(page, glyphs, rule.box) || closesBox(rule.box, uprights)) continue;
            for (const std::uint32_t glyph : glyphs) page.glyphs[glyph].*decoration.flag = true;
            take(page, rule);
            break;
        }
    }
}

}  // namespace folioport::docxrenderer
