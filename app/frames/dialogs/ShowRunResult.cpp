/*
 * Turns the report of a run into a dialog. The items are copied and sorted with the warnings
 * first, and each becomes a line of a TextView. Whether there are warnings, and how many items
 * failed, chooses the headline, the icon and the buttons. The caller gets the answer of the button
 * or link that ended the dialog.
 */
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
    // One page, or a format that holds several, makes a single file under its own name.
    if (!mayBeSeries || item.pages <= 1) return DorvUTILS::DisplayNameABS(target);
    // The first number is padded to the width of the last: 12 pages give 01 and 12, 9 pages give 1
    // and 9, 100 pages give 001 and 100.
    const std::string last = std::to_string(item.pages), first = std::string(last.size() - 1, '0') + '1';
    const auto nameOf = [&](const std::string& page) {
        return DorvUTILS::DisplayNameABS(target.stem().string() + '-' + page + target.extension().string());
    };
    return nameOf(first) + " … " + nameOf(last);
}

bool isWarning(const Item& item) { return item.outcome == Item::failed || item.outcome == Item::outdated; }

TextView::Line lineOf(const Item& item) {
    const QString name = item.document->GetShortFileName();
    const auto warning = [&](const QString& text) {
        return TextView::Line{"error", QPalette::BrightText, name, text, QPalette::BrightText};
    };
    switch (item.outcome) {
        case Item::converted: return {"check", QPalette::Link, name, targetName(item)};
        case Item::outdated: return warning(languages::text("stOutdated", languages::reason(item.reason)));
        case Item::withoutImages: return {"minus", QPalette::PlaceholderText, name, languages::text("resultNoImages")};
        case Item::failed: return warning(languages::reason(item.reason));
        default: return {"stop", QPalette::PlaceholderText, name, languages::text("resultStopped")};
    }
}

}  // namespace

int ShowRunResult(QWidget* parent, const ConversionRun::Report& report) {
    std::vector<Item> items = report.items;
    // The partition is stable, so the warnings and the rest each keep the order of the run. It
    // returns the second group; if that doesn't begin where the list does, there is at least one
    // warning.
    const auto others = std::ranges::stable_partition(items, isWarning);
    const bool warns = others.begin() != items.begin();
    const int failures = report.failures();
    // With 3 failures among 3 items there is no result to open, so OK and the help link are
    // offered. With 2 failures, or after a stop, it is the folder.
    const bool hasResults = report.wasStopped || failures < static_cast<int>(items.size());
    // The first case that fits wins: a stopped run is told as stopped even if files have failed.
    const QString text = languages::text(report.wasStopped                          ? "sConvertSkip"
                                         : !hasResults                              ? "sConvertFailed1"
                                         : failures > 0                             ? "sConvertFailed2"
                                         : warns                                    ? "sConvertOutdated"
                                         : report.kind == ConversionRun::extraction ? "sExtractFinish"
                                                                                    : "sConvertFinish");
    TFormMessageDlg dialog(parent, text, warns ? MessageType::warning : MessageType::information);
    dialog.setObjectName("FormRunResult");
    std::vector<TextView::Line> lines;
    std::ranges::transform(items, std::back_inserter(lines), lineOf);
    auto* files = new TextView(&dialog);
    files->setObjectName("lstFiles");
    files->showLines(lines);
    dialog.setContent(files);
    if (hasResults) {
        dialog.addButtons(mbOpenFolder);
        // Added after the folder button, which is therefore the default. It answers mrCancel, the
        // same as closing the window.
        dialog.addButton("btnCancel", "btnClose", mrCancel);
    } else {
        dialog.addButtons(mbOK);
        dialog.addLink("btnHelp", languages::text("btnHelp"), mrLink);
    }
    return dialog.exec();
}

}  // namespace folioport::window
