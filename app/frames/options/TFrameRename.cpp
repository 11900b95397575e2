/*
 * Offers two ways to name the targets, after the source or numbered, shows an example, and gives
 * the documents their output names before a run. MakeOutputNames names the documents taking part
 * anew on every pass and collects the files that are in the way. Numbered names are accepted at
 * once; otherwise the user is asked whether to replace or keep those files, and asked again if the
 * list has changed since.
 */
#include "app/frames/options/TFrameRename.h"

#include <QLabel>
#include <QRadioButton>
#include <QVBoxLayout>
#include <algorithm>
#include <span>

#include "app/conversion/formats.h"
#include "app/frames/dialogs/TFormMessageDlg.h"
#include "app/frames/dialogs/TextView.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"
#include "platform/files/TargetNames.h"

namespace folioport::window {

namespace {

using Paths = std::vector<std::filesystem::path>;

constexpr std::size_t mostListed = 10;

// The layout hands the button to its widget, so both buttons share a parent and exclude each
// other. The lambda keeps the pointer text, which must therefore last, as a literal does.
QRadioButton* addProfile(QLayout& layout, const char* name, const char* text) {
    auto* button = new QRadioButton;
    button->setObjectName(name);
    languages::keepTranslated(button, [button, text] { button->setText(languages::text(text)); });
    layout.addWidget(button);
    return button;
}

/// mrYes to replace them, mrNo to keep them beside the new ones.
int askAboutExisting(QWidget* parent, const Paths& existing) {
    TFormMessageDlg dialog(parent, languages::text("askReplace"), MessageType::confirmation);
    dialog.setObjectName("frmReplace");
    QStringList names;
    // With 13 files, 10 are listed and the last line counts the other 3. The min is needed because
    // first may not ask for more than the span holds.
    for (const auto& path : std::span(existing).first(std::min(existing.size(), mostListed)))
        names += DorvUTILS::DisplayNameABS(path);
    if (existing.size() > mostListed)
        names += languages::text("andMore", static_cast<qint64>(existing.size() - mostListed));
    auto* files = new TextView(&dialog);
    files->setObjectName("lstFiles");
    files->showText(names.join('\n'));
    dialog.setContent(files);
    dialog.addButton("btnKeepBoth", "btnKeepBoth", mrNo);
    dialog.addButton("btnReplace", "btnReplace", mrYes);
    dialog.addButtons(mbCancel);
    return dialog.exec();
}

}  // namespace

TFrameRename::TFrameRename(QWidget* parent) : QWidget(parent), example_(new QLabel(this)) {
    setObjectName("FrameRename");
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->setSpacing(8);
    nameOfSource_ = addProfile(*layout, "rbtNameOfSource", "optNameOfSource");
    numbered_ = addProfile(*layout, "rbtNumbered", "optNameNumbered");
    nameOfSource_->setChecked(true);
    example_->setObjectName("lblExample");
    example_->setForegroundRole(QPalette::PlaceholderText);
    layout->addWidget(example_);
    // One signal is enough, as checking either button changes the other.
    connect(numbered_, &QRadioButton::toggled, this, &TFrameRename::showExample);
    languages::keepTranslated(this, [this] { showExample(); });
}

void TFrameRename::SetTargetFormat(OfficeFileType target) {
    target_ = target;
    showExample();
}

void TFrameRename::showExample() {
    const TargetFormat* format = findTarget(target_);
    const QString name = languages::text("cDocument") + (numbered_->isChecked() ? "_001" : "");
    example_->setText(
        languages::text("optExample", format ? name + '.' + QString::fromUtf8(format->extensions[0]) : name));
}

bool TFrameRename::MakeOutputNames(CDocumentList& documents, const tagConversionParams& request) {
    const TargetFormat* format = findTarget(request.target);
    if (!format) return false;
    const bool isSeries = fileType::holdsOnePage(request.target);
    // Answers what lies where the targets are to be written.
    auto nameAll = [&](TargetNames::Choice choice) {
        Paths open, existing;
        // All open documents go in, also those that don't take part in the run.
        for (const Document& document : documents) open.push_back(document->path);
        TargetNames names(request.folder, std::string(format->extensions[0]), open, choice);
        for (const Document& document : documents.takingPart(request)) {
            const std::filesystem::path target = names.next(document->path, isSeries);
            document->outputName = target.filename();
            std::ranges::move(existingTargets(target, isSeries), std::back_inserter(existing));
        }
        return existing;
    };
    if (numbered_->isChecked()) return nameAll(TargetNames::Choice::numbering), true;

    // While the user thinks, documents may be added and files written.
    Paths mayGo;
    // mayGo is the list the user agreed to replace. With no files in the way the first list equals
    // the empty mayGo, and the loop ends without a question. After a yes to file A the names are
    // made again: A alone ends the loop, A and B together bring a new question.
    for (Paths existing; (existing = nameAll(TargetNames::Choice::replacing)) != mayGo; mayGo = existing) {
        // Reached only on a later pass, when the files agreed to have gone meanwhile.
        if (existing.empty()) return true;
        const int answer = askAboutExisting(window(), existing);
        // Names everything once more; the returned list is dropped, so no further question
        // follows.
        if (answer == mrNo) return nameAll(TargetNames::Choice::keeping), true;
        if (answer != mrYes) return false;  // also when the program is told to end
    }
    return true;
}

}  // namespace folioport::window
