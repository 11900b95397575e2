#include "document/docxwriter/OOXWriter.h"

#include <optional>
#include <utility>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/parts/documentParts.h"
#include "document/docxwriter/properties/properties.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::document {

// The main part. It stays one item behind, because a section's properties stand in its last paragraph; those of the
// last section stand at the end of the body.
class OOXWriter::Body {
public:
    Body(const RtfDocument& document, const std::filesystem::path& folder, std::function<void()> checkpoint)
        : checkpoint_(std::move(checkpoint)), package_(document, folder), file_(package_.word / "document.xml") {
        package_.relationships.AddRelationship("officeDocument", "word/document.xml");
        package_.contentTypes.AddOverride("/word/document.xml", "wordprocessingml.document.main");
    }

    void add(TextItem item) {
        writeHeld();
        item_ = std::move(item);
    }

    void continueParagraph(const std::vector<ParagraphItem>& items) {
        if (!std::exchange(isParagraphOpen_, true)) {
            openParagraph(package_.main, std::get<RtfParagraph>(item_.value()));
            item_.reset();
        }
        RenderToOOX(package_.main, items);
        flush();
    }

    void end(RtfSectionProperty section) {
        if (section_) writeHeld();
        section_ = std::move(section);
    }

    void finish() {
        const RtfSectionProperty last = std::exchange(section_, std::nullopt).value_or(RtfSectionProperty());
        writeHeld();
        file_.Write(sectionProperties(package_, last));
        file_.Write("</w:body></w:document>");
        file_.close();
        package_.footnotes.finish();
        package_.endnotes.finish();
        writeTheme(package_);
        package_.styles.write();
        writeFontTable(package_);
        writeSettings(package_);
        package_.numbering.write();
        writeInformation(package_);
        package_.main.relationships.Save(package_.word, "document.xml");
        package_.relationships.Save(package_.root, "");
        package_.contentTypes.Save(package_.root);
    }

private:
    // Not before the first item: the colour of the pages comes with the head of the source.
    void writeBeginning() {
        std::string xml = std::string(xmlDeclaration).append("<w:document").append(textNamespaces) + '>';
        if (const Number color = package_.document.Property.PageColor; color.has_value())
            xml += "<w:background w:color=\"" + hex(RtfColor::fromBlueGreenRed(*color)) + "\"/>";
        file_.Write(xml + "<w:body>");
    }

    // Writes the item that is held back and, when its section has ended, the properties of the section.
    void writeHeld() {
        if (!std::exchange(hasBegun_, true)) writeBeginning();
        Part& part = package_.main;
        if (std::exchange(isParagraphOpen_, false)) part.xml += "</w:p>";
        const std::string section = section_ ? sectionProperties(package_, *section_) : std::string();
        const RtfParagraph* paragraph = item_ ? std::get_if<RtfParagraph>(&*item_) : nullptr;
        if (paragraph) {
            RenderToOOX(part, *paragraph, section);
        } else {
            if (item_) writeTable(std::get<RtfTable>(*item_));
            if (section_) RenderToOOX(part, RtfParagraph(), section);
        }
        item_.reset();
        section_.reset();
        flush();
    }

    // A table can be as long as the document.
    void writeTable(const RtfTable& table) {
        RenderToOOX(package_.main, table, [this] {
            flush();
            if (checkpoint_) checkpoint_();
        });
    }

    void flush() {
        file_.Write(package_.main.xml);
        package_.main.xml.clear();
    }

    std::function<void()> checkpoint_;
    Package package_;
    BufferedFileWriter file_;
    bool hasBegun_ = false;
    bool isParagraphOpen_ = false;  // the last item was continued, and lacks only its end tag
    std::optional<TextItem> item_;
    std::optional<RtfSectionProperty> section_;  // ended behind the item
};

OOXWriter::OOXWriter(const RtfDocument& document, const std::filesystem::path& pivotFolder,
                     std::function<void()> checkpoint)
    : body_(std::make_unique<Body>(document, pivotFolder, std::move(checkpoint))) {}

OOXWriter::~OOXWriter() = default;

void OOXWriter::item(TextItem item) { body_->add(std::move(item)); }
void OOXWriter::continueParagraph(const std::vector<ParagraphItem>& items) { body_->continueParagraph(items); }
void OOXWriter::endSection(RtfSectionProperty section) { body_->end(std::move(section)); }
void OOXWriter::finish() { body_->finish(); }

}  // namespace folioport::document
