#include "components/dispatch/saving/SaveOptions.h"

#include <algorithm>

#include "components/common/formats/readOptions.h"
#include "interfaces/IKwDocxRenderer.h"
#include "platform/text/numbers.h"

namespace folioport::dispatch {

namespace {

std::string optionsFor(OfficeFileType type, const std::string& others) {
    return "<Options><FileType>" + std::to_string(type) + "</FileType>" + others + "</Options>";
}

/// Drops every chapter whose page isn't selected, with its sub-chapters.
void renumberChapters(pugi::xml_node parent, const std::vector<std::int32_t>& selection) {
    for (pugi::xml_node chapter = parent.child("Chapter"); chapter;) {
        const pugi::xml_node next = chapter.next_sibling("Chapter");
        pugi::xml_attribute page = chapter.attribute("page");
        const auto selected = std::ranges::lower_bound(selection, leadingNumber(page.value()));
        if (*page.value() != '\0' && selected != selection.end() && *selected == leadingNumber(page.value())) {
            page.set_value(static_cast<int>(selected - selection.begin()));
            renumberChapters(chapter, selection);
        } else {
            parent.remove_child(chapter);
        }
        chapter = next;
    }
}

}  // namespace

SaveOptions::SaveOptions(const std::string& xml) : document_(common::readOptions(xml)) {
    if (!document_) return;
    const pugi::xml_node options = document_->root();
    if (const std::string type = textOf(options.child("FileType")); !type.empty()) fileType = leadingNumber(type);
    if (const std::string mode = textOf(options.child("DocxRendererMode")); !mode.empty()) {
        docxRendererMode_ = leadingNumber(mode);
    }
    if (const pugi::xml_node element = options.child("WaterMarks")) watermarks = markupOf(element);
    fromPages = common::hasElement(options, "LoadInCommandRenderer");
    withoutFolder = common::hasElement(options, "NoStandartSave");
    for (const pugi::xml_node page : options.child("DocumentPages").children("Page")) {
        if (const std::string number = textOf(page); !number.empty()) pages.push_back(leadingNumber(number));
    }
    std::ranges::sort(pages);
}

std::int32_t SaveOptions::docxRendererMode(OfficeFileType type) const {
    if (docxRendererMode_) return *docxRendererMode_;
    if (type == fileType::txt) return IKwDocxRenderer::textAlone;
    return type == fileType::html || type == fileType::mht ? IKwDocxRenderer::flowingText : -1;
}

std::string SaveOptions::forFolder(OfficeFileType type) const {
    std::string others;
    if (document_) {
        for (const pugi::xml_node option : document_->root().children()) {
            if (option.name() != std::string_view("WaterMarks")) others += markupOf(option);
        }
    }
    return optionsFor(type, others);
}

std::string SaveOptions::forPages(OfficeFileType type, const std::vector<std::int32_t>& selection) const {
    std::string others;
    if (document_) {
        pugi::xml_document copy;
        copy.reset(document_->document());
        for (const pugi::xml_node option : copy.document_element().children()) {
            const std::string_view name = option.name();
            if (name == "WaterMarks" || name == "DocumentPages") continue;
            if (name == "PDFOptions") {
                for (const pugi::xml_node outline : option.children("Outline")) renumberChapters(outline, selection);
            }
            others += markupOf(option);
        }
    }
    return optionsFor(type, others);
}

}  // namespace folioport::dispatch
