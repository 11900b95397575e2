#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/mediacontrols/timeline/items/TDorvMarker3.h"

namespace folioport::mediacontrols {

/// Owns markers in the caller's order.
class TDorvMarkers3 {
public:
    using ChangeHandler = std::function<void(TDorvMarker3*)>;

    TDorvMarkers3() = default;
    ~TDorvMarkers3();
    TDorvMarkers3(const TDorvMarkers3&) = delete;
    TDorvMarkers3& operator=(const TDorvMarkers3&) = delete;

    int Count() const { return static_cast<int>(markers_.size()); }
    /// Null for an index that doesn't exist.
    TDorvMarker3* GetMarker(int index) const;
    /// −1 for a marker of another list.
    int IndexOf(const TDorvMarker3* marker) const;

    /// Null for a value that is no number.
    TDorvMarker3* AddMarker(double value);
    /// The last index appends, like all that lie outside.
    TDorvMarker3* InsertMarker(int index, double value);
    void DeleteMarker(int index);
    void Move(int index, int newIndex);
    void Clear();

    /// A bare index: unchecked, and it stays when markers come and go. −1 for none.
    int ActivedMarker() const { return activedMarker_; }
    void SetActivedMarker(int index);

    bool ShowHints = false;

    /// Gets the marker that has changed, or null for a change of the list.
    const ChangeHandler& OnChange() const { return onChange_; }
    void SetOnChange(const ChangeHandler& onChange);

private:
    TDorvMarker3* insert(std::ptrdiff_t index, double value);
    void report(TDorvMarker3* marker) const;

    std::vector<std::unique_ptr<TDorvMarker3>> markers_;
    ChangeHandler onChange_;
    int activedMarker_ = -1;
};

}  // namespace folioport::mediacontrols
