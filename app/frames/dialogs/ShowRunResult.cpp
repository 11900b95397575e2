#include "app/frames/dialogs/ShowRunResult.h"

#include <QPushButton>
#include <algorithm>

#include "app/frames/dialogs/TFormMessageDlg.h"
#include "app/frames/dialogs/TextView.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

namespace {

using Item = ConversionRun::Item;

/// A document of several pages becomes "NAME-01.EXT … NAME-12.EXT" in formats that hold one.
QString targetName(const Item& item) {
    const std::filesystem::path& target = item.target;
    const bool mayBeSeries = fileType::holdsOnePage(fileType::ofExtension(target.extension().string()));
    const int pages = mayBeSeries ? item.document->file->GetPageCount() : 1;
    if (pages <= 1) return DorvUTILS::DisplayNameABS(target);
    const std::string last = std::to_string(pages), first = std::string(last.size() - 1, '0') + '1';
    const auto nameOf = [&](const std::string& page) {
        return DorvUTILS::DisplayNameABS(target.stem().string() + '-' + page + target.extension().string());
    };
    return nameOf(first) + " … " + nameOf(last);
}

TextView::Line lineOf(const Item& item) {
    const QString name = item.document->GetShortFileName();
    switch (item.outcome) {
        case Item::converted:
            if (item.document->has(dsOutdated))  // so the new file has the text of the former one
                return {"error", QPalette::BrightText, name,
                        languages::text("stOutdated", item.document->outdatedReason), QPalette::BrightText};
            return {"check", QPalette::Link, name, targetName(item)};
        case Item::withoutImages: return {"minus", QPalette::PlaceholderText, name, languages::text("resultNoImages")};
        case Item::failed: return {"error", QPalette::BrightText, name, item.reason, QPalette::BrightText};
        default: return {"stop", QPalette::PlaceholderText, name, languages::text("resultStopped")};
    }
}

}  // namespace

int ShowRunResult(QWidget* parent, const ConversionRun::Report& report) {
    const int failures = report.failures();
    const bool hasResults = report.wasStopped || failures < static_cast<int>(report.items.size());
    const QString text = languages::text(report.wasStopped                          ? "sConvertSkip"
                                         : !hasResults                              ? "sConvertFailed1"
                                         : failures > 0                             ? "sConvertFailed2"
                                         : report.kind == ConversionRun::extraction ? "sExtractFinish"
                                                                                    : "sConvertFinish");
    TFormMessageDlg dialog(parent, text, failures > 0 ? MessageType::warning : MessageType::information);
    dialog.setObjectName("FormRunResult");
    std::vector<Item> items = report.items;
    std::ranges::stable_partition(items, [](const Item& item) { return item.outcome == Item::failed; });
    std::vector<TextView::Line> lines;
    std::ranges::transform(items, std::back_inserter(lines), lineOf);
    auto* files = new TextView(&dialog);
    files->setObjectName("lstFiles");
    files->showLines(lines);
    dialog.setContent(files);
    if (hasResults) {
        dialog.addButtons(mbOpenFolder);
        dialog.addButton("btnCancel", "btnClose", mrCancel);
    } else {
        dialog.addButtons(mbOK);
        dialog.addLink("btnHelp", languages::text("btnHelp"), mrLink);
    }
    return dialog.exec();
}

}  // namespace folioport::window
