#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "document/RecordPool.h"
#include "document/docxwriter/package/IdGenerator.h"
#include "document/docxwriter/package/Media.h"
#include "document/docxwriter/package/OOXContentTypesWriter.h"
#include "document/docxwriter/package/Part.h"
#include "document/docxwriter/parts/Numbering.h"
#include "document/docxwriter/parts/OOXNotesWriter.h"
#include "document/docxwriter/parts/Styles.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// What all parts of a package share while they are written.
struct Package {
    Package(const RtfDocument& rtfDocument, const std::filesystem::path& folder);

    struct Bookmark {
        int id = 0;
        bool started = false;
        bool ended = false;
    };
    using Story = std::shared_ptr<const TextItemContainer>;

    const RtfDocument& document;
    const std::filesystem::path root;
    const std::filesystem::path word;

    IdGenerator ids;
    OOXContentTypesWriter contentTypes;
    OOXRelsWriter relationships{ids};
    Part main{*this};
    OOXNotesWriter footnotes{*this, false};
    OOXNotesWriter endnotes{*this, true};
    Numbering numbering{*this};
    Styles styles{*this};
    Media media{word, ids};

    RecordPool<RtfCellProperty> cells;                    // each row repeats those of the row before
    std::unordered_map<std::string, Bookmark> bookmarks;  // by the name in lower case
    FitText fitText;                                      // the last region
    std::vector<std::pair<Story, std::string>> stories;   // headers and footers of the last section, with their ids
    std::unordered_map<std::size_t, std::string> headerFiles;  // by the hash of their content
};

}  // namespace folioport::document
