#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// False for hidden text, and for marks that show nothing.
bool isVisible(const document::ParagraphItem& item);

/// Writes the content of a block. Neighbours share the `fo:basic-link` and the `fo:inline` around them.
class RunWriter {
public:
    explicit RunWriter(Writing& writing) : writing_(writing) {}

    /// The block has the format of its paragraph's mark.
    void begin(const CharFormat& mark) { mark_ = mark; }
    /// `destination` is the attribute of a link, or empty.
    void write(const document::ParagraphItem& item, const std::string& destination);
    /// What is written next has this format and this link.
    void enter(const CharFormat& format, const std::string& destination);
    void end() { enter(mark_, {}); }

private:
    void writeText(std::string_view text);
    void writeSpecial(const document::RtfCharSpecial& special);
    void endInline();

    Writing& writing_;
    CharFormat mark_;
    std::string inline_, link_;  // the attributes of the elements that are open
};

}  // namespace folioport::fo
