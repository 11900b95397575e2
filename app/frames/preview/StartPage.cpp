/*
 * Builds the page that invites the user to add documents: a drop area with a welcome, a button and
 * the list of formats, and below it three numbered steps. The constructor creates the widgets
 * without texts. These come from translate(), which is handed to languages::keepTranslated, so a
 * new text belongs there. The button passes its click on through OnAddFiles, and the widgets are
 * owned through Qt's parents, which the layouts set.
 */
#include "app/frames/preview/StartPage.h"

#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QVBoxLayout>

#include "app/conversion/formats.h"
#include "app/icons/IconView.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "interfaces/IKwOfficeFormatChecker.h"
#include "platform/object/create.h"

namespace folioport::window {

namespace {

/// What documents are dropped on: a rounded area with a broken line around it.
class DropArea : public QWidget {
protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setBrush(palette().base());
        painter.setPen(QPen(palette().color(QPalette::Mid), 2, Qt::CustomDashLine, Qt::RoundCap));
        QPen pen = painter.pen();
        // Dashes are measured in pen widths: 4 times 2 gives 8 pixels of line and 8 of gap. The
        // round caps add 1 at both ends, so 10 and 6 are seen.
        pen.setDashPattern({4, 4});
        painter.setPen(pen);
        // The pen is 2 wide, so the inset of 1 keeps the line from being cut at the widget's edge.
        painter.drawRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), 12, 12);
    }
};

/// A number in a circle.
class StepNumber : public QWidget {
public:
    explicit StepNumber(int number) : number_(number) { setFixedSize(32, 32); }

protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(palette().highlight());
        painter.drawEllipse(rect());
        painter.setPen(palette().color(QPalette::Text));
        painter.drawText(rect(), Qt::AlignCenter, QString::number(number_));
    }

private:
    int number_;
};

/// The formats that have a component.
QString openedFormats() {
    // Without a checker nothing can be asked, so the list then holds every source format rather
    // than none.
    const auto checker = create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker");
    QStringList names;
    for (const SourceFormat& format : sourceFormats()) {
        const std::string_view name = fileType::nameOf(format.type);
        // The length is passed along because a string_view need not end in a null character.
        if (!checker || checker->HasComponent(format.type)) names += QString::fromUtf8(name.data(), name.size());
    }
    return names.join(", ");
}

QLabel* centredLabel(const char* name) {
    auto* label = new QLabel;
    label->setObjectName(name);
    // Keeps Qt from taking a text that looks like markup for rich text.
    label->setTextFormat(Qt::PlainText);
    label->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    label->setWordWrap(true);
    return label;
}

}  // namespace

StartPage::StartPage(QWidget* parent)
    : QWidget(parent),
      area_(new DropArea),
      welcome_(centredLabel("lblWelcome")),
      formats_(centredLabel("lblFormats")),
      add_(new QPushButton) {
    setObjectName("PanelStart");
    QFont font = welcome_->font();
    font.setPointSizeF(font.pointSizeF() * 1.5);
    welcome_->setFont(font);
    // A role rather than a fixed colour, so the label follows a change of palette.
    formats_->setForegroundRole(QPalette::PlaceholderText);
    add_->setObjectName("btnStartAdd");
    connect(add_, &QAbstractButton::clicked, this, [this] {
        // Looked up at the click, so the handler may be set after construction.
        if (OnAddFiles) OnAddFiles();
    });

    auto* inside = new QVBoxLayout(area_);
    inside->setContentsMargins(32, 48, 32, 48);
    inside->setSpacing(24);
    inside->addWidget(new icons::IconView(72, icons::program()), 0, Qt::AlignHCenter);
    inside->addWidget(welcome_);
    inside->addWidget(add_, 0, Qt::AlignHCenter);
    inside->addWidget(formats_);

    auto* steps = new QHBoxLayout;
    steps->setSpacing(24);
    for (int step = 0; step < 3; ++step) {
        steps_[step] = centredLabel("lblStep");
        auto* column = new QVBoxLayout;
        column->setSpacing(8);
        column->addWidget(new StepNumber(step + 1), 0, Qt::AlignHCenter);
        column->addWidget(steps_[step]);
        // Equal stretch gives the three steps columns of the same width, however long their texts
        // are.
        steps->addLayout(column, 1);
    }

    auto* column = new QWidget;
    column->setMaximumWidth(640);
    auto* inColumn = new QVBoxLayout(column);
    inColumn->setContentsMargins({});
    inColumn->setSpacing(32);
    inColumn->addWidget(area_);
    inColumn->addLayout(steps);
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(32, 32, 32, 32);
    // Aligned in height alone: across, the column takes the room there is, up to its 640 pixels.
    layout->addWidget(column, 0, Qt::AlignVCenter);
    languages::keepTranslated(this, [this] { translate(); });
}

void StartPage::translate() {
    welcome_->setText(languages::text("startWelcome"));
    formats_->setText(languages::text("startFormats", openedFormats()));
    add_->setText(languages::text("startAdd"));
    // Has to follow setText, as the width is that of the new text plus 48; a text of 100 gives
    // 148.
    add_->setMinimumSize(add_->fontMetrics().horizontalAdvance(add_->text()) + 48, 36);
    steps_[0]->setText(languages::text("startStep1"));
    steps_[1]->setText(languages::text("startStep2"));
    // The third step quotes the text of another button, taken by its key so that both read the
    // same in each language.
    steps_[2]->setText(languages::text("startStep3", languages::text("btnStartConvert")));
}

}  // namespace folioport::window
