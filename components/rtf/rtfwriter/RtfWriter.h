#pragma once

#include <memory>

#include "components/rtf/modelNames.h"
#include "document/model/RtfDocument.h"
#include "platform/files/TargetFile.h"

namespace folioport::rtf {

/// Writes a document as an RTF file. The head stands first but is complete only at the end, and so are the properties
/// of a section: the text waits in memory, or in a file of its own when there is much of it.
class RtfWriter final : public ItemReceiver {
public:
    /// `document` must outlive the writer; its tables may grow until finish(). The files of pictures and objects must
    /// stay until then too.
    explicit RtfWriter(const RtfDocument& document);
    ~RtfWriter();

    void item(TextItem item) override;
    void endSection(RtfSectionProperty section) override;
    /// Writes the whole file; throws Failure when that isn't possible.
    void finish(const TargetFile& target);

private:
    class Body;
    std::unique_ptr<Body> body_;
};

}  // namespace folioport::rtf
