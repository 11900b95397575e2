/*
 * Finds the size of a WMF and plays its records on a renderer. The bytes are gone through twice:
 * the layout reads the headers and the first records to learn window, viewport and map mode, then
 * the player starts again at the first record, with its mapping set up from that layout. Each
 * record is a cursor that its readers move forward, so reads must come in the order of the file.
 * Settings live in the state of the device context, and created objects in a table that later
 * records address by number. Damage in the header reaches the caller, while damage in the first
 * records only ends the search for the layout.
 */
#include "graphics/metafiles/wmf.h"

#include <array>

#include "graphics/metafiles/device/DeviceContext.h"
#include "graphics/metafiles/records/WmfFunction.h"
#include "graphics/metafiles/records/objects.h"
#include "graphics/metafiles/records/shapes.h"

namespace folioport::graphics::metafiles {
namespace {

constexpr double screenPixelsPerMillimetre = 96 / millimetresPerInch;

// Most records have their parameters last to first.

Point reversedPoint(Record& record) {
    // The file has y before x, so the words 5 and 9 are read as x 5 and y 9 and must change
    // places.
    const Point point = readPoint(record, Precision::bits16);
    return {point.y, point.x};
}

Box reversedRectangle(Record& record) {
    // Read in a statement of its own, because the order in which function arguments are evaluated
    // isn't fixed.
    const Point corner = reversedPoint(record);
    return Box::between(corner, reversedPoint(record));
}

Box reversedPlace(Record& record, Point size) {
    const Point place = reversedPoint(record);
    return {place.x, place.y, size.x, size.y};
}

// The size comes first in the file. It is read here as an argument, so it is complete before
// reversedPlace reads the place.
Box reversedPlaceAndSize(Record& record) { return reversedPlace(record, reversedPoint(record)); }

Point reversedScaleFactors(Record& record) {
    // Each pair has its denominator first, and y goes before x. The words 2, 1, 4, 3 give y = {1,
    // 2} and x = {3, 4}, so the factors are 0.75 for x and 0.5 for y.
    const Point y = reversedPoint(record), x = reversedPoint(record);  // numerator and denominator
    return {x.x / x.y, y.x / y.y};
}

// As it stands by default, it is an end record without parameters, which takeRecord gives at the
// end of the bytes.
struct WmfRecord {
    WmfFunction function = WmfFunction::end;
    Record parameters{{}};
};

WmfRecord takeRecord(Record& file) {
    // A file that stops without an end record thus ends like one that has it.
    if (file.left() == 0) return {};
    // The size is read from a copy, since it counts the whole record, itself included. It is in
    // words of 16 bits: 5 words are 10 bytes, of which 4 hold the size, 2 the function and 4 the
    // parameters. In 64 bits the doubling can't overflow.
    const std::uint64_t words = Record(file).uint32();
    Record record(file.take(2 * words));
    record.skip(4);
    const auto function = static_cast<WmfFunction>(record.uint16());
    return {function, Record(record.rest())};
}

/// What a WMF tells of its picture: in the header that makes it placeable, or else in its first records.
struct WmfLayout {
    // After construction this stands at the first record behind the headers, where playing begins.
    Record records;
    std::uint16_t objectCount = 0;
    std::optional<Box> placeableWindow;
    std::optional<Point> placeableSize;  // millimetres
    MapMode mapMode = MapMode::pixels;
    std::optional<Point> windowExtent;
    std::optional<Point> viewportExtent;
    Point viewportOrigin;

    explicit WmfLayout(std::string_view bytes) : records(bytes) {
        // The placeable header stands before the ordinary one, so it has to be consumed before the
        // fixed skips below fit.
        if (bytes.starts_with("\xD7\xCD\xC6\x9A")) readPlaceableHeader();
        records.skip(10);  // kind, version, sizes
        objectCount = records.uint16();
        records.skip(6);  // the size of the largest record
        try {
            // Takes a copy, so that records stays at the first record for the player.
            readFirstRecords(records);
        } catch (const DamagedRecord&) {
            // Playing will end at the same record.
        }
    }

    std::optional<Point> size() const {
        // The placeable header goes first. Without it and without a window extent there is nothing
        // to measure.
        if (placeableSize || !windowExtent) return placeableSize;
        // Where the map mode has no length for its unit, a unit counts as a screen pixel: a window
        // 960 units wide is then 254 mm wide.
        const double unit = millimetresPerUnit(mapMode).value_or(1 / screenPixelsPerMillimetre);
        return Point{std::abs(windowExtent->x), std::abs(windowExtent->y)} * unit;
    }

    bool hasWindow() const { return placeableWindow || windowExtent; }

private:
    void readPlaceableHeader() {
        records.skip(6);  // signature, handle
        const Box window = readRectangle(records, Precision::bits16);
        const std::uint16_t unitsPerInch = records.uint16();
        records.skip(6);  // checksum
        // The check comes after the last skip, so a header with useless values is still passed
        // over and the first records decide instead. It also keeps zero out of the divisions here
        // and in viewportFor.
        if (window.width == 0 || window.height == 0 || unitsPerInch == 0) return;
        // The window keeps the signs of its extents for the mapping, while the size takes them
        // without. At 1440 units per inch, a width of -2880 is 50.8 mm.
        placeableWindow = window;
        placeableSize = Point{std::abs(window.width), std::abs(window.height)} * (millimetresPerInch / unitsPerInch);
    }

    /// Up to a second window, which is that of a picture inside the picture.
    void readFirstRecords(Record file) {
        using enum WmfFunction;
        // An extent with a zero in it counts as not set, so a later record can still give one.
        const auto extent = [](Point size) { return size.x * size.y != 0 ? std::optional(size) : std::nullopt; };
        while (true) {
            auto [function, record] = takeRecord(file);
            // A save after the first window ends the search too, since what follows it may be
            // undone by a restore.
            if (function == end || (windowExtent && (function == setWindowExtent || function == save))) return;
            if (function == setMapMode) mapMode = static_cast<MapMode>(record.uint16());
            if (function == setWindowExtent) windowExtent = extent(reversedPoint(record));
            if (function == setViewportExtent && !viewportExtent) viewportExtent = extent(reversedPoint(record));
            // An origin that comes after the viewport's extent is not taken, and neither is a
            // second extent.
            if (function == setViewportOrigin && !viewportExtent) viewportOrigin = reversedPoint(record);
        }
    }
};

/// A WMF has no device of its own. Its viewport is a piece of a screen, as high as the box on the page and in the shape
/// of the picture, unless the file names one.
Box viewportFor(const WmfLayout& layout, const Box& box, const Matrix& toPage) {
    if (layout.viewportExtent) {
        return {layout.viewportOrigin.x, layout.viewportOrigin.y, layout.viewportExtent->x, layout.viewportExtent->y};
    }
    // The lengths of the matrix's rows give the scale along each side of the box, also when it is
    // turned. If the box is 100 mm high on the page and the placeable size is 60 by 30 mm, the
    // viewport stands for 200 by 100 mm, about 756 by 378 pixels.
    const double height = std::abs(box.height) * std::hypot(toPage.c, toPage.d);
    const double width = layout.placeableSize ? height * layout.placeableSize->x / layout.placeableSize->y
                                              : std::abs(box.width) * std::hypot(toPage.a, toPage.b);
    return {0, 0, width * screenPixelsPerMillimetre, height * screenPixelsPerMillimetre};
}

/// Hands the records of a WMF to a device context.
class WmfPlayer {
public:
    WmfPlayer(DeviceContext& context, const WmfLayout& layout, const Box& viewport)
        : context_(context), state_(context.state()), layout_(layout), objects_(layout.objectCount) {
        // Without a window the mapping stays as the context has it, and the file's own map mode is
        // obeyed in playMapping.
        if (!layout.hasWindow()) return;
        Mapping& mapping = state_.mapping;
        // The mode goes first, because in GDI extents have an effect in the isotropic and
        // anisotropic modes alone.
        mapping.setMode(MapMode::anisotropic);
        mapping.viewportOrigin = {viewport.x, viewport.y};
        mapping.setViewportExtent({viewport.width, viewport.height});
        // hasWindow() has made sure that one of the two is there. A window from the records begins
        // at 0, 0 until a record for its origin is played.
        const Box window = layout.placeableWindow ? *layout.placeableWindow
                                                  : Box{0, 0, layout.windowExtent->x, layout.windowExtent->y};
        mapping.windowOrigin = {window.x, window.y};
        mapping.setWindowExtent({window.width, window.height});
    }

    void play() {
        // Works on a copy of the cursor, as the layout is const. A damaged record leaves this loop
        // as an exception, which playWmf has playUntilDamage deal with.
        for (Record file = layout_.records;;) {
            auto [function, record] = takeRecord(file);
            if (function == end) return;
            // Each skips the records of the others.
            playMapping(function, record);
            playSetting(function, record);
            playObject(function, record);
            playShape(function, record);
            playTextOrBitmap(function, record);
        }
    }

private:
    using enum WmfFunction;

    void playMapping(WmfFunction function, Record& record) {
        Mapping& mapping = state_.mapping;
        switch (function) {
            case setMapMode:  // a window fills the box in every mode
                if (!layout_.hasWindow()) mapping.setMode(static_cast<MapMode>(record.uint16()));
                break;
            case setWindowOrigin: mapping.windowOrigin = reversedPoint(record); break;
            case offsetWindowOrigin: mapping.windowOrigin = mapping.windowOrigin + reversedPoint(record); break;
            case setWindowExtent: mapping.setWindowExtent(reversedPoint(record)); break;
            case scaleWindowExtent: mapping.scaleWindowExtent(reversedScaleFactors(record)); break;
            case setViewportOrigin: mapping.viewportOrigin = reversedPoint(record); break;
            case offsetViewportOrigin: mapping.viewportOrigin = mapping.viewportOrigin + reversedPoint(record); break;
            case setViewportExtent: mapping.setViewportExtent(reversedPoint(record)); break;
            case scaleViewportExtent: mapping.scaleViewportExtent(reversedScaleFactors(record)); break;
            default: break;
        }
    }

    void playSetting(WmfFunction function, Record& record) {
        // A lambda, so that the rectangle is read just for the records that have one; the others
        // have different parameters at that place.
        const auto box = [&] { return Path::rectangle(reversedRectangle(record)); };
        switch (function) {
            case save: context_.save(); break;
            case restore: context_.restore(record.int16()); break;
            case setBackgroundMode: state_.setBackgroundMode(record.uint16()); break;
            case setBackgroundColor: state_.backgroundColor = record.color(); break;
            case setTextColor: state_.textColor = record.color(); break;
            case setTextAlignment: state_.textAlignment = record.uint16(); break;
            case setFillMode: state_.setFillMode(record.uint16()); break;
            case intersectClipRectangle: context_.clip(box(), ClipOperation::intersect); break;
            case excludeClipRectangle: context_.clip(box(), ClipOperation::exclude); break;
            case selectClipRegion: clipToRegion(record.uint16()); break;
            default: break;
        }
    }

    /// Programs end all clips with the number 0, whatever object has it.
    void clipToRegion(std::uint16_t number) {
        // The old clip goes in every case, so a number that names something other than a region
        // ends clipping.
        state_.clip.reset();
        // A table made for no objects has no entry 0 to look up.
        if (number == 0 && layout_.objectCount == 0) return;
        // If a pen has the number 0, selecting it as a region must not change the current pen.
        if (std::holds_alternative<Region>(objects_[number])) context_.select(objects_[number]);
    }

    void playObject(WmfFunction function, Record& record) {
        switch (function) {
            // Each record that creates something must add one entry, even if little is kept of it,
            // because later records name objects by their number in the table. That is why an old
            // pattern brush is added as plain gray and a palette as an empty object; leaving them
            // out would shift the numbers after them.
            case createPen: objects_.add(readPen(record)); break;
            case createBrush: objects_.add(readBrush(record)); break;
            case createPatternBrush: objects_.add(readPatternBrush(record)); break;
            case createOldPatternBrush: objects_.add(LogicalBrush{grayColor}); break;
            case createFont: objects_.add(readFont(record, Precision::bits16)); break;
            case createRegion: objects_.add(readRegion(record)); break;
            case createPalette: objects_.add({}); break;
            case selectObject: context_.select(objects_[record.uint16()]); break;
            case deleteObject: objects_.remove(record.uint16()); break;
            default: break;
        }
    }

    static LogicalPen readPen(Record& record) {
        // Values in braces are evaluated from left to right, so style, width and colour are read
        // in the order of the file. The width is a point of which y has no use.
        return {record.uint16(), std::abs(readPoint(record, Precision::bits16).x), record.color()};
    }

    static LogicalBrush readBrush(Record& record) {
        // Unlike values in braces, function arguments have no fixed order, so the style must be
        // read before the call.
        const std::uint16_t style = record.uint16();
        return LogicalBrush::of(style, record.color());
    }

    static LogicalBrush readPatternBrush(Record& record) {
        record.skip(2);  // the style
        const bool hasPaletteIndexes = record.uint16() != 0;
        // A brush has one colour here, so a pattern becomes its mean. Palette indexes aren't
        // colours, and palettes aren't kept, so these give gray.
        return {hasPaletteIndexes ? grayColor : Bitmap::packed(record.rest()).meanColor()};
    }

    /// Bands from top to bottom, each with the left and right ends of its rectangles.
    static Region readRegion(Record& record) {
        record.skip(10);  // kind and sizes
        std::uint16_t bands = record.uint16();
        record.skip(10);  // the longest band, the bounds
        Region region;
        for (; bands > 0; --bands) {
            const std::uint16_t ends = record.uint16();
            const double top = record.int16(), bottom = record.int16();
            // Each pair of ends is read as a point whose x is the left end and whose y is the
            // right one. With 4 ends 10, 30, 50, 70 the band gets two rectangles, from 10 to 30
            // and from 50 to 70.
            for (const Point span : readPoints(record, Precision::bits16, ends / 2)) {
                region.append(Path::rectangle(Box::between({span.x, top}, {span.y, bottom})));
            }
            record.skip(2);  // `ends` again
        }
        return region;
    }

    void playShape(WmfFunction function, Record& record) {
        // The count is an argument, so it is read before readPoints goes on to the points behind
        // it.
        const auto points = [&] { return readPoints(record, Precision::bits16, record.uint16()); };
        switch (function) {
            case moveTo: context_.moveTo(reversedPoint(record)); break;
            case lineTo: context_.strokeOn(polylinePath(std::array{state_.position, reversedPoint(record)})); break;
            case polyline: context_.stroke(polylinePath(points())); break;
            case polygon: context_.fillAndStroke(polygonPath(points())); break;
            case polyPolygon: context_.fillAndStroke(readPolygons(record)); break;
            case rectangle: context_.fillAndStroke(Path::rectangle(reversedRectangle(record))); break;
            case ellipse: context_.fillAndStroke(ellipsePath(reversedRectangle(record))); break;
            case roundRectangle: {
                // The corner stands before the rectangle and needs its own statement to be read
                // first.
                const Point corner = reversedPoint(record);
                context_.fillAndStroke(roundRectanglePath(reversedRectangle(record), corner));
                break;
            }
            case arc: context_.stroke(readArc(record).open()); break;
            case chord: context_.fillAndStroke(readArc(record).chord()); break;
            case pie: context_.fillAndStroke(readArc(record).pie()); break;
            default: break;
        }
    }

    static Path readPolygons(Record& record) {
        Path path;
        // The counts of all polygons come before the first point, so they get a cursor of their
        // own. The counts 3 and 4 take 4 bytes; then record supplies 3 points to the first polygon
        // and 4 to the second.
        for (Record counts(record.take(2 * record.uint16())); counts.left() > 0;) {
            path.append(polygonPath(readPoints(record, Precision::bits16, counts.uint16())));
        }
        return path;
    }

    /// Arcs run counterclockwise on the device, also where the mapping mirrors.
    Arc readArc(Record& record) const {
        // The end of the arc comes before its start, and both before the rectangle.
        const Point last = reversedPoint(record), first = reversedPoint(record);
        // The arc is built in logical units. A mapping with a negative determinant, as when y
        // points up, reverses the direction, so the arc must run clockwise there to be
        // counterclockwise on the device.
        return {reversedRectangle(record), first, last, state_.mapping.toDevice().determinant() < 0};
    }

    void playTextOrBitmap(WmfFunction function, Record& record) {
        switch (function) {
            case textOut: context_.drawText(readText(record)); break;
            case extendedTextOut: context_.drawText(readExtendedText(record)); break;
            case patBlt: {
                const std::uint32_t operation = record.uint32();
                context_.fillRectangle(reversedPlaceAndSize(record), operation);
                break;
            }
            case dibBitBlt:
            case dibStretchBlt:
            case stretchDib: transferBlock(function, record); break;
            default: break;
        }
    }

    /// Strings fill whole words.
    static std::string_view takeString(Record& record, std::uint16_t length) {
        // A string of 5 bytes is followed by one spare byte; without the skip the next number
        // would begin in the middle of a word.
        const std::string_view bytes = record.take(length);
        record.skip(length % 2);
        return bytes;
    }

    Text readText(Record& record) const {
        Text text;
        // The bytes come before the position here, the other way round than in readExtendedText.
        // They are understood in the character set of the font that is selected at this moment.
        text.setBytes(takeString(record, record.uint16()), state_.font.characterSet, Record({}), Precision::bits16);
        text.origin = reversedPoint(record);
        return text;
    }

    Text readExtendedText(Record& record) const {
        Text text;
        text.origin = reversedPoint(record);
        const std::uint16_t length = record.uint16();
        text.options = record.uint16();
        // The rectangle is in the record only with one of these options; reading it without them
        // would eat the start of the string. Its corners are not reversed.
        if (text.options & (Text::opaque | Text::clipped)) text.rectangle = readRectangle(record, Precision::bits16);
        const std::string_view bytes = takeString(record, length);
        const std::uint64_t advancesSize = text.advancesSize(length, Precision::bits16);
        // The advances may be missing or cut short. Then none are taken, instead of failing on the
        // record.
        const Record advances(record.take(record.left() >= advancesSize ? advancesSize : 0));
        text.setBytes(bytes, state_.font.characterSet, advances, Precision::bits16);
        return text;
    }

    void transferBlock(WmfFunction function, Record& record) {
        // The high byte of a function tells the words of its record without a bitmap, a spare one among them.
        const bool hasBitmap = function == stretchDib || record.left() / 2 != static_cast<std::size_t>(function) >> 8;
        const std::uint32_t operation = record.uint32();
        if (function == stretchDib) record.skip(2);  // the kind of its colours
        // A dibBitBlt doesn't scale and so has no size for its source; that is filled in below,
        // once the target is known.
        Box part = function == dibBitBlt ? reversedPlace(record, {}) : reversedPlaceAndSize(record);
        if (!hasBitmap) record.skip(2);
        const Box target = reversedPlaceAndSize(record);
        // Without a source the operation can work with the brush alone, as in patBlt.
        if (!hasBitmap) return context_.fillRectangle(target, operation);

        if (function == dibBitBlt) part = {part.x, part.y, target.width, target.height};
        Bitmap bitmap = Bitmap::packed(record.rest());
        if (function == stretchDib) {
            bitmap.chooseStoredPart(part);
        } else {
            bitmap.choosePart(part);
        }
        context_.drawBitmap(bitmap, target, operation);
    }

    DeviceContext& context_;
    // Belongs to context_ and is read again after each save and restore, so the context must keep
    // its current state in this one place.
    DeviceState& state_;
    // Not owned: the layout must outlive the player, as it does in playWmf.
    const WmfLayout& layout_;
    ObjectTable objects_;
};

}  // namespace

std::optional<Point> wmfSize(std::string_view bytes) { return WmfLayout(bytes).size(); }

void playWmf(std::string_view bytes, IKwRenderer& renderer, const Box& box) {
    // Comes before the canvas, so a damaged header throws while nothing is drawn.
    const WmfLayout layout(bytes);
    const Box viewport = viewportFor(layout, box, transformOf(renderer));
    Canvas canvas(renderer, viewport, box);
    DeviceContext context(canvas, {screenPixelsPerMillimetre, screenPixelsPerMillimetre});
    context.playUntilDamage([&] { WmfPlayer(context, layout, viewport).play(); });
}

}  // namespace folioport::graphics::metafiles
