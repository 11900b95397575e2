#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "graphics/pictures/PictureInfo.h"

namespace folioport::html::writer {

/// A picture in a format that every browser shows.
struct PictureFile {
    std::string name;  // "image1.png"
    graphics::PictureFormat format;
    std::filesystem::path source;
    std::string converted;  // empty when the source's bytes stay

    std::string bytes() const;
    static bool couldBeNamed(std::string_view name);
};

/// The picture files of a page, each once.
class PagePictures {
public:
    /// `checkpoint` is called before each new picture, and may throw to end the work.
    PagePictures(std::string_view folderName, std::function<void()> checkpoint);

    /// Adds a picture that is shown at this size in pixels, and answers how the page names it; empty for a file that
    /// can't be read.
    const std::string& add(const std::filesystem::path& source, double width, double height);

    const std::vector<PictureFile>& files() const { return files_; }
    std::string addressOf(const PictureFile& file) const { return folderAddress_ + '/' + file.name; }

private:
    std::string addFile(const std::filesystem::path& source, double width, double height);

    std::string folderAddress_;
    std::function<void()> checkpoint_;
    std::vector<PictureFile> files_;
    std::map<std::string, std::string> addresses_;    // by source
    std::multimap<std::size_t, std::size_t> byHash_;  // places in files_, by the bytes of their sources
};

}  // namespace folioport::html::writer
