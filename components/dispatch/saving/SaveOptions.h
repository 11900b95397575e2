#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "components/common/formats/Options.h"

namespace folioport::dispatch {

/// What the converter itself reads from the options of a save.
class SaveOptions {
public:
    explicit SaveOptions(const std::string& xml);

    std::optional<OfficeFileType> fileType;
    std::string watermarks;                        // the markup of "WaterMarks"
    bool fromPages = false;                        // write a text format from recorded pages
    bool withoutFolder = false;                    // the component needs no pivot folder
    std::vector<std::int32_t> pages;               // the wanted ones, ascending; empty: all
    std::optional<std::int32_t> docxRendererMode;  // in place of the format's own TextOfPages

    /// The options for the component that writes the pivot folder.
    std::string forFolder(OfficeFileType type) const;
    /// The options for a component that is given only `selection`: an outline keeps the chapters on these pages, each
    /// with its page's position among them.
    std::string forPages(OfficeFileType type, const std::vector<std::int32_t>& selection) const;

private:
    common::Options options_;
};

}  // namespace folioport::dispatch
