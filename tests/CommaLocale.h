#pragma once

#include <clocale>
#include <cstdlib>
#include <string>

#include "platform/files/TemporaryFolder.h"
#include "tests/outputOf.h"

namespace folioport {

/// The C library writes numbers with a decimal comma while this lives.
class CommaLocale {
public:
    CommaLocale() {
        made_ = outputOf("localedef -i de_DE -f UTF-8 '" + (locales_.path() / "comma").string() + "'");
        setenv("LOCPATH", locales_.path().c_str(), 1);
        isSet_ = std::setlocale(LC_ALL, "comma");
    }
    ~CommaLocale() {
        std::setlocale(LC_ALL, before_.c_str());
        unsetenv("LOCPATH");
    }

    /// False where the system lacks what it takes; `reason` tells more.
    bool isSet() const { return isSet_; }
    const std::string& reason() const { return made_; }

private:
    const std::string before_ = std::setlocale(LC_ALL, nullptr);
    const TemporaryFolder locales_{{}};
    std::string made_;
    bool isSet_ = false;
};

}  // namespace folioport
