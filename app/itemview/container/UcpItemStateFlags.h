#pragma once

#include "app/controls/UcpStateFlags.h"

namespace folioport::itemview {

using controls::UcpStateFlag;
using controls::UcpStateFlags;
using enum controls::UcpStateFlag;

/// The names that items use for the same states.
using UcpItemStateFlags = UcpStateFlags;
inline constexpr UcpStateFlag isSelected = sfSelected, isFocused = sfFocused, isActivated = sfActivated,
                              isDisabled = sfDisabled, isPressed = sfPressed;
inline QString ItemStateToNamePrefix(UcpItemStateFlags states) { return UcpStateToNamePrefix(states); }

}  // namespace folioport::itemview
