#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <unordered_map>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/properties/RunFormat.h"
#include "document/model/RtfDocument.h"
#include "document/model/cells/CellPosition.h"

namespace folioport::document {

/// What a paragraph gets from its style, its table and itself.
struct ParagraphFormat {
    Shared<RtfParagraphProperty> property;
    Shared<RtfCharProperty> mark;
    Shared<RtfCharProperty> runs;  // what its runs start from
};

/// What a table gives its rows, cells and paragraphs.
struct TableFormat {
    std::uint64_t id = 0;  // tells it from all others
    Shared<RtfTableProperty> property;
    Number styleNumber;             // of the style with the conditional formats
    RtfTableStyle style;            // the same with the table's own properties
    std::optional<RtfFrame> frame;  // where a floating table stands
};

/// Where the cells of a row lie.
struct RowPlace {
    std::int64_t leftEdge = 0;  // twips
    std::int64_t widthBefore = 0;
    std::int64_t widthAfter = 0;
};

/// Makes the records of the model. The same few elements return thousands of times, so finished records are found again
/// by the content of the element and the formats under it.
class Formats {
public:
    explicit Formats(DocxReading& reading) : reading_(reading) {}

    ParagraphFormat paragraph(const OOXReaderParameter& parameter, pugi::xml_node properties);
    /// `base` is ParagraphFormat::runs.
    RunFormat run(const Shared<RtfCharProperty>& base, pugi::xml_node properties, bool isInContents = false);

    std::shared_ptr<const TableFormat> table(pugi::xml_node properties);
    /// For a row that has exceptions ("w:tblPrEx").
    std::shared_ptr<const TableFormat> table(const TableFormat& whole, pugi::xml_node exceptions);
    Shared<RtfRowProperty> row(const TableFormat& table, const CellConditionFlags& conditions,
                               pugi::xml_node properties, const RowPlace& place,
                               const std::vector<RtfTableCell>& cells);
    Shared<RtfCellProperty> cell(const TableFormat& table, const CellConditionFlags& conditions,
                                 pugi::xml_node properties, const CellPosition& position, std::int64_t rightEdge,
                                 std::int64_t gridSpan);

private:
    /// A map that forgets everything when it gets too large.
    template <class Record>
    struct Found {
        struct Hash : std::hash<std::string_view> {
            using is_transparent = void;
        };
        std::unordered_map<std::string, Record, Hash, std::equal_to<>> records;

        template <class Make>
        Record findOrMake(const std::string& key, Make&& make) {
            constexpr std::size_t mostRecords = 20'000;
            if (const auto found = records.find(key); found != records.end()) return found->second;
            Record record = make();
            if (records.size() >= mostRecords) records.clear();
            return records.emplace(key, std::move(record)).first->second;
        }
    };

    const RtfTableStyle* buildConditionalTableStyle(const TableFormat* table, const CellConditionFlags& conditions);
    const Shared<RtfCharProperty>& runBase(const RtfTableStyle* tableStyle, const RtfParagraphStyle* style);
    ParagraphFormat makeParagraph(const OOXReaderParameter& parameter, pugi::xml_node properties);
    std::shared_ptr<const TableFormat> makeTable(TableFormat format, pugi::xml_node properties);

    DocxReading& reading_;
    std::uint64_t tableCount_ = 0;
    std::map<std::pair<std::int64_t, unsigned>, std::unique_ptr<const RtfTableStyle>> conditionalStyles_;
    std::map<std::pair<const void*, const void*>, Shared<RtfCharProperty>> runBases_;
    Found<ParagraphFormat> paragraphs_;
    Found<RunFormat> runs_;
    Found<std::shared_ptr<const TableFormat>> tables_;
    Found<Shared<RtfRowProperty>> rows_;
    Found<Shared<RtfCellProperty>> cells_;
};

}  // namespace folioport::document
