#pragma once

#include <string>

namespace folioport::pdfreader {

class GrFont;

/// The family and the style of a font, from its name, its flags and its weight.
struct FontFamily {
    explicit FontFamily(const GrFont& font);

    /// As people write it where the family is known here: "Times New Roman". It asks the installed fonts.
    std::string spelling() const;

    std::string name;  // as the PDF spells it
    bool bold;
    bool italic;
};

}  // namespace folioport::pdfreader
