#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace folioport::tools {

/// Finds a target for each source of a batch in one folder: "NAME.EXT", or "NAME_001.EXT" and so on where that is the
/// target or the file of another source. A source whose pages may become a picture each needs "NAME-1.EXT" and its like
/// too.
class TargetNames {
public:
    TargetNames(std::filesystem::path folder, std::string extension, const std::vector<std::filesystem::path>& sources);

    std::filesystem::path next(const std::filesystem::path& source);

private:
    bool mayGiveSeveralFiles(const std::filesystem::path& source) const;

    std::filesystem::path folder_;
    std::string extension_;
    std::unordered_set<std::string> sources_;  // with all links resolved, as the targets
    std::unordered_set<std::string> targets_;
    std::unordered_set<std::string> series_;        // the targets that may come with numbers
    std::unordered_set<std::string> barredSeries_;  // "NAME.EXT" where a source or a target is "NAME-1.EXT"
    std::unordered_map<std::string, int> numbers_;  // the last one used for a name
};

}  // namespace folioport::tools
