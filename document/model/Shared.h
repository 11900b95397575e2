#pragma once

#include <optional>
#include <string>
#include <utility>

namespace folioport::document {

/// A record that is shared by all copies of its pointer and copied when one of them changes it.
///
/// Reading goes through `*record` and `record->Field`, changing through `record.edit().Field`. The count is a plain
/// integer: a model never leaves its thread. A default `Shared` holds nothing and reads as a default record.
template <class Record>
class Shared {
public:
    Shared() = default;
    Shared(Record record) : box_(new Box{std::move(record)}) {}
    Shared(const Shared& other) noexcept : box_(other.box_) {
        if (box_) ++box_->count;
    }
    Shared(Shared&& other) noexcept : box_(std::exchange(other.box_, nullptr)) {}
    Shared& operator=(Shared other) noexcept {
        std::swap(box_, other.box_);
        return *this;
    }
    ~Shared() {
        if (box_ && --box_->count == 0) delete box_;
    }

    const Record& operator*() const { return box_ ? box_->record : defaultRecord(); }
    const Record* operator->() const { return &**this; }

    /// The record for changing. The reference holds until the pointer is copied.
    Record& edit() {
        if (!box_) {
            box_ = new Box{Record()};
        } else if (box_->count > 1) {
            Box* copy = new Box{box_->record};
            --box_->count;
            box_ = copy;
        } else {
            box_->written.reset();
        }
        return box_->record;
    }

    /// What the document's one writer makes of the record: `make(record)` returns the text and runs once, as long as
    /// `context` stays the same: that stands for whatever else the text depends on. The text is dropped when the record
    /// changes and has no part in comparisons.
    template <class Make>
    const std::string& written(Make&& make, const void* context = nullptr) const {
        if (!box_) box_ = new Box{Record()};
        if (!box_->written || box_->context != context) {
            box_->written = make(std::as_const(box_->record));
            box_->context = context;
        }
        return *box_->written;
    }

    /// The same for all pointers that share one record: a key for maps that find things made from it.
    const void* identity() const { return box_; }

    friend bool operator==(const Shared& left, const Shared& right) {
        return left.box_ == right.box_ || *left == *right;
    }

private:
    struct Box {
        Record record;
        std::optional<std::string> written{};
        const void* context = nullptr;
        std::size_t count = 1;
    };

    static const Record& defaultRecord() {
        static const Record record{};
        return record;
    }

    mutable Box* box_ = nullptr;
};

}  // namespace folioport::document
