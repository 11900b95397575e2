#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {

/// Owns things that have a name(), and finds them by it.
template <class Thing>
class Registry {
public:
    Thing* find(std::string_view name) const {
        const auto entry = things_.find(name);
        return entry == things_.end() ? nullptr : entry->second.get();
    }

    /// Throws invalidObject for none, duplicateRegistration for a name that is taken.
    template <class Kind>
    Kind& add(std::unique_ptr<Kind> thing) {
        require(thing != nullptr, CPdfError::invalidObject);
        require(!find(thing->name()), CPdfError::duplicateRegistration);
        Kind& added = *thing;
        things_.emplace(added.name(), std::move(thing));
        return added;
    }

    /// The first name of `prefix` and a number, from `number` on, that isn't taken.
    std::string freeName(const std::string& prefix, std::size_t number) const {
        while (find(prefix + std::to_string(number))) ++number;
        return prefix + std::to_string(number);
    }

private:
    std::unordered_map<std::string_view, std::unique_ptr<Thing>> things_;  // the keys lie in the things
};

}  // namespace folioport::pdfwriter
