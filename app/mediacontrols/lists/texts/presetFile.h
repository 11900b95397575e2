#pragma once

#include <filesystem>
#include <vector>

#include "app/mediacontrols/lists/texts/TextPreset.h"

namespace folioport::mediacontrols {

/// Reads categories with their presets. False, and none, for a file that is no XML.
bool loadPresets(const std::filesystem::path& file, ViewType kind, std::vector<TextListView::Category>& categories);
/// Makes the folder when it is missing. After a failure an older file is as it was.
bool savePresets(const std::filesystem::path& file, ViewType kind,
                 const std::vector<TextListView::Category>& categories);

}  // namespace folioport::mediacontrols
