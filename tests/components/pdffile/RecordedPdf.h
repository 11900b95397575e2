/*
 * Records drawn pages once and compares two ways of showing them: saved as PDF and rasterised by
 * an outside viewer, or played straight to the painter. `pages_` and `recorder_` are two
 * interfaces of one object, so what is drawn between beginPage() and endPage() is what save() and
 * paint() play back. save() must come before differences() and keepAs(), which read the file from
 * the disk.
 */
#pragma once

#include <cmath>
#include <sstream>

#include "graphics/drawing/geometry.h"
#include "interfaces/IKwDocumentPainter.h"
#include "interfaces/IKwLastError.h"
#include "interfaces/IPDFFile.h"
#include "platform/object/create.h"
#include "tests/components/pdfwriter/SavedPdf.h"

namespace folioport {

/// Pages that are recorded and saved as PDF. Two viewers can show them, for a comparison with the painter.
class RecordedPdf : public SavedPdf {
public:
    enum Viewer { mupdf, ghostscript };

    /// Lengths of whole points become whole pixels.
    IKwRenderer& beginPage(double widthInPoints, double heightInPoints) {
        recorder_->NewPage();
        // The viewers show 144 pixels per inch, which is two per point: a page 114 points wide
        // gets 228 pixels.
        recorder_->SetWidth(widthInPoints * graphics::millimetresPerPoint);
        recorder_->SetHeight(heightInPoints * graphics::millimetresPerPoint);
        return *recorder_;
    }
    void endPage() { recorder_->EndCommand(IKwRenderer::page); }

    testing::AssertionResult save() {
        const auto file = create<IPDFFile>("CPDFFile");
        file->SetCommandRenderer(pages_);
        if (file->SaveToFile(path(), {}, "") == S_OK) return isSound();
        return testing::AssertionFailure() << file.as<IKwLastError>()->LastError();
    }

    /// Leaves a copy to look at in the folder that the variable KEEP_SHEETS names, if there is one.
    void keepAs(const std::string& name) const {
        if (const char* kept = std::getenv("KEEP_SHEETS")) {
            // copy_file does not make the folder, so it has to exist.
            copy_file(path(), std::filesystem::path(kept) / (name + ".pdf"),
                      std::filesystem::copy_options::overwrite_existing);
        }
    }

    /// For each page, how many pixels the viewer and the painter show in different colours, edges apart: one has a
    /// colour that lies outside those that the other has around it.
    std::vector<int> differences(Viewer viewer) const {
        const std::string file = " '" + path().string() + "'";
        // Both programs write the pages one after another to standard output, so one stream serves
        // the whole loop. Ghostscript needs the two AlphaBits options to smooth edges.
        std::istringstream shown(outputOf(
            viewer == mupdf ? "mutool draw -q -N -F ppm -r 144 -o -" + file
                            : "gs -q -sDEVICE=ppmraw -r144 -dTextAlphaBits=4 -dGraphicsAlphaBits=4 -o -" + file));
        std::vector<int> counts;
        for (std::int32_t page = 0; page < pages_->PagesCount(); ++page) {
            // `theirs` comes first, since its size decides that of the painter's frame.
            const Pixels theirs = readPpm(shown), ours = paint(page, theirs.width, theirs.height);
            // Counted both ways, because a line that one side lacks stands out only from the side
            // that has it: the bare ground still finds its own colour beside the line.
            counts.push_back(countStrays(ours, theirs) + countStrays(theirs, ours));
        }
        return counts;
    }

private:
    struct Pixels {
        int at(int x, int y, int channel) const { return rgb[3 * (y * width + x) + channel]; }

        int width = 0, height = 0;
        std::vector<std::uint8_t> rgb;
    };

    // Takes one page off the stream and stops right before the "P6" of the next.
    static Pixels readPpm(std::istream& input) {
        Pixels pixels;
        std::string line;
        if (!std::getline(input, line) || line != "P6") throw std::runtime_error("the viewer says: " + line);
        while (input.peek() == '#') std::getline(input, line);
        // `line` takes the highest channel value, which is then dropped; a channel is read as one
        // byte.
        input >> pixels.width >> pixels.height >> line;
        pixels.rgb.resize(3 * pixels.width * pixels.height);
        // One white-space character ends the header. Skipping more could swallow pixel bytes that
        // look like white space.
        input.ignore().read(reinterpret_cast<char*>(pixels.rgb.data()), pixels.rgb.size());
        return pixels;
    }

    Pixels paint(std::int32_t page, int width, int height) const {
        const auto frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
        frame->SetWidth(width);
        frame->SetHeight(height);
        frame->SetDataSize(4 * width * height);
        const std::span<std::uint8_t> bgra = frame->Buffer();
        std::ranges::fill(bgra, 255);
        const auto painter = create<IKwDocumentPainter>("CKwDocumentPainter");
        painter->SetTarget(frame, 0, 0, width, height);
        EXPECT_EQ(pages_->DrawPage(page, *painter), S_OK);
        Pixels pixels{width, height, std::vector<std::uint8_t>(3 * width * height)};
        for (std::size_t index = 0; index < pixels.rgb.size(); ++index) {
            // From BGRA to RGB: index 4, the green of the second pixel, comes from 4 / 3 * 4 + 2 -
            // 1 = 5.
            pixels.rgb[index] = bgra[index / 3 * 4 + 2 - index % 3];
        }
        return pixels;
    }

    // Say the other side has 100 at this place and 90 to 240 around it: then 255 is no stray, as
    // it is within 240 + 32. With 90 to 200 around, it is one. Both pictures must have the same
    // size, as the bounds come from `one`.
    static bool isStray(const Pixels& one, const Pixels& other, int x, int y, int channel) {
        constexpr int reach = 2, tolerance = 32;
        const int value = one.at(x, y, channel);
        int lowest = other.at(x, y, channel), highest = lowest;
        if (std::abs(value - lowest) <= tolerance) return false;
        for (int row = std::max(y - reach, 0); row <= std::min(y + reach, one.height - 1); ++row) {
            for (int column = std::max(x - reach, 0); column <= std::min(x + reach, one.width - 1); ++column) {
                lowest = std::min(lowest, other.at(column, row, channel));
                highest = std::max(highest, other.at(column, row, channel));
            }
        }
        return value < lowest - tolerance || value > highest + tolerance;
    }

    /// A seam of one pixel is an edge too.
    static int countStrays(const Pixels& one, const Pixels& other) {
        const auto strays = [&](int x, int y) {
            return isStray(one, other, x, y, 0) || isStray(one, other, x, y, 1) || isStray(one, other, x, y, 2);
        };
        int count = 0;
        for (int y = 1; y < one.height; ++y) {
            // A pixel counts if its left and upper neighbours stray too, so a straight line one
            // pixel wide gives 0 and a block of 5 by 5 gives 16. Starting at 1 keeps these
            // neighbours inside the picture.
            for (int x = 1; x < one.width; ++x) count += strays(x, y) && strays(x - 1, y) && strays(x, y - 1);
        }
        return count;
    }

    Ref<IKwDocumentRenderer> pages_ = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    Ref<IKwRenderer> recorder_ = pages_.as<IKwRenderer>();
};

}  // namespace folioport
