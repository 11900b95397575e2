/*
 * Builds one-page PDFs from content-stream text and checks what the reader makes of their text
 * operators. A page is looked at in two ways: elementsOf returns the recorded runs, paths or
 * pictures with their state, and expectPages compares colours at chosen points. Some pages are
 * read for two kinds of taker, because a docxRenderer gets letters where the recorder gets
 * drawings. The Type 3 cases get their font and glyph procedure from type3Page, and the tests
 * share nothing but helpers and constants.
 */
#include "tests/components/pdfreader/pages/PageTest.h"

namespace folioport::pdfreader {
namespace {

constexpr double point = graphics::millimetresPerPoint;

/// Where a glyph lies, in points from the page's lower left corner.
Point placeOf(const Element& run, std::size_t glyph) {
    // Glyph positions are in millimetres and lie before the run's transform, so the matrix comes
    // first and the division then gives points. The reader's y runs downwards, hence 100 - y,
    // which holds only for a page 100 points high. Rounding to thousandths lets the tests compare
    // places with EXPECT_EQ.
    const Point place = run.state.transform({run.glyphs.at(glyph).x, run.glyphs.at(glyph).y}) * (1 / point);
    return {std::round(place.x * 1000) / 1000, std::round((100 - place.y) * 1000) / 1000};
}

std::string fontsOf(const std::string& font) { return "/Font << /T << " + font + " >> >>"; }

TEST(Text, GlyphsStandWhereTheStateSays) {
    struct Case {
        std::string content;
        Point last;
        Matrix transform;
        double size = 10;
    };
    // Each place is the sum of the advances before the last glyph. In the first case A is 6.67
    // wide at size 10, -500 adds 5, and 50 Tz halves the 11.67 to 5.835. In the third, A takes
    // 0.667 + 0.1 and the space 0.278 + 0.1 + 0.2, which Tm scales by 10 to 13.45 and moves by 20.
    // A uniform scale ends up in the font size, so 5 Tf under a matrix of 2 gives 10, while
    // turning, mirroring and narrowing stay in the transform.
    const Case cases[] = {
        {"/T 10 Tf 50 Tz [(A) -500 (B)] TJ", {5.835, 0}, {0.5, 0, 0, 1, 0, 0}},
        {"/T -10 Tf [(A) -500 (B)] TJ", {-11.67, 0}, {-1, 0, 0, -1, 0, 0}},
        {"/T 1 Tf 10 0 0 10 20 30 Tm 0.1 Tc 0.2 Tw 0.3 Ts (A B) Tj", {33.45, 33}},
        {"/T 5 Tf 0 2 -2 0 50 50 Tm (AB) Tj", {50, 56.67}, {0, -1, 1, 0, 0, 0}},
        {"/T 10 Tf 20 50 Td 5 -12 TD (A) Tj T* 3 1 (AB) \"", {32.67, 14}},
        {"/T 10 Tf 12 TL ET BT 20 50 Td (A) '", {20, 38}},
        {"/Missing 7 Tf (AB) Tj", {4.669, 0}, {}, 7},
        {"/G gs (AB) Tj", {12, 0}, {}, 20},
    };
    for (const auto& [content, last, transform, size] : cases) {
        SCOPED_TRACE(content);
        const std::string resources = fontsOf("/Subtype /Type1 /BaseFont /Helvetica") +
                                      "/ExtGState << /G << /Font [<< /Subtype /Type1 /BaseFont /Courier >> 20] >> >>";
        const std::vector<Element> runs = elementsOf({"", "BT " + content + " ET", {}, resources}, Element::run);
        ASSERT_FALSE(runs.empty());
        // The last glyph of the last run has every earlier advance and line move behind it, so one
        // place checks them together.
        const Point found = placeOf(runs.back(), runs.back().glyphs.size() - 1);
        EXPECT_EQ(found, last) << found.x << ", " << found.y;
        EXPECT_EQ(runs.back().state.transform, transform);
        EXPECT_NEAR(runs.back().state.font.size, size, 1e-6);
    }
}

TEST(Text, VerticalGlyphsHangFromTheirOrigin) {
    const std::string font =
        "/Subtype /Type0 /Encoding /Identity-V /DescendantFonts [<< /Subtype /CIDFontType2 /DW 500 >>]";
    const auto runs =
        elementsOf({"", "BT /T 10 Tf 10 70 Td [<00240024> 200 <0024>] TJ ET", {}, fontsOf(font)}, Element::run);
    ASSERT_EQ(runs.size(), 1);
    // With no /W2 or /DW2 the origin lies half the width (2.5) to the right and 8.8 above the
    // glyph's own, so 10, 70 becomes 7.5, 61.2. Each glyph then goes 10 down, and the 200 in the
    // array adds 2 more: 51.2 - 12 = 39.2.
    EXPECT_EQ(placeOf(runs[0], 0), (Point{7.5, 61.2}));
    EXPECT_EQ(placeOf(runs[0], 1), (Point{7.5, 51.2}));
    EXPECT_EQ(placeOf(runs[0], 2), (Point{7.5, 39.2}));
}

TEST(Text, Modes) {
    // The stem of this letter reaches from 17 to 30.
    const auto letter = [](const std::string& mode) {
        // The pen is 4 wide, so a stroke covers 2 on either side of an edge: the stem's left one
        // at 17 is red from 15 to 19, and 23 in the middle stays free of it.
        return "1 0 0 RG 4 w BT /F 1 Tf 100 0 0 100 10 10 Tm " + mode + " Tr (I) Tj ET ";
    };
    const std::string redPage = "1 0 0 rg 0 0 100 100 re f";
    const std::string blueShading =
        "/Pattern << /P << /PatternType 2 /Shading << /ShadingType 2 /ColorSpace /DeviceRGB /Coords [0 0 100 0]"
        " /Function << /FunctionType 2 /Domain [0 1] /N 1 /C0 [0 0 1] /C1 [0 0 1] >> >> >> >>";
    // An unknown mode leaves the earlier one in force, here filling. The clipping letters advance
    // by 16.68 from x = 5; the probe at 80 hits the fifth, which the second Tj shows, so the clip
    // has to gather letters until ET. A size of 0 must not disturb the painting that follows.
    expectPages({
        {"fill", letter("0"), {{23, 50, black}, {15, 50, white}}},
        {"stroke", letter("1"), {{23, 50, white}, {15, 50, red}, {12, 50, white}}},
        {"both, by a real", letter("2.0"), {{23, 50, black}, {15, 50, red}}},
        {"invisible", letter("3"), {{23, 50, white}, {16, 50, white}}},
        {"no such mode", letter("-1") + "1 0 0 rg 50 0 50 100 re f", {{23, 50, black}, {75, 50, red}}},
        {"letters clip together",
         "BT /F 60 Tf 7 Tr 5 20 Td (III) Tj (II) Tj ET " + redPage,
         {{13, 40, red}, {46, 40, red}, {80, 40, red}, {21, 40, white}, {13, 90, white}}},
        {"a pattern", "/Pattern cs /P scn " + letter("0"), {{23, 50, blue}, {15, 50, white}}, blueShading},
        {"a size of 0", "BT /F 0 Tf (I) Tj ET " + redPage, {{50, 50, red}}},
    });
    EXPECT_EQ(elementsOf({"", letter("3")}, Element::run).at(0).text, "I");
    const auto paintInHairline = [&](const std::string& fill) {
        return elementsOf({"", fill + " 0 w BT /F 9 Tf 2 Tr (I) Tj ET"}, Element::run).at(0).paint;
    };
    // A white hairline around a black letter is dropped, but a black one around a white letter is
    // kept.
    EXPECT_EQ(paintInHairline("0 g 1 G"), GlyphRun::fill);
    EXPECT_EQ(paintInHairline("1 g 0 G"), GlyphRun::fillAndStroke);

    const PageCase patterned{"", "/Pattern cs /P scn " + letter("0"), {}, blueShading};
    // The pattern is painted apart from the run, which stays only to carry the text. A
    // docxRenderer gets a filled run with one plain colour instead, taken from a shading that is
    // blue at both ends.
    EXPECT_EQ(elementsOf(patterned, Element::run).at(0).paint, GlyphRun::invisible);
    const Element forText = elementsOf(patterned, Element::run, IKwRenderer::docxRenderer).at(0);
    EXPECT_EQ(forText.paint, GlyphRun::fill);
    EXPECT_EQ(forText.state.brush.color1, 0xFF0000);
}

TEST(Text, AVeryLongOneComesInPartsThatJoin) {
    constexpr std::size_t count = 3000;
    constexpr double advance = 0.278 * 0.1 * graphics::millimetresPerPoint;
    const std::vector<Element> runs =
        elementsOf({"", "BT /F 0.1 Tf (" + std::string(count, 'i') + ") Tj ET"}, Element::run);
    EXPECT_GT(runs.size(), 1);
    std::size_t sent = 0;
    for (const Element& run : runs) {
        // Each part has to start where the letters sent before it end. The tolerance is a tenth of
        // one advance, so a single lost or doubled letter would show, as would rounding that adds
        // up over the parts.
        EXPECT_NEAR(run.glyphs.at(0).x, sent * advance, advance / 10);
        sent += run.glyphs.size();
    }
    EXPECT_EQ(sent, count);
}

TEST(Text, MarkedContentStandsForItsActualText) {
    const std::string many(17, 'i');
    // In the expected text a dot stands for a glyph without text of its own: the first glyph under
    // the mark takes the whole replacement, so (A), (B) and (C) under "ffi" give "ffi..". Of
    // nested replacements the outer one counts, a surplus EMC is ignored, and a mark that is never
    // closed still works. FEFF00AD is a soft hyphen in UTF-16, which must not displace the visible
    // hyphen.
    const std::pair<std::string, std::string> cases[] = {
        {"/Span << /ActualText (ffi) >> BDC (A) Tj 5 0 Td [(B) 9 (C)] TJ EMC (D) Tj", "ffi..D"},
        {"/Span /M BDC (AB) Tj EMC", "named."},
        {"/Span << /ActualText (AB) >> BDC (AB) Tj EMC", "AB"},
        {"/Span << /ActualText (x) >> BDC /P BMC (A) Tj /Span << /ActualText (y) >> BDC (B) Tj EMC EMC EMC (C) Tj",
         "x.C"},
        {"/Span << /ActualText (x) >> BDC (A) Tj ET EMC BT (B) Tj", "xB"},
        {"/Span << /ActualText (x) >> BDC (A) Tj 1 0 0 rg (B) Tj /F 7 Tf (C) Tj EMC (D) Tj", "x..D"},
        {"/Span << /ActualText (x) >> BDC (A) Tj", "x"},
        {"EMC EMC (A) Tj", "A"},
        // What is seen stays, and so do the places of words.
        {"/Span << /ActualText () >> BDC (A) Tj EMC", "A"},
        {"/Span << /ActualText <FEFF00AD> >> BDC (-) Tj EMC", "-"},
        {"/Span << /ActualText (a line) >> BDC (" + many + ") Tj EMC", many},
        {"/Span << /ActualText (" + std::string(1000, 'x') + ") >> BDC (A) Tj EMC", "A"},
    };
    for (const auto& [content, text] : cases) {
        const PageCase page{"", "BT /F 10 Tf " + content + " ET", {}, "/Properties << /M << /ActualText (named) >> >>"};
        EXPECT_EQ(textOfGlyphs(opened(page.file())), text) << content;
    }
}

/// "H" and "i" in a Type 3 font have this procedure, on a square of 10.
PageCase type3Page(std::string name, const std::string& content, const std::string& procedure,
                   std::vector<Probe> probes, const std::string& entries = "") {
    // The procedure is the first extra stream and so becomes object 4, which both glyph names
    // refer to. `entries` stand before the standard ones and win over them when a key occurs
    // twice; the cases with other boxes or another encoding rely on that.
    return {std::move(name),
            content,
            std::move(probes),
            fontsOf(entries + " /Subtype /Type3 /FontMatrix [0.1 0 0 0.1 0 0] /FontBBox [0 0 10 10] /FirstChar 1 "
                              "/LastChar 2 /Widths [10 10]"
                              " /Encoding << /Differences [1 /a72 /a105] >> /CharProcs << /a72 4 0 R /a105 4 0 R >>"),
            {streamText("", procedure)}};
}

TEST(Text, Type3Glyphs) {
    // At size 20 the glyphs fill squares from x = 10 and x = 30, and `half` paints the left half
    // of each: 10 to 20 and 30 to 40, for y from 10 to 30. That is why 15 and 35 are red, and 25
    // is white.
    const std::string two = "1 0 0 rg BT /T 20 Tf 10 10 Td <0101> Tj ET", shape = "10 0 0 0 10 10 d1 ",
                      half = "0 0 5 10 re f";
    const std::string picture = "5 0 0 10 0 0 cm BI /W 1 /H 1 /IM true /D [1 0] ID \xFF EI";
    const std::vector<Probe> twoRed = {{15, 20, red}, {25, 20, white}, {35, 20, red}, {15, 35, white}};
    // After d1 a glyph takes the text's colour, so its own blue is ignored; after d0 the blue
    // counts. The clip case shows the same glyphs cut off at x = 15 and then whole, so a kept
    // glyph must not include the clip. In the glyph that shows itself, the inner one would colour
    // 25, 20 if it were drawn.
    expectPages({
        type3Page("a shape has the text's colour", two, shape + "0 0 1 rg " + half, twoRed),
        type3Page("a picture", two, shape + picture, twoRed),
        type3Page("own colours", two, "10 0 d0 0 0 1 rg " + half, {{15, 20, blue}, {35, 20, blue}}),
        type3Page("turned and narrow", "BT /T 40 Tf 50 Tz 0 1 -1 0 60 10 Tm <0102> Tj ET", shape + half,
                  {{25, 15, black}, {55, 15, black}, {40, 25, white}, {40, 35, black}}),
        type3Page("a clip doesn't stay with the glyph", "q 0 0 15 100 re W n " + two + " Q 1 0 0 1 0 50 cm " + two,
                  shape + half, {{12, 20, red}, {17, 20, white}, {17, 70, red}}),
        type3Page("invisible", "3 Tr " + two, shape + half, {{15, 20, white}}),
        type3Page("d1 on the page, and twice", shape + two, shape + shape + half, twoRed),
        type3Page("it shows itself", two, shape + half + " BT /T 10 Tf 5 0 Td <01> Tj ET", twoRed),
        type3Page("huge boxes", two, "10 0 0 0 1000000 1000000 d1 " + half, twoRed, "/FontBBox [0 0 1000000 1000000]"),
        type3Page("no boxes", two, "10 0 0 0 0 0 d1 " + half, twoRed, "/FontBBox [0 0 0 0]"),
    });

    // Both ends of the tint function give gray 0, so painting through the alternate space would
    // leave black. None has to suppress the mark itself.
    PageCase unmarked =
        type3Page("the colorant None", "/N cs BT /T 20 Tf 10 10 Td <01> Tj ET", shape + half, {{15, 20, white}});
    unmarked.resources +=
        " /ColorSpace << /N [/Separation /None /G << /FunctionType 2 /Domain [0 1] /N 1 /C1 [0] >>] >>";
    expectPages({unmarked});

    const auto pictures = elementsOf(type3Page("", two, shape + picture, {}), Element::picture);
    ASSERT_EQ(pictures.size(), 2);
    EXPECT_EQ(pictures[0].pixels, pictures[1].pixels);

    const PageCase word = type3Page("", "BT /T 20 Tf <0102> Tj ET", shape + half, {});
    // The recorder gets one path for each glyph and an invisible run that carries "Hi"; a
    // docxRenderer gets the run as filled letters and no paths, or the word would appear twice.
    for (const auto type : {IKwRenderer::recorder, IKwRenderer::docxRenderer}) {
        const bool asLetters = type == IKwRenderer::docxRenderer;
        const std::vector<Element> runs = elementsOf(word, Element::run, type);
        ASSERT_EQ(runs.size(), 1);
        EXPECT_EQ(runs[0].text, "Hi");
        EXPECT_EQ(runs[0].paint, asLetters ? GlyphRun::fill : GlyphRun::invisible);
        EXPECT_EQ(elementsOf(word, Element::path, type).size(), asLetters ? 0 : 2);
    }

    // No font has this sign yet.
    const PageCase sign =
        type3Page("", "BT /T 20 Tf <01> Tj ET", shape, {}, "/Encoding << /Differences [1 /u1FAE9] >>");
    EXPECT_EQ(elementsOf(sign, Element::run, IKwRenderer::docxRenderer).at(0).paint, GlyphRun::fill);

    // The x in the procedure is drawn as an outline, so there is one path for each of the two
    // glyphs and still just one run.
    const PageCase borrowed = type3Page("", "BT /T 20 Tf <0102> Tj ET", shape + "BT /Missing 10 Tf (x) Tj ET", {});
    const std::vector<Element> runs = elementsOf(borrowed, Element::run, IKwRenderer::recorder);
    ASSERT_EQ(runs.size(), 1) << "the letters in a glyph are no text";
    EXPECT_EQ(runs[0].text, "Hi");
    EXPECT_EQ(elementsOf(borrowed, Element::path, IKwRenderer::recorder).size(), 2);
}

TEST(Text, Type3LettersBesideTheFaceThatTheyAreNamedAfterAreBold) {
    const std::string embedded = "/FontDescriptor << /FontFile2 4 0 R >>";
    const std::string faces = "/A << /Subtype /TrueType /BaseFont /AB+Simple " + embedded + " >> " +
                              "/B << /Subtype /Type0 /BaseFont /AB+Wide /DescendantFonts [<< " + embedded + " >>] >> " +
                              "/C << /Subtype /TrueType /BaseFont /Installed >> ";
    // Bold needs a font on the page with the same name and an embedded file, which a Type 0 font
    // has in its descendant. In the last case the Type 3 font brings resources of its own, and the
    // page's fonts no longer count.
    const std::tuple<const char*, const char*, bool> cases[] = {{"AB+Simple", "", true},
                                                                {"AB+Wide", "", true},
                                                                {"Installed", "", false},
                                                                {"Elsewhere", "", false},
                                                                {"AB+Wide", "/XObject << >>", false}};
    for (const auto& [name, resources, bold] : cases) {
        PageCase page =
            type3Page("", "BT /T 20 Tf <01> Tj ET", "", {},
                      format("/FontDescriptor << /FontName /{0:s} >> /Resources << {1:s} >>", name, resources));
        // The first "/T" is the key of the Type 3 font, so the other faces land beside it in the
        // same /Font dictionary.
        page.resources.insert(page.resources.find("/T"), faces);
        const Element run = elementsOf(page, Element::run, IKwRenderer::docxRenderer).at(0);
        EXPECT_EQ(run.state.font.bold(), bold) << name << resources;
    }
}

}  // namespace
}  // namespace folioport::pdfreader
