#pragma once

#include <QFlags>
#include <QString>
#include <cstdint>

namespace folioport::controls {

/// How an item or a sub-control is drawn.
enum UcpStateFlag : std::uint8_t { sfSelected = 1, sfFocused = 2, sfActivated = 4, sfDisabled = 8, sfPressed = 16 };
Q_DECLARE_FLAGS(UcpStateFlags, UcpStateFlag)
Q_DECLARE_OPERATORS_FOR_FLAGS(UcpStateFlags)

/// The states' names as they stand in the names of skin rectangles, each followed by a dot: "Selected.Focused.".
QString UcpStateToNamePrefix(UcpStateFlags states);

}  // namespace folioport::controls
