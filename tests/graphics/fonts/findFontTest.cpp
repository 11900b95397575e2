#include <fstream>

#include <gtest/gtest.h>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/findFont.h"
#include "graphics/fonts/glyphOutline.h"
#include "graphics/fonts/openFontFile.h"
#include "graphics/fonts/shapeText.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

const std::filesystem::path liberationSans = "/usr/share/fonts/truetype/liberation2/LiberationSans-Regular.ttf";
const std::filesystem::path nimbusSansType1 = "/usr/share/fonts/type1/urw-base35/NimbusSans-Regular.t1";

std::shared_ptr<const FontFile> fileOfBytes(std::string_view bytes) {
    const auto owner = std::make_shared<const std::string>(bytes);
    return std::make_shared<const FontFile>(FontFile{*owner, owner});
}

HRESULT failureOf(const std::function<void()>& work) {
    try {
        work();
        return S_OK;
    } catch (const Failure& failure) {
        return failure.code();
    }
}

TEST(findFont, AnswersTheFamilyOrAStandIn) {
    const struct {
        const char *asked, *face, *spelled;
        bool sameWidths;
    } cases[] = {
        {"liberation-SERIF", "Liberation Serif", "Liberation Serif", true},
        {"arial", "Liberation Sans", "Arial", true},
        {"TimesNewRoman", "Liberation Serif", "Times New Roman", true},
        {"Calibri", "Carlito", "Calibri", true},
        {"Cambria", "Caladea", "Cambria", false},
        {"georgia", "P052", "Georgia", false},
        {"文泉驿微米黑", "WenQuanYi Micro Hei", "文泉驿微米黑", true},
        {"Liberation", "Liberation Sans", "", false},
        {"", "Liberation Sans", "", false},
        {"Nobody's Garamond", "Liberation Serif", "", false},
        {"Nobody's Sans Serif", "Liberation Sans", "", false},
        {"Nobody's Sans Mono", "Liberation Mono", "", false},
        {"Monotype Nobody", "Liberation Sans", "", false},
    };
    for (const auto& [asked, face, spelled, sameWidths] : cases) {
        SCOPED_TRACE(asked);
        const Font font = findFont(asked, false, false);
        EXPECT_EQ(Face::of(*font.file).family(), face);
        EXPECT_EQ(font.family, spelled);
        EXPECT_EQ(font.known, *spelled != 0);
        EXPECT_EQ(font.sameWidths, sameWidths);
    }
    EXPECT_EQ(findFont("Nobody", false, false, FontKind::mono).file, findFont("Courier", false, false).file);
}

TEST(findFont, SimulatesOnlyWhatTheFamilyLacks) {
    const Font whole = findFont("Arial", true, true);
    EXPECT_TRUE(Face::of(*whole.file).style().bold && Face::of(*whole.file).style().italic);
    EXPECT_FALSE(whole.embolden || whole.slant);
    EXPECT_EQ(findFont("Arial,Bold Italic", false, false).file, whole.file);
    for (const char* heavy : {"Arial Black", "Nobody-Heavy"})
        EXPECT_EQ(findFont(heavy, false, true).file, whole.file) << heavy;

    const Font withoutItalic = findFont("Noto Naskh Arabic", true, true);
    EXPECT_TRUE(Face::of(*withoutItalic.file).style().bold && withoutItalic.slant && !withoutItalic.embolden);

    const Font onlyItalic = findFont("Z003", true, false);
    EXPECT_TRUE(onlyItalic.known && onlyItalic.embolden && !onlyItalic.slant);
}

TEST(findFont, TellsTheMetrics) {
    const FontMetrics arial = findFont("Arial", false, false).metrics;
    EXPECT_NEAR(arial.window.ascent, 0.905, 0.001);
    EXPECT_NEAR(arial.window.descent, 0.212, 0.001);
    EXPECT_NEAR(arial.horizontalHeader.lineGap, 0.033, 0.001);
    EXPECT_NEAR(arial.typographic.descent, 0.210, 0.001);
    EXPECT_NEAR(arial.xHeight, 0.52, 0.01);
    EXPECT_NEAR(arial.underlinePosition, 0.1, 0.05);

    const Font ideographs = fallbackFont(findFont("Noto Serif CJK SC", false, false).file);
    EXPECT_NEAR(lineMetrics(ideographs).ascent + lineMetrics(ideographs).descent, 1, 0.001);

    const FontMetrics withoutTables = embeddedFont(openFontFile(nimbusSansType1)).metrics;
    EXPECT_GT(withoutTables.window.ascent, 0.7);
    EXPECT_NEAR(withoutTables.xHeight, 0.52, 0.01);
}

TEST(findFontDeathTest, SaysThatNoFontIsInstalled) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto findWithoutFonts = [] {
        try {
            const TemporaryFolder folder(std::filesystem::temp_directory_path());
            std::ofstream(folder.path() / "fonts.conf") << "<fontconfig><cachedir>/nowhere</cachedir></fontconfig>";
            setenv("FONTCONFIG_FILE", (folder.path() / "fonts.conf").c_str(), 1);
            findFont("Arial", false, false);
        } catch (const Failure& failure) {
            std::cerr << failure.text();
            _exit(1);
        }
    };
    EXPECT_EXIT(findWithoutFonts(), testing::ExitedWithCode(1), "no font is installed");
}

TEST(openFontFile, SharesAFaceAndRefusesWhatIsNone) {
    EXPECT_EQ(openFontFile(liberationSans), findFont("Arial", false, false).file);
    EXPECT_EQ(failureOf([] { openFontFile(liberationSans, 1); }), errorFileFormat);
    EXPECT_EQ(failureOf([] { openFontFile(SOURCE_DIRECTORY "/README.md"); }), errorFileFormat);
    EXPECT_EQ(failureOf([] { openFontFile("/nowhere.ttf"); }), errorFileAccess);

    const TemporaryFolder folder(std::filesystem::temp_directory_path());
    const auto path = folder.path() / "font";
    std::filesystem::copy(liberationSans, path);
    const auto first = openFontFile(path);
    std::filesystem::remove(path);
    std::filesystem::copy(nimbusSansType1, path);
    EXPECT_EQ(Face::of(*openFontFile(path)).family(), "Nimbus Sans");
    EXPECT_EQ(Face::of(*first).family(), "Liberation Sans");
}

TEST(embeddedFont, ShapesWithItsOwnFaceAndKeepsNothingOfIt) {
    auto file = fileOfBytes(findFont("Calibri", false, false).file->bytes);
    const std::weak_ptr<const void> bytes = file->owner;
    {
        const auto runs = shapeText(embeddedFont(file, true), 10, "AV가", Direction::leftToRight, {.kerning = true});
        ASSERT_EQ(runs.size(), 2u);
        EXPECT_EQ(runs[0].font, file);
        EXPECT_TRUE(runs[0].embolden);
        EXPECT_NE(runs[1].glyphs[0].id, 0u);
    }
    file.reset();
    EXPECT_TRUE(bytes.expired());
}

TEST(embeddedFont, SurvivesDamage) {
    const auto none = fileOfBytes("no font");
    EXPECT_EQ(failureOf([&] { embeddedFont(none); }), errorFileFormat);
    EXPECT_TRUE(glyphOutline(none, 1).isEmpty());
    EXPECT_EQ(glyphAdvance(none, 1), 0);

    std::string program(findFont("Cambria", false, false).file->bytes);
    int readable = 0;
    for (std::size_t at = 1000; at < program.size(); at += program.size() / 40) {
        std::string damaged = program;
        damaged.replace(at, 2000, 2000, '\xFE');
        failureOf([&] {
            const auto runs = shapeText(embeddedFont(fileOfBytes(damaged)), 10, "office", {}, {true, true});
            for (const Glyph& glyph : runs.at(0).glyphs) EXPECT_TRUE(glyphOutline(runs[0].font, glyph.id).isFinite());
            ++readable;
        });
    }
    EXPECT_GT(readable, 20);
}

TEST(glyphOutline, IsInEmAndTurnsAlikeInAllKindsOfFaces) {
    for (const auto& file :
         {openFontFile(liberationSans), openFontFile(nimbusSansType1), findFont("Nimbus Sans", false, false).file}) {
        const std::uint32_t id = Face::of(*file).glyphOf('I');
        const Path outline = glyphOutline(file, id);
        EXPECT_NEAR(outline.bounds().y, -0.71, 0.03);
        EXPECT_NEAR(outline.bounds().bottom(), 0, 0.001);
        EXPECT_NEAR(glyphAdvance(file, id), 0.278, 0.001);
        EXPECT_EQ(outline.steps().back(), Path::Step::close);

        double twiceTheArea = 0;
        const auto points = outline.points();
        for (std::size_t i = 0; i < points.size(); ++i) {
            const Point next = points[(i + 1) % points.size()];
            twiceTheArea += points[i].x * next.y - next.x * points[i].y;
        }
        EXPECT_GT(twiceTheArea, 0.1);
        for (char letter = 'a'; letter <= 'z'; ++letter) {
            EXPECT_GT(glyphOutline(file, Face::of(*file).glyphOf(letter)).bounds().height, 0.5) << letter;
        }
        EXPECT_TRUE(glyphOutline(file, 60000).isEmpty());
        EXPECT_EQ(glyphAdvance(file, 0xFFFFFFFF), 0);
    }
}

}  // namespace
}  // namespace folioport::graphics
