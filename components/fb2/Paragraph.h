#pragma once

#include <cstdint>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "components/fb2/Pictures.h"

namespace folioport::fb2 {

/// The inline elements that a run stands in.
struct RunFormat {
    enum class Style : std::uint8_t { none, strong, emphasis };
    enum class Position : std::uint8_t { normal, subscript, superscript };

    Style outermost = Style::none;
    bool isStrong = false;
    bool isEmphasis = false;
    bool isStruck = false;
    Position position = Position::normal;
    pugi::xml_attribute link;  // the address, when it stands in a link

    bool operator==(const RunFormat&) const = default;
};

/// The content of one paragraph. White space with a line break or a tab is layout of the source: it becomes one blank,
/// and nothing at the paragraph's ends or beside other blanks.
class Paragraph {
public:
    struct Run {
        RunFormat format;
        std::size_t begin;                 // of its text
        const Picture* picture = nullptr;  // in place of a text
    };

    void clear();
    void addText(std::string_view text, const RunFormat& format);
    void addPicture(const Picture& picture, const RunFormat& format);
    /// Ends the paragraph: nothing may be added afterwards.
    void finish();

    /// Whether there is more than blanks.
    bool hasText() const { return hasText_; }
    bool isEmpty() const { return !hasText_ && !hasPicture_; }

    const std::vector<Run>& runs() const { return runs_; }
    std::string_view text() const { return text_; }
    std::string_view textOf(const Run& run) const;

private:
    void append(std::string_view text, const RunFormat& format);
    void appendLayoutBlank(const RunFormat& format);
    void removeLayoutBlank();

    std::string text_;
    std::vector<Run> runs_;
    bool hasText_ = false;
    bool hasPicture_ = false;
    bool endsWithLayoutBlank_ = false;
};

}  // namespace folioport::fb2
