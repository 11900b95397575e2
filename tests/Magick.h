#pragma once

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/outputOf.h"

namespace folioport {

/// A folder in which ImageMagick makes pictures and judges them.
class Magick {
public:
    const std::filesystem::path& folder() const { return folder_.path(); }
    std::filesystem::path operator/(const std::string& name) const { return folder() / name; }

    /// What `convert` writes.
    std::string run(const std::string& arguments) const {
        return outputOf("cd '" + folder().string() + "' && MAGICK_THREAD_LIMIT=1 convert " + arguments);
    }

    /// Makes a file and answers its bytes.
    std::string make(const std::string& arguments, const std::string& name) const {
        run(arguments + " " + name);
        return readFile(*this / name.substr(name.find(':') + 1));
    }

    /// `format`, filled in for each picture of the files.
    std::string tell(const std::string& files, const std::string& format) const {
        return run(files + " -format '" + format + "' info:");
    }

    /// Red, green, blue and alpha of each pixel.
    std::string pixels(const std::string& arguments) const { return run(arguments + " -depth 8 rgba:-"); }

private:
    TemporaryFolder folder_{std::filesystem::path()};
};

/// The largest difference of two bytes at the same place; 256 for texts of different lengths, and for empty ones.
inline int largestDifference(std::string_view left, std::string_view right) {
    if (left.size() != right.size() || left.empty()) return 256;
    int largest = 0;
    for (std::size_t index = 0; index < left.size(); ++index) {
        const int difference = static_cast<unsigned char>(left[index]) - static_cast<unsigned char>(right[index]);
        largest = std::max(largest, std::abs(difference));
    }
    return largest;
}

}  // namespace folioport
