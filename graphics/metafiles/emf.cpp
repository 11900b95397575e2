/*
 * Reads an EMF and plays its records into a renderer. The header gives the frame and the
 * resolution, from which `playEmf` sets up a canvas and a device context; `EmfPlayer` then walks
 * through the records and hands each one to its play functions, of which the one that knows the
 * type acts. A `Record` is a cursor, so fields must be read in the order in which they are stored,
 * even those that go unused. The header is read outside `playUntilDamage`, so its damage reaches
 * the caller, while later damage only ends the picture.
 */
#include "graphics/metafiles/emf.h"

#include "graphics/metafiles/device/DeviceContext.h"
#include "graphics/metafiles/records/EmfType.h"
#include "graphics/metafiles/records/objects.h"
#include "graphics/metafiles/records/shapes.h"

namespace folioport::graphics::metafiles {
namespace {

constexpr std::size_t emfPrefixSize = 8;  // a record's type and size
constexpr std::size_t boundsSize = 16;    // most records that draw begin with the box around their drawing
// Marks the number of a predefined object, which has no place in the file's own table.
constexpr std::uint32_t stockObjectFlag = 0x80000000;

Point emfPoint(Record& record) { return readPoint(record, Precision::bits32); }
Box emfRectangle(Record& record) { return readRectangle(record, Precision::bits32); }

Box placeAndSize(Record& record) {
    const Point place = emfPoint(record), size = emfPoint(record);
    return {place.x, place.y, size.x, size.y};
}

Point scaleFactors(Record& record) {
    const Point x = emfPoint(record), y = emfPoint(record);  // numerator and denominator
    // A denominator of 0 gives infinity or NaN, which `Mapping` then refuses as an extent.
    return {x.x / x.y, y.x / y.y};
}

Matrix readMatrix(Record& record) {
    // Braces evaluate their elements from left to right, which keeps the six reads in order. The
    // arguments of an ordinary call have no such order.
    return {record.real(), record.real(), record.real(), record.real(), record.real(), record.real()};
}

/// The bitmap that two pairs of offset and size tell; nothing for a record without one.
std::optional<Bitmap> readBitmap(Record& record) {
    const std::uint32_t infoOffset = record.uint32(), infoSize = record.uint32();
    const std::uint32_t pixelsOffset = record.uint32(), pixelsSize = record.uint32();
    // All four fields are read by now, so the cursor stands behind them even without a bitmap,
    // where callers may go on reading.
    if (infoSize == 0) return std::nullopt;
    return Bitmap(record.at(infoOffset, infoSize), record.at(pixelsOffset, pixelsSize));
}

/// The first record: which part of which device the picture is.
struct EmfHeader {
    Box frame;  // millimetres
    Point pixelsPerMillimetre;
    std::uint16_t objectCount = 0;

    explicit EmfHeader(std::string_view bytes) {
        Record record(bytes);
        record.skip(emfPrefixSize);
        const Box bounds = emfRectangle(record);  // pixels, the last ones included
        // The file gives the frame in hundredths of a millimetre.
        frame = Matrix::scaling(0.01, 0.01).around(emfRectangle(record));
        record.skip(16);  // signature, version, sizes of the file
        objectCount = record.uint16();
        record.skip(14);  // description, palette
        const Point pixels = emfPoint(record), millimetres = emfPoint(record);
        // These four are divided by or into each other, so none may be 0 or negative.
        if (std::min({pixels.x, pixels.y, millimetres.x, millimetres.y}) <= 0) throw DamagedRecord();
        // 1920 pixels over 480 millimetres make 4 pixels per millimetre.
        pixelsPerMillimetre = {pixels.x / millimetres.x, pixels.y / millimetres.y};
        // Without a frame, the bounds stand in for it. Their last pixel belongs to them, so 0 to
        // 99 is 100 pixels wide, or 25 millimetres at 4 pixels each.
        if (frame.isEmpty()) {
            frame = Matrix::scaling(1 / pixelsPerMillimetre.x, 1 / pixelsPerMillimetre.y)
                        .around({bounds.x, bounds.y, bounds.width + 1, bounds.height + 1});
        }
        // The bounds may be empty as well, and then the picture has no size at all.
        if (frame.isEmpty()) throw DamagedRecord();
    }

    Box frameInPixels() const { return Matrix::scaling(pixelsPerMillimetre.x, pixelsPerMillimetre.y).around(frame); }
};

/// Hands the records of an EMF to a device context.
class EmfPlayer {
public:
    EmfPlayer(DeviceContext& context, std::uint16_t objectCount)
        : context_(context), state_(context.state()), objects_(objectCount) {}

    void play(std::string_view bytes) {
        for (Record file(bytes); file.left() > 0;) {
            // A copy of the cursor looks ahead at type and size. `file` itself stays at the start
            // of the record, because the stored size includes these eight bytes.
            Record prefix = file;
            const auto type = static_cast<EmfType>(prefix.uint32());
            Record record(file.take(prefix.uint32()));
            record.skip(emfPrefixSize);
            // Whatever follows the end record is not played.
            if (type == EmfType::end) return;
            // Each skips the records of the others.
            playMapping(type, record);
            // No type has a case in more than one of these functions, so the one that reads the
            // record finds the cursor right behind the prefix.
            playSetting(type, record);
            playObject(type, record);
            playPoints(type, record);
            playShape(type, record);
            playPathOrClip(type, record);
            playTextOrBitmap(type, record);
        }
    }

private:
    using enum EmfType;

    void playMapping(EmfType type, Record& record) {
        Mapping& mapping = state_.mapping;
        switch (type) {
            case setMapMode: mapping.setMode(static_cast<MapMode>(record.uint32())); break;
            case setWindowOrigin: mapping.windowOrigin = emfPoint(record); break;
            case setWindowExtent: mapping.setWindowExtent(emfPoint(record)); break;
            case scaleWindowExtent: mapping.scaleWindowExtent(scaleFactors(record)); break;
            case setViewportOrigin: mapping.viewportOrigin = emfPoint(record); break;
            case setViewportExtent: mapping.setViewportExtent(emfPoint(record)); break;
            case scaleViewportExtent: mapping.scaleViewportExtent(scaleFactors(record)); break;
            case setWorldTransform: mapping.world = readMatrix(record); break;
            case modifyWorldTransform: modifyWorld(record); break;
            default: break;
        }
    }

    void modifyWorld(Record& record) {
        enum : std::uint32_t { reset = 1, applyBefore, applyAfter, replace };
        Matrix& world = state_.mapping.world;
        // The operation is stored behind the matrix, so the matrix is read even when a reset
        // ignores it.
        const Matrix matrix = readMatrix(record);
        switch (record.uint32()) {
            case reset: world = {}; break;
            // With a world that shifts by 10 and a matrix that doubles, 1 becomes 12 here, but 22
            // when the matrix is applied after.
            case applyBefore: world = matrix.then(world); break;
            case applyAfter: world = world.then(matrix); break;
            case replace: world = matrix; break;
        }
    }

    void playSetting(EmfType type, Record& record) {
        constexpr std::uint32_t clockwise = 2;
        switch (type) {
            case save: context_.save(); break;
            case restore: context_.restore(record.int32()); break;
            case setBackgroundMode: state_.setBackgroundMode(record.uint32()); break;
            case setBackgroundColor: state_.backgroundColor = record.color(); break;
            case setTextColor: state_.textColor = record.color(); break;
            case setTextAlignment: state_.textAlignment = record.uint32(); break;
            case setFillMode: state_.setFillMode(record.uint32()); break;
            case setArcDirection: state_.clockwiseArcs = record.uint32() == clockwise; break;
            case setMiterLimit: state_.miterLimit = readMiterLimit(record); break;
            default: break;
        }
    }

    /// Some programs write a whole number, others a real.
    static double readMiterLimit(Record& record) {
        const std::uint32_t bits = record.uint32();
        // A whole 10 has the bits 0x0000000A, while the real 10.0 has 0x41200000. Real numbers of
        // a useful size lie far above 0xFFFF, so the two don't mix.
        return bits <= 0xFFFF ? static_cast<float>(bits) : std::bit_cast<float>(bits);
    }

    void playObject(EmfType type, Record& record) {
        const auto create = [&](auto read) {
            // The number comes before the object's own fields, so it has to be taken before `read`
            // goes on. An object that already has this number is replaced.
            GraphicsObject& object = objects_[record.uint32()];
            object = read(record);
        };
        switch (type) {
            case createPen: create(readPen); break;
            case createExtendedPen: create(readExtendedPen); break;
            case createBrush: create(readBrush); break;
            // Its pattern is not read; an even grey stands for it.
            case createMonochromeBrush: create([](Record&) { return LogicalBrush{grayColor}; }); break;
            case createPatternBrush: create(readPatternBrush); break;
            case createFont: create([](Record& fields) { return readFont(fields, Precision::bits32); }); break;
            case selectObject: select(record.uint32()); break;
            case deleteObject:
                // Predefined objects can't be deleted. Deleting a pen, brush or font that is
                // selected doesn't change the drawing, as the state holds its own copy.
                if (const std::uint32_t number = record.uint32(); !(number & stockObjectFlag)) objects_.remove(number);
                break;
            default: break;
        }
    }

    void select(std::uint32_t number) {
        // Without the flag, the rest is the number of the predefined object.
        context_.select(number & stockObjectFlag ? stockObject(number & ~stockObjectFlag) : objects_[number]);
    }

    static LogicalPen readPen(Record& record) {
        // The width is stored as a point, of which only x counts. The braces keep the three reads
        // in order.
        return {record.uint32(), std::abs(emfPoint(record).x), record.color()};
    }

    static LogicalPen readExtendedPen(Record& record) {
        constexpr std::uint32_t geometric = 0x10000;
        constexpr std::uint32_t mostDashes = 16;
        record.skip(16);  // the place of a pattern
        LogicalPen pen{record.uint32(), static_cast<double>(record.uint32())};
        // Any other pen is cosmetic, whatever width the record gives, and a width of 0 says so.
        if (!(pen.style & geometric)) pen.width = 0;
        // Style and colour of the line lie here just as in a brush record.
        const LogicalBrush brush = readBrush(record);
        pen.color = brush.color.value_or(blackColor);
        // A hollow brush makes an invisible pen. This comes before the test for dashes, which are
        // then not read either.
        if (!brush.color) pen.style = LogicalPen::none;
        if (pen.line() == LogicalPen::ownDashes) {
            record.skip(4);  // the hatch
            // The limit keeps a false count from asking for a huge amount of memory.
            pen.dashes.resize(std::min(record.uint32(), mostDashes));
            for (double& length : pen.dashes) length = record.uint32();
        }
        return pen;
    }

    static LogicalBrush readBrush(Record& record) {
        // Read in a statement of its own, because the order in which a call evaluates its
        // arguments is not fixed.
        const std::uint32_t style = record.uint32();
        return LogicalBrush::of(style, record.color());
    }

    static LogicalBrush readPatternBrush(Record& record) {
        record.skip(4);  // the kind of its colours
        const auto pattern = readBitmap(record);
        // A pattern is drawn as one even colour, the mean of its bitmap, or grey if the record has
        // none.
        return {pattern ? pattern->meanColor() : grayColor};
    }

    void playPoints(EmfType type, Record& record) {
        // Relies on the order of `EmfType`: the point records with short coordinates begin at
        // `polyBezier16`.
        const Precision precision = type >= polyBezier16 ? Precision::bits16 : Precision::bits32;
        const auto points = [&] {
            record.skip(boundsSize);
            return readPoints(record, precision, record.uint32());
        };
        const auto fromPosition = [&](std::vector<Point> rest) {
            // `strokeOn` expects a path that begins at the current position, but these records
            // store only the points after it.
            rest.insert(rest.begin(), state_.position);
            return rest;
        };
        switch (type) {
            case moveTo: context_.moveTo(emfPoint(record)); break;
            // Unlike the polylines, this record has no bounds before its point.
            case lineTo: context_.strokeOn(polylinePath(fromPosition({emfPoint(record)}))); break;
            case polyline:
            case polyline16: context_.stroke(polylinePath(points())); break;
            case polylineTo:
            case polylineTo16: context_.strokeOn(polylinePath(fromPosition(points()))); break;
            case polyBezier:
            case polyBezier16: context_.stroke(bezierPath(points())); break;
            case polyBezierTo:
            case polyBezierTo16: context_.strokeOn(bezierPath(fromPosition(points()))); break;
            case polygon:
            case polygon16: context_.fillAndStroke(polygonPath(points())); break;
            case polyPolyline:
            case polyPolyline16: context_.stroke(readFigures(record, precision, polylinePath)); break;
            case polyPolygon:
            case polyPolygon16: context_.fillAndStroke(readFigures(record, precision, polygonPath)); break;
            default: break;
        }
    }

    static Path readFigures(Record& record, Precision precision, Path (*figure)(std::span<const Point>)) {
        record.skip(boundsSize);
        // 64 bits wide, so that 4 * `figureCount` can't wrap around: 0x40000000 figures would
        // otherwise need 0 bytes.
        const std::uint64_t figureCount = record.uint32();
        record.skip(4);  // the sum of the counts
        Path path;
        // The counts of all figures come first and the points of all figures after them. `counts`
        // gets the first block for itself, and `record` moves on to the points.
        for (Record counts(record.take(4 * figureCount)); counts.left() > 0;) {
            // The figures share one path, so that the fill rule applies to them together and one
            // can be a hole in another.
            path.append(figure(readPoints(record, precision, counts.uint32())));
        }
        return path;
    }

    void playShape(EmfType type, Record& record) {
        const auto readArc = [&] {
            // Box, start and end are stored in this order, which the braces keep.
            return Arc{emfRectangle(record), emfPoint(record), emfPoint(record), state_.clockwiseArcs};
        };
        switch (type) {
            case rectangle: context_.fillAndStroke(Path::rectangle(emfRectangle(record))); break;
            case ellipse: context_.fillAndStroke(ellipsePath(emfRectangle(record))); break;
            case roundRectangle: {
                // Has to be read before the corner size, so it can't move into the call below,
                // where the order of the reads would be open.
                const Box box = emfRectangle(record);
                context_.fillAndStroke(roundRectanglePath(box, emfPoint(record)));
                break;
            }
            case arc: context_.stroke(readArc().open()); break;
            // The arc is joined to a path of one point, the current position, so that a line leads
            // from there to its start.
            case arcTo: context_.strokeOn(readArc().after(polylinePath({&state_.position, 1}))); break;
            case chord: context_.fillAndStroke(readArc().chord()); break;
            case pie: context_.fillAndStroke(readArc().pie()); break;
            default: break;
        }
    }

    void playPathOrClip(EmfType type, Record& record) {
        const auto box = [&] { return Path::rectangle(emfRectangle(record)); };
        switch (type) {
            case beginPath: context_.beginPath(); break;
            case endPath: context_.endPath(); break;
            case closeFigure: context_.closeFigure(); break;
            case abortPath: context_.dropPath(); break;
            case fillPath: context_.paintPath(true, false); break;
            case strokePath: context_.paintPath(false, true); break;
            case strokeAndFillPath: context_.paintPath(true, true); break;
            case selectClipPath: context_.clipToPath(readClipOperation(record)); break;
            case intersectClipRectangle: context_.clip(box(), ClipOperation::intersect); break;
            case excludeClipRectangle: context_.clip(box(), ClipOperation::exclude); break;
            case selectClipRegion: clipToRegion(record); break;
            default: break;
        }
    }

    static ClipOperation readClipOperation(Record& record) {
        const auto operation = static_cast<ClipOperation>(record.uint32());
        // `clipPixels` treats what it doesn't know as an exclusion, so numbers such as 0 or 6 must
        // be stopped here.
        if (operation < ClipOperation::intersect || operation > ClipOperation::replace) throw DamagedRecord();
        return operation;
    }

    void clipToRegion(Record& record) {
        const std::uint32_t size = record.uint32();
        const ClipOperation operation = readClipOperation(record);
        if (size == 0) {
            // Replacing the clip with no region removes it, and the whole frame can be drawn on
            // again. Other operations without a region change nothing.
            if (operation == ClipOperation::replace) state_.clip.reset();
            return;
        }
        record.skip(8);  // the size and kind of the region's header
        std::uint32_t count = record.uint32();
        record.skip(4 + boundsSize);
        Region region;
        // The path grows with the rectangles that are really read, not with the count that the
        // record claims.
        for (; count > 0; --count) region.append(Path::rectangle(emfRectangle(record)));
        // The region is in pixels already, unlike the clip rectangles above, which go through the
        // mapping.
        context_.clipPixels(region, FillRule::nonZero, operation);
    }

    void playTextOrBitmap(EmfType type, Record& record) {
        switch (type) {
            case textOfBytes:
            case textOfUtf16: context_.drawText(readText(record, type == textOfUtf16)); break;
            case bitBlt:
            case stretchBlt:
            case alphaBlend: transferBlock(type, record); break;
            case stretchDiBits: stretchBitmap(record); break;
            default: break;
        }
    }

    Text readText(Record& record, bool isUtf16) const {
        constexpr std::uint32_t advancedMode = 2;
        Text text;
        record.skip(boundsSize);
        text.followsMapping = record.uint32() == advancedMode;
        record.skip(8);  // the scale at the time of recording
        text.origin = emfPoint(record);
        // 64 bits keep 2 * `count` below from wrapping around.
        const std::uint64_t count = record.uint32(), offset = record.uint32();
        text.options = record.uint32();
        // When the option says that there is no rectangle, its field is missing too, and the
        // offset of the advances follows at once.
        if (!(text.options & Text::withoutRectangle)) text.rectangle = emfRectangle(record);
        // The rectangle and the options are set by now, so `drawText` can still fill the
        // background.
        if (count == 0) return text;

        const std::uint32_t advancesOffset = record.uint32();
        // An offset of 0 means no advances, and the text then gets the widths that shaping gives
        // it.
        const Record advances(
            record.at(advancesOffset, advancesOffset == 0 ? 0 : text.advancesSize(count, Precision::bits32)));
        if (isUtf16) {
            text.setUtf16(utf16Units(record.at(offset, 2 * count)), advances);
        } else {
            // Bytes mean different characters in different character sets, so the font that is
            // selected now decides. UTF-16 needs no such help.
            text.setBytes(record.at(offset, count), state_.font.characterSet, advances, Precision::bits32);
        }
        return text;
    }

    void transferBlock(EmfType type, Record& record) {
        record.skip(boundsSize);
        const Box target = placeAndSize(record);
        // A raster operation, except in an alpha blend, which stores its blend function in this
        // field.
        const std::uint32_t operation = record.uint32();
        const Point source = emfPoint(record);
        const Matrix toSourcePixels = readMatrix(record);
        record.skip(8);  // the source's background, and the kind of its colours
        auto bitmap = readBitmap(record);
        // `fillRectangle` would take the blend function for a raster operation.
        if (!bitmap && type == alphaBlend) throw DamagedRecord();
        if (!bitmap) return context_.fillRectangle(target, operation);

        // `bitBlt` doesn't scale and stores no size for the source; the other two have one behind
        // the bitmap's fields.
        const Point size = type == bitBlt ? Point{target.width, target.height} : emfPoint(record);
        // Two corners go through the transform, so that its scale counts as well as its shift.
        // From (10, 0) with size (50, 20), a doubling gives the part from (20, 0) to (120, 40).
        const Point first = toSourcePixels(source), last = toSourcePixels(source + size);
        bitmap->choosePart({first.x, first.y, last.x - first.x, last.y - first.y});
        if (type != alphaBlend) return context_.drawBitmap(*bitmap, target, operation);
        // 0x01800000 gives an alpha of 128 for the whole bitmap, and its bit 24 says that the
        // pixels have their own alpha too.
        const std::int32_t alpha = operation >> 16 & 0xFF;
        const bool hasOwnAlpha = operation >> 24 & 1;
        context_.blendBitmap(*bitmap, target, alpha, hasOwnAlpha);
    }

    void stretchBitmap(Record& record) {
        record.skip(boundsSize);
        const Point place = emfPoint(record);
        const Box part = placeAndSize(record);
        auto bitmap = readBitmap(record);
        record.skip(4);  // the kind of its colours
        const std::uint32_t operation = record.uint32();
        const Point size = emfPoint(record);
        // The size of the target is the last field of the record, far behind its place, so the box
        // can only be put together here.
        const Box target{place.x, place.y, size.x, size.y};
        if (!bitmap) return context_.fillRectangle(target, operation);
        bitmap->chooseStoredPart(part);
        context_.drawBitmap(*bitmap, target, operation);
    }

    DeviceContext& context_;
    // Stays valid when states are restored, since the context assigns to its state and never moves
    // it elsewhere.
    DeviceState& state_;
    ObjectTable objects_;
};

}  // namespace

Point emfSize(std::string_view bytes) {
    // In millimetres. Only the header is read, and a damaged one throws.
    const Box frame = EmfHeader(bytes).frame;
    return {frame.width, frame.height};
}

void playEmf(std::string_view bytes, IKwRenderer& renderer, const Box& box) {
    const EmfHeader header(bytes);
    // The canvas gets the frame in pixels, the unit in which the context hands it paths and clips.
    Canvas canvas(renderer, header.frameInPixels(), box);
    DeviceContext context(canvas, header.pixelsPerMillimetre);
    context.playUntilDamage([&] { EmfPlayer(context, header.objectCount).play(bytes); });
}

}  // namespace folioport::graphics::metafiles
