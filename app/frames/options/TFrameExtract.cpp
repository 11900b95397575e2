/*
 * Lets the user pick where the pictures go, starts or stops the extraction, and builds the
 * engine's task for it. Entry 0 of the combo box is the output folder, entry 1 the user's own once
 * there is one, and the last entry opens the folder dialog; usesOwnFolder_ holds that choice,
 * which GetDestFolder reads when the task is built. showRun sets isExtracting_, which decides both
 * the button's caption and which callback a click calls.
 */
#include "app/frames/options/TFrameExtract.h"

#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>
#include <algorithm>

#include "app/languages/languages.h"
#include "app/util/selectDirectory.h"
#include "app/util/shellFolders.h"
#include "interfaces/TaskXml.h"
#include "platform/files/XmlFileNames.h"
#include "platform/files/files.h"

namespace folioport::window {

namespace {

using Items = std::vector<ConversionRun::Item>;

/// Neither there nor the target of another document.
std::filesystem::path newFolder(const std::filesystem::path& place, const std::string& name, const Items& items) {
    // Tries the numbers from 0 up until a name is free. The folders chosen earlier for the same
    // task needn't exist yet, hence the search in items: with nothing on disk, a/report.doc takes
    // number 0, and b/report.doc finds that target there and takes number 1.
    for (int number = 0;; ++number) {
        std::filesystem::path folder = place / (name + numberedName("_images", number).string());
        // symlink_status doesn't follow links, so a link that points nowhere also counts as taken.
        std::error_code error;
        if (!std::filesystem::exists(std::filesystem::symlink_status(folder, error)) &&
            std::ranges::find(items, folder, &ConversionRun::Item::target) == items.end())
            return folder;
    }
}

}  // namespace

TFrameExtract::TFrameExtract(QWidget* parent)
    : QWidget(parent), label_(new QLabel(this)), destination_(new QComboBox(this)), extract_(new QPushButton(this)) {
    setObjectName("FrameExtractImages");
    label_->setBuddy(destination_);
    destination_->setObjectName("cmbDestination");
    destination_->setFixedHeight(32);
    destination_->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    destination_->addItems({{}, {}});
    extract_->setObjectName("btnExtract");
    extract_->setFixedHeight(32);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->setSpacing(8);
    layout->addWidget(label_);
    layout->addSpacing(-4);
    layout->addWidget(destination_);
    layout->addWidget(extract_);
    // activated comes only from the user's choice, so setCurrentIndex in choose doesn't call
    // choose again.
    connect(destination_, &QComboBox::activated, this, &TFrameExtract::choose);
    connect(extract_, &QPushButton::clicked, this, [this] {
        const auto handler = isExtracting_ ? OnStop : OnExtract;
        if (handler) handler();
    });
    languages::keepTranslated(this, [this] { translate(); });
}

// The entries are the output folder, the user's own once there is one, and the way to choose another.
void TFrameExtract::choose(int index) {
    if (index < destination_->count() - 1) {
        usesOwnFolder_ = index == 1;
        return;
    }
    using namespace DorvUTILS;
    std::filesystem::path folder = GetDestFolder();
    if (SelectDirectory(languages::text("capSelectDirectory"), folder,
                        DorvSelDirParams(sdDisc) | sdMemory | sdNetwork | sdLink | sdReadOnly, window())) {
        // The own folder gets its entry once; later choices only change its text. translate fills
        // that in, and needs ownFolder_ to be set first.
        if (ownFolder_.empty()) destination_->insertItem(1, {});
        ownFolder_ = folder;
        usesOwnFolder_ = true;
        translate();
    }
    // Also after a cancelled dialog, when the box would otherwise stay on the last entry.
    destination_->setCurrentIndex(usesOwnFolder_ ? 1 : 0);
}

void TFrameExtract::translate() {
    label_->setText(languages::text("optExtractTo"));
    destination_->setItemText(0, languages::text("optExtractToOutput"));
    if (!ownFolder_.empty()) destination_->setItemText(1, DorvUTILS::DisplayNameABS(ownFolder_, true));
    destination_->setItemText(destination_->count() - 1, languages::text("optExtractToOther"));
    showCaption();
}

void TFrameExtract::showCaption() {
    extract_->setText(languages::text(isExtracting_ ? "btnStopExtract" : "btnExtractImage"));
}

void TFrameExtract::showRun(const ConversionRun& run) {
    isExtracting_ = run.state() != ConversionRun::idle && run.kind() == ConversionRun::extraction;
    // An extraction can be stopped while it is starting or running; in its other states the button
    // is disabled.
    extract_->setEnabled(!isExtracting_ || run.state() == ConversionRun::starting ||
                         run.state() == ConversionRun::running);
    showCaption();
}

std::string TFrameExtract::GetExtractTaskXml(const CDocumentList& documents, Items& items) const {
    items.clear();
    TaskXml xml;
    for (const Document& document : documents.withPictures()) {
        const auto folder = newFolder(GetDestFolder(), document->path.stem().string(), items);
        xml.add({document->id, XmlFileNames::nameFor(document->path), document->sourceFormat},
                {XmlFileNames::nameFor(folder), fileType::picturesFolder});
        // Comes before the next newFolder call, which looks here for names already taken.
        items.push_back({document, folder});
    }
    return items.empty() ? std::string() : xml.take();
}

}  // namespace folioport::window
