#pragma once

#include <QSize>
#include <QString>
#include <string>

#include "app/mediacontrols/lists/texts/TextPreset.h"

namespace folioport::mediacontrols {

/// The command that draws a text as a preset wants it, on a picture of that size, which is scaled meanwhile. The text's
/// size is a share of the picture's height.
std::string textCommand(const Text::Settings& settings, const QString& text, double textSize, QSize picture,
                        double scale);

}  // namespace folioport::mediacontrols
