#pragma once

#include <array>
#include <filesystem>
#include <string>

#include <gtest/gtest.h>

#include "platform/files/TemporaryFolder.h"
#include "tests/outputOf.h"

namespace folioport {

/// A place for a PDF file, and what other programs see in it. Pages count from 1.
class SavedPdf {
public:
    using Rgb = std::array<int, 3>;

    std::filesystem::path path() const { return folder_.path() / "saved.pdf"; }
    const std::filesystem::path& folder() const { return folder_.path(); }
    /// For all that follows.
    void usePassword(std::string password) { password_ = std::move(password); }

    std::string qpdf(const std::string& options) const {
        return outputOf("qpdf --password='" + password_ + "' " + options + " " + path().string());
    }
    std::string mutool(const std::string& command, const std::string& operands = {}) const {
        return outputOf("mutool " + command + " -p '" + password_ + "' " + path().string() + " " + operands);
    }

    /// qpdf has no warning, and mutool none when it draws the pages.
    testing::AssertionResult isSound() const {
        const std::string check = qpdf("--check");
        if (check.find("No syntax or stream encoding errors") == check.npos || check.find("WARNING") != check.npos) {
            return testing::AssertionFailure() << check;
        }
        const std::string drawing = draw("-F pgm -r 10 -o /dev/null");
        return drawing.empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << drawing;
    }

    /// The object at a path such as "pages/1/MediaBox" or "Root/Outlines", in one line and with "R" for references.
    std::string object(const std::string& path) const {
        std::string line = mutool("show -g", path + R"( | sed -E 's/^[0-9]+ 0 obj //; s/[0-9]+ 0 R/R/g')");
        if (line.ends_with('\n')) line.pop_back();
        return line;
    }
    /// The data of a stream, without its filters.
    std::string stream(const std::string& path) const { return mutool("show -b", path); }
    std::string text() const { return draw("-F text -o -"); }

    /// The colour at a place, in points from the upper left corner.
    Rgb colorAt(int x, int y, int page = 1) const {
        const std::string picture = draw("-F ppm -r 72 -o -", std::to_string(page));
        int width = 0, height = 0;
        if (std::sscanf(picture.c_str(), "P6 %d %d", &width, &height) != 2) return {-1, -1, -1};
        const std::size_t pixel = picture.size() - 3 * (width * (height - y) - x);
        return {picture.at(pixel) & 0xFF, picture.at(pixel + 1) & 0xFF, picture.at(pixel + 2) & 0xFF};
    }

private:
    /// -N: this mutool has no colour management, and would say so.
    std::string draw(const std::string& options, const std::string& pages = {}) const {
        return mutool("draw -q -N " + options, pages);
    }

    TemporaryFolder folder_{std::filesystem::path()};
    std::string password_;
};

}  // namespace folioport
