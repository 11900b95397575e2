#pragma once

namespace folioport::graphics {

/// What turns the stored pixels of a picture upright, in the order of the members.
struct Orientation {
    bool transposes = false;  // rows become columns
    bool flipsX = false;      // left becomes right
    bool flipsY = false;

    bool isUpright() const { return !transposes && !flipsX && !flipsY; }
};

}  // namespace folioport::graphics
