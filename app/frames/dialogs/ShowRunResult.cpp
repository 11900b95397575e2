#include "app/frames/dialogs/ShowRunResult.h"

#include <QPushButton>

#include "app/frames/dialogs/TFormMessageDlg.h"
#include "app/frames/dialogs/TextView.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

namespace {

using Item = ConversionRun::Item;

QString targetName(const std::filesystem::path& target) {
    std::error_code error;
    const bool mayBeSeries = fileType::holdsOnePage(fileType::ofExtension(target.extension().string()));
    if (!mayBeSeries || std::filesystem::exists(target, error)) return DorvUTILS::DisplayNameABS(target);
    return DorvUTILS::DisplayNameABS(target.stem().string() + "-1" + target.extension().string()) + ", ...";
}

TextView::Line lineOf(const Item& item) {
    const QString name = item.document->GetShortFileName();
    switch (item.outcome) {
        case Item::converted: return {"check", QPalette::Link, name, targetName(item.target)};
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
    TFormMessageDlg dialog(parent, text, hasResults ? MessageType::information : MessageType::warning);
    dialog.setObjectName("FormRunResult");
    std::vector<TextView::Line> lines;
    for (const Item& item : report.items) lines.push_back(lineOf(item));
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
