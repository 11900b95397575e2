#pragma once

#include <QImage>
#include <string>

namespace folioport::mediacontrols {

/// The picture file that was asked for last, so that an animation reads it only once.
class TextureFile {
public:
    /// Not much larger than `wanted`; null for a file that can't be read.
    const QImage& read(const std::string& path, QSize wanted);

private:
    std::string path_;
    QSize wanted_;
    QImage picture_;
};

}  // namespace folioport::mediacontrols
