#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/object/Result.h"
#include "tools/convert/CommandLine.h"

namespace folioport::tools {

/// The task XML for a command line, and what its documents are called on the screen.
class Batch {
public:
    /// Makes the output folder when it is missing. Throws Failure and WrongCall.
    explicit Batch(const CommandLine& line);

    const std::string& taskXml() const { return taskXml_; }
    /// "NAME: reason" for a document that failed, without control characters.
    std::string failureLine(std::int32_t id, std::string_view reason, HRESULT code = errorUnexpected) const;
    /// A line for each text of a converted document that came out empty, as that of a scan does.
    std::vector<std::string> emptyTextLines(std::int32_t id) const;

private:
    struct Document {
        std::string name;
        bool isUnique = true;
        std::vector<std::filesystem::path> texts = {};  // its targets that are plain text
    };

    void addFiles(const CommandLine& line);
    void readTask(const std::filesystem::path& file);

    std::string taskXml_;
    std::string origin_;  // stands for a document that can't be named
    std::unordered_map<std::int32_t, Document> documents_;
    bool couldGivePassword_ = false;
};

}  // namespace folioport::tools
