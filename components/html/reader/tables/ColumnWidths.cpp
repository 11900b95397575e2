#include "components/html/reader/tables/ColumnWidths.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <span>
#include <utility>

namespace folioport::html {

namespace {

using Widths = std::vector<double>;

constexpr double narrowestColumn = 15;

double sumOf(const Widths& widths) { return std::accumulate(widths.begin(), widths.end(), 0.0); }

/// Moves all widths alike towards their goals, until they are there or their sum is `total`.
void growTowards(Widths& widths, const Widths& goals, double total) {
    const double wanted = sumOf(goals) - sumOf(widths);
    if (wanted <= 0) return;
    const double share = std::clamp((total - sumOf(widths)) / wanted, 0.0, 1.0);
    for (std::size_t column = 0; column < widths.size(); ++column)
        widths[column] += (goals[column] - widths[column]) * share;
}

/// The width at which the widest columns must stop, so that the others keep theirs and all find room.
double fairLimit(Widths widths, double room) {
    std::ranges::sort(widths);
    for (std::size_t wider = widths.size(); const double width : widths) {
        if (width * static_cast<double>(wider) > room) return room / static_cast<double>(wider);
        room -= width;
        --wider;
    }
    return widths.back();
}

/// The edges are rounded, so the sum stays.
std::vector<std::int32_t> scaledTo(const Widths& widths, double total) {
    const double factor = total / sumOf(widths);
    std::vector<std::int32_t> scaled;
    double edge = 0;
    for (const double width : widths) {
        scaled.push_back(std::max<long>(std::lround(edge + width * factor) - std::lround(edge), 1));
        edge += width * factor;
    }
    return scaled;
}

}  // namespace

ColumnWidths::ColumnWidths(int count) : columns_(count, {narrowestColumn, narrowestColumn, narrowestColumn}) {}

void ColumnWidths::add(const Wish& wish) {
    if (wish.columns == 1) return grant(wish);
    wideWishes_.push_back(wish);
}

void ColumnWidths::setShare(int column, float share) {
    columns_[column].share = share;
    hasShares_ |= share > 0;
}

void ColumnWidths::complete() {
    std::ranges::stable_sort(wideWishes_, {}, &Wish::columns);
    for (const Wish& wish : std::exchange(wideWishes_, {})) grant(wish);
}

ContentWidths ColumnWidths::content() const {
    ContentWidths sum;
    for (const Column& column : columns_) {
        sum.word += column.word;
        sum.unbroken += column.unbroken;
        sum.line += column.line;
    }
    sum.letters = sum.word;
    return sum;
}

/// A wish for several columns gives each an equal part of what they lack together.
void ColumnWidths::grant(const Wish& wish) {
    const std::span<Column> columns = std::span(columns_).subspan(wish.column, wish.columns);
    const auto raise = [&](double Column::*width, double wanted) {
        for (const Column& column : columns) wanted -= column.*width;
        for (Column& column : columns) column.*width += std::max(wanted, 0.0) / wish.columns;
    };
    raise(&Column::word, wish.content.word);
    raise(&Column::unbroken, wish.content.unbroken);
    raise(&Column::line, wish.content.line);
    if (wish.columns == 1) raise(&Column::given, wish.given);
}

bool ColumnWidths::dependOnLetters(std::optional<int> given, int available) const {
    constexpr double widestFont = 1.3;
    double wanted = 0;
    for (const Column& column : columns_) wanted += std::max(column.line, column.given);
    if (!given && wanted < available * widestFont) return true;  // the table is as wide as its content
    const std::vector<std::int32_t> widths = share(given, available);
    return !std::ranges::equal(widths, columns_, [](std::int32_t width, const Column& column) {
        return width >= column.unbroken * widestFont;
    });
}

bool ColumnWidths::tearWordsIn(int width) const {
    double wanted = 0;
    for (const Column& column : columns_) wanted += std::min(column.word, width / 4.0);
    return wanted > width;
}

std::vector<std::int32_t> ColumnWidths::share(std::optional<int> given, int available) const {
    Widths words;
    for (const Column& column : columns_) words.push_back(column.word);
    // Long words, as addresses are, may break rather than take the room of all others.
    if (sumOf(words) > available && words.size() > 1) {
        for (double& word : words) word = std::min(word, available / 2.0);
    }
    const double longestWord = fairLimit(words, available);
    Widths widths, unbroken, withGiven, preferred, filling;
    for (const Column& column : columns_) {
        widths.push_back(std::min(column.word, longestWord));
        unbroken.push_back(std::max(widths.back(), column.unbroken));
        withGiven.push_back(std::max(unbroken.back(), column.given));
        preferred.push_back(column.given > 0 ? withGiven.back()
                                             : std::max(unbroken.back(), column.line * (hasShares_ ? reserve_ : 1)));
        const double more = hasShares_ ? column.share * available : column.given > 0 ? 0 : preferred.back() * available;
        filling.push_back(preferred.back() + more);
    }
    const bool areAllGiven = std::ranges::all_of(columns_, [](const Column& column) { return column.given > 0; });
    const double wanted = given ? *given : areAllGiven ? sumOf(withGiven) : sumOf(preferred) * reserve_;
    const double total = std::min<double>(std::max(wanted, sumOf(unbroken)), available);
    for (const Widths* goals : {&unbroken, &withGiven, &preferred, &filling}) growTowards(widths, *goals, total);
    return scaledTo(widths, total);
}

}  // namespace folioport::html
