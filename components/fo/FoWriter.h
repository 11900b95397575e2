#pragma once

#include <functional>
#include <optional>

#include "components/fo/elements/SectionWriter.h"
#include "components/fo/elements/StoryWriter.h"

namespace folioport::fo {

/// Writes the items and sections that OOXReader gives as one XSL-FO text.
class FoWriter final : public document::ItemReceiver {
public:
    using Take = std::function<void(std::string piece)>;

    /// With `take` the text goes there piece by piece, and each page master stands before its section.
    explicit FoWriter(const document::RtfDocument& document, Take take = {})
        : writing_(document), sections_(writing_), take_(std::move(take)) {}

    void beginSection(const document::RtfSectionProperty& section) override;
    void item(document::TextItem item) override;
    void endSection(document::RtfSectionProperty section) override;

    /// The whole text, or the last piece, after the last section.
    std::string finish();

private:
    std::string head();

    Writing writing_;
    SectionWriter sections_;
    std::optional<StoryWriter> body_;  // of the latest section
    Take take_;
};

}  // namespace folioport::fo
