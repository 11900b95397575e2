#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "document/docxreader/ReadingOptions.h"
#include "document/docxreader/drawings/PictureFiles.h"
#include "document/docxreader/drawings/vml/VmlShapeTypes.h"
#include "document/docxreader/parts/OOXNotesReader.h"
#include "document/docxreader/parts/OOXRelsReader.h"
#include "document/docxreader/properties/Formats.h"
#include "document/docxreader/text/Bookmarks.h"
#include "document/docxreader/text/ListNumbers.h"
#include "document/model/RtfDocument.h"
#include "document/model/tables/fontFields.h"
#include "platform/files/PackageFolder.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlWalk.h"

namespace folioport::document {

/// Gives each shape id a number, from 1 on.
class ShapeIdMap {
public:
    int GetId(std::string_view id) {
        return numbers_.try_emplace(std::string(id), static_cast<int>(numbers_.size()) + 1).first->second;
    }

private:
    std::unordered_map<std::string, int> numbers_;
};

/// What the readers of one conversion share.
struct DocxReading {
    DocxReading(const std::filesystem::path& pivotFolder, RtfDocument& target, ReadingOptions wishes)
        : package(pivotFolder), document(target), options(wishes), formats(*this), pictures(package) {}

    /// The main part, with the usual prefixes; throws Failure when it is missing or no XML.
    XmlWalk walk(const std::string& part) const;
    /// The whole tree of another part, also with them: null for one that can't be read or has none of the roots.
    std::shared_ptr<XmlDocument> loadOptional(const std::optional<std::string>& part,
                                              std::initializer_list<std::string_view> roots) const;

    PackageFolder package;
    RtfDocument& document;
    ReadingOptions options;

    /// Numbers of the styles that hold where none is named.
    Number defaultCharStyle;
    Number defaultParagraphStyle;
    Number defaultTableStyle;

    std::unordered_map<std::string, std::string> themeFonts;  // by the names that runs use ("minorHAnsi")
    std::shared_ptr<XmlDocument> theme;                       // for the styles of shapes; may be null
    std::int64_t lastFitText = -1;

    Formats formats;
    PictureFiles pictures;
    ShapeIdMap shapeIds;
    VmlShapeTypes shapeTypes;
    std::unordered_map<std::string, int> diagramUses;  // by part
    Bookmarks bookmarks;
    ListNumbers listNumbers;
    OOXNotesReader footnotes{OOXNotesReader::Footnotes};
    OOXNotesReader endnotes{OOXNotesReader::Endnotes};
    std::unordered_map<std::string, std::shared_ptr<const TextItemContainer>> headers;  // by part

    /// Called for each row: a table may be long, or hold many others.
    void passRow() {
        constexpr std::uint32_t rowsBetweenCheckpoints = 16;
        if (++rowCount % rowsBetweenCheckpoints == 0) checkpoint();
    }

    std::function<void()> checkpoint = [] {};  // may throw to stop
    std::uint32_t rowCount = 0;                // so far, as the next
    std::int32_t progress = 0;
};

}  // namespace folioport::document
