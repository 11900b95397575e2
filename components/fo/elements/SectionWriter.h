#pragma once

#include <map>
#include <memory>

#include "components/fo/Writing.h"

namespace folioport::fo {

/// Writes each section as a page sequence, and collects the masters of their pages.
class SectionWriter {
public:
    explicit SectionWriter(Writing& writing) : writing_(writing) {}

    /// Writes all up to the first block of the flow.
    void begin(const document::RtfSectionProperty& section);
    void end();

    /// Those of the sections since the last call.
    std::string takeMasters() {
        return "<fo:layout-master-set>" + std::exchange(masters_, {}) + "</fo:layout-master-set>";
    }

private:
    using Story = std::shared_ptr<const document::TextItemContainer>;

    void writeMaster(const document::RtfSectionProperty& section);
    void writeHeaderOrFooter(std::string_view flowName, const Story& story);

    Writing& writing_;
    std::string masters_;
    std::int32_t count_ = 0;
    std::map<Story, std::size_t> storyNumbers_;
};

}  // namespace folioport::fo
