#pragma once

#include <cstdlib>
#include <string>

namespace folioport {

/// Gives an environment variable a value for a while; an empty one counts as none.
class EnvironmentVariable {
public:
    EnvironmentVariable(const char* name, const char* value)
        : name_(name), before_(std::getenv(name) ? std::getenv(name) : "") {
        setenv(name, value, true);
    }
    ~EnvironmentVariable() { setenv(name_, before_.c_str(), true); }

private:
    const char* name_;
    std::string before_;
};

}  // namespace folioport
