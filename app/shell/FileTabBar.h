#pragma once

#include <QTabBar>
#include <functional>

#include "app/documents/CDocumentList.h"

namespace folioport::window {

/// A tab for each open document: its format, its name and how it is getting on.
class FileTabBar : public QTabBar {
public:
    static constexpr int least = 69, most = 182;  // of a tab's width, where there is more than one
    static constexpr int tabHeight = 40;

    FileTabBar(const CDocumentList& documents, QWidget* parent);

    /// The list has one more document, the last.
    void addDocument();
    /// Documents that it can't take are marked.
    void SetTargetFormat(OfficeFileType target);
    OfficeFileType target() const { return target_; }
    /// What all tabs may fill together.
    void setRoom(int room);

    std::function<void(int)> OnClose;

protected:
    QSize tabSizeHint(int index) const override;
    QSize minimumTabSizeHint(int index) const override { return tabSizeHint(index); }
    void tabLayoutChange() override;
    void paintEvent(QPaintEvent* event) override;
    bool event(QEvent* event) override;

private:
    bool isNarrow(int index) const;
    void drawContent(QPainter& painter, int index, const QStringList& names) const;
    QString hint(const TDocumentInfo& document) const;
    void showCloseButtons();

    const CDocumentList& documents_;
    OfficeFileType target_ = fileType::unknown;
    int room_ = 0;
    int hovered_ = -1;
};

}  // namespace folioport::window
