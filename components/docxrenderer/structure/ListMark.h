#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "components/docxrenderer/text/Line.h"
#include "platform/text/NumberFormat.h"

namespace folioport::docxrenderer {

/// What stands before the text of a list item.
struct ListMark {
    /// What all marks of one list have in common.
    struct Form {
        NumberFormat format = NumberFormat::Bullet;
        std::string before;  // the number; all of a bullet
        std::string after;

        auto operator<=>(const Form&) const = default;
    };

    Form form;
    int value = 0;
    std::size_t length = 0;  // in bytes
    RunFormat format;
    Extent place;          // as read
    double textStart = 0;  // as read

    bool isNumber() const { return form.format != NumberFormat::Bullet; }
};

/// For each of the lines of a column, the mark that makes it a list item.
std::vector<std::optional<ListMark>> findListMarks(const DrawnPage& page, std::span<const Line> lines);

bool beginsWithBullet(std::string_view text);

/// Takes the mark out of the line's text; its extent and its words stay.
void takeOff(const ListMark& mark, Line& line);

}  // namespace folioport::docxrenderer
