/*
 * Checks the tables that a document looks things up in, and the defaults of its records. Colours
 * are tested first by how they are made, from HSL, percentages, preset names and hex text, then by
 * their index in an RtfColorTable; fonts are tested by number and name. AddItem in both tables
 * returns the number under which an entry can be found, reusing an equal entry where it may.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "document/model/RtfDocument.h"

using namespace folioport;
using namespace folioport::document;

TEST(Colors, FollowDrawingML) {
    const auto hsl = [](double hue, double saturation, double luminance) {
        RtfColor color;
        color.SetHSL(hue, saturation, luminance);
        return hex(color);
    };
    // Hue is a fraction of a full turn, so 0 and 1 are both red and a third is green.
    EXPECT_EQ(hsl(0, 1, 0.5), "ff0000");
    EXPECT_EQ(hsl(1, 1, 0.5), "ff0000");
    EXPECT_EQ(hsl(1 / 3.0, 1, 0.5), "00ff00");
    EXPECT_EQ(hsl(0.5, 1, 0.5), "00ffff");
    // Half of 255 is 127.5, which is cut to 127, hex 7f, and not rounded up.
    EXPECT_EQ(hsl(0, 0, 0.5), "7f7f7f");
    EXPECT_EQ(hsl(-5, 1e9, NAN), "000000");

    RtfColor color;
    // Percentages are held between 0 and 100: 300 gives 255 and -1 gives 0.
    color.SetRGBPercent(50, 300, -1);
    EXPECT_EQ(color, RtfColor(127, 255, 0));

    const std::pair<const char*, const char*> presets[] = {
        {"aliceBlue", "f0f8ff"}, {"white", "ffffff"},  {"yellowGreen", "9acd32"},
        {"dkBlue", "00008b"},    {"ltGrey", "d3d3d3"}, {"medOrchid", "ba55d3"},
        {"dimGrey", "696969"},   {"grey", "808080"},   {"green", "008000"},
    };
    for (const auto& [name, expected] : presets) {
        // Stops the test when a name is unknown, before the next line dereferences the result.
        ASSERT_TRUE(RtfColor::FromPresetName(name)) << name;
        EXPECT_EQ(hex(*RtfColor::FromPresetName(name)), expected) << name;
    }
    // Case counts: "white" is a preset and "White" is not. The prefix "dk" alone is no name
    // either.
    for (const char* name : {"", "dk", "mauve", "White"}) EXPECT_FALSE(RtfColor::FromPresetName(name)) << name;

    EXPECT_EQ(RtfColor::fromHexString("#FF8000"), RtfColor(255, 128, 0));
    EXPECT_EQ(RtfColor::fromHexString("0x00ff00"), RtfColor(0, 255, 0));
    // Short text is read as a number, so its one digit lands in the lowest place, which is blue.
    EXPECT_EQ(RtfColor::fromHexString("F"), RtfColor(0, 0, 15));
    EXPECT_EQ(RtfColor::fromHexString("auto"), std::nullopt);
    EXPECT_EQ(RtfColor::GetThemeColorIndex("phClr"), 4);
    EXPECT_EQ(RtfColor::GetThemeColorIndex("Accent1"), std::nullopt);
}

TEST(Colors, KeepTheirPositions) {
    RtfColorTable colors;  // ;red;;blue;
    // Empty entries keep their place, which puts red at 1 and blue at 3.
    for (const auto& entry : {std::optional<RtfColor>(), {RtfColor(255, 0, 0)}, {}, {RtfColor(0, 0, 255)}})
        colors.DirectAddItem(entry);
    EXPECT_EQ(colors.GetColor(0), nullptr);
    EXPECT_EQ(colors.GetColor(2), nullptr);
    EXPECT_EQ(colors.GetColor(-1), nullptr);
    EXPECT_EQ(colors.GetColor({}), nullptr);
    EXPECT_EQ(colors.GetColor(4), nullptr);
    EXPECT_EQ(*colors.GetColor(3), RtfColor(0, 0, 255));
    EXPECT_EQ(colors.AddItem({255, 0, 0}), 1);
    // A tint makes it a different colour although red, green and blue match entry 1, so it is
    // appended after the four entries.
    RtfColor tinted(255, 0, 0);
    tinted.Tint = 100;
    EXPECT_EQ(colors.AddItem(tinted), 4);

    RtfColorTable fresh;
    // Index 0 is kept for the automatic colour, so the first colour added to an empty table gets
    // 1.
    EXPECT_EQ(fresh.AddItem({1, 2, 3}), 1);
    RtfColorTable full;  // a file may give the automatic colour; it is still no colour that others may use
    full.DirectAddItem(RtfColor(9, 9, 9));
    EXPECT_EQ(*full.GetColor(0), RtfColor(9, 9, 9));
    EXPECT_EQ(full.AddItem({9, 9, 9}), 1);
}

TEST(Fonts, AreFoundByNumberAndName) {
    RtfFontTable fonts;
    const auto add = [&fonts](Number number, const char* name) {
        RtfFont font;
        font.FontNumber = number;
        font.Name = name;
        fonts.DirectAddItem(font);
    };
    add(0, "Arial");
    // A second font with number 0: the lookup by number finds the first, but the name still leads
    // to this one.
    add(0, "Tahoma");
    add(7, "Symbol");
    add({}, "Numberless");
    EXPECT_EQ(fonts.GetFont(0)->Name, "Arial");
    EXPECT_EQ(fonts.GetFontByName("Tahoma")->FontNumber, 0);
    EXPECT_EQ(fonts.GetFontByName("tahoma"), nullptr);
    EXPECT_EQ(fonts.AddItem("Symbol"), 7);
    // An unknown name gets one more than the highest number so far, 7 + 1.
    EXPECT_EQ(fonts.AddItem("New"), 8);
    EXPECT_EQ(fonts.GetFont(8)->Name, "New");
    add(INT32_MAX, "Last");
    // Nothing lies above INT32_MAX, so a free number is taken from below: 0 is in use, 1 is not.
    EXPECT_EQ(fonts.AddItem("Newer"), 1);
}

TEST(Defaults, AreThoseOfTheFormat) {
    RtfCharProperty character;
    character.Bold = 1;
    // Resets the whole record: the bold set before is gone and the size is all that remains.
    character.SetDefaultOOX();
    RtfCharProperty expected;
    expected.FontSize = 20;
    EXPECT_EQ(character, expected);

    RtfSectionProperty section;
    section.TitlePage = 1;
    section.DefaultHeader = std::make_shared<TextItemContainer>();
    section.SetDefaultOOX();
    EXPECT_EQ(section.TitlePage, std::nullopt);
    EXPECT_EQ(section.PageWidth, 11906);
    for (const Number margin : {section.MarginLeft, section.MarginRight, section.MarginTop, section.MarginBottom})
        EXPECT_EQ(margin, 1440);
    // The reset clears TitlePage but must leave the header, which is content and not a setting.
    EXPECT_TRUE(section.DefaultHeader);

    RtfRowProperty row;
    row.SetDefault();
    EXPECT_EQ(row.MarginLeft, 108);
    EXPECT_EQ(row.BorderVertical.Kind, RtfBorder::NoLine);
}
