/*
 * Builds the row with the output path, the progress bar and the convert button, and ties it to a
 * run that is reported from outside. The run comes in through showRun; the state kept there
 * decides the button's caption, whether it is enabled and which handler a click calls. The path
 * goes in through setOutputFolder and out through outputFolder, with folder_ remembered beside the
 * text.
 */
#include "app/shell/BottomRow.h"

#include <QDir>
#include <QHBoxLayout>
#include <QStyleOptionButton>
#include <QToolButton>

#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/util/selectDirectory.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

/// Its key, with Alt, is the same for all its texts. There the letter is underlined, or else it stands behind them.
class BottomRow::ConvertButton : public QPushButton {
public:
    using QPushButton::QPushButton;

    void setCaption(const QString& text, const QString& letter) {
        letter_ = letter;
        setText(text);
        // Must follow setText, which replaces the shortcut by whatever the new text defines, here
        // none.
        setShortcut(QKeySequence::mnemonic('&' + letter));
    }

protected:
    /// A double click is as good as one: its second half doesn't stop what the first has begun.
    void mouseDoubleClickEvent(QMouseEvent*) override {}
    void initStyleOption(QStyleOptionButton* option) const override {
        QPushButton::initStyleOption(option);
        // Only the painted copy gets the ampersand; text() stays plain. With the letter C, "Stop
        // convert" becomes "Stop &convert", and a text without a C gets "(&C)" at its end.
        const qsizetype place = option->text.indexOf(letter_, 0, Qt::CaseInsensitive);
        if (place >= 0)
            option->text.insert(place, '&');
        else
            option->text += "(&" + letter_ + ')';
    }

private:
    QString letter_;
};

BottomRow::BottomRow(QWidget* parent)
    : QWidget(parent),
      label_(new QLabel(this)),
      path_(new QLineEdit(this)),
      choose_(new QToolButton(this)),
      progress_(new QProgressBar(this)),
      convert_(new ConvertButton(this)) {
    setObjectName("PanelOutput");
    label_->setObjectName("lblOutputPath");
    label_->setBuddy(path_);
    path_->setObjectName("txtOutputPath");
    path_->setFixedHeight(32);
    choose_->setObjectName("btnOutputPath");
    choose_->setIcon(icons::line("folder"));
    choose_->setIconSize({20, 20});
    choose_->setFixedSize(32, 32);
    choose_->setFocusPolicy(Qt::TabFocus);
    progress_->setObjectName("prgConvert");
    progress_->setFixedSize(160, 24);
    progress_->setRange(0, 100);
    progress_->setFormat("%p %");
    QSizePolicy keepsPlace = progress_->sizePolicy();
    // The hidden bar keeps its space, so the path field doesn't change its width when a run starts
    // or ends.
    keepsPlace.setRetainSizeWhenHidden(true);
    progress_->setSizePolicy(keepsPlace);
    progress_->hide();
    convert_->setObjectName("btnConvert");
    convert_->setDefault(true);
    convert_->setFixedHeight(40);
    convert_->setMinimumWidth(160);

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(16, 8, 16, 8);
    layout->setSpacing(8);
    layout->addWidget(label_);
    layout->addWidget(path_, 1);
    layout->addWidget(choose_);
    layout->addSpacing(8);
    layout->addWidget(progress_);
    layout->addSpacing(8);
    layout->addWidget(convert_);

    connect(choose_, &QToolButton::clicked, this, &BottomRow::chooseFolder);
    connect(convert_, &QPushButton::clicked, this, [this] {
        // Looked up at each click, so the handlers may be set or replaced after construction, or
        // left empty.
        const auto& handler = state_ == ConversionRun::idle ? OnConvert : OnStop;
        if (handler) handler();
    });
    languages::keepTranslated(this, [this] { translate(); });
}

// Reads state_ and kind_, so showRun has to set both before it calls this.
void BottomRow::translate() {
    label_->setText(languages::text("lblOutputPath"));
    choose_->setToolTip(languages::text("hintOutputPath"));
    choose_->setAccessibleName(choose_->toolTip());
    convert_->setCaption(languages::text(state_ == ConversionRun::idle        ? "btnStartConvert"
                                         : kind_ == ConversionRun::conversion ? "btnStopConvert"
                                                                              : "btnStopExtract"),
                         languages::text("keyConvert"));
}

void BottomRow::showRun(const ConversionRun& run) {
    // A progress of 250000 becomes 25, on the bar's scale of 0 to 100.
    percent_ = run.progress() / 10000;
    frame_.ask();
    // The progress above is taken at every call, while captions and visibility change only with
    // the state.
    if (run.state() == state_) return;
    state_ = run.state();
    kind_ = run.kind();
    translate();
    progress_->setVisible(state_ != ConversionRun::idle);
    // Any click outside idle means stop, so the button is off while a stop is under way or the run
    // is done.
    convert_->setEnabled(state_ != ConversionRun::stopping && state_ != ConversionRun::done);
}

std::filesystem::path BottomRow::outputFolder() const {
    const QString text = path_->text().trimmed();
    // While the field still shows the name of folder_, the exact path is returned instead of one
    // read back from its display form.
    if (!folder_.empty() && text == DorvUTILS::DisplayNameABS(folder_, true)) return folder_;
    // An empty field gives an empty path, not the home folder.
    if (text.isEmpty()) return {};
    const std::filesystem::path home = QDir::homePath().toStdString();
    if (text == "~") return home;
    // Both "music" and "~/music" end up in the home folder, while an absolute path such as
    // "/mnt/music" replaces home in the join.
    return home / (text.startsWith("~/") ? text.mid(2) : text).toStdString();
}

void BottomRow::setOutputFolder(const std::filesystem::path& folder) {
    // Path and text are set together, with the same display form that outputFolder compares.
    folder_ = folder;
    path_->setText(DorvUTILS::DisplayNameABS(folder, true));
}

void BottomRow::chooseFolder() {
    using namespace DorvUTILS;
    // The dialog works on a copy, so the field stays as it is unless a folder is chosen.
    std::filesystem::path folder = outputFolder();
    if (SelectDirectory(languages::text("capSelectDirectory"), folder,
                        DorvSelDirParams(sdDisc) | sdMemory | sdNetwork | sdLink | sdReadOnly, window()))
        setOutputFolder(folder);
}

}  // namespace folioport::window
