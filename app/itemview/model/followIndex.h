#pragma once

namespace folioport::itemview {

/// Where the element at `index` of a list stands after another, or itself, has come, gone or moved from `oldIndex` to
/// `newIndex`, either of which may be -1. The answer is -1 when it's gone, and for an `index` of -1.
constexpr int followIndex(int index, int oldIndex, int newIndex) {
    if (index < 0 || oldIndex == newIndex) return index;
    if (index == oldIndex) return newIndex;
    if (oldIndex >= 0 && index > oldIndex) --index;
    if (newIndex >= 0 && index >= newIndex) ++index;
    return index;
}

}  // namespace folioport::itemview
