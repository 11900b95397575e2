#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace folioport {

/// The files that a batch reads and writes.
class BatchFiles {
public:
    explicit BatchFiles(const std::vector<std::filesystem::path>& sources);

    /// False for a target that would fall on one of them. It is a series when each page may become a file: then it
    /// needs "NAME-1.EXT" and its like too.
    bool add(const std::filesystem::path& target, bool isSeries);

private:
    std::unordered_set<std::string> files_;         // resolved
    std::unordered_set<std::string> series_;        // the targets that may come with numbers
    std::unordered_set<std::string> barredSeries_;  // "NAME.EXT" where a file is "NAME-1.EXT"
};

/// Finds a target for each source of a batch in one folder: "NAME.EXT", or "NAME_001.EXT" and so on where that is a
/// source or the target of another.
class TargetNames {
public:
    enum class Choice {
        replacing,  // whatever lies there, but for the sources
        keeping,    // all that exists
        numbering,  // the same, and the name never comes without a number
    };

    /// `sources` are also those that aren't converted, but must not be lost.
    TargetNames(std::filesystem::path folder, std::string extension, const std::vector<std::filesystem::path>& sources,
                Choice choice = Choice::replacing);

    std::filesystem::path next(const std::filesystem::path& source, bool isSeries = false);

private:
    std::filesystem::path folder_;
    std::string extension_;
    Choice choice_;
    BatchFiles files_;
    std::unordered_map<std::string, int> numbers_;  // the last one used for a name
};

/// What lies where a target is to be written, in order: the file itself, the pages "NAME-1.EXT" of a series, and the
/// folder "NAME_files" of a web page.
std::vector<std::filesystem::path> existingTargets(const std::filesystem::path& target, bool isSeries = false);

}  // namespace folioport
