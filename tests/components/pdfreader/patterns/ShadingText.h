#pragma once

#include "tests/components/pdfreader/PdfText.h"

// Shadings from their text.

namespace folioport::pdfreader {

inline const std::string redToBlue = "<< /FunctionType 2 /Domain [0 1] /N 1 /C0 [1 0 0] /C1 [0 0 1] >>";
inline const std::string redGreenBlue =
    "<< /FunctionType 3 /Domain [0 1] /Bounds [0.5] /Encode [0 1 0 1] /Functions ["
    "<< /FunctionType 2 /Domain [0 1] /N 1 /C0 [1 0 0] /C1 [0 1 0] >>"
    "<< /FunctionType 2 /Domain [0 1] /N 1 /C0 [0 1 0] /C1 [0 0 1] >> ] >>";

/// Every number of its data is a byte, and a coordinate is that number. `entries` come first, so they count.
inline std::string meshDictionary(int type, const std::string& entries = "") {
    return "<< " + entries + " /ShadingType " + std::to_string(type) +
           " /ColorSpace /DeviceRGB /BitsPerFlag 8 /BitsPerCoordinate 8 /BitsPerComponent 8"
           " /Decode [0 255 0 255 0 1 0 1 0 1] >>";
}

inline std::string meshData(std::initializer_list<std::uint8_t> numbers) { return {numbers.begin(), numbers.end()}; }

/// Flag 0 and the border of a square from 0 to 90, whose right side bulges to the left.
inline const std::string patchBorder =
    meshData({0, 0, 0, 0, 30, 0, 60, 0, 90, 30, 90, 60, 90, 90, 90, 40, 60, 70, 30, 90, 0, 60, 0, 30, 0});
inline const std::string patchColors = meshData({255, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0});
/// What completes that patch to a rectangle up to x = 120.
inline const std::string nextPatch =
    meshData({2, 100, 0, 110, 0, 120, 0, 120, 30, 120, 60, 120, 90, 110, 90, 100, 90, 9, 9, 9, 200, 200, 200});

}  // namespace folioport::pdfreader
