#include "document/docxwriter/parts/OOXNotesWriter.h"

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/package/partFiles.h"

namespace folioport::document {

OOXNotesWriter::OOXNotesWriter(Package& package, bool endnotes)
    : endnotes_(endnotes), name_(endnotes ? "endnote" : "footnote"), part_(package) {}

const TextItemContainer& OOXNotesWriter::separator() const {
    const RtfDocument& document = part_.package.document;
    return endnotes_ ? document.EndnoteSeparator : document.FootnoteSeparator;
}

const TextItemContainer& OOXNotesWriter::continuationSeparator() const {
    const RtfDocument& document = part_.package.document;
    return endnotes_ ? document.EndnoteContinuationSeparator : document.FootnoteContinuationSeparator;
}

void OOXNotesWriter::start() {
    const std::string plural = std::string(name_) + "s";
    file_ = std::make_unique<BufferedFileWriter>(part_.package.word / (plural + ".xml"));
    file_->Write(xmlDeclaration);
    file_->Write("<w:" + plural);
    file_->Write(textNamespaces);
    file_->Write(">");
    part_.package.main.relationships.AddRelationship(plural, plural + ".xml");
    part_.package.contentTypes.AddOverride("/word/" + plural + ".xml", "wordprocessingml." + plural);
    addSeparator("separator", 0, separator(), RtfCharSpecial::NoteSeparator);
    addSeparator("continuationSeparator", 1, continuationSeparator(), RtfCharSpecial::NoteContinuationSeparator);
}

void OOXNotesWriter::addSeparator(std::string_view type, int id, const TextItemContainer& story,
                                  RtfCharSpecial::KindCode line) {
    if (!story.empty()) return AddNote(type, id, story);
    RtfParagraph paragraph;
    paragraph.AddItem(RtfCharSpecial{line, {}, {}});
    TextItemContainer standard;
    standard.emplace_back(std::move(paragraph));
    AddNote(type, id, standard);
}

void OOXNotesWriter::AddNote(std::string_view type, int id, const TextItemContainer& content) {
    if (!file_) start();
    std::string& xml = part_.xml;
    xml.append("<w:").append(name_);
    if (!type.empty()) appendAttribute(xml, "w:type", type);
    appendAttribute(xml, "w:id", id);
    xml += ">";
    RenderToOOX(part_, content);
    xml.append("</w:").append(name_).append(">");
    file_->Write(xml);
    xml.clear();
}

void OOXNotesWriter::finish() {
    if (!file_ && separator().empty() && continuationSeparator().empty()) return;
    if (!file_) start();
    const std::string plural = std::string(name_) + "s";
    file_->Write("</w:" + plural + ">");
    file_->close();
    part_.relationships.Save(part_.package.word, plural + ".xml");
}

}  // namespace folioport::document
