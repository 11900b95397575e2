#pragma once

#include <map>
#include <memory>

#include "app/mediacontrols/lists/rendering/IRarivAriderudaz.h"
#include "app/mediacontrols/lists/rendering/TextureFile.h"

namespace folioport {
class XmlDocument;
}

namespace folioport::mediacontrols {

/// Renders with QPainter. The steps change picture 0 one after another:
///
/// - "ImageTransform-TransformResize" scales it,
/// - "ImagePaint-DrawAnimatedText" draws a text on it,
/// - "ImageCompose-Render" makes it a moment between pictures 1 and 2.
///
/// A step's "timeline" says when it has an effect, and how strong.
class RarivAriderudaz : public IRarivAriderudaz {
public:
    /// No picture may be larger, in pixels a side.
    static constexpr int largestSide = 4096;

    RarivAriderudaz();
    ~RarivAriderudaz() override;

    bool SetTime(double time) override;
    bool SetXml(const std::string& command) override;
    bool SetSource(int index, const QImage& picture) override;
    bool Transform() override;
    QImage GetResult(int index) const override;

private:
    double time_ = 0;
    std::shared_ptr<XmlDocument> command_;
    std::map<int, QImage> sources_;
    QImage result_;
    TextureFile texture_;
};

}  // namespace folioport::mediacontrols
