#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace folioport::html {

/// The content of a style sheet or a picture.
struct Resource {
    std::string bytes;
    std::string charset;  // that its container names; mostly empty
};

/// What a page may read: "data:" addresses, and what the derived class holds. Nothing comes from a network.
class Resources {
public:
    virtual ~Resources() = default;

    /// The name of what `address` means in the page or sheet that is named `base`: the same for all ways to write it,
    /// and in turn the base of the addresses in it. Nothing when it is missing or out of reach.
    std::optional<std::string> find(std::string_view address, std::string_view base) const;
    /// For a name that find() gave; nothing when it can't be read.
    std::optional<Resource> read(const std::string& name) const;

private:
    /// The address is trimmed, not empty and no "data:" address.
    virtual std::optional<std::string> findHeld(std::string_view address, std::string_view base) const = 0;
    virtual std::optional<Resource> readHeld(const std::string& name) const = 0;
};

}  // namespace folioport::html
