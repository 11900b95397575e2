/*
 * Stores the styles of a document and works out what a style amounts to with everything it is
 * based on. Each Merge lays an upper style over a lower one, first the part of its parent type and
 * then its own properties. The table follows the BasedOn numbers, merges from the deepest base
 * upwards and keeps the result, so later changes to a style don't reach a result already made.
 */
#include "document/model/tables/RtfStyleTable.h"

#include <algorithm>

#include "document/model/FieldTable.h"
#include "document/model/cells/tableFields.h"
#include "document/model/tables/styleFields.h"

namespace folioport::document {
namespace {

// Longer chains of styles, and circles, are cut here.
constexpr std::size_t deepestBase = 64;

const RtfStyle& baseOf(const RtfStyleTable::Style& style) {
    // The return type is spelled out so that the lambda gives a reference to the stored style and
    // not a copy.
    return std::visit([](const RtfStyle& any) -> const RtfStyle& { return any; }, style);
}

}  // namespace

void RtfStyle::Merge(const RtfStyle& upper) {
    if (!upper.Name.empty()) Name = upper.Name;
    if (!upper.StyleId.empty()) StyleId = upper.StyleId;
    mergeFields(*this, upper);
}

void RtfCharStyle::Merge(const RtfCharStyle& upper) {
    RtfStyle::Merge(upper);
    CharProperty.Merge(upper.CharProperty);
}

void RtfParagraphStyle::Merge(const RtfParagraphStyle& upper) {
    RtfCharStyle::Merge(upper);
    ParagraphProperty.Merge(upper.ParagraphProperty);
}

void RtfTableStyle::Merge(const RtfTableStyle& upper) {
    RtfParagraphStyle::Merge(upper);
    TableProperty.Merge(upper.TableProperty);
    RowProperty.Merge(upper.RowProperty);
    CellProperty.Merge(upper.CellProperty);
    for (std::size_t i = 0; i < Conditions.size(); ++i) {
        if (!upper.Conditions[i]) continue;
        if (!Conditions[i]) {
            Conditions[i] = upper.Conditions[i];
            continue;
        }
        // Copies of a style share their conditions, so the merged one is made as a new object and
        // the shared one stays unchanged.
        auto merged = std::make_shared<RtfTableStyle>(*Conditions[i]);
        merged->Merge(*upper.Conditions[i]);
        Conditions[i] = std::move(merged);
    }
}

RtfTableStyle RtfTableStyle::withConditions(const CellConditionFlags& flags) const {
    RtfTableStyle result = *this;
    // Later conditions win: in a first row that is also an odd band, FirstRow is laid over
    // OddRowBand. The loop reads this style's conditions, since merging may change those of the
    // result.
    for (std::size_t i = 0; i < Conditions.size(); ++i)
        if (Conditions[i] && flags.*conditionFields[i].member) result.Merge(*Conditions[i]);
    return result;
}

void RtfStyleTable::AddItem(Style style) {
    // Each style has its own allocation, so the pointers in the maps survive when the vector
    // grows. The maps keep the number and id that a style has at this moment.
    Style* added = styles_.emplace_back(std::make_unique<Style>(std::move(style))).get();
    const RtfStyle& base = baseOf(*added);
    if (base.StyleNumber.has_value()) byNumber_.try_emplace(*base.StyleNumber, added);
    if (!base.StyleId.empty()) byId_.try_emplace(base.StyleId, added);
}

const RtfStyle* RtfStyleTable::GetStyle(Number styleNumber) const {
    const auto found = styleNumber.has_value() ? byNumber_.find(*styleNumber) : byNumber_.end();
    return found == byNumber_.end() ? nullptr : &baseOf(*found->second);
}

const RtfStyle* RtfStyleTable::GetStyleByName(std::string_view styleId) const {
    const auto found = byId_.find(std::string(styleId));
    return found == byId_.end() ? nullptr : &baseOf(*found->second);
}

RtfStyle* RtfStyleTable::GetStyleByName(std::string_view styleId) {
    // Without as_const this would call itself forever. The styles aren't const objects, so the
    // cast is allowed.
    return const_cast<RtfStyle*>(std::as_const(*this).GetStyleByName(styleId));
}

const RtfStyleTable::Style* RtfStyleTable::resulting(Number styleNumber) const {
    if (!styleNumber.has_value()) return nullptr;
    if (const auto known = resulting_.find(*styleNumber); known != resulting_.end()) return known->second.get();

    // The style and what it is based on, up to a style that is missing or comes a second time.
    std::vector<const Style*> chain;
    for (Number next = styleNumber; next.has_value() && chain.size() < deepestBase;) {
        const auto found = byNumber_.find(*next);
        if (found == byNumber_.end() || std::ranges::find(chain, found->second) != chain.end()) break;
        chain.push_back(found->second);
        next = baseOf(*found->second).BasedOn;
    }
    // Nothing is remembered for an unknown number, so a style added later under it is still found.
    if (chain.empty()) return nullptr;

    // A style takes from a base what both kinds of style have.
    auto result = std::visit([](const auto& style) { return std::make_unique<Style>(std::decay_t<decltype(style)>()); },
                             *chain.front());
    // With 3 based on 2 and 2 based on 1 the chain is 3, 2, 1 and the merging runs 1, 2, 3, so the
    // style itself has the last word.
    for (auto base = chain.rbegin(); base != chain.rend(); ++base)
        std::visit([](auto& lower, const auto& upper) { lower.Merge(upper); }, *result, **base);
    return (resulting_[*styleNumber] = std::move(result)).get();
}

}  // namespace folioport::document
