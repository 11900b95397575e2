#pragma once

#include <QImage>
#include <filesystem>
#include <functional>

namespace folioport::itemview {

/// With `tlcmSync`, `OnLoadThumb` is never asked.
enum class UcpThumbLoadCallbackMode { tlcmAsync, tlcmSync };

/// How the thumbnails of a collection are made. Each task takes a copy along, so both events come on the worker.
class ThumbnailLoading {
public:
    /// Whether the built-in loading is tried first, or only when `OnLoadThumb` asks for it.
    bool AllowDefaultThumbLoading() const { return allowsDefault_; }
    void SetAllowDefaultThumbLoading(bool allow) { allowsDefault_ = allow; }
    UcpThumbLoadCallbackMode ThumbLoadCallbackMode() const { return callbackMode_; }
    void SetThumbLoadCallbackMode(UcpThumbLoadCallbackMode mode) { callbackMode_ = mode; }

    std::function<void(const std::filesystem::path& file, QImage& image, bool& defaultLoading)> OnLoadThumb;
    /// Makes the thumbnail in place of the built-in scaling.
    std::function<void(const QImage& image, int thumbWidth, int thumbHeight, QImage& thumbnail)> OnGenerateThumb;

private:
    bool allowsDefault_ = true;
    UcpThumbLoadCallbackMode callbackMode_ = UcpThumbLoadCallbackMode::tlcmAsync;
};

}  // namespace folioport::itemview
