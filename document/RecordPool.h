#pragma once

#include <array>
#include <cstdint>

#include "document/model/FieldTable.h"
#include "document/model/Shared.h"

namespace folioport::document {

/// Finds records again that a reader has made before: files repeat the same formatting for each run, and what a writer
/// remembers of a record is worth most when the runs share it. Keeps a fixed number of records, the latest ones.
template <class Record>
class RecordPool {
public:
    /// Turns the pointer to an equal record from before, if there is one.
    void unify(Shared<Record>& record) {
        std::uint64_t hash = 0;
        for (const Field<Record>& field : FieldTable<Record>::fields)
            hash = (hash ^ static_cast<std::uint64_t>(((*record).*field.member).value_or(-1))) * 0x9E3779B97F4A7C15;
        Shared<Record>& known = records_[hash >> 56];
        if (known == record) {
            record = known;
        } else {
            known = record;
        }
    }

private:
    std::array<Shared<Record>, 256> records_;
};

}  // namespace folioport::document
