#pragma once

namespace folioport::pdfreader {

/// Thrown where a segment can't be decoded. It never leaves the loop over the segments.
struct JBIG2Damage {};

inline void requireSoundJBIG2(bool condition) {
    if (!condition) throw JBIG2Damage();
}

}  // namespace folioport::pdfreader
