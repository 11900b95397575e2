#pragma once

#include <string>

#include "document/model/properties/RtfCharProperty.h"

namespace folioport::document {

/// The numbering that a paragraph carries itself, as files had it before there were lists.
struct RtfOldList {
    enum AlignmentCode { Left = 1, Centre, Right };

    Number LevelKind;  // 1 for a bullet
    Number Alignment;
    Number FirstIndent = -360;
    Number LeftIndent = 720;
    std::string TextBefore;
    RtfCharProperty CharProperty;

    bool IsBullet() const { return LevelKind == 1; }
    bool operator==(const RtfOldList&) const = default;
};

}  // namespace folioport::document
