#pragma once

#include <QImage>
#include <pugixml.hpp>

#include "app/mediacontrols/lists/rendering/TextureFile.h"

namespace folioport::mediacontrols {

/// How much of a step there is at a moment, from 0 to 1: as it comes, and as it goes.
struct Presence {
    bool isThere = true;
    double coming = 1, going = 1;

    double strength() const { return coming < going ? coming : going; }
};

/// Draws the text that the attributes of "ImagePaint-DrawAnimatedText" describe: its shadow, edge and letters.
void drawAnimatedText(QImage& picture, pugi::xml_node step, const Presence& presence, TextureFile& texture);

/// An attribute's number; `otherwise` without one.
double numberOf(pugi::xml_node node, const char* name, double otherwise = 0);

}  // namespace folioport::mediacontrols
