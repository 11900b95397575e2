#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "document/docxwriter/OOXWriter.h"

namespace folioport::html {

/// Writes the body of a document. Tables that are too wide for its paper get sections of their own, with turned paper.
class BodySections {
public:
    /// `makePaper` is asked when a section ends.
    BodySections(document::OOXWriter& writer, std::function<document::RtfSectionProperty(bool isTurned)> makePaper)
        : writer_(writer), makePaper_(std::move(makePaper)) {}

    void add(document::TextItem item, bool isOnTurnedPaper);
    /// What follows has other paper, if anything does.
    void end();

private:
    bool mayFollowNext(const document::TextItem& item);
    void turnPaper();
    void write(document::TextItem item);
    void writeWaiting();
    void endSection();

    document::OOXWriter& writer_;
    const std::function<document::RtfSectionProperty(bool)> makePaper_;
    bool isTurned_ = false;
    // Of the current section.
    bool isEmpty_ = true;
    bool endsWithTable_ = false;
    // Paragraphs that lie on the paper of what comes next.
    std::vector<document::TextItem> waiting_;
    std::size_t waitingLength_ = 0;
};

}  // namespace folioport::html
