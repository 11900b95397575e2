#pragma once

namespace folioport::mediacontrols {

class TDorvDrawItem3;
class TDorvEnvelope3;

/// Something at a point of a timeline.
struct TimelineObject {
    enum Kind { line = 0, group = 1, selection = 2, envelopeLine = 5, envelopePoint = 6 };

    TDorvDrawItem3* item;  // the selection that has the envelope
    Kind kind;
    TDorvEnvelope3* envelope = nullptr;
};

}  // namespace folioport::mediacontrols
