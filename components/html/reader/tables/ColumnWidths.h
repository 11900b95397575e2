#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "components/html/reader/tables/measureContent.h"

namespace folioport::html {

/// Shares a table's width among its columns, by the widths that are given and the length of their content. Lengths are
/// twips.
class ColumnWidths {
public:
    /// What a cell or a `col` element asks of the columns that it spans.
    struct Wish {
        int column;
        int columns;
        ContentWidths content;
        double given = 0;  // 0 for none
    };

    explicit ColumnWidths(int count);

    void add(const Wish& wish);
    /// The column takes so many parts of the room that all wishes leave.
    void setShare(int column, float share);
    /// Comes behind the last wish.
    void complete();
    /// Of all columns together.
    ContentWidths content() const;
    /// For content in fonts that other machines may lack.
    void reserveRoom() { reserve_ = 1.15; }
    /// Without a given width the table is as wide as its columns and their content ask; never wider than `available`.
    std::vector<std::int32_t> share(std::optional<int> given, int available) const;
    /// Whether share() would answer something else that can be seen if the letters were a little wider or narrower.
    bool dependOnLetters(std::optional<int> given, int available) const;
    /// Whether a table of that width would tear numbers and words, other than a few very long ones.
    bool tearWordsIn(int width) const;

private:
    struct Column {
        double word = 0;
        double unbroken = 0;
        double line = 0;
        double given = 0;
        double share = 0;
    };

    void grant(const Wish& wish);

    std::vector<Column> columns_;
    std::vector<Wish> wideWishes_;  // for several columns; they wait for those for one
    double reserve_ = 1;
    bool hasShares_ = false;
};

}  // namespace folioport::html
