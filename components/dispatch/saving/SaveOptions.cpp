#include "components/dispatch/saving/SaveOptions.h"

#include <algorithm>

#include "platform/text/numbers.h"

namespace folioport::dispatch {

namespace {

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

SaveOptions::SaveOptions(const std::string& xml) : options_(xml) {
    if (const std::string type = textOf(options_["FileType"]); !type.empty()) fileType = leadingNumber(type);
    if (const std::string mode = textOf(options_["DocxRendererMode"]); !mode.empty()) {
        docxRendererMode = leadingNumber(mode);
    }
    if (const pugi::xml_node element = options_["WaterMarks"]) watermarks = markupOf(element);
    fromPages = !options_.find("LoadInCommandRenderer").empty();
    withoutFolder = !options_.find("NoStandartSave").empty();
    for (const pugi::xml_node page : options_["DocumentPages"].children("Page")) {
        if (const std::string number = textOf(page); !number.empty()) pages.push_back(leadingNumber(number));
    }
    std::ranges::sort(pages);
}

std::string SaveOptions::forFolder(OfficeFileType type) const {
    common::Options options(type);
    options.addAll(options_.root(), {"WaterMarks"});
    return options.xml();
}

std::string SaveOptions::forPages(OfficeFileType type, const std::vector<std::int32_t>& selection) const {
    common::Options options(type);
    options.addAll(options_.root(), {"WaterMarks", "DocumentPages"});
    for (const pugi::xml_node pdfOptions : options.root().children("PDFOptions")) {
        for (const pugi::xml_node outline : pdfOptions.children("Outline")) renumberChapters(outline, selection);
    }
    return options.xml();
}

}  // namespace folioport::dispatch
