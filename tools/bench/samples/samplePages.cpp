#include "tools/bench/samples/samplePages.h"

#include <random>

#include "graphics/pictures/encodePicture.h"

namespace folioport::tools {

using namespace graphics;

namespace {

constexpr double pageMargin = 15;

double between(std::mt19937& random, double low, double high) { return low + (high - low) * (random() % 10'000) / 1e4; }

std::string lineOfWords(std::mt19937& random) {
    constexpr std::string_view letters = "eeeeeetttttaaaaooooiiiinnnnssshhhrrrddllcumwfgypbvkjxqz";
    std::string line;
    while (line.size() < 105) {
        if (random() % 10 == 0) line += static_cast<char>('A' + random() % 26);
        for (int length = 1 + random() % 8; length > 0; --length) line += letters[random() % letters.size()];
        line += random() % 8 == 0 ? ", " : " ";
    }
    return line;
}

/// A line, a corner or a curve of about a centimetre.
Path strokeIn(const Box& area, std::mt19937& random) {
    const Point start{between(random, area.x, area.right()), between(random, area.y, area.bottom())};
    const auto near = [&] { return start + Point{between(random, -8, 8), between(random, -8, 8)}; };
    const Point first = near(), second = near(), third = near();
    Path path;
    path.moveTo(start);
    switch (random() % 4) {
        case 0: path.lineTo(first); [[fallthrough]];
        case 1: path.lineTo(second); break;
        default: path.curveTo(first, second, third);
    }
    return path;
}

}  // namespace

Picture madePhotograph() {
    Picture picture{Picture::rgb, 3000, 4000};
    std::minstd_rand random;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const double light = 40 * std::sin(x * y / 60'000.0) + random() % 12;
            for (const double tint : {x / 20.0, y / 27.0, (x + y) / 47.0})
                picture.bytes += static_cast<char>(int(45 + tint + light));
        }
    }
    return {Picture::file, picture.width, picture.height, encodeJpeg(picture)};
}

void drawTextPage(TwinPage& page) {
    std::mt19937 random;
    for (double y = pageMargin; y < samplePageSize.y - pageMargin; y += 4.3)
        page.text(lineOfWords(random), 10, {pageMargin, y});
}

void drawStrokesPage(TwinPage& page) {
    constexpr int columns = 4, fields = 20, strokesOfField = 1000;
    std::mt19937 random;
    for (int field = 0; field < fields; ++field) {
        const Box area{pageMargin + field % columns * 45, pageMargin + field / columns * 54, 43, 52};
        Path oval;
        oval.arcTo(area, 0, 360);
        page.save();
        page.clip(field % 2 ? oval : Path::rectangle(area));
        for (int stroke = 0; stroke < strokesOfField; ++stroke) {
            const CPen pen{.color = static_cast<std::int32_t>(random() & 0xFFFFFF),
                           .size = between(random, 0.1, 0.5),
                           .startCap = static_cast<std::uint8_t>(random() % 3),
                           .join = static_cast<std::uint8_t>(random() % 3)};
            page.stroke(strokeIn(area, random), pen);
        }
        page.restore();
    }
}

void drawPhotographPage(TwinPage& page) {
    static const Picture photograph = madePhotograph();
    page.picture(photograph, {pageMargin, pageMargin, 180, 240});
}

}  // namespace folioport::tools
