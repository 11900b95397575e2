#pragma once

namespace folioport::window {

/// From now on the start is shown, once it has taken half a second.
void ShowSplash();
/// In percent. It never goes back.
void SetSplashProgress(int value, bool isRelative = false);
void HideSplash();

}  // namespace folioport::window
