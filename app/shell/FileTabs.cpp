/*
 * Lays out the row of tabs and buttons and keeps the current tab in sight. The bar lies inside a
 * window that may be narrower, and scrolling means moving the bar within it. Changes of the
 * current tab, by the user or by select(), meet in changed(), which scrolls and then calls
 * OnChange; isChanging_ mutes the signals that Qt sends while this class itself changes the bar.
 * After a change in the number of tabs or in the width, layOut() has to run.
 */
#include "app/shell/FileTabs.h"

#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/shell/TAppDataModule.h"
#include "app/shell/documentIcon.h"
#include "app/util/plainText.h"

namespace folioport::window {

namespace {

constexpr int buttonSize = 32, buttonGap = 4;
constexpr int mostMenuCharacters = 100;

QToolButton* makeButton(QWidget* parent, const char* name, const char* icon, const char* hint) {
    auto* button = new QToolButton(parent);
    button->setObjectName(name);
    button->setIcon(icons::line(icon));
    button->setIconSize({20, 20});
    button->setFixedSize(buttonSize, buttonSize);
    button->setFocusPolicy(Qt::TabFocus);
    languages::keepTranslated(button, [button, hint] {
        button->setToolTip(languages::text(hint));
        button->setAccessibleName(button->toolTip());
    });
    return button;
}

}  // namespace

FileTabs::FileTabs(const TAppDataModule& data, const CDocumentList& documents, QWidget* parent)
    : QWidget(parent), documents_(documents) {
    setObjectName("PanelTabControl");
    previous_ = makeButton(this, "btnFilePrev", "previous", "hintPrevFile");
    window_ = new QWidget(this);
    tabs_ = new FileTabBar(documents, window_);
    next_ = makeButton(this, "btnFileNext", "next", "hintNextFile");
    add_ = makeButton(this, "btnAddTab", "add", "hintAddFiles");
    all_ = makeButton(this, "btnMenuFiles", "down", "hintMenuFiles");
    menu_ = new QMenu(this);
    menu_->setObjectName("PopupMenuFiles");
    setFixedHeight(FileTabBar::tabHeight);

    connect(add_, &QToolButton::clicked, data.action("actAddFiles"), &QAction::trigger);
    connect(previous_, &QToolButton::clicked, data.action("actPrevFile"), &QAction::trigger);
    connect(next_, &QToolButton::clicked, data.action("actNextFile"), &QAction::trigger);
    connect(all_, &QToolButton::clicked, this, &FileTabs::openMenu);
    connect(tabs_, &QTabBar::currentChanged, this, &FileTabs::changed);
    // OnClose can be set only after construction, so it is looked at when a tab is closed, not
    // here.
    tabs_->OnClose = [this](int index) {
        if (OnClose) OnClose(index);
    };
    layOut();
}

void FileTabs::addDocument() {
    tabs_->addDocument();
    layOut();
}

void FileTabs::remove(int index) {
    isChanging_ = true;
    // Qt may make a neighbour current here. That signal is muted, so OnChange comes only with the
    // caller's select().
    tabs_->removeTab(index);
    isChanging_ = false;
    layOut();
}

void FileTabs::select(int index) {
    isChanging_ = true;
    // Qt sends no signal if the tab is already current. Muting it and calling changed() by hand
    // gives one OnChange in both cases.
    tabs_->setCurrentIndex(index);
    isChanging_ = false;
    changed();
}

void FileTabs::changed() {
    if (isChanging_) return;
    showCurrent();
    if (OnChange) OnChange();
}

void FileTabs::resizeEvent(QResizeEvent*) { layOut(); }

void FileTabs::layOut() {
    const bool hasTabs = count() > 0;
    const int top = (height() - buttonSize) / 2;
    int room = width() - 2 * (buttonSize + buttonGap);  // without the buttons that are always there
    // At a width of 800 the room is 800 - 72 = 728. Ten tabs get 72 each and fit; eleven would get
    // 66, less than 69, so the row is crowded. The two arrows then take 72 more, and 656 is cut to
    // 621, nine whole tabs. Checking hasTabs first avoids a division by zero.
    const bool isCrowded = hasTabs && room / count() < FileTabBar::least;
    if (isCrowded) {
        room -= 2 * (buttonSize + buttonGap);
        room -= room % FileTabBar::least;  // no tab is seen in part
    }
    tabs_->setRoom(room);
    // The bar's size follows from its room, so setRoom() must come first.
    const int tabsWidth = hasTabs ? tabs_->sizeHint().width() : 0;

    int x = 0;
    // Each shown button moves x on, so the order of the calls is the order from left to right; a
    // hidden one takes no space.
    auto place = [&](QToolButton* button, bool isShown) {
        button->setVisible(isShown);
        button->move(x, top);
        if (isShown) x += buttonSize + buttonGap;
    };
    place(previous_, isCrowded);
    window_->setVisible(hasTabs);
    window_->setGeometry(x, 0, std::min(tabsWidth, room), height());
    tabs_->resize(tabsWidth, height());
    x += window_->width() + (hasTabs ? buttonGap : 0);
    place(next_, isCrowded);
    place(add_, true);
    x = width() - buttonSize;
    place(all_, hasTabs);
    showCurrent();
}

void FileTabs::showCurrent() {
    const QRect tab = tabs_->tabRect(current());
    int x = tabs_->x();
    // x is zero or negative. The bar first moves left until the tab's right edge is in sight, then
    // back right if its left edge is hidden. With eleven tabs of 69 in a window of 621, the last
    // one at 690 needs 621 - 690 - 69 = -138.
    x = std::min(x, window_->width() - tab.x() - tab.width());
    x = std::max(x, -tab.x());
    // The limits leave no gap behind the last tab. A bar shorter than its window would turn them
    // round, hence the inner min with 0, which keeps it at the left.
    tabs_->move(std::clamp(x, std::min(0, window_->width() - tabs_->width()), 0), 0);
}

void FileTabs::openMenu() {
    // Filled anew at each opening, so that the index kept by each item fits the list at that time.
    menu_->clear();
    for (int index = 0; index < count(); ++index) {
        const Document document = documents_.at(index);
        QString name = document->GetShortFileName();
        if (name.size() > mostMenuCharacters) name = name.left(mostMenuCharacters - 3) + "...";
        QAction* item = menu_->addAction(util::asCaption(name));
        QFont font = menu_->font();
        font.setBold(index == current());
        item->setFont(font);
        connect(item, &QAction::triggered, this, [this, index] { select(index); });
    }
    showMarks();
    menu_->adjustSize();
    // Right edges of menu and button are aligned, with the menu just below.
    menu_->popup(all_->mapToGlobal(QPoint(all_->width() - menu_->sizeHint().width(), all_->height() + 1)));
}

void FileTabs::showMarks() {
    // An open menu keeps the items it was opened with while tabs may come or go, so only places
    // that both have are marked.
    for (int index = 0; index < std::min<int>(menu_->actions().size(), count()); ++index)
        menu_->actions()[index]->setIcon(documentIcon(*documents_.at(index), tabs_->target()));
}

}  // namespace folioport::window
