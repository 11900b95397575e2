#include "components/rtf/rtfwriter/RtfWriter.h"

#include <optional>

#include "components/rtf/rtfwriter/RtfOutput.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/head/head.h"
#include "components/rtf/rtfwriter/properties/properties.h"

namespace folioport::rtf {

class RtfWriter::Body {
public:
    explicit Body(const RtfDocument& document) : document_(document), files_(scratch_), output_(document, files_) {}

    void add(const TextItem& item) {
        openSection();
        if (endsWithParagraph_) output_.text += "\\par\n";
        std::visit([this](const auto& block) { RenderToRtf(output_, block); }, item);
        const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item);
        const bool isFrame = paragraph && paragraph->Property->Frame.isSet();
        endsEmptyBehindFrame_ = endsWithFrame_ && paragraph && !isFrame && paragraph->Items.empty();
        endsWithFrame_ = isFrame;
        endsWithParagraph_ = paragraph;
        output_.saveMemory(scratch_);
    }

    void end(RtfSectionProperty section) {
        openSection();
        RtfOutput properties(document_, files_);
        RenderToRtf(properties, section, sectionBefore_ ? &*sectionBefore_ : nullptr);
        output_.fill(*place_, std::move(properties));
        place_.reset();
        sectionBefore_ = std::move(section);
    }

    void finish(const TargetFile& file) {
        if (place_) end({});
        if (endsWithParagraph_) output_.text += "\\par";
        output_.text += "\n}\n";
        output_.text += '\0';
        RtfOutput head(document_, files_);
        WriteHead(head);
        BufferedFileWriter target(file);
        head.writeTo(target);
        output_.writeTo(target);
        target.close();
    }

private:
    // Each section leaves room for its properties. The mark between two sections also ends a paragraph.
    void openSection() {
        if (place_) return;
        // Without a letter there, some word processors put the frame on the next page.
        if (endsEmptyBehindFrame_) output_.text += "{ }";
        if (sectionBefore_) output_.text += endsWithParagraph_ ? "\\sect\n" : "\\pard\\sect\n";
        endsWithParagraph_ = endsWithFrame_ = endsEmptyBehindFrame_ = false;
        place_ = output_.reservePlace();
    }

    const RtfDocument& document_;
    common::ScratchFolder scratch_;
    EmbeddedFiles files_;
    RtfOutput output_;
    std::optional<RtfOutput::Place> place_;  // of the properties of the open section
    std::optional<RtfSectionProperty> sectionBefore_;
    bool endsWithParagraph_ = false, endsWithFrame_ = false, endsEmptyBehindFrame_ = false;
};

RtfWriter::RtfWriter(const RtfDocument& document) : body_(std::make_unique<Body>(document)) {}

RtfWriter::~RtfWriter() = default;

void RtfWriter::item(TextItem item) { body_->add(item); }
void RtfWriter::endSection(RtfSectionProperty section) { body_->end(std::move(section)); }
void RtfWriter::finish(const TargetFile& target) { body_->finish(target); }

}  // namespace folioport::rtf
