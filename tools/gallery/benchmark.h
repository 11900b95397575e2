#pragma once

namespace folioport::tools {

/// Measures the item views with 100,000 items against the aims for them, and prints both. Answers whether all are met.
bool measureItemViews();
/// The same for timelines of 10,000 clips.
bool measureTimelines();

}  // namespace folioport::tools
