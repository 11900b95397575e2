/*
 * Draws small pages, one for a feature or a mix of features, and demands that two PDF viewers show
 * them as the painter does. A test calls add() for page after page, which draws at once into the
 * shared recording. It ends with expectTheSameInBothViewers(), which saves the recording once and
 * compares page by page. No stored picture takes part: the painter's output is the measure.
 */
#include "graphics/drawing/commands.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/fonts/openFontFile.h"
#include "graphics/fonts/shapeText.h"
#include "tests/Magick.h"
#include "tests/components/pdffile/RecordedPdf.h"

namespace folioport {
namespace {

using namespace graphics;
using Draw = IKwRenderer;

/// Each thing to draw gets a small page of its own, 40 millimetres wide and 20 high, on a pale ground with a stripe.
class Sheets : public testing::Test {
protected:
    // Colours are 0xBBGGRR, with red in the lowest byte.
    static constexpr std::int32_t red = 0x0000FF, green = 0x00A000, blue = 0xFF0000;
    static constexpr Box box{5, 4, 30, 12};

    // `draw` runs before add() returns, so it may capture local variables by reference. Brush, pen
    // and font size are set afresh for each page, so a page can rely on a red brush and a blue pen
    // of size 2.
    void add(const std::string& name, const std::function<void(Draw&)>& draw) {
        Draw& page = pdf_.beginPage(114, 57);
        page.SetBrushColor1(0x80FFFF);
        // The page is 114 points or 40.2 millimetres wide, so a width of 41 reaches past its edge.
        // The stripe crosses the middle of `box`, where translucent drawing lets it show through.
        drawPath(page, Path::rectangle({0, 8, 41, 4}), Draw::fillNonZero);
        page.SetBrushColor1(red);
        page.SetPenColor(blue);
        page.SetPenSize(2);
        page.SetFontSize(40);
        draw(page);
        pdf_.endPage();
        // A name's position is the index of its page, by which a difference is reported.
        names_.push_back(name);
    }

    /// A page has 26,000 pixels, and a line's cap 30 or more.
    void expectTheSameInBothViewers() {
        constexpr int mostStrayPixels = 8;
        // Without a file there is nothing to compare, so this one ends the check. A page that
        // differs does not: the remaining pages and the copy still follow.
        ASSERT_TRUE(pdf_.save());
        for (const auto viewer : {RecordedPdf::mupdf, RecordedPdf::ghostscript}) {
            for (std::size_t page = 0; const int count : pdf_.differences(viewer)) {
                EXPECT_LE(count, mostStrayPixels) << names_[page] << ", viewer " << viewer;
                ++page;
            }
        }
        pdf_.keepAs(testing::UnitTest::GetInstance()->current_test_info()->name());
    }

    // A single point will do as well, as for the pie below, which goes on with an arc.
    static Path lineThrough(std::initializer_list<Point> points) {
        Path path;
        for (const Point point : points) path.lineTo(point);
        return path;
    }
    static Path oval(const Box& around) {
        Path path;
        path.arcTo(around, 0, 360);
        return path;
    }
    static void write(Draw& page, const Font& font, const std::string& text, GlyphRun::Paint paint = GlyphRun::fill) {
        const CommandGroup saved(page, Draw::saved);
        // The shift to (3, 15) comes before the transform that the page already has, so a
        // distortion set by the caller acts on the place of the text too. The group above puts the
        // old transform back at the end.
        setTransform(page, Matrix::translation(3, 15).then(transformOf(page)));
        for (const ShapedRun& run : shapeText(font, page.FontSize(), text)) page.DrawGlyphs(run.view(paint));
    }
    static std::shared_ptr<const Gradient> gradient(bool radial, std::vector<GradientStop> stops) {
        return std::make_shared<const Gradient>(
            Gradient{radial, true, false, 5, 10, 1, radial ? 7.0 : 15, 10, 7, {2, 0, 0, 1, 2, 0}, std::move(stops)});
    }
    /// Four fields, of which the upper two are 32 pixels high.
    static std::shared_ptr<Picture> fields(Picture::Format format, std::array<std::string, 4> pixels, int height = 96) {
        const auto picture = std::make_shared<Picture>(Picture{format, 192, height});
        for (int y = 0; y < picture->height; ++y) {
            for (const std::string& pixel : std::span(pixels).subspan(y < 32 ? 0 : 2, 2)) {
                // `pixel` must not be empty, or the loop would never end, and its length must
                // divide half a row. An RGB row of 576 bytes takes 96 pixels for each half.
                for (std::size_t done = 0; done < picture->rowSize() / 2; done += pixel.size()) picture->bytes += pixel;
            }
        }
        return picture;
    }

    const Path zigzag = lineThrough({{6, 15}, {14, 7}, {22, 15}, {34, 6}});
    const Font sans = findFont("Liberation Sans", true, false);
    RecordedPdf pdf_;
    std::vector<std::string> names_;
};

TEST_F(Sheets, Paths) {
    for (std::uint8_t shape = 0; shape < 3; ++shape) {
        // One number picks both the cap and the join, so three pages cover three of each.
        add("caps and joins " + std::to_string(shape), [&](Draw& page) {
            page.SetPenSize(6);
            page.SetPenLineStartCap(shape);
            page.SetPenLineJoin(shape);
            drawPath(page, zigzag, Draw::stroke);
        });
    }
    for (std::uint8_t style = Draw::dashed; style <= Draw::customDashes; ++style) {
        add("dashes " + std::to_string(style), [&](Draw& page) {
            // Three lengths are an odd count. In PDF, such a pattern swaps dashes and gaps from
            // one round to the next.
            page.PenDashPattern(std::array{9.0, 5.0, 14.0});
            page.SetPenDashStyle(style);
            page.SetPenDashOffset(-7);
            page.SetPenSize(1.5);
            drawPath(page, lineThrough({{35, 16}, {35, 4}, {5, 4}, {5, 16}}), Draw::stroke);
        });
    }
    add("miter limit", [&](Draw& page) {
        page.SetPenSize(6);
        // The first corner of the zigzag is a right angle, whose miter is 1 / sin 45° = 1.41 times
        // the pen's width. That is above 1.1, as it is for the other corner, so no miter may be
        // left standing.
        page.SetPenMiterLimit(1.1);
        drawPath(page, zigzag, Draw::stroke);
    });
    for (const std::int32_t rule : {Draw::fillNonZero, Draw::fillEvenOdd}) {
        add("fill rule " + std::to_string(rule), [&](Draw& page) {
            // Both ovals run the same way round: the non-zero rule fills the inner one, and the
            // even-odd rule leaves it as a hole.
            Path rings = oval(box);
            rings.append(oval({13, 7, 14, 6}));
            page.SetPenSize(1);
            drawPath(page, rings, rule | Draw::stroke);
        });
    }
    add("alphas", [&](Draw& page) {
        page.SetPenSize(5);
        page.SetPenAlpha(100);
        page.SetBrushAlpha1(160);
        // The inner half of the pen's width lies over the fill, so two translucent colours meet
        // there.
        drawPath(page, Path::rectangle(box), Draw::fillNonZero | Draw::stroke);
        page.SetBrushAlpha1(255);
        drawPath(page, oval({17, 7, 6, 6}), Draw::fillNonZero);
    });
    add("turned arc", [&](Draw& page) {
        page.SetCommandParams(20, box.x, box.y, box.width, box.height, 1);
        // The path starts in the centre, so the arc is joined to it by a line and close() draws
        // the other side of the slice.
        Path pie = lineThrough({box.centre()});
        pie.arcTo(box, 30, 250);
        pie.close();
        drawPath(page, pie, Draw::fillNonZero | Draw::stroke);
    });
    add("distorted pen", [&](Draw& page) {
        page.SetTransform(3, 0, 0.5, 0.8, 0, 0);
        page.SetPenDashStyle(Draw::dashed);
        drawPath(page, oval({2, 4, 7, 16}), Draw::fillNonZero | Draw::stroke);
        // The line after this shows whether the transform has left a trace. The dashes are not
        // reset and still apply to it.
        page.ResetTransform();
        drawPath(page, lineThrough({{0, 19}, {40, 19}}), Draw::stroke);
    });
    add("tiny scale", [&](Draw& page) {
        // The large numbers cancel the scale: 5000 * 0.001 = 5 and so on, which makes it an oval
        // in `box` with a pen of size 2.
        page.SetTransform(0.001, 0, 0, 0.001, 0, 0);
        page.SetPenSize(2000);
        drawPath(page, oval({5000, 4000, 30'000, 12'000}), Draw::stroke);
    });
    expectTheSameInBothViewers();
}

TEST_F(Sheets, ClipsAndGradients) {
    // Larger than the page, which is 40.2 by 20.1 millimetres.
    const Path everywhere = Path::rectangle({0, 0, 41, 21});
    add("40 nested clips", [&](Draw& page) {
        for (int depth = 0; depth < 40; ++depth) {
            // The groups stay open until the second loop, so they lie 40 deep. The colour gains 6
            // in its red byte at each level, up to 234, which does not carry into green.
            page.BeginCommand(Draw::saved);
            clipTo(page, Path::rectangle({0.8 * depth, 1, 50, 18}));
            page.SetBrushColor1(blue + 6 * depth);
            drawPath(page, Path::rectangle({0, 0, 41, 10}), Draw::fillNonZero);
        }
        for (int depth = 39; depth >= 0; --depth) {
            // The clip of this level starts at 0.8 * depth, so a strip 0.8 wide is left to see, in
            // the level's own colour. A clip or colour that EndCommand() failed to bring back
            // would spoil the strips that follow.
            drawPath(page, Path::rectangle({0, 10, 0.8 * (depth + 1), 11}), Draw::fillNonZero);
            page.EndCommand(Draw::saved);
        }
    });
    add("clip of five letters", [&](Draw& page) {
        for (int letter = 0; letter < 5; ++letter) {
            // The group ends with each round, so the five letters are five clip commands, all
            // closed before the fill.
            const CommandGroup clip(page, Draw::clip);
            page.SetClipMode(Draw::textClip);
            page.PathCommandText(std::string(1, "FoLio"[letter]), 8 * letter, 15, 0, 0, 0);
        }
        drawPath(page, everywhere, Draw::fillNonZero);
    });
    add("empty, vast and even-odd clips", [&](Draw& page) {
        // A clip path without any area: in PDF, nothing drawn after it shows until the clip is
        // undone.
        clipTo(page, {});
        drawPath(page, everywhere, Draw::fillNonZero);
        resetClip(page);
        clipTo(page, Path::rectangle({10, 0, 1e12, 1e12}));
        Path frame = Path::rectangle(box);
        frame.append(oval({13, 7, 14, 6}));
        clipTo(page, frame, FillRule::evenOdd);
        drawPath(page, everywhere, Draw::fillNonZero);
    });
    // Two stops at 0.5 make a hard change from green to blue. The first and last stops lie inside
    // the range, so the stretches before 0.2 and after 0.9 are put to the test too.
    const std::vector<GradientStop> stops{{0.2, red}, {0.5, green}, {0.5, blue}, {0.9, 0}};
    for (const bool radial : {false, true}) {
        add(radial ? "circles" : "axis", [&](Draw& page) {
            page.SetBrushGradient(gradient(radial, stops));
            page.SetBrushAlpha1(radial ? 150 : 255);
            setTransform(page, Matrix::rotation(0.1));
            drawPath(page, oval(box), Draw::fillNonZero | Draw::stroke);
        });
    }
    add("translucent stops", [&](Draw& page) {
        // The third value of a stop is its opacity. A PDF shading has colours alone, so the fading
        // needs another means in the file, such as a soft mask.
        page.SetBrushGradient(gradient(false, {{0, blue, 255}, {1, red, 0}}));
        drawPath(page, oval(box), Draw::fillNonZero);
    });
    add("gradient in letters", [&](Draw& page) {
        page.SetBrushGradient(gradient(false, {{0, blue}, {1, red}}));
        write(page, sans, "Fade");
    });
    expectTheSameInBothViewers();
}

TEST_F(Sheets, Text) {
    Font simulated = sans;
    // Both are effects on the regular font, not a bold or italic font file.
    simulated.embolden = simulated.slant = true;
    // The path is absolute, so this font has to be installed at that place.
    Font type1 = embeddedFont(openFontFile("/usr/share/fonts/X11/Type1/C059-Bold.pfb"));
    for (const auto paint : {GlyphRun::fill, GlyphRun::stroke, GlyphRun::fillAndStroke, GlyphRun::invisible}) {
        for (const Font* font : std::initializer_list<const Font*>{&sans, &simulated, &type1}) {
            // Read before the page is added, so the number is the index of the page: 0 to 11 for
            // four paints and three fonts.
            add("text " + std::to_string(names_.size()), [&](Draw& page) {
                page.SetPenSize(0.7);
                write(page, *font, "Rég", paint);
            });
        }
    }
    add("turned, mirrored and distorted", [&](Draw& page) {
        // The negative scale mirrors x, and the 40 brings it back onto the page: the start at x =
        // 3 lands at 40 - 4.5 = 35.5.
        page.SetTransform(-1.5, 0.2, 0, 0.8, 40, 0);
        page.SetPenSize(0.7);
        write(page, sans, "Rg", GlyphRun::fillAndStroke);
    });
    for (const Font& font : {sans, findFont("C059", false, false)}) {
        add("stretched glyphs " + std::to_string(names_.size()), [&](Draw& page) {
            ShapedRun run = shapeText(font, page.FontSize(), "é éR").at(0);
            // The stretch falls by 0.4 from glyph to glyph: 1.6, 1.2, 0.8 and so on, so the two
            // letters é of one font differ in width. `glyph.stretch` must be set before `x` moves
            // on, because the step is the advance times the new stretch.
            for (float stretch = 1.6, x = 0; Glyph & glyph : run.glyphs) {
                glyph.stretch = std::exchange(stretch, stretch - 0.4);
                glyph.x = std::exchange(x, x + glyph.advance * glyph.stretch);
                glyph.y = 15;
            }
            page.DrawGlyphs(run.view());
        });
    }
    // Liberation Sans has neither script, so other fonts have to stand in, and the Arabic part
    // runs from right to left.
    add("Arabic and Chinese", [&](Draw& page) { write(page, sans, "سَلام中"); });
    add("shadow and lines", [&](Draw& page) {
        page.SetShadowVisible(1);
        page.SetShadowDistanceX(2);
        page.SetShadowDistanceY(2);
        page.SetFontStyle(Draw::boldStyle | Draw::underlineStyle | Draw::strikeoutStyle);
        page.CommandDrawTextEx("Line", "", "", 3, 3, 0, 0, 10, 0);
    });
    add("fitted to a box", [&](Draw& page) {
        // No font has this name, so the text is fitted with a substitute.
        page.SetFontName("No such family");
        page.SetFontStyle(Draw::boldStyle);
        page.SetFontCharSpace(1);
        page.SetBrushAlpha1(128);
        page.CommandDrawText("Fit", 3, 3, 34, 0, 12);
    });
    expectTheSameInBothViewers();
}

TEST_F(Sheets, Pictures) {
    using namespace std::string_literals;
    const auto addPicture = [&](const std::string& name, std::shared_ptr<const Picture> picture) {
        add(name, [&](Draw& page) { page.DrawPicture(picture, box.x, box.y, box.width, box.height); });
    };
    // The suffix keeps the zero bytes. A plain "\0" would become an empty string, with which
    // fields() never ends.
    const std::array bits{"\xFF"s, "\0"s, "\0"s, "\xFF"s}, grays{"\xFF"s, "\x50"s, "\0"s, "\xB0"s};
    const auto rgb = fields(Picture::rgb, {"\xFF\0\0"s, "\0\xA0\0"s, "\0\0\xFF"s, "\x20\x40\x60"s});
    // The second field is green with an opacity of 0, so its colour must not show.
    const auto rgba = fields(Picture::rgba, {"\xFF\0\0\xFF"s, "\0\xA0\0\0"s, "\0\0\xFF\x80"s, "\0\0\0\xC0"s});
    for (const auto& picture :
         {fields(Picture::stencil, bits), fields(Picture::bilevel, bits), fields(Picture::gray, grays), rgb, rgba}) {
        const std::string format = "format " + std::to_string(picture->format);
        addPicture(format, picture);
        // A copy, because `rgb` is drawn once more below without a mask.
        const auto masked = std::make_shared<Picture>(*picture);
        // The masks are 64 and 200 pixels high and the pictures 96, so a mask has to be scaled on
        // its own. The picture with alpha gets a gray mask, so two opacities apply at once.
        masked->mask = picture == rgba ? fields(Picture::gray, grays, 64)
                                       : fields(Picture::bilevel, {"\0"s, "\xFF"s, "\xFF"s, "\xFF"s}, 200);
        addPicture(format + " with a mask", masked);
    }
    // The first colour consists of three line feeds, bytes that a PDF reader could take for white
    // space.
    addPicture("line feeds in a palette", fields(Picture::rgb, {"\n\n\n"s, "\xFF\0\0"s, "\0\0\xFF"s, "\0\xA0\0"s}));
    add("turned, flipped and pale", [&](Draw& page) {
        page.SetBrushAlpha1(128);
        setTransform(page, Matrix::rotation(0.2).about(box.centre()));
        // Starting at the right edge with a negative width covers the same box from 35 back to 5,
        // with left and right exchanged.
        page.DrawPicture(rgb, box.right(), box.y, -box.width, box.height);
    });

    const Magick magick;
    // The lime block in one corner makes a turned or flipped picture easy to tell, and it is the
    // part that some options below make transparent.
    const std::string source = "-size 96x48 gradient:red-blue -fill lime -draw 'rectangle 0,0 40,20' ";
    // The options follow the drawing commands, so they act on the finished picture. PNG48: and
    // PNG8: are prefixes by which ImageMagick picks the kind of PNG.
    for (const auto& [options, name] : std::initializer_list<std::pair<std::string, std::string>>{
             {"-colorspace gray", "gray.jpg"},
             {"-interlace plane", "progressive.jpg"},
             {"", "PNG48:deep.png"},
             {"+dither -colors 4 -define png:bit-depth=2 -define png:color-type=3", "palette.png"},
             {"-depth 8 -interlace plane", "interlaced.png"},
             {"-transparent lime", "PNG8:transparent.png"},
             {"-transparent lime +dither", "a.gif"},
             {"-depth 8", "a.tif"}}) {
        addPicture(name, pictureOfFile(magick.make(source + options, name)));
    }
    add("texture", [&](Draw& page) {
        page.SetBrushType(Draw::textureBrush);
        // The last round of the loop above has made this file, so the page has to come after it.
        page.SetBrushTexturePath(magick / "a.tif");
        drawPath(page, oval(box), Draw::fillNonZero | Draw::stroke);
    });
    expectTheSameInBothViewers();
}

}  // namespace
}  // namespace folioport
