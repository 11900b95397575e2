#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

namespace folioport::pdfreader {

class GrInterpreter;
class PdfObject;

/// Runs forms, and lets the device draw again one that comes a further time in the same state, as the crest of a letter
/// does on each page. The first time a form is drawn like any other, the second time it is kept, so one that comes once
/// costs nothing.
class SharedForms {
public:
    /// The state has entered the form.
    void run(GrInterpreter& interpreter, const PdfObject& form);

private:
    /// A text that says all on which the form's drawing depends; nothing for what isn't worth it, or too much to say.
    std::optional<std::string> nameOf(GrInterpreter& interpreter, const PdfObject& form) const;

    const std::uint64_t number_ = nextNumber();  // of these caches, whose objects the names tell by their addresses
    std::unordered_map<std::string, bool> canBeKept_;  // of forms that were drawn, by their names

    static std::uint64_t nextNumber();
};

}  // namespace folioport::pdfreader
