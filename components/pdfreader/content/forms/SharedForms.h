#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

class GrInterpreter;

/// Runs forms, and lets the device draw again one that comes a further time in the same state, as the crest of a letter
/// does on each page. The first time a form is drawn like any other, the second time it is kept, so one that comes once
/// costs nothing.
class SharedForms {
public:
    /// The state has entered the form.
    void run(GrInterpreter& interpreter, const PdfObject& form);

private:
    struct Known {
        PdfObject form;  // keeps its address from being used again
        bool canBeKept = false;
    };

    /// A text that says all on which the form's drawing depends; nothing for what isn't worth it, or too much to say.
    std::optional<std::string> nameOf(GrInterpreter& interpreter, const PdfObject& form) const;

    static std::uint64_t nextNumber();

    std::uint64_t number_ = nextNumber();           // in each name, since names tell objects by their addresses
    std::unordered_map<std::string, Known> known_;  // that were drawn, by their names
};

}  // namespace folioport::pdfreader
