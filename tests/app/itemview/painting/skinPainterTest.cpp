/*
 * Tests drawing with skins by painting into an image and reading pixels back. The SkinPainter
 * fixture registers an entry whose pieces differ only in colour, so a colour found at a point
 * tells which piece was drawn there. Layouts are opened, cut into rows and columns and closed in
 * that order, and the piece names follow from where the cuts fall. A further test compares real
 * item backgrounds drawn whole and in parts, pixel for pixel. The remaining ones call the image
 * functions directly on tiny sources whose results can be worked out by hand.
 */
#include <QImage>
#include <QPainter>
#include <map>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/painting/UcpLayoutSkinPainter.h"
#include "app/itemview/painting/skinImages.h"

namespace folioport::itemview {

namespace {

// Column letters vary fastest and row letters every four entries, so LT is 1 + 4 = 5 and CM is 3 +
// 12 = 15. The index serves only to pick a colour.
constexpr const char* positions[] = {"Solid", "L",  "R",  "C",  "T", "LT", "RT", "CT",
                                     "B",     "LB", "RB", "CB", "M", "LM", "RM", "CM"};

// Hues are 22 degrees apart; the last is 15 * 22 = 330, still below 360, so no two pieces share a
// colour. Converting to RGB matters because QColor compares the colour model too, and pixels are
// read back as RGB.
QColor positionColor(std::size_t index) { return QColor::fromHsv(static_cast<int>(index) * 22, 255, 255).rgb(); }

/// A picture to draw on, and a skin with the entry "Test": its "Piece." has a colour for each position, and a border.
class SkinPainter : public testing::Test {
protected:
    SkinPainter() {
        skin_.AddControl("Test", [](const controls::SkinColors&, controls::SkinPicture& picture) {
            auto data = std::make_unique<controls::UcpSkinData>();
            data->RgbaSupport = true;
            for (std::size_t index = 0; index < std::size(positions); ++index) {
                // Captures the index by value, so each piece keeps its own colour when the loop
                // moves on.
                auto draw = [index](QPainter& painter, const QRect& rect, qreal) {
                    painter.fillRect(rect, Qt::black);
                    painter.fillRect(rect.adjusted(2, 2, -2, -2), positionColor(index));
                };
                // The rectangles {2, 2, 4, 4} match the coloured middle of the 8 by 8 picture,
                // which leaves a black border two pixels wide. That border keeps its width when
                // the piece is stretched.
                data->add(QString("Piece.") + positions[index],
                          {picture.add({8, 8}, draw), {2, 2, 4, 4}, {2, 2, 4, 4}});
            }
            return data;
        });
        image_.fill(Qt::white);
    }

    // Fully saturated hues cannot be mistaken for the white ground or the black border. An
    // unexpected colour is returned as its code, so a failed expectation shows what was there.
    std::string at(int x, int y) const {
        const QColor color = image_.pixelColor(x, y);
        for (std::size_t index = 0; index < std::size(positions); ++index)
            if (color == positionColor(index)) return positions[index];
        return color == Qt::white ? "" : color == Qt::black ? "border" : color.name().toStdString();
    }

    controls::Skin skin_;
    // Order matters from here on: the painter draws on the image and the descriptor uses the
    // painter, so each must be constructed after the one it needs. The drawing area covers x 10 to
    // 89 and y 10 to 49, which leaves a white margin of 10.
    QImage image_{100, 60, QImage::Format_ARGB32_Premultiplied};
    QPainter painter_{&image_};
    UcpDrawDescriptor descriptor_{painter_, {10, 10, 80, 40}};
};

}  // namespace

TEST_F(SkinPainter, DrawsARectangleAndTellsItsClientArea) {
    UcpSkinPainter painter;
    painter.SetSkinDataName("Test");
    painter.SetRectName("Piece.L");
    QRect client;
    // A name without skin data is not enough; the same call succeeds once the skin is set.
    EXPECT_FALSE(painter.DrawSkinRect(descriptor_, &client));
    painter.SetSkinData(&skin_);
    EXPECT_TRUE(painter.DrawSkinRect(descriptor_, &client));
    // Two pixels of border come off each side: 80 - 4 = 76 and 40 - 4 = 36. ClientToDrawRect adds
    // them again.
    EXPECT_EQ(client, QRect(12, 12, 76, 36));
    EXPECT_EQ(painter.ClientToDrawRect(client), QRect(10, 10, 80, 40));
    // Samples both sides of the edges. The client area ends at 12 + 76 - 1 = 87, the border fills
    // 88 and 89, and 90 is outside.
    for (auto [x, y, expected] : {std::tuple{9, 9, ""},
                                  {10, 10, "border"},
                                  {12, 12, "L"},
                                  {87, 47, "L"},
                                  {88, 30, "border"},
                                  {89, 49, "border"},
                                  {90, 49, ""}})
        EXPECT_EQ(at(x, y), expected) << x << ", " << y;

    // Without its client area, whether the picture is kept or not.
    for (bool isKept : {true, false}) {
        image_.fill(Qt::white);
        painter.SetCachingEnabled(isKept);
        painter.SetDrawClientEnabled(false);
        EXPECT_TRUE(painter.DrawSkinRect(descriptor_));
        EXPECT_EQ(at(11, 30), "border");
        EXPECT_EQ(at(12, 30), "");
    }

    // GetDrawRect gives the descriptor's own rectangle, which is narrowed in place. With no area
    // left, the call reports that nothing was drawn.
    descriptor_.GetDrawRect().setWidth(0);
    EXPECT_FALSE(painter.DrawSkinRect(descriptor_));
    painter.SetRectName("Piece.X");
    EXPECT_FALSE(painter.DrawSkinRect(descriptor_));
}

TEST_F(SkinPainter, AppliesAConstantAlpha) {
    UcpSkinPainter painter;
    painter.SetSkinData(&skin_);
    painter.SetSkinDataName("Test");
    painter.SetRectName("Piece.Solid");  // red
    painter.SetBlendConstantAlpha(128);
    painter.DrawSkinRect(descriptor_);
    // The alpha has no effect until RGBA mode is enabled, so the first pass is pure red.
    EXPECT_EQ(at(50, 30), "Solid");
    image_.fill(Qt::white);
    painter.SetRgbaModeEnabled(true);
    painter.DrawSkinRect(descriptor_);
    // Red has no green, so what shows is the white below: 255 * (1 - 128 / 255) = 127, with 1
    // allowed for rounding.
    EXPECT_NEAR(image_.pixelColor(50, 30).green(), 127, 1);
}

TEST_F(SkinPainter, NamesPiecesByTheirPlace) {
    UcpLayoutSkinPainter painter;
    painter.SetSkinData(&skin_);
    painter.SetSkinDataName("Test");
    // Calls out of order are refused and leave the painter usable: ending before beginning,
    // beginning twice, and cutting outside a row or column. Blanks around the name are dropped,
    // and the separating dot is supplied if missing.
    EXPECT_FALSE(painter.EndLayout());
    ASSERT_TRUE(painter.BeginLayout(" Piece ", descriptor_));
    EXPECT_FALSE(painter.BeginLayout("Piece", descriptor_));
    EXPECT_FALSE(painter.SplitAbs(10));  // neither row nor column
    // A row of 10 at the top, one of 10 at the bottom, and between them three columns.
    painter.BeginRowAbs(10);
    painter.SplitAbs(20);
    // The first cut takes x 10 to 29 of the top row. It touches the left and upper edges, hence
    // LT.
    EXPECT_EQ(painter.LastRect(), QRect(10, 10, 20, 10));
    EXPECT_EQ(painter.LastClientRect(), QRect(12, 12, 16, 6));
    painter.SplitRel(-0.25);
    // A row is open, so closing a column fails without disturbing it, and EndRow still succeeds.
    EXPECT_FALSE(painter.EndColumn());
    EXPECT_TRUE(painter.EndRow());
    // A negative size is measured from the far side: a quarter of 40 is 10, so this row covers y
    // 40 to 49. It has no cuts and spans the full width, so its name is B without a column letter.
    painter.BeginRowRel(-0.25);
    EXPECT_TRUE(painter.EndRow());
    painter.BeginColumnAbs(20);
    painter.EndColumn();
    // The right column is cut into two halves of 10, and both are named RM, since a name tells the
    // place of the column and not of a cut inside it. The space left between the columns is drawn
    // by EndLayout as CM.
    painter.BeginColumnAbs(-20);
    painter.SplitAbs(10);
    painter.EndColumn();
    EXPECT_TRUE(painter.EndLayout());
    const std::tuple<int, int, const char*> expected[] = {{20, 15, "LT"}, {50, 15, "CT"}, {80, 15, "RT"},
                                                          {50, 45, "B"},  {20, 30, "LM"}, {50, 30, "CM"},
                                                          {80, 25, "RM"}, {80, 35, "RM"}};
    for (auto [x, y, name] : expected) EXPECT_EQ(at(x, y), name) << x << ", " << y;

    image_.fill(Qt::white);
    painter.BeginLayout("Piece.", descriptor_);
    // Size 0 takes all the remaining space. The row then fills the full height, so its pieces are
    // plain L and R, without a letter for the row.
    painter.BeginRowAbs(0);
    painter.SplitAbs(30);
    painter.EndRow();
    painter.EndLayout();
    EXPECT_EQ(at(20, 30) + at(60, 30), "LR");
}

TEST_F(SkinPainter, ClosesALayoutThatIsFull) {
    UcpLayoutSkinPainter painter;
    painter.SetSkinData(&skin_);
    painter.SetSkinDataName("Test");
    // The second round shows that a painter can be used again after its layout is closed.
    for (int round = 0; round < 2; ++round) {
        image_.fill(Qt::white);
        ASSERT_TRUE(painter.BeginLayout("Piece", descriptor_));
        painter.BeginColumnAbs(0);
        // 1000 is cut down to the 40 available, so one piece fills the whole area and is named
        // Solid. Nothing remains for EndColumn, which still succeeds but leaves an empty client
        // rectangle.
        painter.SplitAbs(1000);
        EXPECT_EQ(painter.LastRect(), QRect(10, 10, 80, 40));
        EXPECT_TRUE(painter.LastDrawn());
        EXPECT_TRUE(painter.EndColumn());
        EXPECT_TRUE(painter.LastClientRect().isEmpty());
        EXPECT_TRUE(painter.EndLayout());
        EXPECT_EQ(at(50, 30), "Solid");
    }
}

// An item looks the same in one piece and in two or three, at every ratio and place: no seam, no blur.
TEST(ItemBackground, PiecesJoinIntoOneShape) {
    for (const controls::SkinColors& colors : controls::SkinColors::all()) {
        controls::Skin skin(colors);
        UcpLayoutSkinPainter layout;
        layout.SetSkinData(&skin);
        layout.SetSkinDataName("UcpItemView");
        // At 1.25 the left edge 7 falls on 8.75 and the cut at y 9 + 61 = 70 on 87.5 device
        // pixels, just where rounding could open a seam or blur an edge.
        for (qreal ratio : {1.0, 1.25, 1.5, 2.0})
            for (const char* state : {"", "Selected.", "Selected.Focused.", "Focused.", "Activated.", "Disabled."}) {
                auto draw = [&](auto&& cut) {
                    QImage image(QSize(200, 100) * ratio, QImage::Format_ARGB32_Premultiplied);
                    image.setDevicePixelRatio(ratio);
                    image.fill(colors.surface);
                    QPainter painter(&image);
                    UcpDrawDescriptor descriptor(painter, {7, 9, 171, 83});
                    layout.BeginLayout(QString("ItemViews.Default.Background.") + state, descriptor);
                    cut();
                    layout.EndLayout();
                    // After cuts that use up the area, nothing is left for EndLayout to draw, so
                    // an empty rectangle is accepted as well.
                    EXPECT_TRUE(layout.LastDrawn() || layout.LastRect().isEmpty());
                    return image;
                };
                // Without cuts, EndLayout draws the whole area as one piece, which is the
                // reference for the other two.
                const QImage whole = draw([] {});
                const QImage stacked = draw([&] {
                    layout.BeginColumnAbs(0);
                    layout.SplitAbs(61);
                    layout.EndColumn();
                });
                // Widths of 33, 50 and the remaining 171 - 83 = 88, so there is a middle piece
                // with a neighbour on both sides.
                const QImage inARow = draw([&] {
                    layout.BeginRowAbs(0);
                    layout.SplitAbs(33);
                    layout.SplitAbs(50);
                    layout.EndRow();
                });
                EXPECT_EQ(whole, stacked) << state << " at " << ratio;
                EXPECT_EQ(whole, inARow) << state << " at " << ratio;

                const QColor centre = whole.pixelColor(whole.width() / 2, whole.height() / 2);
                const bool isSelected = QString(state).startsWith("Selected");
                // For the empty state, state[0] is the terminating zero, which falls through to
                // surface just as Focused and Disabled do.
                EXPECT_EQ(centre, isSelected ? colors.selection : state[0] == 'A' ? colors.hover : colors.surface);
            }
    }
}

TEST(UcpCreateSkinImage, StretchesOrTiles) {
    // Four columns of one colour each: a border, two of the centre, a border.
    QImage source(4, 3, QImage::Format_ARGB32_Premultiplied);
    const std::map<char, QColor> colors{{'a', Qt::red}, {'b', Qt::green}, {'c', Qt::blue}, {'d', Qt::yellow}};
    for (int x = 0; x < 4; ++x)
        for (int y = 0; y < 3; ++y) source.setPixelColor(x, y, colors.at("abcd"[x]));
    // Stretches the source to the given width and spells out its middle row, with '-' for an
    // unknown colour. The right bound of the target's centre moves by width - 4, so both borders
    // stay one pixel wide.
    auto row = [&](int width, const controls::NinePartStretch& stretch, QPoint P1 = {1, 1}, QPoint P2 = {3, 2}) {
        QImage target(width, 3, QImage::Format_ARGB32_Premultiplied);
        target.fill(Qt::white);
        QPainter painter(&target);
        UcpCreateSkinImage(source, source.rect(), P1, P2, painter, target.rect(), P1, P2 + QPoint(width - 4, 0), true,
                           stretch);
        std::string text;
        for (int x = 0; x < width; ++x) {
            auto found = std::ranges::find(colors, target.pixelColor(x, 1), &std::pair<const char, QColor>::second);
            text += found == colors.end() ? '-' : found->first;
        }
        return text;
    };
    EXPECT_EQ(row(4, {}), "abcd");
    // The centre grows from 2 to 6 pixels, and stretching makes b and c three pixels each.
    EXPECT_EQ(row(8, {}), "abbbcccd");
    // Tiling repeats b and c over 5 pixels and breaks off in the middle: bcbcb. The vertical type
    // still stretches along the row, while switching the client off tiles it.
    EXPECT_EQ(row(7, {.type = controls::spstHorz}), "abcbcbd");
    EXPECT_EQ(row(8, {.type = controls::spstVert}), "abbbcccd");
    EXPECT_EQ(row(7, {.client = false}), "abcbcbd");
    EXPECT_EQ(row(8, {}, {1, 1}, {5, 2}), "--------");  // ends beyond the source
    // A centre of no width is refused, so the target stays white.
    EXPECT_EQ(row(8, {}, {2, 1}, {2, 2}), "--------");
}

TEST(UcpDrawSkinRect, RefusesPointsOutsideTheSource) {
    QImage source(4, 4, QImage::Format_ARGB32_Premultiplied), target(8, 8, source.format());
    source.fill(Qt::red);
    // Reads the middle of the target, which turns red only if something was drawn.
    auto draw = [&](QPoint LT, QPoint RB) {
        target.fill(Qt::white);
        QPainter painter(&target);
        UcpDrawSkinRect(source, painter, target.rect(), source.rect(), LT, RB);
        return target.pixelColor(4, 4) == Qt::red;
    };
    EXPECT_TRUE(draw({1, 1}, {3, 3}));
    // The lower right point is exclusive: 4 equals the size of the source and is still allowed, 5
    // is not.
    EXPECT_TRUE(draw({0, 0}, {4, 4}));
    EXPECT_FALSE(draw({1, 1}, {5, 3}));
    EXPECT_FALSE(draw({-1, 1}, {3, 3}));
}

TEST(UcpScaleRgbByAlpha, DividesBy256) {
    QImage image(1, 1, QImage::Format_ARGB32);
    image.setPixel(0, 0, qRgba(200, 100, 50, 128));
    UcpScaleRgbByAlpha(image);
    // 200 * 128 / 256 = 100, and likewise 50 and 25. The alpha itself stays at 128.
    EXPECT_EQ(image.pixel(0, 0), qRgba(100, 50, 25, 128));
}

}  // namespace folioport::itemview
