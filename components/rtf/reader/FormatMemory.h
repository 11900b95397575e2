#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "components/rtf/modelNames.h"
#include "components/rtf/words/Word.h"
#include "document/model/Shared.h"

namespace folioport::rtf {

/// Remembers what words have made of records.
///
/// Text repeats its formatting all the time. Here the same word on the same record gives the same record again, so that
/// no record is copied twice, runs with equal formatting share one, and writers find what they have made of it.
template <class Record>
class FormatMemory {
public:
    /// A small file has few words, and shouldn't pay for the room of many.
    explicit FormatMemory(std::uint64_t fileSize)
        : entries_(std::bit_ceil(std::clamp<std::uint64_t>(fileSize / bytesPerEntry, 1, mostEntries))) {}

    /// `change(record)` does what the word says; it depends on nothing but the record, the word, its parameter and
    /// `context`.
    template <class Change>
    void apply(Shared<Record>& record, const Word& word, Number parameter, std::uint32_t context, Change&& change) {
        Entry& entry = entries_[slotOf(record.identity(), word, parameter, context)];
        if (entry.word != &word || entry.parameter != parameter || entry.context != context ||
            entry.before.identity() != record.identity()) {
            Shared<Record> after = record;
            change(after);
            entry = {&word, parameter, context, record, std::move(after)};
        }
        record = entry.after;
    }

private:
    struct Entry {
        const Word* word = nullptr;
        Number parameter;
        std::uint32_t context = 0;
        Shared<Record> before;
        Shared<Record> after;
    };

    static constexpr int slotBits = 12;
    static constexpr std::uint64_t mostEntries = 1 << slotBits;
    static constexpr std::uint64_t bytesPerEntry = 16;

    std::size_t slotOf(const void* record, const Word& word, Number parameter, std::uint32_t context) const {
        std::uint64_t hash = reinterpret_cast<std::uintptr_t>(record) ^ (word.id + context);
        hash = (hash + static_cast<std::uint64_t>(parameter.value_or(-1))) * 0x9E3779B97F4A7C15;
        return hash >> (64 - slotBits) & (entries_.size() - 1);
    }

    std::vector<Entry> entries_;
};

}  // namespace folioport::rtf
