/*
 * Names the function numbers of WMF records by the values they have in the file, so these must not
 * change. The fixed 16-bit type can hold any number found there, even one without a name here, so
 * code that switches over it has to expect unlisted values. The high byte often counts the 16-bit
 * parameters, as the 8 in arc's 0x0817, but records of varying length, such as polygon, need their
 * own counts.
 */
#pragma once

#include <cstdint>

namespace folioport::graphics::metafiles {

/// The records of a WMF that are played.
enum class WmfFunction : std::uint16_t {
    end = 0x0000,
    save = 0x001E,
    createPalette = 0x00F7,
    setBackgroundMode = 0x0102,
    setMapMode = 0x0103,
    setFillMode = 0x0106,
    restore = 0x0127,
    selectClipRegion = 0x012C,
    selectObject = 0x012D,
    setTextAlignment = 0x012E,
    createPatternBrush = 0x0142,
    deleteObject = 0x01F0,
    createOldPatternBrush = 0x01F9,
    setBackgroundColor = 0x0201,
    setTextColor = 0x0209,
    setWindowOrigin = 0x020B,
    setWindowExtent = 0x020C,
    setViewportOrigin = 0x020D,
    setViewportExtent = 0x020E,
    offsetWindowOrigin = 0x020F,
    offsetViewportOrigin = 0x0211,
    lineTo = 0x0213,
    moveTo = 0x0214,
    createPen = 0x02FA,
    createFont = 0x02FB,
    createBrush = 0x02FC,
    polygon = 0x0324,
    polyline = 0x0325,
    scaleWindowExtent = 0x0410,
    scaleViewportExtent = 0x0412,
    excludeClipRectangle = 0x0415,
    intersectClipRectangle = 0x0416,
    ellipse = 0x0418,
    rectangle = 0x041B,
    textOut = 0x0521,
    polyPolygon = 0x0538,
    roundRectangle = 0x061C,
    patBlt = 0x061D,
    createRegion = 0x06FF,
    arc = 0x0817,
    pie = 0x081A,
    chord = 0x0830,
    dibBitBlt = 0x0940,
    extendedTextOut = 0x0A32,
    dibStretchBlt = 0x0B41,
    stretchDib = 0x0F43
};

}  // namespace folioport::graphics::metafiles
