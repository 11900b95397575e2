#pragma once

#include <string>

#include "platform/object/Failure.h"

namespace folioport::utils {

/// The errors that have a number, each with its result code and its usual message.
class CKwATLError {
public:
    enum Number { none = 0, memory = 2, fileFormat = 4, unexpected = -1 };

    /// An unknown number is an unexpected error. The cause, where one is known, comes after the message.
    static Failure Error(int number, const std::string& cause = {});
};

}  // namespace folioport::utils
