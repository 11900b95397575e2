#pragma once

#include <string>

#include "components/txt/EncodedFile.h"
#include "document/model/seen/SeenWalk.h"

namespace folioport::txt {

/// Writes what is seen of a document: a line for each paragraph and for each row of a table. Code keeps its lines.
class TxtWriter final : public document::SeenVisitor {
public:
    TxtWriter(EncodedFile& file, const document::RtfDocument& document) : file_(file), document_(document) {}

    void header(const document::SeenStory& story) override { write(story); }
    void block(const document::SeenBlock& block) override;
    void note(int, const document::SeenStory& story) override { write(story); }
    void footer(const document::SeenStory& story) override { write(story); }

private:
    void write(const document::SeenStory& story);

    EncodedFile& file_;
    const document::RtfDocument& document_;
    std::string lines_;  // blank ones wait here for the first text: a document without any gives an empty file
    bool hasText_ = false;
};

}  // namespace folioport::txt
