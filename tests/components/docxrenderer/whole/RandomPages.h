#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "platform/text/utf8.h"
#include "tests/components/docxrenderer/Sheet.h"

namespace folioport::docxrenderer {

/// Draws the pages that some bytes describe; each byte is one choice, so any bytes will do.
class RandomPages {
public:
    /// A letter that is drawn only once, in its page and with nothing opaque over it.
    struct Witness {
        std::string letter;
        bool mayBeArt;  // where pages keep their look
    };

    RandomPages(IKwRenderer& renderer, std::string_view choices) : renderer_(renderer), choices_(choices) {}

    /// Goes on with the page that has begun.
    std::vector<Witness> draw() && {
        for (drawPage(); !choices_.empty(); drawPage()) renderer_.NewPage();
        return std::move(witnesses_);
    }

private:
    std::size_t below(std::size_t limit) {
        if (choices_.empty()) return 0;
        const unsigned char choice = choices_.front();
        choices_.remove_prefix(1);
        return choice % limit;
    }
    template <class Value>
    Value oneOf(std::initializer_list<Value> values) {
        return values.begin()[below(values.size())];
    }
    double anyShare() { return (below(256) + 1) / 257.0; }
    graphics::Point anyPlace() { return {anyShare() * width_, anyShare() * height_}; }
    std::int32_t anyColor() { return oneOf({0, 0, 0, Sheet::white, Sheet::red, 0xEEEEEE}); }
    graphics::Box anyBox() {
        const auto [x, y] = anyPlace();
        return {x, y, oneOf({0.0, 1.0, 20.0, 90.0, -50.0}), oneOf({0.5, 12.0, 90.0, -20.0})};
    }

    void drawPage() {
        renderer_.SetWidth(oneOf({210.0, 210.0, 210.0, 297.0, 100.0, 20.0, 0.01, 0.0, 900.0, 1e8}));
        renderer_.SetHeight(oneOf({297.0, 297.0, 297.0, 210.0, 100.0, 5.0, 0.01, 0.0, 5000.0}));
        width_ = renderer_.Width() / graphics::millimetresPerPoint;
        height_ = renderer_.Height() / graphics::millimetresPerPoint;
        hasAllQuarters_ = below(6) == 1;
        for (std::size_t count = below(4); count > 0; --count) sheet_.rectangle(anyBox(), anyColor());
        for (std::size_t count = below(12); count > 0; --count) {
            switch (below(12)) {
                case 0: drawGrid(anyPlace(), 2); break;
                case 1: drawColumns(); break;
                case 2: sheet_.picture(jpeg_, anyBox()); break;
                case 3: sheet_.oval(anyBox(), anyColor()); break;
                case 4:
                    sheet_.link(oneOf({"#a", "#1 2", "http://a/\"\x01", "file:a"}), {0, 0, width_, anyPlace().y});
                    break;
                case 5: sheet_.anchor(oneOf({"a", "1 2", "", "\xFF"}), anyPlace().x, anyPlace().y); break;
                default: drawLines(anyPlace());
            }
        }
    }

    void drawGrid(graphics::Point corner, int depth) {
        const std::size_t columns = 1 + below(4), rows = 1 + below(3);
        const double width = oneOf({4.0, 20.0, 60.0}) * depth, height = oneOf({4.0, 14.0, 40.0}) * depth;
        for (std::size_t row = 0; row <= rows; ++row) {
            for (std::size_t column = 0; column <= columns; ++column) {
                const graphics::Point at = corner + graphics::Point{column * width, row * height};
                const std::size_t choice = below(16);
                if (column < columns && choice != 1) sheet_.line(at, at + graphics::Point{width, 0});
                if (row < rows && choice != 2) sheet_.line(at, at + graphics::Point{0, height});
                if (column == columns || row == rows) continue;
                const graphics::Point middle = at + graphics::Point{width / 2, height / 2};
                if (choice == 3 && depth > 1) drawGrid(at + graphics::Point{8, 8}, depth - 1);
                if (choice == 4) sheet_.picture(jpeg_, {middle.x, middle.y, 8, 8});
                if (choice > 4) drawText(middle, U"", 6, choice == 5 ? 270 : 0);
            }
        }
    }

    void drawColumns() {
        const auto text = oneOf({U"a line of a column, full of text", U"אבג דהו זחט יכל מנס עפצ קרש תאב"});
        const double top = anyPlace().y, size = oneOf({1.0, 8.0}), step = oneOf({17.5, 20.0, 30.0}) * size;
        for (std::size_t column = 2 + below(2); column-- > 0;) {
            for (int row = 0; row < 3; ++row) drawText({20 + column * step, top + row * 1.2 * size}, text, size, 0);
        }
    }

    void drawLines(graphics::Point place) {
        renderer_.SetFontName(oneOf({"Arial", "CMR10", "Wingdings", "Verdana", ""}));
        renderer_.SetBrushColor1(anyColor());
        const double size = oneOf({12.0, 12.0, 12.0, 7.0, 30.0, 0.01, 300.0, 1e6});
        const double angle = hasAllQuarters_ ? 90.0 * below(4) : oneOf({0.0, 0.0, 0.0, 0.0, 1.5, 270.0, 45.0});
        const auto paint = below(8) == 1 ? GlyphRun::invisible : GlyphRun::fill;
        const double advanceEm = oneOf({0.5, 0.5, 0.5, 0.5, 0.5, 1.0, 0.0, -0.5, 1e20});
        for (std::size_t count = 1 + below(5); count > 0; --count, place.y += 1.2 * size) {
            const std::u32string_view mark =
                oneOf({U"", U"", U"", U"• ", U"1.    ", U"2. ", U"(iv) ", U"1.2.3    ", U"- "});
            drawRun(place, mark, size, angle, paint, advanceEm);
            const auto text =
                oneOf({U" plain words in a li-", U"-", U"    tab    stops", U" ........ 12", U"漢字かな。",
                       U" (אבג 123) ابج", U"e\u0301 \uFB01 \uFFFD\x01<&", U"", U" \U0001F600\u00AD"});
            drawText(place + graphics::Point{mark.size() * size / 2, 0}, text, size, angle, paint, advanceEm);
            if (below(8) == 1) sheet_.line({place.x, place.y + 1}, {place.x + 3 * size, place.y + 1});
        }
    }

    /// With a witness before it.
    void drawText(graphics::Point place, std::u32string_view text, double size, double angle,
                  GlyphRun::Paint paint = GlyphRun::fill, double advanceEm = 0.5) {
        constexpr char32_t firstWitness = 0x1401, witnessCount = 600;  // syllables that no other text has
        const char32_t letter = witnesses_.size() < witnessCount ? firstWitness + witnesses_.size() : 'x';
        // What reaches far beyond its place may count as outside of the page.
        const double reach = std::min(size, 1638.0) * std::max(1.0, std::abs(advanceEm)) + 1;
        const bool isSure = letter != 'x' && renderer_.FontName() != "Wingdings" && advanceEm != 0 && size < 1638 &&
                            graphics::Box{0, 0, width_, height_}.grown(-reach).contains(place);
        if (isSure) {
            witnesses_.push_back({.mayBeArt = angle == 45 || hasAllQuarters_});
            appendUtf8(witnesses_.back().letter, letter);
        }
        drawRun(place, (isSure ? letter : U'x') + std::u32string(text), size, angle, paint, advanceEm);
    }

    void drawRun(graphics::Point place, std::u32string_view letters, double size, double angle, GlyphRun::Paint paint,
                 double advanceEm) {
        const float advance = advanceEm * size * graphics::millimetresPerPoint;
        std::string text;
        std::vector<Glyph> glyphs;
        for (const char32_t letter : letters) {
            const std::uint32_t start = text.size();
            appendUtf8(text, letter);
            glyphs.push_back({40, glyphs.size() * advance, 0, advance, 1, start, std::uint16_t(text.size() - start)});
        }
        const graphics::CommandGroup group(renderer_, IKwRenderer::saved);
        renderer_.SetFontSize(size);
        graphics::setTransform(renderer_,
                               graphics::Matrix::rotation(angle * graphics::radiansPerDegree)
                                   .then(graphics::Matrix::translation(place.x * graphics::millimetresPerPoint,
                                                                       place.y * graphics::millimetresPerPoint)));
        renderer_.DrawGlyphs({.font = font_, .text = text, .glyphs = glyphs, .paint = paint});
    }

    IKwRenderer& renderer_;
    Sheet sheet_{renderer_};
    std::string_view choices_;
    double width_ = 0, height_ = 0;
    bool hasAllQuarters_ = false;  // then any text may stand on its head once the page is turned
    std::vector<Witness> witnesses_;
    const std::shared_ptr<const FontFile> font_ = graphics::findFont("Arial", false, false).file;
    const std::shared_ptr<const Picture> jpeg_ =
        graphics::pictureOfFile(graphics::encodeJpeg({Picture::gray, 8, 8, std::string(64, '\x80')}));
};

}  // namespace folioport::docxrenderer
