#pragma once

#include <optional>
#include <string>

namespace folioport::pdfreader {

/// In UTF-8. Who doesn't know which of the two a password is gives it as both.
struct Passwords {
    std::optional<std::string> owner;
    std::optional<std::string> user;
};

}  // namespace folioport::pdfreader
