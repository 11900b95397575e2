#pragma once

#include <QMenu>
#include <QToolButton>
#include <QWidget>

#include "app/shell/FileTabBar.h"
#include "app/shell/FrameTimer.h"

namespace folioport::window {

class TAppDataModule;

/// The row of tabs with its buttons: one more document, the neighbours where the tabs are crowded, and a menu of all.
/// Place in the list, in the row and in the menu are the same.
class FileTabs : public QWidget {
public:
    FileTabs(const TAppDataModule& data, const CDocumentList& documents, QWidget* parent);

    void addDocument();
    /// The caller selects another tab then.
    void remove(int index);
    int count() const { return tabs_->count(); }
    int current() const { return tabs_->currentIndex(); }
    /// Every call ends in OnChange.
    void select(int index);
    void SetTargetFormat(OfficeFileType target) { tabs_->SetTargetFormat(target); }
    /// The marks or the progress of a document have changed.
    void refresh() { frame_.ask(); }

    /// Another tab may be current, or none.
    std::function<void()> OnChange;
    std::function<void(int)> OnClose;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void changed();
    void layOut();
    void showCurrent();
    void openMenu();
    void showMarks();

    const CDocumentList& documents_;
    QWidget* window_;  // through which the tabs are seen
    FileTabBar* tabs_;
    QToolButton *add_, *previous_, *next_, *all_;
    QMenu* menu_;
    bool isChanging_ = false;
    FrameTimer frame_{[this] {
        tabs_->update();
        if (menu_->isVisible()) showMarks();
    }};
};

}  // namespace folioport::window
