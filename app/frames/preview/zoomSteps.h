#pragma once

namespace folioport::window {

/// The sizes that zooming in and out goes through, in percent.
inline constexpr int zoomSteps[] = {25, 33, 50, 67, 75, 100, 125, 150, 200, 300, 400};

}  // namespace folioport::window
