#include "app/controls/SkinColors.h"

namespace folioport::controls {

const SkinColors& SkinColors::light() {
    static const SkinColors colors{0xF3F4F6, 0xFFFFFF, 0x1D2129, 0x2563C9, 0xB3261E};
    return colors;
}

const SkinColors& SkinColors::dark() {
    static const SkinColors colors{0x1E2025, 0x282B31, 0xE7E9EE, 0x7FB0FF, 0xFF8A80};
    return colors;
}

}  // namespace folioport::controls
