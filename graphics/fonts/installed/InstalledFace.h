#pragma once

#include <memory>
#include <string>
#include <tuple>

#include "graphics/fonts/faces/Face.h"
#include "platform/object/Lazy.h"

struct _FcCharSet;
struct _FcPattern;

namespace folioport::graphics {

/// A face that fontconfig lists. Its file is opened at the first use.
class InstalledFace {
public:
    /// Whether the face has outlines that every taker draws alike; the instances of a variable font don't.
    static bool counts(const _FcPattern* pattern);

    explicit InstalledFace(const _FcPattern* pattern);

    const std::string& path() const { return path_; }
    FaceStyle style() const { return style_; }
    /// Among faces of one family and style: nearer to the usual width and weight, OpenType before Type 1, newer.
    bool isBetterThan(const InstalledFace& other) const;
    /// As fontconfig remembers it; the file isn't opened for this.
    bool has(char32_t character) const;
    /// Null when it can't be read.
    const std::shared_ptr<const FontFile>& file() const;

private:
    std::string path_;
    int index_;
    FaceStyle style_;
    std::tuple<int, int, bool, std::int64_t> drawbacks_;
    std::unique_ptr<_FcCharSet, void (*)(_FcCharSet*)> characters_;
    Lazy<std::shared_ptr<const FontFile>> file_;
};

}  // namespace folioport::graphics
