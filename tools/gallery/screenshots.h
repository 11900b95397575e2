#pragma once

#include <QString>

namespace folioport::tools {

/// Saves every scene of every page as a picture in `folder`, light and dark, at one ratio. Answers whether all could be
/// saved.
bool saveScreenshots(const QString& folder, const QString& ratio);

}  // namespace folioport::tools
