/*
 * Owns the markers of a list and reports changes through one handler, which each marker shares.
 * Changes to a single marker pass that marker, while deleting, clearing and activating pass null.
 * Removed markers lose their handler and go through KeepDeleted, so code that is still using one
 * during a call can finish.
 */
#include "app/mediacontrols/timeline/items/TDorvMarkers3.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/mediacontrols/timeline/items/callHandler.h"

namespace folioport::mediacontrols {

namespace {

// Also when a handler still holds it, the marker no longer tells of its changes.
void releaseMarker(std::unique_ptr<TDorvMarker3> marker) {
    marker->OnChange = nullptr;
    KeepDeleted::release(std::move(marker));
}

}  // namespace

TDorvMarkers3::~TDorvMarkers3() {
    for (auto& marker : markers_) releaseMarker(std::move(marker));
}

TDorvMarker3* TDorvMarkers3::GetMarker(int index) const {
    return index >= 0 && index < Count() ? markers_[static_cast<std::size_t>(index)].get() : nullptr;
}

int TDorvMarkers3::IndexOf(const TDorvMarker3* marker) const {
    auto found = std::ranges::find(markers_, marker, &std::unique_ptr<TDorvMarker3>::get);
    return found == markers_.end() ? -1 : static_cast<int>(found - markers_.begin());
}

TDorvMarker3* TDorvMarkers3::AddMarker(double value) { return insert(Count(), value); }

TDorvMarker3* TDorvMarkers3::InsertMarker(int index, double value) {
    return insert(index >= 0 && index < Count() - 1 ? index : Count(), value);
}

TDorvMarker3* TDorvMarkers3::insert(std::ptrdiff_t index, double value) {
    // An infinite or NaN position adds nothing, so callers must expect null.
    if (!std::isfinite(value)) return nullptr;
    auto marker = std::make_unique<TDorvMarker3>(value);
    TDorvMarker3* added = marker.get();
    added->OnChange = onChange_;
    markers_.insert(markers_.begin() + index, std::move(marker));
    report(added);
    return added;
}

void TDorvMarkers3::DeleteMarker(int index) {
    if (!GetMarker(index)) return;
    auto place = markers_.begin() + index;
    releaseMarker(std::move(*place));
    // The slot is null after the move and must go before the report, or a handler would meet an
    // empty entry.
    markers_.erase(place);
    report(nullptr);
}

void TDorvMarkers3::Move(int index, int newIndex) {
    if (!GetMarker(index) || !GetMarker(newIndex)) return;
    auto from = markers_.begin() + index;
    auto to = markers_.begin() + newIndex;
    // Rotating shifts the markers in between by one: moving 1 to 3 turns A B C D into A C D B.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

void TDorvMarkers3::Clear() {
    // The list is emptied first, so it already counts 0 while its markers are released.
    for (auto& marker : std::exchange(markers_, {})) releaseMarker(std::move(marker));
    report(nullptr);
}

void TDorvMarkers3::SetActivedMarker(int index) {
    if (index == activedMarker_) return;
    activedMarker_ = index;
    report(nullptr);
}

void TDorvMarkers3::SetOnChange(const ChangeHandler& onChange) {
    onChange_ = onChange;
    // Markers hold copies, so existing ones need the new handler too; later ones get it in insert.
    for (auto& marker : markers_) marker->OnChange = onChange;
}

void TDorvMarkers3::report(TDorvMarker3* marker) const { callHandler(onChange_, marker); }

}  // namespace folioport::mediacontrols
