#pragma once

#include <filesystem>
#include <string>

namespace folioport::dispatch {

/// By their numbers in the file.
enum class SummaryProperty { title = 2, subject = 3, author = 4, keywords = 5, comments = 6, revisionNumber = 9 };

/// Writes a property into the summary information of a compound file, the older kind of office files, and leaves all
/// else there as it is. Any other file isn't touched. Throws Failure.
void writeSummaryProperty(const std::filesystem::path& file, SummaryProperty property, const std::string& text);

}  // namespace folioport::dispatch
