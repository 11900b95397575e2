#pragma once

#include <QString>
#include <cmath>
#include <functional>

#include "app/mediacontrols/timeline/items/callHandler.h"

namespace folioport::mediacontrols {

/// A position with a caption and a hint. Its list tells of its changes, except of those of hint and fixing.
class TDorvMarker3 {
public:
    explicit TDorvMarker3(double value = 0) : value_(value) {}

    double Value() const { return value_; }
    void SetValue(double value) {
        if (std::isfinite(value)) set(value_, value);
    }
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption) { set(caption_, caption); }
    bool Visible() const { return isVisible_; }
    void SetVisible(bool isVisible) { set(isVisible_, isVisible); }
    /// Drawn across the lines too.
    bool FullDraw() const { return isDrawnInFull_; }
    void SetFullDraw(bool isDrawnInFull) { set(isDrawnInFull_, isDrawnInFull); }

    QString Hint;
    /// Can't be dragged; a click moves the position to it.
    bool Fixed = false;

    std::function<void(TDorvMarker3*)> OnChange;

private:
    void set(auto& member, const auto& value) {
        if (member == value) return;
        member = value;
        callHandler(OnChange, this);
    }

    double value_;
    QString caption_;
    bool isVisible_ = true;
    bool isDrawnInFull_ = false;
};

}  // namespace folioport::mediacontrols
