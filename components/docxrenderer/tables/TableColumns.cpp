#include "components/docxrenderer/tables/TableColumns.h"

#include <algorithm>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// The first cell of the row that stands in this place; null for none.
const Extent* cellIn(const std::vector<Extent>& row, Extent place) {
    const auto cell = std::ranges::upper_bound(row, place.left, {}, &Extent::right);
    return cell != row.end() && cell->touches(place) ? &*cell : nullptr;
}

}  // namespace

bool TableColumns::add(std::vector<Extent> cells) {
    if (cells.size() > threshold::mostTableColumns) return false;
    const std::vector<Extent> before = places_;
    const bool hasMost = cells.size() > most_;
    if (hasMost) places_ = cells;
    rows_.push_back(std::move(cells));
    // The cells of a head may all span several columns.
    const auto fits = [&](const std::vector<Extent>& row) { return fit(row, hasMost); };
    if (hasMost ? std::ranges::all_of(rows_, fits) : fits(rows_.back())) {
        most_ = std::max(most_, rows_.back().size());
        return true;
    }
    rows_.pop_back();
    places_ = before;
    return false;
}

void TableColumns::joinLooseWords(double em) {
    const auto isInOneRow = [&](Extent place, Extent reach) {
        return std::ranges::count_if(rows_, [&](const auto& row) {
                   const Extent* cell = cellIn(row, place);
                   return cell && cell->left >= reach.left && cell->right <= reach.right;
               }) <= 1;
    };
    for (std::size_t i = 0; places_.size() > 1 && i < places_.size();) {
        const double before = i > 0 ? places_[i].left - places_[i - 1].right : em;
        const double behind = i + 1 < places_.size() ? places_[i + 1].left - places_[i].right : em;
        if (std::min(before, behind) >= em ||
            !isInOneRow(places_[i], {places_[i].left - before, places_[i].right + behind})) {
            ++i;
            continue;
        }
        if (before < behind) --i;
        places_[i] = places_[i].joined(places_[i + 1]);
        places_.erase(places_.begin() + i + 1);
    }
}

void TableColumns::joinHeads() {
    const auto isOneColumn = [&](Extent before, Extent behind) {
        bool isHead = true, isHeadBehind = true;  // nothing else stands in this place alone
        for (const std::vector<Extent>& row : rows_) {
            const Extent *one = cellIn(row, before), *other = cellIn(row, behind);
            if (one == other) continue;
            if (one && other) return false;
            if (&row != &rows_.front()) (one ? isHead : isHeadBehind) = false;
        }
        return isHead || isHeadBehind;
    };
    for (std::size_t i = 1; i < places_.size();) {
        if (!isOneColumn(places_[i - 1], places_[i])) {
            ++i;
            continue;
        }
        places_[i - 1] = places_[i - 1].joined(places_[i]);
        places_.erase(places_.begin() + i);
    }
}

bool TableColumns::fit(std::span<const Extent> cells, bool mayAllSpan) {
    std::size_t spanning = 0;
    for (const Extent& cell : cells) {
        const auto first = std::ranges::upper_bound(places_, cell.left, {}, &Extent::right);
        if (first == places_.end() || first->left >= cell.right) {
            places_.insert(first, cell);
        } else if (first + 1 != places_.end() && first[1].left < cell.right) {
            ++spanning;
        } else {
            *first = first->joined(cell);
        }
    }
    return spanning < cells.size() || mayAllSpan;
}

}  // namespace folioport::docxrenderer
