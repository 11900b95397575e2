#pragma once

#include <filesystem>
#include <vector>

namespace folioport::tools {

/// Writes documents of our own into a folder: a report, an invitation, opening hours and the welcome of `examples`,
/// which lies in the current folder; "Contract.pdf", whose password is "river"; and "Damaged.docx".
void writeSamples(const std::filesystem::path& folder);

/// Twenty of all kinds, which is the most that a window takes: these and a series of invoices.
std::vector<std::filesystem::path> twentySamples(const std::filesystem::path& folder);

}  // namespace folioport::tools
