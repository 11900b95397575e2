#pragma once

#include <string>
#include <string_view>

#include "components/common/formats/FormatComponent.h"

namespace folioport {

/// A text format whose files are scripts. Loading carries out each line that is a command:
///
///     progress 300000     reports a progress
///     wait 5              takes so many milliseconds
///     fail 80040304       ends with that result code
///     hold                goes on until it is cancelled
///
/// and makes a pivot folder with one paragraph a line. Saving writes the pivot's paragraphs as lines.
/// Other fakes derive from it and give their own name to the call log.
class COfficeTxtFile : public common::FormatComponent {
public:
    explicit COfficeTxtFile(std::string className = "COfficeTxtFile") : className_(std::move(className)) {}

    HRESULT LoadFromFile(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                         const std::string& xmlOptions, std::stop_token stop = {}) override;
    HRESULT SaveToFile(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                       const std::string& xmlOptions, std::stop_token stop = {}) override;

protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

    void carryOut(std::string_view line);

private:
    std::string className_;
};

}  // namespace folioport
