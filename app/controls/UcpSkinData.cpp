/*
 * Builds the skin data for item views and answers lookups in it. UcpSkinData::make has Maker go
 * through the combinations of state flags and piece positions; for each name, Maker hands
 * SkinPicture a size with a drawing function and stores the rectangle it gets back together with
 * client and centre rectangles. The drawing functions work in device pixels and hold copies of
 * their colours, so they don't depend on the Maker that created them. Afterwards GetRect and find
 * look pieces up by name, and GetRgbaHdc fetches the picture those rectangles refer to.
 */
#include "app/controls/UcpSkinData.h"

#include <cmath>

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"
#include "app/controls/UcpStateFlags.h"
#include "app/controls/drawChevron.h"
#include "app/controls/drawSurface.h"

namespace folioport::controls {

namespace {

constexpr int cell = 16;   // the side of a stretched piece in the picture
constexpr int radius = 6;  // of an item's corners
// The five state flags together: 1 + 2 + 4 + 8 + 16.
constexpr int allStates = 31;

// A piece of a surface that is drawn in several: at the sides where the next piece joins there is no edge.
struct Position {
    const char* name;
    bool left, top, right, bottom;  // where the surface ends

    // Gives each side one of two margins. For "T", ends(7, 0) is 7 at the left, top and right and
    // 0 at the bottom, where "B" joins.
    QMargins ends(int atEnd, int atJoint) const {
        auto margin = [&](bool isEnd) { return isEnd ? atEnd : atJoint; };
        return {margin(left), margin(top), margin(right), margin(bottom)};
    }
};
constexpr Position positions[] = {
    {"Solid", true, true, true, true}, {"T", true, true, true, false},  {"B", true, false, true, true},
    {"L", true, true, false, true},    {"C", false, true, false, true}, {"R", false, true, true, true},
};

SkinPicture::Draw surface(const Position& position, qreal corner, const QColor& fill, const QColor& line) {
    // Captures by value, because the function may run after the arguments are gone. With "T" in a
    // 16 by 16 rectangle the surface grows by 32 at the bottom, which takes the lower round
    // corners and the lower line out of the piece.
    return [=](QPainter& painter, const QRect& rect, qreal ratio) {
        // Beyond a joint the surface goes on, and is cut there by the clip.
        drawSurfaceInPixels(painter, rect.marginsAdded(position.ends(0, rect.width() + rect.height())), ratio, corner,
                            fill, line);
    };
}

class Maker {
public:
    Maker(const SkinColors& colors, SkinPicture& picture) : colors_(colors), picture_(picture) {}

    // Good for one call: it gives data_ away, and add needs it.
    std::unique_ptr<UcpSkinData> make() {
        makeView();
        // Combinations that look alike still get pieces of their own, so a caller can look up any
        // set of flags without a fallback.
        for (int bits = 0; bits <= allStates; ++bits) {
            const UcpStateFlags states(QFlag{bits});
            for (const Position& position : positions) {
                makeItem(states, position);
                makeColumnHeader(states, position);
            }
            makeButton(states);
        }
        return std::move(data_);
    }

private:
    // Client and corners are margins, turned into rectangles that start from 0, 0 and not from the
    // place in the picture. A header of 16 by 24 with client margins 6, 2, 6, 2 and corners 1, 6,
    // 1, 6 gets the client (6, 2) of 4 by 20 and the centre (1, 6) of 14 by 12.
    void add(const QString& name, QSize size, const QMargins& client, const QMargins& corners, SkinPicture::Draw draw) {
        QRect whole({0, 0}, size);
        data_->add(name,
                   {picture_.add(size, std::move(draw)), whole.marginsRemoved(client), whole.marginsRemoved(corners)});
    }

    void makeView() {
        const Position& whole = positions[0];
        QSize size(cell, cell);
        // An invalid colour leaves its part undrawn: the background has no line, and the borders
        // below have no fill.
        add("Views.Default.Background", size, {}, {}, surface(whole, 0, colors_.surface, {}));
        QMargins line(1, 1, 1, 1);
        add("Views.Default.Borders", size, line, line, surface(whole, 0, {}, colors_.border));
        add("Views.Default.Borders.Focused", size, line, line, surface(whole, 0, {}, colors_.accent));
    }

    void makeItem(UcpStateFlags states, const Position& position) {
        QColor fill, line;
        // Selection goes before the pointer, and a disabled item shows neither hover nor focus.
        // With no case met, both colours stay invalid and the piece is left empty.
        if (states & sfSelected)
            fill = states & sfDisabled ? colors_.buttonFace : colors_.selection;
        else if (states & (sfActivated | sfPressed) && !(states & sfDisabled))
            fill = colors_.hover;
        if (states & sfFocused && !(states & sfDisabled)) line = colors_.accent;
        // "T" ends with 6 above and 3 below, which leaves a client height of 7 in the cell of 16;
        // "B" with 0 and 1 has 15. The other positions keep 3 and 3.
        QMargins client(6, 3, 6, 3);
        if (!position.top) client.setTop(0);  // under a picture the caption needs all the height
        if (!position.top) client.setBottom(1);
        if (!position.bottom) client.setTop(6);
        // The corner margin is 7 where the surface ends, so "Solid" keeps a centre of 16 - 14 = 2
        // each way. A cell of 14 or less would leave no centre to stretch.
        add("ItemViews.Default.Background." + UcpStateToNamePrefix(states) + position.name, {cell, cell}, client,
            position.ends(radius + 1, 0), surface(position, radius, fill, line));
    }

    void makeColumnHeader(UcpStateFlags states, const Position& position) {
        // Headers join only sideways, so "T" and "B" have no header piece and GetRect is empty for
        // them.
        if (!position.top || !position.bottom) return;
        QColor fill = colors_.ground;
        // Being selected or focused changes the name but not the colour of a header.
        if (states & sfPressed && !(states & sfDisabled))
            fill = colors_.selection;
        else if (states & sfActivated && !(states & sfDisabled))
            fill = colors_.hover;
        add("Views.Default.ColumnHeader." + UcpStateToNamePrefix(states) + position.name, {cell, 24}, {6, 2, 6, 2},
            {1, 6, 1, 6}, [position, fill, line = colors_.border](QPainter& painter, const QRect& rect, qreal ratio) {
                int width = DevicePixels::wholePixels(1, ratio);
                painter.fillRect(rect, fill);
                painter.fillRect(QRect(rect.x(), rect.y() + rect.height() - width, rect.width(), width), line);
                // The separator stops short of the top and bottom by 5 units, 8 pixels at a ratio
                // of 1.5. That lies within the 6 units kept as corners, so stretching the centre
                // leaves the gap as it is.
                int gap = static_cast<int>(std::lround(5 * ratio));
                // The last header, and one that stands alone, has no neighbour to be separated
                // from.
                if (!position.right)
                    painter.fillRect(
                        QRect(rect.x() + rect.width() - width, rect.y() + gap, width, rect.height() - 2 * gap), line);
            });
    }

    void makeButton(UcpStateFlags states) {
        const bool isEnabled = !(states & sfDisabled);
        QColor fill = colors_.buttonFace;
        QColor line = colors_.quietText;
        if (!isEnabled) {
            line = colors_.disabledText;
        } else if (states & (sfActivated | sfPressed)) {
            // Pressed wins over activated when both are set.
            fill = states & sfPressed ? colors_.selection : colors_.hover;
            line = colors_.text;
        }
        add("SubControls.Common.DefaultButton." + UcpStateToNamePrefix(states) + "Solid", {cell, cell}, {2, 2, 2, 2},
            {5, 5, 5, 5}, surface(positions[0], 4, fill, {}));
        for (bool isExpanded : {true, false}) {
            add(QLatin1String(isExpanded ? "SubControls.Icons.IconExpanded." : "SubControls.Icons.IconCollapsed.") +
                    UcpStateToNamePrefix(states) + "Solid",
                {16, 16}, {}, {}, [isExpanded, line](QPainter& painter, const QRect& rect, qreal ratio) {
                    // QRectF gives the true middle, 8 for a width of 16, where QRect would round
                    // to 7. The scale is needed because drawChevron measures in logical units
                    // while this painter works in pixels.
                    painter.translate(QRectF(rect).center());
                    painter.scale(ratio, ratio);
                    drawChevron(painter, {}, isExpanded ? Qt::DownArrow : Qt::RightArrow, line);
                });
        }
    }

    const SkinColors& colors_;
    SkinPicture& picture_;
    std::unique_ptr<UcpSkinData> data_ = std::make_unique<UcpSkinData>();
};

}  // namespace

std::unique_ptr<SkinEntry> UcpSkinData::make(const SkinColors& colors, SkinPicture& picture) {
    auto data = Maker(colors, picture).make();
    data->RgbaSupport = true;
    return data;
}

// The lower-case key must match the one in find. A name added twice keeps the later piece.
void UcpSkinData::add(const QString& name, const Piece& piece) { pieces_.insert(name.toLower(), piece); }

// The pointer leads into the hash, so a later add may invalidate it.
const UcpSkinData::Piece* UcpSkinData::find(const QString& name) const {
    auto found = pieces_.constFind(name.toLower());
    return found == pieces_.constEnd() ? nullptr : &*found;
}

// The suffix is cut off before the lookup: "Views.Default.Borders.Client" finds
// "Views.Default.Borders" and returns its client, (1, 1) of 14 by 14.
QRect UcpSkinData::GetRect(const QString& name) const {
    constexpr QLatin1String client(".Client");
    const bool isClient = name.endsWith(client, Qt::CaseInsensitive);
    const Piece* piece = find(isClient ? name.chopped(client.size()) : name);
    return !piece ? QRect() : isClient ? piece->client : piece->rect;
}

// The index is checked against the skin's present pictures, so an entry without a picture there
// gives a null image.
QImage UcpSkinData::GetRgbaHdc(const Skin* skin, qreal ratio) const {
    if (!RgbaSupport || !skin || PictureIndex < 0 || PictureIndex >= std::ssize(skin->ActivePictures())) return {};
    return skin->ActivePictures()[static_cast<std::size_t>(PictureIndex)].at(ratio);
}

}  // namespace folioport::controls
