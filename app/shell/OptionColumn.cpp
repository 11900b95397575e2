/*
 * Builds a scrolling column of format buttons and three panels that roll up, and fits the panels
 * to the visible height. The buttons hold no choice of their own: they mirror the program's
 * actions and trigger them. A target comes in through SetTargetFormat, which hands it on to the
 * frames, describes it and shows or hides the settings. Rolling out a panel, resizing and a new
 * target all lead to makeRoom.
 */
#include "app/shell/OptionColumn.h"

#include <QGridLayout>
#include <QPushButton>
#include <QVBoxLayout>

#include "app/conversion/formats.h"
#include "app/languages/languages.h"
#include "app/shell/TAppDataModule.h"

namespace folioport::window {

namespace {

constexpr int columnWidth = 320, formatsInRow = 4;

}  // namespace

OptionColumn::OptionColumn(const TAppDataModule& data, QWidget* parent) : QScrollArea(parent), column_(new QWidget) {
    setObjectName("PanelConvertOptions");
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWidgetResizable(true);
    setFixedWidth(columnWidth);
    setFocusPolicy(Qt::NoFocus);

    settings_ = new TFrameAdditional(nullptr);
    names_ = new TFrameRename(nullptr);
    extraction_ = new TFrameExtract(nullptr);
    auto* layout = new QVBoxLayout(column_);
    layout->setContentsMargins(16, 8, 16, 8);
    layout->setSpacing(8);
    layout->addWidget(makeFormats(data));
    auto addPanel = [&](const char* name, QWidget* content) {
        auto* panel = new RollUpPanel(name, content, column_);
        // Panel and column are captured by value, since this runs long after the constructor's
        // locals are gone.
        panel->OnRollOut = [this, panel] { makeRoom(panel); };
        layout->addWidget(panel);
        return panel;
    };
    settingsPanel_ = addPanel("PanelSettings", settings_);
    namesPanel_ = addPanel("PanelRename", names_);
    extractionPanel_ = addPanel("PanelExtractImages", extraction_);
    layout->addStretch();
    setWidget(column_);
    // Rolling out may call makeRoom, which goes through all three panels and the viewport, so this
    // waits until they are in place.
    settingsPanel_->setRolledOut(true);
    languages::keepTranslated(description_, [this] { describeFormat(); });
}

QWidget* OptionColumn::makeFormats(const TAppDataModule& data) {
    auto* panel = new QWidget(column_);
    panel->setObjectName("PanelFormats");
    auto* caption = new QLabel(panel);
    caption->setObjectName("PanelFormatsCaption");
    QFont font = caption->font();
    font.setBold(true);
    caption->setFont(font);
    languages::keepTranslated(caption, [caption] { caption->setText(languages::text("PanelFormats")); });
    description_ = new QLabel(panel);
    description_->setObjectName("LabelFormat");
    description_->setWordWrap(true);
    description_->setForegroundRole(QPalette::PlaceholderText);

    auto* buttons = new QGridLayout;
    buttons->setSpacing(8);
    int place = 0;
    for (const TargetFormat& format : targetFormats()) {
        // Found by name and used unchecked: each target format needs an action called "actTo" and
        // its label.
        QAction* action = data.action("actTo" + format.label());
        auto* button = new QPushButton(panel);
        button->setObjectName("btnTo" + format.label());
        button->setText(format.label());
        button->setCheckable(true);
        button->setAutoExclusive(true);  // gives it the arrow keys
        button->setFixedHeight(40);
        button->setMinimumWidth(1);  // the style's own would be too wide for four
        // Copies the action's state to the button, once now and again whenever the action reports
        // a change.
        auto follow = [button, action] {
            button->setEnabled(action->isEnabled());
            button->setChecked(action->isChecked());
            // Only the checked button takes the Tab key, which makes the whole group a single
            // stop.
            button->setFocusPolicy(action->isChecked() ? Qt::StrongFocus : Qt::ClickFocus);
            button->setToolTip(action->toolTip());
        };
        follow();
        connect(action, &QAction::changed, button, follow);
        connect(button, &QPushButton::clicked, action, [action, button] {
            action->trigger();
            // The click has changed the button's own check mark already, and an action whose state
            // stays the same reports nothing, so the button reads it again here.
            button->setChecked(action->isChecked());
        });
        // With four in a row, place 5 is row 1, column 1, both counted from 0.
        buttons->addWidget(button, place / formatsInRow, place % formatsInRow);
        ++place;
    }
    auto* layout = new QVBoxLayout(panel);
    layout->setContentsMargins({});
    layout->setSpacing(8);
    layout->addWidget(caption);
    layout->addLayout(buttons);
    layout->addWidget(description_);
    return panel;
}

void OptionColumn::SetTargetFormat(OfficeFileType target) {
    const TargetFormat* format = findTarget(target);
    target_ = target;
    settings_->SetTargetFormat(target);
    names_->SetTargetFormat(target);
    describeFormat();
    // An unknown target has no format, and then the settings are hidden as well.
    settingsPanel_->setVisible(format && format->hasSettings);
    // A panel that has just appeared needs height, so the column is measured again, with the
    // settings as the panel to keep.
    makeRoom(settingsPanel_);
}

void OptionColumn::describeFormat() { description_->setText(settings_->GetFormatDescription(target_)); }

void OptionColumn::resizeEvent(QResizeEvent* event) {
    QScrollArea::resizeEvent(event);
    makeRoom(settingsPanel_);
}

void OptionColumn::makeRoom(const RollUpPanel* rolledOut) {
    // Images give way first, then the settings, or the names if it is the settings that were
    // rolled out. When images or names are rolled out, the names are left as they are.
    RollUpPanel* givesWay[2] = {extractionPanel_, settingsPanel_};
    if (rolledOut == settingsPanel_) givesWay[1] = namesPanel_;
    for (RollUpPanel* panel : givesWay) {
        // Measured again in each round, so the second panel gives way only if the first wasn't
        // enough. With formats 200 high and panels that want 150, 100 and 30, it is 16 + 200 + 158
        // + 108 + 38 = 520; the 8 added to each panel is the layout's spacing.
        int height = column_->layout()->contentsMargins().top() * 2 + findChild<QWidget*>("PanelFormats")->height();
        // isHidden() tells only whether a panel itself was hidden, so the sum is right even before
        // the window is shown, when isVisible() would be false for all.
        for (const RollUpPanel* each : {settingsPanel_, namesPanel_, extractionPanel_})
            if (!each->isHidden()) height += each->wantedHeight() + 8;
        if (height <= viewport()->height()) return;
        // The panel just rolled out is passed over. If there is still too little height after both
        // rounds, the column scrolls.
        if (panel != rolledOut) panel->setRolledOut(false);
    }
}

}  // namespace folioport::window
