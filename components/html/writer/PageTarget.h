#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::html::writer {

/// Replaces a page and the pictures in its folder only when the successors of all are complete. Files of other names
/// in that folder are the user's and stay; without a picture all of it stays. Each call throws Failure
/// (errorFileAccess) when the system refuses.
class PageTarget {
public:
    explicit PageTarget(const std::filesystem::path& page);

    void addPicture(const std::string& name, std::string_view bytes);
    void commit(const std::function<void(BufferedFileWriter& page)>& write);

private:
    void commitWithPictures();
    void exchangePictures();
    void move(const std::filesystem::path& from, const std::filesystem::path& to);
    void moveAllBack();

    struct Move {
        std::filesystem::path from, to;
    };

    TargetFile page_;
    std::filesystem::path folder_;
    TemporaryFolder stage_;  // beside the folder; holds the new pictures, and later the older ones
    std::vector<std::string> pictureNames_;
    std::vector<Move> moves_;
};

}  // namespace folioport::html::writer
