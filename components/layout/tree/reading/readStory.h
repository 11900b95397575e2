#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// The children of an element as blocks; `format` holds inside it. Throws Failure when stories are nested too deeply.
Blocks readStory(FoReading& reading, pugi::xml_node node, const Format& format);

/// The same for a note, a frame or a text box, which take nothing from the text around them.
inline Blocks readStory(FoReading& reading, pugi::xml_node node) {
    return readStory(reading, node, reading.formats.of(node, reading.rootFormat));
}

}  // namespace folioport::layout
