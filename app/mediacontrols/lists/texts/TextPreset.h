#pragma once

#include <QString>
#include <memory>
#include <vector>

namespace folioport::mediacontrols {

/// How an animated text looks. Colours are 0x00BBGGRR, distances shares of the picture's height.
namespace Text {

struct Font {
    QString name = "Arial";
    double size = 10;
    int verticalAlignment = 1, horizontalAlignment = 1;
    bool isBold = false, isItalic = false, isUnderlined = false, isStruckOut = false;
    bool operator==(const Font&) const = default;
};

struct Brush {
    int type = 1000;
    int color1 = 355, color2 = 0x10000;
    int alpha1 = 255, alpha2 = 255;
    int textureAlpha = 255, textureMode = 1;
    QString texturePath;
    bool operator==(const Brush&) const = default;
};

struct Shadow {
    bool isVisible = true;
    double distanceX = 0.02, distanceY = 0.02;
    int color = 0, alpha = 120;
    double blurSize = 0.005;
    bool operator==(const Shadow&) const = default;
};

struct Edge {
    bool isVisible = true;
    double distance = 0.03;
    int color = 0x10000, alpha = 255;
    bool operator==(const Edge&) const = default;
};

struct Animation {
    int startId = 0, endId = 0;          // effects
    double fadeIn = 0.3, fadeOut = 0.7;  // shares of the time: where the one ends and the other begins
    bool operator==(const Animation&) const = default;
};

struct Settings {
    Text::Font font;
    Text::Brush brush;
    Text::Shadow shadow;
    Text::Edge edge;
    Text::Animation animation;
    bool operator==(const Settings&) const = default;
};

}  // namespace Text

namespace TextListView {

struct TextPreset {
    QString name;
    Text::Settings settings;
};

struct Category {
    QString name = "Untitled";
    std::vector<std::shared_ptr<TextPreset>> presets;
    int isCustom = 0;  // not 0 for the user's own presets
};

}  // namespace TextListView

/// Which settings presets carry: all, all but the animation, or only that.
enum ViewType { viewGeneral, viewDrawOnly, viewAnimationOnly };

}  // namespace folioport::mediacontrols
