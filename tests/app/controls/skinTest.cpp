/*
 * Tests the colours of the skins, how a skin informs its controls, what can be looked up in it,
 * and how the scroll bar moves and draws. Tests of colours go through SkinColors::all(), so a set
 * added there is covered too. The others change a skin or a control and read back counts,
 * palettes, pixels or rectangles. Each test builds its own objects and depends on no other.
 */
#include <QApplication>
#include <QImage>
#include <QPainter>
#include <QTest>
#include <cmath>

#include <gtest/gtest.h>

#include "app/controls/Skin.h"
#include "app/controls/SkinScrollBar.h"
#include "app/controls/UcpSkinData.h"

namespace folioport::controls {

namespace {

// The contrast ratio of WCAG, from 1 for equal colours to 21 for black and white: (1 + 0.05) /
// 0.05. Both quotients are tried, so the order of the colours doesn't matter.
double contrast(const QColor& a, const QColor& b) {
    auto luminance = [](const QColor& color) {
        auto linear = [](double value) {
            return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
        };
        return 0.05 + 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
    };
    return std::max(luminance(a) / luminance(b), luminance(b) / luminance(a));
}

}  // namespace

TEST(Skin, TextCanBeReadOnAllThatItStandsOn) {
    for (const SkinColors& colors : SkinColors::all()) {
        const QColor resting[] = {colors.ground, colors.surface, colors.buttonFace};
        const QColor active[] = {colors.hover, colors.selection};
        for (const QColor& text : {colors.text, colors.quietText, colors.accent, colors.error, colors.disabledText})
            for (const QColor& ground : resting)
                EXPECT_GE(contrast(text, ground), 4.5)
                    << text.name().toStdString() << " on " << ground.name().toStdString();
        // Accent, error and disabled text are held to 4.5 only on the resting grounds above.
        for (const QColor& text : {colors.text, colors.quietText})
            for (const QColor& ground : active)
                EXPECT_GE(contrast(text, ground), 4.5)
                    << text.name().toStdString() << " on " << ground.name().toStdString();
        EXPECT_GE(contrast(colors.accentText, colors.accent), 4.5) << colors.accent.name().toStdString();
    }
}

TEST(Skin, ControlsFollowTheirSkin) {
    struct Control : SkinControl {
        void SetSkinData(Skin* skin) override {
            subscription = skin ? skin->subscribe(*this) : Subscription();
            hasSkin = skin;
        }
        void ChangeSkinData() override { ++changes; }

        Subscription subscription;
        bool hasSkin = false;
        int changes = 0;
    } first, second;

    auto skin = std::make_unique<Skin>();
    SkinScrollBar bar(Qt::Vertical);
    for (SkinControl* control : std::initializer_list<SkinControl*>{&first, &second, &bar})
        control->SetSkinData(skin.get());
    // second leaves before the colours change and so counts 0. That first counts just 1 shows that
    // subscribing alone doesn't call ChangeSkinData().
    second.SetSkinData(nullptr);
    skin->SetColors(SkinColors::dark());
    EXPECT_EQ(first.changes, 1);
    EXPECT_EQ(second.changes, 0);
    EXPECT_EQ(bar.palette().color(QPalette::Base), SkinColors::dark().surface);

    // The skin goes before its controls here. They are told so with a null skin, which clears
    // hasSkin, and the bar returns to the palette of the application.
    skin.reset();
    EXPECT_FALSE(first.hasSkin);
    EXPECT_EQ(bar.palette(), QApplication::palette());
}

TEST(Skin, TakesEntriesOfOthers) {
    struct Ruler : SkinEntry {
        QColor tick;
    };
    Skin skin;
    skin.AddControl("Ruler", [](const SkinColors& colors, SkinPicture& picture) {
        auto ruler = std::make_unique<Ruler>();
        ruler->SkinRect = picture.add({8, 8}, [color = colors.accent](QPainter& painter, const QRect& rect, qreal) {
            painter.fillRect(rect, color);
        });
        ruler->tick = colors.text;
        return ruler;
    });
    EXPECT_EQ(skin.GetControlIndex("Slider"), -1);
    EXPECT_EQ(skin.GetControl(-1), nullptr);
    for (const SkinColors& colors : SkinColors::all()) {
        skin.SetColors(colors);
        // Added as "Ruler" and found as "ruler": case doesn't matter. The entry is looked up again
        // in each round, as its tick comes from the colours it was made with.
        auto* ruler = dynamic_cast<Ruler*>(skin.GetControl(skin.GetControlIndex("ruler")));
        ASSERT_TRUE(ruler);
        EXPECT_EQ(ruler->tick, colors.text);
        // At a scale of 1.5 the 8 pixels become 12, so column 11 is the last one painted and
        // column 12 is transparent.
        const QImage& picture = skin.ActivePictures()[static_cast<std::size_t>(ruler->PictureIndex)].at(1.5);
        EXPECT_EQ(picture.pixelColor(11, 11), colors.accent);
        EXPECT_EQ(qAlpha(picture.pixel(12, 11)), 0);
    }
}

TEST(UcpSkinData, HasEveryRectangleInEveryState) {
    Skin skin;
    auto* data = dynamic_cast<UcpSkinData*>(skin.GetControl(skin.GetControlIndex("UcpItemView")));
    ASSERT_TRUE(data);
    QStringList names{"Views.Default.Background", "Views.Default.Borders", "Views.Default.Borders.Focused"};
    // Five states that are each on or off make 32 combinations; 5 has bits 0 and 2 and gives
    // "Selected.Activated.". Each combination adds 13 names, which makes 419 with the first three.
    for (int states = 0; states < 32; ++states) {
        QString state;
        for (int bit = 0; const char* name : {"Selected.", "Focused.", "Activated.", "Disabled.", "Pressed."})
            if (states & 1 << bit++) state += name;
        for (const char* piece : {"Solid", "T", "B", "L", "C", "R"})
            names << "ItemViews.Default.Background." + state + piece;
        for (const char* piece : {"Solid", "L", "C", "R"}) names << "Views.Default.ColumnHeader." + state + piece;
        for (const char* control : {"Common.DefaultButton.", "Icons.IconExpanded.", "Icons.IconCollapsed."})
            names << QString("SubControls.") + control + state + "Solid";
    }
    for (const QString& name : names) {
        // Capitals have to find the same rectangle. The client part is measured from the corner of
        // its own rectangle, not of the picture, so it is compared with one that begins at 0, 0.
        QRect rect = data->GetRect(name), client = data->GetRect(name.toUpper() + ".client");
        EXPECT_FALSE(client.isEmpty()) << name.toStdString();
        EXPECT_TRUE(QRect({0, 0}, rect.size()).contains(client)) << name.toStdString();
    }
    EXPECT_TRUE(data->GetRect("Views.Default.Nothing").isNull());
    EXPECT_TRUE(data->GetRect("Views.Default.Nothing.Client").isNull());
    EXPECT_TRUE(data->GetRgbaHdc(nullptr, 1).isNull());
}

TEST(SkinScrollBar, GoesToMaxWithoutItsPage) {
    SkinScrollBar bar(Qt::Vertical);
    int changes = 0;
    bar.OnChange = [&](SkinScrollBar*) { ++changes; };
    bar.SetRange(0, 1000, 200);
    bar.SetPosition(5000);
    // The last position is the maximum less the page plus one: 1000 - 200 + 1 = 801, and 701 once
    // the maximum is 900.
    EXPECT_EQ(bar.Position(), 801);
    bar.SetMax(900);
    EXPECT_EQ(bar.Position(), 701);
    // One call comes from SetPosition() and one from SetMax(), which pushes the position back.
    // SetRange() left it at 0 and made none.
    EXPECT_EQ(changes, 2);
    bar.SetPageSize(2000);
    EXPECT_EQ(bar.Position(), 0);
}

TEST(SkinScrollBar, ArrowsAskTheirHandlers) {
    SkinScrollBar bar(Qt::Vertical);
    bar.SetRange(0, 1000, 200);
    bar.SetLargeChange(100);
    EXPECT_EQ(bar.sizeHint().width(), 12);
    bar.resize(12, 224);
    const QPoint up(6, 4), down(6, 220), track(6, 200);
    QTest::mouseClick(&bar, Qt::LeftButton, {}, down);
    EXPECT_EQ(bar.Position(), 1);
    // The lower arrow runs OnUpButtonClick and the upper one OnDownButtonClick, each in place of
    // the usual step of 1: 1 + 50 = 51, then 51 - 20 = 31. The track below the slider adds the
    // large change, 31 + 100 = 131.
    bar.OnUpButtonClick = [](SkinScrollBar* sender) { sender->SetPosition(sender->Position() + 50); };
    bar.OnDownButtonClick = [](SkinScrollBar* sender) { sender->SetPosition(sender->Position() - 20); };
    QTest::mouseClick(&bar, Qt::LeftButton, {}, down);
    EXPECT_EQ(bar.Position(), 51);
    QTest::mouseClick(&bar, Qt::LeftButton, {}, up);
    EXPECT_EQ(bar.Position(), 31);
    QTest::mouseClick(&bar, Qt::LeftButton, {}, track);
    EXPECT_EQ(bar.Position(), 131);
}

TEST(SkinScrollBar, SliderShowsThePage) {
    Skin skin;
    SkinScrollBar bar(Qt::Vertical);
    bar.SetSkinData(&skin);
    bar.resize(12, 224);  // 200 pixels of track
    auto length = [&](int max, int page) {
        bar.SetRange(0, max, page);
        QImage image = bar.grab().toImage();
        int pixels = 0;
        // Between the arrows, whatever isn't ground in this column belongs to the slider.
        for (int y = 12; y < 212; ++y) pixels += image.pixelColor(6, y) != skin.colors().ground;
        return pixels;
    };
    // Half of the range takes half of the 200 pixels. A page of 10 in ten million would be far
    // less than one pixel, so there the slider keeps its least length of 24.
    EXPECT_NEAR(length(1000, 500), 100, 2);
    EXPECT_NEAR(length(10'000'000, 10), 24, 1);
}

}  // namespace folioport::controls
