#pragma once

namespace folioport::graphics {

/// What the operations of the raster engine answer. A failure leaves what was drawn so far.
enum RasterResult {
    RasterOk = 0,
    RasterNoCurrentPoint = 1,
    RasterEmptyPath = 2,
    RasterBadPath = 3,  // a coordinate is no number
    RasterNothingToRestore = 4,
    RasterFileOpenFailed = 5,  // a file can't be made, or not be written to its end
    RasterGlyphUnavailable = 6,
    RasterModeMismatch = 7,
    RasterSingularMatrix = 8,
    RasterWidthTooSmall = 9,  // a bitmap without pixels makes no file
    RasterNoMemory = 10,
    RasterEncoderFailed = 12
};

}  // namespace folioport::graphics
