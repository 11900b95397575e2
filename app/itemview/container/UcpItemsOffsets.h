#pragma once

namespace folioport::itemview {

/// The free margins around all items of a view. Whoever changes one calls the view's InvalidateViewportParams.
struct UcpItemsOffsets {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;
};

}  // namespace folioport::itemview
