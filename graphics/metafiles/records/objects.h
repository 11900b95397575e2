#pragma once

#include <set>
#include <vector>

#include "graphics/metafiles/device/DeviceState.h"
#include "graphics/metafiles/records/fields.h"

namespace folioport::graphics::metafiles {

/// The objects of a metafile by their numbers. A number outside the table throws DamagedRecord.
class ObjectTable {
public:
    explicit ObjectTable(std::uint16_t size) : objects_(size) {}

    GraphicsObject& operator[](std::uint32_t number);
    /// Gives the object the lowest free number, as WMF has it. The table grows, since headers tell too small sizes.
    void add(GraphicsObject object);
    void remove(std::uint32_t number);

private:
    std::vector<GraphicsObject> objects_;
    std::uint32_t added_ = 0;        // numbers from here on were never given
    std::set<std::uint32_t> freed_;  // of those below
};

/// One of the objects that every device has; nothing for an unknown number.
GraphicsObject stockObject(std::uint32_t number);

/// WMF has the fields of 16 bits and a name in the font's own character set, EMF 32 bits and UTF-16.
LogicalFont readFont(Record& record, Precision precision);

}  // namespace folioport::graphics::metafiles
