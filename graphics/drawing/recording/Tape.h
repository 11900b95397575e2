#pragma once

#include <cstring>
#include <memory>
#include <span>
#include <string>
#include <type_traits>
#include <vector>

namespace folioport::graphics {

/// Values one behind the other, without gaps; a Reader takes them off in the same order. Shared objects are kept, not
/// copied.
class Tape {
public:
    class Reader {
    public:
        explicit Reader(const Tape& tape) : rest_(tape.bytes_), nextShared_(tape.shared_.begin()) {}

        bool atEnd() const { return rest_.empty(); }

        template <class Value>
        requires std::is_trivially_copyable_v<Value>
        void take(Value& value) { takeBytes(&value, sizeof value); }

        template <class List>
        requires requires(List list) { list.resize(0); }
        void take(List& list) {
            list.resize(next<std::uint32_t>());
            takeBytes(list.data(), list.size() * sizeof list[0]);
        }

        template <class Object>
        void take(std::shared_ptr<const Object>& object) {
            object = std::static_pointer_cast<const Object>(*nextShared_++);
        }

        template <class Value>
        Value next() {
            Value value{};
            take(value);
            return value;
        }

    private:
        void takeBytes(void* bytes, std::size_t size) {
            if (size > 0) std::memcpy(bytes, rest_.data(), size);
            rest_.remove_prefix(size);
        }

        std::string_view rest_;
        std::vector<std::shared_ptr<const void>>::const_iterator nextShared_;
    };

    template <class Value>
    requires std::is_trivially_copyable_v<Value> &&(!std::ranges::range<Value>)void put(const Value& value) {
        putBytes(&value, sizeof value);
    }

    /// Comes off as a std::string or a std::vector.
    template <std::ranges::contiguous_range List>
    void put(const List& list) {
        put(static_cast<std::uint32_t>(list.size()));
        putBytes(list.data(), list.size() * sizeof list[0]);
    }

    template <class Object>
    void put(const std::shared_ptr<const Object>& object) {
        shared_.push_back(object);
    }

    std::size_t byteSize() const { return bytes_.size() + shared_.size() * sizeof shared_[0]; }

    void shrinkToFit() {
        bytes_.shrink_to_fit();
        shared_.shrink_to_fit();
    }

private:
    void putBytes(const void* bytes, std::size_t size) { bytes_.append(static_cast<const char*>(bytes), size); }

    std::string bytes_;
    std::vector<std::shared_ptr<const void>> shared_;
};

}  // namespace folioport::graphics
