#pragma once

#include <optional>

#include "components/fo/elements/section.h"
#include "components/fo/elements/story.h"

namespace folioport::fo {

/// Writes the items and sections that OOXReader gives as one XSL-FO text.
class FoWriter final : public document::ItemReceiver {
public:
    explicit FoWriter(const document::RtfDocument& document) : writing_(document), sections_(writing_) {}

    void beginSection(const document::RtfSectionProperty& section) override;
    void item(document::TextItem item) override;
    void endSection(document::RtfSectionProperty section) override;

    /// The whole text, after the last section.
    std::string finish();

private:
    Writing writing_;
    SectionWriter sections_;
    std::optional<StoryWriter> body_;  // of the latest section
};

}  // namespace folioport::fo
