#pragma once

#include <deque>

#include "components/layout/tree/DocumentSource.h"
#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// The text of a section. It is read when the layout asks for it, and never moves until it is let go of.
class SectionText {
public:
    /// Reads on as far as needed.
    bool has(std::size_t index) const {
        while (rest_ && index >= size()) rest_->readOn();
        return index < size();
    }
    const Block& operator[](std::size_t index) const { return blocks_[index - gone_]; }
    /// So many blocks are read.
    std::size_t size() const { return gone_ + blocks_.size(); }

    void beginReading(DocumentSource& source) { rest_ = &source; }
    void endReading() { rest_ = nullptr; }
    Block& add(Block block) { return blocks_.emplace_back(std::move(block)); }

    /// The layout goes on with this block or a later one; in a table with this row.
    void letGoBefore(std::size_t index, std::size_t row) {
        if (auto* table = index < size() ? std::get_if<Table>(&blocks_[index - gone_]) : nullptr)
            table->letGoBefore(row);
        if (index <= gone_ + 1 || std::holds_alternative<std::shared_ptr<const Float>>((*this)[index - 1])) return;
        blocks_.erase(blocks_.begin(), blocks_.begin() + static_cast<std::ptrdiff_t>(index - 1 - gone_));
        gone_ = index - 1;
    }

private:
    DocumentSource* rest_ = nullptr;
    std::deque<Block> blocks_;
    std::size_t gone_ = 0;
};

/// Blocks that are set one below the other: those of a cell, a note or a frame, or the text of a section.
class Story {
public:
    Story(const Blocks& blocks) : blocks_(&blocks) {}
    Story(const SectionText& text) : text_(&text) {}

    bool has(std::size_t index) const { return text_ ? text_->has(index) : index < blocks_->size(); }
    const Block& operator[](std::size_t index) const { return text_ ? (*text_)[index] : (*blocks_)[index]; }

private:
    const Blocks* blocks_ = nullptr;
    const SectionText* text_ = nullptr;
};

}  // namespace folioport::layout
