#include "document/docxreader/parts/OOXNotesReader.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXContentReader.h"

namespace folioport::document {
namespace {

enum class NoteType { Normal, Separator, ContinuationSeparator, ContinuationNotice, Other };

NoteType noteTypeOf(pugi::xml_node note) {
    const std::string_view type = valueOf(note, "w:type");
    if (type.empty() || type == "normal") return NoteType::Normal;
    if (type == "separator") return NoteType::Separator;
    if (type == "continuationSeparator") return NoteType::ContinuationSeparator;
    return type == "continuationNotice" ? NoteType::ContinuationNotice : NoteType::Other;
}

/// Where the document keeps what stands around its notes; null for what nothing shows.
TextItemContainer* storyOf(NoteType type, OOXNotesReader::Kind kind, RtfDocument& document) {
    const bool atFoot = kind == OOXNotesReader::Footnotes;
    switch (type) {
        case NoteType::Separator: return atFoot ? &document.FootnoteSeparator : &document.EndnoteSeparator;
        case NoteType::ContinuationSeparator:
            return atFoot ? &document.FootnoteContinuationSeparator : &document.EndnoteContinuationSeparator;
        case NoteType::ContinuationNotice: return atFoot ? &document.FootnoteContinuationNotice : nullptr;
        default: return nullptr;
    }
}

bool showsSomething(pugi::xml_node note) {
    return note.find_node([](pugi::xml_node node) {
        switch (xmlName(node)) {
            case "w:t"_xml:
            case "m:t"_xml:
            case "w:sym"_xml:
            case "w:drawing"_xml:
            case "w:pict"_xml:
            case "w:object"_xml: return true;
            default: return false;
        }
    });
}

}  // namespace

void OOXNotesReader::Parse(DocxReading& reading, const std::optional<std::string>& part) {
    document_ = reading.loadOptional(part, {kind_ == Footnotes ? "w:footnotes" : "w:endnotes"});
    if (!document_) return;
    relationships_ = std::make_unique<OOXRelsReader>(reading.package, *part);

    RtfDocument& document = reading.document;
    const auto notes = document_->root().children(kind_ == Footnotes ? "w:footnote" : "w:endnote");
    const bool hasTypes =
        std::ranges::any_of(notes, [](pugi::xml_node note) { return noteTypeOf(note) != NoteType::Normal; });
    // Files without types name the separators in their settings, or have them as notes 0 and 1, unless those show
    // something.
    std::vector<int> ids =
        kind_ == Footnotes ? document.Property.FootnoteSeparatorIds : document.Property.EndnoteSeparatorIds;
    std::ranges::sort(ids);
    if (ids.empty()) ids = {0, 1};
    if (ids.size() == 1) ids.push_back(1);

    const OOXReaderParameter parameter{.reading = reading, .relationships = *relationships_};
    for (const pugi::xml_node note : notes) {
        const Number id = measure(valueOf(note, "w:id"));
        if (!id.has_value()) continue;
        NoteType type = noteTypeOf(note);
        if (!hasTypes && (id == ids[0] || id == ids[1]) && !showsSomething(note))
            type = id == ids[0] ? NoteType::Separator : NoteType::ContinuationSeparator;
        if (type == NoteType::Normal) {
            notes_.try_emplace(*id, Note{note});
        } else if (TextItemContainer* story = storyOf(type, kind_, document)) {
            *story = OOXContentReader::Parse(parameter, note);
        }
    }
}

std::optional<TextItemContainer> OOXNotesReader::note(const OOXReaderParameter& parameter, Number id) {
    // Each note belongs to one place. A few more are harmless, thousands would fill the memory.
    constexpr int mostUses = 10;
    const auto found = notes_.find(id.value_or(0));
    if (found == notes_.end() || !id.has_value() || ++found->second.uses > mostUses) return std::nullopt;
    const OOXReaderParameter inner{.reading = parameter.reading,
                                   .relationships = *relationships_,
                                   .textWidth = parameter.textWidth,
                                   .nesting = parameter.nesting + 1};
    return OOXContentReader::Parse(inner, found->second.node);
}

}  // namespace folioport::document
